// The key of a text for players. There is one language, so each key is its own text.
#pragma once
#include <string>

struct LocalString {
    std::string key;
    static std::string TryGet(const std::string& key) { return key; }
};
