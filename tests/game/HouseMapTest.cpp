/*
 * Plays building, rents, moving cats, shopping and furnishing through the screens and partly
 * through the data classes behind them, against a test server. The fixture logs in during SetUp,
 * so a test begins with a player in the game; it opens a screen, taps, lets time pass and compares
 * gold, rooms and bag with the values it noted before. Requests sent directly take effect after
 * some frames, which is why an Advance follows them. Several tests lose a connection, change the
 * player or end the game in the middle, and expect that nothing is paid twice or left half done.
 */
#include "core/ClientMessageConst.h"
#include "core/QEventSystem.h"
#include "core/SceneManager.h"
#include "core/Steps.h"
#include "engine/App.h"
#include "engine/Text.h"
#include "game/building/DecoSuitLoader.h"
#include "game/building/HotelLevelPlayerData.h"
#include "game/building/IndoorManager.h"
#include "game/building/RoomsData.h"
#include "game/cats/CatStates.h"
#include "game/cats/PlayerCatsData.h"
#include "game/hotel/HouseMapMenu.h"
#include "game/items/CurrencyPlayerData.h"
#include "game/items/Purchase.h"
#include "game/messages/MessageManager.h"
#include "support/ServerGame.h"
#include "ui/lists/LoopScroll.h"

// The screens of building and furnishing, as a player uses them.
class HouseMapTest : public ServerGame {
protected:
    void SetUp() override {
        goesOn = true;
        ServerGame::SetUp();
        Login();
    }
    // Hides the Login of ServerGame, which takes a player's name; a test that wants that one has
    // to call it by its full name.
    void Login() {
        EXPECT_TRUE(Steps::Run("login"));
        Advance(0.5);
    }
    void Open(const std::string& menu) {
        SceneManager::GetInstance().PushUIPanel(menu);
        Advance(0.8);
    }
    void TapAndWait(const std::string& path, double seconds = 1) {
        Tap(path);
        Advance(seconds);
    }
    // Two frames of half a second for each second, so the two minutes of a build take 240 frames.
    // Advance is for animations.
    static void Wait(int seconds) {               // in few frames
        for (int i = 0; i < 2 * seconds; ++i) App::Frame(0.5);
    }
    static int Gold() { return Data<CurrencyPlayerData>().GetCurrency(CurrencyKind::Gold); }
    static RoomsData& Rooms() { return Data<RoomsData>(); }
    static PlayerCatsData& Cats() { return Data<PlayerCatsData>(); }
    static ItemPlayerData& Bag() { return Data<ItemPlayerData>(); }
    std::string Label(const std::string& path) { return Need(path).Need<Text>().GetText(); }
};

TEST_F(HouseMapTest, ARoomIsStartedAndFinishedOnTheMap) {
    const int gold = Gold();
    Open("HouseMapMenu");
    TapAndWait("HouseMapMenu/MenuBar/UplevelButton");
    // The price shown is the one that must be gone after the purchase.
    EXPECT_EQ(Label("UplevelPanel/Panel/Request/Text"), "800");
    TapAndWait("HouseMapMenu/UplevelPanel/Panel/Button", 1.5);
    EXPECT_EQ(Gold(), gold - 800);
    EXPECT_EQ(Rooms().GetAimBuilding(), "1_2");
    EXPECT_TRUE(Shown("ResidentPad/Floor2/Lock/Unlock/Timer"));
    TapAndWait("HouseMapMenu/ResidentList/Board/Close");
    // Closing the list brings back the map, where the button to open the room must wait for the
    // end of the build.
    EXPECT_FALSE(Shown("HouseBlock/Btn/Down/EnterBtn/Btn_2")) << "it is not over yet";

    // The second room takes no longer than these two minutes.
    Wait(120);
    Picture("house-is-ready");
    TapAndWait("HouseBlock/Btn/Down/EnterBtn/Btn_2", 1.2);
    Picture("house-opens");
    Advance(3);
    EXPECT_EQ(Rooms().GetBuildingSize(1), 2);
    EXPECT_EQ(IndoorManager::CurrentRoom(), "1_2") << "the hall shows what is new";
    EXPECT_FALSE(Shown("HouseMapMenu"));

    // Back to the hotel first, so that the rooms are entered anew and not returned to.
    SceneManager::GetInstance().PopUntilPanel("HotelMenu", false);
    Open("NewIndoor/NewUIIndoorMenu");
    EXPECT_EQ(IndoorManager::CurrentRoom(), "1_1") << "nobody lives in the new room yet: who comes again finds the cats";
}

