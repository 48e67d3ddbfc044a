/*
 * Turns the float vectors of the template into grid cells and areas, and answers what stands where
 * and how it looks. Fields must have filled the private members before OnCreate converts them; the
 * lookups then read only the results. The static functions need no scene: the tab table in
 * PlaceItemTypeData feeds both dictionaries and the sorting layer, so a new kind of item is
 * entered there once.
 */
#include "game/garden/GardenData.h"

#include <algorithm>

#include "engine/Random.h"
#include "engine/World.h"
#include "game/cats/CatsInfoLoader.h"

namespace {
GardenCell CellOf(Vec2 value) { return GardenCell::Nearest(value); }
GardenArea AreaOf(Vec4 value) {
    const GardenCell corner = CellOf({value.x, value.y}), size = CellOf({value.z, value.w});
    return {corner.x, corner.y, size.x, size.y};
}
using Kinds = std::vector<PlaceItemTypeGridData>;
// Decides the drawing order through GetSortingLayer. Only carpets lie on the ground, so that
// whatever stands is drawn over them.
constexpr auto ground = PlaceItemLayer::Ground, stand = PlaceItemLayer::Stand;
const Kinds furniture{{"地毯", PlaceItemType::carpet, ground}, {"路灯", PlaceItemType::streetLight, stand}, {"电器", PlaceItemType::appliances, stand}};
const Kinds things{{"餐盘", PlaceItemType::plate, stand}, {"猫砂", PlaceItemType::shit, stand}, {"玩具", PlaceItemType::toy, stand}};
const Kinds decorations{{"花草", PlaceItemType::flower, stand}, {"摆件", PlaceItemType::ornament, stand}, {"景观", PlaceItemType::landscape, stand}};
// These two tabs are kept out of PlaceItemTypeData, so the build bar doesn't show them;
// GetBuildBigTypeDic adds them.
const PlaceItemBigTypeData sets{PlaceItemBigType::Set, "套装", "garden/tab_set", {}}, events{PlaceItemBigType::Event, "活动", "garden/tab_event", {}};
}  // namespace

void GardenConstPlaceData::Fields(FieldVisitor& field) {
    field("place", place);
    field("pos", pos_);
    field("editable", editable);
    field("cells", size_);
    field("imageOffset", imageOffset);
    field("occupied", occupied_);
}
void GardenConstPlaceData::OnCreate() {
    pos = CellOf(pos_);
    size = CellOf(size_);
    // Still relative to the place's own cell: pos isn't added, so the list stays true when the
    // place is moved.
    occupied = AreaOf(occupied_).Cells();
}
// Mirroring measures the offset from the other edge of the footprint and leaves the height alone:
// for a place 3 cells wide, an offset of 1 cell becomes 2.
Vec2 GardenConstPlaceData::Offset(bool flip) const {
    const Vec2 offset = imageOffset * (1 / pixelsPerCell);
    return flip ? Vec2{static_cast<float>(size.x) - offset.x, offset.y} : offset;
}

void GardenData::Fields(FieldVisitor& field) {
    field("starWithCats", starWithCats);
    field("placeAmount", placeAmount);
    field("inviteCost", inviteCost);
    field("dragCatTime", dragCatTime);
    field("camMoveTime", camMoveTime);
    field("color_Yes", color_Yes);
    field("color_No", color_No);
    field("color_night_bg", color_night_bg);
    field("color_night_deco", color_night_deco);
    field("color_twilight_bg", color_twilight_bg);
    field("color_twilight_deco", color_twilight_deco);
    field("garbageGroup", garbageGroup);
    field("garbageGroup_cathouse", garbageGroup_cathouse);
    field("moodBg", moodBg);
    field("pathOccupy", pathOccupy_);
    field("catHouseRect", catHouseRect_);
    field("catHouseCatPos", catHouseCatPos_);
    field("catHouseGround", catHouseGround);
    field("color_valueEmpty", color_valueEmpty);
    field("color_valueLow", color_valueLow);
    field("color_valueNormal", color_valueNormal);
    field("emptyRange", emptyRange);
    field("lowRange", lowRange);
    field("color_buffBad", color_buffBad);
    field("color_buffGood", color_buffGood);
    field("color_buffNormal", color_buffNormal);
}

void GardenData::OnCreate() {
    for (const Vec4& path : pathOccupy_) paths_.push_back(AreaOf(path));
    catHouseRect = AreaOf(catHouseRect_);
    catHouseCatPos = CellOf(catHouseCatPos_);
    // Sorts by the order of the enum: house_foodBowl and every value after it belong to the cat
    // house. A garden place added behind it would land in the wrong list. The pointers are
    // borrowed from the child objects.
    for (GardenConstPlaceData* place : Object().GetInChildren<GardenConstPlaceData>())
        (place->place >= GardenPlace::house_foodBowl ? cathousePlaces_ : constPlaces_).push_back(place);
}

