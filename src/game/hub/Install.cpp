/*
 * Makes the small games known to the program: their table and the player's data are installed,
 * then the menus are registered as templates under their class names.
 */
#include "core/Steps.h"
#include "engine/Template.h"
#include "game/Features.h"
#include "game/hub/GuessCatMenu.h"
#include "game/hub/MemoryMenu.h"
#include "game/hub/MiniGameAnswers.h"
#include "game/hub/NewMiniGameConversionMenu.h"
#include "game/hub/NewMiniGameEndMenu.h"
#include "game/hub/NewMiniGamePauseMenu.h"
#include "game/hub/NewMiniGamePlayerData.h"
#include "game/hub/NewMiniGameSelectMenu.h"
#include "game/hub/WoodenMenMiniGameMenu.h"

void InstallHub() {
    GameDataManager::Install<NewMiniGameLoader>();
    PlayerDataManager::Install<NewMiniGamePlayerData>();
    Templates::Register<NewMiniGameSelectMenu>("NewMiniGameSelectMenu");
    Templates::Register<NewMiniGameConversionMenu>("NewMiniGameConversionMenu");
    Templates::Register<NewMiniGamePauseMenu>("NewMiniGamePauseMenu");
    Templates::Register<NewMiniGameEndMenu>("NewMiniGameEndMenu");
    // Not a menu of its own but the answer panel within one: GuessCatMenu looks it up among its
    // children and waits for its choice.
    Templates::Register<MiniGameAnswers>("MiniGameAnswers");
    Templates::Register<MemoryMenu>("MemoryMenu");
    Templates::Register<GuessCatMenu>("GuessCatMenu");
    Templates::Register<WoodenMenMiniGameMenu>("WoodenMenMiniGameMenu");
}
