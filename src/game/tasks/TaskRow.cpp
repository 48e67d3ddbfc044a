/*
 * Draws the rows of the task screen from the player's records and carries out the taps on them. A
 * row finds its record by the number in its object's name, afresh at each use. Taking a reward or
 * asking for another task holds busy_, sends a request and ends in Change on success or in Refused
 * otherwise; both renew the lock and then call ResetInfo. While the lock is held ResetInfo returns
 * at once, so a change in the records can't redraw a row that is waiting or folding.
 */
#include "game/tasks/TaskRow.h"

#include <algorithm>

#include "core/GameManager.h"
#include "core/MyStringUtil.h"
#include "core/SceneManager.h"
#include "engine/Controls.h"
#include "engine/Pointer.h"
#include "engine/Text.h"
#include "engine/Tween.h"
#include "game/deeds/TaskManager.h"
#include "game/items/ItemPictures.h"
#include "game/tasks/TasksMenu.h"
#include "ui/popups/CommonMSGBox.h"

namespace {
// Indexed by TaskButton, so the order here must be that of the enum.
constexpr const char* buttons[] = {"Content/BtnState_0", "Content/BtnState_1", "Content/BtnState_2", "Content/BtnState_3"};
const TasksLoader& Tasks() { return Table<TasksLoader>(); }
TaskPlayerData& Player() { return Data<TaskPlayerData>(); }
}  // namespace

void BaseTaskRow::OnCreate() {
    Need<Button>(buttons[Go]).OnClick(this, [this] { GoTask(); });
    Need<Button>(buttons[Take]).OnClick(this, [this] { if (!busy_.Busy()) GetReward(); });
    if (auto* refresh = Find<Button>("Content/RefreshBtn")) refresh->OnClick(this, [this] { if (!busy_.Busy()) Refresh(); });
}
void BaseTaskRow::ShowButton(TaskButton button) {
    // A row may lack some of these nodes; those are skipped.
    for (int state = Go; state <= None; ++state)
        if (GameObject* node = Object().Find(buttons[state])) node->SetActive(state == button);
}
void BaseTaskRow::Change(Lock::Hold busy) {
    constexpr float fold = 0.3f;
    GameObject& content = Need("Content");
    Sequence(this).Append(Tween::ScaleX(content, 0, fold)).AppendCall([this, busy = std::move(busy)] {
        // The content is swapped at a width of 0, where it can't be seen. The lock has to be
        // renewed first: this callback still carries the hold, and ResetInfo does nothing on a
        // busy row.
        busy_.Renew();
        ResetInfo();
        Pointer::Renewed(Object());
    }).Append(Tween::ScaleX(content, 1, fold));
}
// Meanwhile the day may have ended: the row was left alone then.
TaskPlayerData::Heard BaseTaskRow::Refused(Lock::Hold busy) {
    return {this, [this, busy = std::move(busy)](const Json&) {
        busy_.Renew();
        ResetInfo();
    }};
}
// "Row_3" gives 3. Without an underscore rfind returns npos, which wraps to 0 when 1 is added, so
// the whole name is parsed; if it doesn't start with a number the place is 0.
int BaseTaskRow::Place() const { return std::atoi(Object().name.c_str() + (Object().name.rfind('_') + 1)); }
// The row must sit somewhere below a TasksMenu, as the result isn't checked.
TasksMenu& BaseTaskRow::Menu() const { return *Object().GetInParents<TasksMenu>(); }

// --- tasks of the day and of the week ---

void NewTaskItem::Fields(FieldVisitor& field) { field("isWeekly", isWeekly); }
const BaseTaskProcess* NewTaskItem::Task() const { return Player().Find(Period(), Place()); }

void NewTaskItem::ResetInfo() {
    if (busy_.Busy()) return;
    const BaseTaskProcess* task = Task();
    const BaseNewTask* row = task ? task->Row() : nullptr;
    Need("Content").SetActive(row != nullptr);
    if (!row) return;
    const TaskLanguage* words = Tasks().GetTaskLanguage(Period(), row->taskType);
    Need<Text>("Content/Describe").SetText(words ? words->GetTaskDescribe(row->num) : "");
    Slider& progress = Need<Slider>("Content/Process");
    // The bar stops at full while the text doesn't: 7 of 5 fills it and reads "7 / 5". A target of
    // 0 is divided as 1.
    progress.SetSilently(std::min(1.0f, static_cast<float>(task->taskProcess) / static_cast<float>(std::max(1, row->num))));
    progress.Need<Text>("Text").SetText(std::to_string(task->taskProcess) + (isWeekly ? "/" : " / ") + std::to_string(row->num));
    const bool isTaken = task->taskStatus != 0;
    ShowRewards(Tasks().GetTaskLevelData(Period(), row->level), isTaken);
    // The order decides: a task that was paid is still complete, so Taken is asked before Take. An
    // unfinished task without a goTask has nowhere to lead and gets None.
    ShowButton(isTaken ? Taken : task->CheckTaskComplete() ? Take : row->goTask.empty() ? None : Go);
    if (GameObject* refresh = Object().Find("Content/RefreshBtn")) refresh->SetActive(!isTaken && Player().leftDailyTaskCount > 0);
}
void NewTaskItem::ShowRewards(const std::vector<RewardItem>& rewards, bool isTaken) {
    const std::vector<GameObject*> cells = Need("Content/Rewards").Children();
    // The cells are fixed in the scene. With 3 cells and 2 rewards the third is hidden; rewards
    // beyond the last cell aren't shown.
    for (std::size_t i = 0; i < cells.size(); ++i) {
        cells[i]->SetActive(i < rewards.size());
        if (i >= rewards.size()) continue;
        rewards[i].SetRwdItemSprite(cells[i]->Need<Image>("ItemIcon"), false);
        cells[i]->Need<Text>("ItemNum").SetText("x" + MyStringUtil::MoneyToText(rewards[i].rewardItemNum));
        cells[i]->Need("DoneIcon").SetActive(isTaken);
    }
}

