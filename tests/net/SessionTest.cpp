#include "core/QEventSystem.h"
#include "core/SceneManager.h"
#include "engine/Random.h"
#include "engine/Scenes.h"
#include "net/KeyValuePlayerData.h"
#include "support/ServerGame.h"

namespace {
// A module as features write them: reads its part, follows its replies, keeps a cache.
class Purse : public PlayerData {
public:
    int gold = -1, firstRuns = 0;
    void InitData() override {
        QEventSystem::GetInstance().Register(2001, this, [this](int, const Json& reply) {
            if (reply["state"].i32() == 1) gold = reply["number"].i32();
        });
    }
    void ToWrite() override { ++firstRuns; }
    void ToRead(const Json& snapshot) override { gold = snapshot["currencyPlayerData"]["gold"].i32(); }
    void ReconnectionRead(const Json& snapshot) override { ToRead(snapshot); }
};
class Broken : public PlayerData {
public:
    void InitData() override {}
    void ToRead(const Json&) override { throw std::runtime_error("torn"); }
};
}  // namespace

class SessionTest : public ServerGame {
protected:
    int snapshots = 0;

    void SetUp() override {
        PlayerDataManager::Install<Purse>(PlayerDataKind::Currency);
        ServerGame::SetUp();
        QEventSystem::GetInstance().Register(KbeMessageKind::OnLoadingSuccess, &listener, [this](int, const Json&) { ++snapshots; });
    }
    void TearDown() override {
        TestGame::TearDown();
        PlayerDataManager::Uninstall(PlayerDataKind::Currency);
        PlayerDataManager::Uninstall(PlayerDataKind::Game);
    }
    static Purse& Gold() { return Module<Purse>(PlayerDataKind::Currency); }
    // Sends a change of gold and writes down how it ended.
    void Pay(int number, std::string& heard) {
        Session().ReqCommonMsgWithKey(Json::object({{"type", 1}, {"currencyType", 0}, {"number", number}}), &listener,
                                      [&heard](const Json& reply) { heard += "+" + std::to_string(reply["number"].i32()); },
                                      [&heard](const Json&) { heard += "-"; });
    }
};

TEST_F(SessionTest, ALoginBringsTheSnapshotAndRequestsAreAnswered) {
    std::string heard;
    ExpectError("request 1 refused");
    Pay(5, heard);  // before the snapshot
    EXPECT_EQ(heard, "-");
    heard.clear();
    Login();
    EXPECT_EQ(snapshots, 1);
    Pay(-100, heard);
    Pay(-1000, heard);  // more than there is
    Advance(0.3);
    EXPECT_EQ(heard, "+400-");
    EXPECT_EQ(Session().Keys().Count(), 0u);
}

TEST_F(SessionTest, ModulesFollowTheServerAndAFailingOneStopsNoOther) {
    ExpectError("ToRead of module 1: torn");
    PlayerDataManager::Install<Broken>(PlayerDataKind::Game);  // before the others
    RelaunchAtServer();
    Login();
    EXPECT_EQ(Gold().gold, 500);
    EXPECT_EQ(Gold().firstRuns, 1);
    int seen = 0;
    Session().ReqCommonMsgWithKey(Json::object({{"type", 1}, {"number", -30}}), &listener, [&](const Json&) { seen = Gold().gold; });
    Advance(0.3);
    EXPECT_EQ(seen, 470) << "the module has the reply before the screen that asked";
    RelaunchAtServer();
    Login();
    EXPECT_EQ(Gold().gold, 470);
    EXPECT_EQ(Gold().firstRuns, 0) << "this player has been here";
}

TEST_F(SessionTest, TextsByKeyAreAskedForOnce) {
    Login();
    auto& texts = Module<KeyValuePlayerData>(PlayerDataKind::KeyValue);
    std::string heard;
    const auto hear = [&](const std::string& value) { heard += "[" + value + "]"; };
    texts.GetValue("Kv_TripTimes_1", &listener, hear);
    texts.ReqSetValue("a", "猫", &listener);
    Advance(0.3);
    const int asked = server->CarriedOut();
    texts.GetValue("Kv_TripTimes_1", &listener, hear);
    texts.GetValue("a", &listener, hear);
    EXPECT_EQ(heard, "[][][猫]");
    Advance(0.3);
    EXPECT_EQ(server->CarriedOut(), asked);
}

TEST_F(SessionTest, ARequestThatDoesNotFitLeavesNoTrace) {
    Login();
    ExpectError("request 1 refused");
    ExpectError("request 505 refused");
    int failures = 0;
    const auto count = [&](const Json&) { ++failures; };
    EXPECT_FALSE(Session().ReqCommonMsgWithKey(Json::object({{"type", 1}, {"nonsense", 1}}), &listener, nullptr, count));
    EXPECT_FALSE(Session().ReqCommonMsgWithKey(Json::object({{"type", 505}}), &listener, nullptr, count));
    EXPECT_EQ(failures, 2);
    EXPECT_EQ(Session().Keys().Count(), 0u);
}

