/*
 * Sends the requests of the hotel's player data to the test server and checks the replies, the
 * state in the client, and what a new login brings back. A test logs in, sends requests with
 * Good() and Bad() as callbacks, and reads their outcome as one string from Heard(), in the order
 * of the replies. Because replies need game time to arrive, state is read after Heard() or an
 * Advance(). RelaunchAtServer() followed by Login() shows what was kept, while LoginAs() shows
 * what one player leaves behind for the next.
 */
#include <set>

#include "core/ClientMessageConst.h"
#include "core/QEventSystem.h"
#include "engine/Time.h"
#include "game/building/BuildingLoader.h"
#include "game/building/DecoSuitLoader.h"
#include "game/building/HotelLevelPlayerData.h"
#include "game/building/IndoorManager.h"
#include "game/building/RoomsData.h"
#include "game/cats/PlayerCatsData.h"
#include "game/dailyevent/DailyEventPlayerData.h"
#include "game/fame/FamePlayerData.h"
#include "game/guests/CustomPlayerData.h"
#include "game/guests/CustomerOrderDataRef.h"
#include "game/guests/GuestPlayerData.h"
#include "game/items/Item.h"
#include "game/items/ItemPlayerData.h"
#include "game/kitchen/KitchPlayerData.h"
#include "game/kitchen/KitchenLoader.h"
#include "game/kitchen/KitchenManager.h"
#include "support/ServerGame.h"

// Fixture on the account "new". The callbacks capture this object and write to one shared string,
// so requests sent together leave a single trace: "+-4" is a success followed by a refusal with
// state -4.
class HotelDataTest : public ServerGame {
protected:
    HotelDataTest() { account = "new"; }
    std::string heard;
    ReplyCall Good() {
        return [this](const Json&) { heard += "+"; };
    }
    // The refusals expected here are negative, so their sign also separates them: "-1+-1" reads as
    // refused, done, refused.
    ReplyCall Bad() {
        return [this](const Json& reply) { heard += std::to_string(reply["state"].i32()); };
    }
    // Gives the replies 0.3 seconds, then empties the string, so the next expectation starts from
    // nothing. A request whose reply has not come by then would show up in a later result.
    std::string Heard() {                         // what the requests have come to
        Advance(0.3);
        return std::exchange(heard, "");
    }
    static RoomsData& Rooms() { return Data<RoomsData>(); }
    static ItemPlayerData& Bag() { return Data<ItemPlayerData>(); }
    static HotelLevelPlayerData& Hotel() { return Data<HotelLevelPlayerData>(); }
    static CustomPlayerData& Trade() { return Data<CustomPlayerData>(); }
    static DailyEventPlayerData& Day() { return Data<DailyEventPlayerData>(); }
    // Goes through Relogin and not through a relaunch, so anything the data classes still hold of
    // the former player would be seen by the new one.
    void LoginAs(const std::string& user) {       // in the same run
        GameManager::GetInstance().Relogin();
        Advance(0.5);
        Choose();
        Login(user);
    }
    // Waits for the item to arrive. This wait also lets replies to earlier requests come in; they
    // stay in the string until Heard() is called.
    void Give(const std::string& itemID, int count) {
        Bag().AddItem(itemID, count, ItemUsage::Debug, &listener);
        Advance(0.3);
    }
};

