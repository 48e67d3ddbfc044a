// The hotel's events: short illustrated stories with choices. An event has sections, a section has steps. Pools say which events may
// happen, how often, and where their entry appears.
#pragma once
#include <map>
#include <string>
#include <vector>

#include "data/GameDataManager.h"
#include "game/items/RewardItem.h"
#include "lib/OrderedMap.h"

enum class HotelEventProcessType { None, Talk, Select, MiniGame, End, Fail, Jump };
enum class HotelEventProcessOptionType { Text = 1, Item = 2, Cat = 3 };

struct HotelEventProcessOption {     // costs nothing: what it shows is a picture of the choice
    HotelEventProcessOptionType type{};
    int nextStep = 0;                // the section it leads to
    std::string item;                // a reward's text
    int cat = 0;
};
struct HotelEventProcessData {
    int backgroundID = 0;            // 0: as before
    bool night = false;
    int imageID = 0;                 // the picture in the frame
    std::string role;                // "Cat_12", "CatUn_12" who isn't known yet, "NPC_3_邮差", "aside", "me"
    std::string ani, oneShotAni, effect;
    int alignType = 0;               // who speaks stands left (-1) or right (1); 0: told from the middle
    std::vector<HotelEventProcessOption> optionList;
    std::string endKey;
    int GetSelectStept(int select) const;  // from 1
};
struct HotelEventProcessRef {
    std::string refId;               // the event and the section: "12_2_1"
    int processIndex = 0;
    HotelEventProcessType type{};
    HotelEventProcessData data;
    std::string Key() const { return refId + "_" + std::to_string(processIndex); }  // of its text
    int GetModeIdx() const;
    std::string GetEventId() const;
};
struct HotelEventModeRef {
    int modeIndex = 0;               // above 99: reached by a choice alone
    std::vector<HotelEventProcessRef> processData;
    const HotelEventProcessRef* GetFirstProcess() const { return processData.empty() ? nullptr : &processData.front(); }
    const HotelEventProcessRef* GetNextProcess(const HotelEventProcessRef& process) const;
};
struct HotelEventEndData {
    std::vector<RewardItem> cost, passRwd;
};

// Where there is no such step, the answer is null.
struct HotelEventData {
    std::string refId, title;
    Json unlockReq;
    std::map<std::string, HotelEventEndData> endData;
    std::vector<HotelEventModeRef> modeData;
    std::string groupId, shortEventId;     // of a chain's event "12_2": "12" and "2"; of any other "0" and its id

    bool IsGroupEvent() const { return groupId != "0"; }
    bool IsUnlock() const;                 // may happen now; of a chain only the event that is due
    const HotelEventModeRef* GetFirstMode() const { return modeData.empty() ? nullptr : &modeData.front(); }
    const HotelEventProcessRef* GetFirstProcess() const { return GetFirstMode() ? GetFirstMode()->GetFirstProcess() : nullptr; }
    const HotelEventModeRef* GetNextMode(const HotelEventModeRef& mode) const;
    const HotelEventModeRef* GetMode(int modeId) const;                            // else the first one
    const HotelEventModeRef* GetMode(const HotelEventProcessRef& process) const;
    const HotelEventProcessRef* GetNextProcess(const HotelEventProcessRef& process) const;
    const HotelEventProcessRef* GetSelectProcess(const HotelEventProcessRef& choice, int select) const;
    const HotelEventProcessRef* GetNextUnSkipProcess(const HotelEventProcessRef& process) const;  // the last line before anything else than a line
    bool CanSkip(const HotelEventProcessRef& process) const;
};

struct HotelEventPoolDataRef {
    std::string eventId;
    int weight = 0;
};
struct HotelEventPoolRef {
    std::string refId, enter;        // the place of its entry: "Hotel_1"
    Json unlockReq;
    bool isTimer = false;            // else it never draws by itself
    int space = 0, hitRarity = 0;    // minutes between two checks; percent
    bool backCheck = false;          // draws also while nobody looks at its place
    int offLineCheckCount = 0;       // draws for the time that the player was away, at most
    bool hasEvents = false;
    std::vector<HotelEventPoolDataRef> poolData;
    int limit_Day = 0;
    bool IsUnlock() const;
};

class HotelEventLoader : public CommonLoader {
public:
    static constexpr LoaderType kind = LoaderType::HotelEvent;
    void LoadGameObjectData(const Json& data) override;
    void Check(const ContentCheck& check) const override;

    const HotelEventData* GetEventData(const std::string& eventId) const { return events_.Find(eventId); }
    const std::vector<HotelEventPoolRef>& GetList_EventPoolData() const { return pools_; }
    const HotelEventPoolRef* GetEventPoolData(const std::string& poolId) const;
    static std::string PoolOf(const std::string& eventId);                        // chains and small numbers "1", from 1000 on "2", from 2000 on "3"
    std::vector<std::string> GetShortEventIdList_EventGroup(const std::string& groupId) const;  // in their order
    bool IsGroupStart(const HotelEventData& event) const;
    bool IsGroupEnd(const HotelEventData& event) const;

    std::string GetLang(const std::string& key) const;                            // without its options
    std::vector<std::string> GetOptionLang(const std::string& key) const;         // "去哪儿？【左边#右边】"
    static std::string GetDefaultLoopAnim(const std::string& role) { return role.find("Cat") == std::string::npos ? "Idle" : "Idle_1"; }

private:
    void CheckEvent(const ContentCheck& check, const HotelEventData& event) const;
    OrderedMap<std::string, HotelEventData> events_;
    std::vector<HotelEventPoolRef> pools_;
    std::map<std::string, std::vector<std::string>> groups_;
    std::map<std::string, std::string> texts_;
};
