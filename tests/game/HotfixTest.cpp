/*
 * Runs the start of the game against a test web service that offers patches and data tables, and
 * checks that the start ends properly whatever the service answers. Offer puts files where the
 * service finds them; Run starts HotfixManager, agrees to a download if asked, and stops at
 * completion or at the failure menu. Tests damage answers through onTheWay and then look at the
 * picture, the stored table, the requests made or the menus. The last tests cover the unpacking of
 * bundles, the failure codes and the texts of the patch and maintenance screens.
 */
#include "game/hotfix/HotfixManager.h"

#include <chrono>

#include "data/HotFixConstant.h"
#include "data/HotPatchManager.h"
#include "data/ResourceManager.h"
#include "engine/App.h"
#include "engine/Device.h"
#include "engine/Files.h"
#include "engine/Template.h"
#include "engine/Text.h"
#include "engine/Web.h"
#include "game/hotfix/HotFixDownLoadMenu.h"
#include "game/hotfix/HotFixDownloadFailMenu.h"
#include "game/hotfix/OfflineAnnouncementMenu.h"
#include "game/hotfix/UIHotfix.h"
#include "game/start/UIStart.h"
#include "lib/Crc32.h"
#include "lib/Digest.h"
#include "support/ServerGame.h"

namespace {
// A service's answer, and what became of it on the way.
using Fault = void (*)(WebServer::Reply& reply);
// fault is a plain function pointer, so the entries below are lambdas that capture nothing and the
// table can be constexpr.
struct Case {
    const char* name;
    Fault fault;
};
// A fault changes the finished reply in place. CutOff leaves the first half, 50 bytes of 100.
// Status 0 stands for no answer at all. Changed flips one bit in the middle and keeps status and
// length, so nothing but the content gives it away; it needs a body that is not empty.
constexpr Case faults[] = {
    {"NotFound", [](WebServer::Reply& reply) { reply = {404, "<html>not found</html>"}; }},
    {"Broken", [](WebServer::Reply& reply) { reply = {500, ""}; }},
    {"Rubbish", [](WebServer::Reply& reply) { reply.body = "\x01<<{]"; }},
    {"Empty", [](WebServer::Reply& reply) { reply.body.clear(); }},
    {"CutOff", [](WebServer::Reply& reply) { reply.body.resize(reply.body.size() / 2); }},
    {"Silent", [](WebServer::Reply& reply) { reply.status = 0; }},
    {"Changed", [](WebServer::Reply& reply) { reply.body[reply.body.size() / 2] ^= 1; }},
};
}  // namespace

// GetParam is valid in the TEST_P alone; the TEST_F tests share the helpers and must not call it.
class HotfixTest : public ServerGame, public testing::WithParamInterface<const char*> {
protected:
    // A count and not a flag, so that a start which reports its end twice is noticed.
    int completed = 0;

    // Both settings are static and outlive the fixture; without this a test that fails half-way
    // would leave the next one offline or impatient.
    void TearDown() override {
        Device::online = true;
        Web::patience = 1;
        ServerGame::TearDown();
    }
    static std::string Path(const std::string& name) { return Files::Persistent() + name; }
    static void Offer(const std::string& file, const std::string& content) { Files::Write(Path("updates/" + file), content); }
    // The width tells one version of the picture from another: Logo(30) arrives as a picture of 30
    // by 20.
    static std::string Logo(int width) {
        return R"(<svg xmlns="http://www.w3.org/2000/svg" width=")" + std::to_string(width) + R"(" height="20"><rect width="9" height="9" fill="#f00"/></svg>)";
    }
    // The number plays the same part for the table, whose text is compared as a whole.
    static std::string Table(int number) { return R"({"data": {"2_1": {"type": 2, "resId": "2_1", "max": )" + std::to_string(number) + "}}}"; }

