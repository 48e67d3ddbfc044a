// The form that asks who a player is by law: checked here, then by the game server. Nobody under 18 gets past it.
//
// What is typed here goes to the server and to the caller, and nowhere else: no log, no file.
#pragma once
#include <functional>
#include <string>

#include "engine/Tween.h"
#include "lib/Json.h"
#include "ui/menus/CommonMenu.h"

struct RealIdentity {
    std::string name, idNum;
};

class VerificationMenu : public CommonMenu {
public:
    static constexpr PopUpKind kind{"Common/Verification/VerificationMenu"};
    using SuccessCall = std::function<void(int state, const RealIdentity&)>;
    void InitData() override;
    // Asks the server first, and shows the form only when it has to. State 0: it was known before; 1: just told. `failCall`: there is
    // nobody to ask.
    void DoShow(const Owner& owner, SuccessCall successCall, std::function<void(int)> failCall);
    void DoHide();
    static inline std::function<void(const std::string& why)> onRefused;  // the start screen tells it

private:
    void OnRecive_GetIdentityStatus(const Json& reply);
    void OnRecive_CheckIdentity(const Json& reply);
    void OnSubmit();
    void OnModifyName(const std::string& name);
    void OnModifyID(const std::string& id);
    void Req_CheckIdentity();
    static bool CheckAdult(const std::string& idNum);  // else says so, and leads back to the start
    void ShowWarning(const std::string& text, std::function<void()> onAnimEnd = nullptr);
    static void ShowConfirmWarning(const std::string& text);

    std::string userName, idNum;                  // the last that passed
    bool nameRight = false, idNumRight = false;
    bool isReqwing = false;
    Sequence warning_;
    SuccessCall verifySuccessCall;
    std::function<void(int)> verifyFailCall;
    Life showing;                                 // from the question to the answer
};
