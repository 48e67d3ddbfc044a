// How a garden is filled, and the cats that live in it.
#include <algorithm>

#include "core/Const.h"
#include "core/GameManager.h"
#include "core/MyStringUtil.h"
#include "engine/Random.h"
#include "game/cathouse/CatHouseLoader.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/cats/PlayerCatsData.h"
#include "game/garden/CatHouseTrip.h"
#include "game/garden/Garden.h"
#include "game/garden/GardenBuilding.h"
#include "game/garden/GardenLoader.h"
#include "game/garden/GardenMenu.h"
#include "game/garden/GardenPlayerData.h"
#include "net/PlayerPrefabsUtil.h"
#include "ui/widgets/GOExtentionUtil.h"
#include "ui/widgets/ObjectPool.h"

namespace {
// atoi gives 0 for a word and for the empty piece before the first '#', and 0 is skipped. So
// "#12#40#7" gives 12, 40 and 7, and a plain word gives no cats.
std::vector<int> ReadCats(const std::string& text) {  // of a day on which none are left it is a word
    std::vector<int> cats;
    for (const std::string& cat : MyStringUtil::Split(text, '#'))
        if (const int id = std::atoi(cat.c_str())) cats.push_back(id);
    return cats;
}
std::string CatsText(const std::vector<int>& cats) {
    std::string text;
    for (const int cat : cats) text += "#" + std::to_string(cat);
    return text;
}
}  // namespace

// Fills the garden over many frames, so cats and bgIds are taken by value and live as long as the
// routine. Buildings come first, then the grid is blocked from placeList, and only then do garbage
// and cats look for free cells. The door opens last, when everything stands.
Routine Garden::CreatLotOfCat(PlaceDataList decorations, PlaceDataList consts, std::vector<int> cats, bool visiting, std::vector<int> bgIds) {
    const auto& places = gardenData->ConstPlaceDatas();
    for (std::size_t i = 0; i < places.size(); ++i) {
        // A place that can't be edited goes to its own position, whatever has been saved.
        if (!places[i]->editable) {
            places[i]->Object().SetLocalPosition(places[i]->pos.Point() + places[i]->Offset(false));
            continue;
        }
        // Begins as the default: its own position, not flipped. A saved entry with the same id and
        // no bgIds replaces it, and of several the last one counts.
        ServerPlaceData stands{0, static_cast<int>(places[i]->place), false, places[i]->pos, {}};
        for (const ServerPlaceData& place : consts)
            if (place.id == stands.id && place.bgIds.empty()) stands = place;
        Building().PlaceConst(i, stands.pos, stands.flip);
    }
    SetBgImg(bgIds);
    for (const ServerPlaceData& place : decorations)
        if (Building().Place(place)) co_await NextFrame();
    grid.Block(placeList);
    const GardenPlayerData& mine = *GameManager::GetPlayerData<GardenPlayerData>(PlayerDataKind::Garden);
    LayGarbage(visiting ? mine.GarbageChanceMax() : mine.GarbageChance);
    for (const int cat : cats) {
        AddCat(cat, false);
        co_await NextFrame();
    }
    gardenMenu->OpenDoor({this, [this] { GoOtherPlaceMode(false, true); }});
}

// Where nothing stands, as long as there is such a place.
void Garden::LayGarbage(int amount) {
    constexpr int fromLeft = 5, fromRight = 3;
    // The tries are shared by all pieces, and a taken cell uses one up without lowering amount. A
    // full garden therefore ends with less garbage and not in an endless loop.
    for (int tries = 0; amount > 0 && tries < 1000; ++tries) {
        // In the garden, columns at both ends stay clear: from 0 to 40 with the end left out,
        // pieces lie in columns 5 to 36.
        GardenCell cell = IsCatHouseMode() ? GetRandomCatPos(true) : GardenCell{Random::Range(grid.firstColumn + fromLeft, grid.endColumn - fromRight), Random::Range(grid.firstRow, grid.endRow)};
        if (grid.ConstAt(cell) || grid.IsBuilt(cell)) continue;
        GameObject& piece = ObjectPool::Instance().SpawnUnder(Need("CharaRoot"), "/Garden", "Garbage");
        piece.SetLocalPosition(cell.Point());
        piece.Need<SpriteRenderer>().sprite = gardenData->RandomGarbageImg(IsCatHouseMode());
        piece.Need<SpriteRenderer>().color = decoColor;
        garbageList.push_back({cell, &piece});
        --amount;
    }
}

// --- the day's cats, kept on this device: "#12#40#7" ---

std::vector<int> Garden::GetSavedAndInvitedCatsList() {
    const std::string today = PlayerPrefabsUtil::GetPlayerData(Const::Player_Prefab_GardenCatsListToday);
    std::vector<int> cats = ReadCats(today);
    // Only an empty text means that nothing has been drawn yet. A text without any ids is a valid
    // day with no cats and must not start a new draw.
    if (today.empty()) {
        // Starts with all unlocked cats and drops random ones until starWithCats remain: of 10
        // with a limit of 4, six go. With fewer than the limit all stay.
        cats = GameManager::GetPlayerData<PlayerCatsData>(PlayerDataKind::Cats)->GetUnlockedCatList();
        while (static_cast<int>(cats.size()) > gardenData->starWithCats) cats.erase(cats.begin() + Random::Range(0, static_cast<int>(cats.size())));
        // Saved before the invited ones are added, so the draw stays the same on later calls and
        // the invited keep their own entry.
        PlayerPrefabsUtil::SavePlayerData(Const::Player_Prefab_GardenCatsListToday, CatsText(cats));
    }
    const std::vector<int> invited = ReadCats(PlayerPrefabsUtil::GetPlayerData(Const::Player_Prefab_GardenCatsInvitedToday));
    cats.insert(cats.end(), invited.begin(), invited.end());
    return cats;
}
void Garden::ResetCatsListData() {
    for (const char* key : {Const::Player_Prefab_GardenCatsListToday, Const::Player_Prefab_GardenCatsInvitedToday}) PlayerPrefabsUtil::SavePlayerData(key, "");
}

