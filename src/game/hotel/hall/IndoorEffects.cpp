/*
 * Shows what the trade brings: badges over the counter, coins on the floor and in flight, and the
 * figures in the info bar. Enter binds it to a hall and to the events of the ShoppingManager, and
 * Exit lets go of the manager and the pooled views. Badges are driven by Pop, and PlayBuyEffect
 * chains them by passing on the next step. A coin's view is entered in views_ by ShowNewDrop or
 * OnFrame and taken out by Fly. virtureMoney is the figure on the purse: landing coins add to it,
 * and RefreshInfoBar sets it back to the player's gold.
 */
#include "game/hotel/hall/IndoorEffects.h"

#include <algorithm>

#include "core/GameManager.h"
#include "core/MyStringUtil.h"
#include "core/SceneManager.h"
#include "data/FmodSoundPathConst.h"
#include "engine/Canvas.h"
#include "engine/Controls.h"
#include "engine/Figure.h"
#include "engine/Random.h"
#include "engine/Time.h"
#include "game/guests/ShoppingManager.h"
#include "game/hotel/UIIndoor.h"
#include "game/items/CurrencyPlayerData.h"
#include "game/items/ItemPictures.h"
#include "game/rank/RankPlayerData.h"
#include "ui/effects/ColorUtil.h"
#include "ui/widgets/ObjectPool.h"

namespace {
constexpr const char *coinSound = "event:/Indoor/coin", *purse = "UIButton/INFOBar/Money";
}  // namespace

void IndoorEffects::Enter(UIIndoor& hall) {
    // Set first, as the two refreshes below write into the hall. Without a ShoppingManager they
    // still run, but no event of the trade is listened to.
    uiIndoor = &hall;
    shoppingManager = FindManager<ShoppingManager>();
    RefreshInfoBar();
    ShowTurnover();
    Data<CurrencyPlayerData>().ModifySuccess.Add(hall.Showing(), [this] { RefreshInfoBar(); });
    if (!shoppingManager) return;
    auto& popularity = hall.Need<PopularityAnimator>("UIButton/INFOBar/Popularity");
    popularity.Show(shoppingManager->CurrentGrade());
    shoppingManager->onGrade.Add(hall.Showing(), [&popularity](int grade) { popularity.ChangeTo(grade); });
    for (DropManager* coins : {&shoppingManager->tipDropManager, &shoppingManager->costDropManager})
        coins->onLand.Add(hall.Showing(), [this](int value) { ShowVirtureCurrencyAdd(value); });
    shoppingManager->onGoldChange.Add(hall.Showing(), [this](int sum) { PlayGoldChangeAnim(sum); });
}
void IndoorEffects::Exit() {
    views_.clear();
    // These are the pool names used in this class. PlayBuyEffect builds some of them as "BE_" +
    // kind, so a new kind with a badge needs its name here, or the badge is left out when the hall
    // closes.
    for (const char* name : {"TipDrop", "BE_BuyMore", "BE_Item", "BE_Like", "BE_GetTip", "BE_Rwd"}) ObjectPool::Instance().UnspawnAllInSubPool(name);
    // OnFrame does nothing while this is null, so no coins are laid out until the next Enter.
    shoppingManager = nullptr;
}

// --- what rises over the counter ---

