/*
 * Takes the house's cat on a trip and back: GoTrip swaps the room for a scene made from a
 * template, and SendCat moves the cat there or home. While away, Update counts down to a passer-by
 * with a story and to the cat's next action, and Tapped shares out the touches. Finds on the
 * ground are only for show and are cleared when a trip starts or ends. Photo frames are worked out
 * afresh from the cat's action and the place, both for drawing and for hitting them.
 */
#include "game/garden/CatHouseTrip.h"

#include <algorithm>

#include "core/GameManager.h"
#include "core/RandomDraws.h"
#include "core/SceneManager.h"
#include "core/TimeUtils.h"
#include "data/FMODSoundPlayer.h"
#include "data/FmodSoundPathConst.h"
#include "data/ResManager.h"
#include "engine/Canvas.h"
#include "engine/Template.h"
#include "game/cathouse/screen/CatHouseMenu.h"
#include "game/cats/PlayerCatsData.h"
#include "game/garden/CatHouseRoom.h"
#include "game/garden/GardenMenu.h"
#include "game/items/CommonItemAniTip.h"
#include "game/items/ItemPictures.h"
#include "net/PlayerPrefabsUtil.h"
#include "ui/menus/CommonMenu.h"
#include "ui/menus/UIConstant.h"
#include "ui/widgets/ObjectPool.h"

using namespace FmodSoundPathConst;

namespace {
constexpr float onTrips = 1.5f;                    // cats are seen from nearer
template <class Key>
std::vector<int> ActionsOf(const std::map<Key, std::vector<int>>& lists, Key key) {
    const auto found = lists.find(key);
    // A key without a list gives an empty one, so callers can loop over the result without a
    // check.
    return found == lists.end() ? std::vector<int>() : found->second;
}
}  // namespace

// --- what a place is made of ---

void CatHouseTripSound::Fields(FieldVisitor& field) {
    field("says", name);
    field("path", path);
    field("volumn", volumn);
    field("isTap", isTap);
}
std::string CatHouseTripSound::Key() const { return std::string(Const::Player_Prefab_CathouseTripVolumn) + "_" + name; }
void CatHouseTripSound::OnCreate() {
    // A saved volume replaces the template's own; an empty string means nothing was saved, and the
    // template's value stays.
    if (const std::string saved = PlayerPrefabsUtil::GetPlayerData(Key()); !saved.empty()) volumn = static_cast<float>(std::atof(saved.c_str()));
}
void CatHouseTripSound::OnEnable() {
    FModEvent event(path);
    // Sounds marked isTap stay silent here: Tapped merely reads their volume for the sound of the
    // thing touched.
    if (isTap || !event.Init()) return;
    playing_ = event.PlaySound();
    playing_->SetVolume(volumn);
}
void CatHouseTripSound::OnDisable() { FModExtensions::StopThenRelease(playing_, false); }
void CatHouseTripSound::SetVolumn(float value) {
    volumn = value;
    if (playing_) playing_->SetVolume(value);
    // Saved under a key made from the sound's name, so sounds of the same name in different places
    // share one volume.
    PlayerPrefabsUtil::SavePlayerData(Key(), std::to_string(value));
}

void CatHouseTripDeco::Fields(FieldVisitor& field) {
    field("area", rect);
    field("tapTime", tapTime);
    field("isBlock", isBlock);
    field("tapSfx", tapSfx);
}
Rect CatHouseTripDeco::RealRect() const {
    const Vec2 place = Object().WorldPosition();
    // x and y are an offset from the object, z and w the width and height: an object at (3, 1)
    // with {-1, 0, 2, 1} covers {2, 1, 2, 1}.
    return {place.x + rect.x, place.y + rect.y, rect.z, rect.w};
}
void CatHouseTripDeco::Tap(float volume) {
    FMODSoundPlayer::JustPlayOneShot(tapSfx, volume);
    // The decoration needs a skeleton among its children, since at(0) throws without one. "Tap"
    // plays once and "Idle" is queued behind it.
    SkeletonRenderer& figure = *Object().GetInChildren<SkeletonRenderer>().at(0);
    figure.Play(0, "Tap", false);
    figure.Queue(0, "Idle", true, tapTime);
}

