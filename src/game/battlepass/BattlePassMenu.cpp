/*
 * Draws the season's levels and sells the pass and extra levels, taking its figures from
 * BattlePassPlayerData and sending purchases through its Req methods. The screens keep little
 * state of their own: after a successful reply the player data raises onChanged, and Redraw reads
 * the figures again. A change of season raises onSeasonChanged instead, which rebuilds the list.
 * Buying a level goes from the button through BattlePassLvUpTip back to OnClickLvUp, which checks
 * the crystals, sends the request and animates the bar. BattlePassDetailMenu sells the pass
 * itself, with a confirm dialog before the request.
 */
#include "game/battlepass/BattlePassMenu.h"

#include <algorithm>

#include "core/ClientMessageConst.h"
#include "core/DateUtils.h"
#include "core/GameManager.h"
#include "core/QEventSystem.h"
#include "core/SceneManager.h"
#include "data/FmodSoundManager.h"
#include "data/FmodSoundPathConst.h"
#include "data/ResManager.h"
#include "engine/Canvas.h"
#include "engine/Controls.h"
#include "engine/Figure.h"
#include "game/items/CurrencyPlayerData.h"
#include "game/items/Fitting.h"
#include "game/items/ItemPictures.h"
#include "game/items/ItemPlayerData.h"
#include "ui/animation/CommonAnimation.h"
#include "ui/menus/UIConstant.h"
#include "ui/widgets/GOExtentionUtil.h"
#include "ui/widgets/ObjectPool.h"
#include "ui/widgets/UITools.h"

namespace {
constexpr const char* list = "Content/Levels";
constexpr int crystalsShort = 1;                   // why the store of timed gifts opens
int Crystals() { return Data<CurrencyPlayerData>().GetCurrency(CurrencyKind::Crystal); }
}  // namespace

// --- what several of its screens show ---

void BattlePassUI::ShowBanner(GameObject& place) {
    // ShowAll runs again when the season changes, so the old banner goes back to the pool before
    // another takes its place.
    for (GameObject* old : place.Children()) ObjectPool::Instance().Unspawn(old);
    ObjectPool::Instance().SpawnUnder(place, "/BattlePass", "Season_" + Data<BattlePassPlayerData>().Season().resId);
}
void BattlePassUI::ShowCard(GameObject& card, const RewardItem* reward, int level, bool isPassRwd) {
    using Rwd = BattlePassPlayerData::Rwd;
    // ShowLevel passes null where a level has fewer rewards than the row has cards; such a card is
    // hidden and the rest is skipped.
    card.SetActive(reward != nullptr);
    if (!reward) return;
    const Rwd state = Data<BattlePassPlayerData>().GetRwdState(level, isPassRwd);
    // Waiting is tested first, so a pass reward that can be collected looks the same as a free one
    // that can.
    CommonUtils::SetSprite(card, ResType::SocialPack, state == Rwd::Waits ? "Friend_Button_3" : isPassRwd ? "Friend_Button_4" : "Friend_Button_1");
    (state == Rwd::Taken ? *reward : Fitting({*reward}, Holder::Player()).front()).ShowOn(card);
    card.Need("Taken").SetActive(state == Rwd::Taken);
    card.Need("Lock").SetActive(state == Rwd::NeedsPass);
    card.GetOrAdd<CanvasGroup>().alpha = state == Rwd::Taken ? 0.6f : 1;
    // The tap acts on the state the card was drawn with, so cards must be drawn again after the
    // data changes. The reward is copied because the pointer belongs to the caller. Collecting
    // goes by level and not by card: a tap on the free card also takes the pass rewards of that
    // level when the player has the pass.
    card.Need<Button>().OnClick(UseOf(card), [&card, reward = *reward, level, state] {
        if (state == Rwd::Waits) Data<BattlePassPlayerData>().ReqRecRwd(level);
        else if (state == Rwd::NeedsPass) SceneManager::GetInstance().PushUIPanel(UIConstant::UI_Menu_BattlePassUnlockPassMenu);
        else SceneManager::GetInstance().PushUIPanel("CommonItemInfoMini", {reward, &card.Need("Icon")});
    });
}
void BattlePassUI::GoToCrystals(int needed) {
    // The store also gets the full price that was asked for, not the difference to what the player
    // holds. Where that menu doesn't exist, a line of text is all that happens.
    if (SceneManager::HasMenu(UIConstant::UI_Menu_TimeGiftStoreMenu)) SceneManager::GetInstance().PushUIPanel(UIConstant::UI_Menu_TimeGiftStoreMenu, {crystalsShort, needed});
    else SceneManager::ShowCommonLineTip("金枪鱼数量不足");
}

