/*
 * Keeps a scene's menus in one stack per canvas, Main and Assist, and builds each menu once, to be
 * used again. A push pauses the menu below, enters the new one, puts it on its stack and only then
 * plays the entrance. Closing runs the other way: Pop ends a showing, Resume brings back what was
 * uncovered, and TellClosed informs those who waited, in that order. A menu may stand on its stack
 * twice, but has one object, so its lower place is entered anew when uncovered. Story menus are
 * shown beside the stacks.
 */
#include "ui/menus/UIManager.h"

#include <algorithm>
#include <iterator>
#include <utility>

#include "core/ClientMessageConst.h"
#include "core/QEventSystem.h"
#include "core/SceneManager.h"
#include "data/FmodSoundManager.h"
#include "engine/App.h"
#include "engine/Canvas.h"
#include "engine/Controls.h"
#include "engine/ObjectTree.h"
#include "engine/Template.h"
#include "lib/Log.h"
#include "net/KbeConfigConst.h"
#include "sdk/StatisticsHelper.h"
#include "ui/menus/StoryHooks.h"
#include "ui/menus/UIConstant.h"
#include "ui/menus/Veil.h"
#include "ui/popups/CommonMSGBox.h"

namespace {
// The front one: what lies over a menu or within it closes before it, and while that can't be closed nothing below it is.
Button* WayBack(const GameObject& node, const UIBase* within = nullptr) {
    if (!node.ActiveInHierarchy()) return nullptr;
    // The inside of a menu is searched first without its exit buttons. If that finds nothing, the
    // search below goes over the same nodes again and may return the exit.
    if (const UIBase* menu = node.Get<UIBase>(); menu && menu != within)
        if (Button* way = WayBack(node, menu)) return way;
    // The last child is drawn in front, so it is asked first.
    for (int i = node.ChildCount() - 1; i >= 0; --i)
        if (Button* way = WayBack(node.Child(i), within)) return way;
    Button* button = node.Get<Button>();
    return button && !(within && within->IsExit(*button)) && button->back && button->interactable && Pointer::PlaceToTap(node) ? button : nullptr;
}
}  // namespace

void UIManager::InitData() {
    assistCanvas_ = GameObject::FindInScenes("AssistCanvas");
    RegisterManager();
    // Guarded one by one: a manager that fails doesn't keep the others from starting.
    for (const auto& [kind, entry] : allManagerDict)
        Guard("InitData of scene manager " + std::to_string(static_cast<int>(kind)), [&manager = *entry.manager] { manager.InitData(); });
    QEventSystem::GetInstance().Register(KbeMessageKind::OnLoadingSuccess, this, [this](int, const Json&) { TellNewData(); });
    for (const int event : {ClientMessageConst::DoStoreShowRwdSuccess, ClientMessageConst::LateDataRead})
        QEventSystem::GetInstance().Register(event, this, [this](int, const Json&) { TellNewData(); });
    SetUI();
}

IBaseManager* UIManager::FindManager(SceneBaseManagerKind kind) const {
    const ManagerEntry* entry = allManagerDict.Find(kind);
    if (!entry) Log::Warning("SceneManager::GetBaseManager,场景并不存在此manager, 请确认是否注册该manager !!! " + std::to_string(static_cast<int>(kind)));
    return entry ? entry->manager : nullptr;
}

UIBase* UIManager::GetUIBaseWaithoutCreate(const std::string& name) const {
    const auto found = currentMenuDict.find(name);
    // Also null when the entry is there but its menu is gone; GetUIBase then builds a new one in
    // its place.
    return found == currentMenuDict.end() ? nullptr : found->second.Get();
}

bool UIManager::HasMenu(const std::string& name) { return Templates::Exists("UI/" + name); }

