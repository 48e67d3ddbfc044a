// What may happen to a session, each time from a fresh start to the state that it must end in.
#include <algorithm>

#include "core/Const.h"
#include "core/SceneManager.h"
#include "engine/Device.h"
#include "engine/Random.h"
#include "engine/Scenes.h"
#include "engine/Text.h"
#include "lib/Log.h"
#include "net/PlayerPrefabsUtil.h"
#include "net/clientApp.h"
#include "protocol/Messages.h"
#include "support/PurseGame.h"

// One row of the table below. The script is a plain function pointer, so its lambda can capture
// nothing and reaches the game only through the fixture it is given. The ending is compared as a
// whole text with what Ending() builds.
struct SessionRun {
    const char* name;
    void (*play)(class SessionRuns&);
    const char* ending;
};

// The fixture that the scripts act on. They are not members of it, so the using-declaration below
// lifts what they need from PurseGame to public.
class SessionRuns : public PurseGame, public testing::WithParamInterface<SessionRun> {
public:
    // Outcomes in the order in which they came: Pay adds + and the gold left, PayTogether the
    // request's letter, with ! before it when it failed.
    std::string heard;
    int payments = 0;                     // carried out; the modules ask for this and that besides
    using PurseGame::Advance, PurseGame::ExpectError, PurseGame::Need, PurseGame::Pay, PurseGame::Picture, PurseGame::server, PurseGame::Session, PurseGame::Shown, PurseGame::Tap,
        PurseGame::Wait, PurseGame::world;

    void Login(const std::string& user = "tuan") {
        // The hook refuses nothing; it only looks on and counts requests of type 1. A payment that
        // then fails for lack of gold counts too, while a repeated request that the server has
        // already handled must not.
        server->refuses = [this](const Json& request) {
            payments += request["type"].i32() == 1;
            return false;
        };
        PurseGame::Login(user);
    }
    int CarriedOut() const { return payments; }
    void PayTogether(int number, char name) {
        // Goes into a batch with its neighbours, unlike Pay. Each request of the batch still gets
        // its own outcome, so one may fail while the other succeeds.
        Session().ReqMergetMessage(Json::object({{"type", 1}, {"currencyType", 1}, {"number", number}}), &listener, [this, name](const Json&) { heard += name; },
                                   [this, name](const Json&) { heard += std::string("!") + name; });
    }
    // The pages meet this once; the next time they travel well.
    void SpoilPages(std::function<void(std::vector<std::string>&)> spoil) {
        // Clearing the hook destroys the closure that is running, with its spoil and this, so that
        // has to stay its last statement.
        server->badNetwork = [this, spoil = std::move(spoil)](std::vector<std::string>& pages) {
            spoil(pages);
            server->badNetwork = nullptr;
        };
    }
    // Box, heard and waiting appear only when there is something to tell, so a short ending claims
    // their absence as well: "online, snapshots 1, gold 500" also says that no box is open, no
    // outcome was heard and no key is waiting. Gold is -1 while the module holds no player's data.
    std::string Ending() {
        std::string ending = Session().IsConnected() ? "online" : "offline";
        ending += ", snapshots " + std::to_string(snapshots) + ", gold " + std::to_string(Gold().gold);
        if (Shown("CommonMSGBox")) ending += ", box " + Need("CommonMSGBox/Board/Title").Get<Text>()->GetText();
        if (!heard.empty()) ending += ", heard " + heard;
        if (Session().Keys().Count() > 0) ending += ", waiting " + std::to_string(Session().Keys().Count());
        return ending;
    }
};

TEST_P(SessionRuns, EndInTheRightState) {
    // The ending is read as soon as the script returns, so a script has to wait long enough itself
    // for the state it expects.
    GetParam().play(*this);
    EXPECT_EQ(Ending(), GetParam().ending);
}

