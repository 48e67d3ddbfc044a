/*
 * Tells the player that a cat has left, after a trial or through neglect, and one flag chooses
 * picture, words, pose and place. Both buttons hand the caller's callback to the menu and close
 * it.
 */
#include "game/cathouse/screen/StoryPanel.h"

#include "engine/Controls.h"
#include "engine/Figure.h"
#include "engine/Sprite.h"
#include "game/cats/CatSpine.h"

void StoryPanel::Open(const Args& args) {
    const bool isTrial = Arg<StoryType>(args, 1).value_or(StoryType::getOut) == StoryType::tryPlayEnd;
    Need<Image>("Board/story").SetSprite(Pictures::Find(isTrial ? "CatHouse/story_trial" : "CatHouse/story_out"));
    Need<Text>("Board/Text").SetText(isTrial ? "试玩结束啦~" + Arg<std::string>(args, 2).value_or("它") + "离开了~请期待下一次联动活动" : "因为疏于照顾，小猫离开了你......");
    if (const auto cat = Arg<int>(args, 4)) {        // whoever left stands before its house
        auto& figure = Need<SkeletonGraphic>("Board/story/Cat");
        figure.Object().SetAnchoredPosition(isTrial ? Vec2{6, -102} : Vec2{-88, -94});
        figure.Object().SetLocalScale(isTrial ? 0.62f : 0.72f);
        CommonUtils::SetCatSpine(figure, *cat, true);
        figure.Play(0, isTrial ? "emo_happy" : "Sad", true);
    }
    // The callback is optional, so the size is checked before the argument is read.
    const auto end = args.size() > 3 ? Arg<OwnedCall<>>(args, 3) : std::nullopt;
    for (const char* button : {"Btn_Leave", "Btn_ReInvite"})
        Need<Button>(button).OnClick(this, [this, end] {
            // Registered before Close, so that it is in place when the exit comes.
            if (end) Menu().AddEvent_AfterExit(&Menu(), [end] { (*end)(); });
            Menu().Close();
        });
}
