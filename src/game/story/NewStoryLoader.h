// The table of stories, and which features they unlock. There are no stories yet: a feature is open as soon as its menu exists.
#pragma once
#include <string>

struct UnlockFuncData {
    const char *id, *name, *icon;                // a picture
};

class NewStoryLoader {
public:
    static const UnlockFuncData* GetUnlockFuncData(const std::string& id);  // null: not worth telling
    static std::string GetFuncIDWithKey(const std::string& key);       // of the menu or feature; empty for one that is always open
    static bool CheckIsFuncUnlockWithKey(const std::string& key);
};
