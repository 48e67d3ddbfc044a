// The coins that guests leave in the hall, for goods or as tips. They wait there until the player takes one: then all of them fly to
// the purse. Nobody has to see them for that.
#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "lib/Signal.h"

struct LocalDropItemData {             // as it is written down: "12_30_1700000000"
    int waiterId = 0, value = 0;
    std::int64_t createTime = 0;

    static LocalDropItemData Of(const std::string& text);  // throws
    std::string ToString() const { return std::to_string(waiterId) + "_" + std::to_string(value) + "_" + std::to_string(createTime); }
};

struct BaseDropItem : LocalDropItemData {
    int dataCount = 1;                 // payments that have piled up in it
    bool isInteractive = true;         // false while it is still falling
    float landsIn = 0;                 // seconds, once it flies
};
using DropPtr = std::shared_ptr<BaseDropItem>;

class DropManager {
public:
    static constexpr std::size_t MaxEntityCount = 40;

    // Beyond 40 a payment goes to another of the same cat.
    DropPtr CreateAndAdd(const LocalDropItemData& payment);
    const std::vector<DropPtr>& Waiting() const { return dropItemList; }
    int GetCount() const;              // payments that wait
    std::vector<LocalDropItemData> GetLocalData() const;  // waiting and flying

    // All that lie there begin to fly; `fly` says how long each takes. False: there was none.
    bool ReceiveAll(const std::function<float(const DropPtr&)>& fly);
    bool Update(float seconds);        // true once: the last one has landed
    std::vector<LocalDropItemData> TakeLanded();
    Signal<int> onLand;                // its worth
    void Clear();

private:
    std::vector<DropPtr> dropItemList, dropItemList_WaitReceived, dropItemList_Received;
    std::size_t top_DropItemList = 0;  // where the search for one to pile onto goes on
};
