// The tasks of the day and of the week, and the cats' errands. Only what the player can do is dealt: see `func` and `passed` in the table.
#include <algorithm>
#include <limits>
#include <optional>

#include "core/DateUtils.h"
#include "core/GameManager.h"
#include "core/MyStringUtil.h"
#include "engine/Random.h"
#include "game/battlepass/BattlePassLoader.h"
#include "game/cathouse/CatHouses.h"
#include "game/cats/CatInteractionLoader.h"
#include "game/cats/CatsExcelLoader.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/cats/PlayerCatsData.h"
#include "game/collect/CollectGameLoader.h"
#include "game/deeds/TaskManager.h"
#include "game/fame/FameLoader.h"
#include "game/guild/GuildLoader.h"
#include "local/GameServer.h"
#include "local/Handlers.h"
#include "local/Trade.h"

namespace {
// Deals the tasks of day and week and the cats' errands, counts their progress and pays for them.
// BeginDay empties the boards and renews the daily counts; Follow, hooked to `changed`, then fills
// the free places and pushes the news to the player. The handlers count, claim or swap what stands
// there. All state lies in page "2", in one board for each period and one list of errands, and
// tasks are dealt by what LeftToday says can still be done.
constexpr int refused = -1;
constexpr int dailyTasks = 3, weekTasks = 6, changesADay = 3;
constexpr int errandsAtOnce = 3, errandsADay = 5;          // the second: that follow

Json& Board(Json& pages, TaskPeriod period) { return pages.at("2").at(period == TaskPeriod::Day ? "dailyTaskData" : "weekTaskData"); }
Json& Errands(Json& pages) { return pages.at("2").at("taskPlayerData"); }
// The pointer leads into the list itself, so changes through it are kept, but it must not be used
// after the list has grown. Null when no task has the id.
Json* FindTask(Json& list, const std::string& id) {
    for (Json& task : list.items())
        if (task["taskId"].str() == id) return &task;
    return nullptr;
}
// The four fields that both replies and pushed news carry about a task.
void Copy(const Json& task, Json& reply) {
    for (const char* field : {"taskId", "position", "taskProcess", "status"}) reply.set(field, task[field]);
}

// --- tasks ---

// Hearts fall for cats that can come closer.
bool CanComeCloser(const Json& record) {
    const ACatTempData cat = ACatTempData::Read(record.str());
    return cat.closenessLv < Table<CatsExcelLoader>().GetCatMaxLevel(cat.catId);
}
// The levels hide pieces of cats that still take some.
bool HasTraces(const Json& pages) {
    // The newest level itself still counts, since just those beyond it are passed over. One cat in
    // a pool that isn't complete is enough.
    const CollectGameLevel newest = NewestLevel(pages);
    const Holder player = HolderOf(pages);
    for (const auto& [page, setting] : Table<CollectGameLoader>().GetCollectSettingDic(CollectType::Main))
        for (const auto& [number, level] : setting.levelBaseDataDic)
            if (!(newest < level.collectGameLevel) && std::ranges::any_of(level.catsPool, [&player](const poolItem& cat) { return player.cat(std::atoi(cat.itemId.c_str())) != Holder::Cat::Complete; })) return true;
    return false;
}
// An entry begins with the item's id, up to '#'. It counts when the id starts with "25_", at least
// one is owned, and the AdvBonus table ties it to this cat.
bool HasClothes(const Json& pages, int catId) {
    return std::ranges::any_of(pages["1"]["itemPlayerData"], [&](const Json& entry) {
        const std::string item = entry.str().substr(0, entry.str().find('#'));
        return item.starts_with("25_") && Owned(pages, item) > 0 && GameServer::Table("AdvBonus")[item]["catId"].i32() == catId;
    });
}
// How often the player can still do it today.
int LeftToday(const Json& pages, DailyTaskType type) {
    // `always` is the largest int, so it satisfies any number that a task may ask for.
    constexpr int orders = 3, always = std::numeric_limits<int>::max();
    const auto isIn = [&pages](const char* list, const auto& fits) { return std::ranges::any_of(pages[list].members(), [&fits](const auto& one) { return fits(one.value); }); };
    // The limit can't exceed the number of cats: with a limit of 5, two cats and one already cared
    // for, min(5, 2) - 1 leaves 1.
    const auto cared = [&cats = pages["2"]](const char* today, int limit) { return std::min(limit, static_cast<int>(cats["catPlayerData"].size())) - static_cast<int>(cats[today].size()); };
    const Json &day = pages["3"]["dailyEventPlayerData"], &games = pages["4"]["miniGamePlayerData"], &guild = pages["guild"];
    const CatInteractionLoader& care = Table<CatInteractionLoader>();
    switch (type) {
        using enum DailyTaskType;
        case DayLevel: return pages["2"]["collectGamePlayerData"]["leftActivityCount"].i32();
        case CatPieces: return HasTraces(pages) ? always : 0;
        case MopUp: return SweepsLeft(pages);
        case HouseDress: return isIn("catHouses", [&pages](const Json& house) { return HasClothes(pages, house["catId"].i32()); }) ? always : 0;
        case HouseGarbage: return pages["catProfile"]["garbage"].i32();
        case GameCloseness: return std::ranges::any_of(pages["2"]["catPlayerData"], CanComeCloser) ? games["clonessEventCount"].i32() : 0;
        case Touch: return cared("currentTouchCatData", care.touchLimit);
        case Brush: return cared("currentHairCatData", care.hairLimit);
        case GardenGarbage: return pages["4"]["gardenPlayerData"]["garbageChance"].i32();
        case GuestInvited: return day["inviteStateToday"].i32() == 0 ? pages["invite"]["challenges"].i32() : 0;
        case Promotion: return pages["3"]["promotionActivityPlayerData"]["promotionLeftTimes"].i32();
        // The length tells how many are finished, as long as their numbers have one digit: "1_3"
        // has 3 characters, (3 + 1) / 2 = 2, so one order is left.
        case GuestOrder: return orders - static_cast<int>(pages["3"]["customerPlayerData"]["finishedOrder"].str().size() + 1) / 2;  // "1_3"
        case HouseTrip: return isIn("catHouses", [](const Json& house) { return house["kizunaLv"].i32() >= Table<CatHouseLoader>().tripPlaceInfoDic.at(TripPlace::beach).reqLv; }) ? always : 0;
        case Adventure: return TeamsLeft(pages);
        case CatGame: return games["leftGameCount"].i32();
        case Bath: return care.GetBathLimit() - pages["2"]["bathUseCount"].i32();
        // The count in `today` belongs to the day noted beside it; when that is another day, it is
        // taken as 0.
        case GuildOffering: return Table<GuildLoader>().GetConst().contributeLimit - (guild["day"].i64() == DateUtils::GetDayStart(GameServer::Now()) ? guild["today"].i32() : 0);
        default: return always;
    }
}
// What is left must cover the whole task: one that asks for 3 isn't dealt when 2 are left. Tasks
// of the week aren't held to this, as they have more days to come.
bool HasSense(const Json& pages, TaskPeriod period, const BaseNewTask& task) {
    return period != TaskPeriod::Day || LeftToday(pages, static_cast<DailyTaskType>(task.taskType)) >= task.num;
}
// Of a type that isn't on the board; empty when there is nothing else to do.
std::string DrawTask(Json& pages, TaskPeriod period) {
    // A task must have a text for its type, make sense today, and belong to a function that is
    // open and, where the table names one, a level that is passed.
    const TasksLoader& table = Table<TasksLoader>();
    std::vector<std::string> fitting;
    for (const auto& [id, task] : table.Tasks(period)) {
        const TaskLanguage* type = table.GetTaskLanguage(period, task.taskType);
        // Claimed tasks still stand on the board and block their type too. In ChangeTask the old
        // task is also still there, so the new one is of another type.
        const auto isThere = [&, taskType = task.taskType](const Json& other) {
            const BaseNewTask* row = table.GetTask(period, other["taskId"].str());
            return row && row->taskType == taskType;
        };
        if (!type || !HasSense(pages, period, task) || std::ranges::any_of(Board(pages, period)["taskList"], isThere)) continue;
        if (IsFunctionOpen(pages, type->func) && (type->passed.empty() || HasPassedLevel(pages, type->passed))) fitting.push_back(id);
    }
    return fitting.empty() ? "" : Random::Any(fitting);
}
// Overwrites the entry whole, so progress and status begin at 0, and gives back the same entry for
// Copy.
Json& Deal(Json& task, const std::string& id, int position) { return task = Json::object({{"taskId", id}, {"status", 0}, {"position", position}, {"taskProcess", 0}}); }

// A new player's board fills up when there is something to do.
void Fill(GameServer& game, Json& pages, TaskPeriod period) {
    const int places = period == TaskPeriod::Day ? dailyTasks : weekTasks;
    // Follow comes here after every change, so a full board is left before the tables are
    // searched.
    if (static_cast<int>(Board(pages, period)["taskList"].size()) >= places) return;
    for (int position = 1; position <= places; ++position) {
        Json& list = Board(pages, period).at("taskList");
        // Places go by the "position" field and not by the index in the list, so a gap in the
        // middle is filled as well.
        if (std::ranges::any_of(list, [position](const Json& task) { return task["position"].i32() == position; })) continue;
        const std::string id = DrawTask(pages, period);
        // The board hasn't changed since the draw, so the places that follow would find nothing
        // either.
        if (id.empty()) return;
        // The news bears the same type as the count requests, 1311 for the day and 1321 for the
        // week.
        Json news = Json::object({{"type", period == TaskPeriod::Day ? 1311 : 1321}, {"key", 0}, {"state", 1}});
        Copy(Deal(list.push(Json()), id, position), news);
        game.Push(game.Asking(), news);
    }
}

int Count(Json& pages, TaskPeriod period, const Json& request, Json& reply) {
    Json* task = FindTask(Board(pages, period).at("taskList"), request["taskId"].str());
    const BaseNewTask* row = Table<TasksLoader>().GetTask(period, request["taskId"].str());
    const int number = request["taskProcess"].i32();
    if (!task || !row || number < 1 || (*task)["status"].i32() != 0) return refused;
    // The number is cut to the goal before it is added, so a huge one can't overflow: with a goal
    // of 5, progress 3 and 1000 reported, 3 + 5 = 8 is cut to 5.
    task->set("taskProcess", std::min((*task)["taskProcess"].i32() + std::min(number, row->num), row->num));
    Copy(*task, reply);
    return 1;
}
// Takes a task whose count has reached the goal and whose status is still 0. The claimed task
// keeps its place with status 1, so Fill deals nothing new there until BeginDay empties the board,
// and a second claim is refused.
int Claim(GameServer& game, Json& pages, TaskPeriod period, const std::string& id, Json& reply) {
    Json* task = FindTask(Board(pages, period).at("taskList"), id);
    const BaseNewTask* row = Table<TasksLoader>().GetTask(period, id);
    if (!task || !row || (*task)["status"].i32() != 0 || (*task)["taskProcess"].i32() < row->num) return refused;
    task->set("status", 1);
    Copy(*task, reply);
    CountFame(game, pages, TaskFameType::Task, 1);
    AddPassScore(game, pages, period == TaskPeriod::Day ? SrcType_BattlePassScore::Daily : SrcType_BattlePassScore::Weekly);
    return Trade(game, pages, {}, Table<TasksLoader>().GetTaskLevelData(period, row->level)) ? 1 : refused;
}
// Swaps a task that isn't claimed yet, at the price of one change. The new one takes over the
// position and begins at 0, whatever the old one had reached; the old id goes back as "oldTask".
int ChangeTask(Json& pages, const std::string& id, Json& reply) {
    Json& board = Board(pages, TaskPeriod::Day);
    const int left = board["leftRefresh"].i32();
    Json* task = FindTask(board.at("taskList"), id);
    const std::string other = DrawTask(pages, TaskPeriod::Day);
    if (!task || other.empty() || (*task)["status"].i32() != 0 || left < 1) return refused;
    Deal(*task, other, (*task)["position"].i32());
    board.set("leftRefresh", left - 1);
    Copy(*task, reply);
    reply.set("oldTask", id).set("leftRefresh", left - 1);
    return 1;
}

// --- errands ---

// Where the item comes from is open to the player, and no other cat wants it.
bool CanAsk(Json& pages, const CatTask& errand) {
    const TasksLoader& table = Table<TasksLoader>();
    const auto wanted = [&](const Json& other) {
        const CatTask* row = table.GetCatTaskData(other["taskId"].str());
        return row && row->itemID == errand.itemID;
    };
    if (std::ranges::any_of(Errands(pages)["taskList"], wanted)) return false;
    const std::string way = table.GetFirstItemAdvSccessTarget(errand.itemID);
    // A way with '@' names a level behind it, and that must be passed. Without '@' the item has to
    // be among the player's kitchen recipes.
    if (const std::size_t level = way.find('@'); level != std::string::npos) return HasPassedLevel(pages, way.substr(level + 1));
    return std::ranges::any_of(pages["1"]["kitchenPlayerData"]["itemData"], [&](const Json& recipe) { return recipe.str().starts_with(errand.itemID + "#"); });
}
// At that place of the list, so that the others stay where the player sees them.
bool AddErrand(Json& pages, std::size_t place) {
    // Draws the errand and the cat that asks independently of each other. Nothing changes when no
    // errand fits or no cat is there. `place` may be the list's size, which appends, but not more.
    std::vector<std::string> fitting;
    for (const auto& [id, errand] : Table<TasksLoader>().CatTasks())
        if (CanAsk(pages, errand)) fitting.push_back(id);
    std::vector<int> cats;
    // A record begins with the cat's id, and atoi stops at the first character that is no digit.
    for (const Json& record : pages["2"]["catPlayerData"])
        if (const int id = std::atoi(record.str().c_str()); CatsInfoLoader::IsCat(id)) cats.push_back(id);
    if (fitting.empty() || cats.empty()) return false;
    auto& errands = Errands(pages).at("taskList").items();
    errands.insert(errands.begin() + static_cast<std::ptrdiff_t>(place), Json::object({{"taskId", Random::Any(fitting)}, {"principal", Random::Any(cats)}, {"status", 0}}));
    return true;
}
// As long as some are left of the day's.
bool FillErrands(Json& pages, std::size_t place) {
    bool added = false;
    // Ends when the day's count is used up, three errands stand, or none can be added. The count
    // goes down after an errand was really added, so a failed attempt costs nothing.
    for (int left = Errands(pages)["leftCount"].i32(); left > 0 && Errands(pages)["taskList"].size() < errandsAtOnce && AddErrand(pages, place); added = true)
        Errands(pages).set("leftCount", --left);
    return added;
}
// Sends the whole list and not just the change; it serves replies and pushed news alike.
void TellErrands(Json& pages, int type, Json& reply) {
    reply.set("type", type);
    for (const char* field : {"taskList", "leftCount", "leftRefresh"}) reply.set(field, Errands(pages)[field]);
}
// Callers compare the result with the size of the list to learn whether the errand exists.
std::size_t PlaceOf(Json& pages, const std::string& id) {  // the end: nobody asks for that
    const auto& errands = Errands(pages).at("taskList").items();
    return static_cast<std::size_t>(std::ranges::find_if(errands, [&id](const Json& errand) { return errand["taskId"].str() == id; }) - errands.begin());
}
// The place must hold an errand, since erasing at the end is undefined; both callers have checked
// that before.
void Forget(Json& pages, std::size_t place) {
    auto& errands = Errands(pages).at("taskList").items();
    errands.erase(errands.begin() + static_cast<std::ptrdiff_t>(place));
}
int HandIn(GameServer& game, Json& pages, const std::string& id, Json& reply) {
    const CatTask* errand = Table<TasksLoader>().GetCatTaskData(id);
    const std::size_t place = PlaceOf(pages, id);
    if (!errand || place == Errands(pages)["taskList"].size()) return refused;
    // The old errand goes first: that frees its place for FillErrands, and its item may be asked
    // for again.
    Forget(pages, place);
    FillErrands(pages, place);
    TellErrands(pages, 1303, reply);
    CountFame(game, pages, TaskFameType::Task, 1);
    return Trade(game, pages, {errand->itemID, errand->itemNum}, std::vector{errand->Reward()}) ? 1 : refused;
}
int ChangeErrand(Json& pages, const std::string& id, Json& reply) {
    const int left = Errands(pages)["leftRefresh"].i32();
    const std::size_t place = PlaceOf(pages, id);
    if (left < 1 || place == Errands(pages)["taskList"].size()) return refused;
    // The new errand is added while the old one still stands, so it asks for another item, and
    // when there is none the list stays as it was.
    if (!AddErrand(pages, place)) return refused;          // nobody wants anything else
    // The insertion has moved the old errand one place back. This swap uses up a refresh, not one
    // of the day's errands.
    Forget(pages, place + 1);
    Errands(pages).set("leftRefresh", left - 1);
    TellErrands(pages, 1301, reply);
    return 1;
}

// --- days ---

// What an account brings along on its first day stays, and so does the week's board when a wrong date is put right: "dates" tells its Monday.
void BeginDay(Json& pages, const NewDay& day) {
    // Turns a week counted from Sunday into one counted from Monday: Sunday, 0, becomes 6 and
    // Monday, 1, becomes 0.
    const int sinceMonday = (DateUtils::GetWeekDay(day.now) + 6) % 7;
    const std::int64_t monday = DateUtils::GetDayStart(day.now) - sinceMonday * DateUtils::Day, dealt = pages["dates"]["weekTasks"].i64();
    // When the date went back, the Monday noted before is kept, and the comparison below can tell
    // that its board was already dealt.
    if (day.passed >= 0) pages.at("dates").set("weekTasks", monday);
    if (day.passed == 0) return;
    // Also done when the date went back. The board is merely emptied here; Follow deals the new
    // tasks.
    Board(pages, TaskPeriod::Day) = Json::object({{"taskList", Json::array()}, {"leftRefresh", changesADay}});
    // On a Wednesday `sinceMonday` is 2: with 2 days passed the last day was this Monday and the
    // board stays, with 3 it was Sunday and a new week begins.
    if (day.passed > sinceMonday && dealt != monday) Board(pages, TaskPeriod::Week) = Json::object({{"taskList", Json::array()}});
    // The errands themselves stay from day to day; just the counts are renewed.
    Errands(pages).set("leftCount", errandsADay).set("leftRefresh", changesADay);
}
void Follow(GameServer& game, Json& pages) {
    // Until the task menu is open nothing is dealt, so no news arrives for it.
    if (!IsFunctionOpen(pages, "Tasks/TasksMenu")) return;
    Fill(game, pages, TaskPeriod::Day);
    Fill(game, pages, TaskPeriod::Week);
    // New errands go to the end, and the list is sent when at least one was added; Fill has told
    // of the tasks itself.
    if (!FillErrands(pages, Errands(pages)["taskList"].size())) return;
    Json news = Json::object({{"key", 0}, {"state", 1}});
    TellErrands(pages, 1301, news);
    game.Push(game.Asking(), news);
}
}  // namespace

