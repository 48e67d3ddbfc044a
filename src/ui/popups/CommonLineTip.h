// One line that shows for a moment over everything.
#pragma once
#include <string>

#include "engine/Sprite.h"
#include "engine/Tween.h"
#include "lib/Answers.h"
#include "ui/menus/CommonMenu.h"

class CommonLineTip : public CommonMenu {
public:
    static constexpr PopUpKind kind{"Common/CommonLineTip", true, Layer::Tips};
    float StayTime = 23;  // at least, in frames of the tweens' 20 a second; a longer text stays until it is read
    void Fields(FieldVisitor& field) override { field("StayTime", StayTime); }
    void InitData() override;
    // A further text is dropped in a tip's first moments, and as long as one blocks touches or somebody waits for its end; later it takes the
    // place. Every callback runs when the running one ends.
    void DoShow(const std::string& text, bool needBlock = false, bool showCat = true);
    void DoShow(const std::string& text, const Owner& owner, std::function<void()> onAnimEnd, bool needBlock = false);
    void DoShow(const std::string& text, SpritePtr icon);

private:
    void End();
    Ref<GameObject> warning_;
    Sequence seq;
    Answers<> onAnimEnd_;
    SpritePtr cathead;
};