// --- where cats are, and where they may be ---

GardenCat* Garden::FindCat(int catId) const {
    for (const auto& cat : catList)
        if (cat->id == catId) return cat.get();
    return nullptr;
}
void Garden::AddCat(int catId, bool inSight) {
    // The reference is to the cat itself and not to its slot, so it stays good when the list
    // grows. inSight only chooses where the cat may start; whether it gets an object depends on
    // its column.
    const GardenCat& cat = *catList.emplace_back(std::make_unique<GardenCat>(*this, catId, GetRandomCatPos(inSight)));
    catList.back()->Show(InCamSight(cat.point.x));
}
GardenArea Garden::CatArea(bool inSight) const {
    // In the room two columns are cut off on each side, and inSight makes no difference.
    // RandomRoute uses this same area to tell where the sides begin.
    if (IsCatHouseMode()) return {catHouseGroundRect_.x + 2, catHouseGroundRect_.y, catHouseGroundRect_.width - 4, catHouseGroundRect_.height};
    constexpr int margin = 3;
    // The sight is clipped to the grid before the margin is taken off. With columns 0 to 40, the
    // camera at 10 and a range of 12, first is 0 + 3 = 3 and end is 22 - 3 = 19, so the width is
    // 16.
    const int first = std::max(inSight ? camNowSighPoint_ - camSightRange_ : grid.firstColumn, grid.firstColumn) + margin;
    const int end = std::min(inSight ? camNowSighPoint_ + camSightRange_ : grid.endColumn, grid.endColumn) - margin;
    return {first, grid.firstRow, end - first, grid.endRow - grid.firstRow};
}
// Never in a fixed place, where there is any other cell.
GardenCell Garden::GetRandomCatPos(bool inSight) const {
    const GardenArea area = CatArea(inSight);
    GardenCell cell;
    for (int tries = 0; tries < 100; ++tries) {
        cell = {area.x + Random::Range(0, area.width), area.y + Random::Range(0, area.height)};
        // The cell to the left counts too, as a cat is two columns wide. Decorations are not asked
        // about, so a cat may start on one. After 100 failed tries the last cell is returned as it
        // is.
        if (!grid.ConstAt(cell) && !grid.ConstAt(cell - GardenCell{1, 0})) break;
    }
    return cell;
}
bool Garden::CatReachablePos(bool ignoreDecorations, GardenCell cell) const {
    // Fixed places always stop a cat; decorations do so only when they are not ignored.
    if (grid.ConstAt(cell) || (!ignoreDecorations && grid.BlockedPos(cell))) return false;
    return IsCatHouseMode() ? catHouseGroundRect_.Contains(cell) && !Trip().IsBlocked(cell) : grid.Contains(cell);
}
bool Garden::SomeCatInThere(GardenCell cell) const {
    // Compares point, so a walking cat counts where its present part began and one on its way to
    // play counts at its goal. The asking cat is in the list as well.
    return std::any_of(catList.begin(), catList.end(), [cell](const auto& cat) { return cat->point == cell; });
}
bool Garden::CatContainPoint(const GardenCat& cat, GardenCell, Vec2 world) const {
    // The cat can be touched 1.5 to either side of its position and up to 2 above it, but only
    // while it has an object.
    const Vec2 from = cat.TransformPos() - Vec2{1.5f, 0};
    return cat.transform && Rect{from.x, from.y, 3, 2}.Contains(world);
}

void Garden::InitPickCat() {}
bool Garden::CheckDragCatStart(GardenCell, Vec2) { return false; }
bool Garden::CheckDragCatDuring() { return false; }
bool Garden::CheckDragCatEnd() { return false; }
void Garden::SetPickCatValue(float) {}
// The two that are no cats have voices of their own.
void Garden::PlayCatSound(int catId, bool pickedUp) {
    // Chosen first as the fallback, then replaced for a real cat, or for another being that is
    // picked up. For a real cat pickedUp changes nothing.
    const char* voice = Random::Range(0, 100) > 50 ? "event:/CollectGame/LevelActivity/LevelActivity_tap_2" : "event:/CollectGame/LevelActivity/LevelActivity_tap_5";
    if (CatHouseLoader::IsCat(catId)) {
        const auto* cat = GameManager::GetLoader<CatsInfoLoader>(LoaderType::CatsInfo)->GetGetBaseInfoDic().Find(catId);
        // A cat without an entry in the table gets the female voice.
        voice = cat && cat->isMale ? "event:/Indoor/Interact/catSatisfiedMale" : "event:/Indoor/Interact/catSatisfiedFemale";
    } else if (pickedUp) {
        voice = "event:/CollectGame/LevelActivity/LevelActivity_tap_1";
    }
    GOExtentionUtil::PlayOneShotOnGameObject(Object(), voice);
}
void Garden::CatSayNewDeco(const std::vector<std::string>&) {}
