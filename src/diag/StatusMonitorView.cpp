/*
 * Builds a debug overlay: a strip of buttons below one view at a time. Toggle creates the canvas
 * at its first call and later shows or hides it. OnGui draws the view before the buttons, so a
 * change of view is seen in the next pass. Charts read the providers' histories, live or loaded;
 * the text and log views read the monitor's tracked report.
 */
#include "diag/StatusMonitorView.h"

#include <algorithm>
#include <filesystem>
#include <limits>

#include "core/GameManager.h"
#include "core/Steps.h"
#include "engine/Canvas.h"
#include "engine/Files.h"
#include "ui/effects/SpecialGraphics.h"
#include "ui/menus/Layers.h"

namespace {
constexpr int readOnly = -2;                         // what is selected in a text that can't be changed
Ref<GameObject> overlay;
Life keys;

Imgui::Style DarkStyle() {
    Imgui::Style style;
    const Color cream = Color::Hex(0xfff6e4), ink = Color::Hex(0x5b3a29);
    style.normal = {Color::Hex(0x5c3a26, 0.92f), cream};
    style.hover = {Color::Hex(0x8f5f3a, 0.95f), cream};
    style.hot = {Color::Hex(0xffb55e), ink};
    style.disabled = {Color::Hex(0x8f8070, 0.9f), cream};
    style.hotSelected = {Color::Hex(0xffd056), ink};
    style.coldSelected = {Color::Hex(0xb8a998), ink};
    return style;
}

// Without width or height nothing could be placed in it.
void Widen(float& from, float& size) {
    // A flat history at 60 gets a size of 6 and begins at 57, so its line runs through the middle;
    // one at 0 gets a size of 1 and begins at -0.5.
    if (size > 0) return;
    size = std::max(std::abs(from) * 0.1f, 1.0f);
    from -= size / 2;
}

// What is drawn of a history: seconds from its first record, and a value.
struct PointChart : GLTools::IPointChart {
    const char *name = "", *format = "", *unit = "";
    double begin = 0;
    std::vector<Vec2> points = {};
    int GetPointCount() const override { return static_cast<int>(points.size()); }
    Vec2 GetPoint(int at) const override { return points.at(at); }
    Rect GetRange() const {
        // Needs at least one point, for minmax as for back(); ShowChart returns before it calls
        // this for an empty chart. The points are in order of time from 0, so the last x is the
        // width.
        const auto [low, high] = std::ranges::minmax(points, {}, &Vec2::y);
        Rect range{0, low.y, points.back().x, high.y - low.y};
        Widen(range.x, range.width);
        Widen(range.y, range.height);
        return range;
    }
    Vec2 GetClosest(float x) const { return *std::ranges::min_element(points, {}, [x](Vec2 point) { return std::abs(point.x - x); }); }
    void PushValue(Vec2 point, Formatting::TextBuilder text) const {
        text.Push(name);
        if (*format == 'D') text.Push(static_cast<std::int64_t>(point.y), format);
        else text.Push(static_cast<double>(point.y), format);
        text.Push(unit);
    }
};
// Picks the provider by its type and lets the value function turn a record into a number. Without
// such a provider, or with an empty history, the chart has no points, and ShowChart leaves the
// frame empty.
template <class Provider, class Value>
PointChart ChartOf(const StatusMonitor& monitor, const char* name, const char* format, const char* unit, const Value& value) {
    PointChart chart;
    chart.name = name;
    chart.format = format;
    chart.unit = unit;
    for (const auto& provider : monitor.Providers()) {
        const auto* known = dynamic_cast<const Provider*>(provider.get());
        if (!known || known->GetStatusBuffer().Count() == 0) continue;
        chart.begin = known->GetStatusBuffer()[0].timestamp;
        for (const auto& one : known->GetStatusBuffer()) chart.points.push_back({static_cast<float>(one.timestamp - chart.begin), static_cast<float>(value(one))});
    }
    return chart;
}
PointChart MemoryChart(const StatusMonitor& monitor, const char* name, std::int64_t MemoryStatus::*field) {
    return ChartOf<MemoryStatusProvider>(monitor, name, "F2", "mb", [field](const MemoryStatus& one) { return static_cast<double>(one.*field) / 1048576; });
}

// The report that was saved last; empty without one.
std::string NewestReport() {
    std::filesystem::path newest;
    // With an error code, a folder that isn't there yet gives an empty loop and so an empty path,
    // not an exception.
    std::error_code none;
    for (const auto& file : std::filesystem::directory_iterator(Files::Persistent() + "QuorIO/stats", none))
        if (file.path().extension() == ".quorStats" && (newest.empty() || file.last_write_time() > std::filesystem::last_write_time(newest))) newest = file.path();
    return newest.string();
}
void LoadReport(StatusMonitor& monitor) {
    const std::string path = NewestReport();
    if (path.empty()) return;
    Log::Info("loading status from" + path);
    // The order matters: SaveScreenshots writes what the providers hold, and those are the
    // report's pictures only after loading. An exception from loading skips it.
    try {
        monitor.LoadStatusReportArchive(path);
        monitor.SaveScreenshots();                   // there is no room for them here
    } catch (const std::exception& error) {
        Log::Warning(std::string("StatusMonitorView: ") + error.what());
    }
}

void Describe(const StatusReport::BasicInfo& info, Formatting::TextBuilder& text) {
    text.Push("Has Error: ").Push(info.hasError).Push("\nGUID: ").Push(info.deviceGuid).Push("\nName: ").Push(info.deviceName).Push("\nModel: ").Push(info.deviceModel).Push("\nOS: ").Push(info.deviceOS);
    text.Push("\nCPU: ").Push(info.cpuName).Push(", frequency: ").Push(info.cpuFrequency, "D").Push("Mhz, count: ").Push(info.cpuCount, "D");
    text.Push("\nGPU: ").Push(info.gpuName).Push(", ID: ").Push(info.gpuID, "D").Push("\nGPU Vendor: ").Push(info.gpuVendor).Push(", ID: ").Push(info.gpuVendorID, "D");
    text.Push("\nGraphics API: ").Push(info.graphicsAPIType, "D").Push(", memory: ").Push(info.gpuMemorySize, "D");
    text.Push("\nGame Running Time: ").Push(info.gameRunningTime, "F3").Push("\nApp Version: ").Push(info.appVersion);
}
void DescribeUser(const StatusReport::BasicInfo& info, Formatting::TextBuilder& text) {
    text.Push("\nFlag: ").Push(static_cast<std::int64_t>(info.flag), "X").Push("\nTag0: ").Push(info.tag0, "X").Push("\nTag1: ").Push(info.tag1, "X").Push("\nTag2: ").Push(info.tag2, "X");
    // The list holds pointers, so no text is copied; empty ones are left out, while the flag and
    // the tags are written even when they are 0.
    for (const auto& [name, value] : {std::pair("\nTitle: ", &info.userTitle), {"\nMessage: ", &info.userMessage}, {"\nContact: ", &info.userContact}})
        if (!value->empty()) text.Push(name).Push(*value);
}
}  // namespace

