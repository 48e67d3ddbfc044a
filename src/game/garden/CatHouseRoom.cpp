/*
 * Runs the room of a cat house inside the garden's world: it furnishes the room, keeps bowls,
 * light and cat in line with the house's data, and turns touches into actions. Enter starts
 * Furnish, a routine spread over several frames; until it is done, isIniting_ holds back the
 * per-frame methods. After that UpdateCatHouse asks for new data at intervals, and the signals
 * hooked up in Init bring the changes back to ShowHouse, FillBowl and SayFarewell. While a trip is
 * on, taps and frame time are passed to the world's Trip().
 */
#include "game/garden/CatHouseRoom.h"

#include <algorithm>

#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "core/SceneManager.h"
#include "core/TimeUtils.h"
#include "data/FMODSoundPlayer.h"
#include "data/FmodSoundPathConst.h"
#include "engine/Pointer.h"
#include "engine/Random.h"
#include "engine/Time.h"
#include "game/building/DayNightCycleManager.h"
#include "game/cathouse/screen/StoryPanel.h"
#include "game/cats/CatCards.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/garden/CatHouseTrip.h"
#include "game/garden/GardenBuilding.h"
#include "game/garden/GardenMenu.h"
#include "game/garden/panels/GardenStoryPanel.h"
#include "game/garden/world/GardenBubble.h"
#include "game/garden/world/Pace.h"
#include "game/items/CommonShowRewardMenu.h"
#include "game/items/RewardItem.h"
#include "ui/menus/UIConstant.h"
#include "ui/popups/CommonMSGBox.h"
#include "ui/widgets/ObjectPool.h"

using namespace FmodSoundPathConst;
using enum CHactionType;

namespace {
constexpr float tripFreq = 60;                     // seconds from one tick to the next on a trip

struct BowlInfo {
    CHactionType kind;
    GardenPlace place;
    const char *node, *fillSound;
    CathouseCat::CommandType command;
    const char* full[3];                           // what a cat says that needs nothing, and the two others
};
// InfoOf uses the kind's number as the index, so the rows must stand in the order of CHactionType.
// The texts in `full` are picked by the number of GetCatType.
constexpr BowlInfo bowls[] = {
    {水碗, GardenPlace::house_waterBowl, "WaterBowl", fmodEvent_cd_putWater, CathouseCat::CommandType::drink,
     {"我现在已经不渴了，暂时不想喝水水~", "我已经喝够了~你也别忘了喝水哦~", "我已经喝够了~你也别忘了喝水哦~"}},
    {饭碗, GardenPlace::house_foodBowl, "FoodBowl", fmodEvent_cd_putFood, CathouseCat::CommandType::eat,
     {"我现在已经很饱了，暂时不想吃饭饭~", "我已经吃饱啦~浑身充满力气！", "我已经吃饱啦~浑身充满力气！"}},
    {猫砂, GardenPlace::house_shitBowl, "ShitBowl", fmodEvent_sfx_cd_cleanShit, CathouseCat::CommandType::shit,
     {"哇~猫砂盆变得香香了~但是暂时还不想上厕所呢~", "电视节目已经看完啦~等一下再看吧~", "现在已经很累啦，等一下再继续健身吧~"}}};
const BowlInfo& InfoOf(CHactionType kind) { return bowls[static_cast<std::size_t>(kind)]; }
// The two kinds for residents in human form share the bowls of the cats. They have no row of their
// own, so they must pass through here before InfoOf.
CHactionType OfCats(CHactionType kind) { return kind == 水碗_人形 ? 水碗 : kind == 饭碗_人形 ? 饭碗 : kind; }
}  // namespace

void CatHouseRoom::Init() {
    const GardenData& data = World().Rules();
    const GardenArea& room = data.catHouseRect;
    // The area is cut in two at the height of the ground: with a height of 10 and a ground of 6,
    // the lower part is 6 high and the upper one starts at 6 and is 4 high.
    room_ = {{room.x, room.y, room.width, data.catHouseGround}, {room.x, room.y + data.catHouseGround, room.width, room.height - data.catHouseGround}};
    Data<CatHousePlayerData>().HouseChanged.Add(this, [this](CatHouseData&, bool) { ShowHouse(); });
    Data<CatHousePlayerData>().CatLeaves.Add(this, [this](CatHouseData& house, bool isTrial) { SayFarewell(house, isTrial); });
    Data<CatHousePlayerData>().BowlFilled.Add(this, [this](CHactionType kind, float before) { FillBowl(kind, before); });
    Data<CatHousePlayerData>().FavourEaten.Add(this, [this] { TraceFavorVfx(true); });
    Data<CatHousePlayerData>().Say.Add(this, [this](CHbubbleType kind) { SayBubble(Data<CatHousePlayerData>().GetSayText(kind), true); });
}
GameObject& CatHouseRoom::Bowl(CHactionType kind) const { return Need("CatHouse/Room/ConstPlace").Need(InfoOf(kind).node); }
// The resident is the first in the world's list. Outside the house mode, with an empty list or
// with another kind of cat in front, the result is null, so callers have to check it.
CathouseCat* CatHouseRoom::CatHouseCat() const {
    const auto& cats = World().catList;
    return World().IsCatHouseMode() && !cats.empty() ? dynamic_cast<CathouseCat*>(cats.front().get()) : nullptr;
}

