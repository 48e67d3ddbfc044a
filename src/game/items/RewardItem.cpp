#include "game/items/RewardItem.h"

#include <stdexcept>

#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"
#include "lib/Log.h"

RewardItem::RewardItem(const std::string& text) : rewardItemWeight(1) {
    const std::vector<std::string> parts = MyStringUtil::Split(text, '@');
    if (parts.size() > 1) rewardItemWeight = MyJsonUtils::ParseFloat(parts[1]);
    const std::string body = text.substr(0, text.find('@'));
    const std::vector<std::string> fields = MyStringUtil::Split(body, '#');
    const auto field = [&](std::size_t i) {
        if (i >= fields.size()) throw std::runtime_error("\"" + text + "\" is no whole reward");
        return fields[i];
    };
    rewardType = static_cast<RewardType>(MyJsonUtils::ParseInt(field(0)));
    switch (rewardType) {
        case RewardType::CatCloness: return;
        case RewardType::Item: rewardItemNum = MyJsonUtils::ParseInt(field(2)); break;
        case RewardType::CatPiece: rewardItemNum = fields.size() > 2 ? MyJsonUtils::ParseInt(fields[2]) : 0; break;
        case RewardType::CookBook: rewardItemNum = 1; break;
        case RewardType::PerDeco:
        case RewardType::HotelOutSide:
        case RewardType::HotelBuilding: break;
        default: Log::Error("发现残留的未知奖励！，请检查策划表！sourceStr:" + body); return;
    }
    rewardItemID = field(1);
}

std::string RewardItem::GetRewardStr() const {
    const std::string count = "#" + std::to_string(rewardItemNum);
    if (rewardType == RewardType::Item) return "1#" + rewardItemID + count;
    if (rewardType == RewardType::CatPiece) return "4#" + rewardItemID + (rewardItemNum < 1 ? "" : count);
    return "";
}
