/*
 * Runs a memory game on an activity page and pays its prize through the RewardPoolShop on the same
 * page. The shop's onStart signal starts the coroutine Play, which hides the shop, plays tunes of
 * growing length on the TuneBoard and listens to the player's repeats until the turns or the
 * hearts run out. A win asks the shop for a reward and waits for the answer; after that the page
 * goes back to its idle look. memoryList holds the current tune, and isPaid_ tells Play that
 * nothing is left to wait for.
 */
#include "game/activity/shop/ActivityPageType_25.h"

#include "core/GameManager.h"
#include "core/SceneManager.h"
#include "core/TimeUtils.h"
#include "data/FMODSoundPlayer.h"
#include "data/FmodSoundManager.h"
#include "engine/Controls.h"
#include "engine/Figure.h"
#include "game/activity/centre/ActivityMenu.h"
#include "game/activity/shop/RewardPoolShop.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/minigame/TuneBoard.h"
#include "net/PlayerPrefabsUtil.h"
#include "ui/animation/CommonAnimation.h"
#include "ui/popups/CommonTipMenu.h"

namespace {
// Taken from the length of the list, here 4, so that turn < turns also keeps memoryCountList[turn]
// in range.
constexpr int turns = static_cast<int>(std::size(ActivityPageType_25::memoryCountList));
constexpr const char *firstTurnTalk = "来一局记忆挑战吧！", *turnStartTalk = "记好了哦！跟我一起演奏吧！", *retryTalk = "没关系，让我们再试一次吧！", *winTalk = "哇！你真是太棒了！", *loseTalk = "呀...太可惜啦....";
void Sound(const char* name) { FMODSoundPlayer::JustPlayOneShot(std::string("event:/Indoor/NewMiniGame/") + name); }
}  // namespace

void ActivityPageType_25::_InitData() {
    auto& shop = Need<RewardPoolShop>("");
    shop.InitData(*this);
    shop.onStart.Add(this, [this] { Routines::Start(Showing(), Play()); });
    Need<TuneBoard>("Tune").onKey.Add(this, [this](bool sounds) { CatPlays(sounds ? "Play_1" : "Idle_1"); });
    OnTap("tipBtn", [this] { ShowRules(); });
}
void ActivityPageType_25::_DoShow() {
    constexpr const char* played = "Player_Prefs_Key_Activity_25_played";
    PlayMusic("event:/MainBGM/miniGame");
    // Play and ShowTitle put these away when they run to their end; doing it here too gives a
    // fresh start however the last showing ended.
    for (const char* later : {"startTitle", "turnsMark"}) Need(later).SetActive(false);
    Need<TuneBoard>("Tune").Clear();
    Need<TuneBoard>("Tune").Need("Hearts").SetActive(false);
    Need<RewardPoolShop>("").Open(Content<ActivityType_25>()->rewardPoolID);
    CatSays(firstTurnTalk);
    if (PlayerPrefabsUtil::GetPlayerDataInt(played) != 0) return;
    // Saved before the rules open, so they come up by themselves just once, even if the page is
    // closed within the half second.
    PlayerPrefabsUtil::SavePlayerDataInt(played, 1);
    TimeUtils::GetInstance().AddOnceInterval(Showing(), [this] { ShowRules(); }, 0.5f);  // once the page is seen
}
void ActivityPageType_25::_UpdateInfo() { Need<RewardPoolShop>("").UpdateText(); }
// Play hides the ticket, the change button and the store and brings them back in its last step;
// this restores them when the page goes away earlier.
void ActivityPageType_25::_DoHide() { Need<RewardPoolShop>("").Show(); }
void ActivityPageType_25::ShowRules() const {
    SceneManager::GetInstance().PushUIPanel("Activity/CommonTipMenu", {CommonTip("跟着唱", {"猫咪先弹一遍，记住它按了哪几个键，再照着弹给它听。", "一共" + std::to_string(turns) + "轮，越来越长；弹错三次，演出就散场了。",
                                                                                             "全部弹对，用一张门票从商店里带走一样东西。弹错不收门票。", "演奏的猫咪越稀有，刷新以后的商店就越好。"})});
}