// --- furnishing ---

void CatHouseRoom::Enter() {
    World().ResetGardenState();
    World().NowState = Garden::State::catHouse;
    // The grid keeps a pointer to this component's own member, so room_ must stay where it is
    // while the house is shown.
    World().grid.room = &room_;
    World().Fill(Furnish());
}
void CatHouseRoom::PlaceBowls(const CatHouseData& house) {
    const auto& places = World().Rules().ConstPlaceDatas(true);
    const PlaceDataList& saved = house.serverConstBuildList;
    for (std::size_t i = 0; i < places.size(); ++i) {
        // A bowl the player has moved is found in the saved list by its id; the others stand at
        // the default place, unflipped.
        const auto own = std::find_if(saved.begin(), saved.end(), [&](const ServerPlaceData& place) { return place.id == static_cast<int>(places[i]->place); });
        const bool isMoved = own != saved.end();
        World().Building().PlaceConst(i, isMoved ? own->pos : places[i]->pos, isMoved && own->flip);
    }
}
Routine CatHouseRoom::Furnish() {
    const CatHouseData* house = Data<CatHousePlayerData>().NowCatHouseData();
    if (!house) co_return;
    // From here until the flag falls, UpdateCatHouse and ViewCatHouse return at once, so nobody
    // ticks or touches a half-furnished room.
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
    untilTick_ = world.Rules().catHouseUpdateFreq;
    co_await NextFrame();
    Pace pace;
    // Walks over a copy: the routine sleeps between frames, and the server's list may be replaced
    // meanwhile. Pace decides when enough has been placed for one frame.
    for (const ServerPlaceData& place : PlaceDataList(house->serverBuildList))
        if (world.Building().Place(place) && pace.IsEnough()) co_await NextFrame();
    world.grid.Block(world.placeList);
    // The max keeps the upper bound above the lower one: one piece left gives Range(1, 2), five
    // give Range(1, 5).
    if (const int left = Data<CatHousePlayerData>().nowGarbage; left > 0) world.LayGarbage(Random::Range(1, std::max(2, left)));
    isIniting_ = false;
    // One of three beginnings: a running trip is taken up again, else a cat that came home alone
    // is announced, else there is a greeting. CheckWalkedHome shows its box itself and returns
    // true if it did.
    if (Data<CatHousePlayerData>().OnTrip()) world.Trip().GoTrip(true, Data<CatHousePlayerData>().NowTripPlace());
    else if (!CheckWalkedHome()) Greet();
    ShowBars(0);
    Data<CatHousePlayerData>().Req_UpdateCatHouseInfo(false, true, false);
}

