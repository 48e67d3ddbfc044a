// The base of every full menu: a component on the root of its template, driven by the scene's UIManager.
#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/GameObject.h"
#include "ui/menus/Args.h"

class Button;

class UIBase : public Component {
public:
    enum class Type { Overlay = 0, MainPanel = 1 };    // a main panel hides the main panel below it
    enum class CanvasType { Main = 0, Assist = 1 };

    std::string Name_UI;                               // the path of its template below UI/
    Type UIType = Type::Overlay;
    CanvasType UICanvasType = CanvasType::Main;
    bool baseAning = false, baseReqing = false;        // an animation, a request of the menu is under way

    void Fields(FieldVisitor& field) override;

    // In the order of a menu's life.
    virtual void InitData() {}                         // once
    virtual void DoOnEntering(const Args& args);
    virtual void DoEnteringAnimation(std::function<void()> onComplete);
    virtual void DoAfterEntering();                    // a story may begin here
    virtual void DoOnPausing(UIBase* pausedBy);        // null: by something that is no menu
    virtual void DoOnResuming() { uiBaseIsPausing_ = false; }
    virtual void DoOnExiting() {}
    virtual void DoExit() { DoExit_WithAction(nullptr); }
    virtual void DoBeforeExit() {}
    virtual void DoExitAnim(std::function<void()> onComplete) { onComplete(); }

    void DoInitData();
    void DoExit_WithAction(std::function<void()> afterExit);
    void ExitWithoutAnim();
    void AddEvent_AfterExit(std::function<void()> callback) { afterExit_.push_back(std::move(callback)); }
    void SetUnActive();                                // by the stack, when it is popped
    bool UIBaseIsPausing() const { return uiBaseIsPausing_; }

    // From entering to exiting. What a screen asks for, times or listens to belongs to this: the menu itself is used again.
    const Life& Showing() const { return showing_; }

private:
    friend class UIManager;
    Ref<Button> maskExit_, buttonExit_;
    std::vector<std::function<void()>> afterExit_;
    bool uiBaseIsPausing_ = false;
    Life showing_;
};
