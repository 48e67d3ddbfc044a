// Notices, the overlay of requests, and what comes from the web.
#include "core/DateUtils.h"
#include "core/SceneManager.h"
#include "engine/Files.h"
#include "engine/Template.h"
#include "engine/Text.h"
#include "game/start/UIEnterTip.h"
#include "game/story/NewStoryManager.h"
#include "support/PurseGame.h"
#include "ui/popups/CommonShutdownTip.h"
#include "ui/popups/UINewsBox.h"
#include "ui/widgets/HttpImage.h"

class NoticeTest : public PurseGame {};

TEST_F(NoticeTest, AShutdownShowsItselfInTheLastMinutesAndCannotBePutAwayAtTheEnd) {
    const std::string banner = "CommonShutdownTip/Content", hide = banner + "/Hide";
    const std::int64_t start = DateUtils::GetNowTimeUnix();
    // Waits for the rest up to a moment counted from the start, so the time spent on taps and
    // pictures does not add up.
    const auto until = [&](int second) { Wait(static_cast<double>(start + second - DateUtils::GetNowTimeUnix())); };
    PopUp<CommonShutdownTip>().DoShow(start + 400);
    until(90);
    // 310 seconds are left, which is still too early for the banner.
    EXPECT_FALSE(Shown(banner));
    until(275);
    const std::string left = Need(banner + "/LeftTime/Text").Get<Text>()->GetText();
    // At 275 of 400 seconds 125 are left. The clock counts whole seconds, so one more is accepted.
    EXPECT_TRUE(left == "剩余2分5秒" || left == "剩余2分6秒") << left;
    Picture("shutdown");
    Tap(hide);
    until(330);
    EXPECT_FALSE(Shown(banner));
    // With 55 seconds left the banner returns although it was put away, and it no longer offers
    // the button to hide it.
    until(345);
    EXPECT_TRUE(Shown(banner));
    EXPECT_FALSE(Shown(hide));
    PopUp<CommonShutdownTip>().DoHide();
    EXPECT_FALSE(Shown(banner));
    // The moment has already come, so DoShow must not bring up a countdown.
    PopUp<CommonShutdownTip>().DoShow(start);
    EXPECT_FALSE(Shown("CommonShutdownTip")) << "it is over";
}

TEST_F(NoticeTest, ARequestBlocksTouchesAndEndsInANewStartWhenNobodyAnswers) {
    Login();
    std::string heard;
    Pay(-1, heard);
    EXPECT_TRUE(Shown("UpLoadingMenu"));
    // The overlay blocks at once, but its content stays hidden, so a quick answer causes no
    // flicker.
    EXPECT_FALSE(Shown("UpLoadingMenu/Content"));
    Advance(0.5);
    // Both must hold: an answer was heard and the overlay has gone.
    EXPECT_FALSE(heard.empty() || Shown("UpLoadingMenu"));

    SceneManager::GetInstance().ShowUpLoading(true);   // one that the server has forgotten
    Wait(20);
    SceneManager::GetInstance().ShowUpLoading(true);   // a second one does not begin the time anew
    EXPECT_TRUE(Shown("UpLoadingMenu/Content"));
    // 20 + 7 = 27 seconds since the first call. Had the second call begun the time anew, the
    // overlay would still be up after 7, as it was after 20.
    Wait(7);
    EXPECT_FALSE(Shown("UpLoadingMenu"));
    EXPECT_EQ(Need("CommonErrorMenu/Content/Title").Get<Text>()->GetText(), "哎呀，网络出现异常~");
}

TEST_F(NoticeTest, NewsOffersWhatItIsGiven) {
    std::string heard;
    const std::function<void()> yes = [&] { heard += "y"; }, no = [&] { heard += "n"; };
    Life owner;
    auto& box = PopUp<UINewsBox>();
    const std::string line = "猫咪们准备了新的点心，要不要去看看？";
    // The three forms differ in what they are given: a line alone, a line with one answer that may
    // be closed, and one with both answers that has to be decided.
    const std::function<void()> plain = [&] { box.DoShow(line); }, mayClose = [&] { box.DoShow(line, owner, yes); }, mustChoose = [&] { box.DoShow(line, owner, yes, no); };
    const struct {
        std::function<void()> show;
        bool close, answers;
        const char *tap, *heard;
    } cases[] = {{plain, true, false, "Button", ""}, {mayClose, true, true, "Yes", "y"}, {mayClose, true, true, "No", ""}, {mustChoose, false, true, "No", "n"}};
    for (const auto& one : cases) {
        heard.clear();
        one.show();
        Advance(0.05);
        // The plain button appears where the box may be closed without an answer; with both
        // answers given it must be missing.
        EXPECT_EQ(Shown("NewsBox/Button"), one.close);
        EXPECT_EQ(Shown("NewsBox/Yes"), one.answers);
        EXPECT_EQ(Shown("NewsBox/No"), one.answers);
        if (one.answers) Picture("filled news");
        Tap(std::string("NewsBox/") + one.tap);
        EXPECT_EQ(heard, one.heard);
        EXPECT_FALSE(Shown("NewsBox"));
    }
    auto& stories = Manager<NewStoryManager>();
    // While a story plays, news is held back; the same call shows the box once the story is over.
    for (const bool playing : {true, false}) {
        stories.isPlayingStory = playing;
        box.DoShowNews("旅馆来客人啦");
        EXPECT_EQ(Shown("NewsBox"), !playing);
    }
}