// Whoever leaves the game on a trip leaves the cat there.
bool CatHouseRoom::CheckWalkedHome() {
    const CatHouseData* house = Data<CatHousePlayerData>().NowCatHouseData();
    // A lastTripTime of 0 means there is no trip to wind up. The check of catId also comes before
    // the lookup of the name, which needs a resident.
    if (house->lastTripTime == 0 || house->catId <= 0) return false;
    const std::string name = Table<CatsInfoLoader>().GetBaseInfo(house->catId)->name;
    BaseCommonMSGType box(World().Menu().Showing());
    box.useCatHead = false;
    box.successCall = [this] { Data<CatHousePlayerData>().Req_TripFinish(this); };
    SceneManager::ShowCommonMSGBox("陪伴散心", "由于你突然不见了\n" + name + " 从散心的地点独自走回了家~\n快来看看 " + name + " 这次又发现了什么~", box);
    return true;
}
// Neglected, or no longer on trial: it says why, and nobody is left in the room.
void CatHouseRoom::SayFarewell(const CatHouseData& house, bool isTrial) {
    GardenMenu& menu = World().Menu();
    if (World().NowState == Garden::State::building) return;  // what has not been saved would be lost: the next tick asks again
    // The farewell waits until the house is really on the screen with the menu on top; otherwise
    // the story would open over something else.
    if (!World().IsCatHouseMode() || !Object().ActiveSelf() || !SceneManager::GetInstance().GetCurrentSceneManager()->IsTop(menu)) return;
    const auto leave = [&menu, work = menu.Work()](const Json&) { menu.DoExit(); };
    // The cat's id is copied because the reply comes later, when the house may no longer have this
    // resident. With the reply the story is shown and the menu exits after it; `leave` exits
    // without a story.
    Data<CatHousePlayerData>().Req_InviteCat(CatHousePlayerData::InviteMode::getout, house.index, house.catId, menu.Showing(), [&menu, isTrial, cat = house.catId, work = menu.Work()](const Json&) {
        const auto why = isTrial ? StoryPanel::StoryType::tryPlayEnd : StoryPanel::StoryType::getOut;
        SceneManager::GetInstance().PushUIPanel(UIConstant::UI_Menu_CatHouse, {CatHouseMenu::Panel::story, why, CatCards::NameOf(cat), OwnedCall<>(menu.Showing(), [&menu] { menu.DoExit(); }), cat});
    }, leave);
}
void CatHouseRoom::Greet() {
    constexpr float later = 0.5f;
    // Drops a greeting still waiting, so that at most one is pending, also when Greet calls itself
    // again below.
    TimeUtils::GetInstance().RemoveInterval(greeting_);
    greeting_ = TimeUtils::GetInstance().AddOnceInterval(World().Menu().Showing(), [this] {
        if (isIniting_) return;                    // of the next room: it has a greeting of its own
        if (World().Menu().IsWorking()) return Greet();  // the player has just pressed something: that comes first
        CatHouseData* house = Data<CatHousePlayerData>().NowCatHouseData();
        // Half a second has passed, so everything is checked anew: the house may have been left,
        // the cat gone, or building begun.
        if (!house || !CatHouseCat() || World().NowState != Garden::State::catHouse) return;
        const auto& table = Table<CatHouseLoader>();
        // A story already triggered goes first; only without one is the table asked for a story
        // that starts by itself on entering.
        const auto* story = house->NowTriggeredEvent();
        if (!story) story = table.GetCatStoryWithAutoTrigger(*house, CHstoryTriggerType::每次进入宿舍);
        if (story) World().Menu().Get<GardenStoryPanel>().Tell(*story);
    }, later);
}

// After each step of time: its bowls, its light, and whether the cat sleeps.
void CatHouseRoom::ShowHouse() {
    // Bowls and window come before the check for a cat, since an empty house shows them too.
    RefreshBowls();
    Need<SpriteRenderer>("CatHouse/Room/Window").sprite = Pictures::Find(InLight("cathouse/window", DayNightCycleManager::NowDayNightState()));
    const CatHouseData* house = Data<CatHousePlayerData>().NowCatHouseData();
    CathouseCat* cat = CatHouseCat();
    if (!house || !cat) return;
    constexpr int night = 1, day = 2;
    const int light = house->IsLightOff() ? night : day;
    // The colour is set only on a change, as this runs after each update of the data.
    if (World().curNightState != light) World().SetBgColor(light, true);
    // A cat that is busy or selected by the player is left alone; its sleep is put right on a
    // later update.
    if (!cat->IsBusy() && World().selectingCat != cat) cat->SetAsleep(house->Sleeping() && !Data<CatHousePlayerData>().OnTrip());
}

// --- time ---

void CatHouseRoom::Tick() {
    untilTick_ = World().Trip().OnTrip() ? tripFreq : World().Rules().catHouseUpdateFreq;
    Data<CatHousePlayerData>().Req_UpdateCatHouseInfo();
}
void CatHouseRoom::UpdateCatHouse() {
    if (isIniting_) return;
    // Ticks count unscaled time, so a slowed or halted game does not delay them, whereas the trip
    // below goes by scaled time.
    if ((untilTick_ -= Time::UnscaledDelta()) <= 0) Tick();
    World().Trip().Update(Time::Delta());
}
void CatHouseRoom::CountBars() {
    const CathouseCat* cat = CatHouseCat();
    if (World().Trip().OnTrip()) barsLeft_ = World().Rules().catHouseUiShowTime;  // for when it comes home
    if (Pointer::Held() || World().Menu().IsWorking()) return;  // perhaps a button there
    // The subtraction stands last on purpose: time runs only while the bars are up, no trip is on
    // and the cat has no command. With 0.01 s left and a frame of 0.016 s the bars are hidden
    // once; from then on the first test returns.
    if (barsLeft_ <= 0 || World().Trip().OnTrip() || (cat && cat->HasCommand()) || (barsLeft_ -= Time::Delta()) > 0) return;
    World().Menu().HideView();
}
void CatHouseRoom::KeepBars() { barsLeft_ = World().Rules().catHouseUiShowTime; }
void CatHouseRoom::ShowBars(float extraSeconds) {
    // Does nothing on a trip or while building. GoTrip therefore calls ShowView itself.
    if (World().NowState != Garden::State::catHouse || World().Trip().OnTrip()) return;
    World().Menu().ShowView();
    barsLeft_ = World().Rules().catHouseUiShowTime + extraSeconds;
}

