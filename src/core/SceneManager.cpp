/*
 * Gives features one place to reach the loaded scene's menus, pop-ups and waiting overlay.
 * OnCreate has to run first: it publishes this object as the current one and finds the UIManager
 * to which the panel calls are passed on. Pop-ups are fetched by type instead and need no
 * instance. The waiting overlay follows a list of keys that its holders register and release, and
 * the lost connection is one such holder.
 */
#include "core/SceneManager.h"

#include <utility>

#include "core/GameManager.h"
#include "data/FMODSoundPlayer.h"
#include "data/FmodSoundPathConst.h"
#include "ui/popups/CommonLineTip.h"
#include "ui/popups/CommonMSGBox.h"
#include "ui/popups/CommonWarningTip.h"
#include "ui/popups/UpLoadingMenu.h"
#include "ui/popups/WaitingMenu.h"

namespace {
Ref<SceneManager> current;
}

SceneManager& SceneManager::GetInstance() { return *current; }
SceneManager* SceneManager::Current() { return current.Get(); }

void SceneManager::OnCreate() {
    // Set before InitData, so that whatever runs in there can already reach this scene through
    // GetInstance.
    current = this;
    CurrentSceneManager = &Object().Need<UIManager>();
    CurrentSceneManager->InitData();
}

void SceneManager::GoScene(Scene next) { GameManager::CurrentScene = next; }

UIBase* SceneManager::PushUIPanel(const std::string& name, const Args& args) { return CurrentSceneManager->PushUIPanel(name, args); }
void SceneManager::PopUIPanel() { CurrentSceneManager->PopUntilPanel("", false); }
void SceneManager::PopUIPanelWithName(const std::string& name) { CurrentSceneManager->PopTopUIPanelWithName(name); }
void SceneManager::PopUntilPanel(const std::string& name, bool openOneIfNotExist) { CurrentSceneManager->PopUntilPanel(name, openOneIfNotExist); }
void SceneManager::PopUIAndOpen(const std::string& oldName, const std::string& name, const Args& args) {
    CurrentSceneManager->PopUIAndOpen(oldName, name, args);
}
void SceneManager::OpenAnew(const std::string& name, const Args& args) { CurrentSceneManager->OpenAnew(name, args); }
UIBase* SceneManager::GetUIBase(const std::string& name) { return CurrentSceneManager->GetUIBase(name); }

void SceneManager::ShowCommonLineTip(const std::string& text) { PopUp<CommonLineTip>().DoShow(text); }
void SceneManager::ShowCommonLineTip(const std::string& text, SpritePtr icon) { PopUp<CommonLineTip>().DoShow(text, std::move(icon)); }
void SceneManager::ShowCommonLineTip(const std::string& text, const Owner& owner, std::function<void()> successCall) {
    PopUp<CommonLineTip>().DoShow(text, owner, std::move(successCall));
}
void SceneManager::ShowCommonMSGBox(const std::string& title, const std::string& content) { PopUp<CommonMSGBox>().ShowView(title, content); }
void SceneManager::ShowCommonMSGBox(const std::string& title, const std::string& content, const BaseCommonMSGType& options) {
    PopUp<CommonMSGBox>().ShowView(title, content, options);
}
void SceneManager::ShowCommonWarningTip(const std::string& title, const std::string& content, const Owner& owner, std::function<void()> onDone,
                                        std::function<void()> onCancle) {
    PopUp<CommonWarningTip>().ShowView(title, content, owner, std::move(onDone), std::move(onCancle));
}
void SceneManager::ShowUpLoading(bool waiting) {
    if (waiting) PopUp<UpLoadingMenu>().DoShow();
    else if (auto* overlay = FindPopUp<UpLoadingMenu>()) overlay->DoHide();
}

// The caller must keep the key and hand it back to UnRegistWaitingEvent, or the overlay stays up.
// Keys count up from 0, which leaves -1 free to mean "no key" in networkWaitingKey.
int SceneManager::RegistWaitingEvent() {
    static int lastKey = -1;  // unique for the run: a holder of an earlier scene can't release another's
    ls_WaitingEventKeys.push_back(++lastKey);
    CheckShowWaitingMenu();
    return lastKey;
}
// A key that is unknown or already released returns false and leaves the overlay as it is, so
// releasing twice does not take away another holder's block.
bool SceneManager::UnRegistWaitingEvent(int key) {
    const bool known = std::erase(ls_WaitingEventKeys, key) > 0;
    if (known) CheckShowWaitingMenu();
    return known;
}
// Brings the overlay in line with the list, so it has to run after each change of the keys. With 4
// and 5 held, releasing 4 keeps it shown and releasing 5 hides it.
void SceneManager::CheckShowWaitingMenu() const {
    if (ls_WaitingEventKeys.empty()) PopUp<WaitingMenu>().DoHide();
    else PopUp<WaitingMenu>().DoShow();
}
void SceneManager::DoShowWaitingNetwork() {
    // Repeated reports of a lost connection share one key, so a single DoHideWaitingNetwork ends
    // them all.
    if (networkWaitingKey < 0) networkWaitingKey = RegistWaitingEvent();
}
void SceneManager::DoHideWaitingNetwork() {
    // The member is back at -1 before the release runs, so a second hide finds nothing to release
    // and the next loss registers a new key.
    if (networkWaitingKey >= 0) UnRegistWaitingEvent(std::exchange(networkWaitingKey, -1));
}

void SceneManager::PlayCatVoice(bool gender) {
    FMODSoundPlayer::JustPlayOneShot(gender ? FmodSoundPathConst::fmodEvent_catMale : FmodSoundPathConst::fmodEvent_catFemale);
}
void SceneManager::PlayRedBeanVoic() { FMODSoundPlayer::JustPlayOneShot(FmodSoundPathConst::fmodEvent_sfx_LevelActivity_tap_1); }
