/*
 * Draws three pages for new players and the read reward that two of them share. The task page
 * shows one day at a time and a row of rewards for points, and redraws marks and points when a
 * task message arrives. The store page links to places in the store and counts down a limited
 * gift, and the handbook fills its cards from a table. In the tables days, pages, cards and steps
 * count from 1, while child objects count from 0, hence the many i + 1 and day - 1.
 */
#include "game/activity/pages/GuidePages.h"

#include <algorithm>

#include "core/ClientMessageConst.h"
#include "core/DateUtils.h"
#include "core/GameManager.h"
#include "core/QEventSystem.h"
#include "core/SceneManager.h"
#include "core/TimeUtils.h"
#include "data/ResManager.h"
#include "engine/Canvas.h"
#include "engine/Controls.h"
#include "engine/Template.h"
#include "game/activity/ActivityPlayerData.h"
#include "game/activity/centre/ActivityMenu.h"
#include "game/cats/PlayerCatsData.h"
#include "game/messages/MessageManager.h"
#include "game/newguide/NewGuidePlayerData.h"
#include "game/newguide/NewGuideTaskBar.h"
#include "game/store/QuickStoreMenus.h"
#include "game/store/RewardCells.h"
#include "game/store/StorePlayerData.h"
#include "ui/menus/UIConstant.h"
#include "ui/widgets/UITools.h"

namespace {
NewGuidePlayerData& Event() { return Data<NewGuidePlayerData>(); }
}  // namespace

// The number counts from 0, so callers pass day - 1 or page - 1. One outside the row leaves no tab
// chosen.
void ShowChosen(const GameObject& tabs, int chosen) {
    for (int i = 0; i < tabs.ChildCount(); ++i) {
        tabs.Child(i).Need("On").SetActive(i == chosen);
        tabs.Child(i).Need("Off").SetActive(i != chosen);
    }
}

// Draws the button and ties its tap in one go, then calls itself when the request is answered, so
// the button turns to its taken look without a redraw of the whole page.
void ReadReward::Show(const BaseActivityPageType& page) {
    const std::string id = page.GetActivityData().activityID;
    const bool isRead = Data<ActivityPlayerData>().IsCheckPage(id);
    Need("En").SetActive(!isRead);
    Need("Un").SetActive(isRead);
    Need<Button>("").interactable = !isRead;
    Need<Button>("").OnClick(this, [this, &page, id] {
        Data<ActivityPlayerData>().ReqCheckPage(id, {page.Showing(), [this, &page, id, work = page.Menu().Work()](const Json&) {
            Show(page);
            page.Menu().UpdateBtn(id);
        }});
    });
}

// --- the tasks ---

void ActivityPageType_9::_InitData() {
    const GameObject& tabs = Need("BottomBar/PageTabs");
    // The row of tabs must have at least seven children, as this loop does not ask for their
    // count.
    for (int i = 0; i < LastDay; ++i) {
        tabs.Child(i).Need<Text>("On/Text").SetText("第" + std::to_string(i + 1) + "天");
        tabs.Child(i).Need<Text>("Off/Text").SetText("第" + std::to_string(i + 1) + "天");
        tabs.Child(i).Need<Button>().OnClick(this, [this, i] { SwitchPage(i + 1); });
    }
    // The answer draws nothing itself. The points are drawn again by the UpdateNewGuideTask
    // message, for which _DoShow registers.
    OnTap("BottomBar/GetAllProcessRwd", [this] { Event().Req_GetAllProcessRwd(Showing(), [work = Work()](const Json&) {}); });
    OnTap("TopBar/CrystalBar/AddCrystal", [] { SceneManager::GetInstance().PushUIPanel("TimeGift/TimeGiftStore", {1}); });
    Need("TopBar/CrystalBar/AddCrystal").SetActive(SceneManager::HasMenu("TimeGift/TimeGiftStore"));
}
void ActivityPageType_9::_DoShow() {
    // Marks, points and tab follow the message, but the task list is not filled here; on this page
    // that happens only in SwitchPage.
    QEventSystem::GetInstance().Register(ClientMessageConst::UpdateNewGuideTask, Showing(), [this](int, const Json&) {
        SetTadsRd();
        SetProcessRwd();
        UpdateTab();
    });
    const auto count = [this] { Need<Text>("TopBar/TimeTip/Text").SetText(Event().GetLeftTime()); };
    // Called once by hand, so that the time is right from the start and does not wait for the
    // interval.
    count();
    TimeUtils::GetInstance().AddInterval(Showing(), [count](int) { count(); }, {.time = 1});
    // 0 stands for no day chosen yet, so the next _UpdateInfo goes to the current day. Later
    // updates keep the day that the player has picked.
    onShowDay = 0;
}
void ActivityPageType_9::_UpdateInfo() {
    // A day outside 1 to 7 falls back to the last: day 3 opens tab 3, but day 0 and day 9 both
    // open tab 7.
    const int today = Event().currDay >= 1 && Event().currDay <= LastDay ? Event().currDay : LastDay;
    SwitchPage(onShowDay ? onShowDay : today);
    SetProcessRwd();
    SetTadsRd();
}

