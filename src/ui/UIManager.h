// A scene's menus: one stack of open ones for each canvas. A menu is created on its first opening and used again.
#pragma once
#include <map>
#include <string>
#include <vector>

#include "ui/UIBase.h"

class UIManager : public Component {
public:
    void OnDestroy() override;
    virtual void InitData();                    // an empty stack; scenes push their first menu

    UIBase* PushUIPanel(const std::string& name, const Args& args);
    void PopTopUIPanelWithName(const std::string& name);
    void PopUntilPanel(const std::string& name, bool openOneIfNotExist);  // "": pops one
    void PopUIAndOpen(const std::string& oldName, const std::string& name, const Args& args);
    UIBase* GetUIBase(const std::string& name);                           // created when needed
    UIBase* GetUIBaseWaithoutCreate(const std::string& name) const;
    bool ContainUIBase(const std::string& name) const { return GetUIBaseWaithoutCreate(name) != nullptr; }
    bool IsTopUIBase(const std::string& name) const;
    void PauseTopUIPanel_Main();
    void ResumeTopUIPanel_Main();

    bool ShowMenu = false;                      // a menu covers the scene: its touch handling rests

private:
    using Stack = std::vector<Ref<UIBase>>;
    Stack& Current();
    Stack* HoldingOnTop(const std::string& name);
    void Pop(Stack& stack);
    static void Resume(Stack& stack);

    Ref<GameObject> assistCanvas_;
    std::map<UIBase::CanvasType, Stack> UIStack;
    std::map<std::string, Ref<UIBase>> currentMenuDict;
};
