/*
 * Makes the minigames known to the program: table loaders, the player's data, and the menus, pages
 * and components by name. The names are keys for other code, so they have to match exactly;
 * MiniGameBallManager, for one, opens "MiniItemMenu" by that text.
 */
#include "core/Steps.h"
#include "engine/Template.h"
#include "game/Features.h"
#include "game/minigame/DiscoMenu.h"
#include "game/minigame/MiniGameMenu.h"
#include "game/minigame/MiniItemMenu.h"
#include "game/minigame/RichCatButton.h"
#include "game/minigame/RichCatMenu.h"
#include "game/minigame/SingleGameMenu.h"
#include "game/minigame/TuneBoard.h"

void InstallMiniGame() {
    GameDataManager::Install<MiniGameLoader>();
    GameDataManager::Install<DiscoLoader>();
    PlayerDataManager::Install<MiniGamePlayerData>();
    Templates::Register<TuneBoard>("TuneBoard");
    Templates::Register<MiniGameMenu>("MiniGameMenu");
    Templates::Register<RpsMiniGamePage>("RpsMiniGamePage");
    Templates::Register<MemoryMiniGamePage>("MemoryMiniGamePage");
    Templates::Register<MiniItemMenu>("MiniItemMenu");
    Templates::Register<RichCatButton>("RichCatButton");
    Templates::Register<RichCatMenu>("RichCatMenu");
    Templates::Register<DiscoMenu>("DiscoMenu");
    Templates::Register<DiscoCat>("DiscoCat");
    Templates::Register<SingleGameMenu>("SingleGameMenu");
    // Sample arguments follow the order in which the menu reads them, here the cat and then the
    // game. DiscoMenu can do with none, since it takes a missing room as null.
    Steps::Sample("MiniGameMenu", [] { return Args{1, MiniGameType::RPSGame}; });
    Steps::Sample("MiniItemMenu", [] { return Args{1}; });
    Steps::Sample("DiscoMenu", [] { return Args{}; });
}
