// Shops in which things are given for things. Each belongs to a feature, which names it.
#pragma once
#include <string>
#include <vector>

#include "core/DateUtils.h"
#include "data/GameDataManager.h"
#include "game/items/RewardItem.h"

struct BarterKey {
    std::string shopId, barterId;
};

struct BarterNodeRef : BaseTimeChecker {
    std::string refId, shopId;                           // the first: within its shop
    std::vector<RewardItem> cost, reward;
    int limit = 0;                                       // as long as the shop is there; -1: none
    int index = 0;                                       // the higher ones come first
    BarterNodeRef(const Json& row, std::string shop);
    const RewardItem* GetFirdtCost() const { return cost.empty() ? nullptr : &cost.front(); }
    const RewardItem* GetFirdtRwd() const { return reward.empty() ? nullptr : &reward.front(); }
    int GetCount_FirstCost() const { return cost.empty() ? 0 : cost.front().rewardItemNum; }
    bool CheckGiftFree() const { return cost.empty(); }
};

struct BarterShopRef : BaseTimeChecker {
    std::string refId, shopName;
    std::int64_t end = 0;                                // 0: it stays
    std::vector<BarterNodeRef> barter;                   // as they are shown
    explicit BarterShopRef(const Json& row);
    const BarterNodeRef* GetBarterNode(const std::string& id) const;
    int GetBarterNodeCount() const { return static_cast<int>(barter.size()); }
};

struct RozuzListData {
    std::string refId, resId;                            // the shop, and its poster
};

class BarterLoader : public CommonLoader {
public:
    static constexpr LoaderType kind = LoaderType::Barter;
    void LoadGameObjectData(const Json& data) override;
    void Check(const ContentCheck& check) const override;
    const BarterShopRef* GetShop(const std::string& id) const;
    const BarterNodeRef* GetBarterConfig(const BarterKey& key) const;
    const std::vector<RozuzListData>& GetRozuzList() const { return rozuzList; }  // the first that is open counts

private:
    std::vector<BarterShopRef> shopList;
    std::vector<RozuzListData> rozuzList;
};

// The shops that take what a card or the season brings, by preference.
class SubcribeShopLoader : public CommonLoader {
public:
    static constexpr LoaderType kind = LoaderType::SubcribeShop;
    void LoadGameObjectData(const Json& data) override;
    void Check(const ContentCheck& check) const override;
    std::vector<std::string> shopIdList;
};
