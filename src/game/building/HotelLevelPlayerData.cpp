/*
 * Keeps the hotel's level and its skins in step with the server. The request methods only send;
 * the level and the bought skins change when the listeners from InitData see a reply with state 1.
 * After a login ToRead sets the level and empties the rest, then InitOver asks for the choices and
 * the unlocked ids, which arrive later. A choice or a rewarded skin works the other way round: it
 * counts here at once, and the choice is then sent to be saved.
 */
#include "game/building/HotelLevelPlayerData.h"

#include <algorithm>

#include "core/ClientMessageConst.h"
#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "core/QEventSystem.h"
#include "core/SceneManager.h"
#include "data/FmodSoundPathConst.h"
#include "game/deeds/AchievementPlayerData.h"
#include "lib/Log.h"
#include "net/GameKbeManager.h"
#include "net/KeyValuePlayerData.h"
#include "net/PlayerPrefabsUtil.h"

namespace {
constexpr int HotelLevel = 3401, UpHotelLv = 3402, ReadUnlockState = 3403, UnlockOutside = 3404, UnlockBuilding = 3405;
constexpr int levelUpLine = 6;       // of achievements
constexpr int lastLevelHouse = 11;   // higher levels keep its house

// One row for each thing that can be chosen. The key is also the one used in chosen, and a null
// local means that there is no older place to look.
struct Slot {
    const char *key, *local;         // on the server, and where older versions kept it
    int usual;                       // 0: none, or the first one
};
// InitOver asks for the values in this order and matches the answers by position. Chosen looks
// here for the usual id, so every key that is passed to it must have a row.
constexpr Slot slots[] = {{Const::Kv_HotelBuildingDiy, Const::Player_Prefab_HotelBuildingDiy, 0},
                          {Const::Kv_HotelOutSideDiy_day, Const::Player_Prefab_HotelOutSideDiy_day, 0},
                          {Const::Kv_HotelOutSideDiy_twilight, Const::Player_Prefab_HotelOutSideDiy_twilight, 1},
                          {Const::Kv_HotelOutSideDiy_night, Const::Player_Prefab_HotelOutSideDiy_night, 2},
                          {Const::Kv_HotelStreetDiy, nullptr, 1001},
                          {Const::Kv_HotelMailBoxDiy, nullptr, 2001},
                          {Const::Kv_HotelDormDiy, nullptr, 3001}};

const char* KeyOf(OutSideBgType time) {
    return time == OutSideBgType::night ? Const::Kv_HotelOutSideDiy_night : time == OutSideBgType::twilight ? Const::Kv_HotelOutSideDiy_twilight : Const::Kv_HotelOutSideDiy_day;
}
// A skin that costs less than 1 is owned without having been bought. An id that the table lacks is
// owned only if it is among the bought ones.
bool IsUnlocked(const std::map<int, HotelItemData>& skins, const std::set<int>& bought, int id) {
    const auto skin = skins.find(id);
    return bought.contains(id) || (skin != skins.end() && skin->second.cost < 1);
}
// Adds to what is there and removes nothing, so a reply may hold all ids or just the new one, and
// repeated ids do no harm.
void Add(std::set<int>& bought, const Json& ids) {
    for (const Json& id : ids) bought.insert(MyJsonUtils::ParseInt(id.str()));
}
}  // namespace

