/*
 * Hooks the garden into the rest of the game. InstallGarden installs its tables and player data,
 * gives other menus their garden entries, and ties template names to component classes. It also
 * adds the "garden" step, whose commands TryCat turns into pointer events on the first cat, so a
 * script can play a finger. Those commands build on each other: press sets the finger's place, and
 * move and release go on from there.
 */
#include <sstream>

#include "core/SceneManager.h"
#include "core/Steps.h"
#include "engine/Pointer.h"
#include "engine/Template.h"
#include "game/Features.h"
#include "game/garden/CatHouseRoom.h"
#include "game/garden/CatHouseTrip.h"
#include "game/garden/Garden.h"
#include "game/garden/GardenBuilding.h"
#include "game/garden/GardenClock.h"
#include "game/garden/GardenInvite.h"
#include "game/garden/GardenLoader.h"
#include "game/garden/GardenMusicGame.h"
#include "game/garden/GardenPlayerData.h"
#include "game/garden/GardenRps.h"
#include "game/garden/GardenShopMenu.h"
#include "game/garden/GardenStateWidgets.h"
#include "game/garden/panels/GardenBuildPanel.h"
#include "game/garden/panels/GardenDecoHint.h"
#include "game/garden/panels/GardenHouseBubbles.h"
#include "game/garden/panels/GardenHousePanel.h"
#include "game/garden/panels/GardenProfilePanel.h"
#include "game/garden/panels/GardenStoryPanel.h"
#include "game/garden/panels/GardenViewPanel.h"
#include "game/garden/panels/WishPoolEndMenu.h"
#include "game/garden/world/GardenBubble.h"
#include "game/items/ItemBagMenu.h"
#include "game/messages/HorBarUtil.h"
#include "ui/menus/UIConstant.h"

namespace {
// A cat comes to the front, and a finger presses it, moves by cells, and lets go: "garden cat; garden press; wait 1; garden move 3 2".
// "garden visit 20002" goes to that player.
void TryCat(const std::string& argument) {
    // Handled before the checks below, because a visit needs neither an open garden nor a cat. The
    // 6 characters cut off are "visit " with its space; the rest is the player's id.
    if (argument.starts_with("visit ")) return void(SceneManager::GetInstance().PushUIPanel(UIConstant::UI_Menu_Garden, {1, argument.substr(6), std::string("邻居")}));
    Garden* garden = Garden::Instance();
    if (!garden || garden->catList.empty()) throw std::runtime_error("there are no cats here");
    GardenCat& cat = *garden->catList.front();
    // Static, since each command is a call of its own and the finger has to keep its place from
    // press to release. It is kept in world units.
    static Vec2 finger;
    std::istringstream words(argument);
    std::string what;
    Vec2 way;
    // A command without numbers just leaves the stream failed, which does no harm: way is used by
    // "move" alone.
    words >> what >> way.x >> way.y;
    // The place is converted to the screen anew for each event, so the finger keeps to its spot in
    // the garden even if the camera has moved since the last command.
    const auto feed = [&](PointerEvent::Kind kind) { Pointer::Feed(0, kind, garden->Cam().FromWorld(finger)); };
    if (what == "cat") {
        // Brought to where the camera is looking, so that the next press happens in view.
        cat.CarryTo({static_cast<float>(garden->CamNowSighPoint()), -5});
        cat.Show(true);
    } else if (what == "press") {
        // Taken from the cat once, one unit above its position; from then on the finger no longer
        // follows it. A cat at (2, -5) is pressed at (2, -4), and "move 3 2" then drags to (5,
        // -2).
        finger = cat.TransformPos() + Vec2{0, 1};
        feed(PointerEvent::Kind::Down);
    } else if (what == "move") {
        // Relative to the last place, so several moves add up. Each is one drag event with no
        // steps between.
        finger = finger + way;
        feed(PointerEvent::Kind::Drag);
    } else if (what == "release") {
        feed(PointerEvent::Kind::Up);
    } else {
        // An empty command ends up here too, so a mistyped script fails instead of passing
        // silently.
        throw std::runtime_error("cats know no such thing");
    }
}
}  // namespace

