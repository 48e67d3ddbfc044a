/*
 * Turns a strategy into the index of a card in the enemy's hand. FindACard sends each strategy to
 * a small search: some go by how often a kind occurs in either hand, some by a fixed kind or
 * place, and two go round the kinds in turn. Searches that may find nothing fall back on a random
 * card. Only the two that go round keep state between calls.
 */
#include "game/cardbattle/CardAI.h"

#include <algorithm>

#include "engine/Random.h"

namespace {
using Cards = AIManager::Cards;

// Steps round the kinds 1 to 3. Adding 3 keeps the left side of % from going negative: from 1 a
// step of -1 gives (0 - 1 + 3) % 3 + 1 = 3, and from 3 a step of 1 gives 1.
CardType Next(CardType type, int step) { return static_cast<CardType>((static_cast<int>(type) - 1 + step + 3) % 3 + 1); }
int ByChance(const Cards& cards) { return Random::Range(0, static_cast<int>(cards.size())); }
int Count(const Cards& cards, CardType type) {
    return static_cast<int>(std::count_if(cards.begin(), cards.end(), [&](const ACard& card) { return card.type == type; }));
}
int FirstThatFits(const Cards& cards, const ACard& wanted) {
    const auto found = std::find_if(cards.begin(), cards.end(), [&](const ACard& card) { return card.Fits(wanted); });
    return found == cards.end() ? -1 : static_cast<int>(found - cards.begin());
}
int FirstOf(const Cards& cards, CardType type) { return FirstThatFits(cards, {type, CardSubType::Random}); }

// The cards must not be empty, as the found element is read at once. Only kinds that are present
// can be the least. Ties go to the kind that comes first in the hand.
CardType GetTheMostOrLeastType(const Cards& cards, bool most) {
    const auto rarer = [&](const ACard& a, const ACard& b) { return Count(cards, a.type) < Count(cards, b.type); };
    const auto more = [&](const ACard& a, const ACard& b) { return Count(cards, a.type) > Count(cards, b.type); };
    return (most ? std::min_element(cards.begin(), cards.end(), more) : std::min_element(cards.begin(), cards.end(), rarer))->type;
}

// What beats a single of that kind, else what equals it. Against nothing: scissors.
int Beat(const Cards& cards, const Cards& cats, bool most) {
    std::vector<ACard> answers = {{CardType::Scissor, CardSubType::Single}, {CardType::Scissor, CardSubType::Double}};
    if (!cats.empty()) {
        const CardType aim = GetTheMostOrLeastType(cats, most), winner = Next(aim, 1);
        answers = {{winner, CardSubType::Single}, {winner, CardSubType::Double}, {aim, CardSubType::Double}, {aim, CardSubType::Single}};
    }
    // The answers are in order of preference, so a later one counts only when no card fits those
    // before it.
    for (const ACard& answer : answers)
        if (const int found = FirstThatFits(cards, answer); found >= 0) return found;
    return ByChance(cards);
}

int Favourite(const Cards& cards, CardType type) {
    const int found = FirstOf(cards, type);
    return found >= 0 ? found : ByChance(cards);
}
}  // namespace

int AIManager::FindACard(AIEnum strategy, const Cards& myCards, const Cards& catsCards) {
    if (myCards.empty()) return -1;
    const auto mine = [&](bool most) { return GetTheMostOrLeastType(myCards, most); };
    switch (strategy) {
        case AIEnum::BeatTheMost: return Beat(myCards, catsCards, true);
        case AIEnum::BeatTheLeast: return Beat(myCards, catsCards, false);
        case AIEnum::MyMost: return FirstOf(myCards, mine(true));
        case AIEnum::MyLeast:
        case AIEnum::SingleFirst: return FirstOf(myCards, mine(false));
        // When the commonest kind has just one card, nothing is repeated and chance decides.
        case AIEnum::RepeatedFirst: return Count(myCards, mine(true)) > 1 ? FirstOf(myCards, mine(true)) : ByChance(myCards);
        case AIEnum::Positive: return 0;
        case AIEnum::Reverse: return static_cast<int>(myCards.size()) - 1;
        case AIEnum::InMainTypeOrder_R: return InOrder(downwards_, -1, myCards);
        case AIEnum::InMainTypeOrder_P: return InOrder(upwards_, 1, myCards);
        case AIEnum::FavoriteGoseFirst_S: return Favourite(myCards, CardType::Scissor);
        case AIEnum::FavoriteGoseFirst_R: return Favourite(myCards, CardType::Rock);
        case AIEnum::FavoriteGoseFirst_P: return Favourite(myCards, CardType::Paper);
        default: return ByChance(myCards);
    }
}

// Moves the caller's member on through the reference, so the next call starts after the kind
// played here. Kinds not in the hand are passed over; after three misses lastTried is back where
// it began.
int AIManager::InOrder(CardType& lastTried, int step, const Cards& cards) {
    for (int kind = 0; kind < 3; ++kind) {
        lastTried = Next(lastTried, step);
        if (const int found = FirstOf(cards, lastTried); found >= 0) return found;
    }
    return ByChance(cards);
}
