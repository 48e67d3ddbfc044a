#include "engine/Template.h"
#include "game/Features.h"
#include "game/account/VerificationMenu.h"
#include "game/announcement/AnnouncementManager.h"
#include "game/announcement/AnnouncementMenu.h"
#include "game/social/OthersPlayerData.h"

void InstallAccount() {
    GameManager::Install<AnnouncementManager>(BaseManagerKind::Announcement);
    Templates::Register<AnnouncementMenu>("AnnouncementMenu");
    Templates::Register<VerificationMenu>("VerificationMenu");
    PlayerDataManager::Install<OthersPlayerData>(PlayerDataKind::Others);
}
