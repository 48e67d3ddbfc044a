// The other people of this world: for ranks, visits, friends and guilds. They don't change; what the player has to do with them belongs
// to the account, and a guild to `GameServer::Shared`.
//
// Each has "id", "name", "hotel", "motto", "level" (of the hotel), "fame", "days" (played), "away" (seconds since they were here; 0: online),
// "avatar", "frame", "title", "building" (the hotel's look), "score" (the higher the better), "cats" (ids) and "rooms" (each its furniture).
#pragma once
#include <cstdint>

#include "lib/Json.h"

namespace Players {
const Json& All();
const Json& Find(std::int64_t id);  // null when it is nobody
}
