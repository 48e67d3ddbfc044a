/*
 * Shows a feedback form, posts what was typed, and then shows how the posting goes. OnGui draws
 * either the form or the state of sending, depending on `state`. A submitted form goes from
 * Editing to Submitting, or straight to Done if the posting cannot start, and the button in Done
 * leads back to Editing. The callbacks of a posting write progress, failure and state into the
 * form while it still exists, and the next passes show them.
 */
#include "diag/StatusReportSender.h"

#include "core/VersionManager.h"
#include "diag/StatusMonitor.h"
#include "diag/imgui/Formatting.h"
#include "engine/Canvas.h"
#include "lib/Utf8.h"

namespace {
constexpr int chunk = 7, reportSelection = 8, contactSelection = 9, longestText = 1000, longestContact = 60;
// The toggles stand in this order. A new flag needs a line here, or the player has no way to set
// it.
constexpr std::pair<StatusReportSender::Flags, std::u32string_view> names[] = {
    {StatusReportSender::Bug, U"Bug"},   {StatusReportSender::Advice, U"Advice"},   {StatusReportSender::Puzzle, U"Puzzle"}, {StatusReportSender::Hook, U"Hook"},    {StatusReportSender::Hack, U"Hack"},
    {StatusReportSender::Dash, U"Dash"}, {StatusReportSender::Control, U"Control"}, {StatusReportSender::Audio, U"Audio"},   {StatusReportSender::Visual, U"Visual"}};

// The four states get one look, so hovering, pressing or disabling changes nothing on the screen;
// a selection alone stands out.
Imgui::Style Plain(Color ground, Color text) {
    Imgui::Style style;
    style.normal = style.hover = style.hot = style.disabled = {ground, text};
    style.hotSelected = style.coldSelected = {Color::Hex(0xffd056), text};
    return style;
}
std::string ToUtf8(const std::u32string& text) {
    std::string bytes;
    for (const char32_t character : text) bytes += Utf8::Encode(character);
    return bytes;
}
}  // namespace

StatusReportSender::StatusReportSender()
    : labelStyle(Plain({0, 0, 0, 0}, Color::Hex(0x5b3a29))),
      textStyle(Plain(Color::Hex(0xfffdf8), Color::Hex(0x5b3a29))),
      flagOnStyle(Plain(Color::Hex(0xffb55e), Color::Hex(0x5b3a29))),
      flagOffStyle(Plain(Color::Hex(0xddd3c6), Color::Hex(0x5b3a29))) {
    textStyle.textHorAlignment = HorAlignment::Left;
    textStyle.textVerAlignment = VerAlignment::Top;
    referenceScreenSize = {Design::Width, Design::Height};
}

// The form and the state of sending have different elements, so the places found for one do not
// fit the other. Invalidating makes NeedsLayout ask for a new layout.
void StatusReportSender::Go(State next) {
    state = next;
    lauto.Invalidate();
}

