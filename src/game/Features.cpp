#include "game/Features.h"

void InstallFeatures() {
    InstallItems();
    InstallStore();
    InstallHotfix();
    InstallCats();
}
