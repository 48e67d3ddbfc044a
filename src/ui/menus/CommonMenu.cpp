/*
 * Finds or creates the one pop-up of each kind in its layer, and tells whether an open one pauses
 * the top menu. The layer's children serve as the register; no separate list is kept.
 */
#include "ui/menus/CommonMenu.h"

#include <stdexcept>

#include "core/SceneManager.h"
#include "engine/Template.h"
#include "ui/menus/Veil.h"

namespace {
void WithTopMenu(void (UIManager::*step)()) {
    if (SceneManager* scene = SceneManager::Current()) (scene->GetCurrentSceneManager()->*step)();
}
}  // namespace

CommonMenu* FindPopUp(const PopUpKind& kind) {
    // Kinds are compared by address, so a copy of a kind would not find its pop-up.
    for (const GameObject* object : Layers::Get(kind.layer).Children())
        if (auto* popUp = object->Get<CommonMenu>(); popUp && popUp->kind_ == &kind) return popUp;
    return nullptr;
}

bool AnyPopUpPauses() {
    // A pop-up counts only while it is both marked as shown and active.
    for (const Layer layer : {Layer::PopUps, Layer::Boxes})
        for (const GameObject* object : Layers::Get(layer).Children())
            if (const auto* popUp = object->Get<CommonMenu>(); popUp && popUp->kind_ && popUp->kind_->pauses && popUp->shown_ && object->ActiveSelf()) return true;
    return false;
}

CommonMenu& FetchPopUp(const PopUpKind& kind) {
    CommonMenu* popUp = FindPopUp(kind);
    if (!popUp) {
        GameObject* object = Templates::Instantiate(kind.path, &Layers::Get(kind.layer));
        if (!object) throw std::runtime_error("no pop-up \"" + std::string(kind.path) + "\"");
        popUp = &object->Need<CommonMenu>();
        popUp->kind_ = &kind;
        Veil::Find(*object);
        popUp->InitData();
        // Comes after InitData and replaces both callbacks, if InitData set them.
        if (kind.pauses)
            popUp->InitAction([] { WithTopMenu(&UIManager::PauseTopUIPanel_Main); }, [] { WithTopMenu(&UIManager::ResumeTopUIPanel_Main); });
    }
    popUp->Object().SetAsLastSibling();
    return *popUp;
}
