// How the garden is laid out: a component of its scene, whose template says where the paths run and what things look like in which light.
// Each fixed place is a component too, on the object that stands there.
#pragma once
#include <map>
#include <string>
#include <vector>

#include "engine/GameObject.h"
#include "engine/Sprite.h"
#include "game/cathouse/CatHouseKinds.h"
#include "game/items/GardenKinds.h"

// Its object stands at its cell, mirrored or not.
class GardenConstPlaceData : public Component {
public:
    GardenPlace place{};
    GardenCell pos;                                // where it stands at first
    bool editable = false;                         // it may be moved
    GardenCell size;
    Vec2 imageOffset;                              // pixels
    GardenCells occupied;                          // the cells that it takes, from its own
    void Fields(FieldVisitor& field) override;
    void OnCreate() override;
    Vec2 Offset(bool flip) const;                  // of its object from its cell

private:
    Vec2 pos_, size_;
    Vec4 occupied_;
};

struct PlaceItemTypeGridData {
    const char* typeName;
    PlaceItemType type;
    PlaceItemLayer layer;
};
struct PlaceItemBigTypeData {                      // a tab of the build bar and of the shop
    PlaceItemBigType type;
    const char *typeName, *icon;
    std::vector<PlaceItemTypeGridData> typeGridDatas;
};

class GardenData : public Component {
public:
    static constexpr int WallGroundMark = -99, BackgroundMark = -95;  // columns that mean: not a decoration, but that
    int starWithCats = 60;                         // the most cats at once
    int placeAmount = 20;                          // slots for decorations
    int inviteCost = 100;
    float dragCatTime = 0.5f;                      // seconds of pressing until a cat is picked up
    float camMoveTime = 0.5f;
    Color color_Yes, color_No;                     // of cells where something fits, and where it doesn't
    Color color_night_bg, color_night_deco, color_twilight_bg, color_twilight_deco;
    std::vector<SpritePtr> garbageGroup, garbageGroup_cathouse;
    std::vector<SpritePtr> moodBg;                 // by a mood band's bgId

    // --- the cat house ---
    GardenArea catHouseRect;
    GardenCell catHouseCatPos;
    int catHouseGround = 0;                        // rows of its floor
    float catHouseTripRwdFreq = 2, catHouseUpdateFreq = 30, catHouseProgressHintTime = 3, catHouseUiShowTime = 5, catHouseBubbleTime = 5;
    Color color_valueEmpty, color_valueLow, color_valueNormal, color_buffBad, color_buffGood, color_buffNormal;
    float emptyRange = 0, lowRange = 0;

    void Fields(FieldVisitor& field) override;
    void OnCreate() override;

    const std::vector<GardenConstPlaceData*>& ConstPlaceDatas(bool catHouse = false) const { return catHouse ? cathousePlaces_ : constPlaces_; }
    const GardenConstPlaceData* GetConstData(GardenPlace place) const;  // of the garden, else of the cat house; null: there is none
    const std::vector<GardenArea>& PathOccupy() const { return paths_; }
    SpritePtr RandomGarbageImg(bool catHouse = false) const;
    Color GetValueColor(float rate) const;         // of a stock that is so full
    Color GetBuffColor(int buff) const;

    static const std::vector<PlaceItemBigTypeData>& PlaceItemTypeData();             // of the build bar, in its order
    static std::map<PlaceItemBigType, const PlaceItemBigTypeData*> GetBuildBigTypeDic();  // with those that only the shop has
    static std::map<PlaceItemType, PlaceItemBigType> GetBuildBigType2ItemTypeDic();
    static int GetSortingLayer(PlaceItemLayer layer) { return layer == PlaceItemLayer::Stand ? sortingLayer_stand : sortingLayer_ground; }
    static int GetSortingLayer(PlaceItemType type);
    static GardenCatType GetCatType(int catId);
    static std::vector<SpritePtr> CathouseConstSpr(CHactionType kind, int catId);    // from empty to full

    static constexpr int sortingLayer_ground = 1, sortingLayer_stand = 2;            // cats stand on the second, too

private:
    std::vector<GardenConstPlaceData*> constPlaces_, cathousePlaces_;
    std::vector<GardenArea> paths_;
    std::vector<Vec4> pathOccupy_;
    Vec4 catHouseRect_;
    Vec2 catHouseCatPos_;
};