// --- the levels ---

void BattlePassMenu::InitData() {
    const auto open = [this](const char* button, const char* menu) {
        OnTap(button, [menu] { SceneManager::GetInstance().PushUIPanel(menu); });
    };
    open("Content/Task", UIConstant::UI_Menu_BattlePassTask);
    open("Content/Redeem", UIConstant::UI_Menu_BattlePassRedeem);
    open("Content/Unlock", UIConstant::UI_Menu_BattlePassUnlockPassMenu);
    OnTap("Content/Rules", [] { SceneManager::GetInstance().PushUIPanel("Activity/CommonTipMenu", {Data<BattlePassPlayerData>().Season().tip}); });
    // Level 0 stands for all levels: ReqRecRwd then sends RecAllRwd.
    OnTap("Content/TakeAll", [] { Data<BattlePassPlayerData>().ReqRecRwd(0); });
    // The tip gets OnClickLvUp as its yes, so the purchase and its animation run in this menu
    // after the tip has closed.
    OnTap("Content/Level/LvUp", [this] { SceneManager::GetInstance().PushUIPanel(UIConstant::UI_Menu_BattlePassLvUpTip, {OwnedCall<>(Showing(), [this] { OnClickLvUp(); })}); });
    Need<LoopScroll>(list).onScroll.Add(this, [this](Vec2) { RefreshTarget(); });
}
void BattlePassMenu::DoOnEntering(const Args&) {
    auto& pass = Data<BattlePassPlayerData>();
    pass.onChanged.Add(Showing(), [this] { Redraw(); });
    // Renew raises either this or onChanged, not both, so the redraw has to happen here too;
    // ShowAll ends with it. Dialogs above this menu were filled from the old season and are closed
    // first.
    pass.onSeasonChanged.Add(Showing(), [this] {
        SceneManager::GetInstance().PopUntilPanel(UIConstant::UI_Menu_BattlePass, false);
        ShowAll();
    });
    ShowAll();
}
void BattlePassMenu::DoAfterEntering() {
    UIBase::DoAfterEntering();
    if (!Data<BattlePassPlayerData>().NeedCouponTip()) return;
    // Marked before the tip opens, so it comes once a season however the player leaves it.
    Data<BattlePassPlayerData>().SetCouponTipChecked();
    SceneManager::GetInstance().PushUIPanel(UIConstant::UI_Menu_BattlePassCouponTip);
}

void BattlePassMenu::ShowAll() {
    constexpr int before = 3;                      // levels that are still in view
    const auto& pass = Data<BattlePassPlayerData>();
    BattlePassUI::ShowBanner(Need("Content/Banner"));
    target = 0;
    auto& levels = Need<LoopScroll>(list);
    levels.Show(pass.Season().LevelCount(), Showing(), [this](GameObject& row, int index) { ShowLevel(row, index); });
    // Rows count from 0 and levels from 1: at level 10 the list starts at row 7, which is level 8,
    // so two earlier levels stand before the current one. Up to level 3 it starts at row 0.
    levels.RefillCells(std::max(0, pass.currLevel - before));
    Redraw();
}
void BattlePassMenu::Redraw() {
    const auto& pass = Data<BattlePassPlayerData>();
    Need<LoopScroll>(list).RefreshCells();
    SetTime();
    // Forgetting the target makes RefreshTarget draw it even when the level stays the same, since
    // its cards may have changed state.
    target = 0;
    RefreshTarget();
    Need("Content/Unlock").SetActive(!pass.isPass);
    Need("Content/HasPass").SetActive(pass.isPass);
    Need("Content/TakeAll").SetActive(pass.CheckHasRwdToRec());
    Need<Text>("Content/Level/Badge/Text").SetText(std::to_string(pass.currLevel));
    const auto needed = static_cast<float>(pass.ScoreToNextLevel());
    // On the last level there is nothing left to fill, so the needed score is shown as reached and
    // the bar is full.
    SetScore(pass.IsCurrMaxLv() ? needed : static_cast<float>(pass.currScore), needed);
    const bool canBuy = pass.LvUpCountEnough() && !pass.IsCurrMaxLv();
    Need<Button>("Content/Level/LvUp").interactable = canBuy;
    Need<Text>("Content/Level/LvUp/Cost").SetText(canBuy ? std::to_string(pass.CurrLvUpCost()) : "");
}
void BattlePassMenu::SetScore(float shown, float needed) {
    Need<Text>("Content/Level/Score").SetText(std::to_string(static_cast<int>(shown)) + "/" + std::to_string(static_cast<int>(needed)));
    // A needed score of 0 gives a full bar instead of a division by zero; a score above the needed
    // one stops at 1.
    Need<Image>("Content/Level/Bar/Fill").fillAmount = needed > 0 ? std::min(1.0f, shown / needed) : 1;
}
void BattlePassMenu::SetTime() {
    constexpr int soon = 15;
    const std::int64_t end = Data<BattlePassPlayerData>().Season().endTime;
    const int days = std::max(0, DateUtils::GetDay_NowToDateTime(end));
    // One second is added so that an end one second before the hour reads as the full hour:
    // 23:59:59 becomes 0 o'clock of the next day. The days left are counted from the end itself.
    const GameDate date = DateUtils::UnixToDataTime(end + 1);
    auto& label = Need<Text>("Content/Time");
    label.SetText("活动结束时间： " + std::to_string(date.year) + "年" + std::to_string(date.month) + "月" + std::to_string(date.day) + "日" + std::to_string(date.hour) + "时， 剩余" + std::to_string(days) + "天");
    label.color = days < soon ? Color::Hex(0xc2412d) : Color::Hex(0x7d5a42);
    Need("Content/Time/Alert").SetActive(days < soon);
}

