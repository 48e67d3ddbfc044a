// Each cat's own page: what it shows and lets the player do, and the diary in its secret file.
#include "core/DateUtils.h"
#include "core/GameTimeManager.h"
#include "core/MyStringUtil.h"
#include "core/SceneManager.h"
#include "engine/Controls.h"
#include "engine/Figure.h"
#include "engine/Time.h"
#include "game/cats/CatClosenessManager.h"
#include "game/cats/CatsExcelLoader.h"
#include "game/cats/DiaryPlayerData.h"
#include "game/cats/PlayerCatsData.h"
#include "game/cats/page/CatPageMenu.h"
#include "game/items/ItemPlayerData.h"
#include "net/PlayerPrefabsUtil.h"
#include "support/ServerGame.h"
#include "ui/lists/LoopScroll.h"
#include "ui/menus/UIConstant.h"

// Drives a cat's page against the test server, tapping widgets by path and comparing their texts
// with the player's data. SetUp logs in, and Open lets a second pass so that the page is there
// before it is read. Later tests go on to the secret file and to the gift and adventure counts
// that the server keeps. The diary tests leave the page out: they move a manual clock, let the
// diary catch up and read the entries back.
class CatPageTest : public ServerGame {
protected:
    const std::string page = "CatPageMenu/Page", left = page + "/Content/LeftContent", right = page + "/Content/RightContent";
    void SetUp() override {
        ServerGame::SetUp();
        Login();
    }
    static PlayerCatsData& Cats() { return Data<PlayerCatsData>(); }
    void Open(const Args& args) {
        SceneManager::GetInstance().PushUIPanel(UIConstant::UI_Menu_CatPage, args);
        Advance(1);
    }
    void Close() {
        Tap(page + "/ExitBtn");
        Advance(1);
    }
    std::string Says(const std::string& label) { return Need(label).Need<Text>().text; }
    std::string Name() { return Says(left + "/Name/Name"); }
    std::string Does() {
        auto& cat = Need(left + "/Room/CatSpine").Need<SkeletonGraphic>();
        for (const char* animation : {"Idle_1", "Spy", "Eat_1", "Rest_1"})
            if (cat.Plays(animation)) return animation;
        return "";
    }
};

TEST_F(CatPageTest, ThePlayerTurnsFromCatToCat) {
    Open({2, true, false, false, std::vector{1, 2, 9999, 3}});
    const std::string second = Name();
    // Left leads to later entries of the list and right to earlier ones. From 2 it passes over
    // 9999 and stops at 3, the end; right then goes back to 2 and on to 1.
    Tap(page + "/LeftBtn");
    EXPECT_EQ(Name(), "煤球") << "the list runs the other way";
    EXPECT_FALSE(Shown(page + "/LeftBtn"));
    for (const std::string& name : {second, std::string("小橘")}) {
        Tap(page + "/RightBtn");
        EXPECT_EQ(Name(), name);
    }
    EXPECT_FALSE(Shown(page + "/RightBtn")) << "a cat that this version doesn't know is left out";
    Close();

    Open({9, true, false, false, std::vector{1}});  // not here yet, and not in the list
    EXPECT_EQ(Name(), "船长");
    EXPECT_TRUE(Shown(page + "/LeftBtn"));
    EXPECT_TRUE(Shown(left + "/Tip/LockTip"));
    EXPECT_FALSE(Shown(right + "/Cloness/BtnGigt"));
    Close();

    // The garden names its cat through these statics, so the arguments stay empty. The page must
    // clear enterFromGarden, since a static outlives it and the next ordinary visit would find it
    // set.
    CatPageMenu::enterFromGarden = true;
    CatPageMenu::gardenCatId = 2;
    Open({});
    EXPECT_EQ(Name(), second);
    for (const std::string& button : {page + "/LeftBtn", page + "/RightBtn", right + "/Cloness/BtnGigt"}) EXPECT_FALSE(Shown(button)) << button;
    EXPECT_FALSE(CatPageMenu::enterFromGarden);
}

