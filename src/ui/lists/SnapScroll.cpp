/*
 * Brings a scroll view to rest on whole pages: a drag or a button picks a slot of posList, and
 * OnFrame glides there. SnapScroll runs the drag, the slide and the buttons, while its subclasses
 * say through PageAt, Slot and Land what a slot means. ScrollPagesUtil rests on slot 1 and passes
 * three objects round in a ring; in PagesScrollUtil slot and page are the same number. Init has to
 * come first, since it sets rect and posList. While a slide runs, stopMove is false and drags and
 * button clicks are ignored.
 */
#include "ui/lists/SnapScroll.h"

#include <algorithm>
#include <cmath>

#include "engine/Time.h"
#include "lib/Log.h"
#include "ui/widgets/ObjectPool.h"
#include "ui/widgets/UITools.h"

void SnapScroll::Fields(FieldVisitor& field) {
    field("smoothing", smoothing);
    field("sensitivity", sensitivity);
}

void SnapScroll::Begin(bool ishorizontal, int pages, Text* pageIndexText) {
    rect = Get<ScrollView>();
    rect->SetEnabled(false);                      // lets go of a finger that drags it
    rect->SetEnabled(true);
    rect->horizontal = ishorizontal;
    rect->vertical = !ishorizontal;
    rect->inertia = false;                        // it glides to its page instead
    pageCount = pages;
    currentPageIndex = 0;
    pageIndexShows = pageIndexText;
    // Drops the buttons of an earlier use, so InitSwitchPageButton has to follow each Init.
    normal = fast = {};
    isDrag = false;
    stopMove = true;
}

bool SnapScroll::Exists(int page) const {
    if (page >= 0 && page < pageCount) return true;
    Log::Warning("页码不存在");
    return false;
}

void SnapScroll::SetPageIndex(int page) {
    // The new index is stored before listeners hear of it. Buttons and label are refreshed even
    // when the page is the same.
    const bool changed = std::exchange(currentPageIndex, page) != page;
    CheckAllButton();
    if (changed) OnPageChanged.Raise(page);
}

void SnapScroll::InitSwitchPageButton(bool isFastSwitchMode, Button& prevButton, Button& nextButton) {
    (isFastSwitchMode ? fast : normal) = {&prevButton, &nextButton};
    const auto bind = [&](Button& button, int way) {
        button.OnClick(this, [=, this] {
            if (!stopMove) return;
            if (isFastSwitchMode) Jump(way < 0 ? 0 : pageCount - 1);
            else if (Exists(currentPageIndex + way)) SlideTo(Slot() + way);
        });
    };
    bind(prevButton, -1);
    bind(nextButton, 1);
    CheckAllButton();
}
void SnapScroll::CheckAllButton() {
    for (const PageButtons& pair : {normal, fast}) {
        if (pair.prev) pair.prev->SetActive(currentPageIndex > 0);
        if (pair.next) pair.next->SetActive(currentPageIndex < pageCount - 1);
    }
    // The first of five pages reads "1/5"; without pages the range shrinks to 0 and it reads
    // "0/0".
    if (pageIndexShows) pageIndexShows->SetText(std::to_string(std::clamp(currentPageIndex + 1, std::min(1, pageCount), pageCount)) + "/" + std::to_string(pageCount));
}

void SnapScroll::OnBeginDrag(const PointerEvent&) {
    if (!rect || !stopMove || posList.empty()) return;
    isDrag = true;
    startDrag = rect->Progress();
}
// The nearest page to where the drag would have gone on to; the one it rests on when another is just as near.
void SnapScroll::OnEndDrag(const PointerEvent&) {
    if (!std::exchange(isDrag, false)) return;
    // With a sensitivity of 0.5, a drag from 0.5 to 0.7 aims at 0.8. Of the slots 0, 0.5 and 1 the
    // last is nearest, so it turns the page; a drag to 0.6 aims at 0.65 and falls back to the
    // middle.
    const float now = rect->Progress(), aim = std::clamp(now + (now - startDrag) * sensitivity, 0.0f, 1.0f);
    const auto distance = [&](int slot) { return std::abs(posList[slot] - aim); };
    int best = Slot();
    // Slots without a page are passed over: on page 0 of the ring, slot 0 would be page -1.
    for (int slot = 0; slot < static_cast<int>(posList.size()); ++slot)
        if (PageAt(slot) >= 0 && PageAt(slot) < pageCount && distance(slot) < distance(best)) best = slot;
    SlideTo(best);
}

