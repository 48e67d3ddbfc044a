// Teams on their way: gone while they are away, back with what the city gives, three a day.
#include "core/DateUtils.h"
#include "core/GameTimeManager.h"
#include "core/SceneManager.h"
#include "core/Steps.h"
#include "engine/Time.h"
#include "game/autoadv/AutoAdvPlayerData.h"
#include "game/cats/CatStates.h"
#include "game/cats/PlayerCatsData.h"
#include "game/dailyevent/DailyEventPlayerData.h"
#include "game/items/ItemPlayerData.h"
#include "support/ServerGame.h"

class AutoAdvTest : public ServerGame {
protected:
    // The constructor runs before SetUp(), so the account is chosen before the game is set up.
    AutoAdvTest() { account = "month"; }
    void SetUp() override {
        ServerGame::SetUp();
        // Nine in the morning of the current day. The longest test moves on by five hours, to
        // 14:00, and so stays within one day, which matters for the count of three.
        now_ = (DateUtils::GetDayStart(Time::DeviceMilliseconds() / 1000) + 9 * 3600) * 1000;
        Time::UseManualClock(now_);
        Login();
        // The cats without work at the time of the login. The list is not renewed afterwards, so a
        // test must keep track of whom it has sent away.
        for (const auto& [id, cat] : Data<PlayerCatsData>().AllCatsData)
            if (!GetCatsAtWork().contains(id)) free.push_back(id);
    }
    static AutoAdvPlayerData& Mine() { return Data<AutoAdvPlayerData>(); }
    // Asks for a departure and gives back the state in the reply: 1 when the team has left, a
    // negative number for a refusal, 0 when no answer came in time. The same callback serves
    // success and failure, and it may write to a local because the waiting is done before the
    // return.
    int Start(const std::string& city, const std::vector<int>& cats) {
        int state = 0;
        const auto hear = [&](const Json& reply) { state = reply["state"].i32(); };
        Mine().Req_AdvStart(city, cats, &listener, hear, hear);
        Advance(0.5);
        return state;
    }
    void Later(int hours) {                       // the player comes back then
        RelaunchAtServer();
        // Counts from the last time that was set, not from the time that has run since: 9:00, then
        // Later(3) is 12:00 and Later(2) is 14:00.
        Time::UseManualClock(now_ += hours * 3'600'000LL);
        Login();
    }
    std::vector<int> free;

private:
    std::int64_t now_ = 0;
};

TEST_F(AutoAdvTest, ATeamGoesAndBringsSomethingHomeThreeTimesADay) {
    ASSERT_GE(free.size(), 9u);
    EXPECT_EQ(Start("2", {free[0], free[0]}), -1) << "the same cat twice";
    // The cat gets a place in a room first, so that it can be seen further down that leaving has
    // taken the place away.
    Data<PlayerCatsData>().CatMove(free[0], "1_1");
    EXPECT_EQ(Start("2", {free[0], free[1], free[2]}), 1);
    EXPECT_EQ(GetCatsAtWork().at(free[1]), CatState::DutyType_Adventure);
    EXPECT_EQ(Start("3", {free[2]}), -1) << "it is away";
    // This cat is at home, so the refusal is about the city, whose team is still away. That is why
    // the number differs from the one for a busy cat.
    EXPECT_EQ(Start("2", {free[3]}), -2);
    EXPECT_EQ(Start("3", {free[3]}), 1);
    int recalled = 0;
    Mine().Req_AdvStop("3", &listener, [&](const Json&) { ++recalled; });
    Advance(0.5);
    EXPECT_EQ(recalled, 1);
    // Two teams have left and one was called back, which counts as one of three.
    EXPECT_EQ(Mine().GetLeftCount(), 2) << "its place of the day has come back";
    // Asks to stop the team, then declines in the question box, so the team must still be there.
    ASSERT_TRUE(Steps::Run("open AutoAdv/CityInfoMenu; tap CityInfoMenu/Content/Adv/Ing/StopAdv; wait 1; tap CommonMSGBox/ButtonTypeList/ButtonType_1/BtnCancle; wait 1"));
    EXPECT_TRUE(Mine().GetTeamInfo("2")) << "the player thought better of it";
    Later(3);
    EXPECT_FALSE(Data<PlayerCatsData>().GetRoomIdByCat.contains(free[0])) << "who is away no longer works in the hall";
    int tooEarly = 0;
    // Three hours after the departure is too early. Only the failure callback is given, so
    // tooEarly stays 0 if the request should go through.
    Mine().Req_AdvEnd("2", &listener, nullptr, [&](const Json& reply) { tooEarly = reply["state"].i32(); });
    Advance(0.5);
    EXPECT_EQ(tooEarly, -3);

    // Five hours since the departure in all, which is enough.
    Later(2);
    ASSERT_TRUE(Steps::Run("open HotelMenu"));
    EXPECT_TRUE(Shown("HotelMenu/BtnList/GoWorldMapBtn/RD")) << "somebody is back";
    const int cheese = Data<ItemPlayerData>().GetItemAmount("4_9");
    ASSERT_TRUE(Steps::Run("open AutoAdv/CityInfoMenu; wait 2"));  // shows that very city, and asks for the team by itself
    EXPECT_TRUE(Shown("CityInfoMenu/Content/Adv/End"));
    EXPECT_GE(Data<ItemPlayerData>().GetItemAmount("4_9"), cheese + 2);
    EXPECT_FALSE(GetCatsAtWork().contains(free[0]));
    App::onBack();
    Advance(1);
    EXPECT_FALSE(Shown("CityInfoMenu"));
    // The trip to city 2 has used up one of the three and the recalled one to city 3 none. Cities
    // 4 and 5 take the other two, and city 6 is refused with -4 for want of a place, though its
    // cat is free.
    EXPECT_EQ(Start("4", {free[4]}), 1);
    EXPECT_EQ(Start("5", {free[5]}), 1);
    EXPECT_EQ(Start("6", {free[6]}), -4);
    EXPECT_EQ(Mine().GetLeftCount(), 0);
}

