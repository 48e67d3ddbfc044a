/*
 * Follows requests from the call to their outcome, through logins, drops, restarts of the game and
 * changes of scene. A request gets a key, waits under it and is answered through one of its two
 * callbacks, normally some frames later, which is why Advance stands between asking and checking.
 * Requests that cannot be sent at all fail within the call.
 */
#include "engine/Device.h"
#include "engine/Scenes.h"
#include "support/PurseGame.h"

namespace {
// A module whose reading throws, to show that the modules after it are still served.
class Broken : public PlayerData {
public:
    void InitData() override {}
    void ToRead(const Json&) override { throw std::runtime_error("torn"); }
};
}  // namespace

using SessionTest = PurseGame;

TEST_F(SessionTest, ALoginBringsTheSnapshotAndRequestsAreAnswered) {
    std::string heard;
    ExpectError("request 1 refused");
    Pay(5, heard);  // before the snapshot
    EXPECT_EQ(heard, "-");
    heard.clear();
    Login();
    EXPECT_EQ(snapshots, 1);
    Pay(-100, heard);
    // Only 400 is left after the first payment, so the server refuses this one and heard ends in a
    // minus.
    Pay(-1000, heard);  // more than there is
    Advance(0.3);
    EXPECT_EQ(heard, "+400-");
    EXPECT_EQ(Session().Keys().Count(), 0u);
}

TEST_F(SessionTest, ModulesFollowTheServerAndAFailingOneStopsNoOther) {
    ExpectError("ToRead of module 1: torn");
    PlayerDataManager::Install<Broken>(PlayerDataKind::Game);  // before the others
    GameManager::GetInstance().DoAwake();
    Login();
    EXPECT_EQ(Gold().gold, 500);
    EXPECT_EQ(Gold().firstRuns, 1);
    int seen = 0;
    Session().ReqCommonMsgWithKey(Json::object({{"type", 1}, {"currencyType", 1}, {"number", -30}}), &listener, [&](const Json&) { seen = Gold().gold; });
    Advance(0.3);
    EXPECT_EQ(seen, 470) << "the module has the reply before the screen that asked";
    // The server keeps its state while the client starts anew, so the 470 comes from the snapshot
    // and not from the client's memory.
    RelaunchAtServer();
    Login();
    EXPECT_EQ(Gold().gold, 470);
    EXPECT_EQ(Gold().firstRuns, 0) << "this player has been here";
}

TEST_F(SessionTest, WhatIsEarnedOutlivesAClosedGame) {
    std::string heard;
    const auto earn = [&](int gold) {
        // Requests made while this hold lives are kept beyond the end of the game. It covers the
        // payment and both batched ones, so earn(20) gives 500 + 20 + 1 + 2 = 523.
        const Lock::Hold kept = Session().Keep();
        Pay(gold, heard);
        for (const int more : {1, 2}) Session().ReqMergetMessage(Json::object({{"type", 1}, {"currencyType", 1}, {"number", more}}), &listener);
    };
    Login();
    earn(20);
    Advance(0.3);
    ASSERT_EQ(Gold().gold, 523);
    Device::online = false;
    Advance(1.5);
    ASSERT_TRUE(Session().IsLost());
    earn(100);
    Pay(-50, heard);                              // what wasn't earned is never heard of
    Advance(0.1);
    Device::online = true;
    // What was earned offline arrives after the first start: 523 + 100 + 1 + 2 = 626. The second
    // start must show the same sum, or the kept requests would have been carried out twice.
    for (const char* start : {"first", "second"}) {
        RelaunchAtServer();
        Login();
        EXPECT_EQ(Gold().gold, 626) << "at the " << start << " start";
    }
    Pay(-1, heard);
    Advance(0.3);
    EXPECT_EQ(Gold().gold, 625) << "its key is a new one";
}

