// A scroll view as a row of whole pages, flipped by dragging or with buttons.
#pragma once
#include <array>

#include "engine/Controls.h"

enum class UIScrollPageComponentEventType {
    OnRefreshPage = 0,    // the content has been laid out anew
    OnMovePageStart = 1,
    OnMovePageEnd = 2,    // after every step of a move
    OnBeginDrag = 3,
    OnEndDrag = 4,        // the page moves to its place
    OnMoveNext = 5,
    OnMovePre = 6
};

// On the node of the scroll view, with "NextPageBtn" and "PrePageBtn" in it. The screen fills the content, and says which page is
// the last.
class UIScrollPageComponent : public Component {
public:
    using EventType = UIScrollPageComponentEventType;
    float scrollMoveTime = 0.3f;
    float checkPrecent = 0.3f;                    // of a page: a longer drag turns it
    bool isCloseDrag = false;
    void Fields(FieldVisitor& field) override;
    void OnDisable() override;
    virtual void InitData();

    void RegisterEvent(EventType eventType, const Owner& owner, std::function<void()> call) { Event(eventType).Add(owner, std::move(call)); }
    void RemoveEvent(EventType eventType, const Owner& owner) { Event(eventType).Remove(owner); }
    void RemoveEvent(EventType eventType) { Event(eventType).Clear(); }
    void RemoveAllEvent();
    void CallEvent(EventType eventType) { Event(eventType).Raise(); }

    void RefreshPage();                           // the content has changed
    void InitPage();                              // to the first page
    void GoPage(int goPageIndex, bool doMoveAni);
    void MovePage(int addNum, bool doMoveAni);
    void NextPageBtn() { MovePage(1, true); }
    void PrePageBtn() { MovePage(-1, true); }
    void BeginDrag(const PointerEvent& event);    // public: for cells that take the drags themselves
    void EndDrag(const PointerEvent& event);
    int GetNowPageIndex() const { return pageIndex; }
    virtual int GetMaxPageIndex() const { return nowMaxPageIndex; }
    void SetMaxPageIndex(int maxPageIndex);
    void ActiveComponent(bool isActive);
    void CheckPageH();                            // shows the buttons that lead somewhere

protected:
    void TakeButtons(const char* next, const char* pre);
    bool isCloseBtn = false;                      // somebody else shows the buttons

private:
    Signal<>& Event(EventType eventType) { return eventDic.at(static_cast<std::size_t>(eventType)); }
    void ShowButtons(bool next, bool pre);
    std::array<Signal<>, 7> eventDic;
    Ref<ScrollView> pageScrollRect;
    Ref<Button> nextPageBtn, prePageBtn;
    int nowMaxPageIndex = 3, pageIndex = 0;
    bool dragging = false;
    float beginDragH = 0;
    std::string moving;                           // the timer of the running move
};

class BaseCommonUIScrollPageItem : public Component {
public:
    int pageID = 0, indexID = 0;                  // its page; its place among all items
    virtual void _InitData() {}                   // new
    virtual void _ResetData() {}                  // at another place
    void InitData(int newPageID, int newIndexID);
    void ResetData(int newPageID, int newIndexID);
    void DoActivity(bool active) { SetActive(active); }
    void DoDestroy() { Object().Destroy(); }

private:
    void Take(int newPageID, int newIndexID);
};

// The same with items that it deals out to its pages itself; pages are copies of its child "EachPageSet". Its buttons are "PageBtn_Right"
// and "PageBtn_Left", or "PageBtn_Down" and "PageBtn_Top" where it scrolls downwards.
class CommonUIScrollPage : public UIScrollPageComponent {
public:
    using Item = BaseCommonUIScrollPageItem;
    int eachPageMaxItemCount = 3;
    void Fields(FieldVisitor& field) override;
    void InitData() override;
    int GetMaxPageIndex() const override;

    std::vector<Item*> CreateItems(int createCount);   // at the end; shows the first page
    Item* InsertItem(int index);                  // before the one that is there; null when none is
    std::vector<Item*> RemoveItem(int index);     // gives those that remain
    std::vector<Item*> GetAllPageItems() const;
    std::vector<Item*> GetPageItems(int page) const;
    void DoRefreshPageItem();                     // deals all items out again, and shows the first page

private:
    Item& NewItem(int index);
    GameObject& PageOf(int index);
    Ref<GameObject> pageItem, eachPageNode, contentNode;
    std::vector<Ref<Item>> items;
    std::vector<Ref<GameObject>> pages;
};