TEST_F(CatPageTest, ACatGrowsOnItsPage) {
    Open({1});
    EXPECT_EQ(Says(right + "/Cloness/ValNum"), "130 / 160");
    Tap(right + "/Star/StarUpNode");
    Advance(1);
    EXPECT_EQ(Cats().GetCatTempData(1).catStar, 2);
    EXPECT_TRUE(Shown("CatStarUpMenu"));
    SceneManager::GetInstance().PopUntilPanel(UIConstant::UI_Menu_CatPage, false);
    Advance(1);
    Need("CommonShowRwdMenu/CloseBtn").Need<Button>().Press();
    Advance(1);
    EXPECT_EQ(Says(right + "/Star/Icon/StarLevel"), "2");
    EXPECT_EQ(Says(right + "/Star/TipNode/Tip"), "收集 3 个\n后可升星");
    EXPECT_FALSE(Shown(right + "/Star/StarUpNode"));
    Close();

    Open({2});                                    // it trusts the player, who has never asked
    EXPECT_FALSE(Shown(left + "/Tip/InfoView"));
    Tap(left + "/Tip/UnLockTip/BG");
    Advance(1);
    EXPECT_TRUE(Shown(left + "/Tip/InfoView"));
}

TEST_F(CatPageTest, NobodyBringsGiftsToACatThatCanComeNoCloser) {
    Cats().AllCatsData[1].closenessLv = Table<CatsExcelLoader>().GetCatMaxLevel(1);
    Open({1, true, false, false, std::vector{1, 2}});
    EXPECT_TRUE(Shown(right + "/Cloness/MaxLevelWord"));
    EXPECT_FALSE(Shown(right + "/Cloness/BtnGigt"));
}

TEST_F(CatPageTest, WhatItHasLearnedItShowsAndTheRestIsExplained) {
    Open({1});                                    // of level 3
    const std::string list = right + "/ClonessRwdList", note = list + "/Describe/";
    // Levels count from 1 and cells from 0, so card(2) is cell 1.
    const auto card = [&](int level) -> GameObject& { return *Need(list + "/ItemView").Need<LoopScroll>().CellAt(level - 1); };
    card(2).Need<Button>("ActionList/Reward_0").Press();
    EXPECT_EQ(Does(), "Eat_1");
    // A closed note is scaled to zero, so its scale is read here.
    EXPECT_EQ(Need(list + "/Describe").LocalScale().x, 0);
    Advance(3.1);
    EXPECT_EQ(Does(), "Idle_1");
    card(2).Need<Button>("ActionList/Reward_1").Press();
    Advance(0.5);
    EXPECT_EQ(Says(note + "Title"), "好感度2级奖励");
    EXPECT_EQ(Says(note + "Content"), "猫咪学会“大口吃饭”\n小鱼干  +  5\n解锁语音气泡“开始撒娇的话”");
    card(2).Need<Button>().Press();
    Advance(0.5);
    EXPECT_EQ(Need(list + "/Describe").LocalScale().x, 0) << "a second tap closes it";
    // The cat is at level 3, so level 4's action isn't learned yet: the cat stays idle, and the
    // press opens the explanation that Reward_0 on card 2 left shut.
    card(4).Need<Button>("ActionList/Reward_0").Press();
    Advance(0.5);
    EXPECT_EQ(Does(), "Idle_1");
    EXPECT_EQ(Says(note + "Title"), "好感度4级奖励");
}

TEST_F(CatPageTest, TheSecretFileOpensForThoseWhoLiveHere) {
    Open({5, true, false, false, std::vector{5, 9}});
    Tap(right + "/More/Button");
    Advance(1);
    const std::string web = page + "/SecretPanel/RightContent/Web";
    EXPECT_EQ(Need(web).ChildCount(), 1);
    EXPECT_NE(Says(web + "/WebLine/Cat/Bar/Text"), "未解锁");
    EXPECT_TRUE(Shown(page + "/SecretPanel/LeftContent/Hint")) << "it came today";
    // Left goes from 5 to 9, which hasn't come yet, so the secret file must give way to the usual
    // right side.
    Tap(page + "/LeftBtn");
    Advance(1);
    EXPECT_FALSE(Shown(page + "/SecretPanel")) << "nothing is known of the next one";
    EXPECT_TRUE(Shown(right));
}

TEST_F(CatPageTest, TheSecretFileCountsGiftsAndAdventures) {
    // With no answer from the server the text stays empty and at(1) throws, so missing data can't
    // pass for a count.
    const auto counts = [this] {
        std::string file;
        Cats().ReqCatSocial(1, &listener, [&](const Json& reply) { file = reply["catInfo"].str(); });
        Advance(0.5);
        const std::vector<std::string> fields = MyStringUtil::Split(file, '#');
        return std::pair(std::stoi(fields.at(1)), std::stoi(fields.at(2)));
    };
    const auto [gifts, runs] = counts();
    Data<ItemPlayerData>().AddItem("17_6", 1, ItemUsage::Feed, &listener);
    Advance(0.5);
    const int held = Data<ItemPlayerData>().GetItemAmount("17_6");
    // Ties the count to the bag: while nothing is spent it expects gifts + 0, once the item has
    // gone gifts + 1. A gift counted but not taken, or taken but not counted, fails.
    AtEachKill([this] {
        CatClosenessManager::ReqUseItemToAddCloness(1, "17_6", 1, &listener);
        Advance(0.5);
    }, [&] { EXPECT_EQ(counts(), std::pair(gifts + held - Data<ItemPlayerData>().GetItemAmount("17_6"), runs)); });
    EXPECT_EQ(Data<ItemPlayerData>().GetItemAmount("17_6"), held - 1);
    CatClosenessManager::CatClosenessGrow(1, Table<CatsExcelLoader>().GetAddClosenessValue(CatClosenessSource::AdvWin), CatClosenessSrc::Adventure);
    Advance(0.5);
    EXPECT_EQ(counts(), std::pair(gifts + 1, runs + 1));
}

