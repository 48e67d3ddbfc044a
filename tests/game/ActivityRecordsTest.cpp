// What activities give, and when: asked for as their pages do it.
#include "core/DateUtils.h"
#include "engine/Time.h"
#include "game/activity/ActivityExtendPlayerData.h"
#include "game/activity/ActivityLoader.h"
#include "game/activity/ActivityPlayerData.h"
#include "game/items/ItemPlayerData.h"
#include "local/Trade.h"
#include "support/ServerGame.h"

// Asks the player data directly, with no page open, and checks both the answer and what it did to
// the bag and the records. Ask turns a request with two callbacks into one number, and last keeps
// the reply for a closer look. The clock is set by hand and stands near noon, so days pass when
// Tomorrow says so.
class ActivityRecordsTest : public ServerGame {
protected:
    // The clock is set between the base setup and the login, so the session starts at noon. From
    // there the half seconds spent in Ask can't reach midnight and change the day in the middle of
    // a test.
    void SetUp() override {
        ServerGame::SetUp();
        // The device gives milliseconds and the day start is in seconds: divide by 1000, add 43200
        // seconds for twelve hours, and multiply back.
        noon_ = (DateUtils::GetDayStart(Time::DeviceMilliseconds() / 1000) + 12 * 3600) * 1000;
        Time::UseManualClock(noon_);
        Login();
    }
    static ActivityPlayerData& Mine() { return Data<ActivityPlayerData>(); }
    static ActivityExtendPlayerData& Lines() { return Data<ActivityExtendPlayerData>(); }
    static int Has(const std::string& item) { return Data<ItemPlayerData>().GetItemAmount(item); }
    // 1: done, -1: refused, 0: nobody was asked.
    template <class Request>
    int Ask(Request ask) {
        // Stays 0 when neither callback runs, which is how a request that the client itself holds
        // back is told from one that is refused.
        int result = 0;
        ask(OwnedCall<const Json&>(&listener, [&](const Json& reply) {
                result = 1;
                last = reply;
            }),
            OwnedCall<const Json&>(&listener, [&](const Json&) { result = -1; }));
        // The answer must arrive within this half second, since both callbacks write to result,
        // which lives no longer than this call.
        Advance(0.5);
        return result;
    }
    // The clock moves after the relaunch and before the login, so the new day is first seen by a
    // fresh session. With more than one day there is no login in between. The steps add up in
    // noon_, which keeps each day at noon.
    void Tomorrow(int days = 1) {
        RelaunchAtServer();
        Time::UseManualClock(noon_ += days * DateUtils::Day * 1000);
        Login();
    }
    // The reply of the latest request that succeeded. A refusal leaves it alone, so it may be
    // older than the last Ask.
    Json last;

private:
    // In milliseconds: noon of the day the test is on, not of the real one after Tomorrow.
    std::int64_t noon_ = 0;
};

TEST_F(ActivityRecordsTest, AShopSellsUpToItsLimitAndGivesSomethingEachDay) {
    // Returns a request with the offer bound in, in the shape that Ask expects: something to be
    // called with done and fail.
    const auto buy = [](int offer) { return [offer](auto done, auto fail) { Mine().ReqGetActivityReward("2", offer, done, fail); }; };
    const auto gift = [](auto done, auto fail) { Mine().ReqGetActivityDailyReward("2", done, fail); };
    const int stars = Has("7_50"), darts = Has("7_45");
    // Offer 9 is one dart for six stars, and the purchase is counted under its own number.
    EXPECT_EQ(Ask(buy(9)), 1);
    EXPECT_EQ(Has("7_45"), darts + 1);
    EXPECT_EQ(Has("7_50"), stars - 6);
    EXPECT_EQ(Mine().GetActivityServerData("2")->GetActivityBuyNum(9), 1);
    EXPECT_EQ(Ask(buy(3)), -1) << "too dear";
    EXPECT_EQ(Ask(buy(77)), -1);
    EXPECT_EQ(Ask(gift), 1);
    // 0 and not -1: the client knows the gift is taken and sends nothing. An offer that can't be
    // bought, in contrast, is asked for and refused.
    EXPECT_EQ(Ask(gift), 0) << "taken";
    // Offer 1 must be within reach first, so that the second attempt fails for its limit.
    Data<ItemPlayerData>().AddItem("7_50", 500, ItemUsage::Debug, &listener);
    Advance(0.5);
    EXPECT_EQ(Ask(buy(1)), 1);
    EXPECT_EQ(Ask(buy(1)), -1) << "there was one";
    Tomorrow();
    EXPECT_EQ(Ask(gift), 1);
}

