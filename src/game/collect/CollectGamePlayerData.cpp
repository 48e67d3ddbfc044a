/*
 * Keeps the player's progress in the collect game: which levels are reached, which pages are
 * bought and which page rewards are taken. ToRead rebuilds this from the login snapshot, and the
 * handlers set up in InitData change it when replies arrive; the Req methods only send. The Check
 * and Get methods work out their answers from these sets and the tables at each call. A level can
 * be reached while its page isn't bought, so the two are held apart and CheckLevelUnlock asks for
 * both. The level being played, the last one entered and what goes with them are kept in
 * preferences, apart from the server's data.
 */
#include "game/collect/CollectGamePlayerData.h"

#include <algorithm>

#include "core/ClientMessageConst.h"
#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"
#include "core/QEventSystem.h"
#include "game/building/HotelLevelPlayerData.h"
#include "game/items/CommonShowRewardMenu.h"
#include "game/items/CurrencyPlayerData.h"
#include "game/items/RewardItem.h"
#include "game/messages/MessageManager.h"
#include "lib/Log.h"
#include "net/GameKbeManager.h"
#include "net/KeyValuePlayerData.h"
#include "net/PlayerPrefabsUtil.h"
#include "sdk/StatisticsHelper.h"

namespace {
constexpr int PassMainLv = 2201, PassActiveLv = 2202, UnlockLv = 2203, PassRwd = 2204, AddMaxCombo = 2205, EnterActivity = 2206, PassChallengeLv = 2207;
constexpr const char *playing = "Player_Prefs_Key_CollectGameLevel", *lastEntered = "Player_Prefs_Key_LastEnterCollectGameLevel";
constexpr const char *continued = "Player_Prefs_Key_CollectGameLevelContinued", *lesson = "Player_Prefs_Key_CollectGameLevelLesson";
constexpr const char* mapCats = "ReqSaveLevelCatConfigKey";
constexpr std::size_t mapSeats = 3;
// The order is that of the fields in a page record: ReadPage uses the index for the reward marks
// and for the stages alike.
constexpr CollectType sequences[] = {CollectType::Main, CollectType::Challenge_Normal, CollectType::Challenge_Hard};

std::string Number(int page, int level) { return std::to_string(page) + "_" + std::to_string(level); }
// Looks up without creating an entry. That matters because the mere presence of a page has a
// meaning, for instance in CheckPassPage.
template <class Map>
bool Holds(const Map& map, CollectType type, int page) {
    const auto found = map.find(type);
    return found != map.end() && found->second.contains(page);
}
}  // namespace

const CollectGameLoader& CollectGamePlayerData::Tables() { return Table<CollectGameLoader>(); }

void CollectGamePlayerData::InitData() {
    // Registers the handler for the reply to one request, which comes under Client_Start plus the
    // request's number. A negative state is logged and changes nothing. The handler outlives this
    // call, so it captures by copy.
    const auto on = [this](int request, const std::string& failed, auto&& apply) {
        QEventSystem::GetInstance().Register(KbeConst::Client_Start + request, this, [=](int, const Json& reply) {
            if (reply["state"].i32() >= 0) apply(reply);
            else Log::Warning(failed + "，state:" + std::to_string(reply["state"].i32()));
        });
    };
    on(PassMainLv, "main 解锁关卡失败", [this](const Json& reply) {
        // The progress must be in place first, since the red dot is worked out from it.
        PassMain(reply);
        CheckCollectGamePageRD();
    });
    on(PassActiveLv, "Activity 解锁关卡失败", [this](const Json& reply) {
        const std::vector<int> level = MyStringUtil::SplitString2Int(reply["unlockLevelId"].str(), '_');
        // Opens just the level named, "2_3" being page 2, level 3; the ones before it are not
        // added here. at() throws for a text without both numbers.
        allUnlockCollectLevelDic[CollectType::Activity][level.at(0)].insert(level.at(1));
    });
    on(UnlockLv, "main 解锁关卡失败", [this](const Json& reply) {
        ReadPage(reply["pageData"].str());
        CheckCollectGamePageRD();
        // pageData begins with the page and '#', and atoi stops there: "3#1_1#0_0_0" gives 3.
        StatisticsHelper::SendCollectGamePageUnlock(std::atoi(reply["pageData"].str().c_str()));
    });
    on(PassRwd, "main 领取章节奖励失败", [this](const Json& reply) {
        // The record marks the reward as taken before the window shows it.
        ReadPage(reply["pageData"].str());
        PopUp<CommonShowRewardMenu>().DoShowAni(MyJsonUtils::ReadRewardItemList(reply["rwdList"]));
    });
    on(AddMaxCombo, "main 增加Combo失败", [this](const Json& reply) { totalMaxCombo = reply["totalMaxCombo"].i32(); });
    on(EnterActivity, "activity", [this](const Json& reply) { leftActivityCount = reply["leftActivityCount"].i32(); });
    on(PassChallengeLv, "challenge 通过挑战关卡失败", [this](const Json& reply) { ReadPage(reply["pageData"].str()); });
}

