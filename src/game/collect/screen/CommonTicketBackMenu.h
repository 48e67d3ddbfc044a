// The game ended in the middle of a level: at home the player gets most of its tickets back.
#pragma once
#include "ui/menus/UIBase.h"

struct BaseCollectLevelData;

class CommonTicketBackMenu : public UIBase {
public:
    void InitData() override;
    void DoOnEntering(const Args& args) override;

private:
    void TakeBack();
    const BaseCollectLevelData* baseCollectLevelData = nullptr;
};
