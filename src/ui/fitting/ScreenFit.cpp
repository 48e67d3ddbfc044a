/*
 * Fits interface parts to screens of other shapes than the design and to the safe area. A timer
 * polls the screen and sends an event when its size or safe area has changed; most of the
 * components here subscribe on creation and refit themselves. Those that shift edges remember
 * their first measures and count from these, so repeated events don't add up. Pictures and stages
 * are scaled to cover their room or to fit in it.
 */
#include "ui/fitting/ScreenFit.h"

#include <algorithm>

#include "core/ClientMessageConst.h"
#include "core/GameManager.h"
#include "core/QEventSystem.h"
#include "core/TimeUtils.h"
#include "engine/Canvas.h"
#include "lib/Log.h"

void ScreenManager::InitData() {
    constexpr float CheckDelay = 0.5f;
    // Taken before the timer starts, so that the first check has something to compare with and
    // doesn't report a change by itself.
    resolution = Screen::Pixels();
    safeArea = Screen::SafeArea();
    TimeUtils::GetInstance().AddInterval(this, [this](int) { Check(); }, {.time = CheckDelay});
}
void ScreenManager::Check() {
    // exchange stores the new value and returns the old one for the comparison, so one change
    // sends one event. The safe area below works alike, and its event comes second when both
    // change.
    if (std::exchange(resolution, Screen::Pixels()) != Screen::Pixels()) {
        Log::Info("ScreenManager:: ResolutionChanged");
        QEventSystem::GetInstance().Send(ClientMessageConst::ResolutionChanged);
    }
    if (std::exchange(safeArea, Screen::SafeArea()) != Screen::SafeArea()) {
        Log::Info("ScreenManager:: SafeAreaChanged");
        QEventSystem::GetInstance().Send(ClientMessageConst::SafeAreaChanged);
    }
}

float ScreenFit::widthScale() { return Screen::CanvasSize().x / Design::Width; }
float ScreenFit::heightScale() { return Screen::CanvasSize().y / Design::Height; }
// The larger scale covers the canvas, the smaller one below stays within it. A canvas 1.2 times as
// wide as the design and equally high gives 1.2 and 1.
float ScreenFit::ScalePower() { return std::max(widthScale(), heightScale()); }
float ScreenFit::MinScalePower() { return std::min(widthScale(), heightScale()); }
Vec4 ScreenFit::GetScreenOffset() {
    const Vec2 pixels = Screen::Pixels();
    const Rect safe = Screen::SafeArea();
    const float unit = 1 / Screen::PixelsPerUnit();
    // Margins in the order left, lower, right, upper, turned from pixels into canvas units: 100
    // pixels at 2 pixels per unit are 50.
    return {safe.x * unit, safe.y * unit, (pixels.x - safe.Right()) * unit, (pixels.y - safe.Top()) * unit};
}

namespace {
Ref<FitCanvas> border;
}
FitCanvas* FitCanvas::Instance() { return border.Get(); }
void FitCanvas::OnCreate() {
    border = this;
    ReSet();
    SetActive(GameManager::CurrentScene == Scene::Init);
}
void FitCanvas::ReSet() {
    // Half of what the canvas has beyond the design, for each side: 200 units of extra width make
    // two bars of 100. With nothing to spare in a direction its bars are hidden.
    const Vec2 size = Object().Size(), bar = (size - Vec2{Design::Width, Design::Height}) * 0.5f;
    for (const char* name : {"Bar/LeftBar", "Bar/RightBar"}) {
        Need(name).SetActive(bar.x > 0);
        Need(name).SetSize({bar.x, size.y});
    }
    for (const char* name : {"Bar/TopBar", "Bar/DownBar"}) {
        Need(name).SetActive(bar.y > 0);
        Need(name).SetSize({size.x, bar.y});
    }
}
void FitCanvas::Take(Image* img) {
    Need("BG").SetActive(true);
    SetActive(true);
    // Without an image the background is shown with whatever it held before.
    if (!img) return;
    // The source is hidden because the background shows its picture instead; FitCanvasWithBar
    // turns it on again.
    img->SetActive(false);
    Need<Image>("BG").color = img->color;
    Need<Image>("BG").plain = img->plain;
    Get<FitImage>()->SetImage(img->sprite);
}
void FitCanvas::FitCanvasWithBar() {
    if (enterImg.empty()) return;
    // The image may be gone by now, hence the test. It has to happen before pop_back, which ends
    // the life of the entry that `last` refers to.
    if (const Ref<Image>& last = enterImg.back()) last->SetActive(true);
    enterImg.pop_back();
    // enterImg works as a stack: the entry beneath takes over the background, and only when none
    // is left does the canvas close.
    if (!enterImg.empty()) return Take(enterImg.back().Get());
    Need("BG").SetActive(false);
    SetActive(false);
}
void FitCanvas::ActiveFitCanvas() {
    Log::Info("FitCanvas::ActiveFitCanvas");
    SetActive(true);
}
void FitCanvas::CloseFitCanvcas() {
    Log::Info("FitCanvas::CloseFitCanvcas");
    SetActive(false);
}

