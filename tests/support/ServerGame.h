// The harness with the world that stands on this machine, for whatever needs a player who is logged in.
#pragma once
#include <functional>
#include <memory>
#include <mutex>
#include <string>
#include <utility>
#include <vector>

#include "core/GameManager.h"
#include "engine/App.h"
#include "engine/Files.h"
#include "engine/Preferences.h"
#include "engine/Time.h"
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
        Manager<GameDataManager>().LoadAll();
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
    // A phone ends a game at any moment. Notes what the disk holds while `deed` goes on: whenever the server or the game has written something.
    // From each of these moments the game starts again, and `isWhole` looks at what the player has.
    void AtEachKill(const std::function<void()>& deed, const std::function<void()>& isWhole) {
        const std::string accounts = Files::Persistent() + "accounts.json", preferences = Files::Persistent() + "preferences.json";
        std::vector<std::pair<std::string, std::string>> moments;
        std::mutex noting;                            // a write may end beside the frames
        const auto note = [&] {
            const std::lock_guard lock(noting);
            std::pair now(Files::Read(accounts).value_or(""), Files::Read(preferences).value_or("{}"));
            if (moments.empty() || moments.back() != now) moments.push_back(std::move(now));
        };
        Preferences::Save();
        Files::OnWritten(note);
        deed();
        Preferences::Save();
        Files::OnWritten(nullptr);
        const std::int64_t then = Time::DeviceMilliseconds();
        for (std::size_t i = 0; i < moments.size(); ++i) {
            SCOPED_TRACE("killed at moment " + std::to_string(i) + " of " + std::to_string(moments.size()));
            world = nullptr;
            Relaunch();
            Time::UseManualClock(then);
            Files::Write(accounts, moments[i].first);
            Files::Write(preferences, moments[i].second);
            Preferences::Reload();
            world = std::make_unique<LocalWorld>();
            server = &world->game;
            Choose();
            Login();
            isWhole();
        }
    }
};
