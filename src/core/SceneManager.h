// The facade of the scene that is loaded now: every feature reaches menus and the scene's managers through it.
#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/GameObject.h"
#include "engine/Sprite.h"
#include "ui/menus/Args.h"
#include "ui/menus/UIManager.h"

struct BaseCommonMSGType;
enum class Scene;

class SceneManager : public Component {
public:
    static SceneManager& GetInstance();           // of the loaded scene; throws when there is none
    static SceneManager* Current();               // null while one scene gives way to another
    void OnCreate() override;

    static void GoScene(Scene next);              // what the loading screen loads; the caller loads that screen

    static bool HasMenu(const std::string& name) { return UIManager::HasMenu(name); }  // else a later version brings it
    UIBase* PushUIPanel(const std::string& name, const Args& args = {});
    void PopUIPanel();                            // the top one
    void PopUIPanelWithName(const std::string& name);
    void PopUntilPanel(const std::string& name, bool openOneIfNotExist);
    void PopUIAndOpen(const std::string& oldName, const std::string& name, const Args& args = {});
    void OpenAnew(const std::string& name, const Args& args = {});        // a push; what shows already opens anew, and all above it closes
    UIBase* GetUIBase(const std::string& name);   // created when needed
    UIBase* GetUIBaseWithoutCreate(const std::string& name) const { return CurrentSceneManager->GetUIBaseWaithoutCreate(name); }
    bool CheckUIBase(const std::string& name) const { return CurrentSceneManager->ContainUIBase(name); }
    UIBase* GetTutorialMenu() const { return CurrentSceneManager->GetTutorialMenu(); }
    bool IsShowMenu() const { return CurrentSceneManager->ShowMenu; }
    void SetShowMenu(bool show) { CurrentSceneManager->ShowMenu = show; }
    UIManager* GetCurrentSceneManager() const { return CurrentSceneManager.Get(); }
    template <class T>
    T* GetBaseManager(SceneBaseManagerKind kind) const { return CurrentSceneManager->GetBaseManager<T>(kind); }

    // The pop-ups that are raised everywhere, in short. All are reached by their type: PopUp<CommonLineTip>().
    static void ShowCommonLineTip(const std::string& text);
    static void ShowCommonLineTip(const std::string& text, SpritePtr icon);
    static void ShowCommonLineTip(const std::string& text, const Owner& owner, std::function<void()> successCall);
    static void ShowCommonMSGBox(const std::string& title, const std::string& content);
    static void ShowCommonMSGBox(const std::string& title, const std::string& content, const BaseCommonMSGType& options);
    static void ShowCommonWarningTip(const std::string& title, const std::string& content, const Owner& owner, std::function<void()> onDone,
                                     std::function<void()> onCancle = nullptr);
    static void ShowUpLoading(bool waiting);      // by the session: a request waits for its answer

    // Touches are blocked from the first key to the last release, whoever holds them.
    int RegistWaitingEvent();
    bool UnRegistWaitingEvent(int key);
    void DoShowWaitingNetwork();                  // the one key that stands for a lost connection
    void DoHideWaitingNetwork();

    static void PlayCatVoice(bool gender);        // true: a tomcat
    static void PlayRedBeanVoic();

private:
    void CheckShowWaitingMenu() const;
    Ref<UIManager> CurrentSceneManager;
    std::vector<int> ls_WaitingEventKeys;
    int networkWaitingKey = -1;
};
