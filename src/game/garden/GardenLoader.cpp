/*
 * Builds the garden's decorations and shop from the item catalogue and the garden's own table. The
 * catalogue comes first: its decorations are copied into id2DecoItem, and the shop, set and event
 * readers then add prices, limits and marks to those copies. Other lists hold pointers into that
 * map, so each load clears and refills them with it, and pointers handed out earlier become
 * invalid. Check goes over the finished data and logs what doesn't fit together.
 */
#include "game/garden/GardenLoader.h"

#include <algorithm>
#include <set>

#include "core/Const.h"
#include "core/DateUtils.h"
#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "engine/Random.h"
#include "game/items/AdvBonusLoader.h"
#include "game/items/RewardItem.h"
#include "game/tables/ContentCheck.h"
#include "lib/Log.h"

using MyJsonUtils::readInt;
using MyJsonUtils::readString;

namespace {
CurrencyKind KindOf(const std::string& itemID) {
    if (itemID == Const::GoldId) return CurrencyKind::Gold;
    // Any id that is neither gold nor crystal is taken for a snapper, also a mistyped one.
    return itemID == Const::CrystalId ? CurrencyKind::Crystal : CurrencyKind::Snapper;
}
// Makes prices in different currencies comparable: 3 crystals or 3 snappers are worth 120 gold.
int Worth(CurrencyKind kind, int amount) {                 // in gold
    constexpr int ofACrystal = 40;                         // and of a snapper: they change one for one
    return kind == CurrencyKind::Gold ? amount : amount * ofACrystal;
}
// Reads the number behind the first '_'. Without one, find gives npos, adding 1 wraps to 0, and
// the whole text is parsed: "x_15" and "15" both give 15.
int DecoOf(const RewardItem& reward) { return MyJsonUtils::ParseInt(reward.rewardItemID.substr(reward.rewardItemID.find('_') + 1)); }
// at(0) throws if a row has no cost, so each row read through this needs one; further costs are
// ignored.
RewardItem FirstCost(const Json& row) { return MyJsonUtils::ReadRewardItemList(row, "cost").at(0); }
GardenLoader::ShopUpTab ReadTab(const Json& tab) {
    return {readString(tab, "sub"), readString(tab, "title"), readString(tab, "upText"), readInt(tab, "catHead")};
}
}  // namespace

std::string GardenLoader::SpDecoInfo::RandomSay() const { return say.empty() ? "" : Random::Any(say); }

void GardenLoader::LoadGameObjectData(const Json& data) {
    id2DecoItem.clear();
    type2DecoListDic.clear();
    const auto* catalogue = FindTable<AdvBonusLoader>();
    // Without a catalogue there are no decorations, and the readers below skip whatever they would
    // have added to them.
    if (const auto* items = catalogue ? catalogue->GetItemDic(ItemType::GardenDeco) : nullptr)
        for (const auto& [id, item] : *items) {
            // A copy, because prices and marks are written into it while the catalogue's item
            // stays as it is. The cast throws if an item listed as a garden decoration is of
            // another class.
            const GardenDecoItem& deco = id2DecoItem.emplace(id, dynamic_cast<const GardenDecoItem&>(*item)).first->second;
            type2DecoListDic[deco.itemNameType].push_back(&deco);
        }
    ReadShop(data);
    ReadSets(data);
    GarbageChanceMax = readInt(Rows(data, "Garbage")["0"], "rate");
    id2SpDecoInfo.clear();
    // Filed under the row's "id", not under its key in the table.
    for (const auto& [key, row] : Rows(data, "SpDecoInfo").members())
        id2SpDecoInfo[readInt(row, "id")] = {readInt(row, "id"), MyJsonUtils::ReadEnum<SpDecoInfo::TriggerType>(row, "triType"), readInt(row, "catId"),
                                             readString(row, "ani"), MyJsonUtils::ReadStringList(row, "interactSay")};
    ReadConfig(Rows(data, "Config"));
}

