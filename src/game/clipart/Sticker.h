// A sticker on the canvas: a picture, or a figure that moves, and the handles of the one that is chosen.
#pragma once
#include <functional>

#include "engine/Figure.h"
#include "game/clipart/ClipArtSnapShot.h"

class ClipArtMenu;

class Sticker : public Component {
public:
    // Of a kind and a place in its list. It stands in the middle, fitted into the usual size.
    void SetData(ClipArtMenu& editor, StickerType type, int index);
    void SetEditorActive(bool active);                  // its handles
    bool IsOnEditor() const { return isOnEditor; }
    StickerSnapShot GetSnapShot() const;
    void SetSnapShot(const StickerSnapShot& saved);

    void Resize(Vec2 size);                             // all of it, in its proportions
    Vec2 Smallest() const;                              // that a finger can still hold

private:
    FigurePtr Skeleton() const;                         // null: it is a picture
    void ShowFigure(FigurePtr skeleton);
    void ShowPicture();
    void Fit(Vec2 content);
    void Pose();
    void Bind(ClipArtMenu& editor);
    void SetFlipX(bool flip);
    void Dim(float alpha, bool withScale);              // the handles, while one of them is held
    SkeletonGraphic& Figure() const { return Need<SkeletonGraphic>("ScaleBox/Skg"); }

    StickerType stickerType{};
    int idx = 0;
    const StickerConfig* stickerConfig = nullptr;       // the table outlives every menu
    Vec2 content{1, 1};                                 // in its own size
    bool isOnEditor = false, flipX = false;
    int currAnimIdx = 0, currSkinIdx = 0;
};

// Moves the sticker that it lies on. One that isn't chosen yet is chosen by a tap.
class StickerEditor_Move : public Component {
public:
    Signal<> event_OnReSelect, event_OnBeginDrag, event_OnEndDrag;
    void OnPointerClick(const PointerEvent& event) override;
    void OnBeginDrag(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnEndDrag(const PointerEvent& event) override;

private:
    bool _isDrag = false;
    Vec2 dragPos_Start, pos_Start;
};

// Turns and sizes it at once.
class StickerEditor_Scale : public Component {
public:
    Signal<> event_OnBeginDrag, event_OnEndDrag;
    void OnBeginDrag(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnEndDrag(const PointerEvent&) override { event_OnEndDrag.Raise(); }

private:
    Vec2 dragPos_Start, size_Start;                     // the first from the sticker's middle
    float rz_Start = 0;
};
