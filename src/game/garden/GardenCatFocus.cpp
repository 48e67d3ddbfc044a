/*
 * Lets the player stroke the selected cat with a toy or brush until a bar is full, then reports it
 * and shows what the reply brings. SetCatPlayType puts a tool in the hand and must come before any
 * stroking, as it sets the time to fill and whether the bar may fill at all. Focusing then sends
 * each frame either to Stroke or to letting the bar sink. A full bar goes through LoveTouchEnd to
 * a request, whose reply ends in OnLoved and its animations.
 */
#include "game/garden/GardenCatFocus.h"

#include <algorithm>

#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "data/FMODSoundPlayer.h"
#include "data/FmodSoundPathConst.h"
#include "engine/Controls.h"
#include "engine/Time.h"
#include "game/cathouse/CatHousePlayerData.h"
#include "game/cats/AnimationController.h"
#include "game/cats/CatInteractionLoader.h"
#include "game/cats/LoveTip.h"
#include "game/cats/PlayerCatsData.h"
#include "game/garden/CatHouseRoom.h"
#include "game/garden/GardenMenu.h"
#include "game/garden/panels/GardenProfilePanel.h"
#include "game/items/CommonItemAniTip.h"
#include "game/items/RewardItem.h"

namespace {
constexpr const char *toyEffect = "event:/Indoor/Interact/touchEffect", *purring = "event:/Indoor/Interact/touchCat";
}  // namespace

GardenMenu& GardenCatFocus::Menu() const { return *Object().GetInParents<GardenMenu>(); }
Garden& GardenCatFocus::World() const { return Menu().World(); }
void GardenCatFocus::Init() {
    Data<CatHousePlayerData>().MoodGained.Add(this, [this](int mood, bool high) {
        if (World().IsCatHouseMode()) DoAddMoodAni(mood, high);
    });
}
void GardenCatFocus::StandOver(const GardenCat& cat, const char* part, float height) const {
    // The height grows with the cat: 2.8 at a scale of 1.5 puts the part 4.2 above its position in
    // the world, which is then turned into a place on the menu.
    Need(part).SetWorldPosition(World().PlaceOnMenu(cat.TransformPos() + Vec2{0, height * cat.Scale()}));
}

// --- toy and brush ---

bool GardenCatFocus::CanBeLoved(int catId) const {
    const auto& limits = Table<CatInteractionLoader>();
    const bool brush = catPlayType == CatPlayType::brush;
    // Brush and toy each have their own limit, count and mark per cat, so using up one leaves the
    // other open. With a limit of 3 and a count of 3, nothing is left even for a cat not yet done.
    const int left = brush ? limits.hairLimit - Data<PlayerCatsData>().GetHairCatCount() : limits.touchLimit - Data<PlayerCatsData>().GetTouchCatCount();
    const bool isDone = brush ? Data<PlayerCatsData>().CheckCatHair(catId) : Data<PlayerCatsData>().CheckCatTouch(catId);
    return left > 0 && !isDone && Menu().enterType != GardenMenu::EnterType::visit && Data<PlayerCatsData>().CheckCat(catId);
}
void GardenCatFocus::SetCatPlayType(CatPlayType type) {
    // Must be set before CanBeLoved is asked, which reads this field and not the argument.
    catPlayType = type;
    catLoveValue = 0;
    ShowLove(0);
    Need("Toy").SetActive(false);
    Menu().Get<GardenProfilePanel>().RefreshCatPlayButtonVisual(type);
    const GardenCat* cat = World().selectingCat.Get();
    // Decided once, when the tool is taken; the frames that follow only read the result.
    catInteractable = cat && type != CatPlayType::none && CanBeLoved(cat->id);
    if (!cat || type == CatPlayType::none) return;
    // Seconds of stroking for a full bar. With no tool the old value stays, which does no harm as
    // catLoveValue is 0 and DecreaseLove returns before dividing.
    addLoveTime = type == CatPlayType::brush ? 2 : 4;
    Need<Image>("Toy/Turn/Image").SetSprite(GardenProfilePanel::ToolOf(type, cat->id));
}

