/*
 * Runs the garden and the cat house as one state machine. Touch notes presses as they arrive;
 * OnFrame turns them into one touch phase per frame, moves the cats and hands the frame to
 * whatever NowState names. Loading goes through ResetGardenState, which empties the lists of cats,
 * garbage and placed items, and then Fill, which starts the routine that brings in the new ones.
 * GoOtherPlaceMode puts the current state aside while a panel or a load is in front, and brings it
 * back. InitGarden has to come first, since the menu, the grid's bounds and the background parts
 * are set there.
 */
#include "game/garden/Garden.h"

#include <algorithm>

#include "core/GameManager.h"
#include "core/SceneManager.h"
#include "core/TimeUtils.h"
#include "data/FMODSoundPlayer.h"
#include "data/FmodSoundPathConst.h"
#include "data/ResManager.h"
#include "engine/Pointer.h"
#include "engine/Random.h"
#include "engine/Time.h"
#include "game/garden/CatHouseRoom.h"
#include "game/garden/CatHouseTrip.h"
#include "game/garden/GardenBuilding.h"
#include "game/garden/GardenCatFocus.h"
#include "game/garden/GardenDaysCats.h"
#include "game/garden/GardenInvite.h"
#include "game/garden/GardenLoader.h"
#include "game/garden/GardenMenu.h"
#include "game/garden/GardenPlayerData.h"
#include "game/items/AdvBonusLoader.h"
#include "net/GameKbeManager.h"
#include "ui/animation/CommonAnimation.h"
#include "ui/popups/UINewsBox.h"
#include "ui/widgets/GOExtentionUtil.h"
#include "ui/widgets/ObjectPool.h"

using namespace FmodSoundPathConst;

namespace {
// Set by InitGarden, so Instance() gives null until a garden has been initialised; a later garden
// takes the place of an earlier one.
Ref<Garden> instance;
// An index into a list of count entries, so the upper end of Range has to be left out. An empty
// list has no valid index: check before asking.
int Chosen(std::size_t count) { return Random::Range(0, static_cast<int>(count)); }

// Linear for each channel, alpha too. part is not clamped: 0 gives from, 1 gives to, and a channel
// going from 0.2 to 1.0 stands at 0.4 when part is 0.25.
Color Mix(Color from, Color to, float part) {
    const auto mix = [part](float a, float b) { return a + (b - a) * part; };
    return {mix(from.r, to.r), mix(from.g, to.g), mix(from.b, to.b), mix(from.a, to.a)};
}

// What the garden, its cats and the cat house are heard with.
const std::vector<std::string> sounds{
    "event:/Indoor/Interact/catSatisfiedMale", "event:/Indoor/Interact/catSatisfiedFemale", fmodEvent_gp_cancelAllItem, fmodEvent_gp_cancelItem,
    fmodEvent_gp_pickUpCat, fmodEvent_gp_putItem, "event:/Common/commonBiu", "event:/Indoor/DailyEvent/dailyEventStart", "event:/Common/tapButton",
    "event:/Indoor/Interact/touchEffect", "event:/Indoor/Interact/touchCat", "event:/DorAderorozo/cd_betterMoodEffect", "event:/DorAderorozo/cd_catDrink",
    "event:/DorAderorozo/cd_catEat", "event:/DorAderorozo/sfx_cd_cleanShit", "event:/DorAderorozo/cd_frendshipLvUp", "event:/DorAderorozo/cd_lightOff",
    "event:/DorAderorozo/cd_lightOn", "event:/DorAderorozo/cd_numAddUp", "event:/DorAderorozo/cd_putFood", "event:/DorAderorozo/cd_putWater",
    "event:/DorAderorozo/tapOnCat", "event:/DorAderorozo/sfx_bubbleTip", "event:/DorAderorozo/sfx_cd_getItem", "event:/DorAderorozo/sfx_cd_moodPromote",
    "event:/DorAderorozo/sfx_cdt_cat_notice", "event:/DorAderorozo/RedBean/sfx_bean_voice_walk", "event:/DorAderorozo/RedBean/sfx_bean_voice_run",
    "event:/DorAderorozo/RedBean/sfx_bean_voice_hungry", "event:/DorAderorozo/RedBean/sfx_bean_voice_eat", "event:/DorAderorozo/RedBean/sfx_bean_voice_drink",
    "event:/DorAderorozo/RedBean/sfx_bean_voice_sleep", "event:/CollectGame/LevelActivity/LevelActivity_tap_1",
    "event:/CollectGame/LevelActivity/LevelActivity_tap_2", "event:/CollectGame/LevelActivity/LevelActivity_tap_5"};
}  // namespace

