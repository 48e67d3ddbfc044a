// Tasks of the day and of the week, errands and main tasks: each pays once, whatever happens on the way, and a new day brings new ones.
#include <algorithm>
#include <set>

#include "core/DateUtils.h"
#include "core/GameTimeManager.h"
#include "core/SceneManager.h"
#include "core/Steps.h"
#include "engine/Controls.h"
#include "engine/Template.h"
#include "engine/Text.h"
#include "engine/Time.h"
#include "game/deeds/AchievementPlayerData.h"
#include "game/deeds/TaskManager.h"
#include "game/deeds/TaskPlayerData.h"
#include "game/items/CurrencyPlayerData.h"
#include "game/items/ItemPlayerData.h"
#include "game/messages/MessageManager.h"
#include "game/story/NewStoryManager.h"
#include "game/tasks/MainTaskPlayerData.h"
#include "game/tasks/TaskHints.h"
#include "support/ServerGame.h"
#include "ui/lists/LoopScroll.h"

// Tasks, MainTasks, Gold, Has and Dot read the client's side, while Pages gives the server's.
// Tests either tap through the menus or send a request directly with State, which shows what the
// server itself allows when no button stands in the way.
class TasksTest : public ServerGame {
protected:
    static TaskPlayerData& Tasks() { return Data<TaskPlayerData>(); }
    static MainTaskPlayerData& MainTasks() { return Data<MainTaskPlayerData>(); }
    static int Gold() { return Data<CurrencyPlayerData>().GetCurrency(CurrencyKind::Gold); }
    static int Has(const std::string& item) { return Data<ItemPlayerData>().GetItemAmount(item); }
    static bool Dot(const std::string& task) { return MessageManager::GetInstance().CheckRedDotMessageKey(RD_1(task)); }
    // A task must lie at that position, since the result of Find is not checked. The tests call
    // this again after each change, because a changed task takes the same position with another
    // id.
    static const BaseTaskProcess& Day(int position) { return *Tasks().Find(TaskPeriod::Day, position); }
    // The same function hears both success and refusal, so 1 and -1 both come back. 0 means that
    // no answer came within half a second.
    int State(const Json& request) {              // of the reply
        int state = 0;
        const auto hear = [&state](const Json& reply) { state = reply["state"].i32(); };
        Session().ReqCommonMsgWithKey(request, &listener, hear, hear);
        Advance(0.5);
        return state;
    }
    static Json Ask(int type, const std::string& task) { return Json::object({{"type", type}, {"taskId", task}}); }
    void OpenDaily() {
        SceneManager::GetInstance().PushUIPanel("Tasks/TasksMenu", {1});
        Advance(1);
    }
    Json& Pages() { return server->Account("10001")->at("pages"); }
};

TEST_F(TasksTest, AFinishedTaskPaysOnceAndCountsAsAnAchievement) {
    Login();
    // The first task is already finished at login, so its dot is lit before anything is done.
    EXPECT_TRUE(Dot("daily_18_1"));
    const int gold = Gold(), tickets = Has("1_1");
    // A function and not a value, because it has to be read again after the claim.
    const auto counted = [] { return Data<AchievementPlayerData>().GetPlayerAchievementData(AchievementType::All, 3)->process; };
    OpenDaily();
    EXPECT_TRUE(Shown("Tags/Daily/RedDot"));
    GameObject& take = Need("DailyTaskItem_1/Content/BtnState_1");
    // Two presses with no time between, so the second comes before the server has answered the
    // first. Paid twice, it would be 300 gold and 6 tickets instead of 150 and 3.
    for (int finger = 0; finger < 2; ++finger) take.Need<Button>().onClick.Raise();
    Advance(4);
    EXPECT_EQ(Gold(), gold + 150);
    EXPECT_EQ(Has("1_1"), tickets + 3);
    EXPECT_EQ(counted(), 1);
    EXPECT_FALSE(Dot("daily_18_1"));
    EXPECT_TRUE(Shown("DailyTaskItem_1/Content/BtnState_2"));
    EXPECT_FALSE(Shown("DailyTaskItem_1/Content/RefreshBtn"));
    // Sent past the menu: the server has to refuse a task that is taken and one that is not
    // finished, even if no button offers them.
    EXPECT_EQ(State(Ask(1312, "18_1")), -1) << "taken";
    EXPECT_EQ(State(Ask(1312, "5_1")), -1) << "not finished";
}

