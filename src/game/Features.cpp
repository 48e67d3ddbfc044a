#include "game/Features.h"

void InstallFeatures() {
    InstallItems();
    InstallStore();
    InstallHotfix();
    InstallStart();
    InstallHotel();
    InstallCats();
    InstallAchievements();
    InstallMessages();
}