Garden* Garden::Instance() { return instance.Get(); }

void Garden::Fields(FieldVisitor& field) {
    field("gardenData", gardenData);
    field("gardenCam", gardenCam);
    field("catHouseCam", catHouseCam);
    field("GridMapX", GridMapX);
    field("GridMapY", GridMapY);
    field("tapDeadZone", tapDeadZone);
    field("focusCamSize", focusCamSize);
    field("focusCamSize_build", focusCamSize_build);
    field("focusCamSize_photo", focusCamSize_photo);
    field("focusCamTime", focusCamTime);
    field("deDragSpeedMax", deDragSpeedMax);
    field("focusCamCurve", focusCamCurve);
}

// The menu is stored before the parts are initialised, because IsCatHouseMode and OnFrame both
// depend on it.
void Garden::InitGarden(GardenMenu& menu) {
    instance = this;
    gardenMenu = &menu;
    GOExtentionUtil::AddMusicOnGO(Object(), sounds);
    // The casts cut toward zero, so a bound of -12.5 becomes -12.
    grid.firstColumn = static_cast<int>(GridMapX.x);
    grid.endColumn = static_cast<int>(GridMapX.y);
    grid.firstRow = static_cast<int>(GridMapY.x);
    grid.endRow = static_cast<int>(GridMapY.y);
    grid.paths = gardenData->PathOccupy();
    // The order of the children becomes the slot numbers 0 to 7 that SetBgImg uses. Moving a child
    // in the scene would put pictures on the wrong part.
    for (GameObject* part : Need("GardenBg").Children()) gardenBgGroup_.push_back(&part->Need<SpriteRenderer>());
    InitCam();
    Building().Init();
    Room().Init();
    Trip().Init();
}
void Garden::OnDisable() {
    if (auto* player = Get<FMODSoundPlayer>()) player->StopAllSound();
}
// The pool is shared and not owned by the garden, so the kinds named here are emptied when the
// garden goes.
void Garden::OnDestroy() {
    for (const char* kind : {"CatChara", "SmokeEffct", "TripCameraFrame"}) ObjectPool::Instance().ClearAllInSubPool(kind);
}

GardenBuilding& Garden::Building() const { return Object().Need<GardenBuilding>(); }
GardenInvite& Garden::Invite() const { return Object().Need<GardenInvite>(); }
CatHouseRoom& Garden::Room() const { return Object().Need<CatHouseRoom>(); }
CatHouseTrip& Garden::Trip() const { return Object().Need<CatHouseTrip>(); }
// Also false before InitGarden, while there is no menu yet.
bool Garden::IsCatHouseMode() const { return gardenMenu && gardenMenu->enterType == GardenMenu::EnterType::catHouse; }

// --- each frame ---

