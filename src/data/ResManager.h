// Pictures and figures by kind and key: the one place where every screen asks for them.
#pragma once
#include <string>
#include <string_view>

#include "core/BaseManager.h"
#include "data/ResType.h"
#include "engine/Figure.h"
#include "engine/Sprite.h"

class Image;
struct RewardItem;

class ResManager : public BaseManager {
public:
    void InitData() override {}
    // The drawn picture, or a painted one: a known kind always answers. Nothing for an empty key, or for a kind that has no pictures.
    static SpritePtr GetSprite(ResType type, std::string_view key);
    static SpritePtr GetSprite(ResType type, int key);
    static SpritePtr GetSprite_GuildIcon(int icon);
    // By what the tables say of an item or a cat; none, and an error line of the table, when it lacks the id.
    static SpritePtr GetAdvBonusSpriteById(const std::string& id);
    static SpritePtr GetFurnSpriteByItemId(const std::string& itemId);  // as it stands in the room; none for what is no furniture
    static SpritePtr GetCatFaceByCatId(const std::string& catId);
    static SpritePtr GetAvaterSpriteById(const std::string& id);
    static void SetRewardIcon(Image& image, const RewardItem& rwd, bool setNativeSize, float catScale = 1);
    static void ReleaseSprite() { Pictures::ReleaseUnused(); }
    // Every kind has a figure for every id, with all animations that are asked of it.
    static FigurePtr GetSpines(SpineResType type, int id, int subId = 0);
    static FigurePtr GetSpines(SpineResType type, std::string_view id);
};
