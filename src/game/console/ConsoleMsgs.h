// The commands that testers type. They act as the game's own screens do, and a line that is wrong ends in a warning: an error would open
// the dialog that leads back to the start.
#pragma once
#include <functional>
#include <string>

#include "net/GameKbeManager.h"

namespace ConsoleMsgs {
bool Execute(const std::string& line);               // the first command that it means; false: there is none
std::string Try(const std::function<void()>& command);  // why it failed; empty: it didn't
void NeedPlayer();                                   // throws before the login
void Req(const Json& request, const Owner& owner = &GameKbeManager::GetInstance(), ReplyCall success = nullptr);  // throws what the session would refuse
}  // namespace ConsoleMsgs
