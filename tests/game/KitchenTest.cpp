// The kitchen on its screen: what stands first, what is cooked, and that bag, purse and server agree whatever is refused.
#include "core/Steps.h"
#include "engine/Text.h"
#include "game/dailyevent/DailyEventPlayerData.h"
#include "game/items/CurrencyPlayerData.h"
#include "game/items/ItemPlayerData.h"
#include "game/kitchen/KitchPlayerData.h"
#include "game/kitchen/KitchenManager.h"
#include "game/tasks/NewPlayerTaskPlayerData.h"
#include "support/ServerGame.h"
#include "ui/lists/LoopScroll.h"

// Starts each test with a fresh account and a fixed pair of guests, so that the order of the
// recipes and the amounts can be foretold.
class KitchenTest : public ServerGame {
protected:
    // Members are initialized in the order of their declaration, so info has to stand before list.
    const std::string info = "KitchenMenu/InfoNode", list = info + "/ItemView", panel = "KitchenMenu/CompoundDoneMenu/Content";

    KitchenTest() { account = "new"; }
    void SetUp() override {
        ServerGame::SetUp();
        Login();
        // Set after Login, so that the day's own guests don't replace them.
        Data<DailyEventPlayerData>().today = {1, 2};  // they like 8_1, 8_3, 8_5; 8_2, 8_7, 8_12
    }
    void Open() {
        ASSERT_TRUE(Steps::Run("open KitchenMenu"));
        Advance(1);
    }
    static ItemPlayerData& Bag() { return Data<ItemPlayerData>(); }
    static int Gold() { return Data<CurrencyPlayerData>().GetCurrency(CurrencyKind::Gold); }
    // A recipe that isn't unlocked has no data and counts as level 0.
    static int LevelOf(const std::string& dish) {
        const KitchenItemData* recipe = Data<KitchPlayerData>().GetKitchenItemData(dish);
        return recipe ? recipe->itemLevel : 0;
    }
    void Give(const std::string& itemID, int count) {
        Bag().AddItem(itemID, count, ItemUsage::Debug, &listener);
        Advance(0.3);
    }
    void Press(const std::string& path) {
        Tap(path);
        Advance(1);
    }
    std::string Row(const std::string& number) { return list + "/Viewport/Content/kitchenItem_" + number; }
    std::string TextAt(const std::string& path) { return Need(path).Get<Text>()->GetText(); }
    // Hides the inherited Shown, so the tests below write TestGame::Shown to ask whether something
    // is visible. The 12 is the length of "kitchenItem_", which leaves just the number of each
    // row; the rows asked for must exist.
    std::string Shown(int count) {                // the first rows
        std::string rows;
        const auto& view = Need(list).Need<LoopScroll>();
        for (int i = 0; i < count; ++i) rows += view.CellAt(i)->name.substr(12) + " ";
        return rows;
    }
};

TEST_F(KitchenTest, AFreeRecipeIsUnlockedAndCookedFromTheBag) {
    Open();
    EXPECT_FALSE(TestGame::Shown(info + "/LastCreateItem"));
    Press(info + "/SwitchBtn_Unlock");
    EXPECT_EQ(Shown(4), "1 5 3 7 ") << "free ones, then what the first guests want, then the others";
    // A free recipe is unlocked by this one tap. One that costs gold asks first, as 8_3 does
    // further down.
    Press(Row("1") + "/LockNode/LockBtn");
    EXPECT_EQ(Shown(2), "5 3 ");
    Press(info + "/SwitchBtn_Compound");
    EXPECT_EQ(Shown(1), "1 ");

    const int flour = Bag().GetItemAmount("4_1"), milk = Bag().GetItemAmount("4_2");
    Press(Row("1") + "/UnLockNode/CompoundBtn");
    // The count begins at 1, so two taps make 3 portions. Each takes two of 4_1 and one of 4_2,
    // hence the 6 and 3 below.
    Press(panel + "/AddNode/Btn_1");
    Press(panel + "/AddNode/Btn_1");
    EXPECT_EQ(TextAt(panel + "/Count"), "3");
    Press(panel + "/DoneBtn");
    EXPECT_EQ(Bag().GetItemAmount("8_1"), 3);
    EXPECT_EQ(Bag().GetItemAmount("4_1"), flour - 6);
    EXPECT_EQ(Bag().GetItemAmount("4_2"), milk - 3);
    EXPECT_FALSE(TestGame::Shown(panel));
    EXPECT_EQ(TextAt(info + "/LastCreateItem/TipNode/ItemNum"), "持有  3 / 100");
}