TEST_F(TasksTest, ATaskThatIsFinishedWhileTheMenuOpensCanBeTaken) {
    Login();
    const auto& tasks = Tasks().Of(TaskPeriod::Day);
    // Any open task will do, as long as it has a row in the table, is not taken and is not yet
    // complete.
    const auto open = std::ranges::find_if(tasks, [](const auto& one) { return one.second.Row() && one.second.taskStatus == 0 && !one.second.CheckTaskComplete(); });
    ASSERT_NE(open, tasks.end());
    const std::string row = "DailyTaskItem_" + std::to_string(open->first) + "/Content/BtnState_1";
    SceneManager::GetInstance().PushUIPanel("Tasks/TasksMenu", {1});
    // No time has passed since the menu was pushed, so the report below comes while it is still
    // opening. 1000 is more than needed, as a count stops at the number of its task.
    EXPECT_FALSE(Shown(row));
    TaskManager::UpdateDailyTaskProcess(static_cast<DailyTaskType>(open->second.Row()->taskType), 1000);
    Advance(1);
    EXPECT_TRUE(Shown(row));
}

TEST_F(TasksTest, OnlyOpenTasksOfThatKindAreCountedUpToTheirNumber) {
    Login();
    // The task at position 2 counts tiles and goes from 28 to 40. If the balls counted as well, it
    // would be 52.
    TaskManager::UpdateDailyTaskProcess(DailyTaskType::Tiles, 12);
    TaskManager::UpdateDailyTaskProcess(DailyTaskType::Balls, 12);
    Advance(0.5);
    EXPECT_EQ(Day(2).taskProcess, 40);
    // 40 and 100 would make 140, but the task asks for 60 and stops there.
    TaskManager::UpdateDailyTaskProcess(DailyTaskType::Tiles, 100);
    Advance(0.5);
    EXPECT_EQ(Day(2).taskProcess, 60);
    EXPECT_TRUE(Dot("daily_5_1"));
    // A full task has nothing more to report. The key of the requests standing still shows that
    // the next deed sends nothing to the server.
    const int asked = Session().Keys().GetKey();
    TaskManager::UpdateDailyTaskProcess(DailyTaskType::Tiles);
    EXPECT_EQ(Session().Keys().GetKey(), asked);
}

TEST_F(TasksTest, ATaskIsChangedThreeTimesADay) {
    Login();
    const std::string before = Day(1).taskID;
    // The day begins with three changes, so 2, 1 and 0 are left after each. The new task starts at
    // nothing and is not of the kind that lies at position 2.
    for (int left = 2; left >= 0; --left) {
        EXPECT_EQ(State(Ask(1313, Day(1).taskID)), 1);
        EXPECT_EQ(Tasks().leftDailyTaskCount, left);
        EXPECT_EQ(Day(1).taskProcess, 0);
        EXPECT_NE(Day(1).Row()->taskType, Day(2).Row()->taskType);
    }
    // The fourth is refused and the task stays. The dot looked at is that of the first task, which
    // was changed away long ago.
    EXPECT_EQ(State(Ask(1313, Day(1).taskID)), -1);
    EXPECT_FALSE(Dot("daily_" + before)) << "its dot went with it";
}