void InstallGarden() {
    GameDataManager::Install<GardenLoader>();
    PlayerDataManager::Install<GardenPlayerData>();
    // The sentence begins with a closing colour tag, so whoever shows it has to put the opening
    // tag in front.
    ItemBagMenu::SetOffer(ItemBagMenu::EnterType::GardenWishPool, {"许愿", [](const std::string&) { return "</color> 道具进行许愿？"; }});
    // Asks for the garden at every call instead of keeping a pointer, because it may not exist;
    // then the answer is false.
    HorBarUtil::gardenPlays = [] { return Garden::Instance() && Garden::Instance()->NowState == Garden::State::miniGame; };
    ChooseACatMenu::SetSource(PickCatSrcType::MenuType_GardenInvite, GardenInvite::Source());
    // The string is the key and the class is what it stands for. Renaming a class in code
    // therefore leaves its key alone, but a changed key has to be changed in the templates that
    // use it too.
    Templates::Register<Garden>("Garden");
    Templates::Register<GardenData>("GardenData");
    Templates::Register<GardenConstPlaceData>("GardenConstPlace");
    Templates::Register<GardenBuilding>("GardenBuilding");
    Templates::Register<GardenGridMarks>("GardenGridMarks");
    Templates::Register<GardenMenu>("GardenMenu");
    Templates::Register<GardenInvite>("GardenInvite");
    Templates::Register<GardenCatFocus>("GardenCatFocus");
    Templates::Register<GardenProfilePanel>("GardenProfilePanel");
    Templates::Register<GardenShopMenu>("GardenShopMenu");
    Templates::Register<GardenDecoHint>("GardenDecoHint");
    Templates::Register<GardenGamePanel>("GardenGamePanel");
    Templates::Register<GardenMiniGameRps>("GardenMiniGameRps");
    Templates::Register<GardenMiniGameMusic>("GardenMiniGameMusic");
    Templates::Register<GardenStage>("GardenStage");
    Templates::Register<WishPoolEndMenu>("WishPoolEndMenu");
    Templates::Register<GardenBubble>("GardenBubble");
    Templates::Register<CatHouseRoom>("CatHouseRoom");
    Templates::Register<CatHouseTrip>("CatHouseTrip");
    Templates::Register<CatHouseTripInfo>("CatHouseTripInfo");
    Templates::Register<CatHouseTripDeco>("CatHouseTripDeco");
    Templates::Register<CatHouseTripSound>("CatHouseTripSound");
    Templates::Register<GardenTouch>("GardenTouch");
    Templates::Register<GardenViewPanel>("GardenViewPanel");
    Templates::Register<GardenBuildPanel>("GardenBuildPanel");
    Templates::Register<GardenHousePanel>("GardenHousePanel");
    Templates::Register<GardenTripPanel>("GardenTripPanel");
    Templates::Register<GardenStoryPanel>("GardenStoryPanel");
    Templates::Register<GardenHouseBubbles>("GardenHouseBubbles");
    Templates::Register<GardenCameraPanel>("GardenCameraPanel");
    Templates::Register<GardenClock>("GardenClock");
    // The widgets are registered as their final classes; their shared base GardenFillBar gets no
    // name here.
    Templates::Register<StateValueItem>("StateValueItem");
    Templates::Register<CatInteractBtnItem>("CatInteractBtnItem");
    Templates::Register<SceneItemStateValueItem>("SceneItemStateValueItem");
    Templates::Register<BuffUiItem>("BuffUiItem");
    Steps::Add("garden", TryCat);
    // Gives the menu a made-up reward to open with, built afresh whenever the sample is asked for.
    Steps::Sample("Garden/WishPoolEndMenu", [] { return Args{std::vector{RewardItem(RewardType::Item, "5_3", 2)}}; });
}
