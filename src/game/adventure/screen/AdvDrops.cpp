/*
 * Carries each fallen thing from Spawn through its jump to the ground, then lets Go and Swipe
 * offer it to the run. onStage is true only between landing and pick-up, so a thing in the air
 * neither drifts nor can be taken. PickUp sends a taken thing flying to its icon, where the node
 * is destroyed; Go clears out the entries whose node is gone.
 */
#include "game/adventure/screen/AdvDrops.h"

#include <algorithm>

#include "core/Const.h"
#include "data/FMODSoundPlayer.h"
#include "engine/Canvas.h"
#include "engine/Graphic.h"
#include "engine/Pointer.h"
#include "engine/Random.h"
#include "engine/Template.h"
#include "game/adventure/screen/AdvBag.h"
#include "game/adventure/screen/UIAdvanture.h"
#include "game/items/ItemPictures.h"
#include "ui/animation/CommonAnimation.h"

// A finger that lies there picks up what drifts below it. It is looked at here: whoever listened for drags would take each press that slips from
// what has been tapped.
void AdvDrops::OnFrame() {
    if (drops.empty() || !(Pointer::Pressed() || Pointer::Held())) return;
    const Vec2 finger = Pointer::World();
    for (const GameObject* hit = Pointer::ObjectUnder(finger); hit; hit = hit->Parent())
        if (hit == Object().Parent()) return Swipe(finger);  // nothing covers the road
}

void AdvDrops::Spawn(const std::vector<std::string>& itemIds, Vec2 worldPlace) {
    for (const std::string& id : itemIds) {
        GameObject& node = *Templates::Instantiate("Adventure/Drop", &Object());
        node.SetWorldPosition(worldPlace);
        node.Need<Image>().SetSprite(ItemPictures::GetAdvBonusSpriteById(AdvPoolItem::Find(id).GetShownId()));
        drops.push_back({&node, id});
        const Vec2 from = node.LocalPosition();
        const Vec2 ground{from.x + Random::Range(-70.0f, 70.0f), Random::Range(60.0f, 170.0f) - Object().Size().y / 2};
        // The landing looks its entry up by node, since the list may have grown or shrunk during
        // the jump and a reference to the entry might no longer hold.
        Sequence(&node).Append(Tween::Jump(node, ground, 46, 2, 0.45f)).AppendCall([this, landed = &node] {
            const auto drop = std::ranges::find_if(drops, [landed](const Drop& other) { return other.node == landed; });
            if (drop != drops.end()) drop->onStage = true;
        });
    }
}

void AdvDrops::Go(float distance) {
    // On a canvas 1000 wide the cats take things left of -175, and what the run refuses is
    // destroyed beyond -540. In between, each call tries again, so room made in the bag meanwhile
    // still counts.
    const float half = Screen::CanvasSize().x / 2, line = -half * 0.35f;
    for (Drop& drop : drops) {
        if (!drop.onStage || !drop.node) continue;
        GameObject& node = *drop.node;
        node.SetLocalPosition(node.LocalPosition() - Vec2{distance, 0});
        const float x = node.WorldPosition().x;
        if (x < line && !PickUp(drop) && x < -half - 40) node.Destroy();
    }
    std::erase_if(drops, [](const Drop& drop) { return !drop.node; });
}

void AdvDrops::Swipe(Vec2 world) {
    constexpr float reach = 46;
    for (Drop& drop : drops)
        if (drop.onStage && drop.node && (drop.node->WorldPosition() - world).Length() < reach) PickUp(drop);
}

bool AdvDrops::PickUp(Drop& drop) {
    // Asked before the run takes the thing, because afterwards the recipe would no longer count as
    // new.
    const bool isNewRecipe = !AdvPoolItem::Find(drop.id).isItem && !screen->Run().HasRecipe(drop.id);
    if (!screen->Run().PickUp(drop.id)) return false;
    // Keeps a second swipe from taking it again while it flies.
    drop.onStage = false;
    const bool isMoney = drop.id == Const::GoldId, isOther = drop.id.starts_with("2_");
    FMODSoundPlayer::JustPlayOneShot(isOther ? "event:/Adventure/GetCoin" : "event:/Adventure/GetItem");
    FlyTo(*drop.node, isMoney ? "Title/Money" : isOther ? "Title/Gold" : "BagBut");
    if (isNewRecipe && !screen->Run().IsOver()) screen->Need<AdvBag>("Bag").ShowItemInfo(drop.id, true, 1);
    return true;
}
void AdvDrops::FlyTo(GameObject& node, const char* target) {
    GameObject& goal = screen->Need(target);
    Sequence(&node).Append(Tween::Scale(node, 1.6f, 0.1f)).Append(Tween::WorldMove(node, goal.WorldPosition(), 0.5f).With(Ease::InCubic)).Join(Tween::Scale(node, 0.7f, 0.5f)).AppendCall([&node, &goal] {
        CommonAnimation::DoSmallJumpAni(goal);
        node.Destroy();
    });
}
