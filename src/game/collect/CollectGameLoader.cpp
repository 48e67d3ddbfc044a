/*
 * Reads the pages and levels of the collect game from the content tables and answers what they
 * hold, what opens them and how much of them the player has. LoadGameObjectData fills a map from
 * sequence to pages, and a page holds its levels by number; the lookups hand out pointers into
 * that map. Progress is worked out at each call from the player's data, cats and bag, so none of
 * it is kept here. The daily levels need one more step: SetWeekLevelDataDic has to run after
 * loading, and again when another special page opens or closes, before GetCurrentWeekLevelData can
 * find the right one.
 */
#include "game/collect/CollectGameLoader.h"

#include <algorithm>
#include <array>
#include <stdexcept>

#include "core/DateUtils.h"
#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"
#include "core/RandomDraws.h"
#include "core/TextTools.h"
#include "game/cats/PlayerCatsData.h"
#include "game/collect/CollectGamePlayerData.h"
#include "game/collect/board/CollectMapData.h"
#include "game/items/ItemPlayerData.h"
#include "game/items/RewardItem.h"
#include "game/tables/ContentCheck.h"
#include "lib/Log.h"

using MyJsonUtils::readInt;
using MyJsonUtils::readString;

namespace {
std::string Where(const BaseCollectLevelData& level) { return "CollectGame, " + level.collectGameLevel.GetDescribe(); }

RewardItem ReadReward(const Json& row) {         // {"rwdData": "1#4_1#2", "weight": 3}
    RewardItem reward(readString(row, "rwdData"));
    if (MyJsonUtils::isContainsKey(row, "weight")) reward.rewardItemWeight = MyJsonUtils::readFloat(row, "weight");
    return reward;
}

// A rule for which Read returns nothing is dropped, so it locks nothing. Order is kept, which
// matters to the lookups that take the first rule of a kind.
template <class Rule>
std::vector<std::unique_ptr<Rule>> ReadRules(const Json& rules) {
    std::vector<std::unique_ptr<Rule>> list;
    for (const Json& rule : rules)
        if (auto read = Rule::Read(rule)) list.push_back(std::move(read));
    return list;
}

BaseCollectLevelData ReadLevel(const Json& row) {
    BaseCollectLevelData level;
    level.resourceId = readInt(row, "resourceId");
    // The price is written item#count; at(1) throws when the count is missing, so a malformed row
    // stops the load instead of giving a free level.
    const std::vector<std::string> price = MyStringUtil::Split(readString(row, "price"), '#');
    level.priceItemID = price[0];
    level.priceItemNum = MyJsonUtils::ParseInt(price.at(1));
    level.levelID = readInt(row, "minLevelID");
    level.pageID = readInt(row, "levelID");      // the table calls pages levels
    level.mapName = readString(row, "mapName");
    level.difficulty = readInt(row, "difficulty");
    level.checkPreLevel = readInt(row, "checkPreLevel") != 0;
    for (const std::string& text : MyJsonUtils::ReadStringList(row, "catsPool")) {
        const std::vector<std::string> cat = MyStringUtil::Split(text, '#');
        // The third part may be missing: "12#3" gives rarity 3 and dropNum 0, "12#3#5" gives
        // dropNum 5. Without the second part at(1) throws.
        level.catsPool.push_back({cat[0], MyJsonUtils::ParseInt(cat.at(1)), cat.size() > 2 ? MyJsonUtils::ParseInt(cat[2]) : 0});
    }
    for (const Json& drop : row["pool"]) level.baseDropItemPool.push_back(CollectGameBaseDropItem::Read(drop));
    for (const Json& reward : row["chestPool"]) level.chestRewardPool.push_back(ReadReward(reward));
    level.firstPassReward = MyJsonUtils::ReadRewardItemList(row, "firstPassReward");
    level.catchCatRate = readInt(row, "catchCatRate");
    level.unlockReqList = ReadRules<BaseLevelDataUnlock>(row["UnlockReq"]);
    level.selectItemPoolNum = readInt(row, "selectItemPoolNum", 2);
    level.maxDropNum = readInt(row, "maxDropNum");
    level.maxPlayCount = readInt(row, "maxPlayCount");
    return level;
}

// Reads one row as a page of the given sequence. The main page and both challenge pages come from
// the same row, sharing name, picture and unlock rules; they differ in their levels and in
// passRwd.
BaseCollectSetting ReadPage(CollectType type, const Json& row) {
    BaseCollectSetting page;
    page.collectType = type;
    page.name = readString(row, "name");
    page.pageID = readInt(row, "refId");
    page.resID = readInt(row, "resID");
    page.unlockDic = ReadRules<BaseLevelSettingUnlock>(row["unlockReq"]);
    // Gives the level its number and full name, then files it. The name is built from
    // level.pageID, so that must be right before the call, and the move comes last because it
    // empties the level. A second level with the same number replaces the first.
    const auto add = [&](BaseCollectLevelData level, int number) {
        level.levelID = number;
        level.collectGameLevel = {type, level.pageID, number};
        page.levelBaseDataDic[number] = std::move(level);
    };
    if (type == CollectType::Main || type == CollectType::Activity) {
        for (const Json& level : row["levelData"]) add(ReadLevel(level), readInt(level, "minLevelID"));
    } else {                                     // "2_4": its kind and number
        // For Challenge_Normal the prefix is "2_", so key "2_4" gives level 4 and "3_4" is
        // skipped; Challenge_Hard takes the latter with its prefix "3_".
        const std::string kind = std::to_string(static_cast<int>(CollectGameLoader::CollectTypeToChallengeType(type))) + "_";
        for (const auto& [key, challenge] : row["challengeData"].members()) {
            if (!key.starts_with(kind)) continue;
            BaseCollectLevelData level = ReadLevel(challenge);
            // A challenge belongs to the page it is listed under, whatever page its own row names.
            // Main and daily levels keep the page from their row, which lets Check compare the
            // two.
            level.pageID = page.pageID;
            add(std::move(level), MyJsonUtils::ParseInt(key.substr(kind.size())));
        }
    }
    if (type == CollectType::Activity) {
        // An empty name becomes "0", the same value the fields have by default, so readers need to
        // know only one mark for no picture.
        const auto resource = [&](const char* key) { return readString(row, key).empty() ? "0" : readString(row, key); };
        page.bgResID = resource("BGResID");
        page.rwdLineResID = resource("RwdLineResID");
        page.iconResID = resource("IconResID");
    } else {
        page.passRwd = MyJsonUtils::ReadRewardItemList(row["passRwd"], type == CollectType::Main ? "1" : "2");
    }
    return page;
}
}  // namespace

