// One thing that stands in a garden or in a cat's house, as the server keeps it: "3#105#12_2#1" is decoration 105 in slot 3, mirrored.
#pragma once
#include <string>
#include <vector>

#include "game/items/GardenKinds.h"
#include "lib/Json.h"

struct ServerPlaceData {
    static constexpr int firstConst = 1000;        // from there on the slots are those of fixed places. In a garden the first one holds the background
    int index = 0;                                 // its slot
    int id = 0;                                    // of the decoration; the GardenPlace of a fixed place
    bool flip = false;
    GardenCell pos;
    std::vector<int> bgIds;                        // of the background alone

    static ServerPlaceData Parse(const std::string& text);  // throws
    static ServerPlaceData Background(std::vector<int> bgIds);
    static std::vector<ServerPlaceData> ReadList(const Json& records);
    std::string Text() const;
    friend bool operator==(const ServerPlaceData&, const ServerPlaceData&) = default;
};
using PlaceDataList = std::vector<ServerPlaceData>;
