/*
 * Keeps the list of open activities, a tab for each, and the pages made so far. Entering fills the
 * tabs and selects one; from then on Follow compares the list with what is open each second and
 * rebuilds the tabs when it differs. Select is the way by which a page changes: it hides the old
 * one, makes the new one if needed and refreshes the tabs. While the lock from Play is held or
 * something covers the menu, Follow does nothing, and catches up later.
 */
#include "game/activity/centre/ActivityMenu.h"

#include <algorithm>

#include "core/GameManager.h"
#include "core/SceneManager.h"
#include "core/TimeUtils.h"
#include "data/ResManager.h"
#include "engine/Controls.h"
#include "engine/Layout.h"
#include "engine/Template.h"
#include "game/activity/ActivityExtendPlayerData.h"
#include "game/activity/ActivityPlayerData.h"
#include "game/activity/centre/ActivityHostPages.h"
#include "lib/Log.h"

void ActivityMenu::InitData() {
    OnTap("Content/TipBtn", [this] {
        if (const auto* page = SelectedPage()) SceneManager::GetInstance().PushUIPanel("Activity/CommonTipMenu", {*page->GetActivityData().activityTip});
    });
    Need<Button>("ReturnBtn").RestWhile(playing_, this);
    Need<ScrollView>("Content/LeftNode/LeftBtnScoll").onScroll.Add(this, [this](Vec2) { ShowHints(); });
}

void ActivityMenu::DoOnEntering(const Args& args) {
    // Must be set before the tabs are filled, because OpenOnes asks for the activities of this
    // group.
    activityGroupTypeEnum = static_cast<ActivityGroupTypeEnum>(Arg<int>(args, 1).value_or(0));
    covered_ = false;
    playing_.Renew();
    RefrashBaseInfo();
    const std::string wanted = Arg<std::string>(args, 0).value_or("");
    // An activity without a tab gives way to the first open one. With nothing open the id goes
    // through as it is, and Select then finds no row and clears the choice.
    Select(Tab(wanted) || open_.empty() ? wanted : open_.front()->activityID, true);
    TimeUtils::GetInstance().AddInterval(Showing(), [this](int) { Follow(); }, {.time = 1});
    for (Signal<>* changed : {&Data<ActivityPlayerData>().Changed, &Data<ActivityExtendPlayerData>().Changed})  // another day, perhaps
        changed->Add(Showing(), [this] { DoOnNewData(); });
}
// Also below a pop-up: the page is seen there.
void ActivityMenu::DoOnNewData() {
    // Remembered for the lock's callback, which calls this method again once the game is over.
    // That second call finds nobody playing and so clears the mark.
    isBehind_ = IsPlaying();                     // the page follows when its game is over
    Follow();
    if (BaseActivityPageType* page = SelectedPage(); page && !isBehind_) page->UpdateInfo();
}
void ActivityMenu::DoOnPausing(UIBase* pausedBy) {
    covered_ = true;
    UIBase::DoOnPausing(pausedBy);
}
void ActivityMenu::DoOnResuming() {
    UIBase::DoOnResuming();
    // Cleared before Follow, which would otherwise return at once.
    covered_ = false;
    if (BaseActivityPageType* page = SelectedPage()) page->DoOnResume();
    Follow();
}
void ActivityMenu::DoOnExiting() {
    // Hidden before the id is cleared, since SelectedPage finds the page by that id. With the id
    // empty, entering again sets the page up anew even for the same activity.
    if (BaseActivityPageType* page = SelectedPage()) page->DoHide();
    nowSelectActivityID.clear();
    isBehind_ = false;
}

// --- the tabs ---

