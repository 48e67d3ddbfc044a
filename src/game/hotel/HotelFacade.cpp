/*
 * Draws the hotel, its street and the sky for the time of day, tells in bubbles what the next
 * level needs, and plays the show of a level-up. ShowOutSide stores look_, whose time picks the
 * house's pictures, so entering, resuming and a change of daytime call it first. Bubbles,
 * breathing and the exchange of the house share anim_, so RefreshLevelTip kills it before choosing
 * what plays next. While levelUp_ is set, the listeners leave the house and bubbles alone; EndShow
 * takes the show down from whatever point it has reached.
 */
#include "game/hotel/HotelFacade.h"

#include <algorithm>

#include "core/ClientMessageConst.h"
#include "core/GameManager.h"
#include "core/QEventSystem.h"
#include "core/SceneManager.h"
#include "core/TimeUtils.h"
#include "data/FmodSoundPathConst.h"
#include "data/ResManager.h"
#include "engine/Canvas.h"
#include "engine/Controls.h"
#include "engine/Figure.h"
#include "engine/Text.h"
#include "game/building/HotelLevelManager.h"
#include "game/building/HotelLevelPlayerData.h"
#include "game/hotel/HotelButtonAndMsg.h"
#include "game/hotel/HotelLevelAnimator.h"
#include "game/hotel/HotelMenu.h"
#include "game/items/ItemPictures.h"
#include "game/items/ItemPlayerData.h"
#include "game/story/NewStoryLoader.h"
#include "ui/animation/AnimComponents.h"
#include "ui/animation/SpineUtils.h"
#include "ui/widgets/GOExtentionUtil.h"
#include "ui/widgets/UITools.h"

namespace {
constexpr float frame = 1 / MyDoTweenUtil::FrameRate;
constexpr float skyStays = 2, blend = 1;        // seconds
constexpr int tall[] = {3, 6, 7, 8, 9, 10, 11, 13, 14};  // looks of the hotel
constexpr const char *levelTip = "BG/Street/LevelTip", *canLvUpTip = "BG/Street/CanLvUpTip", *dark = "EfBackMark";

HotelLevelManager& Levels() { return HotelLevelManager::GetInstance(); }

SpritePtr InLight(ResType kind, int resId, DayNight time) { return ResManager::GetSprite(kind, InLight(std::to_string(resId), time)); }

// Null when the table lacks the street that is worn: ShowOutSide then keeps the ground it has, and
// Prepare skips it. A skin that is not changeable uses its day id at any hour.
SpritePtr StreetIn(DayNight time) {
    const auto& skins = Table<HotelLevelLoader>().id2outSideDic;
    const auto street = skins.find(Data<HotelLevelPlayerData>().NowDiyStreet());
    if (street == skins.end()) return nullptr;
    const HotelItemData& skin = street->second;
    const SkyByTime pictures{skin.resId_night, skin.resId_day, skin.resId_twilight};
    return InLight(ResType::HotelStreet, skin.IsChangable() ? SkyAt(pictures, time) : skin.resId_day, time);
}

// The new picture lies below the old one, which fades.
void Change(Image& picture, SpritePtr sprite, float seconds) {
    if (picture.sprite == sprite) return;
    Image& before = picture.Need<Image>("Before");
    // A fade still running would clear Before at its end, and with it the picture that the new
    // fade needs. With seconds at 0, Before stays empty and no tween starts.
    Tweens::Kill(before.Object());
    before.SetSprite(seconds > 0 ? picture.sprite : nullptr);
    // This also brings back the alpha, which an earlier fade has taken to 0.
    before.color = picture.color;
    picture.SetSprite(std::move(sprite));
    if (before.sprite) Sequence(&before).Append(Tween::Alpha(before, 0, seconds)).OnComplete([&before] { before.SetSprite(nullptr); });
}

// A breath of the colour that a holiday's night has. The pictures have their own darkness.
Color Tint(const HotelOutSideEFData& look) {
    if (look.time != DayNight::Night) return {};
    const Color &light = look.nightColor, &usual = DayNightCycleManager::usualNight;
    // Each channel is compared with the usual night, then with the strongest channel, so the
    // result lies between 0.8 and 1. Ratios of 1.2, 0.6 and 1.2 give 1, 0.8 + 0.2 * 0.5 = 0.9 and
    // 1; the usual night itself gives plain white.
    const float r = light.r / usual.r, g = light.g / usual.g, b = light.b / usual.b, strongest = std::max({r, g, b}), part = 0.2f;
    return {1 - part + part * r / strongest, 1 - part + part * g / strongest, 1 - part + part * b / strongest, 1};
}

struct Key {
    Vec2 scale;
    float frames;
};
// A key holds the scale to reach and the frames it takes to get there from the key before, so four
// keys of 4 frames last 16.
void Insert(Sequence& sequence, GameObject& object, std::initializer_list<Key> keys) {
    std::vector<Tween> steps;
    for (const Key& key : keys) steps.push_back(Tween::Scale(object, key.scale, key.frames * frame));
    MyDoTweenUtil::Insert(sequence, steps, 0);
}
}  // namespace