void NewTaskItem::GoTask() {
    if (const BaseTaskProcess* task = Task(); task && task->Row()) TaskManager::GoTask(task->Row()->goTask);
}
void NewTaskItem::GetReward() {
    const BaseTaskProcess* task = Task();
    if (!task || !task->CanSubmit()) return;
    // Copied before the request, because by the time of the reply this place may hold another task
    // with another level.
    const std::vector<RewardItem> rewards = Tasks().GetTaskLevelData(Period(), task->Row()->level);
    // Taken before sending, so that a second tap finds the row busy. Both answers carry the hold.
    const Lock::Hold busy = busy_.Take();
    Player().ReqSubmit(Period(), task->taskID, {this, [this, busy, rewards](const Json&) {
        if (!rewards.empty()) Menu().DoRewardAni(rewards.front(), Need("Content/Rewards").WorldPosition());
        Change(busy);
    }}, Refused(busy));
}
void NewTaskItem::Refresh() {
    const BaseTaskProcess* task = Task();
    if (!task) return;
    // The box can stay open for long, so the id goes along and not the pointer, and the task is
    // looked up again on the answer. The lock is taken after that check; until then the row stays
    // free.
    BaseCommonMSGType question(this, [this, id = task->taskID] {
        if (!Task() || Task()->taskID != id) return;   // it was asked yesterday
        const Lock::Hold busy = busy_.Take();
        Player().RefreshForAdvert(id, {this, [this, busy](const Json&) { Change(busy); }}, Refused(busy));
    });
    question.useCatHead = false;
    SceneManager::ShowCommonMSGBox("提示", "确定刷新任务？刷新任务需要观看一次广告", question);
}

// --- errands ---

const TaskProcess* TaskItem::Errand() const {
    const auto& errands = Player().errands;
    // Points into the list of errands, so it mustn't be kept across a request. With 3 errands the
    // places 0 to 2 are filled, and a row at place 3 gets null and hides its content.
    return Place() < static_cast<int>(errands.size()) ? &errands[Place()] : nullptr;
}
void TaskItem::ResetInfo() {
    if (busy_.Busy()) return;
    const TaskProcess* errand = Errand();
    const CatTask* row = errand ? errand->Row() : nullptr;
    Need("Content").SetActive(row != nullptr);
    if (!row) return;
    const RewardItem reward = row->Reward();
    Need<Image>("Content/Face").SetSprite(ItemPictures::GetCatFaceByCatId(std::to_string(errand->catId)));
    Need<Text>("Content/TaskName").SetText(errand->GetTaskName());
    Need<Image>("Content/ItemIcon").SetSprite(ItemPictures::GetAdvBonusSpriteById(row->itemID));
    Need<Text>("Content/ItemNumInfo").SetText(std::to_string(errand->GetNowItemNum()) + "/" + std::to_string(row->itemNum));
    reward.SetRwdItemSprite(Need<Image>("Content/Reward/ItemIcon"), false);
    Need<Text>("Content/Reward/ItemNum").SetText("x" + MyStringUtil::MoneyToText(reward.rewardItemNum));
    ShowButton(errand->CheckComplete() ? Take : errand->GetTaskTarget().empty() ? Taken : Go);  // its third look: nothing can be done
    // Errands have their own count of refreshes, apart from leftDailyTaskCount.
    Need("Content/RefreshBtn").SetActive(Player().leftRefreshCount > 0);
}
void TaskItem::GoTask() {
    if (const TaskProcess* errand = Errand()) TaskManager::GoTask(errand->GetTaskTarget());
}
void TaskItem::GetReward() {
    const TaskProcess* errand = Errand();
    if (!errand || !errand->CheckComplete()) return;
    const Lock::Hold busy = busy_.Take();
    // The reward is read now and travels with the callback, since the errand may be gone from the
    // list when the reply arrives.
    Player().SubmitTask(errand->taskId, {this, [this, busy, reward = errand->Row()->Reward()](const Json&) {
        Menu().DoRewardAni(reward, Need("Content/Reward").WorldPosition());
        Change(busy);
    }}, Refused(busy));
}
void TaskItem::Refresh() {
    const TaskProcess* errand = Errand();
    if (!errand) return;
    // Unlike a task of the day, an errand is exchanged without a question, so the lock is taken
    // right away.
    const Lock::Hold busy = busy_.Take();
    Player().ReqRefreshOneTask(errand->taskId, {this, [this, busy](const Json&) { Change(busy); }}, Refused(busy));
}
