// The records of the item catalogue. An item's id is its type, "_" and its number within the type: "5_12".
#pragma once
#include <string>
#include <vector>

#include "core/CurrencyUnit.h"
#include "core/ItemType.h"
#include "core/TextTools.h"
#include "game/items/RewardItem.h"
#include "lib/Json.h"

struct Item {
    int id = 0;                            // the number within its type
    std::string resId, name;
    CommonLevel level = CommonLevel::D;
    int maxCount = 0;                      // the most that a player may own
    std::string detail;
    ItemType itemType{};
    std::string useContentKey = "use_", sourceContentKey = "source_";  // of texts in the language table
    std::string itemID;

    Item(int id, const Json& row);
    Item(int id, ItemType type);
    virtual ~Item() = default;
    const std::string& GetRefId() const { return itemID; }
    std::string GetLevelString() const { return MyStringUtil::GetStringByCommonLevel(level); }
};

struct GiftItem : Item {
    int addNum = 0;
    GiftItem(int id, const Json& row);
    using Item::Item;
};

struct EggItem : Item {
    int intervalTime = 0;                  // seconds until it wants to be stroked, each time
    int needTouch = 1;                     // strokes until it hatches
    EggItem(int id, const Json& row);
    using Item::Item;
};

struct CGameItem : Item {                  // helps in the puzzle
    int useCountPerRound = 0;              // on each board
    CGameItem(int id, const Json& row);
    CGameItem(int id, ItemType type) : Item(id, type), useCountPerRound(1) {}
};

struct GiftPackItem : Item {
    std::vector<std::string> content;      // rewards
    GiftPackItem(int id, const Json& row);
    std::vector<RewardItem> GetRewards() const;
};

enum class DecoratePart { LeftWall = 1, Sofa, Balcony, RightWall1, CatDesk, RightWall2, Closet, Ground, Wall };

struct FurnitureItem : Item {
    int suitId = 0;
    std::string turnResID;
    DecoratePart decoPartId{};
    CurrencyUnit price{CurrencyKind::Gold, 10};
    FurnitureItem(int id, const Json& row);
    FurnitureItem(int id, ItemType type) : Item(id, type), suitId(id / 10), decoPartId(static_cast<DecoratePart>(id % 10)) {}
};

struct CookItem {                          // what one dish needs of an ingredient
    std::string itemID;
    int itemNum = 0;
};

struct FoodProductItem : Item {            // a dish: a good for the guests, and its recipe
    FPType fpType = FPType::A;
    int val = 0, cookTime = 0;
    int price = 0;                         // of one, by a recipe of level 1
    int baseCost = 0, levelUpCost = 0;     // of the recipe, in gold
    std::vector<CookItem> itemList;
    std::string shoppingBGResID;           // the picture behind it on the counter
    FoodProductItem(int id, const Json& row);
    using Item::Item;
    int GetItemPrice(int recipeLevel) const { return price + price * (recipeLevel - 1) / 5; }
};

struct AvatarItem : Item {
    int catId = 0, en = 0;                 // en 1: offered to players
    std::string emo;                       // the face it shows
    AvatarItem(int id, const Json& row);
    using Item::Item;
    std::string GetSpriteName() const;
};

enum class CatSkin { 头部 = 0, 耳部, 眼部, 面部, 背部, 颈部, 尾巴 };  // where clothes are worn

// Something for one cat to wear.
struct CatDecoItem : Item {
    CatSkin catSkin{};
    int catId = 0, decoId = 0;             // the second is the number of its piece on the figure
    bool islock = true;                    // it isn't sold alone
    int price = 0, price_blue = 0;         // in gold, and in crystal
    CatDecoItem(int id, const Json& row);
    using Item::Item;
    void SetPriceInfo(const Json& row);
    static CurrencyKind GetCurrencyType(const std::string& itemId);
};
