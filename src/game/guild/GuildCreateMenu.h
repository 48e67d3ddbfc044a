// The form in which a player founds a guild.
#pragma once
#include "ui/menus/UIBase.h"

class GuildCreateMenu : public UIBase {
public:
    void InitData() override;
    void DoOnEntering(const Args&) override;

private:
    void SetSelectIcon(int icon);
    void OnClickCreate();
    int onSelectIcon = 1;
};
