// The bubble above a dragged card: how many it has gathered, and whether they can be let go.
#pragma once
#include "engine/GameObject.h"

class CardComboTip : public Component {
public:
    float ComboCardInitYPos = 0;                         // so far above the card
    void Fields(FieldVisitor& field) override { field("ComboCardInitYPos", ComboCardInitYPos); }
    void SetCardComboActive(bool active);
    void SetCardComboCount(int count);                   // with the tick or the cross
    void ShowVerdict(bool isWelcome);                    // what the skill below says to a single card
    void SetCardComboAlpha(float alpha, bool isRed);
    void SetComboCardsReadyForSending(float alpha);      // from the number to the tick
    void SetCardComboScale(Vec2 scale, bool anim);
    void SetCardComboPos(Vec2 card);                     // the card's place in the hand
};
