/*
 * Runs a minigame with the selected cat, from its start to its reward. GoMiniGame makes the game
 * from a template and starts Run, which waits for Play and hands the result to GameEndReward; the
 * rewards are then asked for and shown, and ExitGame gives the garden back. The routine, the
 * delays, the requests and the tweens of the marks are tied to running_, which is renewed at each
 * start and exit to cut off what an earlier game left pending. A cat must stay selected while a
 * game runs.
 */
#include "game/garden/panels/GardenGamePanel.h"

#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"
#include "core/SceneManager.h"
#include "core/TimeUtils.h"
#include "engine/Template.h"
#include "game/garden/Garden.h"
#include "game/garden/GardenCatFocus.h"
#include "game/garden/panels/GardenProfilePanel.h"
#include "game/garden/world/GardenBubble.h"
#include "game/items/CommonMoneyAnitip.h"
#include "game/items/CommonShowRewardMenu.h"
#include "game/items/RewardItem.h"
#include "game/minigame/MiniGamePlayerData.h"
#include "game/services/OthersPlayerData.h"
#include "game/tables/NewCommonLoader.h"

namespace {
constexpr const char *marks = "WinMark", *hint = "nowTurnHint", *money = "MoneyAniPage", *usedUp = "已达到每日奖励上限！";
}  // namespace

// --- what games ask of the garden ---

GardenGamePanel& GardenMiniGame::Panel() const { return *Object().GetInParents<GardenGamePanel>(); }
GardenCat& GardenMiniGame::Cat() const { return *Garden::Instance()->selectingCat; }
void GardenMiniGame::CatPlays(const char* animation) const {
    // A cat may have no figure at the moment, and then nothing is played.
    if (SkeletonRenderer* figure = Cat().Ani()) figure->Play(0, animation, true);
}
void GardenMiniGame::CatSays(const std::string& text, float seconds) const { GardenBubble::Say(*Garden::Instance(), Cat(), text, seconds); }
void GardenMiniGame::CatIsSilent() const { GardenBubble::Hush(*Garden::Instance(), Cat()); }

// --- in and out ---

void GardenGamePanel::Init() {
    Need<CommonMoneyAnitip>(money).InitData();
    Menu().OnTap("Panels/" + Name() + "/LeftBar/Btn_MiniGameBack", [this] { ExitGame(); });
}
void GardenGamePanel::ShowMiniGameBackBtn(bool show) const { Need("LeftBar/Btn_MiniGameBack").SetActive(show); }

void GardenGamePanel::GoMiniGame(Game game) {
    // The same count is asked for whichever game was chosen. It comes first, so a refusal leaves
    // the mode and the panel as they were.
    if (!Data<MiniGamePlayerData>().IsLeft(MiniGameType::RPSGame)) return SceneManager::ShowCommonLineTip(usedUp);
    running_.Renew();
    World().GoMiniGameMode(true);
    Menu().ShowPanel(*this);
    // Zero turns hides the marks; a game that counts turns has to ask for its own number once it
    // runs.
    ResetMarks(0);
    ShowMiniGameBackBtn(true);
    nowMiniGame = Templates::Instantiate(game == Game::Rps ? "Garden/MiniGame_Rps" : "Garden/MiniGame_Music", &Need("Game"))->Get<GardenMiniGame>();
    Routines::Start(running_, Run(*nowMiniGame));
}
Routine GardenGamePanel::Run(GardenMiniGame& game) {
    co_await Seconds(0.3f);                        // the bars have changed
    co_await game.Play();
    // Read only after Play has finished, because until then winState still says lose or something
    // provisional.
    GameEndReward(game.winState);
}
void GardenGamePanel::ExitGame() {
    // Comes first, so that the routine and any late reply of this game no longer act on the object
    // destroyed below.
    running_.Renew();
    if (nowMiniGame) {
        // Exit runs before Destroy, while the game still has its object, and is also called when
        // the player leaves half-way.
        nowMiniGame->Exit();
        nowMiniGame->Object().Destroy();
    }
    nowMiniGame = nullptr;
    if (World().selectingCat) {
        GardenBubble::Hush(World(), *World().selectingCat);
        World().selectingCat->Stand();
    }
    World().GoMiniGameMode(false);
    Menu().ShowPanel(Menu().Get<GardenProfilePanel>());
}

// --- marks ---

