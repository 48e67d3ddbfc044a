#include "ui/ScreenFit.h"

#include <algorithm>

#include "core/ClientMessageConst.h"
#include "core/QEventSystem.h"
#include "core/TimeUtils.h"
#include "engine/Canvas.h"
#include "lib/Log.h"

void ScreenManager::InitData() {
    constexpr float CheckDelay = 0.5f;
    resolution = Screen::Pixels();
    safeArea = Screen::SafeArea();
    TimeUtils::GetInstance().AddInterval(this, [this](int) { Check(); }, {.time = CheckDelay});
}
void ScreenManager::Check() {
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
float ScreenFit::ScalePower() { return std::max(widthScale(), heightScale()); }
Vec4 ScreenFit::GetScreenOffset() {
    const Vec2 pixels = Screen::Pixels();
    const Rect safe = Screen::SafeArea();
    const float unit = 1 / Screen::PixelsPerUnit();
    return {safe.x * unit, safe.y * unit, (pixels.x - safe.Right()) * unit, (pixels.y - safe.Top()) * unit};
}

void SideUIFit::Fields(FieldVisitor& field) {
    field("fitType", fitType);
    field("AnchorsType", side);
}
void SideUIFit::OnCreate() {
    bestSize = Object().Size();
    bestPos = Object().AnchoredPosition();
    bestOffSetMin = Object().OffsetMin();
    bestOffSetMax = Object().OffsetMax();
    QEventSystem::GetInstance().Register(ClientMessageConst::SafeAreaChanged, this, [this](int, const Json&) { Refit(); });
}
void SideUIFit::Refit() {
    if (side != AnchorsType::Left && side != AnchorsType::Right) return;
    const bool left = side == AnchorsType::Left;
    const float lost = left ? ScreenFit::GetScreenOffset().x : ScreenFit::GetScreenOffset().z;
    if (fitType == SideUIFitType::Size) Object().SetSize({bestSize.x + lost, Object().Size().y});
    else if (fitType == SideUIFitType::Pos) Object().SetAnchoredPosition({bestPos.x + (left ? lost : -lost), bestPos.y});
    else Object().SetOffsets({bestOffSetMin.x + (left ? lost : 0), bestOffSetMin.y}, {bestOffSetMax.x + (left ? 0 : lost), bestOffSetMax.y});
}

void FitImage::OnFrame() {
    const GameObject* parent = Object().Parent();
    if (parent && parent->Size() != room_) UpdateImage();
}
void FitImage::UpdateImage() {
    const Image* image = Get<Image>();
    const GameObject* parent = Object().Parent();
    if (!image || !image->sprite || !parent || image->sprite->size.x <= 0 || image->sprite->size.y <= 0) return;
    room_ = parent->Size();
    const Vec2 size = image->sprite->size;
    Object().SetSize(size * std::max(room_.x / size.x, room_.y / size.y));
}
