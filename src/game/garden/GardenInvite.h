// Cats that are called with a barbecue: those that the player has chosen come one after the other. Where there is no room for them, others
// go. A component beside Garden.
#pragma once
#include <vector>

#include "game/cats/ChooseACatMenu.h"
#include "game/garden/Garden.h"
#include "game/garden/GardenDaysCats.h"

class GardenInvite : public Component {
public:
    static PickCatSource Source();                 // for the menu in which they are chosen
    void InviteProgress();                         // each frame of the mode `invite`

private:
    bool Choose(const std::vector<int>& cats);     // false: it can't be, and the player is told why
    void Begin(const std::vector<int>& cats);
    GardenDaysCats Settle(GardenDaysCats day, const std::vector<int>& cats);
    void ComeUpCat(int catId);
    void End();
    void GoOn();
    Garden& World() const { return Object().Need<Garden>(); }
    SkeletonRenderer& Barbecue() const;

    std::vector<int> coming_;                      // in turn
    std::vector<int> backCat;                      // who had to go
    float countingTime = 0;                        // since the last one came
    Lock::Hold work_;                              // of the menu, as long as it lasts
};
