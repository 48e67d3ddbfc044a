// On a button of its own, which the support asks players to tap: sends a report without a word, once each time that it appears.
#pragma once
#include "engine/GameObject.h"

class LogReporter : public Component {
public:
    void OnEnable() override;

private:
    void OnRepo();
    bool isArmed = false;
};
