// Hearts around a cat, and above it how much closer it has come to the player.
#pragma once
#include "engine/GameObject.h"
#include "lib/OwnedCall.h"

class LoveTip : public Component {
public:
    void DoLoveAni(int loveNum, OwnedCall<> done = nullptr);
    void Hide();

private:
    void ShowHearts(bool show) const;
    Life shown_;
};
