/*
 * Turns the rows of the item table into typed records and answers questions about them.
 * LoadGameObjectData sorts the records into one dictionary per item type and notes furniture ids
 * by room part as well; the other methods read what it has left. A lookup by text id runs through
 * Find, which splits the id with Parse, while GetItem adds an error line for a miss. The avatar
 * list is built at its first request and dropped at each load. Returned records belong to the
 * catalogue, so a pointer to one must not be kept across another load.
 */
#include "game/items/AdvBonusLoader.h"

#include <charconv>
#include <optional>

#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "game/items/GardenItems.h"
#include "game/items/ItemPlayerData.h"
#include "game/tables/ContentCheck.h"
#include "lib/Log.h"
#include "sdk/GameSDKManager.h"

namespace {
// The highest type number that gets a dictionary. Rows whose id starts with a greater number are
// refused as unknown, so a new type above it needs this raised too.
constexpr int typeCount = 26;

struct Place {
    ItemType type;
    int refId;
};
// Splits an id into type and number: "18_23" becomes 18 and 23. Both numbers and the underscore
// are required and nothing may follow, so "18", "18_" and "18_23x" give no place. Whether the type
// exists isn't tested here; the callers find that out when they look for its dictionary.
std::optional<Place> Parse(const std::string& itemID) {
    int type = 0, refId = 0;
    const char* end = itemID.data() + itemID.size();
    const auto first = std::from_chars(itemID.data(), end, type);
    if (first.ec != std::errc() || first.ptr == end || *first.ptr != '_') return std::nullopt;
    const auto second = std::from_chars(first.ptr + 1, end, refId);
    if (second.ec != std::errc() || second.ptr != end) return std::nullopt;
    return Place{static_cast<ItemType>(type), refId};
}

// The class follows the "type" field of the row, whereas the dictionary follows the number in the
// id, so the data have to agree on both. A type without a case becomes a plain Item, and a cast to
// one of the special classes then gives null.
std::unique_ptr<Item> LoadItem(int id, const Json& row) {
    switch (MyJsonUtils::ReadEnum<ItemType>(row, "type")) {
        case ItemType::Furniture: return std::make_unique<FurnitureItem>(id, row);
        case ItemType::FoodProduct: return std::make_unique<FoodProductItem>(id, row);
        case ItemType::Gift: return std::make_unique<GiftItem>(id, row);
        case ItemType::Egg: return std::make_unique<EggItem>(id, row);
        case ItemType::CollectGameItem: return std::make_unique<CGameItem>(id, row);
        case ItemType::Avatar: return std::make_unique<AvatarItem>(id, row);
        case ItemType::GardenDeco: return std::make_unique<GardenDecoItem>(id, row);
        case ItemType::GardenBg: return std::make_unique<GardenBgItem>(id, row);
        case ItemType::CatDeco: return std::make_unique<CatDecoItem>(id, row);
        case ItemType::GiftPack: return std::make_unique<GiftPackItem>(id, row);
        default: return std::make_unique<Item>(id, row);
    }
}

// What the partner's stores don't offer.
bool NotSoldHere(const std::string& itemID) {
    // These ids are held back on an HW channel alone; on another one the first test already
    // answers false.
    return GameSDKManager::IsHWChannel(GameSDKManager::curSDKChannel) && (itemID == "18_23" || itemID == "20_8" || itemID == "19_302");
}
}  // namespace

void AdvBonusLoader::LoadGameObjectData(const Json& data) {
    // All three go together: an avatar list left over from the previous load would keep
    // GetAllAvatar from building a new one.
    AdvBInfoList.clear();
    FurniturePartList.clear();
    allAvatar.clear();
    // The index operator creates an empty dictionary for each type from 1 to 26. So a type without
    // rows counts as known and empty, and the search below can tell it from a number that is no
    // type.
    for (int type = 1; type <= typeCount; ++type) AdvBInfoList[static_cast<ItemType>(type)];
    for (const auto& [itemID, row] : data.members()) {
        const auto place = Parse(itemID);
        const auto items = place ? AdvBInfoList.find(place->type) : AdvBInfoList.end();
        // A malformed id or an unknown type costs just this row; the loading goes on.
        if (items == AdvBInfoList.end()) {
            Log::Error("AdvBonus: \"" + itemID + "\" is no item id");
            continue;
        }
        auto item = LoadItem(place->refId, row);
        // Has to come before the record is moved into its dictionary, because `item` is empty
        // afterwards.
        if (const auto* piece = dynamic_cast<const FurnitureItem*>(item.get())) FurniturePartList[piece->decoPartId].push_back(piece->itemID);
        items->second.Set(place->refId, std::move(item));
    }
}

// Null means a type outside the known range, or that nothing has been loaded yet. A type without
// items gives an empty dictionary.
const AdvBonusLoader::Items* AdvBonusLoader::GetItemDic(ItemType type) const {
    const auto found = AdvBInfoList.find(type);
    return found == AdvBInfoList.end() ? nullptr : &found->second;
}

