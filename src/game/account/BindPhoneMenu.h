// Asks for a phone and the code that is sent to it. Who opened it gets both: OwnedCall<std::string, std::string>.
#pragma once
#include <string>

#include "lib/OwnedCall.h"
#include "ui/menus/UIBase.h"

class BindPhoneMenu : public UIBase {
public:
    using Regist = OwnedCall<std::string, std::string>;
    void InitData() override;
    void DoOnEntering(const Args& args) override;
    void OnFrame() override;

private:
    void OnClickSendCaptcha();
    void OnClickRegist();
    std::string Phone() const;
    static bool Check(const std::string& phone);     // else says what is wrong with it
    Regist act_OnClickRegist;
    double nextCode = 0;                             // in real time: another code may be asked for
    Lock sending;
};
