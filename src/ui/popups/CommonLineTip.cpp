#include "ui/popups/CommonLineTip.h"

#include <algorithm>
#include <utility>

#include "engine/Canvas.h"
#include "engine/Text.h"
#include "lib/Log.h"
#include "ui/animation/CommonAnimation.h"

namespace {
constexpr float longest = 640;       // a line; more text takes more lines
constexpr Vec2 frame{108, 40};       // of the banner, with its icon
}  // namespace

void CommonLineTip::InitData() {
    warning_ = &Need("Warning");
    warning_->SetActive(false);
    cathead = Need<Image>("Warning/Icon").sprite;
    const float stay = StayTime / CommonAnimation::frameRate, rise = 5 / CommonAnimation::frameRate;
    seq = Sequence(this);
    seq.Keep().Wait(stay);
    seq.Append(Tween::LocalMoveY(*warning_, 60, rise));
    seq.Insert(stay, Tween::Alpha(warning_->GetOrAdd<CanvasGroup>(), 0.1f, rise));
    seq.OnComplete([this] { End(); });
    seq.Pause();
}

void CommonLineTip::End() {
    warning_->SetLocalPosition({0, 0});
    warning_->SetActive(false);
    isWarningOnAnim = Object().Need<Graphic>().raycast = false;
    SetActive(false);
    onAnimEnd_.Give();
}

void CommonLineTip::DoShow(const std::string& text, const Owner& owner, std::function<void()> onAnimEnd, bool needBlock) {
    onAnimEnd_.Add(owner, std::move(onAnimEnd));
    DoShow(text, needBlock);
}
void CommonLineTip::DoShow(const std::string& text, bool needBlock, bool showCat) {
    Log::Info("CommonLineTip::DoShow:text=" + text);
    SetActive(true);
    Object().Need<Graphic>().raycast |= needBlock;  // a further tip does not lift the block of the running one
    if (std::exchange(isWarningOnAnim, true)) return;
    Text& label = Need<Text>("Warning/Text");
    label.SetText(text);
    const float width = std::min(label.PreferredSize().x, longest);
    warning_->SetSize(Vec2{width, label.PreferredHeight(width)} + frame);
    Image& icon = Need<Image>("Warning/Icon");
    icon.SetSprite(cathead);
    icon.SetActive(showCat);
    warning_->SetLocalPosition({0, -16});
    warning_->GetOrAdd<CanvasGroup>().alpha = 1;
    warning_->SetActive(true);
    seq.Restart();
}

void CommonLineTip::DoShow(const std::string& text, SpritePtr sprite) {
    DoShow(text);
    Image& icon = Need<Image>("Warning/Icon");
    icon.SetActive(sprite != nullptr);
    icon.SetSprite(std::move(sprite));
}