UIBase* UIManager::GetUIBase(const std::string& name) {
    if (UIBase* known = GetUIBaseWaithoutCreate(name)) return known;
    const GameObject* original = HasMenu(name) ? Templates::Load("UI/" + name) : nullptr;
    const UIBase* form = original ? original->Get<UIBase>() : nullptr;
    if (!form) {
        Log::Warning("UIManager: there is no menu \"" + name + "\"");
        return nullptr;
    }
    // The template is asked for its canvas before it is cloned. A scene without an assist canvas
    // puts the menu under the manager's own object.
    GameObject* canvas = form->UICanvasType == UIBase::CanvasType::Assist && assistCanvas_ ? assistCanvas_.Get() : &Object();
    GameObject& object = GameObject::Clone(*original, canvas);
    // "CatPage/CatPageMenu" gives "CatPageMenu". Without a slash, rfind returns npos, which plus 1
    // wraps to 0, and the whole name stays.
    object.name = name.substr(name.rfind('/') + 1);
    UIBase& menu = object.Need<UIBase>();
    menu.Name_UI = name;
    Veil::Find(object);
    object.SetActive(false);  // opened by the push
    Guard("InitData of " + name, [&] { menu.DoInitData(); });
    // Reached even if InitData failed, so the menu is kept and not built again at the next push.
    currentMenuDict[name] = &menu;
    return &menu;
}

// Whatever a menu fails in, it comes onto its stack and takes touches in the end: the player can close it.
UIBase* UIManager::PushUIPanel(const std::string& name, const Args& args) {
    // A menu that is not closed yet is either leaving, in view, or hidden under a main panel. In
    // view it is returned as it is, and the new arguments are not used.
    if (UIBase* open = GetUIBaseWaithoutCreate(name); open && open->state_ != UIBase::State::Closed) {
        if (open->state_ != UIBase::State::Open) {
            Close(*open);  // it is just leaving: that is over now, and it comes anew
        } else if (open->Object().ActiveSelf() && !IsCovered(*open)) {
            Log::Info("There is A Same UIPanel UIName:" + name);
            return open;
        } else {
            open->SetUnActive();  // hidden further down, where it begins anew when the player comes back to it
        }
    }
    UIBase* menu = GetUIBase(name);
    if (!menu) {
        SceneManager::ShowCommonLineTip("这里还在装修，过些日子再来看看吧~");
        return nullptr;
    }
    Stack& stack = UIStack[menu->UICanvasType];
    if (UIBase* below = Top(stack); below && below->state_ != UIBase::State::Closed) Guard("DoOnPausing of " + below->Name_UI, [&] { below->DoOnPausing(menu); });
    // Noted on the covered entry before the new menu enters, as entering may change the music.
    // Resume takes it from there.
    if (!stack.empty()) stack.back().music = FmodSoundManager::GetInstance().PlayingBgm();
    menu->Object().SetAsLastSibling();
    // An exit asked for in DoOnEntering waits for this hold. Appear then returns early and drops
    // it, and the menu closes without an animation.
    Lock::Hold entering = Show(*menu, args);
    Log::Info("UIManager::PushUIPanel UIName:" + name);
    StatisticsHelper::SendUpdateLast_stayUI(name);
    // On the stack before Appear, because the menu may close in there and Close has to find its
    // entry.
    stack.push_back({menu, args});
    Appear(*menu, std::move(entering));
    return menu;
}

// Busy with entering, until the caller lets go.
Lock::Hold UIManager::Show(UIBase& menu, const Args& args) {
    menu.SetActive(true);
    // Begin comes before DoOnEntering, which needs an open state and a new showing to tie its
    // requests to.
    Lock::Hold entering = menu.Begin();
    Guard("DoOnEntering of " + menu.Name_UI, [&] { menu.DoOnEntering(args); });
    return entering;
}