void CollectGamePlayerData::InitOver() {
    isTutorialCollectGrid = false;                               // the last login may have ended on the way there
    // Removing first keeps a single subscription when this runs again after another login.
    Data<CurrencyPlayerData>().ModifySuccess.Remove(this);
    Data<CurrencyPlayerData>().ModifySuccess.Add(this, [this](auto&&...) { CheckCollectGamePageRD(); });  // the next page has a price
    Data<HotelLevelPlayerData>().OnLvChange.Remove(this);
    Data<HotelLevelPlayerData>().OnLvChange.Add(this, [this] { CheckCollectGamePageRD(); });  // and may wait for the hotel
    ReqGetLevelCatConfig();
}

// Replaces all progress with the snapshot's. The sets must be emptied first, because the steps
// below only add levels and pages, and those of an earlier login would stay open.
void CollectGamePlayerData::ToRead(const Json& snapshot) {
    const Json &data = snapshot["collectGamePlayerData"], &main = data["main"];
    allUnlockCollectLevelDic.clear();
    allUnlockedCollectPage.clear();
    allGetRewardPages.clear();
    allPassAllChallengePages.clear();

    CollectGameLevel current;                                    // the highest one; unreadable, the pages say what is open
    MyJsonUtils::ReadOne("level", [&] { current = CollectGameLevel(main["currentLevel"].str()); });
    // With "3_5" pages 1 and 2 open whole and page 3 opens up to level 5. If the text can't be
    // read, current stays at page 0 and neither step opens anything.
    for (int page = 1; page < current.collectPage; ++page) OpenLevels(CollectType::Main, page, 0);
    if (current) OpenLevels(CollectType::Main, current.collectPage, current.collectLevel);
    MyJsonUtils::EachRecord(data["active"], [this](const Json& record) {
        // A record such as "4_2" is read by the short form as a main level; only its page and
        // number are used, and the type is given as Activity below.
        const CollectGameLevel level(record.str());
        OpenLevels(CollectType::Activity, level.collectPage, level.collectLevel);
    });
    // Comes after the main levels: these records say which pages are bought, how far the
    // challenges go and which rewards are taken.
    MyJsonUtils::EachRecord(main["pageDataList"], [this](const Json& record) { ReadPage(record.str()); });
    // With this flag the main pages in the tables count as bought and all their levels as reached,
    // on the client only; next_ still holds the level the server knows.
    if (GameManager::flag_OppenAllCollectGame)
        for (const auto& [page, setting] : Tables().GetCollectSettingDic(CollectType::Main)) {
            allUnlockedCollectPage[CollectType::Main].insert(page);
            OpenLevels(CollectType::Main, page, 0);
        }
    next_ = current;
    totalMaxCombo = main["totalMaxCombo"].i32();
    leftActivityCount = MyJsonUtils::readInt(data, "leftActivityCount", activityCountADay);
}