void IndoorEffects::Pop(GameObject& parent, const std::string& name, float from, float to, const std::function<void(GameObject&)>& fill, std::function<void()> next) {
    // The move takes 0.6 s and the fade runs from 0.5 to 0.7 s, when the badge goes back to the
    // pool. The next step starts at 0.4 s, so two badges overlap for a moment.
    constexpr float nextStep = 0.4f;
    GameObject& badge = ObjectPool::Instance().SpawnUnder(parent, "/Indoor", name);
    badge.SetLocalPosition({0, from});
    badge.SetLocalScale(1);
    auto& group = badge.Need<CanvasGroup>();
    // The last use of a pooled badge ended with a fade to 0.
    group.alpha = 1;
    // fill runs before Pop returns, so callers may capture locals by reference in it. next runs
    // later and must own what it uses.
    if (fill) fill(badge);
    Sequence seq(UseOf(badge));
    seq.Append(Tween::LocalMoveY(badge, to, 0.6f).With(Ease::OutCubic)).Insert(0.5f, Tween::Alpha(group, 0, 0.2f));
    if (next) seq.InsertCall(nextStep, std::move(next));
    seq.OnComplete([&badge] { ObjectPool::Instance().Unspawn(&badge); });
}
void IndoorEffects::ShowGain(GameObject& parent, const std::string& gold, std::function<void()> next) {
    Pop(parent, "BE_Rwd", 0, 30, [&gold](GameObject& label) { label.Need<Text>("Text").SetText("+" + gold); }, std::move(next));
}
void IndoorEffects::GetItemAnim(GameObject& parent, const std::string& itemID) {
    Pop(parent, "BE_Item", 60, -30, [&](GameObject& badge) { badge.Need<Image>("Image").SetSprite(ItemPictures::GetAdvBonusSpriteById(itemID)); });
}

// Plays one step and hands on the rest: {"Like#8_3", "Cost#45"} shows the item with the "BE_Like"
// badge, and 0.4 s later "+45". A kind that matches no branch never calls next, so the script ends
// there.
void IndoorEffects::PlayBuyEffect(GameObject& parent, std::vector<std::string> script, std::size_t step) {
    if (step >= script.size()) return;
    // "Like#8_3" gives "Like" and "8_3". Without a '#', npos + 1 wraps to 0 and both parts hold
    // the whole entry. They are copies, so moving script away below does them no harm.
    const std::string entry = script[step], kind = entry.substr(0, entry.find('#')), value = entry.substr(entry.find('#') + 1);
    // The parent may be gone before the next step, so it is kept as a Ref and tested; without it
    // the script just ends.
    const auto next = [this, place = Ref<GameObject>(&parent), script = std::move(script), step] {
        if (place) PlayBuyEffect(*place, script, step + 1);
    };
    const auto sound = [this](const char* path) {
        if (uiIndoor->InFront()) uiIndoor->PlaySoundOnce(path);
    };
    if (kind == "Cost") {
        ShowGain(parent, value, next);
    } else if (kind == "Normal") {
        GetItemAnim(parent, value);
        sound("event:/Indoor/Hall/sfx_sell_normal");
        sound(FmodSoundPathConst::fmodEvent_customer_buyTip);
        // There is no second badge to wait for, so the next step starts together with the item's
        // movement.
        next();
    } else if (kind == "Like" || kind == "BuyMore") {
        GetItemAnim(parent, value);
        sound(kind == "Like" ? "event:/Indoor/Hall/sfx_sell_bonus" : "event:/Indoor/Hall/sfx_sell_normal");
        sound(kind == "Like" ? FmodSoundPathConst::fmodEvent_customer_likeTip : FmodSoundPathConst::fmodEvent_customer_buyTip);
        Pop(parent, "BE_" + kind, 0, 60, nullptr, next);
    } else if (kind == "GetTip") {
        sound("event:/Indoor/Hall/sfx_sell_tips");
        Pop(parent, "BE_GetTip", 0, 60, nullptr, next);
    }
}

// --- coins ---

namespace {
constexpr float seen = 480;                       // to each side on every screen
// Up to 100 to either side of the waiter, but kept on the screen: a waiter at 450 with a throw of
// 80 gives 530, cut to 480.
Vec2 LandingPlace(Vec2 waiter) { return {std::clamp(waiter.x + Random::Range(-100.0f, 100.0f), -seen, seen), Random::Range(-250.0f, -220.0f)}; }
}  // namespace

