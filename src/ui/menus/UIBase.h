// The base of every full menu: a component on the root of its template, driven by the scene's UIManager.
//
// The template says how the menu comes and goes: `panel` (else its node "Content") plays the presets `show` and `hide`.
#pragma once
#include <functional>
#include <string>
#include <string_view>

#include "engine/GameObject.h"
#include "lib/Answers.h"
#include "lib/Lock.h"
#include "ui/menus/Args.h"

class Button;

class UIBase : public Component {
public:
    enum class Type { Overlay = 0, MainPanel = 1 };    // a main panel hides the main panel below it
    enum class CanvasType { Main = 0, Assist = 1 };

    std::string Name_UI;                               // the path of its template below UI/
    Type UIType = Type::Overlay;
    CanvasType UICanvasType = CanvasType::Main;

    void Fields(FieldVisitor& field) override;

    // In the order of a menu's life.
    virtual void InitData() {}                         // once
    virtual void DoOnEntering(const Args&) {}
    virtual void DoEnteringAnimation(std::function<void()> onComplete);
    virtual void DoAfterEntering() { CheckStory(); }
    virtual void DoOnPausing(UIBase* pausedBy);        // null: by something that is no menu
    virtual void DoOnResuming() {}
    virtual void DoOnExiting() {}
    virtual void DoExit() { DoExit_WithAction(nullptr); }
    virtual void DoBeforeExit() {}
    virtual void DoExitAnim(std::function<void()> onComplete);

    void DoInitData();
    virtual void CheckStory();                         // one may begin here, and does when no other is played
    // The first exit wins: from then on the menu takes no touches, and the action runs once, when it has closed.
    void DoExit_WithAction(std::function<void()> afterExit);
    void ExitWithoutAnim();
    void AddEvent_AfterExit(const Owner& owner, std::function<void()> callback);
    bool IsExit(const Button& button) const { return &button == buttonExit_.Get() || &button == maskExit_.Get(); }
    void SetUnActive();                                // by the stack, when it is popped
    // The snapshot was read anew, at midnight or after a reconnect, or paid goods have come: what is on show may no longer be true. Calls the
    // function that filled the screen on entering; what the player has open or is asked stays.
    virtual void DoOnNewData() {}
    virtual void DoOnBack() {}                         // the phone's back key, while no button with `back` can be reached
    // The player is with this menu: on top of its stack, nobody works, no pop-up over it. What comes by itself (a signal, a timer) asks
    // this before it speaks, sounds or opens something.
    bool InFront() const;

    // From entering to exiting. What a screen asks for, times or listens to belongs to this: the menu itself is used again.
    const Life& Showing() const { return showing_; }
    // An animation or a request is under way. While somebody holds this the menu takes no touches, and an exit waits.
    Lock::Hold Work();
    // A tap lets the button bounce, which is work, and then acts. For what costs or leads away; a choice among many reacts at once, with
    // OnClick. While the story hasn't opened `function`, nothing happens.
    void OnTap(std::string_view button, std::function<void()> action, const std::string& function = "");
    void OnTap(Button& button, std::function<void()> action, const std::string& function = "");

private:
    friend class UIManager;
    enum class State { Closed, Open, WantsToLeave, Leaving };
    Lock::Hold Begin();                                // a showing
    void GoOn();                                       // nobody works any more
    void Leave();
    GameObject& Panel();                               // what comes and goes
    void PlayPanel(const std::string& preset, std::function<void()> onComplete);

    Ref<Button> maskExit_, buttonExit_;
    Ref<GameObject> panel_;
    std::string show_, hide_;
    Answers<> afterExit_;
    State state_ = State::Closed;
    bool seen_ = false;                                // the entrance has begun
    Life showing_;
    Lock work_{[menu = Ref<UIBase>(this)] {
        if (menu) menu->GoOn();
    }};
};
