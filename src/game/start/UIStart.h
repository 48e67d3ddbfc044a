// The start screen: from launch until the hotel stands.
#pragma once
#include <string>

#include "engine/GameObject.h"

class HotFixDownLoadMenu;
class HotFixDownloadFailMenu;
class OfflineAnnouncementMenu;

class UIStart : public Component {
public:
    static UIStart* Current();               // null outside the start scene
    void OnCreate() override;

    void SetTips(const std::string& content, bool isShowReportBtn = true);
    // Percentage: -1 for none. needSetTip: it follows the title, too.
    void SetButtomBarInfo(const std::string& title, int Percentage, bool needSetTip = true, bool isShowReportBtn = true);
    void OnHotfix() { SetTips("正在下载热更资源，请稍等...", false); }
    void HotFixDone() { SetTips("热更结束", false); }
    void DoRecheckHotFix();                  // after a maintenance: everything from the server's address on

    Ref<HotFixDownLoadMenu> hotFixDownLoadMenu;
    Ref<HotFixDownloadFailMenu> hotFixDownloadFailMenu;
    Ref<OfflineAnnouncementMenu> offlineAnnouncementMenu;
};
