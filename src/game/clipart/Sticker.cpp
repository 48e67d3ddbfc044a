/*
 * Shows one sticker as a still picture or an animated figure, and turns drags and taps on its
 * handles into changes of place, size, angle and look. The object's own size is what counts:
 * Resize sets it and scales ScaleBox to match, with a negative width for a mirrored sticker. The
 * handle components only raise signals, which Bind links to the menu for tips and selection.
 * Objects come from a pool, so SetData has to run first for each use, and SetSnapShot after it.
 */
#include "game/clipart/Sticker.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <utility>

#include "core/GameManager.h"
#include "data/ResManager.h"
#include "engine/Controls.h"
#include "game/cats/CatSpine.h"
#include "game/clipart/ClipArtMenu.h"
#include "game/garden/GardenLoader.h"
#include "ui/animation/SpineUtils.h"
#include "ui/widgets/ObjectPool.h"
#include "ui/widgets/UITools.h"

namespace {
constexpr Vec2 size_DefaultMax{150, 150}, catSize{200, 160};
constexpr float smallest = 20;                          // of the shorter side
constexpr const char* animList[] = {"Idle_1", "Idle_2", "Idle_3", "Dese"};
constexpr const char* skinList[] = {"default", "0"};

// The finger may go on beyond the canvas, its sticker may not.
Vec2 OnCanvas(const GameObject& sticker, Vec2 world) {
    const GameObject& canvas = *sticker.Parent();
    const Rect rect = canvas.GetRect();
    // The lower left and upper right corners in world space. std::clamp needs low not above high,
    // so the canvas may be neither turned nor mirrored.
    const Vec2 low = canvas.ToWorld()({rect.x, rect.y}), high = canvas.ToWorld()({rect.Right(), rect.Top()});
    return {std::clamp(world.x, low.x, high.x), std::clamp(world.y, low.y, high.y)};
}
// Its own edge may be empty: some of it must lie further in.
bool IsSeen(const GameObject& sticker) {
    constexpr float edge = 0.35f;
    // The canvas point nearest to the sticker's middle, in the sticker's own space, so the test
    // also holds for a turned one. With the middle on the canvas it is (0, 0). An upright sticker
    // 100 wide may have its middle up to 35 beyond the side.
    const Vec2 nearest = sticker.ToWorld().Inverse()(OnCanvas(sticker, sticker.WorldPosition()));
    return std::abs(nearest.x) < sticker.Size().x * edge && std::abs(nearest.y) < sticker.Size().y * edge;
}
void KeepOnCanvas(GameObject& sticker) {
    // One that is too far out gets its middle onto the canvas's edge, not just back within the
    // limit.
    if (!IsSeen(sticker)) sticker.SetWorldPosition(OnCanvas(sticker, sticker.WorldPosition()));
}
// Relies on the handles being direct children of the sticker.
Sticker& OfSticker(const Component& handle) { return handle.Object().Parent()->Need<Sticker>(); }
float AngleOf(Vec2 way) { return std::atan2(way.y, way.x) * 180 / 3.14159265f; }
}  // namespace

void Sticker::SetData(ClipArtMenu& editor, StickerType type, int index) {
    stickerType = type;
    idx = index;
    stickerConfig = Table<StickerLoader>().GetStickerConfig(type, index);
    // A pooled object still carries its last use, so animation, skin, mirroring, place, angle and
    // scale all start anew.
    currAnimIdx = currSkinIdx = 0;
    flipX = false;
    Object().SetLocalPosition({0, 0});
    Object().SetRotation(0);
    Object().SetLocalScale(1);
    if (FigurePtr skeleton = Skeleton()) ShowFigure(std::move(skeleton));
    else ShowPicture();
    Bind(editor);
    // Last, because the skin button depends on whether a figure or a picture is showing by now.
    SetEditorActive(true);
}

// --- what it shows ---

FigurePtr Sticker::Skeleton() const {
    // An unknown sticker has no config; it then goes to ShowPicture, which sets no sprite.
    if (!stickerConfig) return nullptr;
    if (stickerType == StickerType::Cat) return ResManager::GetSpines(SpineResType::CatSpine, std::atoi(stickerConfig->id.c_str()));
    const auto& garden = Table<GardenLoader>();
    const int deco = stickerConfig->GetGardenDecoId();
    if (stickerType != StickerType::GardenDeco || !garden.IsDecoSpine(deco)) return nullptr;
    return ResManager::GetSpines(SpineResType::GardenDeco, garden.FindDeco(deco)->refGardendecoId);
}

