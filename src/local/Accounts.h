// What accounts hold from their start. A player's "first" morning is all story; the others, to try the game with, have every function and no
// story: "new", an "hour" old, a "week", and a "month".
//
// Each feature has a file of its own, `content/local/accounts/<feature>.json`, with its part of the snapshot's pages for each kind. An older
// kind has all that "new" has: it names only what differs. "@now" stands for the time, "@now-3600" for an hour before.
#pragma once
#include <cstdint>
#include <string>

#include "lib/Json.h"

namespace Accounts {
bool IsKind(const std::string& kind);
Json Part(const std::string& file, std::int64_t now);  // one feature's, for all kinds
Json Pages(const std::string& kind, std::int64_t now);
std::int64_t Age(const std::string& kind);         // in seconds
// An account made before a feature came gets what it lacks; what it has stays.
void Complete(Json& pages, const Json& whole);
// After a wrong date: what began later than now, or on a day that can't have been, begins now.
void BeginNow(Json& account, std::int64_t now);
constexpr std::int64_t FirstDay = 1704067200;       // nobody played before 2024
constexpr bool CanBe(std::int64_t time) { return time >= FirstDay; }
}  // namespace Accounts
