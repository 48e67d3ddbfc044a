/*
 * Draws the player's fame level, its rewards and its tasks, then celebrates the tasks finished
 * since the player last looked. LoadAllBlocks puts everything at rest and fills the tasks list, so
 * it has to run before PlayAnimation, which walks that list. Present progress against remembered
 * progress decides what is new; CheckLvUpButtonAnim resets the memory and wakes the level-up
 * button. LvUp asks for the next level and, on success, loads and animates again.
 */
#include "game/profile/FameBoard.h"

#include <algorithm>

#include "core/GameManager.h"
#include "data/ResManager.h"
#include "engine/Controls.h"
#include "engine/Preferences.h"
#include "game/profile/FameEffectAnimation.h"
#include "game/profile/FameMenu.h"
#include "ui/lists/SnapScroll.h"
#include "ui/popups/UINewsBox.h"
#include "ui/widgets/ObjectPool.h"

namespace {
constexpr std::size_t blocksOnPage = 3;
const FameLoader& Levels() { return Table<FameLoader>(); }
FamePlayerData& Mine() { return Data<FamePlayerData>(); }
bool IsTop() { return Levels().isLastLevel(Mine().fameLevel); }
// With a goal of 5, progress 5 and remembered progress 3, a task is finished but not yet seen, so
// it is still to be celebrated.
bool Seen(const TaskFameData& task) { return task.isFinish() && Mine().GetOldProgress(task.taskFameRef.type) >= task.taskFameRef.count; }
// One size after the other.
Sequence& Then(Sequence& sequence, GameObject& object, std::initializer_list<std::pair<float, float>> steps) {
    for (const auto& [size, seconds] : steps) sequence.Append(Tween::Scale(object, size, seconds));
    return sequence;
}
}  // namespace

void FameBoard::InitData() {
    Need<Button>("Bar/LevelUp/Up").OnClick(this, [this] { LvUp(); });
    // Collected once, because LoadTasks moves pages out of Content and its children would then no
    // longer be all the pages.
    for (GameObject* page : Need("Mission/Viewport/Content").Children()) TaskPages.emplace_back(page);
}
void FameBoard::DoOnShow() {
    LoadAllBlocks();
    PlayAnimation();
}

// --- what there is ---

void FameBoard::LoadAllBlocks() {
    LoadLevels();
    LoadRewards();
    LoadTasks();
}

void FameBoard::LoadLevels() {
    const int level = Mine().fameLevel;
    // Read with the index of the mark, so it must hold an entry for each mark; a null entry hides
    // its mark.
    const auto rows = Levels().getNearbyFameRef(level);
    const auto marks = Need("LvScroll").Children();
    for (std::size_t i = 0; i < marks.size(); ++i) {
        marks[i]->SetActive(rows[i] != nullptr);
        if (!rows[i]) continue;
        const int its = rows[i]->refId;
        const char* looks[] = {"Icon_Finished", "Icon_Finish", "Icon_UnFinish"};  // behind the player, the present one, to come
        // On level 5, row 4 gets look 0, row 5 look 1 and row 6 look 2.
        const int shown = its < level ? 0 : its == level ? 1 : 2;
        for (int look = 0; look < 3; ++look) marks[i]->Need(looks[look]).SetActive(look == shown);
        marks[i]->Need(looks[shown]).Need<Text>("Text").SetText(std::to_string(its));
        // The line leads on to the next mark, so the last level and the last mark have none.
        marks[i]->Need("Line").SetActive(!Levels().isLastLevel(its) && i + 1 < marks.size());
        marks[i]->Need("Line/LineOn").SetActive(its < level);
    }
}

