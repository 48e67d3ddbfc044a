#include "core/GameScene.h"

#include "engine/Canvas.h"
#include "engine/Template.h"
#include "ui/effects/TapEffectManager.h"

GameObject& GameScene::AddCanvas(const char* name, int order) {
    GameObject& canvas = GameObject::Create(name);
    canvas.Add<Canvas>().order = order;
    canvas.SetSizeDelta(Screen::CanvasSize());
    return canvas;
}

void GameScene::AddTopCanvas() {
    if (GameObject::FindInScenes("TopCanvas")) return;
    GameObject& canvas = AddCanvas("TopCanvas", 20);
    Templates::Instantiate("Common/CommonShutdownTip", &canvas)->SetActive(false);
    Templates::Instantiate("Common/TapEffect", &canvas)->name = "Effect";
    canvas.Add<TapEffectManager>();
}