// Opens levels 1 to upTo, or the whole page for 0. The first line creates the page's entry even if
// it has no levels. For a page that the tables don't have only one number goes in, enough to show
// that the page was reached and so the one before it passed.
void CollectGamePlayerData::OpenLevels(CollectType type, int page, int upTo) {
    std::set<int>& levels = allUnlockCollectLevelDic[type][page];
    if (!Tables().GetCollectSetting(type, page)) return void(levels.insert(std::max(1, upTo)));
    const int last = upTo ? upTo : Tables().GetLevelLength(type, page);
    for (int level = 1; level <= last; ++level) levels.insert(level);
}

// "3#2_4#1_0_0": the page; how far it is open, and the level reached there; which rewards are taken. A record never closes anything.
void CollectGamePlayerData::ReadPage(const std::string& record) {
    // In "3#2_4#1_0_0" the page is 3, the stage 2, the level 4, and the main reward is taken. The
    // parts are read with at(), so a record that lacks one throws before any set is touched.
    const std::vector<std::string> parts = MyStringUtil::Split(record, '#');
    const int page = MyJsonUtils::ParseInt(parts.at(0));
    const std::vector<int> state = MyStringUtil::SplitString2Int(parts.at(1), '_');
    const std::vector<std::string> rewards = MyStringUtil::Split(parts.at(2), '_');
    const int stage = state.at(0), level = state.at(1);
    for (std::size_t i = 0; i < std::size(sequences) && i < rewards.size(); ++i) {
        // "1" marks a reward as taken and "0" clears the mark; any other text leaves it as it was.
        if (rewards[i] == "1") allGetRewardPages[sequences[i]].insert(page);
        if (rewards[i] == "0") allGetRewardPages[sequences[i]].erase(page);
    }
    // Stage 1 means the main page is bought, 2 adds the normal challenges, 3 the hard ones. So 2_4
    // opens normal levels 1 to 4, and 3_1 opens all the normal ones and hard level 1.
    for (int i = 0; i < 3 && stage > i; ++i) {
        allUnlockedCollectPage[sequences[i]].insert(page);
        // Main levels are left out here: they come from currentLevel in ToRead and from PassMain.
        if (i > 0) OpenLevels(sequences[i], page, stage > i + 1 ? 0 : level);
    }
    // Stage 4 means the last hard level is passed too. No later level could show that, hence a set
    // of its own.
    if (stage > 3) allPassAllChallengePages.insert(page);
}

// Takes in the reply to a passed main level; currentLevel is the level now reached, not the one
// just played.
void CollectGamePlayerData::PassMain(const Json& reply) {
    const std::vector<int> next = MyStringUtil::SplitString2Int(reply["currentLevel"].str(), '_');
    const int page = next.at(0), level = next.at(1);
    // After a page's last level its challenges open; the page of the next level waits to be bought.
    if (reply["isUnlockMode"].i32() == 1) ReadPage(std::to_string(reply["page"].i32()) + "#2_1#0_0_0");
    else ReadPage(std::to_string(page) + "#1_" + std::to_string(level) + "#0_0_0");
    // ReadPage doesn't open main levels, so the new one is added here. That is also what makes the
    // level before it count as passed. In unlock mode its page is reached by this but not yet
    // bought.
    allUnlockCollectLevelDic[CollectType::Main][page].insert(level);
    next_ = {CollectType::Main, page, level};
    // Sent only after the sets and next_ are updated, so listeners that ask back see the new
    // state.
    QEventSystem::GetInstance().Send(ClientMessageConst::Key_5724_OnCollectGameModify, Json::object({{"unlockPageID", page}, {"unlockLevelID", level}}));
    StatisticsHelper::SendCollectGameUnlock(page, level);
}

