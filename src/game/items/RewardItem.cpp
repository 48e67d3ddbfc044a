#include "game/items/RewardItem.h"

#include <stdexcept>

#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"
#include "core/SceneManager.h"
#include "data/ResManager.h"
#include "engine/Graphic.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/items/AdvBonusLoader.h"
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

// --- displays ---

const Item* RewardItem::GetRwdItem() const {
    const auto* catalogue = GameManager::GetLoader<AdvBonusLoader>(LoaderType::AdvBonus);
    return rewardType == RewardType::Item && catalogue ? catalogue->GetItem(rewardItemID) : nullptr;
}
int RewardItem::GetCatId() const {
    if (rewardType != RewardType::CatPiece) throw std::runtime_error("解析奖励错误");
    return MyJsonUtils::ParseInt(rewardItemID);
}
const CatInfo_BaseInfo* RewardItem::Cat() const {
    const auto* cats = GameManager::GetLoader<CatsInfoLoader>(LoaderType::CatsInfo);
    return cats ? cats->GetBaseInfo(GetCatId()) : nullptr;
}
std::string RewardItem::Refuse() const {
    Log::Error("发现无法存储的奖励类型 rewardType:" + std::to_string(static_cast<int>(rewardType)));
    return "";
}

std::string RewardItem::GetRwdItemName() const {
    if (rewardType == RewardType::CatPiece) return Cat() ? Cat()->name : "";
    if (rewardType != RewardType::Item) return Refuse();
    const Item* item = GetRwdItem();
    return item ? item->name : "";
}
std::string RewardItem::GetRwdItemDesc() const {
    if (rewardType == RewardType::CatPiece) return Cat() ? Cat()->meetDescribe : "";
    if (rewardType != RewardType::Item) return Refuse();
    const Item* item = GetRwdItem();
    return item ? item->detail : "";
}
std::string RewardItem::GetRwdDes() const {
    const std::string name = GetRwdItemName(), count = std::to_string(rewardItemNum);
    if (rewardType == RewardType::Item) return count + " x " + name;
    if (rewardType != RewardType::CatPiece) return "";
    return IsWholeCat() ? "“" + name + "”" : count + " x “" + name + "”碎片";
}

SpritePtr RewardItem::GetRwdItemSprite() const {
    if (rewardType == RewardType::CatPiece) return Cat() ? ResManager::GetSprite(ResType::Cat_Face, Cat()->resID) : nullptr;
    const Item* item = GetRwdItem();
    return item ? ResManager::GetSprite(ResType::Item_AdvBonus, item->resId) : nullptr;
}
void RewardItem::SetRwdItemSprite(Image& image, bool needScale) const {
    image.SetSprite(GetRwdItemSprite());
    const bool cat = rewardType == RewardType::CatPiece || rewardType == RewardType::CatCloness;
    if (needScale) image.Object().SetLocalScale(cat ? 1.7f : 1.0f);
}
Vec2 RewardItem::GetRwdItemIconSize() const {
    const Item* item = GetRwdItem();
    return item && item->itemType == ItemType::Gift ? Vec2{40, 40} : Vec2{55, 55};
}

RewardLook RewardItem::GetLook() const {
    switch (rewardType) {
        case RewardType::Item:
        case RewardType::CatPiece: return {GetRwdItemSprite(), GetRwdItemName(), GetRwdItemNumStr()};
        case RewardType::PerDeco: return Decoration();
        case RewardType::HotelOutSide: return OutSide();
        case RewardType::HotelBuilding: return {ResManager::GetSprite(ResType::HotelBuildingIcon, rewardItemID), "新旅馆外观", ""};
        default: return {};
    }
}
RewardLook RewardItem::Decoration() const {
    const auto* catalogue = GameManager::GetLoader<AdvBonusLoader>(LoaderType::AdvBonus);
    const Item* item = catalogue ? catalogue->GetItem(rewardItemID) : nullptr;
    if (!item) return {};
    const SpritePtr icon = item->itemType == ItemType::Avatar ? ResManager::GetAvaterSpriteById(rewardItemID) : ResManager::GetSprite(ResType::Item_AdvBonus, item->resId);
    return {icon, item->itemType == ItemType::TapEffect ? "点击特效" : item->name, ""};
}
// The thousands say what it decorates: the sky, the street, the mailbox, the cats' house.
RewardLook RewardItem::OutSide() const {
    constexpr ResType kinds[] = {ResType::HotelOutsideIcon, ResType::HotelStreetIcon, ResType::HotelMailBoxIcon, ResType::HotelDormIcon};
    const int id = MyJsonUtils::ParseInt(rewardItemID), kind = id / 1000;
    return {kind >= 0 && kind < 4 ? ResManager::GetSprite(kinds[kind], id % 1000) : nullptr, "新旅馆外观", ""};
}

void RewardItem::OnClick() const {
    switch (rewardType) {
        case RewardType::Item:
        case RewardType::PerDeco: SceneManager::GetInstance().PushUIPanel("CommonItemInfoView", {rewardItemID}); return;
        case RewardType::CatPiece:  // the cat introduces itself
            if (Cat()) SceneManager::GetInstance().ShowCommonLineTip(GetRwdItemName() + "：" + GetRwdItemDesc(), GetRwdItemSprite());
            return;
        case RewardType::CatCloness: SceneManager::GetInstance().ShowCommonLineTip("猫咪和你更亲近啦~"); return;
        default: return;
    }
}

std::vector<RewardItem> RewardItemConfig::GetRwdList(const Json& array) { return MyJsonUtils::ReadRewardItemList(array); }
std::string RewardItemConfig::GetString(const std::vector<RewardItem>& list) {
    std::string text;
    const auto* catalogue = GameManager::GetLoader<AdvBonusLoader>(LoaderType::AdvBonus);
    for (const RewardItem& reward : list) {
        if (!text.empty()) text += "、";
        text += std::to_string(reward.rewardItemNum) + "x" + (catalogue ? catalogue->GetAdvBItemName(reward.rewardItemID) : "");
    }
    return text;
}