void UIManager::Appear(UIBase& menu, Lock::Hold entering) {
    if (menu.state_ != UIBase::State::Open) return;  // it has nothing to show, and leaves
    menu.seen_ = true;
    // Copies of this callback share one hold through the pointer, so the first call frees it for
    // all. The owner stands for this showing: if the menu has closed before the animation ends,
    // DoAfterEntering is left out, even if it is open again by then.
    const auto arrived = [menu = Ref<UIBase>(&menu), showing = Owner(menu.Showing()), hold = std::make_shared<Lock::Hold>(std::move(entering))] {
        // Let go first, so that the menu takes touches, or begins an exit that was waiting, before
        // DoAfterEntering.
        hold->reset();
        if (showing.Alive()) Guard("DoAfterEntering of " + menu->Name_UI, [&] { menu->DoAfterEntering(); });
    };
    // An entrance that fails counts as finished; otherwise the hold would depend on a callback
    // that may never run.
    if (!Guard("DoEnteringAnimation of " + menu.Name_UI, [&] { menu.DoEnteringAnimation(arrived); })) arrived();
}

UIBase* UIManager::Top(const Stack& stack) { return stack.empty() ? nullptr : stack.back().menu.Get(); }
UIManager::Stack& UIManager::Current() {
    Stack& assist = UIStack[UIBase::CanvasType::Assist];
    // The assist stack goes first as long as anything stands on it.
    return assist.empty() ? UIStack[UIBase::CanvasType::Main] : assist;
}

// The stack with that menu on top: the current one, else the main one below it.
UIManager::Stack* UIManager::HoldingOnTop(const std::string& name) {
    for (Stack* stack : {&Current(), &UIStack[UIBase::CanvasType::Main]})
        if (const UIBase* top = Top(*stack); top && top->Name_UI == name) return stack;
    return nullptr;
}

void UIManager::Pop(Stack& stack) {
    // Copied, since pop_back destroys the entry. The stack must not be empty, and the caller still
    // has to call Resume or OpenInstead, and TellClosed.
    const Ref<UIBase> menu = stack.back().menu;
    stack.pop_back();
    if (!menu) return;
    Log::Info("UIManager::POPUIPanel: " + menu->Name_UI);
    menu->SetUnActive();
    closed_.push_back(menu);
}

// The player is with the top menu now. One that chooses no music hears again what played when it was covered.
void UIManager::Resume(Stack& stack) {
    UIBase* menu = Top(stack);
    StatisticsHelper::SendUpdateLast_stayUI(menu ? menu->Name_UI : "Empty");
    if (!menu) return;
    auto& sound = FmodSoundManager::GetInstance();
    // If the count changes while the menu is shown again, it has chosen music itself, and the
    // noted one is dropped.
    const int choices = sound.Choices();
    // Taken before ShowUncovered, which can change the stack and with it what back() refers to.
    const std::optional<std::string> music = std::exchange(stack.back().music, std::nullopt);
    ShowUncovered(stack);
    if (menu->state_ == UIBase::State::Open) Guard("DoOnResuming of " + menu->Name_UI, [&] { menu->DoOnResuming(); });
    if (!music || sound.Choices() != choices) return;
    music->empty() ? sound.StopBgmEvent() : sound.ChangeBgmEvent(*music);
}

// Who waited for a menu's end hears of it when the stack is in order again.
void UIManager::TellClosed() {
    // The list is emptied before the callbacks run: one that closes another menu starts a new
    // list, and nobody is told twice.
    for (const Ref<UIBase>& menu : std::exchange(closed_, {}))
        if (menu) menu->afterExit_.Give();
}

void UIManager::PopTopUIPanelWithName(const std::string& name) {
    Stack* stack = HoldingOnTop(name);
    if (!stack) return;
    Pop(*stack);
    Resume(*stack);
    TellClosed();
}

void UIManager::PopUntilPanel(const std::string& name, bool openOneIfNotExist) {
    Stack& stack = Current();
    if (stack.empty()) return;
    if (name.empty()) {
        // The last menu of the main stack stays, or the scene would be left without one.
        if (&stack == &UIStack[UIBase::CanvasType::Main] && stack.size() == 1) return Log::Warning("POP UI FAIL ! CAN NOT POP THE BASIC UIPANEL");
        Pop(stack);
    } else {
        // The bottom entry is never popped here. With A, B, C on the stack, "A" pops C and B. An
        // unknown "X" does the same, then opens on A if asked to, else A resumes.
        const auto elsewhere = [&] { return Top(stack) && Top(stack)->Name_UI != name; };
        while (stack.size() > 1 && elsewhere()) Pop(stack);
        if (openOneIfNotExist && elsewhere()) return OpenInstead(stack, name, {});
    }
    Resume(stack);
    TellClosed();
}

