// Whatever a task or an achievement counts is reported by the deed itself: the player does all of it once, and nothing is left at zero.
#include <algorithm>

#include "core/DateUtils.h"
#include "core/SceneManager.h"
#include "core/Steps.h"
#include "engine/Controls.h"
#include "game/autoadv/AutoAdvPlayerData.h"
#include "game/building/HotelLevelPlayerData.h"
#include "game/building/RoomsData.h"
#include "game/cathouse/CatHousePlayerData.h"
#include "game/cathouse/screen/CatHouseMenu.h"
#include "game/cats/CatClosenessManager.h"
#include "game/cats/PlayerCatsData.h"
#include "game/collect/CollectGameLoader.h"
#include "game/collect/CollectGamePlayerData.h"
#include "game/collect/mopup/MopUpPlayerData.h"
#include "game/collect/screen/ClearPanel.h"
#include "game/collect/screen/NewUICollectGrid.h"
#include "game/deeds/AchievementPlayerData.h"
#include "game/deeds/TaskManager.h"
#include "game/deeds/TaskPlayerData.h"
#include "game/farm/FarmPlayerData.h"
#include "game/garden/GardenPlayerData.h"
#include "game/guests/CustomPlayerData.h"
#include "game/guests/PromotionActivityPlayerData.h"
#include "game/guests/ShoppingManager.h"
#include "game/guild/GuildPlayerData.h"
#include "game/items/AdvBonusLoader.h"
#include "game/items/ItemPlayerData.h"
#include "game/kitchen/KitchPlayerData.h"
#include "game/lottery/FurnLotteryPlayerData.h"
#include "game/minigame/MiniGamePlayerData.h"
#include "game/tasks/MainTaskPlayerData.h"
#include "support/KnownGuests.h"
#include "support/SdkGame.h"
#include "ui/menus/UIConstant.h"

