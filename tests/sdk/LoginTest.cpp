/*
 * Follows a login from the platform's answer to the connection with the game server, along with
 * what surrounds it: logout, deleting the account, codes by phone, customer service and the log.
 * The fixture records each login message sent on to the server, so tests can tell an accepted
 * answer from an ignored one. Where BeSilent() is called the simulated platform gives no answers,
 * and the test speaks for it through Say() with JSON messages. Requests end through callbacks or
 * time out, and a late or repeated answer must change nothing.
 */
#include "core/QEventSystem.h"
#include "engine/App.h"
#include "engine/Device.h"
#include "engine/Files.h"
#include "engine/Text.h"
#include "lib/Log.h"
#include "sdk/AES.h"
#include "support/SdkGame.h"

class LoginTest : public SdkGame {
protected:
    std::vector<Json> accepted;                   // logins on their way to the game server
    void SetUp() override {
        SdkGame::SetUp();
        QEventSystem::GetInstance().Register(KbeMessageKind::Login, &listener, [this](int, const Json& login) { accepted.push_back(login); });
    }
};

TEST_F(LoginTest, APlatformsLoginReachesTheHotelAndIsKept) {
    Sdk().LoginSDK(0, LoginType::Taptap);
    Advance(1);
    ASSERT_EQ(accepted.size(), 1u);
    EXPECT_TRUE(Session().IsConnected());
    // Starting again in between shows that the login comes from storage and not from memory.
    RelaunchAtServer();
    ASSERT_TRUE(GameSDKManager::SavedLogin());
    EXPECT_EQ((*GameSDKManager::SavedLogin())["userId"], accepted[0]["userId"]);
    // The file has to exist, but the user's id must not be found in it as plain text.
    EXPECT_EQ(Files::Read(Files::Persistent() + "preferences.json")->find(accepted[0]["userId"].str()), std::string::npos) << "nobody reads it on the disk";
    Sdk().OnLogin(*GameSDKManager::SavedLogin());
    Advance(1);
    EXPECT_TRUE(Session().IsConnected());
    EXPECT_EQ(Sdk().getLoginType(), LoginType::Taptap);
}

TEST_F(LoginTest, EndsOnceWhateverThePlatformAnswers) {
    BeSilent();
    Sdk().LoginSDK(0, LoginType::QQ);
    // A second login is not refused while the first is open, so the platform is asked twice.
    Sdk().LoginSDK(0, LoginType::Wechat);         // the player came back without an answer
    EXPECT_EQ(Asked(SDKEventConstant::Login), 2);
    Say(R"({"type":11,"result":1,"userId":"a","userName":"小🐙 橘"})");
    // Only the first answer counts. Neither another user nor a failure after it may add a login or
    // replace "a".
    Say(R"({"type":11,"result":1,"userId":"b"})");
    Say(R"({"type":11,"result":0})");
    ASSERT_EQ(accepted.size(), 1u);
    // The emoji is taken out of the name, while the space and the Chinese characters stay.
    EXPECT_EQ(accepted[0]["userName"].str(), "小 橘");
    EXPECT_EQ(Sdk().getSDKLoginMessage()["userId"].str(), "a");
    Sdk().LoginSDK(0, LoginType::QQ);
    EXPECT_EQ(Asked(SDKEventConstant::Login), 3);
}

TEST_F(LoginTest, AVisitorNeedsNoPlatform) {
    BeSilent();
    Sdk().LoginSDK(0, LoginType::Vistor);
    Advance(1);
    EXPECT_EQ(Asked(SDKEventConstant::Login), 0);
    EXPECT_TRUE(Sdk().IsVistor());
    EXPECT_TRUE(Session().IsConnected());
}

TEST_F(LoginTest, ALostAnswerBlocksNothing) {
    BeSilent();
    std::string heard;
    const auto ask = [&](const char* name) {
        // Adds the name of the request and its result, so "a0" means that a ended with 0.
        Sdk().ReqRealName("1", "猫", "x", &listener, [&heard, name](const Json& answer) { heard += name + answer["result"].dump(); });
    };
    ask("a");
    ask("b");                                     // refused: one is under way
    // Because of <= the loop runs one second beyond the patience, long enough for a to be given up
    // with 0. The refused b never gets a call, which is why no b turns up in the text.
    for (float second = 0; second <= SDKManager::patience; ++second) App::Frame(1);
    EXPECT_EQ(heard, "a0");
    ask("c");
    Say(R"({"type":96,"result":1})");
    // The first answer has ended c, so this one finds nobody waiting.
    Say(R"({"type":96,"result":1})");
    EXPECT_EQ(heard, "a0c1");
}

