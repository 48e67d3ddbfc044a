// A hand: its cards lie in a row around the middle, and slide there. When they don't fit into their node, each covers a part of the last.
#pragma once
#include <vector>

#include "engine/Tween.h"

class MyCardGroupLayout : public Component {
public:
    Vec2 OneBlockSize{104.3f, 120.4f};
    float cardMoveUseTime = 0.2f;
    void Fields(FieldVisitor& field) override;
    void SetCards(std::vector<Ref<GameObject>> cards);   // from left to right
    void OnDealCard(GameObject& card);                   // it lies there at once, the others make room
    void OnUpdateCardPos();
    Vec2 GetCardPosition(const GameObject& card) const;  // where it belongs
    float Spread() const;                                // 1: side by side; less: so much of a card is seen

private:
    std::vector<Ref<GameObject>> CardGOList;
    Sequence moving_;
};
