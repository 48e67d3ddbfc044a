#include "game/garden/CatHouseRoom.h"

#include <algorithm>

#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "core/SceneManager.h"
#include "core/TimeUtils.h"
#include "data/FMODSoundPlayer.h"
#include "data/FmodSoundPathConst.h"
#include "engine/Random.h"
#include "engine/Time.h"
#include "game/cathouse/CatHousePlayerData.h"
#include "game/garden/CatHouseTrip.h"
#include "game/garden/GardenBubble.h"
#include "game/garden/GardenBuilding.h"
#include "game/garden/GardenMenu.h"
#include "ui/popups/CommonShowRewardMenu.h"
#include "ui/widgets/ObjectPool.h"

using namespace FmodSoundPathConst;
using enum CHactionType;

namespace {
constexpr float tripFreq = 60;                     // seconds from one tick to the next on a trip
CatHousePlayerData& Player() { return *GameManager::GetPlayerData<CatHousePlayerData>(PlayerDataKind::CatHouse); }

struct BowlInfo {
    CHactionType kind;
    GardenPlace place;
    const char *node, *fillSound;
    CathouseCat::CommandType command;
    const char* full[3];                           // what a cat says that needs nothing, and the two others
};
constexpr BowlInfo bowls[] = {
    {水碗, GardenPlace::house_waterBowl, "WaterBowl", fmodEvent_cd_putWater, CathouseCat::CommandType::drink,
     {"我现在已经不渴了，暂时不想喝水水~", "我已经喝够了~你也别忘了喝水哦~", "我已经喝够了~你也别忘了喝水哦~"}},
    {饭碗, GardenPlace::house_foodBowl, "FoodBowl", fmodEvent_cd_putFood, CathouseCat::CommandType::eat,
     {"我现在已经很饱了，暂时不想吃饭饭~", "我已经吃饱啦~浑身充满力气！", "我已经吃饱啦~浑身充满力气！"}},
    {猫砂, GardenPlace::house_shitBowl, "ShitBowl", fmodEvent_sfx_cd_cleanShit, CathouseCat::CommandType::shit,
     {"哇~猫砂盆变得香香了~但是暂时还不想上厕所呢~", "电视节目已经看完啦~等一下再看吧~", "现在已经很累啦，等一下再继续健身吧~"}}};
const BowlInfo& InfoOf(CHactionType kind) { return bowls[static_cast<std::size_t>(kind)]; }
CHactionType OfCats(CHactionType kind) { return kind == 水碗_人形 ? 水碗 : kind == 饭碗_人形 ? 饭碗 : kind; }
}  // namespace

void CatHouseRoom::Init() {
    const GardenData& data = World().Data();
    const GardenArea& room = data.catHouseRect;
    room_ = {{room.x, room.y, room.width, data.catHouseGround}, {room.x, room.y + data.catHouseGround, room.width, room.height - data.catHouseGround}};
    Player().HouseChanged.Add(this, [this](CatHouseData&, bool) { RefreshBowls(); });
    Player().FavourEaten.Add(this, [this] { TraceFavorVfx(true); });
    Player().Say.Add(this, [this](CHbubbleType kind) { SayBubble(Player().GetSayText(kind), true); });
}
GameObject& CatHouseRoom::Bowl(CHactionType kind) const { return Need("CatHouse/Room/ConstPlace").Need(InfoOf(kind).node); }
CathouseCat* CatHouseRoom::CatHouseCat() const {
    const auto& cats = World().catList;
    return World().IsCatHouseMode() && !cats.empty() ? dynamic_cast<CathouseCat*>(cats.front().get()) : nullptr;
}

// --- furnishing ---

