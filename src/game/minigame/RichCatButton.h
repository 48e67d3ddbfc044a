// The rich cat strolls about, and can be tapped, while it has something to give, and walks off when that is all gone.
#pragma once
#include "engine/Tween.h"
#include "lib/Life.h"

class SkeletonGraphic;

class RichCatButton : public Component {
public:
    void OnCreate() override;
    void UpDateRichCatBtn();                       // the hall is seen, or something was given

private:
    void Rest();
    void DoRichCatMove();
    void WalkTo(Vec2 place, float seconds, std::function<void()> there);
    void GoRichCat();
    SkeletonGraphic& Cat() const;
    int lastCheckCount = 0;
    Life stroll_;
};
