/*
 * Coins pass through three lists: waiting, flying and landed. ReceiveAll moves those that may be
 * taken from the first to the second, Update counts down their flight and moves them to the third,
 * and TakeLanded hands those over and forgets them. Nothing here draws a coin; the caller supplies
 * the flight times.
 */
#include "game/guests/DropManager.h"

#include <algorithm>
#include <numeric>
#include <stdexcept>

#include "core/MyStringUtil.h"

namespace {
std::vector<DropPtr> TakeOut(std::vector<DropPtr>& list, bool (*test)(const DropPtr&)) {
    std::vector<DropPtr> taken;
    std::copy_if(list.begin(), list.end(), std::back_inserter(taken), test);
    std::erase_if(list, test);
    return taken;
}
}  // namespace

LocalDropItemData LocalDropItemData::Of(const std::string& text) {
    const std::vector<std::string> parts = MyStringUtil::Split(text, '_');
    if (parts.size() != 3) throw std::invalid_argument("no drop: " + text);
    return {std::stoi(parts[0]), std::stoi(parts[1]), std::stoll(parts[2])};
}

// Below 40 drops each payment gets its own. From then on the search goes round the list from
// behind the last one piled onto: with 40 drops and top_DropItemList at 38 it tries 38, 39, 0, 1
// and so on. A cat without any drop still gets a new one, so the list can grow past 40.
DropPtr DropManager::CreateAndAdd(const LocalDropItemData& payment) {
    const std::size_t count = dropItemList.size();
    for (std::size_t i = top_DropItemList; count >= MaxEntityCount && i < top_DropItemList + count; ++i) {
        const DropPtr drop = dropItemList[i % count];
        if (drop->waiterId != payment.waiterId) continue;
        drop->value += payment.value;
        drop->createTime = payment.createTime;
        ++drop->dataCount;
        top_DropItemList = i % count + 1;
        return drop;
    }
    dropItemList.push_back(std::make_shared<BaseDropItem>(BaseDropItem{payment}));
    return dropItemList.back();
}

int DropManager::GetCount() const {
    return std::accumulate(dropItemList.begin(), dropItemList.end(), 0, [](int sum, const DropPtr& drop) { return sum + drop->dataCount; });
}
// Only the payment part of a drop is copied: payments of 30 and 20 in one drop come out as a
// single record of 50, without dataCount. Landed drops are included until TakeLanded takes them.
std::vector<LocalDropItemData> DropManager::GetLocalData() const {
    std::vector<LocalDropItemData> drops;
    for (const auto* list : {&dropItemList, &dropItemList_WaitReceived, &dropItemList_Received})
        for (const DropPtr& drop : *list) drops.push_back(*drop);
    return drops;
}

bool DropManager::ReceiveAll(const std::function<float(const DropPtr&)>& fly) {
    dropItemList_WaitReceived = TakeOut(dropItemList, [](const DropPtr& drop) { return drop->isInteractive; });
    top_DropItemList = 0;
    for (const DropPtr& drop : dropItemList_WaitReceived) drop->landsIn = fly(drop);
    return !dropItemList_WaitReceived.empty();
}
bool DropManager::Update(float seconds) {
    if (dropItemList_WaitReceived.empty()) return false;
    for (const DropPtr& drop : dropItemList_WaitReceived) drop->landsIn -= seconds;
    const std::vector<DropPtr> now = TakeOut(dropItemList_WaitReceived, [](const DropPtr& drop) { return drop->landsIn <= 0; });
    // Landed drops are filed before onLand tells of them, so a listener that calls TakeLanded or
    // GetLocalData finds them there.
    dropItemList_Received.insert(dropItemList_Received.end(), now.begin(), now.end());
    for (const DropPtr& drop : now) onLand.Raise(drop->value);
    return dropItemList_WaitReceived.empty();
}
std::vector<LocalDropItemData> DropManager::TakeLanded() {
    std::vector<LocalDropItemData> drops;
    for (const DropPtr& drop : dropItemList_Received) drops.push_back(*drop);
    dropItemList_Received.clear();
    return drops;
}
void DropManager::Clear() {
    dropItemList.clear();
    dropItemList_WaitReceived.clear();
    dropItemList_Received.clear();
    top_DropItemList = 0;
}
