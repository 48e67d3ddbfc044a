/*
 * Fills the two item displays from their arguments: the card from an id and the catalogue, the
 * label from a whole reward of any kind. Both take the picture from GetLook, so an unknown id
 * still shows something. The label is then placed beside the tapped icon, if one was given.
 */
#include "game/items/menus/CommonItemInfo.h"

#include <algorithm>

#include "core/GameManager.h"
#include "core/MyStringUtil.h"
#include "engine/Text.h"
#include "game/items/AdvBonusLoader.h"
#include "game/items/ItemPlayerData.h"
#include "game/tables/CommonDataLoader.h"
#include "ui/widgets/UITools.h"

void CommonItemInfoView::DoOnEntering(const Args& args) {
    const auto itemID = Arg<std::string>(args, 0);
    if (!itemID) return;
    const Item unknown(0, ItemType{});             // leaves nothing of the item before
    const Item* found = Table<AdvBonusLoader>().Find(*itemID);
    const Item* item = found ? found : &unknown;
    const GameObject& content = Need("Board");
    const auto write = [&](const char* path, const std::string& text) { content.Need<Text>(path).SetText(text); };
    write("Describe", item->detail);
    write("ItemInfo/ItemName", item->name);
    // The amount is asked by id, so it is right even for an item that the catalogue lacks.
    write("ItemInfo/HaveTip/HaveNum", MyStringUtil::MoneyToText(Data<ItemPlayerData>().GetItemAmount(*itemID)));
    write("ItemInfo/UseTip/Tip", CommonDataLoader::GetLanguageContent(item->useContentKey));
    write("ItemInfo/AccessTip/Tip", CommonDataLoader::GetLanguageContent(item->sourceContentKey));
    content.Need<Image>("Item/Icon").SetSprite(RewardItem(RewardType::Item, *itemID, 1).GetLook().icon);
    CommonUtils::SetSprite(content.Need<Image>("Item/Lev"), ResType::Level_Right, static_cast<int>(item->level));
}

void CommonItemInfoMini::DoOnEntering(const Args& args) {
    const auto reward = Arg<RewardItem>(args, 0);
    if (!reward) return;
    const RewardLook look = reward->GetLook();
    // Both stay empty for kinds that no branch below handles, and for items that the catalogue
    // lacks.
    std::string level, use;
    if (const Item* item = reward->GetRwdItem()) {
        level = item->GetLevelString();
        use = "可用于" + CommonDataLoader::GetLanguageContent(item->useContentKey);
    } else if (reward->rewardType == RewardType::PerDeco) {
        level = "R";
        use = "可用于替换" + reward->GetDecorationKind();
    } else if (reward->rewardType == RewardType::CatPiece) {
        use = reward->GetRwdItemDesc();
    }
    const GameObject& content = Need("Content");
    content.Need<Text>("ItemName").SetText(look.name);
    content.Need<Image>("Icon/Image").SetSprite(look.icon);
    // Without a level the whole badge is hidden, not just its text.
    content.Need("Lv").SetActive(!level.empty());
    content.Need<Text>("Lv/Text").SetText(level);
    content.Need<Text>("UseTip").SetText(use);
    // A missing argument and a null pointer both leave the label where it was.
    if (const auto icon = Arg<GameObject*>(args, 1); icon && *icon) SetPos(**icon);
}

// Beside the icon, level with it: on its right, or on its left where the label would leave the screen. It unfolds from there.
void CommonItemInfoMini::SetPos(const GameObject& icon) {
    GameObject& content = Need("Content");
    const Vec2 size = content.Size(), room = Object().Size() * 0.5f;
    // The icon may hang under another parent, so its middle goes through world space into this
    // view's own coordinates, in which the room is measured.
    const Vec2 middle = Object().ToWorld().Inverse()(CommonUtils::Clear_Pivot_Offset(icon));
    const float half = icon.Size().x * 0.5f;
    // In a view 1000 wide the room is 500. An icon 80 wide at 300 and a label of 200 reach 540, so
    // the label goes left.
    const bool left = middle.x + half + size.x > room.x;
    // The pivot sits on the edge that touches the icon: in that example the label's right edge
    // lands at 260 and it grows leftwards.
    content.SetPivot({left ? 1.0f : 0.0f, 0.5f});
    // Half the label must fit above and below: a label 200 high in a view of 800 keeps its middle
    // within -300 and 300. std::clamp needs the lower bound first, so the label must not be taller
    // than the view.
    const float lowest = size.y * 0.5f - room.y;
    content.SetLocalPosition({middle.x + (left ? -half : half), std::clamp(middle.y, lowest, -lowest)});
}
