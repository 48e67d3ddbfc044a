/*
 * Plays the account side of the game against a test server: logging in, proving who plays,
 * collecting rewards, redeeming codes, binding a phone and deleting the account. Login comes
 * first, because the account's pages on the server are looked up by the player id that it sets. A
 * test then changes those pages or the server's replies, works the form or sends requests, and
 * lets game time pass so that answers arrive. Callbacks append short marks to one shared string,
 * so a single comparison shows which of them ran, in which order and how often.
 */
#include "core/Const.h"
#include "core/DateUtils.h"
#include "core/SceneManager.h"
#include "core/Steps.h"
#include "engine/Controls.h"
#include "engine/Files.h"
#include "engine/Preferences.h"
#include "engine/Text.h"
#include "game/account/VerificationMenu.h"
#include "game/items/ItemPlayerData.h"
#include "game/services/OthersPlayerData.h"
#include "game/tables/NewCommonLoader.h"
#include "game/texts/VertifyUtils.h"
#include "lib/Log.h"
#include "net/PlayerPrefabsUtil.h"
#include "support/SdkGame.h"

// The game's day is 2027-01-15.
class AccountTest : public SdkGame {
protected:
    // On the game's day the holder of adult, born 2009-01-14, has been 18 for one day, while
    // born18YearsAgo carries 2009-01-15 and turns 18 that very day. Both end in a valid check
    // character, so only the birth date separates them.
    const std::string form = "VerificationMenu", adult = "11010520090114102X", born18YearsAgo = "110105200901151009", box = "CommonMSGBox/Board/";
    std::string heard, log;

    // A failed assertion here returns from this helper alone; the calling test is marked as failed
    // but runs on.
    void Enter() {
        Manager<GameDataManager>().LoadAll();  // the start screen has done so
        Sdk().LoginSDK(0, LoginType::Taptap);
        Advance(1);
        ASSERT_TRUE(Session().IsConnected());
    }
    Json& Pages() { return server->Account(KbeConfigConst::playerID)->at("pages"); }
    void AskWhoPlays() {
        // An answer is noted as state, name, number and a space: a known player without details
        // gives "0 ", a fresh proof "1" with name and number. The last callback leaves "? ", so an
        // unexpected call to it spoils the comparison.
        PopUp<VerificationMenu>().DoShow(
            &listener, [this](int state, const RealIdentity& who) { heard += std::to_string(state) + who.name + who.idNum + " "; }, [this](int) { heard += "? "; });
        Advance(0.5);
    }
    void Type(const std::string& name, const std::string& number) {
        Need(form + "/Name").Get<InputField>()->SetText(name);
        Need(form + "/Identity").Get<InputField>()->SetText(number);
    }
    // Reads the text before waiting, since it can be gone afterwards, and returns only once the
    // warning has vanished, so the next one read cannot be a leftover. Without a warning the
    // result is empty.
    std::string Warning() {
        const std::string text = Shown(form + "/Warning") ? Need(form + "/Warning/Text").Get<Text>()->GetText() : "";
        while (Shown(form + "/Warning")) Advance(0.1);
        return text;
    }
    static OthersPlayerData& Others() { return Data<OthersPlayerData>(); }
    ReplyCall Hear(const std::string& mark) {
        return [this, mark](const Json&) { heard += mark; };
    }
};

TEST_F(AccountTest, AnIdentityNumberIsCheckedByItsLastCharacter) {
    // The last character follows from a weighted sum of the seventeen digits, modulo 11. For
    // 110105199003071001 the sum is 176, remainder 0, which demands a 1, so the same digits with a
    // final 2 fail; with day 17 instead of 07 the sum is 186, remainder 10, and the 1 no longer
    // fits. Remainder 2 demands X, which may be written small. Wrong lengths, a letter O among the
    // digits and full-width digits must be refused, too.
    const struct { std::string number; bool right; } cases[] = {
        {adult, true}, {"11010520090114102x", true}, {"110105199003071001", true}, {"110105194912311006", true}, {"11010519490231100X", false},
        {"110105199003071002", false}, {"110105199003171001", false}, {"11010519900307100", false}, {"1101051990030710011", false},
        {"1101051990O3071001", false}, {"", false}, {"１１０１０５", false}};
    for (const auto& one : cases) EXPECT_EQ(VertifyUtils::Verification(one.number), one.right) << one.number;
}

TEST_F(AccountTest, WhoIsKnownIsNotAsked) {
    Enter();
    AskWhoPlays();
    EXPECT_EQ(heard, "0 ");
    EXPECT_FALSE(Shown(form));
}

