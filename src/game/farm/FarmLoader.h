// The farm's table: what its camp and its four areas need to grow and what that brings, and the orders that cats can be sent out with.
#pragma once
#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "core/TextTools.h"
#include "data/GameDataManager.h"
#include "game/cats/StatusReq.h"
#include "game/items/RewardItem.h"
#include "lib/OrderedMap.h"

enum class FarmAreaType : int { Camp = 0, Crop, Seafood, Mineral, FarmAnimal };
constexpr FarmAreaType farmAreas[] = {FarmAreaType::Camp, FarmAreaType::Crop, FarmAreaType::Seafood, FarmAreaType::Mineral, FarmAreaType::FarmAnimal};

class FarmLoader : public CommonLoader {
public:
    static constexpr LoaderType kind = LoaderType::Farm;
    struct LvUpMat {                              // may be added beyond what is required
        RewardItem rewardItem;                    // that much is required
        int rate = 0;                             // percent for each one more
    };
    struct LvUpReqData {                          // from a level to the next one
        FarmAreaType area{};
        int lv = 0, baseRate = 0;
        std::vector<RewardItem> upLevelMatReqs;
        std::vector<LvUpMat> upLevelMatRateReqs;
        bool HasMaterials() const;                // in the player's bag
    };
    struct CampLvData {
        int orderMax = 0, exMoney = 0, areaLvMax = 0, exReward_min = 0, exReward_max = 0;  // exMoney: what goods sell for, in percent
        FarmAreaType areaUnlock = FarmAreaType::Camp;  // the camp: none
        std::map<FarmAreaType, int> matMax;       // the camp's share of each area's room in the warehouse
    };
    struct OrderData {
        std::string id, name;
        FarmAreaType area{};
        CommonLevel level{};
        std::vector<RewardItem> rwd;
        std::int64_t costTime = 0;                // seconds
        int costMoney = 0, campLvReq = 0, areaLvReq = 0;
        std::vector<StatusReq> catReqs;           // one for each cat
    };
    struct SpeedUp {
        int maxTicket = 0;                        // times a day
        int accTime = 0;                          // seconds gained by one
        std::vector<RewardItem> accCost;          // of one that is paid
    };

    void LoadGameObjectData(const Json& data) override;
    void Check(const ContentCheck& check) const override;

    SpeedUp speedUp;
    int CampMaxLv() const { return campLvDataDic.empty() ? 0 : campLvDataDic.rbegin()->first; }  // also that of the areas
    const CampLvData& GetCampLvData(int lv) const;                           // all zero for a level that doesn't exist
    const LvUpReqData* GetLvUpReq(FarmAreaType area, int lv) const;          // null at the top
    const OrderData* GetOrder(const std::string& id) const;
    const std::vector<const OrderData*>& GetOrders(FarmAreaType area) const; // in the table's order
    const std::map<FarmAreaType, int>& AreaUnlockLvDic() const { return areaUnlockLvDic; }  // by the camp's level
    bool IsUnlockedAt(FarmAreaType area, int campLv) const;
    int GetAreaMatMax(FarmAreaType area, int campLv, int areaLv) const;      // room in the warehouse for what it brings

private:
    OrderedMap<std::string, OrderData> orders;
    std::map<FarmAreaType, std::vector<const OrderData*>> orderDataDic;
    std::map<std::pair<FarmAreaType, int>, LvUpReqData> lvUpReqDic;
    std::map<int, CampLvData> campLvDataDic;
    std::map<FarmAreaType, int> areaUnlockLvDic;
    std::map<std::pair<FarmAreaType, int>, int> areaMatMax;
};

namespace FarmRefUtils {
std::string GetName(FarmAreaType area);
FarmAreaType AreaOf(const std::string& itemID);   // which brings it; the camp: none does. What an area brings goes to the warehouse
}  // namespace FarmRefUtils