void Garden::OnFrame() {
    if (!gardenMenu) return;
    touchType_ = TouchType::none;
    if (pressed_) {                                // a short press may end within the same frame: the release is the next one's
        // Press and release between two frames: this frame reports touchDown with held_ true, the
        // next finds released_ and reports touchUp, after which held_ is false and the phase
        // returns to none.
        touchType_ = TouchType::touchDown;
        touchTime = 0;
        held_ = true;
        pressed_ = false;
    } else if (held_) {
        touchType_ = released_ ? TouchType::touchUp : TouchType::touching;
        // Not advanced on the release, so touchTime then still tells how long the press was held.
        if (!released_) touchTime += Time::Delta();
        held_ = !std::exchange(released_, false);
        // Runs on the release frame too: a last quick slip still turns the tap into a drag before
        // the state below sees it.
        CheckMovedFar();
    }
    // The cats move before the state is handled, so a tap or a following camera works with this
    // frame's positions.
    if (CatUpdateble()) CatPatrol();
    if (IsCatHouseMode()) Room().UpdateCatHouse();
    // States without a case, such as otherPlace and miniGame, ignore touches here; the cats above
    // may still move.
    switch (NowState) {
        case State::viewGarden: return ViewGarden();
        case State::camFocus:
        case State::camFocusBack: return UpdateCamFocus();
        case State::catFocusing:
            FollowCat();
            return gardenMenu->Need<GardenCatFocus>("CatHand").Focusing(touchType_);
        case State::building: return Building().Building();
        case State::invite: return Invite().InviteProgress();
        case State::camGoing: return CamGoing();
        case State::catHouse: return Room().ViewCatHouse(touchType_);
        case State::tripCameraMode: return Trip().ViewTripCamera(touchType_);
        default: return;
    }
}
// Nothing is acted on here. The flags wait for OnFrame, so that the states see touches in order
// and at one point of the frame.
void Garden::Touch(TouchType type) {
    if (type == TouchType::touchUp) {
        if (held_ || pressed_) released_ = true;   // else the press was another's, or came while the menu was busy
        return;
    }
    pressed_ = true;
    released_ = false;
    StayAtFinger();                                // before a slow frame ends it may be elsewhere
}
// Starts a new measurement: the slip counts from touchDownPos_, the ground's drag from dragFrom_.
// Just x is kept for the ground, which follows the finger sideways.
void Garden::StayAtFinger() {
    touchDownPos_ = Pointer::Position();
    dragFrom_ = touchDownPos_.x;
    viewLastDelta_ = 0;
    movedFar_ = false;
}
void Garden::CheckMovedFar() {
    const Vec2 way = Pointer::Position() - touchDownPos_;
    constexpr float aTap = 22;                     // units of the canvas: a lesson takes a press that slips no further for a tap
    const float slip = std::max(1.5f * Pointer::DragThreshold(), aTap * Screen::PixelsPerUnit());
    // Once far, it stays far until the next press, so a finger that wanders back to its start
    // doesn't make a tap.
    if (movedFar_ || way.Length() <= slip) return;
    movedFar_ = true;
    // With a slip of 22 pixels and a finger 30 to the right and 40 up, the way is 50 long and
    // dragFrom_ moves by 30 / 50 * 22 = 13.2. The ground then follows the remaining 16.8.
    dragFrom_ += way.x / way.Length() * slip;  // the ground goes along from here on, without a jump
}

// While the camera follows a cat in the garden the others pause; in the cat house they go on.
bool Garden::CatUpdateble() const { return catUpdateble_ && (IsCatHouseMode() || NowState != State::catFocusing); }
// The selected cat is left out, so that it holds still for the player, unless it is busy and not
// being dragged: then it has to finish what it does.
void Garden::CatPatrol() {
    for (const auto& cat : catList)
        if (selectingCat != cat.get() || (cat->IsBusy() && !dragCatMode_)) cat->Update(Time::Delta());
}

// --- looking at the garden ---

Vec2 Garden::PlaceOnMenu(Vec2 world) const { return Screen::ToWorld(Cam().FromWorld(world)); }
// Clamped to the screen, so a finger that leaves the window can't pull a point from beyond the
// visible edge.
Vec2 Garden::FingerPoint() const {
    const Vec2 finger = Pointer::Position(), screen = Screen::Pixels();
    return Cam().ToWorld({std::clamp(finger.x, 0.0f, screen.x), std::clamp(finger.y, 0.0f, screen.y)});
}
// A release also doesn't count as a tap while the menu is working, as during the jump in
// GoConstPlace.
bool Garden::IsTap() const { return !MoveFar() && !gardenMenu->IsWorking(); }