TEST_F(KitchenTest, WhatIsCookedIsCountedAtEachKill) {
    Data<KitchPlayerData>().ReqUnlockItemData("8_1", &listener);
    Advance(1);
    // Puts the player at the task that counts this cooking, with nothing done yet. The relaunch
    // makes the client read it.
    server->Account("10001")->at("pages").at("3").at("newPlayerTaskPlayerData").set("currentTaskIndex", 5).set("currentTaskProgress", 0);
    RelaunchAtServer();
    Login();
    // The second function is the rule that must hold wherever the game is cut off: the dishes in
    // the bag and the progress of the task agree, so neither is saved without the other.
    AtEachKill([this] {
        Data<KitchPlayerData>().ReqCompoundItemData("8_1", 2, &listener);
        Advance(1);
        EXPECT_EQ(Bag().GetItemAmount("8_1"), 2);
    }, [] { EXPECT_EQ(Bag().GetItemAmount("8_1"), Data<NewPlayerTaskPlayerData>().currentTaskProgress); });
}

TEST_F(KitchenTest, PortionsEndWithTheIngredientsAndTheRoomInTheBag) {
    KitchenManager::UnlockKitchenItemData("8_1", &listener);
    Give("4_1", 13);                              // two each
    Give("4_2", 100);
    const struct {
        int held, most;
    } cases[] = {{0, Bag().GetItemAmount("4_1") / 2}, {98, 2}};
    for (const auto& [held, most] : cases) {
        Give("8_1", held);
        Open();
        Press(Row("1") + "/UnLockNode/CompoundBtn");
        Press(panel + "/AddNode/Btn_Max");
        EXPECT_EQ(TextAt(panel + "/Count"), std::to_string(most));
        Press(panel + "/SubNode/Btn_Max");
        EXPECT_EQ(TextAt(panel + "/Count"), "1");
        Press(panel + "/AddNode/Btn_Max");
        // The first round is cancelled so that the ingredients are still there for the second. The
        // second is cooked and fills the bag to 100.
        if (held) Press(panel + "/DoneBtn");
        else Press(panel + "/CancleBtn");
    }
    EXPECT_EQ(Bag().GetItemAmount("8_1"), 100);
    EXPECT_EQ(TextAt(Row("1") + "/UnLockNode/CompoundBtn/State"), "放不下啦");
}

TEST_F(KitchenTest, WhatTheServerRefusesIsPaidBack) {
    KitchenManager::UnlockKitchenItemData("8_1", &listener);
    Give(Const::GoldId, 5000);
    Open();
    // Upgrading takes two presses, the button in the row and the consent in the message box.
    const auto levelUp = [&] {
        Press(Row("1") + "/UnLockNode/LevelUpBtn");
        Press("CommonMSGBox/ButtonTypeList/ButtonType_1/BtnDone");
    };
    const int gold = Gold();
    levelUp();
    EXPECT_EQ(LevelOf("8_1"), 2);
    EXPECT_EQ(Gold(), gold - 60);
    // From here on the server turns down both the upgrade and the unlocking. The gold has been
    // paid by then, so the same sum as before shows that it came back.
    for (const int request : {811, 812}) GameServer::On(request, [](Json&, const Json&, Json&) { return -1; });
    levelUp();
    EXPECT_EQ(LevelOf("8_1"), 2);
    EXPECT_EQ(Gold(), gold - 60);
    Press(info + "/SwitchBtn_Unlock");
    Press(Row("3") + "/LockNode/LockBtn");
    Press("CommonMSGBox/ButtonTypeList/ButtonType_1/BtnDone");
    EXPECT_EQ(LevelOf("8_3"), 0);
    EXPECT_EQ(Gold(), gold - 60);
    // Now the payment fails already, so there is nothing to give back. Returning the price here as
    // well would leave too much gold.
    GameServer::On(1, [](Json&, const Json&, Json&) { return -1; });  // the payment itself
    Press(Row("3") + "/LockNode/LockBtn");
    Press("CommonMSGBox/ButtonTypeList/ButtonType_1/BtnDone");
    Press(info + "/SwitchBtn_Compound");
    EXPECT_EQ(Gold(), gold - 60);
    RelaunchAtServer();
    Login();
    // The client's own sum could be right by chance. After a relaunch it comes from the server,
    // and both must be the same.
    EXPECT_EQ(Gold(), gold - 60) << "the server knows another sum";
}

TEST_F(KitchenTest, TheLastRecipeLeadsBackToThePot) {
    Give(Const::GoldId, 1000000);
    // Unlocks everything but 8_1, so that the last recipe is left for the tap on the screen.
    for (int dish = 2; dish <= 24; ++dish) KitchenManager::UnlockKitchenItemData("8_" + std::to_string(dish), &listener);
    Advance(1);
    Open();
    Press(info + "/SwitchBtn_Unlock");
    Press(Row("1") + "/LockNode/LockBtn");
    EXPECT_TRUE(TestGame::Shown(info + "/SwitchBtn_AllUnlock"));
    // With nothing left to unlock, the menu turns to the list for cooking by itself.
    EXPECT_EQ(TextAt(info + "/Title"), "合成清单");
}
