/*
 * Draws a day's tasks as rows of a scroll list and sends what the player taps there. Fill is the
 * way in: it gets the order from NewGuidePlayerData, reuses the rows that exist and gives each its
 * id through Init, which draws it. A row keeps no progress of its own; SetView reads it anew at
 * Init and at each UpdateNewGuideTask. After a reward or a purchase Taken runs Fill again, so a
 * row may then stand for another task. NewGuideSamples puts a choice of days around the same Fill.
 */
#include "game/newguide/NewGuideTaskBar.h"

#include <algorithm>

#include "core/ClientMessageConst.h"
#include "core/GameManager.h"
#include "core/QEventSystem.h"
#include "core/SceneManager.h"
#include "engine/Controls.h"
#include "engine/Template.h"
#include "engine/Text.h"
#include "game/items/AdvBonusLoader.h"
#include "game/items/CurrencyPlayerData.h"
#include "game/items/Item.h"
#include "game/newguide/NewGuidePlayerData.h"
#include "ui/popups/CommonMSGBox.h"

namespace {
const NewGuideTask* Task(const NewGuideTaskId& id) { return Table<NewGuideLoader>().GetNewGuideTaskCfg(id); }
}  // namespace

void NewGuideTaskBar::OnCreate() {
    QEventSystem::GetInstance().Register(ClientMessageConst::UpdateNewGuideTask, this, [this](int, const Json&) { SetView(); });
    Need<Button>("Content/GetRwd").OnClick(this, [this] { OnclickGetRwd(); });
    Need<Button>("Content/Buy").OnClick(this, [this] { OnclickBuy(); });
}
void NewGuideTaskBar::Init(const NewGuideTaskId& id) {
    id_ = id;
    SetView();
}
void NewGuideTaskBar::Fill(ScrollView& list, int day) {
    const std::vector<NewGuideTaskId> tasks = Data<NewGuidePlayerData>().GetAllNewGuidTaskId_Day(day);
    std::vector<GameObject*> rows = list.content->Children();
    while (rows.size() < tasks.size()) rows.push_back(Templates::Instantiate("Activity/NewGuideTaskBar", list.content.Get()));
    // Rows beyond the tasks are hidden, not destroyed: with 5 rows and 3 tasks the last two wait
    // for a longer day.
    for (std::size_t i = 0; i < rows.size(); ++i) {
        rows[i]->SetActive(i < tasks.size());
        if (i >= tasks.size()) continue;
        rows[i]->name = (tasks[i].isGift ? "gift_" : "task_") + std::to_string(tasks[i].taskIdx);
        rows[i]->Need<NewGuideTaskBar>().Init(tasks[i]);
    }
    list.SetProgress(0);
}

void NewGuideTaskBar::SetView() {
    const NewGuideTask* task = Task(id_);
    if (!task) return;
    // The tags are named by number: for type 3 the child "3" shows and its siblings hide.
    for (GameObject* tag : Need("Tag").Children()) tag->SetActive(tag->name == std::to_string(task->GetTaskType()));
    Need<Text>("Content/Title").SetText(task->GetDesc());
    Need<Text>("Content/Tip").SetText(task->GetTip());
    // A count past the goal is cut: 7 of 5 is drawn as "5 / 5" with a full slider.
    const int whole = task->GetMaxProcess(), done = std::clamp(Data<NewGuidePlayerData>().GetNewGuidTaskState(id_).taskProcess, 0, whole);
    Slider& progress = Need<Slider>("Content/Slider");
    progress.SetSilently(static_cast<float>(done) / static_cast<float>(whole));
    progress.Need<Text>("Text").SetText(std::to_string(done) + " / " + std::to_string(whole));
    SetRwd(*task);
    SetButton(*task);
}

// The points come first; a gift has none.
void NewGuideTaskBar::SetRwd(const NewGuideTask& task) {
    const std::vector<GameObject*> slots = Need("Content/RwdList").Children();
    slots[0]->SetActive(!id_.isGift);
    slots[0]->Need<Text>("Text").SetText(std::to_string(task.processPoint));
    // Slot 0 belongs to the points, so slot i shows taskRwd[i - 1]; with two rewards slots 1 and 2
    // show and the rest hide. Rewards beyond the last slot are not drawn.
    for (std::size_t i = 1; i < slots.size(); ++i) {
        slots[i]->SetActive(i <= task.taskRwd.size());
        if (i > task.taskRwd.size()) continue;
        const RewardItem& reward = task.taskRwd[i - 1];
        reward.SetRwdItemSprite(slots[i]->Need<Image>("Image"), false);
        slots[i]->Need<Text>("Text").SetText(reward.GetRwdItemNumStr());
        slots[i]->Need<Button>().OnClick(this, [reward] { reward.OnClick(); });
    }
}

