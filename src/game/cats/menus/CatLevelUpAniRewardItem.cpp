/*
 * Shows one reward as a card with two faces, an animation or an item. InitData ties the card's
 * toggle to the menu and hides it, DoShow fills the face that fits, and DoSelect switches the
 * toggle on, which makes the menu's cat play aniName.
 */
#include "game/cats/menus/CatLevelUpAniRewardItem.h"

#include "core/GameManager.h"
#include "engine/Controls.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/cats/CommonCatLevelUpMenu.h"
#include "game/items/ItemPictures.h"
#include "ui/widgets/UITools.h"

void CatLevelUpAniRewardItem::InitData(CommonCatLevelUpMenu& menu) {
    commonCatLevelUpMenu = &menu;
    Toggle& toggle = Object().Need<Toggle>();
    toggle.group = Object().GetInParents<ToggleGroup>();
    toggle.onChange.Set(this, [this](bool isOn) {
        // Switching off is ignored, as is a card with an item, whose aniName is empty.
        if (isOn && !aniName.empty()) commonCatLevelUpMenu->ChangeCatSpineAni(aniName);
    });
    DoHide();
}

void CatLevelUpAniRewardItem::DoShow(const CatInfo_RwdItem& reward) {
    const bool isAniReward = reward.rwdItemType == CatInfo_RwdItemType::Ani;
    const CatInfo_AniPack* pack = isAniReward ? Table<CatsInfoLoader>().GetAniPack(reward.itemID) : nullptr;
    // Nothing has been changed at this point, so the card stays as it was, hidden if DoHide came
    // before.
    if (isAniReward && !pack) return;
    // Emptied for an item, so that a card used again doesn't play the animation of its last
    // reward.
    aniName = pack ? pack->aniName : "";
    Need("AniReward").SetActive(isAniReward);
    Need("ItemReward").SetActive(!isAniReward);
    Object().Need<Toggle>().interactable = isAniReward;
    if (pack) {
        CommonUtils::SetSprite(Need<Image>("AniReward/Icon"), ResType::CatAniIcon, "CAIcon_" + pack->aniIndex);
        Need<Text>("AniReward/Name").SetText(pack->describe);
    } else {
        Need<Image>("ItemReward/Icon").SetSprite(ItemPictures::GetAdvBonusSpriteById(reward.itemID));
        Need<Text>("ItemReward/Num").SetText(std::to_string(reward.itemNum));
    }
    SetActive(true);
}

void CatLevelUpAniRewardItem::DoSelect() { Object().Need<Toggle>().Set(true); }

void CatLevelUpAniRewardItem::DoHide() {
    SetActive(false);
    // Otherwise the card would still be chosen when it is next shown.
    Object().Need<Toggle>().Set(false);
}