void GardenLoader::ReadShop(const Json& data) {
    for (const auto& [key, row] : Rows(data, "ItemData").members()) {
        const auto deco = id2DecoItem.find(MyJsonUtils::ParseInt(key));
        // A row for a decoration that the catalogue lacks is skipped; one that has no row keeps
        // the price and limit from the catalogue.
        if (deco == id2DecoItem.end()) continue;
        const RewardItem cost = FirstCost(row);
        deco->second.priceType = KindOf(cost.rewardItemID);
        deco->second.price = cost.rewardItemNum;
        deco->second.buyMax = readInt(row, "buyNum");
    }
    id2SellGroupIdDic.clear();
    // Group 0 is left out, so its members don't appear in SellGroups. A decoration listed in
    // several groups belongs to the one read last.
    for (const auto& [key, row] : Rows(data, "DecoItemGroup").members())
        if (MyJsonUtils::ParseInt(key) != 0)
            for (const int id : MyJsonUtils::ReadIntList(row, "itemGroup")) id2SellGroupIdDic[id] = readInt(row, "id");
}

void GardenLoader::ReadSets(const Json& data) {
    decoSetInfo.clear();
    for (const auto& [key, row] : Rows(data, "DecoSet").members()) {
        GardenStoreItemSetInfo set;
        set.id = readInt(row, "refId");
        set.bgId = readInt(row, "bgId");
        set.name = readString(row, "tag");
        set.rewards = MyJsonUtils::ReadRewardItemList(row, "rwd");
        for (const RewardItem& reward : set.rewards) {
            // Ids go in even when the catalogue doesn't know them; Check reports those, and
            // whoever walks through the items must expect FindDeco to give null. A piece of two
            // sets gets the later one as its belongSet.
            set.items.push_back(DecoOf(reward));
            if (const auto deco = id2DecoItem.find(DecoOf(reward)); deco != id2DecoItem.end()) deco->second.belongSet = set.id;
        }
        const RewardItem cost = FirstCost(row);
        set.costType = KindOf(cost.rewardItemID);
        set.cost = cost.rewardItemNum;
        set.source = readString(row, "source");
        set.shopPage = readString(row, "shopPage");
        set.startTime = MyJsonUtils::readDateTime(row, "startTime");
        set.endTime = MyJsonUtils::readDateTime(row, "endTime");
        decoSetInfo.push_back(std::move(set));
    }
}

void GardenLoader::ReadConfig(const Json& config) {
    // Emptied ahead of the early return below, so no pointers from the previous load survive in
    // it.
    decoList_event.clear();
    for (const RewardItem& reward : MyJsonUtils::ReadRewardItemList(config["EventDeco"], "config")) {
        const auto deco = id2DecoItem.find(DecoOf(reward));
        if (deco == id2DecoItem.end()) continue;   // the catalogue is older
        deco->second.isEventDeco = true;
        decoList_event.push_back(&deco->second);
    }
    if (config.empty()) return;                    // no table yet: an empty shop
    const Json& shop = config["gardenShop"]["config"];
    // Both refresh prices must be present once there is a config: at(0) throws on an empty list.
    shopRefresh_ticket = MyJsonUtils::ReadRewardItemList(shop, "refreshTicket").at(0);
    shopRefresh_money = MyJsonUtils::ReadRewardItemList(shop, "refreshMoney").at(0);
    upTab_default = ReadTab(config["upTodayShopDefault"]["config"]);
    upTab_up = ReadTab(config["upTodayShop"]["config"]);
    upTab_event = ReadTab(config["upEventDeco"]["config"]);
    upTab_up_endTime = MyJsonUtils::readDateTime(config["upTodayShop"]["config"], "endTime");
}

