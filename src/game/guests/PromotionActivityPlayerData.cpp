/*
 * Keeps the remaining uses and the time of the last one, and asks the server for a rush. ToRead
 * sets both from a snapshot; afterwards each accepted request updates them from its reply.
 */
#include "game/guests/PromotionActivityPlayerData.h"

#include <algorithm>

#include "core/DateUtils.h"
#include "core/GameTimeManager.h"
#include "lib/OwnedCall.h"
#include "net/GameKbeManager.h"

void PromotionActivityPlayerData::ToRead(const Json& snapshot) {
    const Json& data = snapshot["promotionActivityPlayerData"];
    leftTimes = data["promotionLeftTimes"].i32();
    lastUseTime = data["lastPromotionTime"].i64();
}
// Used at 1000 and asked at 3000, this gives 1000 + 7200 - 3000 = 5200 seconds; once the time has
// passed it stays at 0.
std::int64_t PromotionActivityPlayerData::GetLeftColdTime() const { return std::max<std::int64_t>(0, lastUseTime + ColdTime - GameTimeManager::Now()); }
std::string PromotionActivityPlayerData::GetLeftColdTimeStr() const {
    const std::int64_t left = GetLeftColdTime();
    return std::to_string(left / DateUtils::Hour) + "时" + std::to_string(left % DateUtils::Hour / DateUtils::Minute) + "分";
}

void PromotionActivityPlayerData::ReqPromotion(const Owner& owner, std::function<void(Lock::Hold)> begin, std::function<void()> refused) {
    const Lock::Hold running = inPromotion.TryTake();
    // While another request holds the lock this one is dropped, without calling refused.
    if (!running) return;
    GameKbeManager::GetInstance().ReqCommonMsgWithKey(Json::object({{"type", 3701}}), this, [this, owner, running, begin = std::move(begin)](const Json& reply) {
        // Counted even if the owner is gone by now, because the server has accepted the use; only
        // begin needs the owner alive.
        --leftTimes;
        lastUseTime = reply["time"].i64();
        if (owner.Alive()) begin(running);
    }, [refused = OwnedCall<>(owner, std::move(refused))](const Json&) { refused(); });
}
