/*
 * Fills a reward cell with picture, name and count, and passes taps on to the reward itself.
 * ShowWhatItIs stands apart from the cell: it opens the cat page for a cat piece and leaves other
 * rewards to their own OnClick.
 */
#include "game/items/menus/RewardItemGO.h"

#include "core/SceneManager.h"
#include "engine/Graphic.h"
#include "engine/Text.h"
#include "ui/widgets/MyButton.h"

void ShowWhatItIs(const RewardItem& reward) {
    if (reward.rewardType != RewardType::CatPiece) return reward.OnClick();
    const int cat = reward.GetCatId();
    SceneManager::GetInstance().PushUIPanel("CatPage/CatPageMenu", {cat, true, false, false, std::vector<int>{cat}, true});
}

void RewardItemGO::Fields(FieldVisitor& field) {
    field("_img_Icon", _img_Icon);
    field("_txt_Count", _txt_Count);
    field("_txt_Name", _txt_Name);
}

void RewardItemGO::OnCreate() {
    MyButton* button = Object().Get<MyButton>();
    // A cell without a button of its own gets one, so it can be tapped either way.
    if (!button) button = &Object().Add<MyButton>();
    button->onClick.Set(this, [this] { OnClick(); });
}

void RewardItemGO::InitData(const RewardItem& reward) {
    rewardItem = reward;
    isSet = true;
    const RewardLook look = reward.GetLook();
    _img_Icon->SetSprite(look.icon);
    if (_txt_Name) _txt_Name->SetText(look.name);
    if (_txt_Count) _txt_Count->SetText(look.count);
}

void RewardItemGO::OnClick() {
    // Before InitData there is no reward to tell about.
    if (isSet) rewardItem.OnClick();
}
