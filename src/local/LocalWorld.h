// Everything that stands on this machine in place of the outside. It lives beside the game, in its process.
#pragma once
#include <string>

#include "local/GameServer.h"
#include "local/Platform.h"
#include "local/WebServer.h"

class LocalWorld {
public:
    LocalWorld();                         // the accounts lie among the player's files
    ~LocalWorld();
    LocalWorld(const LocalWorld&) = delete;
    void Poll();                          // by each frame of the application
    GameServer game;
    WebServer web;
    Platform platform;
};
