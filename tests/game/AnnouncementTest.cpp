/*
 * Plays the announcements through their manager and their menu, against a web server inside the
 * test world. SetUp() writes the list that an undisturbed request gets, and Answer() puts another
 * reply in its way until it is replaced or taken off. Fetch() sends one request, lets the time for
 * it pass and boils the outcome down to one string, so that a test can compare ids, order and
 * failure in a single line. Read marks and the last good list live in the manager, so the order of
 * fetching, reading, logging in and relaunching matters within a test.
 */
#include "core/DateUtils.h"
#include "core/SceneManager.h"
#include "engine/Controls.h"
#include "engine/Device.h"
#include "engine/Text.h"
#include "engine/Time.h"
#include "game/announcement/AnnouncementManager.h"
#include "game/messages/MessageManager.h"
#include "support/ServerGame.h"

class AnnouncementTest : public ServerGame {
protected:
    // menu has to come first, because list and page are built from it. Below list stands one
    // button for each announcement, below page the text of the one that is open.
    const std::string menu = "AnnouncementMenu", list = menu + "/ContentNode/PageView/PageScrollView/Viewport/Content", page = menu + "/ContentNode/ContentViewList";
    // What the last Fetch() came to: "nothing" while no callback has come, "failed" after an
    // error, otherwise the ids with a blank after each. An empty string is therefore a good answer
    // with no announcement in it.
    std::string heard;

    void SetUp() override {                       // all that we have told so far
        ServerGame::SetUp();
        Json all = Json::parse(Files::ReadShipped("local/announcements.json").value());
        // Each end is moved to an hour from now, so that the result does not hang on the day the
        // tests are run.
        for (Json& one : all.at("announcementList").items()) one.set("endTime", GameServer::Now() + 3600);
        Files::Write(Files::Persistent() + "announcements.json", all.dump());
    }
    static AnnouncementManager& News() { return AnnouncementManager::GetInstance(); }
    void Answer(int status, const std::string& body) {
        // Status and body are copied into the hook, since it is called long after Answer() has
        // returned. Requests for other paths keep the reply they had.
        world->web.onTheWay = [=](const WebServer::Request& request, WebServer::Reply& reply) {
            if (request.path.starts_with("/bulletin/")) reply = {status, body};
        };
    }
    // The ids as they are listed, or why there are none.
    std::string Fetch() {
        // Set before the request, so that silence can be told from an empty list.
        heard = "nothing";
        News().ReqGetNewAnnouncement(
            &listener,
            [this] {
                // Clears the "nothing" first, as the ids are appended in the order in which the
                // dictionary holds them.
                heard.clear();
                for (const auto& [id, announcement] : News().allAnnouncementDic) heard += id + " ";
            },
            [this](const std::string&) { heard = "failed"; });
        // The callbacks run in here. Without it the function would return "nothing".
        Advance(0.5);
        return heard;
    }
    // Static, so that a hook without captures can call it too.
    static std::string List(const std::string& entries) { return R"({"announcementList": [)" + entries + "]}"; }
};

TEST_F(AnnouncementTest, OnlyWhatRunsTheseDaysIsTold) {
    EXPECT_EQ(Fetch(), "winter repairs welcome ");
    // SetUp() put the ends 3600 seconds ahead, so 3601 is just past the last of them. Now() counts
    // seconds and the clock takes milliseconds, hence the factor.
    Time::UseManualClock((GameServer::Now() + 3601) * 1000);
    EXPECT_EQ(Fetch(), "");
    SceneManager::GetInstance().PushUIPanel("Announcement/AnnouncementMenu");
    Advance(1);
    EXPECT_TRUE(Shown(menu + "/ContentNode/Empty"));
}

