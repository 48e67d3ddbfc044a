/*
 * Surrounds a minigame with its cat, speech bubble, result and rewards. A round goes from Begin to
 * SetResult, then by the player's tap to Report, and on success through ShowRewards and ShowGains
 * to the exit. Begin sets running_, and DoExit refuses to leave while it is set; the end of
 * ShowGains and a failed report clear it before they leave. ResultState carries the outcome from
 * SetResult to the report and to the cat's final animation.
 */
#include "game/minigame/MiniGameMenu.h"

#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"
#include "core/TimeUtils.h"
#include "data/FmodSoundManager.h"
#include "data/FmodSoundPathConst.h"
#include "engine/Controls.h"
#include "engine/Figure.h"
#include "engine/Tween.h"
#include "game/cats/CatSpine.h"
#include "game/cats/LoveTip.h"
#include "game/items/CommonMoneyAnitip.h"
#include "lib/Log.h"
#include "ui/animation/SpineUtils.h"

namespace {
constexpr const char *money = "MoneyAniPage", *result = "ResultView";
}  // namespace

void BaseMiniGamePage::InitData(MiniGameMenu& menu) {
    // Set before Bind, so that a page can already reach its menu there. The page then stays hidden
    // until DoOnEntering picks it.
    menu_ = &menu;
    Bind();
    Object().SetActive(false);
}

void MiniGameMenu::InitData() {
    cat_ = &Need<SkeletonGraphic>("BackCat/CatSpine");
    Need<CommonMoneyAnitip>(money).InitData();
    OnTap("ResultView/DoneBtn", [this] { Report(); });
    Need<RpsMiniGamePage>("RPSGamePage").InitData(*this);
    Need<MemoryMiniGamePage>("MemoryGamePage").InitData(*this);
}

void MiniGameMenu::DoOnEntering(const Args& args) {
    selectCatID = Arg<int>(args, 0).value_or(0);
    // Anything but Memory, a missing argument included, opens the RPS page.
    const bool isMemory = Arg<MiniGameType>(args, 1).value_or(MiniGameType::RPSGame) == MiniGameType::Memory;
    // A leftover true from an earlier round would make DoExit refuse from the start.
    running_ = false;
    FmodSoundManager::GetInstance().ChangeBgmEvent(FmodSoundPathConst::fmodEvent_miniGame);
    for (const char* hidden : {result, "BubbleBox"}) Need(hidden).SetLocalScale(0);
    Need<LoveTip>("LoveTip").Hide();
    Need("ReturnBtn").SetActive(true);
    CommonUtils::SetCatSpine(*cat_, selectCatID, true);
    PutCat(BackCat());
    PlayCat("Idle_1");
    Need<Image>("MiniGameTip/Image").SetSprite(Pictures::Find(isMemory ? "minigame/memory" : "minigame/rps"));
    Need<Text>("MiniGameTip/Text").SetText(isMemory ? "记忆挑战" : "猜拳");
    Need("RPSGamePage").SetActive(!isMemory);
    Need("MemoryGamePage").SetActive(isMemory);
    if (isMemory) Need<MemoryMiniGamePage>("MemoryGamePage").InitPage();
    else Need<RpsMiniGamePage>("RPSGamePage").InitPage();
}
void MiniGameMenu::DoExit() {
    // A refused call is dropped, not kept for later, so whoever ends the round must clear running_
    // first and then call again.
    if (!running_) UIBase::DoExit();
}

void MiniGameMenu::PutCat(GameObject& place) {
    cat_->Object().SetParent(&place);
    // Under its new parent the cat would otherwise keep an offset that belonged to the old place.
    cat_->Object().SetAnchoredPosition({0, 0});
}
void MiniGameMenu::PlayCat(const char* animation, bool loop) { cat_->Play(0, animation, loop); }
void MiniGameMenu::DoShowTalk(const std::string& text) {
    Need<Text>("BubbleBox/Text").SetText(text);
    Sequence(Showing()).Append(Tween::Scale(Need("BubbleBox"), 1, 0.3f));
}
void MiniGameMenu::DoHideTalk() { Sequence(Showing()).Append(Tween::Scale(Need("BubbleBox"), 0, 0.3f)); }
void MiniGameMenu::Begin() {
    running_ = true;
    // The button goes along with the lock, since DoExit would ignore it from here on.
    Need("ReturnBtn").SetActive(false);
    DoHideTalk();
}