TEST_F(TasksTest, NobodyIsSentToDoWhatCannotBeDone) {
    account = server->accountKind = "month";
    Login();
    // Brings the account into a state where a number of deeds are used up or out of reach: cats,
    // trips, invitations, promotion, orders, levels of the day and the guild's offering. Tasks
    // asking for them could not be finished today.
    server->For("10001", [](Json& player) {
        Json& pages = player.at("pages");
        Json& cats = pages.at("2").at("catPlayerData") = Json::array();  // all are here, and none comes closer
        // One entry for every cat in the table, so that none is left to be found.
        for (const auto& [id, row] : GameServer::Table("CatsInfo")["basicInfo"]["configData"].members()) cats.push(std::string(id) + "##0_0#0#15#0#1#1#5");
        std::erase_if(pages.at("1").at("itemPlayerData").items(), [](const Json& item) { return item.str().starts_with("25_"); });
        for (const char* number : {"0", "1", "2", "3"}) pages.at("catHouses").at(number).set("kizunaLv", 1);
        pages.at("3").at("dailyEventPlayerData").set("inviteStateToday", 1);
        pages.at("3").at("promotionActivityPlayerData").set("promotionLeftTimes", 0);
        pages.at("3").at("customerPlayerData").set("finishedOrder", "1_3_2");
        pages.at("2").at("collectGamePlayerData").set("leftActivityCount", 0);
        pages.at("guild").set("day", DateUtils::GetDayStart(GameTimeManager::Now())).set("today", 100000);
    });
    std::set<DailyTaskType> dealt;
    for (int i = 0; i < 100; ++i) {
        // Only three changes a day are allowed, so the number is filled up before each of the
        // hundred draws. With fewer draws an unwanted kind could stay away by mere luck.
        server->For("10001", [](Json& player) { player.at("pages").at("2").at("dailyTaskData").set("leftRefresh", 3); });
        State(Ask(1313, Day(1).taskID));
        dealt.insert(static_cast<DailyTaskType>(Day(1).Row()->taskType));
    }
    using enum DailyTaskType;
    for (const DailyTaskType never : {GameCloseness, HouseDress, HouseTrip, GuestInvited, Promotion, GuestOrder, DayLevel, GuildOffering, CatPieces}) EXPECT_FALSE(dealt.contains(never)) << static_cast<int>(never);
    // Without this the checks above would also hold if the changes were refused and the same task
    // were met a hundred times.
    EXPECT_GT(dealt.size(), 8u);
}

TEST_F(TasksTest, AnErrandTakesWhatTheCatAskedFor) {
    Login();
    ASSERT_EQ(Tasks().errands.size(), 2u);
    const int rice = Has("4_7"), gold = Gold();
    EXPECT_TRUE(Dot("1"));
    // The second errand has its request refused as long as the bag is empty; the first is ready,
    // as its dot shows.
    EXPECT_EQ(State(Ask(1303, "2")), -1) << "nothing in the bag";
    OpenDaily();
    Tap("TaskItem_0/Content/BtnState_1");
    Advance(3);
    // Both sides of the bargain are checked: the cat takes 6 of the rice and leaves the rest, and
    // the player gets 200 gold.
    EXPECT_EQ(Has("4_7"), rice - 6);
    EXPECT_EQ(Gold(), gold + 200);
    EXPECT_FALSE(Dot("1"));
    ASSERT_EQ(Tasks().errands.size(), 1u);         // none follows today
    EXPECT_FALSE(Shown("TaskItem_1/Content"));
    Data<ItemPlayerData>().AddItem("4_8", 8, ItemUsage::Debug, &listener);
    // The dot of an errand follows the bag: it lights up as soon as the items are there, without a
    // request for the errand itself.
    Advance(0.5);
    EXPECT_TRUE(Dot("2"));
    // Row 0 again, because the errand that is left has moved up into the place of the one that was
    // paid.
    Tap("TaskItem_0/Content/BtnState_1");
    Advance(3);
    EXPECT_TRUE(Tasks().errands.empty());
    EXPECT_TRUE(Shown("DailyTaskPage/NoErrand"));
}

TEST_F(TasksTest, AnErrandIsReplacedWhereItStood) {
    server->accountKind = "new";
    Login();
    server->For("10001", [](Json& changed) { changed.at("pages").at("2").at("collectGamePlayerData").at("main").set("currentLevel", "1_3"); });
    Advance(0.5);
    ASSERT_EQ(Tasks().errands.size(), 3u);
    // 1305 swaps an errand and needs nothing for it, 1303 pays for one and needs its items in the
    // bag.
    for (const int request : {1305, 1303}) {
        // A copy, since the list itself is changed by the request and the old ids are still
        // compared below.
        const std::vector<TaskProcess> before = Tasks().errands;
        if (request == 1303) Data<ItemPlayerData>().AddItem(before[0].Row()->itemID, before[0].Row()->itemNum, ItemUsage::Debug, &listener);
        Advance(0.5);
        EXPECT_EQ(State(Ask(request, before[0].taskId)), 1);
        ASSERT_EQ(Tasks().errands.size(), 3u);
        // The new errand comes in at the front, where the old one was. Added at the end instead,
        // it would push the other two up and the rows would jump under the player's finger.
        EXPECT_NE(Tasks().errands[0].taskId, before[0].taskId);
        EXPECT_EQ(Tasks().errands[1].taskId, before[1].taskId);
        EXPECT_EQ(Tasks().errands[2].taskId, before[2].taskId);
    }
}

