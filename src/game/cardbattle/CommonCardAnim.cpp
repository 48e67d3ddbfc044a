/*
 * Builds the tween sequences for cards that flip, are dealt, get thrown away or fight. Dealing and
 * throwing leave the card in the hand alone: Fly takes a copy from the pool, gives it that card's
 * sprites, and the sequence moves the copy across a layer. Dealt copies return to the pool at the
 * end of their sequence. Flips and fights instead add tweens to the caller's sequence and act on
 * the very cards passed in. Which side of a card is seen depends on the x scale of its Face and
 * Back children.
 */
#include "game/cardbattle/CommonCardAnim.h"

#include "core/TextTools.h"
#include "data/ResManager.h"
#include "engine/Figure.h"
#include "ui/widgets/ObjectPool.h"

namespace {
constexpr const char* AnimPrefPath = "/Adventure/CardGame";
constexpr Color shade{0.5f, 0.5f, 0.5f, 1};
}  // namespace

void CommonCardAnim::LoadCardSprites(GameObject& card, const ACard& what) {
    card.Need<Image>("Face").SetSprite(ResManager::GetSprite(ResType::Adv_Card, what.Id()));
    card.Need<Image>("Back").SetSprite(ResManager::GetSprite(ResType::Adv_Card, MyStringUtil::GetCardColorName(what.Id())));
}

void CommonCardAnim::ShowSide(GameObject& card, bool face) {
    // The hidden side is squeezed to zero width but stays active, so a flip only has to widen it
    // again.
    card.Need("Face").SetLocalScale({face ? 1.0f : 0.0f, 1});
    card.Need("Back").SetLocalScale({face ? 0.0f : 1.0f, 1});
    // Takes off the grey that BattleAnim and BattlePull leave on a face.
    card.Need<Image>("Face").color = card.Need<Image>("Back").color = Color();
    SetShown(card, true);
}
void CommonCardAnim::SetShown(GameObject& card, bool shown) {
    for (const char* side : {"Face", "Back"}) card.Need(side).SetActive(shown);
}

float CommonCardAnim::InsertFlipCardToFace(Sequence& seq, GameObject& card, float insertTime, float lastTime) {
    GameObject &face = card.Need("Face"), &back = card.Need("Back");
    // Narrowing takes 60 percent of the time and widening the rest: of 0.5 s, 0.3 s and then 0.2
    // s.
    const float turned = lastTime * 0.6f;
    seq.Insert(insertTime, Tween::ScaleX(face, 0, turned)).Insert(insertTime, Tween::ScaleX(back, 0, turned));
    seq.Insert(insertTime + turned, Tween::ScaleX(face, 1, lastTime - turned));
    return insertTime + lastTime;
}

float CommonCardAnim::InsertFlipCardToBack(Sequence& seq, GameObject& card, float insertTime, float lastTime) {
    GameObject &face = card.Need("Face"), &back = card.Need("Back");
    const float turned = lastTime * 0.6f;
    // The back gets no tween down to zero here, so it must already be narrow, as ShowSide leaves
    // it on a card lying face up.
    seq.Insert(insertTime, Tween::ScaleX(face, 0, turned));
    seq.Insert(insertTime + turned, Tween::ScaleX(back, 1, lastTime - turned));
    return insertTime + lastTime;
}

Sequence CommonCardAnim::sbShow(GameObject& button, float speed) {
    Sequence seq(&button);
    // The speed multiplies the durations, so a 2 makes this slower: 0.3 s in place of 0.15 s.
    seq.Append(Tween::ScaleY(button, 1.2f, 0.1f * speed)).Append(Tween::ScaleY(button, 1, 0.05f * speed));
    return seq.Insert(0, Tween::ScaleX(button, 1.1f, 0.1f * speed)).Insert(0.1f * speed, Tween::ScaleX(button, 1, 0.05f * speed));
}
Sequence CommonCardAnim::sbHide(GameObject& button, float speed) {
    Sequence seq(&button);
    return seq.Append(Tween::ScaleY(button, button.LocalScale().y * 1.2f, 0.05f * speed)).Append(Tween::ScaleY(button, 0, 0.1f * speed));
}

GameObject& CommonCardAnim::Fly(GameObject& layer, const GameObject& card, Vec2 place, float size, bool face) {
    GameObject& flying = ObjectPool::Instance().SpawnUnder(layer, AnimPrefPath, "Card");
    // A copy out of the pool may still have tweens from its last flight, and they would pull
    // against the new ones.
    Tweens::Kill(flying);
    for (const char* side : {"Face", "Back"}) flying.Need<Image>(side).SetSprite(card.Need<Image>(side).sprite);
    ShowSide(flying, face);
    flying.SetLocalScale(size);
    flying.SetRotation(0);
    flying.SetWorldPosition(place);
    return flying;
}
void CommonCardAnim::ClearAnimObject(GameObject& layer) {
    for (GameObject* flying : layer.Children())
        if (flying->ActiveSelf()) ObjectPool::Instance().Unspawn(flying);
}
void CommonCardAnim::MoveTo(Sequence& seq, GameObject& flying, Vec2 place, float at, float seconds, Ease x, Ease y) {
    // The place is turned into the parent's coordinates once, when the tween is built. Separate
    // tweens for x and y let two eases bend the path.
    const Vec2 to = flying.Parent()->ToWorld().Inverse()(place);
    seq.Insert(at, Tween::LocalMoveX(flying, to.x, seconds).With(x)).Insert(at, Tween::LocalMoveY(flying, to.y, seconds).With(y));
}

