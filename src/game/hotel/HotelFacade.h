// The hotel on the main screen: its house, street and sky as the player has chosen them and the clock wants them, what the next level
// needs, and the show when it is there. It stands on the screen's root.
#pragma once
#include <string>

#include "engine/Sprite.h"
#include "engine/Tween.h"
#include "game/building/DayNightCycleManager.h"

enum class ResType : int;

class HotelFacade : public Component {
public:
    static void Prepare();      // somebody is about to come: its pictures may be drawn
    void InitData();
    void DoOnEntering();
    bool IsLevellingUp() const { return levelUp_; }
    void DoOnPausing();         // a level-up that is under way ends at once
    void DoOnResuming();

private:
    void ComeToFront();
    void ShowOutSide(const HotelOutSideEFData& look, float seconds);
    void SetDefaultHotelSprite(float seconds);  // the house that is worn
    void SetHotelSprite(int resId, float seconds);
    void RefreshLevelTip();     // and celebrates what has become complete, one thing after the other
    void PlayMark(const char* mark);
    void PlayAllFinished();
    void PlayCanLvUp();
    void PlayIdle();
    void DoHotelLvUp();
    void AfterOldHotelBack();
    void AfterHotelLvUp();
    void EndShow();
    void Lift(bool up);         // the house, over the dark layer
    GameObject& Building() const { return Need("BG/Street/Hotel"); }

    HotelOutSideEFData look_;
    Vec2 room_;                                      // the hotel's, as the template has it
    Sequence anim_;             // of the house and its bubbles
    Life visit_;                // what waits to happen while the screen is in front
    bool front_ = false, levelUp_ = false;
};
