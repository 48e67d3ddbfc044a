#include "core/SceneManager.h"

#include "engine/Template.h"
#include "lib/Log.h"
#include "ui/CommonLineTip.h"
#include "ui/CommonMSGBox.h"
#include "ui/UIManager.h"

namespace {
Ref<SceneManager> current;
}

SceneManager& SceneManager::GetInstance() { return *current; }

void SceneManager::OnCreate() {
    current = this;
    CurrentSceneManager = &Object().Add<UIManager>();
    CurrentSceneManager->InitData();
}

UIBase* SceneManager::PushUIPanel(const std::string& name, const Args& args) { return CurrentSceneManager->PushUIPanel(name, args); }
void SceneManager::PopUIPanel() { CurrentSceneManager->PopUntilPanel("", false); }
void SceneManager::PopUIPanelWithName(const std::string& name) { CurrentSceneManager->PopTopUIPanelWithName(name); }
void SceneManager::PopUntilPanel(const std::string& name, bool openOneIfNotExist) { CurrentSceneManager->PopUntilPanel(name, openOneIfNotExist); }
void SceneManager::PopUIAndOpen(const std::string& oldName, const std::string& name, const Args& args) {
    CurrentSceneManager->PopUIAndOpen(oldName, name, args);
}
UIBase* SceneManager::GetUIBase(const std::string& name) { return CurrentSceneManager->GetUIBase(name); }

// Created on its first use, and in front whenever it is fetched. `needPause` counts at its creation only.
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
    known->Object().SetAsLastSibling();
    return *known;
}

void SceneManager::ShowCommonLineTip(const std::string& text, std::function<void()> successCall, bool needBlock, bool showCat) {
    GetCommonMenu(commonLineTip, "Common/CommonLineTip", true).DoShow(text, std::move(successCall), needBlock, showCat);
}
void SceneManager::ShowCommonMSGBox(const std::string& title, const std::string& content, const BaseCommonMSGType& options, bool needPause) {
    GetCommonMenu(commonMSGBox, "CommonMSGBox", needPause).ShowView(title, content, options);
}
