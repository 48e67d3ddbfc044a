/*
 * Holds the event that was drawn and the day's mix of guests, both read from the server's snapshot
 * by ReadDay. The two requests change nothing themselves; the handlers from InitData do so when a
 * reply carries state 1. Each change of today's mix through ReadDay or SetInvited is also saved
 * locally, and the next ToRead takes that saved mix as the one of the day before.
 */
#include "game/dailyevent/DailyEventPlayerData.h"

#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"
#include "core/QEventSystem.h"
#include "core/RandomDraws.h"
#include "lib/Log.h"
#include "net/GameKbeManager.h"
#include "net/PlayerPrefabsUtil.h"

namespace {
constexpr int ChooseEventType = 2901, DoneEvent = 2902;
constexpr float shares[] = {0.5f, 0.6f, 0.7f, 0.8f};  // of the main guests, by the grade of the invitation

// "2_30" gives 2 and 30, "7" gives 7 and 0, and an empty text gives two zeros, so callers may take
// the first two without a check.
std::vector<int> Numbers(const std::string& text, char separator) {  // two at least
    std::vector<int> numbers;
    if (!text.empty()) MyJsonUtils::ReadOne("guests of the day", [&] { numbers = MyStringUtil::SplitString2Int(text, separator); });
    numbers.resize(std::max<std::size_t>(numbers.size(), 2));
    return numbers;
}

CustomerMix ReadMix(const Json& saved) {
    return {saved["mainType"].i32(), saved["subType"].i32(), static_cast<float>(saved["mainPercent"].i32()) / 100, saved["reqType"].i32(), saved["reqValue"].i32()};
}
// The share is saved as a whole percentage. Adding 0.5 rounds it, since a float product could fall
// just below 70 and be cut to 69.
Json WriteMix(const CustomerMix& mix) {
    return Json::object({{"mainType", mix.mainCustom}, {"subType", mix.subCustom}, {"mainPercent", static_cast<int>(mix.mainPercent * 100 + 0.5f)},
                         {"reqType", mix.selectAtk}, {"reqValue", mix.selectAtkVal}});
}
}  // namespace

OrderedMap<int, float> CustomerMix::GetCustomTypePercent() const {
    OrderedMap<int, float> percent;
    // Adding instead of assigning matters when both kinds are the same: their shares then sum to
    // 1. Kind 0 stands for no guest and is taken out, so main 0 and sub 5 at one half leave only 5
    // with 0.5.
    percent[mainCustom] += mainPercent;
    percent[subCustom] += 1 - mainPercent;
    percent.Erase(0);
    return percent;
}

void DailyEventPlayerData::InitData() {
    QEventSystem::GetInstance().Register(KbeConst::Client_Start + ChooseEventType, this, [this](int, const Json& reply) {
        if (reply["state"].i32() == 1) EventToday = reply["eventId"].str();
    });
    QEventSystem::GetInstance().Register(KbeConst::Client_Start + DoneEvent, this, [this](int, const Json& reply) {
        if (reply["state"].i32() == 1) IsGetReward = true;
    });
}

void DailyEventPlayerData::ToRead(const Json& snapshot) {
    // Must be read before ReadDay, which saves today's mix over it. Without a saved mix, last
    // becomes a copy of today.
    const auto saved = PlayerPrefabsUtil::GetPlayerDataJsonObject(Const::Player_Prefs_Key_LastCustomerData);
    ReadDay(snapshot["dailyEventPlayerData"]);
    last = saved ? ReadMix(*saved) : today;
}

void DailyEventPlayerData::ReadDay(const Json& data) {
    EventToday = data["eventId"].str();
    IsGetReward = data["isGetReward"].i32() == 1;
    customDailyEventID = data["customEventId"].str();
    inviteStateToday = data["inviteStateToday"].i32();
    const std::vector<std::string> day = MyStringUtil::Split(data["customEventData"].str(), '#');  // "5#2_30": the other guests, and what all want
    const std::vector<int> want = Numbers(day.size() > 1 ? day[1] : "", '_'), invited = Numbers(data["invitedCustomIdToday"].str(), '#');
    const CustomDailyEvent* guests = GetCustomDailyEvent();
    const bool isInvited = inviteStateToday != 0;
    // An invitation replaces both kinds: "7#3" makes 7 the main guest and 3 the other. Otherwise
    // the main one comes from the table, or is 0 if the day has no entry there, and the other from
    // the day's data. What they want is the same in both cases. State 2 gives the main guests 0.7;
    // a state outside 0 to 3 counts like 0 and gives 0.5.
    today = {isInvited ? invited[0] : guests ? guests->mainCustomType : 0, isInvited ? invited[1] : std::atoi(day[0].c_str()),
             inviteStateToday >= 0 && inviteStateToday < 4 ? shares[inviteStateToday] : shares[0], want[0], want[1]};
    KeepMix();
}
void DailyEventPlayerData::KeepMix() const { PlayerPrefabsUtil::SavePlayerData(Const::Player_Prefs_Key_LastCustomerData, WriteMix(today).dump()); }
// The grade must lie from 0 to 3, because it indexes the shares directly. What the guests want
// stays unchanged.
void DailyEventPlayerData::SetInvited(int grade, int main, int sub) {
    inviteStateToday = grade;
    today.mainCustom = main;
    today.subCustom = sub;
    today.mainPercent = shares[grade];
    KeepMix();
}
void DailyEventPlayerData::ResetDayilyData() {  // the guests of the new day come with its snapshot
    EventToday.clear();
    IsGetReward = false;
    inviteStateToday = 0;
    // Taken before the new snapshot replaces today, so last is also right when the game runs
    // through the turn of the day.
    last = today;
}

// With main 5 at 0.7 and sub 7, about seven of ten draws give 5.
int DailyEventPlayerData::GetRandomCustomType() const { return CommonUtils::GetRandomDataFromWeightList(today.GetCustomTypePercent()).value_or(0); }
const CustomDailyEvent* DailyEventPlayerData::GetCustomDailyEvent() const { return Table<DailyEventLoader>().GetCustomDailyEvent(customDailyEventID); }
const DailyEventRef* DailyEventPlayerData::GetTodaysEvent() const { return Table<DailyEventLoader>().GetDailyEvent(EventToday); }

void DailyEventPlayerData::ChooseADEType(int card, const Owner& owner, ReplyCall success, ReplyCall fail) {
    GameKbeManager::GetInstance().ReqCommonMsgWithKey(Json::object({{"type", ChooseEventType}, {"eventType", card}}), owner, std::move(success), std::move(fail));
}
void DailyEventPlayerData::reqEventEnd(const Owner& owner, ReplyCall success, ReplyCall fail) {
    GameKbeManager::GetInstance().ReqCommonMsgWithKey(Json::object({{"type", DoneEvent}}), owner, std::move(success), std::move(fail));
}