TEST_F(SessionTest, TextsByKeyAreAskedForOnce) {
    Login();
    auto& texts = Data<KeyValuePlayerData>();
    std::string heard;
    const auto hear = [&](const std::string& value) { heard += "[" + value + "]"; };
    texts.GetValue("Kv_TripTimes_1", &listener, hear);
    texts.ReqSetValue("a", "猫", &listener);
    Advance(0.3);
    // From here the count must stand still. Both values now come from memory within the call,
    // before any frame has run, and the empty answer for the first key is remembered like any
    // other.
    const int asked = server->CarriedOut();
    texts.GetValue("Kv_TripTimes_1", &listener, hear);
    texts.GetValue("a", &listener, hear);
    EXPECT_EQ(heard, "[][][猫]");
    Advance(0.3);
    EXPECT_EQ(server->CarriedOut(), asked);
    // A key without a value gives an empty text, so the result keeps one entry for each key, in
    // order.
    texts.ReqGetValueList({"a", "b"}, &listener, [&](const std::vector<std::string>& values) { heard = values[0] + "," + values[1]; });
    Advance(0.3);
    EXPECT_EQ(heard, "猫,");
}

TEST_F(SessionTest, ARequestThatDoesNotFitLeavesNoTrace) {
    Login();
    ExpectError("request 1 refused");
    ExpectError("request 505 refused");
    int failures = 0;
    const auto count = [&](const Json&) { ++failures; };
    EXPECT_FALSE(Session().ReqCommonMsgWithKey(Json::object({{"type", 1}, {"nonsense", 1}}), &listener, nullptr, count));
    // Type 2602 is written as message 26020, so 505 would need 5050, which doesn't exist. The
    // refusal comes before a key is left waiting.
    EXPECT_FALSE(Session().ReqCommonMsgWithKey(Json::object({{"type", 505}}), &listener, nullptr, count));
    EXPECT_EQ(failures, 2);
    EXPECT_EQ(Session().Keys().Count(), 0u);
}

TEST_F(SessionTest, ADropBetweenTwoScenesIsMendedToo) {
    Login();
    Scenes::Load(4);
    Advance(0.1);
    ASSERT_TRUE(Shown("Loading"));
    server->Drop();
    Advance(4);
    EXPECT_TRUE(Shown("UIStart"));
    EXPECT_TRUE(Session().IsConnected());
    EXPECT_EQ(snapshots, 2);
}

TEST_F(SessionTest, ANewLoginInTheFrameInWhichTheHotelTakesOverIsNotLost) {
    // The loading is driven by hand to bring it to 100 percent without activation. Relogin then
    // falls exactly between the two, and the scene it asks for must not be lost to the hotel's
    // activation.
    Scenes::Loading hotel(static_cast<int>(Scene::Indoor));
    while (hotel.Percent() < 100) hotel.Step();
    GameManager::GetInstance().Relogin();
    hotel.Activate();
    Advance(0.1);
    EXPECT_TRUE(Shown("Loading"));
}

TEST_F(SessionTest, AFollowUpWaitsForTheOutcomeItHangsOn) {
    Login();
    std::string heard;
    const auto ask = [&](int number, char name) {
        return Session().ReqMergetMessage(Json::object({{"type", 1}, {"currencyType", 1}, {"number", number}}), &listener, [&heard, name](const Json&) { heard += name; },
                                          [&heard, name](const Json&) { heard += std::string("!") + name; });
    };
    MergetMessageData *price = ask(-5000, 'p'), *goods = ask(7, 'g'), *comfort = ask(1, 'c');
    // The links have to be made before the frames that send the batch. The price fails for lack of
    // gold, so the goods fail untried and the comfort goes ahead: !p, !g, c. A null follower is
    // passed over.
    GameKbeManager::BindMessageData(price, goods, PreMessageTypeEnum::SuccessCall);
    GameKbeManager::BindMessageData(price, comfort, PreMessageTypeEnum::FailCall);
    GameKbeManager::BindMessageData(price, nullptr, PreMessageTypeEnum::FinishCall);
    Advance(0.3);
    EXPECT_EQ(heard, "!p!gc");
}