void CommonCardAnim::Puff(GameObject& layer, Vec2 place) {
    GameObject& air = ObjectPool::Instance().SpawnUnder(layer, AnimPrefPath, "Air");
    air.SetWorldPosition(place);
    auto& smoke = air.Need<SkeletonGraphic>("Smoke");
    smoke.ClearTracks();
    smoke.Play(0, "animation", false);
    // Played without a loop, the animation completes once, and that hands the puff back to the
    // pool.
    smoke.complete.Set(UseOf(air), [&air] { ObjectPool::Instance().Unspawn(&air); });
}

Sequence CommonCardAnim::DealtCard(const Owner& fight, GameObject& layer, const GameObject& card, bool isCat) {
    GameObject& flying = Fly(layer, card, layer.ToWorld()({layer.GetRect().Right(), layer.GetRect().Center().y}), isCat ? CatCardSize : EnemyCardSize, false);
    // It starts upside down, so half a turn in either direction ends upright: 180 + 180 = 360, or
    // 180 - 180 = 0.
    flying.SetRotation(180);
    Sequence seq(fight);
    MoveTo(seq, flying, card.WorldPosition(), 0, DealSeconds, Ease::OutCirc, Ease::Linear);
    seq.Insert(0, Tween::RotateBy(flying, isCat ? 180.0f : -180.0f, DealSeconds).With(Ease::Linear));
    return seq.AppendCall([&flying] { ObjectPool::Instance().Unspawn(&flying); });
}
Sequence CommonCardAnim::DealtCard(const Owner& fight, GameObject& layer, const GameObject& card, bool isCat, Vec2 from) {
    Puff(layer, from);
    GameObject& flying = Fly(layer, card, from, 0, false);
    flying.SetRotation(180);
    const float size = isCat ? CatCardSize : EnemyCardSize;
    Sequence seq(fight);
    // The three steps last 0.35 + 0.1 + 0.05 = 0.5 s, so the flight inserted at 0.5 begins when
    // the card has its final size, and the whole takes 1 s.
    seq.Append(Tween::Scale(flying, size * 1.2f, 0.35f)).Append(Tween::Scale(flying, size * 0.85f, 0.1f)).Append(Tween::Scale(flying, size, 0.05f));
    MoveTo(seq, flying, card.WorldPosition(), 0.5f, 0.5f, Ease::OutCirc, Ease::InBack);
    seq.Insert(0.5f, Tween::RotateBy(flying, isCat ? 180.0f : -180.0f, 0.5f).With(Ease::Linear));
    return seq.AppendCall([&flying] { ObjectPool::Instance().Unspawn(&flying); });
}

Sequence CommonCardAnim::ThrowOneCard(const Owner& fight, GameObject& layer, const GameObject& card) {
    Puff(layer, card.WorldPosition());
    GameObject& flying = Fly(layer, card, card.WorldPosition(), EnemyCardSize, true);
    Sequence seq(fight);
    seq.Append(Tween::Scale(flying, EnemyCardSize * 1.6f, 0.3f)).Append(Tween::Scale(flying, EnemyCardSize * 0.82f, 0.22f));
    // After 0.82 s the copy has shrunk to nothing but is still spawned; ClearAnimObject takes it
    // back.
    return seq.Append(Tween::Scale(flying, EnemyCardSize, 0.1f)).Append(Tween::Scale(flying, 0, 0.2f));
}

void CommonCardAnim::BattleAnim(Sequence& seq, GameObject& WinCard, GameObject& LostCard) {
    Image& face = LostCard.Need<Image>("Face");
    // Read before anything is appended, so the loser's tweens run beside the winner's. With a
    // start of 1 s, the loser vanishes from 1.5 to 1.6 s.
    const float start = seq.Duration();
    seq.Append(Tween::Scale(WinCard, 1.35f, 0.3f).With(Ease::OutCirc)).Append(Tween::Scale(WinCard, 1, 0.2f).With(Ease::InOutBack));
    seq.Insert(start, Tween::Scale(LostCard, 0.8f, 0.3f)).Insert(start, Tween::Colour(face, shade, 0.3f)).Insert(start + 0.5f, Tween::Scale(LostCard, 0, 0.1f));
}
void CommonCardAnim::BattlePull(Sequence& seq, GameObject& Card1, GameObject& Card2) {
    // Read once for both cards: each insert can lengthen the sequence, and the second card would
    // otherwise begin after the first.
    const float start = seq.Duration();
    for (GameObject* card : {&Card1, &Card2}) {
        seq.Insert(start, Tween::Scale(*card, 0.8f, 0.3f)).Insert(start, Tween::Colour(card->Need<Image>("Face"), shade, 0.3f));
        seq.Insert(start + 0.3f, Tween::Scale(*card, 0, 0.1f));
    }
}