void IndoorEffects::Put(const DropPtr& drop, GameObject& view) {
    views_[drop] = &view;
    view.SetLocalScale(1);
    view.Need<Button>().OnClick(uiIndoor->Showing(), [this] { Collect(); });
}
void IndoorEffects::ShowNewDrop(const DropPtr& drop, Vec2 from, Vec2 waiter) {
    if (views_.contains(drop)) return;            // it went to one that lies there
    GameObject& view = ObjectPool::Instance().SpawnUnder(uiIndoor->Need("RoomContent/LayoutManager/TipLayer"), "/Indoor", "TipDrop");
    // Entered at once, so the next OnFrame finds the drop in views_ and doesn't make a second
    // view.
    Put(drop, view);
    view.SetLocalPosition(from);
    view.SetRotation(0);
    if (uiIndoor->InFront()) uiIndoor->PlaySoundOnce(coinSound);
    drop->isInteractive = false;
    // The coin ends up between -60 and 30: a turn of 0.8 gives -48, and 0.3 gives 18. OnFrame
    // draws from the same range for coins that don't jump.
    const float turn = Random::Range(0.0f, 1.0f);
    Sequence(UseOf(view))
        .Append(Tween::Jump(view, LandingPlace(waiter), 60, 2, 0.4f))
        .Join(Tween::Rotate(view, turn > 0.5f ? -turn * 60 : turn * 60, 0.4f))
        .OnComplete([drop] { drop->isInteractive = true; });
}
void IndoorEffects::OnFrame() {
    if (!shoppingManager || !uiIndoor) return;
    for (const DropManager* coins : {&shoppingManager->tipDropManager, &shoppingManager->costDropManager})
        for (const DropPtr& drop : coins->Waiting()) {
            // Waiting drops without a view, such as those whose views Exit has cleared, are laid
            // down without jump or sound and are interactive at once.
            if (views_.contains(drop)) continue;
            GameObject& view = ObjectPool::Instance().SpawnUnder(uiIndoor->Need("RoomContent/LayoutManager/TipLayer"), "/Indoor", "TipDrop");
            const int seat = IndoorManager::FindSeatByCatId(drop->waiterId);
            drop->isInteractive = true;
            Put(drop, view);
            view.SetLocalPosition(LandingPlace(seat == IndoorManager::noSeat ? UIIndoor::middleOfFloor : uiIndoor->Seat(seat).Object().LocalPosition()));
            view.SetRotation(Random::Range(-60.0f, 30.0f));
        }
}

void IndoorEffects::Collect() {
    shoppingManager->ReceiveAllDrop(uiIndoor->Work(), [this](const DropPtr& drop) { return Fly(drop); });
}
float IndoorEffects::Fly(const DropPtr& drop) {
    constexpr float unseen = 0.2f, unit = 57.6f;
    const auto known = views_.find(drop);
    // Without a view there is nothing to fly, and a short fixed time is reported.
    if (known == views_.end() || !known->second) return unseen;
    GameObject& view = *known->second;
    // Taken out before the flight, so a second tap doesn't find the same view again.
    views_.erase(known);
    const float wait = Random::Range(0.3f, 0.5f), time = Random::Range(0.3f, 0.5f), bend = Random::Range(3.0f, 4.0f) * unit * (Random::Range(0, 2) ? 1.0f : -1.0f);
    // over is the control point of a quadratic curve. Halfway the weights are 1/4, 1/2 and 1/4, so
    // the coin passes the middle of the straight line at half of bend: 86.4 to 115.2 above or
    // below it.
    const Vec2 from = view.WorldPosition(), to = uiIndoor->Need(std::string(purse) + "/Image").WorldPosition(), over = (from + to) * 0.5f + Vec2{0, bend};
    Sequence(UseOf(view))
        .Wait(wait)
        .Append(Tween::Value(UseOf(view), 0, 1, time, [&view, from, over, to](float t) { view.SetWorldPosition(from * ((1 - t) * (1 - t)) + over * (2 * (1 - t) * t) + to * (t * t)); }))
        .OnComplete([&view] { ObjectPool::Instance().Unspawn(&view); });
    return wait + time;
}

// --- the purse ---

