// What the diagnostics take of a frame of the hotel: nothing recorded (0); recording, as everybody's game does (1); and with the overlay
// open (2). The first two must not differ.
#include <benchmark/benchmark.h>


#include "bench/BenchGame.h"
#include "core/GameManager.h"
#include "diag/StatusMonitor.h"

namespace {
void HotelFrame(benchmark::State& state) {
    const BenchGame hotel;
    Steps::Run("wait 3");
    StatusMonitor::Get()->IsRecording = state.range(0) > 0;
    GameManager::IsBuildRelease = false;
    if (state.range(0) == 2) Steps::Run("overlay; wait 1; tap DiagnosticsCanvas/StatusMonitorView 214 -236");
    const auto servers = std::exchange(App::beside, nullptr);
    for (auto _ : state) App::Frame(1 / 60.0);
    App::beside = servers;
}
BENCHMARK(HotelFrame)->DenseRange(0, 2)->Unit(benchmark::kMicrosecond)->MinTime(1);
}  // namespace