TEST_F(NoticeTest, APictureFromTheWebStaysUntilTheServerHasANewerOne) {
    const auto picture = [](const char* color) { return std::string(R"(<svg xmlns="http://www.w3.org/2000/svg" width="20" height="20"><rect width="9" height="9" fill=")") + color + R"("/></svg>)"; };
    const std::string monday = "Mon, 04 Jan 2027 10:00:00 GMT", file = Files::Persistent() + "Image/ActPic/ActPic_6.png";
    WebServer::Reply reply;
    std::string asked;
    // The handler reads `reply` by reference, so each case sets its own answer, and it notes the
    // date the game sent along, or an empty text if none.
    WebServer::On("/Image/ActPic/", [&](const WebServer::Request& request) {
        const auto date = request.headers.find("if-modified-since");
        asked = date == request.headers.end() ? "" : date->second;
        return reply;
    });
    GameObject& node = GameObject::Create("picture", &Need("Canvas"));
    const Image& image = node.Add<Image>();
    HttpImage& remote = node.Add<HttpImage>();
    remote.url = world->web.Address();
    // The order matters, since each case starts from what the former one left. A damaged picture
    // stores neither file nor date, so "later" is never sent. A good one without a date removes
    // the old date, and the last request goes out without any.
    const struct {
        const char* name;
        WebServer::Reply reply;
        const char *result, *asked;
    } cases[] = {{"nothing there", {404, "no", "text/plain"}, "none", ""},
                 {"a damaged first one", {200, "<svg", "image/png"}, "none", ""},
                 {"the first", {200, picture("#f00"), "image/png", monday}, "new", ""},
                 {"unchanged", {304, ""}, "kept", monday.c_str()},
                 {"a damaged newer one", {200, "<svg", "image/png", "later"}, "kept", monday.c_str()},
                 {"a newer one without a date", {200, picture("#0f0"), "image/png"}, "new", monday.c_str()},
                 {"failing", {500, ""}, "kept", ""}};
    for (const auto& one : cases) {
        SCOPED_TRACE(one.name);
        reply = one.reply;
        std::string result;
        // The callbacks append, so a request that ended in two of them would read "newkept" and
        // fail.
        remote.SetImage([&] { result += "new"; }, [&] { result += "kept"; }, [&] { result += "none"; });
        Advance(0.5);
        EXPECT_EQ(result, one.result);
        EXPECT_EQ(asked, one.asked);
        EXPECT_EQ(image.Enabled(), result != "none");
    }
    // Neither the damaged picture nor the failure touched the file: it holds the last good one.
    EXPECT_EQ(Files::Read(file), picture("#0f0"));
    // The first handler holds references to locals of this test, so it is replaced before they go
    // out of scope.
    WebServer::On("/Image/ActPic/", [](const WebServer::Request&) { return WebServer::Reply{404, ""}; });
}

TEST_F(NoticeTest, ALostConnectionAsksForPatienceFirstAndAnErrorEndsInANewStart) {
    SceneManager& scene = SceneManager::GetInstance();
    scene.PushUIPanel("NetworkBox");
    const std::string again = "NetworkBox/Board/YesBtn";
    // The button to try again appears between 9 and 11 seconds, and tapping it hides it again for
    // a new wait.
    Wait(9);
    EXPECT_FALSE(Shown(again));
    Wait(2);
    Tap(again);
    EXPECT_FALSE(Shown(again));
    scene.PopUIPanel();

    scene.PushUIPanel("ErrorBox", {std::string("猫咪把毛线球推下了楼梯")});
    Advance(1);
    Picture("filled error");
    Tap("ErrorBox/BtnList/CancleBtn");
    Advance(0.1);
    EXPECT_TRUE(Shown("Loading"));
}

TEST_F(NoticeTest, WhoHasAgreedOnceIsNotAskedAgain) {
    int agreed = 0;
    // Each call builds a new node, so the second one can know of the consent solely from what was
    // stored.
    const auto ask = [&] { Templates::Instantiate("EnterTipNode", &Need("Canvas"))->Need<UIEnterTip>().CheckShow([&] { ++agreed; }); };
    ask();
    Tap("EnterTipNode/Content/UserBtn");
    Advance(0.05);
    Picture("filled agreement");
    Tap("EnterTipNode/BlackBG 490 0");
    EXPECT_FALSE(Shown("EnterTipNode/Content/UserTipView"));
    Tap("EnterTipNode/Content/PrivacyBtn");
    App::onBack();                                 // puts away what is read, and answers nothing
    EXPECT_FALSE(Shown("EnterTipNode/Content/PrivateTipView"));
    EXPECT_TRUE(Shown("EnterTipNode"));
    EXPECT_EQ(agreed, 0);
    Tap("EnterTipNode/Content/DoneBtn");
    EXPECT_EQ(agreed, 1);
    ask();
    // Counted without a tap: the callback ran straight from CheckShow, and the node puts itself
    // away.
    EXPECT_EQ(agreed, 2);
    Advance(0.05);
    EXPECT_FALSE(Shown("EnterTipNode"));
}
