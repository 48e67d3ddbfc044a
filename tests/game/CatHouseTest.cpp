/*
 * Checks how cat houses change with time: stocks and needs run down, illness, sleep and the diary
 * follow the hours, and saved records come back as they were. The clock stands still until a test
 * moves it, so a test usually calls MoveIn, shifts the clock with At or Pass, lets the house catch
 * up with Update and then reads its fields. Time set after MoveIn counts as time the cat has lived
 * through. The last test works on a logged-in account instead, because a bond also asks for things
 * kept outside the house.
 */
#include <chrono>
#include <functional>

#include "core/DateUtils.h"
#include "core/GameTimeManager.h"
#include "engine/Time.h"
#include "game/cathouse/CatHouses.h"
#include "game/cats/PlayerCatsData.h"
#include "support/ServerGame.h"

using enum CHbuff;
using enum CHactionType;

// One house with a cat that has just moved in, at noon. It notes what would go to the server.
class CatHouseTest : public TestGame {
protected:
    // Both overrides write to one string in the order of the calls, so a test can check which
    // requests were made and also their sequence.
    struct Notes : CatHouses {
        std::string sent;
        void Req_UpdateCatHouseInfo(bool, bool, bool forceSaveBuff) override { sent += forceSaveBuff ? "tick with states, " : "tick, "; }
        // The success reply runs inside the call itself. Whatever a caller does after a save has
        // therefore happened by the time the interaction returns, and the tests need not wait for
        // it. The failure reply is never used.
        void Req_SaveCatInfo(CatHouseData&, ReplyCall success, ReplyCall) override {
            sent += "save, ";
            success(Json());
        }
    } player;
    CatHouseData* house = nullptr;

    // The order counts: the slots must exist before MoveIn indexes them, and the clock must be set
    // before MoveIn takes startLiveTime from it.
    void SetUp() override {
        TestGame::SetUp();
        Manager<GameDataManager>().LoadAll();
        GameTimeManager::ForgetServerTime();
        At("2024-05-06 12:00:00");
        player.catHouses.resize(2);
        house = MoveIn(0);
    }
    void TearDown() override {
        Time::UseManualClock(0);
        TestGame::TearDown();
    }
    static CatHouseLoader& Tables() { return Table<CatHouseLoader>(); }
    // Timestamps are in seconds and the manual clock is in milliseconds, hence the factor of 1000
    // here and in Pass.
    static void At(const std::string& moment) { Time::UseManualClock(DateUtils::GetTimeStampFromString(moment) * 1000); }
    static void Pass(std::int64_t seconds) { Time::UseManualClock((DateUtils::GetNowTimeUnix() + seconds) * 1000); }
    // Replaces whatever lives in the slot and destroys the old house, so pointers and references
    // to it are dead afterwards. A test that goes on using house must assign the result to it. The
    // cat and its arrival time are set before BuildAsNew runs.
    CatHouseData* MoveIn(int slot, int cat = 1) {
        auto& place = player.catHouses[slot];
        place = std::make_unique<CatHouseData>(player, slot);
        place->catId = cat;
        place->startLiveTime = DateUtils::GetNowTimeUnix();
        place->BuildAsNew();
        return place.get();
    }
    // Counts 80 points of need as one portion. A portion that one house has eaten and another
    // still has in its bowl then weighs about the same: 2 portions and a need of 80 give 3, and so
    // do 3 portions and a need of 0.
    static double Left(const CatHouseData& house, CHactionType kind) {  // in portions, with what the cat has in it
        const auto& stock = house.GetStateValue(kind);
        return stock.value_Inv + stock.value_Cat / 80;
    }
    // Only the bowls and the litter are filled. What the cat has in it, value_Cat, stays as it
    // was.
    void Fill(CatHouseData& one) {
        for (auto& stock : one.stateValues) stock.value_Inv = stock.Value_invMax();
    }
    static std::int64_t Unix(const std::string& moment) { return DateUtils::GetTimeStampFromString(moment); }
};

