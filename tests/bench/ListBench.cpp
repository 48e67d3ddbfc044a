// A step of a long list, and of the frame around it.
#include <benchmark/benchmark.h>

#include "engine/App.h"
#include "engine/Canvas.h"
#include "engine/Template.h"
#include "support/Allocations.h"
#include "ui/LoopScroll.h"

void RegisterEngineKinds();

namespace {
class BenchRow : public BaseLoopScrollPrefab {
public:
    int shown = 0;
    void LoadPrefabWithIdx(int idx) override { shown = idx; }
};

void ScrollStep(benchmark::State& state) {  // 10,000 rows; a new one comes in every third step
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
    float place = 0;
    const auto step = [&] {
        place = place > 0.99f ? 0 : place + 30.0f / (10000 * 84);
        list.SetNormalized({0, 1 - place});
    };
    for (int i = 0; i < 100; ++i) step();
    const std::size_t before = Allocations::count;
    for (auto _ : state) step();
    state.counters["allocations"] = static_cast<double>(Allocations::count - before);
    state.counters["cells"] = list.content->ChildCount();
    canvas.DestroyNow();
    App::Frame(0);
}
BENCHMARK(ScrollStep);
}  // namespace
