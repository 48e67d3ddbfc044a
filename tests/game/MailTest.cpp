// Letters: their gifts come once, whatever happens; one that ends is gone everywhere.
#include <algorithm>

#include "core/DateUtils.h"
#include "core/SceneManager.h"
#include "core/Steps.h"
#include "engine/Text.h"
#include "engine/Time.h"
#include "game/items/ItemPlayerData.h"
#include "game/mail/MailPlayerData.h"
#include "local/Handlers.h"
#include "support/ServerGame.h"
#include "ui/lists/LoopScroll.h"

// Logs in before each test, so the box and the bag are already filled from the server when a test
// body starts. The tests send requests through Mine() and let time pass with Advance, then compare
// the bag and the letters' states with what they noted before.
class MailTest : public ServerGame {
protected:
    void SetUp() override {
        ServerGame::SetUp();
        Login();
    }
    static MailPlayerData& Mine() { return Data<MailPlayerData>(); }
    static int Bag(const char* item) { return Data<ItemPlayerData>().GetItemAmount(item); }
    // Gives -1 for a letter that isn't in the box, which lets a test tell a letter that is gone
    // from one that is merely read or claimed.
    int StateOf(const std::string& id) const {
        const MailRef* mail = Mine().MailDic().Find(id);
        return mail ? mail->mailState : -1;
    }
};

TEST_F(MailTest, GiftsAreGivenOnceAlsoWhenAllIsTakenAndTheLineIsCut) {
    // The amounts are noted first, so the checks count only what the letters add and don't depend
    // on what the account starts with.
    const int flour = Bag("4_1"), boats = Bag("1_2");
    int refused = 0;
    const auto count = [&](const Json&) { ++refused; };
    Mine().ReqGetMailReward("11", nullptr, {&listener, count});   // all at once, and none is answered
    Mine().ReqAllMailReward(nullptr, {&listener, count});
    Mine().ReqAllMailReward(nullptr, {&listener, count});
    Mine().ReqGetMailReward("11", nullptr, {&listener, count});
    // The line is cut before any time has passed, so the four requests must be settled in the
    // eight seconds that follow. Two of them are refused, and the gifts of letter 11 are in the
    // bag just once.
    server->Drop();
    Advance(8);
    EXPECT_EQ(Bag("4_1"), flour + 10);
    EXPECT_EQ(Bag("1_2"), boats + 2);
    EXPECT_EQ(refused, 2);
    EXPECT_EQ(StateOf("11"), MailRef::Claimed);
    // After a new launch the claimed state has to come back with the login. Both ways of taking
    // are tried again, which brings the refusals from 2 to 3 and then to 4, while the flour stays
    // at +10.
    RelaunchAtServer();
    Login();
    Mine().ReqAllMailReward(nullptr, {&listener, count});
    Advance(1);
    EXPECT_EQ(refused, 3) << "nothing is left to take";
    Mine().ReqGetMailReward("11", nullptr, {&listener, count});
    Advance(1);
    EXPECT_EQ(refused, 4);
    EXPECT_EQ(Bag("4_1"), flour + 10);
}

TEST_F(MailTest, ALettersGiftsOutliveAWrongDate) {
    const std::int64_t today = Time::DeviceMilliseconds();
    // The validity is in seconds, here seven days. The reward entry ends in the amount, so
    // "1#4_1#5" is the five of 4_1 that the last check looks for.
    const Json letter = Json::object({{"title", "给你"}, {"vaildTime", 7 * DateUtils::Day}, {"rewardList", Json::array({"1#4_1#5"})}, {"content", Json::array({"1#给你"})}});
    SendLetter(*server, KbeConfigConst::playerID, letter);
    const std::string id = (*server->Account(KbeConfigConst::playerID))["pages"]["lastLetter"].dump();
    // The first pass logs in a year ahead, when the seven days of the letter are long over, and
    // the second returns to today. A letter is sent on each pass, but the id kept above is that of
    // the first one, and its gift must still be there.
    for (const std::int64_t days : {365, 0}) {
        RelaunchAtServer();
        Time::UseManualClock(today + days * DateUtils::Day * 1000);
        Login();
        SendLetter(*server, KbeConfigConst::playerID, letter);
    }
    const int flour = Bag("4_1");
    Mine().ReqGetMailReward(id);
    Advance(1);
    EXPECT_EQ(Bag("4_1"), flour + 5);
}

TEST_F(MailTest, EachDayOfAGameThatStaysOpenBringsALetter) {
    SendDailyLetters(*server);
    for (int day = 0; day < 2; ++day) {
        // Sets the clock two seconds before the day ends. The 35 seconds that follow cross
        // midnight with the game still running, and "today" is worked out only afterwards, so it
        // means the new day.
        Time::UseManualClock((DateUtils::GetDayStart(Time::DeviceMilliseconds() / 1000) + DateUtils::Day - 2) * 1000);
        Advance(35);
        const std::int64_t today = DateUtils::GetDayStart(Time::DeviceMilliseconds() / 1000);
        EXPECT_EQ(std::ranges::count_if(Mine().MailDic(), [today](const auto& letter) { return letter.second.startTime >= today; }), 1);
    }
}