void NewGuideTaskBar::SetButton(const NewGuideTask& task) {
    const bool isLocked = id_.day > Data<NewGuidePlayerData>().currDay, isTaken = Data<NewGuidePlayerData>().GetNewGuidTaskState(id_).isRwdRcv, isFinished = Data<NewGuidePlayerData>().IsTaskFinished(id_);
    // The first match wins: a gift of day 5 is "Locked" on day 3, "Buy" from day 5 on and "Rcved"
    // once bought. A gift never gets as far as isFinished.
    const char* shown = isLocked ? "Locked" : isTaken ? "Rcved" : id_.isGift ? "Buy" : isFinished ? "GetRwd" : "UnFnshed";
    for (const char* state : {"Locked", "Rcved", "Buy", "GetRwd", "UnFnshed"}) Need(std::string("Content/") + state).SetActive(state == std::string(shown));
    Need<Text>("Content/Locked").SetText("第" + std::to_string(id_.day) + "天解锁");
    if (!id_.isGift) return;
    RewardItem(RewardType::Item, task.currType, task.currNum).SetRwdItemSprite(Need<Image>("Content/Buy/Icon"), false);
    Need<Text>("Content/Buy/Num").SetText(std::to_string(task.currNum));
    Need<Text>("Content/Buy/Num_O").SetText(std::to_string(task.originalNum));
}

void NewGuideTaskBar::Taken() { Fill(*Object().GetInParents<ScrollView>(), id_.day); }
void NewGuideTaskBar::OnclickGetRwd() {
    // Both callbacks hold busy, so the row stays taken while the request is under way; a second
    // tap then fails at TryTake and asks nothing.
    if (const Lock::Hold busy = busy_.TryTake()) Data<NewGuidePlayerData>().Req_GetTaskRwd(id_, this, [this, busy](const Json&) { Taken(); }, [busy](const Json&) {});
}
void NewGuideTaskBar::OnclickBuy() {
    const NewGuideTask* gift = Task(id_);
    const auto& purse = Data<CurrencyPlayerData>();
    if (!purse.IsEnoughCurrency(CatDecoItem::GetCurrencyType(gift->currType), gift->currNum)) return SceneManager::ShowCommonLineTip("货币不足");
    BaseCommonMSGType box(this);
    // The id is copied when the box opens: a refill may give this row another task before the
    // player agrees, and the purchase must stay the one that was confirmed. The lock is taken at
    // the yes, so an open box blocks nothing.
    box.successCall = [this, id = id_] {
        if (const Lock::Hold busy = busy_.TryTake()) Data<NewGuidePlayerData>().Req_BuyGiftTask(id, this, [this, busy](const Json&) { Taken(); }, [busy](const Json&) {});
    };
    box.cancleCall = [] {};                      // there is a way back
    const std::string name = RewardItem(RewardType::Item, gift->currType, 1).GetRwdItemName();
    SceneManager::ShowCommonMSGBox("消耗确认", "当前操作将消耗" + std::to_string(gift->currNum) + name + "，是否确认", box);
}

// --- in the gallery ---

void NewGuideSamples::OnStart() {
    if (!FindData<NewGuidePlayerData>() || Data<NewGuidePlayerData>().currDay == 0) return;  // before a login there is nothing to show
    QEventSystem::GetInstance().Register(ClientMessageConst::UpdateNewGuideTask, this, [this](int, const Json&) { Show(day_); });
    for (int day = 1; day <= NewGuidePlayerData::taskDays; ++day) Need<Button>("Days/" + std::to_string(day)).OnClick(this, [this, day] { Show(day); });
    Need<Button>("SignIn").OnClick(this, [this] { Data<NewGuidePlayerData>().Req_SignIn(this); });
    Need<Button>("TakeAll").OnClick(this, [this] { Data<NewGuidePlayerData>().Req_GetAllProcessRwd(this); });
    // currDay can reach 16, but the pages end at taskDays: day 12 opens page 7.
    Show(std::clamp(Data<NewGuidePlayerData>().currDay, 1, NewGuidePlayerData::taskDays));
}
void NewGuideSamples::Show(int day) {
    // The old page loses its mark before day_ changes. When the day is the same, the second
    // picture wins and the mark stays.
    Need<Button>("Days/" + std::to_string(day_)).Object().Need<Image>().SetSprite(Pictures::Find("ui/page"));
    day_ = day;
    Need<Button>("Days/" + std::to_string(day_)).Object().Need<Image>().SetSprite(Pictures::Find("ui/page_on"));
    Need<Text>("Points").SetText(std::to_string(Data<NewGuidePlayerData>().processPoint) + "分");
    NewGuideTaskBar::Fill(Need<ScrollView>("Tasks"), day);
}
