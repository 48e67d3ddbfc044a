/*
 * Turns a scroll view into pages: a drag, a button or a direct call ends in MovePage, which sets
 * pageIndex at once and then lets the view's progress follow on a timer. InitData has to come
 * first, as it takes the scroll view and clears the events. The second half deals items out to
 * copied pages; there the order in `items` decides each one's page and numbers, and after an
 * insertion or removal all are dealt out anew.
 */
#include "ui/lists/ScrollPage.h"

#include <algorithm>

#include "core/TimeUtils.h"
#include "engine/Layout.h"
#include "lib/Log.h"
#include "ui/widgets/MyButton.h"
#include "ui/widgets/ObjectPool.h"

void UIScrollPageComponent::Fields(FieldVisitor& field) {
    field("scrollMoveTime", scrollMoveTime);
    field("checkPrecent", checkPrecent);
    field("isCloseDrag", isCloseDrag);
    field("nowMaxPageIndex", nowMaxPageIndex);
}

// Clears all listeners, so screens register theirs after it. isCloseDrag takes effect here only: a
// later change needs another call.
void UIScrollPageComponent::InitData() {
    pageScrollRect = Get<ScrollView>();
    pageScrollRect->inertia = false;              // it glides to its page instead
    RemoveAllEvent();
    for (const auto& [kind, handler] : {std::pair(PointerEvent::Kind::BeginDrag, &UIScrollPageComponent::BeginDrag), std::pair(PointerEvent::Kind::EndDrag, &UIScrollPageComponent::EndDrag)}) {
        // Taken off first, so that a second InitData does not make each drag count twice.
        MyEventTrigger::RemoveTriggerListener(Object(), kind, this);
        if (!isCloseDrag) MyEventTrigger::AddTriggersListener(Object(), kind, this, [this, handler](const PointerEvent& event) { (this->*handler)(event); });
    }
    TakeButtons("NextPageBtn", "PrePageBtn");
}
void UIScrollPageComponent::TakeButtons(const char* next, const char* pre) {
    nextPageBtn = Find<Button>(next);
    prePageBtn = Find<Button>(pre);
    if (nextPageBtn) nextPageBtn->OnClick(this, [this] { NextPageBtn(); });
    if (prePageBtn) prePageBtn->OnClick(this, [this] { PrePageBtn(); });
}
void UIScrollPageComponent::RemoveAllEvent() {
    for (Signal<>& event : eventDic) event.Clear();
}

void UIScrollPageComponent::RefreshPage() {
    if (!Find<ContentFit>("Viewport/Content")) return;  // its size does not follow what it holds
    CallEvent(EventType::OnRefreshPage);
    CheckPageH();
}
void UIScrollPageComponent::InitPage() {
    pageScrollRect->SetProgress(0);
    GoPage(0, true);
}
void UIScrollPageComponent::GoPage(int goPageIndex, bool doMoveAni) {
    MovePage(std::clamp(goPageIndex, 0, std::max(0, GetMaxPageIndex())) - pageIndex, doMoveAni);
}

// pageIndex names the target from here on, while the content is still on its way. At the last page
// a further step raises no OnMoveNext, but the move still runs and brings the content back to its
// place.
void UIScrollPageComponent::MovePage(int addNum, bool doMoveAni) {
    const int last = std::max(0, GetMaxPageIndex()), wanted = pageIndex + addNum;
    pageIndex = std::clamp(wanted, 0, last);
    if (addNum > 0 && wanted <= last) CallEvent(EventType::OnMoveNext);
    if (addNum < 0 && wanted >= 0) CallEvent(EventType::OnMovePre);
    CallEvent(EventType::OnMovePageStart);
    ShowButtons(false, false);
    // The old move must end before `from` is read: two timers would pull the content to different
    // pages.
    TimeUtils::GetInstance().RemoveInterval(moving);
    // Progress runs from 0 to 1 over the pages: of 4, the third has index 2 and stands at 2 / 3.
    const float from = pageScrollRect->Progress(), to = last ? static_cast<float>(pageIndex) / static_cast<float>(last) : 1;
    const auto step = [=, this](float part) {
        pageScrollRect->SetProgress(from + (to - from) * part);
        if (part >= 1) CheckPageH();
        CallEvent(EventType::OnMovePageEnd);
    };
    if (!doMoveAni || scrollMoveTime <= 0) return step(1);
    moving = TimeUtils::GetInstance().AddUpdateInterval(this, [=, time = scrollMoveTime](float passed) { step(passed / time); }, scrollMoveTime);
}
void UIScrollPageComponent::OnDisable() {         // closed half-way: at its page when it opens again
    if (pageScrollRect && (std::exchange(dragging, false) || TimeUtils::GetInstance().Contains(moving))) MovePage(0, false);
}

