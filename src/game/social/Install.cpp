/*
 * Makes the social part known to the program: it installs the data, registers the classes behind
 * the templates by name, and gives two menus arguments with which they can be opened as samples.
 */
#include "core/GameManager.h"
#include "core/Steps.h"
#include "engine/Template.h"
#include "game/Features.h"
#include "game/social/LeavingMessageMenu.h"
#include "game/social/PlayerDetailMenu.h"
#include "game/social/PlayerHead.h"
#include "game/social/SetNickNameMenu.h"
#include "game/social/SocialMenu.h"
#include "game/social/SocialPlayerData.h"
#include "ui/menus/UIConstant.h"

void InstallSocial() {
    PlayerDataManager::Install<SocialPlayerData>();
    Templates::Register<PlayerHead>("PlayerHead");
    Templates::Register<MyHead>("MyHead");
    Templates::Register<IdleCatDot>("IdleCatDot");
    Templates::Register<SocialMenu>("SocialMenu");
    Templates::Register<SocialFriendPanel>("SocialFriendPanel");
    Templates::Register<SocialAddPanel>("SocialAddPanel");
    Templates::Register<SocialMsgPanel>("SocialMsgPanel");
    Templates::Register<FInfoBar>("FInfoBar");
    Templates::Register<FMsgBar>("FMsgBar");
    Templates::Register<PlayerDetailMenu>("PlayerDetailMenu");
    Templates::Register<SetNickNameMenu>("SetNickNameMenu");
    Templates::Register<LeavingMessageMenu>("LeavingMessageMenu");
    // The id is a number here, as in LeavingMessageMenu, which opens the same menu from a writer's
    // head.
    Steps::Sample(UIConstant::UI_Menu_UserDetail, [] { return Args{20002}; });
    // Both are strings, because LeavingMessageMenu reads them as such: first the id of the board's
    // owner, then the name.
    Steps::Sample(UIConstant::UI_Menu_LeavingMessage, [] { return Args{"20004", "小满"}; });
}
