// How a garden is filled, and the cats that live in it.
#include <algorithm>

#include "core/GameManager.h"
#include "core/RandomDraws.h"
#include "core/SceneManager.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/garden/CatHouseTrip.h"
#include "game/garden/Garden.h"
#include "game/garden/GardenBuilding.h"
#include "game/garden/GardenLoader.h"
#include "game/garden/GardenMenu.h"
#include "game/garden/GardenPlayerData.h"
#include "game/garden/world/GardenBubble.h"
#include "game/garden/world/Pace.h"
#include "ui/popups/CommonMSGBox.h"
#include "ui/widgets/GOExtentionUtil.h"
#include "ui/widgets/ObjectPool.h"

namespace {
// The fixed places have grown or moved since it was built.
bool IsInTheWay(const GardenGrid& grid, const ServerPlaceData& place) {
    // An id without an entry has no cells, so it is never in the way.
    const GardenDecoItem* deco = Table<GardenLoader>().FindDeco(place.id);
    const GardenCells cells = deco ? grid.Footprint(*deco) : GardenCells();
    return std::any_of(cells.begin(), cells.end(), [&](GardenCell cell) { return grid.ConstAt(place.pos + cell) != nullptr; });
}
// As they are drawn.
bool IsBefore(const GameObject& one, const GameObject& other) {
    // A higher order is in front; with equal orders the lower one on the ground is, so y 1 stands
    // before y 2.
    const int order = one.Need<SortingGroup>().order, others = other.Need<SortingGroup>().order;
    return order > others || (order == others && one.WorldPosition().y < other.WorldPosition().y);
}
}  // namespace

// The lists are taken by value because the routine pauses between frames and must own them. Fixed
// places come first, as decorations are tested against them; cats come after both, and the door
// opens last.
Routine Garden::CreatLotOfCat(PlaceDataList decorations, PlaceDataList consts, std::vector<int> cats, bool visiting, std::vector<int> bgIds) {
    const auto& places = gardenData->ConstPlaceDatas();
    for (std::size_t i = 0; i < places.size(); ++i) {
        if (!places[i]->editable) {
            places[i]->Object().SetLocalPosition(places[i]->pos.Point() + places[i]->Offset(false));
            continue;
        }
        // The place's own position serves unless a saved entry with its number replaces it.
        // Entries with bgIds are passed over, and the last that fits wins.
        ServerPlaceData stands{0, static_cast<int>(places[i]->place), false, places[i]->pos, {}};
        for (const ServerPlaceData& place : consts)
            if (place.id == stands.id && place.bgIds.empty()) stands = place;
        Building().PlaceConst(i, stands.pos, stands.flip);
    }
    SetBgImg(bgIds);
    bool someLeftOut = false;
    Pace pace;
    for (const ServerPlaceData& place : decorations) {
        // One in the way is not placed, only noted; the player hears of it once the door is open,
        // and only in his own garden.
        if (IsInTheWay(grid, place)) someLeftOut = true;
        else if (Building().Place(place) && pace.IsEnough()) co_await NextFrame();
    }
    grid.Block(placeList);
    LayGarbage(visiting ? Data<GardenPlayerData>().GarbageChanceMax() : Data<GardenPlayerData>().GarbageChance);
    for (const int cat : cats) {
        CreateCat(GetRandomCatPos(false), cat);
        if (pace.IsEnough()) co_await NextFrame();
    }
    gardenMenu->OpenDoor({this, [this, takesBack = someLeftOut && !visiting] {
        if (takesBack) TakeBackDecorations();
        else GoOtherPlaceMode(false, true);
    }});
}
void Garden::TakeBackDecorations() {
    BaseCommonMSGType options(this);
    options.successCall = nullptr;
    options.useCatHead = false;
    // Goes on as the door would have done with nothing left out, and then saves.
    options.bgCall = [this] {
        GoOtherPlaceMode(false, true);
        Building().Save(nullptr, nullptr);
    };
    SceneManager::ShowCommonMSGBox("花园街道办", "由于花园地形变动，部分装饰物被收回去了。", options);
}

// --- where cats are, and where they may be ---