    // The limit of 15 seconds is real time, while a frame moves the game by 0.05 seconds, so slow
    // work outside the frames gets its chance. The condition is asked once more afterwards and
    // must still hold.
    void Until(const std::function<bool()>& reached) {
        for (const auto start = std::chrono::steady_clock::now(); !reached() && std::chrono::steady_clock::now() - start < std::chrono::seconds(15);) App::Frame(0.05);
        EXPECT_TRUE(reached());
        // At most 22 frames, or 1.1 seconds of game time, for a menu to finish appearing before it
        // is tapped; after a completed start there is nothing to wait for.
        for (int i = 0; i < 22 && !completed; ++i) App::Frame(0.05);  // what shows has come to rest
    }
    bool Failed() { return Shown("HotFixDownloadFailMenu"); }
    // As far as it goes, downloads included.
    void Run(const std::function<void()>& begin) {
        // Cleared before begin is called, since the start may complete inside it.
        completed = 0;
        begin();
        // One of three things ends the first stretch: the start is through, it has failed, or it
        // asks whether to download. The last alone needs a tap and a second wait.
        Until([this] { return completed || Failed() || Shown("HotFixDownLoadMenu/Content/Btn"); });
        if (completed || Failed()) return;
        Tap("HotFixDownLoadMenu/Content/Btn");
        Until([this] { return completed || Failed(); });
    }
    void Run() {
        Run([this] { HotfixManager::GetInstance().InitData([this] { ++completed; }); });
    }
};

TEST_F(HotfixTest, NothingNewLeadsStraightOn) {
    Run();
    EXPECT_EQ(completed, 1);
    // With nothing on offer these two questions are asked, in this order, and nothing is
    // downloaded.
    EXPECT_EQ(world->web.asked, (std::vector<std::string>{"/patches/Android/Taptap/ServerInfo.xml", "/checkClientJsonData/"}));
}

TEST_F(HotfixTest, AStartThatIsBrokenOffDoesNotEndTheNextOne) {
    // The first start is abandoned after one to thirteen sixtieths of a second, to catch it at
    // different steps. Its callback must never run once the second has begun.
    for (int frames = 1; frames < 14; ++frames) {
        completed = 0;
        HotfixManager::GetInstance().InitData([] { FAIL(); });
        Advance(frames / 60.0);
        Run();
        // Time for a late answer to the abandoned start, which would call FAIL or count a second
        // completion.
        Advance(0.5);
        EXPECT_EQ(completed, 1);
    }
}

TEST_F(HotfixTest, AChangedPictureAndTableArriveAndStay) {
    Offer("patch/art/ui/logo.svg", Logo(30));
    Offer("notes.txt", "圣诞布置上线啦！\n大堂里多了一棵猫爬圣诞树。");
    Offer("tables/AdvBonus.json", Table(7));
    Run();
    EXPECT_EQ(completed, 1);
    EXPECT_EQ(Pictures::Find("ui/logo")->size, (Vec2{30, 20}));
    EXPECT_EQ(Files::Read(Path("AdvBonus.json")), Table(7));

    RelaunchAtServer();
    // The record is emptied so that the two requests counted below belong to the second start.
    world->web.asked.clear();
    Run();
    EXPECT_EQ(world->web.asked.size(), 2u) << "nothing is fetched again";
    EXPECT_EQ(Pictures::Find("ui/logo")->size, (Vec2{30, 20}));
}

// Each load takes a reference under the same path, though a patch lies between them. The first
// holder must keep the old picture while whoever asks later gets the new one.
TEST_F(HotfixTest, WhoeverAsksAfterASecondPatchGetsItsAssets) {
    const std::string logo = std::string(HotFixConstant::Res_Root_Path) + "Art/ui/logo.png";
    ResourceManager& assets = ResourceManager::GetInstance();
    const auto load = [&](int width) {
        Offer("patch/art/ui/logo.svg", Logo(width));
        Run();
        return assets.LoadResource<SpritePtr>(logo);
    };
    // The two are initialised in order, so the picture 30 wide is loaded before the one 40 wide is
    // offered.
    const SpritePtr before = load(30), after = load(40);
    ASSERT_TRUE(before && after);
    EXPECT_EQ(before->size.x, 30);
    EXPECT_EQ(after->size.x, 40);
    EXPECT_TRUE(assets.ReleaseResouce(logo, true)) << "the first one's";
    // Adding 0 reads the count without changing it.
    EXPECT_EQ(assets.IncreaseResouceRef(Crc32::GetCrc32(logo), 0), 1) << "the second is still used";
}