TEST_F(TasksTest, ARefusedClaimShowsWhatHasChangedMeanwhile) {
    Login();
    OpenDaily();
    // Refuses claims and lets other requests through, so the rest of the game goes on as usual.
    server->refuses = [](const Json& request) { return request["type"].i32() == 1312; };
    Need("DailyTaskItem_1/Content/BtnState_1").Need<Button>().onClick.Raise();
    // No time has passed since the press, so the claim is still on its way when the new list is
    // read. When the refusal comes, the row must show the task that lies there now and not put
    // back the one that was pressed.
    Json tomorrow = Pages()["2"];
    tomorrow.at("dailyTaskData").at("taskList").items()[0].set("taskId", "20_1").set("taskProcess", 0);
    Tasks().ReconnectionRead(tomorrow);
    Advance(1);
    EXPECT_EQ(Need("DailyTaskItem_1/Content/Process/Text").Need<Text>().GetText(), "0 / 1");
    EXPECT_FALSE(Shown("DailyTaskItem_1/Content/BtnState_1"));
}

TEST_F(TasksTest, ANewDayBringsNewTasksAndANewWeekThoseOfTheWeek) {
    Login();
    OpenDaily();
    // The coming midnight, in seconds. Seven rounds from here pass every weekday once, so exactly
    // one of them is a Monday, whatever day the test is run on.
    std::int64_t midnight = DateUtils::GetDayStart(GameTimeManager::Now()) + DateUtils::Day;
    for (int day = 0; day < 7; ++day, midnight += DateUtils::Day) {
        const std::string week = Tasks().Find(TaskPeriod::Week, 4)->taskID;
        const int taken = Tasks().Find(TaskPeriod::Week, 4)->taskStatus;
        // The clock is put one second before midnight and takes milliseconds, hence the 1000. The
        // four seconds that follow carry the running game over the change of day with the menu
        // open.
        Time::UseManualClock((midnight - 1) * 1000);
        Advance(4);
        EXPECT_EQ(Tasks().Of(TaskPeriod::Day).size(), 3u);
        EXPECT_EQ(Tasks().leftDailyTaskCount, 3);
        EXPECT_EQ(Tasks().errands.size(), 3u);
        for (const auto& [position, task] : Tasks().Of(TaskPeriod::Day)) EXPECT_EQ(task.taskProcess, 0) << task.taskID;
        const bool isMonday = DateUtils::GetWeekDay(midnight) == 1;
        // Weekday 1 is Monday, when the weekly task starts anew with status 0. On the other six
        // days it must keep the status it had before midnight.
        EXPECT_EQ(Tasks().Find(TaskPeriod::Week, 4)->taskStatus, isMonday ? 0 : taken) << day;
        EXPECT_FALSE(Dot("daily_18_1"));
        // Read from the menu that has been open since the start, so the row has to be redrawn by
        // the new day itself.
        const std::string shown = Need("DailyTaskItem_1/Content/Describe").Need<Text>().GetText();
        EXPECT_EQ(shown, Table<TasksLoader>().GetTaskLanguage(TaskPeriod::Day, Day(1).Row()->taskType)->GetTaskDescribe(Day(1).Row()->num));
    }
}

TEST_F(TasksTest, AWrongDateThatIsPutRightLeavesTheWeekAsItWas) {
    Login();
    ASSERT_EQ(Tasks().Find(TaskPeriod::Week, 4)->taskStatus, 1);
    // A clock that is far behind must not pass for a new week, and the claim survives it. Seven
    // days ahead is the same weekday one week later, so the status goes back to 0 on whatever day
    // the test runs.
    for (const int days : {-400, 0, 7}) {
        RelaunchAtServer();
        Time::UseManualClock(Time::DeviceMilliseconds() + days * DateUtils::Day * 1000);
        Login();
        EXPECT_EQ(Tasks().Find(TaskPeriod::Week, 4)->taskStatus, days == 7 ? 0 : 1) << days;
    }
}

