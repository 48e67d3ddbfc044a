// Blocks all touches while the player must wait. Its picture comes after a moment only, so that short waits do not flash.
#pragma once
#include <string>
#include <vector>

#include "engine/Sprite.h"
#include "engine/Tween.h"
#include "ui/menus/CommonMenu.h"

class WaitingMenu : public CommonMenu {
public:
    static constexpr PopUpKind kind{"Common/WaitingMenu", false, Layer::Waiting};
    void Fields(FieldVisitor& field) override { field("cats", ls_sp_Cats); }
    void InitData() override;
    void DoShow();
    virtual void DoHide();
    bool IsShowing() const { return showing; }

protected:
    virtual void ShowContent();
    float waitTime = 0.8f;  // until its picture comes

private:
    void ChangeSprite();  // to any other cat
    Sequence seq_DotJump;
    std::string waitTimeKey;
    std::vector<SpritePtr> ls_sp_Cats;
    int idx_Img_Cat = -1;
    int times_Loop_Seq_Jump = 0;
    bool showing = false;
};
