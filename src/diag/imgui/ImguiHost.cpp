#include "diag/imgui/ImguiHost.h"

#include <cmath>
#include <utility>

#include "engine/Canvas.h"
#include "engine/Painter.h"
#include "engine/Pointer.h"

using Type = Imgui::Event::Type;

void ImguiHost::OnCreate() {
    desktopInput.Add(this, [this](const DesktopInput& input) {
        if (!Object().ActiveInHierarchy()) return;
        if (input.mouse) position_ = *input.mouse;
        coming_.push_back({.type = input.mouse ? Type::PointerMove : input.wheel != 0 ? Type::ScrollWheel : Type::Key, .pointerPos = position_, .input = input});
    });
}

void ImguiHost::Poll() {
    if (Pointer::Pressed()) isPressed_ = Pointer::ObjectUnder(Pointer::World()) == &Object();
    if (!isPressed_ || (!Pointer::Pressed() && !Pointer::Held() && !Pointer::Released())) return;
    const Vec2 before = std::exchange(position_, Pointer::Position());
    if (Pointer::Pressed()) coming_.push_back({.type = Type::PointerDown, .pointerPos = position_});
    else if (before != position_) coming_.push_back({.type = Type::PointerDrag, .pointerPos = position_});
    if (Pointer::Released()) coming_.push_back({.type = Type::PointerUp, .pointerPos = position_});
}

void ImguiHost::Run(Imgui::Event event) {
    gui.BeginPass(event);
    OnGui();
}
// What happens now is told after the next drawing: only that finds out what lies under a finger, which was nowhere before.
void ImguiHost::OnFrame() {
    const Vec2 screen = Screen::Pixels();
    gui.screenRatio = {screen.x / referenceScreenSize.x, screen.y / referenceScreenSize.y};
    gui.fontSize = static_cast<int>(std::ceil(gui.screenRatio.y * static_cast<float>(fontSize)));
    gui.BeginFrame();
    const auto events = std::exchange(coming_, {});
    Poll();
    if (NeedsLayout()) Run({.type = Type::Layout, .pointerPos = position_});
    for (const Imgui::Event& event : events) Run(event);
    if (NeedsLayout()) Run({.type = Type::Layout, .pointerPos = position_});  // they have changed what there is
    gui.gl.Clear();
    gui.isTyping = false;
    Run({.type = Type::Repaint, .pointerPos = position_});
    typing_ = gui.isTyping ? desktopTyping.Take() : nullptr;
}
void ImguiHost::Draw(Painter& painter) { gui.gl.Submit(painter.Target()); }