TEST_F(TasksTest, MainTasksFollowEachOther) {
    account = "new";
    server->accountKind = "new";
    Login();
    const MainTaskId first{"3", "1"}, second{"3", "2"};
    // A task that is not open has no state at all, so the pointer itself tells whether it can be
    // started.
    ASSERT_TRUE(MainTasks().GetMainTaskState(first));
    EXPECT_FALSE(MainTasks().GetMainTaskState(second));
    MainTaskPlayerData::CheckAllTask(MainTaskLoader::PassCollectGames, "1");  // not started: nobody counts
    MainTasks().Req_StartTask(first, nullptr);
    Advance(0.5);
    MainTaskPlayerData::CheckAllTask(MainTaskLoader::PassCollectGames, "1");
    Advance(0.5);
    // 1 and not 2: the report made before the start is not made up for afterwards.
    EXPECT_EQ(MainTasks().GetMainTaskState(first)->taskProcess, 1);
    const int gold = Gold();
    MainTasks().Req_GetTaskRwd(first, nullptr);
    // No time has passed since the request, so the tip comes from the client itself. It says that
    // the conditions of the task are not met yet.
    EXPECT_EQ(LineTip(), "任务条件未完成");
    MainTaskPlayerData::CheckAllTask(MainTaskLoader::PassCollectGames, "5");
    Advance(0.5);
    EXPECT_TRUE(MainTasks().HasTaskCanSubmit());
    // The second claim is made before the first is answered. 200 gold is one reward; two would be
    // 400.
    for (int time = 0; time < 2; ++time) MainTasks().Req_GetTaskRwd(first, nullptr);
    Advance(0.5);
    EXPECT_EQ(Gold(), gold + 200);
    EXPECT_TRUE(MainTasks().GetMainTaskState(second)) << "it opens at once";
    RelaunchAtServer();
    Login();
    // After the relaunch the state comes from the server, so this shows that the claim and the
    // opening of the next task were both saved there.
    EXPECT_TRUE(MainTasks().GetMainTaskState(first)->taskSubmit);
    EXPECT_TRUE(MainTasks().GetMainTaskState(second)) << "and is still open";
}

TEST_F(TasksTest, LevelsAndTheFarmAreCountedByTheServer) {
    server->accountKind = "new";
    Login();
    const MainTaskId task{"1", "1"};
    MainTasks().Req_StartTask(task, nullptr);
    Advance(0.5);
    EXPECT_FALSE(MainTasks().GetMainTaskState(task)->IsTaskFinished());
    // The client reports nothing here. The level is moved on in the server's record alone, and the
    // task has to finish from that, dot included.
    server->For("10001", [](Json& changed) { changed.at("pages").at("2").at("collectGamePlayerData").at("main").set("currentLevel", "1_5"); });
    Advance(0.5);
    EXPECT_TRUE(MainTasks().GetMainTaskState(task)->IsTaskFinished());
    EXPECT_TRUE(MessageManager::GetInstance().CheckRedDotMessageType("RD_32"));
}

TEST_F(TasksTest, ATaskWhoseTimeEndsClosesUnlessItIsPaid) {
    Login();
    const MainTaskId winter{"3", "4"};
    // Read from the table, so that the test still fits when the dates of the task are changed
    // there.
    const std::int64_t end = Table<MainTaskLoader>().GetMainTaskTaskCfg(winter)->unlockReq.end;
    ASSERT_TRUE(MainTasks().GetMainTaskState(winter));
    // One second before the end, with five seconds to run: the task closes in the middle of play
    // and not at the next login.
    Time::UseManualClock((end - 1) * 1000);
    Advance(5);
    EXPECT_FALSE(MainTasks().GetMainTaskState(winter));
}

TEST_F(TasksTest, WhatWasDoneInTimeIsPaidByLetter) {
    Login();
    const MainTaskId winter{"3", "4"};
    MainTasks().Req_StartTask(winter, nullptr);
    // The start has to be through before the server's list is touched: the task is looked for at
    // its end, where the one started last lies.
    Advance(0.5);
    // 99 is meant to be more than the task asks for, so that it is finished and unclaimed when its
    // time runs out.
    server->For("10001", [](Json& changed) { changed.at("pages").at("4").at("mainTaskPlayerData").at("taskList").items().back().set("taskProcess", 99); });
    Time::UseManualClock((Table<MainTaskLoader>().GetMainTaskTaskCfg(winter)->unlockReq.end - 1) * 1000);
    Advance(5);
    // The title of the last letter names the task and says that this is its reward. The task
    // itself is gone from the list at the same time.
    EXPECT_EQ((*server->Account("10001"))["pages"]["letters"].items().back()["title"].str(), "“冬日围炉”的奖励");
    for (const MainTaskState& shown : MainTasks().OnShow()) EXPECT_NE(shown.id, winter);
}

