/*
 * Keeps the hands of both sides in `sides_` and changes them by dealing, taking and robbing.
 * Random dealing runs through FillOneCardToQueue, which looks at the side's last card and its
 * count of repeats. Single cards leave a hand through Take, which keeps the number of seen cards
 * right. Start wipes all this and sets the limits, but leaves `isTutorial` as it is.
 */
#include "game/cardbattle/CardHands.h"

#include "core/RandomDraws.h"
#include "lib/Log.h"

namespace {
using enum CardType;
constexpr auto Single = CardSubType::Single, Double = CardSubType::Double;
const std::vector<ACard> myCardPool = {{Scissor, Single}, {Rock, Single}, {Paper, Single}};  // the cats make their doubles themselves
const std::vector<ACard> EnemyCardPool = {{Scissor, Single}, {Rock, Single}, {Paper, Single}, {Scissor, Double}, {Rock, Double}, {Paper, Double}};

// Doubles don't count as repeats, so equal ones may follow each other freely.
bool Repeats(const ACard& card, const ACard& before) { return card == before && card.subType == Single; }
}  // namespace

void CardHands::Start(int catLimit, int enemyLimit) {
    for (Side& side : sides_) side = {};
    At(CardPlayer::Cat).hand.limit = catLimit;
    At(CardPlayer::Enemy).hand.limit = enemyLimit;
}

void CardHands::Refill(CardPlayer side, int more) {
    while (static_cast<int>(Of(side).cards.size()) < Of(side).limit + more) AddOneCardToShow(side);
}

void CardHands::ThrowAll(CardPlayer side) {
    At(side).hand.cards.clear();
    At(side).hand.shown = 0;
    At(side).last.reset();
}

void CardHands::RecordOldRoundCount(CardPlayer side) { At(side).hand.shown = static_cast<int>(Of(side).cards.size()); }

void CardHands::AddOneCardToShow(CardPlayer side) {
    // Drawn before `last` is overwritten, because the draw compares itself with the card dealt
    // before.
    const ACard card = FillOneCardToQueue(side);
    At(side).last = card;
    At(side).hand.cards.push_back(card);
}

void CardHands::AddOneCardToShow(CardPlayer side, const ACard& wanted) {
    const auto found = GetAValidCard(wanted, EnemyCardPool);
    if (!found) Log::Warning("error newcard!!! " + wanted.Id());
    // A wish that the pool can't meet gets the first card, a single Scissor. Neither that nor an
    // open wish equals `wanted`, so `last` then stays as it was.
    const ACard& card = EnemyCardPool[found.value_or(0)];
    if (card == wanted) At(side).last = card;
    At(side).hand.cards.push_back(card);
}

std::optional<ACard> CardHands::Take(CardPlayer side, int index) {
    CardHand& hand = At(side).hand;
    if (index < 0 || index >= static_cast<int>(hand.cards.size())) return std::nullopt;
    const ACard card = hand.cards[index];
    hand.cards.erase(hand.cards.begin() + index);
    // Seen cards are counted from the front: with 3 seen, taking place 1 leaves 2 seen, taking
    // place 3 leaves 3.
    if (index < hand.shown) --hand.shown;
    return card;
}

std::optional<int> CardHands::ThrowCard(const ACard& wanted) {
    const auto found = GetAValidCard(wanted, Of(CardPlayer::Enemy).cards);
    if (found) Take(CardPlayer::Enemy, *found);
    return found;
}

std::optional<int> CardHands::RobCard() {
    const int place = Random::Range(0, static_cast<int>(Of(CardPlayer::Enemy).cards.size()));
    // In an empty hand no place is valid, so Take gives nothing and the cats' hand stays
    // unchanged.
    const auto card = Take(CardPlayer::Enemy, place);
    if (!card) return std::nullopt;
    At(CardPlayer::Cat).hand.cards.push_back(*card);
    return place;
}

// Only so many times a single follows its like; then another card comes. The count goes on over all kinds.
ACard CardHands::FillOneCardToQueue(CardPlayer side) {
    const std::vector<ACard>& pool = side == CardPlayer::Cat ? myCardPool : EnemyCardPool;
    if (isTutorial) return side == CardPlayer::Cat ? ACard(Rock, Single) : ACard(Scissor, Single);
    Side& dealt = At(side);
    const ACard card = CommonUtils::GetRandomOf(pool);
    // The count rises only on a repeat, and another kind doesn't reset it: Rock, Rock, Paper,
    // Paper brings it to 3, and the next repeat would make 4 and is swapped for another card.
    if (!dealt.last || !Repeats(card, *dealt.last) || ++dealt.repeats <= MaxSameCard) return card;
    dealt.repeats = 1;
    std::vector<ACard> others = pool;
    CommonUtils::TryRemoveListItem(others, card);
    return CommonUtils::GetRandomOf(others);
}

std::optional<int> CardHands::GetAValidCard(const ACard& wanted, std::span<const ACard> cards) {
    std::vector<int> fitting;
    for (std::size_t i = 0; i < cards.size(); ++i)
        if (cards[i].Fits(wanted)) fitting.push_back(static_cast<int>(i));
    if (fitting.empty()) return std::nullopt;
    const bool isOpen = wanted.type == CardType::Random || wanted.subType == CardSubType::Random;
    return isOpen ? CommonUtils::GetRandomOf(fitting) : fitting.back();
}
