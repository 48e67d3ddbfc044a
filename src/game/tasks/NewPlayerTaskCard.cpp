/*
 * Shows a new player's task on a card that the story's pages and the describe menu share, and as a
 * bar in the hotel. A story page fills the card, waits for a tap, asks the server to open or
 * complete the task, and then lets the story go on. Its lock aning is held through the entrance,
 * the request and what follows, so further taps do nothing meanwhile. The bar keeps no task of its
 * own: it works out its text and marks anew whenever one of three player records reports a change.
 */
#include "game/tasks/NewPlayerTaskCard.h"

#include "core/GameManager.h"
#include "core/SceneManager.h"
#include "engine/Controls.h"
#include "engine/Tween.h"
#include "game/cats/PlayerCatsData.h"
#include "game/deeds/TaskPlayerData.h"
#include "game/items/CommonShowRewardMenu.h"
#include "game/story/NewStoryManager.h"
#include "game/tasks/MainTaskPlayerData.h"
#include "game/tasks/NewPlayerTaskPlayerData.h"
#include "ui/animation/CommonAnimation.h"
#include "ui/menus/StoryHooks.h"
#include "ui/menus/UIConstant.h"
#include "ui/popups/CommonLineTip.h"
#include "ui/widgets/GOExtentionUtil.h"

namespace {
constexpr const char *finished = "event:/Tutorial/mb_finish", *bar = "HotelMenu/NewPlayerTaskBar", *tasksMenu = "Tasks/TasksMenu";

// The card and the gift menu both get their rewards here, so they are drawn from the same list.
std::vector<RewardItem> Awaited(const NewPlayerTask& task) { return PlayerCatsData::AsTheyCome(task.rewardItemList, Data<PlayerCatsData>().GetUnlockedCatList()); }
const NewPlayerTask* Record(int taskID) { return Table<NewPlayerTaskLoader>().GetNewPlayerTaskData(taskID); }
}  // namespace

void NewPlayerTaskCard::Show(const NewPlayerTask* task, const std::string& heading, int endPercent, const std::string& progress) {
    Need<Text>("Ribbon/Text").SetText(heading);
    Need<Text>("TaskTitle").SetText(task ? task->title : "");
    std::vector<std::string> lines = task ? task->describe : std::vector<std::string>();
    if (!progress.empty()) lines.push_back(progress);
    // There are three text fields. Progress is the last line, so it shows just when the
    // description has at most two lines; a fourth is dropped.
    for (std::size_t i = 0; i < 3; ++i) {
        Text& line = Need<Text>("Des/Des_" + std::to_string(i + 1));
        line.SetActive(i < lines.size());
        if (i < lines.size()) line.SetText(lines[i]);
    }
    const std::vector<RewardItem> rewards = task ? Awaited(*task) : std::vector<RewardItem>();
    const std::vector<GameObject*> cells = Need("RwdList").Children();
    // The cells are reused: surplus ones are hidden, and rewards beyond the number of cells aren't
    // drawn.
    for (std::size_t i = 0; i < cells.size(); ++i) {
        cells[i]->SetActive(i < rewards.size());
        if (i < rewards.size()) rewards[i].ShowOn(*cells[i]);
    }
    // The cast comes before the division, or 35 / 100 would be 0 instead of 0.35.
    Need<Slider>("Slider").SetSilently(static_cast<float>(endPercent) / 100);
    Need<Text>("ValTip").SetText(std::to_string(endPercent) + "%");
}

void StoryTaskPage::InitPage() { Need<Button>("BlackBG").OnClick(this, [this] { OnClickBGBtn(); }); }
void StoryTaskPage::Show(const ProgressData& step) {
    Menu().SetDark(true);
    taskID_ = step.taskID;
    wasRefused_ = false;
    // The empty callback is there for its capture: it holds the lock during the entrance, so a tap
    // can't answer a card that is still shaking.
    CommonAnimation::DoShowShakeWithX(Need("Content"), {Showing(), [busy = aning.Take()] {}});
}
void StoryTaskPage::OnRefused() {
    // The first refusal sets the flag and shows the tip; the second finds it set and moves on, so
    // a failing server can't stop the story. Show clears it for the next step.
    if (std::exchange(wasRefused_, true)) return Stories().GoNext();
    SceneManager::ShowCommonLineTip("信号被猫踩断了，再点一次吧~");
}