TEST_F(AutoAdvTest, AGreatSuccessIsDrawnAsItWasPromised) {
    const auto& table = Table<AutoAdvLoader>();
    const auto city = std::ranges::find_if(table.Cities(), [](const auto& one) { return one.second.atkType < 4; })->first;
    int& wish = Data<DailyEventPlayerData>().today.selectAtkVal;
    // With this value a single cat reaches a rate of 100, as the next line makes sure, so the
    // result does not depend on luck.
    wish = 1;
    ASSERT_EQ(table.GetSuccessRate(table.GetTotleValue({free[0]}, city), table.GetAtkReq(city)), 100);
    ASSERT_EQ(Start(city, {free[0]}), 1);
    Later(5);
    // Data is asked for again, because wish was bound before the relaunch. The value no longer
    // fits the city, yet the great success must come as it stood at the departure.
    Data<DailyEventPlayerData>().today.selectAtkVal = 9999;  // another day
    bool isGreat = false;
    // Extra rewards in the reply are the sign of a great success.
    Mine().Req_AdvEnd(city, &listener, [&](const Json& reply) { isGreat = reply["exRwdData"].size() > 0; });
    Advance(0.5);
    EXPECT_TRUE(isGreat);
}

TEST_F(AutoAdvTest, AnOfferEndsWithItsNumber) {
    // Buys offer "5" once and returns the state of the reply. The first call gives 1, the second
    // -4, because the offer may be taken only once.
    const auto buy = [this] {
        int state = 0;
        const auto hear = [&](const Json& reply) { state = reply["state"].i32(); };
        Mine().Req_ExchangeGift(Mine().exchangeActivityId, "5", &listener, hear, hear);
        Advance(0.5);
        return state;
    };
    EXPECT_EQ(buy(), 1);
    EXPECT_EQ(Mine().GetExchangeTimes("5"), 1);
    EXPECT_EQ(buy(), -4);
    EXPECT_EQ(Data<ItemPlayerData>().GetItemAmount("1_16"), 14);
    const std::string running = Mine().exchangeActivityId;
    const std::int64_t today = GameTimeManager::Now();
    // Both dates count from the same day, noted before the loop. 400 days ahead another activity
    // runs and nothing has been bought in it. Back on the first day the former activity is there
    // again, with its one purchase still counted.
    for (const int ahead : {400, 0}) {            // a wrong date, and back on the same day
        RelaunchAtServer();
        Time::UseManualClock((today + ahead * DateUtils::Day) * 1000);
        Login();
        EXPECT_EQ(Mine().exchangeActivityId == running, ahead == 0);
        EXPECT_EQ(Mine().GetExchangeTimes("5"), ahead ? 0 : 1);
    }
}
