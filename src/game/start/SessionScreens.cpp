/*
 * Mirrors the network session onto whatever scene is current: the waiting sign, the sign of a lost
 * connection, and a box once the session has ended. Show runs at each scene load and at each
 * change the session reports, and reads the whole state anew. While the connection stays lost, a
 * repeating timer calls OfferWayOut, which lets the player return to the start.
 */
#include "game/start/SessionScreens.h"

#include "core/GameManager.h"
#include "core/SceneManager.h"
#include "core/TimeUtils.h"
#include "engine/Scenes.h"
#include "net/GameKbeManager.h"
#include "net/SessionTimes.h"
#include "ui/popups/CommonMSGBox.h"

namespace {
void Relogin() { GameManager::GetInstance().Relogin(); }
}  // namespace

void SessionScreens::OnCreate() {
    Scenes::Loaded().Add(this, [this] {
        GameKbeManager::GetInstance().onChanged.Set(this, [this] { Show(); });
        Show();
    });
}

void SessionScreens::Show() {
    const GameKbeManager& session = GameKbeManager::GetInstance();
    // Handled before the scene is looked up, so the timer follows the session between scenes too.
    // An interval already running is kept: further changes during the same loss don't put the
    // question off.
    if (!session.IsLost()) TimeUtils::GetInstance().RemoveInterval(wayOutKey);
    else if (!TimeUtils::GetInstance().Contains(wayOutKey))
        wayOutKey = TimeUtils::GetInstance().AddInterval(this, [this](int) { OfferWayOut(); }, {.time = SessionTimes::wayOut, .isIgnoreTimeScale = true});
    SceneManager* scene = SceneManager::Current();
    if (!scene) return;  // the next scene has one
    SceneManager::ShowUpLoading(session.ShowsWaiting());
    session.IsLost() ? scene->DoShowWaitingNetwork() : scene->DoHideWaitingNetwork();
    if (!session.Ended()) return;
    BaseCommonMSGType options(this);
    options.successCall = Relogin;
    options.bgCall = [] {};
    options.autoClose = false;
    SceneManager::ShowCommonMSGBox(session.Ended()->title, session.Ended()->content, options);
}

// Another box keeps its place: somebody may wait for its answer, and this question comes again.
void SessionScreens::OfferWayOut() {
    const auto* box = FindPopUp<CommonMSGBox>();
    if (!SceneManager::Current() || (box && box->Object().ActiveSelf())) return;
    BaseCommonMSGType options(this);
    options.successCall = Relogin;
    options.cancleCall = options.bgCall = [] {};
    options.stillTrue = [] { return GameKbeManager::GetInstance().IsLost(); };
    SceneManager::ShowCommonMSGBox("网络断开啦", "旅馆还没有连上网络，正在继续尝试~\n不想再等，先回到开始界面吗？", options);
}
