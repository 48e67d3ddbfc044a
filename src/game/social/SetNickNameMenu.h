#pragma once
#include "game/texts/NamingMenu.h"

class SetNickNameMenu : public NamingMenu {        // the player's own name, which others see: the first one is free
public:
    void DoOnEntering(const Args& args) override;  // proposes one

private:
    std::string Current() const override;
    std::string Proposal() const override;
    const char* WhyNot() const override;
    const char* Unfit() const override { return "你的昵称不符合规则\n请修改再试"; }
    void Rename(const std::string& name) override;
};
