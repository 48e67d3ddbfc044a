/*
 * Runs the screen on which a collecting level is played, board after board. DoOnEntering picks an
 * activity or the chosen level, ResetLevel builds each board and the HUD around it, and Begin
 * leads into the first turn. A tap goes to the board, Turn plays the resulting events on the
 * BoardScreen, and Show turns them into counters, sounds and effects. Once the board is over, Turn
 * hands over to play_, whose variants decide how a level greets, ends and goes on. turn_ keeps
 * taps out while something plays, isEnding_ lets an ending start once, and isSkipped_ cuts the
 * closing animations short. Because these run as coroutines, the order of their steps matters as
 * much as the steps.
 */
#include "game/collect/screen/NewUICollectGrid.h"

#include <algorithm>

#include "core/GameManager.h"
#include "core/RandomDraws.h"
#include "core/SceneManager.h"
#include "data/FMODSoundPlayer.h"
#include "data/FmodSoundManager.h"
#include "engine/Controls.h"
#include "engine/Random.h"
#include "engine/Scenes.h"
#include "engine/Template.h"
#include "engine/Time.h"
#include "engine/Tween.h"
#include "game/activity/ActivityLoader.h"
#include "game/cats/PlayerCatsData.h"
#include "game/collect/LevelTickets.h"
#include "game/collect/board/BossPlayManager.h"
#include "game/collect/board/ProblemReport.h"
#include "game/collect/screen/ClearPanel.h"
#include "game/collect/screen/CollectGameItemManager.h"
#include "game/collect/screen/CollectGameTipMenu.h"
#include "game/collect/screen/GroupTipUI.h"
#include "game/collect/screen/LevelActivityClearMenu.h"
#include "game/collect/screen/SliderGame.h"
#include "game/deeds/TaskPlayerData.h"
#include "game/guests/GuestManager.h"
#include "game/items/CurrencyPlayerData.h"
#include "game/items/ItemPictures.h"
#include "game/story/NewStoryManager.h"
#include "game/tasks/TaskHints.h"
#include "lib/Log.h"
#include "sdk/StatisticsHelper.h"
#include "ui/animation/CommonAnimation.h"
#include "ui/menus/UIManager.h"

using enum BoardEventKind;

namespace {
constexpr int loadingScene = 4;
// Common start of the two result sounds; DoResultAnim appends levelCompleted or levelFailed.
constexpr const char* bonus = "event:/CollectGame/BonusPeriod/";
CollectGameLevel& Chosen() { return CollectGamePlayerData::chooseCollectGameLevel; }
// Gives the name of the rule's badge under Stage/Rules/NormalGameTip. Show and SetHud both build
// the path from it, so a rule that is to have a countdown there needs a case here.
const char* BadgeOf(LevelRule rule) {
    switch (rule) {
        case LevelRule::Wind: return "Wind";
        case LevelRule::Mouse: return "Mouse";
        case LevelRule::Swap: return "Swap";
        case LevelRule::Train: return "Train";
        case LevelRule::Seesaw: return "Seesaw";
        default: return "";
    }
}
}  // namespace

// --- the level ---

MapAimAward MapAimAward::Choose(const BaseCollectLevelData& level) {
    // The pool's cats for which CheckCat says no. As long as one of them remains the prize is a
    // cat, and the chest pool isn't looked at.
    std::vector<poolItem> missing;
    std::ranges::copy_if(level.catsPool, std::back_inserter(missing), [](const poolItem& cat) { return !Data<PlayerCatsData>().CheckCat(std::atoi(cat.itemId.c_str())); });
    if (missing.empty()) {                              // a chest
        OrderedMap<std::string, float> weights;
        // Pieces of a cat that IsCatCanFullStar reports are left out, so the draw can't land on
        // them. The reward string is the key: two entries with the same string share one place,
        // and the later weight replaces the earlier.
        for (const RewardItem& reward : level.chestRewardPool)
            if (reward.rewardType != RewardType::CatPiece || !Data<PlayerCatsData>().IsCatCanFullStar(reward.GetCatId())) weights[reward.GetRewardStr()] = reward.rewardItemWeight;
        // The draw may come back empty, for example when the filter above has left nothing. Ten
        // gold then stand in, so that the level still has a prize.
        const auto drawn = CommonUtils::GetRandomDataFromWeightList(weights);
        const RewardItem reward = drawn ? RewardItem(*drawn) : RewardItem(RewardType::Item, Const::GoldId, 10);
        return {reward.rewardType, reward.rewardItemID, reward.rewardItemNum};
    }
    const poolItem& cat = Random::Any(missing);
    const int id = std::atoi(cat.itemId.c_str());
    // A count of 0 means the whole cat, which is why pieces are raised to at least 1: a dropNum of
    // 0 would otherwise give the whole cat away. On Main 1-1 the condition is true before
    // IsGetWholeCat is asked, so no chance is involved there.
    const bool isFirstOfAll = level.collectGameLevel == CollectGameLevel(CollectType::Main, 1, 1);
    return {RewardType::CatPiece, cat.itemId, isFirstOfAll || Data<PlayerCatsData>().IsGetWholeCat(id, static_cast<float>(level.catchCatRate)) ? 0 : std::max(1, cat.dropNum)};
}

