/*
 * Reads the suits and missions from their JSON tables into ordered maps, and checks them for gaps
 * that would show in the book. Check only logs what it finds and changes nothing.
 */
#include "game/collection/CollectionLoader.h"

#include <set>

#include "core/JsonReaders.h"
#include "game/collection/CollectionPlayerData.h"
#include "game/items/RewardItem.h"
#include "game/tables/ContentCheck.h"
#include "lib/Log.h"

using MyJsonUtils::readInt;
using MyJsonUtils::readString;

SuitConfig::SuitConfig(const Json& row)
    : SuitId(MyJsonUtils::NumberOr(row, "refId")), resId(readInt(row, "resId")), name(readString(row, "name")), catsData(MyJsonUtils::ReadIntList(row, "catsData")),
      rwdList(MyJsonUtils::ReadRewardItemList(row, "rwdList")) {}

MissionConfig::MissionConfig(const Json& row) : refId(readString(row, "refId")), describe(readString(row, "describe")) {
    // The rows carry no kind of reward, so each award is made an item.
    for (const Json& award : row["awdData"]) awdData.emplace_back(RewardType::Item, readString(award, "itemId"), readInt(award, "count"));
}

void CollectionLoader::LoadGameObjectData(const Json& data) {
    for (const auto& [key, row] : Rows(data, "suits").members()) suits.Set(MyJsonUtils::ParseInt(std::string(key)), SuitConfig(row));
    for (const auto& [key, row] : Rows(data, "mission").members()) mission.Set(std::string(key), MissionConfig(row));
}

void CollectionLoader::Check(const ContentCheck& check) const {
    for (const auto& [id, suit] : suits) {
        const std::string where = "Collection, suit " + std::to_string(id);
        // The suit is stored under the key of its row, and refId is read separately, so the two
        // can differ.
        if (suit.SuitId != id) Log::Error(where + ": its refId is another one");
        // The set counts different cats, so a suit that lists 1, 2, 3, 4, 4 has four and is
        // reported.
        if (std::set(suit.catsData.begin(), suit.catsData.end()).size() != SuitProgress::size) Log::Error(where + ": it is not made of five cats");
        for (const int cat : suit.catsData) check.Cat(where, cat);
        check.Picture(where, "DecPic/" + std::to_string(suit.resId));
    }
    // The index counts from 0 but the keys and the message from 1: index 0 looks for "1_1".
    for (int index = 0; index < SuitProgress::missions; ++index)
        if (!GetMissionConfig(index)) Log::Error("Collection: there is no mission " + std::to_string(index + 1));
    for (const auto& [id, goal] : mission)
        for (const RewardItem& award : goal.awdData) check.Reward("Collection, mission " + id, award);
}