TEST_F(HouseMapTest, TheStreetLiesWhereItLayWhenItIsOpenedAgain) {
    Open("HouseMapMenu");
    // Looks the node up each time, since the menu is closed and opened again in between; before is
    // a copy of the earlier position.
    const auto place = [this] { return Need("HouseMapMenu/Land/Street/1").WorldPosition(); };
    const Vec2 before = place();
    SceneManager::GetInstance().GetUIBase("HouseMapMenu")->DoExit();
    Advance(1);
    Open("HouseMapMenu");
    EXPECT_NEAR(place().y, before.y, 0.1);
}

class OldHotelTest : public HouseMapTest {
protected:
    // Chosen in the constructor, because SetUp already logs in.
    OldHotelTest() { account = "month"; }
};
TEST_F(OldHotelTest, ANewHouseStandsBesideTheFullOnes) {
    const int built = Rooms().GetBuildingCount();
    int rent = 0;
    for (int house = 1; house <= built; ++house) rent += Rooms().GetRentOfOneBuilding(house);
    EXPECT_EQ(rent, Rooms().GetRentOfAllBuilding()) << "what the houses show is what is paid";
    Open("HouseMapMenu");
    // built + 1 is the first place without a house. The cast to a reference throws if another menu
    // is found under that name.
    dynamic_cast<HouseMapMenu&>(*SceneManager::GetInstance().GetUIBase("HouseMapMenu")).OnChooseHouse(built + 1);
    Advance(0.5);
    EXPECT_FALSE(Shown("HouseMapMenu/MenuBar/ListButton")) << "nobody lives there yet";
    TapAndWait("HouseMapMenu/MenuBar/UplevelButton");
    Picture("house-price");
    TapAndWait("HouseMapMenu/UplevelPanel/Panel/Button", 1.5);
    // A new house takes longer than a second room, which is done after 120 seconds.
    Wait(600);
    Rooms().ReqDoneBuild(&listener);
    Advance(1.5);
    EXPECT_EQ(Rooms().GetBuildingCount(), built + 1);
    // The hall shows the first room of the new house: room names are house and floor, so a third
    // house would give 3_1.
    EXPECT_EQ(IndoorManager::CurrentRoom().back(), '1');
}

TEST_F(HouseMapTest, ALostConnectionNeitherLosesABuildNorPaysTwice) {
    const int gold = Gold();
    Rooms().DecoratBuild("1_2", &listener);
    server->Poll();                               // carried out, but the reply is lost
    server->Drop();
    // Twelve seconds to connect again and find out what became of the request. The build must be
    // known, and 800 gone once and not twice.
    Advance(12);
    EXPECT_EQ(Rooms().GetAimBuilding(), "1_2");
    EXPECT_EQ(Gold(), gold - 800);
}

TEST_F(HouseMapTest, TheNextPlayerHearsNothingOfAnEarlierBuild) {
    Rooms().DecoratBuild("1_2", &listener);
    Advance(0.5);
    // The other player comes while the first one's build is still running, in the same game and
    // without a relaunch.
    ServerGame::Login("other");
    EXPECT_FALSE(Rooms().IsBuildingSomething());
    // Longer than the 120 seconds of the build, so a timer left over from the first player would
    // have gone off by now.
    Wait(130);
    for (const char* notice : {"CL_6", "RD_5"}) EXPECT_FALSE(MessageManager::GetInstance().CheckRedDotMessageType(notice)) << notice;
}

TEST_F(HouseMapTest, RentFliesOnlyWhenItHasBeenPaid) {
    Open("HouseMapMenu");
    Advance(0.4);
    Rooms().ReceiveAllRent(&listener);            // by other means: the button does not know yet
    Advance(0.1);
    // Read after the rent has come in; the tap that follows must add nothing, show no flying coins
    // and say that all rent is collected.
    const int gold = Gold();
    TapAndWait("HouseMapMenu/MenuBar/GetRentButton");
    EXPECT_EQ(Label("NewsBox/Board/Text"), "租金已经全部收完啦~");
    EXPECT_FALSE(Shown("MoneyAniPage"));
    EXPECT_EQ(Gold(), gold);
}