void BattlePassMenu::ShowLevel(GameObject& row, int index) {
    const auto& pass = Data<BattlePassPlayerData>();
    const BattlePassSeasonContentRef& level = pass.Season().LevelAt(index + 1);
    // Gives null past the end of the list, which ShowCard takes as a hidden card. A row has room
    // for one free and two pass rewards; further ones in the table don't appear.
    const auto reward = [](const std::vector<RewardItem>& rewards, std::size_t i) { return i < rewards.size() ? &rewards[i] : nullptr; };
    row.Need<Text>("Level/Text").SetText(std::to_string(level.level) + "级");
    row.Need("Level/Reached").SetActive(pass.currLevel >= level.level);
    row.Need<Text>("Level/Text").color = Color::Hex(pass.currLevel >= level.level ? 0xfff6e0 : 0x5b3a29);
    row.Need("Current").SetActive(pass.currLevel == level.level);
    row.Need("Line").SetActive(index + 1 < pass.Season().LevelCount());
    BattlePassUI::ShowCard(row.Need("Free"), reward(level.rwd_Free, 0), level.level, false);
    BattlePassUI::ShowCard(row.Need("Pass1"), reward(level.rwd_Pass, 0), level.level, true);
    BattlePassUI::ShowCard(row.Need("Pass2"), reward(level.rwd_Pass, 1), level.level, true);
}
// Rows also stand ready beyond the list's edge.
int BattlePassMenu::LastWholeLevel() const {
    // Walks back from the last row the list has built until one ends inside the viewport, with one
    // unit of tolerance for rounding. ShownEnd is one past the last row's index, which is also
    // that row's level: with 9, the row at index 8 is level 9, and if it sticks out the answer is
    // 8.
    const auto& levels = Need<LoopScroll>(list);
    const auto end = [](const GameObject& box) { return box.ToWorld()({box.GetRect().Right(), 0}).x; };
    int last = levels.ShownEnd();
    while (last > 0 && levels.CellAt(last - 1) && end(*levels.CellAt(last - 1)) > end(*levels.viewport) + 1) --last;
    return last;
}
// The next highlighted level that the list doesn't show whole.
void BattlePassMenu::RefreshTarget() {
    const auto& levels = Data<BattlePassPlayerData>().Season().levels;
    const int shown = LastWholeLevel();
    // The levels are in ascending order, so the first match is the nearest. With highlights at 10,
    // 20 and 30 and level 12 the last whole one, this finds 20.
    const auto next = std::find_if(levels.begin(), levels.end(), [shown](const auto& level) { return level.isBetter && level.level > shown; });
    // Past the last highlight the previous target stays; with no target yet, the season's last
    // level is taken.
    const int level = next != levels.end() ? next->level : target ? target : levels.back().level;
    // Scrolling calls this again and again, so the same level is not drawn twice. The exchange
    // stores the new target and compares it with the old one in one step.
    if (level == std::exchange(target, level)) return;
    BeginUse(Need("Content/Target"));
    ShowLevel(Need("Content/Target"), level - 1);
    // ShowLevel sets both the line and the text for an ordinary row, so these two changes must
    // come after it.
    Need("Content/Target/Line").SetActive(false);
    Need<Text>("Content/Target/Level/Text").SetText(std::to_string(level) + "级可得");
}

