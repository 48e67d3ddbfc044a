// The other people of this world: for ranks, visits, friends and guilds. They don't change; what the player has to do with them belongs
// to the account, and a guild to `GameServer::Shared`.
//
// Each has "id", "name", "hotel", "motto", "level" (of the hotel), "fame", "days" (played), "away" (seconds since they were here; 0: online),
// "avatar", "frame", "title", "building" (the hotel's look), "score" (the higher the better), "cats" (ids), "rooms" (each its furniture)
// and "garden".
#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "lib/Json.h"

class GameServer;

namespace Players {
const Json& All();
const Json& Find(std::int64_t id);  // null when it is nobody

// Anybody, those who really play included: made of what their account holds now. Besides the above: "likes", "progress" (in the main line,
// "1_12"), "count" (the six collections of the card), "showing" (the cats on it, "8#80001") and "card" (1: a month card, 2: one for the
// year). Null when it is nobody.
Json Person(GameServer& game, std::int64_t id);
bool IsReal(GameServer& game, std::int64_t id);
std::vector<std::int64_t> Everybody(GameServer& game);

std::string Info(const Json& person);              // as lists carry a player: "name#hotel#title#likes#avatar#frame#level#seen"
Json Detail(const Json& person);                   // the rest of the card
}  // namespace Players
