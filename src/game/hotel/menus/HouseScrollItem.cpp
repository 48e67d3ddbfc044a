/*
 * Fills one column of the house map with two neighbouring houses, their timers and the roads.
 * InitData binds the column to its map and lower house and hands the taps on to the map; it has to
 * run before Refresh, since ShowHouse reads the map's chosen house. Refresh derives the view from
 * the room data and that choice, so it can be repeated whenever either changes.
 */
#include "game/hotel/menus/HouseScrollItem.h"

#include "core/GameManager.h"
#include "core/MyStringUtil.h"
#include "engine/Controls.h"
#include "engine/Random.h"
#include "game/building/BuildingLoader.h"
#include "game/building/RoomsData.h"
#include "game/hotel/HouseMapMenu.h"
#include "ui/animation/CommonAnimation.h"
#include "ui/widgets/UITools.h"

bool HouseScrollItem::IsShown(int buildId) {
    const int built = Data<RoomsData>().GetBuildingCount();
    const int most = Table<BuildingLoader>().MaxBuildingCount;
    // With 3 houses built, 1 to 3 are shown; 4 joins them once house 3 is full and the table
    // allows a fourth, and 5 stays hidden.
    return buildId <= built || (buildId == built + 1 && buildId <= most && Data<RoomsData>().IsBuildingFull(built));
}

void HouseScrollItem::OnCreate() {
    constexpr const char *trees[] = {"dec_1", "dec_4"}, *scenery[] = {"dec_1", "dec_4", "dec_5", "dec_6", "dec_7"};
    CommonUtils::SetSprite(Need<Image>("Back/Big"), ResType::House_Dec, Random::Any(trees));  // over a roof only a tree is known by its top
    CommonUtils::SetSprite(Need<Image>("Front/Big"), ResType::House_Dec, Random::Any(scenery));
}

void HouseScrollItem::InitData(HouseMapMenu& map, int lowerHouse) {
    houseMapMenu = &map;
    BuildingId = lowerHouse;
    CommonUtils::SetSprite(Need<Image>("Road/1"), ResType::House_Dec, lowerHouse == 1 ? "Road_1" : "Road_2");
    for (const auto& [side, id] : {std::pair("Down", lowerHouse), std::pair("Up", lowerHouse + 1)}) {
        Need<Button>(std::string("House/") + side).OnClick(this, [this, id] { houseMapMenu->OnChooseHouse(id); });
        houseMapMenu->OnTap(Need<Button>(std::string("Btn/") + side + "/EnterBtn/Btn_2"), [this] { houseMapMenu->DoneBuilding(); });
    }
    Refresh();
}

void HouseScrollItem::Refresh() {
    ShowHouse("Down", BuildingId);
    ShowHouse("Up", BuildingId + 1);
    Need("Road").SetActive(IsShown(BuildingId + 1));
    // This stretch waits until the upper house is full, which is also what IsShown asks before the
    // house after it may appear.
    Need("Road/2").SetActive(Data<RoomsData>().IsBuildingFull(BuildingId + 1));
}

void HouseScrollItem::ShowHouse(const std::string& side, int buildId) {
    const bool shown = IsShown(buildId), built = buildId <= Data<RoomsData>().GetBuildingCount(), chosen = houseMapMenu->ChoosenBuilding == buildId;
    const bool isAim = Data<RoomsData>().IsBuildingSomething() && RoomsData::GetBuildingIdByRoom(Data<RoomsData>().GetAimBuilding()) == buildId;
    const int left = Data<RoomsData>().getTimeSecLeft();
    GameObject& house = Need("House/" + side);
    house.SetActive(shown);
    // Picture 0 stands for a house that is not built yet.
    if (shown) CommonUtils::SetSprite(house.Need<Image>("Image"), ResType::House_HousePack, built ? buildId : 0);
    house.Need("Chosen").SetActive(chosen);
    house.Need<Text>("Name/Text").SetText(built ? std::to_string(buildId) + " 号店" : isAim ? "建造中" : "新分店");

    Need("Btn/" + side + "/EnterBtn/Btn_2").SetActive(isAim && left == 0);
    GameObject& timer = Need("Timer/" + side);
    timer.SetActive(isAim);
    if (!isAim) return;
    // The bar counts elapsed seconds: with 600 in total and 150 left it stands at 450 of 600.
    timer.Need<Slider>().maximum = static_cast<float>(Data<RoomsData>().GetBuildTotalTime());
    timer.Need<Slider>().SetSilently(static_cast<float>(Data<RoomsData>().GetBuildTotalTime() - left));
    timer.Need<Text>("Word").SetText(left > 0 ? MyStringUtil::GetTimeNumberBySec(left) : "完工啦！");
}