void UIManager::PopUIAndOpen(const std::string& oldName, const std::string& name, const Args& args) {
    Stack* stack = HoldingOnTop(oldName);
    if (!stack) return;
    Pop(*stack);
    OpenInstead(*stack, name, args);
}

void UIManager::OpenAnew(const std::string& name, const Args& args) {
    const UIBase* open = GetUIBaseWaithoutCreate(name);
    // Not in view anywhere, so there is nothing to take down and a plain push will do.
    if (!open || !open->Object().ActiveSelf()) return void(PushUIPanel(name, args));
    Stack& stack = UIStack[open->UICanvasType];
    while (stack.size() > 1 && Top(stack) != open) Pop(stack);
    if (Top(stack) == open) Pop(stack);
    OpenInstead(stack, name, args);
}

// What was uncovered shows again, unless the new menu hides it at once.
void UIManager::OpenInstead(Stack& stack, const std::string& name, const Args& args) {
    const UIBase* next = GetUIBase(name);
    // A main panel on the same stack would hide the uncovered menu at once, so resuming is
    // skipped. If the new menu doesn't exist, resuming is what keeps the screen from staying
    // empty.
    if (!next || next->UIType != UIBase::Type::MainPanel || &UIStack[next->UICanvasType] != &stack) Resume(stack);
    PushUIPanel(name, args);
    TellClosed();
}

// Wherever it stands: another menu may have come over it while it was leaving.
void UIManager::Close(UIBase& menu) {
    for (auto& [canvas, stack] : UIStack) {
        // From the top down, so that of two places the front one goes.
        const auto place = std::ranges::find(stack.rbegin(), stack.rend(), &menu, [](const Entry& entry) { return entry.menu.Get(); });
        if (place == stack.rend()) continue;
        if (place == stack.rbegin()) return PopTopUIPanelWithName(menu.Name_UI);
        // A reverse iterator's base() is one element further on. With A, B, C and place at B,
        // place.base() is C, and that of the next one is B, the entry to erase.
        stack.erase(std::next(place).base());
        menu.SetUnActive();
        // The erased menu may have been the main panel that hid those below it.
        ShowUncovered(stack);
        break;
    }
    if (menu.state_ != UIBase::State::Closed) menu.SetUnActive();  // it is on no stack
    closed_.emplace_back(&menu);
    TellClosed();
}
// The front main panel and what stands on it. One that was closed higher up, where it stood a second time, is entered anew, below the others.
void UIManager::ShowUncovered(const Stack& stack) {
    std::size_t place = stack.size();
    // Goes down to the nearest main panel, or to the bottom. For main, overlay, main, overlay it
    // stops at index 2, and the loop below shows 2 and 3.
    while (place > 0 && stack[--place].menu && stack[place].menu->UIType != UIBase::Type::MainPanel) {}
    for (bool isAnew = false; place < stack.size(); ++place) {  // a menu that finds nothing to show leaves the stack meanwhile
        UIBase* menu = stack[place].menu.Get();
        if (!menu) continue;
        const bool wasClosed = menu->state_ == UIBase::State::Closed;
        isAnew = isAnew || wasClosed;
        // Once one is entered anew it moves to the front, so those above it have to follow to keep
        // the stack's order on screen.
        if (isAnew) menu->Object().SetAsLastSibling();
        // The arguments are copied because the stack, and the entry with them, may change while
        // the menu enters.
        if (wasClosed) Appear(*menu, Show(*menu, Args(stack[place].args)));
        else menu->SetActive(true);
    }
}
// An overlay between two main panels keeps the lower one active.
bool UIManager::IsCovered(const UIBase& menu) const {
    const auto stack = UIStack.find(menu.UICanvasType);
    if (stack == UIStack.end()) return false;
    // Stops at the menu's own entry, so a main panel doesn't cover itself.
    for (auto entry = stack->second.rbegin(); entry != stack->second.rend() && entry->menu.Get() != &menu; ++entry)
        if (entry->menu && entry->menu->UIType == UIBase::Type::MainPanel) return true;
    return false;
}

