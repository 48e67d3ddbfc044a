#include "core/SceneManager.h"

#include <utility>

#include "core/GameManager.h"
#include "data/FMODSoundPlayer.h"
#include "data/FmodSoundPathConst.h"
#include "engine/Template.h"
#include "game/account/VerificationMenu.h"
#include "game/story/NewStoryManager.h"
#include "lib/Log.h"
#include "ui/popups/BugView.h"
#include "ui/popups/CommonAniMenu.h"
#include "ui/popups/CommonBuyItem.h"
#include "ui/popups/CommonCatLevelUpMenu.h"
#include "ui/popups/CommonCatTagMenu.h"
#include "ui/popups/CommonErrorMenu.h"
#include "ui/popups/CommonLineTip.h"
#include "ui/popups/CommonMSGBox.h"
#include "ui/popups/CommonShowRewardMenu.h"
#include "ui/popups/CommonShutdownTip.h"
#include "ui/popups/CommonUseItemMenu.h"
#include "ui/popups/CommonWarningTip.h"
#include "ui/popups/UINewsBox.h"
#include "ui/popups/UpLoadingMenu.h"
#include "ui/popups/WaitingMenu.h"

namespace {
Ref<SceneManager> current;
Ref<CommonShutdownTip> shutdownTip;
}

SceneManager& SceneManager::GetInstance() { return *current; }
SceneManager* SceneManager::Current() { return current.Get(); }

