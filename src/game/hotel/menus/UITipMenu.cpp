/*
 * Shows a picture and keeps a tap on the background from closing the menu until a countdown of
 * three seconds ends. SetTip switches doTiping and the two hints together, so the hint matches
 * what a tap does.
 */
#include "game/hotel/menus/UITipMenu.h"

#include "core/TimeUtils.h"
#include "engine/Controls.h"
#include "engine/Text.h"

void UITipMenu::InitData() {
    Need<Button>("BlackBG").OnClick(this, [this] {
        if (!doTiping) DoExit();
    });
}

void UITipMenu::DoOnEntering(const Args& args) {
    constexpr int showTime = 3;
    const std::vector<GameObject*> pictures = Need("Content/Img").Children();
    // Without an argument, or with an index out of range, the pictures stay as they were.
    if (const int chosen = args.empty() ? -1 : Arg<int>(args, 0).value_or(-1); chosen >= 0 && chosen < static_cast<int>(pictures.size()))
        for (GameObject* picture : pictures) picture->SetActive(picture->SiblingIndex() == chosen);
    SetTip(showTime);
    // With ticks of one second, left runs 2, 1, 0, and the third and last tick allows the exit.
    TimeUtils::GetInstance().AddInterval(Showing(), [this, left = showTime](int seconds) mutable { SetTip(left -= seconds); }, {.time = 1, .loopNum = showTime});
}

void UITipMenu::SetTip(int secondsLeft) {
    doTiping = secondsLeft > 0;
    Need("Content/Tip_1").SetActive(doTiping);
    Need("Content/Tip_2").SetActive(!doTiping);
    Need<Text>("Content/Tip_1/Word").text = std::to_string(secondsLeft) + "秒后可关闭";
}