void HotelFacade::Prepare() {
    const HotelOutSideEFData look = DayNightCycleManager::GetInstance().GetHotelOutSideEFData();
    const int house = Data<HotelLevelPlayerData>().NowDiyBuilding();
    for (const SpritePtr& picture : {ResManager::GetSprite(ResType::HotelOutsideIcon, look.resId), StreetIn(look.time), InLight(ResType::MainMenuHotel, house, look.time), InLight(ResType::BuildBG, house, look.time)})
        if (picture) picture->Prepare();
}

void HotelFacade::InitData() {
    // A story's end can unlock the bubble and a change of items can fill it. During the show
    // AfterHotelLvUp does the refresh.
    const auto refresh = [this] {
        if (front_ && !levelUp_) RefreshLevelTip();  // coming back refreshes anyway
    };
    QEventSystem::GetInstance().Register(ClientMessageConst::StoryEnd, this, [refresh](int, const Json&) { refresh(); });
    Data<ItemPlayerData>().ModifySuccess.Add(this, refresh);  // its boards come later
    GOExtentionUtil::AddMusicOnGO(Building(), {FmodSoundPathConst::fmodEvent_hotel_readyToUpgrade, FmodSoundPathConst::fmodEvent_hotel_upgrade,
                                               FmodSoundPathConst::fmodEvent_hotel_upgradeBGM});
    Need<HotelLevelAnimator>("LevelUp").InitData();
    Need(dark).SetActive(false);
    // A tap on the house does nothing during the show, asks for the next level when that is
    // possible, and otherwise leads into the hall.
    Need<Button>("BG/Street/House").OnClick(this, [this] {
        if (levelUp_) return;
        if (HotelLevelManager::CanLevelUp()) Levels().ReqUpHotelLv();
        else HotelButtonAndMsg::GoIndoor();
    });
    Need<Button>(canLvUpTip).OnClick(this, [] { Levels().ReqUpHotelLv(); });
    // A level gained behind another menu gets no show; ComeToFront then simply draws the house
    // that is worn.
    Data<HotelLevelPlayerData>().OnLvChange.Add(this, [this] {
        if (front_) DoHotelLvUp();
    });
    Data<HotelLevelPlayerData>().SkinChange.Add(this, [this] {
        if (levelUp_ || !front_) return;
        SetDefaultHotelSprite(0);
        ShowOutSide(DayNightCycleManager::GetInstance().GetHotelOutSideEFData(), 0);
    });
    // This one also runs behind other menus. During a level-up only the surroundings change, and
    // AfterHotelLvUp blends the house to the new time.
    QEventSystem::GetInstance().Register(ClientMessageConst::DayNightStateChanged, this, [this](int, const Json&) {
        ShowOutSide(DayNightCycleManager::GetInstance().GetHotelOutSideEFData(), blend);
        if (!levelUp_) SetDefaultHotelSprite(blend);
    });
}

// --- how it looks ---

