// How an enemy picks its card. Where several are as good, it takes the first in its hand.
#pragma once
#include <vector>

#include "game/cardbattle/Cards.h"

enum class AIEnum {
    Random = 1, BeatTheMost = 2, BeatTheLeast = 3, MyMost = 4, MyLeast = 5, RepeatedFirst = 6, SingleFirst = 7, Positive = 8, Reverse = 9,
    InMainTypeOrder_R = 10, InMainTypeOrder_P = 11, FavoriteGoseFirst_S = 12, FavoriteGoseFirst_R = 13, FavoriteGoseFirst_P = 14
};

class AIManager {
public:
    using Cards = std::vector<ACard>;
    // A place in the enemy's hand; -1 when it is empty. An unknown strategy leaves it to chance.
    int FindACard(AIEnum strategy, const Cards& myCards, const Cards& catsCards);

private:
    int InOrder(CardType& lastTried, int step, const Cards& cards);
    CardType downwards_ = CardType::Paper, upwards_ = CardType::Scissor;  // where those who go round the kinds are, from battle to battle
};
