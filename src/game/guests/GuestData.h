// One guest of the hall: what it buys, whom it tips, and how far it has come. ShoppingManager has the list of them; their views are
// GuestPatrolManager's.
#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/GameObject.h"

enum class GuestStateEnum { Normal = 0, GoingToBuy, Buying, Leaving, Remove };

class GuestData {
public:
    GuestData(int type, std::int64_t time, bool isShopper) : customType(type), createTime(time), isBuyItemCustom(isShopper) {}

    int customType = 0;
    std::int64_t createTime = 0;
    int grade = 0;                     // what it thinks of the hotel: -1, 0 or 1
    int waiterId = 0;                  // the cat that serves it, and gets its tip
    bool isBuyItemCustom = false;
    bool isConfirmBuy = false, doubleBuy = false;
    int costValue = 0;
    std::string buyItemID;
    int GetBuyCount() const { return doubleBuy ? 2 : 1; }
    bool hasPayCost = false, hasSubmitBuyItem = false;  // the coin lies there; the good is on its way out of the bag
    bool isTipCustom = false, hasPayTip = false;
    int tipValue = 0;
    bool isForPromotion = false;
    bool OwesCost() const { return isConfirmBuy && !hasPayCost; }
    bool OwesTip() const { return isTipCustom && !hasPayTip; }

    GuestStateEnum stateEnum = GuestStateEnum::Normal;
    void UpdateData();                 // one that nobody sees has its time
    float GetTime() const;             // seconds since it came
    void Remove() {
        stateEnum = GuestStateEnum::Remove;
        moving = false;
    }
    std::vector<std::string> GetAnimationString() const;  // what its purchase looks like, step by step: "Like#8_3", "Cost#45"

    // --- in the hall ---
    Ref<GameObject> guestGO;
    bool hadSpawn = false, moving = false;
    std::uint8_t nextDot = 0;
    int dir = 0;                       // 0: to the right
    float step = 0;                    // how far it has come since LastPos
    Vec2 LastPos;
    Vec2 aside;                        // its own place beside the path that all take
};
using GuestPtr = std::shared_ptr<GuestData>;