// Adds isActivity to the base's fields; DoOnEntering chooses between EnterActivity and Enter by
// it.
void NewUICollectGrid::Fields(FieldVisitor& field) {
    UIBase::Fields(field);
    field("isActivity", isActivity);
}
// Connects the buttons, the panels and the BoardScreen with this screen. The listeners hang on the
// BoardScreen and not on a board, so they stay in force when ResetLevel replaces the board.
void NewUICollectGrid::InitData() {
    BoardScreen& screen = Screen();
    screen.onTap.Add(this, [this](BaseNewTile& tile) { Tap(tile); });
    screen.onEvent.Add(this, [this](const BoardEvent& event) { Show(event); });
    Need<Button>("Stage/Back").OnClick(this, [this] { PauseMenu(); });
    Need<Button>("PauseFram/Board/Continue").OnClick(this, [this] { CommonAnimation::HidePanel(Need("PauseFram"), nullptr, "DoHideFade"); });
    Need<Button>("PauseFram/Board/Quit").OnClick(this, [this] { Quit(); });
    OnTap("PauseFram/Board/Report", [this] { Report(); });
    Need<Button>("Stage/EnterHelpBtn").OnClick(this, [this] { Need<CollectGameTipMenu>("GameTipMenu").DoShow(-1); });
    Need<Button>("Stage/SkipAniBtn").OnClick(this, [this] {
        // From here on Rest returns early and CollectBonus gathers what is left into one go.
        // ResetLevel clears the flag for the next board.
        isSkipped_ = true;
        Screen().Hurry(true);
    });
    Need<ClearPanel>("ClearMenu").InitData(*this);
    Need<SliderGame>("SliderGame").InitData(*this);
    Need<CollectGameItemManager>("Stage/ItemBar").InitData(*this);
    Need<CollectGameTipMenu>("GameTipMenu").InitData(*this);
    Need<GroupTipUI>("Stage/GameTip/GroupTip").InitData(*this);
    Need<LevelActivityClearMenu>("ActivityClear").InitData();
    CGRecodingManager::Instance().InitData();
}

void NewUICollectGrid::DoOnEntering(const Args& args) {
    FmodSoundManager::GetInstance().ChangeBgmEvent("event:/MainBGM/trip");
    // An activity is named by the first argument. Without one the id is 0, which EnterActivity
    // looks up like any other.
    if (isActivity) EnterActivity(Arg<int>(args, 0).value_or(0));
    else Enter();
}
void NewUICollectGrid::EnterActivity(int id) {
    const auto& activities = Table<ActivityLoader>().allLevelActivityDataDic;
    const auto row = activities.find(id);
    // An unknown id closes the screen before play_ is touched.
    if (row == activities.end()) return UIBase::DoExit();
    auto run = std::make_unique<ActivityRun>(*this, row->second);
    ActivityRun& first = *run;
    // play_ owns the run before Start is called, so whatever Start sets off on this screen already
    // meets it through play_. The reference taken beforehand stays good, since the move passes on
    // the pointer and not the object. The local run hides the member of that name here.
    play_ = std::move(run);
    first.Start();
}

void NewUICollectGrid::Enter() {
    const auto& tables = Table<CollectGameLoader>();
    // Reading the flag also clears it, so the tutorial holds for this one entry. The level is then
    // forced to Main 1-1 before the tables are asked, because everything below reads Chosen().
    const bool isTutorial = std::exchange(CollectGamePlayerData::isTutorialCollectGrid, false);
    if (isTutorial) Chosen() = CollectGameLevel(CollectType::Main, 1, 1);
    play_ = isTutorial ? std::make_unique<FirstLesson>(*this) : std::make_unique<LevelPlay>(*this);
    baseCollectLevelData = tables.GetCollectLevelData(Chosen());
    collectMapData = play_->Map();
    // Both are needed from here on. Quit copes with missing level data: it gives tickets back only
    // if baseCollectLevelData is there.
    if (!baseCollectLevelData || !collectMapData) {     // --check finds it earlier
        SceneManager::ShowCommonLineTip("这一关还在装修，先回旅馆歇歇吧");
        return Quit();
    }
    Need("ClearMenu").SetActive(false);
    Need("SliderGame").SetActive(false);
    Need("PauseFram").SetActive(false);
    // Starts from an empty run, so nothing found in an earlier level is carried over. isTutorial
    // has to be set after this, or the assignment would wipe it.
    run = CollectLevelRun();
    run.isTutorial = isTutorial;
    result.Clear();
    for (const char* button : {"Stage/Back", "Stage/EnterHelpBtn"}) Need(button).SetActive(!isTutorial);
    curLevelIndex = 0;
    CatchAimCat = false;
    CollectedCatPieces.Clear();
    // Drawn once on entry and kept for all boards of the level. Catch later asks whether it is a
    // cat to decide if the level must wait for it.
    chestReward = MapAimAward::Choose(*baseCollectLevelData);
    Manager<GuestManager>().OnCollectGameStart();
    // A replay is kept only if the flag is set and DoReplayFile accepts this level's file;
    // otherwise the recorder is reinitialised. It must be settled before ResetLevel, as Begin and
    // ShowRules already ask the recorder.
    if (!GameManager::flag_CheckRecodingFile || !CGRecodingManager::Instance().DoReplayFile(Chosen().GetDescribe(), 0)) CGRecodingManager::Instance().ReInit();
    // Comes before ShowErrand, which searches the run's rewards, and before ResetLevel, which
    // loads the pool of a single board. The number of boards goes along.
    run.LoadRewardPool(*baseCollectLevelData, static_cast<int>(collectMapData->mapDataList.size()));
    ShowErrand();
    Need<Text>("Stage/EnterHelpBtn/Tip").SetText(Chosen().GetHelpDescribe());
    const int gold = Data<CurrencyPlayerData>().GetCurrency(CurrencyKind::Gold);
    const int page = Level().pageID, level = Level().levelID;
    // Other kinds of level send no entry statistics from here.
    if (Chosen().collectType == CollectType::Main) {
        StatisticsHelper::SendCollectGameEnter(page, level);
        StatisticsHelper::SendCollectGameFirstEnterMoney(page, level, gold);
    } else if (Chosen().collectType == CollectType::Challenge_Normal) {
        StatisticsHelper::SendCollectGameNormalEnter(page, level);
        StatisticsHelper::SendCollectGameNormalFirstEnterMoney(page, level, gold);
    }
    ResetLevel();
}

