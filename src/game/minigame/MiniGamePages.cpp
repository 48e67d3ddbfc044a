/*
 * Plays two small games on pages of one menu: a round of scissors, rock and paper against a random
 * sign, and a random tune on five keys that has to be pressed back in order. Both pages call Begin
 * when the player commits and hand the outcome over with SetResult. In the tune game ShowTune
 * locks the keys and starts Play, which lights the list key by key and then opens the keys for
 * ClickBtn. The timer that darkens a lit key belongs to lit_, which is renewed whenever that timer
 * must no longer fire.
 */
#include "core/GameManager.h"
#include "core/RandomDraws.h"
#include "core/TimeUtils.h"
#include "data/FMODSoundPlayer.h"
#include "engine/Controls.h"
#include "engine/Tween.h"
#include "game/minigame/MiniGameMenu.h"
#include "ui/widgets/MyButton.h"

// --- stone, scissors, paper ---

MiniGamePlayerData::Result RpsMiniGamePage::Judge(int player, int cat) {
    if (player == cat) return MiniGamePlayerData::NobodyWon;
    // Rock against Scissors gives (2 - 1 + 3) % 3 = 1, a win; Scissors against Paper gives (1 - 3
    // + 3) % 3 = 1, also a win; Paper against Scissors gives 5 % 3 = 2, a loss. Without the + 3
    // the second case would be -2, as a C++ remainder keeps the sign.
    return (player - cat + 3) % 3 == 1 ? MiniGamePlayerData::PlayerWon : MiniGamePlayerData::CatWon;  // each beats the one before it
}

void RpsMiniGamePage::Bind() {
    for (const int sign : {Scissors, Rock, Paper})
        Need<Button>("BtnList/Btn_" + std::to_string(sign)).OnClick(this, [this, sign] { Routines::Start(Menu().Showing(), Reveal(sign)); });
}
void RpsMiniGamePage::InitPage() {
    static const std::vector<std::string> said{"等一下我要出剪刀！", "等一下我要出石头！", "等一下我要出布！"};  // no promise
    Need("BtnList").SetActive(true);
    Need("ResultTip").SetActive(false);
    Menu().DoShowTalk(CommonUtils::GetRandomOf(said));
}
void RpsMiniGamePage::ShowCards(const std::string& mine, const std::string& cats) const {
    Need<Image>("ResultTip/Result_Me/Tip").SetSprite(Pictures::Find("minigame/" + mine));
    Need<Image>("ResultTip/Result_Cat/Tip").SetSprite(Pictures::Find("minigame/" + cats));
}

Routine RpsMiniGamePage::Reveal(int player) {
    Menu().Begin();
    // The signs go away before the first wait, so a second tap can't start another Reveal beside
    // this one.
    Need("BtnList").SetActive(false);
    for (const char* card : {"ResultTip/Result_Me", "ResultTip/Result_Cat"}) Need<Image>(card).SetSprite(Pictures::Find("minigame/card"));
    Need("ResultTip").SetActive(true);
    for (const char* count : {"count_3", "count_2", "count_1"}) {
        ShowCards(count, count);
        FMODSoundPlayer::JustPlayOneShot("event:/Indoor/NewMiniGame/mng_r_countDown_short");
        co_await Seconds(1);
    }
    // The upper end is left out of the draw, hence Paper + 1. The player's sign plays no part in
    // it.
    const int cat = Random::Range(Scissors, Paper + 1);
    ShowCards("sign_" + std::to_string(player), "sign_" + std::to_string(cat));
    co_await Seconds(0.5f);
    const MiniGamePlayerData::Result result = Judge(player, cat);
    if (result != MiniGamePlayerData::NobodyWon)
        Need<Image>(result == MiniGamePlayerData::PlayerWon ? "ResultTip/Result_Me" : "ResultTip/Result_Cat").SetSprite(Pictures::Find("minigame/card_win"));
    co_await Seconds(1);
    Need("ResultTip").SetActive(false);
    if (result == MiniGamePlayerData::NobodyWon) Menu().SetResult(result, "平局?!", "不分胜负的比赛最无聊了!");
    else if (result == MiniGamePlayerData::CatWon) Menu().SetResult(result, "失败了...", "早知道就出别的了!!");
    else Menu().SetResult(result, "获胜了!", "出什么都可以吗!?");
}

// --- a tune to repeat ---

namespace {
// Has to match the colours below and the buttons Btn_0 to Btn_4.
constexpr int keys = 5;
constexpr Color lights[keys] = {{1, 0.48f, 0.42f}, {1, 0.78f, 0.32f}, {0.6f, 0.86f, 0.45f}, {0.45f, 0.78f, 1}, {0.8f, 0.6f, 1}};
}  // namespace

void MemoryMiniGamePage::Bind() {
    for (int i = 0; i < keys; ++i) {
        auto& key = Key(i).Need<MyButton>("HideBG");
        key.atPress = true;
        key.OnClick(this, [this, i] { ClickBtn(i); });
        Key(i).Need<Image>("HideBG/ShowBG").SetActive(false);
    }
    Need<Button>("StartBtn").OnClick(this, [this] { ClickStartBtn(); });
}
void MemoryMiniGamePage::InitPage() {
    Need("StartBtn").SetActive(true);
    for (const char* later : {"BG_F", "FrontCat", "BtnList"}) Need(later).SetActive(false);
    Menu().DoShowTalk("来一局记忆挑战吧");
}
void MemoryMiniGamePage::SetAllBtn(bool usable) {
    for (int i = 0; i < keys; ++i) Key(i).Need<Button>("HideBG").interactable = usable;
}

