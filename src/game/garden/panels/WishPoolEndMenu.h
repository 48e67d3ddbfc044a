// What the garden's pool answers to a wish. Its argument: the gifts, a list of rewards; perhaps there are none.
#pragma once
#include <vector>

#include "game/items/RewardItem.h"
#include "ui/menus/UIBase.h"

class WishPoolEndMenu : public UIBase {
public:
    void InitData() override;
    void DoOnEntering(const Args& args) override;

private:
    void Answer();
    void FadeOut(std::function<void()> then);
    void Leave();
    std::vector<RewardItem> gifts_;
    bool skiped = false;                           // the answer has been given
};