std::vector<const ActivityData*> ActivityMenu::OpenOnes() const {
    std::vector<const ActivityData*> open;
    for (const auto& row : Table<ActivityLoader>().GetActivityDataList(activityGroupTypeEnum))
        if (row->HasPage() && Table<ActivityLoader>().CheckActivityActive(*row)) open.push_back(row.get());
    return open;
}
void ActivityMenu::Follow() {
    if (covered_ || IsPlaying()) return;
    // Compares the rows by pointer and in order. The same list needs no new tabs, only fresh looks
    // and dots.
    if (OpenOnes() == open_) return UpdateTabs();
    RefrashBaseInfo();
    // The chosen activity has ended, so the first open one takes its place. If the choice is still
    // there, its page is left as it is.
    if (!Tab(nowSelectActivityID)) Select(open_.empty() ? "" : open_.front()->activityID, true);
}
void ActivityMenu::RefrashBaseInfo() {
    open_ = OpenOnes();
    GameObject& list = Need("Content/LeftNode/LeftBtnScoll/Viewport/Content");
    // Tabs are added but not destroyed; those left over are hidden below. Tab i belongs to row i
    // of open_, and Tab() and ShowHints rely on that.
    while (tabs_.size() < open_.size()) {
        tabs_.emplace_back(Templates::Instantiate("Activity/ActivityBtn", &list)->Get<ActivityBtn>());
        tabs_.back()->InitData(*this);
    }
    for (std::size_t i = 0; i < tabs_.size(); ++i) i < open_.size() ? tabs_[i]->DoInitInfo(*open_[i]) : tabs_[i]->DoHide();
    Need("Content/None").SetActive(open_.empty());
    ShowHints();
}
void ActivityMenu::UpdateTabs() {
    for (const auto& tab : tabs_)
        if (tab->IsShown()) tab->UpdateInfo();
    ShowHints();
}
ActivityBtn* ActivityMenu::Tab(const std::string& id) const {
    const auto found = std::ranges::find(open_, id, &ActivityData::activityID);
    // The place in open_ is also the place in tabs_.
    return found == open_.end() ? nullptr : tabs_[found - open_.begin()].Get();
}
std::vector<std::string> ActivityMenu::Tabs() const {
    std::vector<std::string> ids;
    for (const ActivityData* row : open_) ids.push_back(row->activityID);
    return ids;
}

void ActivityMenu::Select(const std::string& id, bool scrollsThere) {
    const auto row = std::ranges::find(open_, id, &ActivityData::activityID);
    // With no such row the old page is hidden here, while its id is still known; the id is cleared
    // after that.
    if (row != open_.end()) OnChangeSelectItem(**row);
    else if (BaseActivityPageType* old = SelectedPage()) old->DoHide();
    if (row == open_.end()) nowSelectActivityID.clear();
    ShowTip();
    // The place becomes a share of the way down: the third of five tabs gives 2 / 4 = 0.5. Asking
    // for more than one tab keeps the divisor from being 0.
    if (scrollsThere && open_.size() > 1) Need<ScrollView>("Content/LeftNode/LeftBtnScoll").SetProgress(static_cast<float>(row - open_.begin()) / static_cast<float>(open_.size() - 1));
    UpdateTabs();
}
void ActivityMenu::OnChangeSelectItem(const ActivityData& row) {
    // Tapping the chosen tab again does not set its page up anew.
    if (row.activityID == nowSelectActivityID) return;
    // Must come before the new id is stored, or SelectedPage would no longer find the old page.
    if (BaseActivityPageType* old = SelectedPage()) old->DoHide();
    nowSelectActivityID = row.activityID;
    BaseActivityPageType* page = SelectedPage();
    // A page is made at the first visit and kept by activity, so later visits only fill it again.
    if (!page) page = CreateActivityPage(row);
    // Without a page the activity still counts as chosen: its tab is lit and SelectedPage gives
    // null.
    if (!page) return;
    page->DoInitInfo(row);
    page->UpdateInfo();
}
BaseActivityPageType* ActivityMenu::CreateActivityPage(const ActivityData& row) {
    GameObject* node = Templates::Instantiate(row.Page(), &Need("Content/PageParent"));
    auto* page = node ? node->Get<BaseActivityPageType>() : nullptr;
    if (!page) return nullptr;
    node->name = "Page_" + row.activityID;
    // Stored before InitData, so the page can already be found by its id while it sets itself up.
    allActivityPageDic[row.activityID] = page;
    page->InitData(*this);
    return page;
}
BaseActivityPageType* ActivityMenu::Page(const std::string& id) const {
    const auto found = allActivityPageDic.find(id);
    return found == allActivityPageDic.end() ? nullptr : found->second.Get();
}
BaseActivityPageType* ActivityMenu::SelectedPage() const { return Page(nowSelectActivityID); }

