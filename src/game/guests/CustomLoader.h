// The hotel's guests: who they are, what they like, what they order, and what brings more of them.
#pragma once
#include <map>
#include <string>
#include <vector>

#include "core/TextTools.h"
#include "data/GameDataManager.h"
#include "game/items/RewardItem.h"
#include "lib/OrderedMap.h"

namespace CommonUtils {
inline int MaxCustomTypeNum = 0;  // every kind of customer is below it
}

struct ShoppingPow {              // a good that a kind of guests likes
    float itemPercent = 0;        // of its price, paid on top
    float weight = 0;             // among the goods that they buy
};
struct CustomData {
    int customType = 0;
    int resID = 0;                // of its pictures
    std::string name, describe;
    int baseCost = 0;             // what one of them leaves in the street
    CommonLevel level = CommonLevel::D;
    OrderedMap<std::string, ShoppingPow> shoppingPowDic;  // by item
    OrderedMap<std::string, float> allSpeakDic;           // what they say, and how often
    bool isMan = false;
    std::vector<std::string> allDesList;

    std::string GetRandomSpeak(const std::string& last) const;  // never the same line twice; empty when there is no other
    int GetCost(const std::string& itemID, int price) const;    // what they pay on top
    bool IsLikeItem(const std::string& itemID) const { return shoppingPowDic.Contains(itemID); }
    std::vector<std::string> GetOrderList() const;              // the goods they like
};

enum class PublicityTypeEnum { None = 0, Type_1, Type_2, Type_3 };
struct PublicityData {            // advertising: some guests pay more
    PublicityTypeEnum publicityType{};
    int resID = 0;
    std::string name, describe;
    std::map<int, float> customPowDic;                          // by kind of guest
    int GetCost(int customType, int cost) const;                // what they pay on top
};

enum class CustomerOrderType { S = 1, L, C, M };
struct CustomerOrderLimitConfigData {
    int refId = 0;
    int capter = 0;               // up to this page of the collect game
    int materialPercent = 0;
    std::vector<std::string> pool, materialPool;
};

class CustomLoader : public CommonLoader {
public:
    static constexpr LoaderType kind = LoaderType::Custom;
    static constexpr float customCreateTime = 36, customMoveTime = 5, customOnceTime = 8;           // seconds in the street: see CustomManager
    static constexpr float othersMinCreateTime = 2, othersMaxCreateTime = 5, othersMoveTime = 10;

    static const CustomData* Find(int type);  // in the loaded table; null when there is none
    void LoadGameObjectData(const Json& data) override;
    void Check(const ContentCheck& check) const override;
    const CustomData* GetCustomData(int type) const { return customDataDic.Find(type); }
    const OrderedMap<int, CustomData>& GetAllCustomData() const { return customDataDic; }
    std::vector<int> GetAllUnlockCustomData() const;            // that the player has met
    int GetCustomCount() const { return static_cast<int>(customDataDic.Size()); }
    const PublicityData* GetPublicityData(PublicityTypeEnum type) const;
    const std::map<PublicityTypeEnum, PublicityData>& GetAllPublicityData() const { return publicityDataDic; }
    std::string GetAnUnsaleOrder(const std::vector<std::string>& onSale, int type) const;  // a good they miss; empty: none

    const CustomerOrderLimitConfigData* GetOrderPoolPoolAtPage(int page) const;
    int GetOrderItemReqNum(CustomerOrderType order, const std::string& itemID) const;  // how many of it such an order asks for
    const std::vector<RewardItem>& GetOrderReward(CustomerOrderType order) const;

    int InviteSkipWinReq = 0, InviteRefreshCost = 0, InviteSkipCost = 0;               // crystals; gold

private:
    void ReadGuests(const Json& rows);
    void ReadOrders(const Json& data);
    OrderedMap<int, CustomData> customDataDic;
    std::map<PublicityTypeEnum, PublicityData> publicityDataDic;
    std::map<CustomerOrderType, std::vector<RewardItem>> dic_customerOrder;
    std::vector<CustomerOrderLimitConfigData> orderPools;
    std::map<std::string, std::map<CustomerOrderType, int>> orderCounts;               // by the item's level
};

namespace CommonUtils {
// "$$$" is the name of that kind of customer, "&&&" the attribute (0 魅力, 1 力量, 2 敏捷, 3 智慧) and its value. Throws for an unknown kind.
std::string TurnCustomContent(std::string content, int subCustomer, int atkType, int atkVal);
}
