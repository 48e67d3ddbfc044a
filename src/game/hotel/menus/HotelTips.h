// On the hotel's main screen: how long the room that is being built still takes.
#pragma once
#include "engine/GameObject.h"

class HotelTips : public Component {
public:
    void OnCreate() override;

private:
    void SetTipInfo();
};
