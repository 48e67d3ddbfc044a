// The application object: owns the registry of managers, runs their life, and leads back to the start screen.
//
// The order of the registry, of the first initialisation and of the one after a login stands once, in GameManager.cpp. A feature
// installs its managers; kinds that none has installed yet are skipped.
#pragma once
#include <functional>
#include <map>
#include <stdexcept>

#include "core/BaseManager.h"
#include "data/GameDataManager.h"
#include "lib/ClassName.h"
#include "lib/OrderedMap.h"
#include "net/PlayerDataManager.h"

class Image;
enum class KbeServerType;
enum class Scene { Init = 0, Indoor = 1, Collect = 2, Advanture = 3 };

class GameManager : public Component {
public:
    static GameManager& GetInstance();
    static GameManager* Current();            // null while the program ends
    static inline Scene CurrentScene = Scene::Init;  // loaded now, or by the loading screen next
    static inline bool isRelease = true;      // again at each start screen; testers switch it off
#ifdef NDEBUG
    static inline bool IsBuildRelease = true;
#else
    static inline bool IsBuildRelease = false;
#endif
    static inline bool isFirstEnterGame = false;     // the player is at the very first act of the tutorial

    // Switches for trying things out. All but the forced server go off at each start screen.
    static inline bool flag_OppenAllStory = false, flag_OppenAllCollectGame = false, flag_CheckRecodingFile = false, flag_ForceLocalTime = false,
                       flag_ForceOpenStatistic = false, flag_ForceServerConection = false;
    static inline KbeServerType ForceServerConfigType{};  // the one that is forced

    // The first one installed stays: a test puts its own in place before the game starts.
    template <class T>
    static void Install(BaseManagerKind kind = T::kind) { Put(kind, ManagerEntry::Make<T>); }
    static void Uninstall(BaseManagerKind kind);

    void OnCreate() override;
    void OnFrame() override;                  // the tick: every manager in the order of the registry

    template <class T>
    T* GetBaseManager(BaseManagerKind kind) const {  // null when there is none, or it is another class
        const Entry* entry = allManagerDict.Find(kind);
        return entry ? dynamic_cast<T*>(entry->manager) : nullptr;
    }
    int GetAllManagerCount() const { return static_cast<int>(allManagerDict.Size()); }

    void DoAwake();                           // each time the start screen is reached
    void InitLogicData();                     // after the login, once for each
    void Relogin();                           // back to the start screen, as after a start

    // A page's background fills the screen behind the design's edges while the page is open. Nothing happens in a scene without a border.
    static void FitCanvasImg(Image* img);
    static void FitCanvasWithBar();           // the page ends

private:
    struct Entry : ManagerEntry {
        Ref<GameObject> holder;
    };
    using Factory = std::function<ManagerEntry(GameObject& holder)>;
    static std::map<BaseManagerKind, Factory>& Factories();
    static void Put(BaseManagerKind kind, Factory factory);
    void RegisterDataManager();
    void InitManagerData();
    void Call(BaseManagerKind kind, const char* what, void (IBaseManager::*step)());
    void CallAll(const char* what, void (IBaseManager::*step)());

    OrderedMap<BaseManagerKind, Entry> allManagerDict;
    bool firstInitManager = true;
    bool firstInit = false;                   // InitLogicData has run since the start screen
};

// The manager, the module of the player's data and the table of this class: Manager<ShoppingManager>(), Data<PlayerCatsData>(),
// Table<FarmLoader>(). Each class says in its `kind` which one it is. One that may be missing, as before the login, is asked for with
// FindManager, FindData and FindTable.
template <class T>
T* FindManager() {
    return GameManager::GetInstance().GetBaseManager<T>(T::kind);
}
template <class T>
T* FindData() {
    const auto* modules = FindManager<PlayerDataManager>();
    return modules ? modules->GetPlayerData<T>() : nullptr;
}
template <class T>
T* FindTable() {
    const auto* tables = FindManager<GameDataManager>();
    return tables ? tables->GetLoader<T>() : nullptr;
}
template <class T>
T& Manager() {
    if (T* manager = FindManager<T>()) return *manager;
    throw std::logic_error("no manager of the class " + ClassName(typeid(T)));
}
template <class T>
T& Data() {
    if (T* module = FindData<T>()) return *module;
    throw std::logic_error("no player data of the class " + ClassName(typeid(T)));
}
template <class T>
T& Table() {
    if (T* table = FindTable<T>()) return *table;
    throw std::logic_error("no table of the class " + ClassName(typeid(T)));
}
