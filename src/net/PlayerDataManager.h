// The modules that keep the player's state, and the manager that leads them through their phases.
#pragma once
#include <functional>
#include <map>
#include <memory>
#include <string>

#include "core/BaseManager.h"
#include "lib/ClassName.h"
#include "lib/Json.h"
#include "lib/OrderedMap.h"

// A new module brings a number of its own, `static constexpr PlayerDataKind kind{58};`, and has its place in the .cpp's order: this list
// does not grow, since nearly everything includes it.
enum class PlayerDataKind {
    Game = 1, Login = 2, Flag = 3, Cats = 4, Temp = 5, Currency = 6, Interaction = 7, Mail = 8, CatStory = 9, Activity = 10,
    ActivityExtend = 11, Room = 12, Items = 13, Kitchen = 14, Task = 15, Fame = 16, AutoAdv = 17, Time = 18, TimeScale = 19,
    DailyRwd = 20, DailyEvent = 21, NewStory = 22, Branch = 23, CollectGame = 24, FurnLottery = 25, MiniGame = 26,
    CatsLottery = 27, Store = 28, Message = 29, Others = 30, Achievement = 31, Egg = 32, Rank = 33, Diary = 34,
    ChestEvent = 35, Farm = 36, Custom = 37, Collection = 38, NewPlayerTask = 39, HotelLevel = 40, PromotionActivity = 41,
    Shopping = 42, Social = 43, Guest = 44, BattlePass = 45, PreDeco = 46, NewMiniGame = 47, NewGuide = 48, HotelEvent = 49,
    Garden = 50, CatHouse = 51, MopUp = 52, Guild = 53, KeyValue = 54, Barter = 55, MainTask = 56, CommonRewardPool = 57,
    Server = 8000,
};

// One part of the player's state. It listens for its replies (event type + 2000) in InitData, as their owner.
class PlayerData : public Living {
public:
    virtual std::string GetPlayerDataKey() const { return ""; }  // of its cache
    virtual void InitData() = 0;                                 // after the login, before the snapshot
    virtual void ToWrite() {}                                    // its cache
    virtual void ToRead(const Json&) {}                          // its part of the whole snapshot
    virtual void ReconnectionRead(const Json& snapshot) { ToRead(snapshot); }  // after a reconnect; who shows it raises its change event
    virtual void InitOver() {}                                   // every module has read its part
    virtual void ResetDayilyData() {}                            // midnight: what counts for a day begins anew
    virtual void _UpdateData() {}
    virtual void OnClear() {}
};

class PlayerDataManager : public BaseManager {
public:
    static constexpr BaseManagerKind kind = BaseManagerKind::PlayerData;
    template <class T>
    static void Install() {
        Claim(T::kind, ClassName(typeid(T)));
        Install<T>(T::kind);
    }
    template <class T>  // in place of the one that is there
    static void Install(PlayerDataKind kind) {
        Put(kind, []() -> std::unique_ptr<PlayerData> { return std::make_unique<T>(); });
    }
    static void Uninstall(PlayerDataKind kind);

    PlayerDataManager();                                         // all installed modules, in the fixed order
    void InitData() override;
    void _UpdateData() override;
    void OnClear() override;
    void InitServerPlayerData(const Json& snapshot);
    void RefreshServerPlayerData(const Json& snapshot);
    void ResetDayilyData();
    template <class T>
    T* GetPlayerData(PlayerDataKind kind = T::kind) const {                // null when there is none, or it is another class
        const auto* module = allPlayerDataDict.Find(kind);
        return module ? dynamic_cast<T*>(module->get()) : nullptr;
    }

private:
    using Factory = std::function<std::unique_ptr<PlayerData>()>;
    static std::map<PlayerDataKind, Factory>& Factories();
    static void Put(PlayerDataKind kind, Factory factory);
    static void Claim(PlayerDataKind kind, const std::string& name);  // two classes with one number are an error
    void Each(const char* what, const std::function<void(PlayerData&)>& call);
    OrderedMap<PlayerDataKind, std::unique_ptr<PlayerData>> allPlayerDataDict;
};
