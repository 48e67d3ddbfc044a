/*
 * Slides the panel of the chosen level between its place and a spot outside the screen where only
 * its tab shows. For a new level DoShowNewLevelInfo first slides a visible panel out, changes its
 * contents there and brings it back; a hidden one is filled at once. isShow changes when a slide
 * has ended, and aniing keeps the switch button quiet until then.
 */
#include "game/collect/map/MinesLevelInfo.h"

#include "engine/Controls.h"
#include "engine/Tween.h"
#include "game/collect/map/LevelCard.h"
#include "game/collect/map/MinesLevelMenu.h"
#include "game/items/ItemPictures.h"

void MinesLevelInfo::InitData(MinesLevelMenu& menu) {
    menu_ = &menu;
    // This is the place that each slide starts from or ends at, so it must be read before the
    // first one moves the panel.
    showPosition_x = Object().AnchoredPosition().x;
    Need<Button>("SwitchBtn").OnClick(this, [this] { ClickSwitchBtn(); });
    Need<Button>("Content/GoBtn").OnClick(this, [this] { menu_->Go(Need("Content/GoBtn")); });
    Need<Button>("Content/CantGoBtn").OnClick(this, [this] { menu_->DoCantGoTipAni(); });
}

void MinesLevelInfo::DoShowNewLevelInfo() {
    const auto come = [this] {
        Refresh();
        Slide(true, nullptr);
    };
    if (isShow) Slide(false, come);
    else come();
}
void MinesLevelInfo::ClickSwitchBtn() {
    if (!aniing) Slide(!isShow, nullptr);
}

void MinesLevelInfo::Slide(bool in, std::function<void()> done) {
    Tweens::Kill(Object());
    aniing = true;
    // The pivot tells the side: with pivot 1, place 0 and a content 400 wide it goes to 400, with
    // pivot 0 to -400.
    const float away = showPosition_x + (Object().Pivot().x > 0.5f ? 1.0f : -1.0f) * Need("Content").Size().x;  // out of the screen, but for its tab
    // The content must be visible during the slide in either direction; it is switched off only
    // after it has gone out.
    Need("Content").SetActive(true);
    // Sets the start outright, since the slide stopped above may have left the panel halfway.
    Object().SetAnchoredPosition({in ? away : showPosition_x, Object().AnchoredPosition().y});
    Need("SwitchBtn/Icon").SetLocalScale({in ? -1.0f : 1.0f, 1});
    Sequence(this).Append(Tween::MoveX(Object(), in ? showPosition_x : away, 0.3f).With(Ease::OutCubic)).OnComplete([this, in, done = std::move(done)] {
        isShow = in;
        aniing = false;
        Need("Content").SetActive(in);
        if (done) done();
    });
}

void MinesLevelInfo::Refresh() {
    const BaseCollectLevelData* level = menu_->LevelData();
    // Without a level the old contents stay.
    if (!level) return;
    Need<LevelCard>("Content/Card").Show(*level, true);
    const bool canGo = MinesLevelMenu::Progress().CheckLevelUnlock(level->collectGameLevel);
    Need("Content/GoBtn").SetActive(canGo);
    Need("Content/CantGoBtn").SetActive(!canGo);
    Need<Text>("Content/GoBtn/CostItemNum").SetText(std::to_string(level->priceItemNum));
    Need<Image>("Content/GoBtn/CostItemIcon").SetSprite(ItemPictures::GetAdvBonusSpriteById(level->priceItemID));
}
