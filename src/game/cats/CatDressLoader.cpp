/*
 * Builds the lists of cat clothes and of the sets in which they are sold. The clothes themselves
 * come from the AdvBonusLoader table, so that one has to be loaded first; this loader indexes them
 * by number and by cat and adds their prices. Sets are read whole from their own rows. What a set
 * costs and whether it is complete is worked out at each call from what the player has at that
 * time.
 */
#include "game/cats/CatDressLoader.h"

#include <algorithm>

#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"
#include "game/items/AdvBonusLoader.h"
#include "game/items/ItemPlayerData.h"
#include "game/items/RewardItem.h"
#include "game/tables/ContentCheck.h"
#include "lib/Log.h"

using MyJsonUtils::readInt;
using MyJsonUtils::ReadRewardItemList;
using MyJsonUtils::readString;

namespace {
// The number is the second part of the id: "3_17" gives 17. An id without an underscore has no
// such part, so every id passed here needs one.
int NumberOf(const std::string& itemID) { return MyStringUtil::SplitString2Int(itemID, '_').at(1); }
bool Has(const RewardItem& item) { return Data<ItemPlayerData>().IsHaveItem(item.rewardItemID); }
}  // namespace

CatDressLoader::CatDecoSetInfo::CatDecoSetInfo(const Json& row)
    : id(readInt(row, "refId")),
      rankId(readInt(row, "rankId")),
      rwd(ReadRewardItemList(row, "rwd")),
      price(ReadRewardItemList(row, "cost")),
      catId(readInt(row, "catId")),
      bgId(readInt(row, "bgId")),
      name(readString(row, "tag")),
      desc(readString(row, "desc")),
      buyHint(readString(row, "buyHint")),
      storeId(readString(row, "storeId")),
      taged(readInt(row, "isSale") == 1) {
    for (const RewardItem& item : rwd) decoId.push_back(NumberOf(item.rewardItemID));
}
CurrencyKind CatDressLoader::CatDecoSetInfo::GetCurrencyKind() const {
    // The first price decides for the whole set. Price adds up the amounts whatever their
    // currency, so the prices of a set have to share one.
    return CatDecoItem::GetCurrencyType(price.empty() ? "" : price.front().rewardItemID);
}
int CatDressLoader::CatDecoSetInfo::Price() const {
    int sum = 0;
    // Item and price belong together by their place in the lists. For prices of 100, 200 and 300,
    // a player who has the second item pays 400. Where one list is shorter, the rest of the other
    // is left out.
    for (std::size_t i = 0; i < std::min(rwd.size(), price.size()); ++i)
        if (!Has(rwd[i])) sum += price[i].rewardItemNum;
    return sum;
}
// A set without items counts as gained, since all_of is true for an empty list.
bool CatDressLoader::CatDecoSetInfo::IsGained() const { return std::all_of(rwd.begin(), rwd.end(), Has); }

void CatDressLoader::LoadGameObjectData(const Json& data) {
    const auto* catalogue = FindTable<AdvBonusLoader>();
    // Without the item table there is nothing to index, and all four dictionaries stay empty, the
    // sets too.
    if (!catalogue) return;
    const auto& clothing = *catalogue->GetItemDic(ItemType::CatDeco);
    for (const auto& [id, item] : clothing)
        if (auto* clothes = dynamic_cast<CatDecoItem*>(item.get())) {
            // Only pointers are kept here; the items belong to the AdvBonusLoader table, which has
            // to outlive these lists.
            id2decoItemDic.Set(id, clothes);
            catId2DecoItemDic[clothes->catId].push_back(clothes);
        }
    for (const auto& [key, row] : Rows(data, "ItemData").members()) {
        const std::vector<RewardItem> sold = ReadRewardItemList(row, "rwd");
        // The first item sold names the clothes that the row is about; any others in it are not
        // looked at. A row that sells nothing, or something unknown, is passed over.
        const auto* item = sold.empty() ? nullptr : clothing.Find(NumberOf(sold.front().rewardItemID));
        if (auto* clothes = item ? dynamic_cast<CatDecoItem*>(item->get()) : nullptr) clothes->SetPriceInfo(row);
    }
    for (const auto& [key, row] : Rows(data, "DressSet").members()) {
        const CatDecoSetInfo set(row);
        id2DecoSetDic.Set(set.id, set);
        // The cat's list holds only numbers, in the order of the rows; the set itself is looked up
        // in id2DecoSetDic.
        catId2DecoSetDic[set.catId].push_back(set.id);
    }
}

void CatDressLoader::Check(const ContentCheck& check) const {
    for (const auto& [id, item] : id2decoItemDic) check.Cat("AdvBonus, " + item->itemID, item->catId);
    for (const auto& [id, set] : id2DecoSetDic) {
        const std::string where = "CatDress, set " + std::to_string(id);
        check.Cat(where, set.catId);
        // Price pairs items and prices by their place, so a missing price would make the set too
        // cheap. Sets with a storeId are not held to this.
        if (set.storeId.empty() && set.price.size() != set.rwd.size()) Log::Error(where + ": not one price for each item");
    }
}
