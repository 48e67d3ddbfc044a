// The facade of the scene that is loaded now: every feature reaches menus, the scene's managers and common pop-ups through it.
#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "engine/GameObject.h"
#include "engine/Sprite.h"
#include "ui/menus/Args.h"
#include "ui/menus/CommonMenu.h"
#include "ui/menus/UIManager.h"

class BugView;
class CommonAniMenu;
class CommonBuyItem;
class CommonCatLevelUpMenu;
class CommonCatTagMenu;
class CommonErrorMenu;
class CommonLineTip;
class CommonMSGBox;
class CommonShowRewardMenu;
class CommonUseItemMenu;
class CommonWarningTip;
class CommonShutdownTip;
class UINewsBox;
class UpLoadingMenu;
class VerificationMenu;
class WaitingMenu;
struct BuyItemOffer;
struct RealIdentity;
enum class Scene;

class SceneManager : public Component {
public:
    static SceneManager& GetInstance();           // of the loaded scene; throws when there is none
    static SceneManager* Current();               // null while one scene gives way to another
    void OnCreate() override;

    static void GoScene(Scene next);              // what the loading screen loads; the caller loads that screen

    UIBase* PushUIPanel(const std::string& name, const Args& args = {});
    void PopUIPanel();                            // the top one
    void PopUIPanelWithName(const std::string& name);
    void PopUntilPanel(const std::string& name, bool openOneIfNotExist);
    void PopUIAndOpen(const std::string& oldName, const std::string& name, const Args& args = {});
    UIBase* GetUIBase(const std::string& name);   // created when needed
    UIBase* GetUIBaseWithoutCreate(const std::string& name) const { return CurrentSceneManager->GetUIBaseWaithoutCreate(name); }
    bool CheckUIBase(const std::string& name) const { return CurrentSceneManager->ContainUIBase(name); }
    UIBase* GetTutorialMenu() const { return CurrentSceneManager->GetTutorialMenu(); }
    bool IsShowMenu() const { return CurrentSceneManager->ShowMenu; }
    void SetShowMenu(bool show) { CurrentSceneManager->ShowMenu = show; }
    UIManager* GetCurrentSceneManager() const { return CurrentSceneManager.Get(); }
    template <class T>
    T* GetBaseManager(SceneBaseManagerKind kind) const { return CurrentSceneManager->GetBaseManager<T>(kind); }

    // The common pop-ups: made on the first use in a scene, in front whenever they are fetched. One that was made to pause the top
    // menu always does.
    CommonLineTip& GetCommonLineTip();
    CommonMSGBox& GetCommonMSGBox(bool needPause);
    CommonMSGBox& GetUsingMSGBox() { return GetCommonMSGBox(false); }
    CommonWarningTip& GetCommonWarningTip(bool needPause);
    CommonErrorMenu& GetCommonErrorMenu(bool needPause = true);
    BugView& GetBugView();
    CommonAniMenu& GetCommonAniMenu();
    CommonShowRewardMenu& GetCommonShowRewardMenu();
    CommonUseItemMenu& GetCommonUseItemMenu();
    CommonCatTagMenu& GetCommonCatTagMenu();
    CommonBuyItem& GetCommonBuyItem(bool needPause);
    CommonCatLevelUpMenu& GetCommonCatLevelUpMenu();

    void ShowCommonLineTip(const std::string& text, std::function<void()> successCall = nullptr, bool needBlock = false, bool showCat = true);
    void ShowCommonLineTip(const std::string& text, SpritePtr icon);
    void ShowCommonMSGBox(const std::string& title, const std::string& content, const BaseCommonMSGType& options = {}, bool needPause = true);
    void ShowCommonWarningTip(const std::string& title, const std::string& content, std::function<void()> onDone, std::function<void()> onCancle = nullptr,
                              bool needPause = true);
    // `onBuy` gets how many, and pays for them; `onBgExit` runs when nothing was bought, `onCancel` whenever the dialog closes.
    void ShowCommonBuyItem(const BuyItemOffer& offer, const Owner& owner, std::function<void(int count)> onBuy, bool needPause = true,
                           std::function<void()> onBgExit = nullptr);
    void ShowCommonBuyItem_MultiBuy(const BuyItemOffer& offer, int maxCount, const Owner& owner, std::function<void(int count)> onBuy,
                                    std::function<void()> onCancel = nullptr, bool needPause = true);
    UINewsBox& GetUINewsBox();
    void ShowUpLoading(bool waiting);             // by the session: a request waits for its answer
    void ShowNewsBox(const std::string& Info, const Args& args = {});  // see UINewsBox
    void DoShowNews(const std::string& Info, const Args& args = {});   // the same, but not into a story
    void DoShowDownLoad(const std::string& Info);
    void DoShowError(const Args& args) { PushUIPanel("ErrorBox", args); }
    static CommonShutdownTip& GetCommonShutdownTip();
    static void ShowCommonShutdownTip(std::int64_t shutdownTime);
    static void HideCommonShutdownTip();
    VerificationMenu& GetVerificationMenu();
    // Once it is known who plays. State 0: it was known before.
    void ShowVerificationMenu(const Owner& owner, std::function<void(int state, const RealIdentity&)> successCall, std::function<void(int)> failCall);

    // Touches are blocked from the first key to the last release, whoever holds them.
    int RegistWaitingEvent();
    bool UnRegistWaitingEvent(int key);
    void DoShowWaitingNetwork();                  // the one key that stands for a lost connection
    void DoHideWaitingNetwork();

    static void PlayCatVoice(bool gender);        // true: a tomcat
    static void PlayRedBeanVoic();

private:
    void CheckShowWaitingMenu();
    void BringToFront(GameObject& popUp);
    template <class T>
    T& GetCommonMenu(Ref<T>& known, const std::string& path, bool needPause);
    Ref<UIManager> CurrentSceneManager;
    Ref<CommonLineTip> commonLineTip;
    Ref<CommonMSGBox> commonMSGBox;
    Ref<CommonWarningTip> commonWarningTip;
    Ref<CommonErrorMenu> commonErrorMenu;
    Ref<BugView> bugView;
    Ref<CommonAniMenu> commonAniMenu;
    Ref<CommonShowRewardMenu> commonShowRewardMenu;
    Ref<CommonUseItemMenu> commonUseItemMenu;
    Ref<CommonCatTagMenu> commonCatTagMenu;
    Ref<CommonBuyItem> commonBuyItem;
    Ref<CommonCatLevelUpMenu> commonCatLevelUpMenu;
    Ref<WaitingMenu> waitingMenu;
    Ref<UINewsBox> uiNewsBox;
    Ref<UpLoadingMenu> upLoadingMenu;
    Ref<VerificationMenu> verificationMenu;
    std::vector<int> ls_WaitingEventKeys;
    int networkWaitingKey = -1;
};
