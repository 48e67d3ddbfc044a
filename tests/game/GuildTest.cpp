// The guild as its members live it: they find one, offer things, buy, talk and rule.
#include "core/DateUtils.h"
#include "core/SceneManager.h"
#include "core/Steps.h"
#include "engine/Controls.h"
#include "engine/Time.h"
#include "game/guild/GuildLoader.h"
#include "game/guild/GuildPlayerData.h"
#include "game/items/ItemBagMenu.h"
#include "game/items/ItemPlayerData.h"
#include "game/messages/MessageManager.h"
#include "local/Guilds.h"
#include "local/Handlers.h"
#include "local/Players.h"
#include "support/ServerGame.h"
#include "ui/lists/LoopScroll.h"

// Logs in before each test and gives short ways to the player's guild data, the bag and the red
// dot of the talk. Tests change the server's guilds directly where the interface would take too
// long, and the client learns of it by a request or a push.
class GuildTest : public ServerGame {
protected:
    void SetUp() override {
        ServerGame::SetUp();
        Login();
    }
    static GuildPlayerData& Mine() { return Data<GuildPlayerData>(); }
    static const GuildState& State() { return Mine().guildState; }
    static int Bag(const std::string& item) { return Data<ItemPlayerData>().GetItemAmount(item); }
    static bool Dot() { return MessageManager::GetInstance().CheckRedDotMessageType("RD_30"); }  // of the talk
    // The player id is kept as text, while the guilds on the server know their members by number.
    int Me() const { return std::atoi(KbeConfigConst::playerID.c_str()); }
    // Into the large one, as what the test needs.
    void Join(int guild, int position) {
        // Goes past the rules for joining by working on the server's records. The client knows
        // nothing of it until it asks for the guild's info below.
        server->For(KbeConfigConst::playerID, [&](Json&) {
            Guilds guilds(*server);
            guilds.Join(guild, Me());
            guilds.Change(guild, [&](Json& own) {
                // Whoever holds the wanted office steps down first, so it has one holder
                // afterwards. This has to come before the player's own position is set, or the
                // loop would demote the player as well. Plain members need no such step, as there
                // may be many.
                for (Json& member : own.at("members").items())
                    if (member["position"].i32() == position && position != GuildPosition::Member) member.set("position", GuildPosition::Member);
                Guilds::Member(own, Me())->set("position", position);
            });
        });
        Mine().Req_GuildInfo();
        Advance(0.5);
    }
};

TEST(GuildRecordsTest, AreReadAsTheServerWritesThem) {
    // The fields are parted by '#', so a '#' within a name travels as '℅'. Reading turns it back
    // and MyEncode does the reverse.
    const GuildInfoBarDataRef guild("12#三℅猫#3#7#28#1");
    EXPECT_EQ(guild.guildName, "三#猫");
    EXPECT_EQ(MyEncode(guild.guildName), "三℅猫");
    EXPECT_TRUE(guild.isPublic);
    // Five fields, two of them empty: a record that ends with the name is still valid, and the
    // position falls back to plain member.
    const GuildMemberData applicant("20001#19_2###喵");
    EXPECT_EQ(applicant.pos, GuildPosition::Member);
    EXPECT_EQ(applicant.HotelName(), "喵旅馆");
    // The weekly contribution is the seventh field. The record above, which stops at the fifth,
    // has none.
    EXPECT_EQ(GuildMemberData("20001#19_2###喵#0#40").weekContribution, 40);
    // Records that are too short must throw instead of giving a half-filled member or guild.
    EXPECT_ANY_THROW(GuildMemberData("20001#19_2"));
    EXPECT_ANY_THROW(GuildRankBarDataRef("1#2#3"));
}

