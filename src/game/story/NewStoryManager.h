// The stories that play when a screen reports that something has happened.
#pragma once
#include <string>

#include "core/BaseManager.h"

class NewStoryManager final : public BaseManager {
public:
    bool isPlayingStory = false;
    void InitData() override {}
    // True when a story starts on that trigger: the caller then shows the story menu. There are no stories yet.
    bool CheckAndInitStory(const std::string&) { return false; }
    bool CheckStoryRefId(const std::string&) const { return true; }  // the player has been through that step
};
