// Some chests tell a small story with a picture, one after the other: the next one comes when a chest meets its rules.
#pragma once
#include <map>
#include <string>
#include <variant>
#include <vector>

#include "data/GameDataManager.h"
#include "game/collect/CollectGameLevel.h"
#include "net/PlayerDataManager.h"
#include "net/ReplyCall.h"

// --- what an event asks for ---
struct PercentChestEventUnlock {
    int percent = 0;                          // drawn anew each time
    bool CheckUnlock() const;
};
struct FameChestEventUnlock {
    int aimFame = 0;
    bool CheckUnlock() const;
};
struct CollectLevelChestEventUnlock {         // the level that is played: from the first on, before the second. Both the same: just that one
    CollectGameLevel minCollectGameLevel, maxCollectGameLevel;
    bool CheckUnlock() const;
};
using ChestEventUnlock = std::variant<PercentChestEventUnlock, FameChestEventUnlock, CollectLevelChestEventUnlock>;

struct ChestEventData {
    int eventID = 0, eventImgID = 0, bgID = 0, chestSkin = 0, chestTitle = 0;
    std::vector<std::string> contentList;
    std::vector<ChestEventUnlock> unLockList;
    bool CheckUnlock() const;                 // in their order, up to the first that isn't met
};

class ChestEventLoader : public CommonLoader {
public:
    static constexpr LoaderType kind = LoaderType::ChestEvent;
    void LoadGameObjectData(const Json& data) override;
    void Check(const ContentCheck& check) const override;
    const ChestEventData* GetChestEventData(int eventID) const;
    bool CheckEventUnlock(int eventID) const;
    int GetCount() const { return static_cast<int>(events.size()); }
    std::map<int, ChestEventData> events;
};

class ChestEventPlayerData : public PlayerData {
public:
    static constexpr PlayerDataKind kind = PlayerDataKind::ChestEvent;
    void InitData() override;
    void ToRead(const Json& snapshot) override { chestEventId = snapshot["chestEventPlayerData"]["chestEventId"].i32(); }
    void ReconnectionRead(const Json& snapshot) override { ToRead(snapshot); }
    int GetEventId() const { return chestEventId; }  // the last one that was seen
    int GetNowEventID() const;                // the next; -1: all have been seen
    void ReqChangeChestEvent(const Owner& owner, ReplyCall success = nullptr, ReplyCall fail = nullptr) const;

private:
    int chestEventId = 0;
};