TEST_F(HotelDataTest, ARoomIsBuiltInItsTimeAndPaidOnce) {
    Login();
    Rooms().DecoratBuild("1_2", &listener, Good(), Bad());
    EXPECT_EQ(Heard(), "-3") << "too poor";
    EXPECT_FALSE(Rooms().IsBuildingSomething());
    Give(Const::GoldId, 5000);
    Rooms().DecoratBuild("2_1", &listener, Good(), Bad());
    EXPECT_EQ(Heard(), "-2") << "the first house has room";
    // Sent twice without waiting, as a double tap would do. The second is refused with -4, and the
    // gold shows a single payment: 500 at first and 5000 given, less 800, leaves 4700.
    Rooms().DecoratBuild("1_2", &listener, Good(), Bad());
    Rooms().DecoratBuild("1_2", &listener, Good(), Bad());
    EXPECT_EQ(Heard(), "+-4");
    EXPECT_EQ(Rooms().GetAimBuilding(), "1_2");
    EXPECT_EQ(Bag().GetItemAmount(Const::GoldId), 5500 - 800);
    Rooms().ReqDoneBuild(&listener, Good(), Bad());
    EXPECT_EQ(Heard(), "-1") << "too early";

    RelaunchAtServer();
    Login();
    EXPECT_EQ(Rooms().GetAimBuilding(), "1_2");
    EXPECT_GT(Rooms().getTimeSecLeft(), 100);
    // Moves the clock on by 120 seconds, which is past the end of the building time, so the same
    // request that came too early before is now accepted.
    Time::UseManualClock(Time::DeviceMilliseconds() + 120'000);
    Rooms().ReqDoneBuild(&listener, Good(), Bad());
    EXPECT_EQ(Heard(), "+");
    EXPECT_EQ(Rooms().GetBuildingSize(1), 2);
    // With 1_2 finished the house has two rooms, and the next one to build is 1_3.
    EXPECT_EQ(Rooms().GetAimBuildingObjectId(nullptr, false), "1_3");
}

TEST_F(HotelDataTest, APieceOfFurnitureThatStandsSomewhereIsNotIdle) {
    Login();
    Give("6_12", 2);
    RoomDeco deco = RoomsData::GetEmptyRoom();
    deco[1] = "6_12";
    // One piece that is not owned spoils the whole request: 6_12 is owned, yet it is not placed
    // either, and the room stays empty.
    deco[2] = "6_13";
    Rooms().ReqSaveNewDecoration("1_1", deco, &listener, Good(), Bad());
    EXPECT_EQ(Heard(), "-1") << "nobody owns that balcony";
    EXPECT_EQ(Rooms().GetDecorationInRoom("1_1"), RoomsData::GetEmptyRoom());
    deco[2] = "6_3";
    Rooms().ReqSaveNewDecoration("1_1", deco, &listener, Good(), Bad());
    EXPECT_EQ(Heard(), "+");
    // The inventory counts idle pieces: two were given and one now stands in the room, which
    // leaves one.
    EXPECT_EQ(*Rooms().GetAllInv().Find("6_12"), 1);
    EXPECT_TRUE(IndoorManager::IsFurnNeedRefresh(1));
    EXPECT_FALSE(IndoorManager::IsFurnNeedRefresh(2));
    // Cleared by hand, so that a flag seen after the next login could come from that login alone.
    IndoorManager::ClearFurnRefreshFlag();

    RelaunchAtServer();
    Login();
    EXPECT_EQ(Rooms().GetDecorationInRoom("1_1"), deco);
    EXPECT_FALSE(IndoorManager::IsFurnNeedRefresh(1)) << "it has stood there all the time";
    EXPECT_EQ(*Rooms().GetAllInv().Find("6_12"), 1);
    LoginAs("another");
    EXPECT_EQ(Rooms().GetDecorationInRoom("1_1"), RoomsData::GetEmptyRoom());
}

// The first rise uses up the material, so the second is refused and the level stays at 1. The
// second half buys a mailbox skin and chooses it; both have to survive a relaunch.
TEST_F(HotelDataTest, TheHotelRisesOnceItsMaterialIsThere) {
    Login();
    EXPECT_EQ(Hotel().NowDiyBuilding(), 0);
    Hotel().ReqUpHotelLv(&listener, Good(), Bad());
    EXPECT_EQ(Heard(), "+");
    EXPECT_EQ(Hotel().currentLevel, 1);
    EXPECT_EQ(Hotel().NowDiyBuilding(), 1) << "nothing was chosen: the house is that of the level";
    EXPECT_EQ(Bag().GetItemAmount("5_1"), 0);
    EXPECT_EQ(Bag().GetItemAmount(Const::GoldId), 1000);
    Hotel().ReqUpHotelLv(&listener, Good(), Bad());
    EXPECT_EQ(Heard(), "-1");
    EXPECT_EQ(Hotel().currentLevel, 1);

    Give(Const::CrystalId, 100);
    // The second purchase of the same skin is refused with -2.
    for (int i = 0; i < 2; ++i) Hotel().ReqUnlockSkin(HotelItemData::OutSideType::mailbox, 2003, &listener, Good(), Bad());
    EXPECT_EQ(Heard(), "+-2");
    Hotel().SetBuildingInfo(HotelItemData::OutSideType::mailbox, 2003);
    // The choice of a skin has no callback to wait for, so it gets its time here before the game
    // is closed.
    Advance(0.3);
    RelaunchAtServer();
    Login();
    EXPECT_TRUE(Hotel().IsOutSideUnlock(2003));
    EXPECT_FALSE(Hotel().IsOutSideUnlock(2002));
    EXPECT_EQ(Hotel().NowDiyMailBox(), 2003);
}

// Goes through the reasons for a refusal one at a time: first no recipe, then too few ingredients,
// then too little room in the bag. The amounts are chosen so that a single reason applies at each
// step.
TEST_F(HotelDataTest, ADishNeedsARecipeItsIngredientsAndRoomInTheBag) {
    Login();
    auto& kitchen = Data<KitchPlayerData>();
    KitchenManager::CompoundItem("8_1", 1, &listener, Good(), Bad());
    EXPECT_EQ(Heard(), "-1");
    KitchenManager::UnlockKitchenItemData("8_1", &listener, Good(), Bad());
    EXPECT_EQ(Heard(), "+");
    // Here -1 is the good answer: nothing is left to unlock.
    EXPECT_EQ(KitchenManager::CheckUnlock("8_1"), -1);
    KitchenManager::CompoundItem("8_1", 3, &listener, Good(), Bad());
    EXPECT_EQ(Heard(), "+");
    EXPECT_EQ(Bag().GetItemAmount("8_1"), 3);
    EXPECT_EQ(Bag().GetItemAmount("4_1"), 4);
    EXPECT_EQ(Data<FamePlayerData>().allTaskFameDataDict[TaskFameType::Food].count, 3);
    // Four of 4_1 are left, which is enough for two dishes. Eight are refused as a whole; it does
    // not cook the two that were possible.
    KitchenManager::CompoundItem("8_1", 8, &listener, Good(), Bad());
    EXPECT_EQ(Heard(), "-1") << "flour for two";
    // Brings the dish to 3 + 96 = 99. The ingredients would still do for two, so the refusal that
    // follows can come from the bag alone, which has room for one more.
    Give("8_1", 96);
    KitchenManager::CompoundItem("8_1", 2, &listener, Good(), Bad());
    EXPECT_EQ(Heard(), "-1") << "room for one";
    // The recipe rises from level 1 to 3, and the third attempt finds no further level.
    for (const char* expected : {"+", "+", "-2"}) {
        KitchenManager::LevelUpKitchenData("8_1", &listener, Good(), Bad());
        EXPECT_EQ(Heard(), expected);
    }
    EXPECT_EQ(kitchen.GetKitchenItemData("8_1")->itemLevel, 3);
    EXPECT_EQ(kitchen.GetKitchenItemData("8_1")->GetFood()->GetItemPrice(3), 33) << "two fifths more than at first";
}

TEST_F(HotelDataTest, ADayHasItsGuestsItsEventAndItsInvitation) {
    Login();
    // A copy, because the mix of today is replaced later in this test and is then compared with
    // the one kept as the last.
    const CustomerMix first = Day().today;
    ASSERT_TRUE(CustomLoader::Find(first.mainCustom) && CustomLoader::Find(first.subCustom));
    EXPECT_NE(first.mainCustom, first.subCustom);
    auto& guests = Data<GuestPlayerData>();
    EXPECT_EQ(guests.GetUnlockCount(), 2);
    EXPECT_EQ(guests.GetNewGuestId_Meet(), first.mainCustom);
    // Three requests in one go: an event cannot end before one is chosen, the choice of 2 is
    // accepted, and a second choice on the same day is refused. That gives "-1+-1".
    Day().reqEventEnd(&listener, Good(), Bad());
    Day().ChooseADEType(2, &listener, Good(), Bad());
    Day().ChooseADEType(3, &listener, Good(), Bad());
    EXPECT_EQ(Heard(), "-1+-1");
    EXPECT_TRUE(Day().EventToday.starts_with("2_"));
    Day().reqEventEnd(&listener, Good(), Bad());
    Day().reqEventEnd(&listener, Good(), Bad());
    EXPECT_EQ(Heard(), "+-1");

    int invited = 0;
    const auto ask = [&](const Json& request) { Session().ReqCommonMsgWithKey(request, &listener, Good(), Bad()); };
    // The reply writes to a local variable, so the wait below has to come before the id is used.
    // The second candidate is taken.
    Session().ReqCommonMsgWithKey(Json::object({{"type", 2903}}), &listener, [&](const Json& reply) { invited = std::atoi(reply["customList"][1].str().c_str()); });
    Advance(0.3);
    // The text is the guest's id and two more numbers, joined by "#". The first combination is
    // refused with -4, the second is accepted, and repeating it gives -2 because the invitation
    // has been used.
    ask(Json::object({{"type", 2905}, {"inviteResult", std::to_string(invited) + "#3#1"}}));
    ask(Json::object({{"type", 2905}, {"inviteResult", std::to_string(invited) + "#2#0"}}));
    ask(Json::object({{"type", 2905}, {"inviteResult", std::to_string(invited) + "#2#0"}}));
    EXPECT_EQ(Heard(), "-4+-2");
    RelaunchAtServer();
    Login();
    // The invitation takes effect at the next login: the guest becomes the main one with a share
    // of 0.7, and the former mix moves to the last one.
    EXPECT_EQ(Day().today.mainCustom, invited);
    EXPECT_FLOAT_EQ(Day().today.mainPercent, 0.7f);
    EXPECT_EQ(Day().last.mainCustom, first.mainCustom) << "for the time away";
}

// Hands in the same order twice, then checks that the finished order and the sales records survive
// a relaunch but do not pass to another player in the same run.
TEST_F(HotelDataTest, AnOrderIsPaidOnceAndTheNextPlayerFindsNothingOfIt) {
    Login();
    CustomerOrderDataRef order(1, CustomerOrderType::S, "", "", {.isForStory = true});
    ASSERT_TRUE(order.CanSubmit());
    const auto handIn = [&] {
        Trade().Req_SubmitCustomerOrder(1, order.GetType(), order.targetItems, &listener, [&](const auto& rewards) { heard += std::to_string(rewards[0].rewardItemNum); },
                                        [&] { heard += "-"; });
    };
    handIn();
    // Adds goods between the two attempts. The first reply comes in during this wait and stays in
    // the string, hence "300-": the reward of the first and the refusal of the second.
    Give("13_1", 6);
    handIn();
    EXPECT_EQ(Heard(), "300-");
    EXPECT_EQ(Trade().List_FinishedCustomerOrder, std::vector<int>{1});
    // Writes sales for today and for 30 to 32 days ahead, in seconds. After the login the record
    // of today is the one left.
    for (const int daysAhead : {30, 31, 32, 0}) Trade().AddNewSellItemData(Time::DeviceMilliseconds() / 1000 + daysAhead * 86400, "8_1", 4);
    RelaunchAtServer();
    Login();
    EXPECT_EQ(Trade().List_FinishedCustomerOrder, std::vector<int>{1});
    ASSERT_EQ(Trade().GetRecords().size(), 1u) << "no day after today";
    EXPECT_EQ(*Trade().GetRecords().begin()->second.sellItemDic.Find("8_1"), 4);
    LoginAs("another");
    EXPECT_TRUE(Trade().List_FinishedCustomerOrder.empty());
    EXPECT_TRUE(Trade().GetRecords().empty());
}

TEST_F(HotelDataTest, OrdersFollowTheirTypeAndTheFirstDays) {
    Login();
    // Two different goods give two targets, such as 4 of 4_1 and 3 of 4_4. The same good named
    // twice is merged into one target with the sum, so 4 + 4 becomes 8. A large order for a newly
    // registered player asks for the amounts of a small one.
    const struct {
        CustomerOrderType type;
        std::string first, second;
        bool isNew;
        std::vector<RewardItem> targets;
    } cases[] = {{CustomerOrderType::S, "4_1", "4_4", false, {{RewardType::Item, "4_1", 4}, {RewardType::Item, "4_4", 3}}},
                 {CustomerOrderType::S, "4_1", "4_1", false, {{RewardType::Item, "4_1", 8}}},
                 {CustomerOrderType::M, "5_1", "5_1", false, {{RewardType::Item, "5_1", 10}}},
                 {CustomerOrderType::L, "4_4", "4_1", true, {{RewardType::Item, "4_4", 3}, {RewardType::Item, "4_1", 4}}}};
    for (const auto& one : cases) {
        const CustomerOrderDataRef order(2, one.type, one.first, one.second, {.isUserNewRegist = one.isNew});
        EXPECT_EQ(order.targetItems, one.targets) << order.ToString();
        // An order rebuilt from its own text has to ask for the same goods. Whether the player is
        // new is passed again beside the text.
        EXPECT_EQ(CustomerOrderDataRef(order.ToString(), {.isUserNewRegist = one.isNew}).targetItems, one.targets);
    }
}

TEST_F(HotelDataTest, FameRisesWhenAllItsTasksAreDone) {
    Login();
    auto& fame = Data<FamePlayerData>();
    const int level = fame.fameLevel, gold = Bag().GetItemAmount(Const::GoldId);
    fame.UpLevel(&listener, Good(), Bad());
    EXPECT_EQ(Heard(), "-1");
    // The row is fetched for the old level, because its rewards are added up after the level has
    // moved on.
    const FameRef& row = *Table<FameLoader>().getFameRef(level);
    // Finishes the tasks in the server's own record, since the server decides about the rise. Each
    // task is written as type and count, so type 2 with a needed count of 5 would become "2_5".
    server->For("10001", [&](Json& player) {
        Json tasks = Json::array();
        for (const auto& [type, task] : row.allFameTaskRefDict) tasks.push(std::to_string(static_cast<int>(type)) + "_" + std::to_string(task.count));
        player.at("pages").at("1").at("famePlayerData").set("taskIdAndProgress", tasks);
    });
    fame.UpLevel(&listener, Good(), Bad());
    // The second request already meets the tasks of the next level, which are not done, and is
    // refused.
    fame.UpLevel(&listener, Good(), Bad());
    EXPECT_EQ(Heard(), "+-1");
    EXPECT_EQ(fame.fameLevel, level + 1);
    EXPECT_GT(fame.getAllTaskCount(), 0);
    EXPECT_FALSE(fame.isFinishAllTask());
    int reward = 0;
    for (const RewardItem& item : row.rewardItemList) reward += item.rewardItemID == Const::GoldId ? item.rewardItemNum : 0;
    EXPECT_EQ(Bag().GetItemAmount(Const::GoldId), gold + reward);
}

TEST_F(HotelDataTest, ARoomIsCleanedAndWateredOnceADay) {
    Login();
    const int gold = Bag().GetItemAmount(Const::GoldId);
    ASSERT_TRUE(Rooms().GetRoomState("1_1"));
    for (int i = 0; i < 2; ++i) {                 // the second tap comes before the first reply
        Rooms().ReqPickShit("1_1", &listener, Good(), Bad());
        Rooms().ReqDrinkWater("1_1", &listener, Good(), Bad());
    }
    // The replies come in the order of sending: cleaned, watered, and then both refused. The 20
    // gold below is therefore what one round brings.
    EXPECT_EQ(Heard(), "++-1-1");
    EXPECT_EQ(Rooms().GetRoomState("1_1")->shitState, 0);
    EXPECT_EQ(Rooms().GetRoomState("1_1")->waterState, 1);
    EXPECT_EQ(Bag().GetItemAmount(Const::GoldId), gold + 20);
}

TEST_F(HotelDataTest, AnInvitationsCandidateIsReplacedForItsPrice) {
    Login();
    Give(Const::CrystalId, 1000);
    const int crystal = Bag().GetItemAmount(Const::CrystalId);
    std::vector<std::string> offered;
    // Refills the list with the candidates on offer. The wait belongs inside, as the reply fills a
    // variable of this test and callers read it at once.
    const auto ask = [&] {
        offered.clear();
        Session().ReqCommonMsgWithKey(Json::object({{"type", 2903}}), &listener, [&](const Json& reply) {
            for (const Json& one : reply["customList"]) offered.push_back(one.str());
        });
        Advance(0.3);
    };
    ask();
    const std::vector<std::string> before = offered;
    ASSERT_EQ(before.size(), 3u);
    const Json request = Json::object({{"type", 2904}, {"inviteId", std::atoi(before[1].c_str())}});
    // Both requests name the same guest. After the first one that guest is no longer on offer, so
    // the second is refused and the price is paid once.
    for (int i = 0; i < 2; ++i) Session().ReqCommonMsgWithKey(request, &listener, Good(), Bad());
    EXPECT_EQ(Heard(), "+-1");
    ask();
    // The new candidate must not double one of the others, so a set of the three still has three
    // entries.
    EXPECT_EQ(std::set<std::string>(offered.begin(), offered.end()).size(), 3u);
    EXPECT_EQ(offered[0], before[0]);
    EXPECT_NE(offered[1], before[1]);
    EXPECT_TRUE(CustomLoader::Find(std::atoi(offered[1].c_str())));
    EXPECT_EQ(Bag().GetItemAmount(Const::CrystalId), crystal - Table<CustomLoader>().InviteRefreshCost);
}

TEST_F(HotelDataTest, AnAdvertisementStaysUnlocked) {
    Login();
    // Sent together: choosing fails while the advertisement is locked, then it is unlocked, then
    // the same choice succeeds.
    Trade().SubimtSelectPublicityData(PublicityTypeEnum::Type_2, &listener, Good(), Bad());
    Trade().UnlockPublicity(PublicityTypeEnum::Type_2, &listener, Good(), Bad());
    Trade().SubimtSelectPublicityData(PublicityTypeEnum::Type_2, &listener, Good(), Bad());
    EXPECT_EQ(Heard(), "-1++");
    // Cuts the connection and leaves three seconds to recover; the selection has to be the same
    // afterwards.
    server->Drop();
    Advance(3);
    EXPECT_EQ(Trade().selectPublicityType, PublicityTypeEnum::Type_2);
    RelaunchAtServer();
    Login();
    EXPECT_TRUE(Trade().unlockPublicityList.contains(PublicityTypeEnum::Type_2));
}

// Reads a small table from text, so it needs no login at first. In trait 1 the data "1#15" fills
// the inner pattern "@0-@1" with the property's name and 15%, and the result takes the place of
// "@0" in the outer text. A setting of type 0 yields no effect, and an entry with neither text nor
// settings is not kept.
TEST_F(HotelDataTest, TheKitchensTraitsSayWhatTheyDo) {
    KitchenLoader table;
    table.LoadGameObjectData(Json::parse(R"({"potCharacter":{"configData":{
        "1":{"refId":"1","characterType":2,"describe":"厨师：@0","settingData":[{"type":1,"data":"1#15","describe":"@0-@1"}]},
        "2":{"refId":"2","characterType":1,"describe":"不挑食","settingData":[{"type":0,"data":"1#15","describe":"@0"}]},
        "3":{"refId":"3","characterType":0,"describe":"","settingData":[]}}}})"));
    EXPECT_EQ(table.GetTrait(KitchenPost::Pot, "1")->describe, "厨师：力量-15%");
    EXPECT_TRUE(table.GetTrait(KitchenPost::Pot, "2")->effects.empty());
    EXPECT_FALSE(table.GetTrait(KitchenPost::Pot, "3"));
    EXPECT_FALSE(table.GetTrait(KitchenPost::Quality, "1"));
    Login();
    const auto& kitchen = Table<KitchenLoader>();
    const int cat = Data<PlayerCatsData>().GetUnlockedCatList().at(0);
    EXPECT_FALSE(kitchen.CheckCanMove(CatMainPropertyType::Type_1, cat, 6)) << "there are five levels";
}
