/*
 * Reads the hotel's tables and answers from them what a level needs and brings, and which skins
 * there are. Rules are kept by level. Skins are kept by id in two maps, with lists of ids beside
 * them for the order on screen: an id is taken from a list and looked up in the map of its kind.
 * Loading empties the object and then fills it table by table. Lookups of rules and descriptions
 * give an empty value for an unknown key, and Check reports gaps in the tables.
 */
#include "game/building/HotelLevelLoader.h"

#include <algorithm>

#include "core/DateUtils.h"
#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"
#include "game/items/RewardItem.h"
#include "game/tables/ContentCheck.h"
#include "lib/Log.h"

using MyJsonUtils::readInt;
using MyJsonUtils::readString;
using OutSideType = HotelItemData::OutSideType;

namespace {
constexpr int outsideKinds = 1000;              // 0 to 999 are skies, then streets, mailboxes, houses of the cats
constexpr int leading[] = {14, 13, 12};         // of the houses

HotelItemData ReadSkin(const Json& row) {
    HotelItemData skin;
    skin.id = readInt(row, "refId");
    const std::vector<RewardItem> cost = MyJsonUtils::ReadRewardItemList(row, "cost");
    // The first entry of the price is the one that counts. A skin that is everybody's needs an
    // entry too, with an amount below 1.
    if (cost.empty()) throw std::runtime_error("a skin without a price: " + std::to_string(skin.id));
    skin.cost = cost[0].rewardItemNum;
    skin.costType = cost[0].rewardItemID == Const::GoldId ? CurrencyKind::Gold : cost[0].rewardItemID == Const::CrystalId ? CurrencyKind::Crystal : CurrencyKind::Snapper;
    // When left out, page and end keep their defaults of -100 and 0, which HavePage and
    // HaveEndTime take for none.
    if (const std::string page = readString(row, "shopPage"); !page.empty()) skin.shopPage = MyJsonUtils::ParseInt(page);
    if (const std::string end = readString(row, "endTime"); !end.empty()) skin.endTime = DateUtils::GetTimeStampFromString(end);
    return skin;
}

// Those of the activities' store come first, as the table has them.
void Arrange(std::vector<int>& ids, const std::map<int, HotelItemData>& skins) {
    std::vector<int> sold, plain;
    // An id without a skin makes at throw, so the map has to be filled before its lists are
    // arranged.
    for (const int id : ids) (skins.at(id).HavePage() ? sold : plain).push_back(id);
    std::sort(plain.begin(), plain.end());
    ids = std::move(sold);
    ids.insert(ids.end(), plain.begin(), plain.end());
}
}  // namespace

// Starting from an empty object keeps a second load from adding to the id lists again. Pointers
// and references into the old tables end here.
void HotelLevelLoader::LoadGameObjectData(const Json& data) {
    *this = HotelLevelLoader();
    ReadRules(Rows(data, "rule"));
    for (const auto& [key, row] : Rows(data, "funcDescribe").members()) funcDescribe.Set(MyJsonUtils::ParseInt(key), {readInt(row, "resId"), readString(row, "desc")});
    ReadBuildings(Rows(data, "diyBuilding"));
    ReadOutSides(Rows(data, "diyOutSide"));
}

void HotelLevelLoader::ReadRules(const Json& rows) {
    for (const auto& [level, row] : rows.members()) {
        const Json &tip = row["customTip"], &need = row["lvUpReq"];
        // The braces fill the fields by position, so their order must follow that of the structs.
        rule[MyJsonUtils::ParseInt(level)] = {readInt(row, "resId"),
                                              readInt(row, "unlockResId"),
                                              {readInt(tip, "tip"), readInt(tip, "maxCount"), readInt(tip, "skillReq"), readInt(tip, "skillRate")},
                                              {readInt(need, "suitId"), MyJsonUtils::ReadRewardItemList(need, "material")},
                                              MyJsonUtils::ReadRewardItemList(row, "lvUpRwd"),
                                              MyJsonUtils::ReadStringList(row, "funcUnlock"),
                                              readInt(row, "maxCookLevel")};
    }
}

void HotelLevelLoader::ReadBuildings(const Json& rows) {
    for (const auto& [key, row] : rows.members()) {
        HotelItemData skin = ReadSkin(row);
        skin.resId = skin.id;
        skin.outSideType = OutSideType::building;
        skin.reqLv = readInt(row, "reqLv");
        skin.name = readString(row, "name");
        skin.bgm = readString(row, "bgm");
        id2buildingDic[skin.id] = skin;
    }
    // The leading houses in their fixed order, with those missing from the table passed over; the
    // others follow by rising id, as the map has them. Houses 3, 12 and 14 give 14, 12, 3.
    for (const int id : leading)
        if (id2buildingDic.contains(id)) buildingList.push_back(id);
    for (const auto& [id, skin] : id2buildingDic)
        if (std::find(std::begin(leading), std::end(leading), id) == std::end(leading)) buildingList.push_back(id);
}

