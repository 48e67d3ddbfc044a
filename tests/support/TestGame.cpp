/*
 * Runs the real client inside a gtest fixture, with time, chance and screen size under the test's
 * control. SetUp prepares a data folder and the listeners for errors and loaded scenes, then Start
 * boots the app and the game. From there a test moves the client by frames through Advance and
 * reaches its interface by paths. A relaunch is Stop and Start without TearDown, so the folder and
 * the errors noted so far outlive it; TearDown removes the one and judges the others.
 */
#include "support/TestGame.h"

#include <malloc.h>
#include <unistd.h>

#include <algorithm>
#include <cstdlib>
#include <filesystem>
#include <thread>

#include "core/Steps.h"
#include "engine/App.h"
#include "engine/Files.h"
#include "engine/Preferences.h"
#include "engine/Random.h"
#include "engine/Scenes.h"
#include "engine/Template.h"
#include "engine/Text.h"
#include "engine/Time.h"
#include "engine/Web.h"
#include "game/Game.h"
#include "lib/Log.h"

void TestGame::SetUp() {
    Steps::hand = {};
    mallopt(M_MMAP_THRESHOLD, 32 << 20);  // one game's big pictures take the memory of the last one's, else each page is fetched anew
    mallopt(M_TRIM_THRESHOLD, 1 << 30);
    // The process id keeps test processes that run side by side out of each other's files.
    folder_ = std::filesystem::temp_directory_path() / ("cathotel-test-" + std::to_string(getpid()));
    Log::SetQuiet(true);
    Log::Listen(listening_, [this](Log::Level level, const std::string& text) {
        if (level == Log::Level::Error) errors_.push_back(text);
    });
    // Added before Start, so that the first scenes to load are caught too.
    Scenes::Loaded().Add(listening_, [this] {
        GameObject* logo = goesOn ? nullptr : GameObject::FindInScenes("UILogo");
        if (logo) logo->DestroyNow();
    });
    Start();
}

void TestGame::Start() {
    // Every start goes back to this moment and this seed. Who wants time to have passed sets the
    // clock again after the relaunch, as TradeHour::Kill does.
    Time::UseManualClock(1'800'000'000'000);
    Random::Seed(1);
    App::Options options;
    options.width = width;
    options.height = height;
    options.headless = true;
    options.dataFolder = folder_ + "/";
    if (draws) options.renderer = &Renderer::Create;
    App::Start(options);
    Preferences::Reload();
    Game::Start();
    Advance(0.1);
}

void TestGame::Stop() { App::Stop(); }

void TestGame::TearDown() {
    Stop();
    std::filesystem::remove_all(folder_);
    // One expected part takes away all errors that contain it, but needs at least one. With "no
    // page" and "page" expected, a single "no page: x" goes to the first, and the second then
    // fails.
    for (const std::string& part : expected_)
        EXPECT_GT(std::erase_if(errors_, [&](const std::string& error) { return error.find(part) != std::string::npos; }), 0u)
            << "no such error was logged: " << part;
    for (const std::string& error : errors_) ADD_FAILURE() << "logged: " << error;
}

void TestGame::Relaunch() {
    Stop();
    Start();
}
// Only Start reads the size, so a new one needs a relaunch.
void TestGame::Resize(int newWidth, int newHeight) {
    width = newWidth;
    height = newHeight;
    Relaunch();
}

void TestGame::Advance(double seconds) {
    // The small tolerance keeps a rounding error in the sum from adding a frame: Advance(0.1) is
    // six frames, not seven.
    for (double passed = 0; passed < seconds - 1e-9; passed += 1.0 / 60) {
        App::Frame(1.0 / 60);
        if (Web::Waiting()) std::this_thread::sleep_for(std::chrono::microseconds(300));  // sockets need real time, most of all on a busy machine
    }
}
void TestGame::Tap(const std::string& path) { EXPECT_TRUE(Steps::Run("tap " + path)); }
GameObject& TestGame::Need(const std::string& path) { return Steps::Need(path); }
std::string TestGame::LineTip() {
    Advance(0.3);
    const GameObject* text = GameObject::FindInScenes("CommonLineTip/Warning/Text");
    // Read before the wait below, since the text can't be found once the tip has gone.
    const std::string says = text ? text->Need<Text>().GetText() : "";
    while (Shown("CommonLineTip/Warning")) Advance(0.1);
    return says;
}
GameObject& TestGame::OpenPage(const std::string& xml) {
    const std::string folder = Files::Persistent() + "templates/";
    Templates::SetFolder(folder);
    Files::Write(folder + "page.xml", xml);
    GameObject* page = Templates::Instantiate("page", &Need("TopCanvas"));
    // Comes before the check, so that a page that fails to open doesn't leave Templates at the
    // test's folder.
    Templates::SetFolder("");
    if (!page) throw std::runtime_error("no page: " + xml);
    return *page;
}

void TestGame::Picture(std::string name) {
    const Bitmap picture = App::Screenshot();  // drawn also when nobody keeps it
    const char* folder = std::getenv("SHOTS");
    if (!folder) return;
    // A slash would be taken for a folder: "shop/open" is kept as "shop-open-1024x576.png".
    std::replace(name.begin(), name.end(), '/', '-');
    SavePng(picture, std::string(folder) + "/" + name + "-" + std::to_string(width) + "x" + std::to_string(height) + ".png");
}