// Starts at board 0 with a map and a run that the caller brings. Unlike Enter it leaves the
// result, the chest reward, the level data and the errand hint as they are.
void NewUICollectGrid::Play(std::shared_ptr<const CollectMapData> map, CollectLevelRun next) {
    collectMapData = std::move(map);
    run = std::move(next);
    curLevelIndex = 0;
    ResetLevel();
}
void NewUICollectGrid::GoNextLevel() {
    // Without a further board this does nothing. Otherwise the run stays the same object, so the
    // finds of earlier boards remain in it while ResetLevel loads the next round's pool.
    if (!CheckNextLevel()) return;
    ++curLevelIndex;
    ResetLevel();
}

// A cat has asked for something that lies here.
void NewUICollectGrid::ShowErrand() {
    // Picks the first errand that has a table row, isn't complete and asks for an item among this
    // run's rewards. Later matches are passed over, since there is room for one hint.
    auto& hints = Need<TaskHints>("Stage/TaskHints");
    const TaskProcess* wanted = nullptr;
    for (const TaskProcess& errand : Data<TaskPlayerData>().errands)
        if (!wanted && errand.Row() && !errand.CheckComplete() && run.AllRewardList().Contains(errand.Row()->itemID)) wanted = &errand;
    hints.SetActive(wanted != nullptr);
    // The hint was switched on just above only if an errand was found, so this return also keeps
    // the null pointer from being used below.
    if (!hints.Object().ActiveSelf()) return;
    hints.itemId = wanted->Row()->itemID;
    // What is still missing, not the full amount: an errand for 5 with 2 in hand gives 3.
    // ShowFound uses the same number as its upper limit.
    hints.need = wanted->Row()->itemNum - wanted->GetNowItemNum();
    hints.Init();
}

// Builds the board at curLevelIndex and sets everything around it back to its start. Enter, Play
// and GoNextLevel all end here, so whatever belongs to one board rather than to the level is reset
// here.
void NewUICollectGrid::ResetLevel() {
    const CollectMapOnceLevelData& map = BoardMap();
    // Three continues for each board, not for the whole level.
    leftContinueCount = 3;
    isSkipped_ = isEnding_ = false;
    // The sign's sequence may still be running from the last board; it is stopped before the sign
    // is hidden, or it would go on scaling it.
    Tweens::Kill(Need("Stage/ResultSign"));
    Need("Stage/ResultSign").SetActive(false);
    for (GameObject* flying : Need("Stage/Effects").Children()) flying->Destroy();
    // Makes the round's pool large enough for either way of counting aims: with an aimCount of 0
    // and 4 groups, 4 are asked for.
    run.LoadCurRoundPool(curLevelIndex, std::max(map.aimCount, static_cast<int>(map.groupList.size())));
    auto fresh = BaseCollectPlayManager::Create(map, run);
    fresh->InitData();
    fresh->isShowTurnLog = !GameManager::IsBuildRelease;
    // The screen gets the new board first and the old one is destroyed by the assignment after it.
    // The other way round the screen would for a moment stand on a board that is gone.
    Screen().Lay(*fresh);
    board = std::move(fresh);
    // The starting numbers; from now on Counts events replace them, so that the display moves with
    // the animation and not ahead of it.
    counts_ = board->Count();
    Need<Image>("Scenery/BG").SetSprite(Pictures::Find("CollectBG/" + std::to_string(map.levelBG)));
    for (GameObject* life : Need("Scenery/Life").Children()) life->SetActive(life->name == std::to_string(map.levelSpineBG));
    Cats().Show(*collectMapData, map);
    Need<CollectGameItemManager>("Stage/ItemBar").RefreshData();
    SetHud();
    Routines::Start(Showing(), Begin());
}

// --- before the first turn: rules that the player hasn't read, what waits on the board, and who begins ---

// A recorded level then plays itself, until its moves are used up; the player goes on from there.
Routine NewUICollectGrid::Begin() {
    {
        // Held through the pause and the whole greeting, so IsPlayersTurn is false and taps don't
        // reach the board. The block ends before the replay, in which Turn takes it anew for each
        // move.
        const auto busy = turn_.Take();
        co_await Seconds(0.5f);
        co_await play_->Greet();
    }
    while (CGRecodingManager::Instance().IsPlayBacking() && board->EndState() != CollectGameEndStateEnum::Win) {
        co_await Seconds(0.3f);
        // Turn runs even if no move was left. While playback lasts it passes over a loss, so this
        // last call is the chance to settle one once playback has ended.
        const bool hasMoved = board->PlayBack();
        co_await Turn();
        if (!hasMoved) co_return;
    }
}

// Shows in turn the unread tips, the mice, the ghosts and, on a boss board, who begins. The ghost
// line isn't waited for; the others hold the routine up until they are done.
Routine NewUICollectGrid::ShowRules() {
    auto& tips = Need<CollectGameTipMenu>("GameTipMenu");
    if (tips.ShowUnread()) co_await Until([&tips] { return !tips.Object().ActiveSelf(); });
    if (BoardMap().mouse) co_await ShowMice(BoardMap().mouse->moveType);
    if (BoardMap().ghost) SceneManager::ShowCommonLineTip("小心！注意避开 " + std::to_string(BoardMap().ghost->ghostNum) + "只躲藏的幽灵");
    if (!BoardMap().IsBossLevel()) co_return;
    // An arrow turns, twice round and on: where it stops says who begins.
    GameObject &roll = Need("Roll"), &arrow = roll.Need("Dial/Arrow");
    roll.SetActive(true);
    // RotateBy turns from where the arrow stands, so it has to begin at 0 for its final position
    // to match the drawn angle.
    arrow.SetRotation(0);
    roll.Need("Word").SetActive(false);
    CommonAnimation::DoShowEx(roll.Need("Dial"));
    const float drawn = static_cast<float>(Random::Range(-359, 1));
    // The angle is recorded together with 0 for the player or 1 for the boss. What follows uses
    // what Keep returns and not the drawn value, so the arrow and the decision can't disagree.
    const auto kept = CGRecodingManager::Instance().Keep(CGRecodingTypeEnum::BossLevelRollAngle, {drawn, drawn < -180 ? 0.0f : 1.0f}, "决定先后手");
    co_await Seconds(0.7f);
    // Two extra turns are added to the angle. A kept -90 turns by -810 and stops at -90, which is
    // at least -180, so the boss begins; -200 turns by -920 and the player begins.
    Sequence(&arrow).Append(Tween::RotateBy(arrow, kept[0] - 720, 1.2f).With(Ease::OutQuad));
    co_await Seconds(1.4f);
    const bool isBossFirst = kept[0] >= -180;
    roll.Need<Text>("Word").SetText(isBossFirst ? "对手先手！" : "你先手！");
    Cats().PlayAll(isBossFirst ? "emo_sad" : "emo_happy", isBossFirst ? "emo_happy" : "emo_sad");
    roll.Need("Word").SetActive(true);
    CommonAnimation::DoJumpAni(roll.Need("Word"));
    co_await Seconds(1.1f);
    roll.SetActive(false);
    Cats().PlayAll("Idle_1", "Idle_2");
    // Given only after the roll has been shown. The Turn after it plays whatever the board has
    // done by then, such as the boss's opening move.
    board->Begin(isBossFirst);
    co_await Turn();
}

