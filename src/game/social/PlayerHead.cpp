/*
 * Draws a player's avatar in its frame from two item ids, with a default for ids the item table
 * can't place. The same lookup serves any caller through Avatar and Frame. MyHead and IdleCatDot
 * listen to the social data while enabled: OnEnable renews a Life, registers with it and draws
 * once, and OnDisable ends it. ShowPlayerTitle stands apart and fills a badge from a title's id.
 */
#include "game/social/PlayerHead.h"

#include "core/Const.h"
#include "core/GameManager.h"
#include "data/ResManager.h"
#include "engine/Controls.h"
#include "game/items/AdvBonusLoader.h"
#include "game/social/SocialPlayerData.h"
#include "ui/menus/StoryHooks.h"
#include "ui/widgets/UITools.h"

namespace {
// Of that kind of item, else the one that everybody has.
const Item* Known(const std::string& id, ItemType type, const std::string& otherwise) {
    // An item of another kind counts as unknown: a frame's id given for an avatar yields the
    // default avatar. Without the table the result is null, and so is the sprite.
    const auto* items = FindTable<AdvBonusLoader>();
    const Item* item = items ? items->Find(id) : nullptr;
    return item && item->itemType == type ? item : items ? items->Find(otherwise) : nullptr;
}
}  // namespace

SpritePtr PlayerHead::Avatar(const std::string& avatarId) {
    const auto* avatar = dynamic_cast<const AvatarItem*>(Known(avatarId, ItemType::Avatar, Const::ItemId_DefaultAvater));
    return avatar ? ResManager::GetSprite(ResType::StoryFace, avatar->GetSpriteName()) : nullptr;
}
SpritePtr PlayerHead::Frame(const std::string& frameId) {
    const Item* frame = Known(frameId, ItemType::AvatarFrame, Const::ItemId_DefaultAvaterFrame);
    return frame ? ResManager::GetSprite(ResType::Item_AdvBonus, frame->resId) : nullptr;
}

// The face fills the frame's window, whatever the head's size.
void PlayerHead::OnCreate() {
    // Anchors are fractions of the parent and the offsets are zero, so the parts scale with the
    // head.
    const auto place = [this](const char* part, float from, float to) {
        GameObject& node = Need(part);
        node.SetAnchors({from, from}, {to, to});
        node.SetOffsets({}, {});
    };
    place("BG", 0.14f, 0.86f);
    place("Mask", 0.15f, 0.85f);
    // Relative to the mask, not the head: 1.12 of the mask's 0.70 is about 0.78 of the head, so
    // the face reaches slightly past the mask's edges.
    place("Mask/Image", -0.06f, 1.06f);
    place("Frame", 0, 1);
}

// Also resets the tap and the grey, which suits a head used again for another player. Call
// SetMaterialGrey after this, not before.
void PlayerHead::InitView(const std::string& avatarId, const std::string& frameId, std::function<void()> onClick) {
    SetView(avatarId, frameId);
    SetOnClickEvent(std::move(onClick));
    SetMaterialGrey(false);
}
void PlayerHead::SetView(const std::string& avatarId, const std::string& frameId) {
    Need<Image>("Mask/Image").SetSprite(Avatar(avatarId));
    Need<Image>("Frame").SetSprite(Frame(frameId));
}
void PlayerHead::SetOnClickEvent(std::function<void()> onClick) {
    auto& button = Need<Button>("");
    // Tested before the next line moves the callback away.
    button.SetEnabled(onClick != nullptr);           // one that leads nowhere leaves the tap to what it stands on
    button.OnClick(this, std::move(onClick));
}
void PlayerHead::SetMaterialGrey(bool grey) {
    for (const char* part : {"BG", "Mask/Image", "Frame"}) Need<Image>(part).material = grey ? Material("Custom/Grey") : Material();
}

void MyHead::OnEnable() {
    shown_.Renew();
    if (auto* social = FindData<SocialPlayerData>()) social->onChanged.Add(shown_, [this] { Refresh(); });
    // Draws the present choice at once; the listener tells only of later changes.
    Refresh();
}
void MyHead::Refresh() {
    if (const auto* social = FindData<SocialPlayerData>()) SetView(social->avatarIndex, social->frameIndex);
}

void IdleCatDot::OnEnable() {
    shown_.Renew();
    // Shines when no cat choice is recorded and the achievement menu is unlocked. The same check
    // runs now and at each change.
    const auto show = [this] { CommonUtils::SetCanvasShow(Object(), SocialPlayerData::IsNullShowingCat() && !storyHooks.isLocked("Achievement/AchievementMenu")); };
    if (auto* social = FindData<SocialPlayerData>()) social->onChanged.Add(shown_, show);
    show();
}

void ShowPlayerTitle(GameObject& title, const std::string& titleId) {
    const Item* item = Table<AdvBonusLoader>().Find(titleId);
    title.SetActive(item && item->itemType == ItemType::PlayerTitle);
    // Past this line item is not null, as the badge was activated only for a title that was found.
    if (!title.ActiveSelf()) return;
    title.Need<Image>().SetSprite(ResManager::GetSprite(ResType::Item_AdvBonus, item->resId));
    if (auto* name = title.Find<Text>("Name")) name->SetText(item->name);
}
