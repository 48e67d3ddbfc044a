/*
 * Ties the menu, its home and detail pages and the list row to the names by which Templates knows
 * them, the same as their class names.
 */
#include "engine/Template.h"
#include "game/Features.h"
#include "game/achievements/AchievementDetailContent.h"
#include "game/achievements/AchievementHomeContent.h"
#include "game/achievements/AchievementMenu.h"

void InstallAchievements() {
    Templates::Register<AchievementMenu>("AchievementMenu");
    Templates::Register<AchievementHomeContent>("AchievementHomeContent");
    Templates::Register<AchievementDetailContent>("AchievementDetailContent");
    Templates::Register<AchievementDetailItem>("AchievementDetailItem");
}