TEST_F(GuildTest, APlayerFindsOneByTapsAndIsInside) {
    ASSERT_TRUE(Steps::Run("open HotelMenu; wait 2; tap HotelMenu/BtnList/GoConvenient; wait 3; tap NewConvenientMenu/Content/Detail/BtnList/Btn_1; wait 3"));
    ASSERT_TRUE(Steps::Run("tap GuildMenu/Content_Recommended/QuickJoin; wait 2"));
    EXPECT_TRUE(State().IsJoin());
    EXPECT_TRUE(Shown("GuildMenu/Content_Guild/Cats/CatList/1/Cat")) << "the view changes by itself";
    // The dot that belongs to players without a guild has to go out as soon as the player is in
    // one.
    EXPECT_FALSE(MessageManager::GetInstance().CheckRedDotMessageKey(RD_28("0")));
    EXPECT_TRUE(Shown("GuildMenu/Content_Guild/Board/Content/Contribute/RD")) << "nothing was offered today";
    ASSERT_TRUE(Steps::Run("tap GuildMenu/Content_Guild/Board/Content/Member; wait 1"));
    auto& list = Need("GuildInfoMenu/Content/Board/List/Page1/List").Need<LoopScroll>();
    // The list is filled from the member records and the count comes with the guild's state, so
    // the two have to agree.
    EXPECT_EQ(list.totalCount, State().memberCount);
    EXPECT_FALSE(Shown("GuildInfoMenu/Content/Board/Tags/Tag1")) << "a member doesn't see who waits at the door";
    Mine().Quite_Guild();
    Advance(1);
    EXPECT_FALSE(MessageManager::GetInstance().CheckRedDotMessageKey(RD_28("1"))) << "nobody waits for an offering any more";
}

TEST_F(GuildTest, ThoseThatWereRecommendedStayUntilOthersAreAskedFor) {
    // Waits before it reads, so that each call sees the answer to the request made just before it.
    const auto shown = [this] {
        Advance(0.5);
        std::vector<int> ids;
        for (const auto& guild : Mine().recommentedGuildInfos) ids.push_back(guild.id);
        return ids;
    };
    Mine().Req_GuildInfo();
    const std::vector<int> first = shown();
    // Two empty lists would be equal, too, and the comparison below would prove nothing.
    ASSERT_FALSE(first.empty());
    // Asking for the guild's info again must not draw other recommendations. Only the explicit
    // refresh does.
    Mine().Req_GuildInfo();
    EXPECT_EQ(shown(), first);
    Mine().Refresh_RecommendGuild();
    EXPECT_NE(shown(), first);
}

TEST_F(GuildTest, AClosedOneAnswersWhileThePlayerIsElsewhere) {
    // Lets the other members act by themselves, which is what gets the application further down
    // answered.
    LiveInGuilds(*server);
    RelaunchAtServer();
    Login();
    ASSERT_TRUE(Steps::Run("open Guild/GuildSearchMenu; wait 1"));
    // The number is 2^32 + 1003. An id that is cut to 32 bits would find guild 1003 instead of
    // nothing.
    Need("GuildSearchMenu/Content/Id").Need<InputField>().SetText("4294968299");  // 1003 in 32 bits
    Tap("GuildSearchMenu/Content/Search");
    EXPECT_EQ(LineTip(), "所查询公会不存在");
    // An open guild offers to join at once and a closed one only to apply, so exactly one of the
    // two buttons is active.
    for (const auto& [guild, isOpen] : {std::pair("1003", false), {"1004", true}}) {
        Need("GuildSearchMenu/Content/Id").Need<InputField>().SetText(guild);
        Tap("GuildSearchMenu/Content/Search");
        Advance(1);
        const GameObject& found = Need("GuildSearchMenu/Content/List/Viewport/Content").Child(0);
        EXPECT_EQ(found.Need("QuickJoin").ActiveSelf(), isOpen) << guild;
        EXPECT_EQ(found.Need("Apply").ActiveSelf(), !isOpen) << guild;
    }
    Mine().Req_Send_JoinApplication(1003);
    // One second is too early for an answer. It has to come within the 25 that follow, with no
    // guild menu open.
    Advance(1);
    EXPECT_FALSE(State().IsJoin());
    Advance(25);
    EXPECT_TRUE(State().IsJoin());
    EXPECT_TRUE(MessageManager::GetInstance().CheckRedDotMessageKey(RD_28("2")));
    ASSERT_TRUE(Steps::Run("open Guild/GuildMenu; wait 1"));
    // Opening the guild's menu counts as having seen the news and puts out the dot.
    EXPECT_FALSE(MessageManager::GetInstance().CheckRedDotMessageKey(RD_28("2")));
}

