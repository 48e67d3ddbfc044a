// The moments that celebrate a gain: cards that pop in, coins that fly, a chest that opens.
#include "core/GameManager.h"
#include "core/GameTimeManager.h"
#include "core/SceneManager.h"
#include "engine/Controls.h"
#include "engine/Figure.h"
#include "engine/Template.h"
#include "engine/Tween.h"
#include "game/building/HotelLevelLoader.h"
#include "game/cats/CommonCatLevelUpMenu.h"
#include "game/cats/PlayerCatsData.h"
#include "game/collect/chest/ChestEventData.h"
#include "game/collect/chest/CommonOpenChest.h"
#include "game/hotel/CommonBoard.h"
#include "game/items/CommonAniMenu.h"
#include "game/items/CommonItemAniTip.h"
#include "game/items/CommonMoneyAnitip.h"
#include "game/items/CommonRwdTip.h"
#include "game/items/CommonShowRewardMenu.h"
#include "game/items/CurrencyPlayerData.h"
#include "game/items/ItemPlayerData.h"
#include "game/items/RewardItem.h"
#include "game/tasks/CommonLoveTip.h"
#include "game/tasks/TasksMenu.h"
#include "support/ServerGame.h"
#include "ui/animation/CommonAwdAnim.h"

// The marks that callbacks leave in heard show their order and their number at once, so a missing,
// doubled or early answer changes the string.
class ShowsTest : public ServerGame {
protected:
    std::string heard;
    void SetUp() override {
        ServerGame::SetUp();
        Login();
    }
    // The mark is copied, but the fixture is captured by pointer, so a callback must not be called
    // after its test has ended.
    std::function<void()> Hear(const std::string& mark) {
        return [this, mark] { heard += mark; };
    }
    // Builds a full-size object named "Screen" and puts the template into it. Tests find that
    // object by name to switch it off as if the player had left. The component is returned as it
    // is; where it needs InitData, the caller has to call it.
    template <class T>
    T& Open(const std::string& path) {  // in a screen that carries it
        GameObject& screen = GameObject::Create("Screen", &Need("Canvas"));
        screen.SetAnchors({0, 0}, {1, 1});
        screen.SetOffsets({0, 0}, {0, 0});
        return Templates::Instantiate(path, &screen)->Need<T>();
    }
    // The moments count from this call and must ascend, as only the difference to the one before
    // is advanced: {100, 300, 450} means steps of 0.1, 0.2 and 0.15 seconds. A single 0 takes a
    // picture without letting time pass.
    void Watch(const std::string& name, std::initializer_list<int> milliseconds) {
        int passed = 0;
        for (const int moment : milliseconds) {
            Advance((moment - passed) / 1000.0);
            passed = moment;
            Picture("show " + name + " " + std::to_string(moment));
        }
    }
    std::string TextAt(const std::string& path) { return Need(path).Get<Text>()->GetText(); }
};

TEST_F(ShowsTest, RewardsPopInOneByOneAndATapGoesOn) {
    auto& tip = Open<CommonRwdTip>("Common/CommonRwdTip");
    tip.InitData();
    const std::vector<RewardItem> items{{RewardType::Item, "2_1", 500}, {RewardType::Item, "2_2", 3}, {RewardType::CatPiece, "3", 5}};
    const std::string cards = "CommonRwdTip/Content/RwdTip/ScrollView/Viewport/Content";
    for (int level = 0; level < 2; ++level) {  // it is filled again for the next one
        tip.ReSetContent(items, {{HotelLvUpFuncUnlockType::Kitchen}});
        // The listeners are added anew in each round and each mark is still expected once, so
        // those of the round before must be gone by then.
        tip.AddListenerAfterTap(&listener, Hear("tap "));
        tip.AddListenerAfterBackAnime(&listener, Hear("gone "));
        tip.PlayInAnime();
        Watch("reward tip", {100, 300, 450, 600});
        EXPECT_GT(Need(cards).Child(0).Child(0).LocalScale().x, 0);
        // Three rewards and one unlocked function make four cards. After 0.6 seconds the first is
        // growing and the last has not begun.
        EXPECT_EQ(Need(cards).Child(3).Child(0).LocalScale().x, 0);
        // One tap does two things: it brings the remaining cards to full size at once and starts
        // the closing, whose end is told separately.
        Tap("CommonRwdTip/CloseMark 0 -250");
        EXPECT_EQ(Need(cards).Child(3).Child(0).LocalScale().x, 1);
        EXPECT_EQ(heard, "tap ");
        Advance(0.3);
        EXPECT_EQ(heard, "tap gone ");
        EXPECT_FALSE(Shown("CommonRwdTip"));
        heard.clear();
    }
    tip.ReSetContent(std::vector<RewardItem>(20, items[0]), {});
    tip.PlayInAnime();
    Watch("many rewards", {1000});
    // With far more cards than fit, the list must still stand at its beginning after a second.
    EXPECT_EQ(Need("CommonRwdTip/Content/RwdTip/ScrollView").Get<ScrollView>()->Normalized().x, 0);
}