TEST_F(CatHouseTest, OneLongStepIsLikeManyShortOnes) {
    // Both houses are built anew in each round, at the same moment, so they live through the same
    // span. One is updated every 30 seconds, 120 times an hour, and the other just once at the
    // end.
    for (const int hours : {1, 7, 30, 100}) {                  // the last two outlast the litter, and all bowls
        CatHouseData &ticked = *MoveIn(0), &away = *MoveIn(1);
        Fill(ticked);
        Fill(away);
        for (int tick = 0; tick < hours * 120; ++tick) {
            Pass(30);
            ticked.Update();
        }
        away.Update();
        // A single step may place a meal a little differently than many short ones do, so the two
        // may differ by up to one portion or one meal.
        for (const CHactionType kind : {水碗, 饭碗, 猫砂})
            EXPECT_NEAR(Left(ticked, kind), Left(away, kind), 1) << hours << " hours, stock " << static_cast<int>(kind);
        EXPECT_NEAR(ticked.eatAmount, away.eatAmount, 1) << hours;
    }
}

TEST_F(CatHouseTest, ALongAbsenceTakesNoTime) {
    // The clock runs on from round to round, but each house moves in at the current time, so the
    // absences do not add up. One day does no harm yet, three make the cat ill, and from seven on
    // its mood is below zero.
    for (const auto& [days, sick] : {std::pair{1, false}, {3, true}, {7, true}, {365, true}}) {
        CatHouseData& away = *MoveIn(0);
        Pass(days * DateUtils::Day);
        // This is real time, which the manual clock does not touch. With a tick each 30 seconds, a
        // year would be more than a million updates.
        const auto start = std::chrono::steady_clock::now();
        away.Update();
        EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::milliseconds(20)) << days;  // a year of ticks takes seconds
        EXPECT_EQ(away.IsSick(), sick) << days;
        EXPECT_EQ(away.CuledMood() < 0, days >= 7) << days << ": " << away.CuledMood();  // it wants to leave
    }
}

// Rates that are easy to reckon with: a need falls by 0.25 a second, meals are due each 400.
TEST_F(CatHouseTest, MealsAndTheManagerCat) {
    // The first numbers are the state before the step: need is value_Cat, bowl is value_Inv, food
    // is foodId and shared is catMgr_foodInv. The ones ending in After, and meals, are what one
    // Update must leave behind.
    struct Case {
        const char* what;
        double need;
        int bowl, food, shared, seconds;
        double needAfter;
        int bowlAfter, foodAfter, sharedAfter, meals;
    };
    auto& info = Tables().StateValueInfoDic[饭碗];
    info.UsePerSec = 0.25;
    info.AutoTriSecs = 400;
    // In "not hungry yet", 40 seconds cost 10 points, so 30 becomes 20 and nothing is eaten. In
    // "the last portion", three meals of 80 against a fall of 250 give 25 + 240 - 250 = 15. In "a
    // starving cat eats first", four portions leave the shared stock: one is eaten and three stay
    // in the bowl. Refilling puts food 0 in the bowl, so a bowl that still holds food 2 is left
    // alone until it is empty.
    for (const Case& c : {Case{"no time", 50, 5, 0, 0, 0, 50, 5, 0, 0, 0},
                          Case{"not hungry yet", 30, 5, 0, 0, 40, 20, 5, 0, 0, 0},
                          Case{"three meals", 25, 5, 0, 0, 1000, 55, 2, 0, 0, 3},
                          Case{"the last portion", 25, 3, 0, 0, 1000, 15, 0, 0, 0, 3},
                          Case{"the manager cat fills the empty bowl", 25, 3, 2, 9, 1000, 15, 3, 0, 6, 3},
                          Case{"it has only two", 25, 3, 0, 2, 1000, 15, 2, 0, 0, 3},
                          Case{"a starving cat eats first", 50, 0, 0, 10, 400, 50, 3, 0, 6, 1},
                          Case{"it tops up plain food", 90, 1, 0, 9, 40, 80, 3, 0, 7, 0},
                          Case{"but nothing special", 90, 1, 2, 9, 40, 80, 1, 2, 9, 0}}) {
        house = MoveIn(0);
        auto& food = house->stateValues[1];
        // The fields go in as kind, 0, food, need and bowl. The saved record has another order,
        // with the food last.
        food = {饭碗, 0, c.food, c.need, c.bowl};
        player.catMgr_foodInv = c.shared;
        Pass(c.seconds);
        // Update returns true exactly when it has taken something from the shared stock.
        EXPECT_EQ(house->Update(), c.shared != c.sharedAfter) << c.what;
        EXPECT_DOUBLE_EQ(food.value_Cat, c.needAfter) << c.what;
        EXPECT_EQ(food.value_Inv, c.bowlAfter) << c.what;
        EXPECT_EQ(food.foodId, c.foodAfter) << c.what;
        EXPECT_EQ(player.catMgr_foodInv, c.sharedAfter) << c.what;
        EXPECT_EQ(house->eatAmount, c.meals) << c.what;
    }
}