void Garden::ViewGarden() {
    switch (touchType_) {
        case TouchType::touchDown: {
            const Vec2 point = WorldPoint();
            // A press on a cat may start a drag, so garbage is tried just when no drag began.
            if (!CheckDragCatStart(GardenCell::At(point), point)) CheckSelectGarbage(GardenCell::At(point));
            return;
        }
        case TouchType::touching:
            // A cat in the hand takes the movement for itself; otherwise the ground would slide
            // along under it.
            if (CheckDragCatDuring()) return;
            FollowDrag();
            if (MoveFar()) ReleaseSelectingCat();
            return;
        case TouchType::touchUp:
            // Putting a cat down ends the touch here, so the same release isn't taken for a tap as
            // well.
            if (CheckDragCatEnd()) return;
            FollowDrag();
            if (IsTap()) OnTapped();
            return;
        case TouchType::none: return CamMoveAuto();
    }
}

void Garden::OnTapped() {
    const Vec2 point = WorldPoint();
    const GardenCell cell = GardenCell::At(point);
    // The first that accepts the tap ends the chain. A cat standing in front of a decoration or a
    // building therefore wins over it.
    if (!CheckSelectCat(cell, point) && !CheckClickDeco(cell) && !CheckClickDragDeco(cell)) CheckClickConstBuilding(cell);
}
void Garden::ReleaseSelectingCat() {
    // Its animation is set back to fit its state before the reference is dropped, since the press
    // may have changed it.
    if (selectingCat) selectingCat->PlayAniDependOnState();
    selectingCat = nullptr;
}

// It plays, and a cat that has nothing else to do comes running.
bool Garden::CheckClickDeco(GardenCell cell) {
    PlaceItem* item = grid.ClickDeco(cell);
    if (!item) return false;
    SkeletonRenderer& figure = *item->Figure();
    figure.Play(0, "Tap", false);
    figure.Queue(0, "Idle", true);
    CommonAnimation::DoBigJumpAni(item->Body());
    std::vector<GardenCat*> idle;
    for (const auto& cat : catList)
        if (cat->state == GardenCat::State::idle || cat->state == GardenCat::State::walk) idle.push_back(cat.get());
    // The decoration has played even if no cat is free, so the tap is used up either way.
    if (idle.empty()) return true;
    const int width = Table<GardenLoader>().FindDeco(item->id)->size_build.x;
    const GardenLoader::SpDecoInfo& play = *Table<GardenLoader>().FindSpDeco(item->id);
    // Range leaves out 100, so 51 to 99 make it come from the left: 49 chances in 100.
    const bool jumpsIn = play.catId != 0, fromLeft = !jumpsIn && Random::Range(0, 100) >= 51;
    // The column where the cat goes, counted from the item's own. For a width of 4 that is 2 when
    // it jumps in, 0 from the left and 4 from the right.
    const int side = jumpsIn ? width / 2 : fromLeft ? 0 : width;
    idle[Chosen(idle.size())]->CommandGoPlay(false, item->pos + GardenCell{side, 0}, fromLeft, item->id, jumpsIn, figure.Length("Tap"), play.ani);
    return true;
}
// A tap just explains that a cat has to be dragged here, and counts as handled so that no building
// behind it opens.
bool Garden::CheckClickDragDeco(GardenCell cell) {
    if (!grid.DragDeco(cell)) return false;
    SceneManager::ShowCommonLineTip("把猫咪提到装扮上来游玩吧~");
    return true;
}
bool Garden::CheckClickConstBuilding(GardenCell cell) {
    // Fixed places answer in the player's own garden alone; elsewhere place stays null and the tap
    // is left unhandled.
    const GardenPlace* place = gardenMenu->enterType == GardenMenu::EnterType::myGarden ? grid.ConstAt(cell) : nullptr;
    if (!place || *place == GardenPlace::Blocks) return false;
    GoConstPlace(*place);
    return true;
}
bool Garden::CheckSelectCat(GardenCell cell, Vec2 world) {
    GardenCat* cat = CatAt(cell, world);
    if (!cat) return false;
    // Chosen before the camera starts, as the focus is on the selected cat.
    selectingCat = cat;
    gardenMenu->GoCatProfile(true);
    StartCamFocus(true, CamFocusType::cat);
    PlayCatSound(cat->id, false);
    return true;
}