void HotelFacade::DoOnEntering() {
    DayNightCycleManager& time = DayNightCycleManager::GetInstance();
    // The look taken here stands for two seconds and then blends into the present one within
    // another second.
    if (const auto last = time.TakeLastHotelOutSide()) {
        ShowOutSide(*last, 0);
        TimeUtils::GetInstance().AddOnceInterval(this, [this] {
            ShowOutSide(DayNightCycleManager::GetInstance().GetHotelOutSideEFData(), blend);
            if (!levelUp_) SetDefaultHotelSprite(blend);
        }, skyStays);
    } else {
        ShowOutSide(time.GetHotelOutSideEFData(), 0);
    }
    // Only now, because the house is drawn with the time that ShowOutSide has stored.
    ComeToFront();
}
void HotelFacade::DoOnResuming() {
    ShowOutSide(DayNightCycleManager::GetInstance().GetHotelOutSideEFData(), 0);  // the player may have chosen another one
    ComeToFront();
}
void HotelFacade::ComeToFront() {
    front_ = true;
    SetDefaultHotelSprite(0);
    RefreshLevelTip();
}
void HotelFacade::DoOnPausing() {
    // The kill can leave the house stretched or a bubble half shrunk; RefreshLevelTip sets their
    // scales back on return.
    front_ = false;
    anim_.Kill();
    EndShow();
}

void HotelFacade::ShowOutSide(const HotelOutSideEFData& look, float seconds) {
    look_ = look;
    Change(Need<Image>("BG/Street/Sky"), ResManager::GetSprite(ResType::HotelOutsideIcon, look.resId), seconds);
    if (SpritePtr street = StreetIn(look.time)) Change(Need<Image>("BG/Street/Ground"), std::move(street), seconds);
    // The tint follows the change of the ground, so the old ground fades out in its old colour.
    for (const char* picture : {"BG/Street/Ground", "BG/Street/BackHotel", "BG/Street/Hotel/Img"}) Need<Image>(picture).color = Tint(look);
    for (const char* thing : {"BG/Street/MailBtn/Figure", "BG/Street/CatDormBtn/Figure"})
        Need<SkeletonGraphic>(thing).color = Color::Hex(look.time == DayNight::Night ? 0xb4a8d8 : look.time == DayNight::Twilight ? 0xffe6d8 : 0xffffff);
    SkeletonGraphic& air = Need<SkeletonGraphic>("BG/Street/Air");
    // The same weather goes on playing; setting it again would start its animation from the
    // beginning.
    if (const FigurePtr weather = ResManager::GetSpines(SpineResType::MainMenuBG, look.resId); air.skeleton != weather) {
        air.skeleton = weather;
        air.Rebuild();
        air.Play(0, "Idle", true);
    }
}

void HotelFacade::SetDefaultHotelSprite(float seconds) { SetHotelSprite(Data<HotelLevelPlayerData>().NowDiyBuilding(), seconds); }
void HotelFacade::SetHotelSprite(int resId, float seconds) {
    GameObject& hotel = Need("BG/Street/Hotel/Img");
    // Taken once, before the first scaling. Measured anew each time, a tall house would go on
    // shrinking: 500, 400, 320.
    if (room_ == Vec2{}) room_ = hotel.SizeDelta();
    hotel.SetSizeDelta(room_ * (std::ranges::find(tall, resId) != std::end(tall) ? 0.8f : 1.0f));  // their roofs stay below the bars
    Change(Need<Image>("BG/Street/Hotel/Img"), InLight(ResType::MainMenuHotel, resId, look_.time), seconds);
    Change(Need<Image>("BG/Street/BackHotel"), InLight(ResType::BuildBG, resId, look_.time), seconds);
}

// --- what the next level needs ---