// A malformed id, an unknown type and a missing number all end in the same null. The dictionary
// hands out a pointer to its owning pointer, hence the second step at the end.
const Item* AdvBonusLoader::Find(const std::string& itemID) const {
    const auto place = Parse(itemID);
    const Items* items = place ? GetItemDic(place->type) : nullptr;
    const auto* item = items ? items->Find(place->refId) : nullptr;
    return item ? item->get() : nullptr;
}
const Item* AdvBonusLoader::GetItem(const std::string& itemID) const {
    const Item* item = Find(itemID);
    if (!item) Log::Error("尝试读取一个不存在的道具！ itemID: " + itemID);
    return item;
}
// Puts the id together, 18 and 23 giving "18_23", and takes the way of the text version, so that a
// miss is logged in the same form.
const Item* AdvBonusLoader::GetItem(ItemType type, int refId) const { return GetItem(std::to_string(static_cast<int>(type)) + "_" + std::to_string(refId)); }

std::string AdvBonusLoader::GetAdvBResID(const std::string& itemID) const {
    const Item* item = Find(itemID);
    return item ? item->resId : "";
}
std::string AdvBonusLoader::GetAdvBItemName(const std::string& itemID) const {
    const Item* item = Find(itemID);
    return item ? item->name : "";
}
// An unknown id gives null in silence; an item of another type gives null with a warning.
const FurnitureItem* AdvBonusLoader::getFurnitureInfoByRefId(const std::string& itemID) const {
    const Item* item = Find(itemID);
    if (item && item->itemType != ItemType::Furniture) Log::Warning("The Item with id " + itemID + " is Not Funiture!");
    return dynamic_cast<const FurnitureItem*>(item);
}
// Unlike the furniture lookup, this one also warns when the id is unknown.
const FoodProductItem* AdvBonusLoader::getFoodProductInfoByRefId(const std::string& itemID) const {
    const Item* item = Find(itemID);
    if (!item || item->itemType != ItemType::FoodProduct) Log::Warning("The Item with id " + itemID + " is Not FoodProduct!");
    return dynamic_cast<const FoodProductItem*>(item);
}

// The ids stand in the order in which the rows were loaded. The caller gets a copy, and an empty
// one for a part without furniture.
std::vector<std::string> AdvBonusLoader::getFurnListOfPart(DecoratePart part) const {
    const auto found = FurniturePartList.find(part);
    return found == FurniturePartList.end() ? std::vector<std::string>() : found->second;
}

// Logs an error for an unknown type, but not for a known one that has no items.
std::vector<std::string> AdvBonusLoader::Ids(ItemType type) const {
    std::vector<std::string> ids;
    if (const Items* items = GetItemDic(type)) {
        for (const auto& [refId, item] : *items) ids.push_back(item->itemID);
    } else {
        Log::Error("AdvBonus: no items of type " + std::to_string(static_cast<int>(type)));
    }
    return ids;
}
// Filters its own copy; GetCount and GetItemDic still include what is held back.
std::vector<std::string> AdvBonusLoader::GetAllOfType(ItemType type) const {
    std::vector<std::string> ids = Ids(type);
    std::erase_if(ids, NotSoldHere);
    return ids;
}

// Fills the list on demand, which is why the field is mutable. It takes avatars whose `en` is 1
// and that may be sold on this channel. If none qualifies the list stays empty, and the next call
// searches again.
const std::vector<std::string>& AdvBonusLoader::GetAllAvatar() const {
    if (const Items* items = allAvatar.empty() ? GetItemDic(ItemType::Avatar) : nullptr)
        for (const auto& [refId, item] : *items)
            if (const auto* avatar = dynamic_cast<const AvatarItem*>(item.get()); avatar && avatar->en == 1 && !NotSoldHere(avatar->itemID)) allAvatar.push_back(avatar->itemID);
    return allAvatar;
}

int AdvBonusLoader::GetCount(ItemType type) const {
    const Items* items = GetItemDic(type);
    return items ? static_cast<int>(items->Size()) : 0;
}

// With a maximum of 5, owning 5 gives true and owning 4 false. An unknown id or absent player data
// also gives false, so false alone doesn't prove that there is room.
bool AdvBonusLoader::CheckItemMax(const std::string& itemID) const {
    const Item* item = GetItem(itemID);
    const auto* bag = FindData<ItemPlayerData>();
    return item && bag && bag->GetItemAmount(itemID) >= item->maxCount;
}

// Walks through all records and hands over what they refer to: two text keys each, the ingredients
// of dishes and the cats of avatars. `where` names the item, so that a report can be traced to its
// row.
void AdvBonusLoader::Check(const ContentCheck& check) const {
    for (const auto& [type, items] : AdvBInfoList)
        for (const auto& [refId, item] : items) {
            const std::string where = "AdvBonus, " + item->itemID;
            check.Text(where, item->useContentKey);
            check.Text(where, item->sourceContentKey);
            if (const auto* dish = dynamic_cast<const FoodProductItem*>(item.get()))
                for (const CookItem& ingredient : dish->itemList) check.Item(where, ingredient.itemID);
            if (const auto* avatar = dynamic_cast<const AvatarItem*>(item.get())) check.Cat(where, avatar->catId);
        }
}
