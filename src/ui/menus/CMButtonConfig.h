// One shortcut of the hotel's quick menu.
#pragma once
#include <functional>
#include <string>

#include "engine/GameObject.h"

struct CMButtonConfig {
    int id = 0;
    std::function<void()> goWhere = nullptr;
    std::string panel;         // the menu that must be unlocked for it; empty: none
    Ref<GameObject> button = nullptr;  // while the quick menu shows it
};