void CatHouseTripInfo::Fields(FieldVisitor& field) {
    field("btnColor", btnColor);
    field("spots", spots);
}

// --- there and back ---

void CatHouseTrip::Init() {
    Data<CatHousePlayerData>().TripChanged.Add(this, [this](TripPlace place) {
        // Ignored while no house is shown; Furnish takes up a running trip when the player enters.
        if (World().IsCatHouseMode() && Object().ActiveSelf()) GoTrip(place != TripPlace::none, place);
    });
    Data<CatHousePlayerData>().TripReward.Add(this, [this](const RewardItem& reward) {
        if (OnTrip()) MakeTripRwd(reward);
    });
    Data<CatHousePlayerData>().TripPaid.Add(this, [this] { CollectAllTripRwd(); });
    FramesChanged.Add(this, [this] { DrawFrames(); });
}

CatHouseTripInfo* CatHouseTrip::GoTrip(bool go, TripPlace place) {
    // Being asked for the state it is already in changes nothing and returns null, so a repeated
    // signal builds no second scene.
    if (go == OnTrip()) return nullptr;
    ClearRewards();
    if (isLooking_) EnterTripCamMode(false);       // the cat goes home by itself
    // Set before SendCat, which draws the event for this place.
    place_ = go ? place : TripPlace::none;
    Need("CatHouse/Trip").SetActive(go);
    for (const char* part : {"CatHouse/Room", "CatHouse/Wall", "CatHouse/Ground", "PlacedItem"}) Need(part).SetActive(!go);
    for (const Garden::Garbage& piece : World().garbageList) piece.transform->SetActive(!go);
    if (go) {
        // The number of the enum value is part of the template's name, so renumbering TripPlace
        // would load other scenes.
        info_ = Templates::Instantiate("Garden/TripScene_" + std::to_string(static_cast<int>(place)), &Need("CatHouse/Trip"))->Get<CatHouseTripInfo>();
        ShowLuggage();
    } else {
        info_->Object().Destroy();
        info_ = nullptr;
        HideTripNpc();
    }
    SendCat(go);
    // Called directly because ShowBars returns early on a trip. There the bars stay; at home
    // ShowBars starts their countdown.
    World().Menu().ShowView();
    World().Room().ShowBars(0);                    // at home they leave again after a while
    return info_.Get();
}
// What the cat has brought lies around it.
void CatHouseTrip::ShowLuggage() const {
    const Vec2 middle = World().Rules().catHouseCatPos.Point();
    // A row to the lower left of the middle, 1.7 apart: the first three lie at -2.6, -0.9 and 0.8
    // from it.
    Vec2 place = middle + Vec2{-2.6f, -1.7f};
    for (const auto& [kind, item] : Data<CatHousePlayerData>().tripItems) {
        GameObject& object = *Templates::Instantiate("Garden/TripReward", &info_->Object());
        object.Need<SpriteRenderer>("Picture").sprite = ResManager::GetSprite(ResType::CatTripItem, std::to_string(item));
        object.SetLocalPosition(place);
        place.x += 1.7f;
    }
}
// It comes running from the left; at home it is just there.
void CatHouseTrip::SendCat(bool away) {
    CathouseCat* cat = World().Room().CatHouseCat();
    if (!cat) return;
    // Old commands go first, or the cat would carry on with a walk from the place it has just
    // left.
    cat->SetNullCommand();
    const GardenCell middle = World().Rules().catHouseCatPos;
    // Two cells beyond the left edge of the ground, at the height of the middle, so that it walks
    // into the picture.
    cat->point = away ? GardenCell{World().CatHouseGroundRect().x - 2, middle.y} : World().GetRandomCatPos(true);
    cat->ForceIdleState(0, true, true);
    cat->SetScale(away ? onTrips : 1);
    if (!away) return;
    cat->AddCommand(middle.Point(), CathouseCat::CommandType::tripArrive);
    event_ = Table<CatHouseLoader>().GetRandomTripEvent(cat->id, place_);
    // Without an event the time is -1, which Update never counts down, so nobody passes by.
    untilNpc_ = event_ ? static_cast<float>(event_->npcTime) : -1;
    RefreshTripPhotoTime();
}

