// What a rush has brought: the best goods, the best waiters, and what the guests say. And the hint for an empty counter.
#pragma once
#include <string>
#include <utility>
#include <vector>

#include "lib/OrderedMap.h"
#include "ui/menus/UIBase.h"

struct PromotionTakings {
    OrderedMap<std::string, int> ProductDic;         // gold by good
    OrderedMap<int, int> TipDic;                     // by waiter
    std::vector<std::pair<int, std::string>> CommentDic;  // by kind of guest
    int ProductValue() const;
    int TipValue() const;
    int TotleValue() const { return ProductValue() + TipValue(); }
};

class PromotionActivityCountMenu : public UIBase {
public:
    void DoOnEntering(const Args& args) override;    // the takings, and what follows
    void DoOnExiting() override;

private:
    OwnedCall<> closed_;
};

class PromotionTip : public UIBase {};
