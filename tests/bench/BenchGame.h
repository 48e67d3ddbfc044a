// The game with a player in it, on a clock and a world of its own. What it draws is recorded only: what the graphics library does is not measured.
#pragma once
#include <unistd.h>

#include <chrono>
#include <filesystem>
#include <memory>
#include <string>
#include <vector>

#include "bench/Recorder.h"
#include "core/Steps.h"
#include "engine/App.h"
#include "engine/Files.h"
#include "engine/Preferences.h"
#include "engine/Template.h"
#include "engine/Time.h"
#include "game/Game.h"
#include "local/LocalWorld.h"
#include "net/KbeConfigConst.h"
#include "ui/menus/UIBase.h"

class BenchGame {
public:
    explicit BenchGame(const std::string& account = "hour", const std::string& steps = "login", App::Options options = {}) : options_(std::move(options)) {
        options_.headless = true;
        options_.dataFolder = folder_ + "/";
        if (!options_.renderer) options_.renderer = [](const std::string&, int, int) -> std::unique_ptr<Renderer> { return std::make_unique<Recorder>(); };
        Launch(1'800'000'000'000);
        world_->game.accountKind = account;
        isOpen = Steps::Run(steps);
    }
    ~BenchGame() {
        App::Stop();
        std::filesystem::remove_all(folder_);
    }
    BenchGame(const BenchGame&) = delete;
    BenchGame& operator=(const BenchGame&) = delete;

    bool isOpen = false;                          // the steps have led there
    GameServer& Server() const { return world_->game; }
    void Kill(int away) {                         // and start again after so many seconds: what isn't on disk by now is lost
        const std::int64_t now = Time::DeviceMilliseconds();
        Preferences::Reload();
        App::Stop();
        Launch(now + away * 1000LL);
        isOpen = Steps::Run("login");
    }

private:
    void Launch(std::int64_t now) {
        Time::UseManualClock(now);
        App::Start(options_);
        Preferences::Reload();
        if (!world_) world_ = std::make_unique<LocalWorld>();
        KbeConfigConst::Server_Current = {"", "127.0.0.1", world_->game.Port()};
        Game::Start();
    }
    const std::string folder_ = std::filesystem::temp_directory_path() / ("cathotel-bench-" + std::to_string(getpid()));
    App::Options options_;
    std::unique_ptr<LocalWorld> world_;
};

inline std::vector<std::string> EveryMenu() {      // by the names that open them
    std::vector<std::string> menus;
    for (const std::string& file : Files::ListContent("ui/UI")) {
        const std::string menu = file.substr(0, file.rfind('.'));
        if (const GameObject* form = Templates::Load("UI/" + menu); form && form->Get<UIBase>()) menus.push_back(menu);
    }
    return menus;
}

using BenchClock = std::chrono::steady_clock;
inline double SecondsSince(BenchClock::time_point start) { return std::chrono::duration<double>(BenchClock::now() - start).count(); }
