// Hours of the hall's trade through the real client: the connection is cut and the game killed at any moment. Then the books are compared.
#pragma once
#include "core/GameTimeManager.h"
#include "engine/App.h"
#include "engine/Preferences.h"
#include "engine/Random.h"
#include "engine/Time.h"
#include "game/guests/CustomPlayerData.h"
#include "game/guests/ShoppingManager.h"
#include "game/items/CurrencyPlayerData.h"
#include "support/ServerGame.h"

// ExpectBalance is the way in: it stocks goods, notes gold, pieces and books, lets Play disturb
// the trade and CloseBooks settle it, then compares what has changed. Kill goes through Enter
// again, so each new start is logged in before the trade goes on.
class TradeHour : public ServerGame {
protected:
    static ShoppingManager& Shop() { return *GameManager::GetInstance().GetBaseManager<ShoppingManager>(BaseManagerKind::Shopping); }
    static ItemPlayerData& Bag() { return Module<ItemPlayerData>(PlayerDataKind::Items); }
    static CustomPlayerData& Customers() { return Module<CustomPlayerData>(PlayerDataKind::Custom); }
    static int Gold() { return Module<CurrencyPlayerData>(PlayerDataKind::Currency).GetCurrency(CurrencyKind::Gold); }

    void Enter() {
        Login();
        GameManager::flag_OppenAllStory = true;
    }
    // Adds `count` of each of the three items, so Stock(4000) puts 12000 pieces in the bag. The
    // wait gives the requests time to be answered.
    void Stock(int count) {
        Customers().shoppingSelectItemList = {"8_1", "8_4", "8_5"};
        Customers().ReqSubmitShoppingSelectItemData(&listener);
        ItemPlayerData::Counts goods;
        for (const char* item : {"8_1", "8_4", "8_5"}) goods.Set(item, count);
        Bag().AddItem(goods, ItemUsage::Debug, &listener);
        Advance(0.3);
    }
    static int Pieces() { return Bag().GetItemAmount("8_1") + Bag().GetItemAmount("8_4") + Bag().GetItemAmount("8_5"); }
    // Frames of a quarter second make hours of trade quick to play. 0.25 is exact in binary, so
    // the sum needs no tolerance as in Advance: Wait(20) is 80 frames, and Wait(0) is none.
    void Wait(double seconds) {
        for (double passed = 0; passed < seconds; passed += 0.25) App::Frame(0.25);
    }
    static void Collect() {
        Shop().ReceiveAllDrop(nullptr, [](const DropPtr&) { return 0.2f; });
    }
    // What isn't on disk by now is lost. The player comes back later.
    void Kill(int away) {
        // Noted first, because the relaunch sets the clock back to its fixed start.
        const auto now = Time::DeviceMilliseconds();
        // Drops unsaved changes while the old game still runs, so that its end can't write them
        // out.
        Preferences::Reload();
        RelaunchAtServer();
        // After the relaunch, which resets the clock, and before the login, which has to see the
        // later time. An `away` of 600 puts it 600000 ms further.
        Time::UseManualClock(now + away * 1000.0);
        Enter();
    }

    struct Books {
        int sold = 0, income = 0, tips = 0;
    };
    // Sums over all recorded days, since the waits and absences may run past midnight. The totals
    // include what the account held before, so only the difference of two readings counts.
    static Books Read() {
        Books books;
        for (const auto& [day, record] : Customers().GetRecords()) {
            for (const auto& [item, count] : record.sellItemDic) books.sold += count;
            for (const auto& [type, gold] : record.customDic) books.income += gold;
            for (const auto& [cat, gold] : record.waiterTipDic) books.tips += gold;
        }
        return books;
    }
    // All is collected, and nothing is on its way any more.
    void CloseBooks() {
        // The order matters: the trade goes on a while, then new guests stop buying and those
        // already served get time to finish. Only then are the offline earnings and the last drops
        // taken in, with a wait for each to arrive.
        Wait(20);
        Customers().shoppingSelectItemList = {};  // who comes from now on buys nothing
        Wait(40);
        Shop().ReceiveOfflineBenefits();
        Wait(5);
        Collect();
        Wait(10);
    }
    int Play(int rounds) {                        // how often the game was killed
        // Seconds away, from an immediate restart to four hours. Random::Range leaves out its
        // upper end, so Range(0, 5) fits the five entries.
        constexpr int aways[] = {0, 5, 45, 600, 4 * 3600};
        int kills = 0;
        for (int i = 0; i < rounds; ++i) {
            Wait(Random::Range(20, 200));
            if (Random::Range(0, 3) == 0) server->Drop();
            Wait(Random::Range(0, 5) * 0.25);
            Collect();
            Wait(Random::Range(0, 8) * 0.25);
            // Comes 0 to 1.75 s after Collect, so the cut can fall in the middle of a collection.
            // Like the one above, it happens in one round of three.
            if (Random::Range(0, 3) == 0) server->Drop();
            if (Random::Range(0, 2) == 0) continue;
            Kill(aways[Random::Range(0, 5)]);
            // Start has seeded with 1 again, so without a seed of its own each round after a kill
            // would draw the same numbers.
            Random::Seed(static_cast<std::uint64_t>(i) + 7);
            ++kills;
            // Taken only half the time, so that unclaimed earnings also meet the next cut or kill.
            if (Random::Range(0, 2) == 0) Shop().ReceiveOfflineBenefits();
        }
        return kills;
    }
    void ExpectBalance(int rounds) {
        Enter();
        Stock(4000);
        // Clears what is already owed or lying about, so that it doesn't count as income after the
        // first reading.
        Shop().ReceiveOfflineBenefits();
        Collect();
        Wait(3);
        const int gold = Gold(), pieces = Pieces();
        const Books before = Read();
        // About every second round kills, so `rounds` must be large enough for three kills.
        EXPECT_GT(Play(rounds), 2);
        CloseBooks();
        const Books books = Read();
        EXPECT_GT(books.sold - before.sold, 30);
        EXPECT_GT(books.tips - before.tips, 0);
        // Every piece that left the bag must be in the books as sold, and gold must grow by income
        // and tips together: 400 paid and 12 in tips make 412.
        EXPECT_EQ(pieces - Pieces(), books.sold - before.sold);
        EXPECT_EQ(Gold() - gold, books.income - before.income + books.tips - before.tips);
        const int purse = Gold(), bag = Pieces();
        // Another login loads the player anew, which shows whether the sums stood only in the
        // client's memory.
        Kill(1);
        EXPECT_EQ(Gold(), purse) << "the server knows another sum";
        EXPECT_EQ(Pieces(), bag);
    }
};
