// The cats' houses and the server: what is saved comes back, what is refused changes nothing, and nothing is paid twice.
#include "game/cathouse/CatHousePlayerData.h"

#include "core/DateUtils.h"
#include "core/Steps.h"
#include "engine/App.h"
#include "engine/Device.h"
#include "engine/Figure.h"
#include "engine/ObjectTree.h"
#include "game/cats/PlayerCatsData.h"
#include "game/deeds/TaskManager.h"
#include "game/deeds/TaskPlayerData.h"
#include "game/items/CurrencyPlayerData.h"
#include "game/items/ItemPlayerData.h"
#include "game/store/StorePlayerData.h"
#include "net/KeyValuePlayerData.h"
#include "net/PlayerPrefabsUtil.h"
#include "support/ServerGame.h"

using enum CHactionType;
using enum CatHousePlayerData::InviteMode;

// Requests are answered by a server that keeps its own account of the player. The tests change one
// side, start the game anew or interrupt it, and then compare what both hold.
class CatHouseRequestsTest : public ServerGame {
protected:
    void SetUp() override {
        ServerGame::SetUp();
        Login();
    }
    // What is found after this has come from the server and no longer from memory, so a test that
    // wants to know whether something was saved calls it before looking.
    void Again() {                                 // the game is started anew
        RelaunchAtServer();
        Login();
    }
    static CatHousePlayerData& Player() { return Data<CatHousePlayerData>(); }
    // A slot may be empty, as at(2) is before it is built, so ask only for houses that exist. The
    // house is looked up on each call and not kept, which lets tests use it before and after
    // Again().
    static CatHouseData& House(std::size_t slot = 0) { return *Player().catHouses.at(slot); }
    static int Bag(const std::string& itemID) { return Data<ItemPlayerData>().GetItemAmount(itemID); }
    // The minutes pass in one single frame, and then the houses are brought up to date. With 0 no
    // time is skipped and only the update is done. The wait at the end gives the server time to
    // answer.
    void Tick(int minutes = 0) {
        App::Frame(60.0 * minutes);
        Player().Req_UpdateCatHouseInfo();
        Advance(0.3);
    }
    Json Ask(Json request) {                       // as the module sends them
        Json answer;
        // The same callback hears success and refusal, so a refused request gives its state back
        // as well. Without an answer in time the result is an empty Json.
        const auto hear = [&](const Json& reply) { answer = reply; };
        Session().ReqCommonMsgWithKey(request, &listener, hear, hear);
        Advance(0.2);
        return answer;
    }
    // Gives back the state that the server answered: 1 is done, a negative one is refused, and 0
    // means that no answer came within half a second.
    int Invite(CatHousePlayerData::InviteMode mode, int slot, int cat) {
        int state = 0;
        const auto hear = [&](const Json& reply) { state = reply["state"].i32(); };
        Player().Req_InviteCat(mode, slot, cat, &listener, hear, hear);
        Advance(0.5);
        LineTip();
        return state;
    }
    void Refuse(int type) {
        // The number is captured by value because the server keeps this function after Refuse()
        // has returned. It goes on refusing that type, and a later call puts another type in its
        // place.
        server->refuses = [type](const Json& request) { return request["type"].i32() == type; };
    }
};

TEST_F(CatHouseRequestsTest, WhoIsPlayedWithInTheHallTellsItAtHome) {
    const int plays = House().playAmount, brushes = House().brushAmount;
    Data<PlayerCatsData>().ReqCatTouch(House().catId, &listener);
    Data<PlayerCatsData>().ReqCatHair(House().catId, &listener);
    Advance(0.5);
    Again();
    EXPECT_EQ(House().playAmount, plays + 1);
    EXPECT_EQ(House().brushAmount, brushes + 1);
}