Vec2 CatHouseTrip::Spot(int index) const {
    // A negative index becomes a huge number here and fails the same bounds check as one that is
    // too large. Both give the zero point, as does a missing scene.
    const auto spot = static_cast<std::size_t>(index);
    return info_ && spot < info_->spots.size() ? info_->Object().WorldPosition() + info_->spots[spot] : Vec2();
}
bool CatHouseTrip::IsBlocked(GardenCell cell) const {
    if (!info_) return false;
    const auto things = info_->Object().GetInChildren<CatHouseTripDeco>();
    return std::any_of(things.begin(), things.end(), [cell](const CatHouseTripDeco* thing) { return thing->RealRect().Contains(cell.Point()); });
}

void CatHouseTrip::Update(float seconds) {
    if (!OnTrip()) return;
    if (npc_) npc_->Update(seconds);
    // The test for > 0 makes each timer fire once: having dropped to 0 or below, it rests until it
    // is set again.
    if (untilNpc_ > 0 && (untilNpc_ -= seconds) <= 0) ShowTripNpc();
    // While the player has selected a cat, this time stands still, so no action starts under the
    // finger.
    if (untilPhoto_ > 0 && !World().selectingCat && (untilPhoto_ -= seconds) <= 0) StartTripAction();
}
void CatHouseTrip::StartTripAction() {
    CathouseCat* cat = World().Room().CatHouseCat();
    std::vector<const CatHouseLoader::CatTripAction*> actions;
    // Of the actions this cat knows, only those of the present place are candidates. If none is
    // left, the cat simply goes on as it was.
    for (const int id : ActionsOf(Table<CatHouseLoader>().catId2tripAniList, cat ? cat->id : 0))
        if (const auto& action = Table<CatHouseLoader>().id2tripActionDic.at(id); action.place == place_) actions.push_back(&action);
    if (const auto* action = CommonUtils::GetRandomOf(actions)) cat->SetTripAction(action, true);
}

// --- who passes by has a story ---

void CatHouseTrip::ShowTripNpc() {
    const GardenArea& ground = World().CatHouseGroundRect();
    // At a quarter or three quarters of the width, in whole cells: a ground 20 wide gives 5 or 15.
    // The start lies two cells below the ground's edge.
    const int side = Random::Range(0, 2) ? ground.width * 3 / 4 : ground.width / 4;
    npc_ = std::make_unique<CathouseCat>(World(), event_->npcId, GardenCell{ground.x + side, ground.y - 2}, true);
    npc_->Show(true);
    npc_->SetScale(onTrips);
    npc_->AddCommand(Spot(event_->npcSpot), CathouseCat::CommandType::npc);
}
void CatHouseTrip::HideTripNpc() {
    if (npc_) npc_->Show(false);
    npc_ = nullptr;
    // The event and its time go along with the passer-by, so it does not come a second time on the
    // same trip.
    event_ = nullptr;
    untilNpc_ = -1;
}

// --- touches ---

