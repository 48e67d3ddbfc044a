// The frame's own work, without drawing, and the look-up of a loaded picture.
#include <benchmark/benchmark.h>

#include "data/PicturePainter.h"
#include "engine/App.h"
#include "engine/Canvas.h"
#include "engine/FigureData.h"
#include "engine/Sprite.h"
#include "engine/Text.h"
#include "engine/Tween.h"
#include "lib/Log.h"
#include "ui/AnimationPresets.h"

namespace {
void FrameWork(benchmark::State& state) {  // 1,500 nodes, 150 labels, 50 running tweens
    GameObject& canvas = GameObject::Create("Canvas");
    canvas.Add<Canvas>();
    for (int i = 0; i < 30; ++i) {
        GameObject& panel = GameObject::Create("Panel", &canvas);
        for (int k = 0; k < 49; ++k) {
            GameObject& node = GameObject::Create("Node", &panel);
            if (k % 10 == 0) node.Add<Text>().text = "猫咪旅馆";
            else node.Add<Image>();
            if (k < 2 && i < 25) Sequence(&node).Append(Tween::Move(node, {100, 50}, 1)).Loops(-1, true);
        }
    }
    for (auto _ : state) App::Frame(1.0 / 60);
    canvas.DestroyNow();
    App::Frame(0);
}
BENCHMARK(FrameWork)->Unit(benchmark::kMicrosecond);

void FiftyPresets(benchmark::State& state) {  // each begins anew when it has ended
    GameObject& canvas = GameObject::Create("Canvas");
    canvas.Add<Canvas>();
    std::vector<std::pair<GameObject*, const AnimationPreset*>> playing;
    for (const AnimationPreset& preset : AnimationPresets().first(50)) {
        GameObject& element = GameObject::Create("Element", &canvas);
        element.Add<Image>();
        playing.emplace_back(&element, &preset);
    }
    int frame = 0;
    for (auto _ : state) {
        if (frame++ % 18 == 0) {
            state.PauseTiming();
            for (const auto& [element, preset] : playing) {
                Tweens::Kill(*element);
                preset->play(*element);
            }
            state.ResumeTiming();
        }
        App::Frame(1.0 / 60);
    }
    state.counters["tweens"] = Tweens::Running();
    canvas.DestroyNow();
    App::Frame(0);
}
BENCHMARK(FiftyPresets)->Unit(benchmark::kMicrosecond);

void KnownPicture(benchmark::State& state) {
    Pictures::Find("ui/cat_head");
    for (auto _ : state) benchmark::DoNotOptimize(Pictures::Find("ui/cat_head"));
}
BENCHMARK(KnownPicture);

void FiftyCats(benchmark::State& state) {  // time goes on, every bone is placed, every triangle made
    constexpr const char* moods[] = {"Idle_1", "Idle_2", "Walk", "Eat_1", "Rest_1"};
    std::vector<Figure> cats(50);
    for (std::size_t i = 0; i < cats.size(); ++i) {
        cats[i].skeleton = Figures::Find("CatSpine/" + std::to_string(i % 12));
        cats[i].Rebuild();
        cats[i].SetAttachment("Dec_Hat", "Dec_Hat_7");
        cats[i].Play(0, moods[i % std::size(moods)], true);
    }
    for (auto _ : state)
        for (Figure& cat : cats) {
            cat.Advance(1.0f / 60);
            benchmark::DoNotOptimize(cat.Mesh());
        }
}
BENCHMARK(FiftyCats)->Unit(benchmark::kMicrosecond);

void NewCoat(benchmark::State& state) {  // a cat that was never seen: its pieces are painted
    const FigurePtr cat = Figures::Find("CatSpine/1");
    for (auto _ : state) benchmark::DoNotOptimize(PaintFigureSheet(*cat->file, cat->words, false));
}
BENCHMARK(NewCoat)->Unit(benchmark::kMillisecond);
}  // namespace

int main(int argc, char** argv) {
    Log::SetQuiet(true);
    InstallPicturePainter();
    benchmark::Initialize(&argc, argv);
    benchmark::RunSpecifiedBenchmarks();
}