// --- the story gives it ---

void StoryOpenTaskPage::Show(const ProgressData& step) {
    doHideAni_ = step.doHideAni;
    GameObject& content = Need("Content");
    // The flight in DoEndCheck may have left the card at the bar.
    content.SetLocalPosition({0, 0});
    content.Need<NewPlayerTaskCard>().Show(Record(step.taskID), "新的任务", Data<NewPlayerTaskPlayerData>().GetEndPercent());
    StoryTaskPage::Show(step);
}
void StoryOpenTaskPage::OnClickBGBtn() {
    Lock::Hold busy = aning.TryTake();
    if (!busy) return;
    // Nothing is asked when the story is replayed, a task is already open or this one is behind
    // the player: with 5 completed last, a page for task 4 just closes.
    if (Stories().isReviewStoryPlaying || Data<NewPlayerTaskPlayerData>().currentTaskIndex != 0 || Data<NewPlayerTaskPlayerData>().lastCompleteTaskIndex >= taskID_) return DoEndCheck(std::move(busy));
    // Both callbacks keep a copy of the hold, so the lock lasts until the answer.
    Data<NewPlayerTaskPlayerData>().ReqOpenTask(taskID_, Showing(), [this, busy](const Json&) { DoEndCheck(busy); }, [this, busy](const Json&) { OnRefused(); });
}
void StoryOpenTaskPage::DoEndCheck(Lock::Hold busy) {
    const GameObject* aim = GameObject::FindInScenes(bar);
    // Without a bar in the scenes there is nowhere to fly to, and the story goes on at once.
    if (!doHideAni_ || !aim) return Stories().GoNext();
    constexpr float flight = 0.5f;
    GameObject& card = Need("Content");
    // LocalMove counts in the space of the card's parent, so the bar's centre goes from its own
    // space to the world and from there into the parent's.
    const Vec2 place = card.Parent()->ToWorld().Inverse()(aim->ToWorld()(aim->GetRect().Center()));
    Sequence(Showing()).RealTime().Append(Tween::Scale(card, 0, flight)).Join(Tween::LocalMove(card, place, flight)).AppendCall([busy = std::move(busy)] { Stories().GoNext(); });
}

// --- and takes it back ---

void StoryCompleteTaskPage::InitPage() {
    GOExtentionUtil::AddMusicOnGO(Object(), {finished});
    StoryTaskPage::InitPage();
}
void StoryCompleteTaskPage::Show(const ProgressData& step) {
    const NewPlayerTask* task = Record(step.taskID);
    // Shows the percentage reached with this task, although the request is sent just at the tap.
    Need<NewPlayerTaskCard>("Content").Show(task, "任务完成", task ? task->endPercent : 0);
    GOExtentionUtil::PlayOneShotOnGameObject(Object(), finished);
    StoryTaskPage::Show(step);
    // An earlier completion may have hidden it.
    Need("Content/Close").SetActive(true);
    GameObject& mark = Need("Content/Mark");
    mark.SetActive(true);
    mark.SetLocalScale(0);
    // The mark stays invisible for 0.4 seconds, jumps to 1.5 times its size in no time and shrinks
    // to normal in 0.15.
    Sequence(Showing()).RealTime().Wait(0.4f).Append(Tween::Scale(mark, 1.5f, 0)).Append(Tween::Scale(mark, 1, 0.15f));
}
void StoryCompleteTaskPage::OnClickBGBtn() {
    const Lock::Hold busy = aning.TryTake();
    if (!busy) return;
    const NewPlayerTask* task = Data<NewPlayerTaskPlayerData>().GetCurrentExcelData();
    // In a replay, or when another task or none is open, there is nothing to complete, so the
    // story simply goes on.
    if (Stories().isReviewStoryPlaying || !task || task->taskID != taskID_) return Stories().GoNext();
    if (!task->CheckTaskComplete()) return SceneManager::GetInstance().GetCurrentSceneManager()->PopTutorial();  // the act comes again when it is
    // The rewards are worked out before the request, so cats unlocked by the completion can't
    // change what is shown.
    const auto done = [this, busy, rewards = Awaited(*task)](const Json&) {
        Need("Content/Close").SetActive(false);  // the gifts have a hint of their own
        PopUp<CommonShowRewardMenu>().DoShowAni(rewards, Showing(), [busy] { Stories().GoNext(); });  // nobody talks behind the gifts
    };
    Data<NewPlayerTaskPlayerData>().ReqCompleteTask(Showing(), done, [this, busy](const Json&) { OnRefused(); });
}

