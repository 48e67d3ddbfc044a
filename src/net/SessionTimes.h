// How long the session waits for what, in seconds. All limits stand here, since each builds on the others.
#pragma once

namespace SessionTimes {
constexpr float ask = 3;       // of silence: the server is asked whether it is still there
constexpr float rest = 25;     // the same while nobody waits for an answer: a phone's radio sleeps in between
constexpr float silence = 5;   // after that: the connection counts as lost
constexpr float login = 8;     // for a login's answer: less than until the next attempt
constexpr float retry = 10;    // between two attempts to connect again
constexpr float wayOut = 30;   // without a connection: the player may choose to leave
constexpr float pages = 10;    // for the snapshot: the missing ones are asked for again
constexpr float reply = 25;    // for what the player waits for, over a connection that stands
}  // namespace SessionTimes
