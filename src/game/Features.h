#pragma once

// Each feature names its managers, player-data modules, tables, components and pooled objects in an Install of its own.
void InstallFeatures();

void InstallAccount();
void InstallCats();
void InstallCatHouse();
void InstallGarden();
void InstallGallery();
void InstallItems();
void InstallStore();
void InstallHotfix();
void InstallStart();
void InstallHotel();
void InstallGuests();
void InstallKitchen();
void InstallFarm();
void InstallCollect();
void InstallAdventure();
void InstallAutoAdv();
void InstallMiniGame();
void InstallHub();
void InstallCardBattle();
void InstallDailyEvents();
void InstallHotelEvents();
void InstallFame();
void InstallAchievements();
void InstallMessages();
void InstallStory();
void InstallTasks();
void InstallNewGuide();
void InstallTutorial();
void InstallTexts();
void InstallSharing();
