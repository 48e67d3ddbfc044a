/*
 * Runs the bars over a cat's needs and bowls, along with the small buttons and state icons beside
 * them. GardenFillBar goes through none, show, fill, hide and back to none: tweens drive the
 * swelling and the hop, and OnFrame drives the filling between them. StateValueItem adds numbers
 * and an effect by overriding the virtual SetRate and StartFillAni, so the filling updates its
 * text as well. The bowl's bar is separate and simply counts down a timer in OnLateFrame. Both
 * kinds measure sizeX in OnCreate, and that has to come before any SetRate, because widths are
 * fractions of it.
 */
#include "game/garden/GardenStateWidgets.h"

#include <algorithm>
#include <cmath>

#include "core/GameManager.h"
#include "core/TimeUtils.h"
#include "data/ResManager.h"
#include "engine/Canvas.h"
#include "engine/Figure.h"
#include "engine/Time.h"
#include "game/cathouse/CatHouses.h"
#include "game/garden/Garden.h"

namespace {
// Tween lengths are multiples of frame, so 3 * frame is 0.12 seconds. fillSeconds serves both
// kinds of bar.
constexpr float frame = 0.04f, fillSeconds = 1;
Color ColorOf(float rate) { return Garden::Instance() ? Garden::Instance()->Rules().GetValueColor(rate) : Color(); }
void SetWidth(GameObject& bar, float width) { bar.SetSize({width, bar.Size().y}); }
}  // namespace

// --- a bar that fills ---

void GardenFillBar::OnCreate() {
    if (GameObject* bar = Object().Find("barValue")) sizeX = bar->Size().x;
}
// Refused through show, fill and hide alike, so an owner may call it at any moment without making
// the bar jump. The one-argument form has no such guard, since OnFrame itself fills through it.
void GardenFillBar::SetRate(float value, int max) {
    if (!IsFilling()) SetRate(value / static_cast<float>(max));
}
void GardenFillBar::SetRate(float rate) {
    // A template without "barValue" is allowed: nothing is drawn, and the animation still runs
    // through its states.
    GameObject* bar = Object().Find("barValue");
    if (!bar) return;
    SetWidth(*bar, sizeX * std::clamp(rate, 0.0f, 1.0f));
    bar->Need<Image>("value").color = ColorOf(rate);
}
// Going to none comes after the kill, so it has the last word even if a done callback changes the
// state meanwhile.
void GardenFillBar::EndFill() {
    if (!IsFilling()) return;
    Tweens::Kill(Object(), true);                  // it hops back to its place
    Object().SetLocalScale(1);
    nowState = State::none;
}
// Does no filling itself. OnFrame waits until the swelling is over and its callback sets
// State::fill, so the old width stays visible for the first 0.2 seconds.
void GardenFillBar::StartFillAni(float fromRate) {
    if (!Object().ActiveInHierarchy()) return;
    countingTime = 0;
    fillFromRate = fromRate;
    nowState = State::show;
    DoShowAni({this, [this] { nowState = State::fill; }});
}
void GardenFillBar::OnFrame() {
    if (nowState != State::fill) return;
    countingTime += Time::Delta();
    // Covers what is missing, whatever the start: from 0.4, half a second in, it is 0.4 + 0.5 *
    // 0.6 = 0.7. The cap keeps a long last frame from going past 1.
    SetRate(std::min(1.0f, fillFromRate + countingTime / fillSeconds * (1 - fillFromRate)));
    if (countingTime < fillSeconds) return;
    nowState = State::hide;
    DoHideAni({this, [this] { nowState = State::none; }});
}
void GardenFillBar::DoShowAni(CommonAnimation::Done done) {
    Sequence(this).Append(Tween::Scale(Object(), 1.23f, 3 * frame)).Append(Tween::Scale(Object(), 1.207f, 2 * frame)).AppendCall([done = std::move(done)] { done(); });
}
void GardenFillBar::DoHideAni(CommonAnimation::Done done) {
    // The resting height is read before anything moves, and both the jump to 10 above and the dip
    // below are measured from it. Join runs each move beside its scaling; the whole hop takes 7
    // frames, 0.28 seconds.
    const float home = Object().LocalPosition().y;
    Sequence(this).Append(Tween::Scale(Object(), {1.2122f, 1.4773f}, 2 * frame)).Join(Tween::LocalMoveY(Object(), home + 10, 2 * frame))
        .Append(Tween::Scale(Object(), {0.9611f, 0.8976f}, 3 * frame)).Join(Tween::LocalMoveY(Object(), home - 5.77f, 3 * frame))
        .Append(Tween::Scale(Object(), 1, 2 * frame)).Join(Tween::LocalMoveY(Object(), home, 2 * frame)).AppendCall([done = std::move(done)] { done(); });
}

// --- a need ---