void GardenGamePanel::ResetMarks(int turns) const {
    GameObject& all = Need(marks);
    all.SetActive(turns > 0);
    // ReShowWinMark and HideWinMark leave the row scaled or moved, so both are put back for the
    // next game.
    all.SetLocalScale(1);
    all.SetAnchoredPosition(Need("WinMarkHome").AnchoredPosition());
    Need(hint).SetActive(false);
    for (int i = 0; i < all.ChildCount(); ++i) {
        // The row has a fixed set of slots: with 3 turns, slots 0 to 2 are shown and the others
        // hidden.
        all.Child(i).SetActive(i < turns);
        all.Child(i).Need("Image").SetActive(false);
    }
}
void GardenGamePanel::ShowTurnHint(int turn) const {
    GameObject& arrow = Need(hint);
    arrow.SetActive(turn >= 0);
    // A negative turn only hides the arrow. Others count from 0 and need a slot in the row.
    if (turn < 0) return;
    arrow.SetWorldPosition(Need(marks).Child(turn).WorldPosition());
    CommonAnimation::DoShowAni(arrow);
}
void GardenGamePanel::SetMark(int turn, Mark mark) const {
    auto& picture = Need(marks).Child(turn).Need<Image>("Image");
    picture.SetSprite(Pictures::Find(mark.sprite));
    picture.Object().SetSize({mark.size, mark.size});
    ShowWinMarkIndex(turn);
}
void GardenGamePanel::ShowWinMarkIndex(int turn) const {
    GameObject& picture = Need(marks).Child(turn).Need("Image");
    picture.SetActive(true);
    CommonAnimation::DoShowAni(picture);
}
void GardenGamePanel::ReShowWinMark() const {
    GameObject& all = Need(marks);
    constexpr float time = 0.25f, large = 2;
    // The images are emptied and the row is moved while its scale is 0, so the player sees
    // neither; it then grows to twice its size.
    Sequence(running_).Append(Tween::Scale(all, 0, time)).AppendCall([&all] {
        for (GameObject* slot : all.Children()) slot->Need("Image").SetActive(false);
        all.SetAnchoredPosition({0, 0});
    }).Append(Tween::Scale(all, large, time));
}
void GardenGamePanel::HideWinMark() const { Sequence(running_).Append(Tween::Scale(Need(marks), 0, 0.5f)); }

// --- what it brings ---

void GardenGamePanel::EndSoon(const char* why) {
    constexpr float later = 2;
    SceneManager::ShowCommonLineTip(why);
    // Tied to running_, so that pressing the back button during the wait does not lead to a second
    // exit.
    TimeUtils::GetInstance().AddOnceInterval(running_, [this] { ExitGame(); }, later);
}
void GardenGamePanel::GameEndReward(GardenMiniGame::WinState result) {
    if (Menu().enterType == GardenMenu::EnterType::visit) return EndSoon("拜访模式下不能获得奖励喵");
    // The result is cast by number, so WinState and MiniGamePlayerData::Result must keep matching
    // values. A failed request is told to the player as the daily limit being reached.
    Data<MiniGamePlayerData>().ReqMiniGameResult(static_cast<MiniGamePlayerData::Result>(result), World().selectingCat->id, running_, [this](const Json& reply) { ShowRewards(reply); },
                              [this](const Json&) { EndSoon(usedUp); });
}
void GardenGamePanel::ShowRewards(const Json& reply) {
    std::vector<RewardItem> rewards;
    for (const std::string& reward : MyJsonUtils::ReadStringList(reply, "rwdList")) {
        const auto parts = MyStringUtil::Split(reward, '#');
        // Entries are split at '#'. A first part of "2" is played as love for the cat and stays
        // out of the reward list.
        if (parts.at(0) == "2") Menu().Need<GardenCatFocus>("CatHand").DoLoveAni(MyJsonUtils::ParseInt(parts.at(1)), false);
        else rewards.emplace_back(reward);
        constexpr bool isInBalance = true;
        // For "1#2_7#50" the second part starts with "2_", so the money bar receives "7_50".
        if (parts.at(1).starts_with("2_")) Need<CommonMoneyAnitip>(money).SetRewardInfo(parts[1].substr(2) + "_" + parts.at(2), Need("Game").WorldPosition(), isInBalance);
    }
    constexpr const char* source = "2_2";
    if (!Table<NewCommonLoader>().CheckIsDropOutItem(source)) return ShowReward(rewards);
    // The extra items go in front of the game's own rewards. These are captured by copy because
    // the reply may come after this method has returned, and they are still shown if the request
    // fails.
    Data<OthersPlayerData>().ReqGetDailyDropOut("2", 1, running_, [this, rewards](const Json& more) {
        std::vector<RewardItem> all = MyJsonUtils::ReadRewardItemList(more, "rewardList");
        all.insert(all.end(), rewards.begin(), rewards.end());
        ShowReward(all);
    }, [this, rewards](const Json&) { ShowReward(rewards); });
}
void GardenGamePanel::ShowReward(const std::vector<RewardItem>& rewards) {
    // With nothing to list, as when love was all there was, the game ends at once. Otherwise the
    // pop-up, the money animation and the exit follow one another through callbacks.
    if (rewards.empty()) return ExitGame();
    PopUp<CommonShowRewardMenu>().DoShowAni(rewards, running_, [this] {
        auto& bar = Need<CommonMoneyAnitip>(money);
        bar.DoAni(running_, [this, &bar] {
            bar.DoHideAni();
            ExitGame();
        });
    });
}