TEST_F(ShowsTest, CoinsFlyIntoTheBarWhichCountsThem) {
    auto& tip = Open<CommonMoneyAnitip>("Common/CommonMoneyAnitip");
    tip.InitData();
    const struct {
        const char* reward;
        bool counted;
        // The flag tells whether the purse already contains the gain. If not, the bar counts from
        // the purse upwards, 900 to 1003; if so, it starts lower and ends at the purse, 800 to
        // 900. The tip only shows the gain: the second row relies on the purse still holding 900.
        const char *first, *last;
    } gains[] = {{"1_103", false, "900", "1003"}, {"1_100", true, "800", "900"}, {"2_3", false, "70", "73"}};
    auto& purse = Data<CurrencyPlayerData>();
    purse.SetupCurrency(CurrencyKind::Gold, 900);
    purse.SetupCurrency(CurrencyKind::Crystal, 70);
    for (const auto& gain : gains) {
        tip.SetRewardInfo(gain.reward, {-300, -180}, gain.counted);
        tip.DoAni(&listener, Hear("."));
        Watch("money " + std::string(gain.reward), {200, 500, 800, 1100, 1250});
        EXPECT_EQ(TextAt("CommonMoneyAnitip/Money/Text"), gain.first);
        EXPECT_EQ(heard, "");
        // These moments count on from the 1250 ms above, so the landing lies between 1250 and 1530
        // ms after the start. Up to then the bar shows the old amount and the caller has heard
        // nothing.
        Watch("money landing " + std::string(gain.reward), {100, 150, 200, 280});
        EXPECT_EQ(TextAt("CommonMoneyAnitip/Money/Text"), gain.last);
        EXPECT_EQ(std::exchange(heard, ""), ".");
    }
    // Both callbacks have to come within the call itself, as no time passes before the check.
    for (const char* none : {"1_0", "9_5"}) {  // no gain, no such money: the caller goes on
        tip.SetRewardInfo(none, {}, false);
        tip.DoAni(&listener, Hear("!"));
    }
    EXPECT_EQ(heard, "!!");
}

TEST_F(ShowsTest, AnItemIsBoughtWithFlyingCoins) {
    SceneManager::GetInstance().PushUIPanel("gallery");
    Advance(0.5);
    for (const char* button : {"Sections/PopUps", "Head/After", "Cells/buy"}) {
        Tap("gallery/" + std::string(button));
        Advance(0.5);
    }
    const auto& bag = Data<ItemPlayerData>();
    // The amounts are read before the purchase and only their differences are checked later, so
    // the test does not depend on what the player starts with.
    const int tickets = bag.GetItemAmount("1_1"), gold = bag.GetItemAmount("2_1");
    Tap("AssistCanvas/CommonBuyItem/Content/Btn_buy");
    Watch("bought", {700, 1000, 1300});
    Advance(2);
    Picture("show bought");
    EXPECT_TRUE(Shown("CommonShowRwdMenu"));
    EXPECT_EQ(bag.GetItemAmount("1_1"), tickets + 1);
    EXPECT_EQ(bag.GetItemAmount("2_1"), gold - 100);
}

