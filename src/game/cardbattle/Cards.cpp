/*
 * Reads and writes card ids, decides which of two cards wins, matches cards with wishes and gives
 * their order on the screen. It rests on the numbers of the enums: the ring of Scissor, Rock and
 * Paper needs 1, 2 and 3 in this order.
 */
#include "game/cardbattle/Cards.h"

#include <cstdlib>

#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"

ACard::ACard(const std::string& id) {
    if (const auto line = id.find('_'); line != std::string::npos) {
        // `atoi` stops at the underscore, so the whole id serves for the first number: "2_1" gives
        // 2, then 1.
        type = static_cast<CardType>(std::atoi(id.c_str()));
        subType = static_cast<CardSubType>(std::atoi(id.c_str() + line + 1));
        return;
    }
    switch (static_cast<CardType>(std::atoi(id.c_str()))) {
        case CardType::Useless: *this = {CardType::Useless, CardSubType::Useless}; break;
        case CardType::Rocket: *this = {CardType::Rocket, CardSubType::WinGame}; break;
        case CardType::Boom: *this = {CardType::Boom, CardSubType::WinRound}; break;
        // Other lone numbers leave both fields Random, which as a wish fits any card.
        default: break;
    }
}

std::string ACard::Id() const { return std::to_string(static_cast<int>(type)) + "_" + std::to_string(static_cast<int>(subType)); }

int ACard::CompareTo(const ACard& other) const {
    if (type == other.type) return subType == other.subType ? 0 : subType > other.subType ? 1 : -1;
    if (type == CardType::Useless) return -1;
    const int ahead = static_cast<int>(type) - static_cast<int>(other.type);
    const bool neighbours = std::abs(ahead) == 1;        // else the ring closes between them
    // Of neighbours the higher wins: Rock over Scissor, 2 - 1 = 1. Scissor against Paper is 1 - 3
    // = -2, no neighbours, so the lower wins.
    return neighbours == (ahead > 0) ? 1 : -1;
}

bool ACard::Fits(const ACard& wanted) const {
    return (wanted.type == CardType::Random || wanted.type == type) && (wanted.subType == CardSubType::Random || wanted.subType == subType);
}

int GetIndexInIndexRecorder(const ACard& card) {
    const int kind = static_cast<int>(card.type);
    // A single Rock gets 2, a double Rock 3; whatever is outside the ring shares 6, the last
    // place.
    return kind >= 1 && kind <= 3 ? (kind - 1) * 2 + (card.subType == CardSubType::Double) : 6;
}
