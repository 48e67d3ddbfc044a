// What the tabs, pages and rows of the store have in common.
#pragma once
#include <functional>
#include <vector>

#include "engine/GameObject.h"
#include "game/store/StoreLoader.h"
#include "lib/Lock.h"

class NewStoreMenu;

// One tab at a time is shown. What it listens to or asks for meanwhile belongs to Showing().
class BaseStoreTab : public Component {
public:
    virtual int GetId() const = 0;
    virtual bool IsOpen() const { return true; }       // else it has no button
    virtual void InitData() {}            // once
    virtual void DoShowTab();
    virtual void DoHideTab();
    virtual void DoRefreshTab() {}                     // a new day, or paid goods have come
    virtual std::vector<std::string> MoreRules() const { return {}; }  // what its help says besides the table
    const Life& Showing() const { return showing_; }

protected:
    NewStoreMenu& Menu() const;
    static bool IsShowingPurchase();                   // its row draws the page anew at the end

private:
    Life showing_;
};

class IStorePage {
public:
    virtual ~IStorePage() = default;
    virtual void SortAndInitPage() = 0;                // after a change: rows in their new order
};

// A row of a page.
class BaseStoreItem : public Component {
public:
    virtual void InitData(IStorePage& page) { storePage = &page; }
    virtual void RefreshInfo(const ShopItemPtr& item) { baseShopItem = item; }

protected:
    // For money, or without. The page is drawn anew when all that the purchase shows is over.
    void DoBuy_Cost(std::function<void()> bought = nullptr);
    IStorePage* storePage = nullptr;                   // it owns the row
    ShopItemPtr baseShopItem;
    Lock buying_;
};
