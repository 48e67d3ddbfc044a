// The harness with the world that stands on this machine, for whatever needs a player who is logged in.
#pragma once
#include <memory>

#include "core/GameManager.h"
#include "local/LocalWorld.h"
#include "net/GameKbeManager.h"
#include "net/PlayerDataManager.h"
#include "support/TestGame.h"

class ServerGame : public TestGame {
protected:
    std::unique_ptr<LocalWorld> world;
    GameServer* server = nullptr;                 // the world's
    Living listener;                              // owns what the test asks for

    std::string account = "hour";                 // the kind that players get: see Accounts.h. "new" is small, and never changes

    void SetUp() override {
        TestGame::SetUp();
        world = std::make_unique<LocalWorld>();
        server = &world->game;
        server->accountKind = account;
        Choose();
    }
    void Choose() {                               // for the next login, as the start screen does it
        GameManager::GetInstance().GetBaseManager<GameDataManager>(BaseManagerKind::GameData)->LoadAll();
        KbeConfigConst::Server_Current = {"local", "127.0.0.1", server->Port()};
    }
    static GameKbeManager& Session() { return GameKbeManager::GetInstance(); }
    void Login(const std::string& user = "tuan") {
        Session().OnLogin(Json::object({{"result", 1}, {"userId", user}, {"channel", 201}, {"loginMethod", 0}}));
        Advance(1);
    }
    void RelaunchAtServer() {
        Relaunch();
        Choose();
    }
};
