// A cat has left its house. Only its own buttons close it.
#pragma once
#include "game/cathouse/screen/CatHouseMenu.h"

class StoryPanel : public CatHousePanel {
public:
    enum class StoryType { getOut = 0, tryPlayEnd = 1 };
    void Open(const Args& args) override;                // why, its name, and an OwnedCall<> for when it has been read
    bool LeavesByBackdrop() override { return false; }
};