TEST_F(ActivityRecordsTest, OneDayIsSignedADayAndAfterTheLastTheCalendarBeginsAnew) {
    const auto sign = [](auto done, auto fail) { Mine().ReqGetSignInActivityDailyReward("1", done, fail); };
    // Seven days and then 1 again: the eighth signature starts the calendar over. The index is
    // that of the day just signed, and it can't be signed twice before Tomorrow.
    for (const int day : {1, 2, 3, 4, 5, 6, 7, 1}) {
        EXPECT_EQ(Ask(sign), 1) << day;
        EXPECT_EQ(Mine().GetSignInActivityServerData("1")->currentIndex, day);
        EXPECT_FALSE(Mine().GetSignInActivityServerData("1")->CanSign());
        EXPECT_EQ(Ask(sign), 0);
        Tomorrow();
    }
}

TEST_F(ActivityRecordsTest, WhoComesBackAfterLongHasFourteenDaysForSevenGifts) {
    // The usual account has no such activity, which shows that the next one owes it to its kind.
    EXPECT_FALSE(Mine().CheckReturnActivityOpen());
    RelaunchAtServer();
    // Set before the login, since the new account takes its kind from it when it is made.
    server->accountKind = "month";                // has been back since yesterday
    Login("another");
    ASSERT_TRUE(Mine().CheckReturnActivityOpen());
    // It is day 2, so day 1 was missed and can be made up for, while day 3 is still to come and is
    // refused. Signing today then completes the set of 1 and 2.
    EXPECT_EQ(Mine().GetActivityReturnServerData()->curSignDay, 2);
    EXPECT_EQ(Ask([](auto done, auto fail) { Mine().ReqReturnBackRetroactive(3, done, fail); }), -1) << "tomorrow's";
    EXPECT_EQ(Ask([](auto done, auto fail) { Mine().ReqReturnBackRetroactive(1, done, fail); }), 1);
    EXPECT_EQ(Ask([](auto done, auto fail) { Mine().ReqReturnBackSign(done, fail); }), 1);
    EXPECT_EQ(Ask([](auto done, auto fail) { Mine().ReqReturnBackSign(done, fail); }), -1);
    EXPECT_EQ(Mine().GetActivityReturnServerData()->signDayList, (std::set<int>{1, 2}));
}

TEST_F(ActivityRecordsTest, TheLastTileOfAGroupBringsItsGift) {
    // Sends the request for one tile of game 1. An open tile can't be opened again, so the second
    // try is refused.
    const auto open = [](int tile) { return [tile](auto done, auto fail) { Mine().ReqConsumeItemOpenTile(1, tile, done, fail, false); }; };
    const int darts = Has("7_45");
    EXPECT_EQ(Ask(open(1)), 1);
    EXPECT_EQ(Ask(open(1)), -1);
    EXPECT_EQ(Ask(open(2)), 1);
    // The second tile succeeds but pays nothing: the group has three, and its gift comes with the
    // last.
    EXPECT_TRUE(last["rwdList"].empty());
    EXPECT_EQ(Ask(open(3)), 1);
    // One dart for each of the first two tiles and two for the third make four. The refused
    // attempt costs nothing.
    EXPECT_EQ(Has("7_45"), darts - 4) << "the third one is thicker";
    EXPECT_EQ(last["rwdList"].size(), 2u);
    // The table's own data must know it as well, as it is what answers whether a group is
    // complete.
    EXPECT_TRUE(Table<ActivityLoader>().allActivityMiniGameDic.at(1).CheckGroupAllTileOpen(1));
}

