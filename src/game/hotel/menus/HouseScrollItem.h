// A column of the house map: an odd house below, the next one above it, and the roads between them.
#pragma once
#include "engine/GameObject.h"

class HouseMapMenu;

class HouseScrollItem : public Component {
public:
    static bool IsShown(int buildId);                    // built, or the one that could be built next
    void OnCreate() override;
    void InitData(HouseMapMenu& map, int lowerHouse);
    void Refresh();

private:
    void ShowHouse(const std::string& side, int buildId);
    Ref<HouseMapMenu> houseMapMenu;
    int BuildingId = 0;                                  // of the lower house
};
