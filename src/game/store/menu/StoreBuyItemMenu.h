// How many of something? A panel in the store: minus and plus, which go on while they are held, and the price of them all.
#pragma once
#include "game/store/ShopItems.h"
#include "lib/Lock.h"
#include "lib/OwnedCall.h"

struct Item;

class StoreBuyItemMenu : public Component {
public:
    void InitData();
    void ShowView(const std::shared_ptr<const ItemShopItemDataRef>& item, OwnedCall<const Json&> bought);  // is told the server's reply
    void HideView() { SetActive(false); }

private:
    void SetCount(int count);
    bool CanBuy(int count) const;                      // there is money and room for so many
    void OnClickDoneBtn();
    std::shared_ptr<const ItemShopItemDataRef> shopItem;
    const Item* item = nullptr;                        // the first of what one purchase gives
    OwnedCall<const Json&> completeCall;
    int nowBuyCout = 1;
    bool isPoor_ = false;                              // not even one
    bool StartRoll = false;                            // this press has gone on by itself: its click is none
    Lock reqing;
};
