/*
 * Hooks the announcements into the game: the manager, the step that opens the menu by itself, the
 * menu's template and a sample for trying it out.
 */
#include "core/SceneManager.h"
#include "core/Steps.h"
#include "engine/Template.h"
#include "game/Features.h"
#include "game/announcement/AnnouncementMenu.h"
#include "game/messages/EntryQueue.h"
#include "ui/menus/UIConstant.h"

void InstallAnnouncement() {
    GameManager::Install<AnnouncementManager>();
    EntryQueue::Set(EntryQueue::Step::Announcement, [](const auto&) {
        // The panel is pushed only while something is still due to open by itself; otherwise the
        // step answers false.
        return AnnouncementManager::GetInstance().CheckNeedShow() && SceneManager::GetInstance().PushUIPanel(UIConstant::UI_Menu_Announcement);
    });
    Templates::Register<AnnouncementMenu>("AnnouncementMenu");
    Steps::Sample("Announcement/AnnouncementMenu", [] {
        const AnnouncementRef sample(Json::parse(R"({"announcementID": "sample", "title": "旅馆重新开张", "pageTitle": "重新开张", "content": ["1#大厅换了新地毯，快带猫咪来踩一踩。"]})"));
        // Put straight into the manager's list, so the menu finds an entry on entering and sends
        // no request.
        AnnouncementManager::GetInstance().allAnnouncementDic.Set("sample", sample);
        return Args{};
    });
}
