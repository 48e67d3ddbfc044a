/*
 * Shows the player's id in a label above the scenes. Show makes the label when there is none, on a
 * canvas that outlives a change of scene, and then writes the current id into it.
 */
#include "game/services/PlayerIDText.h"

#include "engine/Template.h"
#include "engine/Text.h"
#include "net/KbeConfigConst.h"
#include "ui/menus/Layers.h"

void PlayerIDText::Show() {
    static Ref<PlayerIDText> label;
    if (!label) {
        GameObject& canvas = Layers::Add(Layer::Top);
        canvas.KeepAcrossScenes();
        label = Templates::Instantiate("Social/PlayerID", &canvas)->Get<PlayerIDText>();
    }
    label->UpdateInfo();
}
void PlayerIDText::UpdateInfo() { Need<Text>("").SetText(KbeConfigConst::playerID.empty() ? "" : "玩家ID:" + KbeConfigConst::playerID); }
