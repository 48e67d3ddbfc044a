/*
 * Free functions that change an element on the spot: its pivot, visibility, text, sprite, scale or
 * size. They keep no state, so nothing remembers what an element was before. The many fitting
 * functions at the end come down to Scale and Size, which let Chosen pick per axis between the
 * wanted value and the present one; the factors come from ScreenFit at the moment of the call.
 */
#include "ui/widgets/UITools.h"

#include <algorithm>

#include "data/ResManager.h"
#include "engine/Canvas.h"
#include "engine/Controls.h"
#include "engine/Layout.h"
#include "lib/Log.h"
#include "lib/Utf8.h"
#include "ui/fitting/ScreenFit.h"

namespace {
Vec2 Chosen(Vec2 now, Vec2 wanted, bool width, bool height) { return {width ? wanted.x : now.x, height ? wanted.y : now.y}; }
void Scale(GameObject& element, Vec2 to, bool width, bool height) { element.SetLocalScale(Chosen(element.LocalScale(), to, width, height)); }
void Size(GameObject& element, Vec2 to, bool width, bool height) { element.SetSize(Chosen(element.Size(), to, width, height)); }
}  // namespace

void CommonUtils::SetPivot(GameObject& element, Vec2 pivot) {
    // The way from the old pivot to the new one in the element's own units: 100 by 40 with the
    // pivot going from (0, 0) to (0.5, 0.5) gives (50, 20). ToParent then adds scale and rotation,
    // and must be asked before the pivot changes.
    const Vec2 corner = element.GetRect().Size() * (pivot - element.Pivot());
    const Vec2 place = element.ToParent()(corner);  // where the new pivot lies now
    element.SetPivot(pivot);
    element.SetLocalPosition(place);
}

void CommonUtils::SetPivotUnMove(Vec2 worldPoint, GameObject& element) {
    const Rect rect = element.GetRect();
    // An element without an area has no shares to divide into; its pivot stays.
    if (rect.width <= 0 || rect.height <= 0) return;
    const Vec2 point = element.ToWorld().Inverse()(worldPoint);
    // From a local point to a share of the rectangle: with x from -50 and a width of 100, a point
    // at 25 gives 0.75. A point outside gives a share below 0 or above 1.
    SetPivot(element, {(point.x - rect.x) / rect.width, (point.y - rect.y) / rect.height});
}

Vec2 CommonUtils::Clear_Pivot_Offset(const GameObject& element) { return element.ToWorld()(element.GetRect().Center()); }

void CommonUtils::SetCanvasFade(GameObject& element, float fade) { element.GetOrAdd<CanvasGroup>().alpha = std::clamp(fade, 0.0f, 1.0f); }
void CommonUtils::SetCanvasInteract(GameObject& element, bool flag) { element.GetOrAdd<CanvasGroup>().interactable = flag; }
void CommonUtils::SetCanvasShow(GameObject& element, bool show) { Show(element.GetOrAdd<CanvasGroup>(), show); }
void CommonUtils::Show(CanvasGroup& group, bool show) {
    group.alpha = show ? 1 : 0;
    group.interactable = group.blocksRays = show;
}

void CommonUtils::SetTextSize(GameObject& bubble, const std::string& talkStr) {
    constexpr std::size_t oneLine = 11;
    constexpr float wrapped = 220;
    Text& label = bubble.Need<Text>("Text");
    label.SetText(talkStr);
    // Counts decoded characters, not bytes: 11 Chinese ones take 33 bytes and still stay on one
    // line.
    const bool wraps = Utf8::Decode(talkStr).size() > oneLine;
    const Vec2 size = wraps ? Vec2{wrapped, label.PreferredHeight(wrapped)} : label.PreferredSize();
    label.Object().SetSize(size);
    // The grounds get a margin of 60 and 40 in total around the label: text of 220 by 90 stands on
    // 280 by 130.
    for (GameObject* ground : {&bubble, &bubble.Need("BG_1")}) ground->SetSize(size + Vec2{60, 40});
}

void CommonUtils::SetScrollText(ScrollView& view, const std::string& text) {
    Text& label = view.Need<Text>("Viewport/Content");
    label.SetText(text);
    const Vec2 window = view.viewport->Size();
    // Never lower than the window: text 200 high in a window of 300 gets 300. The position is set
    // afterwards, for the new size.
    label.Object().SetSize({window.x, std::max(window.y, label.PreferredHeight(window.x))});
    view.SetNormalized({0, 1});
}
void CommonUtils::SetScrollRow(ScrollView& view) {
    GameObject& row = view.Need("Viewport/Content");
    // Only the width is fitted, to what the layout asks for; the height stays.
    row.SetSize({std::max(view.viewport->Size().x, Layouts::PreferredSize(row).x), row.Size().y});
    view.SetNormalized({0, 0});
}

