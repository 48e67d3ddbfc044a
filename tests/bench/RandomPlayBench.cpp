// Many players without a plan, of each kind of account and on two screens: see RandomPlayer.h. The way to a fault is printed, and
// after a crash it stands in way-SEED.txt in the temporary folder.
#include <benchmark/benchmark.h>

#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <set>
#include <string>
#include <vector>

#include "bench/BenchGame.h"
#include "engine/Files.h"
#include "support/RandomPlayer.h"

namespace {
std::set<std::string> opened;

// Not the testers' own, nor what only somebody else opens: a box for its answer, a story for its act.
std::vector<std::string> Anywhere() {
    std::vector<std::string> menus = EveryMenu();
    std::erase_if(menus, [](const std::string& menu) {
        constexpr const char* others[] = {"gallery", "EditorMapManager", "Adventure/CardFightSample", "HotelMenu", "ErrorBox", "NetworkBox", "BranchBox",
                                          "NewStoryMenu", "TutorialMenu", "TutorialCollectGrid"};
        return std::ranges::find(others, menu) != std::end(others);
    });
    return menus;
}

void RandomPlay(benchmark::State& state) {        // the seed, the kind of account, the screen's width
    constexpr const char* accounts[] = {"new", "hour", "month", "first"};
    const auto seed = static_cast<unsigned>(state.range(0));
    App::Options options;
    options.width = static_cast<int>(state.range(2));
    for (auto _ : state) {
        BenchGame hotel(accounts[state.range(1)], "login", options);
        std::ofstream way(std::filesystem::temp_directory_path() / ("way-" + std::to_string(seed) + ".txt"));
        std::string fault = hotel.isOpen ? "" : "no login";
        if (fault.empty()) {
            RandomPlayer player(hotel.Server(), seed);
            player.onStep = [&](const std::string& step) { way << step << std::endl; };
            player.startAgain = [&hotel] {
                hotel.Kill(0);
                return hotel.isOpen;
            };
            player.isPatient = true;
            player.rare = Anywhere();
            fault = player.Play(600);
            opened.insert(player.opened.begin(), player.opened.end());
        }
        if (!fault.empty()) {
            std::fprintf(stderr, "seed %u, %s, %d wide: %s\n", seed, accounts[state.range(1)], options.width, fault.c_str());
            state.SkipWithError("a fault");
        }
    }
}
BENCHMARK(RandomPlay)->ArgsProduct({benchmark::CreateDenseRange(1, 12, 1), {0, 1, 2, 3}, {1024, 768}})->Iterations(1)->Unit(benchmark::kSecond);

// What none of them has found a way into: see whether there is one.
void MenusNobodyOpened(benchmark::State& state) {
    std::string missing;
    int count = 0;
    for (auto _ : state)
        for (const std::string& file : Files::ListContent("ui/UI")) {
            const std::string name = std::filesystem::path(file).stem();
            if (opened.contains(name)) continue;
            missing += " " + file.substr(0, file.rfind('.'));
            ++count;
        }
    state.counters["menus"] = count;
    std::fprintf(stderr, "no tap has opened:%s\n", missing.c_str());
}
BENCHMARK(MenusNobodyOpened)->Iterations(1);
}  // namespace