TEST_P(HotfixTest, ADamagedAnswerNeverReplacesWhatIsGoodNorStopsTheStart) {
    // The picture is looked up on each call, because a patch may have put another in its place.
    const auto width = [] { return Pictures::Find("ui/logo")->size.x; };
    Offer("patch/art/ui/logo.svg", Logo(30));
    Offer("tables/AdvBonus.json", Table(7));
    Run();
    // The faults follow one another on the same installation, so each meets what the last one
    // left. The widths 40 to 46 make each round's offer new, whereas the start had 30.
    for (int i = 0; i < std::ssize(faults); ++i) {
        SCOPED_TRACE(faults[i].name);
        const float shown = width();
        const auto table = Files::Read(Path("AdvBonus.json"));
        Offer("patch/art/ui/logo.svg", Logo(40 + i));
        Offer("tables/AdvBonus.json", Table(40 + i));
        // Requests whose path ends in the parameter are damaged, the others pass. The lambda
        // refers to i, so it is taken away again before the loop moves on.
        world->web.onTheWay = [&](const WebServer::Request& request, WebServer::Reply& reply) {
            if (request.path.ends_with(GetParam())) faults[i].fault(reply);
        };
        // Keeps the waiting for a service that does not answer short.
        Web::patience = 0.003;
        Run();
        // Stopping with a question is as good as going on; what counts is that picture and table
        // are each wholly old or wholly new.
        EXPECT_TRUE(completed == 1 || Failed());
        const auto tableNow = Files::Read(Path("AdvBonus.json"));
        EXPECT_TRUE(width() == shown || width() == static_cast<float>(40 + i));
        EXPECT_TRUE(tableNow == table || tableNow == Table(40 + i));

        world->web.onTheWay = nullptr;  // the service is well again, and may take its time
        Web::patience = 1;
        if (Failed()) Run([this] {
            Tap("HotFixDownloadFailMenu/Content/Btn_1");
            // The menu must be gone before Run goes on to wait, or it would take the old failure
            // for a new one and return at once.
            Until([this] { return !Failed(); });
        });
        else Run();
        EXPECT_EQ(completed, 1);
        // Once the service is well, the new table and picture must be there without a relaunch.
        EXPECT_EQ(Files::Read(Path("AdvBonus.json")), Table(40 + i));
        EXPECT_EQ(width(), 40 + i) << "in this very run";
    }
}
// The suffixes cover the four kinds of request. Tests are named by index, because the slashes of a
// path are not allowed in a test name.
INSTANTIATE_TEST_SUITE_P(Of, HotfixTest, testing::Values("/ServerInfo.xml", "/patch", "/checkClientJsonData/", "/getClientJsonData/"),
                         [](const auto& info) { return std::to_string(info.index); });

TEST_F(HotfixTest, APatchThatStaysBrokenStopsNobodyFromPlaying) {
    Offer("patch/art/ui/logo.svg", Logo(30));
    Run();
    Offer("patch/art/ui/logo.svg", Logo(31));
    Web::patience = 0.003;
    world->web.onTheWay = [](const WebServer::Request& request, WebServer::Reply& reply) {
        if (request.path.ends_with("/patch")) reply.body = "torn";
    };
    Run();
    ASSERT_TRUE(Failed());
    // The fault is still in place during this second try; the start now completes with the picture
    // 30 wide from the earlier patch.
    Run([this] {
        Tap("HotFixDownloadFailMenu/Content/Btn_1");
        Until([this] { return !Failed(); });
    });
    EXPECT_EQ(completed, 1);
    EXPECT_TRUE(Shown("CommonLineTip/Warning")) << "and the player is told";
    EXPECT_EQ(Pictures::Find("ui/logo")->size, (Vec2{30, 20}));
}

