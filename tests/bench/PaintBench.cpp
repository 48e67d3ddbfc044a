// What a phone has to paint and to hold: how often a frame paints each pixel, in screens, and the textures of a 720-line screen. A figure
// beyond its limit is an error.
#include <benchmark/benchmark.h>

#include "bench/BenchGame.h"
#include "bench/Meter.h"

namespace {
// Holds scenes of the game against limits for painting and texture memory. Each row names the
// steps that lead to its scene, and Painted plays them with a Meter around the real renderer.
// After the timed frames it draws one more that counts paint instead of showing colours, and
// compares the sums with the row's limits.
constexpr struct {
    const char *name, *steps;
    // For rows that name no limits: "puzzle" sets 3 screens and keeps the 1000 MB.
    double screens = 4, megabytes = 1000;
} cases[] = {
    {"street", "login; wait 3", 3, 60},
    {"street, tip open", "login; open CommonTicketBackMenu"},
    {"hall", "login; open NewIndoor/NewUIIndoorMenu; wait 3"},
    {"garden", "login; open Garden/GardenMenu; wait 4"},
    {"puzzle", "login; level 1_1; wait 5; play; wait 3", 3},
    {"adventure", "login; adventure 1_1 1,2,3; wait 5"},
    {"cat book", "login; open CatsNoteBookMenu"},
    {"pop-up over the bag", "login; open ItemBagMenu; open CommonItemInfoView"},
    {"a cat's new star", "login; open CatsNoteBookMenu; open CatPage/CatStarUpMenu; wait 0.5", 6},  // light over a dark backdrop, for a second and a half
    {"new stars for many", "login; open CatsNoteBookMenu; open CatPage/QuickStarUpResultMenu; wait 1"},
    {"cat book over the tip", "login; open CommonTicketBackMenu; open CatsNoteBookMenu"},
    {"pop-up over the bag over the tip", "login; open CommonTicketBackMenu; open ItemBagMenu; open CommonItemInfoView"},
};

void Painted(benchmark::State& state) {
    const auto& one = cases[state.range(0)];
    // Static, so the lambda can set it without a capture. It doesn't own the Meter, and each run
    // sets it anew.
    static Meter* meter;
    App::Options options;
    options.width = 1600;
    options.height = 720;
    options.renderer = [](const std::string& title, int width, int height) -> std::unique_ptr<Renderer> {
        auto made = std::make_unique<Meter>(title, width, height);
        meter = made.get();
        return made;
    };
    const BenchGame game("hour", one.steps, options);
    if (!game.isOpen) state.SkipWithError("the steps fail");
    for (auto _ : state) App::Frame(1 / 60.0);
    // Switched on after the loop, so the timed frames are painted as usual; the frame of no time
    // then draws the scene as it stands.
    meter->CountPaint(true);
    App::Frame(0);
    const Bitmap times = App::Screenshot();
    double all = 0;
    // Every fourth byte from the third on is a pixel's alpha, which holds here how often it was
    // painted.
    for (std::size_t i = 3; i < times.rgba.size(); i += 4) all += times.rgba[i];
    // The screen has 1,152,000 pixels, so a sum of 3,456,000 is 3 screens.
    const double screens = all / (options.width * options.height), megabytes = static_cast<double>(*meter->bytes) / (1 << 20);
    state.SetLabel(one.name);
    state.counters["screens"] = screens;
    state.counters["textures_MB"] = megabytes;
    state.counters["draws"] = meter->draws;
    state.counters["corners"] = meter->corners;
    const std::string figures = ": " + std::to_string(screens) + " screens, " + std::to_string(megabytes) + " MB";
    // A figure that just meets its limit passes.
    if (screens > one.screens || megabytes > one.megabytes) state.SkipWithError((one.name + figures).c_str());
}
// Both ends are included, so a new row gets its run without a change here.
BENCHMARK(Painted)->DenseRange(0, std::size(cases) - 1)->Iterations(60)->Unit(benchmark::kMillisecond);
}  // namespace
