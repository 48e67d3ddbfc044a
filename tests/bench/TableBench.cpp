// All installed tables loaded, against their texts read and parsed once; and against the parsing alone. While the tables are small, opening
// their files is a large part of both.
#include <benchmark/benchmark.h>

#include <chrono>
#include <filesystem>
#include <vector>

#include "data/GameDataManager.h"
#include "engine/App.h"
#include "engine/Files.h"
#include "game/Game.h"

namespace {
void TablesAgainstParsing(benchmark::State& state) {
    const std::string data = std::filesystem::temp_directory_path() / "cathotel-bench/";
    App::Options options;
    options.headless = true;
    options.dataFolder = data;
    App::Start(options);
    Game::Start();
    App::Frame(0);
    std::vector<std::string> files;
    for (const std::string& file : Files::ListContent("tables")) files.push_back("tables/" + file);
    const auto seconds = [](const auto& work) {
        const auto start = std::chrono::steady_clock::now();
        work();
        return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
    };
    double loading = 0, reading = 0, parsing = 0;
    for (auto _ : state) {
        GameDataManager tables;  // as at a start: none are there yet
        loading += seconds([&] { tables.LoadAll(); });
        std::vector<std::string> texts;
        reading += seconds([&] {
            for (const std::string& file : files) texts.push_back(*Files::ReadShipped(file));
        });
        parsing += seconds([&] {
            for (const std::string& text : texts) benchmark::DoNotOptimize(Json::parse(text));
        });
    }
    state.counters["ratio"] = loading / (reading + parsing);  // at most 1.5
    state.counters["to_parsing"] = loading / parsing;
    App::Stop();
    std::filesystem::remove_all(data);
}
BENCHMARK(TablesAgainstParsing)->Unit(benchmark::kMicrosecond);
}  // namespace
