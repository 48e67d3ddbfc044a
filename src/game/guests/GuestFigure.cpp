/*
 * Gives any figure the skeleton that guests share, picks the guest's look by the skin's name, and
 * rebuilds it.
 */
#include "game/guests/GuestFigure.h"

#include "engine/Figure.h"
#include "game/guests/CustomLoader.h"

void DressGuest(Figure& figure, int customType, bool otherCoat) {
    const CustomData* guest = CustomLoader::Find(customType);
    figure.skeleton = Figures::Find("NPC/0");
    // With resID 12 this is "C12", or "C12b" in the other coat; an unknown guest falls back to
    // customType.
    figure.startSkin = "C" + std::to_string(guest ? guest->resID : customType) + (otherCoat ? "b" : "");
    figure.Rebuild();
}
