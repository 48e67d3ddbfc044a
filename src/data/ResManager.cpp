#include "data/ResManager.h"

#include <algorithm>
#include <charconv>

#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "engine/Graphic.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/items/AdvBonusLoader.h"
#include "game/items/ItemPictures.h"

namespace {
const AdvBonusLoader& Catalogue() {
    if (const auto* items = FindTable<AdvBonusLoader>()) return *items;
    throw std::runtime_error("the item catalogue is not loaded");
}
}  // namespace

SpritePtr ResManager::GetSprite(ResType type, std::string_view key) {
    const auto index = static_cast<std::size_t>(type);
    const bool none = type == ResType::Adv_BuffTips || type == ResType::ATKIcon || type == ResType::ActivityBGSpinePack;
    if (key.empty() || none || index >= resTypeNames.size()) return nullptr;
    char name[160];  // lists ask again and again: no allocation for a known one
    const std::string_view kind = resTypeNames[index];
    if (kind.size() + 1 + key.size() > sizeof name) return nullptr;
    char* end = std::copy(kind.begin(), kind.end(), name);
    *end++ = '/';
    end = std::copy(key.begin(), key.end(), end);
    return Pictures::Find(std::string_view(name, static_cast<std::size_t>(end - name)));
}
SpritePtr ResManager::GetSprite(ResType type, int key) {
    char digits[16];
    const auto end = std::to_chars(digits, digits + sizeof digits, key).ptr;
    return GetSprite(type, std::string_view(digits, static_cast<std::size_t>(end - digits)));
}

SpritePtr ItemPictures::GetAdvBonusSpriteById(const std::string& id) { return GetSprite(ResType::Item_AdvBonus, Catalogue().GetAdvBResID(id)); }
SpritePtr ItemPictures::GetFurnSpriteByItemId(const std::string& itemId) {
    const auto* item = Catalogue().GetItem<FurnitureItem>(itemId);
    return item ? GetSprite(ResType::Part_Furniture, item->id) : nullptr;
}
SpritePtr ItemPictures::GetCatFaceByCatId(const std::string& catId) {
    const auto* cats = FindTable<CatsInfoLoader>();
    const auto* cat = cats ? cats->GetBaseInfo(MyJsonUtils::ParseInt(catId)) : nullptr;
    return cat ? GetSprite(ResType::Cat_Face, cat->resID) : nullptr;
}
SpritePtr ItemPictures::GetAvaterSpriteById(const std::string& id) {
    const auto* avatar = Catalogue().GetItem<AvatarItem>(id);
    return avatar ? GetSprite(ResType::StoryFace, avatar->GetSpriteName()) : nullptr;
}

void ItemPictures::SetRewardIcon(Image& image, const RewardItem& rwd, bool setNativeSize, float catScale) {
    const bool cat = rwd.rewardType == RewardType::CatCloness || rwd.rewardType == RewardType::CatPiece || rwd.rewardType == RewardType::CustomCloness;
    if (cat && catScale != 1) image.Object().SetLocalScale(catScale);
    image.SetSprite(rwd.GetLook().icon);
    if (setNativeSize) image.SetNativeSize();
}
SpritePtr ResManager::GetSprite_GuildIcon(int icon) { return GetSprite(ResType::GuildIcon, "Association_Head_" + std::to_string(icon)); }
