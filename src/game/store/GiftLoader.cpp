/*
 * Keeps the redeem codes by refId and finds one by its text. The search runs from the highest
 * refId down: if rows 4 and 9 share a code, 9 is found.
 */
#include "game/store/GiftLoader.h"

#include <algorithm>
#include <ranges>

#include "core/JsonReaders.h"
#include "game/items/RewardItem.h"

GiftLoader::RedeemInfo::RedeemInfo(const Json& row)
    : BaseTimeChecker(MyJsonUtils::readString(row, "startTime"), MyJsonUtils::readString(row, "endTime")), redeemCode(MyJsonUtils::readString(row, "redeemCode")), rwd(MyJsonUtils::ReadRewardItemList(row, "rwd")) {}

void GiftLoader::LoadGameObjectData(const Json& data) {
    // Emptied first, so a reload leaves no row behind that the new data lacks.
    data_.clear();
    for (const auto& [id, row] : data.members()) data_.insert_or_assign(MyJsonUtils::readInt(row, "refId"), RedeemInfo(row));
}
const GiftLoader::RedeemInfo* GiftLoader::Find(const std::string& code) const {
    for (const auto& [id, gift] : std::views::reverse(data_))
        if (gift.redeemCode == code) return &gift;
    return nullptr;
}
