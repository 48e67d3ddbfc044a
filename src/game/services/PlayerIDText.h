// The player's number, for support: small, over all scenes, once.
#pragma once
#include "engine/GameObject.h"

class PlayerIDText : public Component {
public:
    static void Show();
    void UpdateInfo();
};
