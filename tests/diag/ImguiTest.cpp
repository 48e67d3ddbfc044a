/*
 * Tests the immediate mode gui of the diagnostics: the writing of numbers, the widgets and the
 * automatic layout. GuiSample draws a few widgets on each pass and stores what they return, while
 * the fixture feeds it finger and key events and lets a frame pass after each so that OnGui can
 * react. Vertical positions grow upwards, so the first line of a text has the larger y. The plain
 * tests at both ends need no running game.
 */
#include <SDL.h>

#include "diag/imgui/Formatting.h"
#include "diag/imgui/ImguiHost.h"
#include "diag/imgui/ImguiLauto.h"
#include "engine/App.h"
#include "engine/Clipboard.h"
#include "engine/Canvas.h"
#include "engine/Pointer.h"
#include "support/TestGame.h"

TEST(Formatting, WritesNumbersAndTimes) {
    // PushFormatted appends to the text it is given; the comma then makes the lambda return that
    // text.
    const auto whole = [](const char* format, std::int64_t value) { std::u32string text; return Formatting::PushFormatted(text, format, value), text; };
    const auto real = [](const char* format, double value) { std::u32string text; return Formatting::PushFormatted(text, format, value), text; };
    const auto time = [](double seconds) { std::u32string text; return Formatting::PushTime(text, seconds), text; };
    EXPECT_EQ(whole("D2", 0), U"00");
    EXPECT_EQ(whole("D", -42), U"-42");
    EXPECT_EQ(whole("d3", 7), U"007");
    EXPECT_EQ(whole("X4", 255), U"00ff");
    EXPECT_EQ(whole("F", 12), U"12.00");
    EXPECT_EQ(real("F3", 16.66666), U"16.666") << "never rounded";
    EXPECT_EQ(real("F1", -2.5), U"-2.5");
    EXPECT_EQ(time(3723.004), U"01:02:03.004");
    // Hours wrap after a day: 25 hours show as 01.
    EXPECT_EQ(time(25 * 3600), U"01:00:00.000");
    std::u32string text = U"as it was";
    // A bad format has to be refused before anything is appended, which the last line checks. "D"
    // is for whole numbers only, so it is refused for 1.5.
    for (const char* format : {"", "G", "D1?"}) EXPECT_THROW(Formatting::PushFormatted(text, format, std::int64_t{1}), std::invalid_argument) << format;
    EXPECT_THROW(Formatting::PushFormatted(text, "D", 1.5), std::invalid_argument);
    EXPECT_EQ(text, U"as it was");
}

// Two buttons side by side, a slider and a text box.
class GuiSample : public ImguiHost {
public:
    int clicksA = 0, clicksB = 0;
    float value = 5;
    std::u32string text = U"one\ntwo";
    bool entered = false;
    // The most characters the text box accepts, line breaks included.
    int room = 20;

    GuiSample() { referenceScreenSize = {1024, 576}; }

protected:
    // Ids are handed out in order of the calls, so the widgets have to be drawn in the same order
    // on each pass to keep focus and presses with the right one.
    void OnGui() override {
        Imgui::Style style;
        style.textHorAlignment = HorAlignment::Left;
        style.textVerAlignment = VerAlignment::Top;
        clicksA += gui.Button(gui.NextId(0), {100, 100, 100, 50}, U"A", style);
        clicksB += gui.Button(gui.NextId(0), {200, 100, 100, 50}, U"B", style);
        value = gui.VerSlider(gui.NextId(0), value, 0, 10, {400, 100, 40, 220}, {40, 20}, style);
        entered |= gui.TextBoxAutoModify(gui.NextId(0), {500, 100, 300, 100}, text, room, style, 3, true).enterCmd;
    }
};

class ImguiTest : public TestGame {
protected:
    GuiSample* gui = nullptr;
    void SetUp() override {
        TestGame::SetUp();
        gui = &OpenPage("<Node name='Gui' anchor='fill'><With component='NonDrawGraphic'/></Node>").Add<GuiSample>();
        Advance(0.1);
    }
    // One event and then a frame, so that the gui handles each step on its own. Tests for events
    // within a single frame feed Pointer themselves.
    void Finger(PointerEvent::Kind kind, Vec2 pixel) {
        Pointer::Feed(0, kind, pixel);
        Advance(0.05);
    }
    void Press(Vec2 from, Vec2 to) {
        Finger(PointerEvent::Kind::Down, from);
        Finger(PointerEvent::Kind::Drag, to);
        Finger(PointerEvent::Kind::Up, to);
    }
    void Type(const DesktopInput& input) {
        desktopInput.Raise(input);
        Advance(0.05);
    }
};

TEST_F(ImguiTest, AKeyboardIsThereWhileABoxIsEdited) {
    App::GetRenderer();
    Press({600, 150}, {600, 150});
    Advance(0.1);
    EXPECT_TRUE(SDL_IsTextInputActive());
    // Hiding the gui has to take the keyboard away as well, since the box can no longer give it up
    // itself.
    gui->SetActive(false);
    Advance(0.1);
    EXPECT_FALSE(SDL_IsTextInputActive());
}