Routine ActivityPageType_25::Play() {
    // Both holds are locals of the coroutine, so they last across its waits and are let go when
    // Play ends or is destroyed.
    const Lock::Hold playing = Menu().Play(), quiet = FmodSoundManager::GetInstance().IntoHighlightMode();
    auto& shop = Need<RewardPoolShop>("");
    auto& board = Need<TuneBoard>("Tune");
    int turn = 0, health = TuneBoard::hearts;
    bool again = false;
    Need("tipBtn").SetActive(false);
    shop.Hide({});
    board.Need("Hearts").SetActive(true);
    board.ShowHearts(health);
    co_await ShowTitle();
    while (turn < turns && health > 0) {
        ShowTurn(turn);
        CatSays(again ? retryTalk : turnStartTalk);
        // After a miss the old tune stays and the player tries the same one again. Turn 0 asks for
        // 3 keys, turn 3 for 6.
        if (!again) memoryList = TuneBoard::Draw(memoryCountList[turn]);
        co_await board.Listen(memoryList);
        CatSays("");
        again = !co_await board.Repeat(memoryList);
        // A miss costs a heart and leaves turn alone. A hit moves turn on, and the mark shows the
        // next number already during the pause below.
        again ? board.LoseHeart(--health) : ShowTurn(++turn);
        CatPlays(again ? "Failure" : "Success");
        CatSays(again ? loseTalk : winTalk);
        Sound(again ? "sfx_mng_g_wrong" : "sfx_mng_g_right");
        Sound(again ? "sfx_mng_g_wrongButton" : "sfx_mng_g_rightButton");
        co_await Seconds(2.5f);
    }
    // After the loop, again holds the outcome: true if the last heart went, false if the last turn
    // was won. A loss therefore has nothing to wait for. The flag is set before TakeReward so that
    // an early answer isn't overwritten.
    isPaid_ = again;
    if (!isPaid_) shop.TakeReward({Showing(), [this] { isPaid_ = true; }});
    // TakeReward calls back on failure as well as on success, so a refused reward still lets the
    // page return to its idle look.
    co_await Until([this] { return isPaid_; });
    board.Need("Hearts").SetActive(false);
    Need("turnsMark").SetActive(false);
    Need("tipBtn").SetActive(true);
    CatPlays("Idle_1");
    CatSays(firstTurnTalk);
    shop.Show();
}
Routine ActivityPageType_25::ShowTitle() {
    CommonAnimation::ShowPanel(Need("startTitle"));
    co_await Seconds(1.4f);
    CommonAnimation::HidePanel(Need("startTitle"));
}

void ActivityPageType_25::ShowTurn(int turn) const {
    Need("turnsMark").SetActive(true);
    // turn counts from 0. After the last win it is 4, and min keeps the mark at 4/4 instead of
    // 5/4.
    Need<Text>("turnsMark/Text").SetText(std::to_string(std::min(turn + 1, turns)) + "/" + std::to_string(turns));
}
void ActivityPageType_25::CatSays(const char* text) const {
    GameObject& bubble = Need("bubble");
    // The first character of an empty string is 0, which hides the bubble.
    bubble.SetActive(*text);
    bubble.Need<Text>("Text").SetText(text);
    if (!*text) return;
    CommonAnimation::DoJumpAni(bubble);
    if (const auto* cat = Table<CatsInfoLoader>().GetGetBaseInfoDic().Find(Need<RewardPoolShop>("").CatId())) SceneManager::PlayCatVoice(cat->isMale);
}
void ActivityPageType_25::CatPlays(const char* animation) const { Need<SkeletonGraphic>("chara/spine").Play(0, animation, true); }
