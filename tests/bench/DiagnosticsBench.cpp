// What the diagnostics take of a frame of the hotel: nothing recorded (0); recording, as everybody's game does (1); and with the overlay
// open (2). The first two must not differ.
#include <benchmark/benchmark.h>
#include <unistd.h>

#include <filesystem>

#include "core/GameManager.h"
#include "core/Steps.h"
#include "diag/StatusMonitor.h"
#include "engine/App.h"
#include "engine/Time.h"
#include "game/Game.h"
#include "local/LocalWorld.h"
#include "net/KbeConfigConst.h"

namespace {
void HotelFrame(benchmark::State& state) {
    const std::string folder = std::filesystem::temp_directory_path() / ("cathotel-diagnostics-" + std::to_string(getpid()));
    Time::UseManualClock(1'800'000'000'000);
    App::Options options;
    options.headless = true;
    options.dataFolder = folder + "/";
    App::Start(options);
    {
        LocalWorld world;
        KbeConfigConst::Server_Current = {"", "127.0.0.1", world.game.Port()};
        Game::Start();
        Steps::Run("login; wait 3");
        StatusMonitor::Get()->IsRecording = state.range(0) > 0;
        GameManager::IsBuildRelease = false;
        if (state.range(0) == 2) Steps::Run("overlay; wait 1; tap DiagnosticsCanvas/StatusMonitorView 214 -236");
        const auto servers = std::exchange(App::beside, nullptr);
        for (auto _ : state) App::Frame(1 / 60.0);
        App::beside = servers;
        App::Stop();
    }
    std::filesystem::remove_all(folder);
}
BENCHMARK(HotelFrame)->DenseRange(0, 2)->Unit(benchmark::kMicrosecond)->MinTime(1);
}  // namespace
