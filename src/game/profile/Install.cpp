/*
 * Makes the profile feature known to the engine. One player data class goes to PlayerDataManager,
 * and the menus, boards and components become templates.
 */
#include "engine/Template.h"
#include "game/Features.h"
#include "game/profile/FameBoard.h"
#include "game/profile/FameEffectAnimation.h"
#include "game/profile/FameMenu.h"
#include "game/profile/IdentityMenu.h"
#include "game/profile/PersonalDecorationPlayerData.h"
#include "game/profile/SPI_Boards.h"
#include "game/profile/SetPlayerIconMenu.h"

void InstallProfile() {
    PlayerDataManager::Install<PersonalDecorationPlayerData>();
    // The text is written by hand and not derived from the class, so renaming a class leaves its
    // template under the old name until the string is changed too.
    Templates::Register<SetPlayerIconMenu>("SetPlayerIconMenu");
    Templates::Register<SPI_AvatarBoard>("SPI_AvatarBoard");
    Templates::Register<SPI_FrameBoard>("SPI_FrameBoard");
    Templates::Register<SPI_TitleBoard>("SPI_TitleBoard");
    Templates::Register<SPI_TapEffectBoard>("SPI_TapEffectBoard");

    Templates::Register<FameMenu>("FameMenu");
    Templates::Register<IdentityMenu>("IdentityMenu");
    Templates::Register<AchievementInfoPageManager>("AchievementInfoPageManager");
    Templates::Register<FameBoard>("FameBoard");
    Templates::Register<HubSettingBoard>("HubSettingBoard");
    Templates::Register<FameEffectAnimation>("FameEffectAnimation");
    Templates::Register<ShowFameComponent>("ShowFameComponent");
}
