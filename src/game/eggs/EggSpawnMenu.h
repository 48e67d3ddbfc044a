// The nest: an egg waits there, is stroked when it wants to be, and hatches. Its bag holds the other eggs.
#pragma once
#include <string>
#include <vector>

#include "engine/Tween.h"
#include "game/eggs/EggPlayerData.h"
#include "ui/menus/UIBase.h"

class SkeletonGraphic;

class EggSpawnMenu : public UIBase {
public:
    static constexpr float addLoveTime = 4;        // seconds of stroking
    static std::string SkinOf(const std::string& eggId);  // of the nest's figure

    void InitData() override;
    void DoOnEntering(const Args& args) override;
    void DoExitAnim(std::function<void()> onComplete) override;
    void OnFrame() override;

private:
    enum class NestState { Empty, Waiting, Due };
    void CheckEggMode();
    void SetTouchCount(const Egg& egg) const;
    void ShowTimeLeft();
    SkeletonGraphic& Nest() const;

    // How the egg passes its time.
    void ResetIdleAnim();
    void SetLoopIdle();
    void ClearIdleAnim(bool hideBubble);

    // The finger on it.
    void Press();
    void Release();
    void OnClickNest();
    void Stroke(float seconds);
    void DoneTouching();

    void OpenEggBag();
    void FillCell(GameObject& cell, const ModifiedEgg& egg);
    void ReqSpawnAnEgg(const ModifiedEgg& egg);

    NestState state_ = NestState::Empty;
    Life idle_;                                    // what the egg does by itself until something else happens
    std::vector<ModifiedEgg> allSingleEgg;
    ModifiedEgg boxChoosenEgg;
    double pressedAt_ = -1;                        // real time; below 0: nobody presses it
    float loveSliderNum = 0;                       // seconds of this stroke
    bool isadding = false, onAnim = false;
    std::int64_t shownLeft_ = -1;
    Sequence seq_BubbleShake;
};
