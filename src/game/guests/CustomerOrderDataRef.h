// An order: a guest asks for one or two kinds of items, and pays what such an order pays.
#pragma once
#include <string>
#include <vector>

#include "game/guests/CustomLoader.h"

class CustomerOrderDataRef {
public:
    struct Maker {
        bool isForStory = false;        // the first order of all: its goods are fixed
        bool isUserNewRegist = false;   // in the first days half of it will do
    };
    CustomerOrderDataRef(int orderId, CustomerOrderType type, const std::string& target1, const std::string& target2, const Maker& maker);
    CustomerOrderDataRef(const std::string& record, const Maker& maker);  // "2#2#13_1#4_2": with the counts of today's tables. Throws when it is none
    std::string ToString() const;

    int orderId = 0;                    // 1 to 3
    bool isSubmit = false;              // handed in today
    CustomerOrderType GetType() const { return type; }
    void SetType(CustomerOrderType value) { type = value; }  // another reward, the same goods
    const std::vector<RewardItem>& GetRewards() const;
    std::vector<RewardItem> targetItems;

    bool CanSubmit() const;             // the bag holds it all

    // Around a level of the collect game: has it brought something for the order?
    void OnCollectGameStart();
    bool OnCollectGameEnd();
    bool IsItemCollected = false;
    int ItemAtStart(std::size_t target) const { return target < itemsAtStart.size() ? itemsAtStart[target] : 0; }

private:
    void SetTargets(const Maker& maker);
    CustomerOrderType type{};
    std::string target1, target2;       // as drawn: perhaps the same
    std::vector<int> itemsAtStart;
};
