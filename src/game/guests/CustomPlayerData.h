// The hotel's trade as the server keeps it: who waits in the street and what they left, the counter, the advertising, the orders
// handed in today. And what was sold in the last days, which only this device knows.
#pragma once
#include <array>
#include <cstdint>
#include <functional>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "core/Const.h"
#include "game/guests/CustomLoader.h"
#include "game/guests/RecordSellingData.h"
#include "net/PlayerDataManager.h"
#include "net/ReplyCall.h"

struct CustomCatData {                  // somebody in the street
    int customType = 0;
    float leftTime = 0;                 // seconds until they have been served
    std::int64_t lastDealTime = 0;      // Unix seconds, of the last update
};

class CustomPlayerData : public PlayerData {
public:
    static constexpr PlayerDataKind kind = PlayerDataKind::Custom;
    std::string GetPlayerDataKey() const override { return Const::Player_Prefs_Key_Custom; }
    void InitData() override {}
    void ToRead(const Json& snapshot) override;
    void ReconnectionRead(const Json&) override {}  // the device has counted on, and what it has collected may still be on its way
    void InitOver() override;
    void ResetDayilyData() override { List_FinishedCustomerOrder.clear(); }

    // --- the street: CustomManager moves these numbers ---
    std::vector<CustomCatData> customDataDic;
    std::int64_t lastRefresh = 0;       // guests have been counted up to here, never later than now; 0: not yet
    int reciveCatCount = 0, reciveMoney = 0;  // served, and not yet collected
    // At most every half minute, and only if somebody has come. In a batch it always goes, and can be bound to the money that is collected.
    MergetMessageData* SubimtCustomData(const Owner& owner, ReplyCall success = nullptr, ReplyCall fail = nullptr, bool isMergetMessage = false);

    PublicityTypeEnum selectPublicityType = PublicityTypeEnum::Type_1;
    std::set<PublicityTypeEnum> unlockPublicityList;
    void SubimtSelectPublicityData(PublicityTypeEnum type, const Owner& owner, ReplyCall success = nullptr, ReplyCall fail = nullptr);
    void UnlockPublicity(PublicityTypeEnum type, const Owner& owner, ReplyCall success = nullptr, ReplyCall fail = nullptr);

    // --- the counter: three goods, or less ---
    using Counter = std::array<std::string, 3>;
    Counter shoppingSelectItemList;
    // They stand there once the server agrees; else the player is told. `answered` in both cases.
    void ReqSubmitShoppingSelectItemData(const Counter& goods, const Owner& owner, ReplyCall answered = nullptr);

    // --- orders ---
    std::vector<int> List_FinishedCustomerOrder;  // of today
    void Req_SubmitCustomerOrder(int orderId, CustomerOrderType type, const std::vector<RewardItem>& items, const Owner& owner,
                                 std::function<void(const std::vector<RewardItem>& rewards)> success, std::function<void()> fail = nullptr);

    // --- what was sold, by the start of the day ---
    const std::map<std::int64_t, RecordSellingData>& GetRecords() const { return recordSellingDataDic; }
    void AddNewSellItemData(std::int64_t time, const std::string& itemID, int count);
    void AddNewCustomData(std::int64_t time, int customType, int amount);
    void AddNewTipDataWithoutSave(std::int64_t time, int waiterId, int amount);
    void SaveLocalSellData();

private:
    RecordSellingData& RecordOf(std::int64_t time);
    void LoadLocalSellData();
    void CheckDate();
    std::map<std::int64_t, RecordSellingData> recordSellingDataDic;
    std::int64_t lastSubmit = 0, submitted = 0;  // when, and up to where the server knows of the street
};
