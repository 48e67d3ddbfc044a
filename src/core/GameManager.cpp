/*
 * Owns the managers and leads them through start, login, frames and a new login. DoAwake runs
 * whenever the start scene is built: it rebuilds the registry from the installed factories and
 * initialises the managers needed before login. InitLogicData does the rest once after a login,
 * OnFrame updates them all, and Relogin clears them and goes back towards the start. One table
 * decides which managers are kept and in which order each step reaches them, and each step goes
 * through Call, which passes over kinds that are not registered.
 */
#include "core/GameManager.h"

#include <algorithm>
#include <map>
#include <vector>

#include "core/BuglyManager.h"
#include "core/SceneManager.h"
#include "engine/Pointer.h"
#include "engine/Scenes.h"
#include "lib/Log.h"
#include "sdk/SDKManager.h"
#include "ui/fitting/ScreenFit.h"

namespace {
using Kind = BaseManagerKind;

// One row a kind, in the order of the registry, in which they are made and updated. A number is the kind's place when InitData is called; 0: not then.
struct Place {
    Kind kind;
    bool isKept;                 // for the whole run; the others are made anew at every start screen
    // Numbers only rank within their own column: Version with 3, 1, 0 is third at the first start,
    // first at later ones and not called after login. A row of zeros, like GameData's, gets no
    // InitData from here but still takes part in updates and the other steps.
    int firstStart, laterStart, afterLogin;
};
constexpr Place places[] = {
    {Kind::Version,         false, 3, 1, 0},
    {Kind::Resources,       true,  4, 0, 0},
    {Kind::Time,            false, 0, 0, 2},
    {Kind::GameData,        true,  0, 0, 0},
    {Kind::GameKbe,         true,  5, 0, 0},
    {Kind::GameSDK,         true,  6, 0, 0},
    {Kind::Sound,           true,  1, 0, 0},
    {Kind::FMOD_Sound,      true,  2, 0, 0},
    {Kind::Screen,          false, 0, 0, 3},
    {Kind::PlayerData,      false, 0, 0, 1},
    {Kind::Task,            false, 0, 0, 4},
    {Kind::NewStory,        false, 0, 0, 5},
    {Kind::Message,         false, 0, 0, 6},
    {Kind::Tutorial,        false, 0, 0, 7},
    {Kind::Social,          false, 0, 0, 15},
    {Kind::CatRelationship, false, 0, 0, 8},
    {Kind::Kitchen,         false, 0, 0, 0},
    {Kind::Custom,          false, 0, 0, 0},
    {Kind::Shopping,        false, 0, 0, 0},
    {Kind::Crystal2Snapper, false, 0, 0, 0},
    {Kind::Collection,      false, 0, 0, 9},
    {Kind::AutoRestore,     false, 0, 0, 0},
    {Kind::HotelLevel,      false, 0, 0, 11},
    {Kind::DayNight,        false, 0, 0, 10},
    {Kind::NewPlayerTask,   false, 0, 0, 12},
    {Kind::Guest,           false, 0, 0, 13},
    {Kind::GuestPatrolDots, false, 0, 0, 14},
    {Kind::TimeGift,        false, 0, 0, 0},
    {Kind::CatStory,        false, 0, 0, 16},
    {Kind::NewMiniGame,     false, 0, 0, 17},
    {Kind::HotelEvent,      false, 0, 0, 18},
    {Kind::RoomPart,        false, 0, 0, 19},
    {Kind::Announcement,    false, 7, 2, 0},
    {Kind::Advertisement,   false, 0, 0, 20},
};
// Must match the number under which Game::Start adds the loading scene.
constexpr int loadingScene = 4;

Ref<GameManager> instance;

// The kinds that take part there, in their order.
std::vector<Kind> InOrder(int Place::*place) {
    // The map sorts by number, and kinds with equal numbers stay in the table's order.
    std::multimap<int, Kind> kinds;                // of two with one number none is forgotten
    for (const Place& row : places)
        if (row.*place) kinds.emplace(row.*place, row.kind);
    std::vector<Kind> order;
    for (const auto& entry : kinds) order.push_back(entry.second);
    return order;
}
}  // namespace

// Dereferences what OnCreate sets, so it must not be called before the component exists.
GameManager& GameManager::GetInstance() { return *instance; }
GameManager* GameManager::Current() { return instance.Get(); }
void GameManager::OnCreate() { instance = this; }

// emplace keeps an existing entry: installing a kind twice leaves the first factory in place.
void GameManager::Put(BaseManagerKind kind, Factory factory) { Factories().emplace(kind, std::move(factory)); }
// A manager already made stays until the next RegisterDataManager, which then destroys it, even a
// kept one.
void GameManager::Uninstall(BaseManagerKind kind) { Factories().erase(kind); }
std::map<BaseManagerKind, GameManager::Factory>& GameManager::Factories() {
    // Made at the first call, so factories can be installed before any GameManager exists.
    static std::map<BaseManagerKind, Factory> factories;
    return factories;
}

