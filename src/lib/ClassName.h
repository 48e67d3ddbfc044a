// The name of a class as its source has it, for log lines.
#pragma once
#include <string>
#include <typeinfo>

std::string ClassName(const std::type_info& type);