bool CatHouseTrip::Tapped(GardenCell cell, Vec2 world) {
    // A passer-by answers only once it has arrived. While it still walks, the tap goes on to
    // whatever else is there.
    if (npc_ && !npc_->HasCommand() && World().CatContainPoint(*npc_, cell, world)) {
        npc_->TapOnTrip();
        if (!event_->storyId.empty()) SceneManager::GetInstance().PushUIPanel(UIConstant::UI_Menu_HotelEvent, {true, event_->storyId});
        // It stays one more second to show its reaction. Ending the trip earlier hides it too.
        TimeUtils::GetInstance().AddOnceInterval(this, [this] { HideTripNpc(); }, 1);
        return true;
    }
    if (CathouseCat* cat = World().Room().CatHouseCat(); cat && World().CatContainPoint(*cat, cell, world)) {
        FMODSoundPlayer::JustPlayOneShot(fmodEvent_tapOnCat);
        cat->TapOnTrip();
        return true;
    }
    constexpr float reach = 1;
    const auto isNear = [world](const Find& find) { return (find.object->WorldPosition() - world).Length() < reach; };
    // One find within a distance of 1 is enough to pick up all of them.
    if (std::any_of(finds_.begin(), finds_.end(), isNear)) {
        CollectAllTripRwd();
        return true;
    }
    for (CatHouseTripDeco* thing : info_->Object().GetInChildren<CatHouseTripDeco>()) {
        // Things marked isBlock give no answer to a tap, but IsBlocked still counts their area.
        if (thing->isBlock || !thing->RealRect().Contains(world)) continue;
        const auto sounds = info_->Sounds();
        const auto taps = std::find_if(sounds.begin(), sounds.end(), [](const CatHouseTripSound* sound) { return sound->isTap; });
        // The volume comes from the first tap sound of the scene, or is 1 if the scene has none.
        thing->Tap(taps == sounds.end() ? 1 : (*taps)->volumn);
        return true;
    }
    return false;
}

// --- what lies on the ground: picking it up is only show, the player gets it when the trip ends ---

void CatHouseTrip::MakeTripRwd(const RewardItem& reward) {
    // Scattered around the cat's place, more widely sideways than up and down; the fraction added
    // below keeps the finds from lining up on the cells.
    const GardenCell cell = World().Rules().catHouseCatPos + GardenCell{Random::Range(-6, 6), Random::Range(-1, 2)};
    GameObject& object = ObjectPool::Instance().SpawnUnder(Need("CatHouse/TripRwd"), "/Garden", "TripReward");
    const SpritePtr picture = ItemPictures::GetAdvBonusSpriteById(reward.rewardItemID);
    object.Need<SpriteRenderer>("Picture").sprite = picture;
    object.SetLocalPosition(cell.Point() + Vec2{Random::Range(-0.25f, 0.25f), 0});
    // The picture is kept with the find so that CollectAllTripRwd can let it fly to the bag
    // without looking it up again.
    finds_.push_back({cell, &object, picture});
}
void CatHouseTrip::CollectAllTripRwd() {
    if (finds_.empty()) return;
    FMODSoundPlayer::JustPlayOneShot(fmodEvent_sfx_cd_getItem);
    auto& bag = World().Menu().Need<CommonItemAniTip>("TripBag");
    // Reads where each object lies, so it has to run before ClearRewards gives the objects back to
    // the pool.
    for (const Find& find : finds_) bag.SetRewardInfoAndDoAnim(find.picture, Screen::ToWorld(World().Cam().FromWorld(find.object->WorldPosition())));
    ClearRewards();
}
void CatHouseTrip::ClearRewards() {
    // The list is emptied before the loop, which works on the old content. A find whose object no
    // longer exists is skipped.
    for (const Find& find : std::exchange(finds_, {}))
        if (find.object) ObjectPool::Instance().Unspawn(find.object.Get());
}

// --- photos ---

