// Both sides' cards, and how they are dealt.
#pragma once
#include <optional>
#include <span>
#include <vector>

#include "game/cardbattle/Cards.h"

struct CardHand {                                        // cards are known by their place, in the order dealt
    std::vector<ACard> cards;
    int limit = 3;
    int shown = 0;                                       // so many of them the player has seen; the others are dealt before his eyes
};

class CardHands {
public:
    bool isTutorial = false;                             // everybody gets the same cards again and again

    const CardHand& Of(CardPlayer side) const { return const_cast<CardHands*>(this)->At(side).hand; }
    void Start(int catLimit, int enemyLimit);            // empty hands
    void Refill(CardPlayer side, int more = 0);          // up to its limit and so many more; what a skill gave beyond stays
    void ThrowAll(CardPlayer side);
    void RecordOldRoundCount(CardPlayer side);           // all of them have been seen

    void AddOneCardToShow(CardPlayer side);              // the next one
    void AddOneCardToShow(CardPlayer side, const ACard& wanted);
    std::optional<ACard> Take(CardPlayer side, int index);  // out of the hand; nothing where there is none
    std::optional<int> ThrowCard(const ACard& wanted);   // out of the enemy's hand: the place that it had
    std::optional<int> RobCard();                        // any one, from the enemy to the cats: the place that it had

    static std::optional<int> GetAValidCard(const ACard& wanted, std::span<const ACard> cards);  // one that fits; of equal ones the last

private:
    static constexpr int MaxSameCard = 3;
    struct Side {
        CardHand hand;
        std::optional<ACard> last;                       // dealt
        int repeats = 1;
    };
    Side& At(CardPlayer side) { return sides_[static_cast<int>(side)]; }
    ACard FillOneCardToQueue(CardPlayer side);
    Side sides_[2];
};