void CatHouseRoom::Enter() {
    World().ResetGardenState();
    World().grid.room = &room_;
    furnishing_.Renew();
    Routines::Start(furnishing_, Furnish());
}
void CatHouseRoom::PlaceBowls(const CatHouseData& house) {
    const auto& places = World().Data().ConstPlaceDatas(true);
    const PlaceDataList& saved = house.serverConstBuildList;
    for (std::size_t i = 0; i < places.size(); ++i) {
        const auto own = std::find_if(saved.begin(), saved.end(), [&](const ServerPlaceData& place) { return place.id == static_cast<int>(places[i]->place); });
        const bool isMoved = own != saved.end();
        World().Building().PlaceConst(i, isMoved ? own->pos : places[i]->pos, isMoved && own->flip);
    }
}
Routine CatHouseRoom::Furnish() {
    const CatHouseData* house = Player().NowCatHouseData();
    if (!house) co_return;
    isIniting_ = true;
    Garden& world = World();
    world.Building().SetBgWallOrGround(true, house->wallId);
    world.Building().SetBgWallOrGround(false, house->groundId);
    PlaceBowls(*house);
    if (house->catId > 0) {
        world.catList.push_back(std::make_unique<CathouseCat>(world, house->catId, world.GetRandomCatPos(true)));
        world.ShowCats(true, false);
    }
    RefreshBowls();
    untilTick_ = world.Data().catHouseUpdateFreq;
    co_await NextFrame();
    for (const ServerPlaceData& place : PlaceDataList(house->serverBuildList))
        if (world.Building().Place(place)) co_await NextFrame();
    world.grid.Block(world.placeList);
    if (const int left = Player().nowGarbage; left > 0) world.LayGarbage(Random::Range(1, std::max(2, left)));
    world.NowState = Garden::State::catHouse;
    isIniting_ = false;
    if (Player().OnTrip()) world.Trip().GoTrip(true, Player().NowTripPlace());
    ShowBars(0);
    Player().Req_UpdateCatHouseInfo(false, true, false);
}

// --- time ---

void CatHouseRoom::Tick() {
    untilTick_ = World().Trip().OnTrip() ? tripFreq : World().Data().catHouseUpdateFreq;
    Player().Req_UpdateCatHouseInfo(false, false, false);
}
void CatHouseRoom::UpdateCatHouse() {
    if (isIniting_) return;
    if ((untilTick_ -= Time::UnscaledDelta()) <= 0) Tick();
    World().Trip().Update(Time::Delta());
    const CathouseCat* cat = CatHouseCat();
    if (barsLeft_ <= 0 || (cat && cat->HasCommand()) || (barsLeft_ -= Time::Delta()) > 0) return;
    BarsShown.Raise(false);
}
void CatHouseRoom::ShowBars(float extraSeconds) {
    if (barsLeft_ <= 0) BarsShown.Raise(true);
    barsLeft_ = World().Data().catHouseUiShowTime + extraSeconds;
}

// --- touches ---

void CatHouseRoom::ViewCatHouse(Garden::TouchType touch) {
    Garden& world = World();
    if (isIniting_ || touch == Garden::TouchType::none) return;
    if (touch == Garden::TouchType::touching) return void(world.CheckDragCatDuring());
    const Vec2 point = world.WorldPoint();
    if (touch == Garden::TouchType::touchDown) {
        world.touchDownPos = world.MousePosOnScreen();
        if (!world.CheckDragCatStart(GardenCell::At(point), point) && !world.Trip().OnTrip()) world.CheckSelectGarbage(GardenCell::At(point));
        return;
    }
    if (world.selectingCat) world.SetPickCatValue(0);
    if (!world.CheckDragCatEnd() && world.IsTap()) Tapped();
}
void CatHouseRoom::Tapped() {
    Garden& world = World();
    const Vec2 point = world.WorldPoint();
    const GardenCell cell = GardenCell::At(point);
    if (world.Trip().OnTrip()) return void(world.Trip().Tapped(cell, point));
    if (world.CheckSelectCat(cell, point)) return;
    if (const GardenPlace* place = world.grid.ConstAt(cell)) world.GoConstPlace(*place);
    ShowBars(0);
}

// What lies under the furniture.
void CatHouseRoom::TakeGarbage(int piece) {
    const auto index = static_cast<std::size_t>(piece);
    if (Player().nowGarbage < 1) return RemoveGarbage(index);
    const auto work = World().Menu().Work();
    Player().Req_TakeGarbage(this, [this, index, work](const Json& reply) {
        PopUp<CommonShowRewardMenu>().DoShowAni(MyJsonUtils::ReadRewardItemList(reply["rwdList"]), this, [this, index] { RemoveGarbage(index); });
    });
}
void CatHouseRoom::RemoveGarbage(std::size_t index) {
    auto& pieces = World().garbageList;
    if (index >= pieces.size()) return;
    FMODSoundPlayer::JustPlayOneShot(fmodEvent_sfx_cd_getItem);
    ObjectPool::Instance().Unspawn(pieces[index].transform.Get());
    pieces.erase(pieces.begin() + static_cast<std::ptrdiff_t>(index));
}

// --- bowls ---

