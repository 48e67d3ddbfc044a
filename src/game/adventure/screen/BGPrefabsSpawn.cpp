/*
 * Builds the land for a level in Show and moves it in Go, which takes whatever has left on the
 * left round to the right end of its row. A block of scenery that comes round gets a new draw of
 * which items are awake. A tap on an awake item puts it to sleep, wakes what it links to and is
 * then passed on through the land's own onTap. Show must come before Go, since the draw reads the
 * level data whose address Show keeps; that data has to outlive its use here.
 */
#include "game/adventure/screen/BGPrefabsSpawn.h"

#include <algorithm>
#include <array>

#include "engine/Canvas.h"
#include "engine/Random.h"
#include "engine/Template.h"
#include "engine/Tween.h"
#include "game/adventure/AdvManager.h"
#include "ui/animation/CommonAnimation.h"
#include "ui/widgets/MyButton.h"

// --- things beside the road ---

void InteractableItem::Fields(FieldVisitor& field) {
    field("type", Interact_Item_Type);
    field("pool", PoolId);
    field("link", LinkTo);
    field("hint", Hint_Anim_Type);
    field("click", Click_Anim_Type);
    field("clickTo", ClickAnimVal);
    field("full", SpawnHasItem);
    field("empty", SpawnHasNoItem);
}
void InteractableItem::OnCreate() {
    constexpr float soonest = 1.5f, latest = 2;
    // sec starts full, so an awake item hints at its first Go; after that it waits its own span,
    // which keeps neighbours out of step.
    sec = animTimeSpan = Random::Range(soonest, latest);
    auto& button = Need<MyButton>("");
    button.atPress = true;                    // it passes by
    button.OnClick(this, [this] { Tap(); });
}

void InteractableItem::Go(float seconds) {
    // The time is added in the last condition, so it stands still for an item that sleeps or has
    // no hint.
    if (!isActive || Hint_Anim_Type == HintAnimType::None || (sec += seconds) < animTimeSpan) return;
    sec = 0;
    Hint();
}
void InteractableItem::Hint() {
    GameObject& item = Object();
    constexpr float angle = 7, beat = 0.09f;
    if (Hint_Anim_Type == HintAnimType::Shake || Hint_Anim_Type == HintAnimType::Rotation) {
        // The swing from 7 to -7 is twice as wide as the first one and gets two beats; the last
        // step brings the item upright again.
        Sequence(this).Append(Tween::Rotate(item, angle, beat)).Append(Tween::Rotate(item, -angle, 2 * beat)).Append(Tween::Rotate(item, angle / 2, beat)).Append(Tween::Rotate(item, 0, beat));
    } else {
        Sequence(this).Append(Tween::Scale(item, 1.1f, 0.12f)).Append(Tween::Scale(item, 0.95f, beat)).Append(Tween::Scale(item, 1, 0.1f));
    }
}

void InteractableItem::Fade(float alpha, float seconds) {
    auto& look = Object().GetOrAdd<CanvasGroup>();
    // Switched at once and not at the end of the fade, so a vanishing item no longer catches the
    // finger.
    look.blocksRays = alpha > 0;
    if (seconds > 0) Sequence(this).Append(Tween::Alpha(look, alpha, seconds));
    else look.alpha = alpha;
}

// A friend's den is seen all the time; whoever hides it must be touched first.
void InteractableItem::OnAwake(bool active) {
    isActive = active;
    // Tweens go first, or one still running could overwrite the values set below.
    Tweens::Kill(Object());
    Object().SetLocalScale(1);
    Object().SetRotation(0);
    if (home) Object().SetAnchoredPosition(*home);
    if (Interact_Item_Type == InteractType::Spawn) Need<Image>("").SetSprite(active ? SpawnHasItem : SpawnHasNoItem);
    if (Interact_Item_Type == InteractType::Consumption || Interact_Item_Type == InteractType::Link) Fade(active ? 1 : 0, 0);
}

void InteractableItem::Tap() {
    if (!isActive) return;
    isActive = false;
    // Noted before the click animation moves the item; OnAwake puts it back here.
    home = Object().AnchoredPosition();
    if (LinkTo) LinkTo->OnAwake(true);
    if (Interact_Item_Type == InteractType::Spawn) Need<Image>("").SetSprite(SpawnHasNoItem);
    if (Interact_Item_Type == InteractType::Consumption || Interact_Item_Type == InteractType::Link) ClickAnim();
    else CommonAnimation::DoSmallJumpAni(Object());
    onTap.Raise(*this);
}
void InteractableItem::ClickAnim() {
    constexpr float seconds = 0.3f;
    if (Click_Anim_Type == OnClickAnimType::Move || Click_Anim_Type == OnClickAnimType::MoveAndFade) Sequence(this).Append(Tween::MoveBy(Object(), ClickAnimVal, seconds));
    if (Click_Anim_Type == OnClickAnimType::Rotate) Sequence(this).Append(Tween::RotateBy(Object(), ClickAnimVal.x, seconds));
    // Kinds other than plain Move and Rotate end in a fade, None included.
    if (Click_Anim_Type != OnClickAnimType::Move && Click_Anim_Type != OnClickAnimType::Rotate) Fade(0, seconds);
}