TEST_F(HotfixTest, AFirstPatchWhoseBundleStaysBrokenChangesNothing) {
    // Copied before the patch, as this is the size that must come back; there is no earlier patch
    // to fall back on.
    const Vec2 shipped = Pictures::Find("ui/logo")->size;
    Offer("patch/art/ui/logo.svg", Logo(30));
    Web::patience = 0.003;
    world->web.onTheWay = [](const WebServer::Request& request, WebServer::Reply& reply) {
        if (request.path.ends_with("/patch")) reply.body = "torn";
    };
    const auto again = [this] {
        Tap("HotFixDownloadFailMenu/Content/Btn_1");
        Until([this] { return !Failed(); });
    };
    Run();
    ASSERT_TRUE(Failed());
    world->web.down = true;  // now not even the list can be had
    Run(again);
    ASSERT_TRUE(Failed());
    world->web.down = false;
    // The list can be had again but the bundle is still torn, so the start completes with the
    // picture the game came with.
    Run(again);              // the question comes anew, and its button works
    EXPECT_EQ(completed, 1);
    EXPECT_EQ(Pictures::Find("ui/logo")->size, shipped);
    // A relaunch would bring to light a broken patch that had been noted as installed.
    RelaunchAtServer();
    EXPECT_EQ(Pictures::Find("ui/logo")->size, shipped);
}

TEST_F(HotfixTest, NamesFromOutsideStayInTheirFolder) {
    Offer("patch/art/ui/logo.svg", Logo(30));
    world->web.onTheWay = [](const WebServer::Request& request, WebServer::Reply& reply) {
        // Name=" is six characters long, so the dots land directly before the name and give
        // ../patch.
        if (const auto name = reply.body.find("Name=\"patch"); request.path.ends_with("/ServerInfo.xml")) reply.body.insert(name + 6, "../");
    };
    Run();
    EXPECT_TRUE(Failed());
    world->web.onTheWay = [](const WebServer::Request& request, WebServer::Reply& reply) {
        if (request.path.ends_with("/ServerInfo.xml")) reply.body = "<ServerInfo/>";
        // The value of changeFileDic is itself a text holding JSON, hence the escaped quotes. One
        // name leads out of the folder, the other belongs to no table.
        if (request.path == "/checkClientJsonData/") reply.body = R"({"changeFileDic": "{\"../accounts\": \"1\", \"Unheard\": \"2\"}"})";
    };
    Run();
    EXPECT_EQ(completed, 1);
    EXPECT_EQ(world->web.asked.back(), "/checkClientJsonData/") << "nothing is fetched under such a name";
}

TEST_F(HotfixTest, TheGamesOwnBundlesAreUnpackedOnce) {
    const std::string package = Path("package/");
    Files::Write(package + "Version.txt", "version|2.8.7;package|x");
    // Both files are one byte long, as the list says, so the digest alone shows that bad holds
    // something else.
    Files::Write(package + "ABMD5.json", Json::object({{"ABMD5List", Json::array({Json::object({{"Name", "good"}, {"Md5", Digest::Md5("G")}, {"Size", 1}}),
                                                                                  Json::object({{"Name", "bad"}, {"Md5", Digest::Md5("B")}, {"Size", 1}})})}}).dump());
    Files::Write(package + "good", "G");
    Files::Write(package + "bad", "?");
    HotPatchManager::SetPackage(package);
    // Announced before the run. One damaged bundle is reported and left out, while the other is
    // unpacked and the start completes.
    ExpectError("UnPack Error bad");
    Run();
    HotPatchManager::SetPackage("");
    EXPECT_EQ(completed, 1);
    EXPECT_EQ(Files::Read(Path("Origin/good")), "G");
    EXPECT_FALSE(Files::Exists(Path("Origin/bad")));
}

TEST_F(HotfixTest, WithoutANetworkThePlayerHasAChoice) {
    Device::online = false;
    Run();
    EXPECT_TRUE(Failed());
    Picture("patch-failed");
    EXPECT_EQ(Need("HotFixDownloadFailMenu/Content/FailCode").Get<Text>()->text, "（错误码 101）");
    Device::online = true;
    world->web.down = true;
    // The menu of the first failure is closed by hand; left open, it would make the next Run stop
    // at once. Code 101 is a device without a network, 102 a service that cannot be reached.
    UIStart::Current()->hotFixDownloadFailMenu->DoHide();
    Run();
    EXPECT_EQ(Need("HotFixDownloadFailMenu/Content/FailCode").Get<Text>()->text, "（错误码 102）");
}

