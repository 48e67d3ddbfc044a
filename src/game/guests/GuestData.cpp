/*
 * Tells how long a guest has been there, ends its stay when nobody sees it, and names the steps of
 * its purchase.
 */
#include "game/guests/GuestData.h"

#include <algorithm>

#include "core/GameTimeManager.h"
#include "game/guests/CustomLoader.h"
#include "game/guests/ShoppingManager.h"

float GuestData::GetTime() const { return std::max(0.0f, static_cast<float>(GameTimeManager::Now() - createTime) + GameTimeManager::GetMinSecond()); }

void GuestData::UpdateData() {
    constexpr float busyTime = 16, idleTime = 32;
    createTime = std::min(createTime, GameTimeManager::Now());  // the clock may have been put right
    if (stateEnum == GuestStateEnum::Remove || isForPromotion || guestGO) return;
    // A buyer or tipper that came 20 seconds ago is removed, since 20 is not below 16; one who
    // only looks stays until 32.
    if (GetTime() < (isConfirmBuy || isTipCustom ? busyTime : idleTime)) stateEnum = GuestStateEnum::Normal;
    else Remove();
}

// Each good bought has its own cost step. A guest type that the loader doesn't know gets Normal.
std::vector<std::string> GuestData::GetAnimationString() const {
    const std::string cost = "Cost#" + std::to_string(ShoppingManager::GetBaseCost(customType, buyItemID));
    if (doubleBuy) return {"Like#" + buyItemID, cost, "BuyMore#" + buyItemID, cost};
    const CustomData* guest = CustomLoader::Find(customType);
    return {(guest && guest->IsLikeItem(buyItemID) ? "Like#" : "Normal#") + buyItemID, cost};
}
