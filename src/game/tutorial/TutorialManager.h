// The player's way through the acts of the tutorial.
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "core/BaseManager.h"

enum class StoryBeginMark { None = 0, BeforeAdv = 1, AdvStart = 2, AdvEnd = 3, BackToLivingRoom = 4, Special = 5 };

class TutorialManager final : public BaseManager {
public:
    static inline std::string StoryPeriod = "0";                                           // the act due next
    std::shared_ptr<std::vector<std::string>> DoneStoryPeriod = std::make_shared<std::vector<std::string>>();  // the player data's own list
    StoryBeginMark currentBeginMark = StoryBeginMark::None;                                // of the act done last

    void InitData() override {}
    // Whether the act that is due starts at that moment. There are no acts yet.
    bool CheckActToPlay(StoryBeginMark) { return false; }
};
