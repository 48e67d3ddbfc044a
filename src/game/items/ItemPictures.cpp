/*
 * Turns ids and rewards into sprites: a table entry names the resource, and ResManager fetches it
 * under the ResType of that kind of picture. Where an entry is looked up first, a missing one
 * gives a null sprite.
 */
#include "game/items/ItemPictures.h"

#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "data/ResManager.h"
#include "engine/Graphic.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/items/AdvBonusLoader.h"

SpritePtr ItemPictures::GetAdvBonusSpriteById(const std::string& id) { return ResManager::GetSprite(ResType::Item_AdvBonus, Table<AdvBonusLoader>().GetAdvBResID(id)); }
SpritePtr ItemPictures::GetFurnSpriteByItemId(const std::string& itemId) {
    const auto* item = Table<AdvBonusLoader>().GetItem<FurnitureItem>(itemId);
    // The room picture goes by the item's own id, while SetItemSprite goes by its resId.
    return item ? ResManager::GetSprite(ResType::Part_Furniture, item->id) : nullptr;
}
SpritePtr ItemPictures::GetCatFaceByCatId(const std::string& catId) {
    const auto* cats = FindTable<CatsInfoLoader>();
    // A missing cat table and an unknown cat end the same way, in null.
    const auto* cat = cats ? cats->GetBaseInfo(MyJsonUtils::ParseInt(catId)) : nullptr;
    return cat ? ResManager::GetSprite(ResType::Cat_Face, cat->resID) : nullptr;
}
SpritePtr ItemPictures::GetAvaterSpriteById(const std::string& id) {
    const auto* avatar = Table<AdvBonusLoader>().GetItem<AvatarItem>(id);
    return avatar ? ResManager::GetSprite(ResType::StoryFace, avatar->GetSpriteName()) : nullptr;
}

void ItemPictures::SetRewardIcon(Image& image, const RewardItem& rwd, bool setNativeSize, float catScale) {
    const bool cat = rwd.rewardType == RewardType::CatCloness || rwd.rewardType == RewardType::CatPiece || rwd.rewardType == RewardType::CustomCloness;
    // Three reward types count as cats. Only they are scaled, and a scale of 1 leaves the object's
    // own as it is.
    if (cat && catScale != 1) image.Object().SetLocalScale(catScale);
    image.SetSprite(rwd.GetLook().icon);
    // Comes after SetSprite, since the native size is that of the sprite.
    if (setNativeSize) image.SetNativeSize();
}

void CommonUtils::SetItemSprite(Image& image, ResType type, const std::string& itemID) {
    const Item* item = Table<AdvBonusLoader>().GetItem(itemID);
    image.SetSprite(item ? ResManager::GetSprite(type, item->resId) : nullptr);
}
void CommonUtils::SetItemSprite(Image& image, const RewardItem& reward) { image.SetSprite(reward.GetRwdItemSprite()); }
