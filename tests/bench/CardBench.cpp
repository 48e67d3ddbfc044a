// Ten thousand fights with cards against each kind of enemy: they all end, and how often the cats win by chance.
#include <benchmark/benchmark.h>

#include <cstdio>

#include "support/CardPlay.h"

namespace {
void CardFights(benchmark::State& state) {
    constexpr int fights = 10000;
    for (auto _ : state)
        for (int strategy = 1; strategy <= 14; ++strategy) {
            CardPlay play(strategy);
            play.TeachAll();
            int wins = 0, rounds = 0;
            for (int fight = 0; fight < fights; ++fight) {
                if (const std::string fault = play.PlayAtRandom(); !fault.empty()) return state.SkipWithError((std::to_string(strategy) + ": " + fault).c_str());
                wins += play.life <= 0;
                rounds += play.rounds;
            }
            std::printf("strategy %2d  %3d %% won, %.1f rounds\n", strategy, wins * 100 / fights, static_cast<double>(rounds) / fights);
        }
    state.SetItemsProcessed(14 * fights);
}
BENCHMARK(CardFights)->Iterations(1)->Unit(benchmark::kMillisecond);
}  // namespace
