// The table of stories, and which features they unlock. There are no stories yet: a feature is open as soon as its menu exists.
#pragma once
#include <string>

class NewStoryLoader {
public:
    static std::string GetFuncIDWithKey(const std::string& key);       // of the menu or feature; empty for one that is always open
    static bool CheckIsFuncUnlockWithKey(const std::string& key);
};
