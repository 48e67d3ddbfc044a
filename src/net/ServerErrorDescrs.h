// The game server's codes, with the texts for the player.
#pragma once
#include <string>

struct ServerErr {
    std::string name, descr;
    int id = 0;
};

namespace ServerErrorDescrs {
ServerErr serverErr(int id);          // empty for an unknown one
std::string serverErrStr(int id);     // for log lines: name[text]
}  // namespace ServerErrorDescrs