void FameBoard::LoadRewards() {
    const FameRef* row = Levels().getFameRef(Mine().fameLevel);
    const auto cells = Need("Bar/Awards").Children();
    for (std::size_t i = 0; i < cells.size(); ++i) {
        const bool given = row && !IsTop() && i < row->rewardItemList.size();
        cells[i]->SetActive(given);
        if (given) row->rewardItemList[i].ShowOn(*cells[i]);
    }
    // Counts what was seen, not what is finished, so that PlayAnimation can count up from here.
    const auto seen = std::ranges::count_if(Mine().allTaskFameDataDict, [](const auto& task) { return Seen(task.second); });
    Need<Text>("Bar/MissionBlock/FinishText").SetText(std::to_string(seen));
    Need<Text>("Bar/MissionBlock/TotalText").SetText("/" + std::to_string(Mine().getAllTaskCount()));
    Need("Bar").SetActive(!IsTop());
    GameObject& up = Need("Bar/LevelUp/Up");
    // The endless breathing of an earlier round would otherwise go on changing the scale set
    // below. The button stays at 0 and can't be pressed until CheckLvUpButtonAnim finds all tasks
    // finished.
    Tweens::Kill(up);
    up.SetLocalScale(0);
    up.Need<Button>().interactable = false;
    Need("Bar/LevelUp/UnUp").SetActive(true);
}

// Place 7 is child 1 of page 2 (7 / 3 = 2, 7 % 3 = 1). A place past the last page makes at()
// throw.
GameObject& FameBoard::Block(std::size_t place) const {
    return TaskPages.at(place / blocksOnPage)->Child(static_cast<int>(place % blocksOnPage));
}
void FameBoard::LoadTasks() {
    Need("FullLevelTips").SetActive(IsTop());
    Need("Mission").SetActive(!IsTop());
    tasks.clear();
    if (!IsTop())
        for (const auto& [type, task] : Mine().allTaskFameDataDict) tasks.push_back(task);
    std::sort(tasks.begin(), tasks.end());
    // Page 0 stays put; a later page belongs to Content only if its first place has a task. With 4
    // tasks, page 1 is in (3 < 4) and page 2 goes to Spare (6 < 4 fails).
    for (std::size_t page = 1; page < TaskPages.size(); ++page) TaskPages[page]->SetParent(&Need(page * blocksOnPage < tasks.size() ? "Mission/Viewport/Content" : "Spare"));
    for (std::size_t place = 0; place < TaskPages.size() * blocksOnPage; ++place) {
        GameObject& block = Block(place);
        BeginUse(block);
        block.SetLocalScale(1);
        block.SetActive(place < tasks.size());
        if (place >= tasks.size()) continue;
        const TaskFameData& task = tasks[place];
        const bool done = Seen(task);
        // Both looks are filled, since PopBlock later switches On visible without loading
        // anything.
        for (const char* look : {"On", "Off"}) {
            block.Need(look).Need<Image>("Aim").SetSprite(ResManager::GetSprite(ResType::Lang_1, task.getTitle(look == std::string("On"))));
            block.Need(look).Need<Text>("Amount").SetText(std::to_string(task.taskFameRef.count));
        }
        block.Need("On").SetActive(done);
        block.Need("Done").SetActive(done);
        // Progress past the goal is cut off: 7 of 5 reads 5/5.
        block.Need<Text>("Progress").SetText(std::to_string(std::min(task.count, task.taskFameRef.count)) + "/" + std::to_string(task.taskFameRef.count));
        block.Need<Slider>("Slider").maximum = static_cast<float>(std::max(1, task.taskFameRef.count));
        block.Need<Slider>("Slider").SetSilently(static_cast<float>(task.count));
    }
    auto& scroll = Need<PagesScrollUtil>("Mission");
    scroll.Init(true);
    scroll.InitSwitchPageButton(false, Need<Button>("Left"), Need<Button>("Right"));
}

// --- what is new ---

void FameBoard::PlayAnimation() {
    const int finished = Mine().getFinishTaskCount();
    int seen = 0;
    for (std::size_t place = 0; place < tasks.size(); ++place) {
        if (Seen(tasks[place])) ++seen;
        else if (tasks[place].isFinish()) PopBlock(Block(place));
    }
    if (seen == finished) return CheckLvUpButtonAnim();
    Sequence counting(Showing());
    counting.Wait(1);
    GameObject& star = Need("Bar/MissionBlock/Star");
    // With 2 seen and 4 finished, the text goes to 3 and then to 4, each with a star hop of 0.2
    // seconds.
    for (int shown = seen + 1; shown <= finished; ++shown)
        counting.AppendCall([this, shown] { Need<Text>("Bar/MissionBlock/FinishText").SetText(std::to_string(shown)); })
            .Append(Tween::Scale(star, 1.3f, 0.1f)).Append(Tween::Scale(star, 1, 0.1f));
    counting.Wait(1).AppendCall([this] {                 // all have been seen, and take their places among the finished ones
        // The memory has to be reset first: LoadTasks asks Seen again, and would otherwise draw
        // the popped blocks as not done.
        CheckLvUpButtonAnim();
        LoadTasks();
    });
}