// Writes the level under two keys: RemoveLevelData empties the one for the level in play, while
// the last one entered stays.
void CollectGamePlayerData::SaveLevelData() {
    PlayerPrefabsUtil::SavePlayerData(playing, chooseCollectGameLevel.ToString());
    SaveLastEnterLevel();
}
void CollectGamePlayerData::SaveLastEnterLevel() { PlayerPrefabsUtil::SavePlayerData(lastEntered, chooseCollectGameLevel.ToString()); }
void CollectGamePlayerData::RemoveLevelData() {    // on disk with what is asked for next
    PlayerPrefabsUtil::SavePlayerData(playing, "");
    SaveContinuePrice(0);
}
void CollectGamePlayerData::SaveContinuePrice(int crystals) {
    // Writes only a change. A missing or empty text reads as 0, so clearing a price that was not
    // set costs no write.
    if (crystals != ContinuePrice()) PlayerPrefabsUtil::SavePlayerData(continued, std::to_string(crystals));
}
void CollectGamePlayerData::OweLesson(bool isOwed) { PlayerPrefabsUtil::SavePlayerDataInt(lesson, isOwed); }
bool CollectGamePlayerData::OwesLesson() { return PlayerPrefabsUtil::GetPlayerDataInt(lesson) != 0; }
int CollectGamePlayerData::ContinuePrice() { return std::atoi(PlayerPrefabsUtil::GetPlayerData(continued).c_str()); }
namespace {
// Empty text means nothing is stored, which is how RemoveLevelData clears a level. Text with a
// wrong number of parts gives a value that holds no level, and parts that are no numbers throw.
std::optional<CollectGameLevel> Stored(const char* key) {
    const std::string text = PlayerPrefabsUtil::GetPlayerData(key);
    return text.empty() ? std::nullopt : std::optional(CollectGameLevel(text));
}
}  // namespace
std::optional<CollectGameLevel> CollectGamePlayerData::InterruptedLevel() { return Stored(playing); }
std::optional<CollectGameLevel> CollectGamePlayerData::TryGetLastEnterLevel() { return Stored(lastEntered); }

// Sends a request for the methods below. The progress itself changes in the handlers of InitData;
// success and fail are for the caller's own needs.
void CollectGamePlayerData::Req(const Json& request, const Owner& owner, ReplyCall success, ReplyCall fail, bool isMergetMessage) {
    GameKbeManager::GetInstance().ReqMsg(request, isMergetMessage, owner, std::move(success), std::move(fail));
}
void CollectGamePlayerData::ReqPassMainLv(int page, int level, const Owner& owner, ReplyCall success, ReplyCall fail, bool isMergetMessage) {
    Req(Json::object({{"type", PassMainLv}, {"levelId", Number(page, level)}}), owner, std::move(success), std::move(fail), isMergetMessage);
}
void CollectGamePlayerData::ReqPassActiveLv(int page, int level, const Owner& owner, ReplyCall success, ReplyCall fail) {
    // For page -1 nothing is sent, and neither callback is called.
    if (page != -1) Req(Json::object({{"type", PassActiveLv}, {"levelId", Number(page, level)}}), owner, std::move(success), std::move(fail));
}
void CollectGamePlayerData::ReqPassChallengeLv(const CollectGameLevel& level, const Owner& owner, ReplyCall success, ReplyCall fail, bool isMergetMessage) {
    const int kind = static_cast<int>(CollectGameLoader::CollectTypeToChallengeType(level.collectType));
    // The order here is page, kind, level: normal challenge 4 of page 3 goes out as "3_2_4", while
    // ToString would write "2_3_4".
    const std::string refId = Number(level.collectPage, kind) + "_" + std::to_string(level.collectLevel);
    Req(Json::object({{"type", PassChallengeLv}, {"refId", refId}}), owner, std::move(success), std::move(fail), isMergetMessage);
}
void CollectGamePlayerData::ReqUnlockPage(int page, const Owner& owner, ReplyCall success, ReplyCall fail) {
    if (page != -1) Req(Json::object({{"type", UnlockLv}, {"pageID", page}}), owner, std::move(success), std::move(fail));
}
void CollectGamePlayerData::ReqPassRwdLv(int page, CollectChallengeType challengeType, const Owner& owner, ReplyCall success, ReplyCall fail) {
    if (page == -1) return;
    Req(Json::object({{"type", PassRwd}, {"pageID", page}, {"mode", static_cast<int>(challengeType)}}), owner, std::move(success), std::move(fail));
}
void CollectGamePlayerData::ReqAddCombo(int addCombo, const Owner& owner, ReplyCall success, ReplyCall fail) {
    // A combo of 0 has nothing to add, so no request goes out and no callback is called.
    if (addCombo) Req(Json::object({{"type", AddMaxCombo}, {"num", addCombo}}), owner, std::move(success), std::move(fail));
}
void CollectGamePlayerData::ReqEnterActivity(const Owner& owner, ReplyCall success, ReplyCall fail, bool isMergetMessage) {
    Req(Json::object({{"type", EnterActivity}}), owner, std::move(success), std::move(fail), isMergetMessage);
}