TEST_F(ShowsTest, CoinsOfAScreenThatWasLeftAreCounted) {
    auto& tip = Open<CommonMoneyAnitip>("Common/CommonMoneyAnitip");
    tip.InitData();
    GameObject& screen = Need("Screen");
    tip.DoShowAni();
    Advance(0.5);
    const float shown = tip.Need("Money").LocalPosition().y;
    // Leaving is tried in two phases, because the callback is due in both although the coins have
    // not landed yet.
    for (const double moment : {0.2, 0.8}) {  // the bar slides, the coins fly
        tip.SetRewardInfo("1_50", {}, false);
        tip.DoAni(&listener, Hear("."));
        Advance(moment);
        // Switching the screen off has to answer the caller. Coming back must neither answer again
        // nor let the flight go on, so heard stays empty and no coin is left visible.
        screen.SetActive(false);
        Advance(0.1);
        EXPECT_EQ(std::exchange(heard, ""), ".");
        screen.SetActive(true);
        Advance(1.5);
        EXPECT_EQ(heard, "");
        EXPECT_GT(Need("CommonMoneyAnitip").Need("Money").LocalPosition().y, shown + 50) << "the bar has gone, too";
        EXPECT_FALSE(Shown("AniObjList/MoneyAniObj_0"));
    }
}

TEST_F(ShowsTest, ItemsFlyOneAfterTheOther) {
    auto& layer = PopUp<CommonAniMenu>();
    GameObject &from = GameObject::Create("From", &Need("Canvas")), &to = GameObject::Create("To", &Need("Canvas"));
    from.SetLocalPosition({-300, -100});
    to.SetLocalPosition({300, 150});
    // With nothing to fly, the callback is called at once.
    layer.DoFlyItemAni(from, to, "2_3", 0, &listener, Hear("none "));
    EXPECT_EQ(heard, "none ");
    layer.DoFlyItemAni(from, to, "2_3", 8, &listener, Hear("eight "));
    // Both flights share the layer. The later one has only two items and ends first, so each
    // callback has to depend on its own items.
    layer.DoFlyItemAni(to, from, "2_2", 2, &listener, Hear("two "));
    Watch("items", {150, 250, 400});
    from.Destroy();  // what is gone is remembered
    Advance(0.3);
    EXPECT_EQ(heard, "none two ");
    Advance(0.6);
    EXPECT_EQ(heard, "none two eight ");
    // The layer closes itself only after the last flight and leaves no item behind in its list.
    EXPECT_FALSE(Shown("CommonAniMenu"));
    EXPECT_EQ(layer.Need("AniList").ChildCount(), 0);
}

TEST_F(ShowsTest, ARewardIsRevealedAndTellsItsEndOnce) {
    auto& page = Open<CommonAwdAnim>("Common/CommonAwdAnim");
    GameObject& reward = GameObject::Create("Reward", page.Find("Content"));
    reward.SetSize({180, 180});
    reward.Add<Image>().SetSprite(Pictures::Find("Cat_Face/5"));
    const Vec2 place = page.Need("Content").WorldPosition();
    page.ShowPage(&listener, Hear("first "));
    Advance(1.5);
    // The page restarts while the first reveal is running. The first caller must still get its
    // answer, exactly once and before the second one.
    page.ShowPage(&listener, Hear("second"));  // from the beginning, for another caller
    Watch("award", {100, 250, 500, 800, 1100, 1250, 1400, 1600, 1800, 2000, 2600, 3000});
    EXPECT_EQ(heard, "first second");
    // The reveal has ended and been answered, so hiding the page now must not answer again.
    page.HidePage();
    EXPECT_EQ(heard, "first second");
    // The number of running tweens is the yardstick: a reveal broken off by HidePage must answer
    // its caller and leave no tween of its own running.
    const int others = Tweens::Running();
    page.ShowPage(&listener, Hear("!"));
    Advance(0.5);
    page.HidePage();
    Advance(0.1);
    EXPECT_EQ(heard, "first second!");
    EXPECT_EQ(Tweens::Running(), others);
    page.ShowPage(&listener, nullptr);
    Advance(1.9);
    // A callback is optional. The interrupted runs before must not have displaced the content: its
    // middle is again within one unit of where it stood before the first reveal.
    EXPECT_LT((page.Need("Content").ToWorld()(page.Need("Content").GetRect().Center()) - place).Length(), 1);
}