// Deal sets the counts back, the helpers then do the deeds in groups, and Counted reads what has
// been reported. Deal has to run before the deeds because it replaces the task lists, and with
// them whatever was counted so far.
class TaskReportsTest : public SdkGame {
protected:
    // The level screen must be open. The cast is to a reference, so a panel of another type throws
    // instead of giving null.
    static NewUICollectGrid& Grid() { return dynamic_cast<NewUICollectGrid&>(*SceneManager::GetInstance().GetUIBase("NewUICollectGrid")); }
    // Where the rules of another feature would be in the way, its server agrees; the client does the same as ever.
    static void Agree(int type, const std::string& fields = "{}") {
        // The fields are parsed once and kept in the handler, which copies them into each reply.
        // Returning 1 agrees, as -1 refuses in ARefusedDeedCountsNothing. The handler has to be in
        // place before the request is sent.
        GameServer::On(type, [more = Json::parse(fields)](Json&, const Json&, Json& reply) {
            for (const auto& [field, value] : more.members()) reply.set(field, value);
            return 1;
        });
    }
    // What comes of a deed whose way is long.
    void Tell(int type, const std::string& fields) {
        Json news = Json::parse(fields);
        server->Push("10001", news.set("type", type).set("key", 0).set("state", 1));
        Advance(0.3);
    }
    void DrawFurniture() {                         // the first two are certain: one of the rarest, and a rare one
        // Set on the server before the draw. Without it the rarities would be left to chance, and
        // so would the tasks that count them.
        Pages().at("3").at("furnLotteryPlayerData").set("insure", "1#1");
        Data<FurnLotteryPlayerData>().DoLottery(10, nullptr, nullptr);
        Advance(0.5);
    }
    // All tasks at once, one of each type.
    void Deal() {
        server->For("10001", [](Json& player) {
            player.at("pages").at("3").at("achievementPlayerData").set("dataList", Json::array({"0#2_1#1#0"}));  // days are the server's own
            for (const auto& [period, board] : {std::pair(TaskPeriod::Day, "dailyTaskData"), {TaskPeriod::Week, "weekTaskData"}}) {
                Json list = Json::array();
                for (const auto& [id, task] : Table<TasksLoader>().Tasks(period))
                    if (task.index == 1) list.push(Json::object({{"taskId", id}, {"status", 0}, {"position", task.taskType}, {"taskProcess", 0}}));
                player.at("pages").at("2").at(board).set("taskList", list);
            }
        });
        // The lists were changed on the server; the client has to read its account anew before it
        // can count for these tasks.
        Session().RefreshSnapshot();
        Advance(1);
    }
    void WinLevel(const std::string& level, const std::function<void(CollectLevelRun& run)>& found) {
        // A failed ASSERT leaves only this helper, not the test that called it. The level is named
        // in the message for that reason.
        ASSERT_TRUE(Steps::Run("level " + level + "; wait 3")) << level;
        while (Grid().CheckNextLevel()) Grid().GoNextLevel();
        // The callback comes after the last floor and before the clear menu, so what it writes
        // into the run is there when the level is settled.
        found(Grid().Run());
        Grid().Need<ClearPanel>("ClearMenu").ClearMenuOpen(1);
        Advance(16);
        // Not every level ends with a chest, hence the question before the tap.
        if (Shown("CommonOpenChest/SuccessEffect/Success")) Tap("CommonOpenChest/SuccessEffect/Success");
        Advance(1);
    }
    // Goes through the item types in order and takes the first id of the wanted level. A function
    // with a result cannot use ASSERT, so a level without an item ends the test by an exception.
    static std::string FindOf(CommonLevel level) {
        for (int type = 1; type <= static_cast<int>(ItemType::Gift); ++type)
            for (const std::string& id : Table<AdvBonusLoader>().GetAllOfType(static_cast<ItemType>(type)))
                if (Table<AdvBonusLoader>().GetItem(id)->level == level) return id;
        throw std::runtime_error("no such item");
    }
    void PlayLevels() {
        const auto& today = *Table<CollectGameLoader>().GetCurActivityCollectSettingData();
        WinLevel("1_2", [](CollectLevelRun& run) {
            // One assignment gives all these counters a 1, which is enough, since Counted only
            // asks whether a count is above zero.
            run.tileCount = run.ballCount = run.catFootCount = run.ghostCount = run.resurgenceCount = run.FoundSecretInMap = 1;
            run.CollectMaterial("5_1");
            // A cat the player already owns would not be a new find. The cats this level can bring
            // are therefore taken from the client's list before the level is settled.
            for (const poolItem& cat : Grid().Level().catsPool) Data<PlayerCatsData>().AllCatsData.erase(std::atoi(cat.itemId.c_str()));  // still to be found
        });
        ASSERT_TRUE(Steps::Run("level 1_1; wait 5; play; wait 8; feed; wait 14"));
        WinLevel("2_1_1", [](CollectLevelRun&) {});
        // The name is put together from today's activity and weekday: page 4 on weekday 3 gives
        // 11_4_3. A fixed name would fit on some days only.
        WinLevel("11_" + std::to_string(today.pageID) + "_" + std::to_string(DateUtils::GetWeekDayNowToInt()), [](CollectLevelRun& run) {
            // Finds are counted by level, so one item of each of the four is put among the
            // materials of the run.
            for (const CommonLevel level : {CommonLevel::B, CommonLevel::A, CommonLevel::R, CommonLevel::S}) run.CumulateCollectMaterial[FindOf(level)] = 1;
        });
        for (const char* boss : {"2_10", "3_10"}) WinLevel(boss, [](CollectLevelRun&) {});
    }
    void CareForCats() {
        // The requests go out together and the Advance at the end lets the replies in. The test of
        // refused deeds calls this too, with other answers from the server, so nothing here may
        // expect success.
        PlayerCatsData& cats = Data<PlayerCatsData>();
        cats.ReqCatTouch(1, &listener);
        cats.ReqCatHair(1, &listener);
        cats.ReqUseBath(&listener);
        CatClosenessManager::ReqUseItemToAddCloness(1, "17_6", 1, &listener);
        Data<RoomsData>().ReqPickShit("1_1", &listener);
        Data<RoomsData>().ReqDrinkWater("1_1", &listener);
        Data<MiniGamePlayerData>().ReqMiniGameResult(MiniGamePlayerData::PlayerWon, 1, &listener, nullptr, nullptr);
        Data<MiniGamePlayerData>().ReqClonessEvent(1, &listener, nullptr, nullptr);
        Advance(1);
    }
    void LiveInTheCatHouse() {
        Agree(5112);
        Agree(5132, R"({"garbageChance": 1})");
        CatHousePlayerData& houses = Data<CatHousePlayerData>();
        houses.Req_GoTrip(static_cast<TripPlace>(1), 1, &listener);
        houses.Req_TakeGarbage(&listener);
        ASSERT_TRUE(Steps::Run("house fill 0; house fill 2"));
        houses.Interact_FeedCat(CHactionType::饭碗, true, 1);
        Advance(1);
    }
    void SendOut() {
        // These need no more than a yes. The two below also carry a field in their reply.
        for (const int asked : {3141, 3701, 3211, 4931, 5323}) Agree(asked);
        Agree(1901, R"({"city": "1"})");
        Agree(5202, R"({"curCount": 1})");
        // front() needs at least one crop order in the table.
        Data<FarmPlayerData>().ReqOrderStart(*Table<FarmLoader>().GetOrders(FarmAreaType::Crop).front(), {1}, &listener, nullptr, nullptr);
        Data<AutoAdvPlayerData>().Req_AdvStart("1", {1}, &listener, nullptr, nullptr);
        Data<MopUpPlayerData>().ReqEnter("1", &listener);
        Data<PromotionActivityPlayerData>().ReqPromotion(&listener, [](const Lock::Hold&) {});
        Data<CustomPlayerData>().Req_SubmitCustomerOrder(1, CustomerOrderType{}, {}, &listener, nullptr, nullptr);
        Data<GardenPlayerData>().Req_TakeGarbage(nullptr);
        Data<GuildPlayerData>().Req_Contribution("5_1");
        Advance(1);
    }
    void KeepHouse() {
        ASSERT_TRUE(Steps::Run(std::string("open ") + UIConstant::UI_Menu_NewIndoor));
        Manager<ShoppingManager>().tipDropManager.CreateAndAdd({1, 5, 1});
        Manager<ShoppingManager>().ReceiveAllDrop(nullptr, [](const DropPtr&) { return 0.2f; });
        Data<ItemPlayerData>().AddItem(Const::DiscoBall, 1, ItemUsage::Debug, &listener);
        for (const char* button : {"UIButton/InteractUI/DiscoBall/Close", "CommonMSGBox/ButtonTypeList/ButtonType_1/BtnDone"}) {
            // The second button belongs to the message box that the first one opens, so time has
            // to pass before each press.
            Advance(1);
            Need(button).Need<Button>().Press();       // also below the rewards that are shown
        }
        Advance(55);
        Tell(3402, R"({"hotelLv": 6})");
        Tell(504, R"({"data": "9_1"})");
        Tell(811, R"({"itemData": "8_2#1"})");
        // All four dishes get this same reply, naming 8_2. What tells them apart is the dish in
        // the request.
        Agree(813, R"({"itemData": "8_2#1"})");
        for (const char* dish : {"8_2", "8_17", "8_21", "8_23"}) Data<KitchPlayerData>().ReqCompoundItemData(dish, 1, &listener);
        Sdk().ReqShare("1", "", "", "", "", &listener, Note());
        Sdk().ReqPlayADS(AdsEnterKind::MiniItem, &listener, Note(), false);
        Advance(6);
    }
    void InviteAGuest() {
        // The wins are written on the server for all candidates before the menu opens, so it does
        // not matter which of them stands in the first row.
        for (const Json& candidate : Pages()["invite"]["customs"]) Pages().at("wins").set(std::to_string(candidate.i32()), 3);
        IntroduceNewGuests();
        ASSERT_TRUE(Steps::Run("open CustomerInviteMenu; wait 3; tap Candidates/1/Invite; wait 1; tap PlayTip/Content/Quick; wait 1; tap CommonMSGBox/ButtonTypeList/ButtonType_1/BtnDone; wait 3"));
    }
    void DressACat() {
        // The menu opens on the dressing room of cat 1. The first piece of clothing is pressed by
        // its place in the list, so the test does not depend on its id, and btn_save then sends
        // the choice.
        SceneManager::GetInstance().PushUIPanel("CatHouse/CatHouseMenu", {CatHouseMenu::Panel::dressRoom, 1});
        ASSERT_TRUE(Steps::Run("wait 1; tap DressRoom/rightBar/tagsGroup/tag_cloth; wait 1"));
        Need("DressRoom/rightBar/itemBar/Window/group").Child(0).Need<Button>().Press();
        ASSERT_TRUE(Steps::Run("wait 1; tap DressRoom/btn_save; wait 1"));
    }
    void TakeRewards() {
        // One finished task of each period is handed in. Handing in is a deed as well, counted by
        // an achievement, so this has to come after the others and before the last look at the
        // counts. The ASSERT keeps the end of the list from being read.
        for (const TaskPeriod period : {TaskPeriod::Day, TaskPeriod::Week}) {
            const auto& tasks = Data<TaskPlayerData>().Of(period);
            const auto finished = std::ranges::find_if(tasks, [](const auto& task) { return task.second.CanSubmit(); });
            ASSERT_NE(finished, tasks.end());
            Data<TaskPlayerData>().ReqSubmit(period, finished->second.taskID, nullptr);
        }
        Advance(1);
    }
    // Those whose count is still nothing, or is no longer.
    static std::string Counted(bool isCounted) {
        std::string all;
        for (const TaskPeriod period : {TaskPeriod::Day, TaskPeriod::Week})
            for (const auto& [type, task] : Data<TaskPlayerData>().Of(period))
                if ((task.taskProcess > 0) == isCounted) all += TasksLoader::Key(period, type) + " ";
        for (const AchievementType type : achievementTypes)
            for (const auto& [line, stages] : Table<AchievementLoader>().Lines(type))
                if ((Data<AchievementPlayerData>().GetPlayerAchievementData(type, line)->process > 0) == isCounted) all += std::to_string(static_cast<int>(type)) + "#" + std::to_string(line) + " ";
        return all;
    }
    // A reference into the server's own record, so what InviteAGuest writes through it is in the
    // account at once.
    Json& Pages() { return server->Account("10001")->at("pages"); }
};

TEST_F(TaskReportsTest, EveryKindIsCountedByTheDeedItself) {
    server->accountKind = "month";
    Login();
    Deal();
    DressACat();
    InviteAGuest();
    // Both rooms' answers have to be set before CareForCats sends its requests for room 1_1.
    Agree(514, R"({"roomID": "1_1", "shitData": "1_0"})");
    Agree(515, R"({"roomID": "1_1", "waterData": "1_1"})");
    CareForCats();
    LiveInTheCatHouse();
    SendOut();
    KeepHouse();
    DrawFurniture();
    PlayLevels();
    // TakeRewards asks for a finished task of the week as well as of the day. These five reports
    // are added to the litter picked up in CareForCats to bring a weekly one further on.
    for (int time = 0; time < 5; ++time) TaskManager::UpdateWeekTaskProcess(WeekTaskType::RoomLitter);
    Advance(1);
    TakeRewards();
    EXPECT_EQ(Counted(false), "");
}

TEST_F(TaskReportsTest, ARefusedDeedCountsNothing) {
    server->accountKind = "month";
    Login();
    Deal();
    // Taken after Deal and compared as a whole, since some counts may already stand above zero at
    // this point.
    const std::string before = Counted(true);
    // These are set before the deeds, so each of these requests comes back with -1. A deed that
    // reported on sending, and not on the answer, would turn up in the second list.
    for (const int deed : {403, 410, 411, 415, 514, 515, 603, 813, 2401, 2402}) GameServer::On(deed, [](Json&, const Json&, Json&) { return -1; });
    CareForCats();
    Data<KitchPlayerData>().ReqCompoundItemData("8_2", 1, &listener);
    Advance(1);
    EXPECT_EQ(Counted(true), before);
}
