// How a scene of the game is built: a canvas for each layer, and on that of the menus the scene's menu stack with the facade.
#pragma once
#include <string>
#include <utility>

#include "core/GameManager.h"
#include "core/SceneManager.h"
#include "engine/Scenes.h"
#include "ui/menus/Layers.h"

namespace GameScene {
GameObject& AddCanvases();  // gives that of the menus

template <class Stack>
GameObject& Build() {
    GameObject& canvas = AddCanvases();
    canvas.Add<Stack>();
    canvas.Add<SceneManager>();
    return canvas;
}

// A feature's scene, with its own kind of menu stack.
template <class Stack>
void Install(Scene scene, std::string name) {
    Scenes::Add(static_cast<int>(scene), std::move(name), [] { Build<Stack>(); });
}
}  // namespace GameScene