TEST_F(ActivityRecordsTest, WithAllBalloonsPoppedNobodySellsOrGivesDarts) {
    const Goods darts{"7_45", 3};
    // The same goods are fitted twice, for what the client believes and for the server's account.
    // Joined into one string, the two must agree, or a player would be shown something else than
    // is given.
    const auto coming = [&darts] { return RewardText(Fitting(darts, Holder::Player()).front()); };
    const auto given = [&] { return RewardText(Fitting(server->Account("10001")->at("pages"), darts).front()); };
    const TurntableActivityData& wheel = Table<ActivityLoader>().allTurntableActivityDataDic.at(1);
    const auto offers = [&wheel](const TableTileData& tile, TurntableTileType size) { return wheel.Reward(size, tile.index)->rewardItems.front().rewardItemID; };
    Json& laid = server->Account("10001")->at("pages").at("activities").at("wheels").at("1").at("tiles");
    // Written straight into the account, since the reference leads into it: every place of middle
    // size gets reward 10. The last loop then looks at these places along with the others.
    for (std::size_t place = 0; place < wheel.tableTypeList.size(); ++place)
        if (wheel.tableTypeList[place] == TurntableTileType::Mid) laid.items().at(place) = "10#0";
    Data<ItemPlayerData>().AddItem("7_45", 20, ItemUsage::Debug, &listener);
    Advance(0.5);
    for (const auto& [tile, data] : Table<ActivityLoader>().allActivityMiniGameDic.at(1).allTileDataDic) {
        // Checked before each tile, so it also holds when a single one is left. The text is the
        // client's "1#7_45#3" followed at once by the same from the server.
        EXPECT_EQ(coming() + given(), "1#7_45#31#7_45#3");
        EXPECT_EQ(Ask([tile](auto done, auto fail) { Mine().ReqConsumeItemOpenTile(1, tile, done, fail, false); }), 1);
    }
    // With no tile left to open, three darts turn into 30 of 2_2, on both sides.
    EXPECT_EQ(coming() + given(), "1#2_2#301#2_2#30");
    // The offer that sells a dart in the shop is refused from now on, though its limit is not the
    // reason.
    EXPECT_EQ(Ask([](auto done, auto fail) { Mine().ReqGetActivityReward("2", 9, done, fail); }), -1);
    // Tiles and sizes run side by side, and a tile's index means a reward only together with the
    // size of its place.
    const auto& tiles = Mine().GetTurntableServerData(1)->normalTableList;
    for (std::size_t place = 0; place < tiles.size(); ++place) EXPECT_NE(offers(tiles[place], wheel.tableTypeList[place]), "7_45") << "nor does the wheel";
}

TEST_F(ActivityRecordsTest, VotesCountForTheirSideWhileTheVoteIsOn) {
    const auto vote = [](int id, const std::string& entry) { return [id, entry](auto done, auto fail) { Mine().ReqVoteToCharacter(id, {entry}, done, fail); }; };
    const int before = Mine().GetVoteServerData(2)->Votes(VoteSide::Right), stamps = Has("7_52");
    // Three items at 25 votes each make 75. The player's own count is kept in votes too, while
    // stamps are paid by the item: three.
    EXPECT_EQ(Ask(vote(2, "2_2#3")), 1);
    EXPECT_EQ(Mine().GetVoteServerData(2)->Votes(VoteSide::Right), before + 75);
    EXPECT_EQ(Mine().GetVoteServerData(2)->allCharacterDic.at(VoteSide::Right).playerCount, 75);
    EXPECT_EQ(Has("7_52"), stamps + 3);
    EXPECT_EQ(Ask(vote(2, "2_1#99")), -1) << "more than the player has";
    EXPECT_EQ(Ask(vote(3, "1_1#1")), -1) << "it is over";
    EXPECT_EQ(Ask([](auto done, auto fail) { Mine().ReqVoteNewRank(2, done, fail); }), 1);
    const VoteRankData& ranks = Mine().GetVoteServerData(2)->allRankDataDic.at(VoteSide::Right);
    // Ranks start at 1, so the entry lies one lower in the list. Without this check a rank of 0
    // would ask for position -1.
    ASSERT_GE(ranks.playerRank, 1);
    EXPECT_EQ(ranks.allPlayerDataDic.at(ranks.playerRank - 1).voteCount, 75);
}

