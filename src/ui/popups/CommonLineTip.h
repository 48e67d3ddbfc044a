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
    float StayTime = 23;  // in frames of the tweens' 20 a second
    void Fields(FieldVisitor& field) override { field("StayTime", StayTime); }
    void InitData() override;
    // While a tip runs, a further text is dropped; every callback runs when the running one ends.
    void DoShow(const std::string& text, bool needBlock = false, bool showCat = true);
    void DoShow(const std::string& text, const Owner& owner, std::function<void()> onAnimEnd, bool needBlock = false);
    void DoShow(const std::string& text, SpritePtr icon);

private:
    void End();
    Ref<GameObject> warning_;
    Sequence seq;
    bool isWarningOnAnim = false;
    Answers<> onAnimEnd_;
    SpritePtr cathead;
};
