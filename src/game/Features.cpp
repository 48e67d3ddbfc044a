#include "game/Features.h"

void InstallFeatures() {
    InstallItems();
    InstallStore();
    InstallHotfix();
    InstallAccount();
    InstallStart();
    InstallHotel();
    InstallGuests();
    InstallKitchen();
    InstallFarm();
    InstallCollect();
    InstallAdventure();
    InstallAutoAdv();
    InstallMiniGame();
    InstallHub();
    InstallCardBattle();
    InstallDailyEvents();
    InstallHotelEvents();
    InstallFame();
    InstallCats();
    InstallCatHouse();
    InstallGarden();
    InstallAchievements();
    InstallMessages();
    InstallStory();
    InstallTutorial();
    InstallTexts();
    InstallSharing();
    InstallGallery();
}
