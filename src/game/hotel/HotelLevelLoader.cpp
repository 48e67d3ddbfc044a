/*
 * Loads the picture and text for each function that a hotel level can unlock, and finds them by
 * type.
 */
#include "game/hotel/HotelLevelLoader.h"

#include "core/JsonReaders.h"
#include "lib/Log.h"

void HotelLevelLoader::LoadGameObjectData(const Json& data) {
    funcDescribe.Clear();
    // The keys are the enum's numbers: "3" describes Egg.
    for (const auto& [key, row] : Rows(data, "funcDescribe").members())
        funcDescribe.Set(MyJsonUtils::ParseInt(key), {MyJsonUtils::readInt(row, "resId"), MyJsonUtils::readString(row, "desc")});
}

const HotelFuncUnlockDesc& HotelLevelLoader::Describe(HotelLvUpFuncUnlockType type) const {
    if (const auto* found = funcDescribe.Find(static_cast<int>(type))) return *found;
    Log::Warning("HotelLevel: no description of function " + std::to_string(static_cast<int>(type)));
    // Static, because the caller gets a reference.
    static const HotelFuncUnlockDesc none;
    return none;
}
