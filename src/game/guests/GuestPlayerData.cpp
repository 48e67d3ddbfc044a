/*
 * Remembers which guests the player has unlocked, which of them still carry a new tag, and which
 * have been introduced. The unlocked ones come from the server on request; tags and introductions
 * are kept on the device and written out when they change. ToRead has to come first, since the
 * reply to Req_GuestData builds on the tags it has read.
 */
#include "game/guests/GuestPlayerData.h"

#include <algorithm>

#include "core/JsonReaders.h"
#include "net/GameKbeManager.h"
#include "net/PlayerPrefabsUtil.h"

namespace {
constexpr int GetGuestList = 4101;
constexpr const char *newTags = "Player_Prefs_Key_GuestNewData", *introduced = "Player_Prefs_Key_GuestMeetedData";

bool Contains(const std::vector<int>& list, int value) { return std::find(list.begin(), list.end(), value) != list.end(); }
}  // namespace

void GuestPlayerData::ToRead(const Json& snapshot) {
    UnlockedGuestData.clear();
    guestNewList.Clear();
    const Json tags = PlayerPrefabsUtil::GetPlayerDataJsonObject(newTags).value_or(Json::object());
    // Guest and flag belong together by position; the shorter list sets the end, so a type without
    // its flag is left out.
    for (std::size_t i = 0; i < std::min(tags["GuestId"].size(), tags["NewFlag"].size()); ++i) guestNewList.Set(tags["GuestId"][i].i32(), tags["NewFlag"][i].i32());
    const Json met = PlayerPrefabsUtil::GetPlayerDataJsonObject(introduced).value_or(Json::object());
    guestMeetedList = MyJsonUtils::ReadIntList(met, "GuestId_meet");
    // ReadMeetings leaves out whoever is in guestMeetedList, so that list has to be read by now.
    ReadMeetings(snapshot);
}
void GuestPlayerData::ReadMeetings(const Json& snapshot) {
    today_NewMeet.clear();
    for (const Json& type : snapshot["dailyEventPlayerData"]["firstShowCustomEvents"])
        if (const int guest = std::atoi(type.str().c_str()); !Contains(guestMeetedList, guest)) today_NewMeet.push_back(guest);
}

void GuestPlayerData::Req_GuestData(OwnedCall<> known) {
    GameKbeManager::GetInstance().ReqCommonMsgWithKey(
        Json::object({{"type", GetGuestList}}), this,
        [this, known = std::move(known)](const Json& reply) {
            for (const Json& type : reply["guestList"]) {
                if (IsGuestUnlock(type.i32())) continue;
                UnlockedGuestData.push_back(type.i32());
                if (!guestNewList.Contains(type.i32())) guestNewList.Set(type.i32(), 1);
            }
            SaveNewTags();
            known();
        },
        nullptr, false);
}

bool GuestPlayerData::IsGuestUnlock(int customType) const { return Contains(UnlockedGuestData, customType); }
bool GuestPlayerData::IsGuestNew(int customType) const {
    const int* tag = guestNewList.Find(customType);
    return tag && *tag == 1;
}
void GuestPlayerData::ClearNewTag(int customType) {
    // Set to 0 rather than removed, because Req_GuestData takes a guest without any tag for a new
    // one.
    guestNewList.Set(customType, 0);
    SaveNewTags();
}
void GuestPlayerData::SaveNewTags() const {
    Json types = Json::array(), flags = Json::array();
    for (const auto& [type, flag] : guestNewList) {
        types.push(type);
        flags.push(flag);
    }
    PlayerPrefabsUtil::SavePlayerData(newTags, Json::object({{"GuestId", types}, {"NewFlag", flags}}).dump());
}

// Each waiting guest is handed out once and noted on the device right away: with 7 and 9 waiting,
// the calls give 7, then 9, and then 1 for as long as nobody is left.
int GuestPlayerData::GetNewGuestId_Meet() {
    if (today_NewMeet.empty()) return 1;
    const int guest = today_NewMeet.front();
    today_NewMeet.erase(today_NewMeet.begin());
    guestMeetedList.push_back(guest);
    Json list = Json::array();
    for (const int type : guestMeetedList) list.push(type);
    PlayerPrefabsUtil::SavePlayerData(introduced, Json::object({{"GuestId_meet", list}}).dump());
    return guest;
}
