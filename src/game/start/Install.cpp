/*
 * Registers the start screen's components under their names so that templates can build them,
 * sends the verification menu's refusals to a message box of the start screen, and creates the
 * session object that is kept across scenes.
 */
#include "engine/Template.h"
#include "game/Features.h"
#include "game/account/VerificationMenu.h"
#include "game/start/SessionScreens.h"
#include "game/start/UIEnterTip.h"
#include "game/start/UILogin.h"
#include "game/start/UILogo.h"
#include "game/start/UIStart.h"
#include "game/start/UIStartClearPanel.h"

void InstallStart() {
    Templates::Register<UIStart>("UIStart");
    Templates::Register<UILogo>("UILogo");
    Templates::Register<UIStartClearPanel>("UIStartClearPanel");
    Templates::Register<UIStartClearDoneMenu>("UIStartClearDoneMenu");
    Templates::Register<UIStartLogoutDoneMenu>("UIStartLogoutDoneMenu");
    Templates::Register<UIEnterTip>("UIEnterTip");
    Templates::Register<UILogin>("UILogin");
    VerificationMenu::onRefused = [](const std::string& why) {
        // With no start screen present, the reason is dropped.
        if (UIStart* start = UIStart::Current()) start->SetCommonMSGBoxOnLogoEnd("非常抱歉", why, BaseCommonMSGType(start), true);
    };
    GameObject& session = GameObject::Create("SessionScreens");
    session.KeepAcrossScenes();
    session.Add<SessionScreens>();
}
