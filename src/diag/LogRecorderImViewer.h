// A recorded log to look through: its lines by colour, filters at its side, and all about the line that was clicked.
#pragma once
#include "diag/LogData.h"
#include "diag/imgui/Imgui.h"

class LogRecorderImViewer {
public:
    Imgui::Style infoStyle;                          // of lines and details
    Color warningFgTint, errorFgTint, detailFallbackBg;
    Vec2 ctrlSize{46, 44};                           // of a button, in the host's units
    float ctrlSliderWidth = 46;

    void ViewContentWithCtrl(Rect rect, const LogData& data, const Imgui::Style& ctrlStyle, Imgui& gui);

private:
    struct View {                                    // all lines, or the distinct ones
        const LogData& data;
        bool collapsed;
        int Count() const { return collapsed ? data.logs.Count() : data.instances.Count(); }
        LogData::LogDisplayEntry operator[](int index) const { return collapsed ? data.CollapsedView(index) : data.InstanceView(index); }
    };
    void ViewContent(const Rect& rect, const View& view, Imgui& gui);
    void ViewDetail(const Rect& rect, const LogData::LogDisplayEntry& entry, Imgui& gui) const;
    bool IsHidden(Log::Level level) const { return level == Log::Level::Info ? filterInfo : level == Log::Level::Warning ? filterWarning : filterError; }

    float viewOffsetF = 0;                           // the first line
    bool filterInfo = false, filterWarning = false, filterError = false, collapsed = false;
    int hovering = 0;                                // 1 + the line whose details are shown
    Vec2 detailPos;
};
