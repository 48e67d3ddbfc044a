/*
 * Makes a canvas for a layer and finds it again by name; the enum's position gives both the name
 * and the drawing order.
 */
#include "ui/menus/Layers.h"

#include <iterator>
#include <stdexcept>

#include "engine/Canvas.h"

namespace {
// Indexed by Layer, so it has to keep the enum's order: Menus is 1, hence "Canvas" and order 10.
constexpr const char* names[] = {"BorderCanvas", "Canvas", "AssistCanvas", "MessageCanvas", "WaitingCanvas", "BoxCanvas", "ErrorCanvas", "TipCanvas", "TopCanvas"};
const char* Name(Layer layer) { return names[static_cast<std::size_t>(layer)]; }
}  // namespace

GameObject& Layers::Add(Layer layer) {
    GameObject& canvas = GameObject::Create(Name(layer));
    canvas.Add<Canvas>().order = 10 * static_cast<int>(layer);
    canvas.SetSizeDelta(Screen::CanvasSize());
    return canvas;
}

GameObject& Layers::Get(Layer layer) {
    if (GameObject* canvas = GameObject::FindInScenes(Name(layer))) return *canvas;
    throw std::runtime_error(std::string("this scene has no ") + Name(layer));
}