void InstallDailyTaskHandlers(GameServer& game) {
    game.onceADay.push_back(BeginDay);
    game.changed.push_back([&game](Json& account) { Follow(game, account.at("pages")); });
    using enum TaskPeriod;
    // ChangeErrand serves 1305 but writes type 1301 into its reply, in line with the pair here.
    for (const auto [type, other] : {std::pair(1302, 1301), {1305, 1301}, {1312, 1311}, {1322, 1321}}) GameServer::AnsweredAs(type, other);
    GameServer::On(1303, [&game](Json& pages, const Json& request, Json& reply) { return HandIn(game, pages, request["taskId"].str(), reply); });
    GameServer::On(1305, [](Json& pages, const Json& request, Json& reply) { return ChangeErrand(pages, request["taskId"].str(), reply); });
    GameServer::On(1311, [](Json& pages, const Json& request, Json& reply) { return Count(pages, Day, request, reply); });
    GameServer::On(1321, [](Json& pages, const Json& request, Json& reply) { return Count(pages, Week, request, reply); });
    GameServer::On(1312, [&game](Json& pages, const Json& request, Json& reply) { return Claim(game, pages, Day, request["taskId"].str(), reply); });
    GameServer::On(1322, [&game](Json& pages, const Json& request, Json& reply) { return Claim(game, pages, Week, request["taskId"].str(), reply); });
    GameServer::On(1313, [](Json& pages, const Json& request, Json& reply) { return ChangeTask(pages, request["taskId"].str(), reply); });
}
