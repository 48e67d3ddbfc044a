#include "core/Steps.h"
#include "engine/Text.h"
#include "engine/Time.h"
#include "game/guests/CustomPlayerData.h"
#include "game/guests/GuestManager.h"
#include "game/items/CurrencyPlayerData.h"
#include "game/items/ItemPlayerData.h"
#include "local/Handlers.h"
#include "support/ServerGame.h"

class GuestsTest : public ServerGame {
protected:
    static GuestManager& Guests() { return GuestManager::GetInstance(); }
    int Gold() { return Module<CurrencyPlayerData>(PlayerDataKind::Currency).GetCurrency(CurrencyKind::Gold); }
    ItemPlayerData& Bag() { return Module<ItemPlayerData>(PlayerDataKind::Items); }
    void Open(const std::string& menu) {
        ASSERT_TRUE(Steps::Run("open " + menu));
        Advance(3);
    }
    void Bring(const CustomerOrderDataRef& order) {
        ItemPlayerData::Counts goods;
        for (const RewardItem& target : order.targetItems) goods.Set(target.rewardItemID, target.rewardItemNum);
        Bag().AddItem(goods, ItemUsage::Debug, &listener);
        Advance(0.5);
    }
    static std::vector<std::string> Records() {
        std::vector<std::string> records;
        for (int slot = 0; slot < GuestManager::orderCount; ++slot) records.push_back(Guests().GetOrderData(slot)->ToString());
        return records;
    }
    void LoginAgain(int seconds) {
        const std::int64_t now = Time::DeviceMilliseconds();
        RelaunchAtServer();
        Time::UseManualClock(now + seconds * std::int64_t{1000});
        Login();
    }
};

TEST_F(GuestsTest, AnOrderThatWasRefusedCanBeHandedInAgain) {
    Login();
    const CustomerOrderDataRef order = *Guests().GetOrderData(0);
    Bring(order);
    Open("CustomerOrderMenu");
    const int gold = Gold(), owned = Bag().GetItemAmount(order.targetItems[0].rewardItemID);
    GameServer::On(3211, [](Json&, const Json&, Json&) { return -1; });
    Tap("OrderList/0/En");
    Advance(1);
    EXPECT_NE(LineTip(), "");
    EXPECT_EQ(Gold(), gold);
    InstallGuestHandlers(*server);
    Tap("OrderList/0/En");
    Advance(4);
    Picture("order-paid");
    EXPECT_EQ(Gold(), gold + order.GetRewards()[0].rewardItemNum);
    EXPECT_EQ(Bag().GetItemAmount(order.targetItems[0].rewardItemID), owned - order.targetItems[0].rewardItemNum);
    EXPECT_TRUE(Guests().GetOrderData(0)->isSubmit);

    const auto today = Records();
    LoginAgain(60);
    EXPECT_EQ(Records(), today);
    EXPECT_TRUE(Guests().GetOrderData(0)->isSubmit);
    LoginAgain(24 * 3600);
    EXPECT_NE(Records(), today);
    EXPECT_FALSE(Guests().GetOrderData(0)->isSubmit);
}