class DiaryTest : public ServerGame {
protected:
    // In UTC this is 04:00, so it is noon at UTC+8 and the day turns twelve hours later.
    static constexpr std::int64_t noon = 1715054400;  // 2024-05-07 12:00
    void SetUp() override {
        ServerGame::SetUp();
        Login();
        GameTimeManager::ForgetServerTime();
    }
    void TearDown() override {
        // The clock is static and would otherwise keep this test's date past its end.
        Time::UseManualClock(0);
        ServerGame::TearDown();
    }
    static DiaryPlayerData& Diary() { return Data<DiaryPlayerData>(); }
    // Takes seconds and sets the clock in milliseconds. The entries are keyed by days ago, 0 being
    // the latest. The update changes the diary, so the order of calls within a test matters.
    static std::map<int, std::string> At(std::int64_t moment, int cat = 1, std::int64_t movedIn = noon) {
        Time::UseManualClock(moment * 1000);
        Diary().UpdateDiaryDataOfCat(cat, movedIn);
        return Diary().GetDiaryContentListOfCat(cat);
    }
};

TEST_F(DiaryTest, EachDayHasOneEntry) {
    using DateUtils::Day;
    using DateUtils::Hour;
    EXPECT_TRUE(At(noon).empty());
    const auto first = At(noon + 3 * Day + Hour);
    EXPECT_EQ(first.size(), 3u);
    EXPECT_EQ(At(noon + 3 * Day + 2 * Hour), first) << "the same day again";
    // Three days and 13 hours after noon is 01:00 on the fourth day. One entry joins, and the
    // older ones keep their text while their key moves up, 0 to 1 and so on.
    const auto next = At(noon + 3 * Day + 13 * Hour);  // shortly after midnight
    ASSERT_EQ(next.size(), 4u);
    for (const auto& [daysAgo, text] : first) EXPECT_EQ(next.at(daysAgo + 1), text);
    EXPECT_EQ(At(noon - 5 * Day), next) << "the clock was set back";
    EXPECT_EQ(At(noon + 3 * Day + 14 * Hour), next);
    EXPECT_EQ(At(noon + 40 * Day).size(), 10u);
    const auto last = At(noon + 40 * Day, 8, noon);
    EXPECT_EQ(last.size(), 10u);
    // Equal texts after a reload show that the chosen lines are saved, not drawn again.
    Diary().InitData();                               // as the next login reads it
    EXPECT_EQ(At(noon + 40 * Day, 8), last);
    // A jump back of 35 days cuts the ten entries down to the five days since the cat moved in,
    // while the step back of about eight days above left the diary alone.
    EXPECT_EQ(At(noon + 5 * Day, 8).size(), 5u) << "the date was wrong by a month";
}

TEST_F(DiaryTest, ALineThatIsGoneLeavesTheOthers) {
    // Cat 1 has one good entry and one that points to a line that is gone, cat 2 has an unreadable
    // entry, and "x" is no cat's id. The good entry must outlive its bad neighbours.
    PlayerPrefabsUtil::SavePlayerData(Diary().GetPlayerDataKey(), R"({"1": {"0": {"DiaryEvent": "1#0#雪球", "DiaryAttitude": "1#0"},
        "1": {"DiaryEvent": "3#999#", "DiaryAttitude": "1#0"}, "UpdateTime": 1715054400}, "2": {"0": {"DiaryEvent": "rubbish"}}, "x": 1})");
    Diary().InitData();
    const auto entries = At(noon + DateUtils::Day);
    ASSERT_EQ(entries.size(), 1u);
    EXPECT_NE(entries.at(0).find("<color=#3E74A0>雪球</color>"), std::string::npos);
    EXPECT_TRUE(At(noon, 2).empty()) << "an unreadable one begins anew";
}
