// Walks over all that every menu and activity offers, for an account of an hour, of a month, and one that owns everything that one can own
// once: see OfferWalk.h. A line tells each press that took something for nothing, or brought something else than its window named.
#include <benchmark/benchmark.h>

#include <algorithm>
#include <cstdio>

#include "bench/BenchGame.h"
#include "local/Guilds.h"
#include "support/OfferWalk.h"

namespace {
// The testers' own, what only somebody else opens, and a puzzle: what is bought for its board stays on it.
bool IsOffered(const std::string& menu) {
    constexpr const char* others[] = {"gallery", "EditorMapManager", "Adventure/CardFightSample", "HotelMenu", "ErrorBox", "NetworkBox", "BranchBox", "NewStoryMenu", "TutorialMenu",
                                      "TutorialCollectGrid", "Activity/ActivityMenu", "NewUICollectGrid", "Activity/ActivityLevel/LevelActivityUICollectGrid", "CollectGameContinueMenu", "GameOverMenu"};
    return std::ranges::find(others, menu) == std::end(others);
}

void Offers(benchmark::State& state) {
    const char* account = state.range(0) == 1 ? "month" : "hour";
    int deals = 0, faults = 0;
    const auto visit = [&](const std::function<void(OfferWalk&)>& walkOver) {  // each with a full purse, and nothing sold out
        BenchGame hotel(account);
        OfferWalk walk(hotel.Server());
        walk.MakeRich(state.range(0) == 2);
        walk.Change([&](Json& pages) {
            Guilds(hotel.Server()).Join(1001, std::stoi(KbeConfigConst::playerID));
            pages.at("guild").set("points", 30000);
        });
        walkOver(walk);
        deals += walk.deals;
        faults += static_cast<int>(walk.faults.size());
        for (const std::string& fault : walk.faults) std::fprintf(stderr, "%s\n", fault.c_str());
    };
    for (auto _ : state) {
        const std::vector<std::string> menus = [&] {                       // only a game that has started knows them
            const BenchGame hotel(account);
            return EveryMenu();
        }();
        for (const std::string& menu : menus)
            if (IsOffered(menu)) visit([&](OfferWalk& walk) { walk.Menu(menu); });
        for (const auto& [page, row] : GameServer::Table("Activity")["activityPage"].members())
            visit([&](OfferWalk& walk) { walk.ActivityPage(page, row["activityGroup"].i32() == 2 ? 2 : 0); });
    }
    state.counters["deals"] = deals;
    if (faults) state.SkipWithError("an offer isn't true");
}
BENCHMARK(Offers)->DenseRange(0, 2)->Iterations(1)->Unit(benchmark::kSecond);
}  // namespace