void Sticker::ShowFigure(FigurePtr skeleton) {
    Need("ScaleBox/Image").SetActive(false);
    Figure().SetActive(true);
    Figure().skeleton = std::move(skeleton);
    // Cats share one fixed box, while garden figures are measured from their skeleton.
    const Vec2 size = stickerType == StickerType::Cat ? catSize : Figures::SizeOf(*Figure().skeleton);
    Figure().Object().SetSize(size);
    Fit(size);
    Pose();
}

void Sticker::ShowPicture() {
    Figure().SetActive(false);
    Need("ScaleBox/Image").SetActive(true);
    Image& image = Need<Image>("ScaleBox/Image");
    image.SetSprite(stickerConfig ? stickerConfig->GetPicture() : nullptr);
    image.SetNativeSize();
    Fit(image.Object().Size());
}

void Sticker::Fit(Vec2 size) {
    content = size;
    // The floor of 1 means that it only ever shrinks: 300 by 200 becomes 150 by 100, a cat's 200
    // by 160 becomes 150 by 120, and 100 by 80 stays.
    const float over = std::max({size.x / size_DefaultMax.x, size.y / size_DefaultMax.y, 1.0f});
    Resize(size * (1 / over));
}

// A mirrored cat may have another face; a garden's thing may have a second look.
void Sticker::Pose() {
    SkeletonGraphic& figure = Figure();
    if (stickerType == StickerType::Cat) {
        SpineUtils::SetInitialSkinName(figure, std::atoi(stickerConfig->id.c_str()), flipX);
        figure.Rebuild();
        figure.Play(0, animList[currAnimIdx], true);
        return;
    }
    const auto& skins = Figures::Skins(*figure.skeleton);
    // A figure without that skin keeps the one it had.
    if (std::ranges::find(skins, skinList[currSkinIdx]) != skins.end()) figure.startSkin = skinList[currSkinIdx];
    figure.Rebuild();
    figure.Play(0, Figures::Has(*figure.skeleton, "Idle") ? "Idle" : "animation", true);
}

// --- its place ---

Vec2 Sticker::Smallest() const { return content * (smallest / std::min(content.x, content.y)); }

// The scale comes from the width alone, so callers must pass a size in the proportions of content.
// Only ScaleBox is mirrored; the handles beside it keep their direction.
void Sticker::Resize(Vec2 size) {
    Object().SetSize(size);
    const float scale = size.x / content.x;
    Need("ScaleBox").SetLocalScale({flipX ? -scale : scale, scale});
}
void Sticker::SetFlipX(bool flip) {
    flipX = flip;
    // The same size again, only to give the scale its new sign. A cat is posed again as well,
    // since its skin depends on the mirroring, and so its animation restarts.
    Resize(Object().Size());
    if (stickerType == StickerType::Cat) Pose();
}

// The chosen animation and skin aren't part of it; a sticker that is put back starts with the
// first of each.
StickerSnapShot Sticker::GetSnapShot() const { return {stickerType, idx, Object().LocalPosition(), Object().Size(), Object().Rotation(), flipX}; }
void Sticker::SetSnapShot(const StickerSnapShot& saved) {
    Object().SetLocalPosition(saved.position);
    Object().SetRotation(saved.roteZ);
    // A saved size below the smallest is ignored, and the size that SetData fitted stays.
    if (saved.size.x >= Smallest().x) Resize(saved.size);
    SetFlipX(saved.flipX);
    // Comes after size and angle, since both decide how much of the sticker lies on the canvas.
    KeepOnCanvas(Object());                             // a phone may have been folded since
}

// --- its handles ---

void Sticker::SetEditorActive(bool active) {
    isOnEditor = active;
    // Move isn't in this list: it must stay active to take the tap that chooses an unchosen
    // sticker.
    for (const char* handle : {"Frame", "Scale", "Flip", "Del", "Layer"}) Need(handle).SetActive(active);
    Need("SwitchAnim").SetActive(active && stickerType == StickerType::Cat);
    Need("SwitchSkin").SetActive(active && stickerType == StickerType::GardenDeco && Figure().Object().ActiveSelf());
}

