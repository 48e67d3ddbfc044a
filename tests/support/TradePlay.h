// Hours of the hall's trade through the real client: the connection is cut and the game killed at any moment, also in the middle of a
// collection. Then the books are compared: what has been sold, what was paid for it, and what the server holds.
#pragma once
#include <algorithm>
#include <functional>
#include <string>

#include "core/GameManager.h"
#include "engine/App.h"
#include "engine/Random.h"
#include "game/guests/CustomPlayerData.h"
#include "game/guests/ShoppingManager.h"
#include "game/items/CurrencyPlayerData.h"

class TradePlay {
public:
    std::function<void()> cut;                    // the connection
    std::function<void(int away)> kill;           // the game; the player is back after so many seconds

    static ShoppingManager& Shop() { return Manager<ShoppingManager>(); }
    static ItemPlayerData& Bag() { return Data<ItemPlayerData>(); }
    static CustomPlayerData& Customers() { return Data<CustomPlayerData>(); }
    static int Gold() { return Data<CurrencyPlayerData>().GetCurrency(CurrencyKind::Gold); }
    static int Pieces() {
        int sum = 0;
        for (const char* item : goods) sum += Bag().GetItemAmount(item);
        return sum;
    }
    static void Wait(double seconds) {
        for (double passed = 0; passed < seconds; passed += 0.25) App::Frame(0.25);
    }
    static void Stock(int count) {
        Customers().ReqSubmitShoppingSelectItemData({goods[0], goods[1], goods[2]}, &Shop());
        ItemPlayerData::Counts pieces;
        for (const char* item : goods) pieces.Set(item, count);
        Bag().AddItem(pieces, ItemUsage::Debug, &Shop());
        Wait(1);
    }
    static void Collect() {
        Shop().ReceiveAllDrop(nullptr, [](const DropPtr&) { return 0.2f; });
    }

    struct Books {
        int sold = 0, income = 0, tips = 0, gold = 0, pieces = 0;
    };
    static Books Read() {
        Books books{0, 0, 0, Gold(), Pieces()};
        for (const auto& [day, record] : Customers().GetRecords()) {
            for (const auto& [item, count] : record.sellItemDic) books.sold += count;
            for (const auto& [type, gold] : record.customDic) books.income += gold;
            for (const auto& [cat, gold] : record.waiterTipDic) books.tips += gold;
        }
        return books;
    }

    // What has changed in so many rounds; all is collected, and nothing is on its way any more.
    Books Play(int rounds) {
        constexpr int aways[] = {0, 5, 45, 600, 2 * 3600};
        Stock(9000);
        Close();
        const Books before = Read();
        Stock(0);
        for (int i = 0; i < rounds; ++i) {
            Wait(Random::Range(20, 200));
            if (Random::Range(0, 3) == 0) cut();
            Wait(Random::Range(0, 5) * 0.25);
            Collect();
            Wait(Random::Range(0, 8) * 0.25);
            if (Random::Range(0, 3) == 0) cut();
            if (Random::Range(0, 2) == 0) continue;
            const int next = Random::Range(0, 1 << 30);
            kill(aways[Random::Range(0, 5)]);
            Random::Seed(static_cast<std::uint64_t>(next));
            ++kills;
            if (Random::Range(0, 2) == 0) Shop().ReceiveOfflineBenefits();
        }
        Close();
        const Books after = Read();
        return {after.sold - before.sold, after.income - before.income, after.tips - before.tips, after.gold - before.gold, after.pieces - before.pieces};
    }
    int kills = 0;

private:
    static constexpr const char* goods[] = {"8_1", "8_4", "8_5"};
    static void Close() {
        Wait(20);
        Customers().shoppingSelectItemList = {};  // who comes from now on buys nothing
        Wait(40);
        Shop().ReceiveOfflineBenefits();
        Wait(5);
        Collect();
        Wait(10);
    }
};
