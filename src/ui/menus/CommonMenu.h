// The small windows that any screen raises without pushing a menu. The scene facade creates each once and keeps it.
#pragma once
#include <functional>

#include "engine/GameObject.h"

class CommonMenu : public Component {
public:
    virtual void InitData() = 0;  // once, right after its creation
    void InitAction(std::function<void()> onShow, std::function<void()> onClose) {
        OnShow = std::move(onShow);
        OnClose = std::move(onClose);
    }
    void DoOnShow() const {
        if (OnShow) OnShow();
    }
    void DoOnHide() const {
        if (OnClose) OnClose();
    }

protected:
    std::function<void()> OnShow, OnClose;
};

enum class MSGBtnType { Center = 1 };

// The options of one message box.
struct BaseCommonMSGType {
    MSGBtnType msgBtnType = MSGBtnType::Center;
    std::function<void()> successCall = [] {};
    std::function<void()> cancleCall = nullptr, bgCall = nullptr;
    bool autoClose = true;
    bool useCatHead = true;
    std::function<void()> reportCall = nullptr;  // after the report page, which its button opens
};