void CatHouseTrip::EnterTripCamMode(bool enter) {
    // Entering needs a scene, leaving does not, so GoTrip can end the mode at any time.
    if (enter && !info_) return;
    // Must be set before FramesChanged is raised, since DrawFrames reads it to decide whether to
    // draw or just to clear.
    isLooking_ = enter;
    if (enter && Frames().empty()) SceneManager::ShowCommonLineTip("现在还没有能拍的画面，等猫咪玩一会儿吧~");
    World().StartCamFocus(enter, Garden::CamFocusType::photo);
    FramesChanged.Raise();
}
bool CatHouseTrip::IsTakeblePhoto(int photoId) const {
    const auto photo = Table<CatHouseLoader>().id2catPhotoDic.find(photoId);
    if (photo == Table<CatHouseLoader>().id2catPhotoDic.end()) return false;
    // A photo the player lacks can be taken. One already owned needs to be repeatable, and the
    // player must not have chosen to hide such frames.
    return !Data<CatHousePlayerData>().IsUnlockedPhoto(photoId) || (photo->second.reapeatable && !CatHousePlayerData::HideUnlockedCamFrame());
}
std::vector<CatHouseTrip::Frame> CatHouseTrip::Frames() const {
    std::vector<Frame> frames;
    const auto add = [&](int photoId, int spot, bool isOfCat) {
        const Vec2 place = Spot(spot);
        // The frame is 5 by 4 and centred on the spot sideways, with its lower edge half a unit
        // beneath: a spot at (10, 2) gives {7.5, 1.5, 5, 4}. A photo id of 0 stands for no photo.
        if (photoId > 0 && IsTakeblePhoto(photoId)) frames.push_back({photoId, {place.x - 2.5f, place.y - 0.5f, 5, 4}, isOfCat});
    };
    const CathouseCat* cat = World().Room().CatHouseCat();
    // The cat's own frame is added first, so ViewTripCamera picks it where it overlaps one of the
    // place.
    if (cat && cat->NowTripAction()) add(cat->NowTripPhotoId(), cat->NowTripAction()->spot, true);
    for (const int id : ActionsOf(Table<CatHouseLoader>().tripPlace2tripAniList, place_)) {
        const auto& action = Table<CatHouseLoader>().id2tripActionDic.at(id);
        add(action.constPhotoId, action.spot, false);
    }
    return frames;
}
void CatHouseTrip::DrawFrames() {
    GameObject& pool = Need("CatHouse/TripCamVfxPool");
    // The old frames go in any case, so the same call also clears the picture when the mode or the
    // trip ends.
    for (GameObject* frame : pool.Children()) ObjectPool::Instance().Unspawn(frame);
    if (!isLooking_ || !OnTrip()) return;
    constexpr int rare = 5;
    for (const Frame& frame : Frames()) {
        GameObject& object = ObjectPool::Instance().SpawnUnder(pool, "/Garden", "TripCameraFrame");
        object.SetLocalPosition(frame.rect.Center());
        // An owned photo gets "Play_0", a new one "Play_1" up to rank 4 and "Play_2" from rank 5.
        const char* look = Data<CatHousePlayerData>().IsUnlockedPhoto(frame.photoId) ? "Play_0" : Table<CatHouseLoader>().id2catPhotoDic.at(frame.photoId).rank < rare ? "Play_1" : "Play_2";
        object.Need<SkeletonRenderer>().Play(0, look, true);
    }
}

void CatHouseTrip::ViewTripCamera(Garden::TouchType touch) {
    if (touch != Garden::TouchType::touchDown) return;
    const Vec2 point = World().WorldPoint();
    const std::vector<Frame> frames = Frames();
    const auto hit = std::find_if(frames.begin(), frames.end(), [point](const Frame& frame) { return frame.rect.Contains(point); });
    if (hit == frames.end()) return;
    Args args{CatHouseMenu::Panel::takePhoto, hit->photoId};
    // isOfCat is set by Frames only when there is a cat, so the pointer is valid in this branch.
    if (const CathouseCat* cat = World().Room().CatHouseCat(); hit->isOfCat) {
        // Animation, time and direction are taken at the moment of the touch, so the panel
        // receives the pose the player saw. Frames of the place pass the photo's id alone.
        const auto [animation, time] = cat->Pose();
        args = {CatHouseMenu::Panel::takePhoto, hit->photoId, cat->id, animation, time, cat->IsFaceRight()};
    }
    SceneManager::GetInstance().PushUIPanel(UIConstant::UI_Menu_CatHouse, args);
}