// --- touches ---

void CatHouseRoom::ViewCatHouse(Garden::TouchType touch) {
    Garden& world = World();
    if (isIniting_) return;
    // Before the test for a touch, because the bars must also run down in frames without one.
    CountBars();
    if (touch == Garden::TouchType::none) return;
    if (touch == Garden::TouchType::touching) return void(world.CheckDragCatDuring());
    const Vec2 point = world.WorldPoint();
    if (touch == Garden::TouchType::touchDown) {
        // Grabbing the cat takes precedence over the garbage beneath it, and on a trip garbage
        // cannot be picked at all.
        if (!world.CheckDragCatStart(GardenCell::At(point), point) && !world.Trip().OnTrip()) world.CheckSelectGarbage(GardenCell::At(point));
        return;
    }
    // Letting go counts as a tap only if no drag has just ended.
    if (!world.CheckDragCatEnd() && world.IsTap()) Tapped();
}
void CatHouseRoom::Tapped() {
    Garden& world = World();
    const Vec2 point = world.WorldPoint();
    const GardenCell cell = GardenCell::At(point);
    if (world.Trip().OnTrip()) return void(world.Trip().Tapped(cell, point));
    // The cat comes before the bowl behind it. Choosing it returns here, so the bars are not
    // called up; a tap on a bowl or on bare floor brings them.
    if (world.CheckSelectCat(cell, point)) return;
    if (const GardenPlace* place = world.grid.ConstAt(cell)) world.GoConstPlace(*place);
    ShowBars(0);
}

// What lies under the furniture.
void CatHouseRoom::TakeGarbage(std::size_t index) {
    // With nothing left to earn, the piece vanishes without a request. Otherwise it stays until
    // the reward has been shown.
    if (Data<CatHousePlayerData>().nowGarbage < 1) return World().RemoveGarbage(index);
    const auto work = World().Menu().Work();
    Data<CatHousePlayerData>().Req_TakeGarbage(this, [this, index, work](const Json& reply) {
        PopUp<CommonShowRewardMenu>().DoShowAni(MyJsonUtils::ReadRewardItemList(reply["rwdList"]), this, [this, index] { World().RemoveGarbage(index); });
    });
}

// --- bowls ---

void CatHouseRoom::RefreshBowls() {
    const CatHouseData* house = Data<CatHousePlayerData>().NowCatHouseData();
    if (!house || !World().IsCatHouseMode()) return;
    for (const BowlInfo& bowl : bowls) {
        const double rate = house->GetStateValue(bowl.kind).InvRate();
        const std::vector<SpritePtr> stages = GardenData::CathouseConstSpr(bowl.kind, house->catId);
        // The litter box has two pictures, changing above one half; the others have three: empty,
        // partly filled and full. A rate of 0.4 gives 0 for the litter box and 1 for a food bowl.
        const std::size_t stage = bowl.kind == 猫砂 ? (rate > 0.5 ? 1 : 0) : rate <= 0 ? 0 : rate >= 1 ? 2 : 1;
        Bowl(bowl.kind).Need<SpriteRenderer>("offset/visual").sprite = stages.at(stage);
    }
    SetShitVfx(house->GetStateValue(猫砂).value_Inv <= 0);
}
void CatHouseRoom::SetShitVfx(bool on) const {
    const CatHouseData* house = Data<CatHousePlayerData>().NowCatHouseData();
    // `on` is merely the wish: the smell also needs a resident that is a cat, and it is off while
    // the player builds.
    Bowl(猫砂).Need("SmellAni").SetActive(on && house && house->catId > 0 && CatsInfoLoader::IsCat(house->catId) && World().NowState != Garden::State::building);
}

