/*
 * Slides one board out and the next one in, driven by a single tween whose progress SetProcess
 * turns into two positions. Buttons and the timer in OnFrame both go through Scroll, which refuses
 * while a slide is running, so the pair in motion never changes half-way. InitData has to supply
 * the boards first; listeners hear of the board in view from ScrollEnd, after a reset as well as
 * after a slide.
 */
#include "ui/lists/CarouselActor.h"

#include "engine/Time.h"
#include "lib/Log.h"
#include "ui/animation/AnimComponents.h"

void CarouselActor::Fields(FieldVisitor& field) {
    field("slider", _slider_carousel);
    field("view", _rt_View);
    field("curve", curve);
    field("scrollTime", scrollTime);
    field("carouselSpace", carouselSpace);
}

void CarouselActor::InitData(const std::vector<GameObject*>& boards, bool autoScroll) {
    // A running slide still moves boards of the old set, so it ends before they are replaced.
    slide.Kill();
    m_AutoScroll = autoScroll;
    _rt_Board.assign(boards.begin(), boards.end());
    if (_slider_carousel) _slider_carousel->maximum = carouselSpace;
    if (boards.empty()) return Log::Warning("可展示活动为空");
    Reset();
}
void CarouselActor::Reset() {
    slide.Kill();
    carouselTimer = 0;
    onshowCard = 0;
    const float width = _rt_View->Size().x;
    for (const auto& board : _rt_Board) board->SetAnchoredPosition({board == _rt_Board.front() ? 0 : width, 0});
    ScrollEnd();
}

void CarouselActor::Scroll(int way) {
    const int count = static_cast<int>(_rt_Board.size());
    if (count < 2 || slide.Active()) return;
    side = static_cast<float>(way);
    _rt_M = _rt_Board[onshowCard];
    // Adding count keeps the remainder from going negative: from board 0 of 3 a step back gives (0
    // - 1 + 3) % 3 = 2.
    onshowCard = (onshowCard + way + count) % count;
    _rt_Y = _rt_Board[onshowCard];
    // Puts the new board at its starting edge at once, before the tween's first step.
    SetProcess(0);
    slide = Sequence(this);
    slide.Append(Tween::Value(this, 0, 1, scrollTime / MyDoTweenUtil::FrameRate, [this](float v) { SetProcess(v); }).With(Ease::Linear));
    slide.OnComplete([this] { ScrollEnd(); });
}
void CarouselActor::SetProcess(float v) {
    const float width = _rt_View->Size().x * side, way = ValueOf(curve, v);
    // The two stay one width apart: at width 400, side 1 and way 0.25 they stand at -100 and 300;
    // with side -1 at 100 and -300.
    _rt_M->SetAnchoredPosition({-width * way, 0});
    _rt_Y->SetAnchoredPosition({width * (1 - way), 0});
}
void CarouselActor::ScrollEnd() { onScrollToPage.Raise(onshowCard); }
void CarouselActor::OnDisable() {                 // closed half-way: the new board is there when it opens again
    if (_rt_View && slide.Active()) slide.Kill(true);
}

void CarouselActor::OnFrame() {
    const bool several = _rt_Board.size() > 1;
    if (several && m_AutoScroll) {
        carouselTimer += Time::Delta();
        if (carouselTimer > carouselSpace) {
            // Starts over even if Scroll refuses because a slide is under way; the next try comes
            // a full interval later.
            carouselTimer = 0;
            DoScrollToNext();
        }
    }
    if (!_slider_carousel) return;
    _slider_carousel->SetActive(several && m_AutoScroll);
    _slider_carousel->SetSilently(carouselTimer);
}
