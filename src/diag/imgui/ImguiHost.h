// Runs an immediate-mode GUI on its object: all of it for each event, then once to draw it. It takes the touches that the object gets;
// sizes are in `referenceScreenSize`.
#pragma once
#include <vector>

#include "diag/imgui/Imgui.h"
#include "engine/GameObject.h"

class ImguiHost : public Component {
public:
    void OnCreate() override;
    void OnFrame() override;
    void OnDisable() override { typing_ = nullptr; }
    void Draw(Painter& painter) override;
    bool ShowsTyped() const { return gui.showsTyped; }   // a picture of it would tell

protected:
    virtual void OnGui() = 0;
    virtual bool NeedsLayout() const { return false; }   // before anything else
    Vec2 referenceScreenSize{800, 600};
    int fontSize = 16;
    Imgui gui;

private:
    void Poll();
    void Run(Imgui::Event event);
    std::vector<Imgui::Event> coming_;
    Vec2 position_;
    bool isPressed_ = false;                             // the touch began here, and not on what stands in front
    Lock::Hold typing_;
};