TEST_F(CatHouseRequestsTest, APlayInTheHallCountsAtHomeOrHasNotHappened) {
    const int cat = House().catId, plays = House().playAmount;
    // Exactly one more than before, so a play that is counted twice fails as well.
    const auto counts = [&] { return House().playAmount == plays + 1; };
    Refuse(410);
    Data<PlayerCatsData>().ReqCatTouch(cat, &listener);
    Advance(0.5);
    EXPECT_FALSE(counts() || Data<PlayerCatsData>().CheckCatTouch(cat));
    const auto play = [&] {
        Data<PlayerCatsData>().ReqCatTouch(cat, &listener);
        Advance(0.5);
    };
    // Wherever the game is cut off, the hall and the house have to agree: either both know of the
    // play or neither does.
    AtEachKill(play, [&] { EXPECT_EQ(counts(), Data<PlayerCatsData>().CheckCatTouch(cat)); });
}

TEST_F(CatHouseRequestsTest, ABoughtMealIsCountedAtEachKill) {
    // Puts the daily task for the cats' food on the server as the player's only one, with nothing
    // done yet. The game learns of it at the login that follows.
    for (const auto& [id, task] : Table<TasksLoader>().Tasks(TaskPeriod::Day))
        if (task.index == 1 && task.taskType == static_cast<int>(DailyTaskType::HouseFood))
            server->Account("10001")->at("pages").at("2").at("dailyTaskData").set("taskList", Json::array({Json::object({{"taskId", id}, {"status", 0}, {"position", 1}, {"taskProcess", 0}})}));
    Again();
    const auto& meals = Table<CatHouseLoader>().GetFeedList(饭碗);
    // A meal that costs nothing would not do, as the test is about buying. The chosen one is
    // copied below, so it doesn't hang on the table while the game is started again and again.
    const auto found = std::ranges::find_if(meals, [](const auto* food) { return food->cost > 0; });
    ASSERT_NE(found, meals.end());
    const CatHouseLoader::FoodInfo meal = **found;
    Data<ItemPlayerData>().AddItem(CurrencyKindConfig::GetItemId(meal.costType), meal.cost, ItemUsage::Debug, &listener);
    Advance(0.5);
    const auto counted = [] { return Data<TaskPlayerData>().Find(TaskPeriod::Day, 1)->taskProcess; };
    AtEachKill([&] {
        Player().Req_BuyFood(饭碗, meal, &listener, [] {});
        // Without an interruption the purchase has to be counted by the end of this second.
        Advance(1);
        EXPECT_EQ(counted(), 1);
    }, [&] { EXPECT_EQ(counted(), House().GetStateValue(饭碗).foodId == meal.foodId); });
}