GardenCat* Garden::FindCat(int catId) const {
    for (const auto& cat : catList)
        if (cat->id == catId) return cat.get();
    return nullptr;
}
GardenCat& Garden::CreateCat(GardenCell cell, int catId) {
    // The list holds pointers, so this reference stays good when more cats are added.
    GardenCat& cat = *catList.emplace_back(std::make_unique<GardenCat>(*this, catId, cell));
    cat.Show(InCamSight(cell.x));
    return cat;
}
GardenArea Garden::CatArea(bool inSight) const {
    // Two columns are kept free at each side.
    if (IsCatHouseMode()) return {catHouseGroundRect_.x + 2, catHouseGroundRect_.y, catHouseGroundRect_.width - 4, catHouseGroundRect_.height};
    constexpr int margin = 3;
    // With the view at column 20, a range of 8 and a grid from 0 to 40, sight covers 12 to 28; the
    // margin leaves first 15, end 25 and a width of 10.
    const int first = std::max(inSight ? camNowSighPoint_ - camSightRange_ : grid.firstColumn, grid.firstColumn) + margin;
    const int end = std::min(inSight ? camNowSighPoint_ + camSightRange_ : grid.endColumn, grid.endColumn) - margin;
    return {first, grid.firstRow, end - first, grid.endRow - grid.firstRow};
}
// Never in a fixed place, where there is any other cell.
GardenCell Garden::GetRandomCatPos(const GardenArea& area) const {
    GardenCell cell;
    // The tries are limited so that a full area can't hold the game up; the last cell drawn is
    // then returned although it is taken.
    for (int tries = 0; tries < 100; ++tries) {
        cell = {area.x + Random::Range(0, area.width), area.y + Random::Range(0, area.height)};
        // The margins of CatArea can leave a narrow area at the grid's edge, so the cell is
        // brought back inside; the room needs no such step.
        if (!IsCatHouseMode()) cell = {std::clamp(cell.x, grid.firstColumn, grid.endColumn - 1), std::clamp(cell.y, grid.firstRow, grid.endRow - 1)};
        // The cell just right of a fixed place is refused too.
        if (!grid.ConstAt(cell) && !grid.ConstAt(cell - GardenCell{1, 0})) break;
    }
    return cell;
}
bool Garden::CatReachablePos(bool ignoreDecorations, GardenCell cell) const {
    // Fixed places bar the way even when decorations are ignored.
    if (grid.ConstAt(cell) || (!ignoreDecorations && grid.BlockedPos(cell))) return false;
    return IsCatHouseMode() ? catHouseGroundRect_.Contains(cell) && !Trip().IsBlocked(cell) : grid.Contains(cell);
}
bool Garden::SomeCatInThere(GardenCell cell) const {
    return std::any_of(catList.begin(), catList.end(), [cell](const auto& cat) { return cat->point == cell; });
}
bool Garden::CatContainPoint(const GardenCat& cat, GardenCell, Vec2 world) const {
    // The box is 3 wide and 2 high with the cat at the middle of its lower edge: at x 10, y 2 it
    // reaches from 8.5 to 11.5 and from 2 to 4.
    const Vec2 from = cat.TransformPos() - Vec2{1.5f, 0};
    return cat.transform && cat.Ani()->Object().LocalScale().x > 0 && Rect{from.x, from.y, 3, 2}.Contains(world);  // not one that is inside something
}
// What else answers to a tap there: in a cat's house only its bowls do.
const GameObject* Garden::ThingAt(GardenCell cell) const {
    for (const PlaceItem* deco : {grid.ClickDeco(cell), grid.DragDeco(cell)})
        if (deco && !IsCatHouseMode()) return deco->object.Get();
    const GardenPlace* place = grid.ConstAt(cell);
    const GameObject* object = place ? GetConstTransform(*place) : nullptr;
    return object && object->ActiveInHierarchy() ? object : nullptr;  // not at home while the cat is on a trip
}
// The finger means what is in front.
GardenCat* Garden::CatAt(GardenCell cell, Vec2 world) const {
    const GameObject* thing = ThingAt(cell);
    GardenCat* nearest = nullptr;
    for (const auto& cat : catList) {
        // A thing drawn in front of the cat takes the tap from it; a cat in front of the thing
        // keeps it.
        if (!CatContainPoint(*cat, cell, world) || (thing && IsBefore(*thing, *cat->transform))) continue;
        if (!nearest || IsBefore(*cat->transform, *nearest->transform)) nearest = cat.get();
    }
    return nearest;
}

// --- what they do together ---

void Garden::SetAllCatsWait(bool wait) {
    for (const auto& cat : catList) {
        // A busy cat keeps its animation, since its command or show goes on choosing that.
        if (cat->IsBusy()) continue;
        if (wait && cat.get() == selectingCat && !IsCatHouseMode()) cat->Stand();
        else if (cat->state == GardenCat::State::walk) cat->PlayAni(wait ? GardenCat::AniType::idle : GardenCat::AniType::walk);
    }
}
void Garden::CatSayNewDeco(const std::vector<std::string>& lines) {
    constexpr std::size_t most = 3;
    constexpr float seconds = 3;
    std::vector<const GardenCat*> seen;
    for (const auto& cat : catList)
        if (cat->transform && cat.get() != selectingCat) seen.push_back(cat.get());
    CommonUtils::MyShuffleList(seen);
    // Of five cats three speak, of two both. The smaller number matters, as resize would otherwise
    // fill a short list with null pointers.
    seen.resize(std::min(seen.size(), most));
    for (const GardenCat* cat : seen) GardenBubble::Say(*this, *cat, CommonUtils::GetRandomOf(lines), seconds);
}
// The two that are no cats have voices of their own.
void Garden::PlayCatSound(int catId, bool pickedUp) {
    // This draw stands only for one that is no cat and wasn't picked up; the branches below
    // replace it.
    const char* voice = Random::Range(0, 100) > 50 ? "event:/CollectGame/LevelActivity/LevelActivity_tap_2" : "event:/CollectGame/LevelActivity/LevelActivity_tap_5";
    if (CatsInfoLoader::IsCat(catId)) {
        const auto* cat = Table<CatsInfoLoader>().GetGetBaseInfoDic().Find(catId);
        // A cat without an entry gets the female voice.
        voice = cat && cat->isMale ? "event:/Indoor/Interact/catSatisfiedMale" : "event:/Indoor/Interact/catSatisfiedFemale";
    } else if (pickedUp) {
        voice = "event:/CollectGame/LevelActivity/LevelActivity_tap_1";
    }
    GOExtentionUtil::PlayOneShotOnGameObject(Object(), voice);
}