// --- the land ---

namespace {
// Pictures overlap a little, so that no seam shows.
float WidthOf(const GameObject& block) { return block.Size().x - (block.Get<Image>() ? 4.0f : 0); }
}  // namespace

void BGPrefabsSpawn::Show(const AdvManager& newData) {
    data = &newData;
    const std::string folder = "Advanture/" + data->CurLevel().english + "/";
    Need<Image>("Sky").SetSprite(Pictures::Find(folder + "back"));
    Need("Far").SetActive(data->CurLevel().haveMiddleView);
    Fill(Need("Far"), folder + "far");
    Fill(Need("Ground"), folder + "road");
    GameObject &blocks = Need("Blocks"), &ground = Need("Ground");
    // If the blocks are on the wrong side of the ground in the order of siblings, they take over
    // the ground's place.
    if ((blocks.SiblingIndex() > ground.SiblingIndex()) != data->CurLevel().stuffOnGround) blocks.SetSiblingIndex(ground.SiblingIndex());
    // Destroyed at once, so that Pass doesn't count old blocks when it works out the length of the
    // row.
    for (GameObject* old : blocks.Children()) old->DestroyNow();
    constexpr int count = 4;
    for (int i = 0; i < count; ++i) {
        GameObject& block = *Templates::Instantiate("Adventure/" + data->CurLevel().english + "_" + std::to_string(i + 1), &blocks);
        block.SetAnchoredPosition({(static_cast<float>(i) - 1) * block.Size().x, 0});
        for (InteractableItem* item : block.GetInChildren<InteractableItem>())
            item->onTap.Add(this, [this](InteractableItem& tapped) { onTap.Raise(tapped); });
        RefreshSpawn(block);
    }
}
void BGPrefabsSpawn::Fill(GameObject& row, const std::string& picture) const {
    const auto tiles = row.Children();
    for (std::size_t i = 0; i < tiles.size(); ++i) {
        tiles[i]->Need<Image>().SetSprite(Pictures::Find(picture));
        tiles[i]->SetAnchoredPosition({(static_cast<float>(i) - 1) * WidthOf(*tiles[i]), tiles[i]->AnchoredPosition().y});
    }
}

void BGPrefabsSpawn::Go(float distance, float seconds) {
    constexpr float depth = 0.25f;            // hills are far away
    GameObject& blocks = Need("Blocks");
    blocks.GetOrAdd<CanvasGroup>().blocksRays = seconds > 0;
    for (InteractableItem* item : blocks.GetInChildren<InteractableItem>()) item->Go(seconds);
    Pass(Need("Far"), distance * depth);
    Pass(Need("Ground"), distance);
    Pass(blocks, distance);
}
void BGPrefabsSpawn::Pass(GameObject& row, float distance) {
    constexpr float edge = 768;               // of the widest screen: the phone may be unfolded at any moment
    const auto blocks = row.Children();
    for (GameObject* block : blocks) {
        const float width = WidthOf(*block);
        Vec2 place = block->AnchoredPosition() - Vec2{distance, 0};
        const bool isOut = place.x + width / 2 < -edge;
        // Adding the length of the row keeps the overshoot, so no gap opens. With four blocks 800
        // wide, one at -1170 is past -768 - 400 and goes to 2030. This relies on equal widths
        // within a row.
        if (isOut) place.x += width * static_cast<float>(blocks.size());
        block->SetAnchoredPosition(place);
        if (isOut && !block->Get<Image>()) RefreshSpawn(*block);
    }
}

void BGPrefabsSpawn::RefreshSpawn(GameObject& block) {
    constexpr std::array ActiveRateByPart{0.15f, 0.2f, 0.25f, 0.4f, 0.6f};
    // Parts outside 1 to 5 take the nearest rate: 0 gives 0.15 and 9 gives 0.6.
    const float rate = ActiveRateByPart[std::clamp(AdvManager::ChoosenPartId, 1, 5) - 1];
    const auto items = block.GetInChildren<InteractableItem>();
    // Pools below 0 don't depend on the level. An item of ANIMAL_POOL never wakes by the draw,
    // only through a tap on the one that links to it.
    for (InteractableItem* item : items)
        item->OnAwake((item->PoolId < 0 || data->IsInteractable(item->PoolId)) && item->PoolId != InteractableItem::ANIMAL_POOL && Random::Range(0.0f, 1.0f) <= rate);
    // Needs its own loop: within the first one, a linked item could still be woken after it had
    // been put to sleep.
    for (const InteractableItem* item : items)
        if (item->LinkTo) item->LinkTo->OnAwake(false);
}
