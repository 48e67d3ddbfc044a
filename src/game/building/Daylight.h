// On a background with the world outside, or a window to it: its picture gets dark with the hotel's evening.
#pragma once
#include <string>

#include "engine/GameObject.h"

class Daylight : public Component {
public:
    void OnCreate() override;
    void OnEnable() override { Refresh(); }
    void Show(const std::string& name);  // "CatLotteryBG/1"

private:
    void Refresh();
    std::string picture;                 // as it is by day
};
