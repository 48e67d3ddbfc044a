// The login page: by phone and code, by a platform's account, by the channel's own, by account id. What succeeds goes to
// GameSDKManager::OnLogin; the page keeps no login state.
#pragma once
#include <functional>
#include <string>

#include "engine/GameObject.h"
#include "lib/Json.h"

enum class LoginType;

class UILogin : public Component {
public:
    enum class UILoginShowType { Phone = 0, Multy = 1, Huawei = 2, Channel = 3 };
    UILoginShowType defaultShowPage = UILoginShowType::Phone;  // where the channel does not decide
    void Fields(FieldVisitor& field) override { field("defaultShowPage", defaultShowPage); }

    void DoOnEntering();                                       // once
    void DoShow();
    void DoHide();
    void SwitchMode(UILoginShowType mode);
    void OnFrame() override;                                   // until a code may be sent again

private:
    void BindLinks();
    void OnClickVisitor();
    void LoginAgreed(const char* checkbox, LoginType type);
    void OnClickSendCaptcha();
    void OnClickRegist();
    void OnClickLoginById();
    void Login(const Json& loginMessage);
    void Refuse(const char* field, const std::string& tip);
    void SetCD(float seconds);
    float currSendCD = 0;
    bool isOnCD = true;
};