UIBase* UIManager::Top(UIBase::CanvasType canvas) const {
    const auto stack = UIStack.find(canvas);
    return stack == UIStack.end() ? nullptr : Top(stack->second);
}
bool UIManager::IsTopUIBase(const std::string& name) const {
    const UIBase* top = Top(UIBase::CanvasType::Main);
    return top && top->Name_UI == name;
}
bool UIManager::IsTop(const UIBase& menu) const {
    const UIBase* assist = Top(UIBase::CanvasType::Assist);
    // The same precedence as in Current: while an assist menu is open, no main one counts as top.
    return (assist ? assist : Top(UIBase::CanvasType::Main)) == &menu;
}
void UIManager::GoBack() {
    // During a story the back key does nothing.
    if (storyHooks.isPlaying()) return;
    const auto canvases = ObjectTree::Canvases();
    for (auto canvas = canvases.rbegin(); canvas != canvases.rend(); ++canvas)
        if (Button* way = WayBack(**canvas)) return way->Press();
    // No button offered a way back, so the top menu is asked, provided nothing works in it or lies
    // over it.
    const Stack& stack = Current();
    UIBase* menu = Top(stack);
    if (!menu || !menu->InFront()) return;
    // Closing the last main menu would leave nothing, so the player is asked about quitting
    // instead.
    const bool isFirst = &stack == &UIStack[UIBase::CanvasType::Main] && stack.size() == 1;
    if (!isFirst) menu->DoOnBack();
    else PopUp<CommonMSGBox>().ShowView("要退出游戏吗？", "猫咪们会看好旅馆，等店长回来~", BaseCommonMSGType(this, App::Quit));
}
void UIManager::TellNewData() {
    // Goes over a copy, since DoOnNewData may open a menu and so add to the dictionary. Covered
    // menus are told too, as long as they are open.
    for (const auto& [name, menu] : std::map(currentMenuDict))
        if (menu && menu->state_ == UIBase::State::Open) Guard("DoOnNewData of " + name, [&] { menu->DoOnNewData(); });
}
void UIManager::PauseTopUIPanel_Main() {
    if (UIBase* top = Top(UIBase::CanvasType::Main)) top->DoOnPausing(nullptr);
}
void UIManager::ResumeTopUIPanel_Main() {
    if (UIBase* top = Top(UIBase::CanvasType::Main)) top->DoOnResuming();
}

void UIManager::PauseByTutorial() {
    UIBase* menu = GetUIBase(storyHooks.isTutorial() ? UIConstant::UI_Menu_Tutorial : UIConstant::UI_Menu_NewStory);
    if (!menu) return;
    // Behind its siblings on the canvas, unlike a pushed menu, which goes in front.
    menu->Object().SetAsFirstSibling();
    // The returned hold is dropped at once, so the menu takes touches without an entrance. Appear
    // isn't called, hence no DoAfterEntering either.
    Show(*menu, {});
}
void UIManager::PopTutorial() {
    // Both are tried, because which of them is open depended on isTutorial at the time. Neither
    // was put on a stack, so they are ended directly.
    for (const char* name : {UIConstant::UI_Menu_NewStory, UIConstant::UI_Menu_Tutorial})
        if (UIBase* menu = GetUIBaseWaithoutCreate(name); menu && menu->Object().ActiveSelf()) menu->SetUnActive();
    if (storyHooks.goesOn()) return PauseByTutorial();
    if (UIBase* top = Top(UIBase::CanvasType::Main)) top->CheckStory();  // it may have opened at the last tap of the act
}
