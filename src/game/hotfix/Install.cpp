/*
 * Registers the screens of the update and of the maintenance notice as templates; HotfixManager
 * makes its progress strip from the name UIHotfix given here.
 */
#include "engine/Template.h"
#include "game/Features.h"
#include "game/hotfix/HotFixDownLoadMenu.h"
#include "game/hotfix/HotFixDownloadFailMenu.h"
#include "game/hotfix/OfflineAnnouncementMenu.h"
#include "game/hotfix/UIHotfix.h"

void InstallHotfix() {
    Templates::Register<HotFixDownLoadMenu>("HotFixDownLoadMenu");
    Templates::Register<HotFixDownloadFailMenu>("HotFixDownloadFailMenu");
    Templates::Register<OfflineAnnouncementMenu>("OfflineAnnouncementMenu");
    Templates::Register<UIHotfix>("UIHotfix");
}