TEST_F(GuildTest, AnApplicationToWhoReallyPlaysWaitsWithoutASound) {
    // The first player takes the president's office, then a second account applies to the same
    // guild. As the president is a player and not one of the simulated members, nobody answers for
    // him.
    Join(1003, GuildPosition::President);
    LiveInGuilds(*server);
    RelaunchAtServer();
    Login("second");
    Mine().Req_Send_JoinApplication(1003);
    Advance(2);
    int writes = 0;
    // Counts the files written while the application waits. Looking again and again whether there
    // is an answer must not save the account each time, so twenty seconds may cost fewer than five
    // writes.
    Files::OnWritten([&writes] { ++writes; });
    Advance(20);
    // The callback refers to a local counter, so it has to be taken off before the test ends.
    Files::OnWritten(nullptr);
    EXPECT_LT(writes, 5);
}

TEST_F(GuildTest, FoundingAsksForMoneyAndSoundTexts) {
    ASSERT_TRUE(Steps::Run("open Guild/GuildMenu; wait 1; open Guild/GuildCreateMenu; wait 1"));
    const std::string form = "GuildCreateMenu/Content/Form/Viewport/Content/";
    // Fills in the form, presses the button and returns the tip that is shown then, so that each
    // call below tries one rule. The texts are set anew each time and nothing is left over from
    // the call before.
    const auto found = [&](const char* name, const char* words) {
        Need(form + "Name/Input").Need<InputField>().SetText(name);
        Need(form + "Introduction/Input").Need<InputField>().SetText(words);
        Tap("GuildCreateMenu/Content/Create");
        Advance(1);
        return LineTip();
    };
    // An ideographic space, a Hangul filler and a plain space: the name looks empty though it has
    // three characters. The filler doesn't count as white space in Unicode, so trimming spaces
    // alone would let it through.
    EXPECT_EQ(found("　\u3164 ", "喵"), "请输入公会名称");
    EXPECT_EQ(found("喵", ""), "请输入公会简介");
    EXPECT_EQ(found("一二三四五六七", "喵"), "公会名称超出字符限制");
    EXPECT_EQ(found("月光茶会", "喵"), "公会名称已被占用，无法创建");
    // Read right before the one attempt that succeeds, so the 200 crystals are the price of that
    // founding alone.
    const int crystals = Bag("2_2");
    found("屋顶猫", "晚上\n见");
    EXPECT_EQ(Bag("2_2"), crystals - 200);
    EXPECT_TRUE(State().IsPresident());
    EXPECT_EQ(State().guildName, "屋顶猫");
    EXPECT_EQ(State().introduction, "晚上 见") << "line breaks would make it too small to read";
    EXPECT_FALSE(Shown("GuildCreateMenu/Content"));
}