void StateValueItem::OnCreate() {
    // The base measures sizeX here; without this call the bar's width would stay 0.
    GardenFillBar::OnCreate();
    if (GameObject* effect = Object().Find("addVfx")) effect->SetActive(false);
}
void StateValueItem::SetRate(float rate) {
    GardenFillBar::SetRate(rate);
    // The small addition makes up for float rounding: a product of 28.9999 shows as 29, while 28.5
    // still shows as 28. Below zero it shows 0.
    Need<Text>("text").text = std::to_string(std::max(0, static_cast<int>(std::floor(rate * CatHouseData::CatValueMax + 0.001f))));
    Need<Text>("text_max").text = std::to_string(CatHouseData::CatValueMax);
}
void StateValueItem::StartFillAni(float fromRate) {
    GardenFillBar::StartFillAni(fromRate);
    GameObject* effect = Object().Find("addVfx");
    if (!effect) return;
    // Swelling and filling take 1.2 seconds and the hop ends at 1.48, so the effect goes out
    // during the hop.
    constexpr float seconds = 1.4f;
    effect->SetActive(true);
    TimeUtils::GetInstance().AddOnceInterval(effect, [effect] { effect->SetActive(false); }, seconds);
}

// --- a button ---

void CatInteractBtnItem::SetAmount(const std::string& amount) {
    GameObject& tip = Need("AmountTip");
    tip.SetActive(!amount.empty());
    tip.Need<Text>("AmountTipText").text = amount;
}
void CatInteractBtnItem::SetStateText(const std::string& text) { Need<Text>("stateText").SetText(text); }

// --- a bowl ---

void SceneItemStateValueItem::OnCreate() { sizeX = Need("barValue").Size().x; }
void SceneItemStateValueItem::Init(GameObject& bowlPoint, CHactionType kind) {
    tracePos = &bowlPoint;
    type = kind;
}
void SceneItemStateValueItem::OnLateFrame() {
    // The bowl is in the garden's world and this bar in the interface, so the position goes
    // through the garden camera to the screen and from there to the interface's world.
    if (tracePos && Garden::Instance()) Object().SetWorldPosition(Screen::ToWorld(Garden::Instance()->Cam().FromWorld(tracePos->WorldPosition())));
    if (fillCountTime <= 0) return;
    fillCountTime -= Time::Delta();
    // fillCountTime runs down from 1, so what has passed is 1 minus it: from 0.2 to 0.6 with 0.25
    // seconds left gives 0.2 + 0.75 * 0.4 = 0.5. The lines below set the exact end value once.
    if (fillCountTime > 0) return SetRate(fillFromValue + (1 - fillCountTime / fillSeconds) * (fillToValue - fillFromValue));
    SetRate(fillToValue);
    // A bowl that ends no fuller than it began doesn't jump.
    if (fillToValue > fillFromValue) CommonAnimation::DoJumpAni(Object());
}
void SceneItemStateValueItem::SetAlpha(float alpha) { Object().GetOrAdd<CanvasGroup>().alpha = alpha; }
// Turns the rate into whole portions of the current house's maximum: with 3 at most, 0.67 gives "2
// / 3". Without a current house nothing changes. Use force to set the bar up before it is shown.
void SceneItemStateValueItem::SetRate(float rate, bool force) {
    if (!force && !Object().ActiveInHierarchy()) return;
    const auto* houses = FindData<CatHouses>();
    const CatHouseData* house = houses ? houses->NowCatHouseData() : nullptr;
    if (!house) return;
    const int max = house->GetStateValue(type).Value_invMax(), now = static_cast<int>(std::lround(static_cast<float>(max) * rate));
    SetWidth(Need("barValue"), sizeX * std::clamp(rate, 0.0f, 1.0f));
    Need<Image>("barValue/value").color = ColorOf(rate);
    Need<Text>("Text").text = std::to_string(now) + " / " + std::to_string(max);
    GameObject* hint = Object().Find("emptyHint");
    if (hint) hint->SetActive(now < 1);
    // The hint takes the place of the text when there is less than one portion. A template without
    // a hint keeps its text and shows the 0.
    Need("Text").SetActive(!hint || now > 0);
}
void SceneItemStateValueItem::StartFillAni(float fromRate, float toRate) {
    if (!Object().ActiveInHierarchy()) return;
    fillCountTime = fillSeconds;
    fillFromValue = fromRate;
    fillToValue = toRate;
}

// --- a state ---

void BuffUiItem::Show(CHbuff buff, std::function<void()> tapped) {
    const auto& table = Table<CatHouseLoader>();
    const CatHouseLoader::BuffInfo* info = table.BuffInfoDic.Find(buff);
    // A state that the table doesn't know hides the item and leaves its picture and tap as they
    // were.
    SetActive(info != nullptr);
    if (!info) return;
    Need<Image>("bg").color = info->iconBgColor;
    Need<Image>("TextIcon").SetSprite(ResManager::GetSprite(ResType::Lang_7, "CD_Info_Buff_" + std::to_string(info->iconId)));
    Object().Need<Button>().OnClick(this, std::move(tapped));
}