TEST_F(ShowsTest, AChestOpensAndGoesOnOnce) {
    auto& chest = Open<CommonOpenChest>("Common/CommonOpenChest");
    chest.InitData();
    ChestEventData event;
    event.chestSkin = 3;
    // The first callback tells that the reward is revealed, the second that the player goes on
    // from there. The event may also be null, as in the calls further down.
    chest.DoSuccessEffect("5", false, "", &event, &listener, Hear("shown "), Hear("on "));
    Watch("chest", {200, 900, 1200, 1600, 2000, 2200, 2300, 2500, 2800, 3000, 3300});
    EXPECT_EQ(heard, "shown ");
    EXPECT_EQ(TextAt("CommonOpenChest/SuccessEffect/Success/Word/Text"), "不好！是心动的感觉！");
    // The second press comes while the effect is already closing and must not tell the end again.
    for (int tap = 0; tap < 2; ++tap) chest.Need<Button>("SuccessEffect/Success").Press();
    Advance(0.3);
    EXPECT_EQ(heard, "shown on ");

    chest.DoSuccessEffect("5_1", true, "是一份新鲜的食材！", nullptr, &listener, Hear("shown "), Hear("on "));
    Advance(0.2);
    for (const char* button : {"SuccessEffect", "SuccessEffect", "SuccessEffect/Success"}) chest.Need<Button>(button).Press();  // the first skips, the others are too early
    EXPECT_EQ(heard, "shown on ");
    Advance(0.4);
    // No time passes here. The skipped reveal has ended after 0.4 seconds, while the full one
    // above was watched for 3.3.
    Watch("chest item", {0});
    EXPECT_EQ(heard, "shown on shown ");
    chest.CloseSuccessEffect();
    Advance(0.3);
    // The string is set back by one "on ", so the next answer rebuilds the same text that is
    // compared below.
    EXPECT_EQ(std::exchange(heard, "shown on shown "), "shown on shown on ");
    chest.DoSuccessEffect("5_1", true, "", nullptr, &listener, nullptr, Hear("on "));
    Advance(1);
    chest.CloseSuccessEffect();  // during the reveal: it ends
    Advance(0.1);
    // The effect starts again while the former closing still runs. The former caller gets its "on
    // " once, and the end of that closing must not hide the new reveal.
    chest.DoSuccessEffect("5_1", true, "", nullptr, &listener, nullptr, nullptr);  // the next one, while the last one closes
    EXPECT_EQ(heard, "shown on shown on ");
    Advance(0.3);
    EXPECT_TRUE(Shown("CommonOpenChest/SuccessEffect/Cat"));
    chest.CloseSuccessEffect();                    // in the middle of it
    // Long enough for all steps of the broken reveal to have come due; none of them may bring the
    // effect back.
    Advance(4);
    EXPECT_FALSE(Shown("CommonOpenChest/SuccessEffect"));
    chest.DoSuccessEffect("5_1", true, "", nullptr, &listener, nullptr, nullptr);
    GameObject& screen = Need("Screen");
    // Leaving the screen ends the effect for good; it must not continue when the screen returns.
    screen.SetActive(false);
    screen.SetActive(true);
    EXPECT_FALSE(Shown("CommonOpenChest/SuccessEffect"));
}

