// The kinds of guests that the player has met. Which of them are new on the page, and who was introduced, is kept on this device.
#pragma once
#include <string>
#include <vector>

#include "lib/OrderedMap.h"
#include "lib/OwnedCall.h"
#include "net/PlayerDataManager.h"
#include "net/ReplyCall.h"

class GuestPlayerData : public PlayerData {
public:
    static constexpr PlayerDataKind kind = PlayerDataKind::Guest;
    void ToRead(const Json& snapshot) override;
    void InitData() override {}
    void ReconnectionRead(const Json& snapshot) override {  // also at the turn of the day: perhaps with new guests
        ReadMeetings(snapshot);
        if (HasNewGuest_Meet() && !IsGuestUnlock(today_NewMeet.back())) Req_GuestData();
    }
    void InitOver() override { Req_GuestData(); }

    void Req_GuestData(OwnedCall<> known = nullptr);                  // asks anew: somebody has been invited
    bool IsGuestUnlock(int customType) const;
    int GetUnlockCount() const { return static_cast<int>(UnlockedGuestData.size()); }
    const std::vector<int>& GetUnlockedGuests() const { return UnlockedGuestData; }
    bool IsGuestNew(int customType) const;
    void ClearNewTag(int customType);

    bool HasNewGuest_Meet() const { return !today_NewMeet.empty(); }  // somebody comes for the first time today
    int GetNewGuestId_Meet();                                         // introduces the first of them; 1 when there is none

private:
    void ReadMeetings(const Json& snapshot);
    void SaveNewTags() const;
    std::vector<int> UnlockedGuestData, today_NewMeet, guestMeetedList;
    OrderedMap<int, int> guestNewList;                                // 1: new, 0: seen
};
