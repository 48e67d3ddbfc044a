// The automatic player plays every level that ships, with all its boards: how often it wins, and how fast. It reads hints about as well as
// a player does on the way home.
#include <benchmark/benchmark.h>

#include <cstdio>

#include "engine/Files.h"
#include "game/collect/board/PlayerAI.h"

namespace {
bool PlayLevel(const CollectMapData& level, bool isBossFirst) {
    constexpr int readsHints = 3;
    CGRecodingManager::Instance().ReInit();
    for (const CollectMapOnceLevelData& map : level.mapDataList) {
        CollectLevelRun run;
        run.menuType = CollectGameMenuType::LevelActivity;
        run.activityStep = map.maxStep;
        const auto board = BaseCollectPlayManager::Create(map, run);
        board->InitData();
        board->Begin(isBossFirst && map.IsBossLevel());
        if (!PlayerAI::Play(*board, readsHints)) return false;
    }
    return true;
}

void Levels(benchmark::State& state) {
    const int games = static_cast<int>(state.range(0));
    std::int64_t played = 0;
    for (auto _ : state)
        for (const std::string& file : Files::ListContent("levels")) {
            const std::string name = file.substr(0, file.rfind('.'));
            int wins = 0;
            for (int game = 0; game < games; ++game) wins += PlayLevel(*CollectMapData::LoadFile(name), game % 2 != 0);
            played += games;
            std::printf("%-24s %3d %% won\n", name.c_str(), wins * 100 / games);
        }
    state.SetItemsProcessed(played);
}
BENCHMARK(Levels)->Arg(1000)->Iterations(1)->Unit(benchmark::kMillisecond);
}  // namespace