// --- fixed places ---

GameObject* Garden::GetConstTransform(GardenPlace place) const {
    const GardenConstPlaceData* data = gardenData->GetConstData(place);
    return data ? &data->Object() : nullptr;
}

void Garden::GoConstPlace(GardenPlace place) {
    if (place == GardenPlace::Blocks) return;
    GameObject* object = GetConstTransform(place);
    const auto jump = [&](std::function<void()> then) {
        // The callback owns the work token until the jump has ended, and lets go of it before
        // running then, which may need the menu free.
        CommonAnimation::DoJumpAni(object->Child(0), {this, [work = gardenMenu->Work(), then = std::move(then)]() mutable {
            work.reset();                          // what follows may open a menu
            then();
        }});
    };
    const auto open = [&](void (GardenMenu::*panel)()) {
        GOExtentionUtil::PlayOneShotOnGameObject(Object(), "event:/Common/tapButton");
        // The state changes before the jump, so touches on the garden are ignored from now on. The
        // cats stay in sight, as dealCats is false.
        GoOtherPlaceMode(true, false);
        jump([this, panel] { (*gardenMenu.*panel)(); });
    };
    switch (place) {
        case GardenPlace::Divination: return jump([] { SceneManager::ShowCommonLineTip("占卜屋尚未开放。"); });
        case GardenPlace::TwistBar: return jump([] { SceneManager::ShowCommonLineTip("猫头转转转酒吧尚未开放。"); });
        case GardenPlace::InviteBBQ: return open(&GardenMenu::GoInvite);
        case GardenPlace::WishPool: return open(&GardenMenu::GoWishPool);
        case GardenPlace::MsgBoard: return open(&GardenMenu::GoLeavingMsg);
        case GardenPlace::house_foodBowl:
        case GardenPlace::house_waterBowl:
        // The bowls skip open: the state stays catHouse, and the room decides what follows.
        case GardenPlace::house_shitBowl: return jump([this, place] { Room().OpenBowl(place); });
        default: return SceneManager::ShowCommonLineTip("该区域还在装修。");
    }
}

// --- modes ---

void Garden::GoOtherPlaceMode(bool go, bool dealCats) {
    if (go && (NowState == State::viewGarden || NowState == State::catHouse)) CheckDragCatEnd();  // a cat in the hand is put down first
    if (go && NowState != State::otherPlace) {
        lastTempState_ = NowState;
        NowState = State::otherPlace;
        // A cat in focus or a mini game still needs its cats, so they are neither hidden nor
        // stopped.
        if (dealCats && lastTempState_ != State::catFocusing && lastTempState_ != State::miniGame) ShowCats(false, false);
    } else if (!go && NowState == State::otherPlace) {
        NowState = lastTempState_;
        if (dealCats) ShowCats(true, NowState == State::miniGame);
    }
}
// Leaving doesn't restore an earlier state: it goes to camFocus, where OnFrame carries on with
// UpdateCamFocus.
void Garden::GoMiniGameMode(bool go) { NowState = go ? State::miniGame : State::camFocus; }

void Garden::ShowCats(bool show, bool notControlUpdate) {
    if (!notControlUpdate) catUpdateble_ = show;
    // In the garden, cats outside the camera's view stay hidden unless selected; in the house all
    // are shown. With show false none is.
    for (const auto& cat : catList) cat->Show(show && (IsCatHouseMode() || cat.get() == selectingCat || InCamSight(cat->point.x)));
}