// Tells only whether the level has been reached. Whether the page is bought and the level's own
// rules hold is for CheckLevelUnlock.
bool CollectGamePlayerData::CheckCollectLevelUnlock(const CollectGameLevel& level) const {
    if (level.collectType == CollectType::Activity && level.collectPage == 1) return true;  // a level of the week
    if (!Holds(allUnlockCollectLevelDic, level.collectType, level.collectPage)) return false;
    return allUnlockCollectLevelDic.at(level.collectType).at(level.collectPage).contains(level.collectLevel);
}
// Gives the first rule that still keeps the level shut, as a pointer into the tables. Null also
// comes back for a level without a row, so callers must check separately that the level exists.
const BaseLevelDataUnlock* CollectGamePlayerData::GetLockRule(const CollectGameLevel& level) const {
    if (GameManager::flag_OppenAllCollectGame) return nullptr;
    if (const BaseCollectLevelData* row = Tables().GetCollectLevelData(level))
        for (const auto& rule : row->unlockReqList)
            if (!rule->CheckUnlock()) return rule.get();
    return nullptr;
}
bool CollectGamePlayerData::CheckLevelUnlock(const CollectGameLevel& level) const {
    if (!Tables().GetCollectLevelData(level) || !CheckCollectLevelUnlock(level)) return false;
    // Level 1 of the next page counts as reached while that page still waits to be bought.
    if (level.collectType == CollectType::Main && !CheckPageUnlock(CollectType::Main, level.collectPage)) return false;
    // Reaching a level isn't enough: its own rules must hold at this moment, so a level can shut
    // again when one of them stops holding.
    return !GetLockRule(level);
}
std::string CollectGamePlayerData::GetLockDescribe(const CollectGameLevel& level) const {
    const BaseCollectLevelData* row = Tables().GetCollectLevelData(level);
    if (!row || CheckLevelUnlock(level)) return "";
    std::string text;
    // Level 5 gives "完成关卡4解锁"; level 1 has no level before it on its page. The rules that don't
    // hold follow, one to a line.
    if (level.collectLevel > 1 && row->checkPreLevel) text = "完成关卡" + std::to_string(level.collectLevel - 1) + "解锁";
    for (const auto& rule : row->unlockReqList)
        if (!rule->CheckUnlock()) text += "\n" + rule->GetString();
    return text;
}

// A level is passed when the one after it is open.
bool CollectGamePlayerData::CheckPassLevel(const CollectGameLevel& level) const {
    if (level.collectType == CollectType::Activity) return true;
    if (level.collectType == CollectType::Main && GameManager::flag_OppenAllCollectGame) return level != next_;  // the server would refuse any other
    const CollectGameLevel next = Tables().GetNextLevel(level);
    // Past the end of a challenge page there is no next level to look for. The last normal level
    // is passed when hard level 1 of the same page is open, the last hard one when the page is in
    // allPassAllChallengePages.
    if (Tables().IsOverMaxLevelLength(next)) {
        if (next.collectType == CollectType::Challenge_Normal) return CheckCollectLevelUnlock({CollectType::Challenge_Hard, next.collectPage, 1});
        if (next.collectType == CollectType::Challenge_Hard) return allPassAllChallengePages.contains(next.collectPage);
    }
    // This also serves the last main level of all: its next level names a page that the tables
    // lack, and OpenLevels and PassMain record such a page all the same.
    return CheckCollectLevelUnlock(next);
}