TEST_F(CatHouseTest, WhoStarvesForADayFallsIllAndMedicineHelps) {
    house->stateValues[1] = {饭碗, 0, 0, 0, 0};
    // The cat starts with an empty bowl and a need of 0. It falls ill after 24 of these 30 hours,
    // so the illness must be dated 6 hours back and not to the moment of the update.
    Pass(30 * DateUtils::Hour);
    house->Update();
    ASSERT_TRUE(house->IsSick());
    EXPECT_NEAR(static_cast<double>(house->FindBuff(生病)->startTime), static_cast<double>(DateUtils::GetNowTimeUnix() - 6 * DateUtils::Hour), 2);
    EXPECT_FALSE(house->CanMedicine());
    // Medicine is possible only from the update after the one that found the illness, even though
    // no time has passed between them.
    house->Update();
    EXPECT_TRUE(house->CanMedicine());

    house->GiveMedicine();
    Fill(*house);
    // The bowls and the needs are both set to full, so that hunger does not get in the way of the
    // cure.
    for (auto& stock : house->stateValues) stock.value_Cat = 100;
    Pass(10 * DateUtils::Hour);
    house->GiveMedicine();                                     // what the first dose has done is not lost
    house->Update();
    EXPECT_TRUE(house->IsSick());
    EXPECT_FALSE(house->CanMedicine());
    // The cat was still ill 10 hours after the first dose, so a cure takes longer than that. Being
    // well 4 hours after the second dose is possible only if the first one still counts.
    Pass(4 * DateUtils::Hour);
    house->Update();
    EXPECT_FALSE(house->IsSick() || house->FindBuff(治疗中));
    EXPECT_EQ(house->health, CatHouseData::Hpmax);
}

TEST_F(CatHouseTest, TheMorningAfterTheLightWentOff) {
    // Dates written this way sort as text, so the comparison with "2024-05-07" is true for the two
    // evenings and false for 02:00. Whichever time the light went off, the night ends at 07:00.
    for (const auto& [off, morning] : {std::pair{"2024-05-06 21:10:00", "2024-05-07 07:00:00"}, {"2024-05-06 22:30:00", "2024-05-07 07:00:00"},
                                       {"2024-05-07 02:00:00", "2024-05-07 07:00:00"}}) {
        At(off);
        house = MoveIn(0);
        EXPECT_EQ(house->ShouldLightOff(), std::string(off) < "2024-05-07") << off;
        const double before = house->mood;
        player.sent = "";
        player.Interact_TurnOffLight();
        EXPECT_EQ(player.sent, "tick with states, ");
        EXPECT_EQ(house->mood > before, std::string(off) < "2024-05-07") << off;  // a thank-you at bedtime only
        house->Update();
        EXPECT_TRUE(house->Sleeping() && house->IsLightOff()) << off;
        // One update at 08:00 has to cover the whole night. The buff must start at 07:00, when the
        // cat woke, and not when the player came back.
        At("2024-05-07 08:00:00");
        house->Update();
        EXPECT_FALSE(house->IsLightOff()) << off;
        ASSERT_TRUE(house->FindBuff(元气满满)) << off;
        EXPECT_EQ(house->FindBuff(元气满满)->startTime, Unix(morning)) << off;
    }
    At("2024-05-08 21:10:00");                                 // who comes only in the evening
    house = MoveIn(0);
    player.Interact_TurnOffLight();
    // Exactly one day later the light of the evening before must be on again, and this evening's
    // bedtime must be open.
    At("2024-05-09 21:10:00");
    house->Update();
    EXPECT_FALSE(house->IsLightOff());
    EXPECT_TRUE(house->ShouldLightOff());
}