TEST_F(HouseMapTest, WhoLeavesARoomTakesTheRoomOfWhoComes) {
    struct Case {
        const char* what;
        // The list is the room as it shall be, and 0 is an empty place.
        std::vector<int> chosen;                  // for 1_1, where 1, 2, 3 and 8 live; 5 is in 1_2, 4 nowhere
        std::map<int, std::string> rooms;
    };
    // The second case builds on the first. With 5 added, 1_1 holds 1, 2, 3, 8 and 5; then 4 comes
    // and both 8 and 5 have to go, which puts them in 1_2.
    const Case cases[] = {
        {"one more", {1, 2, 3, 8, 5}, {{5, "1_1"}, {8, "1_1"}}},
        {"one for two", {1, 2, 3, 4, 0}, {{4, "1_1"}, {8, "1_2"}, {5, "1_2"}}},
    };
    // 1_2 has to be finished first, or there would be no second room to move to.
    Rooms().DecoratBuild("1_2", &listener);
    Advance(0.3);
    Wait(120);
    Rooms().ReqDoneBuild(&listener);
    Advance(0.3);
    for (const Case& one : cases) {
        HouseMapMenu::MoveCats("1_1", one.chosen);
        Advance(0.5);
        for (const auto& [cat, room] : one.rooms) EXPECT_EQ(Cats().GetCatTempData(cat).roomData, room) << one.what << ", cat " << cat;
    }
    // Cat 5 is reported as being on an adventure. Cat 1 moves from 1_1 to 1_2, and 5, which is not
    // on the new list, would otherwise take the place it leaves.
    TellCatsAtWork(PlayerDataKind::AutoAdv, [](CatStates& states) { states[5] = CatState::DutyType_Adventure; });
    HouseMapMenu::MoveCats("1_2", {8, 1, 0, 0, 0});
    Advance(0.5);
    // The report is withdrawn before the results are read.
    TellCatsAtWork(PlayerDataKind::AutoAdv, nullptr);
    EXPECT_EQ(Cats().GetCatTempData(1).roomData, "1_2");
    EXPECT_NE(Cats().GetCatTempData(5).roomData, "1_1") << "it is on an adventure";
}

class RoomsTest : public ServerGame {
protected:
    RoomsTest() { account = "month"; }
};
TEST_F(RoomsTest, AGameThatEndsWhileCatsChangeRoomsLeavesNoneTooFull) {
    Login();
    // Returns a copy, so the list handed to MoveCats does not change while the cats move.
    const auto cats = [](const char* room) { return *Data<RoomsData>().GetCatInRoom(room); };
    ASSERT_EQ(cats("1_1").size(), 5u);
    ASSERT_EQ(cats("1_2").size(), 5u);
    // Both rooms are full and trade all their cats. Wherever the game ends, each must still hold
    // five: a move stored by halves would leave one with more and the other with fewer.
    AtEachKill([&] { HouseMapMenu::MoveCats("1_1", cats("1_2")), Advance(0.5); }, [&] {
        for (const char* room : {"1_1", "1_2"}) EXPECT_EQ(cats(room).size(), 5u) << room;
    });
}

