/*
 * Shows one reward on a card and opens its details on a tap. OnCreate wires the button once;
 * InitData may then be called again and again with new rewards, since the handler reads the stored
 * one. Until the first InitData a tap does nothing.
 */
#include "game/items/RewardItemGO.h"

#include "data/ResManager.h"
#include "engine/Graphic.h"
#include "engine/Text.h"
#include "ui/MyButton.h"

void RewardItemGO::Fields(FieldVisitor& field) {
    field("_img_Icon", _img_Icon);
    field("_txt_Count", _txt_Count);
    field("_txt_Name", _txt_Name);
}

void RewardItemGO::OnCreate() {
    MyButton* button = Object().Get<MyButton>();
    // A prefab without a button gets one, so every card can be tapped.
    if (!button) button = &Object().Add<MyButton>();
    button->onClick.Set(this, [this] { OnClick(); });
}

void RewardItemGO::InitData(const RewardItem& reward) {
    rewardItem = reward;
    isSet = true;
    // The icon must be bound, while either text may be missing from the card.
    const auto show = [this](SpritePtr icon, const std::string& name, const std::string& count) {
        _img_Icon->SetSprite(std::move(icon));
        if (_txt_Name) _txt_Name->SetText(name);
        if (_txt_Count) _txt_Count->SetText(count);
    };
    switch (reward.rewardType) {
        case RewardType::Item:
        // GetRwdItemNumStr is empty for cats, so only items show a number here.
        case RewardType::CatPiece: return show(reward.GetRwdItemSprite(), reward.GetRwdItemName(), reward.GetRwdItemNumStr());
        case RewardType::HotelOutSide: return show(ResManager::GetSprite(ResType::HotelOutsideIcon, reward.rewardItemID), "", "");
        case RewardType::HotelBuilding: return show(ResManager::GetSprite(ResType::HotelBuildingIcon, reward.rewardItemID), "新旅馆外观", "");
        default: return;
    }
}

void RewardItemGO::OnClick() {
    if (isSet) rewardItem.OnClick();
}