void ActivityPageType_9::SwitchPage(int day) {
    onShowDay = day;
    ShowChosen(Need("BottomBar/PageTabs"), day - 1);
    NewGuideTaskBar::Fill(Need<ScrollView>("BottomBar/TaskView/Scroll View"), day);
}
void ActivityPageType_9::SetTadsRd() const {
    const GameObject& tabs = Need("BottomBar/PageTabs");
    for (int i = 0; i < LastDay; ++i) tabs.Child(i).Need("RD").SetActive(MessageManager::GetInstance().CheckRedDotMessageKey(RD_22(i + 1)));
}

// --- the points ---

void ActivityPageType_9::SetProcessRwd() const {
    // The place of a child gives the id of its step: the first child is "1". A child whose step is
    // absent or has no rewards is hidden, and the others keep their places.
    const GameObject& view = Need("BottomBar/ProcessView");
    for (int i = 0; i < view.ChildCount(); ++i) {
        const std::string id = std::to_string(i + 1);
        const NewGuideProcess* step = Table<NewGuideLoader>().GetProcessCfg(id);
        view.Child(i).SetActive(step && !step->rewardList.empty());
        if (!step || step->rewardList.empty()) continue;
        const bool isTaken = Event().IsProcessRcvd(id);
        // With 60 points a step at 50 is reached and can be taken until it is marked as received;
        // a step at 80 can't be.
        const bool isReached = Event().processPoint >= step->process, canTake = isReached && !isTaken;
        GameObject& card = view.Child(i).Need("Rwd");
        // A taken step shows the list just as the table has it. Before that the list goes through
        // AsTheyCome with the cats unlocked so far, so it can differ from player to player.
        ShowRewards(card.Need("Rewards"), isTaken ? step->rewardList : PlayerCatsData::AsTheyCome(step->rewardList, Data<PlayerCatsData>().GetUnlockedCatList()));
        card.Need("Rewards").GetOrAdd<CanvasGroup>().blocksRays = !canTake;  // then the whole card takes them
        card.Need<CanvasGroup>().alpha = isTaken ? 0.6f : 1;
        // Taken is asked before reached, since a step that was taken has normally been reached too
        // and would otherwise get the wrong picture.
        CommonUtils::SetSprite(card.Need<Image>(), ResType::ActivityPack, isTaken ? "Process_0" : isReached ? "Process_1" : "Process_2");
        view.Child(i).Need<Text>("Point/Text").SetText(isTaken ? "已领取" : std::to_string(step->process));
        // The tap keeps the canTake of this drawing, so SetProcessRwd has to run again after
        // points or receipts change.
        card.Need<Button>().OnClick(this, [this, id, canTake] {
            if (canTake) Event().Req_GetProcessRwd(id, Showing(), [work = Work()](const Json&) {});
        });
    }
    SetBtn_GetAllProcessRwd();
    Need<Text>("BottomBar/ProcessPoint").SetText(std::to_string(Event().processPoint));
}
// Only the Waiting state lets the button be pressed and lights its mark. When nothing is left it
// says so, and in the remaining case it keeps the usual words but stays disabled.
void ActivityPageType_9::SetBtn_GetAllProcessRwd() const {
    const NewGuidePlayerData::Rewards state = Event().CheckRD_Process();
    const bool isWaiting = state == NewGuidePlayerData::Rewards::Waiting;
    auto& button = Need<Button>("BottomBar/GetAllProcessRwd");
    button.interactable = isWaiting;
    button.Need("RD").SetActive(isWaiting);
    button.Need<Text>("Text").SetText(state == NewGuidePlayerData::Rewards::AllTaken ? "已领完" : "全部领取");
}