TEST_F(CatHouseTest, BowlsAreFilledAndEmptied) {
    std::vector<CHbubbleType> said;
    std::vector<int> gains;
    int favourites = 0;
    // Declared after the lists and the counter that the listeners write to, so it is destroyed
    // before them. The player object outlives all of these locals.
    const Life listening;
    player.Say.Add(listening, [&](CHbubbleType type) { said.push_back(type); });
    player.MoodGained.Add(listening, [&](int amount, bool) { gains.push_back(amount); });
    player.FavourEaten.Add(listening, [&] { ++favourites; });
    player.id2CatInfo[1] = {1};
    auto& food = house->stateValues[1];
    food = {饭碗, 0, 0, 10, 0};

    // The second argument tells filling a bowl (true) from eating out of it (false).
    player.Interact_FeedCat(饭碗, false, 0);                   // nothing there: no meal
    EXPECT_EQ(player.sent, "");
    EXPECT_EQ(food.value_Cat, 10);
    EXPECT_EQ(house->eatAmount, 0);

    player.Interact_FeedCat(饭碗, true, 1);                    // fish, which this cat likes best
    EXPECT_EQ(player.sent, "save, tick, ");
    EXPECT_EQ(food.value_Inv, Tables().GetFood(饭碗, 1)->amountAdd);
    // Filling alone lifts the need from 10 to 21, but it brings no mood: the only gain noted below
    // comes from the meal.
    EXPECT_EQ(food.value_Cat, 21);
    EXPECT_EQ(said, std::vector{CHbubbleType::给猫装猫粮});

    player.Interact_FeedCat(饭碗, false, food.foodId);
    EXPECT_EQ(gains, std::vector{5});                          // 2, 2 for the taste, 1 for the love of it
    EXPECT_EQ(favourites, 1);
    std::string mark;
    // Food ids count per kind of bowl. Food 1 is the favourite in the food bowl, while the same id
    // in the water bowl means nothing to this cat.
    EXPECT_TRUE(CatHouses::GetFavorEventInfo(饭碗, 1, mark));
    EXPECT_FALSE(CatHouses::GetFavorEventInfo(水碗, 1, mark));
}

TEST_F(CatHouseTest, WhatTheServerKeepsComesBack) {
    house->stateValues[0] = {水碗, 0, 2, 0.5, 7};
    house->stateValues[1] = {饭碗, 0, 3, -63.25, 4};
    house->health = 31.5;
    house->brushAmount = 7;
    house->buffs = {{恶心, 1000}, {可喂药, 2000}};
    const std::vector<std::string> states = house->GetStateRecords();
    // A record holds kind, need, stock and food. The need has five decimals and no zero before the
    // point.
    EXPECT_EQ(states[0], "0#.50000#7#2");
    EXPECT_EQ(states[1], "1#-63.25000#4#3");
    // 恶心 is saved under 1001, while 可喂药 is left out of the records.
    EXPECT_EQ(house->GetBuffRecords(), std::vector<std::string>{"1001#1000"});

    // The damaged records come first, so a reader that gave up at the first bad one would lose the
    // good ones behind it.
    Json records = Json::array({"0#nan#1#0", "2#10", "900#1#2", "77#1#1"});  // damaged ones cost themselves
    for (const std::string& record : states) records.push(record);
    CatHouseData copy(player, 1);
    copy.ReadStateRecords(records);
    // Only two of these give a buff. The start time of the last lies far in the future and is
    // pulled back to now.
    copy.ReadBuffRecords(Json::array({"8#5", "x", "1001#1000", "1#99999999999"}));
    EXPECT_EQ(copy.GetStateRecords(), states);
    EXPECT_EQ(copy.buffs, (std::vector<CatHouseData::Buff>{{恶心, 1000}, {元气满满, DateUtils::GetNowTimeUnix()}}));
}

