// Boards that slide through a view, one after the other, round and round: by buttons, and by themselves.
#pragma once
#include "engine/Controls.h"
#include "engine/Tween.h"

class CarouselActor : public Component {
public:
    float scrollTime = 5;                         // of a slide, in frames of the animation art
    float carouselSpace = 5;                      // seconds until the next board comes by itself
    Curve curve{{0, 0}, {1, 1}};                  // the way of a slide; may pass 1
    Signal<int> onScrollToPage;                   // this board is in view now
    void Fields(FieldVisitor& field) override;
    void OnFrame() override;
    void OnDisable() override;
    void InitData(const std::vector<GameObject*>& boards, bool autoScroll);
    void Reset();                                 // to the first board
    void DoScrollToNext() { Scroll(1); }
    void DoScrollToPre() { Scroll(-1); }
    int OnShowCard() const { return onshowCard; }

private:
    void Scroll(int way);
    void SetProcess(float v);
    void ScrollEnd();
    Ref<Slider> _slider_carousel;                 // shows the time until the next board
    Ref<GameObject> _rt_View;
    std::vector<Ref<GameObject>> _rt_Board;
    Ref<GameObject> _rt_M, _rt_Y;                 // the one that leaves, the one that comes
    Sequence slide;
    int onshowCard = 0;
    float carouselTimer = 0;
    float side = 1;                               // the one from which it comes: 1 is the right
    bool m_AutoScroll = false;
};