// Leaves an empty garden or house, ready for Fill. The menu's enterType has to be right
// beforehand, as it decides which of the two is built.
void Garden::ResetGardenState() {
    const bool house = IsCatHouseMode();
    SetActive(true);
    Trip().GoTrip(false, TripPlace::none);
    // Before the lists are emptied, since the routine behind filling_ works on them.
    filling_.Renew();
    ResetCams();
    catHouseCam->SetActive(house);
    Need("CatHouse").SetActive(house);
    gardenCam->SetActive(!house);
    for (const char* part : {"GardenBg", "ConstPlace"}) Need(part).SetActive(!house);
    // Dropped before catList is cleared, so that it never refers to a cat that is gone.
    selectingCat = nullptr;
    for (const auto& cat : catList) cat->Show(false);
    catList.clear();
    // The list is already empty while its pieces go back to the pool; they are returned, not
    // destroyed.
    for (const Garbage& piece : std::exchange(garbageList, {})) ObjectPool::Instance().Unspawn(piece.transform.Get());
    grid.Clear();
    grid.room = nullptr;
    for (auto* slots : {&placeList, &placeList_const})
        for (const PlaceItemPtr& item : *slots)
            if (item && slots == &placeList && item->object) item->object->Destroy();
    constexpr std::size_t slotsOfHouse = 99;
    placeList = GardenPlaceListConfig::Slots(house ? slotsOfHouse : static_cast<std::size_t>(gardenData->placeAmount));
    placeList_const = GardenPlaceListConfig::Slots(gardenData->ConstPlaceDatas(house).size());
    Building().Reset();
    if (house) {
        curNightState = -1;                        // the garden's light says nothing about this room's
        return;
    }
    gardenMenu->CloseDoor();
    // Editable places are left out of the grid here; the fixed ones block their cells from the
    // start.
    for (const GardenConstPlaceData* place : gardenData->ConstPlaceDatas())
        if (!place->editable) grid.AddConst(place->place, place->occupied, place->pos);
}

void Garden::Fill(Routine filling) { Routines::Start(filling_, std::move(filling)); }

void Garden::GoAndInitMyGarden() {
    // Set first so that GoOtherPlaceMode puts down a held cat and remembers viewGarden as the
    // state to return to, whatever was going on before.
    NowState = State::viewGarden;
    GoOtherPlaceMode(true, true);
    ResetGardenState();
    const GardenPlayerData& mine = Data<GardenPlayerData>();
    Fill(CreatLotOfCat(mine.ServerBuildList, mine.ServerConstBuildList, GardenDaysCats::Read(gardenData->starWithCats).All(), false, mine.BgId));
}

// The old garden stays until the reply arrives, hidden cats aside. On failure it isn't reset: the
// state is restored, the menu exits and a message is shown.
void Garden::Req_ReadPlayerGardenInfo(const std::string& playerId, Done shown) {
    NowState = State::viewGarden;
    GoOtherPlaceMode(true, true);
    GameKbeManager::GetInstance().ReqCommonMsgWithKey(Json::object({{"type", 4921}, {"playerId", playerId}}), gardenMenu->Showing(), [this, shown](const Json& reply) {
        ResetGardenState();
        const GardenPlayerData::GardenInfo garden = GardenPlayerData::GetGardenInfo(reply);
        std::vector<int> cats;
        for (const Json& cat : reply["playerCats"]) cats.push_back(cat.i32());
        while (static_cast<int>(cats.size()) > gardenData->starWithCats) cats.erase(cats.begin() + Chosen(cats.size()));
        Fill(CreatLotOfCat(garden.decorations, garden.consts, cats, true, garden.bgIds));
        gardenMenu->todaySellItems = garden.todaysShop;
        shown();
    }, [this, playerId](const Json&) {
        GoOtherPlaceMode(false, true);
        gardenMenu->DoExit();
        PopUp<UINewsBox>().DoShow("玩家 " + playerId + " 花园放置数据读取失败！");
    });
}

// --- light and background ---

