// Many players without a plan, of each kind of account and on two screens: see RandomPlayer.h. The way to a fault is printed, and
// after a crash it stands in way-SEED.txt in the temporary folder.
#include <benchmark/benchmark.h>
#include <unistd.h>

#include <cstdio>
#include <filesystem>
#include <fstream>

#include "engine/Preferences.h"
#include "game/Game.h"
#include "local/LocalWorld.h"
#include "net/KbeConfigConst.h"
#include "support/RandomPlayer.h"

namespace {
void RandomPlay(benchmark::State& state) {        // the seed, the kind of account, the screen's width
    constexpr const char* accounts[] = {"new", "hour", "month", "first"};
    const auto seed = static_cast<unsigned>(state.range(0));
    const std::string folder = std::filesystem::temp_directory_path() / ("cathotel-play-" + std::to_string(getpid()));
    for (auto _ : state) {
        Time::UseManualClock(1'800'000'000'000);
        App::Options options;
        options.headless = true;
        options.dataFolder = folder + "/";
        options.width = static_cast<int>(state.range(2));
        App::Start(options);
        Preferences::Reload();
        LocalWorld world;
        world.game.accountKind = accounts[state.range(1)];
        KbeConfigConst::Server_Current = {"", "127.0.0.1", world.game.Port()};
        Game::Start();
        std::ofstream way(std::filesystem::temp_directory_path() / ("way-" + std::to_string(seed) + ".txt"));
        std::string fault = Steps::Run("login") ? "" : "no login";
        if (fault.empty()) {
            RandomPlayer player(world.game, seed);
            player.onStep = [&](const std::string& step) { way << step << std::endl; };
            player.rare = {"FeedMenu", "Garden/Bath/BathMenu", "SetNameMenu", "FurnCollectionMenu", "UplevelMenu", "OfflineBenefitsMenu", "UnlockNewGuestMenu",
                           "DailyEventMenu", "Indoor/VisitorCatLeaveTip", "Collection/CustomCollectionMenu", "CustomerInviteMenu", "CustomMiniGame/CustomMiniGame",
                           "NewPaperMenu", "Store/Crystal2SnapperMenu", "Store/CrystalNotEnoughMenu", "NewMiniGame/NewMiniGameSelectMenu", "NewMiniGame/Memory/MemoryGame",
                           "NewMiniGame/GuessCat/GuessCatMenu", "NewMiniGame/WoodenMen/WoodenMenMiniGameMenu"};
            fault = player.Play(600);
        }
        if (!fault.empty()) {
            std::fprintf(stderr, "seed %u, %s, %d wide: %s\n", seed, accounts[state.range(1)], options.width, fault.c_str());
            state.SkipWithError("a fault");
        }
        App::Stop();
        std::filesystem::remove_all(folder);
    }
}
BENCHMARK(RandomPlay)->ArgsProduct({benchmark::CreateDenseRange(1, 12, 1), {0, 1, 2, 3}, {1024, 768}})->Iterations(1)->Unit(benchmark::kSecond);
}  // namespace
