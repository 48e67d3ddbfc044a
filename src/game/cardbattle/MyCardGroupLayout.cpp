/*
 * Lays out a hand of cards in one centred row and slides them to their places. SetCards only
 * stores the list; OnUpdateCardPos or OnDealCard then moves the cards, with Spread setting how far
 * they overlap.
 */
#include "game/cardbattle/MyCardGroupLayout.h"

#include <algorithm>

#include "lib/Log.h"
#include "ui/fitting/ScreenFit.h"

void MyCardGroupLayout::Fields(FieldVisitor& field) {
    field("OneBlockSize", OneBlockSize);
    field("cardMoveUseTime", cardMoveUseTime);
}

void MyCardGroupLayout::SetCards(std::vector<Ref<GameObject>> cards) { CardGOList = std::move(cards); }

void MyCardGroupLayout::OnDealCard(GameObject& card) {
    // The card must already be in the list given to SetCards, or it lands in the middle with a
    // warning.
    card.SetLocalPosition(GetCardPosition(card));
    OnUpdateCardPos();
}

void MyCardGroupLayout::OnUpdateCardPos() {
    // An older slide would go on pulling the cards to outdated places.
    moving_.Kill();
    moving_ = Sequence(this);
    int place = 0;
    for (const auto& card : CardGOList) {
        if (!card) continue;
        card->SetSiblingIndex(place++);                  // one that was held lay above the others
        moving_.Insert(0, Tween::LocalMove(*card, GetCardPosition(*card), cardMoveUseTime).With(Ease::OutQuad));
    }
}

float MyCardGroupLayout::Spread() const {
    const auto steps = static_cast<float>(CardGOList.size()) - 1;
    const bool isStretched = Object().AnchorMin().x < Object().AnchorMax().x;
    // The larger notch is taken off both sides, which keeps the row centred.
    const Vec4 notch = isStretched ? ScreenFit::GetScreenOffset() : Vec4{};  // what stands beside the row has moved in
    const float room = Object().Size().x - 2 * std::max(notch.x, notch.z);
    // Ten cards in a room of seven blocks: (7 - 1) / 9 = 0.67 of a block per step.
    return steps < 1 ? 1 : std::min(1.0f, (room / OneBlockSize.x - 1) / steps);
}

Vec2 MyCardGroupLayout::GetCardPosition(const GameObject& card) const {
    const auto found = std::find(CardGOList.begin(), CardGOList.end(), &card);
    if (found == CardGOList.end()) {
        Log::Warning("No such GameObject in Card Group!!");
        return {};
    }
    // Of four cards the first is at 0 - 1.5 = -1.5 steps, the last at 1.5.
    const auto fromMiddle = static_cast<float>(found - CardGOList.begin()) - static_cast<float>(CardGOList.size() - 1) / 2;
    return {OneBlockSize.x * Spread() * fromMiddle, 0};
}
