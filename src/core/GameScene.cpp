#include "core/GameScene.h"

#include "engine/Canvas.h"

GameObject& GameScene::AddCanvas(const char* name, int order) {
    GameObject& canvas = GameObject::Create(name);
    canvas.Add<Canvas>().order = order;
    canvas.SetSizeDelta(Screen::CanvasSize());
    return canvas;
}
