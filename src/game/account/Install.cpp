#include "engine/Template.h"
#include "game/Features.h"
#include "game/account/VerificationMenu.h"
#include "game/social/OthersPlayerData.h"
#include "game/social/SocialPlayerData.h"

void InstallAccount() {
    Templates::Register<VerificationMenu>("VerificationMenu");
    PlayerDataManager::Install<OthersPlayerData>();
    PlayerDataManager::Install<SocialPlayerData>();
}