TEST_F(TasksTest, AStoryIsToldBeforeItsTaskBegins) {
    Login();
    ASSERT_TRUE(Steps::Run("open HotelMenu; wait 2; tap HotelMenu/BtnList/LeftBar/Task; wait 1"));  // as the player gets there
    const MainTaskId task{"1", "1"};
    const auto& shown = MainTasks().OnShow();
    // The search compares ids and gives the place in the list on show, which is also the number of
    // the cell. It is looked up because the order depends on what is open at the moment.
    const auto place = std::ranges::find(shown, task, &MainTaskState::id) - shown.begin();
    Need("TaskList").Need<LoopScroll>().CellAt(static_cast<int>(place))->Need<Button>().Press();
    Advance(0.5);
    Tap("TaskInfo/Buttons/Start");
    Advance(2);
    auto& stories = Manager<NewStoryManager>();
    EXPECT_TRUE(stories.isPlayingStory);
    // The press on Start plays the story first. The task must not begin before it is over, be it
    // told to the end or skipped.
    EXPECT_FALSE(MainTasks().GetMainTaskState(task)->isStart);
    stories.SkipStory();
    Advance(2);
    EXPECT_TRUE(MainTasks().GetMainTaskState(task)->isStart);
    EXPECT_FALSE(Shown("TaskInfo/Buttons/Start"));
    Tap("TasksMenu/Content/Tabs/Tags/Week");       // the screen is the player's again
    Advance(0.5);
    EXPECT_TRUE(Shown("WeekTaskPage"));
    Tap("TasksMenu/Content/Close");
    Advance(1);
    EXPECT_FALSE(Shown("TasksMenu"));
}

// Gives back area and number as SetTarget reads them. Type 3 takes "2_5" apart into area 2 and 5
// times; without an area it falls back to 999. Type 5 takes the plain number, where "0" stays 0
// but a text that is no number becomes 1.
TEST_F(TasksTest, TargetsAreReadFromTheirNumbers) {
    const auto target = [](const char* type, const char* num) {
        MainTaskCfg task;
        task.taskType = type;
        task.num = num;
        task.SetTarget();
        return std::pair(task.areaId, task.maxProcess);
    };
    EXPECT_EQ(target("2", "3_12"), std::pair(0, 1));
    EXPECT_EQ(target("3", "2_5"), std::pair(2, 5));
    EXPECT_EQ(target("3", "7"), std::pair(0, 999));
    EXPECT_EQ(target("5", "10"), std::pair(0, 10));
    EXPECT_EQ(target("5", "abc"), std::pair(0, 1));
    EXPECT_EQ(target("5", "0"), std::pair(0, 0));
}

TEST_F(TasksTest, AHintCountsWhatIsStillMissing) {
    Login();
    auto& hints = Templates::Instantiate("Tasks/TaskHints", &Need("TopCanvas"))->Need<TaskHints>();
    hints.itemId = "4_8";
    hints.need = 5;
    // Item and number have to be set before Init, which builds the words from them.
    hints.Init();
    const auto words = [&hints] { return hints.Need<Text>("Bar/Text").GetText(); };
    EXPECT_EQ(words(), "收集 5 个番茄");
    // The words count down: 5 wanted and 3 there leave 2 to collect.
    hints.SetCount(3);
    EXPECT_EQ(words(), "收集 2 个番茄");
    hints.SetCount(6);
    EXPECT_FALSE(hints.IsDone());
    hints.SetCount(5);
    EXPECT_TRUE(hints.IsDone());
    Advance(5);
    EXPECT_TRUE(Shown("TaskHints/Bar/Hide")) << "it has folded itself";
}

TEST_F(TasksTest, OneFindMayBringMoreThanTheCatHasAskedFor) {
    Login();
    // The rice in the bag is used up first, so that what fulfils the hint is found in the level
    // and was not there before.
    Data<ItemPlayerData>().UseItem("4_7", Has("4_7"), ItemUsage::Debug, &listener);
    Advance(0.5);
    ASSERT_TRUE(Steps::Run("level 1_1; wait 5; play; wait 3"));  // rice lies there in heaps of eight; six are wanted
    EXPECT_TRUE(Need("Stage/TaskHints").Need<TaskHints>().IsDone());
}

