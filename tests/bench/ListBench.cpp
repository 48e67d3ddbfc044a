// A step of a long list, and of the frame around it.
#include <benchmark/benchmark.h>

#include "engine/App.h"
#include "engine/Canvas.h"
#include "engine/Template.h"
#include "support/Allocations.h"
#include "ui/lists/LoopScroll.h"

// Measures how a list of 10,000 rows scrolls, alone and inside a frame. Run builds the list, warms
// it up and then times whatever step it is given; ScrollStep and ScrollFrame differ only in that
// step. BenchRow counts how often the list loads a row, and the counters are taken before the
// canvas is destroyed.
void RegisterEngineKinds();

namespace {
class BenchRow : public BaseLoopScrollPrefab {
public:
    // Static, since the list makes its rows itself and Run never holds one; Run sets it back to 0
    // after the warm-up.
    static inline int loaded = 0;
    void LoadPrefabWithIdx(int) override { ++loaded; }
};

// 10,000 rows; a new one comes in every third step.
template <class Step>
void Run(benchmark::State& state, Step step) {
    RegisterEngineKinds();
    Templates::Register<BenchRow>("SampleRow");
    GameObject& canvas = GameObject::Create("Canvas");
    canvas.Add<Canvas>();
    GameObject& node = GameObject::Create("List", &canvas);
    node.SetSize({360, 400});
    GameObject::Create("Viewport", &node).SetSize({360, 400});
    GameObject::Create("Content", &node.Need("Viewport"));
    LoopScroll& list = node.Add<LoopScroll>();
    list.SetSource("/Common", "SampleRow");
    list.totalCount = 10000;
    list.RefillCells();
    // These steps aren't counted, so the allocations are those of a list already in motion.
    for (int i = 0; i < 100; ++i) step(list);
    const std::size_t before = Allocations::count;
    BenchRow::loaded = 0;
    for (auto _ : state) step(list);
    state.counters["allocations"] = static_cast<double>(Allocations::count - before);
    state.counters["cells"] = list.content->ChildCount();
    state.counters["rows a step"] = static_cast<double>(BenchRow::loaded) / static_cast<double>(state.iterations());
    canvas.DestroyNow();
    App::Frame(0);
}
void ScrollStep(benchmark::State& state) {
    Run(state, [](LoopScroll& list) {
        const float place = list.Progress();
        // Progress runs from 0 to 1. With 84 for a row, 30 is about 0.36 of one.
        list.SetProgress(place > 0.99f ? 0 : place + 30.0f / (10000 * 84));
    });
}
BENCHMARK(ScrollStep);

void ScrollFrame(benchmark::State& state) {  // gliding, with the frame around it
    Run(state, [](LoopScroll& list) {
        if (list.Progress() > 0.99f) list.SetProgress(0);
        // Set anew in each step, so the glide doesn't die down; 1800 a second is 30 a frame, as in
        // ScrollStep.
        list.SetVelocity({0, 1800});
        App::Frame(1.0 / 60);
    });
}
BENCHMARK(ScrollFrame);
}  // namespace
