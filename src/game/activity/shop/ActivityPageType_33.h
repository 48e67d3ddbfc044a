// New clothes for a few cats and what hangs on the walls of their rooms, in packs from which the player ticks what to buy. All of it is
// bought in one go.
#pragma once
#include <map>
#include <string>
#include <vector>

#include "data/GameDataManager.h"
#include "game/activity/centre/BaseActivityPageType.h"
#include "game/store/barter/BarterLoader.h"

class Activity_33Loader : public CommonLoader {
public:
    static constexpr LoaderType kind = LoaderType::Activity_33;
    void LoadGameObjectData(const Json& data) override;
    void Check(const ContentCheck& check) const override;
    std::vector<const BarterNodeRef*> Offers(const std::string& list) const;  // in the barter shops; none: there is no such list

private:
    std::map<std::string, std::vector<BarterKey>> storeItem;
};

class ActivityPageType_33 : public BaseActivityPageType {
public:
    void DoOnResume() override {}

private:
    void _InitData() override;
    void _DoShow() override;
    void ShowPop(int pack);
    void SetPopView(int pack);
    void CreateBarterItems(const std::string& list, GameObject& parent);
    void Tick(GameObject& card, const BarterNodeRef& offer);
    void SetTotalCost();
    int GetCost() const;
    void Buy(int pack);
    std::vector<const BarterNodeRef*> ticked_;   // in the order of the ticks
    bool isPop = false;
};
