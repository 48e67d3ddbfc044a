// The pictures of items, cats and rewards, by what the tables say of them; none, and an error line of the table, when it lacks the id.
#pragma once
#include <string>

#include "data/ResType.h"
#include "engine/Sprite.h"

class Image;
struct RewardItem;

namespace ItemPictures {
SpritePtr GetAdvBonusSpriteById(const std::string& id);
SpritePtr GetFurnSpriteByItemId(const std::string& itemId);  // as it stands in the room; none for what is no furniture
SpritePtr GetCatFaceByCatId(const std::string& catId);
SpritePtr GetAvaterSpriteById(const std::string& id);
void SetRewardIcon(Image& image, const RewardItem& rwd, bool setNativeSize, float catScale = 1);
}  // namespace ItemPictures

namespace CommonUtils {
void SetItemSprite(Image& image, ResType type, const std::string& itemID);  // the picture of that kind of an item of the catalogue
void SetItemSprite(Image& image, const RewardItem& reward);
}  // namespace CommonUtils
