// The frame's own work, and the look-up of a loaded picture.
#include <benchmark/benchmark.h>

#include "bench/Recorder.h"
#include "engine/App.h"
#include "engine/Canvas.h"
#include "engine/FigureData.h"
#include "engine/Fonts.h"
#include "engine/Graphic.h"
#include "engine/ObjectTree.h"
#include "engine/Painter.h"
#include "engine/Sprite.h"
#include "engine/Text.h"
#include "engine/Tween.h"
#include "game/pictures/PicturePainter.h"
#include "lib/Log.h"
#include "lib/Workers.h"
#include "ui/animation/AnimationPresets.h"

namespace {
// 1,500 nodes, 150 labels, 50 running tweens. Every label counts the seconds, so some are laid out anew in each frame; then the tree is
// walked and every triangle made. Only what the graphics library does is left out.
void FrameWork(benchmark::State& state) {
    Recorder recorder;
    Fonts::UseRenderer(&recorder);
    GameObject& canvas = GameObject::Create("Canvas");
    canvas.Add<Canvas>();
    std::vector<Text*> labels;
    for (int i = 0; i < 30; ++i) {
        GameObject& panel = GameObject::Create("Panel", &canvas);
        for (int k = 0; k < 49; ++k) {
            GameObject& node = GameObject::Create("Node", &panel);
            node.SetSizeDelta({160, 40});
            if (k % 10 == 0) labels.push_back(&node.Add<Text>());
            else node.Add<Image>().plain = true;
            if (k < 2 && i < 25) Sequence(&node).Append(Tween::Move(node, {100, 50}, 1)).Loops(-1, true);
        }
    }
    int frame = 0;
    const auto run = [&] {
        ++frame;
        for (std::size_t i = static_cast<std::size_t>(frame % 60); i < labels.size(); i += 60) labels[i]->SetText("剩余时间 " + std::to_string(frame / 60) + "秒");
        App::Frame(1.0 / 60);
        recorder.Begin(nullptr, {});
        Painter painter(recorder);
        ObjectTree::Draw(painter, canvas, {1, 0, 0, -1, 512, 288}, 1);
        recorder.End();
    };
    for (int i = 0; i < 60; ++i) run();
    for (auto _ : state) run();
    state.counters["corners"] = static_cast<double>(recorder.Recorded());
    canvas.DestroyNow();
    App::Frame(0);
    Fonts::UseRenderer(nullptr);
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
                preset->play(*element, nullptr);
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
    Pictures::SetAside(false);                    // a game that was played before has switched it on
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
    for (auto _ : state) benchmark::DoNotOptimize(Pictures::Draw({FigureSheet(*cat->file, cat->words, false), {}}));
}
BENCHMARK(NewCoat)->Unit(benchmark::kMillisecond);
}  // namespace

int main(int argc, char** argv) {
    Log::SetQuiet(true);
    InstallPicturePainter();
    benchmark::Initialize(&argc, argv);
    benchmark::RunSpecifiedBenchmarks();
    Workers::End();
}
