#include "ui/menus/UIBase.h"

#include <utility>

#include "core/GameManager.h"
#include "core/SceneManager.h"
#include "engine/Canvas.h"
#include "engine/Controls.h"
#include "game/story/NewStoryManager.h"
#include "lib/Log.h"
#include "ui/animation/CommonPanelUIAnim.h"
#include "ui/menus/UIManager.h"

void UIBase::Fields(FieldVisitor& field) {
    field("UIType", UIType);
    field("UICanvasType", UICanvasType);
    field("_btn_Mask_Exit", maskExit_);
    field("_btn_Button_Exit", buttonExit_);
}

void UIBase::DoInitData() {
    for (const Ref<Button>& exit : {buttonExit_, maskExit_})
        if (exit) exit->OnClick(this, [this] { DoExit(); });
    InitData();
}

void UIBase::DoOnEntering(const Args&) { uiBaseIsPausing_ = baseAning = baseReqing = false; }

void UIBase::DoEnteringAnimation(std::function<void()> onComplete) {
    if (UIType == Type::Overlay)
        CommonPanelUIAnim::DOCommonShow(Object(), Showing(), std::move(onComplete));
    else
        onComplete();
}

void UIBase::DoAfterEntering() {
    auto* stories = GameManager::GetInstance().GetBaseManager<NewStoryManager>(BaseManagerKind::NewStory);
    if (stories && stories->CheckAndInitStory("9#" + Name_UI)) SceneManager::GetInstance().GetCurrentSceneManager()->PauseByTutorial();
}

void UIBase::DoOnPausing(UIBase* pausedBy) {
    if (!pausedBy) {
        Log::Info("UIBase::this menu paused by unknow object");
    } else if (UIType == Type::MainPanel && pausedBy->UIType == Type::MainPanel) {
        SetActive(false);
        uiBaseIsPausing_ = true;
    }
}

void UIBase::DoExit_WithAction(std::function<void()> afterExit) {
    Object().GetOrAdd<CanvasGroup>().interactable = true;
    DoBeforeExit();
    DoExitAnim([menu = Ref<UIBase>(this), afterExit = std::move(afterExit)] {
        if (!menu) return;
        menu->ExitWithoutAnim();
        if (!menu) return;  // the scene went with it
        if (afterExit) menu->AddEvent_AfterExit(afterExit);
        for (const auto& callback : std::exchange(menu->afterExit_, {})) Guard("UIBase after exit", callback);
    });
}

void UIBase::ExitWithoutAnim() {
    Object().GetOrAdd<CanvasGroup>().interactable = true;
    SceneManager::GetInstance().PopUIPanelWithName(Name_UI);
}

void UIBase::SetUnActive() {
    SetActive(false);
    Guard("DoOnExiting of " + Name_UI, [this] { DoOnExiting(); });  // the menu below is shown in any case
    showing_.End();
}
