/*
 * Shows the main tasks as a list of bars beside a card for the chosen one. The page remembers its
 * choice by id and looks it up again at each refresh, because the list in the player data can
 * change between two calls. A tap on a bar changes the id, redraws the bars and hands the state to
 * the card. The card keeps an id as well, and its buttons fetch the state anew before they start a
 * task, collect its reward or lead to its place.
 */
#include "game/tasks/MainTaskPage.h"

#include <algorithm>

#include "core/GameManager.h"
#include "core/SceneManager.h"
#include "data/ResManager.h"
#include "engine/Controls.h"
#include "engine/Text.h"
#include "game/deeds/TaskManager.h"
#include "game/items/Fitting.h"
#include "game/items/ItemPictures.h"
#include "game/messages/MessageManager.h"
#include "game/story/NewStoryManager.h"
#include "ui/lists/LoopScroll.h"
#include "ui/widgets/TimeRemain.h"

namespace {
MainTaskPlayerData& Tasks() { return Data<MainTaskPlayerData>(); }
constexpr const char* list = "TaskList";
}  // namespace

// --- the list ---

void MainTaskPage::DoOnShow() {
    // The first task is chosen on opening; with nothing to show the id stays empty.
    chosen_ = Tasks().OnShow().empty() ? MainTaskId() : Tasks().OnShow().front().id;
    Need<LoopScroll>(list).Show(static_cast<int>(Tasks().OnShow().size()), this, [this](GameObject& bar, int index) {
        // The list may have become shorter since the scroll was told its length, so an index past
        // the end is left alone.
        if (index < static_cast<int>(Tasks().OnShow().size())) ShowBar(bar, Tasks().OnShow()[index]);
    });
    ResetInfo();
}
void MainTaskPage::DoOnHide() {
    Need<LoopScroll>(list).ClearCells();
    chosen_ = {};
}
void MainTaskPage::ResetInfo() {
    const auto& shown = Tasks().OnShow();
    const auto chosen = std::ranges::find(shown, chosen_, &MainTaskState::id);
    // Must come before Refresh: ShowBar compares with chosen_ to light up a bar. A task that has
    // left the list leaves no choice behind, and the card shows its empty side.
    if (chosen == shown.end()) chosen_ = {};
    Need<LoopScroll>(list).Refresh(static_cast<int>(shown.size()));
    Need<Text>("TaskInfo/Empty/Text").SetText(shown.empty() ? "眼下的事都办妥啦，去陪猫咪晒晒太阳吧~" : "选一件事来做吧，猫咪们都准备好了~");
    Need<MainTaskInfo>("TaskInfo").Init(chosen == shown.end() ? nullptr : &*chosen);
}
bool MainTaskPage::CheckPageComplete() { return MessageManager::GetInstance().CheckRedDotMessageType("RD_32"); }

void MainTaskPage::SetOnShowTask(const MainTaskId& id) {
    // Another tap on the chosen bar redraws nothing.
    if (id == chosen_) return;
    chosen_ = id;
    ResetInfo();
}

void MainTaskPage::ShowBar(GameObject& bar, const MainTaskState& state) {
    const MainTaskCfg& task = *state.Cfg();
    const bool isChosen = state.id == chosen_;
    bar.Need("BG_ON").SetActive(isChosen);
    bar.Need("BG_OFF").SetActive(!isChosen);
    bar.Need<Image>("Cat").SetSprite(task.cat > 0 ? ItemPictures::GetCatFaceByCatId(std::to_string(task.cat)) : Pictures::Find("ui/cat_head"));
    bar.Need<Text>("Title").SetText(task.title);
    // The stage equals at most one of these three, so two marks never show together; in another
    // stage none does.
    for (const auto& [mark, stage] : {std::pair("StateMark/0", MainTaskState::CanStart), std::pair("StateMark/1", MainTaskState::InProgress), std::pair("StateMark/2", MainTaskState::CanSubmit)})
        bar.Need(mark).SetActive(state.GetStage() == stage);
    bar.Need("TimeLimitMark").SetActive(task.unlockReq.time.HasEndTimeSetting());
    // Takes a copy of the id, since bars are reused for other tasks and the state may be gone by
    // the time of the tap.
    bar.Need<Button>().OnClick(this, [this, id = state.id] { SetOnShowTask(id); });
}

// --- the chosen one ---

