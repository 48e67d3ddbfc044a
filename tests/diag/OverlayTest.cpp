// The diagnostic overlay, by finger.
#include <SDL.h>

#include <thread>

#include "core/GameManager.h"
#include "diag/StatusMonitor.h"
#include "engine/Controls.h"
#include "engine/DesktopInput.h"
#include "engine/Files.h"
#include "engine/Renderer.h"
#include "support/TestGame.h"

class OverlayTest : public TestGame {
protected:
    // A path alone taps the middle of the view; two numbers behind it move the tap away from
    // there.
    const std::string view = "DiagnosticsCanvas/StatusMonitorView", save = view + " -214 -236", next = view + " 214 -236", load = view + " -109 -236", record = view + " -4 -236", middle = view;
    void PressF12() {
        desktopInput.Raise({.key = Key::F12});
        Advance(0.1);
    }
};

// Needs a game that really draws, in a small window to keep the pictures quick. Both are set in
// the constructor, before SetUp starts the game.
class ReportPictures : public TestGame {
protected:
    ReportPictures() {
        draws = true;
        width = 320;
        height = 180;
    }
    // The cast is unchecked, so the screenshot provider has to stay third in the monitor's list.
    const RingBuffer<ScreenshotData>& Taken() { return static_cast<const ScreenshotStatusProvider&>(*StatusMonitor::Get()->Providers().at(2)).GetStatusBuffer(); }
    void AdvanceUntil(int pictures) {                    // they are converted in real time
        for (int i = 0; i < 200 && Taken().Count() < pictures; ++i) {
            Advance(0.05);
            std::this_thread::sleep_for(std::chrono::milliseconds(5));
        }
        // A failure here leaves only this helper, not the test that called it.
        ASSERT_GE(Taken().Count(), pictures);
    }
};

// A field in red, on blue: once something has been typed there, no picture has any red.
TEST_F(ReportPictures, ShowTheScreenButNeverWhatIsTyped) {
    AdvanceUntil(1);
    GameObject& page = OpenPage("<Image anchor='fill' plain='yes' color='#0000ff'><Input name='Phone' anchor='fill' words='Words'><With component='Image' plain='yes' color='#ff0000'/><Text name='Words' anchor='fill'/></Input></Image>");
    page.Need<InputField>("Phone").SetText("13800138000");
    Advance(1);
    page.Need("Phone").SetActive(false);
    AdvanceUntil(Taken().Count() + 2);                   // one may have been under way since before the page
    const ScreenshotData& picture = Taken()[Taken().Count() - 1];
    // Half of all pixels plus half a row is the middle: at 320 by 180 that is 28800 + 160, column
    // 160 of row 90.
    const Rgba5551 middle = picture.data.at(picture.data.size() / 2 + static_cast<std::size_t>(picture.width) / 2);
    EXPECT_EQ(middle.Bits(Rgba5551::R), 0);
    // Each colour has five bits, so 31 is full blue.
    EXPECT_EQ(middle.Bits(Rgba5551::B), 31);
    StatusMonitor::Get()->SaveScreenshots();
    const std::string file = Files::Persistent() + "QuorIO/screenshots/1.png";
    // The file is written in the background, so this waits up to about 2 seconds of real time.
    for (int i = 0; i < 200 && !Files::Exists(file); ++i) std::this_thread::sleep_for(std::chrono::milliseconds(10));
    EXPECT_EQ(LoadBitmap(file).height, 360);
}

TEST_F(ReportPictures, GoOnWhenAPhoneHasSlept) {
    AdvanceUntil(1);
    for (int frame = 0; frame < 35; ++frame) {           // the next one is under way by then
        // The device is reported as reset on each of 35 frames, over half a second, so that a
        // picture being taken is hit at some stage. New ones must still arrive afterwards.
        SDL_Event lost{.type = SDL_RENDER_DEVICE_RESET};
        SDL_PushEvent(&lost);
        Advance(1.0 / 60);
    }
    AdvanceUntil(Taken().Count() + 1);
}

TEST_F(OverlayTest, StaysAwayFromPlayers) {
    // The flag is shared by the whole program and is put back at the end, so the checks in between
    // must not leave the test early.
    const bool before = std::exchange(GameManager::IsBuildRelease, true);
    PressF12();
    EXPECT_FALSE(Shown(view));
    GameManager::IsBuildRelease = before;
}

TEST_F(OverlayTest, ShowsAllItsViewsAndAReportBesideTheLiveLog) {
    GameManager::IsBuildRelease = false;
    PressF12();
    ASSERT_TRUE(Shown(view));
    for (int i = 0; i < 10; ++i) Tap(next);          // before there is a report; and round
    // One very long message, which the log view and the report both have to cope with.
    Log::Info(std::string(200000, 'x'));
    // The second tap comes while the first report may still be in the making.
    Tap(save);
    Tap(save);
    StatusMonitor& monitor = *StatusMonitor::Get();
    EXPECT_FALSE(monitor.Tracked().basicInfo.deviceGuid.empty());
    for (int i = 0; i < 10; ++i) {
        Tap(next);
        Tap(middle);
    }
    // Saving runs in real time, which Advance does not move; the report should be there before it
    // is loaded.
    std::this_thread::sleep_for(std::chrono::milliseconds(300));
    Advance(0.1);
    Tap(load);
    // Loading a report stops the recording, so that the live data does not run over what is shown.
    // The record button starts it again.
    EXPECT_FALSE(monitor.IsRecording);
    Tap(record);
    EXPECT_TRUE(monitor.IsRecording);
    PressF12();
    EXPECT_FALSE(Shown(view));
}
