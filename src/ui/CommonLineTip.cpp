#include "ui/CommonLineTip.h"

#include <utility>

#include "engine/Canvas.h"
#include "engine/Text.h"
#include "lib/Log.h"
#include "ui/CommonAnimation.h"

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
    isWarningOnAnim = false;
    if (onAnimEnd_.empty()) return;
    SetActive(false);
    for (const auto& callback : std::exchange(onAnimEnd_, {})) Guard("CommonLineTip end", callback);
}

void CommonLineTip::DoShow(const std::string& text, std::function<void()> onAnimEnd, bool needBlock, bool showCat) {
    Log::Info("CommonLineTip::DoShow:text=" + text);
    SetActive(true);
    Object().Need<Graphic>().raycast = needBlock;
    if (onAnimEnd) onAnimEnd_.push_back(std::move(onAnimEnd));
    if (std::exchange(isWarningOnAnim, true)) return;
    Need<Text>("Warning/Text").SetText(text);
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
