/*
 * Fills a pop-up with a cat trait's tag, picture and description and bounces it in; a tap on the
 * background hides it.
 */
#include "game/cats/CommonCatTagMenu.h"

#include "engine/Controls.h"
#include "game/cats/CatPage_Tag.h"
#include "ui/animation/AnimComponents.h"

void CommonCatTagMenu::InitData() {
    Need<Button>("BlackBG").OnClick(this, [this] { SetActive(false); });
    SetActive(false);
}

void CommonCatTagMenu::DoShow(const std::string& name, CatCharacterTagType type, const std::string& describe) {
    constexpr float frame = 1 / MyDoTweenUtil::FrameRate;
    GameObject& content = Need("Content");
    Need<CatPage_Tag>("Content/Tag").SetInfo(type, name);
    // at() throws for a type that has no sprite in the list.
    Need<Image>("Content/Tip").SetSprite(allCharacterTypeSprites.at(static_cast<std::size_t>(type)));
    Need<Text>("Content/Describe").SetText(describe);
    SetActive(true);
    // DoShow may be called again during the bounce, so running tweens go before the scale restarts
    // from 0.
    Tweens::Kill(content);
    content.SetLocalScale(0);
    Sequence(this)
        .Append(Tween::Scale(content, 1.02f, 3 * frame).With(Ease::OutCubic))
        .Append(Tween::Scale(content, 0.96f, 2 * frame).With(Ease::OutCubic))
        .Append(Tween::Scale(content, 1, 3 * frame));
}