void GardenCatFocus::Focusing(Garden::TouchType touch) {
    GardenCat* cat = World().selectingCat.Get();
    if (!cat) return;
    StandOver(*cat, "LoveBar", 2.8f);
    StandOver(*cat, "LoveTip", 1);
    const bool hasToy = catPlayType != CatPlayType::none;
    if (touch == Garden::TouchType::touching) {
        if (hasToy && !Menu().IsWorking()) Stroke(*cat);
        return;
    }
    Need("Toy").SetActive(false);
    DecreaseLove();
    SetStroked(*cat, false);
    // A full bar takes the tool away while the finger is still down. Remembering how the press
    // began keeps the release of that long press from counting as a tap that opens the profile.
    if (touch == Garden::TouchType::touchDown) pressedWithToy_ = hasToy;
    const bool isTap = touch == Garden::TouchType::touchUp && World().IsTap() && (!pressedWithToy_ || World().touchTime < World().tapDeadZone);
    // While the bar is still sinking a tap does nothing, so progress is not lost by a short touch.
    if (!isTap || catLoveValue > 0) return;
    if (hasToy) SetCatPlayType(CatPlayType::none);
    else Menu().GoCatProfile(false);
}
void GardenCatFocus::Stroke(GardenCat& cat) {
    // The cat is reached within 1.5 to either side of its position, from 1 below to 2 above.
    const Vec2 finger = World().FingerPoint(), from = cat.TransformPos() - Vec2{1.5f, 1};
    Need("Toy").SetActive(true);
    Need("Toy").SetWorldPosition(World().PlaceOnMenu(finger));
    const bool reaches = Rect{from.x, from.y, 3, 3}.Contains(finger);
    SetStroked(cat, reaches);
    if (!reaches) return DecreaseLove();
    PlayToyAni();
    // The press must outlast a tap before the bar starts, but a bar that is already part full goes
    // on at once. Toy and purring work even when the bar may not fill.
    if (catInteractable && (World().touchTime > World().tapDeadZone || catLoveValue > 0)) IncreaseLove(cat);
}
void GardenCatFocus::PlayToyAni() {
    // Stroke calls this each frame; the flag lets one swing of 0.6 seconds, pause included, end
    // before the next begins.
    if (std::exchange(toyAning, true)) return;
    FMODSoundPlayer::JustPlayOneShot(toyEffect);
    GameObject& toy = Need("Toy/Turn");
    Sequence(this).Append(Tween::Rotate(toy, 30, 0.2f).With(Ease::OutCubic)).Append(Tween::Rotate(toy, 0, 0.3f).With(Ease::OutCubic)).Wait(0.1f).OnComplete([this] { toyAning = false; });
}
void GardenCatFocus::SetStroked(GardenCat& cat, bool stroked) {
    auto& sounds = World().Object().Need<FMODSoundPlayer>();
    // The sound changes only when stroking starts or stops, while the animation is set in each
    // stroked frame. stroked_ is written last because both tests compare with the frame before.
    if (stroked != stroked_) stroked ? sounds.PlaySound(purring) : sounds.StopSound(purring);
    if (stroked && cat.Ani()) AnimationController::SetInteractingAnim(*cat.Ani());
    else if (stroked_ && !cat.IsBusy()) cat.Stand();
    stroked_ = stroked;
}

// --- love ---

