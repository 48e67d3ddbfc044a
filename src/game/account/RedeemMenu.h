// Where players type a code that somebody has given them.
#pragma once
#include <string>

#include "ui/menus/UIBase.h"

class RedeemMenu : public UIBase {
public:
    void InitData() override;
    void DoOnEntering(const Args& args) override;

private:
    void Req_Redeem(const std::string& code);
};