TEST_F(ActivityRecordsTest, ARollCostsOneTicketWheneverItEnds) {
    const auto roll = [](auto done, auto fail) { Mine().ReqGetTurntableRwd(1, 4, done, fail); };
    const int tickets = Has("7_41");
    // The ticket is used up here, and the roll that follows takes no second one: after both steps
    // there is one less.
    Data<ItemPlayerData>().UseItem("7_41", 1, ItemUsage::Turntable, &listener);
    Advance(0.5);
    // Kept to show that a finished roll moves the countdown.
    const int left = Mine().GetTurntableServerData(1)->rewardTip;
    EXPECT_EQ(Ask(roll), 1);
    EXPECT_EQ(Has("7_41"), tickets - 1);
    EXPECT_NE(Mine().GetTurntableServerData(1)->rewardTip, left);
    EXPECT_EQ(last["rwdList"].size(), 1u);
    // A second ticket is used and its roll never asked for. After the relaunch it must be back, so
    // the bag holds one less than at the start and not two.
    Data<ItemPlayerData>().UseItem("7_41", 1, ItemUsage::Turntable, &listener);
    Advance(0.5);
    RelaunchAtServer();                           // while it turns
    Login();
    Advance(0.5);
    EXPECT_EQ(Has("7_41"), tickets - 1) << "it has come back";
}

TEST_F(ActivityRecordsTest, TheWheelKeepsItsPromiseOfSomethingNew) {
    // Enough for all 40 rolls, which are asked for here without using a ticket first.
    Data<ItemPlayerData>().AddItem("7_41", 60, ItemUsage::Debug, &listener);
    Advance(0.5);
    const TurntableActivityData& wheel = Table<ActivityLoader>().allTurntableActivityDataDic.at(1);
    // Counts the different collectibles in the bag: having two of one still counts once.
    const auto collected = [&wheel] { return std::ranges::count_if(wheel.Collectables(), [](const TurntableRwdData* reward) { return Has(reward->rewardItems.front().rewardItemID) > 0; }); };
    int kept = 0;
    for (int i = 0; i < 40; ++i) {
        // A countdown of 1 promises something new for the coming roll, as long as anything is
        // missing. It is read before the request, because the roll changes both.
        const bool isPromised = Mine().GetTurntableServerData(1)->rewardTip == 1 && collected() < std::ssize(wheel.Collectables());
        const auto before = collected();
        // The place goes through 0 to 9 again and again, so the promise is tried at different
        // places.
        ASSERT_EQ(Ask([i](auto done, auto fail) { Mine().ReqGetTurntableRwd(1, i % 10, done, fail); }), 1);
        if (!isPromised) continue;
        EXPECT_EQ(collected(), before + 1) << "roll " << i;
        ++kept;
    }
    // Without this the test would pass even if no promised roll had ever come up.
    EXPECT_GT(kept, 0);
}

TEST_F(ActivityRecordsTest, TheWheelCountsDownToSomethingNewAndBeginsAgain) {
    constexpr int small = 1;
    const TurntableActivityData& wheel = Table<ActivityLoader>().allTurntableActivityDataDic.at(1);
    Data<ItemPlayerData>().AddItem("7_41", 20, ItemUsage::Debug, &listener);
    // With every small collectible owned, a small place can't bring a new one by chance, and the
    // countdown runs undisturbed.
    for (const auto& [index, reward] : wheel.allTurntableRwdDataDic.at(TurntableTileType::Small))
        if (reward.collectType != 0) Data<ItemPlayerData>().AddItem(reward.rewardItems.front().rewardItemID, 1, ItemUsage::Debug, &listener);
    Advance(0.5);
    const auto roll = [&](int place) {
        EXPECT_EQ(Ask([place](auto done, auto fail) { Mine().ReqGetTurntableRwd(1, place, done, fail); }), 1);
        return Mine().GetTurntableServerData(1)->rewardTip;
    };
    // It starts at 8, so the first roll leaves 7 and the seventh leaves 1. The eighth keeps the
    // promise and sets it back to 8, although it stops at a small place.
    for (int left = 7; left >= 1; --left) EXPECT_EQ(roll(small), left);
    EXPECT_EQ(roll(small), 8) << "it comes though nothing small is missing";
}

