// How a scene of the game is built: its canvases, and on the main one the menu stack of that scene with the facade.
#pragma once
#include <string>
#include <utility>

#include "core/GameManager.h"
#include "core/SceneManager.h"
#include "engine/Scenes.h"
#include "engine/Template.h"

namespace GameScene {
GameObject& AddCanvas(const char* name, int order);
void AddTopCanvas();  // in front of everything: the first scene's stays for the whole run

template <class Stack>
GameObject& Build() {  // the main canvas
    Templates::Instantiate("Common/FitCanvas", &AddCanvas("BorderCanvas", -10));
    GameObject& canvas = AddCanvas("Canvas", 0);
    AddCanvas("AssistCanvas", 10);
    AddTopCanvas();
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