void SnapScroll::SlideTo(int slot) {
    target = slot;
    startTime = 0;
    stopMove = isDrag = false;
    rect->SetEnabled(false);                      // no drag meanwhile
}
void SnapScroll::EndSlide() {
    // Enables the view only if a slide had disabled it.
    if (!std::exchange(stopMove, true)) rect->SetEnabled(true);
}
void SnapScroll::OnFrame() {
    if (stopMove) return;
    startTime += Seconds();
    // Each frame covers a growing share of the way that is left. With a smoothing of 2 the share
    // is 0.2 after 0.1 seconds and 1 after half a second, which lands exactly on the slot.
    const float part = std::min(1.0f, startTime * smoothing), now = rect->Progress();
    rect->SetProgress(now + (posList[target] - now) * part);
    if (part < 1) return;
    // The slide ends before Land and the signal, so that their listeners find StopMove true and
    // can start the next one.
    EndSlide();
    Land(target);
    OnScrollEnd.Raise(currentPageIndex);
}
void SnapScroll::OnDisable() {                    // closed half-way: at rest when it opens again
    if (!rect || (stopMove && !isDrag)) return;
    EndSlide();
    // PagesScrollUtil already counts the target as its page and so arrives there; ScrollPagesUtil
    // returns to the middle and stays on its old page.
    rect->SetProgress(posList[Slot()]);
    isDrag = false;
}

// --- three page objects ---

void ScrollPagesUtil::Show(int pageTotal, const Owner& owner, RowFill::Call call, Text* pageIndexText) {
    // Has to be set before GoAim, which fills the objects.
    fill.Set(owner, std::move(call));
    const ScrollView& view = *Get<ScrollView>();
    Init(view.horizontal, view.content->Children(), pageTotal, pageIndexText);
    GoAim(0);
}
void ScrollPagesUtil::Init(bool ishorizontal, const std::vector<GameObject*>& panel, int pageTotal, Text* pageIndexText) {
    Begin(ishorizontal, pageTotal, pageIndexText);
    if (panel.size() != PagePrefCount) Log::Warning("!!!ScrollPagesUtil绑定对象不符合要求!!!!!");
    PagesPool.assign(panel.begin(), panel.end());
    posList = {0, 0.5f, 1};
    rect->SetProgress(0.5f);
    CheckAllButton();
}
float ScrollPagesUtil::Seconds() const { return Time::UnscaledDelta(); }

void ScrollPagesUtil::Load(int page, int object) {  // one that fails leaves the others
    GameObject& shown = PageObject(object);
    BeginUse(shown);
    Guard("ScrollPagesUtil", [&] { OnLoadPage.Raise(page, object); });
    if (!fill) return;
    // Here pages count from 1, so 0 and pageCount + 1 are the empty neighbours of the first and
    // last page. The row filler gets its index from 0.
    const bool exists = page >= 1 && page <= pageCount;
    CommonUtils::SetCanvasShow(shown, exists);
    if (exists) fill(shown, page - 1);
}
void ScrollPagesUtil::jumpPageTo(int page) {
    // While objects are being filled, a listener that asks for another jump is turned away.
    if (incase || !Exists(page)) return CheckAllButton();
    incase = true;
    // For page 4, counted from 0, the objects get 4, 5 and 6, counted from 1, which puts the
    // wanted page in the middle.
    for (int object = 0; object < PagePrefCount; ++object) Load(page + object, object);
    incase = false;
    EndSlide();
    rect->SetProgress(0.5f);
    SetPageIndex(page);
}
void ScrollPagesUtil::GoTo(int aim) {
    if (aim >= -1 && aim <= 1 && StopMove() && Exists(currentPageIndex + aim)) SlideTo(1 + aim);
}
void ScrollPagesUtil::GoPage(int toPage) {
    if (toPage == currentPageIndex || !StopMove() || !Exists(toPage)) return;
    const int way = toPage < currentPageIndex ? -1 : 1;
    // From page 0 to 7 it jumps to 6 and slides on to 7. Listeners of OnPageChanged hear of both.
    jumpPageTo(toPage - way);
    GoTo(way);
}

