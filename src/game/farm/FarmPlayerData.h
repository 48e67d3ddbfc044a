// The player's farm: levels, the camp's warehouse, and the orders that cats are out for. The server owns all of it.
//
// A request changes this module whoever still watches; then its `success` or `fail` hears the reply.
#pragma once
#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "game/cats/CatStates.h"
#include "game/farm/FarmLoader.h"
#include "net/ModuleRequest.h"
#include "net/PlayerDataManager.h"
#include "net/ReplyCall.h"

class FarmPlayerData : public PlayerData {
public:
    static constexpr PlayerDataKind kind = PlayerDataKind::Farm;
    struct ProgressOrderData {
        struct Walk {                                        // how a cat goes to and fro on the order's card
            float xPos, moveSpeed;
            bool facingRight;
        };
        const FarmLoader::OrderData* refData = nullptr;
        std::vector<int> cats;
        std::int64_t startTime = 0;
        int accAmount = 0;                                   // how often it was sped up
        std::vector<Walk> walks;                             // by cat

        ProgressOrderData(const FarmLoader::OrderData& order, std::vector<int> cats, std::int64_t startTime, int accAmount);
        std::int64_t Duration() const;                       // perhaps less than nothing
        std::int64_t EndTime() const { return startTime + Duration(); }
        bool IsComplete() const;                             // only after its last second
        int Progress() const;                                // percent
    };
    enum class ItemDealMode { None = 0, Sell = 1, Take = 2 };

    void InitData() override;
    void ToRead(const Json& snapshot) override;
    void ReconnectionRead(const Json&) override {}           // the replies that were missed come by themselves
    void InitOver() override { RefreshRd(); }
    void ResetDayilyData() override;

    // --- levels ---
    int GetLevel(FarmAreaType area) const { return Of(areaLvDic, area); }          // 0: locked
    int GetExLvUpRate(FarmAreaType area) const { return Of(areaExLvUpRateDic, area); }  // percent, for what has failed before
    const FarmLoader::LvUpReqData* GetLvUpReq(FarmAreaType area) const;            // null at the top
    bool IsAtCampLimit(FarmAreaType area) const;             // the camp has to grow first
    bool CanLvUp(FarmAreaType area) const;
    int GetMaxOrderAmount() const;
    void ReqLvUp(FarmAreaType area, const std::vector<RewardItem>& exMat, const Owner& owner, ReplyCall success, ReplyCall fail);
    void UnlockAreas();                                      // those that the camp is large enough for

    // --- the warehouse ---
    std::vector<RewardItem> InventoryList() const;
    int GetItemAmountInv(const std::string& itemID) const;
    int GetInvCountOfArea(FarmAreaType area) const;
    int GetAreaMatMax(FarmAreaType area) const;
    void ReqDealInv(ItemDealMode mode, const std::vector<RewardItem>& items, const Owner& owner, ReplyCall success, ReplyCall fail);

    // --- orders ---
    const std::vector<ProgressOrderData>& ProgressOrders() const { return progressOrders; }  // in the order of their start
    ProgressOrderData* FindProgress(const FarmLoader::OrderData& order);                     // null: it doesn't run
    std::vector<std::string> GetFinishedOrders() const;
    bool ContainFinishedOrder() const { return !GetFinishedOrders().empty(); }
    int GetSpeedUpTickets() const { return currOrderSpeedUpTicket; }
    void ReqOrderStart(const FarmLoader::OrderData& order, const std::vector<int>& cats, const Owner& owner, ReplyCall success, ReplyCall fail);
    void ReqOrderFinish(const std::string& orderId, const Owner& owner, ReplyCall success, ReplyCall fail);  // of one that still runs: what is due
    void ReqOrderFinishAll(const Owner& owner, ReplyCall success, ReplyCall fail);
    void ReqOrderSpeedUp(const std::string& orderId, bool useMoney, const Owner& owner, ReplyCall success, ReplyCall fail);
    void ReqOrderCancel(const std::string& orderId, const Owner& owner, ReplyCall success, ReplyCall fail);

    static CatState GetCatOrderStatus(FarmAreaType area);

private:
    using Levels = std::map<FarmAreaType, int>;
    static int Of(const Levels& levels, FarmAreaType area);
    void Ask(const Json& request, ReplyChange apply, const Owner& owner, ReplyCall success, ReplyCall fail);
    void ReadOrder(const std::string& record);
    void AddInv(const Json& rewards);
    void RemoveOrder(const std::string& orderId);
    void RefreshRd() const;                                  // from when the first order is done

    Levels areaLvDic, areaExLvUpRateDic;
    OrderedMap<std::string, int> inventory;
    std::vector<ProgressOrderData> progressOrders;
    int currOrderSpeedUpTicket = 0;
};