TEST_F(GuildTest, OfferingsEarnCoinsUpToTheDaysLimitAndMidnightLetsThemBeginAgain) {
    Join(1001, GuildPosition::Member);
    const std::string item = "5_1";
    // Planks, coins and experience are read together after joining, as one plank offered has to
    // change each of them by one.
    const int coins = Bag("1_28"), planks = Bag(item), exp = State().exp;
    ASSERT_TRUE(Steps::Run("open Guild/GuildMenu; wait 1; tap GuildMenu/Content_Guild/Board/Content/Contribute; wait 1"));
    Need("ItemBagMenu").Need<ItemBagMenu>().ChooseItem(item);
    Advance(1);
    ASSERT_TRUE(Steps::Run("tap CommonMSGBox/ButtonTypeList/ButtonType_1/BtnDone; wait 2"));
    EXPECT_EQ(Bag(item), planks - 1);
    EXPECT_EQ(Bag("1_28"), coins + 1);
    EXPECT_EQ(State().exp, exp + 1);
    // With 98 points earned today, an offering worth 20 would reach 118. Only the 2 points up to
    // 100 bring coins, and with the coin from before that makes 3.
    server->For(KbeConfigConst::playerID, [](Json& account) { account.at("pages").at("guild").set("today", 98); });
    // Three pieces, so that the second request below is refused for the limit and not for want of
    // goods.
    server->For(KbeConfigConst::playerID, [](Json& account) { account.at("pages").at("1").at("itemPlayerData").push("15_6#3"); });
    Mine().Req_Contribution("15_6");                              // worth 20
    Advance(0.5);
    EXPECT_EQ(Bag("1_28"), coins + 3) << "what goes beyond the limit earns nothing";
    int state = 0;
    // With the limit reached, nothing at all can be earned, and the offering is refused instead of
    // being taken for no coins.
    Mine().Req_Contribution("15_6", nullptr, {&listener, [&](const Json& reply) { state = reply["state"].i32(); }});
    Advance(0.5);
    EXPECT_EQ(state, -4);
    // Called directly, as the change of day would do it, so the test needn't wait for midnight.
    Mine().ResetDayilyData();
    EXPECT_EQ(State().todayContribution, 0);
}

TEST_F(GuildTest, TheShopKeepsItsLimits) {
    Join(1001, GuildPosition::Member);
    server->For(KbeConfigConst::playerID, [](Json& account) { account.at("pages").at("1").at("itemPlayerData").push("1_28#900"); });
    const auto buy = [&](const char* goods, int count) {
        // The callback overwrites this 1 with the state of the reply. As 1 also stands for a
        // purchase that went well, the bought count is checked besides.
        int state = 1;
        Mine().Req_Exchange_Shop(goods, count, nullptr, {&listener, [&](const Json& reply) { state = reply["state"].i32(); }});
        Advance(0.3);
        return state;
    };
    EXPECT_EQ(buy("1", 20), 1);
    EXPECT_EQ(Mine().GetShopItemBuyCount("1"), 20);
    EXPECT_EQ(buy("1", 1), -4) << "sold out";
    EXPECT_EQ(buy("9", 1), -5) << "locked";
    EXPECT_EQ(buy("3", 99), -6) << "too poor";
    EXPECT_EQ(buy("3", 0), 0) << "nothing is sent";
    // The answer brings the guild's state anew, and the purchases of the player must still be
    // counted in it.
    Mine().Req_GuildInfo();
    Advance(0.3);
    EXPECT_EQ(Mine().GetShopItemBuyCount("1"), 20);
}

