/*
 * Drives the gold bar, which waits off to the side until GetMoney slides it in, counts its label,
 * lets it swell and shrink, and slides it out. The number last shown is kept between calls, so a
 * later call can count on from it.
 */
#include "game/items/menus/CurrencyInfoBar.h"

#include <cmath>

#include "core/GameManager.h"
#include "core/MyStringUtil.h"
#include "engine/Text.h"
#include "game/items/CurrencyPlayerData.h"

namespace {
constexpr float slide = 0.3f, hideX = 180, showX = -7;
int Gold() { return Data<CurrencyPlayerData>().GetCurrency(CurrencyKind::Gold); }
}  // namespace

void CurrencyInfoBar::InitData() {
    shown = Gold();
    Need("Gold").SetAnchoredPosition({hideX, Need("Gold").AnchoredPosition().y});
}

void CurrencyInfoBar::GetMoney(int amount) {
    GameObject& bar = Need("Gold");
    // With 100 in the purse, 20 counts from 100 to 120, while 0 counts from the last shown number
    // to 100.
    const int from = amount ? Gold() : shown, to = Gold() + amount;
    const auto show = [this, &label = bar.Need<Text>("Text")](float value) {
        shown = static_cast<int>(std::floor(value));
        label.SetText(MyStringUtil::MoneyToText(shown));
    };
    show(static_cast<float>(from));
    // A run cut short may have left the bar enlarged.
    bar.SetLocalScale(1);
    way.Kill();
    way = Sequence(this)
              .Append(Tween::MoveX(bar, showX, slide))
              .Append(Tween::Value(this, static_cast<float>(from), static_cast<float>(to), slide, show))
              .Append(Tween::Scale(bar, 1.5f, 0.5f))
              .Append(Tween::Scale(bar, 1, slide))
              .Wait(0.5f)
              .Append(Tween::MoveX(bar, hideX, slide));
}
