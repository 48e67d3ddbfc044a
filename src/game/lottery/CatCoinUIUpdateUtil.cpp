/*
 * Keeps the shown number of cat coins apart from the number held, so that a change can be played
 * as a roll from one to the other. InitData sets both equal without motion and must run before the
 * first roll, as it also notes where the difference rests.
 */
#include "game/lottery/CatCoinUIUpdateUtil.h"

#include "core/Const.h"
#include "core/GameManager.h"
#include "core/MyStringUtil.h"
#include "core/SceneManager.h"
#include "engine/Canvas.h"
#include "engine/Controls.h"
#include "engine/Tween.h"
#include "game/items/ItemPlayerData.h"
#include "ui/animation/CommonAnimation.h"
#include "ui/menus/UIConstant.h"

void CatCoinUIUpdateUtil::InitData() {
    if (Button* button = Get<Button>()) button->OnClick(this, [] { SceneManager::GetInstance().PushUIPanel(UIConstant::UI_Box_ItemInfo, {Const::CatCoin}); });
    GameObject& tip = Need("DeltaTip");
    // Noted the first time alone: a later call may find the tip still on its way up, and its
    // height then would be wrong.
    if (!std::exchange(known_, true)) tipY_ = tip.AnchoredPosition().y;
    tip.Need<CanvasGroup>().alpha = 0;
    Show(OnshowNum = Data<ItemPlayerData>().GetItemAmount(Const::CatCoin));
}
void CatCoinUIUpdateUtil::Show(int amount) const { Need<Text>("Text").SetText(MyStringUtil::MoneyToText(amount)); }

void CatCoinUIUpdateUtil::TryCatCoinDeltaAnim(OwnedCall<> done) {
    constexpr float frame = 1 / CommonAnimation::frameRate, rise = 30;
    // The new count is stored before the roll starts, so a further call measures its difference
    // from there.
    const int before = std::exchange(OnshowNum, Data<ItemPlayerData>().GetItemAmount(Const::CatCoin)), delta = OnshowNum - before;
    // With nothing to play, the caller goes on at once.
    if (delta == 0) return done();
    GameObject& tip = Need("DeltaTip");
    CanvasGroup& seen = tip.Need<CanvasGroup>();
    tip.Need<Text>("Text").SetText((delta > 0 ? "+" : "") + std::to_string(delta));
    tip.SetAnchoredPosition({tip.AnchoredPosition().x, tipY_ - rise});
    seen.alpha = 0;
    // In frames: the number rolls from 0 to 21, while the tip rises 30 units in 5 and appears in
    // 2. It fades from 19 to 22, and that end calls `done`.
    Sequence(this)
        .Insert(0, Tween::Value(this, static_cast<float>(before), static_cast<float>(OnshowNum), 21 * frame, [this](float value) { Show(static_cast<int>(value)); }))
        .Insert(0, Tween::MoveY(tip, tipY_, 5 * frame).With(Ease::OutCubic))
        .Insert(0, Tween::Alpha(seen, 1, 2 * frame))
        .Insert(19 * frame, Tween::Alpha(seen, 0, 3 * frame))
        .OnComplete([done] { done(); });
}