void CatHouseRoom::RefreshBowls() {
    const CatHouseData* house = Player().NowCatHouseData();
    if (!house || !World().IsCatHouseMode()) return;
    for (const BowlInfo& bowl : bowls) {
        const double rate = house->GetStateValue(bowl.kind).InvRate();
        const std::vector<SpritePtr> stages = GardenData::CathouseConstSpr(bowl.kind, house->catId);
        const std::size_t stage = bowl.kind == 猫砂 ? (rate > 0.5 ? 1 : 0) : rate <= 0 ? 0 : rate >= 1 ? 2 : 1;
        Bowl(bowl.kind).Need<SpriteRenderer>("offset/visual").sprite = stages.at(stage);
    }
    SetShitVfx(house->GetStateValue(猫砂).value_Inv <= 0);
}
void CatHouseRoom::SetShitVfx(bool on) const {
    const CatHouseData* house = Player().NowCatHouseData();
    Bowl(猫砂).Need("SmellAni").SetActive(on && house && house->catId > 0 && CatHouseLoader::IsCat(house->catId) && World().NowState != Garden::State::building);
}

// Until there is a menu to choose from it is the plain food, which costs nothing.
void CatHouseRoom::OpenBowl(GardenPlace place) {
    constexpr int feedPanel = 6, litterPanel = 2;
    constexpr const char* menu = "CatHouse/CatHouseMenu";
    const auto bowl = std::find_if(std::begin(bowls), std::end(bowls), [place](const BowlInfo& one) { return one.place == place; });
    const CatHouseData* house = Player().NowCatHouseData();
    const bool isPersons = bowl->kind == 猫砂 && house && !CatHouseLoader::IsCat(house->catId);
    if (isPersons || !SceneManager::HasMenu(menu)) return StartFeed(bowl->kind, 0);
    World().GoOtherPlaceMode(true, false);
    SceneManager::GetInstance().PushUIPanel(menu, bowl->kind == 猫砂 ? Args{litterPanel} : Args{feedPanel, static_cast<int>(bowl->kind)});
}
void CatHouseRoom::StartFeed(CHactionType kind, int foodId) {
    CatHouseData* house = Player().NowCatHouseData();
    const CHactionType bowl = OfCats(kind);
    if (!house) return;
    const BowlInfo& info = InfoOf(bowl);
    const float before = house->GetStateValue(bowl).foodId == foodId ? static_cast<float>(house->GetStateValue(bowl).InvRate()) : 0;
    constexpr float filling = 2;
    auto& hand = Bowl(bowl).Need<SkeletonRenderer>("FeedAni");
    hand.SetActive(true);
    hand.Play(0, CatHouseLoader::IsCat(house->catId) ? "interact_1" : "interact_2", false);
    FMODSoundPlayer::JustPlayOneShot(info.fillSound);
    TimeUtils::GetInstance().AddOnceInterval(this, [this, &hand, place = info.place, fed = Ref(house)] {
        hand.SetActive(false);
        if (fed.Get() == Player().NowCatHouseData()) CatGoPlaceCommand(place, true);
    }, filling);
    Player().Interact_FeedCat(bowl, true, foodId);
    BowlFills.Raise(bowl, before, static_cast<float>(house->GetStateValue(bowl).InvRate()));
}

void CatHouseRoom::CatGoPlaceCommand(GardenPlace place, bool force) {
    const CatHouseData* house = Player().NowCatHouseData();
    const auto bowl = std::find_if(std::begin(bowls), std::end(bowls), [place](const BowlInfo& one) { return one.place == place; });
    CathouseCat* cat = CatHouseCat();
    if (!house || !cat || bowl == std::end(bowls) || house->GetStateValue(bowl->kind).value_Inv < 1) return;
    constexpr double enough = 90;
    if (house->GetStateValue(bowl->kind).value_Cat >= enough) return SayBubble(bowl->full[static_cast<int>(GardenData::GetCatType(cat->id))], true);
    const auto& placed = World().placeList_const;
    const auto item = std::find_if(placed.begin(), placed.end(), [place](const PlaceItemPtr& one) { return one && one->id == static_cast<int>(place); });
    if (item == placed.end()) return;
    const int aside = bowl->kind == 猫砂 && CatHouseLoader::IsCat(cat->id) ? 1 : 0;
    cat->AddCommand((*item)->pos.Point() + Vec2{static_cast<float>(aside), -0.4f}, bowl->command);
    if (force) World().ShowCats(true, false);
}

// --- the cat ---

void CatHouseRoom::TraceFavorVfx(bool on) const {
    GameObject& hearts = Need("CatHouse/favorVFX");
    const CathouseCat* cat = CatHouseCat();
    hearts.SetActive(on && cat);
    if (on && cat) hearts.SetLocalPosition(cat->TransformPos());
}
void CatHouseRoom::SayBubble(const std::string& text, bool ignoreSleep) const {
    const CathouseCat* cat = CatHouseCat();
    if (cat && (ignoreSleep || cat->state != GardenCat::State::sleeping)) GardenBubble::Say(World(), *cat, text, World().Data().catHouseBubbleTime);
}
