/*
 * Turns the barter tables into shops and their offers, and finds them again by id. A shop builds
 * its own offers from its row and puts them in display order, and the loader keeps the shops by
 * value in a list. Lookups hand out pointers into these lists, so a pointer holds only until the
 * table is loaded again. Checks write to the log and remove nothing, so callers still have to
 * handle null.
 */
#include "game/store/barter/BarterLoader.h"

#include <algorithm>

#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "game/items/RewardItem.h"
#include "lib/Log.h"

using namespace MyJsonUtils;

BarterNodeRef::BarterNodeRef(const Json& row, std::string shop)
    : BaseTimeChecker(readString(row, "start"), readString(row, "end")), refId(readString(row, "refId")), shopId(std::move(shop)), cost(ReadRewardItemList(row, "cost")),
      reward(ReadRewardItemList(row, "reward")), limit(readInt(row, "limit")), index(readInt(row, "index")) {}

BarterShopRef::BarterShopRef(const Json& row)
    : BaseTimeChecker(readString(row, "start"), readString(row, "end")), refId(readString(row, "refId")), shopName(readString(row, "shopName")),
      end(readString(row, "end").empty() ? 0 : DateUtils::GetTimeStampFromString(readString(row, "end"))) {
    // refId is already set here, since members are initialised before the body runs. The key of
    // the row goes unused: an offer is known by its own refId.
    for (const auto& [id, node] : row["barter"].members()) barter.emplace_back(node, refId);
    // Descending, so indexes 1, 3, 2 become 3, 2, 1. The sort is not stable: offers with equal
    // indexes have no promised order.
    std::ranges::sort(barter, std::greater(), &BarterNodeRef::index);
}
const BarterNodeRef* BarterShopRef::GetBarterNode(const std::string& id) const {
    const auto found = std::ranges::find(barter, id, &BarterNodeRef::refId);
    return found == barter.end() ? nullptr : &*found;
}

void BarterLoader::LoadGameObjectData(const Json& data) {
    shopList.clear();
    rozuzList.clear();
    for (const auto& [id, row] : Rows(data, "shopList").members()) Guard([&] { return "Barter, shop " + std::string(id); }, [&] { shopList.emplace_back(row); });
    // Only an absent resId becomes "3"; one that is present is taken as it stands.
    for (const auto& [id, row] : Rows(data, "rozuzList").members()) rozuzList.push_back({readString(row, "refId"), row.has("resId") ? readString(row, "resId") : "3"});
}
void BarterLoader::Check(const ContentCheck&) const {
    for (const RozuzListData& shop : rozuzList)
        if (!GetShop(shop.refId)) Log::Error("Barter, rozuzList: there is no shop " + shop.refId);
    for (const BarterShopRef& shop : shopList)
        for (const BarterNodeRef& node : shop.barter)
            if (node.reward.empty()) Log::Error("Barter, shop " + shop.refId + ": number " + node.refId + " gives nothing");
    // The same pair as SysShopKey and BindTelBarterKey in BarterPlayerData.
    if (!GetBarterConfig({"1", "1"})) Log::Error("Barter: there is no reward for binding a phone");
}

const BarterShopRef* BarterLoader::GetShop(const std::string& id) const {
    const auto found = std::ranges::find(shopList, id, &BarterShopRef::refId);
    return found == shopList.end() ? nullptr : &*found;
}
// Null for an unknown shop as well as for an unknown offer in a known one.
const BarterNodeRef* BarterLoader::GetBarterConfig(const BarterKey& key) const {
    const BarterShopRef* shop = GetShop(key.shopId);
    return shop ? shop->GetBarterNode(key.barterId) : nullptr;
}

void SubcribeShopLoader::LoadGameObjectData(const Json& data) { shopIdList = ReadStringList(data, "shopIdList"); }
void SubcribeShopLoader::Check(const ContentCheck&) const {
    for (const std::string& id : shopIdList)
        if (!Table<BarterLoader>().GetShop(id)) Log::Error("SubcribeShop: there is no shop " + id);
}
