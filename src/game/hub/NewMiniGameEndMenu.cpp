/*
 * Shows how a mini game ended and offers to leave or to play again. PopPanel sets the panel anew
 * from the result and clears the old rewards, so it can be used again after a replay. For a paid
 * game it then sends the score, and rewards appear when the reply comes; they are read from that
 * reply, not worked out from the score. InitData must come first, since the panel reaches the game
 * through game_.
 */
#include "game/hub/NewMiniGameEndMenu.h"

#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"
#include "engine/Controls.h"
#include "engine/Template.h"
#include "game/hub/MiniGameMenuUI.h"
#include "game/hub/NewMiniGamePlayerData.h"
#include "game/items/RewardItem.h"
#include "ui/animation/CommonAnimation.h"

void NewMiniGameEndMenu::InitData(MiniGameMenuUI& game) {
    game_ = &game;
    // Taps are registered with the game, so the paths start with this panel's own name.
    game.OnTap(Name() + "/Content/QuitBtn", [this] { game_->ExitGame(); });
    game.OnTap(Name() + "/Content/ReplayBtn", [this] { game_->ReplayGame(); });
}

void NewMiniGameEndMenu::PopPanel(const MiniGameResult& result) {
    const bool isWin = result.isWin, pays = isWin && !game_->trying;
    Object().SetActive(true);
    // The callback does nothing itself; it holds the game's Work for as long as it lives.
    CommonAnimation::DoShowEx(Need("Content"), {game_->Showing(), [work = game_->Work()] {}});
    Need("Content/WinCat").SetActive(isWin);
    Need("Content/LoseCat").SetActive(!isWin);
    Need("Content/WinLight").SetActive(pays);
    SetTips(result);
    SetRounds(result);
    Need<Text>("Content/QuitBtn/Word").SetText(isWin ? "暂时离开" : "放弃挑战");
    SetReplayBtn(isWin);
    for (GameObject* old : Need("Content/RewardInfo").Children()) old->DestroyNow();
    Need("Content/CatCryIcon").SetActive(!pays);
    if (game_->trying) return;
    // A lost paid game is reported too, but nothing of its reply is shown.
    NewMiniGamePlayerData::Get().ReqScoreToReward(game_->gameID, result.score, game_->Showing(), [this, pays](const Json& reply) {
        if (pays) ShowReward(reply);
    });
}
void NewMiniGameEndMenu::SetTips(const MiniGameResult& result) {
    const std::string score = "成绩 " + std::to_string(result.score) + "分！";
    Need<Text>("Content/Title/Text").SetText(result.isWin ? "挑战成功" : "挑战失败");
    Need<Text>("Content/ScoreNum").SetText(score);
    Need("Content/TryPlayTip").SetActive(game_->trying);
    // The first case that fits is taken: a loss comes before the words for a try, and the game's
    // own tip is seen just after a win in a paid game.
    Need<Text>("Content/DownTip").SetText(!result.isWin        ? "这次没能挑战成功，但还请继续努力哦！"
                                          : game_->trying      ? "试玩模式下可以不花费鱼饼干，进行无限次挑战哦~"
                                          : result.tip.empty() ? "只要分数越高，获得的奖励就越丰厚哦!"
                                                               : result.tip);
}
void NewMiniGameEndMenu::SetRounds(const MiniGameResult& result) {
    const auto marks = Need("Content/Rounds").Children();
    for (std::size_t i = 0; i < marks.size(); ++i) {
        // Marks beyond the rounds played are hidden: with 3 rounds and 5 marks the last 2 go.
        marks[i]->SetActive(i < result.rounds.size());
        if (i >= result.rounds.size()) continue;
        marks[i]->Need<Image>().SetSprite(Pictures::Find("hub/mark_" + game_->gameID));
        marks[i]->Need<Image>().color = result.rounds[i] ? Color() : Color{0.62f, 0.52f, 0.46f, 0.45f};
    }
    Need<Text>("Content/Detail").SetText(result.detail);
}
void NewMiniGameEndMenu::SetReplayBtn(bool isWin) {
    const int left = NewMiniGamePlayerData::Get().GetLeftPlayCount();
    const NewMiniGameCommonData* data = NewMiniGameLoader::Get().GetGame(game_->gameID);
    // A try can be repeated without limit. A paid game needs a play left, known data and the means
    // to pay the entry cost.
    const bool goesOn = game_->trying || (left > 0 && data && NewMiniGamePlayerData::CanPay(data->enterCost));
    GameObject& quit = Need("Content/QuitBtn");
    Need("Content/ReplayBtn").SetActive(goesOn);
    quit.SetAnchoredPosition({goesOn ? -150.0f : 0, quit.AnchoredPosition().y});  // alone it stands in the middle
    GameObject& line = Need("Content/ReplayBtn/Line");
    line.Need<Text>("Word").SetText(isWin ? "再玩一次！" : "再次挑战！");
    // In a try the price is hidden, though its text is still set below.
    for (const char* price : {"Coin", "CostNum"}) line.Need(price).SetActive(!game_->trying);
    if (data) line.Need<Text>("CostNum").SetText(MyStringUtil::MoneyToText(data->enterCost.rewardItemNum));
    Need<Text>("Content/ReplayBtn/Text").SetText(game_->trying ? "可无限次反复挑战试玩" : "今日剩余次数 " + std::to_string(left) + "次");
}
void NewMiniGameEndMenu::ShowReward(const Json& reply) {
    for (const RewardItem& reward : MyJsonUtils::ReadRewardItemList(reply, "rewardList")) {
        GameObject& card = *Templates::Instantiate("NewMiniGame/Reward", &Need("Content/RewardInfo"));
        reward.ShowOn(card);
        CommonAnimation::DoShowAni(card);
    }
}
