// Values that a build, an operator or a test may set otherwise, in the environment. An empty one counts as not set.
#pragma once
#include <cstdlib>
#include <string>

inline std::string Setting(const char* name, const std::string& fallback = "") {
    const char* given = std::getenv(name);
    return given && *given ? given : fallback;
}
