/*
 * Turns one slot of a garden or house into text of the form slot#ids#x_y#flip and back. Parse
 * reads one record, ReadList does so for each record of a reply, and Text writes the form again
 * from the same members.
 */
#include "game/garden/GardenPlaceData.h"

#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"

ServerPlaceData ServerPlaceData::Parse(const std::string& text) {
    const std::vector<std::string> parts = MyStringUtil::Split(text, '#');
    const std::vector<int> ids = MyStringUtil::SplitString2Int(parts.at(1), '_');
    ServerPlaceData place;
    place.index = MyJsonUtils::ParseInt(parts[0]);
    place.id = ids.at(0);
    // Several ids mean a background: "1000#1_3_4_5" gives four bgIds, while id holds the first of
    // them, 1.
    if (ids.size() > 1) place.bgIds = ids;
    // With fewer than four parts the cell and the flip keep their defaults.
    if (parts.size() > 3) {
        const std::vector<int> cell = MyStringUtil::SplitString2Int(parts[2], '_');
        place.pos = {cell.at(0), cell.at(1)};
        place.flip = parts[3] == "1";
    }
    return place;
}

ServerPlaceData ServerPlaceData::Background(std::vector<int> bgIds) {
    ServerPlaceData place;
    place.index = firstConst;
    place.bgIds = std::move(bgIds);
    return place;
}

PlaceDataList ServerPlaceData::ReadList(const Json& records) {
    PlaceDataList places;
    MyJsonUtils::EachRecord(records, [&](const Json& record) { places.push_back(Parse(record.str())); });
    return places;
}

std::string ServerPlaceData::Text() const {
    std::string what = bgIds.empty() ? std::to_string(id) : "";
    for (const int part : bgIds) what += (what.empty() ? "" : "_") + std::to_string(part);
    return std::to_string(index) + "#" + what + "#" + std::to_string(pos.x) + "_" + std::to_string(pos.y) + (flip ? "#1" : "#0");
}
