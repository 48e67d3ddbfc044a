#include "game/cathouse/screen/StoryPanel.h"

#include "engine/Controls.h"
#include "engine/Sprite.h"

void StoryPanel::Open(const Args& args) {
    const bool isTrial = Arg<StoryType>(args, 1).value_or(StoryType::getOut) == StoryType::tryPlayEnd;
    Need<Image>("Board/story").SetSprite(Pictures::Find(isTrial ? "CatHouse/story_trial" : "CatHouse/story_out"));
    Need<Text>("Board/Text").SetText(isTrial ? "试玩结束啦~" + Arg<std::string>(args, 2).value_or("它") + "离开了~请期待下一次联动活动" : "因为疏于照顾，小猫离开了你......");
    const auto end = args.size() > 3 ? Arg<OwnedCall<>>(args, 3) : std::nullopt;
    for (const char* button : {"Btn_Leave", "Btn_ReInvite"})
        Need<Button>(button).OnClick(this, [this, end] {
            if (end) Menu().AddEvent_AfterExit(&Menu(), [end] { (*end)(); });
            Menu().Close();
        });
}