void UIScrollPageComponent::BeginDrag(const PointerEvent&) {
    CallEvent(EventType::OnBeginDrag);
    TimeUtils::GetInstance().RemoveInterval(moving);
    dragging = true;
    beginDragH = pageScrollRect->Progress();
    ShowButtons(false, false);
}
void UIScrollPageComponent::EndDrag(const PointerEvent&) {
    if (!std::exchange(dragging, false)) return;  // a card has handed on what came here as well
    const int last = GetMaxPageIndex();
    // One page is 1 / last of the progress: with 5 pages and checkPrecent 0.3, a drag beyond 0.3 /
    // 4 = 0.075 turns one page, however long it is. A single page gets 2, more than the whole way,
    // so that it does not turn.
    const float way = pageScrollRect->Progress() - beginDragH, enough = last > 0 ? checkPrecent / static_cast<float>(last) : 2;
    MovePage(way > enough ? 1 : way < -enough ? -1 : 0, true);
    CallEvent(EventType::OnEndDrag);
}

void UIScrollPageComponent::SetMaxPageIndex(int maxPageIndex) {
    nowMaxPageIndex = maxPageIndex;
    ActiveComponent(true);
}
void UIScrollPageComponent::ActiveComponent(bool isActive) {
    pageScrollRect->SetEnabled(isActive);
    CheckPageH();
}
void UIScrollPageComponent::CheckPageH() {
    const bool several = pageScrollRect->Enabled() && GetMaxPageIndex() > 0;
    ShowButtons(several && pageIndex < GetMaxPageIndex(), several && pageIndex > 0);
}
void UIScrollPageComponent::ShowButtons(bool next, bool pre) {
    if (isCloseBtn) return;
    if (nextPageBtn) nextPageBtn->SetActive(next);
    if (prePageBtn) prePageBtn->SetActive(pre);
}

// --- items ---

void BaseCommonUIScrollPageItem::Take(int newPageID, int newIndexID) {
    BeginUse(Object());
    pageID = newPageID;
    indexID = newIndexID;
    Object().name = "item_" + std::to_string(pageID) + "_" + std::to_string(indexID);
}
void BaseCommonUIScrollPageItem::InitData(int newPageID, int newIndexID) {
    Take(newPageID, newIndexID);
    SetActive(true);
    _InitData();
}
// Does not activate: an item hidden with DoActivity stays hidden when it moves.
void BaseCommonUIScrollPageItem::ResetData(int newPageID, int newIndexID) {
    Take(newPageID, newIndexID);
    _ResetData();
}

void CommonUIScrollPage::Fields(FieldVisitor& field) {
    UIScrollPageComponent::Fields(field);
    field("isCloseBtn", isCloseBtn);
    field("pageItem", pageItem);
    field("eachPageMaxItemCount", eachPageMaxItemCount);
}
void CommonUIScrollPage::InitData() {
    UIScrollPageComponent::InitData();
    eachPageNode = &Need("EachPageSet");
    eachPageNode->SetActive(false);
    contentNode = &Need("Viewport/Content");
    for (const char* side : {"PageBtn_Right", "PageBtn_Left", "PageBtn_Top", "PageBtn_Down"})
        if (GameObject* button = Find(side)) button->SetActive(false);
    Get<ScrollView>()->horizontal ? TakeButtons("PageBtn_Right", "PageBtn_Left") : TakeButtons("PageBtn_Down", "PageBtn_Top");
    // It is a divisor below, so 0 must not stay.
    eachPageMaxItemCount = std::max(1, eachPageMaxItemCount);
}
// Counts from the items, so the number given to SetMaxPageIndex has no say here. With 3 to a page,
// 7 items give (7 - 1) / 3 = 2, while 6 give 1.
int CommonUIScrollPage::GetMaxPageIndex() const { return items.empty() ? 0 : (static_cast<int>(items.size()) - 1) / eachPageMaxItemCount; }

