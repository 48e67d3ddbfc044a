// The hall's buttons. They slide out of the way for a photo, or when the hall has other plans.
#pragma once
#include <functional>
#include <vector>

#include "engine/Tween.h"

class UIIndoor;

class IndoorButtonsAndMsg {
public:
    explicit IndoorButtonsAndMsg(UIIndoor& hall) : _uiindoor(hall) {}
    void Bind();                                   // once, when the hall is built
    void DoOnEntering();                           // all are in their places
    void RefreshButtons() const;                   // what the player has, and how often one may play today

    void HideUI(std::function<void()> onComplate = nullptr);
    void UnHideUI();
    bool PhotoMode() const { return photoMode; }
    void SetVisitorCatLeaveTipBtn(int visitorStep);  // 1: a visiting cat has left a message where orders are handed in

private:
    void GoCustomerInvite() const;
    static void GoFeed();
    void GoDisco() const;
    void GoPhoto();
    void Slide(bool out, std::function<void()> done);
    UIIndoor& _uiindoor;
    bool photoMode = false;
    static inline bool hasExplained_ = false;      // since the game began
    std::vector<Vec2> places_;                     // of what slides
    Sequence seq_UI_ShowHide;
};
