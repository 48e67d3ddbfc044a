/*
 * Holds two tables of furniture suits, the recommended ones by id and the activities' ones in
 * display order, and answers what the player owns and has placed of a suit. The questions about a
 * suit do not use the item ids stored with it: they build the ids anew from its resId, look them
 * up in the item catalogue and test them against the player's items and rooms. So the catalogue
 * and the player's data must be there before they are asked.
 */
#include "game/building/DecoSuitLoader.h"

#include <algorithm>

#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "game/building/RoomPartJsonManager.h"
#include "game/building/RoomResLoader.h"
#include "game/building/RoomsData.h"
#include "game/items/AdvBonusLoader.h"
#include "game/items/ItemPlayerData.h"
#include "game/tables/CommonDataLoader.h"
#include "game/tables/ContentCheck.h"
#include "lib/Log.h"
#include "sdk/GameSDKManager.h"

namespace {
// The order in which pieces are listed. A part missing here would drop out of the counts, the
// prices and the furniture machine as well, as they go through the same list.
constexpr DecoratePart listOrder[] = {DecoratePart::LeftWall, DecoratePart::RightWall1, DecoratePart::CatDesk, DecoratePart::RightWall2, DecoratePart::Closet,
                                      DecoratePart::Sofa,     DecoratePart::Wall,       DecoratePart::Ground,  DecoratePart::Balcony};
constexpr const char* notInPartnersStores = "24";

bool IsOwned(const FurnitureItem* piece) { return Data<ItemPlayerData>().IsFindItem(piece->itemID); }
}  // namespace

std::string ActivitySuit::GetItemSourceDes() const {
    // The first piece speaks for the whole suit, so decoId must have at least one.
    const Item* piece = Table<AdvBonusLoader>().Find(decoId.front());
    return piece ? CommonDataLoader::GetLanguageContent(piece->sourceContentKey) : "";
}

void DecoSuitLoader::LoadGameObjectData(const Json& data) {
    // Cleared so that a second load does not add the activity suits twice. Pointers to suits
    // handed out earlier end here.
    recommendedDecoSuit.clear();
    allActivitySuitsList.clear();
    for (const auto& [key, row] : Rows(data, "Suits").members()) {
        const int suitId = MyJsonUtils::readInt(row, "refId"), resId = MyJsonUtils::readInt(row, "resId");
        recommendedDecoSuit[suitId] = {suitId, resId, MyJsonUtils::readString(row, "name"), ItemPlayerData::GetDecoSuit(resId), MyJsonUtils::readInt(row, "hotelLevel")};
    }
    for (const auto& [key, row] : Rows(data, "ActivitySuits").members()) {
        const std::string refID = MyJsonUtils::readString(row, "refId");
        // The suit is left out of the list itself on those channels, so lookups by id or index do
        // not find it either.
        if (refID == notInPartnersStores && GameSDKManager::IsHWChannel(GameSDKManager::curSDKChannel)) continue;
        const int resId = MyJsonUtils::readInt(row, "resId");
        allActivitySuitsList.push_back({refID, resId, MyJsonUtils::readString(row, "name"), MyJsonUtils::readInt(row, "showIndex"), ItemPlayerData::GetDecoSuit(resId)});
    }
    std::sort(allActivitySuitsList.begin(), allActivitySuitsList.end(), [](const auto& a, const auto& b) { return a.showIndex < b.showIndex; });
}

std::vector<std::string> DecoSuitLoader::GetDrawn() const {
    std::vector<std::string> pieces;
    for (const auto& [id, suit] : recommendedDecoSuit)
        if (suit.hotelLevel > 0)
            for (const FurnitureItem* piece : GetFurnitureItemList(suit.resId)) pieces.push_back(piece->itemID);
    return pieces;
}
const DecoSuit* DecoSuitLoader::GetRecommendedSuit(int suitId) const {
    const auto found = recommendedDecoSuit.find(suitId);
    if (found != recommendedDecoSuit.end()) return &found->second;
    Log::Warning("NO SUCH DECO SUIT IN DICT");
    return nullptr;
}
const ActivitySuit* DecoSuitLoader::GetActivitySuitWithRefID(const std::string& refID) const {
    const auto found = std::find_if(allActivitySuitsList.begin(), allActivitySuitsList.end(), [&](const ActivitySuit& suit) { return suit.refID == refID; });
    return found == allActivitySuitsList.end() ? nullptr : &*found;
}
const ActivitySuit* DecoSuitLoader::GetActivitySuitWithIndex(int index) const {
    return index < static_cast<int>(allActivitySuitsList.size()) ? &allActivitySuitsList[index] : nullptr;
}

std::vector<const FurnitureItem*> DecoSuitLoader::GetFurnitureItemList(int rID) {
    std::vector<const FurnitureItem*> pieces;
    // Suit 4 and part 3 give 4 * 10 + 3 = 43, item "6_43". A piece that the catalogue lacks is
    // skipped, so a suit can count fewer than nine.
    for (const DecoratePart part : listOrder)
        if (const auto* piece = Table<AdvBonusLoader>().getFurnitureInfoByRefId("6_" + std::to_string(rID * 10 + static_cast<int>(part)))) pieces.push_back(piece);
    return pieces;
}
// What the list has less what is still to buy: 9 pieces with 2 not owned make 7. Suit 0 is taken
// as complete without a look at the player's items.
int DecoSuitLoader::GetCollectFurnitureCount(int rID) { return rID == 0 ? GetMaxFurnitureCount(0) : GetMaxFurnitureCount(rID) - static_cast<int>(GetAllUnBuyItem(rID).size()); }
bool DecoSuitLoader::IsEquipAllFurniture(int rID) {
    const auto& rooms = Data<RoomsData>();
    const auto pieces = GetFurnitureItemList(rID);
    // True for an empty list too, so a resId without pieces counts as equipped.
    return std::all_of(pieces.begin(), pieces.end(), [&](const FurnitureItem* piece) { return IsOwned(piece) && rooms.IsEquipt(piece->itemID); });
}
std::vector<const FurnitureItem*> DecoSuitLoader::GetAllUnBuyItem(int rID) {
    std::vector<const FurnitureItem*> pieces = GetFurnitureItemList(rID);
    std::erase_if(pieces, IsOwned);
    return pieces;
}
int DecoSuitLoader::CollectAllFurnitureMoney(int rID) {
    int sum = 0;
    // Owned pieces add nothing, so a complete suit costs 0.
    for (const FurnitureItem* piece : GetAllUnBuyItem(rID)) sum += piece->price.amount;
    return sum;
}

void DecoSuitLoader::Check(const ContentCheck& check) const {
    RoomPartJsonManager places;
    const auto pieces = [&](const std::string& name, const std::vector<std::string>& ids) {
        for (const std::string& itemID : ids) {
            check.Item("DecoSuit, " + name, itemID);
            const int number = RoomResLoader::checkResId({itemID}).front();
            // The number is taken apart as it was put together: 123 asks for layout 12 and in it
            // for the rectangle Part_123. One without width counts as missing.
            const PhotoShopJsonModel* layout = places.GetRectData(number / 10);
            if (!layout || layout->GetRect("Part_" + std::to_string(number)).width <= 0) Log::Error("DecoSuit, " + name + ": " + itemID + " has no place in the hall");
        }
    };
    for (const auto& [id, suit] : recommendedDecoSuit) pieces(suit.suitName, suit.decoId);
    for (const ActivitySuit& suit : allActivitySuitsList) pieces(suit.suitName, suit.decoId);
}
