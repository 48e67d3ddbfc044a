// Several cats have changed at once: their stars, or how close they are. A list of cards that turn over one after another.
//
//     PushUIPanel("CatPage/QuickStarUpResultMenu", {std::vector<std::string>{"12#3"}, 0});   // cat and star; with 1, cat and level of closeness
#pragma once
#include <string>
#include <vector>

#include "game/items/menus/CommonShowRewardMenuItem.h"
#include "ui/menus/UIBase.h"

class LoopScroll;

class CatStarUpResultCard : public BaseCommonShowRewardMenuItem {
public:
    void InitData_CatUpResultCard(const std::string& entry, bool isCloseness);  // "12#3"; face down

protected:
    void _InitData() override {}
};

class QuickStarUpResultMenu : public UIBase {
public:
    enum Type { StarUp = 0, ClosenessUp = 1 };
    void InitData() override;
    void DoOnEntering(const Args& args) override;

private:
    LoopScroll& List() const;
    void CheckContentSize();
    void PlayEntrance();
    std::vector<std::string> catList;
    int menuType = StarUp;
    bool revealed_ = false;                    // the first page has turned over
};
