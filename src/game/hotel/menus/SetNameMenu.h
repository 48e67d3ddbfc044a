#pragma once
#include "game/texts/NamingMenu.h"

class SetNameMenu : public NamingMenu {            // the hotel's name
public:
    void DoOnEntering(const Args& args) override;  // without arguments it proposes a name to a hotel that has none

private:
    std::string Current() const override;
    std::string Proposal() const override;
    const char* Unfit() const override { return "你的名称不符合规则\n请修改再试"; }
    void Rename(const std::string& name) override;
};
