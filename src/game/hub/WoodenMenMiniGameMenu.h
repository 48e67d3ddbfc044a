// The birthday cat has nodded off, and three gifts must get past it. Who is seen pulling has lost that one.
#pragma once
#include "game/hub/MiniGameMenuUI.h"
#include "game/hub/Sleeper.h"

enum class WoodenMenCharacterAniState { Tap = 0, Rest = 1, Shock = 2, Success = 3, Failed = 4, Hide = 5 };

class WoodenMenMiniGameMenu : public MiniGameMenuUI {
public:
    WoodenMenMiniGameMenu();
    void InitData() override;

protected:
    Routine Play() override;

private:
    GameObject& Scene(const char* node) const;
    Task<bool> PullGift();
    Routine ResetData();
    Routine EndRound(bool isRecive);
    void TickClock();
    void PlaceGift(float way);                           // 0 to 1
    void ShowCat(WoodenMenMiniGameCatState state);
    void ChangeCharAni(WoodenMenCharacterAniState state);
    void SetRoundNode(const std::vector<bool>& gifts);
    bool poiDown = false;
    float currentTime = 0, way_ = 0;
    WoodenMenCharacterAniState woodenMenCharacterAniState{};
};
