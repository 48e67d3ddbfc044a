// Who goes out for an order: one cat for each of its places. Cats are proposed; the player may choose others.
#pragma once
#include <vector>

#include "game/farm/FarmMenuVer2.h"
#include "game/farm/FarmPlayerData.h"

class FarmSelectCatPanel : public FarmPanel {
public:
    void Init() override;
    void Show(const FarmLoader::OrderData& order);  // the order chosen last keeps its cats
    void Remember(const FarmLoader::OrderData& order, std::vector<int> cats);
    void Forget() { tempOrderData = nullptr; }
    static void ShowAbility(GameObject& row, const StatusReq& req);

private:
    std::vector<int> GetAutoCatList() const;
    void Refresh();
    void Choose(std::size_t place);
    void OnSelectCatEnd(int catId);
    const char* WhyNotStart() const;              // the tip; null: nothing is in the way
    void Start();

    const FarmLoader::OrderData* tempOrderData = nullptr;  // chosen last
    std::vector<int> tempOrderCatList;            // by place; 0: nobody
    std::size_t choosing = 0;                     // the place whose picker is open
};