// How the mice of this board run.
Routine NewUICollectGrid::ShowMice(int moveType) {
    constexpr const char* ways[] = {"老鼠会往左右两边跑", "老鼠会往上下两边跑", "老鼠会往上下左右跑", "老鼠会斜着跑", "老鼠会往四面八方跑", "老鼠会满地乱跑"};
    // Keeps the index inside the six texts and the picture name in step with it: 0 becomes 1 and
    // shows the first text, 9 becomes 6 and shows the last.
    const int way = std::clamp(moveType, 1, 6);
    GameObject &intro = Need("FindMouseAni"), &mouse = intro.Need("Mouse");
    intro.Need<Text>("Word").SetText(ways[way - 1]);
    mouse.Need<Image>("Ways").SetSprite(Pictures::Find("Collect/ways_" + std::to_string(way)));
    intro.SetActive(true);
    CommonAnimation::DoShowEx(mouse);
    co_await Seconds(2.7f);                             // read, and looked at
    intro.SetActive(false);
}

// Who has found more, or won more of the board: that number grows, the other one fades.
Routine NewUICollectGrid::ShowScores() {
    // The winner is taken from the board's end state and not by comparing the two numbers, which
    // come from the last counts shown.
    const bool isWin = board->EndState() == CollectGameEndStateEnum::Win;
    GameObject& scores = Need("Scores");
    scores.Need("Word").SetActive(false);
    scores.SetActive(true);
    for (const bool isMine : {false, true}) {
        GameObject& side = scores.Need(isMine ? "Mine" : "Boss");
        side.Need<Text>("Num").SetText(std::to_string(isMine ? counts_.mine : counts_.boss));
        side.SetLocalScale(0);
        // On a loss isWin is false, so the side with isMine false, the boss, counts as the winner
        // and grows to 1.2 while the player's shrinks to 0.75.
        const bool isWinner = isMine == isWin;
        Sequence(&side).Append(Tween::Scale(side, 0.9f, 0.35f).With(Ease::OutCubic)).Wait(0.4f).Append(Tween::Scale(side, isWinner ? 1.2f : 0.75f, 0.3f).With(Ease::OutCubic));
    }
    // The numbers need 0.35 + 0.4 + 0.3 = 1.05 seconds, so the word appears just after they have
    // settled.
    co_await Seconds(1.1f);
    scores.Need<Text>("Word").SetText(isWin ? "你赢啦！" : "这次是它赢了");
    scores.Need("Word").SetActive(true);
    CommonAnimation::DoJumpAni(scores.Need("Word"));
    co_await Seconds(1.4f);
    scores.SetActive(false);
}

// --- a turn ---

bool NewUICollectGrid::IsPlayersTurn() const {
    // The board is tested for null before it is asked anything, so this may be called before a
    // level is laid out. A replay counts as not the player's turn, even between two moves when
    // turn_ is free.
    return !turn_.Busy() && board && !board->CheckGameOver() && !Need("PauseFram").ActiveSelf() && !CGRecodingManager::Instance().IsPlayBacking();
}

void NewUICollectGrid::Tap(BaseNewTile& tile) {
    // Stands before the turn check, so an open hint can show its arrow again at any time, even
    // during an animation.
    if (tile.isOpen && tile.Result() == TileResultEnum::Hint) return Screen().FlashArrow(tile);
    if (!IsPlayersTurn()) return;
    // A chosen item gets the tile first. If the item bar takes it, the tap is spent and doesn't
    // count as a click on the board.
    if (Need<CollectGameItemManager>("Stage/ItemBar").ChooseATile(tile)) return;
    // CanTap is asked before OnClickTile, which may change the answer. Only a tap that counts
    // clears the price; PauseMenu chooses its text by it.
    if (board->CanTap(tile)) CollectGamePlayerData::SaveContinuePrice(0);  // what was paid to go on is used
    board->OnClickTile(tile);
    Routines::Start(Showing(), play_->AfterTap(tile));
}

// Plays what the board has just done and then sees whether it is over. turn_ stays taken until the
// routine ends, so the closing animations awaited through play_->End are covered too.
Routine NewUICollectGrid::Turn() {
    const auto busy = turn_.Take();
    co_await Screen().Play();
    const bool isWin = board->EndState() == CollectGameEndStateEnum::Win;
    if (!isWin && CGRecodingManager::Instance().IsPlayBacking()) co_return;  // a recorded loss may go on
    // isEnding_ is set only when the game is over, since the left side is tested first. A second
    // Turn on a finished board stops here; revive and ResetLevel clear the flag.
    if (!board->CheckGameOver() || std::exchange(isEnding_, true)) co_return;
    if (BoardMap().IsBossLevel()) co_await ShowScores();
    co_await play_->End(isWin);
}