void HotelFacade::RefreshLevelTip() {
    // Starts one animation per call. PlayMark calls back here when it ends, and the flags in seen
    // lead on to the next: material, cats, then everything together.
    const HotelLvUpReqTip tip = HotelLevelManager::GetReqTip();
    HotelLevelManager::Seen& seen = Levels().seen;
    // What is complete at the very first look counts as seen, so nothing is celebrated then.
    if (!std::exchange(seen.known, true)) seen = {true, tip.isMateriaFinished, tip.isCatFinished, tip.isReqFinished};
    anim_.Kill();
    Building().SetLocalScale(1);
    for (const char* bubble : {levelTip, canLvUpTip}) Need(bubble).SetLocalScale(1);
    Need(canLvUpTip).SetActive(false);
    GameObject& needs = Need(levelTip);
    needs.SetActive(NewStoryLoader::CheckIsFuncUnlockWithKey("LevelUpHotel"));
    // The flags stay as they are while the function is locked, so what is completed meanwhile is
    // celebrated after the unlock.
    if (!needs.ActiveSelf()) return PlayIdle();
    needs.Need("Material").SetActive(tip.materialTarget > 0);
    needs.Need("Cat").SetActive(tip.catTarget > 0);
    needs.Need("Max").SetActive(tip.isMaxLv);
    if (tip.materialTarget > 0) CommonUtils::SetItemSprite(needs.Need<Image>("Material/Icon"), ResType::Item_AdvBonus, tip.materialId);
    needs.Need<Text>("Material/Text").SetText(std::to_string(tip.materialAmount) + "/" + std::to_string(tip.materialTarget));
    needs.Need<Text>("Cat/Text").SetText(std::to_string(tip.catAmount) + "/" + std::to_string(tip.catTarget));
    const bool newMaterial = tip.isMateriaFinished && !seen.material && tip.materialTarget > 0, newSuit = tip.isCatFinished && !seen.suit && tip.catTarget > 0;
    needs.Need("Material/FinishMark").SetActive(tip.isMateriaFinished);
    // When both are new, the cats' mark waits hidden until the material's has been played.
    needs.Need("Cat/FinishMark").SetActive(tip.isCatFinished && !(newMaterial && newSuit));
    // The order matters: seen.suit is written after the first return. With both new, the first
    // call plays Material, the second still finds the suit new and plays Cat, the third goes on
    // below. Both flags fall back when a need is no longer met, so meeting it again is celebrated
    // again.
    seen.material = tip.isMateriaFinished;
    if (newMaterial) return PlayMark("Material");
    seen.suit = tip.isCatFinished;
    if (newSuit) return PlayMark("Cat");
    // The exchange runs only once everything is complete, so seen.all is not used up earlier.
    const bool celebrate = tip.isReqFinished && !std::exchange(seen.all, true);
    if (!tip.isReqFinished) PlayIdle();
    else if (celebrate && HotelLevelManager::CanLevelUp()) PlayAllFinished();
    else PlayCanLvUp();
}

// The mark grows from no height within 16 frames. Its flag in seen is already set, so the refresh
// at the end cannot play it again.
void HotelFacade::PlayMark(const char* mark) {
    GameObject& finished = Need(std::string(levelTip) + "/" + mark + "/FinishMark");
    finished.SetLocalScale({1, 0});
    anim_ = Sequence(this);
    Insert(anim_, finished, {{{1.51f, 1.78f}, 4}, {{1, 0.86f}, 4}, {{1, 1.12f}, 4}, {{1, 1}, 4}});
    anim_.OnComplete([this] { RefreshLevelTip(); });
}
// Both bubbles take 7 frames: the needs shrink away while the call to level up springs in at the
// same place in time.
void HotelFacade::PlayAllFinished() {
    GameObject& ready = Need(canLvUpTip);
    ready.SetActive(true);
    ready.SetLocalScale(0);
    anim_ = Sequence(this);
    Insert(anim_, Need(levelTip), {{{1.077f, 1.2f}, 3}, {{1.077f, 1.2f}, 1}, {{0, 0}, 3}});
    Insert(anim_, ready, {{{1.12f, 1.33f}, 3}, {{0.97f, 0.84f}, 2}, {{1, 1}, 2}});
    anim_.OnComplete([this] { PlayCanLvUp(); });
}
void HotelFacade::PlayCanLvUp() {
    Need(levelTip).SetActive(false);
    // Both bubbles are hidden in this case, and the house only breathes.
    if (!HotelLevelManager::CanLevelUp()) return PlayIdle();  // all is there, but the story has not told how
    Need(canLvUpTip).SetActive(true);
    // Played by hand for the first round and by OnLoop for the later ones. A round lasts 17
    // frames: 9 of movement, 8 of rest.
    const auto call = [this] { GOExtentionUtil::PlayOneShotOnGameObject(Building(), FmodSoundPathConst::fmodEvent_hotel_readyToUpgrade); };
    call();
    anim_ = Sequence(this);
    Insert(anim_, Building(), {{{0.98f, 1.17f}, 3}, {{1, 0.94f}, 2}, {{1, 1.04f}, 2}, {{1, 1}, 2}});
    Insert(anim_, Need(canLvUpTip), {{{0.94f, 1.12f}, 3}, {{1.1f, 0.96f}, 2}, {{0.99f, 1.02f}, 2}, {{1, 1}, 2}});
    anim_.Wait(8 * frame).Loops(-1).OnLoop(call);
}
// One breath takes 19 + 13 + 9 + 9 = 50 frames and ends at scale 1, so the loop has no jump.
void HotelFacade::PlayIdle() {
    anim_ = Sequence(this);
    Insert(anim_, Building(), {{{1, 1.019f}, 19}, {{1, 0.9988f}, 13}, {{1, 1.005f}, 9}, {{1, 1}, 9}});
    anim_.Loops(-1);
}

