// Finds a guild by its number.
#pragma once
#include "ui/menus/UIBase.h"

class GuildSearchMenu : public UIBase {
public:
    void InitData() override;
    void DoOnEntering(const Args&) override;

private:
    void RefillRecommendedList();
    void OnClickSearch();
};
