// The game clock: server time once the login has brought it, the device's before.
#pragma once
#include <cstdint>

#include "core/BaseManager.h"
#include "lib/Json.h"

class GameTimeManager : public BaseMonoManager {
public:
    void InitData() override;                 // after the login: listens for the time's replies
    void OnFocus(bool focused) override;      // asks for the time again
    static std::int64_t Now();                // Unix seconds
    static bool HasServerTime();
    static void ForgetServerTime();           // at the start of the program

    // The snapshot's time. A missing or empty one leaves the clock running as it was.
    void ReadNowTime(const Json& snapshot, bool firstInit);
    static int DeltaDays(std::int64_t from);  // days of the game from then to today

private:
    void SetNowTime(std::int64_t now, bool isFirstInit);
    std::int64_t today_ = 0;                  // start of the day of the last server time
    bool isInit = false;
};
