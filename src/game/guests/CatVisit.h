// The visit of the cat that placed the day's order of a cat: five minutes in the hall, then it leaves a message where orders are handed
// in. It goes on while the hall is closed and when the game is away.
#pragma once
#include <cstdint>
#include <string>

struct CatVisit {                                 // kept on this device
    enum Step { None = -1, Visiting, MessageWaits };
    static constexpr int visitTime = 300;         // seconds
    static void Start(int catId);
    static CatVisit Read();
    void Save() const;
    void Leave();                                 // a message stays, once
    void CheckMessage();                          // the player reads it
    bool IsVisitorLeave() const;
    std::string GetLeftTime() const;              // as its bubble says it

    int catId = 0;
    std::int64_t leaveTime = -1;                  // Unix seconds; -1: nobody is here
    int visitorStep = None;
};