// Receives each event as the screen plays it and keeps the displayed numbers. They follow the
// animation, so they can lag behind the board, which has already worked out the whole turn.
void NewUICollectGrid::Show(const BoardEvent& event) {
    // Taken over first, because the sounds for the last steps and the cats' reaction below read
    // the new number.
    if (event.kind == Info) stepsLeft_ = event.number;
    // Aims laid bare by ShowAll carry FailOpen and weren't found by anyone, so they don't lower
    // the count.
    if (event.kind == Open && event.result == TileResultEnum::CatFoot && event.cause != OpenTileEnum::FailOpen) --aimsLeft_;
    // The last two steps have sounds of their own.
    if (event.kind == Open && event.cause == OpenTileEnum::Click && event.result != TileResultEnum::CatFoot && (stepsLeft_ == 1 || stepsLeft_ == 2))
        FMODSoundPlayer::JustPlayOneShot(stepsLeft_ == 1 ? "event:/CollectGame/SweepGame/bad3" : "event:/CollectGame/SweepGame/bad2");
    Cats().React(event, stepsLeft_);
    if (event.kind == Combo) UpdateCombo(event.number);
    if (event.kind == BoardEventKind::Counts) counts_ = *event.counts;
    if (event.kind == Beat) {
        GameObject& badge = Need(std::string("Stage/Rules/NormalGameTip/") + BadgeOf(event.rule));
        badge.Need<Text>("Num").SetText(std::to_string(event.number));
        CommonAnimation::DoSmallJumpAni(badge);
        if (event.flag && event.rule == LevelRule::Mouse) {
            GameObject& says = badge.Need("Says");      // gone when they have run
            says.SetActive(true);
            says.SetLocalScale(0);
            Sequence(&says).Append(Tween::Scale(says, 1, 0.12f)).Wait(0.7f).Append(Tween::Scale(says, 0, 0.12f)).AppendCall([&says] { says.SetActive(false); });
        }
    }
    if (event.kind == Water && event.flag) Need("Stage/Rules/NormalGameTip/Seesaw").SetActive(false);  // it tips no more
    if (event.kind == PlayerHp) Need<Text>("Stage/GameTip/PlayerHPBar/Num").SetText(std::to_string(std::max(0, event.number)));
    if (event.kind == BossHp) Need<Text>("Stage/Rules/BossTip/Hp/Num").SetText(std::to_string(std::max(0, event.number)));
    if (event.kind == BossSteps) Need<Text>("Stage/Rules/BossTip/Step/Num").SetText(std::to_string(event.number));
    if (event.kind == Ghosts && event.number > 0) SceneManager::ShowCommonLineTip("剩余" + std::to_string(event.number) + "只鬼");
    if (event.kind == Open) ShowFound(event);
    // Comes last, when aimsLeft_, stepsLeft_ and counts_ have all been brought up to date by the
    // lines above.
    if (event.kind == Open || event.kind == Info || event.kind == BoardEventKind::Counts) UpdateInfo();
}

// A find goes to the corner in which the level's finds are counted: on a cat's back, or by itself.
void NewUICollectGrid::ShowFound(const BoardEvent& event) {
    // Tiles opened by the final reveal, by the boss or by the win bonus send nothing to the
    // corner. A chest passes without an item id, as it has a picture of its own.
    const bool isChest = event.result == TileResultEnum::Chest, isGiven = event.cause != OpenTileEnum::FailOpen && event.cause != OpenTileEnum::Boss && event.cause != OpenTileEnum::Win;
    if (!isGiven || (event.itemID.empty() && !isChest)) return;
    FMODSoundPlayer::JustPlayOneShot("event:/CollectGame/SweepGame/getItem");
    if (auto* hints = Find<TaskHints>("Stage/TaskHints"); hints && hints->Object().ActiveSelf() && hints->itemId == event.itemID)
        hints->SetCount(std::min(*run.CumulateCollectMaterial.Find(event.itemID), hints->need));
    GameObject& icon = *Templates::Instantiate("Collect/Find", &Need("Stage/Effects"));
    icon.Need<Image>().SetSprite(isChest ? Pictures::Find("MiniGameBasic/icon_1") : ItemPictures::GetAdvBonusSpriteById(event.itemID));
    icon.SetWorldPosition(Screen().TileNode(event.tile).WorldPosition());
    GameObject& counter = Need("Stage/EnterHelpBtn/Icon");
    const auto arrive = [&counter] { CommonAnimation::DoJumpAni(counter); };
    // When a cat takes the icon along, it also gets arrive to call, and the flight below must not
    // start, or two movements would pull at the same icon.
    if (!isChest && event.result == TileResultEnum::CatFoot && Cats().Carry(icon, arrive)) return;
    Sequence(&icon)
        .Append(Tween::Scale(icon, 1.2f, 0.2f))
        .Append(Tween::WorldMove(icon, counter.WorldPosition(), 0.45f).With(Ease::InCubic))
        .Join(Tween::Scale(icon, 0.5f, 0.45f))
        .AppendCall([&icon, arrive] {
            // The icon is gone before the counter jumps. arrive is captured by copy because this
            // runs long after ShowFound has returned.
            icon.Destroy();
            arrive();
        });
}