TEST_F(TasksTest, NewPlayersGetWhatTheyCanDoOnceTheyKnowTasks) {
    server->accountKind = "first";
    Login();
    EXPECT_TRUE(Tasks().Of(TaskPeriod::Day).empty());
    const auto unlock = [this](const Json& functions) {
        // The list is replaced as a whole, so each call has to name again what was open before.
        server->For("10001", [&](Json& player) { player.at("pages").at("3").at("storyPlayerData").set("unlockFuncs", functions); });
        Advance(0.5);
    };
    unlock(Json::array({"1_1", "1_4"}));
    // Tasks stay away until 1_9 is there; the other two functions do not bring them.
    EXPECT_TRUE(Tasks().Of(TaskPeriod::Day).empty());
    unlock(Json::array({"1_1", "1_4", "1_9"}));
    EXPECT_EQ(Tasks().Of(TaskPeriod::Day).size(), 3u);
    EXPECT_GE(Tasks().Of(TaskPeriod::Week).size(), 4u);
    for (const TaskPeriod period : {TaskPeriod::Day, TaskPeriod::Week})
        for (const auto& [position, task] : Tasks().Of(period)) {
            // The function a task leads to is read from the table. A player this new gets only
            // tasks done in one of these two menus, so none is dealt that lies behind something
            // still closed.
            const std::string& func = Table<TasksLoader>().GetTaskLanguage(period, task.Row()->taskType)->func;
            EXPECT_TRUE(func == "MinesLevelMenu" || func == "NewIndoor/NewUIIndoorMenu") << task.taskID;
        }
}

TEST_F(TasksTest, AnAdvertBringsAnotherTaskAlsoWhenTheScreenIsLeft) {
    Login();
    Data<ItemPlayerData>().UseItem("1_7", Has("1_7"), ItemUsage::Debug, &listener);  // no ticket spares the advert
    OpenDaily();
    const std::string before = Day(2).taskID;
    Tap("DailyTaskItem_2/Content/RefreshBtn");
    Advance(1);
    // Saying no must cost nothing: the task stays, and the check at the end finds one change used
    // up and not two.
    Tap("CommonMSGBox/ButtonTypeList/ButtonType_1/BtnCancle");
    Advance(1);
    EXPECT_EQ(Day(2).taskID, before);
    Tap("DailyTaskItem_2/Content/RefreshBtn");
    Advance(1);
    Tap("CommonMSGBox/ButtonTypeList/ButtonType_1/BtnDone");
    Advance(0.5);
    // The menu is left half a second after the yes, while the advert is still running. The change
    // has to arrive without the screen that asked for it.
    SceneManager::GetInstance().GetUIBase("Tasks/TasksMenu")->DoExit();
    Advance(7);
    EXPECT_NE(Day(2).taskID, before);
    EXPECT_EQ(Tasks().leftDailyTaskCount, 2);
}

TEST_F(TasksTest, EveryTaskLeadsToWhereItIsDone) {
    server->accountKind = "month";
    Login();
    ASSERT_TRUE(Steps::Run("open HotelMenu; wait 3"));
    // A set, so that a way shared by several tasks is gone only once. The ways come from the whole
    // tables and not from the tasks this player happens to have.
    std::set<std::string> ways{"1#2_1", "9#1"};
    for (const TaskPeriod period : {TaskPeriod::Day, TaskPeriod::Week})
        for (const auto& [id, task] : Table<TasksLoader>().Tasks(period))
            if (!task.goTask.empty()) ways.insert(task.goTask);
    for (const MainTaskCfg& task : Table<MainTaskLoader>().GetAllMainTask()) ways.insert(task.jump);
    for (const std::string& way : ways) {
        // The menu is opened anew in each round, so that it is on top before the jump. If it still
        // is afterwards, the way has led nowhere.
        OpenDaily();
        TaskManager::GoTask(way);
        Advance(3);
        const UIManager& menus = *SceneManager::GetInstance().GetCurrentSceneManager();
        // Way 6 is the exception: without a guild menu it is expected to leave the player where he
        // is.
        const bool isKnown = way != "6" || SceneManager::HasMenu("Guild/GuildMenu");
        EXPECT_EQ(menus.IsTopUIBase("Tasks/TasksMenu"), !isKnown) << way;
        // Back to the hotel, so that the next way starts from the same place and not from the
        // menus of the last one.
        SceneManager::GetInstance().PopUntilPanel("HotelMenu", false);
        Advance(1);
    }
    // A number without a place belonging to it is answered at once with a tip about an unknown
    // kind of jump.
    TaskManager::GoTask("10");
    EXPECT_EQ(LineTip(), "未知的跳转类型!");
}