void BattlePassMenu::OnClickLvUp() {
    auto& pass = Data<BattlePassPlayerData>();
    // Checked again because the data may have changed while the tip was open.
    if (pass.IsCurrMaxLv() || !pass.LvUpCountEnough()) return;
    if (Crystals() < pass.CurrLvUpCost()) return BattlePassUI::GoToCrystals(pass.CurrLvUpCost());
    // Both callbacks carry this hold and the animation passes it on to its last step, so it
    // outlasts the request and the filling bar.
    const Lock::Hold work = Work();
    // Score and needed score are captured before sending, since the reply replaces them and the
    // bar has to start from the old ones.
    pass.ReqLvUp({Showing(), [this, work, from = pass.currScore, needed = pass.ScoreToNextLevel()] { DoLvUpAnim(from, needed, work); }}, {Showing(), [work] {}});
}
// The bar fills up, then shows what is left on the next level.
void BattlePassMenu::DoLvUpAnim(int from, int needed, Lock::Hold work) {
    constexpr float fill = 0.3f, rest = 0.2f;
    const auto& pass = Data<BattlePassPlayerData>();
    // ReqLvUp has already stored the reply here, so these are the new level's figures; only from
    // and needed are old. Going from 40 of 100 to a level that needs 120, the bar runs from 40 to
    // 100 over 100, then from 0 to the new score over 120.
    const auto to = static_cast<float>(pass.currScore), next = static_cast<float>(pass.ScoreToNextLevel()), full = static_cast<float>(needed);
    Sequence(Showing())
        .Append(Tween::Value(Showing(), static_cast<float>(from), full, fill, [this, full](float value) { SetScore(value, full); }))
        .Append(Tween::Value(Showing(), 0, to, rest, [this, next](float value) { SetScore(value, next); }))
        .OnComplete([this, work] {
            // The same offset as before in ShowAll; the two must stay equal or the list jumps to
            // another place after a purchase.
            Need<LoopScroll>(list).RefillCells(std::max(0, Data<BattlePassPlayerData>().currLevel - 3));
            Redraw();
        });
}

// --- the pass ---