// A count of 1 has a sound but no banner: it falls through to HideCombo, which also removes a
// banner left from the last combo.
void NewUICollectGrid::UpdateCombo(int count) {
    if (count == 1) FMODSoundPlayer::JustPlayOneShot("event:/CollectGame/SweepGame/coinAppear");
    if (count < 2) return HideCombo();
    // Counts of 2, 3 and 4 give grades 1, 2 and 3, and everything above stays at 3, the last sound
    // and effect there is.
    const int grade = std::min(count - 1, 3);
    if (run.menuType == CollectGameMenuType::Normal) FMODSoundPlayer::JustPlayOneShot("event:/CollectGame/SweepGame/good" + std::to_string(grade));
    GameObject& banner = Need("Stage/ComboAni");
    banner.SetActive(true);
    banner.Need<Text>("Num").SetText(std::to_string(count));
    for (int effect = 1; effect <= 3; ++effect) banner.Need("Effect_" + std::to_string(effect)).SetActive(effect == grade);
    banner.SetLocalScale(0);
    // Stops the previous banner's sequence, whose closing shrink would otherwise work against the
    // new one.
    Tweens::Kill(banner);
    // From 0.9 at grade 1 to 1.0 at grade 3. The banner first overshoots by a quarter, at grade 1
    // to 1.125, and then settles.
    const float size = 0.85f + 0.05f * static_cast<float>(grade);
    Sequence(&banner).Append(Tween::Scale(banner, 1.25f * size, 0.15f)).Append(Tween::Scale(banner, size, 0.12f)).Wait(1).Append(Tween::Scale(banner, 0, 0.2f));
    if (grade < 3) return;
    auto& dimmer = Need<Image>("Stage/ComboDim");
    Sequence(&dimmer).Append(Tween::Alpha(dimmer, 0.35f, 0.08f)).Append(Tween::Alpha(dimmer, 0, 0.25f));
}
void NewUICollectGrid::HideCombo() {
    Tweens::Kill(Need("Stage/ComboAni"));
    Need("Stage/ComboAni").SetActive(false);
}

// --- what stands beside the board ---

void NewUICollectGrid::SetHud() {
    const CollectMapOnceLevelData& map = BoardMap();
    // Aims start from the map and steps from the board; afterwards Show counts both on from
    // events.
    aimsLeft_ = map.aimCount;
    stepsLeft_ = board->leftStep;
    Need<Image>("Stage/GameTip/LeftAimCount/Icon").SetSprite(Pictures::Find(map.mouse ? "BlockMenuPack/BL_BarIcon_3" : "BlockMenuPack/BL_BarIcon_2"));
    Need("Stage/GameTip/LeftAimCount").SetActive(!map.IsGroupLevel());
    Need("Stage/GameTip/PlayerHPBar").SetActive(map.ghost.has_value());
    Need<Text>("Stage/GameTip/PlayerHPBar/Num").SetText(std::to_string(board->playerHP));
    Need("Stage/Rules/BossTip").SetActive(map.IsBossLevel());
    HideCombo();
    Need("Stage/SkipAniBtn").SetActive(false);
    for (const char* later : {"Roll", "Scores", "FindMouseAni"}) Need(later).SetActive(false);
    for (const char* half : {"LeftOrUpTip", "RightOrDownTip"}) Need(std::string("Stage/GameTip/") + half).SetActive(map.seesaw.has_value());
    if (map.IsBossLevel()) {
        // The cast isn't checked at run time. It relies on BaseCollectPlayManager::Create making a
        // BossPlayManager for every map that IsBossLevel calls one.
        const auto& boss = static_cast<BossPlayManager&>(*board);
        Need<Text>("Stage/Rules/BossTip/Step/Num").SetText(std::to_string(boss.bossLeftStep));
        Need<Text>("Stage/Rules/BossTip/Hp/Num").SetText(std::to_string(boss.bossHp));
        Need("Stage/Rules/BossTip/Hp").SetActive(map.ghost.has_value());
    }
    // Steps until each rule strikes; 0 stands for a rule that this map lacks and hides its badge
    // below. The seesaw has two intervals: an odd WaterHalf takes the left or upper one, an even
    // one the right or lower.
    const std::pair<LevelRule, int> beats[] = {{LevelRule::Wind, map.filp ? map.filp->updateStep : 0}, {LevelRule::Mouse, map.mouse ? map.mouse->updateStep : 0},
                                               {LevelRule::Swap, map.swap ? map.swap->updateStep : 0}, {LevelRule::Train, map.train ? map.train->updateTrainStep : 0},
                                               {LevelRule::Seesaw, map.seesaw ? (board->WaterHalf() % 2 ? map.seesaw->leftOrUpUpdataStep : map.seesaw->rightOrDownUpdataStep) : 0}};
    for (const auto& [rule, steps] : beats) {
        GameObject& badge = Need(std::string("Stage/Rules/NormalGameTip/") + BadgeOf(rule));
        badge.SetActive(steps > 0);
        badge.Need<Text>("Num").SetText(std::to_string(steps));
    }
    // Reset for the new map before UpdateInfo, which ends by updating the same tip.
    Need<GroupTipUI>("Stage/GameTip/GroupTip").ResetData();
    UpdateInfo();
}

void NewUICollectGrid::UpdateInfo() {
    if (!board) return;
    Need<Text>("Stage/GameTip/LeftStep/Step").SetText(std::to_string(stepsLeft_));
    Text& aims = Need<Text>("Stage/GameTip/LeftAimCount/Step");
    const std::string now = std::to_string(std::max(0, aimsLeft_));
    // Compared before the text is replaced, so the icon jumps only when the number changes and not
    // at each of the many calls.
    if (aims.text != now) CommonAnimation::DoJumpAni(Need("Stage/GameTip/LeftAimCount/Icon"));
    aims.SetText(now);
    if (BoardMap().IsBossLevel()) {
        Need<Text>("Stage/Rules/BossTip/Aim/Num").SetText(std::to_string(counts_.boss));
        Need<Text>("Stage/Rules/BossTip/Mine/Num").SetText(std::to_string(counts_.mine));
    }
    if (BoardMap().seesaw) UpdateHalves();
    Need<GroupTipUI>("Stage/GameTip/GroupTip").UpdateData();
}

// What is still to be found in each half of a seesaw's board.
void NewUICollectGrid::UpdateHalves() {
    // Reads the seesaw without testing for it; UpdateInfo calls this only for maps that have one.
    const bool isRows = BoardMap().seesaw->seesawType == SeesawType::UpAndDown;
    const auto tell = [this](const char* tip, const char* half, int left) {
        // The inner brackets make a std::string first; without them two character pointers would
        // be added, which doesn't compile. With 3 left in the upper half the text reads
        // 上侧区域剩余3个目标点.
        Need<Text>(std::string("Stage/GameTip/") + tip + "/PosText").SetText(half + ("剩余" + std::to_string(left)) + "个目标点");
    };
    tell("LeftOrUpTip", isRows ? "上侧区域" : "左侧区域", counts_.firstHalf);
    tell("RightOrDownTip", isRows ? "下侧区域" : "右侧区域", counts_.secondHalf);
}