CollectGameBaseDropItem CollectGameBaseDropItem::Read(const Json& row) { return {ReadReward(row), readInt(row, "maxDropCount", 3), readInt(row, "baseDropNum")}; }
// Takes apart what GetDataStr joins with '$': the reward, maxDropNum, baseDropNum. With fewer than
// three parts at() throws.
CollectGameBaseDropItem CollectGameBaseDropItem::Read(const std::string& text) {
    const std::vector<std::string> parts = MyStringUtil::Split(text, '$');
    return {RewardItem(parts[0]), MyJsonUtils::ParseInt(parts.at(1)), MyJsonUtils::ParseInt(parts.at(2))};
}
std::string CollectGameBaseDropItem::GetDataStr() const { return rewardItem.GetRewardStr() + "$" + std::to_string(maxDropNum) + "$" + std::to_string(baseDropNum); }

// Gives the day of the first weekday rule that names one. Rules of other kinds, and weekday rules
// whose first day is 0, are passed over.
int BaseCollectLevelData::TryGetUnlockDay() const {
    for (const auto& rule : unlockReqList)
        if (const auto* day = dynamic_cast<const DayLevelDataUnlock*>(rule.get()); day && day->GetFirstWeekDay()) return day->GetFirstWeekDay();
    return 0;
}
std::vector<RewardItem> BaseCollectLevelData::GetBaseDropItemRewardList() const {
    std::vector<RewardItem> rewards;
    for (const CollectGameBaseDropItem& drop : baseDropItemPool) rewards.push_back(drop.rewardItem);
    return rewards;
}
// Finds the first drop with this item, or null. The pointer leads into the level's own list and
// lives as long as the loaded tables.
const CollectGameBaseDropItem* BaseCollectLevelData::TryGetBaseDropData(const std::string& itemID) const {
    const auto found = std::ranges::find(baseDropItemPool, itemID, [](const CollectGameBaseDropItem& drop) { return drop.rewardItem.rewardItemID; });
    return found == baseDropItemPool.end() ? nullptr : &*found;
}