void BattlePassDetailMenu::InitData() {
    OnTap("Content/Unlock", [this] { OnClickUnlockPass(); });
    // The effect covers the menu after the purchase, and a tap on it closes the whole menu, not
    // just the effect.
    Need<Button>("Effect").OnClick(this, [this] { DoExit(); });
    GOExtentionUtil::AddMusicOnGO(Object(), {FmodSoundPathConst::fmodEvent_sfx_bp_unlock});
}
void BattlePassDetailMenu::DoOnEntering(const Args&) {
    // DoUnlockAnimShow leaves the effect on, so it has to be hidden when the menu is entered
    // again.
    Need("Effect").SetActive(false);
    BattlePassUI::ShowBanner(Need("Content/Banner"));
    Data<BattlePassPlayerData>().onChanged.Add(Showing(), [this] { Redraw(); });
    // Crystals can change without onChanged, and the amount held is shown here.
    QEventSystem::GetInstance().Register(ClientMessageConst::RefreshCurrencyUI, Showing(), [this](int, const Json&) { Redraw(); });
    Redraw();
}
// Gives up the highlight mode that DoUnlockAnimShow took, whichever way the menu is left.
void BattlePassDetailMenu::DoOnExiting() { highlight_ = nullptr; }
void BattlePassDetailMenu::Redraw() {
    const auto& pass = Data<BattlePassPlayerData>();
    const BattlePassSeasonRef& season = pass.Season();
    // Someone who has the pass can't spend the coupon on it, so the hint is left out.
    const bool coupon = pass.CheckHasCouPon() && !pass.isPass;
    Need("Content/Unlock").SetActive(!pass.isPass);
    Need("Content/Owned").SetActive(pass.isPass);
    Need<Text>("Content/Unlock/Price").SetText("x" + std::to_string(pass.GetUnlockPassActulaPrice()));
    Need("Content/Coupon").SetActive(coupon);
    // Names the full price, while the button above shows what will really be paid: at a price of
    // 300 the coupon brings it to 240.
    Need<Text>("Content/Coupon/Text").SetText("购买时将自动使用八折券，原价" + std::to_string(season.price) + "x");
    Need<Text>("Content/Held/Text").SetText(std::to_string(Crystals()));
    // Totals of the whole season over both rows, whatever the player has already collected.
    for (const auto& [node, item] : {std::pair("Gold", Const::GoldId), {"Snapper", Const::SnapperId}, {"Tickets", "1_1"}, {"Crystal", Const::CrystalId}})
        Need<Text>(std::string("Content/Totals/") + node + "/Count").SetText("x" + std::to_string(season.GetRwdCountOf(item)));
    for (const auto& [node, item] : {std::pair("Frame", season.frameId), {"Title", season.titleId}}) {
        GameObject& place = Need(std::string("Content/Proud/") + node);
        place.Need<Image>().SetSprite(ItemPictures::GetAdvBonusSpriteById(item));
        place.Need("Owned").SetActive(Data<ItemPlayerData>().IsHaveItem(item));
    }
    Need<Text>("Content/Bonus").SetText("畅游积分 +" + std::to_string(season.scoreRate) + "%");
}
void BattlePassDetailMenu::OnClickUnlockPass() {
    auto& pass = Data<BattlePassPlayerData>();
    // One value serves for the check, the way to the store and the dialog, so they agree. The
    // request itself carries no price.
    const int price = pass.GetUnlockPassActulaPrice();
    if (Crystals() < price) return BattlePassUI::GoToCrystals(price);
    const OwnedCall<> yes(Showing(), [this] { Data<BattlePassPlayerData>().ReqUnlockPass({Showing(), [this] { DoUnlockAnimShow(); }}); });
    SceneManager::GetInstance().PushUIPanel("CommonCostConfirmMenu", {RewardItem(RewardType::Item, Const::CrystalId, price), "解锁畅游卡", yes});
}
// Until it is tapped.
void BattlePassDetailMenu::DoUnlockAnimShow() {
    Need("Effect").SetActive(true);
    GameObject& card = Need("Effect/Card");
    // Grows from nothing past full size to 1.25, dips to 0.95 and settles at 1.
    card.SetLocalScale(0);
    Sequence(Showing()).Append(Tween::Scale(card, 1.25f, 0.25f)).Append(Tween::Scale(card, 0.95f, 0.12f)).Append(Tween::Scale(card, 1, 0.1f));
    auto& rays = Need<SkeletonGraphic>("Effect/Rays");
    rays.Play(0, "Start", false);
    // Queued behind Start, so the idle loop begins when that has ended.
    rays.Queue(0, "Idle", true);
    highlight_ = FmodSoundManager::GetInstance().IntoHighlightMode();
    GOExtentionUtil::PlayMusicOnGameObject(Object(), FmodSoundPathConst::fmodEvent_sfx_bp_unlock);
}

// --- a level more ---

void BattlePassLvUpTip::InitData() {
    // Both buttons do the same, as OnClickLvUp itself decides between buying and leading to
    // crystals; only one of them is shown at a time.
    for (const char* button : {"Content/Board/OK", "Content/Board/Buy"}) OnTap(button, [this] { DoExit_WithAction(onOK); });
}
void BattlePassLvUpTip::DoOnEntering(const Args& args) {
    onOK = Arg<OwnedCall<>>(args, 0).value_or(nullptr);
    const auto& pass = Data<BattlePassPlayerData>();
    const int cost = pass.CurrLvUpCost(), most = static_cast<int>(Table<BattlePassLoader>().levelUpCosts.size()), discount = pass.CurrLvUpDiscount();
    const bool enough = Crystals() >= cost;
    // Purchases left out of all that have a price: after 2 of 10 this reads 8/10.
    Need<Text>("Content/Board/Left").SetText("本期活动剩余可用加速升级次数 " + std::to_string(most - pass.lvUpBuyCount) + "/" + std::to_string(most));
    // Hidden at 0, as for the last purchase, whose price is the one the discount is measured
    // against.
    Need("Content/Board/Discount").SetActive(discount >= 1);
    Need<Text>("Content/Board/Discount/Text").SetText("已优惠 — " + std::to_string(discount) + "%");
    Need<Text>("Content/Board/Cost/Text").SetText(std::to_string(cost));
    Need<Text>("Content/Board/Held").SetText("当前持有 " + std::to_string(Crystals()));
    Need("Content/Board/Short").SetActive(!enough);
    Need("Content/Board/OK").SetActive(enough);
    Need("Content/Board/Buy").SetActive(!enough);
}
void BattlePassCouponTip::InitData() {
    // The tip closes first, and only then does the menu that sells the pass open.
    OnTap("Content/Board/OK", [this] { DoExit_WithAction([] { SceneManager::GetInstance().PushUIPanel(UIConstant::UI_Menu_BattlePassUnlockPassMenu); }); });
}