// Each row of the table starts one show with its own callbacks. The same loop then breaks it off,
// once by switching the screen off and once by destroying it, and expects the same answers either
// way.
TEST_F(ShowsTest, WhoWaitsForAShowIsAnsweredOnceHoweverItEnds) {
    const std::vector<RewardItem> rewards{RewardItem("1#2_1#5")};
    const struct {
        const char *name, *path;
        std::function<void(GameObject&)> show;
        // The answers are given in the order they are due: a show with two callbacks has to make
        // up for both, the first before the second, even if neither moment was reached.
        const char* answers;
    } shows[] = {
        {"reveal", "Common/CommonAwdAnim", [&](GameObject& it) { it.Need<CommonAwdAnim>().ShowPage(&listener, Hear("a")); }, "a"},
        {"chest", "Common/CommonOpenChest",
         [&](GameObject& it) {
             it.Need<CommonOpenChest>().InitData();
             it.Need<CommonOpenChest>().DoSuccessEffect("5_1", true, "", nullptr, &listener, Hear("a"), Hear("b"));
         }, "ab"},
        {"rewards", "Common/CommonRwdTip",
         [&](GameObject& it) {
             auto& tip = it.Need<CommonRwdTip>();
             tip.InitData();
             tip.ReSetContent(rewards, {});
             tip.AddListenerAfterTap(&listener, Hear("a"));
             tip.AddListenerAfterBackAnime(&listener, Hear("b"));
             tip.PlayInAnime();
         }, "ab"},
        {"money", "Common/CommonMoneyAnitip",
         [&](GameObject& it) {
             it.Need<CommonMoneyAnitip>().InitData();
             it.Need<CommonMoneyAnitip>().SetRewardInfo("1_50", {}, false);
             it.Need<CommonMoneyAnitip>().DoAni(&listener, Hear("a"));
         }, "a"},
        {"bag", "Common/CommonItemAniTip",
         [&](GameObject& it) {
             it.Need<CommonItemAniTip>().InitData();
             it.Need<CommonItemAniTip>().SetRewardInfoAndDoAnim(rewards, {}, &listener, Hear("a"));
         }, "a"},
        {"items", "UI/CommonAniMenu",
         [&](GameObject& it) {
             it.Need<CommonAniMenu>().InitData();
             it.Need<CommonAniMenu>().DoFlyItemAni(Need("Canvas"), Need("Canvas"), "2_3", 8, &listener, Hear("a"));
         }, "a"},
        {"reward show", "Common/CommonShowReward/CommonShowRwdMenu",
         [&](GameObject& it) {
             it.Need<CommonShowRewardMenu>().InitData();
             it.Need<CommonShowRewardMenu>().DoShowAni(rewards, &listener, Hear("a"));
         }, "a"}};
    for (const auto& one : shows)
        for (const bool destroyed : {false, true}) {
            GameObject& screen = GameObject::Create("Left", &Need("Canvas"));
            screen.SetSize({1024, 576});
            one.show(*Templates::Instantiate(one.path, &screen));
            // Early enough that none of the shows has answered yet; otherwise the interruption
            // would prove nothing.
            Advance(0.15);
            EXPECT_EQ(heard, "") << one.name;
            if (destroyed) screen.DestroyNow();
            else screen.SetActive(false);
            Advance(0.05);
            EXPECT_EQ(heard, one.answers) << one.name << destroyed;
            // A screen that was only switched off returns and gets 4 seconds to finish what it
            // might have kept. Neither that nor its destruction may add an answer.
            if (!destroyed) {
                screen.SetActive(true);
                Advance(4);
                screen.DestroyNow();
            }
            EXPECT_EQ(std::exchange(heard, ""), one.answers) << one.name << destroyed;
        }
}

