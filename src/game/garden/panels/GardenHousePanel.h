// The bars over a cat's own house: how it feels, what it needs, what can be done for it, and the ways to its other screens. They leave by
// themselves when nobody touches the room.
#pragma once
#include "game/cathouse/screen/CatHouseMenu.h"
#include "game/garden/GardenMenu.h"
#include "game/garden/GardenStateWidgets.h"

class GardenHousePanel : public GardenPanel {
public:
    void Init() override;
    void Refresh() override;

private:
    void Bind(const char* button, std::function<void()> action);
    void BindPanel(const char* button, CatHouseMenu::Panel panel);
    void SwitchHouse(bool next);
    static const CatHouseLoader::CatStoryInfo* Waiting();  // what the cat would like to tell; null: nothing
    void Tell(const CatHouseLoader::CatStoryInfo* story) const;
    void GoTrip() const;
    void GoBond() const;
    void ShowMood(const CatHouseData& house) const;
    void ShowNeeds(const CatHouseData& house) const;
    void ShowStates(const CatHouseData& house) const;
    StateValueItem& StateBar(CHactionType kind) const;
    SceneItemStateValueItem& Bowl(CHactionType kind) const;
};

// On a trip: home, its sounds, and the camera.
class GardenTripPanel : public GardenPanel {
public:
    void Init() override;
    void Refresh() override;
};

// Looking for photos.
class GardenCameraPanel : public GardenPanel {
public:
    void Init() override;
    void Refresh() override;
    void GoCameraMode(bool active);
};
