// One theme of the cat lottery, a page of the menu: its stage, what a draw costs, how soon somebody rare comes for sure.
#pragma once
#include <string>

#include "engine/GameObject.h"

class CatsLotteryMenu;
class CatsLotteryStage;
struct RewardItem;

class LotActivityBoard : public Component {
public:
    std::string activityId;
    void InitData(const std::string& activity);
    CatsLotteryStage& Stage() const;
    void SetLotCount() const;                     // draws left until the sure cat

private:
    CatsLotteryMenu& Menu() const;
    void SetKind() const;                         // what only one kind of theme has
    void SetPrices() const;
    void SetCollected() const;
    void SetTimeRemain() const;
    void AskDraw(int times);
    int actKind = 0;
};
