// What guilds are like: how many fit in, what founding one costs, how they grow, what an offered item is worth, and what their shop sells.
#pragma once
#include <string>
#include <vector>

#include "data/GameDataManager.h"
#include "game/items/RewardItem.h"
#include "lib/OrderedMap.h"

struct GuildConstDataRef {
    int contributeLimit = 0;                       // points a player may earn in a day
    int maxMember = 0, maxApply = 0;
    std::vector<RewardItem> createCost;
};
struct GuildLevelDataRef {
    int refId = 0, exp = 0;                        // the level is reached with so much
};
struct GuildShopDataRef {
    std::string refId;
    std::vector<RewardItem> cost, reward;          // the first of each
    int limit = -1;                                // for each player; -1: none
    int unlockGrid = 0;                            // the player's own contribution that it asks for
};

class GuildLoader : public CommonLoader {
public:
    static constexpr LoaderType kind = LoaderType::Guild;
    void LoadGameObjectData(const Json& data) override;
    void Check(const ContentCheck& check) const override;

    const GuildConstDataRef& GetConst() const { return const_; }
    int GetLevel(int exp) const;                   // 0 without levels
    int GetExpReq_Next(int exp) const;             // of the next level; -1: this is the last one
    int GetScore(const std::string& itemId) const; // 0: nobody offers it
    const std::vector<GuildShopDataRef>& Shop() const { return shop_; }
    const GuildShopDataRef* GetShopItem(const std::string& refId) const;
    static std::string GetPosDesc(int position);

private:
    std::size_t LevelAt(int exp) const;
    GuildConstDataRef const_;
    std::vector<GuildLevelDataRef> levels_;
    OrderedMap<std::string, int> scores_;
    std::vector<GuildShopDataRef> shop_;
};
