/*
 * Shows a gain of closeness as a board that pops up over the menu while its bar runs from the old
 * value to the new one. The caller gives the menu once through InitData, then SetCatInfo and
 * DoShowAni for a gain, and DoHideAni to close. Hidden means scaled to 0, not switched off. One
 * sequence, roll, drives both opening and closing, so starting one ends the other.
 */
#include "game/tasks/CommonLoveTip.h"

#include "core/GameManager.h"
#include "core/SceneManager.h"
#include "data/FMODSoundPlayer.h"
#include "data/FmodSoundPathConst.h"
#include "engine/Controls.h"
#include "engine/Figure.h"
#include "game/cats/CatClosenessManager.h"
#include "game/cats/CatSpine.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/cats/PlayerCatsData.h"
#include "game/tasks/TasksMenu.h"
#include "ui/animation/SpineUtils.h"
#include "ui/widgets/GOExtentionUtil.h"

namespace {
constexpr float rollAniTime = 0.5f;
}

void CommonLoveTip::InitData(TasksMenu& menu) {
    tasksMenu = &menu;
    Need<Button>("BG").OnClick(this, [this] {
        // Taps do nothing while the board opens, fills or closes. Otherwise the menu decides how
        // to close.
        if (!roll.Active()) tasksMenu->DoHideRewardAni();
    });
    GOExtentionUtil::AddMusicOnGO(Object(), {FmodSoundPathConst::fmodEvent_catJump, FmodSoundPathConst::fmodEvent_missionCompleted});
    HideView();
}

// Must run before the gain is booked in PlayerCatsData: the values are copied as the starting
// point, and DoShowAni adds addLove on top. Called later, the gain would show twice.
void CommonLoveTip::SetCatInfo(int cat, int addLove) {
    const ACatTempData& data = Data<PlayerCatsData>().GetCatTempData(cat);
    commonLoveCatInfo = {cat, static_cast<int>(data.closeness), data.closenessLv, addLove};
}

void CommonLoveTip::DoShowAni() {
    // A copy, so that the running animation keeps its numbers when SetCatInfo is called for
    // another cat.
    const CommonLoveCatInfo gain = commonLoveCatInfo;
    const auto* cat = Table<CatsInfoLoader>().GetBaseInfo(gain.catID);
    if (cat) SceneManager::PlayCatVoice(cat->isMale);
    GOExtentionUtil::PlayOneShotOnGameObject(Object(), FmodSoundPathConst::fmodEvent_missionCompleted);
    GOExtentionUtil::PlayMusicOnGameObject(Object(), FmodSoundPathConst::fmodEvent_catJump);
    GameObject& board = Need("Board");
    board.Need<Text>("RewardTip/RewardTip").SetText("+" + std::to_string(gain.addLove));
    board.Need<Text>("Describe").SetText("与" + (cat ? cat->name : "") + "的羁绊加深了!");
    Need<SkeletonGraphic>("RewardEffect").Play(0, "Play", true);
    ShowCat();
    SetSlider(gain.nowLove, gain.nowLoveLevel);
    Object().SetLocalScale(1);
    board.SetLocalScale(0);
    // An earlier sequence would go on scaling the same board.
    roll.Kill();
    roll = Sequence(this).Append(Tween::Scale(board, 1, 0.3f));
    roll.Append(Tween::Value(this, 0, static_cast<float>(gain.addLove), rollAniTime, [this, gain](float part) {
        // Counts from the start value each time, so level-ups come out of SetSlider. The part is
        // cut to whole points: 2.7 of 5 shows 2.
        SetSlider(gain.nowLove + static_cast<int>(part), gain.nowLoveLevel);
    }).With(Ease::Linear));
}

void CommonLoveTip::ShowCat() {
    // The figure is set up again only for another cat. The -1 at the start differs from the
    // default id 0 too, so the first call goes through.
    if (catID == commonLoveCatInfo.catID) return;
    catID = commonLoveCatInfo.catID;
    SkeletonGraphic& figure = Need<SkeletonGraphic>("Board/EventBG/CatSpine");
    CommonUtils::SetCatSpine(figure, catID, true);
    figure.Play(0, "Success", true);
}

void CommonLoveTip::SetSlider(int value, int level) {
    int threshold = CatClosenessManager::GetClosenessLvUpValue(level);
    // Carries value over into higher levels. If level 2 asks 100 and level 3 asks 150, then 130 at
    // level 2 becomes level 3 with 30/150, a bar of 0.2; exactly 100 is already level 3 with 0. A
    // negative threshold means the top level. For values from 0 up a threshold of 0 is stepped
    // over, so the division below never meets it.
    while (threshold >= 0 && value >= threshold) {
        value -= threshold;
        threshold = CatClosenessManager::GetClosenessLvUpValue(++level);
    }
    const bool top = threshold < 0;
    GameObject& progress = Need("Board/LoveProgress");
    progress.Need<Text>("Tip").SetText(top ? "Lv Max" : "Lv " + std::to_string(level));
    progress.Need<Slider>("Slider").Set(top ? 1 : static_cast<float>(value) / static_cast<float>(threshold));
    progress.Need<Text>("Value").SetText(top ? "" : std::to_string(value) + "/" + std::to_string(threshold));
}

void CommonLoveTip::DoHideAni() {
    GameObject& board = Need("Board");
    roll.Kill();
    // Closing may cut into the opening, so the board is set to full size before it folds.
    board.SetLocalScale(1);
    roll = Sequence(this).Append(Tween::ScaleX(board, 0, 0.3f)).OnComplete([this] { HideView(); });
}

void CommonLoveTip::HideView() {
    Object().SetLocalScale(0);
    Object().Need<FMODSoundPlayer>().StopAllSound();
}

void CommonLoveTip::OnDisable() {
    roll.Kill();
    // Hides at once, as the killed sequence isn't left to do it. Before InitData there is no menu
    // and nothing to hide.
    if (tasksMenu) HideView();
}
