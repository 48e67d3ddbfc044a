/*
 * Ties the classes of the account pages to the names that templates know them by, so a renamed
 * class or template has to keep both sides alike.
 */
#include "engine/Template.h"
#include "game/Features.h"
#include "game/account/AccountServices.h"
#include "game/account/AchievementSettingContent.h"
#include "game/account/BindPhoneMenu.h"
#include "game/account/RedeemMenu.h"
#include "game/account/VerificationMenu.h"

void InstallAccount() {
    Templates::Register<VerificationMenu>("VerificationMenu");
    Templates::Register<AchievementSettingContent>("AchievementSettingContent");
    Templates::Register<HelpView>("HelpView");
    Templates::Register<BindPhoneMenu>("BindPhoneMenu");
    Templates::Register<RedeemMenu>("RedeemMenu");
}
