#include "ui/UIManager.h"

#include "engine/Canvas.h"
#include "engine/Template.h"
#include "lib/Log.h"

// A new start in the same scene removes the menus that this manager made.
void UIManager::OnDestroy() {
    for (const auto& [name, menu] : currentMenuDict)
        if (menu) menu->Object().Destroy();
}

void UIManager::InitData() {
    OnDestroy();
    ShowMenu = false;
    for (auto& [canvas, stack] : UIStack) stack.clear();  // kept: a menu's exit may be what starts anew
    currentMenuDict.clear();
    assistCanvas_ = GameObject::FindInScenes("AssistCanvas");
}

UIBase* UIManager::GetUIBaseWaithoutCreate(const std::string& name) const {
    const auto found = currentMenuDict.find(name);
    return found == currentMenuDict.end() ? nullptr : found->second.Get();
}

UIBase* UIManager::GetUIBase(const std::string& name) {
    if (UIBase* known = GetUIBaseWaithoutCreate(name)) return known;
    const GameObject* original = Templates::Load("UI/" + name);
    const UIBase* form = original ? original->Get<UIBase>() : nullptr;
    if (!form) {
        Log::Error("UIManager: there is no menu \"" + name + "\"");
        return nullptr;
    }
    GameObject* canvas = form->UICanvasType == UIBase::CanvasType::Assist && assistCanvas_ ? assistCanvas_.Get() : &Object();
    GameObject& object = GameObject::Clone(*original, canvas);
    object.name = name.substr(name.rfind('/') + 1);
    UIBase& menu = object.Need<UIBase>();
    menu.Name_UI = name;
    object.SetActive(false);  // opened by the push
    Guard("InitData of " + name, [&] { menu.DoInitData(); });
    currentMenuDict[name] = &menu;
    return &menu;
}

// Whatever a menu fails in, it comes onto its stack and takes touches in the end: the player can close it.
UIBase* UIManager::PushUIPanel(const std::string& name, const Args& args) {
    if (UIBase* open = GetUIBaseWaithoutCreate(name); open && open->Object().ActiveSelf()) {
        Log::Info("There is A Same UIPanel UIName:" + name);
        return open;
    }
    UIBase* menu = GetUIBase(name);
    if (!menu) return nullptr;
    Stack& stack = UIStack[menu->UICanvasType];
    if (!stack.empty() && stack.back()) stack.back()->DoOnPausing(menu);
    menu->Object().SetAsLastSibling();
    menu->SetActive(true);
    menu->showing_.Renew();
    Guard("DoOnEntering of " + name, [&] { menu->DoOnEntering(args); });
    Log::Info("UIManager::PushUIPanel UIName:" + name);
    stack.emplace_back(menu);
    menu->Object().GetOrAdd<CanvasGroup>().interactable = false;
    const auto arrived = [menu = Ref<UIBase>(menu)] {
        if (!menu) return;
        menu->Object().GetOrAdd<CanvasGroup>().interactable = true;
        Guard("DoAfterEntering of " + menu->Name_UI, [&] { menu->DoAfterEntering(); });
    };
    if (!Guard("DoEnteringAnimation of " + name, [&] { menu->DoEnteringAnimation(arrived); })) arrived();
    return menu;
}

UIManager::Stack& UIManager::Current() {
    Stack& assist = UIStack[UIBase::CanvasType::Assist];
    return assist.empty() ? UIStack[UIBase::CanvasType::Main] : assist;
}

// The stack with that menu on top: the current one, else the main one below it.
UIManager::Stack* UIManager::HoldingOnTop(const std::string& name) {
    for (Stack* stack : {&Current(), &UIStack[UIBase::CanvasType::Main]})
        if (!stack->empty() && stack->back() && stack->back()->Name_UI == name) return stack;
    return nullptr;
}

void UIManager::Pop(Stack& stack) {
    const Ref<UIBase> menu = stack.back();
    stack.pop_back();
    if (!menu) return;
    Log::Info("UIManager::POPUIPanel: " + menu->Name_UI);
    menu->SetUnActive();
}

void UIManager::Resume(Stack& stack) {
    if (stack.empty() || !stack.back()) return;
    stack.back()->SetActive(true);
    stack.back()->DoOnResuming();
}

void UIManager::PopTopUIPanelWithName(const std::string& name) {
    Stack* stack = HoldingOnTop(name);
    if (!stack) return;
    Pop(*stack);
    Resume(*stack);
}

void UIManager::PopUntilPanel(const std::string& name, bool openOneIfNotExist) {
    Stack& stack = Current();
    if (stack.empty()) return;
    if (name.empty()) {
        if (&stack == &UIStack[UIBase::CanvasType::Main] && stack.size() == 1) {
            Log::Warning("POP UI FAIL ! CAN NOT POP THE BASIC UIPANEL");
            return;
        }
        Pop(stack);
        return Resume(stack);
    }
    while (!stack.empty() && stack.back() && stack.back()->Name_UI != name) {
        if (stack.size() == 1) {
            if (openOneIfNotExist) {
                PushUIPanel(name, {});
                return;
            }
            break;
        }
        Pop(stack);
    }
    Resume(stack);
}

void UIManager::PopUIAndOpen(const std::string& oldName, const std::string& name, const Args& args) {
    Stack* stack = HoldingOnTop(oldName);
    if (!stack) return;
    Pop(*stack);
    PushUIPanel(name, args);
}

bool UIManager::IsTopUIBase(const std::string& name) const {
    const auto main = UIStack.find(UIBase::CanvasType::Main);
    return main != UIStack.end() && !main->second.empty() && main->second.back() && main->second.back()->Name_UI == name;
}
void UIManager::PauseTopUIPanel_Main() {
    const Stack& main = UIStack[UIBase::CanvasType::Main];
    if (!main.empty() && main.back()) main.back()->DoOnPausing(nullptr);
}
void UIManager::ResumeTopUIPanel_Main() {
    const Stack& main = UIStack[UIBase::CanvasType::Main];
    if (!main.empty() && main.back()) main.back()->DoOnResuming();
}
