#include "game/hotel/RoomsData.h"

#include "core/JsonReaders.h"

void RoomsData::ToRead(const Json& snapshot) { HotelName = CommonUtils::readString(snapshot["buildPlayerData"], "hotelName"); }