// The count in the first rule that asks for an item; 0 when no rule has a price, so such a page
// costs nothing.
int BaseCollectSetting::GetUnlockPageMoney() const {
    for (const auto& rule : unlockDic)
        if (const auto* price = dynamic_cast<const ReqItemLevelSettingUnlock*>(rule.get())) return price->GetItemNum();
    return 0;
}
// All rules must hold; a page without rules is open.
bool BaseCollectSetting::CheckPageUnlock() const {
    return std::ranges::all_of(unlockDic, [](const auto& rule) { return rule->CheckUnlock(); });
}
// Points at the id inside the rule itself, so it is valid only while the page is. Null means that
// no rule ties the page to an activity.
const std::string* BaseCollectSetting::GetActivityId() const {
    for (const auto& rule : unlockDic)
        if (const auto* activity = dynamic_cast<const ReqActivitySettingUnlock*>(rule.get())) return &activity->activityID;
    return nullptr;
}

void CollectGameLoader::LoadGameObjectData(const Json& data) {
    using enum CollectType;
    // Indexing creates the four entries, so a sequence that the tables leave out is still there,
    // with no pages.
    for (const CollectType type : {Main, Challenge_Normal, Challenge_Hard, Activity}) mapSettingDic[type];
    // Sheets are told apart by the refId inside them, not by their key. A page is filed under its
    // row's key, while pageID comes from the row's refId; Check reports where the two differ.
    for (const auto& [key, sheet] : data.members()) {
        const std::string name = readString(sheet, "refId");
        const Json& rows = sheet["configData"];
        if (name == "mainSetting")
            for (const auto& [page, row] : rows.members())
                for (const CollectType type : {Main, Challenge_Normal, Challenge_Hard}) mapSettingDic[type][MyJsonUtils::ParseInt(page)] = ReadPage(type, row);
        if (name == "activeSetting")
            for (const auto& [page, row] : rows.members()) mapSettingDic[Activity][MyJsonUtils::ParseInt(page)] = ReadPage(Activity, row);
        if (name == "commonSetting") {
            activityOpenTime = LevelRules::ReadMoment(rows, "activityOpenTime");
            activityCloseTime = LevelRules::ReadMoment(rows, "activityCloseTime");
        }
    }
}

// Reports faults of the tables to the log and changes nothing, so loading goes on with what was
// read.
void CollectGameLoader::Check(const ContentCheck& check) const {
    CollectMapData::Check();
    for (const auto& [type, pages] : mapSettingDic)
        for (const auto& [id, page] : pages) {
            for (const RewardItem& reward : page.passRwd) check.Reward("CollectGame, " + page.name, reward);
            if (id != page.pageID) Log::Error("CollectGame, " + page.name + ": its row is " + std::to_string(id));
            int number = 0;
            for (const auto& [key, level] : page.levelBaseDataDic) {
                // Numbers must run from 1 without gaps, because lengths are counts. With levels 1,
                // 2 and 4 the length is 3, and IsOverMaxLevelLength would take level 4 for one
                // past the end. After a gap the later levels of that page are reported too.
                if (key != ++number) Log::Error(Where(level) + ": a level before it is missing");
                if (level.pageID != id) Log::Error(Where(level) + ": it names another page");
                if (!CollectMapData::Load(level.collectGameLevel)) Log::Error(Where(level) + ": it has no board");
                check.Item(Where(level), level.priceItemID);
                for (const poolItem& cat : level.catsPool) check.CatToMeet(Where(level), std::atoi(cat.itemId.c_str()));
                for (const RewardItem& reward : level.GetBaseDropItemRewardList()) check.Reward(Where(level), reward);
                for (const auto* rewards : {&level.chestRewardPool, &level.firstPassReward})
                    for (const RewardItem& reward : *rewards) check.Reward(Where(level), reward);
            }
        }
}