void SideUIFit::Fields(FieldVisitor& field) {
    field("fitType", fitType);
    field("AnchorsType", side);
}
void SideUIFit::OnCreate() {
    // The measures before any fitting; Fit starts from these each time. Creation itself only
    // subscribes and doesn't fit.
    bestSize = Object().Size();
    bestPos = Object().AnchoredPosition();
    bestOffSetMin = Object().OffsetMin();
    bestOffSetMax = Object().OffsetMax();
    QEventSystem::GetInstance().Register(ClientMessageConst::SafeAreaChanged, this, [this](int, const Json&) { Refit(); });
}
void SideUIFit::Refit() { Fit(ScreenFit::GetScreenOffset()); }
void SideUIFit::Fit(Vec4 offset) {
    if (side != AnchorsType::Left && side != AnchorsType::Right) return;
    const bool left = side == AnchorsType::Left;
    // The margin on this element's own side: x is the left one, z the right one.
    const float lost = left ? offset.x : offset.z;
    // With 40 units lost, a width of 200 becomes 240. In the Pos case an x of 10 on the left
    // becomes 50, and -10 on the right becomes -50, both inwards.
    if (fitType == SideUIFitType::Size) Object().SetSize({bestSize.x + lost, Object().Size().y});
    else if (fitType == SideUIFitType::Pos) Object().SetAnchoredPosition({bestPos.x + (left ? lost : -lost), bestPos.y});
    else Object().SetOffsets({bestOffSetMin.x + (left ? lost : 0), bestOffSetMin.y}, {bestOffSetMax.x + (left ? 0 : lost), bestOffSetMax.y});
}

void BesideNotch::OnCreate() {
    left_ = Object().OffsetMin().x;
    right_ = Object().OffsetMax().x;
    QEventSystem::GetInstance().Register(ClientMessageConst::SafeAreaChanged, this, [this](int, const Json&) { Refit(); });
}
void BesideNotch::Refit() {
    const GameObject& parent = *Object().Parent();
    // Adds the parent's distances to the offsets noted at creation, so this node has to have a
    // parent. The vertical offsets are passed on as they are.
    Object().SetOffsets({left_ + parent.PastNotch(false), Object().OffsetMin().y}, {right_ + parent.PastNotch(true), Object().OffsetMax().y});
}

Image* FitImage::GetImage() const { return Object().ChildCount() > 0 ? Object().Child(0).Get<Image>() : nullptr; }
void FitImage::SetImage(SpritePtr sprite) {
    if (Image* image = GetImage()) image->SetSprite(std::move(sprite));
    UpdateImage();
}
void FitImage::UpdateImage() {
    const Image* image = GetImage();
    // Sizes of zero would be divided by below; the image then keeps the size it had.
    if (!image || !image->sprite || image->sprite->size.x <= 0 || image->sprite->size.y <= 0) return;
    const Vec2 room = Object().Size(), size = image->sprite->size;
    // The larger ratio fills the room and keeps the proportions: 100 by 100 in a room of 400 by
    // 200 becomes 400 by 400 and reaches past it above and below.
    image->Object().SetSize(size * std::max(room.x / size.x, room.y / size.y));
}

void FitStage::Refit() {
    if (Object().ChildCount() == 0) return;
    GameObject& stage = Object().Child(0);
    const Vec2 room = Object().Size(), own = stage.Size();
    // The braces matter: this form of minmax returns values, while the one with two arguments
    // returns references, which would dangle on these temporaries. The stage's size must not be
    // zero.
    const auto [smaller, larger] = std::minmax({room.x / own.x, room.y / own.y});
    // A stage of 100 by 100 in a room of 300 by 200 gets 2 when it has to be seen whole, otherwise
    // 3.
    stage.SetLocalScale(whole ? smaller : larger);
}

void Backdrop::OnCreate() {
    QEventSystem::GetInstance().Register(ClientMessageConst::ResolutionChanged, this, [this](int, const Json&) { Refit(); });
}
void Backdrop::Refit() {
    const Vec2 screen = Screen::CanvasSize(), own = Object().Size();
    // Never shrinks below its own size. At 1000 by 1000 on a canvas of 1200 by 800 the scale is
    // 1.2.
    Object().SetLocalScale(std::max({1.0f, screen.x / own.x, screen.y / own.y}));
}

void OutSideUIFit::OnCreate() {
    QEventSystem::GetInstance().Register(ClientMessageConst::ResolutionChanged, this, [this](int, const Json&) { Refit(); });
}
void OutSideUIFit::Refit() {
    const Vec2 pixels = Screen::Pixels(), own = Object().Size();
    const float shape = pixels.x / pixels.y;
    // A screen wider in shape than canvasSize gets bands left and right, any other gets them above
    // and below.
    const bool wide = shape > canvasSize.x / canvasSize.y;
    // Its rectangle may reach past the screen: then there is nothing to fill.
    const Vec2 side{std::max(0.0f, (canvasSize.y * shape - own.x) / 2), canvasSize.y};
    // With canvasSize 1000 by 500 and an own size equal to it, a square screen needs a height of
    // 1000, so each band is 250 high. At a shape of 3 the side bands are 250 wide.
    const Vec2 level{canvasSize.x, std::max(0.0f, (canvasSize.x / shape - own.y) / 2)};
    // The pair that isn't needed is set to no size, which clears what an earlier shape left there.
    for (const char* band : {"L", "R"}) Need(band).SetSize(wide ? side : Vec2{});
    for (const char* band : {"T", "B"}) Need(band).SetSize(wide ? Vec2{} : level);
}

void OutSideUIFitCreater::Fields(FieldVisitor& field) {
    SingleCreater::Fields(field);
    field("m_Size", m_Size);
    field("m_Scale", m_Scale);
}
void OutSideUIFitCreater::DoAfterCreater() {
    const Vec2 own = Object().LocalScale();
    // A wanted scale of 0 means: cancel this object's own scale, so 0.5 gives 2. If that is 0 as
    // well, 0 stays, since there is nothing to divide by. Each axis decides for itself.
    const auto undone = [](float wanted, float scale) { return wanted != 0 || scale == 0 ? wanted : 1 / scale; };
    go->SetLocalScale({undone(m_Scale.x, own.x), undone(m_Scale.y, own.y)});
    go->SetSize(m_Size);
    // After SetSize, because Refit works out the bands from the object's size.
    go->Need<OutSideUIFit>().Refit();
}
