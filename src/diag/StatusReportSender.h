// A form in which a player tells the developers something; it goes to them with a report of the game.
#pragma once
#include <cstdint>
#include <memory>
#include <string>

#include "diag/imgui/ImguiHost.h"
#include "diag/imgui/ImguiLauto.h"

class StatusReportSender : public ImguiHost {
public:
    enum Flags : std::uint64_t { Bug = 1, Advice = 2, Puzzle = 4, Hook = 8, Hack = 16, Dash = 32, Control = 64, Audio = 128, Visual = 256 };
    StatusReportSender();

private:
    enum class State { Editing, Submitting, Done };
    bool NeedsLayout() const override { return lauto.IsInvalid() || laid != Area(); }
    Rect Area() const;                               // on the screen
    void OnGui() override;
    void ShowForm();
    void ShowState();
    void PostReportToServer();
    void Go(State state);

    float refLineHeight = 44;
    Rect laid;                                       // for which the places of all elements were found
    ImguiLauto lauto;
    Imgui::Style labelStyle, textStyle, flagOnStyle, flagOffStyle;
    std::u32string reportText, contactText, line;
    std::uint64_t flags = 0;
    State state = State::Editing;
    float progress = 0;
    std::string failure;                             // empty: it has arrived
    std::shared_ptr<Life> posting;                   // ends when the player cancels it
};