void StatusMonitorView::Install() {
    keys.Renew();
    desktopInput.Add(keys, [](const DesktopInput& input) {
        // A key that is held down sends repeats, which would switch the overlay on and off.
        if (input.key == Key::F12 && !input.isRepeated) Toggle();
    });
    Steps::Add("overlay", [](const std::string&) { Toggle(); });
}
void StatusMonitorView::Toggle() {
    if (GameManager::IsBuildRelease) return;
    // The canvas is hidden, not destroyed, so the chosen view is still there when it comes back.
    if (overlay) return overlay->SetActive(!overlay->ActiveSelf());
    GameObject& canvas = Layers::Add(Layer::Top);
    canvas.name = "DiagnosticsCanvas";
    canvas.Need<Canvas>().order += 1;
    canvas.KeepAcrossScenes();
    GameObject& view = GameObject::Create("StatusMonitorView", &canvas);
    view.SetAnchors({0.465f, 0.03f}, {1, 0.97f});
    view.SetOffsets({0, 0}, {0, 0});
    auto& ground = view.Add<NonDrawGraphic>();       // what is touched there isn't touched in the game
    // With a view shown the whole rectangle catches touches, with None just the strip of buttons
    // at its foot: in a room at y 20 that is 500 high, the points below 72. The rest goes through
    // to the game.
    ground.hitFilter = [&shown = view.Add<StatusMonitorView>()](Vec2 point) {
        const Rect room = shown.Object().GetRect();
        constexpr float buttons = 0.104f;
        return shown.viewType != ViewType::None || point.y < room.y + room.height * buttons;
    };
    overlay = &canvas;
}

