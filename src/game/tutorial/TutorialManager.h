// The player's way through the acts of the tutorial. The server says which one is due next; it begins when a screen reports the moment that it
// waits for:
//
//     TutorialManager::Advise(StoryBeginMark::AdvEnd);
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "core/BaseManager.h"
#include "game/tutorial/StoryLoader.h"
#include "lib/Answers.h"
#include "lib/Lock.h"

class TutorialManager final : public BaseManager {
public:
    static constexpr BaseManagerKind kind = BaseManagerKind::Tutorial;
    std::string StoryPeriod = "0";                                 // the act due next; none from its end until the server has named another
    std::shared_ptr<std::vector<std::string>> DoneStoryPeriod = std::make_shared<std::vector<std::string>>();  // the player data's own list
    StoryBeginMark currentBeginMark = StoryBeginMark::None;        // of the act done last

    void InitData() override {}
    bool CheckActToPlay(StoryBeginMark moment);                    // true: the act that is due has begun, show its menu
    static bool Advise(StoryBeginMark moment);                     // to those whom the story has led through all its tasks. True: it is shown
    bool CheckStoryDone(const std::string& id) const;
    bool AddDoneStory(const std::string& id);                      // false: it was done before
    void WhenNextIsKnown(const Owner& owner, std::function<void()> call);  // at once when nothing is being asked

    // The acts of a part of the game; none when all are done. The first of them with that mark becomes the one that is due.
    std::vector<Story> CheckLevelStory(const std::string& levelPart) const;
    void ActiveStoryPeriod(const std::vector<Story>& acts, StoryBeginMark mark);

private:
    void Report(const std::string& id);
    void CheckCurrentStory(const Lock::Hold& asking);
    Answers<> known_;
    Lock asking_{[this, here = Owner(this)] {
        if (here.Alive() && !asking_.Busy()) known_.Give();
    }};
};