TEST_F(CatHouseTest, TheDiaryFollowsTheDays) {
    At("2024-12-31 20:30:00");
    house->startLiveTime = Unix("2024-12-30 10:00:00");
    // Page 0 is today and page 1 yesterday. The result lists the pages that were filled; page 2
    // lies before the move and stays empty.
    EXPECT_EQ(house->CopyAndFillDiary(Json::array()), (std::vector{0, 1}));  // nothing from before it moved in
    const std::size_t evening = house->diary[0].eventList.size();
    for (std::size_t i = 1; i < evening; ++i)                  // one note an hour, up to now
        EXPECT_EQ(house->diary[0].eventList[i].time / DateUtils::Hour, house->diary[0].eventList[i - 1].time / DateUtils::Hour + 1);
    EXPECT_LE(house->diary[0].eventList.back().time, DateUtils::GetNowTimeUnix());
    EXPECT_TRUE(house->diary[2].eventList.empty());
    // This mark shows below whether the page itself moves on at midnight or is merely written
    // again.
    house->diary[0].eventList[3].comment = 1;
    const std::string page = house->GetDiaryRecord(0);
    EXPECT_TRUE(page.starts_with("12_31#")) << page;

    house->UpdateDiary();                                      // the invitation, once
    EXPECT_EQ(house->diary[0].eventList.size(), evening + 1);
    EXPECT_TRUE(house->UpdateDiary().empty());

    At("2025-01-01 02:30:00");                                 // the game runs on past midnight: a new page
    house->UpdateDiary();
    EXPECT_EQ(house->diary[0].date, Unix("2025-01-01 00:00:00"));
    EXPECT_EQ(house->diary[1].eventList[3].comment, 1);
    for (const NoteEvent& note : house->diary[0].eventList) EXPECT_GE(note.time, house->diary[0].date);

    CatHouseData again(player, 1);                             // a login on that day finds yesterday's
    again.catId = 1;
    again.startLiveTime = house->startLiveTime;
    // The right page comes last, after an empty record, a day that does not exist and a page with
    // the right date but a broken body. It was written before the invitation was added, so it
    // holds as many notes as evening says.
    again.CopyAndFillDiary(Json::array({"", "2_30#1_1_1_1_1", "12_31#rubbish", page}));
    ASSERT_GE(again.diary[1].eventList.size(), evening);
    EXPECT_TRUE(again.GetDiaryRecord(1).starts_with("12_31#"));
}

TEST_F(CatHouseTest, EachHourHasItsGreeting) {
    using enum CHstoryType;
    const auto next = [&](bool force = false) { return Tables().GetCatStoryWithAutoTrigger(*house, CHstoryTriggerType::每次进入宿舍, force); };
    // The first visit has to be used up here, because it clears firstEnter and the rows below are
    // about later visits.
    ASSERT_TRUE(next());                                       // the first time here
    EXPECT_FALSE(house->firstEnter);
    struct Case {
        const char* time;
        std::int64_t away;
        CHstoryType greeting;
    };
    // The times sit on both sides of the limits: 05:59:59 is still night and 06:00:00 is morning.
    // The last two absences are one second over 24 and 48 hours, and there the absence decides and
    // not the hour.
    for (const Case& c : {Case{"05:59:59", 60, 打招呼凌晨}, {"06:00:00", 60, 打招呼早上}, {"10:59:59", 60, 打招呼早上}, {"11:00:00", 60, 打招呼中午},
                          {"17:59:59", 60, 打招呼下午}, {"18:00:00", 60, 打招呼晚上}, {"12:00:00", 86401, 打招呼超24小时}, {"12:00:00", 172801, 打招呼超48小时}}) {
        At("2024-05-08 " + std::string(c.time));
        house->lastVisitTime = house->lastValueUpdateTime = DateUtils::GetNowTimeUnix() - c.away;
        house->giftInfo = "1#101#0#0";                         // one waits: no new gift
        bool greeted = false;
        // A story may also be something other than a greeting, so one draw proves little. Among
        // 100, each greeting must be of the right kind and at least one must come.
        for (int i = 0; i < 100; ++i) {
            const auto* story = next();
            ASSERT_TRUE(story && story->catId != 437 && story->storyType != 礼物) << c.time;
            if (!CatHouseDataConfig::IsGreeting(story->storyType)) continue;
            EXPECT_EQ(story->storyType, c.greeting) << c.time;
            greeted = true;
        }
        EXPECT_TRUE(greeted) << c.time;
    }
    // Once the key for the day is set, nothing starts by itself any more, but force still gets a
    // story.
    CatHouses::SetDailyEventKey(CHstoryTriggerType::每次进入宿舍, house->index);
    EXPECT_FALSE(next());
    EXPECT_TRUE(next(true));

    const std::vector<std::string> saved = house->GetStateRecords();
    Pass(3 * DateUtils::Day);
    Json records = Json::array();
    for (const std::string& record : saved) records.push(record);
    house->ReadStateRecords(records);                          // a login: the house has caught up before the player enters
    // Update brings the house up to date before the player enters. The long absence must still be
    // greeted, so it cannot be measured from the last update. It is greeted once: the next story
    // is another.
    house->Update();
    EXPECT_EQ(next()->storyType, 打招呼超48小时);
    EXPECT_NE(next(true)->storyType, 打招呼超48小时);
}

