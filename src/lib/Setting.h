// Values that a build carries (`content/settings.json`), and that an operator or a test may set otherwise in the environment. An empty one
// counts as not set.
#pragma once
#include <cstdlib>
#include <map>
#include <string>

inline std::map<std::string, std::string>& BuildSettings() {  // asked before main, too
    static std::map<std::string, std::string> settings;
    return settings;
}

inline std::string Setting(const std::string& name, const std::string& fallback = "") {
    if (const char* given = std::getenv(name.c_str()); given && *given) return given;
    const auto built = BuildSettings().find(name);
    return built == BuildSettings().end() || built->second.empty() ? fallback : built->second;
}
