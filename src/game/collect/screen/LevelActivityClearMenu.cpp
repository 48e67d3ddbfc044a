/*
 * Runs a panel that its caller waits for. DoShow fills it, starts the animation and stays
 * suspended until a tap sets goesOn_; the two buttons set that flag under different conditions.
 * ResetData belongs before the first level of a run, as oldScore lives on from one showing to the
 * next.
 */
#include "game/collect/screen/LevelActivityClearMenu.h"

#include "data/FMODSoundPlayer.h"
#include "engine/Controls.h"
#include "engine/Tween.h"
#include "game/items/ItemPictures.h"
#include "ui/animation/CommonAnimation.h"

void LevelActivityClearMenu::InitData() {
    // A tap during the roll or at the end of the run writes false, so it isn't remembered for
    // later.
    Need<Button>("BG").OnClick(this, [this] { goesOn_ = !isRolling_ && !isOver_; });
    Need<Button>("ReturnBtn").OnClick(this, [this] { goesOn_ = true; });
    ResetData();
}
void LevelActivityClearMenu::ResetData() {
    oldScore = 0;
    Object().SetActive(false);
}

Routine LevelActivityClearMenu::DoShow(RewardItem found, int won, int score, int addStep, bool isOver) {
    const int nowScore = found.rewardItemNum;
    Text& number = Need<Text>("Content/State/Num");
    number.SetText(std::to_string(oldScore));
    Need<Image>("Content/State/Icon").SetSprite(ItemPictures::GetAdvBonusSpriteById(found.rewardItemID));
    Need<Text>("Content/Score/Num").SetText(std::to_string(score));
    Need<Text>("Bubble/Level").SetText(std::to_string(won) + "关！");
    Need<Text>("TipContent").SetText("恭喜通关！获得额外 " + std::to_string(addStep) + " 次机会");
    Need("TipContent").SetActive(!isOver && addStep > 0);
    Need("ReturnBtn").SetActive(isOver);
    Need("Next").SetActive(!isOver);
    Object().SetActive(true);
    CommonAnimation::DoShowEx(Need("Content"));
    isOver_ = isOver;
    // Still true from the tap that closed the panel last time; without this the wait below would
    // end at once.
    goesOn_ = false;
    isRolling_ = true;
    Sequence show(this);
    show.Wait(0.3f).AppendCall([this] { CommonAnimation::DoJumpAni(Need("Bubble")); }).Wait(0.4f);
    // oldScore follows the number of items found, not the score. Going from 12 to 20 rolls for one
    // second after the bubble; an unchanged number skips both sound and roll.
    if (oldScore != nowScore) {
        show.AppendCall([] { FMODSoundPlayer::JustPlayOneShot("event:/CollectGame/LevelActivity/LevelActivity_numUp"); });
        show.Append(Tween::Value(this, static_cast<float>(oldScore), static_cast<float>(nowScore), 1, [&number](float now) { number.SetText(std::to_string(static_cast<int>(now))); }));
    }
    show.OnComplete([this] { isRolling_ = false; });
    // The roll has already taken its starting value, so this only sets the start for the next
    // level.
    oldScore = nowScore;
    co_await Until([this] { return goesOn_; });
    Object().SetActive(false);
}