void NewUICollectGrid::PauseMenu() {
    // No pause before a board exists, after it is over, or when the current play_ forbids it.
    // Otherwise the same button opens the panel and closes it again.
    if (!board || board->CheckGameOver() || !play_->CanPause()) return;
    Need<Text>("PauseFram/Board/Tip").SetText(CollectGamePlayerData::ContinuePrice() ? "现在回去，会退还一部分车票和金枪鱼" : "现在回去，会退还一部分车票");
    if (Need("PauseFram").ActiveSelf()) CommonAnimation::HidePanel(Need("PauseFram"), nullptr, "DoHideFade");
    else CommonAnimation::ShowPanel(Need("PauseFram"), nullptr, "DoShowFade");
}

// The level as it was played so far goes along.
void NewUICollectGrid::Report() {
    // Saved before the menu opens, under the same name that GameWin and GiveUp use.
    CGRecodingManager::Instance().DoSave(Chosen().GetDescribe() + "_0");
    PopUp<CommonSelectReportMenu>().DoShow();
}

// --- the end of a board ---

Routine NewUICollectGrid::Rest(float seconds) {
    // Looks at the skip flag every frame, so a tap ends a wait already under way. Once the flag is
    // set it returns without waiting even one frame, and loops that rest between steps run
    // straight through.
    for (float passed = 0; passed < seconds && !isSkipped_; passed += Time::Delta()) co_await NextFrame();
}

// Until its end, if one begins with that and the level.
Routine NewUICollectGrid::PlayStory(std::string trigger) {
    auto& stories = Manager<NewStoryManager>();
    // The key is the trigger followed by the level. Without a story for it the routine ends at
    // once, and the scene isn't paused.
    if (!stories.CheckAndInitStory(trigger + Chosen().ToString())) co_return;
    SceneManager::GetInstance().GetCurrentSceneManager()->PauseByTutorial();
    co_await Until([&stories] { return !stories.IsPlayingStory(); });
}

// The very first cat is caught while the story explains how.
// The level is won by then: the game that follows can only bring more. But the story goes on with the first two cats, so those levels wait for them.
Routine NewUICollectGrid::Catch() {
    constexpr const char* firstCat = "50_8";
    // Holds for a cat prize on Main 1-1 and 1-2. There nothing is submitted before the game; on
    // all other levels Submit comes first, so closing the game during the catch loses no win.
    const bool isNeeded = chestReward.IsCat() && Chosen().collectType == CollectType::Main && Chosen().collectPage == 1 && Chosen().collectLevel <= 2;
    if (!isNeeded) result.Submit(*this, true);
    auto& game = Need<SliderGame>("SliderGame");
    bool isGuided = false;
    auto& stories = Manager<NewStoryManager>();
    // Only Main 1-1 asks for the special story, and if that one doesn't start the ordinary one is
    // tried. The special story isn't waited for here: it runs along with the game, which is told
    // so by isGuided.
    if (Chosen() == CollectGameLevel(CollectType::Main, 1, 1) && stories.CheckAndInitSpecialStory(firstCat)) {
        stories.ClearTargetPos();
        stories.AddTargetPos(Need("SliderGame/Feed").WorldPosition(), "");
        SceneManager::GetInstance().GetCurrentSceneManager()->PauseByTutorial();
        isGuided = true;
    } else {
        co_await PlayStory("5_");
    }
    co_await game.Play(isGuided);
    // Repeats, without the guide, until the result has been submitted. Where the level was handed
    // in beforehand, a miss ends the matter.
    while (isNeeded && !result.IsSubmitted()) {         // it was missed
        SceneManager::ShowCommonLineTip("它还没走远，再试一次！");
        co_await game.Play(false);
    }
}

Routine NewUICollectGrid::GameWin() {
    CGRecodingManager::Instance().DoSave(Chosen().GetDescribe() + "_0");
    Need("PauseFram").SetActive(false);
    HideCombo();
    Cats().PlayAll("emo_happy", "emo_sad");
    // Awaited before the skip button appears and before anything is animated; the steps after it
    // show what has been won.
    co_await play_->TakeWin();
    Need("Stage/SkipAniBtn").SetActive(true);
    co_await DoResultAnim(true);
    // Before ShowAll, which opens every tile still closed and would leave the stars nothing to
    // turn over.
    co_await CollectBonus();
    co_await ShowAll();
    Need("Stage/SkipAniBtn").SetActive(false);
    Need<ClearPanel>("ClearMenu").ClearMenuOpen(curLevelIndex);
}

// Offers to go on, or ends the level. The offer isn't awaited: the routine finishes while the menu
// is open, and one of the two calls handed to it carries on. Meanwhile taps stay out, since the
// board still counts as over.
Routine NewUICollectGrid::GameLose() {
    Need("PauseFram").SetActive(false);
    Cats().PlayAll("emo_sad", "emo_happy");
    if (BoardMap().IsBossLevel() || leftContinueCount < 1 || board->Closed().empty()) {  // with all tiles open no step helps
        co_await GiveUp();
        co_return;
    }
    const auto revive = OwnedCall<>(this, [this] {
        --leftContinueCount;
        // Must be cleared before the Turn below, or the next end of this board would be passed
        // over.
        isEnding_ = false;
        const bool needsHp = board->playerHP < 1;
        // Gives 2 steps when the steps ran out. When the health ran out it gives 1 health, plus 1
        // step only if none is left: health 0 with 3 steps gives 0 and 1, health 0 with no steps
        // gives 1 and 1.
        board->Continue(needsHp ? (board->leftStep < 1 ? 1 : 0) : 2, needsHp ? 1 : 0);
        Cats().PlayAll("emo_happy", "emo_shock");
        Routines::Start(Showing(), Turn());
    });
    const auto giveUp = OwnedCall<>(this, [this] { Routines::Start(Showing(), GiveUp()); });
    SceneManager::GetInstance().PushUIPanel("CollectGameContinueMenu", {leftContinueCount, board->playerHP < 1, revive, giveUp});
}

