// Something that the player receives or pays. Tables and replies write it as a text: type, id and count joined by "#", and
// perhaps "@" and a weight.
#pragma once
#include <string>
#include <utility>

enum class RewardType : int { Item = 1, CatCloness = 2, CatPiece = 4, CookBook = 5, PerDeco = 6, CustomCloness = 7, HotelOutSide = 8, HotelBuilding = 9 };

struct RewardItem {
    RewardType rewardType{};
    std::string rewardItemID;
    int rewardItemNum = 0;       // of a cat's pieces: 0 is the whole cat
    float rewardItemWeight = 0;  // for draws

    RewardItem() = default;
    explicit RewardItem(const std::string& text);  // throws when it is malformed
    RewardItem(RewardType type, std::string id, int count) : rewardType(type), rewardItemID(std::move(id)), rewardItemNum(count) {}

    std::string GetRewardStr() const;  // only items and cats have one; without the weight
    friend bool operator==(const RewardItem& a, const RewardItem& b) { return a.GetRewardStr() == b.GetRewardStr(); }
};
