/*
 * Registers the sticker table and ties the menu, sticker and handle classes to template names;
 * ClipArtMenu spawns its stickers as "Sticker".
 */
#include "engine/Template.h"
#include "game/Features.h"
#include "game/clipart/ClipArtMenu.h"
#include "game/clipart/Sticker.h"

void InstallClipArt() {
    GameDataManager::Install<StickerLoader>();
    Templates::Register<ClipArtMenu>("ClipArtMenu");
    Templates::Register<Sticker>("Sticker");
    Templates::Register<StickerEditor_Move>("StickerEditor_Move");
    Templates::Register<StickerEditor_Scale>("StickerEditor_Scale");
}
