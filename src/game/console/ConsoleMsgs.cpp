/*
 * Runs the text commands of the console. Execute finds the command for a line, checks the login
 * where it is needed, and calls the function inside Try, so bad input may simply throw and ends up
 * in the log. Most commands act through the player data classes or send a request through Req.
 * Unlocking the hotel and the collect game takes many steps, each started from the reply to the
 * one before, with the state of the run kept in a static object. CommandManager uses Try,
 * NeedPlayer, Req and Execute too.
 */
#include "game/console/ConsoleMsgs.h"

#include <algorithm>
#include <cstring>
#include <stdexcept>

#include "core/GameManager.h"
#include "core/GamePlayerData.h"
#include "core/MyStringUtil.h"
#include "core/SceneManager.h"
#include "core/TimeUtils.h"
#include "game/building/BuildingLoader.h"
#include "game/building/RoomsData.h"
#include "game/cardbattle/CardGameManager.h"
#include "game/cathouse/CatHousePlayerData.h"
#include "game/cats/CatsExcelLoader.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/cats/PlayerCatsData.h"
#include "game/collect/CollectGamePlayerData.h"
#include "game/console/MyConsole.h"
#include "game/garden/Garden.h"
#include "game/garden/panels/GardenStoryPanel.h"
#include "game/items/AdvBonusLoader.h"
#include "game/items/CurrencyPlayerData.h"
#include "game/items/ItemPlayerData.h"
#include "game/kitchen/KitchPlayerData.h"
#include "game/tutorial/StoryLoader.h"
#include "lib/Log.h"
#include "net/GameKbeManager.h"
#include "net/PlayerPrefabsUtil.h"
#include "ui/popups/UINewsBox.h"