// A new player owns 500 gold, from which the gold in the endings can be reckoned. The snapshots
// are counted over the whole run, so each login or reconnect that succeeds adds one.
constexpr SessionRun runs[] = {
    {"PagesOutOfOrder",
     [](SessionRuns& run) {
         // Pages 1 2 3 4 arrive as 3 4 1 2; their place has to come from the header, not from the
         // order of arrival.
         run.SpoilPages([](auto& pages) { std::rotate(pages.begin(), pages.begin() + 2, pages.end()); });
         run.Login();
     },
     "online, snapshots 1, gold 500"},
    {"OnePageWithheld",
     [](SessionRuns& run) {
         // Three of the four pages arrive, hence the 75% below. The spoiling hook has removed
         // itself by then, so the one that counts the pages can take its place.
         run.SpoilPages([](auto& pages) { pages.erase(pages.begin()); });
         run.Login();
         EXPECT_EQ(run.Need("BottomBar/Tips").Get<Text>()->GetText(), "正在准备营业...  75%");  // after a second
         run.server->badNetwork = [](auto& pages) { EXPECT_EQ(pages.size(), 1u) << "only the missing one is asked for"; };
         run.Wait(10);
     },
     "online, snapshots 1, gold 500"},
    {"OnePageDamaged",
     [](SessionRuns& run) {
         // The page arrives but lacks its last three bytes. It has to be treated like a missing
         // one and fetched again, or the snapshot would never be complete.
         run.SpoilPages([](auto& pages) { pages[0].resize(pages[0].size() - 3); });
         run.Login();
         run.Wait(10);
     },
     "online, snapshots 1, gold 500"},
    {"NoPageAtAll",
     [](SessionRuns& run) {
         // Unlike SpoilPages this hook stays, so asking again brings nothing either. The 31
         // seconds outlast the client's patience; it then shows the box but keeps the connection.
         run.server->badNetwork = [](auto& pages) { pages.clear(); };
         run.Login();
         run.Wait(31);
     },
     "online, snapshots 0, gold -1, box 接受玩家初始数据失败"},
    {"NoPageAfterADropInTheGame",
     [](SessionRuns& run) {
         run.Login();
         // Sets only the mark, the hotel itself isn't loaded. Failing to get the pages now ends
         // offline with the earlier gold kept, whereas at the first login, as in the run above,
         // the client stays online.
         GameManager::CurrentScene = Scene::Indoor;
         run.server->badNetwork = [](auto& pages) { pages.clear(); };
         run.server->Drop();
         run.Wait(33);
         run.Advance(3);
     },
     "offline, snapshots 1, gold 500, box 接受玩家初始数据失败"},
    {"ADropWithThreeRequestsAndABatchPending",
     [](SessionRuns& run) {
         run.Login();
         // The first two are carried out before the drop, the rest after the reconnect: 500 - 1 =
         // 499, - 2 = 497, - 10 = 487, - 100 = 387, and 5000 is more than that, hence !x. The
         // first two are sent again because their replies were lost, but the server must answer
         // them without paying twice, so five are counted and not seven.
         run.Pay(-1, run.heard);
         run.Pay(-2, run.heard);
         run.server->Poll();  // carried out, but the replies are lost
         run.server->Drop();
         run.Pay(-10, run.heard);
         run.PayTogether(-100, 'b');
         run.PayTogether(-5000, 'x');
         run.Wait(12);
         EXPECT_EQ(run.CarriedOut(), 5);
     },
     "online, snapshots 2, gold 387, heard +499+497+487b!x"},
    {"ADropWithTheBatchOnItsWay",
     [](SessionRuns& run) {
         run.Login();
         run.PayTogether(-100, 'b');
         run.PayTogether(-5000, 'x');
         // A batch leaves with a later frame and not with the call, so a moment has to pass before
         // the server can find it. Poll then carries it out and Drop loses the reply: the repeated
         // batch must still report b and !x, with 100 paid once.
         run.Advance(0.02);
         run.server->Poll();
         run.server->Drop();
         run.Wait(12);
         EXPECT_EQ(run.CarriedOut(), 2);
     },
     "online, snapshots 2, gold 400, heard b!x"},
    {"AKick",
     [](SessionRuns& run) {
         run.Login();
         run.server->Kick(9);
         // Time for the kick to arrive before the connection goes. A drop alone would be mended;
         // after a kick the client has to stay offline for all of the 15 seconds.
         run.Advance(0.3);
         run.server->Drop();
         run.Wait(15);
     },
     "offline, snapshots 1, gold 500, box 温馨提示"},
    {"ADropAfterAKickIsOver",
     [](SessionRuns& run) {
         run.Login();
         run.server->Kick(9);
         run.Advance(0.3);
         // Confirming the box ends the kicked session. Whatever kept the client from reconnecting
         // must be gone after the next login, so the drop is mended and brings the third snapshot,
         // after those of the two logins.
         run.Tap("CommonMSGBox/ButtonTypeList/ButtonType_1/BtnDone");
         run.Advance(3);
         run.Login();
         run.server->Drop();
         run.Advance(2);
     },
     "online, snapshots 3, gold 500"},
    {"AServerThatFellSilent",
     [](SessionRuns& run) {
         run.Login();
         // Without its turns beside the app the server answers nothing, yet no connection is
         // closed. The client can tell only by the silence, which it must have noticed after 8.5
         // seconds. The pointer is kept so that the same server can come back.
         const auto world = std::exchange(App::beside, nullptr);
         run.Pay(-1, run.heard);
         run.Wait(8.5);
         EXPECT_TRUE(run.Session().IsLost() && run.Shown("WaitingMenu")) << "the connection looks open";
         App::beside = world;
         run.Wait(11);
         EXPECT_FALSE(run.Shown("WaitingMenu"));
     },
     "online, snapshots 2, gold 499, heard +499"},
    {"ATunnel",
     [](SessionRuns& run) {
         run.Login();
         Device::online = false;
         // Asked for while the device is offline, so it waits through the whole tunnel and is
         // answered after the reconnect: 500 - 1 = 499.
         run.Pay(-1, run.heard);
         run.Wait(31);
         EXPECT_TRUE(run.Shown("CommonMSGBox")) << "who does not want to wait may leave";
         run.Picture("way out");                  // the question goes with its reason
         Device::online = true;
         run.Wait(1.5);  // back at once, not with the next attempt
     },
     "online, snapshots 2, gold 499, heard +499"},
    {"AQuestionStandsThroughATunnel",
     [](SessionRuns& run) {
         run.Login();
         // The tunnel lasts long enough for the client's own question, which must not push this
         // one aside. No time passes after the device is online again, so the ending is still
         // offline.
         SceneManager::ShowCommonMSGBox("花园太拥挤了", "有人在等这个回答");
         Device::online = false;
         run.Wait(65);
         Device::online = true;
     },
     "offline, snapshots 1, gold 500, box 花园太拥挤了"},
    {"MaintenanceAfterADrop",
     [](SessionRuns& run) {
         run.Login();
         // Code 1 makes the server refuse the login that follows the drop. Maintenance ends the
         // attempts: the waiting screen goes and the box stays.
         run.server->loginCode = 1;
         run.server->Drop();
         run.Wait(1);
         EXPECT_FALSE(run.Shown("WaitingMenu"));
     },
     "offline, snapshots 1, gold 500, box 服务器正在维护"},
    {"ABusyServerAfterADrop",
     [](SessionRuns& run) {
         run.Login();
         // Code 8, unlike code 1, must not end the attempts. The client is refused for five
         // seconds and gets in by itself once the code is 0 again.
         run.server->loginCode = 8;
         run.server->Drop();
         run.Wait(5);
         run.server->loginCode = 0;
         run.Wait(10);
     },
     "online, snapshots 2, gold 500"},
    {"AKickBetweenTwoScenes",
     [](SessionRuns& run) {
         run.Login();
         Scenes::Load(4);
         // The next scene is still loading when the kick arrives, so the box has to be there once
         // the change is over.
         run.Advance(0.1);
         run.server->Kick(9);
         run.Advance(4);
     },
     "offline, snapshots 1, gold -1, box 温馨提示"},
    {"PlayedElsewhere",
     [](SessionRuns& run) {
         run.Login();
         run.Pay(-1, run.heard);
         run.Advance(0.3);
         // The server now knows a later key than this client ever used, as if the player had gone
         // on elsewhere. The second payment must not be sent after the drop, or it would act on a
         // state the client hasn't seen: one payment is counted, and the local data is given up.
         run.server->SetLastKey(100);
         run.server->Drop();
         run.Pay(-1, run.heard);
         run.Advance(5);
         EXPECT_EQ(run.CarriedOut(), 1);
     },
     "offline, snapshots 1, gold -1, heard +499"},
    {"TheServerForgot",
     [](SessionRuns& run) {
         run.Login();
         // The opposite case: the server's last key lies behind the keys that the client has used.
         // Going on is no more possible than above.
         run.server->SetLastKey(0);
         run.server->Drop();
         run.Advance(5);
     },
     "offline, snapshots 1, gold -1"},
    {"AnotherAccountOnTheSameDevice",
     [](SessionRuns& run) {
         run.Login();
         run.Pay(-1, run.heard);
         // Neither payment may touch the next player or call back, so the ending has the full 500
         // gold and nothing heard.
         run.PayTogether(-100, 'b');
         GameManager::GetInstance().Relogin();  // what was pending is the first one's affair
         run.Advance(3);
         run.Login("other");
         run.Advance(2);
     },
     "online, snapshots 2, gold 500"},
    {"AnotherNameForOneSession",
     [](SessionRuns& run) {
         run.Login();
         run.Pay(-1, run.heard);
         run.Advance(0.3);
         GameManager::GetInstance().Relogin();
         run.Advance(3);
         // The stored name outweighs the one given to Login: "other" gets the gold of the first
         // player, 500 - 1 = 499. The reconnect must use the stored name too, or the third
         // snapshot would be another player's.
         PlayerPrefabsUtil::SavePlayerData(Const::Player_Prefs_Key_TempUserId, "201_tuan", false);
         run.Login("other");
         run.server->Drop();  // the reconnect goes to the same one
         run.Advance(2);
     },
     "online, snapshots 3, gold 499, heard +499"},
    {"NobodyThere",
     [](SessionRuns& run) {
         run.world = nullptr;
         // With no server to answer, the login result is handed straight to the session, which
         // must give up by itself within the 12 seconds.
         run.Session().OnLogin(Json::object({{"result", 1}, {"userId", "tuan"}}));
         run.Wait(12);
     },
     "offline, snapshots 0, gold -1, box 登陆失败"},
};
// The row's name becomes the end of the test's name, so it must be unique and consist of letters
// and digits, as gtest demands.
INSTANTIATE_TEST_SUITE_P(, SessionRuns, testing::ValuesIn(runs), [](const auto& info) { return std::string(info.param.name); });