TEST_F(LoginTest, AForcedLogoutDoesNotLogBackIn) {
    Sdk().LoginSDK(0, LoginType::Taptap);
    Advance(1);
    Say(R"({"type":15})");
    // The saved login has to go too, or it could be used to get back in. The four seconds after it
    // leave time for a reconnection that must not happen.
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
    // A copy, because the login below overwrites the global id with the new player's.
    const std::string player = KbeConfigConst::playerID;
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
    Picture("Message");
    const std::string message = Need("Phone/Message/Text").Need<Text>().text;
    // The code is the six characters from the first digit on, so the message must not contain a
    // digit before it.
    const std::string code = message.substr(message.find_first_of("0123456789"), 6);
    Json login = KbeConfigConst::Phone_Login().set("userId", "13800000000").set("verifyCode", "000000");
    Sdk().OnLogin(login);
    Advance(0.5);
    EXPECT_FALSE(Session().IsConnected());
    // The same login with only the code replaced, so the earlier refusal was due to the code
    // alone.
    Sdk().OnLogin(login.set("verifyCode", code));
    Advance(0.5);
    EXPECT_TRUE(Session().IsConnected());
    world->web.down = true;
    Sdk().ReqSendsms("13800000000", &listener, [&] { heard += "+"; }, [&] { heard += "-"; });
    Advance(0.5);
    EXPECT_EQ(heard, "+-");
}

TEST_F(LoginTest, CustomerServiceKnowsWhoAsksAndTellsOfAnAnswer) {
    std::string opened;
    // Catches the address instead of opening it. The function refers to a local variable, so it
    // has to be removed before the test ends.
    Device::browser = [&](const std::string& url) { opened = url; };
    GameSDKManager::OpenCustomerSystem_Login();
    Device::browser = nullptr;
    // Cuts out what stands between the mark and "&meta=". If the 14 characters of the mark begin
    // at 20 and "&meta=" at 50, the id starts at 34 and is 50 - 20 - 14 = 16 long.
    const std::string mark = "#anonymous-id=", id = opened.substr(opened.find(mark) + mark.size(), opened.find("&meta=") - opened.find(mark) - mark.size());
    EXPECT_EQ(AES::AESDecrypt(id, "cathotel"), Device::Id());  // nobody has logged in here yet
    const struct {
        const char* answer;
        bool unread;
    } cases[] = {{"TRUE", true}, {"1", false}, {"true story", false}};
    for (const auto& one : cases) {
        WebServer::On("/api/2/unread", [&](const WebServer::Request&) { return WebServer::Reply{200, one.answer}; });
        // Starts with the opposite of what is expected, so a callback that never comes fails the
        // test.
        bool unread = !one.unread;
        GameSDKManager::IsHotRedCustomerSystem_Login(&listener, [&](bool found) { unread = found; });
        Advance(0.2);
        EXPECT_EQ(unread, one.unread) << one.answer;
    }
}

TEST_F(LoginTest, NothingPersonalReachesTheLog) {
    std::string log;
    Log::Listen(&listener, [&log](Log::Level, const std::string& line) { log += line + "\n"; });
    Sdk().ReqSendsms("13912345678", &listener, [] {}, [] {});
    Advance(0.5);
    const std::string message = Need("Phone/Message/Text").Need<Text>().text, code = message.substr(message.find_first_of("0123456789"), 6);
    Sdk().OnLogin(KbeConfigConst::Phone_Login().set("userId", "13912345678").set("userName", "本名").set("token", "secret-token").set("verifyCode", code));
    Advance(1);
    // The log is worth searching only if the login went all the way through.
    ASSERT_TRUE(Session().IsConnected());
    Sdk().SetSession("secret-session");
    Sdk().ReqRealName("1", "本名", "110101199001011234", &listener, [](const Json&) {});
    Say(R"({"type":27,"inAppPurchaseData":"{\"purchaseToken\":\"secret-purchase\"}"})");
    GameSDKManager::OpenCustomerSystem();
    Advance(0.5);
    // Shows that the listener did hear the login. With an empty log the searches below would pass
    // without proving anything.
    EXPECT_NE(log.find("GameSDKManager::OnLogin"), std::string::npos);
    // The word "secret" covers the token, the session and the purchase at once, and "110101" also
    // finds an identity number that was cut short. On a failure the message quotes the log from
    // the start of the line concerned.
    for (const std::string& secret : {std::string("13912345678"), code, std::string("本名"), std::string("secret"), std::string("110101")})
        EXPECT_EQ(log.find(secret), std::string::npos) << secret << " in " << log.substr(log.rfind('\n', log.find(secret)) + 1, 200);
}
