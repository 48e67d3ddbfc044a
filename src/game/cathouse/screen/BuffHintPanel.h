// One of a cat's states: why it feels so, what helps, and for how long. For the night, its hours.
#pragma once
#include "game/cathouse/screen/CatHouseMenu.h"

class BuffHintPanel : public CatHousePanel {
public:
    void Open(const Args& args) override;                // a CatHouseData::Buff, and where in the world its icon is
    bool LeavesByBackdrop() override;

private:
    std::string SleepSchedule() const;
    void Fly(float from, float to);                      // parts of the way to its icon
    Vec2 buffFromPos;
};
