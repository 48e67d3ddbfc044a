/*
 * Plays a gain of money on a bar without changing the player's balance. SetRewardInfo comes first:
 * it reads the gain, works out the first and last number and gives each coin its share. DoAni then
 * slides the bar in and sends the coins off, and Onfinish raises the shown number as they land.
 * Finish ends a gain, whether the last coin has landed or it is cut short, and answers the
 * callers.
 */
#include "game/items/CommonMoneyAnitip.h"

#include "core/GameManager.h"
#include "core/MyStringUtil.h"
#include "core/TimeUtils.h"
#include "data/FmodSoundPathConst.h"
#include "engine/Graphic.h"
#include "engine/Text.h"
#include "game/items/CurrencyPlayerData.h"
#include "lib/Log.h"
#include "ui/animation/CommonAnimation.h"
#include "ui/widgets/GOExtentionUtil.h"

namespace {
constexpr FlightRange coins{0.9f, 0.2f, 144, 86};
}  // namespace

void CommonMoneyAniObj::InitData(CommonMoneyAnitip& tip) {
    commonMoneyAnitip = &tip;
    CloseAni();
}
void CommonMoneyAniObj::SetIcon(const SpritePtr& icon, std::int64_t count) {
    Object().Need<Image>().SetSprite(icon);
    eachCoin = count;
    CloseAni();
}
void CommonMoneyAniObj::OnFinish() { commonMoneyAnitip->Onfinish(eachCoin); }

void CommonMoneyAnitip::InitData() {
    SetActive(false);
    if (moneyObj) return;  // the screen comes from a pool
    moneyObj = &Need("Money");
    moneyShowPos = moneyObj->AnchoredPosition();
    moneyHidePos = moneyShowPos + Vec2{0, 100};
    moneyObj->SetAnchoredPosition(moneyHidePos);
    for (GameObject* coin : Need("AniObjList").Children()) {
        aniObjList.emplace_back(&coin->GetOrAdd<CommonMoneyAniObj>());
        aniObjList.back()->InitData(*this);
    }
    GOExtentionUtil::AddMusicOnGO(Object(), {FmodSoundPathConst::fmodEvent_achiClaimed});
}

void CommonMoneyAnitip::SetRewardInfo(const std::string& rewardItem, Vec2 worldPos, bool isSubNum) {
    if (playing) Finish();  // an earlier gain is counted at once, and its caller goes on
    const std::vector<int> parts = MyStringUtil::SplitString2Int(rewardItem, '_');
    // The kind counts from 1 and also picks the sprite: "1_250" gives kind 1, amount 250 and
    // spriteList[0]. Other text leaves hasGain false, and DoAni then answers its caller without
    // playing.
    hasGain = parts.size() == 2 && parts[0] > 0 && parts[0] <= static_cast<int>(spriteList.size()) && parts[1] > 0;
    if (!hasGain) return Log::Warning("CommonMoneyAnitip: \"" + rewardItem + "\" is no gain of money");
    startPos = worldPos;
    itemStartNum = Data<CurrencyPlayerData>().GetCurrency(static_cast<CurrencyKind>(parts[0]));
    // With a balance of 1000 and a gain of 250, isSubNum counts from 750 to 1000; without it the
    // bar goes from 1000 to 1250.
    if (isSubNum) itemStartNum -= parts[1];
    endNum = itemStartNum + parts[1];
    const SpritePtr& icon = spriteList[parts[0] - 1];
    Need<Image>("Money/Image").SetSprite(icon);
    ShowBalance();
    // The division drops the remainder: 250 over 12 coins is 20 each, so 11 landings show 220 more
    // and the last one jumps to endNum.
    for (const auto& coin : aniObjList) coin->SetIcon(icon, parts[1] / static_cast<int>(aniObjList.size()));
    SetActive(false);
}

void CommonMoneyAnitip::DoAni(const Owner& owner, std::function<void()> call) {
    completeCall.Add(owner, std::move(call));
    if (!hasGain) return completeCall.Give();
    SetActive(true);
    GOExtentionUtil::PlayOneShotOnGameObject(Object(), FmodSoundPathConst::fmodEvent_achiClaimed);
    playing = true;
    getNum = 0;
    moneyObj->SetAnchoredPosition(moneyHidePos);
    MoveBar(moneyShowPos).OnComplete([this] {
        // The target is read once the bar has arrived; earlier, its world position would still be
        // that of the slide.
        for (const auto& coin : aniObjList) coin->InitAni(coins, startPos, moneyObj->WorldPosition());
    });
}

Sequence CommonMoneyAnitip::MoveBar(Vec2 to) {
    Tweens::Kill(*moneyObj);
    return Sequence(this).Append(Tween::Move(*moneyObj, to, 0.4f));
}
void CommonMoneyAnitip::DoShowAni() { MoveBar(moneyShowPos); }
void CommonMoneyAnitip::DoHideAni() { MoveBar(moneyHidePos); }

void CommonMoneyAnitip::Onfinish(std::int64_t count) {
    GameObject& icon = Need("Money/Image");
    Tweens::Kill(icon, true);
    CommonAnimation::DoQuickJumpAni(icon);
    // The last coin's share is not added, since Finish sets the exact end number.
    if (++getNum == aniObjList.size()) return Finish();
    itemStartNum += count;
    ShowBalance();
}

void CommonMoneyAnitip::ShowBalance() const { Need<Text>("Money/Text").SetText(MyStringUtil::MoneyToText(itemStartNum)); }

void CommonMoneyAnitip::Finish() {
    playing = false;
    // True when the gain is cut short: the bar stops and the coins are closed before the end
    // number is shown.
    if (getNum < aniObjList.size()) {
        Tweens::Kill(*moneyObj);
        for (const auto& coin : aniObjList) coin->CloseAni();
    }
    itemStartNum = endNum;
    ShowBalance();
    // Comes last, with playing already false, so a caller may prepare the next gain from its call
    // without ending this one twice.
    completeCall.Give();
}

// The screen was left meanwhile: nothing flies on when it comes back, and the caller still hears of the end.
void CommonMoneyAnitip::OnDisable() {
    // The check is repeated in the delayed call, because SetRewardInfo may have finished the gain
    // in between.
    if (playing) TimeUtils::GetInstance().AddOnceInterval(this, [this] { if (playing) Finish(); }, 0);
    completeCall.GiveSoon();
    // The first InitData switches the object off before it has looked up the bar.
    if (!moneyObj) return;
    Tweens::Kill(*moneyObj);
    moneyObj->SetAnchoredPosition(moneyHidePos);
}
