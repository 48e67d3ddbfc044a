/*
 * Shows a banner that waits, then rises and fades, and at its end runs the callbacks that gathered
 * meanwhile. The overloads all lead to the one with showCat, which decides whether a new text
 * replaces the running tip. Whether touches are blocked is kept in the graphic's own raycast flag,
 * which End clears.
 */
#include "ui/popups/CommonLineTip.h"

#include <algorithm>

#include "engine/Canvas.h"
#include "engine/RichText.h"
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
    // Kept because a tip with its own picture overwrites the icon; the next plain tip puts this
    // one back.
    cathead = Need<Image>("Warning/Icon").sprite;
}

// The callbacks come last: one of them may show a new tip, which the lines above would otherwise
// hide.
void CommonLineTip::End() {
    warning_->SetLocalPosition({0, 0});
    warning_->SetActive(false);
    Object().Need<Graphic>().raycast = false;
    SetActive(false);
    onAnimEnd_.Give();
}

void CommonLineTip::DoShow(const std::string& text, const Owner& owner, std::function<void()> onAnimEnd, bool needBlock) {
    // The text goes first. Were the callback added before it, Owed() would be true and a running
    // tip would make this text drop out.
    DoShow(text, needBlock);
    onAnimEnd_.Add(owner, std::move(onAnimEnd));  // a further tip doesn't put off what waits already
}
void CommonLineTip::DoShow(const std::string& text, bool needBlock, bool showCat) {
    Log::Info("CommonLineTip::DoShow:text=" + text);
    SetActive(true);
    // With 23 frames at 20 a second, least is 1.15 seconds and rise 0.25, so a running tip can't
    // be replaced in its first 1.4.
    const float least = StayTime / CommonAnimation::frameRate, rise = 5 / CommonAnimation::frameRate;
    bool& blocks = Object().Need<Graphic>().raycast;
    // Judged before needBlock is added, or a blocking text would count as the running tip's and be
    // dropped. A dropped text still passes its block on to the running tip.
    const bool stays = seq.Active() && (seq.Elapsed() < least + rise || blocks || onAnimEnd_.Owed());
    blocks |= needBlock;
    if (stays) return;
    Text& label = Need<Text>("Warning/Text");
    label.SetText(text);
    // A text 900 wide is held to 640, and its height is measured at that width; with the frame the
    // banner is 748 wide.
    const float width = std::min(label.PreferredSize().x, longest);
    warning_->SetSize(Vec2{width, label.PreferredHeight(width)} + frame);
    Image& icon = Need<Image>("Warning/Icon");
    icon.SetSprite(cathead);
    icon.SetActive(showCat);
    warning_->SetLocalPosition({0, -16});
    warning_->GetOrAdd<CanvasGroup>().alpha = 1;
    warning_->SetActive(true);
    seq.Kill();
    seq = Sequence(this);
    seq.Wait(std::max(least, RichText::SecondsToRead(text))).Append(Tween::LocalMoveY(*warning_, 60, rise)).Join(Tween::Alpha(warning_->Need<CanvasGroup>(), 0.1f, rise));
    seq.OnComplete([this] { End(); });
}

void CommonLineTip::DoShow(const std::string& text, SpritePtr sprite) {
    // First the text, since it sets the cat's picture, which is replaced below.
    DoShow(text);
    Image& icon = Need<Image>("Warning/Icon");
    icon.SetActive(sprite != nullptr);
    icon.SetSprite(std::move(sprite));
}