TEST_F(AccountTest, WhateverIsTypedGetsAClearWordAndStaysWhereItIs) {
    Enter();
    Pages().set("identity", Json::object({{"state", 0}}));
    AskWhoPlays();
    Picture("Verification");
    std::string longest, tooLong;
    for (int i = 0; i < 32; ++i) longest += "猫";
    for (int i = 0; i < 5000; ++i) tooLong += "猫";
    // The name is judged before the number: 王，小明 with the number x is told about the name only. A
    // middle dot inside a name is accepted, while an inner space, a comma, a digit or markup is
    // not.
    const struct { std::string name, number, warning; } cases[] = {
        {"", "", "请输入姓名"}, {"王 小明", adult, "请输入正确的姓名"}, {"王，小明", "x", "请输入正确的姓名"}, {"小明7", adult, "请输入正确的姓名"},
        {"\"};<b>", adult, "请输入正确的姓名"}, {tooLong, adult, "请输入正确的姓名"}, {longest, "", "请输入身份证号"}, {"阿卜杜拉·买买提", adult + "1", "请输入正确的身份证号"},
        {"王小明", tooLong, "请输入正确的身份证号"}};
    const int before = server->CarriedOut();
    for (const auto& one : cases) {
        Type(one.name, one.number);
        // What the field holds is read back instead of taken from the case, so the comparison also
        // stands if the field itself alters the text it is given.
        const std::string kept = Need(form + "/Name").Get<InputField>()->GetText();
        Tap(form + "/Submit");
        if (one.name == tooLong) Picture("Verification too long");
        EXPECT_EQ(Warning(), one.warning) << one.name.substr(0, 40) << " " << one.number.substr(0, 40);
        EXPECT_EQ(Need(form + "/Name").Get<InputField>()->GetText(), kept);
    }
    EXPECT_EQ(server->CarriedOut(), before);      // nothing of it reached the server
}

TEST_F(AccountTest, AnAdultIsVerifiedOnceAndLeavesNoTraceInTheClear) {
    // Listening starts before the login, so lines written while entering are searched, too.
    Log::Listen(&listener, [this](Log::Level, const std::string& line) { log += line + "\n"; });
    Enter();
    Pages().set("identity", Json::object({{"state", 0}}));
    AskWhoPlays();
    Type("王小明", "1");
    Tap(form + "/Submit");
    Advance(2);
    EXPECT_TRUE(Shown(form + "/Warning")) << "it can be read";
    Type("王小明 ", "\u202A" + adult + "　");      // as keyboards and chats add them: nobody sees them
    const int before = server->CarriedOut();
    Tap(form + "/Submit");
    Tap(form + "/Submit");
    EXPECT_EQ(Warning(), "认证成功");
    EXPECT_EQ(server->CarriedOut(), before + 1);
    EXPECT_EQ(heard, "1王小明" + adult + " ");
    EXPECT_FALSE(Shown(form));
    AskWhoPlays();                                // the same form again
    EXPECT_EQ(heard, "1王小明" + adult + " 0王小明" + adult + " ");
    const std::string accounts = *Files::Read(Files::Persistent() + "accounts.json"), settings = Preferences::GetText(Const::Player_Prefs_Key_Login);
    for (const std::string& text : {log, accounts, settings})
        for (const std::string& secret : {std::string("王小明"), adult}) EXPECT_EQ(text.find(secret), std::string::npos) << text.substr(0, 200);
}

TEST_F(AccountTest, RefusalsSayWhyAndLetThePlayerTryAgain) {
    // A nonzero errCode outweighs the status: 2001 is a failure although its status is 1. With
    // errCode 0, status 1 means that the check is still running and 0 that it failed. A code
    // without a text of its own, such as 1001, is shown with its number.
    const struct { int errCode, status; const char* text; } cases[] = {
        {0, 1, "认证中,请等待一段时间后重试"}, {0, 0, "认证失败,请确认信息填写是否正确"}, {2001, 1, "认证失败,请确认信息填写是否正确"},
        {2004, 0, "认证失败,该信息已被占用"}, {1001, 0, "实名认证失败；ERR：1001\n请稍后重试或联系客服。"}};
    Enter();
    Pages().set("identity", Json::object({{"state", 0}}));
    AskWhoPlays();
    Type("王小明", adult);
    for (const auto& one : cases) {
        GameServer::On(4001, [&](Json&, const Json&, Json& reply) {
            reply.set("errCode", one.errCode).set("status", one.status);
            return 3;
        });
        Tap(form + "/Submit");
        Advance(1);
        EXPECT_EQ(Need(box + "ContentView/Viewport/Content").Get<Text>()->GetText(), one.text);
        Tap("CommonMSGBox/ButtonTypeList/ButtonType_1/BtnDone");
        Advance(1);
    }
    EXPECT_TRUE(Shown(form));
    EXPECT_EQ(heard, "");
}