void MiniGameMenu::SetResult(MiniGamePlayerData::Result state, const std::string& title, const std::string& line) {
    ResultState = state;
    Need<Text>("ResultView/Title").SetText(title);
    Need<Text>("ResultView/Content/Content_1").SetText(line);
    Need<Text>("ResultView/Content/Content_2").SetText("下次也要加油哦~");
    Sequence(Showing()).Append(Tween::Scale(Need(result), 1, 0.5f).With(Ease::OutBack));
}

void MiniGameMenu::Report() {
    // On failure no reward is shown and the menu just closes. running_ has to be false before
    // DoExit, or the player would be stuck behind the result.
    const auto leave = [this](const Json& reply) {
        Log::Warning("小游戏状态异常！ errCode:" + reply.dump());
        running_ = false;
        DoExit();
    };
    Data<MiniGamePlayerData>().ReqMiniGameResult(ResultState, selectCatID, Showing(),
        [this, work = Work()](const Json& reply) { ShowRewards(reply, work); }, leave);
}

// Closeness floats up from the cat, money flies into its bar; then it is over. Until then nobody can ask for the same rewards again.
void MiniGameMenu::ShowRewards(const Json& reply, const Lock::Hold& work) {
    // The animation takes the cat's side: it shows "Success" when the cat has won and "Failure"
    // when the player has. Other results get "Idle_3".
    PlayCat(ResultState == MiniGamePlayerData::CatWon ? "Success" : ResultState == MiniGamePlayerData::PlayerWon ? "Failure" : "Idle_3");
    std::vector<std::string> gains;
    for (const std::string& reward : MyJsonUtils::ReadStringList(reply, "rwdList")) {
        // "2#5" lets 5 float up as closeness. "1#2_3#50" has a second part beginning with "2_", so
        // it is queued for the bar as "3_50". Other rewards get no animation here.
        const auto parts = MyStringUtil::Split(reward, '#');
        if (parts.at(0) == "2") Need<LoveTip>("LoveTip").DoLoveAni(MyJsonUtils::ParseInt(parts.at(1)));
        else if (parts.at(1).starts_with("2_")) gains.push_back(parts[1].substr(2) + "_" + parts.at(2));
    }
    Sequence(Showing()).Append(Tween::Scale(Need(result), 0, 0.3f));
    Routines::Start(Showing(), ShowGains(std::move(gains), work));
}
// Both parameters are taken by value, so they live in the coroutine's own frame. The unnamed hold
// thereby lasts until the routine is over; a reference could dangle after the first wait.
Routine MiniGameMenu::ShowGains(std::vector<std::string> gains, Lock::Hold) {
    constexpr bool isInBalance = true;
    auto& bar = Need<CommonMoneyAnitip>(money);
    for (const std::string& gain : gains) {
        // The callback and the wait share ownership of the flag, so it stays valid whichever ends
        // first. Each gain gets a new one, and a late callback can't release the next gain early.
        const auto counted = std::make_shared<bool>(false);
        bar.SetRewardInfo(gain, Object().WorldPosition(), isInBalance);
        bar.DoAni(Showing(), [counted] { *counted = true; });
        // One gain at a time, because they all use the same bar.
        co_await Until([counted] { return *counted; });
        co_await Seconds(0.4f);
    }
    bar.DoHideAni();
    // Also runs when there are no gains, which leaves the cat's animation and the closeness a
    // second to be seen.
    co_await Seconds(1);
    running_ = false;
    DoExit();
}