void GameManager::DoAwake() {
    CurrentScene = Scene::Init;
    isRelease = true;
    flag_OppenAllStory = flag_OppenAllCollectGame = flag_CheckRecodingFile = flag_ForceLocalTime = flag_ForceOpenStatistic = false;
    // Lets InitLogicData run again after the next login.
    firstInit = false;
    Pointer::SetMultiTouch(false);
    BuglyManager::CheckCrashFile(this);
    BuglyManager::InitData();
    // Has to come before InitManagerData, which can only call managers that are registered.
    RegisterDataManager();
    InitManagerData();
}

void GameManager::RegisterDataManager() {
    OrderedMap<BaseManagerKind, Entry> former = std::move(allManagerDict);
    allManagerDict = {};
    for (const auto& [kind, isKept, first, later, login] : places) {
        const auto factory = Factories().find(kind);
        if (factory == Factories().end()) continue;
        Entry* known = isKept ? former.Find(kind) : nullptr;
        if (known) {
            allManagerDict[kind] = std::move(*known);
            // Taken out of the former ones, or the loop below would destroy the holder of a
            // manager still in use.
            former.Erase(kind);
            continue;
        }
        GameObject& holder = GameObject::Create("Manager_" + std::to_string(static_cast<int>(kind)), &Object());
        allManagerDict[kind] = Entry{factory->second(holder), &holder};
    }
    // What is left are managers that were made anew above or have lost their factory. The new ones
    // already exist while the old are destroyed.
    for (auto& [kind, entry] : former) entry.holder->Destroy();
    for (const auto& entry : Factories())
        if (std::ranges::find(places, entry.first, &Place::kind) == std::end(places)) Log::Error("manager " + std::to_string(static_cast<int>(entry.first)) + " is installed, but has no row in the registry's table");
    Log::Info("GameManager::RegisterDataManager,初始化 all mamager , End !!!  count = " + std::to_string(GetAllManagerCount()));
}

void GameManager::InitManagerData() {
    // exchange lowers the flag as it reads it, so the later column serves from the next start on.
    // That column names only Version and Announcement, as kept managers need no second InitData.
    for (const Kind kind : InOrder(std::exchange(firstInitManager, false) ? &Place::firstStart : &Place::laterStart)) Call(kind, "InitData", &IBaseManager::InitData);
}

void GameManager::InitLogicData() {
    Log::Info(std::string("GameManger::InitLogicData firstInit:") + (firstInit ? "True" : "False"));
    // Raised before the work begins, so a repeated call, even one from a manager's own InitData,
    // returns here.
    if (std::exchange(firstInit, true)) return;
    for (const Kind kind : InOrder(&Place::afterLogin)) Call(kind, "InitData", &IBaseManager::InitData);
    // Reaches every registered manager, not just those with a number, and only after the last
    // InitData.
    CallAll("EndLogin", &IBaseManager::EndLogin);
    Log::Info("GameManger::InitLogicData Finished:");
}

void GameManager::OnFrame() { CallAll("UpdateData", &IBaseManager::UpdateData); }

void GameManager::Relogin() {
    Log::Info("GameManager::Relogin");
    SDKManager::GetInstance().Logout();
    CallAll("OnClear", &IBaseManager::OnClear);  // all of them, before any enters the login
    CallAll("EnterLogin", &IBaseManager::EnterLogin);
    SceneManager::GoScene(Scene::Init);
    // The old managers are still registered at this point; DoAwake replaces them when the start
    // scene is built.
    Scenes::Load(loadingScene);
}

void GameManager::FitCanvasImg(Image* img) {
    if (FitCanvas* border = FitCanvas::Instance()) border->FitCanvasImg(img);
}
void GameManager::FitCanvasWithBar() {
    if (FitCanvas* border = FitCanvas::Instance()) border->FitCanvasWithBar();
}

// One that fails must not stop the others.
void GameManager::Call(BaseManagerKind kind, const char* what, void (IBaseManager::*step)()) {
    const Entry* entry = allManagerDict.Find(kind);
    if (!entry) return;
    // The label is passed as a function, so this line builds no text itself, though updates come
    // through here in each frame.
    Guard([&] { return "GameManager " + std::string(what) + " of manager " + std::to_string(static_cast<int>(kind)); }, [&] { (entry->manager->*step)(); });
}
void GameManager::CallAll(const char* what, void (IBaseManager::*step)()) {
    // Walks the table, not the registry, so the order stays the same whatever was installed.
    for (const Place& row : places) Call(row.kind, what, step);
}
