// The clock over a cat's room: its hand goes round in twelve hours, and its rim shows when the cat gets sleepy and when it sleeps.
#pragma once
#include <cstdint>
#include <optional>

#include "engine/GameObject.h"
#include "game/cathouse/CatHouseKinds.h"

class GardenClock : public Component {
public:
    struct Window {                                // seconds: of the day, and how long
        std::int64_t start = 0, length = 0;
        friend bool operator==(const Window&, const Window&) = default;
    };
    // What the next twelve hours hold of a time that returns each day, perhaps over midnight.
    static std::optional<Window> Ahead(std::int64_t now, std::int64_t start, std::int64_t end);
    void OnEnable() override;
    void OnFrame() override;

private:
    void ShowWindow(const char* arc, SleepStates state, std::int64_t now) const;
    void ShowDay(bool isDay);
    bool isDay_ = true;
};