TEST_F(MailTest, ADateThatIsPutRightBringsNoSecondLetter) {
    SendDailyLetters(*server);
    const std::int64_t now = Time::DeviceMilliseconds();
    const auto letters = [this] { return (*server->Account("10001"))["pages"]["letters"].size(); };
    const std::size_t before = letters();
    // Four logins fall on only two different days. Going back to day 1 and on to day 2 again must
    // add nothing, hence two letters more and not four.
    for (const int day : {1, 2, 1, 2}) {
        RelaunchAtServer();
        Time::UseManualClock(now + day * DateUtils::Day * 1000);
        Login();
        Advance(30);
    }
    EXPECT_EQ(letters(), before + 2);
}

TEST_F(MailTest, LettersLookOutOfTheBoxOnTheStreet) {
    ASSERT_TRUE(Steps::Run("open HotelMenu; wait 2; tap HotelMenu/BG/Street/MailBtn; wait 3"));
    EXPECT_TRUE(Shown("MailMenu/Panel/Content"));
    EXPECT_EQ(StateOf("11"), MailRef::Read) << "the newest unread one is open";
}

// An unread letter is chosen, and the server can't open it: the button belongs to the one that is seen.
TEST_F(MailTest, WhatIsTakenIsWhatIsOpen) {
    ASSERT_TRUE(Steps::Run("open Mail/MailMenu; wait 1"));
    const std::string page = "MailMenu/Panel/Content/";
    // Cells count from 0, so this is the second letter of the list, number 12, while 11 is the one
    // that is open.
    GameObject* second = Need(page + "LeftContent/MailList").Need<LoopScroll>().CellAt(1);
    ASSERT_TRUE(second);
    server->refuses = [](const Json& request) { return request["type"].i32() == 3807; };
    second->Need<Button>().Press();
    Advance(1);
    Need(page + "RightContent/GetRewardBtn").Need<Button>().Press();
    Advance(1);
    EXPECT_EQ(StateOf("11"), MailRef::Claimed);
    EXPECT_EQ(StateOf("12"), MailRef::Unread);
}

TEST_F(MailTest, OneThatEndsWhileItIsReadIsGoneEverywhere) {
    ASSERT_TRUE(Steps::Run("open Mail/MailMenu; wait 1"));
    const std::string page = "MailMenu/Panel/Content/";
    ASSERT_TRUE(Steps::Run("tap " + page + "LeftContent/MailList/Viewport/Content/MailItem; wait 1"));
    // A copy, because the entry itself is gone from the box by the end of the test.
    const MailRef ending = *Mine().MailDic().Find("16");
    const int boats = Bag("1_2");
    // Start and validity are in seconds and the clock takes milliseconds. One second is added so
    // that the letter is surely over.
    Time::UseManualClock((ending.startTime + ending.vaildTime + 1) * 1000);
    Mine().ReqGetMailReward("16");
    Advance(1);
    EXPECT_EQ(Bag("1_2"), boats);
    EXPECT_NE(LineTip(), "");
    EXPECT_EQ(StateOf("16"), -1);
}

TEST_F(MailTest, TheBoxEmptiesAndANewLetterFillsItAgain) {
    ASSERT_TRUE(Steps::Run("open Mail/MailMenu; wait 1; tap MailMenu/Panel/Content/LeftContent/Type_0/Btn; wait 4"));
    EXPECT_TRUE(Shown("MailMenu/Panel/Content/LeftContent/Type_1"));
    std::vector<std::string> all;
    for (const auto& [id, mail] : Mine().MailDic()) all.push_back(id);
    EXPECT_EQ(all.size(), 6u);
    // The ids go out as one list, gathered beforehand so that the loop over the box is finished
    // before anything is removed from it.
    Mine().ReqRemoveMail(all);
    Advance(1);
    EXPECT_TRUE(Shown("MailMenu/Panel/NoneContent"));
    EXPECT_FALSE(Mine().CheckMailRDState());
    // The menu has stayed open and empty since the removal. The new letter must bring back the
    // content, with its title and its reward button, without the menu being opened again.
    SendLetter(*server, KbeConfigConst::playerID, Json::object({{"title", "早上好"}, {"content", Json::array({"1#喵"})}, {"rewardList", Json::array({"1#4_1#1"})}, {"vaildTime", 1000}}));
    Advance(1);
    EXPECT_TRUE(Shown("MailMenu/Panel/Content/RightContent/GetRewardBtn"));
    EXPECT_EQ(Need("MailMenu/Panel/Content/RightContent/Title").Need<Text>().GetText(), "早上好");
}

TEST_F(MailTest, WhatTheDeviceRemembersShowsBeforeTheServerAnswers) {
    // Reads an empty record and lets no time pass before the checks, so the six letters can't come
    // from a new answer.
    Mine().ToRead({});
    EXPECT_EQ(Mine().MailDic().Size(), 6u);
    EXPECT_EQ(Mine().MailDic().At("12").rewardList.size(), 2u) << "rewards of every kind are kept";
    EXPECT_EQ(Mine().MailDic().begin()->second.mailState, MailRef::Unread);
}
