// The diagnostic overlay, by finger.
#include <thread>

#include "core/GameManager.h"
#include "diag/StatusMonitor.h"
#include "engine/DesktopInput.h"
#include "engine/Files.h"
#include "support/TestGame.h"

class OverlayTest : public TestGame {
protected:
    const std::string view = "DiagnosticsCanvas/StatusMonitorView", save = view + " -214 -236", next = view + " 214 -236", load = view + " -109 -236", record = view + " -4 -236", middle = view;
    void PressF12() {
        desktopInput.Raise({.key = Key::F12});
        Advance(0.1);
    }
};

TEST_F(OverlayTest, StaysAwayFromPlayers) {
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
    Log::Info(std::string(200000, 'x'));
    Tap(save);
    Tap(save);
    StatusMonitor& monitor = *StatusMonitor::Get();
    EXPECT_FALSE(monitor.Tracked().basicInfo.deviceGuid.empty());
    for (int i = 0; i < 10; ++i) {
        Tap(next);
        Tap(middle);
    }
    std::this_thread::sleep_for(std::chrono::milliseconds(300));
    Advance(0.1);
    Tap(load);
    EXPECT_FALSE(monitor.IsRecording);
    Tap(record);
    EXPECT_TRUE(monitor.IsRecording);
    PressF12();
    EXPECT_FALSE(Shown(view));
}
