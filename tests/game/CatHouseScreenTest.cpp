// The cat house on the screen: houses are built and given to cats, bowls are filled, and what is paid is paid once.
#include <algorithm>

#include "core/SceneManager.h"
#include "core/Steps.h"
#include "engine/Controls.h"
#include "game/cathouse/screen/CatHouseMenu.h"
#include "game/cathouse/screen/LitterPanel.h"
#include "game/cats/ChooseACatMenu.h"
#include "game/items/CurrencyPlayerData.h"
#include "support/ServerGame.h"
#include "ui/widgets/MyButton.h"

// Works the cat house panels as a player would, by pressing and holding buttons, and compares the
// texts on show with the player data and the gold. A house is made the current one first, by index
// or with a scripted step, and then a panel is opened for it. Several tests relaunch the game and
// log in again, to tell what was really kept from what was just on the screen.
class CatHouseScreenTest : public ServerGame {
protected:
    // The kind of account is set between the base SetUp, which provides the server, and the login,
    // which needs to find it there.
    void SetUp() override {
        ServerGame::SetUp();
        server->accountKind = "month";                   // three residents, an empty house, a free site
        Login();
        Advance(3);
    }
    static CatHousePlayerData& Houses() { return Data<CatHousePlayerData>(); }
    static int Gold() { return Data<CurrencyPlayerData>().GetCurrency(CurrencyKind::Gold); }
};

TEST_F(CatHouseScreenTest, AnInvitationThatIsRefusedCanBeTriedAgain) {
    // The empty house has to be the current one before the panel opens; the 9 passed along is the
    // cat to be invited.
    Houses().nowCatHouseIndex = 3;
    SceneManager::GetInstance().PushUIPanel("CatHouse/CatHouseMenu", {CatHouseMenu::Panel::invite, 9});
    Advance(1);
    // Raises the start and the end of the hold directly, four seconds apart, then allows three
    // more for the answer to be played out.
    const auto hold = [this] {
        auto& button = Need("Invite/Btn_Invite").Need<HoldableButton>();
        button.onHoldStart.Raise();
        Advance(2);
        Picture("asked");
        Advance(2);
        Picture("answers");
        button.onHoldStop.Raise();
        Advance(3);
    };
    bool isRefusing = true;
    // Captured by reference, so changing the flag below changes the server's answer without
    // setting a new handler.
    server->refuses = [&](const Json&) { return isRefusing; };
    hold();
    EXPECT_EQ(Houses().catHouses.at(3)->catId, 0);
    EXPECT_TRUE(Shown("Invite/Btn_Invite"));
    isRefusing = false;
    hold();
    EXPECT_EQ(Houses().catHouses.at(3)->catId, 9);
}

TEST_F(CatHouseScreenTest, WhoHasAHomeStaysThereAndTheNewOneIsTriedOut) {
    ASSERT_TRUE(Steps::Run("house see 0; wait 1"));
    Need("Expand/houseSelect/Houses").Need<ScrollView>().content->Child(3).Need<Button>().onClick.Raise();  // the empty house
    Advance(1);
    auto& cats = Need("ChooseACatMenu").Need<ChooseACatMenu>();
    // The cat living in house 0 can't be picked for another house; the tip says that it has
    // already moved in elsewhere.
    cats.ChooseCat(Houses().catHouses.at(0)->catId);
    EXPECT_EQ(LineTip(), "这只猫咪已经入住其他宿舍了哦~");
    cats.ChooseCat(437);
    Tap("ChooseACatMenu/Content/Content1/Ok");
    Advance(1);
    // The hold is started and never released: the invitation must go through by itself once the
    // time is up.
    Need("Invite/Btn_Invite").Need<HoldableButton>().onHoldStart.Raise();
    Advance(7);
    EXPECT_EQ(Houses().catHouses.at(3)->catId, 437);
    EXPECT_TRUE(Houses().catHouses.at(3)->isTryPlay);
    RelaunchAtServer();
    Login();
    ASSERT_TRUE(Steps::Run("house show 3; house see 10; wait 1"));
    Picture("bond on trial");
    // The trial outlasts the relaunch: in place of a way to raise the bond, the hint tells the
    // player to summon the cat first.
    EXPECT_EQ(Need("Kizuna/LvUpHint/Text").Need<Text>().GetText(), "先把她召唤来，才能更亲近哦~");
}

