// A session with one module as features write them, for whatever happens between client and server.
#pragma once
#include <string>

#include "core/QEventSystem.h"
#include "engine/App.h"
#include "net/KeyValuePlayerData.h"
#include "support/ServerGame.h"

// Reads its part, follows its replies, keeps a cache.
class Purse : public PlayerData {
public:
    static constexpr PlayerDataKind kind = PlayerDataKind::Fame;
    int gold = -1, firstRuns = 0;
    void InitData() override {
        QEventSystem::GetInstance().Register(2001, this, [this](int, const Json& reply) {
            if (reply["state"].i32() == 1) gold = reply["number"].i32();
        });
    }
    void ToWrite() override { ++firstRuns; }
    void ToRead(const Json& snapshot) override { gold = snapshot["currencyPlayerData"]["gold"].i32(); }
};

class PurseGame : public ServerGame {
protected:
    int snapshots = 0;

    void SetUp() override {
        account = "new";
        ServerGame::SetUp();
        TakePurse();
        QEventSystem::GetInstance().Register(KbeMessageKind::OnLoadingSuccess, &listener, [this](int, const Json&) { ++snapshots; });
    }
    void TakePurse() {                            // in place of the game's own module, from a new start screen on
        PlayerDataManager::Uninstall(PlayerDataKind::Fame);
        PlayerDataManager::Install<Purse>(PlayerDataKind::Fame);
        GameManager::GetInstance().DoAwake();
    }
    void RelaunchAtServer() {
        ServerGame::RelaunchAtServer();
        TakePurse();
    }
    void TearDown() override {
        TestGame::TearDown();
        PlayerDataManager::Uninstall(PlayerDataKind::Fame);
    }
    void Wait(double seconds) {  // a long time, in few frames
        for (double passed = 0; passed < seconds; passed += 0.1) App::Frame(0.1);
    }
    static Purse& Gold() { return Data<Purse>(); }
    // Sends a change of gold and writes down how it ended.
    void Pay(int number, std::string& heard) {
        Session().ReqCommonMsgWithKey(Json::object({{"type", 1}, {"currencyType", 1}, {"number", number}}), &listener,
                                      [&heard](const Json& reply) { heard += "+" + std::to_string(reply["number"].i32()); },
                                      [&heard](const Json&) { heard += "-"; });
    }
};