TEST_F(ImguiTest, AFingerClicksWhereItWasPressedAndLetGo) {
    Press({150, 125}, {160, 125});                   // at once: it was nowhere before
    EXPECT_EQ(gui->clicksA, 1);
    // Pressed on A and let go on B, then let go outside: neither counts for either button, so the
    // sum stays 1.
    Press({150, 125}, {250, 125});
    Press({150, 125}, {150, 300});
    EXPECT_EQ(gui->clicksA + gui->clicksB, 1);
    Pointer::Feed(0, PointerEvent::Kind::Down, {250, 125});
    Pointer::Feed(0, PointerEvent::Kind::Up, {250, 125});
    Advance(0.1);
    EXPECT_EQ(gui->clicksB, 1) << "within one frame";
    // The track is 220 high and the thumb 20, which leaves 200 for 10 units, or 20 for each. From
    // 110, the lowest place of its middle, up to 210 makes 5.
    Press({420, 110}, {420, 210});
    EXPECT_FLOAT_EQ(gui->value, 5);
    Press({420, 210}, {420, 410});
    // Another 200 upwards adds 10 to the 5, past the slider's end of 10: the value is not clamped.
    EXPECT_FLOAT_EQ(gui->value, 15) << "its caller says where it ends";
}

TEST_F(ImguiTest, WhatStandsInFrontTakesTheTouch) {
    // Opened later, so it lies over the gui and covers the same place.
    OpenPage("<Button anchor='fill' plain='yes'/>");
    Press({150, 125}, {150, 125});
    EXPECT_EQ(gui->clicksA, 0);
}

TEST_F(ImguiTest, BehindALinesEndOneTypesOnThatLine) {
    const float first = 190, second = 170;           // of the text's lines
    // Far right of the first line. The cursor must stay behind "one" and not slip to the start of
    // the next line.
    Press({790, first}, {790, first});
    Type({.text = "!"});
    EXPECT_EQ(gui->text, U"one!\ntwo");
    Press({501, second}, {501, second});
    Type({.text = "2"});
    EXPECT_EQ(gui->text, U"one!\n2two");
}

TEST_F(ImguiTest, ATextIsEdited) {
    Press({790, 110}, {790, 110});                   // behind its end
    const DesktopInput left{.key = Key::Left}, back{.key = Key::Backspace};
    Type({.text = "猫"});
    EXPECT_EQ(gui->text, U"one\ntwo猫");
    Type(left);
    // The cursor stands between "o" and the new character, so it is the "o" that goes.
    Type(back);
    EXPECT_EQ(gui->text, U"one\ntw猫");
    Type({.key = Key::Up});
    Type({.key = Key::Home});
    Type({.text = "1"});
    EXPECT_EQ(gui->text, U"1one\ntw猫");
    Type({.key = Key::A, .ctrl = true});
    Type({.key = Key::X, .ctrl = true});
    EXPECT_EQ(gui->text, U"");
    // Deleting in an empty text does nothing, and it must leave the clipboard as it is for the
    // pasting.
    Type(back);
    for (int i = 0; i < 3; ++i) Type({.key = Key::V, .ctrl = true});
    // The cut text has 8 characters: two whole copies make 16, and the third is cut to the 4 that
    // still fit in 20.
    EXPECT_EQ(gui->text, U"1one\ntw猫1one\ntw猫1one") << "no more than there is room for";
    Type({.key = Key::Return});
    EXPECT_TRUE(gui->entered);
    Press({150, 125}, {150, 125});                   // another widget has the keyboard
    Type(back);
    EXPECT_EQ(gui->text.size(), 20u);
}

TEST(ImguiLauto, SharesOutWhatIsLeft) {
    Imgui gui;
    ImguiLauto lauto;
    const Imgui::Style style;
    const auto begin = [&](Imgui::Event::Type type) {
        gui.BeginPass({.type = type});
        lauto.InitLayout(gui, {10, 10, 100, 200});
        lauto.BeginVertical({.horSpace = 0, .verSpace = 0, .horMargin = 0, .verMargin = 0});
    };
    begin(Imgui::Event::Type::Layout);
    // Positive heights are fixed, negative ones are shares of the rest: 200 - 20 leaves 180, split
    // 1 to 3 into 45 and 135. A width of -1 takes the full 100.
    for (const int height : {20, -1, -3}) lauto.Label(1, U"", style, {-1, height});
    lauto.End();
    // The layout pass only collects sizes; positions are handed out in the next pass, in the same
    // order and from the top down: 210 - 20 = 190, then 145, then 10.
    begin(Imgui::Event::Type::Repaint);
    EXPECT_EQ(lauto.GetNextPos(), (ElemPos{10, 190, 100, 20}));
    EXPECT_EQ(lauto.GetNextPos(), (ElemPos{10, 145, 100, 45}));
    EXPECT_EQ(lauto.GetNextPos(), (ElemPos{10, 10, 100, 135}));
    // Asking for more places than were laid out throws, as does closing a group that is not open.
    EXPECT_THROW(lauto.GetNextPos(), std::out_of_range);
    lauto.End();
    EXPECT_THROW(lauto.End(), std::logic_error);
}
