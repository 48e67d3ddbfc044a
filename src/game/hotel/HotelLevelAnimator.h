// After a level-up: the title with the new level springs in, then the rewards; a tap sends both away.
#pragma once
#include "engine/Tween.h"
#include "lib/OwnedCall.h"

class HotelLevelAnimator : public Component {
public:
    void InitData();
    void PlayLvUpTitleIn(int level, OwnedCall<> afterTap, OwnedCall<> whenGone);
    void Stop();                // both are gone at once, and call nobody

private:
    void CreateRwdPanel(int level);
    void AfetrPlayerTap();
    OwnedCall<> afterTap_, whenGone_;
    Sequence title_;
    Life show_;
};