// Makes the missing pages up to the wanted one and shows it, as the template they are copied from
// is hidden. Pages are never removed, only hidden, so a later item can use an old one again.
GameObject& CommonUIScrollPage::PageOf(int index) {
    const std::size_t page = static_cast<std::size_t>(index / eachPageMaxItemCount);
    while (pages.size() <= page) {
        GameObject& made = GameObject::Clone(*eachPageNode, contentNode.Get());
        made.name = "page_" + std::to_string(pages.size());
        pages.emplace_back(&made);
    }
    pages[page]->SetActive(true);
    return *pages[page];
}
// For an index in the middle, the items behind it keep their old numbers until DoRefreshPageItem,
// also while _InitData of the new one runs.
CommonUIScrollPage::Item& CommonUIScrollPage::NewItem(int index) {
    Item& item = GameObject::Clone(*pageItem, &PageOf(index)).Need<Item>();
    items.insert(items.begin() + index, &item);
    item.InitData(index / eachPageMaxItemCount, index);
    return item;
}

std::vector<CommonUIScrollPage::Item*> CommonUIScrollPage::CreateItems(int createCount) {
    std::vector<Item*> made;
    for (int i = 0; i < createCount; ++i) made.push_back(&NewItem(static_cast<int>(items.size())));
    RefreshPage();
    InitPage();
    return made;
}
CommonUIScrollPage::Item* CommonUIScrollPage::InsertItem(int index) {
    // The place after the last item is refused as well; CreateItems adds there.
    if (index < 0 || index >= static_cast<int>(items.size())) return nullptr;
    Item& item = NewItem(index);
    DoRefreshPageItem();
    return &item;
}
std::vector<CommonUIScrollPage::Item*> CommonUIScrollPage::RemoveItem(int index) {
    if (index >= 0 && index < static_cast<int>(items.size())) {
        // Destroyed at once, so that its page no longer holds it when the others are dealt out.
        items[index]->Object().DestroyNow();
        items.erase(items.begin() + index);
        DoRefreshPageItem();
    }
    return GetAllPageItems();
}

void CommonUIScrollPage::DoRefreshPageItem() {
    // PageOf shows those still needed: with 3 to a page, going from 7 items to 6 leaves page 2
    // hidden.
    for (const auto& page : pages) page->SetActive(false);
    for (int index = 0; index < static_cast<int>(items.size()); ++index) {
        Item& item = *items[index];
        item.Object().SetParent(&PageOf(index));
        item.ResetData(index / eachPageMaxItemCount, index);
    }
    RefreshPage();
    GoPage(0, true);
}

std::vector<CommonUIScrollPage::Item*> CommonUIScrollPage::GetAllPageItems() const {
    std::vector<Item*> all;
    for (const auto& item : items) all.push_back(item.Get());
    return all;
}
std::vector<CommonUIScrollPage::Item*> CommonUIScrollPage::GetPageItems(int page) const {
    // Hidden pages count too: one that has lost its items gives an empty list without the error.
    if (page < 0 || page >= static_cast<int>(pages.size())) {
        Log::Error("需要获取的界面信息不存在！ pageIndex:" + std::to_string(page));
        return {};
    }
    std::vector<Item*> some = GetAllPageItems();
    std::erase_if(some, [&](const Item* item) { return item->pageID != page; });
    return some;
}