// The others have said more than the ring's distance to the last known one while the line was cut.
TEST_F(GuildTest, TheNewestIsAlwaysTheEndOfTheTalk) {
    Join(1001, GuildPosition::Member);
    ASSERT_TRUE(Steps::Run("open Guild/GuildMenu; wait 1; tap GuildMenu/Content_Guild/Chat/Open; wait 1"));
    auto& talk = Mine()._spm_GuildMsg;
    EXPECT_EQ(talk.DataCount(), 50);
    auto& list = Need("GuildMenu/Content_Guild/Chat/Board/List").Need<LoopScroll>();
    EXPECT_FLOAT_EQ(list.Progress(), 1) << "the newest is seen whole";
    // Row 0 is the oldest of the 50. The way there from the end leads past each row, and a row
    // asks for its message when it is shown.
    list.ScrollToCell(0, 8000);
    Advance(3);
    for (int i = 0; i < 50; ++i) EXPECT_FALSE(talk.GetDataAt(i).IsEmpty()) << "a row that was shown has asked: " << i;
    server->Drop();
    // Speaks as another member, straight on the server, so it works while the player's line is
    // cut.
    const auto say = [&](const std::string& text) { server->For(KbeConfigConst::playerID, [&](Json&) { Guilds(*server).Say(1001, 20164, text); }); };
    for (int i = 0; i < 10; ++i) say("第" + std::to_string(i) + "句");
    // Long enough for the client to connect again by itself. The ten messages from the meantime
    // have not been pushed to it.
    Advance(8);
    say("回来啦");
    Advance(1);
    EXPECT_EQ(talk.Newest()->msg, "回来啦");
    EXPECT_EQ(talk.GetDataAt(49).msg, "回来啦");
    // The last message from the time without a line must stand right before the new one. If the
    // client only added what is pushed, an older one would be here.
    EXPECT_EQ(talk.GetDataAt(48).msg, "第9句");
    list.ScrollToCell(0, 8000);
    Advance(3);
    say("在吗");
    Advance(1);
    EXPECT_TRUE(Dot()) << "it lies below what is read";
    // Reading down to the last row puts out the dot. While the view stays there, new messages
    // don't light it again.
    list.ScrollToCell(49, 8000);
    Advance(3);
    EXPECT_FALSE(Dot());
    say("明天见");
    Advance(1);
    EXPECT_FALSE(Dot()) << "it comes into view";
    Mine().Req_SendMsg("收到");
    // The client can't know whether its message got through. After it is back, the message has to
    // be there, and only once, so the one before it is still its neighbour.
    server->Drop();                                               // sent, and no answer
    Advance(8);
    EXPECT_EQ(talk.GetDataAt(49).msgUser, Me());
    EXPECT_EQ(talk.GetDataAt(48).msg, "明天见") << "it arrives once";
    // Three messages within 0.6 seconds are more than the talk allows.
    for (int i = 0; i < 3; ++i) {
        Mine().Req_SendMsg("快");
        Advance(0.2);
    }
    EXPECT_EQ(LineTip(), "发送频率过快请稍后重试");
}

TEST_F(GuildTest, WhatWasSaidUnderADateAheadStaysBeforeTheNews) {
    Join(1001, GuildPosition::Member);
    const auto say = [&](const char* text) {
        server->For(KbeConfigConst::playerID, [&](Json&) { Guilds(*server).Say(1001, 20164, text); });
        Advance(0.5);
    };
    const std::int64_t now = Time::DeviceMilliseconds();
    // Forty days ahead, so the message carries a date that lies after everything said once the
    // clock is back.
    Time::UseManualClock(now + 40 * DateUtils::Day * 1000);
    say("来自未来");
    RelaunchAtServer();
    // Set back before the login, so that this session never sees the later date by its own clock.
    Time::UseManualClock(now);
    Login();
    auto& talk = Mine()._spm_GuildMsg;
    talk.LoadFirstPage(&listener, nullptr);
    Advance(0.5);
    ASSERT_EQ(talk.Newest()->msg, "来自未来");
    for (const char* text : {"早", "早啊"}) {
        say(text);
        // The order of arrival decides, not the date: sorted by time, both would end up before the
        // message from the future.
        EXPECT_EQ(talk.GetDataAt(49).msg, text);
    }
}

TEST_F(GuildTest, TheTalkOpensAlsoWhenTheLineIsCutMeanwhile) {
    Join(1001, GuildPosition::Member);
    ASSERT_TRUE(Steps::Run("open Guild/GuildMenu; wait 1"));
    // No time passes between the press and the cut, so the answer with the first messages can't
    // have arrived yet.
    Need("GuildMenu/Content_Guild/Chat/Open").Need<Button>().Press();
    server->Drop();
    Advance(8);
    EXPECT_TRUE(Shown("GuildMenu/Content_Guild/Chat/Board/List"));
    EXPECT_EQ(Mine()._spm_GuildMsg.DataCount(), 50);
    ASSERT_TRUE(Steps::Run("back"));
    EXPECT_FALSE(Shown("GuildMenu/Content_Guild/Chat/Board"));
    EXPECT_TRUE(Shown("GuildMenu")) << "the phone's back key closes the talk, not the house";
}