void Sticker::Bind(ClipArtMenu& editor) {
    const Life& use = UseOf(Object());
    const auto tap = [&](const char* handle, const char* tip, std::function<void()> action) {
        // The tip follows the action, and showing it also marks the picture as changed.
        Need<Button>(handle).OnClick(use, [&editor, tip, action = std::move(action)] {
            action();
            editor.ShowOptip(tip, true);
        });
    };
    tap("SwitchAnim", "切换动画", [this] {
        currAnimIdx = (currAnimIdx + 1) % static_cast<int>(std::size(animList));
        Pose();
    });
    tap("SwitchSkin", "切换动画", [this] {
        currSkinIdx = (currSkinIdx + 1) % static_cast<int>(std::size(skinList));
        Pose();
    });
    tap("Flip", "水平翻转", [this] { SetFlipX(!flipX); });
    // One step back, but not behind firstPlace: from 5 to 4, while 2 stays 2. The inner min keeps
    // a sticker that is already lower from being moved up.
    tap("Layer", "层级下移", [this] { Object().SetSiblingIndex(std::max(Object().SiblingIndex() - 1, std::min(Object().SiblingIndex(), ClipArtMenu::firstPlace))); });
    tap("Del", "删除", [this, &editor] { editor.OnStickerDelate(*this); });

    // `scaleRests` tells whether the Scale handle fades with the others. It does while the sticker
    // is moved, but not while it is itself the handle being held.
    const auto drag = [&](auto& handle, const char* tip, bool scaleRests) {
        handle.event_OnBeginDrag.Set(use, [this, &editor, tip, scaleRests] {
            Dim(0.4f, scaleRests);
            editor.ShowOptip(tip, false);
        });
        handle.event_OnEndDrag.Set(use, [this, &editor] {
            Dim(1, true);
            editor.HideOptip(0.05f);
        });
    };
    auto& move = Need<StickerEditor_Move>("Move");
    drag(move, "移动", true);
    drag(Need<StickerEditor_Scale>("Scale"), "缩放与旋转", false);
    move.event_OnReSelect.Set(use, [this, &editor] { editor.OnStickerSelect(*this); });
}

void Sticker::Dim(float alpha, bool withScale) {
    for (const char* handle : {"Del", "Flip", "Layer"}) CommonUtils::SetCanvasFade(Need(handle), alpha);
    if (withScale) CommonUtils::SetCanvasFade(Need("Scale"), alpha);
}

// --- moving ---

void StickerEditor_Move::OnPointerClick(const PointerEvent&) {
    if (!OfSticker(*this).IsOnEditor()) event_OnReSelect.Raise();
}
void StickerEditor_Move::OnBeginDrag(const PointerEvent& event) {
    // Decided once per drag: an unchosen sticker doesn't move, and OnDrag and OnEndDrag go by this
    // answer.
    _isDrag = OfSticker(*this).IsOnEditor();
    if (!_isDrag) return;
    dragPos_Start = event.pressWorld;
    pos_Start = OfSticker(*this).Object().WorldPosition();
    event_OnBeginDrag.Raise();
}
void StickerEditor_Move::OnDrag(const PointerEvent& event) {
    GameObject& sticker = OfSticker(*this).Object();
    if (!_isDrag) return;
    // Counted from the start of the drag, not from the last event: a sticker at 10, pressed at 15,
    // stands at 35 when the finger is at 40. A correction by KeepOnCanvas therefore doesn't add
    // up.
    sticker.SetWorldPosition(pos_Start + OnCanvas(sticker, event.world) - dragPos_Start);
    KeepOnCanvas(sticker);
}
void StickerEditor_Move::OnEndDrag(const PointerEvent&) {
    // Raised only for a drag that really began, so fading the handles and restoring them stay
    // paired.
    if (std::exchange(_isDrag, false)) event_OnEndDrag.Raise();
}

// --- turning and sizing ---

void StickerEditor_Scale::OnBeginDrag(const PointerEvent&) {
    const GameObject& sticker = OfSticker(*this).Object();
    // From the sticker's middle to the handle; its angle and length are what OnDrag compares the
    // finger with.
    dragPos_Start = Object().WorldPosition() - sticker.WorldPosition();
    size_Start = sticker.Size();
    rz_Start = sticker.Rotation();
    event_OnBeginDrag.Raise();
}
void StickerEditor_Scale::OnDrag(const PointerEvent& event) {
    Sticker& sticker = OfSticker(*this);
    const Vec2 way = OnCanvas(sticker.Object(), event.world) - sticker.Object().WorldPosition();
    if (way.Length() < 1) return;                       // no direction
    // Turns by the difference of the two angles: from a rotation of 10, with the handle at -45 and
    // the finger at 0, it becomes 55.
    sticker.Object().SetRotation(rz_Start + AngleOf(way) - AngleOf(dragPos_Start));
    // A finger twice as far from the middle as the handle was doubles the size.
    const Vec2 size = size_Start * (way.Length() / dragPos_Start.Length());
    // Comparing widths is enough, as the proportions are fixed. For a content of 200 by 160 the
    // smallest is 25 by 20.
    sticker.Resize(size.x < sticker.Smallest().x ? sticker.Smallest() : size);
}
