// The litter tray and the water bowl of the room that the hall shows. Each wants to be seen to once a day; a tap does it.
#pragma once
#include "engine/GameObject.h"
#include "lib/Lock.h"

class UIIndoor;

class RoomCare : public Component {
public:
    bool isWater = false;                        // else the litter
    void Fields(FieldVisitor& field) override { field("isWater", isWater); }
    void OnCreate() override;
    void Refresh();                              // another room, or another day

private:
    void Tend();
    UIIndoor& Hall() const;
    Lock busy_;
};