// --- refused logins ---

class LoginCodes : public PurseGame {};

// Goes through codes 1 to 41 in one session. Three give a passing tip, the others a box whose
// title depends on the code. The login at the end brings exactly one snapshot, so no refusal may
// leave anything behind.
TEST_F(LoginCodes, EachIsSaidInItsOwnWay) {
    const std::string sorry = "非常抱歉，登录失败！\n", player = "\n玩家ID:";
    const auto box = [](int code) {
        switch (code) {
            case 1: return "服务器正在维护";
            case 25: return "检查到新版本~";
            default: return "登陆失败";
        }
    };
    for (int code = 1; code <= 41; ++code) {
        server->loginCode = code;
        Session().OnLogin(Json::object({{"result", 1}, {"userId", "tuan"}}));
        Wait(1);
        if (code == 23 || code == 30 || code == 31) {
            EXPECT_FALSE(Shown("CommonMSGBox")) << code;
            const std::string tip = Need("CommonLineTip/Warning/Text").Get<Text>()->GetText();
            EXPECT_EQ(tip, code == 23 ? "登录失败，不存在的账号" : code == 30 ? "验证码有误，请重新登录" : "登录凭证超时,请重新登录");
            // Lets the tip fade before the next code; otherwise 31 could be checked against the
            // tip left by 30.
            Wait(5);
            continue;
        }
        ASSERT_TRUE(Shown("CommonMSGBox")) << code;
        EXPECT_EQ(Need("CommonMSGBox/Board/Title").Get<Text>()->GetText(), box(code));
        const std::string text = Need("CommonMSGBox/Board/ContentView/Viewport/Content").Get<Text>()->GetText();
        if (code == 9) EXPECT_EQ(text, sorry + "当前账号在另一处登录了。" + player);
        if (code == 40) EXPECT_EQ(text, "网络无法访问!请检查网络配置" + player);
        // No reason is known for 41, so the line between apology and player id is simply left out.
        if (code == 41) EXPECT_EQ(text, sorry + player) << "an unknown one";
        // Closed so that the box found for the next code is a new one.
        Tap("CommonMSGBox/ButtonTypeList/ButtonType_1/BtnDone");
        Wait(0.5);
    }
    server->loginCode = 0;
    Login();
    EXPECT_EQ(snapshots, 1);
}