// A page is passed when what follows it has been reached: main page 2 when page 3 has an entry,
// bought or not, and a normal page when the hard levels of the same page have one.
bool CollectGamePlayerData::CheckPassPage(CollectType type, int page) const {
    if (type == CollectType::Challenge_Hard) return allPassAllChallengePages.contains(page);
    if (type == CollectType::Challenge_Normal) return Holds(allUnlockCollectLevelDic, CollectType::Challenge_Hard, page);
    return Holds(allUnlockCollectLevelDic, type, page + 1);
}
bool CollectGamePlayerData::CheckPageUnlock(CollectType type, int page) const { return Holds(allUnlockedCollectPage, type, page); }
bool CollectGamePlayerData::CheckGetPageReward(CollectType type, int page) const { return Holds(allGetRewardPages, type, page); }
bool CollectGamePlayerData::CheckChallengeIsOpen(CollectType type) const {
    // The normal challenges as a whole wait for main page 3, which means that page 4 has been
    // reached.
    if (type == CollectType::Challenge_Normal) return CheckPassPage(CollectType::Main, 3);
    return type != CollectType::Challenge_Hard;  // that one stays closed
}
int CollectGamePlayerData::GetPageUnlockMoney(CollectType type, int page) const {
    const BaseCollectSetting* setting = Tables().GetCollectSetting(type, page);
    return setting ? setting->GetUnlockPageMoney() : 0;
}
// The page before must be passed, this one not yet bought and present in the tables, the rules of
// its level 1 must hold, and the gold must suffice. A page without a price needs 0 gold.
bool CollectGamePlayerData::CheckCanUnlockPage(CollectType type, int page) const {
    return CheckPassPage(type, page - 1) && !CheckPageUnlock(type, page) && Tables().GetCollectSetting(type, page) &&
           !GetLockRule({type, page, 1}) && Data<CurrencyPlayerData>().IsEnoughCurrency(CurrencyKind::Gold, GetPageUnlockMoney(type, page));
}
bool CollectGamePlayerData::CheckNewPageCanUnlock(CollectType type) const {
    // 0 means that no page has an open level; without this test the question would go to page 1.
    const int latest = GetLatestUnlockPageId(type);
    return latest && CheckCanUnlockPage(type, latest + 1);
}
// One star for each passed level of the page.
int CollectGamePlayerData::GetLevelCollectStar(CollectType type, int page) const {
    return static_cast<int>(std::ranges::count_if(Tables().GetMinLevelIdList(type, page), [&](int level) { return CheckPassLevel({type, page, level}); }));
}
int CollectGamePlayerData::GetCompleteLevelLength(CollectType type, int page) const {
    return static_cast<int>(std::ranges::count_if(Tables().GetMinLevelIdList(type, page), [&](int level) { return Tables().CheckLevelComplete({type, page, level}); }));
}
// 1: the reward is taken; 0: it can be claimed; -1: not yet. With 5 levels 4 stars give -1 and 5
// give 0. The claim is tested first, so a reward once taken stays 1 whatever the stars say.
int CollectGamePlayerData::CheckPageRDWithCollectType(CollectType type, int page) const {
    if (CheckGetPageReward(type, page)) return 1;
    const int stars = GetLevelMaxStar(type, page);
    return !stars || GetLevelCollectStar(type, page) < stars ? -1 : 0;  // without levels there is nothing to claim
}
bool CollectGamePlayerData::CheckPageRDWithPageID(int page) const {
    return std::ranges::any_of(sequences, [&](CollectType type) { return CheckPageRDWithCollectType(type, page) == 0; });
}

