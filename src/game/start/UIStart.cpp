#include "game/start/UIStart.h"

#include "engine/Controls.h"
#include "engine/Text.h"
#include "game/hotfix/HotFixDownLoadMenu.h"
#include "game/hotfix/HotFixDownloadFailMenu.h"
#include "game/hotfix/HotfixManager.h"
#include "game/hotfix/OfflineAnnouncementMenu.h"

namespace {
Ref<UIStart> current;
}

UIStart* UIStart::Current() { return current.Get(); }

void UIStart::OnCreate() {
    current = this;
    hotFixDownLoadMenu = Find<HotFixDownLoadMenu>("HotFixDownLoadMenu");
    hotFixDownloadFailMenu = Find<HotFixDownloadFailMenu>("HotFixDownloadFailMenu");
    offlineAnnouncementMenu = Find<OfflineAnnouncementMenu>("OfflineAnnouncementMenu");
    hotFixDownLoadMenu->InitData(*this);
    hotFixDownloadFailMenu->InitData(*this);
    offlineAnnouncementMenu->InitData(*this);
}

void UIStart::SetTips(const std::string& content, bool) {
    Need("BottomBar").SetActive(true);
    Need<Text>("BottomBar/Tips").SetText(content);
}

void UIStart::SetButtomBarInfo(const std::string& title, int Percentage, bool needSetTip, bool isShowReportBtn) {
    SetTips(needSetTip && Percentage >= 0 ? title + "  " + std::to_string(Percentage) + "%" : title, isShowReportBtn);
    Need<Slider>("BottomBar/Slider").SetSilently(static_cast<float>(std::max(0, Percentage)));
}

void UIStart::DoRecheckHotFix() { HotfixManager::GetInstance().Again(); }
