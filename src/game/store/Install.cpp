#include "game/Features.h"
#include "game/store/StoreLoader.h"

void InstallStore() { GameDataManager::Install<StoreLoader>(LoaderType::Store); }
