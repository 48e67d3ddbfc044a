/*
 * Asks whether the trip of the current house's cat should end: staying just closes the menu, while
 * going home also ends the trip and then requests the house data again.
 */
#include "game/cathouse/screen/ExitConfirmPanel.h"

#include "engine/Figure.h"
#include "engine/Graphic.h"
#include "engine/Text.h"
#include "game/cats/CatSpine.h"
#include "game/cats/CatsInfoLoader.h"
#include "ui/animation/SpineUtils.h"

void ExitConfirmPanel::Open(const Args&) {
    const CatHouseData* house = Houses().NowCatHouseData();
    if (!house) return;
    const TripPlace place = Houses().NowTripPlace();
    // With no trip place set, the picture of the beach is used.
    Need<Image>("Picture").SetSprite(Pictures::Find("CatTrip/" + std::to_string(static_cast<int>(place == TripPlace::none ? TripPlace::beach : place))));
    auto& cat = Need<SkeletonGraphic>("Picture/Cat");
    CommonUtils::SetCatSpine(cat, house->catId, true);
    cat.Play(0, "Idle_1", true);
    const auto* info = Table<CatsInfoLoader>().GetBaseInfo(house->catId);
    Need<Text>("SubTitle").SetText("(" + (info ? info->name : "") + "看起来玩得很开心)");
    Menu().OnTap("Content/ExitConfirm/Btn_back", [&menu = Menu()] { menu.Close(); });
    // The place goes when the server has paid what was found there.
    Menu().OnTap("Content/ExitConfirm/Btn_home", [&menu = Menu()] {
        // Tied to the player data and not to the menu, which closes on the next line, perhaps
        // before the answer is there.
        Houses().Req_TripFinish(&Houses(), [] { Houses().Req_UpdateCatHouseInfo(); });
        menu.Close();
    });
}
