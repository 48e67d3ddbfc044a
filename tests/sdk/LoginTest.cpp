#include "core/QEventSystem.h"
#include "engine/Controls.h"
#include "engine/Preferences.h"
#include "engine/Text.h"
#include "sdk/GameSDKManager.h"
#include "support/ServerGame.h"

namespace {
// A platform that says nothing of its own; the test answers.
class Silent : public BaseSDK {
public:
    std::vector<Json> asked;
    void doSDKAPI(const std::string& request) override { asked.push_back(Json::parse(request)); }
};
}  // namespace

class LoginTest : public ServerGame {
protected:
    std::vector<Json> accepted;                   // logins on their way to the game server
    Silent silent;

    void SetUp() override {
        ServerGame::SetUp();
        QEventSystem::GetInstance().Register(KbeMessageKind::Login, &listener, [this](int, const Json& login) { accepted.push_back(login); });
    }
    static GameSDKManager& Sdk() { return GameSDKManager::GetInstance(); }
    static SDKManager& Bridge() { return SDKManager::GetInstance(); }
    void BeSilent() { Bridge().baseSDK = &silent; }
    static void Say(const std::string& text) { Bridge().onSDKAPI(text); }
};

TEST_F(LoginTest, APlatformsLoginReachesTheHotelAndIsKept) {
    Sdk().LoginSDK(0, LoginType::Taptap);
    Advance(1);
    ASSERT_EQ(accepted.size(), 1u);
    EXPECT_TRUE(Session().IsConnected());
    RelaunchAtServer();
    ASSERT_TRUE(GameSDKManager::SavedLogin());
    EXPECT_EQ((*GameSDKManager::SavedLogin())["userId"], accepted[0]["userId"]);
    Sdk().OnLogin(*GameSDKManager::SavedLogin());
    Advance(1);
    EXPECT_TRUE(Session().IsConnected());
    EXPECT_EQ(Sdk().getLoginType(), LoginType::Taptap);
}

TEST_F(LoginTest, EndsOnceWhateverThePlatformAnswers) {
    BeSilent();
    Sdk().LoginSDK(0, LoginType::QQ);
    Sdk().LoginSDK(0, LoginType::Wechat);         // the player came back without an answer
    EXPECT_EQ(silent.asked.size(), 2u);
    Say(R"({"type":11,"result":1,"userId":"a","userName":"小🐙 橘"})");
    Say(R"({"type":11,"result":1,"userId":"b"})");
    Say(R"({"type":11,"result":0})");
    ASSERT_EQ(accepted.size(), 1u);
    EXPECT_EQ(accepted[0]["userName"].str(), "小 橘");
    EXPECT_EQ(Sdk().getSDKLoginMessage()["userId"].str(), "a");
    Sdk().LoginSDK(0, LoginType::QQ);
    EXPECT_EQ(silent.asked.size(), 3u);
}

TEST_F(LoginTest, ALostAnswerBlocksNothing) {
    BeSilent();
    std::string heard;
    const auto ask = [&](const char* name) { Sdk().ReqRealName("1", "猫", "x", &listener, [&heard, name](const Json& answer) { heard += name + answer["result"].dump(); }); };
    ask("a");
    ask("b");                                     // refused: one is under way
    Advance(SDKManager::patience + 1);
    EXPECT_EQ(heard, "a0");
    ask("c");
    Say(R"({"type":96,"result":1})");
    Say(R"({"type":96,"result":1})");
    EXPECT_EQ(heard, "a0c1");
}

TEST_F(LoginTest, AForcedLogoutDoesNotLogBackIn) {
    Sdk().LoginSDK(0, LoginType::Taptap);
    Advance(1);
    Say(R"({"type":15})");
    EXPECT_FALSE(GameSDKManager::SavedLogin());
    Advance(4);
    EXPECT_FALSE(Session().IsConnected());
}

TEST_F(LoginTest, DeletesTheAccountOrSaysThatItCouldNot) {
    std::string heard;
    const auto remove = [&] { Sdk().Req_DeleteAccount("猫咪", 3, &listener, [&] { heard += "+"; }, [&] { heard += "-"; }); };
    remove();                                     // nobody is logged in
    Advance(0.1);
    EXPECT_EQ(heard, "-");
    Sdk().LoginSDK(0, LoginType::Taptap);
    Advance(1);
    const std::string player = KbeConfigConst::playerID;
    Sdk().SetRole(player, "猫", false, 3);
    remove();
    Advance(0.1);
    EXPECT_EQ(heard, "-+");
    EXPECT_FALSE(server->Account(player));
    Sdk().OnLogin(*GameSDKManager::SavedLogin());
    Advance(1);
    EXPECT_NE(KbeConfigConst::playerID, player);  // the same login is a new player
}

TEST_F(LoginTest, ByPhoneNeedsTheCodeThatWasSent) {
    std::string heard;
    Sdk().ReqSendsms("13800000000", &listener, [&] { heard += "+"; }, [&] { heard += "-"; });
    Advance(0.5);
    EXPECT_EQ(heard, "+");
    const std::string message = Need("Phone/Message/Text").Need<Text>().text;
    const std::string code = message.substr(message.find_first_of("0123456789"), 6);
    Json login = KbeConfigConst::Phone_Login().set("userId", "13800000000").set("verifyCode", "000000");
    Sdk().OnLogin(login);
    Advance(0.5);
    EXPECT_FALSE(Session().IsConnected());
    Sdk().OnLogin(login.set("verifyCode", code));
    Advance(0.5);
    EXPECT_TRUE(Session().IsConnected());
    world->web.down = true;
    Sdk().ReqSendsms("13800000000", &listener, [&] { heard += "+"; }, [&] { heard += "-"; });
    Advance(0.5);
    EXPECT_EQ(heard, "+-");
}
