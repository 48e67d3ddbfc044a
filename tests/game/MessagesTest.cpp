/*
 * Checks the way of a message from its key to the screens that show it. Keys are added to
 * MessageManager, at once or for a later time, and it tells the screens through QEventSystem; the
 * fixture listens to those events and writes them down in one string. Red dots, the sliding bar
 * and the first-day news are tested on top of this, partly with achievement records that are
 * pushed from the server. The list of keys is emptied after login, so each test starts without old
 * news.
 */
#include "core/ClientMessageConst.h"
#include "core/GamePlayerData.h"
#include "core/GameTimeManager.h"
#include "core/QEventSystem.h"
#include "engine/App.h"
#include "engine/Canvas.h"
#include "engine/Text.h"
#include "game/deeds/AchievementPlayerData.h"
#include "game/items/ItemPlayerData.h"
#include "game/messages/HorBarUtil.h"
#include "game/messages/MessageLoader.h"
#include "game/messages/MessageManager.h"
#include "game/messages/RedDotChecker.h"
#include "game/story/PlayerStoryData.h"
#include "support/SdkGame.h"

class MessagesTest : public SdkGame {
protected:
    std::string heard;

    // The account has to be chosen before SetUp logs in.
    MessagesTest() { account = "new"; }
    void SetUp() override {
        SdkGame::SetUp();
        Login();
        while (!Messages().CheckRedDotMessageType("RD_24")) Advance(0.1);  // the last news of a first day to arrive
        // Walks over a copy, since removing a key changes the list that is being read. The
        // listeners are registered only afterwards, so these removals aren't heard.
        for (const std::string& news : std::vector(Messages().GetMessageKey())) Messages().RemoveMessageKey(news);
        for (const int event : {ClientMessageConst::GameMessage_Init, ClientMessageConst::GameMessage_RD, ClientMessageConst::GameMessage_HB,
                                ClientMessageConst::GameMessage_CL, ClientMessageConst::GameMessage_AW})
            QEventSystem::GetInstance().Register(event, &listener, [this](int, const Json& message) { heard += message.dump(); });
    }
    static MessageManager& Messages() { return MessageManager::GetInstance(); }
    // Hands over what was heard and empties it, so each check sees only what came since the last
    // one.
    std::string Heard() { return std::exchange(heard, ""); }
    // Each key is followed by a space, the last one too, which is why the expected strings end in
    // one.
    static std::string All() {
        std::string keys;
        for (const std::string& key : Messages().GetMessageKey()) keys += key + " ";
        return keys;
    }
    // As the server does when a line has got on.
    void Progress(const std::string& record) {
        // Keeps one record for each line: for "0#0_2#12#0" it drops those that start with "0#0_"
        // and then adds the new one. The record must contain an underscore, or the prefix is empty
        // and fits every record. The account is changed before the push, so the server's data
        // already agrees with what the client is told.
        server->For(Data<GamePlayerData>().GetPlayerID(), [&](Json& account) {
            Json& records = account.at("pages").at("3").at("achievementPlayerData").at("dataList");
            std::erase_if(records.items(), [&](const Json& old) { return old.str().starts_with(record.substr(0, record.find('_') + 1)); });
            records.push(record);
        });
        server->Push(Data<GamePlayerData>().GetPlayerID(), Json::object({{"type", 2601}, {"state", 1}, {"data", record}}));
        Advance(0.2);
    }
    // A badge is judged by its alpha, not by whether its object is active. The object must exist
    // and have a CanvasGroup.
    static bool Seen(const char* badge) { return GameObject::FindInScenes(badge)->Get<CanvasGroup>()->alpha == 1; }
};

TEST_F(MessagesTest, EveryKindComesBackFromItsKey) {
    // Each pair holds a key and what it becomes after being parsed and written again. H_4 keeps
    // its text and numbers, while H_2 comes back with only its first value.
    const struct {
        std::string key, back;
    } cases[] = {{CL_3(12).GetMessageKey(), "CL_3#12"},   {RD_9(static_cast<CollectType>(1), 4).GetMessageKey(), "RD_9#1_4"}, {RD_32("2", "105").GetMessageKey(), "RD_32#2#105"},
                 {RD_33(12, 1).GetMessageKey(), "RD_33#12#1"}, {RD_2("7").GetMessageKey(), "RD_2#7"},      {H_6(AchievementType::Develop, 1).GetMessageKey(), "H_6#3|1"},
                 {"H_4#1|abc|1|3", "H_4#1|abc|1|3"},          {"H_2#0|abc|2|5", "H_2#0||0|0"},             {"AW_2#", "AW_2#"}};
    for (const auto& one : cases) EXPECT_EQ(MessageManager::GetMessage(one.key)->GetMessageKey(), one.back) << one.key;
    // Damaged keys must still give a message object, not null.
    for (const char* damaged : {"CL_3#x", "H_4#1", "H_6#", "RD_9#4", "RD_33#"}) EXPECT_TRUE(MessageManager::GetMessage(damaged)) << damaged;
}

