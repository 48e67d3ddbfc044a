// The player's garden as the server keeps it: what stands where, its background, today's shop, and what may still be picked up today.
#pragma once
#include <initializer_list>
#include <string>
#include <utility>
#include <vector>

#include "core/Const.h"
#include "game/garden/GardenPlaceData.h"
#include "lib/Lock.h"
#include "lib/OwnedCall.h"
#include "lib/Signal.h"
#include "net/PlayerDataManager.h"
#include "net/ReplyCall.h"

class GardenPlayerData : public PlayerData {
public:
    static constexpr PlayerDataKind kind = PlayerDataKind::Garden;
    struct GardenInfo {                            // a garden as a reply tells it, the player's or another's
        std::vector<int> todaysShop;               // ids of sale groups
        PlaceDataList decorations, consts;
        std::vector<int> bgIds{1, 3, 4, 5};        // by the part of the background
    };
    static GardenInfo GetGardenInfo(const Json& reply);

    std::string GetPlayerDataKey() const override { return Const::Player_Prefs_Key_Garden; }
    void InitData() override {}
    void ToRead(const Json& snapshot) override;
    void ReconnectionRead(const Json&) override {}
    void ResetDayilyData() override;

    // Asks for the garden. Until it was read nobody may build: what is saved would take the place of what is there.
    using Heard = OwnedCall<const Json&>;
    void Req_GetPlaceDataFromServer(Heard success = nullptr, Heard fail = nullptr);
    bool IsRead() const { return isRead; }

    Signal<> NewOffer;                             // the day's has arrived
    std::vector<int> TodaysShop;
    PlaceDataList ServerBuildList;                 // as last read or saved
    PlaceDataList ServerConstBuildList;            // the same for fixed places, and the background
    std::vector<int> BgId;                         // what is shown now, perhaps not saved yet
    int GetBgId(int part) const { return part < static_cast<int>(BgId.size()) ? BgId[part] : 0; }
    void SetBgId(int part, int id);                // 0: nothing
    bool HasChangeBgId() const { return BgId != serverBgId; }
    void RefreshServerBgId() { serverBgId = BgId; }

    int GarbageChance = 0, WishPoolChance = 0;     // left today
    int GarbageChanceMax() const;
    static constexpr int WishesADay = 3;

    // --- the shop, litter and wishes: GardenRequests.cpp. Each tells the player why it is refused. One purchase at a time ---
    void Req_BuyItem(int id, Heard bought = nullptr);
    void Req_BuyDecoSet(int id, Heard bought = nullptr);
    void Req_RefreshTodayShop(Heard success = nullptr, Heard fail = nullptr);
    void Req_TakeGarbage(Heard success = nullptr, Heard fail = nullptr);
    void Req_WishPoolGift(const std::string& itemId, Heard success = nullptr, Heard fail = nullptr);

    std::string ShopInfoStr() const;
    bool IsNewShop() const;                        // the player hasn't seen today's
    void SaveTodayShopLocal() const;

    // Copies that the player owns and that stand nowhere else than where is built now: house -1 is the garden.
    int GetDecoItemUsableAmount(int id, int house = -1) const;

private:
    using Reasons = std::initializer_list<std::pair<int, const char*>>;  // by the reply's state; 0: any other
    void Ask(const Json& request, Reasons reasons, Heard success, Heard fail);
    Lock shopping_;
    std::vector<int> serverBgId;
    bool isRead = false;
};