void MemoryMiniGamePage::ClickStartBtn() {
    const BaseMiniEvent* event = Table<MiniGameLoader>().GetMiniEvent(MiniGameType::Memory);
    Menu().Begin();
    Need("StartBtn").SetActive(false);
    for (const char* now : {"BG_F", "FrontCat", "BtnList"}) Need(now).SetActive(true);
    for (int i = 0; i < keys; ++i) Key(i).Need("HideBG/ShowBG").SetActive(false);  // the last one of the game before
    // Without an event the tune has five notes, and a memoryCount of 0 or less still gives one. An
    // empty tune could never be finished, because ClickBtn ignores each press once the index has
    // reached the size.
    memoryList.assign(static_cast<std::size_t>(event ? std::max(1, event->memoryCount) : keys), 0);
    for (int& key : memoryList) key = Random::Range(0, keys);
    ShowTune();
}
void MemoryMiniGamePage::OnFocus(bool hasFocus) {
    // Only a tune that was still being shown is repeated. Someone who was already pressing keys
    // goes on from nowShowIndex, and the list is not drawn anew in either case.
    if (!hasFocus) isMissed_ = Routines::Running(showing_);
    else if (std::exchange(isMissed_, false)) ShowTune();
}
void MemoryMiniGamePage::ShowTune() {
    SetAllBtn(false);
    HideCat();
    // The old run has to stop first, or two runs would light keys in turn and the earlier one
    // would unlock them too soon.
    Routines::Stop(showing_);
    showing_ = Routines::Start(Menu().Showing(), Play());
}
Routine MemoryMiniGamePage::Play() {
    for (const int key : memoryList) {
        co_await Seconds(1);
        SuccessShow(key);
    }
    // Longer than the 0.5 seconds after which SuccessShow darkens its key and calls HideCat. With
    // a shorter wait that call would come after the lines below, send the cat back and wipe the
    // new talk. Five notes take 5 + 0.6 seconds until the keys open.
    co_await Seconds(0.6f);                        // the last one is heard
    nowShowIndex = 0;
    Menu().DoShowTalk("开始挑战吧");
    Menu().PutCat(Need("FrontCat"));
    SetAllBtn(true);
}

void MemoryMiniGamePage::SuccessShow(int key) {
    // Drops the darkening still due for the previous key. Otherwise a quick second press would
    // lose its cat and light too early.
    lit_.Renew();
    for (int i = 0; i < keys; ++i) Key(i).Need("HideBG/ShowBG").SetActive(i == key);
    FMODSoundPlayer::JustPlayOneShot("event:/Indoor/MiniGame/miniGameKey" + std::to_string(key + 1));
    Sequence(Menu().Showing()).Append(Tween::Scale(Key(key), 1.4f, 0.2f)).Append(Tween::Scale(Key(key), 1, 0.2f));
    ShowCat(key);
    TimeUtils::GetInstance().AddOnceInterval(lit_, [this, key] {
        Key(key).Need("HideBG/ShowBG").SetActive(false);
        HideCat();
    }, 0.5f);
}
void MemoryMiniGamePage::ShowCat(int light) {
    Menu().PutCat(Need("FrontCat"));
    auto& beam = Need<Image>("FrontCat/Light");
    beam.color = lights[light];
    beam.SetActive(true);
    Menu().PlayCat("Play_1");
}
void MemoryMiniGamePage::HideCat() {
    Menu().PutCat(Menu().BackCat());
    Need("FrontCat/Light").SetActive(false);
    // The timer in SuccessShow ends here too, so the count that ClickBtn shows stays for about
    // half a second.
    Menu().DoHideTalk();
    Menu().PlayCat("Idle_1");
}

void MemoryMiniGamePage::ClickBtn(int key) {
    if (nowShowIndex >= memoryList.size()) return;
    // A wrong key ends the game at once and isn't lit.
    if (key != memoryList[nowShowIndex]) return End(false);
    SuccessShow(key);
    // The index moves first, so it equals the number of right presses. In a tune of five, the
    // first press leaves 4 to go and the fifth one wins.
    if (++nowShowIndex == memoryList.size()) return End(true);
    Menu().DoShowTalk("成功啦！\n还剩下 : " + std::to_string(memoryList.size() - nowShowIndex));
}
void MemoryMiniGamePage::End(bool won) {
    // The last right press has just set a timer that would call HideCat half a second later, in
    // the middle of the result.
    lit_.Renew();
    SetAllBtn(false);
    HideCat();
    Object().SetActive(false);
    if (won) Menu().SetResult(MiniGamePlayerData::PlayerWon, "获胜了!", "哇！原来你是记忆大师");
    else Menu().SetResult(MiniGamePlayerData::CatWon, "失败了...", "呀！点错了呢");
}
