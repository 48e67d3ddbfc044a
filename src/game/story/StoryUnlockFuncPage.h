// Celebrates a function that the story has opened: a banner drops in, and the function's card jumps onto its button, which comes up.
#pragma once
#include "engine/Tween.h"
#include "game/story/NewStoryMenu.h"

class StoryUnlockFuncPage : public BaseStoryPage {
protected:
    void InitPage() override;
    void Show(const ProgressData& step) override;

private:
    void PlayShowAni(const NewStoryUnlockFuncData& function, bool flies);
    void FlyToButton(const NewStoryUnlockFuncData& function);
    void DoEndAnim();
    void OnEndAllAni();
    Sequence closing_;                             // of the last banner
};