TEST_F(ShowsTest, TheBoardPaysEachEntryAndGoesOn) {
    auto& cats = Data<PlayerCatsData>();
    cats.AllCatsData = {{1, {}}, {2, {}}, {3, {}}};
    const std::int64_t now = GameTimeManager::Now();
    CommonBoard board;
    CommonBoard::Entries entries{std::make_shared<CommonBoard_Rent>(now - 3725, 5000, &listener, Hear("rent ")),
                                 std::make_shared<CommonBoard_AutoAdvAwd>(MyJsonUtils::ItemCounts{}, &listener, Hear("award ")), std::make_shared<CommonBoardTypeRef>()};
    // The entry is held by its base type, so it is cast to reach the list. The list is filled
    // before InitBoard gets the entries.
    auto& awards = static_cast<CommonBoard_Award&>(*entries[1]).AwardsList;
    awards.Set("2_2", 12);
    for (const char* item : {"5_1", "5_2", "5_3", "5_4", "5_12"}) awards.Set(item, 3);
    entries[2]->TitleName = "CB_Title_2";
    entries[2]->IsImportant = true;
    entries[2]->Description = "明天早上十点，旅馆大扫除！";
    // The time that counts for the rent is limited to 4200 seconds, however long ago the last
    // payment was.
    EXPECT_EQ(CommonBoard_Rent(now - 9999999, 1, &listener, nullptr).PlacedTime, 7 * 600);  // then the rent is full
    board.InitBoard(Need("Canvas"), entries);
    Advance(0.5);
    Picture("board rent");
    const std::string shown = "CommonEventRwd/Board/";
    EXPECT_EQ(TextAt(shown + "Content_placed/Money/Text"), "5000");
    // 3725 seconds are 1 hour, 2 minutes and 5 seconds.
    EXPECT_EQ(TextAt(shown + "Content_placed/Text"), "放置经营时长 01:02:05");
    // The second tap falls into the payment that the first one started; the rent must still be
    // answered only once and no entry be passed over.
    for (int tap = 0; tap < 2; ++tap) Tap("CommonEventRwd/Ok");
    Watch("board pays", {300, 600, 900, 1300});
    Advance(1.2);
    Picture("board award");
    EXPECT_EQ(heard, "rent ");
    EXPECT_TRUE(Shown(shown + "Content_rwd"));
    EXPECT_FALSE(Shown(shown + "Content_placed"));
    // An award has a button of its own, Get, which replaces Ok.
    EXPECT_FALSE(Shown("CommonEventRwd/Ok"));
    Tap("CommonEventRwd/Get");  // nothing flies
    Advance(0.8);
    Picture("board info");
    EXPECT_EQ(heard, "rent award ");
    EXPECT_TRUE(Shown(shown + "Content_info"));
    EXPECT_TRUE(board.IsAlreadyActived());
    // The last entry only informs and has no callback; a tap on the board itself closes it, and
    // only then does the board count as inactive.
    Tap("CommonEventRwd");
    Advance(0.4);
    EXPECT_FALSE(board.IsAlreadyActived());
}

TEST_F(ShowsTest, ABoardWhoseScreenIsGoneStartsAfresh) {
    GameObject& screen = GameObject::Create("Screen", &Need("Canvas"));
    // Two entries are needed: pressing has to lead on to a further one, so that the screen
    // vanishes while the board is changing over.
    const CommonBoard::Entries entries{std::make_shared<CommonBoardTypeRef>(), std::make_shared<CommonBoardTypeRef>()};
    for (const auto& entry : entries) entry->TitleName = "CB_Title_2";
    CommonBoard board;
    board.InitBoard(screen, entries);
    Advance(0.5);
    Need("CommonEventRwd").Need<Button>().Press();
    Advance(0.1);
    screen.Destroy();
    Advance(0.5);
    // The board object lives outside the screen and survives it, so it has to notice the loss
    // itself. Otherwise it would still count as active and could not be started again.
    EXPECT_FALSE(board.IsAlreadyActived());
    board.InitBoard(Need("Canvas"), entries);
    Advance(0.5);
    EXPECT_TRUE(Shown("CommonEventRwd/Board/Content_info"));
}

