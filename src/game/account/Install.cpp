#include "core/Steps.h"
#include "engine/Template.h"
#include "game/Features.h"
#include "game/account/AccountServices.h"
#include "game/account/AchievementSettingContent.h"
#include "game/account/BindPhoneMenu.h"
#include "game/account/ProblemReport.h"
#include "game/account/RedeemMenu.h"
#include "game/account/VerificationMenu.h"
#include "game/announcement/AnnouncementManager.h"
#include "game/announcement/AnnouncementMenu.h"
#include "game/social/OthersPlayerData.h"
#include "game/social/SocialPlayerData.h"

void InstallAccount() {
    GameManager::Install<AnnouncementManager>(BaseManagerKind::Announcement);
    Templates::Register<AnnouncementMenu>("AnnouncementMenu");
    Steps::Sample("Announcement/AnnouncementMenu", [] {
        const AnnouncementRef sample(Json::parse(R"({"announcementID": "sample", "title": "旅馆重新开张", "pageTitle": "重新开张", "content": ["1#大堂换了新地毯，快带猫咪来踩一踩。"]})"));
        AnnouncementManager::GetInstance().allAnnouncementDic.Set("sample", sample);
        return Args{};
    });
    Templates::Register<VerificationMenu>("VerificationMenu");
    Templates::Register<AchievementSettingContent>("AchievementSettingContent");
    Templates::Register<HelpView>("HelpView");
    Templates::Register<CommonSelectReportMenu>("CommonSelectReportMenu");
    Templates::Register<CommonUploadReportView>("CommonUploadReportView");
    Templates::Register<BindPhoneMenu>("BindPhoneMenu");
    Templates::Register<RedeemMenu>("RedeemMenu");
    PlayerDataManager::Install<OthersPlayerData>();
    PlayerDataManager::Install<SocialPlayerData>();
}
