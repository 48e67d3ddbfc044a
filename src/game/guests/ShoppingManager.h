// The hall's trade, whether or not anybody watches: guests come by the clock, buy from the counter, leave coins and tips, and go.
//
// The money is on disk before it is on its way: who still owes, what lies in the hall, and each request with its key. At the next login
// the server tells how far it has come, and what it has not carried out is owed again. Nothing is paid twice, nothing is lost.
#pragma once
#include <deque>
#include <functional>
#include <limits>
#include <map>
#include <string>
#include <vector>

#include "core/BaseManager.h"
#include "game/guests/DropManager.h"
#include "game/guests/GuestData.h"
#include "game/items/ItemPlayerData.h"
#include "lib/Lock.h"

struct CustomTip;
struct CustomerMix;

struct Deal {                                   // goods and money that change hands together
    ItemPlayerData::Counts goods;               // out of the bag
    int gold = 0;                               // into the purse, beside that of the coins
    std::vector<LocalDropItemData> tips, costs; // coins
    bool isPromotion = false, isCollection = false;  // what else it counts as
    int GetGold() const;
};

class ShoppingManager : public BaseManager {
public:
    static constexpr BaseManagerKind kind = BaseManagerKind::Shopping;
    using Counts = ItemPlayerData::Counts;
    enum class FaverLevel { Desolate = 0, Normal, Popular, Hot, Crazy };

    void InitData() override {}
    void Open(int lastKey);                     // after each login: the server has carried out the requests up to that key
    void _UpdateData() override;
    void OnClear() override;

    // --- how popular the hotel is, by what the last guests thought ---
    int CurrentGrade() const;                   // 1 to 10
    FaverLevel _FaverLevel() const { return static_cast<FaverLevel>((CurrentGrade() - 1) / 2); }
    float _Float_ShoppingCatCreateTime() const; // seconds between two guests
    int DefaultCount_CustomerIndoor() const;
    void EnQueueGrade(int grade);
    Signal<int> onGrade;

    // --- guests ---
    const std::vector<GuestPtr>& ShoppingCatList() const { return shoppingCatList; }
    GuestPtr CreateGuest(bool isForPromotion);
    GuestPtr CreareAndAddAGuest();
    bool SetShoppingCatInfo_Buy(GuestData& guest, bool forceNotBuy);  // whether it buys
    bool SetShoppingCatInfo_tip(GuestData& guest);                    // whether it tips
    float GetBuyPercent(int customType) const;
    static int GetBaseCost(int customType, const std::string& itemID);  // of one piece
    Counts CreateProductWeightDic(int customType, const std::vector<std::string>& liked, const std::vector<std::string>& others) const;

    // --- tips ---
    struct TipRate {
        float rate = 0.2f;                      // 0 to 1
        OrderedMap<int, float> able;            // the cats that can do what the day's guests ask for, by weight
        int best = 0;                           // of the others
    };
    static TipRate GetTipRatePercent(int attribute, int required, const std::vector<int>& cats);
    static float GetTipWeight(float value, float required);
    float GetTipValuePM() const;                // tips in ten minutes
    int GetTipLeft() const;                     // as many more may lie in the hall
    bool IsTipFull() const { return GetTipLeft() < 1; }

    // --- the counter ---
    int GetLeftItemAmount(const std::string& itemID) const;   // in the bag, and not promised
    int GetAllLeftItemAmount() const;
    std::vector<std::string> GetSoldOutProductList() const;
    int GetDealItemAmount(const std::string& itemID) const;
    void PreOrderItem(const std::string& itemID, int count);  // promised; a negative count gives back
    void BuyItem(int customType, const std::string& itemID, std::int64_t time, int count);  // into the record of sales

    // --- coins ---
    DropManager tipDropManager, costDropManager;
    DropPtr PayCost(GuestData& guest);
    DropPtr PayTip(GuestData& guest);
    void ReceiveAllDrop(Lock::Hold busy, const std::function<float(const DropPtr&)>& fly);
    Signal<int> onPromotion;                    // so much gold: what is asked for then counts only when that is paid
    Signal<int> onGoldChange;                   // a collection is in the purse: so much

    // Asks for both, or neither. Refused: the goods are free again, and nothing is paid.
    void Settle(const Deal& deal, bool isShowUpMenu, std::function<void(bool paid)> done = nullptr);
    void Promise(const Deal& deal);             // the player will take it; a game that ends before pays at the next start. Written down with what is asked next
    void DropPromised();
    void SettlePromised(std::function<void(bool paid)> done);

    // --- while the player is away: ShoppingOffline.cpp ---
    bool NeedShowOfflineBenefitsMenu = false;
    int offlineBenefit_Sale = 0;
    std::vector<std::string> offlineProductIds;
    Counts offlineSales, offlineStock;
    void ReceiveOfflineBenefits();
    static constexpr std::int64_t GetMaxOfflineTime = 6 * 3600;
    std::string OfflineTime_Show() const;
    float UsedOfflineTimePercent_Show() const { return static_cast<float>(offlineTime + usedOfflineTime) / static_cast<float>(GetMaxOfflineTime); }

private:
    static const std::vector<int>& Waiters();   // the cats that serve, wherever the player is
    static CustomTip Tip();
    void Clear();
    void SpawnGrader(int count);
    void SpawanActer();
    void SubmitToServer();
    void CheckTime();
    void SetInfo_Buy(GuestData& guest, bool buys, int grade, const std::string& itemID, bool doubleBuy);
    std::pair<std::vector<std::string>, std::vector<std::string>> CounterFor(int customType) const;  // what is left: liked, and others

    void Submit(bool tips);
    void Report(int gold);

    void CheckOffLineTime(std::int64_t elapsed);
    void OfflineShoppingTimeCheck(std::int64_t time, std::int64_t seconds, const CustomerMix& guestsOfDay);
    void OfflineTipTimeCheck(std::int64_t time, std::int64_t seconds, int attribute, int required);
    void DealShoppingCatBuyItem(int customType, int buyers, std::int64_t time);
    void SettleOfflineBenefits();

    void SaveTrade(bool now = true);            // on disk before a request leaves; else within a second, whole
    void ReadTrade(int lastKey);
    void Owe(const Deal& deal);                 // it did not come about: the player still gets it

    bool isInit = false, isUnlocked = false, isDoneFirstCheck = false, changed_ = false;
    std::vector<GuestPtr> shoppingCatList;
    std::deque<int> gradesQueue;
    Counts dealItemAmountDic;                   // promised
    static constexpr int promised = std::numeric_limits<int>::max();  // in place of the key of a request that hasn't left
    std::map<int, Deal> open_;                  // asked for and not answered, by key
    Lock::Hold receiving_;
    bool isCounted_ = false;                    // the collection, with its first coins
    int reports_ = 0, received_ = 0;            // kinds of coins that are still on their way; gold
    std::int64_t offlineTime = 0, usedOfflineTime = 0;  // seconds; the second from before
    Counts offlineRemoveItemAmountDic;
};
