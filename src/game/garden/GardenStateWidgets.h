// How the garden's panels show the needs of a cat: bars that fill up before the player's eyes. Who owns one sets its value whenever it
// likes; while the bar fills it does so by itself, and stays full until it is told the real value again.
#pragma once
#include <functional>

#include "engine/Controls.h"
#include "game/cathouse/CatHouseKinds.h"
#include "ui/animation/CommonAnimation.h"

class GardenData;

// Swells, fills from a rate to the whole within a second, and hops back. Its node "barValue" cuts off what isn't filled of "barValue/value".
class GardenFillBar : public Component {
public:
    void OnCreate() override;
    void OnFrame() override;
    void SetRate(float value, int max);            // not while it fills
    virtual void SetRate(float rate);
    virtual void StartFillAni(float fromRate);
    void EndFill();                                // at once
    void OnDisable() override { EndFill(); }
    bool IsFilling() const { return nowState != State::none; }

private:
    enum class State { none = 0, show, fill, hide };
    void DoShowAni(CommonAnimation::Done done);
    void DoHideAni(CommonAnimation::Done done);
    State nowState = State::none;
    float sizeX = 0, countingTime = 0, fillFromRate = 0;
};

// A need of the cat, of 100.
class StateValueItem : public GardenFillBar {
public:
    void OnCreate() override;
    using GardenFillBar::SetRate;
    void SetRate(float rate) override;
    void StartFillAni(float fromRate) override;
};

// What can be done with a cat: a round button, perhaps with a number, or with a bar and a word. What its template lacks, it hasn't.
class CatInteractBtnItem : public GardenFillBar {
public:
    Button& Btn() const { return Object().Need<Button>(); }
    void SetAmount(const std::string& amount);     // "": none
    void SetStateText(const std::string& text);
};

// Floats over a bowl in the cat's room: how many portions are left there.
class SceneItemStateValueItem : public Component {
public:
    void Init(GameObject& bowlPoint, CHactionType kind);
    void OnCreate() override;
    void OnLateFrame() override;                   // it stays with its bowl
    void SetAlpha(float alpha);
    void SetRate(float rate, bool force = false);  // without force: only while it is seen
    void StartFillAni(float fromRate, float toRate);
    void EndFill() { fillCountTime = 0; }
    void OnDisable() override { EndFill(); }

private:
    Ref<GameObject> tracePos;
    CHactionType type{};
    float sizeX = 0, fillCountTime = 0, fillFromValue = 0, fillToValue = 0;
};

// A state that the cat is in.
class BuffUiItem : public Component {
public:
    void Show(CHbuff buff, std::function<void()> tapped);
};
