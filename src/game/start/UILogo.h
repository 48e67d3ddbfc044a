// What a start begins with. Its end opens the start screen.
#pragma once
#include "engine/GameObject.h"

class UILogo : public Component {
public:
    void OnStart() override;

private:
    void DoShowLayer();
    void DoOnExiting();
};