// The page that came into view becomes the middle one; the one that is furthest now is filled for the other side.
void ScrollPagesUtil::Land(int slot) {
    const int way = slot - 1;
    if (way == 0 || PagesPool.size() != PagePrefCount) return;
    // The order of siblings and that of PagesPool must change together, because objects are filled
    // by their place in the pool. Setting the progress back to the middle then makes up for the
    // moved object.
    if (way > 0) {
        PagesPool.front()->SetAsLastSibling();
        std::rotate(PagesPool.begin(), PagesPool.begin() + 1, PagesPool.end());
    } else {
        PagesPool.back()->SetAsFirstSibling();
        std::rotate(PagesPool.begin(), PagesPool.end() - 1, PagesPool.end());
    }
    rect->SetProgress(0.5f);
    const int page = currentPageIndex + way;
    // Sliding on from page 4 makes page 5 the current one and loads 7, counted from 1, into object
    // 2. Sliding back makes it 3 and loads 3 into object 0.
    Load(page + 1 + way, 1 + way);
    SetPageIndex(page);
}

// --- all pages ---

void PagesScrollUtil::Fields(FieldVisitor& field) {
    SnapScroll::Fields(field);
    field("middleCenter", middleCenter);
}
float PagesScrollUtil::Seconds() const { return Time::Delta(); }

void PagesScrollUtil::Init(bool ishorizontal, GameObject* pageTipsContent, Text* pageIndexText) {
    Begin(ishorizontal, Get<ScrollView>()->content->ChildCount(), pageIndexText);
    posList.clear();
    // Five pages rest at 0, 0.25, 0.5, 0.75 and 1. The max keeps a single page from dividing by
    // zero.
    for (int page = 0; page < pageCount; ++page) posList.push_back(static_cast<float>(page) / static_cast<float>(std::max(1, pageCount - 1)));
    if (middleCenter) {
        posList = {0.03017f, 0.464f, 0.89786f};
        pageCount = std::min(pageCount, 3);
    }
    rect->SetProgress(0);
    // Comes after pageCount is final, as it makes one dot for each page.
    LoadPageTips(pageTipsContent);
    CheckAllButton();
    if (middleCenter) pageTo(1);
}

void PagesScrollUtil::LoadPageTips(GameObject* container) {
    for (const auto& dot : std::exchange(page2dot, {}))
        if (dot) ObjectPool::Instance().Unspawn(&dot->Object());
    for (int page = 0; container && page < pageCount; ++page) {
        GameObject* dot = ObjectPool::Instance().SpawnUIObj("/Common", "Dot");
        if (!dot) return;
        dot->SetParent(container);
        page2dot.emplace_back(dot->Get<Toggle>());
        page2dot.back()->SetSilently(page == currentPageIndex);
    }
}
void PagesScrollUtil::SetPageIndex(int page) {
    // The dots change first, so listeners of OnPageChanged see them up to date.
    for (std::size_t i = 0; i < page2dot.size(); ++i)
        if (page2dot[i]) page2dot[i]->SetSilently(static_cast<int>(i) == page);
    SnapScroll::SetPageIndex(page);
}

void PagesScrollUtil::SlideTo(int slot) {
    SnapScroll::SlideTo(slot);
    SetPageIndex(slot);                           // the dots don't wait for the slide
}
void PagesScrollUtil::pageTo(int index) {
    if (!Exists(index)) return CheckAllButton();
    if (!StopMove() && index == currentPageIndex) return;  // on its way there
    // A jump to another page breaks off a running slide.
    EndSlide();
    rect->SetProgress(posList.at(index));
    SetPageIndex(index);
}
void PagesScrollUtil::GoTo2(int aim) {
    if (StopMove() && Exists(currentPageIndex + aim)) SlideTo(currentPageIndex + aim);
}