// --- the store ---

void ActivityPageType_10::_InitData() {
    OnTap("TopBar/PayRwdTip/Button", [] { OpenQuickSubscribe(0); });
    const auto leadTo = [this](const char* card, const Args& place) {
        // The place is copied into the tap, because the argument is gone by the time somebody
        // taps.
        OnTap("CenterBar/CardList/" + std::string(card), [this, place] { Leave(UIConstant::UI_Menu_NewStore, place); });
    };
    leadTo("Go1", {1});
    leadTo("Go2", {5});
    leadTo("Go3", {2, 2});
}
void ActivityPageType_10::_DoShow() {
    ShowLimitGift();
    // Asked again each second, so the card goes away by itself when the gift runs out while the
    // page is open.
    TimeUtils::GetInstance().AddInterval(Showing(), [this](int) { ShowLimitGift(); }, {.time = 1});
}
void ActivityPageType_10::_UpdateInfo() {
    const auto& paid = Data<StorePlayerData>().accruingAmountsData;
    // Data that has not come yet counts as not taken, and the button stays usable.
    const bool isTaken = paid && paid->currentIndex > 0;
    auto& button = Need<Button>("TopBar/PayRwdTip/Button");
    button.interactable = !isTaken;
    button.Need("En").SetActive(!isTaken);
    button.Need("Un").SetActive(isTaken);
    Need<ReadReward>("TopBar/CheckRwdTip/Button").Show(*this);
}
void ActivityPageType_10::ShowLimitGift() const {
    const auto& store = Data<StorePlayerData>();
    // A gift that is not open has 0 left, and that is what hides the card below.
    const std::int64_t left = store.IsDayLimitGiftOpen() ? store.GetDayLimitGiftLeftTime_Close() : 0;
    // The days are named only from one full day on: 29 hours read as "1天 5小时", 5 hours as "5小时",
    // and the last part hour as "0小时".
    const std::string days = left >= DateUtils::Day ? std::to_string(left / DateUtils::Day) + "天 " : "";
    Need("CenterBar/CardList/Go2").SetActive(left > 0);
    Need<Text>("CenterBar/CardList/Go2/Text").SetText("活动剩余时间 " + days + std::to_string(left % DateUtils::Day / DateUtils::Hour) + "小时");
}

// --- the handbook ---

void ActivityPageType_11::_InitData() {
    const GameObject& tabs = Need("BottomBar/PageTabs");
    for (int i = 0; i < tabs.ChildCount(); ++i) {
        const GuidePageData* page = Table<NewGuideLoader>().GetGuidePage(i + 1);
        // The pointer serves as the condition: a tab without a page in the table is hidden and
        // gets no tap.
        tabs.Child(i).SetActive(page);
        if (!page) continue;
        tabs.Child(i).Need<Text>("On/Text").SetText(page->name);
        tabs.Child(i).Need<Text>("Off/Text").SetText(page->name);
        tabs.Child(i).Need<Button>().OnClick(this, [this, i] { SwitchPage(i + 1); });
    }
}
// Each update goes back to the first page, unlike the task page, which keeps the chosen day.
void ActivityPageType_11::_UpdateInfo() {
    SwitchPage(1);
    Need<ReadReward>("TopBar/CheckRwdTip/Button").Show(*this);
}
void ActivityPageType_11::SwitchPage(int page) {
    ShowChosen(Need("BottomBar/PageTabs"), page - 1);
    const GameObject& cards = Need("BottomBar/GuideView");
    for (int i = 0; i < cards.ChildCount(); ++i) {
        const GuideCardData* data = Table<NewGuideLoader>().GetCardData(page, i + 1);
        const GameObject& card = cards.Child(i);
        cards.Child(i).SetActive(data);
        if (!data) continue;
        card.Need<Text>("Title").SetText(data->title);
        card.Need<Text>("Tip").SetText(data->tip);
        card.Need<Image>("Image").SetSprite(Pictures::Find(data->resId));
        const std::vector<GameObject*> steps = card.Need("StepList").Children();
        // The step objects are a fixed stock. With five of them and three lines the last two are
        // hidden; lines beyond the stock are not shown.
        for (std::size_t step = 0; step < steps.size(); ++step) {
            steps[step]->SetActive(step < data->content.size());
            if (step < data->content.size()) steps[step]->Need<Text>("Content").SetText(data->content[step]);
        }
    }
}
