/*
 * Turns an order's type and its two drawn item ids into items with counts, and compares these with
 * what the player owns. SetTargets works out the counts on construction; ToString leaves them out,
 * so a reloaded order gets them anew. OnCollectGameStart has to run before OnCollectGameEnd, which
 * compares against the amounts noted there.
 */
#include "game/guests/CustomerOrderDataRef.h"

#include <algorithm>

#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"
#include "game/items/ItemPlayerData.h"

namespace {
constexpr const char* apple = "13_1";
constexpr int applesOfTheStory = 6;

int Owned(const RewardItem& target) { return Data<ItemPlayerData>().GetItemAmount(target.rewardItemID); }
}  // namespace

CustomerOrderDataRef::CustomerOrderDataRef(int orderId, CustomerOrderType type, const std::string& target1, const std::string& target2, const Maker& maker)
    : orderId(orderId), type(type), target1(target1), target2(target2) {
    SetTargets(maker);
}
CustomerOrderDataRef::CustomerOrderDataRef(const std::string& record, const Maker& maker) {
    // Fewer than four fields make at() throw; further ones are ignored. isSubmit is not part of
    // the record.
    const std::vector<std::string> fields = MyStringUtil::Split(record, '#');
    orderId = MyJsonUtils::ParseInt(fields.at(0));
    type = static_cast<CustomerOrderType>(MyJsonUtils::ParseInt(fields.at(1)));
    target1 = fields.at(2);
    target2 = fields.at(3);
    SetTargets(maker);
}
std::string CustomerOrderDataRef::ToString() const {
    return std::to_string(orderId) + "#" + std::to_string(static_cast<int>(type)) + "#" + target1 + "#" + target2;
}

// Two equal draws ask for both counts of it. An order of materials has one draw.
void CustomerOrderDataRef::SetTargets(const Maker& maker) {
    if (maker.isForStory) {
        target1 = target2 = apple;
        targetItems = {{RewardType::Item, apple, applesOfTheStory}};
        return;
    }
    // The halving is an integer division, so 5 becomes 2.
    const auto need = [&](const std::string& itemID) { return Table<CustomLoader>().GetOrderItemReqNum(type, itemID) / (maker.isUserNewRegist ? 2 : 1); };
    targetItems = {{RewardType::Item, target1, need(target1)}};
    // If A needs 4 and B needs 6, draws A and B give two targets, while A twice gives one target
    // of 8. For type M a different second draw stays listed with a count of 0.
    if (target2 != target1) targetItems.emplace_back(RewardType::Item, target2, type == CustomerOrderType::M ? 0 : need(target2));
    else if (type != CustomerOrderType::M) targetItems[0].rewardItemNum += need(target2);
}

const std::vector<RewardItem>& CustomerOrderDataRef::GetRewards() const { return Table<CustomLoader>().GetOrderReward(type); }
bool CustomerOrderDataRef::CanSubmit() const {
    return !isSubmit && std::all_of(targetItems.begin(), targetItems.end(), [](const RewardItem& target) { return Owned(target) >= target.rewardItemNum; });
}

void CustomerOrderDataRef::OnCollectGameStart() {
    IsItemCollected = false;
    itemsAtStart.clear();
    for (const RewardItem& target : targetItems) itemsAtStart.push_back(Owned(target));
}
bool CustomerOrderDataRef::OnCollectGameEnd() {
    // One target that has grown is enough: from 3 and 5 to 3 and 6 gives true. Without a noted
    // start the loop does not run and the result is false.
    for (std::size_t i = 0; i < std::min(itemsAtStart.size(), targetItems.size()); ++i) IsItemCollected = IsItemCollected || Owned(targetItems[i]) > itemsAtStart[i];
    return IsItemCollected = IsItemCollected && !isSubmit;
}
