/*
 * Puts the hotel events into the game: the tables, the player's data and the manager are
 * installed, then the menu and its scenes are registered as templates under their class names. A
 * sample and a step for opening the menu close the list.
 */
#include "core/GameManager.h"
#include "core/SceneManager.h"
#include "core/Steps.h"
#include "engine/Template.h"
#include "game/Features.h"
#include "game/hotelevents/HotelEventLoader.h"
#include "game/hotelevents/HotelEventManager.h"
#include "game/hotelevents/HotelEventMenu.h"
#include "game/hotelevents/HotelEventPlayerData.h"
#include "game/hotelevents/HotelEventScene_Talk.h"
#include "game/hotelevents/HotelEventScenes.h"
#include "ui/menus/UIConstant.h"

void InstallHotelEvents() {
    GameDataManager::Install<HotelEventLoader>();
    PlayerDataManager::Install<HotelEventPlayerData>();
    GameManager::Install<HotelEventManager>();
    Templates::Register<HotelEventHandler_EventBar>("HotelEventHandler_EventBar");
    Templates::Register<HotelEventMenu>("HotelEventMenu");
    Templates::Register<HotelEventScene_Talk>("HotelEventScene_Talk");
    Templates::Register<HotelEventScene_Select>("HotelEventScene_Select");
    Templates::Register<HotelEventScene_End>("HotelEventScene_End");
    Templates::Register<HotelEventScene_Fail>("HotelEventScene_Fail");
    Steps::Sample(UIConstant::UI_Menu_HotelEvent, [] { return Args{true, std::string("2")}; });
    // The arguments have the same shape as in the sample above, a bool and then the id as text,
    // because both go to the same panel.
    Steps::Add("event", [](const std::string& id) { SceneManager::GetInstance().PushUIPanel(UIConstant::UI_Menu_HotelEvent, {true, id}); });
}