TEST_F(SessionTest, AfterADropEachPendingRequestIsCarriedOutOnce) {
    Login();
    std::string heard;
    Pay(-1, heard);
    server->Poll();  // carried out, but the reply is lost
    server->Drop();
    Pay(-10, heard);
    MergetMessageData* first = Session().ReqMergetMessage(Json::object({{"type", 1}, {"number", -100}}), &listener, [&](const Json&) { heard += "b"; });
    MergetMessageData* second = Session().ReqMergetMessage(Json::object({{"type", 1}, {"number", -5000}}), &listener, nullptr, [&](const Json&) { heard += "x"; });
    ASSERT_TRUE(first && second);
    Advance(12);
    EXPECT_EQ(snapshots, 2);
    EXPECT_EQ(server->CarriedOut(), 4);
    EXPECT_EQ(heard, "+499+489bx");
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

TEST_F(SessionTest, AFollowUpWaitsForTheOutcomeItHangsOn) {
    Login();
    std::string heard;
    const auto ask = [&](int number, char name) {
        return Session().ReqMergetMessage(Json::object({{"type", 1}, {"number", number}}), &listener, [&heard, name](const Json&) { heard += name; },
                                          [&heard, name](const Json&) { heard += std::string("!") + name; });
    };
    MergetMessageData *price = ask(-5000, 'p'), *goods = ask(7, 'g'), *comfort = ask(1, 'c');
    GameKbeManager::BindMessageData(price, goods, PreMessageTypeEnum::SuccessCall);
    GameKbeManager::BindMessageData(price, comfort, PreMessageTypeEnum::FailCall);
    GameKbeManager::BindMessageData(price, nullptr, PreMessageTypeEnum::FinishCall);
    Advance(0.3);
    EXPECT_EQ(heard, "!p!gc");
}

TEST_F(SessionTest, MissingPagesAreAskedForAgainAndThenGivenUp) {
    server->withheldPages = 2;
    Login();
    EXPECT_EQ(snapshots, 0);
    Advance(10);
    EXPECT_EQ(snapshots, 1);
    GameManager::GetInstance().Relogin();
    Advance(3);
    server->withheldPages = 1000;
    Login();
    Advance(31);
    EXPECT_EQ(snapshots, 1);
    EXPECT_TRUE(Shown("CommonMSGBox"));
}

TEST_F(SessionTest, AnotherAccountAndAServerThatForgotStartAfresh) {
    Login();
    std::string heard;
    Pay(-1, heard);
    Advance(0.3);
    server->Forget();
    server->Drop();
    Advance(5);
    EXPECT_TRUE(Shown("UIStart"));
    EXPECT_FALSE(Session().IsConnected()) << "back at the start screen";
    Login("other");
    heard.clear();
    Pay(-1, heard);
    Advance(0.3);
    EXPECT_EQ(heard, "+499");
}

TEST_F(SessionTest, AKickLeadsBackAndDoesNotReconnect) {
    Login();
    server->Kick(9);
    server->Poll();
    Advance(0.3);
    EXPECT_TRUE(Shown("CommonMSGBox"));
    server->Drop();
    Advance(15);
    EXPECT_EQ(snapshots, 1);
    Tap("CommonMSGBox/ButtonTypeList/ButtonType_1/BtnDone");
    Advance(3);
    Login();
    server->Drop();  // reconnects again: the kick is over
    Advance(2);
    EXPECT_EQ(snapshots, 3);
}

TEST_F(SessionTest, RefusedLoginsAreSaid) {
    Login("");
    EXPECT_TRUE(Shown("CommonMSGBox"));
    world = nullptr;
    Session().OnLogin(Json::object({{"result", 1}, {"userId", "tuan"}, {"channel", 1}}));
    Advance(12);
    EXPECT_TRUE(Shown("CommonMSGBox"));
    EXPECT_FALSE(Session().IsConnected());
}

TEST_F(SessionTest, DamagedSnapshotPagesLoseNothing) {
    int complete = 0, failed = 0;
    Account account({[](const std::string&) {}, [&](const Json&) { ++complete; }, [&](const std::string&) { ++failed; }});
    const auto page = [](const char* header, int number) {
        return MyProtoBufDataUtils::IMessageSerializeToSend(IMessage{"ProtoBufData.ProtocolType_" + std::to_string(10000000 + number), Json::object({{"msgPD", header}, {"data", Json::object()}})});
    };
    ExpectError("snapshot page");
    for (const char* header : {"", "1", "1#0#0", "9#4#0", "0#4#0", "a#b#c", "1#4#0#1", "99999999999#4#0"}) account.onLoadingEvent_Protobuf(page(header, 1));
    const std::string good = page("3#4#0", 3);
    for (int round = 0; round < 3000; ++round) {
        std::string damaged = good.substr(0, static_cast<std::size_t>(Random::Range(0, static_cast<int>(good.size()))));
        for (char& byte : damaged)
            if (Random::Range(0, 4) == 0) byte = static_cast<char>(Random::Range(0, 256));
        if (damaged.find("#0") == std::string::npos) account.onLoadingEvent_Protobuf(damaged);
    }
    if (account.State() == Account::OnloadingEventEnum::Get) {
        for (const int number : {3, 1, 4, 2}) account.onLoadingEvent_Protobuf(page((std::to_string(number) + "#4#0").c_str(), number));
        EXPECT_EQ(complete, 1);
    }
    EXPECT_EQ(failed, 0);
}