const GardenConstPlaceData* GardenData::GetConstData(GardenPlace place) const {
    for (const auto* list : {&constPlaces_, &cathousePlaces_})
        for (const GardenConstPlaceData* one : *list)
            if (one->place == place) return one;
    return nullptr;
}
// Null when the group has no pictures, since there is nothing to draw from.
SpritePtr GardenData::RandomGarbageImg(bool catHouse) const {
    const auto& pictures = catHouse ? garbageGroup_cathouse : garbageGroup;
    return pictures.empty() ? nullptr : Random::Any(pictures);
}

// Both limits are inclusive, and the empty one is tested first, so it wins wherever the two ranges
// overlap.
Color GardenData::GetValueColor(float rate) const {
    if (rate <= emptyRange) return color_valueEmpty;
    return rate <= lowRange ? color_valueLow : color_valueNormal;
}
// The bands are below 1000 good, 1000 to 1999 bad, from 2000 on normal; 0 and negative numbers
// count as good.
Color GardenData::GetBuffColor(int buff) const {
    if (buff < 1000) return color_buffGood;
    return buff < 2000 ? color_buffBad : color_buffNormal;
}

const std::vector<PlaceItemBigTypeData>& GardenData::PlaceItemTypeData() {
    // Built on the first call by copying the lists above, so no static initialiser of another file
    // may call this: they might still be empty then. Afterwards the table never changes, which
    // lets the dictionary below keep pointers into it.
    static const std::vector<PlaceItemBigTypeData> tabs{
        {PlaceItemBigType::All, "全部", "garden/tab_all", {}},
        {PlaceItemBigType::Furniture, "家具", "garden/tab_furniture", furniture},
        {PlaceItemBigType::Item, "用品", "garden/tab_item", things},
        {PlaceItemBigType::Decorate, "装饰", "garden/tab_decorate", decorations},
        {PlaceItemBigType::Wall, "墙面", "garden/tab_wall", {}},
        {PlaceItemBigType::Ground, "地面", "garden/tab_ground", {}},
        {PlaceItemBigType::WallDeco, "挂饰", "garden/tab_walldeco", {{"挂饰", PlaceItemType::wallDeco, stand}}},
        {PlaceItemBigType::Background, "背景", "garden/tab_background", {}},
    };
    return tabs;
}
std::map<PlaceItemBigType, const PlaceItemBigTypeData*> GardenData::GetBuildBigTypeDic() {
    std::map<PlaceItemBigType, const PlaceItemBigTypeData*> tabs{{sets.type, &sets}, {events.type, &events}};
    // emplace leaves an entry that exists alone, so the shop's two tabs would win over a tab of
    // the same type here.
    for (const PlaceItemBigTypeData& tab : PlaceItemTypeData()) tabs.emplace(tab.type, &tab);
    return tabs;
}
std::map<PlaceItemType, PlaceItemBigType> GardenData::GetBuildBigType2ItemTypeDic() {
    std::map<PlaceItemType, PlaceItemBigType> tabs;
    // Tabs without kinds, such as walls and grounds, add nothing, so a caller must expect types
    // that aren't in the result. A kind listed under two tabs would belong to the first.
    for (const PlaceItemBigTypeData& tab : PlaceItemTypeData())
        for (const PlaceItemTypeGridData& kind : tab.typeGridDatas) tabs.emplace(kind.type, tab.type);
    return tabs;
}
int GardenData::GetSortingLayer(PlaceItemType type) {
    for (const PlaceItemBigTypeData& tab : PlaceItemTypeData())
        for (const PlaceItemTypeGridData& kind : tab.typeGridDatas)
            if (kind.type == type) return GetSortingLayer(kind.layer);
    // A type that no tab lists is treated as something that stands.
    return sortingLayer_stand;
}

GardenCatType GardenData::GetCatType(int catId) {
    if (catId == CatsInfoLoader::RedBean) return GardenCatType::redBean;
    return catId == CatsInfoLoader::BlackBean ? GardenCatType::blackBean : GardenCatType::normal;
}
// Builds names such as "cathouse/food_rb_0" from the kind's row, the cat's column and the stage.
// Rows and columns follow the numeric values of CHactionType and GardenCatType, so reordering
// either enum would show the wrong pictures.
std::vector<SpritePtr> GardenData::CathouseConstSpr(CHactionType kind, int catId) {
    static constexpr const char* names[3][3] = {{"water", "water_rb", "water_bb"}, {"food", "food_rb", "food_bb"}, {"litterbox", "tv", "treadmill"}};
    // The table has three rows; kinds beyond them have no stages, and the caller gets an empty
    // list.
    if (static_cast<int>(kind) > 2) return {};
    std::vector<SpritePtr> stages;
    // The third row has two stages, the others three.
    for (int stage = 0; stage < (kind == CHactionType::猫砂 ? 2 : 3); ++stage)
        stages.push_back(Pictures::Find(std::string("cathouse/") + names[static_cast<int>(kind)][static_cast<int>(GetCatType(catId))] + "_" + std::to_string(stage)));
    return stages;
}
