// The hall when it is full, and days of its trade with cuts and kills: see TradePlay.h.
#include <benchmark/benchmark.h>

#include <algorithm>

#include "bench/BenchGame.h"
#include "core/GameTimeManager.h"
#include "game/cats/PlayerCatsData.h"
#include "support/TradePlay.h"
#include "ui/menus/UIConstant.h"

namespace {
// Checks the hall's trade in speed and in its books. Hotel gives TradePlay the two ways to disturb
// a game: a dropped connection and a kill. FullHall fills the hall and times single frames, while
// DaysOfTrade lets TradePlay play with both disturbances and puts the books it returns into
// counters.
class Hotel : public BenchGame {
public:
    Hotel() {
        GameManager::flag_OppenAllStory = true;
        // Both functions hold `this`, so they work only while this Hotel exists.
        play.cut = [this] { Server().Drop(); };
        play.kill = [this](int away) {
            Kill(away);
            // Set again as in the constructor, so that the play goes on with the flag on, whatever
            // Kill does to it.
            GameManager::flag_OppenAllStory = true;
        };
    }
    TradePlay play;
};

void FullHall(benchmark::State& state) {          // five cats, twenty guests, forty coins: the work of a frame, without drawing; at most 1 ms
    Hotel hotel;
    ShoppingManager& shop = TradePlay::Shop();
    TradePlay::Stock(9000);
    Data<PlayerCatsData>().SetCatToRoom(5, "1_1");
    // Ten coins of each first value from 1 to 4; the last value differs for each coin.
    for (int i = 0; i < 40; ++i) shop.costDropManager.CreateAndAdd({i % 4 + 1, 10, i});
    Steps::Run(std::string("open ") + UIConstant::UI_Menu_NewIndoor);
    const auto servers = std::exchange(App::beside, nullptr);
    double worst = 0;
    for (int i = 0; i < 60; ++i) App::Frame(1 / 60.0);
    for (auto _ : state) {
        while (shop.ShoppingCatList().size() < 20) shop.CreareAndAddAGuest();
        // The clock starts after the hall is filled up to 20 again, so the making of guests isn't
        // timed.
        const auto start = BenchClock::now();
        App::Frame(1 / 60.0);
        const double time = SecondsSince(start);
        worst = std::max(worst, time);
        state.SetIterationTime(time);
    }
    const auto& guests = shop.ShoppingCatList();
    state.counters["worst_ms"] = worst * 1000;
    state.counters["guests"] = static_cast<double>(std::count_if(guests.begin(), guests.end(), [](const GuestPtr& guest) { return guest->guestGO; }));
    state.counters["coins"] = static_cast<double>(shop.costDropManager.Waiting().size());
    // Back in place before `hotel` is destroyed at the end of the function.
    App::beside = servers;
}
BENCHMARK(FullHall)->Iterations(1200)->UseManualTime()->Unit(benchmark::kMillisecond);

void DaysOfTrade(benchmark::State& state) {       // nothing may be paid twice, nothing lost
    Hotel hotel;
    // The seed is the argument, so each of the four runs draws its own repeatable series.
    Random::Seed(static_cast<std::uint64_t>(state.range(0)));
    for (auto _ : state) {
        const TradePlay::Books books = hotel.play.Play(100);
        state.counters["kills"] = hotel.play.kills;
        state.counters["sold"] = books.sold;
        state.counters["gold"] = books.gold;
        // Zero when all gold comes from income and tips.
        state.counters["gold_wrong"] = books.gold - books.income - books.tips;
        // Zero when the stock fell by what was sold: 12 sold and -12 pieces.
        state.counters["pieces_wrong"] = books.sold + books.pieces;
    }
}
BENCHMARK(DaysOfTrade)->DenseRange(1, 4)->Iterations(1)->Unit(benchmark::kSecond);
}  // namespace
