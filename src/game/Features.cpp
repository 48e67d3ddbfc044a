#include "game/Features.h"

void InstallFeatures() {
    InstallItems();
    InstallStore();
    InstallHotfix();
    InstallAccount();
    InstallStart();
    InstallHotel();
    InstallCats();
    InstallAchievements();
    InstallMessages();
    InstallGallery();
}
