// Three headlines that change the city for a day. The days that the server draws have none of them: whoever wants one starts it.
#pragma once
#include <string>

#include "core/BaseManager.h"

struct DailyEvent {
    int eventId = 0;
    std::string eventName, eventDetail;
    int eventType = 0;
};

class DailyEventManager : public BaseManager {
public:
    static constexpr int EventCount = 3;
    void InitData() override {}
    void SetTodaysEvent(int eventId);        // from 0
    const DailyEvent& GetDailyEvent() const { return CurrentEvent; }
    void LoadEvent();                        // what it does to the game, in place of an earlier one
    void ClearEvents();

private:
    DailyEvent CurrentEvent;
};
