// The server's draws alone: 100,000 of each theme, and as many capsules of a machine that is filled up again. What came stands beside the time.
#include <benchmark/benchmark.h>

#include <algorithm>
#include <filesystem>
#include <map>

#include "core/GameManager.h"
#include "engine/App.h"
#include "game/Game.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/lottery/CatsLotteryLoader.h"
#include "game/lottery/FurnLotteryLoader.h"
#include "local/Lotteries.h"

namespace {
// Draws from the lotteries in bulk, for time and for the share of each level. Both benchmarks call
// StartGame first, because the draws need the loaded tables. The counts of a player live for one
// iteration and pass from draw to draw, while `came` adds up over all iterations.
constexpr int draws = 100'000;

// The static's initializer runs once in the process, so the later benchmarks find the game started
// and return at once.
void StartGame() {
    static const bool started = [] {
        App::Options options;
        options.headless = true;
        // A folder of its own, apart from the data of a game that is really played.
        options.dataFolder = (std::filesystem::temp_directory_path() / "lottery-bench/").string();
        App::Start(options);
        Game::Start();
        App::Frame(1.0 / 60);
        Manager<GameDataManager>().LoadAll();
        return true;
    }();
    (void)started;
}

void CatsOfATheme(benchmark::State& state, const char* theme) {
    StartGame();
    const auto& cats = Table<CatsInfoLoader>();
    std::map<std::string, int> came;
    int latestS = 0, latestR = 0;
    for (auto _ : state) {
        Lotteries::CatCounts counts;
        for (int i = 0; i < draws; ++i) {
            const CommonLevel level = cats.IsCatSR(Lotteries::DrawCat(theme, counts));
            // The order matters: the first test takes S and everything above it, and what is
            // neither R nor A ends as "low".
            ++came[level >= CommonLevel::S ? "S" : level == CommonLevel::R ? "R" : level == CommonLevel::A ? "A" : "low"];
            latestS = std::max(latestS, counts.s);
            latestR = std::max(latestR, counts.r);
        }
    }
    // Three iterations are 300,000 draws, so 6,000 cats of a level make 2 percent.
    for (const auto& [level, count] : came) state.counters[level + "%"] = 100.0 * count / (static_cast<double>(state.iterations()) * draws);
    // The highest count seen after a draw, plus the draw that follows it: 79 gives 80.
    state.counters["waitS"] = latestS + 1;
    state.counters["waitR"] = latestR + 1;
}
BENCHMARK_CAPTURE(CatsOfATheme, tea, "40")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(CatsOfATheme, winter, "34")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(CatsOfATheme, feast, "80")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(CatsOfATheme, collectors, "90")->Unit(benchmark::kMillisecond);

void Furniture(benchmark::State& state) {
    StartGame();
    const auto& table = Table<FurnLotteryLoader>();
    // Fetched once, outside the timed loop.
    const std::vector<std::string> pool = table.GetPool();
    std::map<FurnLevel, int> came;
    for (auto _ : state) {
        Lotteries::FurnitureCounts counts;
        for (int i = 0; i < draws; ++i) ++came[table.LevelOf(Lotteries::DrawFurniture(pool, counts))];
    }
    // Whatever is neither R nor SR goes under "SSR%", which fits one such level only: a second
    // would overwrite the first.
    for (const auto& [level, count] : came) state.counters[level == FurnLevel::R ? "R%" : level == FurnLevel::SR ? "SR%" : "SSR%"] = 100.0 * count / (static_cast<double>(state.iterations()) * draws);
}
BENCHMARK(Furniture)->Unit(benchmark::kMillisecond);
}  // namespace
