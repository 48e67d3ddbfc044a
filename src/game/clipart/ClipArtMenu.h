// Where players compose pictures of their cats, furniture and things: a row of kinds, a list of stickers, and a canvas with up to fifty.
//
// What they make is kept on this device when they leave, goes into the album, or is shared.
#pragma once
#include <optional>
#include <vector>

#include "engine/Tween.h"
#include "game/clipart/ClipArtSnapShot.h"
#include "game/clipart/StickerLoader.h"
#include "ui/menus/UIBase.h"

class Sticker;

class ClipArtMenu : public UIBase {
public:
    static constexpr int Max_StickerCount = 50;
    static constexpr int firstPlace = 2;                // on the canvas, where its ground comes first
    void InitData() override;
    void DoOnEntering(const Args& args) override;
    void DoOnPausing(UIBase* pausedBy) override;
    void DoOnExiting() override;
    void DoExit() override;                             // asks first whether to keep what has changed

    // By the stickers; each means that the picture has changed.
    void OnStickerSelect(Sticker& sticker);
    void OnStickerDelate(Sticker& sticker);
    void ShowOptip(const char* text, bool autoHide);    // what is being done
    void HideOptip(float after);

private:
    std::vector<Sticker*> Stickers() const;             // from the back to the front
    Sticker* CreateSticker(StickerType type, int index);
    void UnSelectSticker();
    void ClearView();
    void ClearCanvas();
    void LoadSnapShot();
    void SnapShot() const;
    void KeepForNow();

    void ShowTypes();
    void SwitchModeTo(StickerType type);
    void OpenStickerList_CurrType();
    void CloseStickerList();
    void ShowSticker(GameObject& cell, StickerType type, int index);
    void OnClickSticker(StickerType type, int index);

    void OnClickClear();
    void OnClickSaveToGallery();
    void OnClickShare();

    StickerType _CurrStickerType = StickerType::None;   // whose list is open
    std::vector<int> listed;                            // of that kind, those that aren't over
    Ref<Sticker> onSelectSticker;
    bool hasEditor = false;                             // something has changed
    std::optional<std::vector<StickerSnapShot>> before_;  // what the player had kept, while the unfinished picture lies in its place
    float y_StickerListShow = 0;
    Sequence tip;
};
