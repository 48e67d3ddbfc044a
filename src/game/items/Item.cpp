/*
 * Turns rows of the item tables into typed records. The constructor of Item reads the columns that
 * all kinds share and builds the itemID by which items are looked up; each derived constructor
 * runs after it and adds its own columns, partly by splitting texts that Item has already read.
 * Prices and recipes are packed into such texts and taken apart here.
 */
#include "game/items/Item.h"

#include "core/Const.h"
#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"
#include "game/items/RewardItem.h"

using MyJsonUtils::readInt;
using MyJsonUtils::readString;

// The itemID is made from itemType and id, so it must stay declared after them: type 5 and id 12
// give "5_12".
Item::Item(int id, const Json& row)
    : id(id),
      resId(readString(row, "resId")),
      name(readString(row, "name")),
      level(MyStringUtil::GetCommonLevelByString(readString(row, "level"))),
      maxCount(readInt(row, "max")),
      detail(readString(row, "describe")),
      itemType(MyJsonUtils::ReadEnum<ItemType>(row, "type")),
      useContentKey("use_" + readString(row, "use")),
      sourceContentKey("source_" + readString(row, "source")),
      itemID(std::to_string(static_cast<int>(itemType)) + "_" + std::to_string(id)) {}
// Without a row maxCount stays 0, and RoomFor() finds no room for such an item unless a limit is
// set later.
Item::Item(int id, ItemType type) : id(id), itemType(type), itemID(std::to_string(static_cast<int>(type)) + "_" + std::to_string(id)) {}

GiftItem::GiftItem(int id, const Json& row) : Item(id, row), addNum(readInt(row, "addNum")) {}
EggItem::EggItem(int id, const Json& row) : Item(id, row), intervalTime(readInt(row, "intervalTime")), needTouch(readInt(row, "needTouch")) {}
CGameItem::CGameItem(int id, const Json& row) : Item(id, row), useCountPerRound(readInt(row, "limits")) {}

GiftPackItem::GiftPackItem(int id, const Json& row) : Item(id, row), content(MyJsonUtils::ReadStringList(row, "content")) {}
// The texts are parsed into new rewards at each call; changing the result leaves the pack as it
// is.
std::vector<RewardItem> GiftPackItem::GetRewards() const { return {content.begin(), content.end()}; }

FurnitureItem::FurnitureItem(int id, const Json& row) : Item(id, row) {
    const std::vector<std::string> parts = MyStringUtil::Split(resId, '_');
    if (parts.size() > 1) turnResID = parts[1];
    // An empty cost means 100 gold, the kind coming from the member's default. "2_300" means 300
    // crystal; "1" alone means gold with an amount of 0. A first field other than 1 or 2 means
    // snapper.
    price.amount = 100;
    if (const std::string cost = readString(row, "cost"); !cost.empty()) {
        const std::vector<std::string> fields = MyStringUtil::Split(cost, '_');
        price.type = fields[0] == "1" ? CurrencyKind::Gold : fields[0] == "2" ? CurrencyKind::Crystal : CurrencyKind::Snapper;
        price.amount = fields.size() > 1 ? MyJsonUtils::ParseInt(fields[1]) : 0;
    }
    // The number of a piece tells its suit and part where the row doesn't.
    const auto number = [&](const char* column) {
        if (!row.has(column)) return 0;
        const std::string text = MyJsonUtils::TextOf(row[column]);
        return MyStringUtil::IsStrPositiveInteger(text) || text == "0" ? MyJsonUtils::ParseInt(text) : -1;
    };
    suitId = number("suitId");
    // If the suit's text isn't a number, the part is taken from the id as well, whatever decoPart
    // says: piece 47 becomes suit 4, part 7, the Closet.
    const int part = suitId < 0 ? -1 : number("decoPart");
    if (suitId < 0) suitId = id / 10;
    decoPartId = static_cast<DecoratePart>(part < 0 ? id % 10 : part);
}

FoodProductItem::FoodProductItem(int id, const Json& row)
    : Item(id, row),
      fpType(MyStringUtil::GetFPTypeByString(readString(row, "foodType"))),
      val(readInt(row, "val")),
      cookTime(readInt(row, "cookTime")),
      price(readInt(row, "price")),
      baseCost(readInt(row, "baseCost")),
      levelUpCost(readInt(row, "levelUpCost")),
      shoppingBGResID(readString(row, "shoppingBGResID")) {
    // Each entry is an item id and a count, as in "3_4#2". at() throws if one of them is missing,
    // so a broken recipe isn't loaded with a wrong count.
    for (const std::string& text : MyJsonUtils::ReadStringList(row, "itemList")) {
        const std::vector<std::string> fields = MyStringUtil::Split(text, '#');
        itemList.push_back({fields.at(0), MyJsonUtils::ParseInt(fields.at(1))});
    }
}

AvatarItem::AvatarItem(int id, const Json& row) : Item(id, row), catId(readInt(row, "catId")), en(readInt(row, "en")), emo(readString(row, "emo")) {}
std::string AvatarItem::GetSpriteName() const { return "Cat_" + std::to_string(catId) + "_" + emo; }

CatDecoItem::CatDecoItem(int id, const Json& row)
    : Item(id, row), catSkin(MyJsonUtils::ReadEnum<CatSkin>(row, "bodyType")), catId(readInt(row, "catId")), decoId(readInt(row, "decoId")) {}
// Each cost column needs at least one reward, as at(0) throws on an empty list. Only the count of
// the first is used; its kind isn't checked.
void CatDecoItem::SetPriceInfo(const Json& row) {
    islock = false;
    price = MyJsonUtils::ReadRewardItemList(row, "cost").at(0).rewardItemNum;
    price_blue = MyJsonUtils::ReadRewardItemList(row, "cost_blue").at(0).rewardItemNum;
}
// The reverse of CurrencyKindConfig::GetItemId(). An id that is neither gold nor crystal counts as
// snapper, so it can't serve to test whether an item is money.
CurrencyKind CatDecoItem::GetCurrencyType(const std::string& itemId) {
    return itemId == Const::GoldId ? CurrencyKind::Gold : itemId == Const::CrystalId ? CurrencyKind::Crystal : CurrencyKind::Snapper;
}
