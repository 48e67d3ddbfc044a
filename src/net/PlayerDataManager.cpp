/*
 * Builds the player-data modules from registered factories and leads them together through start,
 * server data, refresh, daily reset and clearing. Factories have to be registered before the
 * manager is constructed, since only the constructor reads them. After that each stage is a pass
 * over the modules through Each, so a failure in one does not keep the rest from their turn.
 */
#include "net/PlayerDataManager.h"

#include "core/Const.h"
#include "core/GameManager.h"
#include "core/VersionManager.h"
#include "lib/Log.h"
#include "net/PlayerPrefabsUtil.h"

namespace {
using Kind = PlayerDataKind;
// Every pass over the modules goes in this order: the key-value records first, since others read them. A module whose number stands in its
// own class comes in as `Kind{58},  // its name`.
constexpr Kind order[] = {
    Kind::KeyValue, Kind::Game, Kind::Message, Kind::Cats, Kind::Temp, Kind::Currency, Kind::Items, Kind::Room, Kind::Task,
    Kind::Kitchen, Kind::Fame, Kind::AutoAdv, Kind::Time, Kind::DailyRwd, Kind::DailyEvent, Kind::Interaction,
    Kind::NewStory, Kind::Branch, Kind::CollectGame, Kind::FurnLottery, Kind::MiniGame, Kind::CatsLottery, Kind::Store,
    Kind::Others, Kind::Achievement, Kind::Egg, Kind::Rank, Kind::Diary, Kind::ChestEvent, Kind::Farm, Kind::Social,
    Kind::Shopping, Kind::Custom, Kind::Collection, Kind::HotelLevel, Kind::NewPlayerTask, Kind::PromotionActivity,
    Kind::Guest, Kind::Mail, Kind::CatStory, Kind::Activity, Kind::BattlePass, Kind::PreDeco, Kind::NewMiniGame,
    Kind::Server, Kind::NewGuide, Kind::HotelEvent, Kind::Garden, Kind::CatHouse, Kind::MopUp, Kind::Guild, Kind::Barter,
    Kind::MainTask, Kind::ActivityExtend, Kind::CommonRewardPool,
};
}  // namespace

void PlayerDataManager::Put(PlayerDataKind kind, Factory factory) { Factories()[kind] = std::move(factory); }
void PlayerDataManager::Uninstall(PlayerDataKind kind) { Factories().erase(kind); }
// The map is made on first use, so Put works even when called during the static initialisation of
// another source file.
std::map<PlayerDataKind, PlayerDataManager::Factory>& PlayerDataManager::Factories() {
    static std::map<PlayerDataKind, Factory> factories;
    return factories;
}

void PlayerDataManager::Claim(PlayerDataKind kind, const std::string& name) {
    static std::map<PlayerDataKind, std::string> owners;
    // emplace leaves an existing entry alone, so the first name to claim a number keeps it. The
    // same name may claim again silently; a different one is logged. Uninstall does not release a
    // claim.
    const std::string& owner = owners.emplace(kind, name).first->second;
    if (owner != name) Log::Error("player data " + std::to_string(static_cast<int>(kind)) + " is both " + owner + " and " + name);
}

PlayerDataManager::PlayerDataManager() {
    // Walks the fixed order and not the map of factories, which is sorted by number. A kind
    // without a factory is passed over.
    for (const Kind kind : order) {
        const auto factory = Factories().find(kind);
        if (factory != Factories().end()) allPlayerDataDict.Set(kind, factory->second());
    }
    // Catches a factory whose kind is missing from the order: its module was not built and would
    // otherwise be absent without a sign.
    for (const auto& entry : Factories())
        if (!allPlayerDataDict.Find(entry.first)) Log::Error("player data " + std::to_string(static_cast<int>(entry.first)) + " is installed, but has no place in the order of the modules");
}

// One that fails is named, and the others go on.
void PlayerDataManager::Each(const char* what, const std::function<void(PlayerData&)>& call) {
    for (const auto& entry : allPlayerDataDict) {
        PlayerData& module = *entry.second;
        Guard([&] { return ClassName(typeid(module)) + ", " + what + " of module " + std::to_string(static_cast<int>(entry.first)); }, [&] { call(module); });
    }
}

void PlayerDataManager::InitData() {
    // Read once, before anything is written, because both the upgrade above the InitData pass and
    // the first writing below it depend on the answer.
    const bool first = !PlayerPrefabsUtil::HasPlayerDataKey(Const::Player_Prefs_Key_Version);
    if (!first) {
        GameManager::isFirstEnterGame = false;
        VersionManager::CheckAndUpgrade();  // before the modules read their caches
    }
    Each("InitData", [](PlayerData& module) { module.InitData(); });
    if (!first) return;
    Each("ToWrite", [](PlayerData& module) { module.ToWrite(); });
    // Comes last, after every module has had its turn to write its first data.
    VersionManager::SaveNewestVersion();
}
void PlayerDataManager::_UpdateData() {
    Each("_UpdateData", [](PlayerData& module) { module._UpdateData(); });
}
void PlayerDataManager::OnClear() {
    Each("OnClear", [](PlayerData& module) { module.OnClear(); });
}
void PlayerDataManager::InitServerPlayerData(const Json& snapshot) {
    // Two full passes, not one: when the first InitOver runs, every module has already been given
    // the snapshot, so it can use the data of modules later in the order. A module whose ToRead
    // failed still gets its InitOver.
    Each("ToRead", [&](PlayerData& module) { module.ToRead(snapshot); });
    Each("InitOver", [](PlayerData& module) { module.InitOver(); });
    Log::Info("登录结束!!");
}
void PlayerDataManager::RefreshServerPlayerData(const Json& snapshot) {
    // A single pass: InitOver is not run again for a refresh, so whatever has to follow new data
    // must be done within ReconnectionRead.
    Each("ReconnectionRead", [&](PlayerData& module) { module.ReconnectionRead(snapshot); });
}
void PlayerDataManager::ResetDayilyData() {
    Each("ResetDayilyData", [](PlayerData& module) { module.ResetDayilyData(); });
}