TEST_F(GuildTest, AnotherIconLeavesTheNameThatIsBeingTyped) {
    Join(1001, GuildPosition::President);
    ASSERT_TRUE(Steps::Run("open Guild/GuildMenu; wait 1; tap GuildMenu/Content_Guild/Board/Content/Edit; wait 1"));
    const std::string content = "GuildInfoMenu/Content/Board/List/Page3/Scroll/Viewport/Content/";
    Need(content + "Name/Input").Need<InputField>().SetText("屋顶猫");
    // The third button, and icons are counted from 1, so this is icon 3. It is saved at once, and
    // the new state that comes back refreshes the page on which the name is still being typed.
    Need(content + "Icon/List").Child(2).Need<Button>().Press();
    Advance(1);
    EXPECT_EQ(State().icon, 3);
    EXPECT_EQ(Need(content + "Name/Input").Need<InputField>().GetText(), "屋顶猫");
    // The typed name differs from the saved one, so the button for saving it must remain.
    EXPECT_TRUE(Shown(content + "Name/Save"));
}

TEST_F(GuildTest, TheOthersGoOnOfferingInANewWeek) {
    constexpr int other = 20164;
    int newcomer = 0;                              // who was in no guild
    for (const Json& person : Players::All())
        if (!Guilds(*server).Of(person["id"].i32())) newcomer = person["id"].i32();
    // The clock is set before anybody joins, so that joining and the points given below fall into
    // the week that ends on Sunday the 10th.
    Time::UseManualClock(DateUtils::DateTimeToUnix({2027, 1, 8, 12, 0, 0}) * 1000);  // a Friday
    Join(1001, GuildPosition::Member);
    // Asks the server afresh each time. No Advance follows when the clock is set below, so the
    // simulated members' points have to follow from the time at which they are read.
    const auto points = [&](int player) {
        const Json guild = Guilds(*server).Find(1001);
        return (*Guilds::Member(guild, player))["points"].i32();
    };
    // The player gets fixed points to show that only the simulated members go on by themselves:
    // these 50 are still 50 on Sunday.
    server->For(KbeConfigConst::playerID, [&](Json&) { Guilds(*server).Change(1001, [&](Json& guild) { Guilds::Member(guild, Me())->set("points", 50); }); });
    server->For(KbeConfigConst::playerID, [&](Json&) { Guilds(*server).Join(1001, newcomer); });
    const int friday = points(other);
    Time::UseManualClock(DateUtils::DateTimeToUnix({2027, 1, 10, 12, 0, 0}) * 1000);
    EXPECT_GT(points(other), friday);
    EXPECT_GT(points(newcomer), 0);
    EXPECT_EQ(points(Me()), 50);
    // Monday begins a new week. The others have offered something already but less than by Friday,
    // and the player starts from zero.
    Time::UseManualClock(DateUtils::DateTimeToUnix({2027, 1, 11, 12, 0, 0}) * 1000);
    EXPECT_GT(points(other), 0);
    EXPECT_LT(points(other), friday);
    EXPECT_EQ(points(Me()), 0);
}

TEST_F(GuildTest, WhoDeletesTheAccountLeavesTheOfficeToTheNext) {
    Join(1001, GuildPosition::President);
    // The second id in the member list, read before the account is erased, is the one who has to
    // take over the office.
    const int vice = Guilds::MemberIds(Guilds(*server).Find(1001))[1];
    server->Erase(KbeConfigConst::playerID);
    const Json guild = Guilds(*server).Find(1001);
    EXPECT_FALSE(Guilds::Member(guild, Me()));
    EXPECT_EQ(Guilds::Position(guild, vice), GuildPosition::President);
}