void MainTaskInfo::OnCreate() {
    Need<Button>("Buttons/Start").OnClick(this, [this] {
        const MainTaskState* state = Tasks().GetMainTaskState(id_);
        if (!state || busy_.Busy()) return;
        // The id is copied because the card may show another task when the story ends. The busy
        // token passes through the story into both reply calls, so it is held until the request is
        // answered either way, and a second tap does nothing meanwhile.
        Tell(state->Cfg()->op, [id = id_, busy = busy_.Take()] { Tasks().Req_StartTask(id, {&Tasks(), [busy] {}}, {&Tasks(), [busy] {}}); });
    });
    Need<Button>("Buttons/Submit").OnClick(this, [this] {
        const MainTaskState* state = Tasks().GetMainTaskState(id_);
        if (!state || busy_.Busy()) return;
        // The closing act is told before the reward is requested, with the same token as at the
        // start.
        Tell(state->Cfg()->ed, [id = id_, busy = busy_.Take()] { Tasks().Req_GetTaskRwd(id, {&Tasks(), [busy] {}}, {&Tasks(), [busy] {}}); });
    });
    Need<Button>("Buttons/Jump").OnClick(this, [this] {
        if (const MainTaskState* state = Tasks().GetMainTaskState(id_)) TaskManager::GoTask(state->Cfg()->jump);
    });
}
void MainTaskInfo::Tell(const std::string& act, std::function<void()> then) {
    auto& stories = Manager<NewStoryManager>();
    // Without an act, or when the story can't be set up, the request goes out at once, so a task
    // doesn't hang on its story. Otherwise it waits in completeCall until the story is over.
    if (act.empty() || !stories.InitStory(act)) return then();
    stories.completeCall = std::move(then);
    SceneManager::GetInstance().GetCurrentSceneManager()->PauseByTutorial();
}

void MainTaskInfo::Init(const MainTaskState* state) {
    // With a task, "Empty" goes off and its siblings on; without one it is the reverse. This has
    // to come first, as it also switches on parts that the lines below may hide again, such as the
    // time tip.
    for (GameObject* part : Object().Children()) part->SetActive((part->name == "Empty") == (state == nullptr));
    id_ = state ? state->id : MainTaskId();
    if (!state) return;
    const MainTaskCfg& task = *state->Cfg();
    Need<Text>("Story/Title").SetText(task.title);
    Need<Text>("Story/Content").SetText(task.desc);
    SetTarget(*state);
    SetRwd(task);
    SetCat(task.cat);
    Need("TimeTip").SetActive(task.unlockReq.end != 0);
    if (task.unlockReq.end != 0) Need<TimeRemain>("TimeTip/Text").SetRemain(task.unlockReq.end, "剩余@");
    using enum MainTaskState::Stage;
    const auto stage = state->GetStage();
    // At most one button shows. A task in progress without a place to jump to has none.
    for (const auto& [button, shows] : {std::pair("Buttons/Start", stage == CanStart), {"Buttons/Jump", stage == InProgress && !task.jump.empty()}, {"Buttons/Submit", stage == CanSubmit}}) {
        // Asked before SetActive, while ActiveSelf still tells whether the button was hidden: a
        // button that stays visible isn't renewed.
        if (shows && !Need(button).ActiveSelf()) Pointer::Renewed(Need(button));
        Need(button).SetActive(shows);
    }
}
// Until the task is started its target stays secret: the bar is at 0 and the text "?/?". After
// that 3 of 5 gives 0.6 and "3/5".
void MainTaskInfo::SetTarget(const MainTaskState& state) {
    const bool isOpen = state.GetStage() == MainTaskState::CanStart;
    const int whole = state.Cfg()->maxProcess;
    Need<Text>("Process/Target").SetText(isOpen ? "开始任务以查看目标" : state.Cfg()->GetDesc());
    Slider& progress = Need<Slider>("Process/Slider");
    // The bar stops at 1 when more was done than asked, as with 7 of 5, though the text still says
    // "7/5". The inner max keeps a target of 0 from being divided by.
    progress.SetSilently(isOpen ? 0 : std::min(1.0f, static_cast<float>(state.taskProcess) / static_cast<float>(std::max(1, whole))));
    progress.Need<Text>("Text").SetText(isOpen ? "?/?" : whole == 0 ? "1/1" : std::to_string(state.taskProcess) + "/" + std::to_string(whole));
}
void MainTaskInfo::SetRwd(const MainTaskCfg& task) {
    const std::vector<GameObject*> cells = Need("Rewards").Children();
    const std::vector<RewardItem> rewards = Fitting(task.taskRwd, Holder::Player());
    // Walks the cells, not the rewards: spare cells are switched off, and rewards beyond the last
    // cell aren't shown.
    for (std::size_t i = 0; i < cells.size(); ++i) {
        cells[i]->SetActive(i < rewards.size());
        if (i < rewards.size()) rewards[i].ShowOn(*cells[i]);
    }
}
// In high spirits; who has no such face shows the usual one.
void MainTaskInfo::SetCat(int cat) { Need<Image>("Cat").SetSprite(cat > 0 ? ResManager::GetSprite(ResType::StoryFace, "Cat_" + std::to_string(cat) + "_star") : Pictures::Find("ui/cat_head")); }
