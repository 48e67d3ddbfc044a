// The garden when it is full: 40 cats, 60 decorations, and a finger that drags all the time.
#include <benchmark/benchmark.h>

#include <algorithm>
#include <cmath>

#include "bench/BenchGame.h"
#include "engine/Canvas.h"
#include "engine/Pointer.h"
#include "game/garden/Garden.h"
#include "game/garden/GardenBuilding.h"
#include "game/garden/GardenLoader.h"

namespace {
// Times a frame of a crowded garden while a finger drags either the view or a new decoration.
// FullGarden opens the menu first, then fills the garden through Garden::Instance, and last takes
// off what runs beside the game. DraggedGarden works on that same instance, so its FullGarden has
// to live until the end of the run.
class FullGarden : public BenchGame {
public:
    FullGarden() : BenchGame("month") {
        Steps::Run("open Garden/GardenMenu; wait 4");
        Garden& garden = *Garden::Instance();
        // Slots that the account has filled keep what they have. The others repeat 38 numbers and
        // 66 columns: slot 70 gets number 33 in column 4.
        for (std::size_t slot = 0; slot < garden.placeList.size(); ++slot)
            if (!garden.placeList[slot]) garden.Building().Place({static_cast<int>(slot), 1 + static_cast<int>(slot % 38), false, {static_cast<int>(slot) % 66, -4}, {}});
        // Cats that are there already count towards the 40. Cat 5 gets the cell (20, -4), as 5 * 8
        // % 24 is 16.
        for (int cat = 1; static_cast<int>(garden.catList.size()) < 40; ++cat)
            garden.catList.push_back(std::make_unique<GardenCat>(garden, cat, GardenCell{4 + cat * 8 % 24, -5 + cat % 4}));
        garden.ShowCats(true, false);
        App::beside = nullptr;
    }
};

// At most 1 ms. `building`: a decoration is dragged, else the view.
void DraggedGarden(benchmark::State& state) {
    FullGarden full;
    Garden& garden = *Garden::Instance();
    const bool building = state.range(0) != 0;
    if (building) {
        Steps::Run("tap GardenMenu/Panels/View/LeftBar/Grid/GoBuildBtn; wait 1");
        garden.Building().AddDeco(1);
    }
    // The finger needs a place on the screen, so both world positions go through the camera.
    const Vec2 middle = garden.Cam().FromWorld(building ? garden.Need("PlaceBar").WorldPosition() : Vec2{garden.Cam().Object().WorldPosition().x, -5});
    Pointer::Feed(0, PointerEvent::Kind::Down, middle);
    double worst = 0;
    int frame = 0;
    for (int i = 0; i < 60; ++i) App::Frame(1 / 60.0);  // until all pictures are there
    for (auto _ : state) {
        // A full swing takes about 251 frames, so 600 frames hold more than two.
        Pointer::Feed(0, PointerEvent::Kind::Drag, middle + Vec2{300 * std::sin(static_cast<float>(++frame) / 40), 0});
        const auto start = BenchClock::now();
        App::Frame(1 / 60.0);
        const double time = SecondsSince(start);
        worst = std::max(worst, time);
        state.SetIterationTime(time);
    }
    state.counters["worst_ms"] = worst * 1000;
    state.counters["cats"] = static_cast<double>(garden.catList.size());
    state.counters["decorations"] = GardenPlaceListConfig::ActiveAmount(garden.placeList);
}
BENCHMARK(DraggedGarden)->Arg(0)->Arg(1)->Iterations(600)->UseManualTime()->Unit(benchmark::kMillisecond);
}  // namespace
