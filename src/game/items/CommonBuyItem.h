// Asks the player to buy something with what the bag holds. It sends nothing: whoever asked gets the number bought and pays.
#pragma once
#include <cstdint>
#include <functional>
#include <limits>
#include <string>

#include "engine/Sprite.h"
#include "lib/Signal.h"
#include "ui/menus/CommonMenu.h"

struct RewardItem;

// One purchase: what it gives, and its price.
struct BuyItemOffer {
    SpritePtr itemImg;
    std::string itemName, itemDesc;
    int itemNum = 1;
    int amountInBag = 0;
    std::string moneyId;                       // an item of the bag
    int needNum = 0;
    int room = std::numeric_limits<int>::max();  // how often it can still be bought

    BuyItemOffer() = default;
    BuyItemOffer(const RewardItem& item, const RewardItem& cost);
    BuyItemOffer(const std::string& itemId, int itemNum, std::string moneyId, int needNum);
};

struct BuyItemCalls {
    std::function<void(int count)> onBuySuccess;
    std::function<void()> onCancel = nullptr;  // at every close, and before onBuySuccess
    std::function<void()> onBgExit = nullptr;  // at a close without a purchase
};

class CommonBuyItem : public CommonMenu {
public:
    static constexpr PopUpKind kind{"Common/CommonBuyItem"};
    void InitData() override;
    // `maxCount`: how many may be bought at once, on a slider; 0: one, without it.
    void ShowView(const BuyItemOffer& goods, const Owner& owner, BuyItemCalls calls, int maxCount = 0);
    // Up to what is left of something that is limited; nothing: says so, and cancels.
    void ShowMultiBuy(const BuyItemOffer& goods, int left, const Owner& owner, BuyItemCalls calls);

private:
    void SetCount(int count);
    void OnClickBtn_Buy();
    void ShowNotEnough();
    void ShowPage(const char* page);
    void DoHide(bool isBuySuccessHide);
    std::int64_t Owned() const;                // of the money
    std::int64_t NowNeedNum() const { return static_cast<std::int64_t>(offer.needNum) * _count_Buy; }

    BuyItemOffer offer;
    int _count_Buy = 1, _count_MaxBuy = 1;
    Signal<int> onBuySuccess;
    Signal<> onCancel, onBgExit;
};