// --- in the hotel ---

void NewPlayerTaskBar::OnCreate() {
    // The bar's text mixes new players' tasks, daily ones and main ones, so a change in any of the
    // three must redraw it.
    const auto changed = [this] { UpdateInfo(); };
    Data<NewPlayerTaskPlayerData>().onChange.Add(this, changed);
    Data<TaskPlayerData>().onChange.Add(this, changed);
    Data<MainTaskPlayerData>().onChange.Add(this, changed);
    Need<Button>("Bar").OnClick(this, [this] {
        if (!aniing.Busy()) SceneManager::GetInstance().PushUIPanel(Data<NewPlayerTaskPlayerData>().GetCurrentExcelData() ? "NewPlayerTaskDescribeMenu" : tasksMenu);
    });
    UpdateInfo();
}
// Between two tasks of the chain, and after it, it stands for the tasks of the day.
void NewPlayerTaskBar::UpdateInfo() {
    const NewPlayerTask* task = Data<NewPlayerTaskPlayerData>().GetCurrentExcelData();
    const MainTaskPlayerData& mainTasks = Data<MainTaskPlayerData>();
    // An open task of the chain outranks the rest: waits is then false, and neither the done icon
    // nor the dot shows.
    const bool isThere = task || !storyHooks.isLocked(tasksMenu), waits = !task && (Data<TaskPlayerData>().CheckTaskCompleteState() || Data<MainTaskPlayerData>().HasTaskCanSubmit());
    Need("Bar").SetActive(isThere);
    Need<Text>("Bar/Describe").SetText(task ? "有未完成的任务" : waits ? "有已完成的任务" : mainTasks.HasTaskCanStart() ? "有新任务" : InProgress());
    Need("Bar/Icon/DoneIcon").SetActive(waits);
    Need("Bar/RD").SetActive(waits || (!task && mainTasks.HasTaskCanStart()));
    constexpr float gap = 10;
    const Vec2 place = Object().AnchoredPosition();
    // With the bar at x 100 and 200 wide, the neighbour stands at 310; without the bar it moves to
    // 100. The place is read from the outer object, which stays active when its child Bar is
    // hidden.
    if (next_) next_->SetAnchoredPosition({place.x + (isThere ? Object().Size().x + gap : 0), next_->AnchoredPosition().y});
    // The entrance plays just when the bar appears, not at each update, so isShow must be set
    // after this test.
    if (isThere && !isShow) DoShowAni();
    isShow = isThere;
}
std::string NewPlayerTaskBar::InProgress() {
    const TaskPlayerData& tasks = Data<TaskPlayerData>();
    // Main tasks come first, then the day's, then the week's.
    if (!Data<MainTaskPlayerData>().IsAllTaskSubmited()) return "正在进行 " + Data<MainTaskPlayerData>().GetCurrentTaskTitle();
    return !tasks.IsAllSubmited(TaskPeriod::Day) ? "正在进行 日常任务" : !tasks.IsAllSubmited(TaskPeriod::Week) ? "正在进行 周常任务" : "任务全部完成";
}
void NewPlayerTaskBar::DoShowAni() {
    GameObject& shown = Need("Bar");
    shown.SetLocalScale(0);
    // The callback's capture keeps aniing busy, and the button ignores taps while the bar grows.
    Sequence(&shown).Append(Tween::Scale(shown, 1, 0.2f)).OnComplete([busy = aniing.Take()] {});
}

void NewPlayerTaskDescribeMenu::DoOnEntering(const Args&) {
    const NewPlayerTask* task = Data<NewPlayerTaskPlayerData>().GetCurrentExcelData();
    // The card could show null as an empty one, but a menu without a task has no use.
    if (!task) return DoExit();
    Need<NewPlayerTaskCard>("Content").Show(task, "正在进行", Data<NewPlayerTaskPlayerData>().GetEndPercent(), task->GetTaskProgress());
}