Rect StatusReportSender::Area() const {
    const Rect own = Object().GetRect();
    const Affine toWorld = Object().ToWorld();
    // Two opposite corners describe the whole rectangle as long as the object is not rotated.
    const Vec2 low = Screen::FromWorld(toWorld({own.x, own.y})), high = Screen::FromWorld(toWorld({own.Right(), own.Top()}));
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

void StatusReportSender::OnGui() {
    // Renewed in the layout pass alone, so the passes after it work with the same places. When the
    // object moves, NeedsLayout sees that `laid` differs from Area.
    if (gui.curEvent.type == Imgui::Event::Type::Layout) laid = Area();
    lauto.InitLayout(gui, ElemPos::Of(laid));
    lauto.BeginVertical({});
    if (state == State::Editing) ShowForm();
    else ShowState();
    lauto.End();
}

// Elements take their ids from NextId as they are called, and a new pass starts anew. The calls
// must therefore come in the same order in the layout pass and in those that follow.
void StatusReportSender::ShowForm() {
    const int height = static_cast<int>(refLineHeight * gui.screenRatio.y), width = static_cast<int>(560 * gui.screenRatio.x);
    const auto row = [&](std::u32string_view name, const auto& rest) {
        lauto.BeginHorizontal({});
        lauto.Label(gui.NextId(chunk), name, labelStyle);
        rest();
        lauto.End();
    };
    lauto.Label(gui.NextId(chunk), Utf8::Decode("澜岫物语 v" + VersionManager::GetNewestVersionByPack() + " Feedback Forum"), labelStyle);
    row(U"Message: ", [&] { lauto.TextBoxAutoModify(gui.NextId(chunk), reportText, longestText, textStyle, reportSelection, false, {width, 4 * height}); });
    lauto.BeginHorizontal({});
    for (const auto& [flag, name] : names) {
        const bool isOn = (flags & flag) == flag;
        // Toggle returns the new state, and a difference flips just this bit: with Bug and Puzzle
        // on, `flags` is 5, a click on Advice makes it 7, and one on Bug then 6.
        if (lauto.Toggle(gui.NextId(chunk), isOn, name, flagOnStyle, flagOffStyle, {static_cast<int>(76 * gui.screenRatio.x), height}) != isOn) flags ^= flag;
    }
    lauto.End();
    bool isSubmitted = false;
    row(U"Contact: ", [&] { isSubmitted = lauto.TextBoxAutoModify(gui.NextId(chunk), contactText, longestContact, textStyle, contactSelection, true, {width, height}).enterCmd; });
    // The button stands before the `||` so that it is called even when Enter in the contact box
    // has submitted already; otherwise an element would be missing from this pass.
    row(U"Your playthrough info would be collected for analysis", [&] { isSubmitted = lauto.Button(gui.NextId(chunk), U"Submit", flagOnStyle, {static_cast<int>(120 * gui.screenRatio.x), height}) || isSubmitted; });
    // Posting changes the state, so it waits until the form's elements have been gone through.
    if (isSubmitted) PostReportToServer();
}

void StatusReportSender::ShowState() {
    line.clear();
    Formatting::TextBuilder text(line);
    // Decimals are cut off, so 0.999 shows as "0.99" and "1.00" appears no sooner than the
    // progress reaches 1.
    if (state == State::Submitting) text.Push("Submitting... ").Push(progress, "F2");
    else if (failure.empty()) text.Push("Submit Succeed. Thanks!");
    else text.Push("Submit Failed: ").Push(failure);
    const LayoutingElem size{static_cast<int>(160 * gui.screenRatio.x), static_cast<int>(refLineHeight * gui.screenRatio.y)};
    lauto.Label(gui.NextId(chunk), line, labelStyle, {-1, 0});
    if (!lauto.Button(gui.NextId(chunk), state == State::Submitting ? U"Cancel" : U"Ok", flagOnStyle, size)) return;
    // Message, contact and flags are kept, so the player finds them in the form again.
    if (state == State::Done) return Go(State::Editing);
    posting->End();
    failure = "Operation Canceled";
    Go(State::Done);
}

void StatusReportSender::PostReportToServer() {
    posting = std::make_shared<Life>();              // held by the callbacks, too: it goes on when the form is closed
    // Success and failure both end here. ShowState takes an empty error for success and shows any
    // other text as the reason. A form that is gone is left alone.
    const auto done = [form = Ref(this), posting = posting](const std::string& error) {
        if (!form) return;
        form->failure = error;
        form->Go(State::Done);
    };
    ReportCalls calls;
    calls.progress = [form = Ref(this)](float part) {
        if (form) form->progress = part;
    };
    calls.success = [done] { done(""); };
    calls.failed = done;
    // When the posting cannot start, the form skips Submitting and shows the reason at once.
    if (StatusMonitor::PostFeedback(*posting, calls, {ToUtf8(reportText), ToUtf8(contactText), flags})) Go(State::Submitting);
    else done("Cannot post to null or empty url");
}