// --- damage ---

class Damage : public PurseGame {
protected:
    // What the server's `method` brings to the entity that is there now.
    static void Receive(std::string_view method, const std::string& argument) {
        const Account& account = *Session().getAccount();
        const auto alias = static_cast<std::uint16_t>(account.definition->ClientMethod(method)->alias);
        // Hands the frame to the link without a network. It holds the entity's id, the method's
        // alias as a 16-bit number and the argument as text, and it names an existing entity and
        // method, so the damage lies in the argument alone.
        Session().getAccount()->link->Handle({KbeFrameKind::Call, ByteWriter().Int(account.id).Number(alias).Text(argument).bytes});
    }
    static std::string Spoiled(std::string bytes) {
        // Range leaves out its upper bound, so one time in three the bytes are cut to a random
        // length from 0 to the full one. Then up to three bytes are overwritten, and sometimes
        // nothing changes at all.
        if (Random::Range(0, 3) == 0) bytes.resize(static_cast<std::size_t>(Random::Range(0, static_cast<int>(bytes.size()) + 1)));
        for (int changes = Random::Range(0, 4); changes > 0 && !bytes.empty(); --changes)
            bytes[Random::Range(0, static_cast<int>(bytes.size()))] = static_cast<char>(Random::Range(0, 256));
        return bytes;
    }
    // Fields of low numbers with short random values: much of it fits some message.
    static std::string Fields() {
        std::string bytes;
        for (int fields = Random::Range(0, 8); fields > 0; --fields) {
            const bool text = Random::Range(0, 2);
            // Protobuf's tag: field number times 8 plus the wire type, 2 for text and 0 for a
            // number. Field 3 as text gives 3 * 8 + 2 = 26, and up to field 15 the tag fits one
            // byte. The byte after it is the length of a text or the number itself.
            bytes += static_cast<char>(Random::Range(1, 16) << 3 | (text ? 2 : 0));
            const int size = Random::Range(0, 9);
            bytes += static_cast<char>(size);
            for (int i = 0; text && i < size; ++i) bytes += static_cast<char>(Random::Range(0, 128));
        }
        return bytes;
    }
};