void HotelLevelLoader::ReadOutSides(const Json& rows) {
    for (const auto& [key, row] : rows.members()) {
        HotelItemData skin = ReadSkin(row);
        // Skin 2005 shows picture 5 at all times unless resInfo says otherwise: with "1#7" it has
        // 7 at dusk and keeps 5 by day and at night.
        skin.resId = skin.resId_day = skin.resId_twilight = skin.resId_night = skin.id % outsideKinds;
        skin.name = readString(row, "desc");
        skin.outSideType = MyJsonUtils::ReadEnum<OutSideType>(row, "type");
        skin.bgType = MyJsonUtils::ReadEnum<OutSideBgType>(row, "timeType");
        for (const std::string& text : MyJsonUtils::ReadStringList(row, "resInfo")) {  // "1#7": the picture by that time of day
            // 0 is day, 1 is dusk, and other numbers go to the night. An entry with fewer than two
            // fields makes at throw.
            const std::vector<int> fields = MyStringUtil::SplitString2Int(text, '#');
            (fields.at(0) == 0 ? skin.resId_day : fields[0] == 1 ? skin.resId_twilight : skin.resId_night) = fields.at(1);
        }
        // Both arrays are indexed by the enums' values, so a new kind or another order has to be
        // matched here. The first place of others is empty because skies are sorted by bgType
        // instead.
        std::vector<int>* skies[] = {&outsideDayList, &outsideTwilightList, &outsideNightList};
        std::vector<int>* others[] = {nullptr, &streetList, &mailboxList, &cathouseList};
        (skin.outSideType == OutSideType::outSide ? skies[static_cast<int>(skin.bgType)] : others[static_cast<int>(skin.outSideType)])->push_back(skin.id);
        id2outSideDic[skin.id] = std::move(skin);
    }
    for (auto* sky : {&outsideDayList, &outsideTwilightList, &outsideNightList}) Arrange(*sky, id2outSideDic);
    for (auto* list : {&streetList, &mailboxList, &cathouseList}) std::sort(list->begin(), list->end());
}

const HotelLevelRuleConfig& HotelLevelLoader::GetRule(int level) const {
    if (const auto found = rule.find(level); found != rule.end()) return found->second;
    Log::Warning("HotelLevel: no level " + std::to_string(level));
    static const HotelLevelRuleConfig none;
    return none;
}
// Gives no warning: an unknown level gets the default tip, with a maxCount of 420.
CustomTip HotelLevelLoader::GetTipOfLv(int level) const { return rule.contains(level) ? rule.at(level).customTip : CustomTip(); }
std::vector<std::string> HotelLevelLoader::GetAllUnlockedFunc(int level) const {
    std::vector<std::string> functions;
    // Level 0 is left out. For level 3 the names of 1, 2 and 3 follow one another, and a name that
    // stands twice is kept twice.
    for (const auto& [reached, row] : rule)
        if (reached >= 1 && reached <= level) functions.insert(functions.end(), row.funcUnlock.begin(), row.funcUnlock.end());
    return functions;
}

const HotelFuncUnlockDesc& HotelLevelLoader::Describe(HotelLvUpFuncUnlockType type) const {
    if (const auto* found = funcDescribe.Find(static_cast<int>(type))) return *found;
    Log::Warning("HotelLevel: no description of function " + std::to_string(static_cast<int>(type)));
    static const HotelFuncUnlockDesc none;
    return none;
}

void HotelLevelLoader::Check(const ContentCheck& check) const {
    for (const auto& [id, house] : id2buildingDic)
        for (const char* kind : {"MainMenuHotel/", "BuildBG/"}) check.Picture("HotelLevel, " + house.name, kind + std::to_string(house.resId));
    for (const auto& [id, skin] : id2outSideDic) {
        if (skin.outSideType == OutSideType::outSide) check.Picture("HotelLevel, " + skin.name, "HotelOutsideIcon/" + std::to_string(skin.resId));
        if (skin.outSideType == OutSideType::street) check.Picture("HotelLevel, " + skin.name, "HotelStreet/" + std::to_string(skin.resId_day));
    }
    // The last level is the number of rules less one, which holds if they run from 0 without a
    // gap. With 0, 1 and 3 the loop ends at 2 and reports it.
    for (int level = 0; level <= GetLastLevel(); ++level)  // the first house is nobody's choice
        if (!rule.contains(level) || (level > 0 && rule.at(level).unlockResId >= 0 && !id2buildingDic.contains(rule.at(level).unlockResId)))
            Log::Error("HotelLevel: level " + std::to_string(level) + " or its house is missing");
    for (const auto& [level, row] : rule)  // all screens name the first one
        if (row.lvUpReq.material.size() > 1) Log::Error("HotelLevel: level " + std::to_string(level) + " asks for more than one material");
}

const HotelItemData* HotelLevelLoader::SkinOf(const RewardItem& reward) const {
    if (reward.rewardType != RewardType::HotelOutSide && reward.rewardType != RewardType::HotelBuilding) return nullptr;
    // Ids are compared as text, so a reward id that is no number simply matches nothing. The
    // pointer is good until the next load.
    for (const auto& [id, skin] : reward.rewardType == RewardType::HotelBuilding ? id2buildingDic : id2outSideDic)
        if (std::to_string(id) == reward.rewardItemID) return &skin;
    return nullptr;
}
