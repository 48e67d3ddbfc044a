#include "game/Features.h"

void InstallFeatures() {
    InstallItems();
    InstallStore();
    InstallHotfix();
    InstallAccount();
    InstallStart();
    InstallHotel();
    InstallCats();
    InstallGallery();
    InstallAchievements();
    InstallMessages();
}