void Garden::SetBgColor(int nightState, bool fade) {
    // Set before IsNight is asked, and before ApplyLight switches things by it.
    curNightState = nightState;
    const bool night = IsNight(), twilight = nightState == 3;
    const Color bg = night ? gardenData->color_night_bg : twilight ? gardenData->color_twilight_bg : Color();
    const Color deco = night ? gardenData->color_night_deco : twilight ? gardenData->color_twilight_deco : Color();
    // The starting colours are copied here, so each step mixes from the same start rather than
    // from the last result. A change during a fade begins at the colours then on show.
    const auto apply = [this, bg, deco, fromBg = bgColor_, fromDeco = decoColor](float part) {
        bgColor_ = Mix(fromBg, bg, part);
        decoColor = Mix(fromDeco, deco, part);
        ApplyLight();
    };
    constexpr float seconds = 0.5f;
    // After 0.25 seconds part is 0.5, halfway between the old and the new light.
    if (fade) TimeUtils::GetInstance().AddUpdateInterval(this, [apply](float passed) { apply(passed / seconds); }, seconds);
    else apply(1);
}
// Besides SetBgColor's steps, it has to reach each group of sprites separately, as they hang under
// different objects.
void Garden::ApplyLight() {
    if (IsCatHouseMode()) {
        Building().SetBgWallOrGroundColor(bgColor_);
        for (SpriteRenderer* part : Need("CatHouse/Room").GetInChildren<SpriteRenderer>()) part->color = decoColor;
    } else {
        for (SpriteRenderer* part : gardenBgGroup_) part->color = bgColor_;
    }
    for (const PlaceItemPtr& item : placeList)
        if (item) item->SetLight(decoColor, IsNight());
    // These are switched, not mixed: in a fade they appear or vanish at its first step.
    for (const char* sky : {"GardenBg/SkyLeft/Night", "GardenBg/SkyRight/Night", "GardenBg/MidLeft/Night", "GardenBg/MidRight/Night"}) Need(sky).SetActive(IsNight());
    for (const GardenConstPlaceData* place : gardenData->ConstPlaceDatas())
        for (SpriteRenderer* part : place->Object().GetInChildren<SpriteRenderer>()) part->color = decoColor;
    for (const Garbage& piece : garbageList) piece.transform->Need<SpriteRenderer>().color = decoColor;
}

void Garden::SetBgImg(int itemId) {
    const auto* item = dynamic_cast<const GardenBgItem*>(Table<AdvBonusLoader>().GetItem(ItemType::GardenBg, itemId));
    if (!item) return;
    // The slot must exist, as at() throws otherwise. The half is appended to the resource's name:
    // BG_3_2 with _1 gives BG_3_2_1.
    const auto show = [&](std::size_t slot, const char* half) { gardenBgGroup_.at(slot)->sprite = ResManager::GetSprite(ResType::GardenBackground, item->bgResId + half); };
    // partId is not the slot: some parts consist of two halves, so part 2 fills slots 3 and 4, and
    // part 3 fills 5 and 6. Part 0 puts one picture on both its slots.
    switch (item->partId) {
        case 0: show(0, ""); return show(1, "");
        case 1: return show(2, "");
        case 2:
            for (const std::size_t half : {3, 4}) {  // lanterns hang in one of the woods
                SpriteRenderer& light = gardenBgGroup_.at(half)->Need("Night").Need<SpriteRenderer>();
                // Cleared for other pictures, or the lanterns of the previous background would
                // stay lit in the new one.
                light.sprite = item->bgResId == "BG_3_2" ? Pictures::Find("GardenBackground/BG_3_2_light") : nullptr;
            }
            show(3, "_1");
            return show(4, "_2");
        case 3: show(5, "_1"); return show(6, "_2");
        case 4: return show(7, "");
        default: return;
    }
}
// An id of 0 is skipped, and its part keeps the picture it has.
void Garden::SetBgImg(const std::vector<int>& itemIds) {
    for (const int id : itemIds)
        if (id) SetBgImg(id);
}
