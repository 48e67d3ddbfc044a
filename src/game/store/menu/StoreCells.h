// The rows of the store: packs for money, things for the game's own money, gifts that are limited.
#pragma once
#include "game/store/menu/StoreTab.h"

class StoreItem_1 : public BaseStoreItem {             // a pack of crystals or tickets, or a gift
public:
    void InitData(IStorePage& page) override;
    void RefreshInfo(const ShopItemPtr& item) override;

private:
    void SetLabel(const std::string& text, bool isFree = false);
    void SetMark(int kind, const std::string& word);   // 0: a gift's, 1: double, 2: something on top; of no word: none
};

class StoreItem_2 : public BaseStoreItem {
public:
    void InitData(IStorePage& page) override;
    void RefreshInfo(const ShopItemPtr& item) override;

private:
    void OnClickItemBtn();
};

class StoreItem_5 : public BaseStoreItem {
public:
    bool canBuy = false;                               // as it was drawn last; a page without any hides
    void InitData(IStorePage& page) override;
    void RefreshInfo(const ShopItemPtr& item) override;

private:
    void ShowLimit();
    void ShowMarks();
    void OnClickItemBtn();
    bool needBuyAnim = false;                          // it was sold out by the last purchase
};
