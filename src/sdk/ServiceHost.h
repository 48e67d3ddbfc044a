// Where the outside's web services answer: every address of theirs begins with this.
#pragma once
#include <string>

#include "lib/Setting.h"

inline std::string serviceHost = Setting("CATHOTEL_SERVICES");  // such as "https://play.example.com"; the local world puts its own here