void IndoorEffects::RefreshInfoBar() {
    virtureMoney = Data<CurrencyPlayerData>().GetCurrency(CurrencyKind::Gold);
    uiIndoor->Need<Text>(std::string(purse) + "/Text").SetText(MyStringUtil::MoneyToText(virtureMoney));
}
void IndoorEffects::ShowTurnover() {
    Data<RankPlayerData>().ReqMyRankData({uiIndoor->Showing(), [this](const RankRef& own) { uiIndoor->Need<Text>("UIButton/INFOBar/Fame/Money/Text").SetText(MyStringUtil::MoneyToText(own.grade)); }});
}
void IndoorEffects::ShowVirtureCurrencyAdd(int value) {
    // Only the shown figure changes: 1000 becomes 1045 when a coin of 45 lands.
    virtureMoney += value;
    uiIndoor->Need<Text>(std::string(purse) + "/Text").SetText(MyStringUtil::MoneyToText(virtureMoney));
    if (uiIndoor->InFront()) uiIndoor->PlaySoundOnce(coinSound);
    GameObject& icon = uiIndoor->Need(std::string(purse) + "/Image");
    // Coins may land in quick succession. The running pulse is dropped for the new one, which ends
    // at scale 1 wherever the icon was.
    Tweens::Kill(icon);
    Sequence(uiIndoor->Showing()).Append(Tween::Scale(icon, 1.31f, 0.1f)).Append(Tween::Scale(icon, 0.8f, 0.2f)).Append(Tween::Scale(icon, 1, 0.1f));
}
void IndoorEffects::PlayGoldChangeAnim(int sum) {
    RefreshInfoBar();
    ShowTurnover();
    ShowGain(uiIndoor->Need(std::string(purse) + "/ChangeAnim"), std::to_string(sum));
}

// --- popularity ---

void PopularityAnimator::Show(int grade) {
    // Both are set, so OnFrame finds no step to make.
    shown = newGrade = GetIndex(grade);
    ShowLevel(shown);
}
void PopularityAnimator::ShowLevel(int level) {
    // level indexes both tables and must be 0 to 3, which is all that GetIndex returns.
    constexpr const char* words[] = {"冷冷清清", "有人来啦", "热热闹闹", "人气爆棚"};
    constexpr std::uint32_t colours[] = {0xcccccc, 0x27d2d8, 0x72f52a, 0xffde2a};
    Need<Image>("Content/Icon").SetSprite(Pictures::Find("indoor/popular_" + std::to_string(level)));
    Need<Text>("Content/Des").SetText(words[level]);
    Need<Text>("Content/Point").SetText(std::to_string(level));
    for (int i = 0; i < 3; ++i) Need<Image>("Content/Grids/" + std::to_string(i) + "/Value").color = Color::Hex(i < level ? colours[level] : 0x763516);
}
void PopularityAnimator::OnFrame() {
    constexpr float step = 0.1f, shine = 0.2f;
    constexpr int best = 3;
    // At rest below the best level, the bar returns before wait_ is touched. Otherwise wait_ runs
    // down and lets through one step or one shimmer at a time.
    if ((shown == newGrade && shown != best) || (wait_ -= Time::Delta()) > 0) return;
    if (shown != newGrade) {
        // From 0 to 3 it shows 1, 2 and 3, 0.1 s apart. The direction is worked out anew each
        // time, so ChangeTo may move the goal on the way.
        ShowLevel(shown += newGrade > shown ? 1 : -1);
        wait_ = step;
        return;
    }
    wait_ = shine;
    shimmer_ = (shimmer_ + 1) % 3;
    for (int i = 0; i < 3; ++i) {
        // The cells get 1/3, 2/3 and 1, squared to 1/9, 4/9 and 1. With shimmer_ at 1 the parts
        // are 2/3, 1 and 1/3, so the brightest cell moves on every 0.2 s.
        const float part = static_cast<float>((i + shimmer_) % 3 + 1) / 3;
        Need<Image>("Content/Grids/" + std::to_string(i) + "/Value").color = ColorUtil::GetColorOfSaturation(Color::Hex(0xffde2a), part * part);
    }
}