TEST_F(ShowsTest, CatsLevelUpOneAfterTheOther) {
    auto& menu = PopUp<CommonCatLevelUpMenu>();
    menu.InitAction(Hear("open "), Hear("close "));
    // The three calls form a queue: the first cat is shown and the others wait. A call gives the
    // cat, its old level and its new level.
    menu.DoShow(2, 2, 4);
    menu.DoShow(3, 0, 10);
    menu.DoShow(4, 10, 11);
    Watch("cat level", {100, 250, 400, 800});
    const std::string board = "CommonCatLevelUp/Board/", cells = board + "Buttom/AniRewardList/ItemView/Viewport/Content";
    EXPECT_EQ(TextAt(board + "Title"), "好感度提升到4级啦！");
    std::string strip;
    for (const GameObject* cell : Need(cells).Children()) {
        // A cell shows either an animation, by name, or an item, by number. The mark ! stands for
        // a toggle that is on, so the string checks order, content and state together.
        const bool ani = cell->Need("AniReward").ActiveSelf();
        strip += (ani ? cell->Need<Text>("AniReward/Name") : cell->Need<Text>("ItemReward/Num")).GetText() + (cell->Need<Toggle>().IsOn() ? "! " : " ");
    }
    EXPECT_EQ(strip, "呼呼大睡 3 摇摇尾巴! 10 ");
    Tap("CommonCatLevelUp/BG");
    // A second request during the closing must not use up the next cat in the queue; the title of
    // level 10 below proves that it still comes.
    menu.DoHide();  // it closes already
    Advance(0.9);
    Picture("show cat level long 1");
    EXPECT_EQ(TextAt(board + "Title"), "好感度提升到10级啦！");
    // The opening is told once for the whole queue, not for each cat, and the end is still to
    // come.
    EXPECT_EQ(heard, "open ");
    // Skipping drops the cat that still waits: the menu closes and tells the end instead of
    // showing the third one.
    Tap("CommonCatLevelUp/SkipBtn");
    Advance(0.8);
    EXPECT_EQ(heard, "open close ");
    EXPECT_FALSE(Shown("CommonCatLevelUp"));
    menu.DoShow(4, 10, 11);  // brings nothing: the cells of the one before are gone
    Advance(0.8);
    Picture("show cat level empty 1");
    EXPECT_FALSE(Shown(cells + "/CatLevelUpAniRewardItem"));
}

TEST_F(ShowsTest, ACatComesCloserPastItsLevels) {
    auto& tip = Open<CommonLoveTip>("Common/CommonEventBoard/CommonLoveTip");
    auto& tasks = Need("Screen").Add<TasksMenu>();
    tip.InitData(tasks);
    const struct {
        int level;
        float points;
        int gain;
        // The bar drops fractions and carries over what exceeds a level: 80.9 + 70 = 150.9, less
        // the 120 of level 2, leaves 30 of 160 on level 3. The second row passes six levels in one
        // go, and the third reaches the highest one, where no numbers are left to show.
        const char *first, *last;
    } gains[] = {{2, 80.9f, 70, "Lv 2 80/120", "Lv 3 30/160"}, {2, 0, 2000, "Lv 2 0/120", "Lv 8 280/660"}, {14, 800, 50, "Lv 14 800/820", "Lv Max "}};
    const auto bar = [&] { return TextAt("CommonLoveTip/Board/LoveProgress/Tip") + " " + TextAt("CommonLoveTip/Board/LoveProgress/Value"); };
    for (const auto& gain : gains) {
        // The cat's state is written before SetCatInfo, and anew in each round, so no row depends
        // on the gain of the one before.
        Data<PlayerCatsData>().AllCatsData[7] = {7, gain.level, gain.points};
        tip.SetCatInfo(7, gain.gain);
        tip.DoShowAni();
        Advance(0.1);
        EXPECT_EQ(bar(), gain.first);
        Watch("love " + std::to_string(gain.gain), {200, 450, 900});
        EXPECT_EQ(bar(), gain.last);
        tip.DoHideAni();
        // The same tip serves the next row, so it has to shrink away completely before it is
        // filled again.
        Advance(0.4);
        EXPECT_EQ(tip.Object().LocalScale().x, 0);
    }
}
