// The cats that go along into levels: a tap on one leads to its clothes, the button to a choice of others.
#pragma once
#include "engine/GameObject.h"

class LevelTeam : public Component {
public:
    void OnCreate() override;
    void UpdateCatSpine();
};
