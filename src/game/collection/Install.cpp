/*
 * Puts the collection's loader, player data and menu classes into the engine's registries. The
 * suit page also gets a sample argument, 1, because its DoOnEntering reads a suit id from the
 * first argument.
 */
#include "core/Steps.h"
#include "data/GameDataManager.h"
#include "engine/Template.h"
#include "game/Features.h"
#include "game/collection/CollectionLoader.h"
#include "game/collection/CollectionMenu.h"
#include "game/collection/CollectionPlayerData.h"
#include "game/collection/LotteryCollectionMenu.h"

void InstallCollectionBook() {
    GameDataManager::Install<CollectionLoader>();
    PlayerDataManager::Install<CollectionPlayerData>();
    Templates::Register<CollectionMenu>("CollectionMenu");
    Templates::Register<LotteryCollectionMenu>("LotteryCollectionMenu");
    Templates::Register<LotteryCollectionPage>("LotteryCollectionPage");
    Steps::Sample("Collection/LotteryCollectionPage", [] { return Args{1}; });
}
