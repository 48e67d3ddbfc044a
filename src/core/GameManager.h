// The application object: owns the registry of managers, runs their life, and leads back to the start screen.
//
// The order of the registry, of the first initialisation and of the one after a login stands once, in GameManager.cpp. A feature
// installs its managers; kinds that none has installed yet are skipped.
#pragma once
#include <functional>
#include <map>
#include <memory>
#include <type_traits>

#include "core/BaseManager.h"
#include "data/GameDataManager.h"
#include "lib/OrderedMap.h"
#include "net/PlayerDataManager.h"

enum class Scene { Init = 0, Indoor = 1, Collect = 2, Advanture = 3 };

class GameManager : public Component {
public:
    static GameManager& GetInstance();
    static inline Scene CurrentScene = Scene::Init;  // loaded now, or by the loading screen next

    template <class T>
    static void Install(BaseManagerKind kind) {
        Install(kind, [](GameObject& holder) -> Made {
            if constexpr (std::is_base_of_v<Component, T>) {
                return {&holder.Add<T>(), nullptr};
            } else {
                auto manager = std::make_unique<T>();
                T* made = manager.get();
                return {made, std::move(manager)};
            }
        });
    }

    static void Uninstall(BaseManagerKind kind) { Factories().erase(kind); }

    void OnCreate() override;
    void OnFrame() override;                  // the tick: every manager in the order of the registry

    template <class T>
    T* GetBaseManager(BaseManagerKind kind) const {  // null when there is none, or it is another class
        const Entry* entry = allManagerDict.Find(kind);
        return entry ? dynamic_cast<T*>(entry->manager) : nullptr;
    }
    // The same for the player's data and for the tables.
    template <class T>
    static T* GetPlayerData(PlayerDataKind kind) {
        const auto* modules = GetInstance().GetBaseManager<PlayerDataManager>(BaseManagerKind::PlayerData);
        return modules ? modules->GetPlayerData<T>(kind) : nullptr;
    }
    template <class T>
    static T* GetLoader(LoaderType type) {
        const auto* tables = GetInstance().GetBaseManager<GameDataManager>(BaseManagerKind::GameData);
        return tables ? tables->GetLoader<T>(type) : nullptr;
    }
    int GetAllManagerCount() const { return static_cast<int>(allManagerDict.Size()); }

    void DoAwake();                           // each time the start screen is reached
    void InitLogicData();                     // after the login, once for each
    void Relogin();                           // back to the start screen, as after a start

private:
    struct Made {
        IBaseManager* manager;
        std::unique_ptr<IBaseManager> owned;  // empty for a component
    };
    struct Entry : Made {
        Ref<GameObject> holder;
    };
    using Factory = std::function<Made(GameObject& holder)>;
    static void Install(BaseManagerKind kind, Factory factory);
    static std::map<BaseManagerKind, Factory>& Factories();
    void RegisterDataManager();
    void InitManagerData();
    void Call(BaseManagerKind kind, const char* what, void (IBaseManager::*step)());
    void CallAll(const char* what, void (IBaseManager::*step)());

    OrderedMap<BaseManagerKind, Entry> allManagerDict;
    bool firstInitManager = true;
    bool firstInit = false;                   // InitLogicData has run since the start screen
};
