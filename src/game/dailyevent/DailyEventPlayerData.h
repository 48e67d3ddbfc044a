// What the day brings: the event that the player has drawn, and which guests come and what they ask for.
#pragma once
#include <string>

#include "core/Const.h"
#include "game/dailyevent/DailyEventLoader.h"
#include "lib/OrderedMap.h"
#include "net/PlayerDataManager.h"
#include "net/ReplyCall.h"

struct CustomerMix {                 // two kinds of guests a day
    int mainCustom = 0, subCustom = 0;
    float mainPercent = 0.5f;        // 0 to 1
    int selectAtk = 0, selectAtkVal = 0;  // the attribute that they want of the cats, 0 to 3, and how much of it
    OrderedMap<int, float> GetCustomTypePercent() const;
};

class DailyEventPlayerData : public PlayerData {
public:
    static constexpr PlayerDataKind kind = PlayerDataKind::DailyEvent;
    std::string GetPlayerDataKey() const override { return Const::Player_Prefs_Key_DailyEvent; }
    void InitData() override;
    void ToRead(const Json& snapshot) override;
    void ReconnectionRead(const Json& snapshot) override { ReadDay(snapshot["dailyEventPlayerData"]); }  // also at the turn of the day
    void ResetDayilyData() override;

    CustomerMix today;
    CustomerMix last;                // of the day before this one on which the game ran: for the time that the player was away
    std::string customDailyEventID;
    int inviteStateToday = 0;        // how well the day's invitation went; 0: nobody was invited
    void SetInvited(int grade, int main, int sub);  // they come from now on
    int GetRandomCustomType() const; // the next guest; 0 when the day has none
    const CustomDailyEvent* GetCustomDailyEvent() const;

    std::string EventToday;          // empty: not drawn yet
    bool IsGetReward = false;
    bool HadChoosenEventToday() const { return !EventToday.empty(); }
    bool OpenDailyEvent() const { return !IsGetReward; }
    const DailyEventRef* GetTodaysEvent() const;
    void ChooseADEType(int card, const Owner& owner, ReplyCall success = nullptr, ReplyCall fail = nullptr);  // 1 to 3
    void reqEventEnd(const Owner& owner, ReplyCall success = nullptr, ReplyCall fail = nullptr);              // for its reward

private:
    void ReadDay(const Json& data);
    void KeepMix() const;            // for the next login
};
