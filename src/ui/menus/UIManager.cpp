#include "ui/menus/UIManager.h"

#include "core/GameManager.h"
#include "engine/Canvas.h"
#include "engine/Template.h"
#include "game/statistics/StatisticsHelper.h"
#include "game/tutorial/TutorialManager.h"
#include "lib/Log.h"

void UIManager::InitData() {
    assistCanvas_ = GameObject::FindInScenes("AssistCanvas");
    RegisterManager();
    for (const auto& [kind, entry] : allManagerDict)
        Guard("InitData of scene manager " + std::to_string(static_cast<int>(kind)), [&manager = *entry.manager] { manager.InitData(); });
    SetUI();
}

IBaseManager* UIManager::FindManager(SceneBaseManagerKind kind) const {
    const ManagerEntry* entry = allManagerDict.Find(kind);
    if (!entry) Log::Warning("SceneManager::GetBaseManager,场景并不存在此manager, 请确认是否注册该manager !!! " + std::to_string(static_cast<int>(kind)));
    return entry ? entry->manager : nullptr;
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
    if (!stack.empty() && stack.back()) Guard("DoOnPausing of " + stack.back()->Name_UI, [&] { stack.back()->DoOnPausing(menu); });
    menu->Object().SetAsLastSibling();
    Show(*menu, args);
    Log::Info("UIManager::PushUIPanel UIName:" + name);
    StatisticsHelper::SendUpdateLast_stayUI(name);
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

void UIManager::Show(UIBase& menu, const Args& args) {
    menu.SetActive(true);
    menu.showing_.Renew();
    Guard("DoOnEntering of " + menu.Name_UI, [&] { menu.DoOnEntering(args); });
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
    const bool empty = stack.empty() || !stack.back();
    StatisticsHelper::SendUpdateLast_stayUI(empty ? "Empty" : stack.back()->Name_UI);
    if (empty) return;
    UIBase& menu = *stack.back();
    if (!Owner(menu.Showing()).Alive()) menu.showing_.Renew();  // it was closed higher up in the stack, where it stood a second time
    menu.SetActive(true);
    menu.DoOnResuming();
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

void UIManager::PauseByTutorial() {
    UIBase* menu = GetUIBase("NewStoryMenu");
    if (!menu) return;
    menu->Object().SetAsFirstSibling();
    Show(*menu, {});
}
void UIManager::PopTutorial() {
    if (UIBase* menu = GetTutorialMenu()) menu->SetUnActive();
    auto* tutorial = GameManager::GetInstance().GetBaseManager<TutorialManager>(BaseManagerKind::Tutorial);
    if (tutorial && tutorial->CheckActToPlay(tutorial->currentBeginMark)) PauseByTutorial();
}