void CatHouseRoom::OpenBowl(GardenPlace place) {
    using enum CatHouseMenu::Panel;
    // The place has to be one of the three in the table, as the row found is used directly.
    const auto bowl = std::find_if(std::begin(bowls), std::end(bowls), [place](const BowlInfo& one) { return one.place == place; });
    const CatHouseData* house = Data<CatHousePlayerData>().NowCatHouseData();
    const bool isPersons = bowl->kind == 猫砂 && house && !CatsInfoLoader::IsCat(house->catId);
    // For a resident who is not a cat this place needs no choice and no game, so the action is
    // carried out at once.
    if (isPersons) return Data<CatHousePlayerData>().Interact_FeedCat(猫砂, true, 0);
    SceneManager::GetInstance().PushUIPanel(UIConstant::UI_Menu_CatHouse, bowl->kind == 猫砂 ? Args{miniGame_shit} : Args{feedSelect, bowl->kind});
}
// A hand fills it, and the cat comes.
void CatHouseRoom::FillBowl(CHactionType kind, float before) {
    CatHouseData* house = Data<CatHousePlayerData>().NowCatHouseData();
    if (!house || !World().IsCatHouseMode() || !Object().ActiveSelf()) return;
    const BowlInfo& info = InfoOf(OfCats(kind));
    constexpr float filling = 2;
    auto& hand = Bowl(info.kind).Need<SkeletonRenderer>("FeedAni");
    hand.SetActive(true);
    hand.Play(0, CatsInfoLoader::IsCat(house->catId) ? "interact_1" : "interact_2", false);
    FMODSoundPlayer::JustPlayOneShot(info.fillSound);
    // When the hand is done, the cat is sent only if the same house is still shown; the player may
    // have changed houses in those two seconds.
    TimeUtils::GetInstance().AddOnceInterval(this, [this, &hand, place = info.place, fed = Ref(house)] {
        hand.SetActive(false);
        if (fed.Get() == Data<CatHousePlayerData>().NowCatHouseData()) CatGoPlaceCommand(place, true);
    }, filling);
    // Raised at once, not after the hand: the data already holds the new amount, and `before` is
    // where the bar starts.
    BowlFills.Raise(info.kind, before, static_cast<float>(house->GetStateValue(info.kind).InvRate()));
}

void CatHouseRoom::CatGoPlaceCommand(GardenPlace place, bool force) {
    const CatHouseData* house = Data<CatHousePlayerData>().NowCatHouseData();
    const auto bowl = std::find_if(std::begin(bowls), std::end(bowls), [place](const BowlInfo& one) { return one.place == place; });
    CathouseCat* cat = CatHouseCat();
    // Less than 1 in the bowl counts as empty, and the cat stays where it is without a word.
    if (!house || !cat || bowl == std::end(bowls) || house->GetStateValue(bowl->kind).value_Inv < 1) return;
    constexpr double enough = 90;
    // From 90 on the cat declines and says why; at 89 it still goes.
    if (house->GetStateValue(bowl->kind).value_Cat >= enough) return SayBubble(bowl->full[static_cast<int>(GardenData::GetCatType(cat->id))], true);
    const auto& placed = World().placeList_const;
    // The target is the bowl as it stands in the world, since the player may have moved it from
    // its default place.
    const auto item = std::find_if(placed.begin(), placed.end(), [place](const PlaceItemPtr& one) { return one && one->id == static_cast<int>(place); });
    if (item == placed.end()) return;
    // A cat stands one unit to the side of its litter box; the other residents and bowls get no
    // such shift.
    const int aside = bowl->kind == 猫砂 && CatsInfoLoader::IsCat(cat->id) ? 1 : 0;
    cat->AddCommand((*item)->pos.Point() + Vec2{static_cast<float>(aside), -0.4f}, bowl->command);
    if (force) World().ShowCats(true, false);
}

// --- the cat ---

void CatHouseRoom::TraceFavorVfx(bool on) const {
    GameObject& hearts = Need("CatHouse/favorVFX");
    const CathouseCat* cat = CatHouseCat();
    hearts.SetActive(on && cat);
    // Placed once, where the cat is at this moment; the hearts do not follow it.
    if (on && cat) hearts.SetLocalPosition(cat->TransformPos());
}
void CatHouseRoom::SayBubble(const std::string& text, bool ignoreSleep) const {
    const CathouseCat* cat = CatHouseCat();
    // Without a resident nothing is said. A sleeping cat speaks only if the caller passes
    // ignoreSleep.
    if (cat && (ignoreSleep || cat->state != GardenCat::State::sleeping)) GardenBubble::Say(World(), *cat, text, World().Rules().catHouseBubbleTime);
}