const CollectGameLoader::Pages& CollectGameLoader::GetCollectSettingDic(CollectType type) const {
    // The result is a reference, so the empty answer needs an object that outlives the call.
    static const Pages none;
    const auto found = mapSettingDic.find(type);
    return found == mapSettingDic.end() ? none : found->second;
}
const BaseCollectSetting* CollectGameLoader::GetCollectSetting(CollectType type, int page) const {
    const Pages& pages = GetCollectSettingDic(type);
    const auto found = pages.find(page);
    return found == pages.end() ? nullptr : &found->second;
}
const BaseCollectLevelData* CollectGameLoader::GetCollectLevelData(const CollectGameLevel& level) const {
    const BaseCollectSetting* page = GetCollectSetting(level);
    if (!page) return nullptr;
    const auto found = page->levelBaseDataDic.find(level.collectLevel);
    return found == page->levelBaseDataDic.end() ? nullptr : &found->second;
}
// A page that isn't there has length 0, so every level from 1 up counts as past its end.
int CollectGameLoader::GetLevelLength(CollectType type, int page) const {
    const BaseCollectSetting* setting = GetCollectSetting(type, page);
    return setting ? setting->GetCollectLevelNum() : 0;
}
int CollectGameLoader::GetAllLevelLength(CollectType type) const {
    int sum = 0;
    for (const auto& [id, page] : GetCollectSettingDic(type)) sum += page.GetCollectLevelNum();
    return sum;
}
std::vector<int> CollectGameLoader::GetMinLevelIdList(CollectType type, int page) const {
    std::vector<int> numbers;
    if (const BaseCollectSetting* setting = GetCollectSetting(type, page))
        for (const auto& [number, level] : setting->levelBaseDataDic) numbers.push_back(number);
    return numbers;
}
// If main page 2 has 5 levels, 2_5 leads to 3_1, whether or not a page 3 exists. A challenge after
// its last level gives a number past the end, which CheckPassLevel of the player's data recognises
// and handles.
CollectGameLevel CollectGameLoader::GetNextLevel(const CollectGameLevel& level) const {
    const CollectGameLevel next(level.collectType, level.collectPage, level.collectLevel + 1);
    return level.collectType == CollectType::Main && IsOverMaxLevelLength(next) ? CollectGameLevel(CollectType::Main, level.collectPage + 1, 1) : next;
}

bool CollectGameLoader::CheckLevelPass(const CollectGameLevel& level) {
    return Data<CollectGamePlayerData>().CheckPassLevel(level);
}
// Adds up the pieces for all cats of the level. A cat the player has counts in full, and spare
// pieces don't make up for another cat: needs of 10 and 10 with the first cat owned and 4 pieces
// of the second give 14 of 20.
CollectGameLoader::Pieces CollectGameLoader::CountPieces(const BaseCollectLevelData& level) {
    const auto& cats = Data<PlayerCatsData>();
    Pieces pieces;
    for (const poolItem& cat : level.catsPool) {
        const int id = std::atoi(cat.itemId.c_str()), need = cats.GetNeedPiecesCount(id);
        pieces.need += need;
        pieces.have += cats.CheckCat(id) ? need : std::clamp(cats.GetPiecesCount(id), 0, need);
    }
    return pieces;
}
float CollectGameLoader::GetCurrentPercentage(const CollectGameLevel& id) const {
    const BaseCollectLevelData* level = GetCollectLevelData(id);
    if (!level) return 0;
    const auto [have, need] = CountPieces(*level);
    // With no pieces to collect there is nothing to divide by, so passing the level decides
    // between 0 and 100.
    if (!need) return CheckLevelPass(id) ? 100.0f : 0.0f;
    // 14 of 20 gives 70. Equal counts give exactly 100, which CheckLevelComplete compares with ==.
    return static_cast<float>(have) * 100 / static_cast<float>(need);
}
int CollectGameLoader::CheckGetCat(const CollectGameLevel& id) const {
    const BaseCollectLevelData* level = GetCollectLevelData(id);
    if (!level) return 0;
    // Tested before counting, since without cats 0 of 0 would read as all of them.
    if (level->catsPool.empty()) return -1;
    const auto [have, need] = CountPieces(*level);
    return have == need;
}
// Puts the chest's items and the drops into one list and gives the share that the bag reports as
// found: 3 of 4 is 75. The list must not be empty, or the division would be by zero.
float CollectGameLoader::GetLevelItemPercent(const CollectGameLevel& id) const {
    const BaseCollectLevelData* level = GetCollectLevelData(id);
    if (!level) return 0;
    std::vector<std::string> items;
    for (const RewardItem& reward : level->chestRewardPool)
        if (reward.rewardType == RewardType::Item) CommonUtils::TryAddListItem(items, reward.rewardItemID);  // not the pieces of its cat
    for (const CollectGameBaseDropItem& drop : level->baseDropItemPool) CommonUtils::TryAddListItem(items, drop.rewardItem.rewardItemID);
    if (items.empty()) return 0;
    const auto& bag = Data<ItemPlayerData>();
    return static_cast<float>(std::ranges::count_if(items, [&](const std::string& item) { return bag.IsFindItem(item); })) * 100 / static_cast<float>(items.size());
}

