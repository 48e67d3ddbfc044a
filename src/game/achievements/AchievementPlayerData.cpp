/*
 * Keeps a record for each line of each kind, as the server last told it. ToRead fills the map from
 * the snapshot. ReqUpdateAchievement only sends what was done; the count changes when the reply
 * arrives at a handler from InitData and goes into SetDic. When an update brings a stage to its
 * need, a second request reports it, and a message and a red dot are added.
 */
#include "game/achievements/AchievementPlayerData.h"

#include <stdexcept>

#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"
#include "core/QEventSystem.h"
#include "game/messages/MessageManager.h"

namespace {
constexpr int reqUpdateAchievement = 2601, reqUpdateAchievementCompleteData = 2604;

std::string Id(AchievementType type, const std::string& line) { return std::to_string(static_cast<int>(type)) + "#" + line; }
// atoi stops at the first character that is no digit, so "2#11_2#7#0" gives 2, which is Collect.
// In LineOf "11_2" gives 11 the same way.
AchievementType TypeOf(const std::string& record) { return static_cast<AchievementType>(std::atoi(record.c_str())); }
int LineOf(const std::string& refID) { return std::atoi(refID.c_str()); }
}  // namespace

void AchievementPlayerData::InitData() {
    baseAchievementDic.clear();
    QEventSystem::GetInstance().Register(KbeConst::Client_Start + reqUpdateAchievement, this, [this](int, const Json& reply) {
        // Replies with a negative state are dropped and leave the records as they are.
        if (reply["state"].i32() >= 0) OnReqUpdateAchievement(reply);
    });
    QEventSystem::GetInstance().Register(KbeConst::Client_Start + reqUpdateAchievementCompleteData, this, [this](int, const Json& reply) {
        if (reply["state"].i32() >= 0) SetDic(reply["data"].str());
    });
}

// A line that the server has not counted yet starts at its first stage.
void AchievementPlayerData::ToRead(const Json& snapshot) {
    MyJsonUtils::EachRecord(snapshot["achievementPlayerData"]["dataList"], [this](const Json& record) { SetDic(record.str()); });
    // try_emplace adds only the lines that the snapshot did not bring. The table has to be loaded
    // by now.
    for (const AchievementType type : {AchievementType::All, AchievementType::Level, AchievementType::Collect, AchievementType::Develop})
        for (const auto& [line, stages] : Table<AchievementLoader>().Lines(type)) baseAchievementDic[type].try_emplace(line, PlayerAchievementData{std::to_string(line) + "_1"});
}
void AchievementPlayerData::SetDic(const std::string& record) {
    const std::vector<std::string> fields = MyStringUtil::Split(record, '#');
    baseAchievementDic[TypeOf(record)][LineOf(fields.at(1))] = {fields.at(1), MyJsonUtils::ParseInt(fields.at(2)), MyJsonUtils::ParseInt(fields.at(3))};
}

// Nodes of a std::map stay where they are, so the pointer holds until InitData clears the map, and
// a later SetDic shows through it.
const PlayerAchievementData* AchievementPlayerData::GetPlayerAchievementData(AchievementType type, int typeIndex) const {
    const auto lines = baseAchievementDic.find(type);
    if (lines == baseAchievementDic.end()) return nullptr;
    const auto record = lines->second.find(typeIndex);
    return record == lines->second.end() ? nullptr : &record->second;
}

bool AchievementPlayerData::CheckAchievementComplete() const {
    // A record past its line's last stage does not count, as the table answers false for it.
    for (const auto& [type, lines] : baseAchievementDic)
        for (const auto& [line, record] : lines)
            if (Table<AchievementLoader>().CheckAchievementComplete(type, record.refID, record.process)) return true;
    return false;
}

MergetMessageData* AchievementPlayerData::ReqUpdateAchievement(AchievementType type, int typeIndex, int addNum, const Owner& owner, ReplyCall success, ReplyCall fail,
                                                               bool isMergetMessage) {
    // A line without a record gives null, and nothing is sent. The id below has no stage in it:
    // "0#2".
    if (!GetPlayerAchievementData(type, typeIndex)) return nullptr;
    const Json request = Json::object({{"type", reqUpdateAchievement}, {"id", Id(type, std::to_string(typeIndex))}, {"process", addNum}});
    return GameKbeManager::GetInstance().ReqMsg(request, isMergetMessage, owner, std::move(success), std::move(fail), false);
}

// A stage that has just been reached is announced once, whatever else comes before the server knows that it was.
void AchievementPlayerData::OnReqUpdateAchievement(const Json& reply) {
    const std::string& text = reply["data"].str();
    SetDic(text);
    const AchievementType type = TypeOf(text);
    const int line = LineOf(MyStringUtil::Split(text, '#').at(1));
    PlayerAchievementData& record = baseAchievementDic[type][line];
    if (record.isSendComplete || !Table<AchievementLoader>().CheckAchievementComplete(type, record.refID, record.process)) return;
    record.isSendComplete = 1;
    // Unlike the update, this id names the stage as well: "0#2_1".
    GameKbeManager::GetInstance().ReqCommonMsgWithKey(Json::object({{"type", reqUpdateAchievementCompleteData}, {"id", Id(type, record.refID)}}), this, nullptr, nullptr, false);
    MessageManager::GetInstance().AddMessageKey(H_6(type, line).GetMessageKey(), 0);
    MessageManager::GetInstance().AddRedDotMessageKey(RD_7(), 0);
}
