// The sign-in of each day is paid once, and what is refused can be tried again.
#include "core/DateUtils.h"
#include "core/GameTimeManager.h"
#include "core/SceneManager.h"
#include "engine/Canvas.h"
#include "engine/Controls.h"
#include "engine/Time.h"
#include "game/cats/PlayerCatsData.h"
#include "game/dailyrwd/DailyRwdPlayerData.h"
#include "game/items/CurrencyPlayerData.h"
#include "support/ServerGame.h"

class DailyRwdTest : public ServerGame {
protected:
    static DailyRwdPlayerData& Days() { return Data<DailyRwdPlayerData>(); }
    static int Gold() { return Data<CurrencyPlayerData>().GetCurrency(CurrencyKind::Gold); }
    static int Pieces(int cat) { return Data<PlayerCatsData>().GetPiecesCount(cat); }
    void Open() {
        SceneManager::GetInstance().PushUIPanel("DailyRwdMenu");
        Advance(1);
    }
};

TEST_F(DailyRwdTest, TodaysRewardIsTakenOnceAlsoAfterARefusal) {
    server->accountKind = "week";                  // its seventh day: a cat's pieces
    Login();
    const int before = Pieces(6);
    Open();
    // While the reward is waiting the close button is dead, yet the back key still leaves the
    // menu.
    EXPECT_FALSE(Need("DailyRwdMenu/CloseBtn").Need<Button>().interactable);
    App::onBack();
    Advance(1);
    EXPECT_FALSE(Shown("DailyRwdMenu")) << "it can wait";
    SceneManager::GetInstance().PushUIPanel("Tasks/TasksMenu", {1});
    Advance(1);
    // Held by reference, so the same dot is read again once the reward is taken. The tasks menu
    // has to stay open beneath the sign-in for that.
    const CanvasGroup& dot = Need("DailyTaskPage/SignIn/RD").Need<CanvasGroup>();
    EXPECT_EQ(dot.alpha, 1);
    Open();
    // Refuses request 1501 alone, and everything else is answered as usual.
    server->refuses = [](const Json& request) { return request["type"].i32() == 1501; };
    Tap("DailyRwdMenu/Content/DoneBtn/BG");
    Advance(2);
    EXPECT_TRUE(Days().CanGetToday());
    // Lifted before the second try, which must succeed without a new login.
    server->refuses = nullptr;
    Tap("NewsBox/Button");
    Advance(1);
    Tap("DailyRwdMenu/Content/DoneBtn/BG");
    Advance(4);
    EXPECT_FALSE(Shown("DailyRwdMenu"));
    // The gift is exactly the number of pieces that the cat needs.
    EXPECT_EQ(Pieces(6), before + Data<PlayerCatsData>().GetNeedPiecesCount(6));
    EXPECT_TRUE(Days().IsTaken(7));
    EXPECT_EQ(dot.alpha, 0);
    Open();
    EXPECT_TRUE(Shown("DoneBtn/BlackBG"));
    Tap("DailyRwdMenu/CloseBtn");
}

TEST_F(DailyRwdTest, PiecesThatACatNoLongerTakesComeAsTheirWorth) {
    server->accountKind = "week";
    Login();
    // Written to the server's account only, so the client learns of it through the relaunch and
    // the login that follow.
    server->For(KbeConfigConst::playerID, [](Json& player) { player.at("pages").at("2").at("catPlayerData").push("6##0_0#0#1#0#1#1#5"); });  // five stars
    RelaunchAtServer();
    Login();
    // Read after the second login, so both numbers belong to the altered account.
    const int before = Pieces(6), crystals = Data<CurrencyPlayerData>().GetCurrency(CurrencyKind::Crystal);
    Open();
    Tap("DailyRwdMenu/Content/DoneBtn/BG");
    Advance(2.5);
    EXPECT_TRUE(Shown("CommonShowRwdMenu")) << "it says so";
    // The pieces stay as they were and 30 crystals come in their place.
    EXPECT_EQ(Pieces(6), before);
    EXPECT_EQ(Data<CurrencyPlayerData>().GetCurrency(CurrencyKind::Crystal), crystals + 30);
}

TEST_F(DailyRwdTest, AnotherDayBringsTheNextOneAndAfterTheLastTheFirst) {
    server->accountKind = "month";                 // the twelfth was taken
    Login();
    std::int64_t midnight = DateUtils::GetDayStart(GameTimeManager::Now()) + DateUtils::Day;
    // Each pair holds the day expected after a midnight and whether its reward is then taken. The
    // thirteenth is left once, so it is there again the next day. Taking it leads to 14, and
    // taking that leads back to 1. The first pair names its type so that the braced ones can
    // follow.
    for (const auto& [day, comes] : {std::pair(13, false), {13, true}, {14, true}, {1, true}}) {  // one that nobody took waits
        Time::UseManualClock((midnight - 1) * 1000);
        Advance(4);
        midnight += DateUtils::Day;
        EXPECT_EQ(Days().DoneDays, day);
        EXPECT_TRUE(Days().CanGetToday());
        // The offer is used up by the first call, and the next midnight brings it back even for a
        // day that was left waiting.
        EXPECT_TRUE(Days().TakeOffer()) << "at home, once";
        EXPECT_FALSE(Days().TakeOffer());
        if (!comes) continue;
        const int gold = Gold();
        Days().ReqSignToday(nullptr);
        Advance(1);
        EXPECT_FALSE(Days().CanGetToday());
        // Gold is compared for the first day alone.
        if (day == 1) EXPECT_EQ(Gold(), gold + 500);
    }
}