TEST_F(CatHouseScreenTest, FoodIsPaidOnceAndFillsTheBowl) {
    ASSERT_TRUE(Steps::Run("house show 0; house see 6; wait 1"));
    const int gold = Gold();
    // Entry 1 of the feed list, to match child 1 of the panel that is pressed next.
    const CatHouseLoader::FoodInfo& food = *Table<CatHouseLoader>().GetFeedList(CHactionType::饭碗).at(1);
    Need("FeedSelect/FeedContent/Viewport/Content").Child(1).Need<Button>().onClick.Raise();
    Advance(0.5);
    Tap("CommonBuyItem/Content/Btn_buy");
    Advance(2);
    EXPECT_EQ(Gold(), gold - food.cost);
    const auto& bowl = Houses().catHouses.at(0)->GetStateValue(CHactionType::饭碗);
    EXPECT_EQ(bowl.foodId, food.foodId);
    // A serving is cut off at the bowl's limit, so the expected stock is the smaller of the two.
    EXPECT_EQ(bowl.value_Inv, std::min(food.amountAdd, bowl.Value_invMax()));
    EXPECT_FALSE(Shown("FeedSelect"));

    const auto choose = [this] {
        ASSERT_TRUE(Steps::Run("house see 6; wait 1"));
        Need("FeedSelect/FeedContent/Viewport/Content").Child(1).Need<Button>().onClick.Raise();
        Advance(0.5);
    };
    // Plain copies, since they are compared after a relaunch.
    const int portions = bowl.value_Inv, more = food.amountAdd;
    choose();
    Tap("CommonBuyItem/Content/Btn_buy");
    // Frame by frame until the gold changes, so that the relaunch falls right after the payment
    // and before the panel has finished.
    for (const int before = Gold(); Gold() == before;) Advance(1.0 / 60);
    RelaunchAtServer();                              // closed as soon as it is paid
    Login();
    Advance(3);
    const auto& kept = Houses().catHouses.at(0)->stateValues[1];
    EXPECT_EQ(kept.value_Inv, std::min(portions + more, kept.Value_invMax()));

    // Leaves room for one portion less than a serving. With a limit of 100 and a serving of 20 the
    // stock becomes 81, and just 19 would fit.
    Houses().catHouses.at(0)->stateValues[1].value_Inv = kept.Value_invMax() - more + 1;
    const int left = Gold();
    choose();
    EXPECT_FALSE(Shown("CommonBuyItem/Content")) << "a serving doesn't fit whole";
    EXPECT_EQ(Gold(), left);
}

// Its first words wait for the first visit, whatever comes between.
TEST_F(CatHouseScreenTest, WhoHasMovedInGreetsAtTheFirstVisitAlone) {
    // Invites through the data and not the panel, so nobody has visited the house when the game
    // restarts.
    Houses().Req_InviteCat(CatHousePlayerData::InviteMode::invite, 3, 9, &listener);
    Advance(1);
    const auto restart = [this] {
        RelaunchAtServer();
        Login();
        Advance(3);
    };
    restart();
    // The greeting is still due after a restart without a visit. Once the garden has told it, the
    // flag stays cleared through another restart.
    ASSERT_TRUE(Houses().catHouses.at(3)->firstEnter);
    ASSERT_TRUE(Steps::Run("house show 3; house enter; wait 4"));
    EXPECT_TRUE(Shown("GardenMenu/Panels/Story"));
    restart();
    EXPECT_FALSE(Houses().catHouses.at(3)->firstEnter);
}

