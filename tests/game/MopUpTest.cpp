// Sweeps are counted and paid by the server; what is unlocked says how many there are.
#include "core/DateUtils.h"
#include "core/GameTimeManager.h"
#include "engine/Time.h"
#include "game/collect/mopup/MopUpPlayerData.h"
#include "game/items/ItemPlayerData.h"
#include "support/ServerGame.h"

// Sends sweeps through the client's player data and compares the state of the reply with the items
// and the count that the client holds afterwards. What is unlocked has to be brought up to date
// after the login and before the first sweep. A state of 1 means that the sweep was done, a
// negative one that it was refused.
class MopUpTest : public ServerGame {
protected:
    static MopUpPlayerData& Sweeps() { return Data<MopUpPlayerData>(); }
    static int Has(const std::string& item) { return Data<ItemPlayerData>().GetItemAmount(item); }
    int Sweep(const std::string& id) {                   // the reply's state
        int state = 0;
        const auto hear = [&](const Json& reply) { state = reply["state"].i32(); };
        Sweeps().ReqEnter(id, &listener, hear, hear);
        Advance(0.5);
        return state;
    }
};

TEST_F(MopUpTest, TheFirstOnesOfADayAreFreeAndThenThereIsAnEnd) {
    server->accountKind = "month";                       // chapters 1 and 2 are passed: five sweeps a day
    Login();
    Table<MopUpLoader>().CheckAndUnlockRefID();
    Advance(0.5);
    const int most = Sweeps().GetMaxCount(), boards = Has("5_1"), tickets = Has("1_1");
    EXPECT_GE(most, 5);
    EXPECT_EQ(Sweep("3"), -1) << "it isn't passed";
    for (int i = 0; i < most; ++i) {
        // Checked before sweep i, so it shows what the earlier ones cost. Two are free, and each
        // further one takes 3 tickets: nothing is gone at i = 2, 3 at i = 3, 6 at i = 4.
        EXPECT_EQ(Has("1_1"), tickets - std::max(0, i - 2) * 3) << i;
        EXPECT_EQ(Sweep("1"), 1);
    }
    EXPECT_EQ(Has("5_1"), boards + most * 3);
    EXPECT_EQ(Sweep("1"), -1);
    EXPECT_EQ(Sweeps().curCount, most);
}

TEST_F(MopUpTest, WhoPlaysThroughMidnightSweepsOnTheNewDay) {
    server->accountKind = "month";
    // Eight seconds before midnight: the first sweep still belongs to the old day, and the 12
    // seconds after it lead into the new one.
    Time::UseManualClock((DateUtils::GetDayStart(GameTimeManager::Now()) + DateUtils::Day - 8) * 1000);
    Login();
    Table<MopUpLoader>().CheckAndUnlockRefID();
    Advance(0.5);
    EXPECT_EQ(Sweep("1"), 1);
    Advance(12);
    EXPECT_FALSE(Sweeps().CheckNeedRefresh());
    EXPECT_EQ(Sweeps().curCount, 0);
    EXPECT_EQ(Sweep("1"), 1);
}