TEST_F(CatHouseTest, ALineCanHideASecretAndAChoiceHasItsParts) {
    const auto& invite = Tables().id2ThinkDic.at(CatHouseLoader::CatInviteNoteId(1));
    EXPECT_EQ(invite.secretAns, (std::vector{11, 0}));
    EXPECT_NE(invite.answer_1[0].find("<u>"), std::string::npos);
    EXPECT_EQ(invite.answer_1[0].find("#"), std::string::npos);
    // The full form is icon@text#answer#reward#story. Without the icon it is 1, and with only
    // three parts the answer is the one left out. Two parts are too few and throw.
    const CatHouseLoader::CatStoryInfo::Choice full("3@好呀#谢谢#1_5#0"), bare("好呀#1_5#7");
    EXPECT_EQ(full.iconId, 3);
    EXPECT_EQ(full.choiceText, "好呀");
    EXPECT_EQ(full.choiceAnswer, std::vector<std::string>{"谢谢"});
    EXPECT_EQ(full.choiceRwd, "1_5");
    EXPECT_TRUE(bare.iconId == 1 && bare.choiceAnswer.empty() && bare.warpStoryId == 7);
    EXPECT_THROW(CatHouseLoader::CatStoryInfo::Choice("好呀#1_5"), std::runtime_error);
}

// All that a bond asks for, one thing missing at a time.
class CatBondTest : public ServerGame {};
TEST_F(CatBondTest, EverythingAskedForMustBeThere) {
    Login();
    auto& tables = Table<CatHouseLoader>();
    // Level 3 and a mood of 60 are asked for, then an item, then seven counters. Each counter has
    // its own amount, so two that were mixed up would not pass unnoticed.
    tables.KizunaInfoDic[2] = {2, 3, 60, "", {RewardItem("1#1_1#35")}, 1, 2, 3, 4, 5, 6, 7, 1};
    CatHouses player;
    player.catHouses.push_back(std::make_unique<CatHouseData>(player, 0));
    CatHouseData& house = *player.catHouses[0];
    // Puts everything back to just enough, with nothing to spare, so that taking away one of
    // anything must be refused. The cat is set first, because one of the cases below sets it to 0.
    const auto ready = [&] {
        house.catId = 1;
        house.BuildAsNew();
        house.mood = 59.6;                                     // as it is shown: 60
        for (auto& [counter, amount] : {std::pair{&house.eatAmount, 1}, {&house.drinkAmount, 2}, {&house.shitAmount, 3}, {&house.ansAmount, 4},
                                        {&house.tripUpdateAmount, 5}, {&house.playAmount, 6}, {&house.brushAmount, 7}})
            *counter = amount;
        player.catSecretDic = {tables.id2CatDic.At(1).secrets.back()};
    };
    ready();
    ASSERT_TRUE(house.KizunaLvUpable());
    const std::vector<std::function<void()>> lacks{
        [&] { house.mood = 59.4; },           [&] { --house.eatAmount; },   [&] { --house.drinkAmount; },   [&] { --house.shitAmount; },
        [&] { --house.ansAmount; },           [&] { --house.brushAmount; }, [&] { --house.playAmount; },    [&] { --house.tripUpdateAmount; },
        [&] { player.catSecretDic = {999}; }, [&] { house.catId = 0; },     [&] { house.kizunaLv = tables.kizunaLvMax; }};
    for (std::size_t i = 0; i < lacks.size(); ++i) {
        ready();
        lacks[i]();
        EXPECT_FALSE(house.KizunaLvUpable()) << i;
    }
    ready();
    tables.KizunaInfoDic[2].loveLvReq = 4;
    EXPECT_FALSE(house.KizunaLvUpable());
    // The level goes back to what the account can meet before the price rises from 35 to 36, so
    // that only the item is short.
    tables.KizunaInfoDic[2].loveLvReq = 3;
    tables.KizunaInfoDic[2].exList = {RewardItem("1#1_1#36")};
    EXPECT_FALSE(house.KizunaLvUpable());
}
