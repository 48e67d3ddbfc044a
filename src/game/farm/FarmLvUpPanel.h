// The next level of the camp or of an area: what it needs, and what it brings. Where it may fail, a second panel lets the player add
// materials for a better chance.
#pragma once
#include <string>
#include <utility>
#include <vector>

#include "game/farm/FarmMenuVer2.h"

class FarmLvUpPanel : public FarmPanel {
public:
    void Init() override;
    void Show();                                  // of the menu's area
    void ReqLvUp(const std::vector<RewardItem>& exMat);

private:
    using Unlock = std::pair<const char*, std::string>;  // a picture and what it says
    void ShowNeeds();
    bool IsInWarehouse() const;
    void ShowMaterial(GameObject& row, const RewardItem& need) const;
    std::vector<Unlock> Unlocks() const;
    void AddOfCamp(std::vector<Unlock>& news) const;
    void AddOrders(std::vector<Unlock>& news) const;
    std::string WhyNot() const;                   // the news; empty: nothing is in the way
    void Confirm();
    FarmAreaType Subject() const { return Menu().nowOrderType; }
};

class FarmRatePanel : public FarmPanel {
public:
    void Init() override;
    void Show();

private:
    struct Row {
        FarmLoader::LvUpMat material;
        int nowAmount = 0;
        int Extra() const { return nowAmount - material.rewardItem.rewardItemNum; }
    };
    void BindStep(std::size_t i, const char* button, bool add);
    bool Step(std::size_t i, bool add);           // false: it has said why not
    void ShowRow(std::size_t i);
    void ShowRate();
    int Rate() const;                             // without what earlier failures add
    std::vector<Row> rows;
};
