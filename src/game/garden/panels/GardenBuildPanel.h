// The bars of building: what the player owns, by kind; how much still fits; and, once something has changed, undoing and saving.
#pragma once
#include <string>
#include <vector>

#include "game/garden/GardenMenu.h"

class GardenBuildPanel : public GardenPanel {
public:
    void Init() override;
    void Refresh() override;
    void GoBuildMode(bool go);
    void RefreshBuildRd() const;                   // the dot on the button that leads here

private:
    struct Entry {                                 // of the strip
        std::string itemID;
        int id = 0;
    };
    void AddTypeButton(const struct PlaceItemBigTypeData& type);
    void Select(PlaceItemBigType type);            // again: its list has changed
    void ForgetNew() const;                        // the player has seen what is new among the present kind
    std::vector<Entry> Entries() const;
    std::vector<Entry> Backgrounds() const;
    std::vector<Entry> WallsOrGrounds(char lastDigit) const;
    void ShowTypes() const;
    void FillEntry(GameObject& cell, int index);
    bool IsUsed(const Entry& entry) const;         // of what there is one at a time
    int Left(const Entry& entry) const;            // copies that may still be placed
    void Tap(int index);
    void OnChanged();                              // in the world
    void NextArea(int step);

    PlaceItemBigType nowSelectBuildType = PlaceItemBigType::All;
    int buildNowAreaIndex = 0;                     // part of the background
    std::vector<Entry> entries;
    bool placeNewDeco = false;                     // something new was taken from the strip
    bool undoShown = false;
};
