// What a desk has and a phone lacks: keys, a wheel, a mouse that moves without a press. Nothing that players need may hang on it.
#pragma once
#include <optional>
#include <string>

#include "engine/Geometry.h"
#include "lib/Lock.h"
#include "lib/Signal.h"

enum class Key { None, Backspace, Return, Left, Right, Up, Down, Home, End, A, C, V, X, F12 };

struct DesktopInput {                    // one of these
    Key key = Key::None;                 // pressed, or still held
    std::string text = "";               // typed
    float wheel = 0;                     // turned: notches, away from the hand
    std::optional<Vec2> mouse = {};      // moved there, in pixels
    bool isRepeated = false, ctrl = false, shift = false;
};
inline Signal<const DesktopInput&> desktopInput;
inline Lock desktopTyping;               // held by who waits for a text there, as an InputField does while it is focused
