// Opens all menus twice, each by its sample: the second time nothing is new, and no frame may be felt.
#include <benchmark/benchmark.h>
#include <malloc.h>

#include <algorithm>
#include <fstream>

#include "bench/BenchGame.h"
#include "core/SceneManager.h"
#include "engine/Files.h"
#include "engine/Sprite.h"
#include "engine/Template.h"
#include "local/Guilds.h"
#include "ui/lists/LoopScroll.h"

namespace {
double Megabytes() {  // that the program holds
    malloc_trim(0);
    long pages = 0, resident = 0;
    std::ifstream("/proc/self/statm") >> pages >> resident;
    return static_cast<double>(resident) * static_cast<double>(sysconf(_SC_PAGESIZE)) / (1 << 20);
}

// The time of each frame, without the servers that share the process.
class Watch {
public:
    Watch() : others_(App::beside) {
        App::beside = [this] {
            worst = std::max(worst, std::chrono::duration<double, std::milli>(BenchClock::now() - last_).count());
            if (others_) others_();
            Pictures::Settle();  // no frame waits here for its time, as it does on a screen: what is drawn aside gets it now
            last_ = BenchClock::now();
        };
    }
    ~Watch() { App::beside = others_; }
    double worst = 0;

private:
    std::function<void()> others_;
    BenchClock::time_point last_ = BenchClock::now();
};

std::pair<double, std::string> OpenAll() {
    std::pair<double, std::string> worst;
    for (const std::string& menu : EveryMenu()) {
        const Watch watch;
        Steps::Run("open " + menu);
        worst = std::max(worst, {watch.worst, menu});
        if (UIBase* open = SceneManager::GetInstance().GetUIBaseWithoutCreate(menu)) open->ExitWithoutAnim();
        Steps::Run("wait 0.1");
    }
    return worst;
}

void MenusAgain(benchmark::State& state) {
    const BenchGame hotel("hour");
    if (!hotel.isOpen) return state.SkipWithError("no way into the hotel");
    state.counters["first_ms"] = OpenAll().first;
    state.counters["MB"] = Megabytes();
    for (auto _ : state) {
        const auto [milliseconds, menu] = OpenAll();
        state.counters["worst_ms"] = milliseconds;
        state.SetLabel(menu);
    }
    state.counters["MB_again"] = Megabytes();
}
BENCHMARK(MenusAgain)->Iterations(1)->Unit(benchmark::kMillisecond);

// All cats of the notebook pass by, quickly. The first time their faces are new.
double Scroll(LoopScroll& list) {
    const Watch watch;
    for (list.SetProgress(0); list.Progress() < 0.99f; App::Frame(1.0 / 60)) list.SetVelocity({0, 2400});
    return watch.worst;
}
void CatsScroll(benchmark::State& state) {
    const BenchGame hotel("month");
    if (!hotel.isOpen || !Steps::Run("open CatsNoteBookMenu; tap CatsNoteBookMenu/Content/MainPage/Tabs/All; wait 1")) return state.SkipWithError("no notebook");
    auto& list = GameObject::FindInScenes("CatsNoteBookMenu")->Need<LoopScroll>("Content/MainPage/Manual");
    state.counters["first_ms"] = Scroll(list);
    for (auto _ : state) state.counters["worst_ms"] = Scroll(list);
}
BENCHMARK(CatsScroll)->Iterations(1)->Unit(benchmark::kMillisecond);

// The same with a guild's talk: fifty messages, stickers among them.
void TalkScrolls(benchmark::State& state) {
    const BenchGame hotel("hour");
    const std::string player = KbeConfigConst::playerID;
    hotel.Server().For(player, [&](Json&) { Guilds(hotel.Server()).Join(1001, std::atoi(player.c_str())); });
    if (!hotel.isOpen || !Steps::Run("open Guild/GuildMenu; wait 1; tap GuildMenu/Content_Guild/Chat/Open; wait 1")) return state.SkipWithError("no talk");
    auto& list = GameObject::FindInScenes("GuildMenu")->Need<LoopScroll>("Content_Guild/Chat/Board/List");
    state.counters["first_ms"] = Scroll(list);
    for (auto _ : state) state.counters["worst_ms"] = Scroll(list);
}
BENCHMARK(TalkScrolls)->Iterations(1)->Unit(benchmark::kMillisecond);
}  // namespace
