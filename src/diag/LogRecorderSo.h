// Hears every line of the log and keeps the last ones. A fault of the running game is told to the player, who can start anew.
#pragma once
#include <string>
#include <thread>

#include "diag/LogData.h"
#include "engine/GameObject.h"

class LogRecorderSo : public Component {  // on the application object
public:
    void OnCreate() override;
    void OnFrame() override;
    const LogData& GatherData() const { return data; }
    static std::string Beginning(const std::string& text);  // as much of a line as is worth keeping
    bool HasError() const { return hasError; }           // there was one

private:
    void OnLogMessageReceived(Log::Level level, const std::string& text);
    const std::thread::id mainThread = std::this_thread::get_id();
    LogData data;
    bool hasError = false;
    std::string failure;                  // the first one since the last frame; told where nothing else is under way
};
