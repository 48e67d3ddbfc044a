// Opens all menus twice, each by its sample: the second time nothing is new, and no frame may be felt.
#include <benchmark/benchmark.h>
#include <malloc.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <filesystem>
#include <fstream>

#include "bench/Recorder.h"
#include "core/SceneManager.h"
#include "core/Steps.h"
#include "engine/App.h"
#include "engine/Files.h"
#include "engine/Sprite.h"
#include "engine/Template.h"
#include "game/Game.h"
#include "local/Guilds.h"
#include "local/LocalWorld.h"
#include "net/KbeConfigConst.h"
#include "ui/lists/LoopScroll.h"

namespace {
using Clock = std::chrono::steady_clock;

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
            worst = std::max(worst, std::chrono::duration<double, std::milli>(Clock::now() - last_).count());
            if (others_) others_();
            Pictures::Settle();  // no frame waits here for its time, as it does on a screen: what is drawn aside gets it now
            last_ = Clock::now();
        };
    }
    ~Watch() { App::beside = others_; }
    double worst = 0;

private:
    std::function<void()> others_;
    Clock::time_point last_ = Clock::now();
};

std::pair<double, std::string> OpenAll() {
    std::pair<double, std::string> worst;
    for (const std::string& file : Files::ListContent("ui/UI")) {
        const std::string menu = file.substr(0, file.rfind('.'));
        const GameObject* form = Templates::Load("UI/" + menu);
        if (!form || !form->Get<UIBase>()) continue;
        const Watch watch;
        Steps::Run("open " + menu);
        worst = std::max(worst, {watch.worst, menu});
        if (UIBase* open = SceneManager::GetInstance().GetUIBaseWithoutCreate(menu)) open->ExitWithoutAnim();
        Steps::Run("wait 0.1");
    }
    return worst;
}

// The game with a player in the hotel, on a world of its own.
class Hotel {
public:
    explicit Hotel(const std::string& account) {
        App::Options options;
        options.headless = true;
        options.dataFolder = folder_ + "/";
        options.renderer = [](const std::string&, int, int) -> std::unique_ptr<Renderer> { return std::make_unique<Recorder>(); };
        App::Start(options);
        world_ = std::make_unique<LocalWorld>();
        world_->game.accountKind = account;
        KbeConfigConst::Server_Current = {"", "127.0.0.1", world_->game.Port()};
        Game::Start();
        open = Steps::Run("login");
    }
    ~Hotel() {
        App::Stop();
        std::filesystem::remove_all(folder_);
    }
    bool open = false;
    GameServer& Server() const { return world_->game; }

private:
    const std::string folder_ = std::filesystem::temp_directory_path() / ("cathotel-menus-" + std::to_string(getpid()));
    std::unique_ptr<LocalWorld> world_;
};

void MenusAgain(benchmark::State& state) {
    const Hotel hotel("hour");
    if (!hotel.open) return state.SkipWithError("no way into the hotel");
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
    const Hotel hotel("month");
    if (!hotel.open || !Steps::Run("open CatsNoteBookMenu; tap CatsNoteBookMenu/Content/MainPage/Tabs/All; wait 1")) return state.SkipWithError("no notebook");
    auto& list = GameObject::FindInScenes("CatsNoteBookMenu")->Need<LoopScroll>("Content/MainPage/Manual");
    state.counters["first_ms"] = Scroll(list);
    for (auto _ : state) state.counters["worst_ms"] = Scroll(list);
}
BENCHMARK(CatsScroll)->Iterations(1)->Unit(benchmark::kMillisecond);

// The same with a guild's talk: fifty messages, stickers among them.
void TalkScrolls(benchmark::State& state) {
    const Hotel hotel("hour");
    const std::string player = KbeConfigConst::playerID;
    hotel.Server().For(player, [&](Json&) { Guilds(hotel.Server()).Join(1001, std::atoi(player.c_str())); });
    if (!hotel.open || !Steps::Run("open Guild/GuildMenu; wait 1; tap GuildMenu/Content_Guild/Chat/Open; wait 1")) return state.SkipWithError("no talk");
    auto& list = GameObject::FindInScenes("GuildMenu")->Need<LoopScroll>("Content_Guild/Chat/Board/List");
    state.counters["first_ms"] = Scroll(list);
    for (auto _ : state) state.counters["worst_ms"] = Scroll(list);
}
BENCHMARK(TalkScrolls)->Iterations(1)->Unit(benchmark::kMillisecond);
}  // namespace