Routine NewUICollectGrid::GiveUp() {
    // Taken here as well, because from the menu this starts as a routine of its own, when the Turn
    // that led to the loss is over.
    const auto busy = turn_.Take();
    CGRecodingManager::Instance().DoSave(Chosen().GetDescribe() + "_0");
    Need("Stage/SkipAniBtn").SetActive(true);
    co_await DoResultAnim(false);
    co_await ShowAll();
    Need("Stage/SkipAniBtn").SetActive(false);
    Need<ClearPanel>("ClearMenu").ClearMenuOpen(ClearPanel::FAIL);
}

Routine NewUICollectGrid::DoResultAnim(bool isWin) {
    FMODSoundPlayer::JustPlayOneShot(std::string(bonus) + (isWin ? "levelCompleted" : "levelFailed"));
    GameObject& sign = Need("Stage/ResultSign");
    sign.Need<Text>("Word").SetText(isWin ? "找到啦！" : "差一点点……");
    sign.Need("Stars").SetActive(isWin);
    sign.SetActive(true);
    sign.SetLocalScale(0);
    Sequence(&sign).Append(Tween::Scale(sign, 1.2f, 0.2f)).Append(Tween::Scale(sign, 1, 0.15f)).Wait(0.8f).Append(Tween::Scale(sign, 0, 0.2f)).AppendCall([&sign] { sign.SetActive(false); });
    // The sign's sequence lasts 0.2 + 0.15 + 0.8 + 0.2 = 1.35 seconds, so what comes next begins
    // while it is shrinking.
    co_await Rest(1.2f);
}

// Steps that are left become gold, and open a tile each: at once, since all that a level brings is handed in together.
void NewUICollectGrid::CountBonus() {
    // Opens the tiles one by one and takes the events after each, so that every tile keeps its own
    // list for its star. Taken events no longer wait on the board, so a later Play doesn't show
    // them a second time.
    bonus_.clear();
    for (BaseNewTile* tile : board->WinCollectBonusMoney()) {
        board->OpenAll({tile}, OpenTileEnum::Win);
        bonus_.emplace_back(tile->id, board->TakeEvents());
    }
}
// A star flies out for each of them, and turns into gold where it lands.
Routine NewUICollectGrid::CollectBonus() {
    // Empties bonus_ while taking it, so the same stars can't fly twice. The local name hides the
    // sound prefix of the same name.
    const auto bonus = std::exchange(bonus_, {});
    std::vector<BoardEvent> skipped;
    for (const auto& [tile, opened] : bonus) {
        if (isSkipped_) {
            for (BoardEvent event : opened) {
                // After a skip there are no more stars. The remaining events lose their beats and
                // are played together after the loop.
                event.beat = 0;
                skipped.push_back(std::move(event));
            }
        } else {
            GameObject& star = *Templates::Instantiate("Collect/Find", &Need("Stage/Effects"));
            star.Need<Image>().SetSprite(Pictures::Find("MiniGameBasic/FinishEffect_Star"));
            star.SetWorldPosition(Need("Stage/GameTip/LeftStep/Icon").WorldPosition());
            FMODSoundPlayer::JustPlayOneShot("event:/CollectGame/SweepGame/fishAppear");
            // The events are copied into the call, since the star may land after this routine has
            // ended and its list is gone.
            Sequence(&star).Append(Tween::WorldMove(star, Screen().TileNode(tile).WorldPosition(), 0.35f).With(Ease::InCubic)).AppendCall([this, &star, opened = opened] {
                star.Destroy();
                Routines::Start(Showing(), Screen().Play(opened));
            });
        }
        // Counted down here, one for each bonus tile, whether or not it is skipped; the board's
        // own step count isn't read.
        Need<Text>("Stage/GameTip/LeftStep/Step").SetText(std::to_string(--stepsLeft_));
        co_await Rest(0.2f);
    }
    // Leaves the last star time for its 0.35 second flight and for the tile that opens where it
    // lands.
    co_await Rest(bonus.empty() ? 0.1f : 0.8f);
    co_await Screen().Play(skipped);
    const int gold = run.GetGoldRwdAmount();
    if (gold < 1) co_return;
    FMODSoundPlayer::JustPlayOneShot("event:/CollectGame/SweepGame/fishCombine");
    GameObject& total = Need("Stage/TotalGold");
    total.Need<Text>("Text").SetText("+" + std::to_string(gold));
    total.SetActive(true);
    CommonAnimation::DoShowEx(total);
    co_await Rest(1.5f);
    total.SetActive(false);
}

Routine NewUICollectGrid::ShowAll() {
    // FailOpen marks these as shown, not found: Show doesn't lower the aims for them and ShowFound
    // sends nothing to the corner. It is used after a win as well as after a loss.
    board->OpenAll(board->Closed(), OpenTileEnum::FailOpen);
    co_await Screen().Play();
    co_await Rest(0.8f);
}

// --- leaving ---

void NewUICollectGrid::StillQuit() {
    // Leaves without giving tickets back; whoever owes them to the player goes through Quit.
    CollectGamePlayerData::RemoveLevelData();
    SceneManager::GoScene(Scene::Indoor);
    Scenes::Load(loadingScene);
}
void NewUICollectGrid::Quit() {
    Need("PauseFram").SetActive(false);                 // one answer
    // Before StillQuit, which removes the level data and changes the scene. The GameManager is
    // passed rather than this screen, which is about to be left. Enter may come here without level
    // data, hence the test.
    if (baseCollectLevelData) LevelTickets::GiveBack(*baseCollectLevelData, &GameManager::GetInstance());
    StillQuit();
}