int CollectGamePlayerData::GetLatestUnlockLevelId(CollectType type, int page) const {
    if (!CheckPageUnlock(type, page) || !Holds(allUnlockCollectLevelDic, type, page)) return 0;
    const std::set<int>& levels = allUnlockCollectLevelDic.at(type).at(page);
    // Searches from the highest number down, because a reached level may still be shut by its own
    // rules; the one below it is then the answer.
    const auto latest = std::find_if(levels.rbegin(), levels.rend(), [&](int level) { return CheckLevelUnlock({type, page, level}); });
    return latest == levels.rend() ? 0 : *latest;
}
// Searches from the highest page down for one with an open level. If page 4 is reached but not
// bought, it gives 0 for that page and the search goes on to page 3.
int CollectGamePlayerData::GetLatestUnlockPageId(CollectType type) const {
    const auto pages = allUnlockCollectLevelDic.find(type);
    if (pages == allUnlockCollectLevelDic.end()) return 0;
    const auto latest = std::find_if(pages->second.rbegin(), pages->second.rend(), [&](const auto& page) { return GetLatestUnlockLevelId(type, page.first) != 0; });
    return latest == pages->second.rend() ? 0 : latest->first;
}
std::optional<CollectGameLevel> CollectGamePlayerData::GetLatestUnlockLevel(CollectType type) const {
    if (type == CollectType::Activity) {
        // Today's level comes from the table that SetWeekLevelDataDic fills; before that has run
        // there is none.
        const BaseCollectLevelData* today = Tables().GetCurrentWeekLevelData();
        return today ? std::optional(today->collectGameLevel) : std::nullopt;
    }
    // Only main levels are looked up here; the challenges get page 0 and so no level.
    const int page = type == CollectType::Main ? GetLatestUnlockPageId(type) : 0;
    return page ? std::optional(CollectGameLevel(type, page, GetLatestUnlockLevelId(type, page))) : std::nullopt;
}

// Goes through the main pages in order, takes the dot off the bought ones and sets it on the first
// that isn't, if it can be bought now. It stops there, since later pages can't be bought before
// that one. Must run after any change to pages, currency or hotel level.
void CollectGamePlayerData::CheckCollectGamePageRD() const {
    MessageManager& messages = MessageManager::GetInstance();
    for (const auto& [page, setting] : Tables().GetCollectSettingDic(CollectType::Main)) {
        const RD_9 dot(CollectType::Main, page);
        if (CheckPageUnlock(CollectType::Main, page)) {
            messages.RemoveRedDotMessageKey(dot);
            continue;
        }
        // Page 1 gets no dot: it has no page before it to be passed.
        messages.Set(dot, page >= 2 && CheckCanUnlockPage(CollectType::Main, page));
        return;
    }
}

// Empties the list at once and fills it when the stored value arrives, so readers may find it
// empty in between.
void CollectGamePlayerData::ReqGetLevelCatConfig() {
    levelCatConfigList.clear();
    Data<KeyValuePlayerData>().GetValue(mapCats, this, [this](const std::string& text) {
        for (const std::string& part : MyStringUtil::Split(text, '#'))
            if (MyStringUtil::IsStrPositiveInteger(part) || part == "0") levelCatConfigList.push_back(std::atoi(part.c_str()));
        const bool isNew = levelCatConfigList.empty();
        if (isNew) levelCatConfigList = {1};
        // Fills up with zeros to three seats and cuts nothing off: "7#0" becomes 7, 0, 0, and a
        // list of five stays five. A new player gets 1, 0, 0, which is saved at once.
        levelCatConfigList.resize(std::max(levelCatConfigList.size(), mapSeats));
        if (isNew) ReqSaveLevelCatConfig(this);
    });
}
// Joins all seats with '#', zeros included, so that the positions survive: 1, 0, 0 is stored as
// "1#0#0".
void CollectGamePlayerData::ReqSaveLevelCatConfig(const Owner& owner, ReplyCall success, ReplyCall fail) {
    std::string text;
    for (const int cat : levelCatConfigList) text += (text.empty() ? "" : "#") + std::to_string(cat);
    Data<KeyValuePlayerData>().ReqSetValue(mapCats, text, owner, std::move(success), std::move(fail));
}