void SceneManager::OnCreate() {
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
UIBase* SceneManager::GetUIBase(const std::string& name) { return CurrentSceneManager->GetUIBase(name); }

template <class T>
T& SceneManager::GetCommonMenu(Ref<T>& known, const std::string& path, bool needPause) {
    if (!known) {
        GameObject* canvas = GameObject::FindInScenes("AssistCanvas");
        if (!canvas) canvas = GameObject::FindInScenes("Canvas");
        if (!canvas) throw std::runtime_error("该场景不包含AssistCanvas/Canvas 无法创建通弹窗！");
        GameObject* object = Templates::Instantiate(path, canvas);
        if (!object) throw std::runtime_error("no pop-up \"" + path + "\"");
        known = &object->Need<T>();
        known->InitData();
        if (needPause)
            known->InitAction([this] { CurrentSceneManager->PauseTopUIPanel_Main(); }, [this] { CurrentSceneManager->ResumeTopUIPanel_Main(); });
    }
    BringToFront(known->Object());
    return *known;
}

// Right below an open error dialog, so that whatever blocks the dialog blocks the pop-up too.
void SceneManager::BringToFront(GameObject& popUp) {
    popUp.SetAsLastSibling();
    if (!commonErrorMenu) return;
    const GameObject& error = commonErrorMenu->Object();
    if (&error != &popUp && error.ActiveSelf()) popUp.SetSiblingIndex(error.SiblingIndex());
}

CommonLineTip& SceneManager::GetCommonLineTip() { return GetCommonMenu(commonLineTip, "Common/CommonLineTip", true); }
CommonMSGBox& SceneManager::GetCommonMSGBox(bool needPause) { return GetCommonMenu(commonMSGBox, "CommonMSGBox", needPause); }
CommonWarningTip& SceneManager::GetCommonWarningTip(bool needPause) { return GetCommonMenu(commonWarningTip, "Common/CommonWarningTip", needPause); }
CommonErrorMenu& SceneManager::GetCommonErrorMenu(bool needPause) { return GetCommonMenu(commonErrorMenu, "Common/CommonErrorMenu", needPause); }
BugView& SceneManager::GetBugView() { return GetCommonMenu(bugView, "Common/BugView", true); }
CommonAniMenu& SceneManager::GetCommonAniMenu() { return GetCommonMenu(commonAniMenu, "UI/CommonAniMenu", false); }
CommonShowRewardMenu& SceneManager::GetCommonShowRewardMenu() { return GetCommonMenu(commonShowRewardMenu, "Common/CommonShowReward/CommonShowRwdMenu", true); }
CommonUseItemMenu& SceneManager::GetCommonUseItemMenu() { return GetCommonMenu(commonUseItemMenu, "Common/CommonUseItemMenu", false); }
CommonCatTagMenu& SceneManager::GetCommonCatTagMenu() { return GetCommonMenu(commonCatTagMenu, "Common/CommonCatTagMenu", false); }
CommonBuyItem& SceneManager::GetCommonBuyItem(bool needPause) { return GetCommonMenu(commonBuyItem, "Common/CommonBuyItem", needPause); }
CommonCatLevelUpMenu& SceneManager::GetCommonCatLevelUpMenu() {
    return GetCommonMenu(commonCatLevelUpMenu, "Common/CommonCatLevelUp/CommonCatLevelUp", true);
}

void SceneManager::ShowCommonLineTip(const std::string& text, std::function<void()> successCall, bool needBlock, bool showCat) {
    GetCommonLineTip().DoShow(text, std::move(successCall), needBlock, showCat);
}
void SceneManager::ShowCommonLineTip(const std::string& text, SpritePtr icon) { GetCommonLineTip().DoShow(text, std::move(icon)); }
void SceneManager::ShowCommonMSGBox(const std::string& title, const std::string& content, const BaseCommonMSGType& options, bool needPause) {
    GetCommonMSGBox(needPause).ShowView(title, content, options);
}

void SceneManager::ShowCommonWarningTip(const std::string& title, const std::string& content, std::function<void()> onDone, std::function<void()> onCancle,
                                        bool needPause) {
    GetCommonWarningTip(needPause).ShowView(title, content, std::move(onDone), std::move(onCancle));
}
UINewsBox& SceneManager::GetUINewsBox() { return GetCommonMenu(uiNewsBox, "NewsBox", true); }

void SceneManager::ShowCommonBuyItem(const BuyItemOffer& offer, const Owner& owner, std::function<void(int)> onBuy, bool needPause, std::function<void()> onBgExit) {
    GetCommonBuyItem(needPause).ShowView(offer, owner, {std::move(onBuy), nullptr, std::move(onBgExit)});
}
void SceneManager::ShowCommonBuyItem_MultiBuy(const BuyItemOffer& offer, int maxCount, const Owner& owner, std::function<void(int)> onBuy,
                                              std::function<void()> onCancel, bool needPause) {
    if (maxCount > 0) return GetCommonBuyItem(needPause).ShowView(offer, owner, {std::move(onBuy), std::move(onCancel)}, maxCount);
    ShowCommonLineTip("无剩余兑换次数！");
    if (onCancel) onCancel();
}

void SceneManager::ShowNewsBox(const std::string& Info, const Args& args) { GetUINewsBox().DoOnEntering(Info, args); }
void SceneManager::DoShowNews(const std::string& Info, const Args& args) {
    const auto* stories = GameManager::GetInstance().GetBaseManager<NewStoryManager>(BaseManagerKind::NewStory);
    if (!stories || !stories->isPlayingStory) ShowNewsBox(Info, args);
}
void SceneManager::DoShowDownLoad(const std::string& Info) { GetUINewsBox().SetNeedDownload(Info); }

// It stands above all pop-ups, on the canvas that every scene shares: it stays while they change.
CommonShutdownTip& SceneManager::GetCommonShutdownTip() {
    if (!shutdownTip) {
        GameObject* top = GameObject::FindInScenes("TopCanvas");
        if (!top) throw std::runtime_error("no TopCanvas for the shutdown's banner");
        shutdownTip = &top->Need<CommonShutdownTip>("CommonShutdownTip");
        shutdownTip->InitData();
    }
    return *shutdownTip;
}
void SceneManager::ShowCommonShutdownTip(std::int64_t shutdownTime) { GetCommonShutdownTip().DoShow(shutdownTime); }
void SceneManager::HideCommonShutdownTip() { GetCommonShutdownTip().DoHide(); }

VerificationMenu& SceneManager::GetVerificationMenu() { return GetCommonMenu(verificationMenu, "Common/Verification/VerificationMenu", true); }
void SceneManager::ShowVerificationMenu(const Owner& owner, std::function<void(int, const RealIdentity&)> successCall, std::function<void(int)> failCall) {
    VerificationMenu& form = GetVerificationMenu();
    form.InitEvent(owner, std::move(successCall), std::move(failCall));
    form.DoShow();
}

int SceneManager::RegistWaitingEvent() {
    static int lastKey = -1;  // unique for the run: a holder of an earlier scene can't release another's
    ls_WaitingEventKeys.push_back(++lastKey);
    CheckShowWaitingMenu();
    return lastKey;
}
bool SceneManager::UnRegistWaitingEvent(int key) {
    const bool known = std::erase(ls_WaitingEventKeys, key) > 0;
    if (known) CheckShowWaitingMenu();
    return known;
}
// Fetched only to be shown: a further holder must not cover what has opened above the overlay since.
void SceneManager::CheckShowWaitingMenu() {
    const bool showing = waitingMenu && waitingMenu->IsShowing();
    if (ls_WaitingEventKeys.empty() == !showing) return;
    if (showing) waitingMenu->DoHide();
    else GetCommonMenu(waitingMenu, "Common/WaitingMenu", false).DoShow();
}
void SceneManager::ShowUpLoading(bool waiting) {
    const bool showing = upLoadingMenu && upLoadingMenu->IsShowing();
    if (waiting == showing) return;
    if (showing) upLoadingMenu->DoHide();
    else GetCommonMenu(upLoadingMenu, "Common/UpLoadingMenu", false).DoShow();
}
void SceneManager::DoShowWaitingNetwork() {
    if (networkWaitingKey < 0) networkWaitingKey = RegistWaitingEvent();
}
void SceneManager::DoHideWaitingNetwork() {
    if (networkWaitingKey >= 0) UnRegistWaitingEvent(std::exchange(networkWaitingKey, -1));
}

void SceneManager::PlayCatVoice(bool gender) {
    FMODSoundPlayer::JustPlayOneShot(gender ? FmodSoundPathConst::fmodEvent_catMale : FmodSoundPathConst::fmodEvent_catFemale);
}
void SceneManager::PlayRedBeanVoic() { FMODSoundPlayer::JustPlayOneShot(FmodSoundPathConst::fmodEvent_sfx_LevelActivity_tap_1); }
