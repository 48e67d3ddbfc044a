// Leads the player through the story: which act begins when a screen reports a trigger, and its way from step to step.
//
// A screen reports with CheckAndInitStory; when an act has begun it shows the story's menu (UIManager::PauseByTutorial), which takes it from there.
// An act's condition, `triggerType`, is a kind and its parameters:
//
//     0                    none                          4#act#type#data   and that message is there
//     1#act                that act is done              5#level           the fame has just this level
//     3#act#cat            and the player has the cat    6#level           the hotel has at least this level
//     2#act#last#item@n    the act is done and `last` isn't; there are more than n of the item, with -n less than n. Plays again and again
//     7#act#task#n         that task is open, with a progress of at least n percent, or it is done
//
// Besides, an act's `unlockReq` may wait until the player has come through a level.
#pragma once
#include <functional>
#include <string>
#include <vector>

#include "core/BaseManager.h"
#include "engine/Geometry.h"
#include "game/items/ItemPlayerData.h"
#include "game/story/StoryData.h"
#include "game/story/StoryGuide.h"

class NewStoryMenu;

class NewStoryManager final : public BaseManager {
public:
    static constexpr BaseManagerKind kind = BaseManagerKind::NewStory;
    static constexpr const char* CardLesson = "50_58";             // in the first fight with cards
    enum class Kind { Main, Branch, Cat, Tutorial };
    bool isPlayingStory = false;
    bool isReviewStoryPlaying = false;                             // from the book: nothing is given, nothing counts
    std::function<void()> completeCall;                            // once, when the last act of the chain has ended. Set it after InitStory

    void InitData() override;
    void _UpdateData() override;
    bool CheckAndInitStory(const std::string& trigger);            // true: show the story's menu
    bool CheckAndInitSpecialStory(const std::string& id);
    std::string GetStoryLoaderRefID(const std::string& trigger, const std::string& done = "") const;  // which would begin, if `done` were done; "": none
    std::string CheckTrigger(const std::string& first, const std::string& then) const { return GetStoryLoaderRefID(then, GetStoryLoaderRefID(first)); }
    bool CheckAndInitBranchStory();                                // the next one for which the player has what it needs
    bool InitStory(const std::string& id, Kind kind = Kind::Main, bool isReview = false);  // false: there is no such act

    bool IsPlayingStory() const { return isPlayingStory; }
    bool IsTutorial() const { return isPlayingStory && kind_ == Kind::Tutorial; }
    bool CanBeSkipped() const;
    bool CheckStoryRefId(const std::string& id) const;             // the act is done
    bool HasOpened(const std::string& funcKey) const;              // the running act, which isn't done yet
    const std::string& CurrentStory() const { return current_.refId; }
    const ProgressList& Steps() const { return current_.steps; }
    const ProgressData& currentProgress() const { return current_.steps.at(_Step); }

    // For the story's menu and its pages.
    void BindNewStoryMenu(NewStoryMenu& menu);
    void GoNext(int delta = 1) { GoIndex(_Step + delta); }
    void GoIndex(int step);
    void SkipStory();                                              // to the next step that must be seen
    void EndStory();

    // Buttons of the hotel that point at themselves until a story says that it is enough: "1_1".
    bool CheckJumpBtn(const std::string& id) const;
    void AddLocalJumpBtnData(const std::string& id);
    void RemoveLocalJumpBtnData(const std::string& id);
    bool CheckGoFurniture() const;

    // Where the hand of a tutorial points: screens say it.
    std::vector<Vec2> TutorialTargetPos;
    std::vector<std::string> TutorialTargetName;
    void ClearTargetPos();
    void AddTargetPos(Vec2 place, const std::string& name);

private:
    bool Fits(const NewStory& act, const std::string& trigger, const std::string& done) const;
    void Pass(const ProgressData& step);
    bool MustBeSeen(ProgressType kind) const;
    bool CheckStep();
    void PostMessage(const ProgressData& step);
    StoryGuide guide_;
    void FinishAct();
    void SaveJumpButtons() const;

    NewStory current_;
    Kind kind_ = Kind::Main;
    int _Step = 1;
    ItemPlayerData::Counts rewardItemList;                         // of the award steps that were passed
    Ref<NewStoryMenu> newStoryMenu;
    bool isBound_ = false;                                         // an act plays in it
    std::vector<std::string> saveLocalJumpBtnList;
};
