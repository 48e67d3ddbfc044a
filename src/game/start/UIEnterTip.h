// The user agreement and the privacy policy: to read, or to agree to.
#pragma once
#include <functional>
#include <string_view>

#include "engine/GameObject.h"

class UIEnterTip : public Component {
public:
    static void OpenUserAgreement();               // on the web
    static void OpenPrivacyPolicy();

    void OnCreate() override;
    void CheckShow(std::function<void()> agreed);  // at once for who has agreed before
    void Show(std::function<void()> onClose);

private:
    void Open(bool asks, std::function<void()> then);
    void Unfold(std::string_view view);            // one of the two, or none
    void Close();
    std::function<void()> completeCall;
};
