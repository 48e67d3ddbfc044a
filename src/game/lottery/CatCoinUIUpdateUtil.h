// The bar of cat coins: rolls to a new count, with the difference floating above it.
#pragma once
#include "engine/GameObject.h"
#include "lib/OwnedCall.h"

class CatCoinUIUpdateUtil : public Component {
public:
    void InitData();                              // shows what the player has now
    void TryCatCoinDeltaAnim(OwnedCall<> done);   // from what it shows to what the player has

private:
    void Show(int amount) const;
    int OnshowNum = 0;
    float tipY_ = 0;                              // of the difference, at rest
    bool known_ = false;
};
