// Something that the player receives or pays. Tables and replies write it as a text: type, id and count joined by "#", and
// perhaps "@" and a weight.
#pragma once
#include <string>
#include <utility>
#include <vector>

#include "engine/Sprite.h"
#include "lib/OrderedMap.h"

class GameObject;
class Image;
class Json;
struct Item;
struct CatInfo_BaseInfo;

enum class RewardType : int { Item = 1, CatCloness = 2, CatPiece = 4, CookBook = 5, PerDeco = 6, CustomCloness = 7, HotelOutSide = 8, HotelBuilding = 9 };

// What a card shows of a reward, whatever its kind.
struct RewardLook {
    SpritePtr icon;
    std::string name, count;     // the count is empty where there is nothing to count
};

struct RewardItem {
    RewardType rewardType{};
    std::string rewardItemID;
    int rewardItemNum = 0;       // of a cat's pieces: 0 is the whole cat
    float rewardItemWeight = 0;  // for draws

    RewardItem() = default;
    explicit RewardItem(const std::string& text);  // throws when it is malformed
    RewardItem(RewardType type, std::string id, int count) : rewardType(type), rewardItemID(std::move(id)), rewardItemNum(count) {}

    std::string GetRewardStr() const;  // only items and cats have one; without the weight

    // What a display shows of it; from the catalogue, or the table of cats.
    const Item* GetRwdItem() const;                    // null: no item, or not in the catalogue
    int GetCatId() const;                              // throws when it is no cat
    bool IsWholeCat() const { return rewardType == RewardType::CatPiece && rewardItemNum == 0; }
    int GetRwdItemNum() const { return IsWholeCat() ? 1 : rewardItemNum; }
    std::string GetRwdItemNumStr() const { return rewardType == RewardType::CatPiece ? "" : std::to_string(rewardItemNum); }
    std::string GetRwdItemName() const;
    std::string GetRwdItemDesc() const;
    std::string GetRwdDes() const;                     // 3 x “小橘”碎片
    std::string GetDecorationKind() const;             // 头像框; empty for what decorates no player
    SpritePtr GetRwdItemSprite() const { return GetLook().icon; }
    void SetRwdItemSprite(Image& image, bool needScale) const;
    Vec2 GetRwdItemIconSize() const;
    RewardLook GetLook() const;                        // always something: a "?", and a warning, for what the tables lack
    void ShowOn(GameObject& card) const;               // its "Icon", "Desc" and "Count", as many of them as the card has
    void OnClick() const;                              // opens what tells more about it

    friend bool operator==(const RewardItem& a, const RewardItem& b) { return a.GetRewardStr() == b.GetRewardStr(); }

private:
    const CatInfo_BaseInfo* Cat() const;
    RewardLook KnownLook() const;
};

namespace RewardItemConfig {
std::vector<RewardItem> GetRwdList(const Json& array);
std::string GetString(const std::vector<RewardItem>& list);  // 1x金币、3x车票
}

// Typed reads, texts and draws of rewards, beside those of numbers and texts.
namespace MyJsonUtils {
RewardItem ReadRewardItem(const Json& object, const std::string& key);                // throws when absent
std::vector<RewardItem> ReadRewardItemList(const Json& array);
std::vector<RewardItem> ReadRewardItemList(const Json& object, const std::string& key);
Json RewardItemListToJsonArray(const std::vector<RewardItem>& list);
}  // namespace MyJsonUtils
namespace CommonUtils {
using MyJsonUtils::ReadRewardItemList;
RewardItem readRewardItem(const Json& object, const std::string& key);
}  // namespace CommonUtils
namespace MyStringUtil {
std::vector<std::string> RewardList2StringList(const std::vector<RewardItem>& rewards);
}
// By their ids and weights; the weights of several entries of one id add up.
namespace DoRandomUtils {
OrderedMap<std::string, int> ChooseAimTypeItem(std::vector<RewardItem> list, int typeAmount);  // that many entries; their weights are the counts
std::vector<std::string> ChooseItemsRandomly(const std::vector<RewardItem>& list, int totalAmount);  // exactly totalAmount
}  // namespace DoRandomUtils