TEST_F(CatHouseRequestsTest, TheServerKeepsTheRules) {
    const auto request = [](int type, const char* fields) {
        Json message = Json::parse(fields);
        return message.set("type", type);
    };
    // The cases run from top to bottom on one account, and an accepted one changes what the later
    // ones meet. House 2 is begun, so house 3 has to wait; once 5107 has finished house 2, house 3
    // fails only for its price. A new case belongs where the account is in the state it needs.
    const struct {
        int type;
        const char* fields;
        int state;
    } cases[] = {
        {5101, R"({"catHouseId": "2"})", -2},                      // not built
        {5103, R"({"mode": 1, "catHouseId": "0", "catId": "3"})", -2},   // somebody lives there
        {5103, R"({"mode": 1, "catHouseId": "1", "catId": "1"})", -2},   // it has a house
        {5103, R"({"mode": 1, "catHouseId": "1", "catId": "12"})", -2},  // nobody's yet
        {5103, R"({"mode": 3, "catHouseId": "1", "catId": "12"})", -2},  // can't be tried out now
        {5103, R"({"mode": 2, "catHouseId": "1", "catId": "1"})", -2},   // lives elsewhere
        {5104, R"({"catHouseId": "0", "editType": 4, "wallGround": "9#0"})", -1},                    // not the player's paper
        {5104, R"({"catHouseId": "0", "editType": 4, "wallGround": "0#0"})", 1},
        {5104, R"({"catHouseId": "0", "editType": 1, "placeDatas": ["0#35#1_-3#0"]})", -1},          // no such decoration in the bag
        {5104, R"({"catHouseId": "0", "editType": 1, "placeDatas": ["0#37#1_-3#0"]})", -1},          // the only one stands in the garden
        {5104, R"({"catHouseId": "0", "editType": 1, "placeDatas": ["0#8#1_-3#0"]})", 1},
        {5105, R"({"catHouseId": "1", "stateDatas": []})", -3},
        {5106, R"({"catId": "3", "mood": 90})", -1},
        {5102, R"({"catHouseId": "3"})", -1},                      // one after the other
        {5102, R"({"catHouseId": "1"})", -3},
        {5102, R"({"catHouseId": "2"})", 1},
        {5102, R"({"catHouseId": "3"})", -1},                      // the last one isn't ready
        {5103, R"({"mode": 1, "catHouseId": "2", "catId": "3"})", -2},
        {5107, R"({"catHouseId": "2"})", 1},
        {5107, R"({"catHouseId": "3"})", -2},
        {5102, R"({"catHouseId": "3"})", -2},                      // too dear
        {5112, R"({"catId": "1", "place": 1, "schedule": "1"})", -2},    // it doesn't trust the player so far
        {5113, R"({"catId": "1"})", -2},
        {5114, R"({"catId": "1"})", -2},
        {5121, R"({"catId": "1", "toLv": 0})", -1},
        {5120, R"({"catId": "3"})", -2},
        {5120, R"({"catId": "1"})", 1},                            // has all that level 2 asks for
        {5121, R"({"catId": "1", "toLv": 2})", -1},
        {5131, R"({"defaultNickName": ""})", -1},
        {5133, R"({"secretId": 11})", 1},
        {5133, R"({"secretId": 11})", -3},
        {5133, R"({"secretId": 99999})", -2},
        {5134, R"({"catId": "1", "info": "2#0"})", -1},
        {5135, R"({"photoId": 99999, "photoInfo": ""})", -2},
        {5135, R"({"photoId": 1, "photoInfo": "<b>"})", -1},
        {5136, R"({"tripItems": [1, 1]})", -1},                    // twice
        {5136, R"({"tripItems": [1]})", 1},
        {5136, R"({"tripItems": [1]})", -1},
        {5140, R"({"id": 1, "catHouseId": 0})", -1},               // brings nothing
        {5140, R"({"id": 121, "catHouseId": 1})", -1},             // nobody there to tell it
        {5140, R"({"id": 121, "catHouseId": 0})", 1},
        {5140, R"({"id": 122, "catHouseId": 0})", -2},             // one gift a day
        {5140, R"({"id": 146, "catHouseId": 0})", -3},             // the shell it asks for is gone
        {5151, R"({"id": "437_3_20"})", -3},
        {5151, R"({"id": "437_1_3"})", -1},                        // closeness needs no house
        {5108, R"({"catId": "1", "day": 0, "diary": "1_1#<b>"})", -1}};
    // Done before the first request is sent, so that the gift asking for this item finds none. The
    // # at the end of the pattern keeps ids that only begin alike, such as 14_40.
    server->For("10001", [](Json& account) {
        std::erase_if(account.at("pages").at("1").at("itemPlayerData").items(), [](const Json& item) { return item.str().starts_with("14_4#"); });
    });
    for (const auto& [type, fields, state] : cases) EXPECT_EQ(Ask(request(type, fields))["state"].i32(), state) << type << fields;

    // Each accepted request takes one off, and the loop stops at the first refusal. It ends at 0
    // only if exactly three were accepted; a fourth would make it -1.
    int litter = 3;
    for (; Ask(Json::object({{"type", 5132}}))["state"].i32() == 1; --litter) {}
    EXPECT_EQ(litter, 0);
}

TEST_F(CatHouseRequestsTest, ACatsNeedsAndMoodComeBack) {
    ASSERT_EQ(House().catId, 1);
    Player().Interact_FeedCat(饭碗, true, 1);
    House().SetMood(73.5);                          // a present, a trip: no state says so
    House().brushAmount = 4;
    // The update saves what was set above. The values to compare with are read after it, since it
    // may change them itself.
    Tick();
    const double water = House().GetStateValue(水碗).value_Cat;
    const int bowl = House().GetStateValue(饭碗).value_Inv;
    const std::size_t notes = House().diary[0].eventList.size();
    const std::string yesterday = House().GetDiaryRecord(1);
    Again();
    EXPECT_DOUBLE_EQ(House().mood, 73.5);
    EXPECT_EQ(House().brushAmount, 4);
    EXPECT_EQ(House().GetStateValue(饭碗).value_Inv, bowl);
    EXPECT_EQ(House().GetStateValue(饭碗).foodId, 1);
    // Compared with some room, as water may have been drunk since; the mood, which was set by
    // hand, has to be exact.
    EXPECT_NEAR(House().GetStateValue(水碗).value_Cat, water, 0.1);
    EXPECT_GE(House().diary[0].eventList.size() + 1, notes) << "all but the invitation, which is written anew";
    EXPECT_EQ(House().GetDiaryRecord(1), yesterday) << "what has happened doesn't change";
    EXPECT_FALSE(Player().catHouses.at(2)) << "not built";
}

// What all cats say, some say in their own way.
TEST_F(CatHouseRequestsTest, ACatKeepsItsVoice) {
    // The name is made of the same character that one cat replaces in its speech. Cat 62 says 朕
    // for the lone 我, but the name and 我们 have to stay as they are.
    Player().defaultNickName = "我我";
    const std::string name = "<color=#e94078>我我</color>", common = "好，@name，我们分你一半，我先吃。";
    // Only the house's catId is changed here, which is enough to let another cat speak the same
    // sentence.
    const auto says = [&](int cat) {
        House().catId = cat;
        return Player().SayWithNickName(common);
    };
    EXPECT_EQ(says(1), "好，" + name + "，我们分你一半，我先吃。");
    EXPECT_EQ(says(62), "好，" + name + "，我们分你一半，朕先吃。");
    EXPECT_EQ(says(19), "好，" + name + "，我们分您一半，我先吃。");
    EXPECT_EQ(says(6), "好……" + name + "……我们分你一半……我先吃。");
    EXPECT_EQ(says(47), "噗噜。翻译：好，" + name + "，我们分你一半，我先吃。");
    Player().defaultNickName = "";
    // Without a nickname the placeholder goes together with one of the commas around it, so no two
    // dashes stand side by side.
    EXPECT_EQ(says(52), "好——我们分你一半——我先吃。");
}

TEST_F(CatHouseRequestsTest, WhoMovesInInheritsNothing) {
    Player().defaultNickName = "铲屎官";
    // A name for the cat that lives here now. It goes before the default one, as the next check
    // shows, and has to leave with this cat.
    Player().ReqLocal_SaveSpNickName("老大");
    Player().SetStoryInfo(CHstoryType::礼物, 0, "1790000000#121#101#0");
    Advance(0.2);
    EXPECT_EQ(Player().SayWithNickName("@name！"), "<color=#e94078>老大</color>！");
    EXPECT_TRUE(House().NowGiftEvent());

    // While the server refuses both moves, the game has to put back what it showed: the old cat
    // stays in house 0 and house 1 stays empty. The new login proves that the server holds the
    // same.
    Refuse(5103);
    EXPECT_EQ(Invite(getout, 0, 1), -1);
    EXPECT_EQ(House().catId, 1) << "it still lives there";
    EXPECT_EQ(Invite(invite, 1, 3), -1);
    EXPECT_EQ(House(1).catId, 0) << "and here nobody";
    server->refuses = nullptr;
    Again();
    EXPECT_EQ(House().myNickName, "老大");
    EXPECT_TRUE(House().NowGiftEvent());

    EXPECT_EQ(Invite(getout, 0, 1), 1);
    // Sending away a cat that has left is answered with 1 again, so a repeated request does no
    // harm.
    EXPECT_EQ(Invite(getout, 0, 1), 1) << "gone already";
    EXPECT_EQ(Invite(invite, 0, 3), 1);
    // The first pass looks at what the game holds right after the move, the second at what the
    // server gives back after a new login. Both have to show a newcomer without the old cat's name
    // or gift.
    for (int login = 0; login < 2; ++login) {
        EXPECT_EQ(House().catId, 3);
        EXPECT_EQ(House().kizunaLv, 1);
        EXPECT_EQ(House().mood, CatHouseData::MoodAfterLvUp);
        EXPECT_TRUE(House().myNickName.empty() && House().giftInfo.empty()) << login;
        if (login == 0) Again();
    }
}

TEST_F(CatHouseRequestsTest, ACatWhoseMoveWasInterruptedIsWell) {
    // The move itself is accepted, but the cat's needs, which go in a request of their own, don't
    // reach the server. At the next login the house has a cat without saved needs, and it has to
    // start at 50 and not at 0.
    Refuse(5105);
    EXPECT_EQ(Invite(invite, 1, 3), 1);
    Again();
    EXPECT_EQ(House(1).catId, 3);
    EXPECT_FALSE(House(1).IsSick());
    EXPECT_EQ(House(1).GetStateValue(饭碗).value_Cat, 50);
}

TEST_F(CatHouseRequestsTest, ACatIsGreetedThoughTheGameIsClosedWhileItMovesIn) {
    AtEachKill([this] { EXPECT_EQ(Invite(invite, 1, 3), 1); }, [this] {
        Advance(0.3);
        // The game was cut off before the move, so there is nothing to greet. Once the cat is
        // there, its bond and its first visit have to be there too.
        if (House(1).catId != 3) return;
        EXPECT_EQ(House(1).kizunaLv, 1);
        EXPECT_TRUE(CatHouses::AwaitsFirstVisit(1));
    });
    EXPECT_EQ(House(1).catId, 3);
}

TEST_F(CatHouseRequestsTest, TheManagerCatsStockIsTakenOnce) {
    auto& texts = Data<KeyValuePlayerData>();
    // The stock begins at 20. Three go into the bowl, which leaves the 17 expected below.
    texts.ReqSetValue(Const::Kv_CatMgrData, "0#20@0#20", &listener);
    Advance(0.2);
    // Changes the account behind the game's back. The time is taken from now, so that an hour has
    // passed when the next login reads it.
    server->For("10001", [](Json& account) {        // an hour ago the bowl was empty; meanwhile the player has bought a card
        Json& pages = account.at("pages");
        pages.at("2").at("storePlayerData").set("subscribeData", Json::array({"1#9#0"}));
        const std::string anHourAgo = "999#" + std::to_string(DateUtils::GetNowTime() - DateUtils::Hour);
        pages.at("catHouses").at("0").set("stateDatas", Json::array({"0#60#5#0", "1#60#0#0", "2#60#3", anHourAgo, "900#0#0#0#0#0#0#0"}));
    });
    // The first login fills the bowl from the stock. The next two must find it filled and take
    // nothing more: 3 and 17 each time.
    for (int login = 0; login < 3; ++login) {
        Again();
        EXPECT_EQ(House().GetStateValue(饭碗).value_Inv, 3) << login;
        EXPECT_EQ(Player().catMgr_foodInv, 17) << login;
    }
    EXPECT_EQ(Player().CatMgr_InvMax(), 15);
    // The stock of 17 lies above the limit of 15, so setting it full lowers it here.
    Player().CatMgrSetFull();
    EXPECT_EQ(Player().catMgr_foodInv, 15);
}

TEST_F(CatHouseRequestsTest, WhoStarvesCallsAlsoWhereTheGameStaysOpenForDays) {
    ASSERT_TRUE(Steps::Run("open HotelMenu"));
    const auto calls = [this] { return Need("HotelMenu/BG/Street/CatDormBtn/Figure").Need<SkeletonGraphic>().Plays("Tip"); };
    // Has to be false first, or the call below would prove nothing.
    ASSERT_FALSE(calls());
    // The clock jumps far ahead while the menu stays open, with no login in between. The return of
    // the focus is what lets the game notice how much time has gone by.
    Time::UseManualClock(Time::DeviceMilliseconds() + 3000 * DateUtils::Day);
    ObjectTree::RunFocus(true);                    // the phone was put aside
    Advance(3);
    EXPECT_TRUE(calls());
}

TEST_F(CatHouseRequestsTest, AnswersAreNeverForgotten) {
    // Dividing and multiplying again rounds down to a multiple of 40: a highest id of 95 would
    // give 80.
    const int last = Table<CatHouseLoader>().thinkIdMax / 40 * 40;  // the first of the last text
    // Three answers to the same thought are among them, and each pair of thought and answer counts
    // for itself: five entries, not three.
    const std::pair<int, int> answers[] = {{3, 0}, {3, 1}, {3, 2}, {last, 1}, {CatHouseLoader::CatInviteNoteId(1), 1}};
    for (const auto& [think, answer] : answers) Player().UnlockAnswer(think, answer, true);
    Advance(0.3);
    Again();
    for (const auto& [think, answer] : answers) EXPECT_TRUE(Player().CheckUnlockedAnswer(think, answer)) << think << " " << answer;
    EXPECT_EQ(Player().catNoteAnsweredDic.size(), std::size(answers));

    Player().catNoteAnsweredDic.clear();           // as on a device that could not read them
    Player().UnlockAnswer(4, 0, true);
    Advance(0.3);
    Again();
    // The five from before and the new one. What the device sends has to be added to what the
    // server knows; if it took its place, only one would be left.
    EXPECT_EQ(Player().catNoteAnsweredDic.size(), std::size(answers) + 1);
}

TEST_F(CatHouseRequestsTest, ANeglectedCatLosesTrustAndGoes) {
    int leaves = 0;
    // The listener checks which cat goes and why, and counts, so a second call would be noticed
    // too.
    Player().CatLeaves.Add(&listener, [&](CatHouseData& house, bool trialOver) {
        EXPECT_TRUE(&house == &House() && !trialOver);
        ++leaves;
    });
    // This request raises the bond on the server only, going round the game's own data. The next
    // line brings the game to the same level.
    ASSERT_EQ(Ask(Json::object({{"type", 5120}, {"catId", "1"}}))["kizunaLv"].i32(), 2);
    House().kizunaLv = 2;
    // A mood below zero costs one level of the bond. From level 2 the cat falls to 1 and gets a
    // fresh mood; at level 1 there is nothing left to lose, and CatLeaves is sent instead.
    House().mood = -1;
    Tick();
    EXPECT_EQ(House().kizunaLv, 1);
    EXPECT_EQ(House().mood, CatHouseData::MoodAfterLvDown);
    EXPECT_EQ(leaves, 0);
    House().mood = -1;
    Tick();
    EXPECT_EQ(leaves, 1);
    EXPECT_EQ(House().catId, 1) << "whoever shows the house sees it off";
}

TEST_F(CatHouseRequestsTest, ANeglectedCatLosesOneBondAtEachKill) {
    server->Account("10001")->at("pages").at("catHouses").at("0").set("kizunaLv", 3);
    Again();
    ASSERT_EQ(House().kizunaLv, 3);
    // All needs are far below zero and nothing is in stock, so the cat can't recover by itself
    // between the updates.
    for (auto& stock : House().stateValues) stock.value_Cat = -100, stock.value_Inv = 0;
    House().mood = -1;
    Player().SaveLove(1);
    Advance(0.5);
    // The bond and the mood have to change together. If the lower bond were kept without the new
    // mood, the further updates would take another level and end at 1 instead of 2.
    AtEachKill([this] { Tick(); }, [this] {
        Tick();                                    // the player looks in again
        Tick();
        EXPECT_EQ(House().kizunaLv, 2);
        EXPECT_GT(House().mood, 0);
    });
}

TEST_F(CatHouseRequestsTest, ABondIsLoweredOnceHoweverLongTheAnswerTakes) {
    server->Account("10001")->at("pages").at("catHouses").at("0").set("kizunaLv", 3);
    Again();
    for (auto& stock : House().stateValues) stock.value_Cat = -100, stock.value_Inv = 0;
    House().mood = -1;
    // Three updates are made while no answer can come, each with the mood still below zero. Once
    // the line is back, only one of them may count: the bond goes from 3 to 2.
    Device::online = false;
    for (int look = 0; look < 3; ++look) Tick();
    Device::online = true;
    Advance(20);
    EXPECT_EQ(House().kizunaLv, 2);
    EXPECT_FALSE(Shown("NewsBox"));
}

class CatTripTest : public CatHouseRequestsTest {
protected:
    // Set in the constructor, which runs before SetUp(), so the login there already uses this
    // account.
    CatTripTest() { account = "month"; }
    // Gives back the server's answer: 1 when the cat has set out, a negative state when it may
    // not, and 0 when nothing was heard.
    int Go(TripPlace place) {
        int state = 0;
        const auto hear = [&](const Json& reply) { state = reply["state"].i32(); };
        Player().Req_GoTrip(place, 1, &listener, hear, hear);
        Advance(0.3);
        return state;
    }
};

TEST_F(CatTripTest, AnHourOnTheBeachAndTheNextOne) {
    int finds = 0, gains = 0, hours = 0;
    Player().TripReward.Add(&listener, [&](const RewardItem&) { ++finds; });
    Player().MoodGained.Add(&listener, [&](int, bool) { ++gains; });
    Player().TripPaid.Add(&listener, [&] { ++hours; });
    ASSERT_EQ(Go(TripPlace::forest), 1);
    // Both ends are included, so 61 minutes pass: one hour is finished and paid, and the first
    // minute of the next one has begun. The update count grows by the same 61.
    for (int minute = 0; minute <= 60; ++minute) Tick(1);
    EXPECT_EQ(gains, CatHouseLoader::TripAddMoodAmount);
    EXPECT_GT(finds, 5);
    EXPECT_EQ(hours, 1);
    EXPECT_TRUE(Player().OnTrip());
    EXPECT_EQ(House().tripUpdateAmount, 210 + 61);
    EXPECT_EQ((*server->Account("10001"))["pages"]["catHouses"]["0"]["trip"]["place"].i32(), 2) << "on in the same place";
}

TEST_F(CatTripTest, WhatWasFoundIsPaidOnceAlsoAfterTheGameHasEnded) {
    EXPECT_EQ(Go(TripPlace::none), -2);
    ASSERT_EQ(Go(TripPlace::beach), 1);
    // The cat is already out, so a second start is refused and leaves the first trip running.
    EXPECT_EQ(Go(TripPlace::beach), -4);
    Tick(1);
    const Json finds = (*server->Account("10001"))["pages"]["catHouses"]["0"]["trip"]["finds"];
    // One minute brings one find, which the server has noted but not yet paid. It is read from the
    // account because the game is about to be started anew.
    ASSERT_EQ(finds.size(), 1u);
    const RewardItem find(finds[0].str());
    Again();
    EXPECT_FALSE(Player().OnTrip());
    EXPECT_GT(House().lastTripTime, 0) << "it walked home alone";
    const int before = Bag(find.rewardItemID);
    // The first request pays the find and clears the time of the last trip. The second has nothing
    // left to pay, so the bag must not grow again.
    for (int i = 0; i < 2; ++i) {
        Player().Req_TripFinish(&listener);
        Advance(0.5);
        EXPECT_EQ(House().lastTripTime, 0);
        EXPECT_EQ(Bag(find.rewardItemID), before + find.rewardItemNum);
    }
}

TEST_F(CatTripTest, ATripThatTheServerDoesntKnowIsOver) {
    int ended = 0;
    Player().TripChanged.Add(&listener, [&](TripPlace place) { ended += place == TripPlace::none; });
    ASSERT_EQ(Go(TripPlace::beach), 1);
    // Ends the trip on the server while the game still believes in it. At the next update the game
    // has to follow, and it tells its listeners once.
    Ask(Json::object({{"type", 5114}, {"catId", "1"}}));
    Tick(1);
    EXPECT_EQ(ended, 1);
    EXPECT_FALSE(Player().OnTrip());
    // During a trip other rules hold for the updates. That this mood is saved and comes back shows
    // that the game has really left the trip behind.
    House().mood = 90;
    Tick();                                        // an ordinary one again
    Again();
    EXPECT_EQ(House().mood, 90);
}