TEST_F(AnnouncementTest, APlayerReadsWhatIsNew) {
    EXPECT_EQ(Fetch(), "winter repairs welcome ");
    EXPECT_TRUE(News().CheckNeedShow());
    SceneManager::GetInstance().PushUIPanel("Announcement/AnnouncementMenu");
    Advance(1);
    Picture("filled announcements 1");
    // Nobody has pressed anything yet: opening the menu shows the first entry and marks it as
    // read. CheckNeedShow() then turns false although "welcome" is still unread.
    EXPECT_TRUE(News().CheckHasRead("winter"));
    EXPECT_FALSE(News().CheckHasRead("welcome"));
    EXPECT_FALSE(News().CheckNeedShow());
    EXPECT_EQ(Need(page).ChildCount(), 1);

    std::string opened;
    // The hook writes into a local variable, so it is taken off again right after the link has
    // been pressed.
    Device::browser = [&](const std::string& url) { opened = url; };
    // Entry 0 came up with the menu, which leaves 1 and 2. One child below page after each press
    // means that the former text has made way for the new one.
    for (int i = 1; i < 3; ++i) {
        Need(list).Child(i).Need<Button>().Press();
        Advance(0.5);
        Picture("filled announcements " + std::to_string(i + 1));
        EXPECT_EQ(Need(page).ChildCount(), 1);
        for (const Text* text : Need(page).GetInChildren<Text>()) EXPECT_FALSE(text->Spills()) << text->GetText();
    }
    GameObject& window = Need(page + "/AnnouncementContentView/ContentScrollView");
    // Noted before scrolling. At the normalized position {0, 0} the end of the text is in view, so
    // the content must have moved up and its y must have grown.
    const Vec2 top = window.Need("Viewport/Content").WorldPosition();
    window.Need<ScrollView>().SetNormalized({0, 0});
    Advance(0.2);
    EXPECT_GT(window.Need("Viewport/Content").WorldPosition().y, top.y);
    Picture("filled announcements end");
    window.Need<Button>("Viewport/Content/ContentNode/LinkText").Press();
    Device::browser = nullptr;
    EXPECT_EQ(opened, world->web.Address() + "/in-app/v1/categories/");

    // This entry has neither a start nor an end time and is listed all the same.
    world->web.onTheWay = [](const WebServer::Request&, WebServer::Reply& reply) { reply = {200, List(R"({"announcementID": "new", "title": "t", "pageTitle": "p"})")}; };
    Fetch();                                      // the list changes while the menu is open
    Need(list).Child(0).Need<Button>().Press();
    Tap(menu + "/ContentNode/Hint");            // beside the board
    Advance(0.5);
    EXPECT_FALSE(Shown(menu));
    SceneManager::GetInstance().PushUIPanel("Announcement/AnnouncementMenu");
    Advance(0.5);
    // The menu is built anew from the changed list, so one button stands where there were three,
    // and its entry is read by being shown.
    EXPECT_EQ(Need(list).GetInChildren<Button>(false).size(), 1u);
    EXPECT_TRUE(News().CheckHasRead("new"));
}

TEST_F(AnnouncementTest, TheBoardAsksForThemWhenNobodyHas) {
    // No Fetch() goes before, so the text can only come from a request that the menu has made
    // itself.
    SceneManager::GetInstance().PushUIPanel("Announcement/AnnouncementMenu");
    Advance(1);
    EXPECT_EQ(Need(page).ChildCount(), 1);
}