bool ActivityMenu::TryOpenActivityByActivityID(const std::string& id, bool scrollsThere) {
    if (!Tab(id)) return false;
    Select(id, scrollsThere);
    return true;
}
bool ActivityMenu::TryOpenDaruVodaVovActivity() {
    const auto row = std::ranges::find(open_, ActivityTypeEnum::Type_21, &ActivityData::activityType);
    return row != open_.end() && TryOpenActivityByActivityID((*row)->activityID);
}
void ActivityMenu::UpdateActivityInfo(const std::string& id) {
    // A hidden page is skipped, as OnChangeSelectItem updates it when it is chosen again. The tab
    // is refreshed either way.
    if (BaseActivityPageType* page = Page(id); page && page->IsShown()) page->UpdateInfo();
    UpdateBtn(id);
}
void ActivityMenu::UpdateBtn(const std::string& id) {
    if (ActivityBtn* tab = Tab(id)) tab->UpdateInfo();
    ShowHints();
}

Lock::Hold ActivityMenu::Play() {
    // Taken before ShowTip, which asks IsPlaying to decide what is hidden. When the hold ends, the
    // lock's callback calls ShowTip again and brings the buttons back.
    const Lock::Hold hold = playing_.Take();
    ShowTip();
    return hold;
}
void ActivityMenu::ShowTip() {
    const BaseActivityPageType* page = SelectedPage();
    Need("Content/TipBtn").SetActive(page && page->GetActivityData().activityTip && !IsPlaying());
    Need("ReturnBtn").SetActive(!IsPlaying());
    Need("Content/LeftNode/CloseBtn").SetActive(IsPlaying());
}

// --- red dots out of view: an arrow above and one below lead to them ---

void ActivityMenu::ShowHints() {
    const auto& scroll = Need<ScrollView>("Content/LeftNode/LeftBtnScoll");
    // Takes all rows as equally high. The lower limit of 1 avoids dividing by 0 when no tab is
    // open.
    const float row = scroll.content->Size().y / std::max(1.0f, static_cast<float>(open_.size())), view = scroll.viewport->Size().y;
    // How far the content is scrolled: with 1000 of content, a view of 400 and progress 0.5, the
    // view begins at 300 and ends at 700.
    const float top = scroll.Progress() * std::max(0.0f, scroll.content->Size().y - view);
    int above = -1, below = -1;
    bool isInView = false;
    for (int i = 0; i < static_cast<int>(open_.size()); ++i) {
        if (!tabs_[i]->IsRD()) continue;
        // The middle of the tab decides whether it is seen. With rows of 100, tab 1 lies at 150,
        // above that view, and tab 8 at 850, below it.
        const float middle = (static_cast<float>(i) + 0.5f) * row;
        if (middle < top) above = i;
        else if (middle > top + view) below = i;
        else isInView = true;
    }
    for (const auto& [hint, target] : {std::pair("TRD", above), std::pair("BRD", below)}) {
        auto& arrow = Need<Button>("Content/LeftNode/LeftBtnScoll/Ex/" + std::string(hint));
        // One dot in view is enough to hide both arrows.
        arrow.SetActive(target >= 0 && !isInView);
        // The target is captured by value, so the tap leads to the tab found in this pass; each
        // pass sets it again.
        arrow.OnClick(this, [this, target] { ScrollTo(target); });
    }
}
void ActivityMenu::ScrollTo(int index) {
    auto& scroll = Need<ScrollView>("Content/LeftNode/LeftBtnScoll");
    const float height = scroll.content->Size().y, view = scroll.viewport->Size().y, row = height / static_cast<float>(open_.size());
    // Brings the tab's middle to the middle of the view. With 1000 of content, a view of 400 and
    // ten tabs, tab 5 gives (550 - 200) / 600, about 0.58; tab 8 would give 1.08 and is held at 1.
    // Content that fits the view is not scrolled, which also keeps the divisor above 0.
    if (height > view) scroll.SetProgress(std::clamp(((static_cast<float>(index) + 0.5f) * row - view / 2) / (height - view), 0.0f, 1.0f));
    ShowHints();
}