TEST_F(AccountTest, NobodyUnder18GetsIn) {
    Enter();
    Pages().set("identity", Json::object({{"state", 0}}));
    AskWhoPlays();
    Type("王小明", born18YearsAgo);               // the birthday itself is a day too early
    Tap(form + "/Submit");
    EXPECT_EQ(LineTip(), "未满18岁，无剩余游戏时长");
    Advance(3);
    EXPECT_FALSE(Session().IsConnected());
    Enter();
    AskWhoPlays();                                // the server knows the number now
    EXPECT_EQ(LineTip(), "未满18岁，无剩余游戏时长");
    EXPECT_FALSE(Shown(form));
    EXPECT_EQ(heard, "");
}

TEST_F(AccountTest, RewardsComeOnceAndLandInTheBag) {
    Enter();
    const auto amount = [](const char* item) { return Data<ItemPlayerData>().GetItemAmount(item); };
    const int crystals = amount("2_2"), tickets = amount("1_1"), glitter = amount("7_3");
    Others().ReqChangeReviewRwdState(&listener, Hear("review "));
    Others().ReqMessage(&listener, Hear("never "));  // one at a time
    Advance(0.3);
    EXPECT_TRUE(Others().isGetReviewRwd);
    EXPECT_EQ(amount("2_2"), crystals + 30);
    // The refused second claim does not hold up the ticket request sent right behind it: both
    // marks are heard after one pause.
    Others().ReqChangeReviewRwdState(&listener, Hear("never "), Hear("taken "));
    Others().ReqWatchADSToGetTicket(&listener, Hear("ticket "));
    Advance(0.3);
    Others().ReqMessage(&listener, Hear("help "));
    Others().ReqGetDailyDropOut("3", 1, &listener);
    Advance(0.3);
    EXPECT_EQ(Need("CommonShowRwdMenu/Content/RwdTip/ScrollView/Viewport/Content").Children().size(), 1u);  // for the cat's care
    Others().ReqGetDailyDropOut("3", 1, &listener);
    Others().ReqGetDailyDropOut("4", 1, &listener);
    Advance(0.3);
    EXPECT_EQ(heard, "review taken ticket help ");
    EXPECT_EQ(Others().leftWatchADSToGetTicketCount, 4);
    EXPECT_EQ(amount("1_1"), tickets + 1);
    EXPECT_EQ(amount("7_3"), glitter + 6) << "what cats shake out while they are cared for";
    EXPECT_EQ(Others().GetDropOutItemCount("3"), 2);
    NewCommonLoader drops;
    // Two actions are tried against a table made on the spot, and only one of them may add to the
    // count for 3, which goes from 2 to 3. The end time lies nine seconds ahead, so both fall
    // inside the activity.
    drops.LoadGameObjectData(Json::parse(R"({"DropOutItemData": {"configData": {"1": {"refID": "3", "limit": 9, "typeData": ["3_1#100", "3_2#0"]}}}})"));
    drops.dropOutSettingData.activityEndTime = DateUtils::GetNowTimeUnix() + 9;
    for (const char* action : {"3_1", "3_2"}) drops.CheckAndReqGetDropOutItem(action, 1, &listener);
    Advance(0.3);
    EXPECT_EQ(Others().GetDropOutItemCount("3"), 3);
    EXPECT_NE(Others().content.find("<b>旅馆怎么开？</b>"), std::string::npos);

    RelaunchAtServer();
    Enter();
    EXPECT_TRUE(Others().isGetReviewRwd);
    EXPECT_EQ(Others().leftWatchADSToGetTicketCount, 4);
    EXPECT_EQ(Others().GetDropOutItemCount("3"), 3);
    // The counter is emptied on the client alone, and the refusal is expected without any time
    // passing, so it cannot wait for an answer from the server.
    Others().leftWatchADSToGetTicketCount = 0;
    Others().ReqWatchADSToGetTicket(&listener, Hear("never "), Hear("none left"));
    EXPECT_EQ(heard, "review taken ticket help none left");
}

TEST_F(AccountTest, ACodeIsRedeemedOnce) {
    Enter();
    const auto redeem = [this](const char* code) {
        // One lambda serves for success and failure, so whichever is called leaves state and
        // rewards. The first use gives state 1 and a reward, the second -2 and none; an empty and
        // an unknown code share -1.
        const auto hear = [this](const Json& reply) { heard += reply["state"].dump() + " " + reply["rewardList"].dump() + " "; };
        Session().ReqCommonMsgWithKey(Json::object({{"type", 1611}, {"redeemCode", code}}), &listener, hear, hear);
        Advance(0.3);
    };
    for (const char* code : {"新年快乐", "新年快乐", "", "no such code"}) redeem(code);
    EXPECT_EQ(heard, R"(1 ["1#2_2#20"] -2 [] -1 [] -1 [] )");
}

TEST_F(AccountTest, ABoundPhoneOpensTheSameHotel) {
    Enter();
    const std::string player = KbeConfigConst::playerID, phone = "13800000000";
    const auto bind = [&](const std::string& code) {
        Others().ReqBindTelPhone(phone, code, &listener, Hear("+"), Hear("-"));
        return LineTip();
    };
    Files::Write(Files::Persistent() + "phones.json", "{\"138");  // damaged: no code is known
    Sdk().ReqSendsms(phone, &listener, [] {}, [] {});
    LineTip();
    EXPECT_EQ(bind("000000"), "绑定手机号失败: 短信验证出现问题");
    // The right code is taken from the file that the sending has written anew over the damaged
    // one, with the phone number as key.
    EXPECT_EQ(bind(Json::parse(*Files::Read(Files::Persistent() + "phones.json"))[phone].str()), "手机绑定成功");
    EXPECT_EQ(bind("000000"), "已经绑定手机号，无法重复绑定");
    EXPECT_EQ(heard, "-+-");
    Files::Delete(Files::Persistent() + "phones.json");  // the code has had its time
    server->Drop();
    Advance(12);
    EXPECT_TRUE(Session().IsConnected());
    RelaunchAtServer();
    Sdk().OnLogin(*GameSDKManager::SavedLogin());
    Advance(1);
    EXPECT_TRUE(Session().IsConnected());
    EXPECT_EQ(KbeConfigConst::playerID, player);
}

TEST_F(AccountTest, WhoNeverHeardOfItsNewNameStillComesHome) {
    Enter();
    const std::string player = KbeConfigConst::playerID;
    // The account is renamed at the server alone, so the saved login still holds the old name and
    // has to find the account through it.
    ASSERT_TRUE(server->Rename(player, "13800000000"));  // the game ended before the answer came
    RelaunchAtServer();
    Sdk().OnLogin(*GameSDKManager::SavedLogin());
    Advance(1);
    EXPECT_TRUE(Session().IsConnected());
    EXPECT_EQ(KbeConfigConst::playerID, player);
}

TEST_F(AccountTest, ADeletedAccountIsGoneHereAndThere) {
    Enter();
    // With player 7 the other key would be 71_waiting: it begins with the same characters but
    // belongs to somebody else, so a deletion that matches the bare id without the underscore
    // would take it along.
    const std::string player = KbeConfigConst::playerID, other = player + "1_waiting";
    Preferences::SetInt(other, 1498);
    PlayerPrefabsUtil::SavePlayerDataInt("waiting", 20);
    Others().ReqDeleteAccount();
    Advance(3);
    EXPECT_FALSE(server->Account(player));
    EXPECT_FALSE(GameSDKManager::SavedLogin());
    EXPECT_EQ(KbeConfigConst::playerID, "");
    EXPECT_TRUE(Shown("UIStart"));
    EXPECT_EQ(Preferences::GetInt(other), 1498) << "another player's";
    Preferences::Save();
    EXPECT_EQ(Files::Read(Files::Persistent() + "preferences.json")->find("\"" + player + "_"), std::string::npos);
}

class NewPlayerTest : public AccountTest {
protected:
    NewPlayerTest() { goesOn = true; }
};

TEST_F(NewPlayerTest, TellsWhoTheyAreOnTheWayIntoTheHotel) {
    GameServer::On(4002, [](Json& pages, const Json&, Json&) { return pages["identity"]["state"].i32(); });
    ASSERT_TRUE(Steps::Run("wait 6; tap UIStart/ClearPanel/EnterBtn; wait 1; tap UILogin/_tf_Content/_tf_Login_OtherMethoud/_btn_Taptap; wait 3"));
    Type("王小明", adult);
    Picture("Verification at the start");
    Tap(form + "/Submit");
    Advance(8);
    EXPECT_TRUE(Shown("HotelMenu"));
}