TEST_F(CatHouseScreenTest, AnAnswerInTheDiaryCountsAndStays) {
    ASSERT_TRUE(Steps::Run("house show 0; house see 4; wait 1"));
    CatHouseData& house = *Houses().catHouses.at(0);
    const int answers = house.ansAmount;
    GameObject& list = Need("Note/RightBar/List/Viewport/Content");
    list.Child(0).Need<Button>("Btn_Answer").onClick.Raise();
    // The rows are read after the answer button was pressed, as that is what brings the options;
    // an option is known by its Tick child.
    const auto rows = list.Children();               // after the note, and perhaps its photo
    (*std::ranges::find_if(rows, [](GameObject* row) { return row->Find("Tick"); }))->Need<Button>().onClick.Raise();
    Advance(2);
    Tap("CatHouseMenu/BgMask -490 0");               // closed while the cat still writes
    Advance(1);
    ASSERT_TRUE(Steps::Run("house see 4; wait 1"));
    EXPECT_EQ(house.ansAmount, answers + 1);
    const auto answered = [] {
        // A note counts as answered when an option was chosen and the cat has finished typing its
        // reply. Closing the diary early must not leave it half done.
        const auto& today = Houses().catHouses.at(0)->diary.at(0).eventList;
        return std::ranges::count_if(today, [](const NoteEvent& note) { return note.comment >= 0 && note.catTyping == TypingState::none; });
    };
    const auto now = answered();
    EXPECT_GE(now, 1);
    RelaunchAtServer();
    Login();
    Advance(3);
    EXPECT_EQ(answered(), now);
}

TEST_F(CatHouseScreenTest, TheOpenDiaryFollowsTheDays) {
    // Half an hour before midnight, so that the later step can carry the open diary into a new
    // day.
    ASSERT_TRUE(Steps::Run("house show 0; house later 0; clock 23:30; house tick; wait 0.5; house see 4; wait 1"));
    CatHouseData& house = *Houses().catHouses.at(0);
    const std::int64_t today = house.diary.at(0).date;
    const auto options = [this] {
        const auto rows = Need("Note/RightBar/List/Viewport/Content").Children();
        return std::ranges::count_if(rows, [](GameObject* row) { return row->Find("Tick") != nullptr; });
    };
    // Opens the options and leaves them unanswered when the day changes.
    Need("Note/RightBar/List/Viewport/Content").Child(0).Need<Button>("Btn_Answer").onClick.Raise();
    Advance(0.1);
    ASSERT_GT(options(), 0);
    ASSERT_TRUE(Steps::Run("house later 1; wait 1"));
    EXPECT_GT(house.diary.at(0).date, today);
    EXPECT_EQ(options(), 0) << "another page is on show";
    // The new day goes to the front, so yesterday's page is now at index 1, and no answer may have
    // been put down there.
    EXPECT_EQ(std::ranges::count_if(house.diary.at(1).eventList, [](const NoteEvent& note) { return note.comment >= 0; }), 0);
}

TEST_F(CatHouseScreenTest, TheLastSecretCompletesTheCollection) {
    ASSERT_TRUE(Steps::Run("house show 0"));
    const std::vector<int> secrets = Table<CatHouseLoader>().id2CatDic.At(Houses().catHouses.at(0)->catId).secrets;
    // All secrets count as found, and the panel is told that the last one is new. It first shows
    // the count without it, then adds it: with five secrets, 4/5 and then 5/5.
    Houses().catSecretDic = {secrets.begin(), secrets.end()};
    SceneManager::GetInstance().PushUIPanel("CatHouse/CatHouseMenu", {CatHouseMenu::Panel::secret, true, secrets.back()});
    Advance(1);
    EXPECT_EQ(Need("Secret/Progress/Text").Need<Text>().text, std::to_string(secrets.size() - 1) + "/" + std::to_string(secrets.size()));
    Advance(4);
    Picture("all");
    EXPECT_EQ(Need("Secret/Progress/Text").Need<Text>().text, std::to_string(secrets.size()) + "/" + std::to_string(secrets.size()));
    EXPECT_TRUE(Shown("Secret/AllCollect"));
    Tap("CatHouseMenu/BgMask -490 0");
    Advance(1);
    EXPECT_TRUE(Shown("Note/RightBar"));
}