// Turns the block like a card: the width shrinks to 0, the finished look is switched on while
// nothing can be seen, and the width returns with an overshoot.
void FameBoard::PopBlock(GameObject& block) {
    GameObject &yes = block.Need("Done/YesIcon"), &star = block.Need("Done/Star"), &ground = block.Need("Done/StarBG");
    for (GameObject* part : {&yes, &star, &ground}) part->SetLocalScale(0);
    Sequence turn(UseOf(block));
    turn.Append(Tween::ScaleX(block, 0, 0.2f)).AppendCall([&block] {
        for (const char* look : {"Done", "On"}) block.Need(look).SetActive(true);
    });
    for (const auto& [size, seconds] : {std::pair(1.13f, 0.1f), std::pair(0.89f, 0.065f), std::pair(1.0f, 0.065f)}) turn.Append(Tween::ScaleX(block, size, seconds));
    Then(turn, yes, {{1.23f, 0.15f}, {0.92f, 0.1f}, {1, 0.1f}});
    // These run beside the turn. The wait of 0.43 is the moment the card stands open, 0.2 to close
    // and 0.1 + 0.065 + 0.065 to open, which is also when the tick begins to grow.
    Sequence stars(UseOf(block)), glow(UseOf(block));
    Then(stars.Wait(0.43f), star, {{1.59f, 0.25f}, {0.73f, 0.15f}, {1.12f, 0.1f}, {1, 0.1f}});
    Then(glow.Wait(0.43f), ground, {{1.15f, 0.2f}, {0.93f, 0.1f}, {1.04f, 0.1f}, {1, 0.1f}});
}

void FameBoard::CheckLvUpButtonAnim() {
    Mine().ResetKnownCount();
    Mine().ToWrite();
    Preferences::Save();
    // What was seen is saved above in either case; only the button depends on the level being
    // complete.
    if (!Mine().isFinishAllTask() || IsTop()) return;
    GameObject& up = Need("Bar/LevelUp/Up");
    up.Need<Button>().interactable = true;
    Sequence coming(Showing());
    Then(coming, up, {{1.15f, 0.12f}, {0.85f, 0.12f}, {1.01f, 0.12f}, {1, 0.08f}}).Wait(2).AppendCall([this, &up] {
        Need("Bar/LevelUp/UnUp").SetActive(false);
        Sequence breath(Showing());                      // it stands on its lower edge
        for (const auto& [size, seconds] : {std::pair(Vec2{1.15f, 0.9f}, 0.25f), std::pair(Vec2{0.81f, 1.09f}, 0.15f), std::pair(Vec2{1.06f, 0.95f}, 0.1f), std::pair(Vec2{0.96f, 1.04f}, 0.1f), std::pair(Vec2{1, 1}, 0.1f)})
            breath.Append(Tween::Scale(up, size, seconds));
        breath.Wait(1).Loops(-1);
    });
}

void FameBoard::LvUp() {
    FameMenu& hub = *Object().GetInParents<FameMenu>();
    // Looked up before the request, because the rewards are those of the level being completed,
    // while the reply handler reads fameLevel anew.
    const FameRef* completed = Levels().getFameRef(Mine().fameLevel);
    Mine().UpLevel(Showing(), [this, &hub, completed, work = hub.Work()](const Json&) {
        hub.Need<FameEffectAnimation>("LvUpEffect").Init(Mine().fameLevel, completed ? completed->rewardItemList : std::vector<RewardItem>());
        Mine().ResetKnownCount();
        LoadAllBlocks();
        PlayAnimation();
        hub.RefreshTabRD();
    }, [work = hub.Work()](const Json& reply) {
        // The board isn't reloaded on failure, so the button keeps its state and can be pressed
        // again.
        Log::Warning("FameMenu: " + reply.dump());
        PopUp<UINewsBox>().DoShow("升级失败！");
    });
}