TEST_F(MessagesTest, TheScreensHearOfAllInTheOrderOfTheTable) {
    Messages().SendMessage();
    // Even with no messages the two numbered places and the red dot list are sent, empty, so that
    // screens can clear what they showed.
    EXPECT_EQ(Heard(), R"({}{"messageKey":"","showIndex":1}{"messageKey":"","showIndex":2}{"rdList":[]})");
    // The keys are added out of order on purpose. Only two of the three CL keys find a place,
    // CL_3#12 standing for its kind before CL_3#15. Of the AW keys one is told, and the unknown
    // RD_99# isn't passed on.
    for (const char* key : {"CL_6#", "CL_3#15", "AW_2#", "H_4#1|a|1|3", "RD_12#msg", "CL_3#12", "AW_1#9", "RD_7#", "RD_99#"}) Messages().AddMessageKey(key, 0);
    Heard();
    Messages().SendMessage();
    EXPECT_EQ(Heard(), R"({}{"messageKey":"CL_3#12","showIndex":1}{"messageKey":"CL_6#","showIndex":2}{"rdList":["RD_7#","RD_12#msg"]}{"data":"H_4#1|a|1|3"}{"data":"AW_1#9"})");
    Messages().AddMessageKey("RD_7#", 0);
    Messages().RemoveMessageKey("RD_8#");
    EXPECT_EQ(Heard(), "");                        // nothing has changed
}

TEST_F(MessagesTest, AMessageMayWaitForItsTime) {
    // RD_5 is moved from 60 seconds to 5, so it is there after 2 + 5 = 7 seconds. CL_6 is taken
    // back while it still waits and never appears. RD_8 is already due, but even that enters the
    // list only once time passes.
    const std::int64_t now = GameTimeManager::Now();
    Messages().AddMessageKey("RD_5#", now + 60);
    Messages().AddMessageKey("RD_5#", now + 5);    // the later word counts
    Messages().AddMessageKey("CL_6#", now + 5);
    Messages().RemoveMessageKey("CL_6#");
    Messages().AddMessageKey("RD_8#", now - 5);
    EXPECT_EQ(All(), "");
    Advance(2);
    EXPECT_EQ(All(), "RD_8# ");
    Advance(5);
    EXPECT_EQ(All(), "RD_8# RD_5# ");
}

TEST_F(MessagesTest, ARedDotNeedsItsFeatureAndASingleOneReplacesItsLike) {
    // Version 0 keeps the feature of RD_30 locked until the flag below opens everything.
    Data<PlayerStoryData>().playerVersion = 0;
    Messages().AddRedDotMessageKey(RD_30("12"), 0);
    EXPECT_EQ(All(), "");                          // no guild yet
    GameManager::flag_OppenAllStory = true;
    // RD_30 holds a single message, so 17 takes the place of 12, while RD_12 keeps both of its
    // panels.
    for (const char* message : {"12", "17"}) Messages().AddRedDotMessageKey(RD_30(message), 0);
    for (const char* panel : {"frd", "msg"}) Messages().AddRedDotMessageKey(RD_12(panel), 0);
    EXPECT_EQ(All(), "RD_30#17 RD_12#frd RD_12#msg ");
    EXPECT_TRUE(Messages().CheckRedDotMessageKey(RD_12("msg")));
    // RD_12 is in the list, but a type must match as a whole and not just by its beginning.
    EXPECT_FALSE(Messages().CheckRedDotMessageType("RD_1"));
    Messages().RemoveRedDot_MessageType("RD_12");
    EXPECT_EQ(All(), "RD_30#17 ");
}

TEST_F(MessagesTest, ABadgeFollowsItsMessages) {
    Data<PlayerStoryData>().playerVersion = 0;
    // Builds a badge as a page would. The object stays inactive until its field is filled, so the
    // checker first wakes with its setting in place.
    const auto badge = [](const char* name, const char* field, const char* entry) {
        GameObject& object = GameObject::Create(name);
        object.SetActive(false);
        RedDotChecker& checker = object.Add<RedDotChecker>();
        struct Setter : FieldVisitor {
            std::string wanted, text;
            void Visit(const char* name, void* value, const Kind&) override {
                // The cast is unchecked, so the field named must be a vector of strings.
                if (wanted == name) *static_cast<std::vector<std::string>*>(value) = {text};
            }
        } set;
        set.wanted = field;
        set.text = entry;
        checker.Fields(set);
        object.SetActive(true);
    };
    badge("Friends", "m_ls_MessageType", "RD_12#frd");
    badge("Suit", "m_ls_MessageKey", "RD_33#4#2");
    badge("Guild", "m_ls_MessageType", "RD_30#17");
    for (const char* key : {"RD_12#msg", "RD_33#4#1", "RD_30#17"}) Messages().AddMessageKey(key, 0);
    EXPECT_TRUE(Seen("Friends"));                  // the type alone decides
    // A checker with a full key needs exactly that key: RD_33#4#1 doesn't light the one that waits
    // for RD_33#4#2.
    EXPECT_FALSE(Seen("Suit"));
    EXPECT_FALSE(Seen("Guild"));                    // still locked
    GameObject& suit = *GameObject::FindInScenes("Suit");
    // The message arrives while the badge is inactive, so it has to look again when it is switched
    // on.
    suit.SetActive(false);
    Messages().AddMessageKey("RD_33#4#2", 0);
    suit.SetActive(true);
    EXPECT_TRUE(Seen("Suit"));
    Messages().RemoveMessageKey("RD_12#msg");
    EXPECT_FALSE(Seen("Friends"));
}

TEST_F(MessagesTest, ABadgeOfAnUnknownMessageIsNamed) {
    // The error is announced before the page is opened, since opening it is what raises it.
    ExpectError("there is no message RD_99#");
    OpenPage(R"(<Image name="Badge"><With component="RedDotChecker" m_ls_MessageType="RD_7#, RD_99#"/></Image>)");
}

TEST_F(MessagesTest, AnAchievementLightsItsDotAndSlidesTheBarIn) {
    const GameObject& bar = Need("HorBar/Bar");
    // A copy of the resting place, because bar is a reference and its position changes as it
    // slides.
    const Vec2 hidden = bar.LocalPosition();
    Progress("0#0_1#0#0");                         // not there yet
    EXPECT_EQ(All(), "");
    Progress("0#0_2#12#0");
    EXPECT_EQ(All(), "RD_7# ");                    // the bar has taken its message
    Advance(0.5);
    EXPECT_EQ(Need("HorBar/Bar/Hint/describe").Get<Text>()->GetText(), "大成功！“分享旅馆10次”成就达成！");
    // The bar has come down by 76 from where it was hidden.
    EXPECT_EQ(bar.LocalPosition().y, hidden.y - 76);
    Picture("bar hint");
    Progress("0#0_2#13#1");                        // told once
    Progress("0#1_1#1#0");
    EXPECT_EQ(All(), "RD_7# H_6#0|1 ");            // one at a time
    Advance(3);                                    // the next one by itself
    EXPECT_EQ(All(), "RD_7# ");
    EXPECT_EQ(Need("HorBar/Bar/Hint/describe").Get<Text>()->GetText(), "大成功！“看小广告1个”成就达成！");
}

TEST_F(MessagesTest, TheBarKnowsItsPlaceWhenAPhoneIsFolded) {
    // Half the canvas height is the upper edge, and the bar's lower edge is its centre minus half
    // its height. With a canvas of 768, a centre at 346 and a height of 76, it is 384 - 308 = 76
    // that shows. Zero or less means fully hidden.
    const auto sticksOut = [] {                    // below the upper edge
        const GameObject& bar = *GameObject::FindInScenes("HorBar/Bar");
        return Screen::CanvasSize().y / 2 - (bar.WorldPosition().y - bar.Size().y / 2);
    };
    // The second pass changes the height after the bar has already been used, so it must find its
    // shown and hidden places anew.
    for (const auto& [height, record] : {std::pair(768, "0#0_2#12#0"), std::pair(576, "0#1_1#1#0")}) {
        Screen::SetSize(1024, height);
        Advance(0.1);
        Progress(record);
        Advance(1);
        EXPECT_GT(sticksOut(), 50) << height;
        Advance(3);
        EXPECT_LE(sticksOut(), 0) << height;
    }
}

TEST_F(MessagesTest, WhatWasTakenBeforeItsNoticeKeepsNoOtherBack) {
    // This one takes the bar, which makes the following ones wait. Their lines then move on to a
    // further stage, so their notices are out of date when their turn comes. The bar must pass
    // over them and still announce 2_1.
    Progress("0#1_1#1#0");
    Progress("0#0_4#50#0");                        // these two wait
    Progress("0#3_1#9999#0");
    Progress("0#0_5#50#0");                        // the last stage, and one in the middle
    Progress("0#3_2#0#0");
    Advance(3);
    Progress("0#2_1#1#0");
    Advance(1);
    EXPECT_EQ(Need("HorBar/Bar/Hint/describe").Get<Text>()->GetText(), "大成功！“" + Table<AchievementLoader>().GetAchievementDataDescribe(AchievementType::All, "2_1") + "1天”成就达成！");
    EXPECT_EQ(All(), "RD_7# ");
}

TEST_F(MessagesTest, TheBarOutlivesTheLoginThatItsMessageCameWith) {
    HorBarUtil::Open();
    Progress("0#0_2#12#0");
    // The bar is in the middle of its message when the login is replaced. It must finish and be
    // ready for the first message of the next login.
    GameManager::GetInstance().Relogin();          // while it announces
    Advance(4);
    Login();
    Progress("0#1_1#1#0");
    Advance(1);
    EXPECT_EQ(Need("HorBar/Bar/Hint/describe").Get<Text>()->GetText(), "大成功！“看小广告1个”成就达成！");
}

TEST_F(MessagesTest, TheBarKnowsThreeWaysToSayIt) {
    HorBarUtil& bar = HorBarUtil::Open();
    // Two of four: the second star is lit, the third isn't, and the fifth is hidden because only
    // four are needed.
    bar.InitHorBar(std::make_unique<H_2>("名望任务", 2, 4));
    EXPECT_FALSE(Need("HorBar/Bar").Find("StarProg/Star_5")->ActiveSelf());
    EXPECT_TRUE(Shown("HorBar/Bar/StarProg/Star_2/On"));
    EXPECT_FALSE(Shown("HorBar/Bar/StarProg/Star_3/On"));
    Advance(0.5);
    Picture("bar stars");
    auto text = std::make_unique<H_4>();
    text->horMsgCommonRef = {HorBarMode::TextMode, "收集花园里的蝴蝶标本", 12, 30};
    // The bar takes ownership of the message, so text is empty after this line.
    bar.InitHorBar(std::move(text));
    EXPECT_EQ(Need("HorBar/Bar/TextProg/Count").Get<Text>()->GetText(), "12/30");
    Advance(0.5);
    Picture("bar text");
}

TEST_F(MessagesTest, ANewFaceIsANewsUntilItIsLookedAt) {
    auto& bag = Data<ItemPlayerData>();
    // Not every item is news: 17_1 leaves the list empty, while 19_2 below brings RD_16.
    bag.AddItem("17_1", 1, ItemUsage::Debug, &listener);
    Advance(0.3);
    EXPECT_EQ(All(), "");
    bag.AddItem("19_2", 1, ItemUsage::Debug, &listener);
    Advance(0.3);
    EXPECT_EQ(All(), "RD_16# ");
    RelaunchAtServer();
    Login();
    EXPECT_TRUE(Messages().CheckRedDotMessageType("RD_16"));
    // The bag is fetched again after the relaunch instead of using the earlier reference.
    auto& later = Data<ItemPlayerData>();
    later.ClearNewTag(ItemType::Avatar);
    // Clearing the tag is followed by a new check, and after both the dot is gone.
    later.CheckUserProfileRD();
    EXPECT_FALSE(Messages().CheckRedDotMessageType("RD_16"));
}

TEST_F(MessagesTest, TheCustomerServiceIsAskedNowAndThen) {
    const char* answer = "true";
    // Captures answer by reference, so changing it later changes what the server replies.
    WebServer::On("/api/2/unread", [&](const WebServer::Request&) { return WebServer::Reply{200, answer}; });
    GameManager::CurrentScene = Scene::Indoor;
    // Forty minutes and two seconds pass in frames of one second, with the scene set to Indoor,
    // until the question has been asked by itself. The second time it is asked directly, without
    // the wait.
    for (int second = 0; second < 2402; ++second) App::Frame(1);
    Advance(0.3);
    EXPECT_TRUE(Messages().CheckMessageKey("RD_13#"));
    answer = "false";
    Sdk().CheckRD_CustomSystem();
    Advance(0.3);
    EXPECT_FALSE(Messages().CheckMessageKey("RD_13#"));
    // The scene is static and would otherwise stay Indoor for the tests that follow.
    GameManager::CurrentScene = Scene::Init;
}