void GardenCatFocus::ShowLove(float rate) {
    Need("LoveBar").SetActive(rate > 0);
    // The last frame can overshoot, so the rate is cut at 1.
    Need<Image>("LoveBar/Value").fillAmount = std::min(rate, 1.0f);
}
void GardenCatFocus::DecreaseLove() {
    if (catLoveValue <= 0) return;
    // It sinks as fast as it fills, one second for each second, so a short slip off the cat costs
    // little.
    catLoveValue = std::max(0.0f, catLoveValue - Time::Delta());
    ShowLove(catLoveValue / addLoveTime);
}
void GardenCatFocus::IncreaseLove(const GardenCat& cat) {
    catLoveValue += Time::Delta();
    ShowLove(catLoveValue / addLoveTime);
    if (catLoveValue < addLoveTime) return;
    // Has to come before the tool is put away, since it reads catPlayType to choose the request.
    LoveTouchEnd(cat.id);
    SetCatPlayType(CatPlayType::none);
    GameObject& bar = Need("LoveBar");
    // Putting the tool away has just hidden the bar, so it is shown full once more for its closing
    // jump. The callback sets its scale back to 1 for the next time.
    ShowLove(1);
    CommonAnimation::DOJumpAndHideAni(bar, {this, [&bar] {
        bar.SetActive(false);
        bar.SetLocalScale(1);
    }});
}
void GardenCatFocus::LoveTouchEnd(int catId) {
    const bool brush = catPlayType == CatPlayType::brush;
    // brush is copied into the callback, because catPlayType is already none when the reply comes.
    const auto loved = [this, catId, brush](const Json& reply) { OnLoved(catId, brush, reply["addLove"].i32(), reply); };
    if (brush) Data<PlayerCatsData>().ReqCatHair(catId, Menu().Showing(), loved);
    else Data<PlayerCatsData>().ReqCatTouch(catId, Menu().Showing(), loved);
    Data<PlayerCatsData>().ReqUpdateCatSecret(catId, CatInfo_SecretDataType::Interact);
}
void GardenCatFocus::OnLoved(int catId, bool brush, int love, const Json& reply) {
    DoLoveAni(love, brush);
    Menu().Get<GardenProfilePanel>().RefreshCatPlayNumText();
    const std::vector<RewardItem> found = MyJsonUtils::ReadRewardItemList(reply["itemList"]);
    if (!found.empty()) Menu().Need<CommonItemAniTip>("TripBag").SetRewardInfoAndDoAnim(found, Need("LoveTip").WorldPosition());
    if (Data<CatHousePlayerData>().ContainCat(catId)) DoAddMoodAni(1, false);
}

void GardenCatFocus::DoLoveAni(int love, bool brush) {
    // Whichever cat is selected when the reply arrives; if there is none, the tip still shows,
    // only without a voice. The mode is asked again when the tip ends, as the player may have left
    // the room by then.
    const GardenCat* cat = World().selectingCat.Get();
    if (cat) World().PlayCatSound(cat->id, false);
    Need<LoveTip>("LoveTip").DoLoveAni(love, {this, [this, brush] {
        if (World().IsCatHouseMode()) World().Room().SayBubble(Data<CatHousePlayerData>().GetSayText(brush ? CHbubbleType::梳毛棒 : CHbubbleType::逗猫棒), false);
    }});
}
void GardenCatFocus::DoAddMoodAni(int mood, bool high) {
    const GardenCat* cat = World().IsCatHouseMode() ? World().Room().CatHouseCat() : World().selectingCat.Get();
    // A cat without an object has no place to put the tip over, so nothing is shown or heard.
    if (!cat || !cat->transform) return;
    World().PlayCatSound(cat->id, false);
    FMODSoundPlayer::JustPlayOneShot(FmodSoundPathConst::fmodEvent_cd_betterMoodEffect);
    GameObject& tip = Need("MoodTip");
    StandOver(*cat, "MoodTip", high ? 3.2f : 2.2f);
    // A gain gets its sign here, a loss brings its own: 3 becomes "+3" and -2 stays "-2".
    tip.Need<Text>("Text").SetText((mood > 0 ? "+" : "") + std::to_string(mood));
    tip.SetActive(true);
    CommonAnimation::DOShowToFadeAni(tip, {this, [&tip] { tip.SetActive(false); }});
}
