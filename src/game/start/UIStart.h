// The start screen: from launch until the hotel stands. Logo, server configuration, update, announcements, login, then the hotel's scene.
//
// Whatever goes wrong on the way ends in something that the player can choose: see OnLoginRefused, and the report button, which comes
// when a tip has not changed for a while.
#pragma once
#include <string>

#include "engine/GameObject.h"
#include "engine/Routine.h"
#include "ui/popups/CommonMSGBox.h"

class HotFixDownLoadMenu;
class HotFixDownloadFailMenu;
class OfflineAnnouncementMenu;
class UILogin;
enum class ServerState;
struct RealIdentity;

class UIStart : public Component {
public:
    static UIStart* Current();               // null outside the start scene
    void OnCreate() override;
    void OnDestroy() override;

    void OnLogoOver();
    void BeginStart();
    void DoCheckHotFix();                    // from the server configuration on
    void DoRecheckHotFix() { DoCheckHotFix(); }  // after a maintenance

    void SetTips(const std::string& content, bool isShowReportBtn = true);
    // Percentage: -1 for none. needSetTip: it follows the title, too.
    void SetButtomBarInfo(const std::string& title, int Percentage, bool needSetTip = true, bool isShowReportBtn = true);
    void HideBottomBar();
    void ShowBottomBar() { Need("BottomBar").SetActive(true); }
    void OnHotfix() { SetTips("正在下载热更资源，请稍等...", false); }
    void HotFixDone();
    void LoadVersionInfo();                  // and who plays

    // Waits for the logo's end; a later one takes its place.
    void SetCommonMSGBoxOnLogoEnd(const std::string& title, const std::string& content) { SetCommonMSGBoxOnLogoEnd(title, content, BaseCommonMSGType(this)); }
    void SetCommonMSGBoxOnLogoEnd(const std::string& title, const std::string& content, BaseCommonMSGType commonMSGType, bool authSetReport = false);
    void ReShowUILogin();

    bool isAnnouncementComplete = false;
    Ref<HotFixDownLoadMenu> hotFixDownLoadMenu;
    Ref<HotFixDownloadFailMenu> hotFixDownloadFailMenu;
    Ref<OfflineAnnouncementMenu> offlineAnnouncementMenu;

private:
    void BindButtons();
    void FollowSession();
    void OnLoginRefused(int code);
    void TryOnShow();
    void OnServerState(ServerState state);
    void AfterHotFix();
    void SetCustomerRd();
    void CheckAnnouncement();
    void ShowClearPanel();
    void ChooseLogin();
    void HideUILogin();
    void OnLoadingSuccess();
    void TryGoPlay();
    void CheckRealIdentity();
    void CheckRealName(const RealIdentity& identity);
    void PreGoPlay();
    Routine AsyncLoading();
    void SetLoadingPercentage(int percent);
    void ShowReportBtn();
    void OnClickReportBtn();

    Ref<GameObject> logo;
    Ref<UILogin> uiLogin;
    bool isLogoOver = false, isShown = false, isLoadDataSuccess = false, IsShowVerificationMenu = false;
    std::string tipWaitKey;                  // of the timer that will offer a report
    std::function<void()> queuedBox;         // until the logo's end
};