TEST_F(CatHouseScreenTest, TheDiaryStaysWhereItWasBelowTheSecrets) {
    ASSERT_TRUE(Steps::Run("house show 0; house see 4; wait 1; tap RightBar/Btn_LastDay; wait 0.5"));
    // Kept as text, to show that the diary comes back from the secrets on the page that was open
    // and not on today's.
    const std::string yesterday = Need("Note/RightBar/Text_Date").Need<Text>().GetText();
    ASSERT_TRUE(Steps::Run("tap LeftBar/btn_Secret; wait 1"));
    EXPECT_FALSE(Shown("Note/RightBar"));
    ASSERT_TRUE(Steps::Run("tap Secret/Btn_Exit; wait 1"));
    EXPECT_EQ(Need("Note/RightBar/Text_Date").Need<Text>().GetText(), yesterday);
    ASSERT_TRUE(Steps::Run("tap Note/Btn_Exit; wait 1"));
    EXPECT_FALSE(Shown("CatHouseMenu"));
}

TEST_F(CatHouseScreenTest, WhoseBondGrowsAsksForAName) {
    ASSERT_TRUE(Steps::Run("house show 0; house quiet; house enter; wait 4"));
    CatHouseData& house = *Houses().catHouses.at(0);
    const int level = house.kizunaLv;
    // Together with the secrets and the mood below, this is meant to meet whatever the next bond
    // level asks for, so the test doesn't depend on the exact demands.
    for (int* counter : {&house.eatAmount, &house.drinkAmount, &house.shitAmount, &house.ansAmount, &house.tripUpdateAmount, &house.playAmount, &house.brushAmount}) *counter = 999;
    for (const int secret : Table<CatHouseLoader>().id2CatDic.At(house.catId).secrets) Houses().catSecretDic.insert(secret);
    house.SetMood(100);
    // Without a default nickname there is something to ask for, and the talk in the garden follows
    // the new level.
    Houses().defaultNickName.clear();
    ASSERT_TRUE(Steps::Run("house see 10; wait 1"));
    Tap("CatHouseMenu/Content/Kizuna/Btn_LvUp");
    Advance(3);
    EXPECT_EQ(house.kizunaLv, level + 1);
    Picture("bond");
    Tap("CatStarUpMenu/BlackBG");
    Advance(3);
    EXPECT_FALSE(Shown("CatHouseMenu"));
    EXPECT_TRUE(Shown("GardenMenu/Panels/Story/Talk"));
}

TEST_F(CatHouseScreenTest, TheLitterBoxIsCleanAfterTenPoints) {
    // A value on the border belongs to the zone below it: 0.70 still scores 5, while 0.78 scores
    // 10 and the very top costs a point.
    EXPECT_EQ(LitterPanel::ZoneAt(0.70f).score, 5) << "a zone begins above its lower end";
    EXPECT_EQ(LitterPanel::ZoneAt(0.78f).score, 10);
    EXPECT_EQ(LitterPanel::ZoneAt(1).score, -1);
    ASSERT_TRUE(Steps::Run("house show 0; house see 2; wait 1.5"));
    Houses().catHouses.at(0)->stateValues[2].value_Inv = 1;
    const float height = Need("Litter/HitBar").Size().y;
    // At most five strokes of up to 600 frames each, ending as soon as the result appears.
    for (int turn = 0; turn < 5 && !Shown("Litter/Result"); ++turn) {
        for (int frame = 0; frame < 600; ++frame) {
            // The arrow's place is measured from the middle of the bar; this turns it into 0 to 1.
            // On a bar 400 high, a place of 88 gives 0.22 + 0.5 = 0.72.
            const float power = Need("Litter/HitBar/Arrow").AnchoredPosition().y / height + 0.5f;
            // Narrower than the zone itself, to leave the arrow some way to move before the tap
            // counts.
            if (power > 0.71f && power < 0.77f) break;
            Advance(1.0 / 60);
        }
        Tap("Litter/HitButton");
        Advance(4);
    }
    ASSERT_TRUE(Shown("Litter/Result"));
    Tap("Litter/Result/Buttons/ExitButton");
    Advance(2);
    // Cleaning brings the stock, set to 1 above, back up to its limit.
    EXPECT_TRUE(Houses().catHouses.at(0)->GetStateValue(CHactionType::猫砂).IsFullInv());
}