TEST_F(HouseMapTest, MoneyComesBackForWhatTheBagCannotTake) {
    // Returns what the purchase cost in the end: 0 if nothing was taken or if all of it came back.
    const auto buy = [this](const std::string& itemID, int price) {
        ItemPlayerData::Counts items;
        items.Set(itemID, 1);
        const int before = Gold();
        Purchase({CurrencyKind::Gold, price}, items, ItemUsage::BuyDecoration, &listener);
        Advance(0.5);
        return before - Gold();
    };
    // One more makes 2,000,000,000 and still fits; the one after that does not, and its 750 come
    // back.
    Bag().AddItem("6_13", 1'999'999'999, ItemUsage::Debug, &listener);
    Advance(0.3);
    EXPECT_EQ(buy("6_13", 750), 750);
    EXPECT_EQ(buy("6_13", 750), 0) << "the bag is full";
    // One gold more than there is: the purchase fails before paying, and a refund here would be a
    // present.
    EXPECT_EQ(buy("6_15", Gold() + 1), 0) << "nothing comes back for what was never paid";
    EXPECT_EQ(Bag().GetItemAmount("6_15"), 0);
    EXPECT_EQ(buy("6_15", 0), 0);
    EXPECT_EQ(Bag().GetItemAmount("6_15"), 1) << "a gift";
}

TEST_F(HouseMapTest, ASuitIsBoughtAndPlacedWhole) {
    Bag().AddItem(Const::GoldId, 20000, ItemUsage::Debug, &listener);
    Data<HotelLevelPlayerData>().currentLevel = 1;
    Advance(0.3);
    // Both are read before the purchase, once the added gold has arrived.
    const int gold = Gold(), price = DecoSuitLoader::CollectAllFurnitureMoney(1);
    Open("FurnitureStoreMenu/NewFurnitureStoreMenu");
    TapAndWait("NewFurnitureStoreMenu/Content/ItemListNode/AllBuyBtn");
    TapAndWait("CommonCostConfirmMenu/Content/Btn/Confirm", 1.5);
    EXPECT_EQ(Gold(), gold - price);
    EXPECT_TRUE(DecoSuitLoader::IsCollectAllFurniture(1));
    // Buying and placing are two steps: the suit belongs to the player already, and this choice
    // puts all of it into the room.
    TapAndWait("CommonThreeSelectMenu/ButtonTypeList/Btn_2", 1.5);
    EXPECT_TRUE(DecoSuitLoader::IsEquipAllFurniture(1));
    EXPECT_TRUE(Shown("NewFurnitureStoreMenu/Content/ItemInfoNode/BuyBtn/Btn_4"));
}

TEST_F(HouseMapTest, ARoomIsFurnishedWhenItIsSaved) {
    const std::string save = "DecorationMenu/UI/Save";
    const auto chooseSecond = [this] {
        // Cells count from 0, so this is the second piece in the list.
        Need("DecorationMenu/UI/Board/FurnList").Need<LoopScroll>().CellAt(1)->Need<Button>().Press();
        Advance(0.5);
    };
    Open("FurnitureStoreMenu/NewFurnitureStoreMenu");
    // The store is opened first so that it lies below the furnishing screen when GoStore leads to
    // it.
    Open("DecorationMenu");
    TapAndWait("DecorationMenu/UI/Tabs/1");
    // Nothing has been chosen yet, so there is nothing to save.
    EXPECT_FALSE(Shown(save));
    chooseSecond();
    TapAndWait("DecorationMenu/UI/Board/GoStore");
    ASSERT_TRUE(Shown("NewFurnitureStoreMenu"));
    SceneManager::GetInstance().GetUIBase("FurnitureStoreMenu/NewFurnitureStoreMenu")->DoExit();
    Advance(1);
    TapAndWait(save);                              // what was chosen is still there
    // Tabs count from 1 and the room's pieces from 0: tab 1 is piece 0, and tab 3 further down is
    // piece 2.
    EXPECT_EQ(Rooms().GetDecorationInRoom("1_1").at(0), "6_11");
    // The only one in the bag is now in the room, so none is left over.
    EXPECT_EQ(*Rooms().GetAllInv().Find("6_11"), 0);
    TapAndWait("BranchBox/Board/ChooseBox/Small/No");
    EXPECT_FALSE(Shown(save));

    // An entry is the item, a # and the amount. Only the game believes in this piece, so the
    // server refuses the save.
    Bag().ReplaceItemList(Json::array({"6_13#1"}));  // the server knows nothing of it
    // Tells the open screen that the bag has changed.
    QEventSystem::GetInstance().Send(ClientMessageConst::itemModifySuccess);
    TapAndWait("DecorationMenu/UI/Tabs/3");
    chooseSecond();
    TapAndWait(save);
    EXPECT_FALSE(Shown("BranchBox"));
    EXPECT_TRUE(Shown(save)) << "it is not the player's yet";
    // After the refusal the room keeps its old piece, and the choice stays open to be saved.
    EXPECT_EQ(Rooms().GetDecorationInRoom("1_1").at(2), "6_3");
}