void HotelLevelPlayerData::InitData() {
    // Replies arrive under the request's number plus Client_Start, so 3402 is heard as
    // Client_Start + 3402. With any state but 1 nothing is applied here.
    const auto on = [this](int request, auto&& apply) {
        QEventSystem::GetInstance().Register(KbeConst::Client_Start + request, this, [apply](int, const Json& reply) {
            if (reply["state"].i32() == 1) apply(reply);
        });
    };
    on(HotelLevel, [this](const Json& reply) { currentLevel = reply["hotelLv"].i32(); });
    on(UpHotelLv, [this](const Json& reply) { OnUpHotelLv(reply); });
    // This reply has a list for each of the two sets, while the replies to the two purchases both
    // use "unlockedId".
    on(ReadUnlockState, [this](const Json& reply) {
        Add(boughtOutSides, reply["unlockedId"]);
        Add(boughtBuildings, reply["unlockedIdBuilding"]);
    });
    on(UnlockOutside, [this](const Json& reply) { Add(boughtOutSides, reply["unlockedId"]); });
    on(UnlockBuilding, [this](const Json& reply) { Add(boughtBuildings, reply["unlockedId"]); });
}

void HotelLevelPlayerData::ToRead(const Json& snapshot) {
    currentLevel = snapshot["hotelPlayerData"]["hotelLv"].i32();
    // Must be empty before InitOver, which leaves existing entries alone: the last player's
    // choices would otherwise win over the new ones.
    chosen.clear();
    boughtOutSides.clear();
    boughtBuildings.clear();
}
void HotelLevelPlayerData::InitOver() {
    std::vector<std::string> keys;
    for (const Slot& slot : slots) keys.emplace_back(slot.key);
    Data<KeyValuePlayerData>().ReqGetValueList(keys, this, [this](const std::vector<std::string>& values) {
        for (std::size_t i = 0; i < std::size(slots); ++i) {
            // The server's value comes first, then the local one. If both are empty the key stays
            // out of chosen, and Chosen answers with the usual id.
            const std::string value = i < values.size() && !values[i].empty() ? values[i] : slots[i].local ? PlayerPrefabsUtil::GetPlayerData(slots[i].local) : "";
            if (!value.empty()) chosen.try_emplace(slots[i].key, MyJsonUtils::ParseInt(value));  // what was chosen meanwhile counts
        }
        SkinChange.Raise();
    });
    // Until this is answered, only free skins and those gained since ToRead count as owned.
    GameKbeManager::GetInstance().ReqCommonMsgWithKey(Json::object({{"type", ReadUnlockState}}), this, nullptr, [](const Json&) {
        SceneManager::GetInstance().ShowCommonLineTip("读取解锁信息请求失败。");
    });
}

void HotelLevelPlayerData::ReqHotelLevel(const Owner& owner, ReplyCall success, ReplyCall fail) {
    GameKbeManager::GetInstance().ReqCommonMsgWithKey(Json::object({{"type", HotelLevel}}), owner, std::move(success), std::move(fail));
}
void HotelLevelPlayerData::ReqUpHotelLv(const Owner& owner, ReplyCall success, ReplyCall fail) {
    GameKbeManager::GetInstance().ReqCommonMsgWithKey(Json::object({{"type", UpHotelLv}}), owner, std::move(success), std::move(fail));
}
void HotelLevelPlayerData::OnUpHotelLv(const Json& reply) {
    // Set before the signal and the message go out, so that whoever hears them reads the new
    // level.
    currentLevel = reply["hotelLv"].i32();
    Data<AchievementPlayerData>().ReqUpdateAchievement(AchievementType::All, levelUpLine, 1, this);
    OnLvChange.Raise();
    QEventSystem::GetInstance().Send(ClientMessageConst::Key_5723_OnHotelLevelModify, Json::object({{"HotelLevel", currentLevel}}));
}

// --- what it wears ---

