// The store's pages of goods: packs and things by whole pages, limited gifts one below the other.
#pragma once
#include "game/store/menu/StoreTab.h"

// A page of a kind: its rows stand in views of so many each.
class StorePage : public Component, public IStorePage {
public:
    void Fields(FieldVisitor& field) override;
    void InitData(int page);                           // 202
    void SortAndInitPage() override;
    int LastView() const { return lastView_; }

private:
    ShopPageDataType shopPageType{};
    Ref<GameObject> ItemObject, View;                  // what a row looks like, and what it stands in
    int maxPageItemNum = 3;
    int lastView_ = 0;
    std::vector<Ref<GameObject>> views_;
    std::vector<Ref<BaseStoreItem>> storeItems;
};

// Pages of that kind, chosen with buttons above them.
class BaseStoreTab_UIScrollPageComponet : public BaseStoreTab {
public:
    void InitData() override;
    void DoShowTab() override;
    void DoRefreshTab() override;

protected:
    virtual int FirstPage() const { return 1; }

private:
    void OnChangePage(int page);
    int nowSelectPage = 0;
};
class Store_Tab_2 : public BaseStoreTab_UIScrollPageComponet {  // crystals and tickets
public:
    int GetId() const override { return 2; }

protected:
    int FirstPage() const override { return 2; }
};
class Store_Tab_3 : public BaseStoreTab_UIScrollPageComponet {  // things
public:
    int GetId() const override { return 3; }
};

// Limited gifts of one kind. It is there while something on it can be bought, or waits to be taken.
class Store_Page_5_Base : public Component, public IStorePage {
public:
    void Fields(FieldVisitor& field) override { field("ItemObject", ItemObject); }
    void InitData(int group);                          // its place in the tab
    void SortAndInitPage() override;
    void SetSevenInfo();                               // days with a purchase, and the prize for seven of them
    void OnFrame() override;

private:
    void SetTimeInfo();
    void OnClickGetContinousRwd();
    bool IsDaily() const { return shopPageShowType == ShopPageShowType::Gift_Page_DayLimit; }
    int group_ = 0;
    ShopPageShowType shopPageShowType{};
    Ref<GameObject> ItemObject;
    std::vector<Ref<BaseStoreItem>> storeItems;
    std::int64_t shownSecond_ = 0;
    bool wasOpen_ = false;                             // the days' series
    Lock claiming_;
};
class Store_Tab_5 : public BaseStoreTab {
public:
    int GetId() const override { return 5; }
    void InitData() override;
    void DoShowTab() override;
    void DoRefreshTab() override;

private:
    void ShowPages();
};