// Null for an unknown id. The pointer holds until the next load.
const GardenDecoItem* GardenLoader::FindDeco(int id) const {
    const auto found = id2DecoItem.find(id);
    return found == id2DecoItem.end() ? nullptr : &found->second;
}
const std::vector<const GardenDecoItem*>& GardenLoader::GetDecoList(PlaceItemType type) const {
    // Lets a reference be returned for a type without decorations; it lives as long as the
    // program.
    static const std::vector<const GardenDecoItem*> none;
    const auto found = type2DecoListDic.find(type);
    return found == type2DecoListDic.end() ? none : found->second;
}
std::vector<int> GardenLoader::SellGroups() const {
    // The set removes repeats and sorts: decorations in groups 2, 1 and 2 give 1, 2.
    std::set<int> groups;
    for (const auto& [id, group] : id2SellGroupIdDic) groups.insert(group);
    return {groups.begin(), groups.end()};
}
const GardenLoader::SpDecoInfo* GardenLoader::FindSpDeco(int id) const {
    const auto found = id2SpDecoInfo.find(id);
    return found == id2SpDecoInfo.end() ? nullptr : &found->second;
}
std::vector<const GardenLoader::GardenStoreItemSetInfo*> GardenLoader::DecoSetInfo_Sellable() const {
    std::vector<const GardenStoreItemSetInfo*> sellable;
    for (const GardenStoreItemSetInfo& set : decoSetInfo)
        if (set.startTime <= DateUtils::GetNowTimeUnix()) sellable.push_back(&set);
    // Highest id first, whatever the order in the table. The pointers lead into decoSetInfo and
    // hold until the next load.
    std::sort(sellable.begin(), sellable.end(), [](const auto* a, const auto* b) { return a->id > b->id; });
    return sellable;
}
bool GardenLoader::IsDecoSpine(int id) const {
    const GardenDecoItem* deco = FindDeco(id);
    // An unknown id gives false, the same as a still picture.
    return deco && deco->visualType != VisualType::image;
}

// Logs each problem and goes on, so one run shows them all; it changes nothing.
void GardenLoader::Check(const ContentCheck& check) const {
    for (const auto& [id, deco] : id2DecoItem) {
        const std::string where = "Garden, decoration " + std::to_string(id);
        // 99999 is the mark for a missing price; a row in the shop table replaces it.
        if (deco.price == 99999) Log::Error(where + " has no price");
        if (deco.gridType_build.empty() || deco.gridType_ground.empty()) Log::Error(where + " stands on nothing");
        // Only still pictures are looked for, and under refGardendecoId, which may differ from the
        // decoration's own id.
        if (deco.visualType == VisualType::image) check.Picture(where, "GardenDeco/" + std::to_string(deco.refGardendecoId));
    }
    const auto known = [this](const std::string& where, int id) {
        if (!FindDeco(id)) Log::Error("Garden, " + where + ": there is no decoration " + std::to_string(id));
    };
    for (const auto& [id, group] : id2SellGroupIdDic) known("group " + std::to_string(group), id);
    for (const GardenStoreItemSetInfo& set : decoSetInfo) {
        int pieces = 0;
        for (const int id : set.items) {
            known("set " + set.name, id);
            // Unknown pieces add nothing, so a set with a wrong id may be reported as too dear as
            // well.
            if (const GardenDecoItem* deco = FindDeco(id)) pieces += Worth(deco->priceType, deco->price);
        }
        // Pieces for 300 gold and 5 crystals are worth 500. A set for 12 crystals, 480, passes,
        // and one for 13, 520, is reported.
        if (Worth(set.costType, set.cost) > pieces) Log::Error("Garden, set " + set.name + " is dearer than its pieces");
    }
    for (const auto& [id, special] : id2SpDecoInfo) {
        known("SpDecoInfo", id);
        // An id without a decoration fails here too and is logged twice.
        if (!IsDecoSpine(id)) Log::Error("Garden, SpDecoInfo: decoration " + std::to_string(id) + " can't move");
        // A fixed cat and the click trigger exclude each other; a catId of 0 means that no
        // particular cat is meant.
        if (special.catId && special.triggerType == SpDecoInfo::TriggerType::click) Log::Error("Garden, SpDecoInfo: any cat comes to decoration " + std::to_string(id) + " when it is tapped");
        if (special.catId) check.Cat("Garden, SpDecoInfo", special.catId);
    }
    for (const ShopUpTab* tab : {&upTab_default, &upTab_up, &upTab_event}) check.Cat("Garden, Config", tab->catHead);
}
