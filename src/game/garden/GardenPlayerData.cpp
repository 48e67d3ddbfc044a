/*
 * Keeps a local copy of the player's garden in step with the server's replies. ToRead takes the
 * day's counters from the snapshot, empties the lists and asks for the layout; the reply fills
 * shop, places and background together and then sets isRead, without which the daily reset does
 * nothing. BgId is what is shown and serverBgId what was last settled, so comparing the two tells
 * whether a change is unsaved.
 */
#include "game/garden/GardenPlayerData.h"

#include <algorithm>

#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "game/cathouse/CatHouses.h"
#include "game/garden/GardenLoader.h"
#include "game/items/ItemPlayerData.h"
#include "lib/Log.h"
#include "net/GameKbeManager.h"
#include "net/PlayerPrefabsUtil.h"

GardenPlayerData::GardenInfo GardenPlayerData::GetGardenInfo(const Json& reply) {
    GardenInfo info;
    info.todaysShop = MyJsonUtils::ReadIntList(reply, "todaysShop");
    info.decorations = ServerPlaceData::ReadList(reply["placeDatas"]);
    info.consts = ServerPlaceData::ReadList(reply["constDatas"]);
    for (ServerPlaceData& place : info.consts) {
        if (place.index != ServerPlaceData::firstConst) continue;
        // Parse has put the first part here. A place made by Background() has id 0, and operator==
        // compares this member too, so the two would differ otherwise.
        place.id = 0;
        if (!place.bgIds.empty()) info.bgIds = place.bgIds;
    }
    return info;
}

void GardenPlayerData::ToRead(const Json& snapshot) {
    const Json& garden = snapshot["gardenPlayerData"];
    GarbageChance = garden["garbageChance"].i32();
    WishPoolChance = garden["wishPoolChance"].i32();
    TodaysShop.clear();
    ServerBuildList.clear();
    ServerConstBuildList.clear();
    // If the request fails this stays false, so a garden that wasn't read isn't taken for an empty
    // one.
    isRead = false;
    Req_GetPlaceDataFromServer();
}

// The new shop comes with the garden, of which nothing else has changed: perhaps the player is building.
void GardenPlayerData::ResetDayilyData() {
    if (!isRead) return;
    GarbageChance = GarbageChanceMax();
    WishPoolChance = WishesADay;
    GameKbeManager::GetInstance().ReqCommonMsgWithKey(Json::object({{"type", 4901}}), this, [this](const Json& reply) {
        TodaysShop = GetGardenInfo(reply).todaysShop;
        NewOffer.Raise();
    }, nullptr, false);
}

void GardenPlayerData::Req_GetPlaceDataFromServer(Heard success, Heard fail) {
    GameKbeManager::GetInstance().ReqCommonMsgWithKey(Json::object({{"type", 4901}}), this, [this, success](const Json& reply) {
        GardenInfo info = GetGardenInfo(reply);
        TodaysShop = std::move(info.todaysShop);
        ServerBuildList = std::move(info.decorations);
        ServerConstBuildList = std::move(info.consts);
        BgId = std::move(info.bgIds);
        // Has to follow the line above, which it copies: HasChangeBgId() is false right after a
        // read.
        RefreshServerBgId();
        isRead = true;
        NewOffer.Raise();
        success(reply);
    }, [fail](const Json& reply) {
        Log::Warning("花园放置数据读取失败！");
        fail(reply);
    });
}

// The first four parts stay even at 0, further zeros at the end are cut off. Setting part 5 to 7
// turns {1, 3, 4, 5} into {1, 3, 4, 5, 0, 7}; setting it back to 0 leaves the four again, so
// HasChangeBgId() sees no difference.
void GardenPlayerData::SetBgId(int part, int id) {
    if (part < 0) return;
    if (part >= static_cast<int>(BgId.size())) BgId.resize(static_cast<std::size_t>(part) + 1);
    BgId[part] = id;
    while (BgId.size() > GardenInfo().bgIds.size() && BgId.back() == 0) BgId.pop_back();
}

int GardenPlayerData::GarbageChanceMax() const {
    const auto* table = FindTable<GardenLoader>();
    return table ? table->GarbageChanceMax : 0;
}

std::string GardenPlayerData::ShopInfoStr() const {
    std::string text;
    for (const int id : TodaysShop) text += (text.empty() ? "" : "_") + std::to_string(id);
    return text;
}
bool GardenPlayerData::IsNewShop() const { return PlayerPrefabsUtil::GetPlayerData(Const::Player_Prefab_GardenTodayShop) != ShopInfoStr(); }
void GardenPlayerData::SaveTodayShopLocal() const { PlayerPrefabsUtil::SavePlayerData(Const::Player_Prefab_GardenTodayShop, ShopInfoStr()); }

// What stands in the place being built isn't deducted; the caller reckons with that itself. Of 5
// owned, with 2 in the garden and 1 in house 2, house 2 gets 3 and the garden gets 4.
int GardenPlayerData::GetDecoItemUsableAmount(int id, int house) const {
    const auto& bag = Data<ItemPlayerData>();
    auto left = static_cast<std::ptrdiff_t>(bag.GetItemAmount(ItemType::GardenDeco, "24_" + std::to_string(id)));
    const auto isIt = [id](const ServerPlaceData& place) { return place.id == id; };
    if (house >= 0) left -= std::count_if(ServerBuildList.begin(), ServerBuildList.end(), isIt);
    if (const auto* houses = FindData<CatHouses>())
        for (const auto& other : houses->catHouses)
            if (other && other->index != house) left -= std::count_if(other->serverBuildList.begin(), other->serverBuildList.end(), isIt);
    return static_cast<int>(left);
}
