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
    InstallTasks();
    InstallNewGuide();
    InstallTutorial();
    InstallTexts();
    InstallSharing();
    InstallGallery();
}
