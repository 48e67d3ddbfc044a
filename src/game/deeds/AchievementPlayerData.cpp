/*
 * Keeps one record for each achievement line and reports the player's deeds to the server.
 * InitData ties deeds to ReqUpdateAchievement and the server's replies to the methods that store
 * records; ToRead fills the records from a snapshot, and InitOver then reports growth that was not
 * counted. Requests carry what is to be added, while progress and stage here change only when the
 * server's data is read. The other methods combine these records with the table of
 * AchievementLoader.
 */
#include "game/deeds/AchievementPlayerData.h"

#include <algorithm>

#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"
#include "core/QEventSystem.h"
#include "game/building/HotelLevelPlayerData.h"
#include "game/building/RoomsData.h"
#include "game/items/AdvBonusLoader.h"
#include "game/messages/MessageManager.h"
#include "net/GameKbeManager.h"
#include "sdk/GameSDKManager.h"

namespace {
// Deeds that count by themselves: their request, and the line. What is cooked has a line for each grade.
constexpr std::tuple<int, AchievementType, int> deeds[] = {{1312, AchievementType::All, 3}, {1322, AchievementType::All, 4}, {514, AchievementType::Develop, 1},
                                                           {515, AchievementType::Develop, 2}, {410, AchievementType::Develop, 3}, {411, AchievementType::Develop, 4},
                                                           {2401, AchievementType::Develop, 5}};
constexpr int cook = 813, firstDishLine = 24;
constexpr int reqUpdateAchievement = 2601, reqCompleteAchievement = 2602, reqNowAchievementData = 2603, reqUpdateAchievementCompleteData = 2604;

// All with "2_1" gives "0#2_1", the same start that a record from the server has.
std::string Id(AchievementType type, const std::string& line) { return std::to_string(static_cast<int>(type)) + "#" + line; }
// atoi stops at the first '#', so "0#2_1#7#0" gives 0, which is All.
AchievementType TypeOf(const std::string& record) { return static_cast<AchievementType>(std::atoi(record.c_str())); }
// A line whose stages are all taken has a refID beyond the table, so this is false for it however
// high its progress is.
bool CanTake(AchievementType type, const PlayerAchievementData& record) { return Table<AchievementLoader>().CheckAchievementComplete(type, record.refID, record.process); }
}  // namespace

void AchievementPlayerData::InitData() {
    baseAchievementDic.clear();
    constexpr int shares = 0, advertsWatched = 1;
    GameSDKManager::onShared.Add(this, [this] { ReqUpdateAchievement(AchievementType::All, shares, 1, this); });
    GameSDKManager::onAdWatched.Add(this, [this] { ReqUpdateAchievement(AchievementType::All, advertsWatched, 1, this); });
    GameKbeManager& session = GameKbeManager::GetInstance();
    for (const auto& [deed, type, line] : deeds) session.WithEach(deed, this, [this, type, line](const Json&) { ReqUpdateAchievement(type, line, 1, this); });
    session.WithEach(cook, this, [this](const Json& request) {
        const Item* dish = Table<AdvBonusLoader>().Find(request["itemID"].str());
        // Grades outside B to S have no line of their own, and the sum below would point at some
        // other line for them.
        if (!dish || dish->level < CommonLevel::B || dish->level > CommonLevel::S) return;
        ReqUpdateAchievement(AchievementType::Develop, firstDishLine + static_cast<int>(dish->level) - static_cast<int>(CommonLevel::B), std::atoi(request["data"][0].str().c_str()), this);
    });
    // Listens for the replies to one request, under its number counted from Client_Start. A reply
    // with a negative state is dropped, so the records stay as they were.
    const auto on = [this](int request, std::function<void(const Json&)> read) {
        QEventSystem::GetInstance().Register(KbeConst::Client_Start + request, this, [read](int, const Json& reply) {
            if (reply["state"].i32() >= 0) read(reply);
        });
    };
    // Only this reply can announce a reached stage; the others below just store what they bring.
    on(reqUpdateAchievement, [this](const Json& reply) { OnReqUpdateAchievement(reply); });
    on(reqNowAchievementData, [this](const Json& reply) { ReadJsonArr(reply["dataList"]); });
    for (const int request : {reqCompleteAchievement, reqUpdateAchievementCompleteData}) on(request, [this](const Json& reply) { SetDic(reply["data"].str()); });
}

