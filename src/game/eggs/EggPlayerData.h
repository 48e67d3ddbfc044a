// The player's eggs: the one in the nest, and those of the bag that were stroked before and taken out again.
//
// An egg waits; then it wants to be stroked, and waits again. After some strokes a cat hatches.
#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "core/Const.h"
#include "lib/OwnedCall.h"
#include "lib/Signal.h"
#include "net/PlayerDataManager.h"

struct EggItem;

struct Egg {
    const EggItem* eggInfo = nullptr;
    std::int64_t roundStartTime = 0;
    int touchCount = 0;                            // strokes so far
    int GetNeedTouchCountLeft() const;
    std::int64_t GetNextTouchTime() const;
    bool WantsTouch() const;
};

struct ModifiedEgg {                               // in the bag
    std::string eggId;
    int touchCount = 0;
    int GetNeedTouchTimes() const;                 // that are left
    friend bool operator==(const ModifiedEgg&, const ModifiedEgg&) = default;
};

class EggPlayerData : public PlayerData {
public:
    static constexpr PlayerDataKind kind = PlayerDataKind::Egg;
    std::string GetPlayerDataKey() const override { return Const::Player_Prefs_Key_Egg; }
    void InitData() override;
    void ToRead(const Json& snapshot) override;
    void InitOver() override { CheckRD_NestEmpty(); }
    Signal<> Changed;                              // another egg in the nest, or another wait

    const Egg* GetOnSpawningEgg() const { return nest_ ? &*nest_ : nullptr; }  // null: the nest is empty
    std::vector<ModifiedEgg> GetSortedModifiedEggs() const;                    // those that hatch soonest first
    std::vector<ModifiedEgg> AllInBag() const;     // one by one, the same way

    // Both tell the player why not.
    void ReqSpawnAnEgg(const ModifiedEgg& egg, OwnedCall<const Json&> success, OwnedCall<const Json&> fail);
    void Req_TouchEgg(OwnedCall<const Json&> success, OwnedCall<const Json&> fail);

private:
    void SetNest(const Json& egg);
    void CheckRD_NestEmpty() const;                // an empty nest, and something to put there
    std::optional<Egg> nest_;
    std::vector<ModifiedEgg> _modifiedEggs;
};
