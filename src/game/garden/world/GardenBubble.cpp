/*
 * Puts a cat's words into a pooled bubble on the garden's menu and takes them away after a while.
 * Say hushes the cat's former bubble, spawns one and starts its tweens; OnFrame keeps it over the
 * cat until the sequence ends or the cat has no body.
 */
#include "game/garden/world/GardenBubble.h"

#include <algorithm>

#include "data/FMODSoundPlayer.h"
#include "engine/RichText.h"
#include "engine/Tween.h"
#include "game/garden/Garden.h"
#include "game/garden/GardenMenu.h"
#include "ui/widgets/GOExtentionUtil.h"
#include "ui/widgets/ObjectPool.h"
#include "ui/widgets/UITools.h"

// One bubble a cat: a new line takes the place of the last one.
void GardenBubble::Say(Garden& garden, const GardenCat& cat, const std::string& text, float seconds) {
    if (text.empty()) return;
    Hush(garden, cat);
    auto& bubble = ObjectPool::Instance().SpawnUnder(garden.Menu().Need("PopBar"), "/Garden", "CatBubble").Need<GardenBubble>();
    bubble.garden_ = &garden;
    bubble.cat_ = &cat;
    bubble.Follow();
    GameObject& box = bubble.Object().Child(0);
    CommonUtils::SetTextSize(box, text);
    box.SetLocalScale(0);
    FMODSoundPlayer::JustPlayOneShot("event:/DorAderorozo/sfx_bubbleTip");
    constexpr float opening = 0.2f;
    // The time given is a lower bound: with 3 seconds asked and 5 needed for reading it stays 5,
    // plus 0.2 each for opening and closing.
    Sequence(UseOf(bubble.Object())).Append(Tween::Scale(box, 1, opening)).Wait(std::max(seconds, RichText::SecondsToRead(text))).Append(Tween::Scale(box, 0, opening)).OnComplete([&bubble] {
        ObjectPool::Instance().Unspawn(&bubble.Object());
    });
}
void GardenBubble::Hush(const Garden& garden, const GardenCat& cat) {
    // Bubbles are matched by the cat object itself, not by its id.
    for (GameObject* other : garden.Menu().Need("PopBar").Children())
        if (const auto* said = other->Get<GardenBubble>(); said && said->cat_.Get() == &cat) ObjectPool::Instance().Unspawn(other);
}
void GardenBubble::OnFrame() { Follow(); }
void GardenBubble::Follow() {
    constexpr float overHead = 3.5f;
    if (!garden_ || !cat_ || !cat_->transform) return ObjectPool::Instance().Unspawn(&Object());
    Object().SetWorldPosition(garden_->PlaceOnMenu(cat_->TransformPos() + Vec2{0, overHead * cat_->Scale()}));
}