void AchievementPlayerData::ToRead(const Json& snapshot) {
    // SetDic replaces single lines and removes none, so old records have to go before the snapshot
    // is read.
    baseAchievementDic.clear();
    ReadJsonArr(snapshot["achievementPlayerData"]["dataList"]);
}
// A line that the server has not counted yet starts at its first stage.
void AchievementPlayerData::ReadJsonArr(const Json& records) {
    // The server's records go first, because try_emplace then adds only the lines that are still
    // missing, as "n_1" with no progress. Afterwards every line of the table has a record, which
    // GetSortedLines depends on. The reply to ReqNowAchievementData comes here without a clear, so
    // lines that it doesn't mention keep their record.
    MyJsonUtils::EachRecord(records, [this](const Json& record) { SetDic(record.str()); });
    for (const AchievementType type : achievementTypes)
        for (const auto& [line, stages] : Table<AchievementLoader>().Lines(type)) baseAchievementDic[type].try_emplace(line, PlayerAchievementData{std::to_string(line) + "_1"});
}
void AchievementPlayerData::SetDic(const std::string& record) {
    const std::vector<std::string> fields = MyStringUtil::Split(record, '#');
    const PlayerAchievementData data{fields.at(1), MyJsonUtils::ParseInt(fields.at(2)), MyJsonUtils::ParseInt(fields.at(3))};
    baseAchievementDic[TypeOf(record)][data.Line()] = data;
}

// The hotel may have grown while nobody counted.
void AchievementPlayerData::InitOver() {
    constexpr int hotelLevel = 6, newHouses = 7;
    CatchUp(AchievementType::All, hotelLevel, Data<HotelLevelPlayerData>().currentLevel);
    CatchUp(AchievementType::All, newHouses, Data<RoomsData>().GetBuildingCount() - 1);  // the first one was there
}
// Sends only the difference: with 3 counted and the hotel at level 5 it reports 2. If the count is
// level or ahead, nothing is sent, so progress is never taken back.
void AchievementPlayerData::CatchUp(AchievementType type, int typeIndex, int number) {
    const PlayerAchievementData* line = GetPlayerAchievementData(type, typeIndex);
    if (line && number > line->process) ReqUpdateAchievement(type, typeIndex, number - line->process, this);
}

// --- what is asked ---

const PlayerAchievementData* AchievementPlayerData::GetPlayerAchievementData(AchievementType type, int typeIndex) const {
    // The pointer leads into the dictionary: SetDic overwrites the record in place, and ToRead
    // clears it away, so don't keep it across a snapshot.
    const auto lines = baseAchievementDic.find(type);
    if (lines == baseAchievementDic.end()) return nullptr;
    const auto record = lines->second.find(typeIndex);
    return record == lines->second.end() ? nullptr : &record->second;
}
std::vector<int> AchievementPlayerData::GetSortedLines(AchievementType type) const {
    std::vector<int> sorted;
    for (const auto& [line, stages] : Table<AchievementLoader>().Lines(type)) sorted.push_back(line);
    std::ranges::sort(sorted, {}, [this, type](int line) {
        // Dereferenced without a test, which is right only after ReadJsonArr has given every line
        // of the table a record.
        const PlayerAchievementData& record = *GetPlayerAchievementData(type, line);
        // Sorts by group and then by line number: 0 can be taken, 1 is under way, 2 is finished.
        // If 1 is finished, 3 under way and 5 can be taken, the order is 5, 3, 1.
        return std::pair(CanTake(type, record) ? 0 : Table<AchievementLoader>().IsMaxLevel(type, record.refID) ? 2 : 1, line);
    });
    return sorted;
}
bool AchievementPlayerData::CheckAchievementComplete() const {
    return std::ranges::any_of(achievementTypes, [this](AchievementType type) { return CheckAchievementComplete(type); });
}
bool AchievementPlayerData::CheckAchievementComplete(AchievementType type) const {
    const auto lines = baseAchievementDic.find(type);
    return lines != baseAchievementDic.end() && std::ranges::any_of(lines->second, [type](const auto& line) { return CanTake(type, line.second); });
}
int AchievementPlayerData::GetAchievementCompleteLength(AchievementType type) const {
    // The stage in a record is the one being worked on, so "2_3" stands for two taken rewards. The
    // cap at the line's length keeps a stage far beyond the end from counting more than there are.
    int taken = 0;
    for (const auto& [line, stages] : Table<AchievementLoader>().Lines(type))
        if (const PlayerAchievementData* record = GetPlayerAchievementData(type, line)) taken += std::min(record->Stage() - 1, static_cast<int>(stages.size()));
    return taken;
}
std::string AchievementPlayerData::GetTitle(AchievementType type) const {
    const int all = Table<AchievementLoader>().GetAchievementLength(type);
    // Whole percents, rounded down: 7 of 40 stages give 17. Without any stages it asks for 0
    // percent instead of dividing by zero.
    return Table<AchievementLoader>().GetName(type, all == 0 ? 0 : GetAchievementCompleteLength(type) * 100 / all);
}
void AchievementPlayerData::CheckRD() const {
    if (!CheckAchievementComplete()) MessageManager::GetInstance().RemoveRedDotMessageKey(RD_7());
}

