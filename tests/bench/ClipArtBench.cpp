// The picture editor when it is full: 50 stickers, 30 of them living cats, and a finger that moves, turns or scales the chosen one.
#include <benchmark/benchmark.h>

#include <algorithm>
#include <cmath>

#include "bench/BenchGame.h"
#include "engine/Canvas.h"
#include "engine/ObjectTree.h"
#include "engine/Pointer.h"
#include "game/clipart/ClipArtSnapShot.h"
#include "game/clipart/Sticker.h"

namespace {
// Measures one frame of a crowded picture editor while a finger works on a sticker. FullPicture
// saves the 50 stickers before it opens the menu. HeldSticker then taps a sticker, presses one of
// its handles and feeds a new drag before each frame. The clock runs around App::Frame alone, and
// the run counts as failed when the sticker ends with the place and size it began with.
class FullPicture : public BenchGame {
public:
    FullPicture() : BenchGame("month") {
        std::vector<StickerSnapShot> stickers;
        for (int i = 0; i < 50; ++i) {
            const StickerType type = i < 30 ? StickerType::Cat : i < 40 ? StickerType::Furn : StickerType::Title;
            // Ten columns and five rows, 70 apart: i = 23 stands in column 3 and row 2, at (-110,
            // -10).
            const Vec2 place{static_cast<float>(i % 10 * 70 - 320), static_cast<float>(i / 10 * 70 - 150)};
            stickers.push_back({type, i % 4, place, {150, 120}, static_cast<float>(i * 7), i % 2 != 0});
        }
        ClipArtSnapShot::CheckVersion();
        ClipArtSnapShot::Save(stickers);
        Steps::Run("open ClipArt/ClipArtMenu; wait 2");
        // Only after the steps have run, so that what runs beside the game stays out of the timed
        // frames.
        App::beside = nullptr;
    }
};

// At most 8 ms, half of what a frame has: all of a frame's work but the graphics library's.
void HeldSticker(benchmark::State& state) {
    const FullPicture full;
    const char* handles[] = {"Move", "Scale"};
    Sticker* chosen = nullptr;
    // There is no break, so the last sticker found is the chosen one.
    for (GameObject* canvas : ObjectTree::Canvases())
        for (Sticker* sticker : canvas->GetInChildren<Sticker>(false)) chosen = sticker;
    if (!chosen) return state.SkipWithError("no stickers");
    const auto finger = [](PointerEvent::Kind kind, Vec2 place) {
        Pointer::Feed(0, kind, place);
        App::Frame(1 / 60.0);
    };
    const Vec2 body = Screen::FromWorld(chosen->Object().WorldPosition());
    finger(PointerEvent::Kind::Down, body);
    finger(PointerEvent::Kind::Up, body);
    // The handle's place is read after the tap has had its two frames.
    const Vec2 start = Screen::FromWorld(chosen->Need(handles[state.range(0)]).WorldPosition());
    finger(PointerEvent::Kind::Down, start);
    // "Move" changes the place and "Scale" the size, so one sum serves to check either.
    const Vec2 from = chosen->Object().Size() + chosen->Object().LocalPosition();
    double worst = 0;
    int frame = 0;
    for (auto _ : state) {
        // The finger stays 10 to 290 left of where it went down, and at most 40 above or below.
        Pointer::Feed(0, PointerEvent::Kind::Drag, start - Vec2{150 + 140 * std::sin(static_cast<float>(++frame) / 30), 40 * std::cos(static_cast<float>(frame) / 20)});
        const auto begin = BenchClock::now();
        App::Frame(1 / 60.0);
        const double time = SecondsSince(begin);
        worst = std::max(worst, time);
        state.SetIterationTime(time);
    }
    if (chosen->Object().Size() + chosen->Object().LocalPosition() == from) return state.SkipWithError("the finger holds nothing");
    state.counters["worst_ms"] = worst * 1000;
}
BENCHMARK(HeldSticker)->Arg(0)->Arg(1)->Iterations(600)->UseManualTime()->Unit(benchmark::kMillisecond);
}  // namespace
