// A tap leads into the hotel. Beside it: what a player may want to put right before.
#pragma once
#include <functional>

#include "engine/GameObject.h"
#include "engine/Tween.h"

class UIStart;
class UIStartClearPanel;

// Asks before something is lost.
class UIStartConfirmMenu : public Component {
public:
    void InitData(UIStartClearPanel& panel);
    virtual void DoShow();
    void DoHide();

protected:
    virtual void Done() = 0;
    Ref<UIStartClearPanel> clearPanel;

private:
    void Press(const char* button, std::function<void()> then);
    bool aning = false;
};

class UIStartClearDoneMenu : public UIStartConfirmMenu {
    void Done() override;    // everything stored on this device, except who is logged in
};
class UIStartLogoutDoneMenu : public UIStartConfirmMenu {
public:
    void DoShow() override;

private:
    void Done() override;
};

class UIStartClearPanel : public Component {
public:
    void InitData(UIStart& start);
    void DoShow(std::function<void()> onClose);
    void UpdateBtn();

private:
    void OnClickBGBtn();
    void DoHide();
    Ref<UIStart> uIStart;
    std::function<void()> completeCall;
    Sequence seq_Node;
};