void CommonUtils::SetSprite(GameObject& element, SpritePtr sprite) {
    if (Image* image = element.Get<Image>()) image->SetSprite(std::move(sprite));
    else Log::Warning("该物体不存在Image组件 name:" + element.name);
}
void CommonUtils::SetSprite(GameObject& element, ResType type, const std::string& key) {
    // The sprite is looked up only once there is an image to put it on.
    if (Image* image = element.Get<Image>()) SetSprite(*image, type, key);
    else Log::Error("该物体不存在Image组件 name:" + element.name);
}
void CommonUtils::SetSprite(Image& image, ResType type, const std::string& key) { image.SetSprite(ResManager::GetSprite(type, key)); }

// Multiplies what is there, so a second call adds up: at a factor of 1.25 a scale of 0.8 becomes
// 1, then 1.25. The reverse divides once, and fits only while the factor is the same.
void CommonUtils::SetSizeWithScale(GameObject& element, bool width, bool height) { Scale(element, element.LocalScale() * Vec2{ScreenFit::widthScale(), ScreenFit::heightScale()}, width, height); }
void CommonUtils::UnSetSizeWithScale(GameObject& element, bool width, bool height) { Scale(element, element.LocalScale() * Vec2{1 / ScreenFit::widthScale(), 1 / ScreenFit::heightScale()}, width, height); }
// From here to UnSetScaleWithScalePower the old scale doesn't count, so calling twice does no more
// than once. The reverse sets the inverse factor, not the former scale: 0.8 for 1.25, which under
// a parent scaled by 1.25 comes out as 1.
void CommonUtils::SetScaleWithWidthScale(GameObject& element, bool width, bool height) { Scale(element, Vec2{1, 1} * ScreenFit::widthScale(), width, height); }
void CommonUtils::UnSetScaleWithWidthScale(GameObject& element, bool width, bool height) { Scale(element, Vec2{1, 1} * (1 / ScreenFit::widthScale()), width, height); }
void CommonUtils::SetScaleWithHeightScale(GameObject& element, bool width, bool height) { Scale(element, Vec2{1, 1} * ScreenFit::heightScale(), width, height); }
void CommonUtils::UnSetScaleWithHeightScale(GameObject& element, bool width, bool height) { Scale(element, Vec2{1, 1} * (1 / ScreenFit::heightScale()), width, height); }
void CommonUtils::SetScaleWithScalePower(GameObject& element, bool width, bool height) { Scale(element, Vec2{1, 1} * ScreenFit::ScalePower(), width, height); }
void CommonUtils::UnSetScaleWithScalePower(GameObject& element, bool width, bool height) { Scale(element, Vec2{1, 1} * (1 / ScreenFit::ScalePower()), width, height); }
// The size functions multiply again and so add up when repeated; the element's scale is left
// alone.
void CommonUtils::SetSizeWithWidthScale(GameObject& element, bool width, bool height) { Size(element, element.Size() * ScreenFit::widthScale(), width, height); }
void CommonUtils::UnSetSizeWithWidthScale(GameObject& element, bool width, bool height) { Size(element, element.Size() * (1 / ScreenFit::widthScale()), width, height); }
void CommonUtils::SetSizeWithHeightScale(GameObject& element, bool width, bool height) { Size(element, element.Size() * ScreenFit::heightScale(), width, height); }
void CommonUtils::UnSetSizeWithHeightScale(GameObject& element, bool width, bool height) { Size(element, element.Size() * (1 / ScreenFit::heightScale()), width, height); }
void CommonUtils::SetSizeWithScalePower(GameObject& element, bool width, bool height) { Size(element, element.Size() * ScreenFit::ScalePower(), width, height); }
void CommonUtils::UnSetSizeWithScalePower(GameObject& element, bool width, bool height) { Size(element, element.Size() * (1 / ScreenFit::ScalePower()), width, height); }
void CommonUtils::SetSizeWithBase(GameObject& element, Vec2 baseSize, bool width, bool height) {
    // The base is measured against the design: one 1.5 times as wide turns a width of 200 into
    // 300.
    Size(element, element.Size() * Vec2{baseSize.x / Design::Width, baseSize.y / Design::Height}, width, height);
}
void CommonUtils::SetSizeWithBase(GameObject& element, const GameObject& base, bool width, bool height) {
    // Set on both axes, even one that isn't chosen, so that the size alone tells how large it
    // looks. A base of 100 by 50 at scale 2 gives 200 by 100; the scales of its parents are not
    // counted.
    element.SetLocalScale(1);
    Size(element, base.Size() * base.LocalScale(), width, height);
}