namespace {
using ConsoleMsgs::Req;

// The owner handed to requests is the connection manager, so they don't hang on the console's own
// objects.
Owner Session() { return &GameKbeManager::GetInstance(); }

int Number(const std::string& text) {
    // Takes whole numbers only: "12x" stops after two of three characters and throws, as does
    // empty text. What stoi itself throws, for letters or a number too large, is left to Try as
    // well.
    std::size_t end = 0;
    const int number = text.empty() ? 0 : std::stoi(text, &end);
    if (text.empty() || end != text.size()) throw std::invalid_argument("\"" + text + "\" is no number");
    return number;
}
std::string After(const std::string& line, const char* key) {  // behind the key and one more character
    // For "gcat 12" and the key gcat this is 5, which leaves "12". "gcat " has just those five
    // characters and throws. The character in between is skipped without a look at what it is.
    const std::size_t begin = std::strlen(key) + 1;
    if (line.size() <= begin) throw std::invalid_argument("something is missing behind " + std::string(key));
    return line.substr(begin);
}
// Part 0 is the command itself, so arguments start at 1; a missing one throws. Two spaces in a row
// would shift the count if Split keeps empty parts.
std::string Part(const std::string& line, std::size_t index) { return MyStringUtil::Split(line, ' ').at(index); }
Json Object(const std::string& text) {
    Log::Info(text);
    Json json = Json::parse(text);
    if (!json.isObject()) throw std::invalid_argument("no JSON object");
    return json;
}
void Send(const Json& request) {
    Log::Warning("BaseConsoleMsg::Send JsonData , message = " + request.dump());
    Req(request);
}
void Give(const std::string& itemID, int count, ItemUsage src = ItemUsage::Console) {
    // Checked before AddItem, so an unknown id changes nothing.
    if (!Table<AdvBonusLoader>().Find(itemID)) throw std::invalid_argument("there is no item " + itemID);
    Data<ItemPlayerData>().AddItem(itemID, count, src, Session());
}

// --- the session ---

void OpenCheat(const std::string&) {
    GameManager::isRelease = false;
    Log::Warning("MyConsole::OpenCheatConsoleMsg, 开启作弊成功 !!!");
}
void SendReq(const std::string& line) { Req(Object(After(line, "sendreq"))); }
// As if the server had answered.
void OnEvent(const std::string& line) {
    const Json reply = Object(After(line, "onevent"));
    // A reply's class is found under its type times ten plus one, a request's in Req under the
    // type times ten: type 301 gives 3011 here and 3010 there.
    const std::string& name = ProtoBufDataManager::Instance().GetProtoBufClassName(reply["type"].i32() * 10 + 1);
    GameKbeManager::GetInstance().OnCommonEvent_ProtoBuf(MyProtoBufDataUtils::JsonToIMessageWithName(reply, name));
}
void Delete(const std::string&) {
    PlayerPrefabsUtil::DeleteAll();
    Log::Warning("MyConsole::InputKey, delete, 删除玩家本地数据成功 !!!");
}
void Fame(const std::string& line) {
    // Both numbers are needed: "fame 3 10" makes three parts, and a shorter line does nothing.
    if (MyStringUtil::Split(line, ' ').size() > 2) Send(Json::object({{"type", 101}, {"taskId", Number(Part(line, 1))}, {"number", Number(Part(line, 2))}}));
}
// The stories up to one, or all of them.
void Tutorial(const std::string& line) {
    const auto& stories = Table<StoryLoader>();
    const std::vector<std::string> parts = MyStringUtil::Split(line, ' ');
    std::vector<std::string> told = parts.size() < 2 ? stories.getAllLastStoryRefId() : std::vector<std::string>();
    if (parts.size() > 1) {
        const std::vector<int> last = MyStringUtil::SplitString2Int(parts[1], '_');
        // For "3_2" the list gets the last stories of chapters 1 and 2, and then 3_2 itself.
        // Chapters without a last story are left out, and the named story isn't added twice.
        for (int chapter = 1; chapter < last.at(0); ++chapter)
            if (const std::string id = stories.getLastStory(chapter).StoryId; !id.empty()) told.push_back(id);
        if (std::ranges::find(told, parts[1]) == told.end()) told.push_back(parts[1]);
    }
    for (const std::string& id : told) Req(Json::object({{"type", 301}, {"tutorialStepUpdate", id}}));
}

// --- money and items ---

void Money(const std::string&) {
    Data<CurrencyPlayerData>().AddCurrency(CurrencyKind::Gold, 1000, Session());
    Log::Info("Successfully Add Money 1k !");
}
void Crystal(const std::string&) {
    Data<CurrencyPlayerData>().AddCurrency(CurrencyKind::Crystal, 50, Session());
    Log::Info("Successfully Add crystal 50 !");
}
void Snack(const std::string&) { Send(Json::object({{"type", 101}, {"number", 9999}})); }
void AllItem(const std::string&) {
    ItemPlayerData::Counts items = Data<ItemPlayerData>().GetFoodMaterialsItem();
    // The map is a copy that serves as a shopping list: the player's food materials, each with the
    // amount to add. These are 100 more of each, not a new total of 100.
    for (auto& [id, count] : items) count = 100;
    items["4_8"] = 100;
    Data<ItemPlayerData>().AddItem(items, ItemUsage::Debug, Session());
}
void GetEgg(const std::string& line) { Give(After(line, "getEgg"), 5); }
void GiveItem(const std::string& line) {
    const std::string id = After(line, "gitem");
    Give(id, 100);
    Log::Info("Successfully Add 100 Item " + id);
}
void GiveFood(const std::string& line) {
    const std::string id = After(line, "gfp");
    Give(id, 100);
    Log::Info("Successfully Add 100 fp " + id);
}
void Ticket(const std::string& line) {
    const int kind = Number(Part(line, 1)), count = Number(Part(line, 2));
    // Only 3 and 2 have tickets of their own; any other number means 1_1. "gt 2 10" gives ten of
    // 1_2.
    Give(kind == 3 ? "1_4" : kind == 2 ? "1_2" : "1_1", count, ItemUsage::Debug);
    Log::Info("Successfully get ticket " + std::to_string(count));
}
void Grecipe(const std::string& line) {
    // The number is parsed and written out again, so "grcp 7" asks for 8_7 and text that is no
    // number is refused.
    Data<KitchPlayerData>().ReqUnlockItemData("8_" + std::to_string(Number(After(line, "grcp"))), Session());
    Log::Info("Successfully Add Recipe ");
}
void AllGrecipe(const std::string&) {
    for (const std::string& id : Table<AdvBonusLoader>().GetAllOfType(ItemType::FoodProduct)) Data<KitchPlayerData>().ReqUnlockItemData(id, Session(), nullptr, nullptr, true);
}

// --- cats ---

int WholeCat(int catID) {  // pieces
    // The price in pieces depends on the cat's level. The cat must have base info, since the
    // pointer is read without a check: Cat asks CheckCatBaseInfo first, and AllCat takes its ids
    // from the info table itself.
    return Table<CatsExcelLoader>().allPieceRef.At(Table<CatsInfoLoader>().GetBaseInfo(catID)->level).exchangeCatCost;
}
// One after the other: each wants to be welcomed.
void AllCat(const std::string&) {
    // Static, because the timer's callback needs the key after this function has returned, and
    // because a second "allc" has to stop the first before it starts its own.
    static std::string k;
    TimeUtils::GetInstance().RemoveInterval(k);
    std::vector<int> cats;
    // Inserting at the front turns the order round, so that pop_back hands the cats out in the
    // table's order: 1, 2, 3 is stored as 3, 2, 1.
    for (const auto& [id, cat] : Table<CatsInfoLoader>().GetGetBaseInfoDic()) cats.insert(cats.begin(), id);
    const auto next = [cats](int) mutable {
        // The timer ends itself on the tick after the last cat.
        if (cats.empty()) return TimeUtils::GetInstance().RemoveInterval(k);
        const int cat = cats.back();
        cats.pop_back();
        // Ownership is asked at the tick and not when the list is made, as cats may have arrived
        // since. A cat already owned uses up its tick of 0.3 seconds without a request.
        if (!Data<PlayerCatsData>().CheckCat(cat)) Data<PlayerCatsData>().ReceiveCatPieces(cat, WholeCat(cat), &Data<PlayerCatsData>());
    };
    k = TimeUtils::GetInstance().AddInterval(&Data<PlayerCatsData>(), next, {.time = 0.3f});
    Log::Info("AllCatConsoleMsg::Execute,Successfully Add All Cat ");
}
void Cat(const std::string& line) {
    const int cat = Number(After(line, "gcat"));
    constexpr int some = 3;
    // A known cat that the player lacks gets the pieces for a whole one; in other cases three are
    // sent. CheckCatBaseInfo has to come before WholeCat, which relies on it.
    const int count = !Data<PlayerCatsData>().CheckCat(cat) && Table<CatsInfoLoader>().CheckCatBaseInfo(cat) ? WholeCat(cat) : some;
    Data<PlayerCatsData>().ReceiveCatPieces(cat, count, Session());
    Log::Info("AllCatConsoleMsg::Execute,Successfully Add Cat Pieces! cat:" + std::to_string(cat) + " addPiectNum:" + std::to_string(count));
}
void CatExp(const std::string& line) {
    const int cat = Number(Part(line, 1)), points = Number(Part(line, 2));
    // Cats the player lacks, or that the table doesn't know, end with a log line and no request.
    if (!Data<PlayerCatsData>().CheckCat(cat)) return Log::Info("player has not this Cat !");
    if (!Table<CatsInfoLoader>().CheckCatBaseInfo(cat)) return Log::Info("Cat not exist!");
    Data<PlayerCatsData>().CatClosenessUpdate(cat, points, CatClosenessSrc::Console, Session());
    Log::Info("Successfully, catId = " + std::to_string(cat) + " , add exp " + std::to_string(points));
}
void Nothing(const std::string&) {}  // for what the game has no longer

void Ai(const std::string& line) {
    // The place in this list is the mode's number, so it must keep the order of AIEnum. The first
    // name is empty because modes run from 1 to 14. The names are used for the log only.
    constexpr const char* names[] = {"",        "Random",  "BeatTheMost",       "BeatTheLeast",      "MyMost",             "MyLeast",            "RepeatedFirst",     "SingleFirst",
                                     "Positive", "Reverse", "InMainTypeOrder_R", "InMainTypeOrder_P", "FavoriteGoseFirst_S", "FavoriteGoseFirst_R", "FavoriteGoseFirst_P"};
    // A negative number becomes a huge one in this cast, so the upper bound below turns it away
    // too.
    const auto mode = static_cast<std::size_t>(Number(After(line, "ai")));
    CardGameManager* cards = CardGameManager::Current();
    if (!cards) return Log::Warning("No CardGameManager Exist! + ");
    if (mode < 1 || mode >= std::size(names)) throw std::invalid_argument("there is no such mode");
    cards->EnemyAIEnumCode = static_cast<AIEnum>(mode);
    Log::Warning(std::string("Set AI Mode: ") + names[mode]);
}

// --- the hotel: each room is paid, begun and finished before the next ---

void BuildOn(const Life& run) {
    // Does one step and calls itself again from the reply. If a room is being built, it is
    // finished first; otherwise the next room is looked up, its gold is added, and only the reply
    // to that starts the building. The chain ends when the next room lies in a building beyond the
    // last one.
    RoomsData& rooms = Data<RoomsData>();
    if (rooms.IsBuildingSomething()) return Req(Json::object({{"type", 507}, {"kind", RoomsData::GetRoomNumber(rooms.GetAimBuilding()) == 1 ? 3 : 2}}), run, [&run](const Json&) { BuildOn(run); });
    const std::string room = rooms.GetAimBuildingObjectId(nullptr, true);
    if (RoomsData::GetBuildingIdByRoom(room) > Table<BuildingLoader>().MaxBuildingCount) return Log::Warning("MyConsole::UnlockAllHouseConsoleMsg, 楼房解锁成功 !!!");
    // run is held by reference through all the replies, which works because UnlockAllHouse keeps
    // it static.
    const auto build = [room, &run](const Json&) { Data<RoomsData>().DecoratBuild(room, run, [&run](const Json&) { BuildOn(run); }); };
    Data<CurrencyPlayerData>().AddCurrency(CurrencyKind::Gold, Table<BuildingLoader>().GetCostOf(room).gold, run, build);
}
void UnlockAllHouse(const std::string&) {
    static Life run;
    run.Renew();
    // Asked once before the start, so that a hotel that is already complete gets a message of its
    // own instead of the one for a finished run.
    if (RoomsData::GetBuildingIdByRoom(Data<RoomsData>().GetAimBuildingObjectId(nullptr, true)) > Table<BuildingLoader>().MaxBuildingCount)
        return Log::Warning("MyConsole::UnlockAllHouseConsoleMsg, 房间达到上限 !!!");
    BuildOn(run);
}

// --- the collect game: all levels up to one, which is left to play ---

struct LevelRun : Life {
    CollectGameLevel end;
    int paid = 0;                                    // the page that has got its gold
};
void PassOn(LevelRun& run);
void PassChallenges(LevelRun& run, int page, int level) {
    auto& levels = Data<CollectGamePlayerData>();
    // Past the last challenge the run returns to the main levels. A page without challenges comes
    // straight back here at level 1.
    if (level > levels.GetLevelLength(CollectType::Challenge_Normal, page)) return PassOn(run);
    // The next level is requested only from this one's reply, so the server sees them strictly in
    // order.
    levels.ReqPassChallengeLv({CollectType::Challenge_Normal, page, level}, run, [&run, page, level](const Json&) {
        Log::Info("BaseConsoleMsg::UnlockAllMainCollectGameConsoleMsg,ReqPassChallengeLv Success" + std::to_string(level));
        PassChallenges(run, page, level + 1);
    });
}
void PassOn(LevelRun& run) {
    auto& levels = Data<CollectGamePlayerData>();
    // Picks the next main level and deals with what stands in its way: a locked page is bought, or
    // first paid for, and each reply leads back here. The position is read from the player data
    // every time, not counted along.
    auto next = levels.GetLatestUnlockLevel(CollectType::Main);
    if (next && levels.CheckPassLevel(*next)) next = Table<CollectGameLoader>().GetNextLevel(*next);  // in a page that isn't bought yet
    // The end itself is not passed: with "unlockam 3_5" the run stops when 3_5 is next, which
    // leaves it to play. It also stops when there is no further level.
    if (!next || !(*next < run.end)) return;
    const int page = next->collectPage;
    const auto again = [&run](const Json&) { PassOn(run); };
    if (!levels.CheckPageUnlock(CollectType::Main, page)) {
        if (levels.CheckCanUnlockPage(CollectType::Main, page)) return levels.ReqUnlockPage(page, run, again);
        // Gold is given once for a page. The first time round, exchange notes page 4, say, and
        // returns the earlier page; if page 4 still can't be unlocked after that, it returns 4 and
        // the run stops instead of adding gold forever.
        if (std::exchange(run.paid, page) == page) return Log::Warning("page " + std::to_string(page) + " stays locked");
        Data<CurrencyPlayerData>().AddCurrency(CurrencyKind::Gold, levels.GetPageUnlockMoney(CollectType::Main, page), run, again);
        return;
    }
    // The page's length is taken along in the callback. Its last level leads on to the page's
    // challenges, an earlier one to the next main level.
    levels.ReqPassMainLv(page, next->collectLevel, run, [&run, level = *next, last = levels.GetLevelLength(CollectType::Main, page)](const Json&) {
        Log::Info("BaseConsoleMsg::UnlockAllMainCollectGameConsoleMsg,ReqPassMainLv Success" + std::to_string(level.collectLevel));
        level.collectLevel == last ? PassChallenges(run, level.collectPage, 1) : PassOn(run);
    });
}
void UnlockAllMainCollectGame(const std::string& line) {
    // Static, since the replies come after this function has returned and hold references to it.
    static LevelRun run;
    const std::vector<int> end = MyStringUtil::SplitString2Int(Part(line, 1), '_');
    run.Renew();
    run.end = {CollectType::Main, end.at(0), end.at(1)};
    // Cleared because the static object remembers the page from the last run, and a new run would
    // then refuse to pay for that page.
    run.paid = 0;
    PassOn(run);
}

// --- what may be asked of the server, one of each ---

constexpr std::pair<int, const char*> samples[] = {
    {1, R"("currencyType":1,"number":-35)"}, {101, R"("number":10)"}, {102, R"("taskId":1,"number":2)"}, {103, ""}, {201, R"("tapValue":50,"hitRate":20)"},
    {301, R"("isFinish":0,"tutorialStep":"1_3")"}, {401, R"("id":10,"number":1)"}, {402, R"("id":10,"position":"1_1")"}, {403, R"("id":5,"number":50)"},
    {404, R"("id":5,"energy":100,"ATK":"10_200_30_400")"}, {405, R"("id":5,"isFavourite":1)"}, {406, R"("id":5,"position":"1_3")"}, {407, R"("id":5,"name":"lily")"},
    {408, R"("id":8,"piece":5)"}, {501, ""}, {504, ""}, {513, ""}, {502, R"("buildId":1)"}, {512, R"("buildId":1)"}, {503, R"("buildId":1,"roomId":1)"},
    {511, R"("roomId":"1_2","roomDeco":"0_6001#1_6002#2_6003")"}, {601, ""}, {602, R"("src":"测试增加道具","itemList":["67_100","18_100","24_100","41_100"])"},
    {603, R"("src":"测试减少道具","itemList":["18_100"])"}, {801, R"("recipeAndAmount":["1_2","2_3"])"}, {802, ""}, {803, R"("recipeIdList":[2])"},
    {804, R"("foodProductList":["1_20","2_20"],"src":"测试")"}, {805, R"("foodProductList":["2_2","3_3"],"src":"测试")"}, {901, R"("level":"1_1")"}, {902, R"("level":"1_1")"},
    {1001, R"("number":5)"}, {1002, R"("number":1)"}, {1003, ""}, {1101, ""}, {1301, ""}, {1302, ""}, {1402, ""}, {1501, ""}, {1201, R"("shopList":["64_20","67_10"])"},
    {1303, R"("taskId":"1_1")"}, {1305, R"("taskId":"1_1")"}, {1304, R"("taskId":"1_1","status":1)"}, {1601, R"("redeemCode":"0123456789abcdef")"},
    {1801, R"("messageJsonData":{"itemId":"1_1","price":10})"}, {1901, R"("lvPart":"1_1","memberList":"1#2#3")"}, {1902, R"("lvPart":"1_1")"}, {1903, R"("lvPart":"1_1")"},
    {1904, R"("lvPart":"1_1","receivedRwdData":["1_1","2_2","3_3"])"}};

void ReqCommonTest(const std::string& line) {
    // The key here is "req" without the space that the table has, since After skips one more
    // character itself: "req 401" gives 401.
    const int type = Number(After(line, "req"));
    const auto sample = std::ranges::find(samples, type, &std::pair<int, const char*>::first);
    if (sample == std::end(samples)) throw std::invalid_argument("there is no sample of " + std::to_string(type));
    // Samples hold only the inside of the object, without the type. The braces are added here, and
    // an empty sample becomes {}; the type is set just before sending.
    Json request = Json::parse(std::string("{") + sample->second + "}");
    Send(request.set("type", type));
}

// --- the cat's house on show: "cd#mood#-20" ---

void Cathouse(const std::string& line) {
    const Garden* garden = Garden::Instance();
    // The commands change the house that is on show, so the garden has to be open and in cat house
    // mode before its data is fetched.
    if (!garden || !garden->Object().ActiveInHierarchy() || !garden->IsCatHouseMode()) return PopUp<UINewsBox>().DoShowNews("先进入猫宿舍再使用指令");
    const std::vector<std::string> parts = MyStringUtil::Split(line, '#');
    // atoi reads a missing sign or digits as 0 without throwing, so the actions that need no
    // number can share this line. "cd#mood#-20" gives -20.
    const int number = parts.size() > 2 ? std::atoi(parts[2].c_str()) : 0;
    auto& houses = Data<CatHousePlayerData>();
    CatHouseData& house = *houses.NowCatHouseData();
    // Built on each call, with references to the locals above; that is fine only because the
    // chosen action runs before the function returns.
    const std::pair<const char*, std::function<void()>> actions[] = {
        {"eat", [&] { house.AddValue(CHactionType::饭碗, number); }},
        {"eatTimes", [&] { house.eatAmount += number; }},
        {"drink", [&] { house.AddValue(CHactionType::水碗, number); }},
        {"drinkTimes", [&] { house.drinkAmount += number; }},
        {"shit", [&] { house.AddValue(CHactionType::猫砂, number); }},
        {"hp", [&] { house.health += number; }},
        {"shitTimes", [&] { house.shitAmount += number; }},
        {"sleep", [] {}},
        {"tripTimes", [&] { house.tripUpdateAmount += number * 60; }},
        {"diary", [&] { houses.AddRandomDiary(); }},
        {"play", [&] { house.playAmount += number; }},
        {"brush", [&] { house.brushAmount += number; }},
        {"mood", [&] { house.SetMood(house.mood + number); }},
        {"allSecret", [&] { houses.AddAllSecretDiary(); }},
        {"event", [&] {
             if (const auto* story = Table<CatHouseLoader>().GetStory(number)) garden->Menu().Get<GardenStoryPanel>().Tell(*story);
         }}};
    const auto action = std::ranges::find_if(actions, [&](const auto& known) { return parts.at(1) == known.first; });
    if (action == std::end(actions)) return PopUp<UINewsBox>().DoShowNews("未知的指令~");
    action->second();
    // The action has changed the local data first, and one update then reports it. This happens
    // after each known action, even "sleep", which changes nothing itself; an unknown one has
    // already returned.
    houses.Req_UpdateCatHouseInfo();
}

// The first that fits is meant.
struct BaseConsoleMsg {
    const char* key;
    bool isPrefix;                                   // more follows; else the key is the whole line
    void (*Execute)(const std::string& line);
    bool isForAll = false;                           // also before the login
    // With a prefix, "ai" takes any line that begins with those letters; without it, "allc" fits
    // only the line "allc" itself.
    bool IsMatch(const std::string& line) const { return isPrefix ? line.starts_with(key) : line == key; }
};
// Order matters: a new key that begins with an existing prefix must stand before it, or the
// shorter one takes its lines. The space in "req " belongs to the key and keeps it from taking
// words that merely begin with req.
constexpr BaseConsoleMsg allBaseConsoleMsgList[] = {
    {"sendreq", true, SendReq}, {"onevent", true, OnEvent}, {"yu1", false, Money}, {"yu2", false, Crystal}, {"snk", false, Snack}, {"alli", false, AllItem},
    {"delete", false, Delete, true}, {"unlockh", false, UnlockAllHouse}, {"allc", false, AllCat}, {"unlockam", true, UnlockAllMainCollectGame},
    {"unlockbd", false, Nothing}, {"getEgg", true, GetEgg}, {"gcat", true, Cat}, {"catexp", true, CatExp}, {"gitem", true, GiveItem}, {"gfp", true, GiveFood},
    {"grcp", true, Grecipe}, {"unlockr", true, AllGrecipe}, {"ccs", true, Nothing}, {"gt", true, Ticket}, {"ai", true, Ai}, {"tt", true, Tutorial},
    {"fame", true, Fame}, {"req ", true, ReqCommonTest}, {"cd#", true, Cathouse}};
}  // namespace

// Returns an empty string for success and the error's text otherwise, which is how CommandManager
// tells the two apart. It covers only what is thrown during the call; errors in later replies
// don't pass through here.
std::string ConsoleMsgs::Try(const std::function<void()>& command) {
    try {
        command();
        return "";
    } catch (const std::exception& error) {
        Log::Warning(std::string("MyConsole: ") + error.what());
        return error.what();
    }
}
void ConsoleMsgs::NeedPlayer() {
    const auto* player = FindData<GamePlayerData>();
    // Fails both before the player data exists and while it has no id yet.
    if (!player || player->GetPlayerID().empty()) throw std::runtime_error("nobody is logged in");
}
void ConsoleMsgs::Req(const Json& request, const Owner& owner, ReplyCall success) {
    NeedPlayer();
    // The converted message isn't used. The conversion runs for the sake of what it may throw,
    // which stops a request before it is sent.
    MyProtoBufDataUtils::JsonToIMessageWithName(request, ProtoBufDataManager::Instance().GetProtoBufClassName(request["type"].i32() * 10));
    GameKbeManager::GetInstance().ReqCommonMsgWithKey(request, owner, std::move(success));
}

bool ConsoleMsgs::Execute(const std::string& line) {
    static constexpr BaseConsoleMsg cheat{"", false, OpenCheat, true};
    const auto found = std::ranges::find_if(allBaseConsoleMsgList, [&](const BaseConsoleMsg& known) { return known.IsMatch(line); });
    // The cheat code is looked at before the table and isn't part of it, so its empty key is never
    // matched. An empty line is not compared with the code at all.
    const BaseConsoleMsg* command = !line.empty() && line == MyConsole::CheatCode() ? &cheat : found == std::end(allBaseConsoleMsgList) ? nullptr : found;
    if (!command) return false;
    Try([&] {
        // The cheat code and "delete" are marked isForAll and also work without a login; the
        // others throw here, inside Try, and are logged.
        if (!command->isForAll) NeedPlayer();
        command->Execute(line);
    });
    // True means that the line was a command, not that it succeeded; false is left for lines that
    // nothing recognises.
    return true;
}
