// The hall when it is full, and days of its trade with cuts and kills: see TradePlay.h.
#include <benchmark/benchmark.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <filesystem>

#include "core/GameTimeManager.h"
#include "core/Steps.h"
#include "engine/Preferences.h"
#include "engine/Time.h"
#include "game/Game.h"
#include "game/cats/PlayerCatsData.h"
#include "local/LocalWorld.h"
#include "net/KbeConfigConst.h"
#include "support/TradePlay.h"
#include "ui/menus/UIConstant.h"

namespace {
// The game on a clock of its own, logged in.
class Hotel {
public:
    Hotel() {
        Launch(1'800'000'000'000);
        play.cut = [this] { world_->game.Drop(); };
        play.kill = [this](int away) {
            const double now = static_cast<double>(Time::DeviceMilliseconds());
            Preferences::Reload();                // what isn't on disk by now is lost
            App::Stop();
            Launch(now + away * 1000.0);
        };
    }
    ~Hotel() {
        App::Stop();
        std::filesystem::remove_all(folder_);
    }
    TradePlay play;

private:
    void Launch(double now) {
        Time::UseManualClock(static_cast<std::int64_t>(now));
        App::Options options;
        options.headless = true;
        options.dataFolder = folder_ + "/";
        App::Start(options);
        Preferences::Reload();
        if (!world_) world_ = std::make_unique<LocalWorld>();
        KbeConfigConst::Server_Current = {"", "127.0.0.1", world_->game.Port()};
        Game::Start();
        Steps::Run("login");
        GameManager::flag_OppenAllStory = true;
    }
    std::string folder_ = std::filesystem::temp_directory_path() / ("cathotel-hall-" + std::to_string(getpid()));
    std::unique_ptr<LocalWorld> world_;
};

void FullHall(benchmark::State& state) {          // five cats, twenty guests, forty coins: the work of a frame, without drawing; at most 1 ms
    Hotel hotel;
    ShoppingManager& shop = TradePlay::Shop();
    TradePlay::Stock(9000);
    Data<PlayerCatsData>().SetCatToRoom(5, "1_1");
    for (int i = 0; i < 40; ++i) shop.costDropManager.CreateAndAdd({i % 4 + 1, 10, i});
    Steps::Run(std::string("open ") + UIConstant::UI_Menu_NewIndoor);
    const auto servers = std::exchange(App::beside, nullptr);
    using Clock = std::chrono::steady_clock;
    double worst = 0;
    for (int i = 0; i < 60; ++i) App::Frame(1 / 60.0);
    for (auto _ : state) {
        while (shop.ShoppingCatList().size() < 20) shop.CreareAndAddAGuest();
        const auto start = Clock::now();
        App::Frame(1 / 60.0);
        const double time = std::chrono::duration<double>(Clock::now() - start).count();
        worst = std::max(worst, time);
        state.SetIterationTime(time);
    }
    const auto& guests = shop.ShoppingCatList();
    state.counters["worst_ms"] = worst * 1000;
    state.counters["guests"] = static_cast<double>(std::count_if(guests.begin(), guests.end(), [](const GuestPtr& guest) { return guest->guestGO; }));
    state.counters["coins"] = static_cast<double>(shop.costDropManager.Waiting().size());
    App::beside = servers;
}
BENCHMARK(FullHall)->Iterations(1200)->UseManualTime()->Unit(benchmark::kMillisecond);

void DaysOfTrade(benchmark::State& state) {       // nothing may be paid twice, nothing lost
    Hotel hotel;
    Random::Seed(static_cast<std::uint64_t>(state.range(0)));
    for (auto _ : state) {
        const TradePlay::Books books = hotel.play.Play(100);
        state.counters["kills"] = hotel.play.kills;
        state.counters["sold"] = books.sold;
        state.counters["gold"] = books.gold;
        state.counters["gold_wrong"] = books.gold - books.income - books.tips;
        state.counters["pieces_wrong"] = books.sold + books.pieces;
    }
}
BENCHMARK(DaysOfTrade)->DenseRange(1, 4)->Iterations(1)->Unit(benchmark::kSecond);
}  // namespace
