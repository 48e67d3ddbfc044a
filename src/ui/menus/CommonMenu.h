// The small windows that any screen raises without pushing a menu:
//
//     PopUp<CommonLineTip>().DoShow("欢迎回来");
//
// A pop-up says itself what it is, as `static constexpr PopUpKind kind`, so a feature adds its own beside its other code. Each is
// made at its first use in a scene, and comes to the front of its layer whenever it is fetched.
#pragma once
#include <functional>

#include "engine/GameObject.h"
#include "ui/menus/Layers.h"

struct PopUpKind {
    const char* path;                 // of its template
    bool pauses = true;               // the top menu rests while it is open
    Layer layer = Layer::PopUps;
};

class CommonMenu : public Component {
public:
    virtual void InitData() = 0;  // once, right after its creation
    void InitAction(std::function<void()> onShow, std::function<void()> onClose) {
        OnShow = std::move(onShow);
        OnClose = std::move(onClose);
    }
    void DoOnShow() {
        shown_ = true;
        if (OnShow) OnShow();
    }
    void DoOnHide() {
        shown_ = false;
        if (OnClose) OnClose();
    }

protected:
    std::function<void()> OnShow, OnClose;

private:
    friend CommonMenu* FindPopUp(const PopUpKind& kind);
    friend CommonMenu& FetchPopUp(const PopUpKind& kind);
    friend bool AnyPopUpPauses();
    const PopUpKind* kind_ = nullptr;
    bool shown_ = false;
};

CommonMenu* FindPopUp(const PopUpKind& kind);
CommonMenu& FetchPopUp(const PopUpKind& kind);

bool AnyPopUpPauses();                // one is open that lets the top menu rest

template <class T>
T& PopUp() { return dynamic_cast<T&>(FetchPopUp(T::kind)); }
template <class T>
T* FindPopUp() { return dynamic_cast<T*>(FindPopUp(T::kind)); }  // null before its first use
