/*
 * Restores the time up to which guests have been counted and then starts the hall's trade. ToRead
 * has to run before InitOver, because Open needs the key it stores to tell finished requests from
 * open ones. The time is reported to the server only after Open.
 */
#include "game/guests/ShoppingPlayerData.h"

#include <algorithm>
#include <cstdlib>

#include "core/GameManager.h"
#include "core/GameTimeManager.h"
#include "game/guests/ShoppingManager.h"
#include "lib/Log.h"
#include "net/GameKbeManager.h"
#include "net/PlayerPrefabsUtil.h"

void ShoppingPlayerData::ToRead(const Json& snapshot) {
    const std::int64_t now = GameTimeManager::Now(), known = snapshot["customerPlayerData"]["shoppinglastCreateTime"].i64();
    const std::int64_t local = std::atoll(PlayerPrefabsUtil::GetPlayerData(Const::Player_Prefs_Key_LastCreateShoppingTime).c_str());
    if (known > now) Log::Warning("玩家时间记录异常");
    // The later record wins, but never one beyond now: 1000 from the server and 1200 from the
    // device become 1100 if it is 1100 now.
    lastCreateshoppingTime = std::min(std::max(known, local), now);
    if (lastCreateshoppingTime <= 0) lastCreateshoppingTime = now;
    lastKey_ = snapshot["key"].i32();
}
void ShoppingPlayerData::InitOver() {
    IsInit = true;
    if (auto* shop = FindManager<ShoppingManager>()) shop->Open(lastKey_);
    ReqSubmitShoppingData(this);
}

void ShoppingPlayerData::ReqSubmitShoppingData(const Owner& owner, ReplyCall success, ReplyCall fail) {
    const Json request = Json::object({{"type", 3204}, {"shoppingCustomList", "[]"}, {"shoppinglastCreateTime", lastCreateshoppingTime}});
    GameKbeManager::GetInstance().ReqCommonMsgWithKey(request, owner, std::move(success), std::move(fail), false);
}
void ShoppingPlayerData::SaveLastCreateShoppingTime() const {
    PlayerPrefabsUtil::SavePlayerData(Const::Player_Prefs_Key_LastCreateShoppingTime, std::to_string(lastCreateshoppingTime));
}
