#include "core/GameManager.h"

#include <algorithm>
#include <map>

#include "core/BuglyManager.h"
#include "core/SceneManager.h"
#include "engine/Pointer.h"
#include "engine/Scenes.h"
#include "lib/Log.h"
#include "sdk/SDKManager.h"
#include "ui/fitting/ScreenFit.h"

namespace {
using Kind = BaseManagerKind;

constexpr Kind registryOrder[] = {
    Kind::Version,       Kind::Resources,  Kind::Time,          Kind::GameData,        Kind::GameKbe,     Kind::GameSDK,      Kind::Sound,
    Kind::FMOD_Sound,    Kind::Screen,     Kind::PlayerData,    Kind::Task,            Kind::NewStory,    Kind::Message,      Kind::Tutorial,
    Kind::Social,        Kind::CatRelationship, Kind::Kitchen,  Kind::Custom,          Kind::Shopping,    Kind::Crystal2Snapper, Kind::Collection,
    Kind::AutoRestore,   Kind::HotelLevel, Kind::DayNight,      Kind::NewPlayerTask,   Kind::Guest,       Kind::GuestPatrolDots, Kind::TimeGift,
    Kind::CatStory,      Kind::NewMiniGame, Kind::HotelEvent,   Kind::RoomPart,        Kind::Announcement, Kind::Advertisement};
// These live for the whole run; the others are made anew at every start screen.
constexpr Kind kept[] = {Kind::GameSDK, Kind::GameKbe, Kind::Resources, Kind::GameData, Kind::Sound, Kind::FMOD_Sound};
constexpr Kind firstStart[] = {Kind::Sound, Kind::FMOD_Sound, Kind::Version, Kind::Resources, Kind::GameKbe, Kind::GameSDK, Kind::Announcement};
constexpr Kind laterStart[] = {Kind::Version, Kind::Announcement};
constexpr Kind afterLogin[] = {Kind::PlayerData,    Kind::Time,       Kind::Screen,   Kind::Task,           Kind::NewStory,  Kind::Message,
                               Kind::Tutorial,      Kind::CatRelationship, Kind::Collection, Kind::DayNight, Kind::HotelLevel, Kind::NewPlayerTask,
                               Kind::Guest,         Kind::GuestPatrolDots, Kind::Social, Kind::CatStory,    Kind::NewMiniGame, Kind::HotelEvent,
                               Kind::RoomPart,      Kind::Advertisement};
constexpr int loadingScene = 4;

Ref<GameManager> instance;

template <class Range>
bool Holds(const Range& range, Kind kind) {
    return std::find(std::begin(range), std::end(range), kind) != std::end(range);
}
}  // namespace

GameManager& GameManager::GetInstance() { return *instance; }
GameManager* GameManager::Current() { return instance.Get(); }
void GameManager::OnCreate() { instance = this; }

std::map<BaseManagerKind, GameManager::Factory>& GameManager::Factories() {
    static std::map<BaseManagerKind, Factory> factories;
    return factories;
}

void GameManager::DoAwake() {
    CurrentScene = Scene::Init;
    isRelease = true;
    flag_OppenAllStory = flag_OppenAllCollectGame = flag_CheckRecodingFile = flag_ForceLocalTime = flag_ForceOpenStatistic = false;
    firstInit = false;
    Pointer::SetMultiTouch(false);
    BuglyManager::CheckCrashFile(this);
    BuglyManager::InitData();
    RegisterDataManager();
    InitManagerData();
}

void GameManager::RegisterDataManager() {
    OrderedMap<BaseManagerKind, Entry> former = std::move(allManagerDict);
    allManagerDict = {};
    for (const Kind kind : registryOrder) {
        const auto factory = Factories().find(kind);
        if (factory == Factories().end()) continue;
        Entry* known = Holds(kept, kind) ? former.Find(kind) : nullptr;
        if (known) {
            allManagerDict[kind] = std::move(*known);
            former.Erase(kind);
            continue;
        }
        GameObject& holder = GameObject::Create("Manager_" + std::to_string(static_cast<int>(kind)), &Object());
        allManagerDict[kind] = Entry{factory->second(holder), &holder};
    }
    for (auto& [kind, entry] : former) entry.holder->Destroy();
    for (const auto& entry : Factories())
        if (!Holds(registryOrder, entry.first)) Log::Error("manager " + std::to_string(static_cast<int>(entry.first)) + " is installed, but has no place in the registry's order");
    Log::Info("GameManager::RegisterDataManager,初始化 all mamager , End !!!  count = " + std::to_string(GetAllManagerCount()));
}

void GameManager::InitManagerData() {
    if (std::exchange(firstInitManager, false))
        for (const Kind kind : firstStart) Call(kind, "InitData", &IBaseManager::InitData);
    else
        for (const Kind kind : laterStart) Call(kind, "InitData", &IBaseManager::InitData);
}

void GameManager::InitLogicData() {
    Log::Info(std::string("GameManger::InitLogicData firstInit:") + (firstInit ? "True" : "False"));
    if (std::exchange(firstInit, true)) return;
    for (const Kind kind : afterLogin) Call(kind, "InitData", &IBaseManager::InitData);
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
    Guard([&] { return "GameManager " + std::string(what) + " of manager " + std::to_string(static_cast<int>(kind)); }, [&] { (entry->manager->*step)(); });
}
void GameManager::CallAll(const char* what, void (IBaseManager::*step)()) {
    for (const Kind kind : registryOrder) Call(kind, what, step);
}