// --- the level-up: the old house goes, the new one comes, its title and rewards; then the screen is as always ---

void HotelFacade::Lift(bool up) { Need<Canvas>("BG/Street/Hotel").order = up ? 2 : 0; }

void HotelFacade::DoHotelLvUp() {
    // If another level arrives during a show, the old show is cleared away first.
    EndShow();
    levelUp_ = true;
    for (const char* bubble : {levelTip, canLvUpTip}) Need(bubble).SetActive(false);
    Image& shade = Need<Image>(dark);
    shade.SetActive(true);
    shade.SetAlpha(0);
    Lift(true);
    SkeletonGraphic& burst = Need<SkeletonGraphic>("BG/Street/Hotel/LvUpEffect");
    burst.SetActive(true);
    SpineUtils::PlayAnimWithComplateCall(&burst, &burst, 0, "Play", false, [&burst] { burst.SetActive(false); });
    GOExtentionUtil::PlayOneShotOnGameObject(Building(), FmodSoundPathConst::fmodEvent_hotel_upgrade);
    anim_.Kill();
    Building().SetLocalScale(1);
    anim_ = Sequence(this);
    // The house has shrunk to nothing after 5 frames, just when the shade is at its darkest, so
    // the exchange of pictures is not seen.
    Insert(anim_, Need("BG/Street/Hotel/Img"), {{{0.94f, 1.15f}, 2}, {{0, 0}, 3}});
    anim_.Insert(0, Tween::Alpha(shade, 0.8f, 5 * frame)).OnComplete([this] { AfterOldHotelBack(); });
}

void HotelFacade::AfterOldHotelBack() {
    // The show presents the house that belongs to the new level, even if the player wears another;
    // AfterHotelLvUp blends back to the worn one.
    SetHotelSprite(Table<HotelLevelLoader>().GetRule(Data<HotelLevelPlayerData>().currentLevel).resId, 0);
    GOExtentionUtil::PlayOneShotOnGameObject(Building(), FmodSoundPathConst::fmodEvent_hotel_upgradeBGM);
    anim_ = Sequence(this);
    Insert(anim_, Need("BG/Street/Hotel/Img"), {{{1.12f, 1.12f}, 3}, {{0.96f, 0.96f}, 2}, {{1, 1}, 2}});
    // Both calls below hang on this life, so EndShow can cancel them by ending it.
    visit_.Renew();
    Need<HotelLevelAnimator>("LevelUp").PlayLvUpTitleIn(Data<HotelLevelPlayerData>().currentLevel, {visit_, [this] {
        Image& shade = Need<Image>(dark);
        Sequence(&shade).Append(Tween::Alpha(shade, 0, 6 * frame));
    }}, {visit_, [this] { AfterHotelLvUp(); }});
}

void HotelFacade::AfterHotelLvUp() {
    // First, so that levelUp_ is off before the refresh and before CheckOtherPanel, which may open
    // something over the hotel.
    EndShow();
    SetDefaultHotelSprite(blend);
    RefreshLevelTip();
    Object().Need<HotelMenu>().CheckOtherPanel();
}

void HotelFacade::EndShow() {
    // Makes a second call harmless. anim_ is not killed here: DoOnPausing does that before the
    // call, DoHotelLvUp after it.
    if (!std::exchange(levelUp_, false)) return;
    visit_.End();
    Need<HotelLevelAnimator>("LevelUp").Stop();
    Tweens::Kill(Need(dark));
    Need(dark).SetActive(false);
    Need("BG/Street/Hotel/LvUpEffect").SetActive(false);
    Need("BG/Street/Hotel/Img").SetLocalScale(1);
    Lift(false);
}
