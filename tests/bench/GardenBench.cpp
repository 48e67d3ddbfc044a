// The garden when it is full: 40 cats, 60 decorations, and a finger that drags all the time.
#include <benchmark/benchmark.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <cmath>
#include <filesystem>

#include "bench/Recorder.h"
#include "core/Steps.h"
#include "engine/App.h"
#include "engine/Canvas.h"
#include "engine/ObjectTree.h"
#include "engine/Painter.h"
#include "engine/Pointer.h"
#include "engine/Preferences.h"
#include "engine/Time.h"
#include "game/Game.h"
#include "game/garden/Garden.h"
#include "game/garden/GardenBuilding.h"
#include "game/garden/GardenLoader.h"
#include "local/LocalWorld.h"
#include "net/KbeConfigConst.h"

namespace {
using Clock = std::chrono::steady_clock;
double Since(Clock::time_point start) { return std::chrono::duration<double>(Clock::now() - start).count(); }

class FullGarden {
public:
    FullGarden() {
        Time::UseManualClock(1'800'000'000'000);
        App::Options options;
        options.headless = true;
        options.dataFolder = folder_ + "/";
        App::Start(options);
        Preferences::Reload();
        world_ = std::make_unique<LocalWorld>();
        world_->game.accountKind = "month";
        KbeConfigConst::Server_Current = {"", "127.0.0.1", world_->game.Port()};
        Game::Start();
        Steps::Run("login; open Garden/GardenMenu; wait 4");
        Garden& garden = *Garden::Instance();
        for (std::size_t slot = 0; slot < garden.placeList.size(); ++slot)
            if (!garden.placeList[slot]) garden.Building().Place({static_cast<int>(slot), 1 + static_cast<int>(slot % 38), false, {static_cast<int>(slot) % 66, -4}, {}});
        for (int cat = 1; static_cast<int>(garden.catList.size()) < 40; ++cat)
            garden.catList.push_back(std::make_unique<GardenCat>(garden, cat, GardenCell{4 + cat * 8 % 24, -5 + cat % 4}));
        garden.ShowCats(true, false);
        App::beside = nullptr;
    }
    ~FullGarden() {
        App::Stop();
        std::filesystem::remove_all(folder_);
    }

private:
    std::string folder_ = std::filesystem::temp_directory_path() / ("cathotel-garden-" + std::to_string(getpid()));
    std::unique_ptr<LocalWorld> world_;
};

// At most 1 ms: the work of a frame without what the graphics library does. `building`: a decoration is dragged, else the view.
void DraggedGarden(benchmark::State& state) {
    FullGarden full;
    Garden& garden = *Garden::Instance();
    const bool building = state.range(0) != 0;
    if (building) {
        Steps::Run("tap GardenMenu/Panels/View/LeftBar/Grid/GoBuildBtn; wait 1");
        garden.Building().AddDeco(1);
    }
    Recorder recorder;
    const Vec2 middle = garden.Cam().FromWorld(building ? garden.Need("PlaceBar").WorldPosition() : Vec2{garden.Cam().Object().WorldPosition().x, -5});
    Pointer::Feed(0, PointerEvent::Kind::Down, middle);
    double worst = 0, drawing = 0;
    int frame = 0;
    const auto draw = [&recorder] {
        recorder.Begin(nullptr, {});
        Painter painter(recorder);
        Camera::DrawAll(painter, Screen::Pixels());
        recorder.End();
    };
    for (int i = 0; i < 60; ++i) {                 // until all pictures are there
        App::Frame(1 / 60.0);
        draw();
    }
    for (auto _ : state) {
        Pointer::Feed(0, PointerEvent::Kind::Drag, middle + Vec2{300 * std::sin(static_cast<float>(++frame) / 40), 0});
        const auto start = Clock::now();
        App::Frame(1 / 60.0);
        const double time = Since(start);
        worst = std::max(worst, time);
        state.SetIterationTime(time);
        const auto drawn = Clock::now();
        draw();
        drawing += Since(drawn);
    }
    state.counters["worst_ms"] = worst * 1000;
    state.counters["drawing_ms"] = drawing * 1000 / frame;
    state.counters["cats"] = static_cast<double>(garden.catList.size());
    state.counters["decorations"] = GardenPlaceListConfig::ActiveAmount(garden.placeList);
}
BENCHMARK(DraggedGarden)->Arg(0)->Arg(1)->Iterations(600)->UseManualTime()->Unit(benchmark::kMillisecond);
}  // namespace