TEST_F(AnnouncementTest, UnreadOnesComeFirstThenTheNewest) {
    // "a" comes twice, once with its start time as a string and once as a number, and is listed
    // once. By start time the order is b (5000000002), a (5000000001), c (4000000000). Once b is
    // read it goes behind c, although it is the newest.
    Answer(200, List(R"({"announcementID": "a", "startTime": "5000000001"}, {"announcementID": "b", "startTime": 5000000002}, {"announcementID": "c", "startTime": 4000000000},
                        {"announcementID": "a", "startTime": 5000000001})"));
    EXPECT_EQ(Fetch(), "b a c ");
    News().AddHasReadAnnouncement("b");
    EXPECT_EQ(Fetch(), "a c b ");
    // Announces the error that the next call reports for an id that is not in the list, so it has
    // to stand before that call.
    ExpectError("该公告ID不存在");
    News().AddHasReadAnnouncement("gone");
}

TEST_F(AnnouncementTest, ADamagedAnswerLeavesTheLastGoodOne) {
    const std::string good = "winter repairs welcome ";
    // Nothing good has been fetched so far, so there is nothing to fall back on and the failure is
    // passed on.
    Answer(500, "");
    EXPECT_EQ(Fetch(), "failed");
    world->web.onTheWay = nullptr;
    EXPECT_EQ(Fetch(), good);
    // Written out before the relaunch, so that the new run has a last good list even though its
    // first answer is a bad one.
    News().SaveAllShowAnnouncement();
    RelaunchAtServer();
    // In turn: an error status, a page that is no JSON, an empty body, an array instead of an
    // object, an object without the list, and a list that is a number.
    const struct { int status; const char* body; } cases[] = {{404, "<html>"}, {200, "<html>"}, {200, ""}, {200, "[]"}, {200, R"({"code": 7})"}, {200, R"({"announcementList": 3})"}};
    for (const auto& one : cases) {
        Answer(one.status, one.body);
        EXPECT_EQ(Fetch(), good) << one.status << " " << one.body;
    }
    // The number before the # chooses the look of a line, as the colour around "c" shows. "c"
    // stands fourth here but ends up at index 1, so only one of the three lines before it leaves a
    // block.
    Answer(200, List(R"({"announcementID": "x", "content": ["1#a", "7#b", "", "2#c"]})"));
    EXPECT_EQ(Fetch(), "x ");
    const auto& blocks = News().allAnnouncementDic.At("x").allContentDic;
    // An assertion that ends the test, because the next line reads by index.
    ASSERT_EQ(blocks.size(), 3u);                 // with the empty lines at the end
    EXPECT_EQ(blocks[1].contentText, "<color=#617CEA>c</color>");
}

TEST_F(AnnouncementTest, EachPlayerHasReadWhatThisOneHasRead) {
    Login("one");
    Fetch();
    News().AddHasReadAnnouncement("winter");
    GameManager::GetInstance().Relogin();
    Advance(3);
    // Asked before anybody logs in again: the marks of the last player still hold. Only the login
    // of "two" exchanges them.
    EXPECT_TRUE(News().CheckHasRead("winter"));
    Login("two");
    EXPECT_FALSE(News().CheckHasRead("winter"));
    Fetch();
    News().AddHasReadAnnouncement("repairs");
    GameManager::GetInstance().Relogin();
    Advance(3);
    Login("one");
    EXPECT_TRUE(News().CheckHasRead("winter"));
    // "repairs" was read by "two", and must not turn up among the marks of "one".
    EXPECT_FALSE(News().CheckHasRead("repairs"));
}

TEST_F(AnnouncementTest, TwoWhoAskAtTheSameTimeBothHear) {
    int answers = 0;
    // Both requests are made before any time passes, so the second one finds the first still
    // unanswered. Each has its own callback, and neither may be dropped.
    for (int i = 0; i < 2; ++i) News().ReqGetNewAnnouncement(&listener, [&] { ++answers; }, [](const std::string&) {});
    Advance(0.5);
    EXPECT_EQ(answers, 2);
}

TEST_F(AnnouncementTest, EachDayBringsNewOnesToAGameThatStaysOpen) {
    Login();
    EXPECT_TRUE(News().allAnnouncementDic.Empty());
    // Written after the login, while the dictionary is still empty, so "new" can only get there by
    // a later request.
    Files::Write(Files::Persistent() + "announcements.json", List(R"({"announcementID": "new"})"));
    // One second before midnight: the start of the day plus a whole day less one, in seconds, then
    // turned into milliseconds. The four seconds that follow lead into the next day.
    Time::UseManualClock((DateUtils::GetDayStart(Time::DeviceMilliseconds() / 1000) + DateUtils::Day - 1) * 1000);
    Advance(4);
    EXPECT_TRUE(News().allAnnouncementDic.Contains("new"));
}

TEST_F(AnnouncementTest, ARedDotStandsWhileSomethingIsUnread) {
    const auto dot = [] { return MessageManager::GetInstance().CheckRedDotMessageKey(RD_29()); };
    Fetch();                                      // on the start screen
    Login();
    EXPECT_TRUE(dot());
    // The dot goes out only when the last of the three is read.
    for (const char* id : {"winter", "repairs", "welcome"}) News().AddHasReadAnnouncement(id);
    EXPECT_FALSE(dot());
    // An unread id in a fresh list lights the dot again, without another login.
    Answer(200, List(R"({"announcementID": "new"})"));
    Fetch();
    EXPECT_TRUE(dot());
}