int HotelLevelPlayerData::Chosen(const std::string& key) const {
    if (const auto found = chosen.find(key); found != chosen.end()) return found->second;
    return std::find_if(std::begin(slots), std::end(slots), [&](const Slot& slot) { return key == slot.key; })->usual;
}
int HotelLevelPlayerData::NowDiyBuilding() const {
    const int house = Chosen(Const::Kv_HotelBuildingDiy);
    // 0 means that no house was chosen, so the level decides. At level 14 the rule of level
    // min(14, 11) = 11 is used.
    return house ? house : Table<HotelLevelLoader>().GetRule(std::min(currentLevel, lastLevelHouse)).unlockResId;
}
int HotelLevelPlayerData::NowDiyOutSide(OutSideBgType time) const { return Chosen(KeyOf(time)); }
std::string HotelLevelPlayerData::NowHotelBgm() const {
    const auto house = Table<HotelLevelLoader>().id2buildingDic.find(NowDiyBuilding());
    // A house that is not in the table, or has no music of its own, gets that of the main menu.
    return house == Table<HotelLevelLoader>().id2buildingDic.end() || house->second.bgm.empty() ? FmodSoundPathConst::fmodEvent_hotelMainMenu : house->second.bgm;
}

void HotelLevelPlayerData::Choose(const std::string& key, int id, const Owner& owner, ReplyCall success, ReplyCall fail) {
    // Stored before SkinChange is raised, as listeners read it back through Chosen. It does not
    // wait for the server's answer.
    chosen[key] = id;
    Data<KeyValuePlayerData>().ReqSetValue(key, std::to_string(id), owner, std::move(success), std::move(fail));
    SkinChange.Raise();
}
void HotelLevelPlayerData::SetOutSideInfo(OutSideBgType time, int id, const Owner& owner, ReplyCall success, ReplyCall fail) {
    Choose(KeyOf(time), id, owner, std::move(success), std::move(fail));
}
void HotelLevelPlayerData::SetBuildingInfo(OutSideType kind, int id) {
    // A sky has no key here and is passed over: it needs a time of day as well, which
    // SetOutSideInfo takes.
    const char* key = kind == OutSideType::street ? Const::Kv_HotelStreetDiy : kind == OutSideType::mailbox ? Const::Kv_HotelMailBoxDiy
                      : kind == OutSideType::cathouse ? Const::Kv_HotelDormDiy : kind == OutSideType::building ? Const::Kv_HotelBuildingDiy : nullptr;
    if (key) Choose(key, id, this);
}

// --- what it owns ---

bool HotelLevelPlayerData::IsBuildUnlock(int id) const { return IsUnlocked(Table<HotelLevelLoader>().id2buildingDic, boughtBuildings, id); }
bool HotelLevelPlayerData::IsOutSideUnlock(int id) const { return IsUnlocked(Table<HotelLevelLoader>().id2outSideDic, boughtOutSides, id); }
int HotelLevelPlayerData::NowOutSideUnlockAmount() const {
    return static_cast<int>(std::count_if(Table<HotelLevelLoader>().id2outSideDic.begin(), Table<HotelLevelLoader>().id2outSideDic.end(), [this](const auto& skin) {
        // Free skies count too. The test of the kind is needed because IsOutSideUnlock would
        // accept other kinds from the same table.
        return skin.second.outSideType == OutSideType::outSide && IsOutSideUnlock(skin.first);
    }));
}
void HotelLevelPlayerData::ReqUnlockSkin(OutSideType kind, int id, const Owner& owner, ReplyCall success, ReplyCall fail) {
    // Houses have a request of their own; all other kinds share one, just as they share
    // boughtOutSides.
    const int request = kind == OutSideType::building ? UnlockBuilding : UnlockOutside;
    GameKbeManager::GetInstance().ReqCommonMsgWithKey(Json::object({{"type", request}, {"id", std::to_string(id)}}), owner, std::move(success), std::move(fail));
}

void HotelLevelPlayerData::TakeReward(const RewardItem& reward) {
    const HotelItemData* skin = Table<HotelLevelLoader>().SkinOf(reward);
    if (!skin) return;
    // Owned first, then worn: wearing it raises SkinChange, and a listener that asks whether it is
    // unlocked must already get yes.
    UnlockSkin(skin->outSideType, skin->id);
    if (skin->outSideType == OutSideType::outSide) SetOutSideInfo(skin->bgType, skin->id, this);
    else SetBuildingInfo(skin->outSideType, skin->id);
}
