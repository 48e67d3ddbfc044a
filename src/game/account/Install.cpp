#include "core/GameManager.h"
#include "engine/Template.h"
#include "game/Features.h"
#include "game/account/AccountServices.h"
#include "game/account/AchievementSettingContent.h"
#include "game/account/BindPhoneMenu.h"
#include "game/account/ProblemReport.h"
#include "game/account/RedeemMenu.h"
#include "game/account/VerificationMenu.h"
#include "game/social/OthersPlayerData.h"
#include "game/tables/NewCommonLoader.h"

void InstallAccount() {
    Templates::Register<VerificationMenu>("VerificationMenu");
    Templates::Register<AchievementSettingContent>("AchievementSettingContent");
    Templates::Register<HelpView>("HelpView");
    Templates::Register<CommonSelectReportMenu>("CommonSelectReportMenu");
    Templates::Register<CommonUploadReportView>("CommonUploadReportView");
    Templates::Register<BindPhoneMenu>("BindPhoneMenu");
    Templates::Register<RedeemMenu>("RedeemMenu");
    PlayerDataManager::Install<OthersPlayerData>();
    NewCommonLoader::dropsToday = [](const std::string& refID) { return FindData<OthersPlayerData>() ? Data<OthersPlayerData>().GetDropOutItemCount(refID) : 0; };
    NewCommonLoader::askForDrop = [](const std::string& refID, int count, const Owner& owner, ReplyCall success, ReplyCall fail) {
        if (auto* services = FindData<OthersPlayerData>()) services->ReqGetDailyDropOut(refID, count, owner, std::move(success), std::move(fail));
    };
}
