// Hears every line of the log. A fault of the running game is told to the player, who can start anew.
#pragma once
#include <string>
#include <thread>

#include "engine/GameObject.h"

class LogRecorderSo : public Component {  // on the application object
public:
    void OnCreate() override;
    void OnFrame() override;

private:
    const std::thread::id mainThread = std::this_thread::get_id();
    std::string failure;                  // the first one since the last frame; told where nothing else is under way
};
