// The bars of who just looks at a garden: out of it, building, and the ways to its places.
#pragma once
#include "game/garden/GardenMenu.h"

class GardenViewPanel : public GardenPanel {
public:
    void Init() override;
    void Refresh() override;
    void RefreshGarbageHint() const;
    void ShowNewMessages(bool are) const;

private:
    void BindPlace(const char* button, GardenPlace place, void (GardenMenu::*open)());
};
