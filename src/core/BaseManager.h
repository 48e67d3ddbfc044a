// The contract of the managers in the application's registry.
#pragma once
#include <memory>
#include <type_traits>

#include "engine/GameObject.h"
#include "lib/Life.h"

enum class BaseManagerKind {
    GameData = 0, PlayerData = 1, Resources = 2, GameSDK = 3, Time = 4, Task = 5, Tutorial = 6, RedDot = 7, NewStory = 8, Message = 9,
    Sound = 100, FMOD_Sound = 101, Screen = 102, Version = 103, GameKbe = 104, CatRelationship = 105, Kitchen = 106, Custom = 107,
    Shopping = 108, Crystal2Snapper = 109, AutoRestore = 110, HotelLevel = 111, Collection = 112, NewPlayerTask = 113, GuestPatrolDots = 114,
    TimeGift = 115, Social = 116, DayNight = 117, CatStory = 118, Guest = 119, NewMiniGame = 120, HotelEvent = 121, RoomPart = 122,
    Announcement = 123, StoryReview = 124, Advertisement = 125
};

class IBaseManager {
public:
    virtual ~IBaseManager() = default;
    virtual void InitData() = 0;
    virtual void UpdateData() = 0;   // every frame
    virtual void OnClear() = 0;      // drop the session's state
    virtual void EnterLogin() = 0;   // a login begins: no work per frame until it ends
    virtual void EndLogin() = 0;
};

template <class Base>
class ManagerBase : public Base, public IBaseManager {
public:
    void InitData() override = 0;
    virtual void _UpdateData() {}
    void OnClear() override {}
    void UpdateData() final {
        if (!reloging) _UpdateData();
    }
    void EnterLogin() final { reloging = true; }
    void EndLogin() final { reloging = false; }

protected:
    bool reloging = false;
};
using BaseManager = ManagerBase<Living>;
using BaseMonoManager = ManagerBase<Component>;  // lives on an object

// A manager in a registry. A component belongs to its holder, any other to the entry.
struct ManagerEntry {
    IBaseManager* manager = nullptr;
    std::unique_ptr<IBaseManager> owned;

    template <class T>
    static ManagerEntry Make(GameObject& holder) {
        if constexpr (std::is_base_of_v<Component, T>) {
            return {&holder.Add<T>(), nullptr};
        } else {
            auto made = std::make_unique<T>();
            T* manager = made.get();
            return {manager, std::move(made)};
        }
    }
};