TEST_F(ActivityRecordsTest, ScoresUnlockTheirRewardsInOrder) {
    const auto claim = [](auto done, auto fail) { Lines().ReqGetNowRwdData(1, done, fail); };
    // The sums below rest on this start: 160 is enough for two rewards and short of the third.
    ASSERT_EQ(Lines().allLevelServerData.at(1).score, 160);
    EXPECT_EQ(Ask(claim), 1);
    EXPECT_EQ(Ask(claim), 1);
    EXPECT_EQ(Ask(claim), -1) << "the third one waits for 300";
    const int torches = Has("7_48"), sequins = Has("7_3");
    // 160 and 140 make exactly 300, so a score that just reaches the mark unlocks. The run costs a
    // torch. Of the two rewards it reports, the six 7_3 are given and the 600 are dropped.
    EXPECT_EQ(Ask([](auto done, auto fail) { Lines().ReqPassLevelData(1, 140, {RewardItem("1#7_3#6"), RewardItem("1#2_2#600")}, done, fail); }), 1);
    EXPECT_EQ(Has("7_48"), torches - 1);
    EXPECT_EQ(Has("7_3"), sequins + 6) << "and nothing that the run doesn't bring";
    EXPECT_EQ(last["rwdList"].size(), 1u);
    EXPECT_EQ(Ask(claim), 1);

    // Owned before its reward is claimed. The next run lifts the score to 750, and of the two
    // claims the second contains this dress.
    Data<ItemPlayerData>().AddItem("25_4161005", 1, ItemUsage::Debug, &listener);
    EXPECT_EQ(Ask([](auto done, auto fail) { Lines().ReqPassLevelData(1, 450, {}, done, fail); }), 1);
    EXPECT_EQ(Ask(claim), 1);
    EXPECT_EQ(Ask(claim), 1);
    EXPECT_EQ(last["rwdList"].items().back().str(), "1#2_2#30") << "in place of a second dress";
    EXPECT_EQ(Has("25_4161005"), 1);

    const int sweets = Lines().allSpecialLineServerData.at(1).curRewardScore;
    // Gaining the item is enough to move this other line: four collected, four points, with no
    // request for it.
    Data<ItemPlayerData>().AddItem("7_51", 4, ItemUsage::CollectGameCollected, &listener);
    Advance(0.5);
    EXPECT_EQ(Lines().allSpecialLineServerData.at(1).curRewardScore, sweets + 4);
}

TEST_F(ActivityRecordsTest, EachDayAwayBringsItsTorchesUpToFive) {
    // Four runs leave one torch, so the test began with five. Two days then have to fill it up
    // again, and the next day adds nothing because five is the limit.
    for (int run = 0; run < 4; ++run) EXPECT_EQ(Ask([](auto done, auto fail) { Lines().ReqPassLevelData(1, 10, {}, done, fail); }), 1);
    ASSERT_EQ(Has("7_48"), 1);
    Tomorrow(2);
    EXPECT_EQ(Has("7_48"), 5);
    Tomorrow();
    EXPECT_EQ(Has("7_48"), 5);
}

TEST(ActivityRulesTest, TheTrackReachesEachRewardAtItsScore) {
    const auto line = [](std::vector<int> scores) {
        ScoreLine rewards;
        for (const int score : scores) rewards.emplace_back(Json::object({{"score", score}}));
        return rewards;
    };
    // The first stretch is half as long as the others: with three rewards they end at 0.2, 0.6 and
    // 1. A score of 150 is halfway through the second, 0.2 + 0.2 = 0.4, and anything past the last
    // reward stays at 1.
    for (const auto& [score, fill] : {std::pair(0, 0.0f), {50, 0.1f}, {100, 0.2f}, {150, 0.4f}, {300, 0.8f}, {400, 1.0f}, {900, 1.0f}})
        EXPECT_NEAR(FillOf(line({100, 200, 400}), score), fill, 1e-5) << score;
    // With one reward the first stretch is the whole track, so 40 of 100 gives 0.4.
    EXPECT_NEAR(FillOf(line({100}), 40), 0.4f, 1e-5);
}

TEST(ActivityRulesTest, AGoodCatMakesTheWheelStopSooner) {
    const TurntableCheckValData rules;
    // The ratio is 1 at 200 and below. After that it loses 0.2 at each value listed, while the
    // gaps grow from 100 to 225 and 375, so a higher value gains less and less.
    for (const auto& [value, ratio] : {std::pair(100.0f, 1.0f), {200, 1}, {300, 0.8f}, {400, 0.6f}, {625, 0.4f}, {1000, 0.2f}}) EXPECT_NEAR(rules.Ratio(value), ratio, 1e-5) << value;
}
