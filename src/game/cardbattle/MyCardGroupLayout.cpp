#include "game/cardbattle/MyCardGroupLayout.h"

#include <algorithm>

#include "lib/Log.h"

void MyCardGroupLayout::Fields(FieldVisitor& field) {
    field("OneBlockSize", OneBlockSize);
    field("cardMoveUseTime", cardMoveUseTime);
}

void MyCardGroupLayout::SetCards(std::vector<Ref<GameObject>> cards) {
    CardGOList = std::move(cards);
    for (std::size_t i = 0; i < CardGOList.size(); ++i) CardGOList[i]->SetSiblingIndex(static_cast<int>(i));
}

void MyCardGroupLayout::OnDealCard(GameObject& card) {
    card.SetLocalPosition(GetCardPosition(card));
    OnUpdateCardPos();
}

void MyCardGroupLayout::OnUpdateCardPos() {
    moving_.Kill();
    moving_ = Sequence(this);
    for (const auto& card : CardGOList)
        if (card) moving_.Insert(0, Tween::LocalMove(*card, GetCardPosition(*card), cardMoveUseTime).With(Ease::OutQuad));
}

float MyCardGroupLayout::Spread() const {
    const auto steps = static_cast<float>(CardGOList.size()) - 1;
    return steps < 1 ? 1 : std::min(1.0f, (Object().Size().x / OneBlockSize.x - 1) / steps);
}

Vec2 MyCardGroupLayout::GetCardPosition(const GameObject& card) const {
    const auto found = std::find(CardGOList.begin(), CardGOList.end(), &card);
    if (found == CardGOList.end()) {
        Log::Warning("No such GameObject in Card Group!!");
        return {};
    }
    const auto fromMiddle = static_cast<float>(found - CardGOList.begin()) - static_cast<float>(CardGOList.size() - 1) / 2;
    return {OneBlockSize.x * Spread() * fromMiddle, 0};
}
