/*
 * Adds a scene's canvases and hands back the one for the menus, for the caller to build on.
 */
#include "core/GameScene.h"

#include "engine/Template.h"
#include "ui/effects/TapEffectManager.h"

namespace {
// The first scene's stays for the whole run.
void AddTopCanvas() {
    // Later scenes find the canvas by its name and stop here, so no second tap effect is added.
    if (GameObject::FindInScenes("TopCanvas")) return;
    GameObject& canvas = Layers::Add(Layer::Top);
    Templates::Instantiate("Common/TapEffect", &canvas)->name = "Effect";
    canvas.Add<TapEffectManager>();
}
}  // namespace

GameObject& GameScene::AddCanvases() {
    Templates::Instantiate("Common/FitCanvas", &Layers::Add(Layer::Border));
    GameObject& menus = Layers::Add(Layer::Menus);
    for (const Layer layer : {Layer::PopUps, Layer::Waiting, Layer::Boxes, Layer::Errors, Layer::Tips}) Layers::Add(layer);
    AddTopCanvas();
    return menus;
}