StatusMonitorView::StatusMonitorView() : style(DarkStyle()) {
    fontSize = 13;
    // The changes below go to a copy, which ShowText and the log use, while the buttons keep the
    // style it came from. The normal background is clear, so that the fill drawn by ShowView shows
    // through.
    logRecordViewer.infoStyle = style;
    logRecordViewer.infoStyle.textHorAlignment = HorAlignment::Left;
    logRecordViewer.infoStyle.textVerAlignment = VerAlignment::Top;
    logRecordViewer.infoStyle.normal.bgColor = {0, 0, 0, 0};
    logRecordViewer.infoStyle.hover.bgColor.a = 0.4f;
    logRecordViewer.warningFgTint = Color::Hex(0xffd056);
    logRecordViewer.errorFgTint = Color::Hex(0xff9a84);
    logRecordViewer.detailFallbackBg = Color::Hex(0x2b1d16);
}

void StatusMonitorView::OnGui() {
    StatusMonitor* monitor = StatusMonitor::Get();
    if (!monitor) return;
    const Rect area = gui.CreateRuntimeElemPos(screenRect).GetBgRect();
    ShowView(*monitor, area);
    // Kept between passes, since a drag arrives in another pass than the repaint in which
    // ShowChart uses it.
    if (gui.curEvent.type == Imgui::Event::Type::PointerDrag) _labelPos = gui.curEvent.pointerPos;
    ShowButtons(*monitor, area);
}

void StatusMonitorView::ShowButtons(StatusMonitor& monitor, const Rect& area) {
    // At a ratio of 1 in an area 412 wide, the four buttons on the left end at 323.7 and the last
    // begins at 334, so another one between them would overlap it.
    const Vec2 size = labelSize * gui.screenRatio;
    const auto button = [&](float place, std::u32string_view text) { return gui.Button(gui.NextId(0), ElemPos::Of({area.x + place, area.y - size.y, size.x, size.y}), text, style); };
    if (button(0, U"Save Data")) monitor.GenerateAndSaveReportAsync();
    if (button(1.05f * size.x, U"Load Data")) LoadReport(monitor);
    if (button(2.1f * size.x, monitor.IsRecording ? U"Stop Recording" : U"Start Recording")) {
        // Starting goes through StartRecording and not the flag alone, as loaded histories have to
        // be replaced first.
        if (monitor.IsRecording) monitor.IsRecording = false;
        else monitor.StartRecording();
    }
    // With a server, the report takes the histories along and the charts begin anew. The view is
    // the owner: when it is gone the report is still sent, but neither line is logged.
    if (button(3.15f * size.x, U"Post Data"))
        StatusMonitor::GenerateThenPostAbandonedReport(
            this, {.success = [] { Log::Info(" 上传成功 回调 "); }, .failed = [](const std::string& error) { Log::Warning(" 上传失败 回调 exception = " + error); }}, true, "");
    // Count is the number of views: UserMessage is 9 of 10, so (9 + 1) % 10 leads back to None. A
    // new view has to stand before Count.
    if (button(area.width - size.x, U"Next View")) viewType = static_cast<ViewType>((static_cast<int>(viewType) + 1) % static_cast<int>(ViewType::Count));
}