TEST_F(HotfixTest, TheScreens) {
    // A 4:3 screen, a very wide one and 16:9.
    for (const Vec2 size : {Vec2{1024, 768}, Vec2{1408, 576}, Vec2{1024, 576}}) {
        Resize(static_cast<int>(size.x), static_cast<int>(size.y));
        UIStart& start = *UIStart::Current();
        int agreed = 0;
        start.hotFixDownLoadMenu->DoShowTip_1("2.8.7", "12", "圣诞布置上线啦！\n· 大堂里多了一棵猫爬圣诞树\n· 厨房新菜：姜饼小鱼\n· 修好了总是漏水的猫碗", 2, [&] { ++agreed; });
        Advance(1.1);
        Picture("patch");
        EXPECT_EQ(Need("HotFixDownLoadMenu/Content/Tip_1/Word").Get<Text>()->text, "更新包大小为 2.00 M，现在开始下载吗？");
        Tap("HotFixDownLoadMenu/Content/AniSpine");
        // The button is pressed twice in a row, and the download must be agreed to once.
        for (int i = 0; i < 2; ++i) Tap("HotFixDownLoadMenu/Content/Btn");
        Advance(1);
        EXPECT_EQ(agreed, 1);
        // The progress is cut and not rounded: 0.456 shows as 45%.
        start.hotFixDownLoadMenu->DoShowTip_2(0.456f, 512);
        GameObject& strip = *Templates::Instantiate("UIHotfix", &Need("Canvas"));
        strip.Get<UIHotfix>()->InitData();
        Advance(0.5);
        Picture("patch-progress");
        EXPECT_EQ(Need("HotFixDownLoadMenu/Content/Tip_2/Word").Get<Text>()->text, "更新包下载中,  进度 45%（512.00 kb/s）");
        strip.Destroy();
        start.hotFixDownLoadMenu->DoHide();
        // The end comes first and the present second, here 10000 seconds apart.
        start.offlineAnnouncementMenu->DoShow(1'700'010'000, 1'700'000'000);
        Advance(1);
        Picture("maintenance");
    }
}

TEST_F(HotfixTest, AMaintenanceTellsWhenItEndsAndThenLetsIn) {
    // This moment is 01:00 UTC, so the expected hours are those of a clock eight hours ahead of
    // it.
    constexpr std::int64_t now = 1'700'010'000;  // 2023-11-15 09:00
    const struct {
        std::int64_t left;
        const char *end, *countdown;
    } cases[] = {{-now, "还没有定下来", "（请过一会儿再来看看）"},
                 {0, "今天 9 点 0 分", "（维护已结束，请点击尝试连接）"},
                 {3620, "今天 10 点 0 分", "（剩余 1小时 20秒）"},
                 {3900, "今天 10 点 5 分", "（剩余 1小时 5分）"},
                 {63000, "明天 2 点 30 分", "（剩余 17小时 30分）"},
                 {16 * 86400 + 60, "12月1日 9 点 1 分", "（剩余 384小时 1分）"}};
    OfflineAnnouncementMenu& menu = *UIStart::Current()->offlineAnnouncementMenu;
    for (const auto& one : cases) {
        menu.DoShow(now + one.left, now);
        EXPECT_EQ(menu.Need<Text>("Content/Tip/Time_1").text, one.end);
        EXPECT_EQ(menu.Need<Text>("Content/Tip/LeftTime").text, one.countdown);
    }
    // Ten seconds are left: after 1.1 the button must not let the player in, after 11.1 it must.
    menu.DoShow(now + 10, now);
    Advance(1.1);
    Tap("OfflineAnnouncementMenu/Content/Btn_2");
    EXPECT_TRUE(Shown("OfflineAnnouncementMenu"));
    Advance(10);
    Tap("OfflineAnnouncementMenu/Content/Btn_2");
    EXPECT_FALSE(Shown("OfflineAnnouncementMenu"));
}