TEST_F(Damage, NothingThatArrivesHarmsTheSession) {
    // With no page delivered the client goes on waiting for the snapshot, so the damaged pages
    // below meet a loading that is still open.
    server->badNetwork = [](std::vector<std::string>& pages) { pages.clear(); };
    Login();
    ExpectError("KbeLink: ");
    ExpectError("batch reply");
    ExpectError("has no field");                 // a request as an answer
    const auto receive = [](std::string_view method, const std::string& bytes) { Guard("KbeLink", [&] { Receive(method, bytes); }); };
    const auto page = [](const char* header, int number) {
        return MyProtoBufDataUtils::IMessageSerializeToSend(IMessage{Messages::NameOf(10000000 + number), Json::object({{"msgPD", header}})});
    };
    // A good header looks like 3#4#0, page 3 of 4. These have too few or too many parts, a page
    // outside the count, a count of 0 or a huge one, letters, or a number beyond 32 bits.
    for (const char* header : {"", "1", "1#0#0", "9#4#0", "0#4#0", "a#b#c", "1#4#0#1", "1#900000000#0", "99999999999#4#0"}) receive("onLoadingEvent_Protobuf", page(header, 1));
    const std::string good = page("3#4#0", 3);
    // Pages that still contain #4# are left out, since one of them might pass for a real page of
    // the four and become part of the snapshot.
    for (int round = 0; round < 3000; ++round)
        if (const std::string damaged = Spoiled(good); damaged.find("#4#") == std::string::npos) receive("onLoadingEvent_Protobuf", damaged);
    // Now the pages asked for again come through. Exactly one snapshot shows that none of the
    // rubbish was counted as a page.
    server->badNetwork = nullptr;
    Advance(10);
    ASSERT_EQ(snapshots, 1);

    std::vector<int> numbers;
    for (int number = 1; number < 60000; ++number)
        if (Messages::Instance().Has(Messages::NameOf(number))) numbers.push_back(number);
    // Keeps the loops below from passing with hardly a message to try.
    ASSERT_GT(numbers.size(), 700u);
    for (const int number : numbers)
        for (int round = 0; round < 10; ++round) {
            const std::string body = Spoiled(Fields());
            // Here the number stays whole, so the damage reaches the decoder of that very message.
            // In the list below everything is spoiled, its count and lengths included.
            receive("onCommonEvent_Protobuf", ByteWriter().Int(number).bytes + body);
            receive("onCommonEvent_Protobuf_List", Spoiled(ByteWriter().Int(1).Int(2).Int(number).Text(body).Int(number).Text(body).bytes));
        }
    for (int round = 0; round < 3000; ++round) {
        receive("onDebugEvent", Spoiled(R"({"a":[1,{"b":null}]})"));
        Guard("KbeLink", [] { clientApp::GetInstance().link.Handle({KbeFrameKind::Properties, Spoiled(ByteWriter().Number('\5').Text("\1\2\3\4").bytes)}); });
    }

    std::string heard;
    // The session must still work after all this: 500 - 100 = 400, and no key is left waiting.
    Pay(-100, heard);
    Advance(0.3);
    EXPECT_EQ(heard, "+400");
    EXPECT_EQ(Session().Keys().Count(), 0u);
}