void StatusMonitorView::ShowView(const StatusMonitor& monitor, const Rect& area) {
    const StatusReport& report = monitor.Tracked();
    if (gui.IsRepaint() && viewType != ViewType::None) gui.gl.DrawFrameScreen(area, screenFrame, screenFill);
    switch (viewType) {
        case ViewType::None: return;
        case ViewType::BasicInfo: return ShowText(1002, area, report.basicInfo, Describe);
        case ViewType::UserMessage: return ShowText(1004, area, report.basicInfo, DescribeUser);
        case ViewType::LogData:
            if (report.logData.instances.Count() > 0) return logRecordViewer.ViewContentWithCtrl(area, report.logData, style, gui);
            return gui.Label(1003, ElemPos::Of(area), U"No Log", style);
        // The six charts end here. A new view of another kind needs its own case, or ShowChart
        // would show it as systemFree.
        default: return ShowChart(monitor, area);
    }
}
void StatusMonitorView::ShowText(int id, const Rect& area, const StatusReport::BasicInfo& info, void (*write)(const StatusReport::BasicInfo& info, Formatting::TextBuilder& text)) {
    // An empty deviceGuid is taken to mean that no report has been made or loaded yet.
    if (info.deviceGuid.empty()) return gui.Label(1001, ElemPos::Of(area), U"No Info", style);
    label.clear();
    Formatting::TextBuilder text(label);
    write(info, text);
    gui.TextBox(id, ElemPos::Of(area, 10, 10), label, logRecordViewer.infoStyle, readOnly);
}

void StatusMonitorView::ShowChart(const StatusMonitor& monitor, const Rect& area) {
    const PointChart chart = viewType == ViewType::FrameTime       ? ChartOf<FrameStatusProvider>(monitor, "frameDt ", "F3", "ms", [](const FrameStatus& one) { return one.dt * 1000; })
                             : viewType == ViewType::Fps           ? ChartOf<FrameStatusProvider>(monitor, "fps ", "D", "", [](const FrameStatus& one) { return one.fps; })
                             : viewType == ViewType::EngineTotal   ? MemoryChart(monitor, "engine ", &MemoryStatus::engineAllocatedTotal)
                             : viewType == ViewType::PrivateMemory ? MemoryChart(monitor, "procPri ", &MemoryStatus::processPrivateMemory)
                             : viewType == ViewType::WorkingSet    ? MemoryChart(monitor, "workingSet ", &MemoryStatus::processWorkingSet)
                                                                   : MemoryChart(monitor, "systemFree ", &MemoryStatus::systemPhysicalFree);
    if (chart.points.empty()) return;
    const Vec2 size = labelSize * gui.screenRatio;
    const Rect range = chart.GetRange();
    if (gui.IsRepaint()) {
        gui.gl.DrawLineChartOnScreen(area, chart, range, screenFrame, {0, 0, 0, 0}, frameTimeColor);
        if (area.Contains(_labelPos)) {              // the value there, by its time
            // The touch is turned into seconds to find the nearest record, and that record back
            // into a place on the screen, so the line stands on a real sample. In an area from x
            // 100 to 500 over 60 s, a touch at 300 asks for 30 s.
            const Vec2 value = chart.GetClosest(GLTools::Transform(area, range, _labelPos).x), place = GLTools::Transform(range, area, value);
            gui.gl.DrawLineScreen({place.x, area.y}, {place.x, area.Top()}, frameTimeColor);
            label.clear();
            Formatting::PushTime(label, chart.begin + value.x);
            chart.PushValue(value, Formatting::TextBuilder(label).Push("\n"));
            gui.Label(-1, ElemPos::Of(Imgui::GetRectInsideBorder(area, place, {size.x * 1.6f, size.y})), label, style);
        }
    }
    // The same buffer serves both labels, so the one at the touch must have been handed to gui
    // before this clears it. What follows is the newest value, in the upper left corner.
    label.clear();
    chart.PushValue(chart.points.back(), Formatting::TextBuilder(label));
    gui.TextBox(-1, ElemPos::Of({area.x, area.Top() - size.y, size.x * 1.6f, size.y}), label, style, readOnly);
}
