// How a garden is filled, and the cats that live in it.
#include "core/GameManager.h"
#include "game/garden/Garden.h"
#include "game/garden/GardenBuilding.h"
#include "game/garden/GardenLoader.h"
#include "game/garden/GardenMenu.h"
#include "game/garden/GardenPlayerData.h"

Routine Garden::CreatLotOfCat(PlaceDataList decorations, PlaceDataList consts, std::vector<int> /*cats*/, bool /*visiting*/, std::vector<int> bgIds) {
    const auto& places = gardenData->ConstPlaceDatas();
    for (std::size_t i = 0; i < places.size(); ++i) {
        if (!places[i]->editable) {
            places[i]->Object().SetLocalPosition(places[i]->pos.Point() + places[i]->Offset(false));
            continue;
        }
        ServerPlaceData stands{0, static_cast<int>(places[i]->place), false, places[i]->pos, {}};
        for (const ServerPlaceData& place : consts)
            if (place.id == stands.id && place.bgIds.empty()) stands = place;
        Building().PlaceConst(i, stands.pos, stands.flip);
    }
    SetBgImg(bgIds);
    for (const ServerPlaceData& place : decorations)
        if (Building().Place(place)) co_await NextFrame();
    grid.Block(placeList);
    gardenMenu->OpenDoor({this, [this] { GoOtherPlaceMode(false, true); }});
}

std::vector<int> Garden::GetSavedAndInvitedCatsList() { return {}; }
void Garden::ResetCatsListData() {}
GardenCat* Garden::FindCat(int catId) const {
    for (const auto& cat : catList)
        if (cat->id == catId) return cat.get();
    return nullptr;
}
void Garden::InitPickCat() {}
bool Garden::CheckDragCatStart(GardenCell, Vec2) { return false; }
bool Garden::CheckDragCatDuring() { return false; }
bool Garden::CheckDragCatEnd() { return false; }
void Garden::SetPickCatValue(float) {}
bool Garden::CatContainPoint(const GardenCat&, GardenCell, Vec2) const { return false; }
void Garden::PlayCatSound(int, bool) {}
void Garden::CatSayNewDeco(const std::vector<std::string>&) {}
