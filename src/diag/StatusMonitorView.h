// The diagnostic overlay, for developers: charts of the last minutes, what the device is, and the log of a report. F12 shows it, unless
// this is a build for players.
#pragma once
#include "diag/LogRecorderImViewer.h"
#include "diag/StatusMonitor.h"
#include "diag/imgui/Formatting.h"
#include "diag/imgui/ImguiHost.h"

class StatusMonitorView : public ImguiHost {
public:
    static void Install();                           // the key, and the step "overlay"
    static void Toggle();
    StatusMonitorView();

private:
    enum class ViewType { None, FrameTime, Fps, EngineTotal, PrivateMemory, WorkingSet, SystemPhysicalFree, BasicInfo, LogData, UserMessage, Count };
    void OnGui() override;
    void ShowButtons(StatusMonitor& monitor, const Rect& area);
    void ShowView(const StatusMonitor& monitor, const Rect& area);
    void ShowChart(const StatusMonitor& monitor, const Rect& area);
    void ShowText(int id, const Rect& area, const StatusReport::BasicInfo& info, void (*write)(const StatusReport::BasicInfo& info, Formatting::TextBuilder& text));

    Rect screenRect{378, 76, 412, 500};              // in the right half: the game goes on beside it
    Vec2 labelSize{78, 50};
    Color screenFill = Color::Hex(0x3d2a22, 0.9f), screenFrame = Color::Hex(0xfff6e4), frameTimeColor = Color::Hex(0xffd056);
    Imgui::Style style;
    LogRecorderImViewer logRecordViewer;
    ViewType viewType = ViewType::None;
    Vec2 _labelPos;                                  // where the finger was drawn last
    std::u32string label;                            // used again and again
};
