// The cards of a fight. Three kinds beat each other in a ring, and of one kind a double beats a single.
#pragma once
#include <string>
#include <string_view>
#include <vector>

enum class CardType { Random = 0, Scissor = 1, Rock = 2, Paper = 3, Boom = 11, Rocket = 12, Useless = 13 };
enum class CardSubType { Random = 0, Single = 1, Double = 2, Normal = 101, NormalBuff = 102, Useless = 103, WinRound = 104, WinGame = 105 };
enum class CardPlayer { Cat = 0, Enemy = 1 };

// A card, or the description of wanted ones: there `Random` stands for any.
struct ACard {
    CardType type = CardType::Random;
    CardSubType subType = CardSubType::Random;

    ACard() = default;
    ACard(CardType type, CardSubType subType) : type(type), subType(subType) {}
    explicit ACard(const std::string& id);               // "2_1": a single rock; the special ones have a number alone
    std::string Id() const;
    int CompareTo(const ACard& other) const;             // 1: wins, -1: loses
    bool Fits(const ACard& wanted) const;
    ACard Doubled() const { return {type, CardSubType::Double}; }
    friend bool operator==(const ACard&, const ACard&) = default;
};

// How the hands lie on the screen, from left to right: kind by kind, singles before doubles.
int GetIndexInIndexRecorder(const ACard& card);