std::string CollectGameLoader::GetLevelTitle(const CollectGameLevel& level) const {
    return GetCollectSetting(level) ? "第" + CommonUtils::TurnNum(level.collectPage) + "章" : "";
}
std::string CollectGameLoader::GetLevelTitleDescribe(const CollectGameLevel& level) const {
    const BaseCollectSetting* page = GetCollectSetting(level);
    return page ? GetLevelTitle(level) + "  ·  " + page->name : "";
}

// Page 1 is the fallback and may be null when the tables have none. The map runs by rising page
// number, so the last open page overwrites the earlier ones.
const BaseCollectSetting* CollectGameLoader::GetCurActivityCollectSettingData() const {
    const BaseCollectSetting* current = GetCollectSetting(CollectType::Activity, 1);
    for (const auto& [id, page] : GetCollectSettingDic(CollectType::Activity))
        if (id != 1 && page.CheckPageUnlock()) current = &page;
    return current;
}
// Pages that are open but have no activity rule are passed over, and page 1 doesn't count even
// with one.
std::string CollectGameLoader::GetActivityCollectSettingActivityID() const {
    for (const auto& [id, page] : GetCollectSettingDic(CollectType::Activity))
        if (const std::string* activity = page.GetActivityId(); activity && id != 1 && page.CheckPageUnlock()) return *activity;
    return "";
}
// Rebuilds the table from weekday to level. It stores pointers into mapSettingDic, so it must be
// built anew if the tables are ever read again. A level without a day is left out, and of two
// levels with one day the lower number stays, because emplace doesn't overwrite.
void CollectGameLoader::SetWeekLevelDataDic() {
    weekLevelDataDic.clear();
    const BaseCollectSetting* page = GetCurActivityCollectSettingData();
    if (!page) return;
    for (const auto& [number, level] : page->levelBaseDataDic) {
        const int day = level.TryGetUnlockDay();
        if (!day) Log::Error("日常活动没有配置对应的天数！k:" + std::to_string(number));
        else if (!weekLevelDataDic.emplace(day, &level).second) Log::Error("日常活动出现配置相同的天数！day:" + std::to_string(day) + " k:" + std::to_string(number));
    }
}
const BaseCollectLevelData* CollectGameLoader::GetCurrentWeekLevelData() const {
    const auto today = weekLevelDataDic.find(DateUtils::GetWeekDayNowToInt());
    if (today != weekLevelDataDic.end()) return today->second;
    Log::Warning("正在尝试获取一个不存在的天数数据 weekDay:" + std::to_string(DateUtils::GetWeekDayNowToInt()));
    return nullptr;
}
// A level for day 3 is over on every other weekday. Levels of other sequences, levels without a
// row and those open on any day give day 0 and are not over.
bool CollectGameLoader::IsOver(const CollectGameLevel& level) const {
    const BaseCollectLevelData* row = level.collectType == CollectType::Activity ? GetCollectLevelData(level) : nullptr;
    const int day = row ? row->TryGetUnlockDay() : 0;
    return day && day != DateUtils::GetWeekDayNowToInt();
}

CollectType CollectGameLoader::ChallengeTypeToCollectType(CollectChallengeType type) {
    if (type == CollectChallengeType::Normal) return CollectType::Challenge_Normal;
    return type == CollectChallengeType::Hard ? CollectType::Challenge_Hard : CollectType::Main;
}
// Main and Activity both give Easy, so converting an Activity there and back ends at Main.
CollectChallengeType CollectGameLoader::CollectTypeToChallengeType(CollectType type) {
    if (type == CollectType::Challenge_Normal) return CollectChallengeType::Normal;
    return type == CollectType::Challenge_Hard ? CollectChallengeType::Hard : CollectChallengeType::Easy;
}
