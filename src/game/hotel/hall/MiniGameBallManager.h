// Now and then a ball comes up over one of the hall's cats: something for whoever taps it in time. Cats keep quiet around it.
#pragma once
#include <array>

#include "engine/GameObject.h"
#include "engine/Tween.h"
#include "game/minigame/MiniGameLoader.h"

class IndoorSpawn;
class UIIndoor;

class MiniGameBallManager : public Component {
public:
    void InitData(UIIndoor& view);
    void DoOnNewData();
    void ResetInfo();                              // others sit there now
    void HideBall();                               // and waits for the next one
    void Rest();                                   // until the hall is seen again
    bool IsBallIng() const { return seat_ != nullptr; }
    bool CheckCat(int catID) const;
    void OnLateFrame() override;

private:
    void ShowBall();
    void OnClickBall();
    GameObject& Ball() const { return Need("Ball"); }
    Ref<UIIndoor> uIIndoor;
    Ref<IndoorSpawn> seat_;                        // whose cat has it
    MiniGameType miniGameType = MiniGameType::Default;
    Life wait_;
};
