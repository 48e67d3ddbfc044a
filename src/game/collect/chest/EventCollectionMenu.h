// The book of the chests' stories: those that were seen can be seen again.
#pragma once
#include "ui/menus/UIBase.h"

class EventCollectionMenu : public UIBase {
public:
    void DoOnEntering(const Args&) override;
    void DoEnteringAnimation(std::function<void()> onComplete) override;

private:
    void InitChestEventCards(int unlocked, int checked);
};
