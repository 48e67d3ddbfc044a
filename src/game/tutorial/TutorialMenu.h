// The screen of the tutorial's acts: the story's pages, between the halves of a curtain. It opens for them, gives way where the player is to do
// something, and closes when the server has named the next act, which may follow at once.
#pragma once
#include "game/story/NewStoryMenu.h"

class CommonDialogAnim;

class TutorialMenu final : public NewStoryMenu {
public:
    void InitAct() override;
    void UpdatePageInfo() override;
    void EndStory() override;

protected:
    void GoOn(bool skip) override;
    void MoveBars(const ProgressData&) override {}

private:
    CommonDialogAnim& Curtain();
    bool isSkip_ = false;                          // the player wants to see the rewards only
};
