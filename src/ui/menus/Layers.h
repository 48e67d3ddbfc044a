// What covers what, from below. Each layer of a scene is a canvas of its own; within one, the latest is in front.
#pragma once

class GameObject;

enum class Layer {
    Border,   // behind the design's edges
    Menus,
    PopUps,   // and the menus that stand above all others
    Messages, // of the game: what was achieved
    Waiting,  // touches are blocked until an answer comes
    Boxes,    // what has to be answered though something waits: it may lead out of the session
    Errors,
    Tips,     // seen for a moment, not touched
    Top       // for the whole run: the shutdown's banner, the bursts under the finger
};

namespace Layers {
GameObject& Add(Layer layer);  // its canvas, for the scene that is being built
GameObject& Get(Layer layer);  // throws in a scene without it
}  // namespace Layers
