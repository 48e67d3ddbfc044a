// Playing with one cat, seen from near: a toy or a brush follows the finger, and a bar fills while the cat likes it. On the menu, over the
// world.
#pragma once
#include "game/garden/Garden.h"

class GardenCatFocus : public Component {
public:
    enum class CatPlayType { none = 0, play = 1, brush = 2 };

    void Init();                                   // once
    void Focusing(Garden::TouchType touch);        // each frame of the mode `catFocusing`
    void SetCatPlayType(CatPlayType type);
    void DoLoveAni(int love, bool brush);
    void DoAddMoodAni(int mood, bool high);        // it feels better

private:
    GardenMenu& Menu() const;
    Garden& World() const;
    bool CanBeLoved(int catId) const;              // today, by this player, with what is in the hand
    void Stroke(GardenCat& cat);
    void PlayToyAni();
    void SetStroked(GardenCat& cat, bool stroked);
    void IncreaseLove(const GardenCat& cat);
    void DecreaseLove();
    void ShowLove(float rate);
    void LoveTouchEnd(int catId);
    void OnLoved(int catId, bool brush, int love, const Json& reply);
    void StandOver(const GardenCat& cat, const char* part, float height) const;

    CatPlayType catPlayType = CatPlayType::none;
    bool catInteractable = false;                  // the bar may fill
    bool toyAning = false, stroked_ = false;
    bool pressedWithToy_ = false;                  // then a longer press strokes
    float catLoveValue = 0, addLoveTime = 0;       // seconds, of so many
};