// --- requests ---

void AchievementPlayerData::ReqUpdateAchievement(AchievementType type, int typeIndex, int addNum, const Owner& owner) {
    // Also drops deeds that come before the first snapshot, as the dictionary is still empty then.
    if (!GetPlayerAchievementData(type, typeIndex)) return;
    const Json request = Json::object({{"type", reqUpdateAchievement}, {"id", Id(type, std::to_string(typeIndex))}, {"process", addNum}});
    // It takes no callbacks, because the handler from InitData reads the reply.
    GameKbeManager::GetInstance().ReqCommonMsgWithKey(request, owner, nullptr, nullptr, false);
}
void AchievementPlayerData::ReqCompleteAchievement(AchievementType type, const std::string& refID, OwnedCall<> success, OwnedCall<> fail) {
    const PlayerAchievementData* record = GetPlayerAchievementData(type, std::atoi(refID.c_str()));
    // The refID must be the stage that the record holds now. Once the record is at "2_2", asking
    // for "2_1" fails here and no request goes out.
    if (!record || record->refID != refID || !CanTake(type, *record)) return fail();
    GameKbeManager::GetInstance().ReqCommonMsgWithKey(Json::object({{"type", reqCompleteAchievement}, {"id", Id(type, refID)}}), this, [success](const Json&) { success(); },
                                                      [fail](const Json&) { fail(); });
}
void AchievementPlayerData::ReqNowAchievementData(OwnedCall<> success) {
    GameKbeManager::GetInstance().ReqCommonMsgWithKey(Json::object({{"type", reqNowAchievementData}}), this, [success](const Json&) { success(); }, nullptr, false);
}

// A stage that has just been reached is announced once, whatever else comes before the server knows that it was.
void AchievementPlayerData::OnReqUpdateAchievement(const Json& reply) {
    const std::string& text = reply["data"].str();
    // Stored first, because the check below reads the record back from the dictionary, by the line
    // in the second field.
    SetDic(text);
    const AchievementType type = TypeOf(text);
    PlayerAchievementData& record = baseAchievementDic[type][std::atoi(MyStringUtil::Split(text, '#').at(1).c_str())];
    if (record.isSendComplete || !CanTake(type, record)) return;
    record.isSendComplete = 1;
    GameKbeManager::GetInstance().ReqCommonMsgWithKey(Json::object({{"type", reqUpdateAchievementCompleteData}, {"id", Id(type, record.refID)}}), this, nullptr, nullptr, false);
    MessageManager::GetInstance().AddMessageKey(H_6(type, record.Line()).GetMessageKey(), 0);
    MessageManager::GetInstance().AddRedDotMessageKey(RD_7(), 0);
}