TEST_F(GuildTest, WhoIsLetInComesIntoTheHall) {
    ASSERT_TRUE(Steps::Run("found 喵喵队; wait 1; open Guild/GuildMenu; wait 1"));
    // The founder is alone, so the second place in the hall is still empty.
    EXPECT_FALSE(Shown("GuildMenu/Content_Guild/Cats/CatList/2/Cat"));
    server->For(KbeConfigConst::playerID, [&](Json&) { Guilds(*server).Apply(State().guildId, 20012); });
    ASSERT_TRUE(Steps::Run("open Guild/GuildInfoMenu; wait 1; tap GuildInfoMenu/Content/Board/Tags/Tag1; wait 1"));
    Need("GuildInfoMenu/Content/Board/List/Page2/List").Need<LoopScroll>().CellAt(0)->Need<Button>("Content/Accept").Press();
    Advance(0.5);
    ASSERT_TRUE(Steps::Run("back; wait 1"));
    // The hall was open underneath all the time, so it has to show the new member without being
    // opened again.
    EXPECT_TRUE(Shown("GuildMenu/Content_Guild/Cats/CatList/2/Cat"));
}

TEST_F(GuildTest, OfficersActOnWhomTheySee) {
    Join(1001, GuildPosition::President);
    server->For(KbeConfigConst::playerID, [&](Json&) {
        for (const int guest : {20012, 20014, 20040}) Guilds(*server).Apply(1001, guest);
    });
    ASSERT_TRUE(Steps::Run("open Guild/GuildMenu; wait 1; open Guild/GuildInfoMenu; wait 1; tap GuildInfoMenu/Content/Board/Tags/Tag1; wait 1"));
    const std::string rows = "GuildInfoMenu/Content/Board/List/Page2/List";
    auto& list = Need(rows).Need<LoopScroll>();
    ASSERT_EQ(list.totalCount, 3);
    // Both buttons are taken before either is pressed, since the first answer changes the rows.
    // Each press has to mean the applicant who was seen in that row: if the second went by row
    // number after the first had gone, it would turn away 20040 instead of 20014.
    Button &first = list.CellAt(0)->Need<Button>("Content/Accept"), &second = list.CellAt(1)->Need<Button>("Content/Reject");
    first.Press();                                                // both before an answer comes
    second.Press();
    Advance(1);
    const Json guild = Guilds(*server).Find(1001);
    EXPECT_TRUE(Guilds::Member(guild, 20012));
    EXPECT_FALSE(Guilds::Member(guild, 20014));
    EXPECT_TRUE(Guilds::Applies(guild, 20040));
    EXPECT_EQ(list.totalCount, 1);
    ASSERT_TRUE(Steps::Run("tap GuildInfoMenu/Content/Board/Tags/Tag0; wait 1"));
    // The player as president stands in the first row and the vice in the second. Tapping a row
    // opens what can be done with a member, which for oneself is nothing.
    GameObject &own = *Need("GuildInfoMenu/Content/Board/List/Page1/List").Need<LoopScroll>().CellAt(0), &vice = *Need("GuildInfoMenu/Content/Board/List/Page1/List").Need<LoopScroll>().CellAt(1);
    own.Need<Button>("Content/Bar").Press();
    vice.Need<Button>("Content/Bar").Press();
    Advance(1);
    Picture("guild_officer");
    EXPECT_FALSE(own.Need("Content/Op").ActiveSelf());
    EXPECT_TRUE(vice.Need("Content/Op/Down").ActiveInHierarchy());
    int refused = 0;
    // The callback must run for the refusal, since the office of vice is taken. Resigning comes
    // after it, as a plain member couldn't ask for this at all.
    Mine().Req_SetPosition_Member(20012, GuildPosition::Vice, nullptr, {&listener, [&](const Json&) { ++refused; }});
    Mine().Dismiss_President();
    Advance(1);
    EXPECT_EQ(refused, 1) << "there is one already";
    EXPECT_EQ(State().position, GuildPosition::Member);
    // The list of applicants goes away together with the office, while the card is open.
    EXPECT_FALSE(Shown("GuildInfoMenu/Content/Board/Tags/Tag1"));
    // The guild on the server stays as it is. The pushed message alone has to make the client
    // close the card.
    server->For(KbeConfigConst::playerID, [&](Json&) { server->Push(KbeConfigConst::playerID, Json::object({{"type", 5397}, {"key", 0}, {"state", 1}})); });
    Advance(1);
    EXPECT_FALSE(Shown("GuildInfoMenu/Content")) << "the card of a guild that one is out of closes";
}
