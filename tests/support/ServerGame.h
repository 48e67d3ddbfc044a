// The harness with a game server on this machine, for whatever needs a player who is logged in.
#pragma once
#include <memory>

#include "core/GameManager.h"
#include "engine/Files.h"
#include "local/BasicHandlers.h"
#include "local/GameServer.h"
#include "net/GameKbeManager.h"
#include "net/PlayerDataManager.h"
#include "support/TestGame.h"

class ServerGame : public TestGame {
protected:
    std::unique_ptr<GameServer> server;
    Living listener;                              // owns what the test asks for

    void SetUp() override {
        TestGame::SetUp();
        InstallBasicHandlers();
        server = std::make_unique<GameServer>(Files::Persistent() + "accounts.json");
        Choose();
    }
    void Choose() { KbeConfigConst::Server_Current = {"local", "127.0.0.1", server->Port()}; }  // for the next login
    static GameKbeManager& Session() { return GameKbeManager::GetInstance(); }
    template <class T>
    static T& Module(PlayerDataKind kind) {
        return *GameManager::GetInstance().GetBaseManager<PlayerDataManager>(BaseManagerKind::PlayerData)->GetPlayerData<T>(kind);
    }
    void Play(double seconds) {                   // client and server
        for (double passed = 0; passed < seconds; passed += 0.05) {
            server->Poll();
            Advance(0.05);
        }
    }
    void Login(const std::string& user = "tuan") {
        Session().OnLogin(Json::object({{"result", 1}, {"userId", user}, {"channel", 201}, {"loginMethod", 0}}));
        Play(1);
    }
    void RelaunchAtServer() {
        Relaunch();
        Choose();
    }
};
