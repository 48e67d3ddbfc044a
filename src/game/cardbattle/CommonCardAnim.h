// How cards turn over, fly and fight. What flies is a copy on a layer above the hands, and lasts as long as its flight or its fight.
#pragma once
#include "engine/Tween.h"
#include "game/cardbattle/Cards.h"

namespace CommonCardAnim {
constexpr float EnemyCardSize = 0.52f, CatCardSize = 1;
constexpr float DealSeconds = 0.3f, SkillDealSeconds = 1;

void LoadCardSprites(GameObject& card, const ACard& what);
void ShowSide(GameObject& card, bool face);
void SetShown(GameObject& card, bool shown);             // it keeps its place meanwhile
float InsertFlipCardToFace(Sequence& seq, GameObject& card, float insertTime, float lastTime);  // its end
float InsertFlipCardToBack(Sequence& seq, GameObject& card, float insertTime, float lastTime);

// Buttons of the skill board.
Sequence sbShow(GameObject& button, float speed = 1);
Sequence sbHide(GameObject& button, float speed = 1);

// The layer's cards, each the copy of one in a hand. A place is one in the world.
GameObject& Fly(GameObject& layer, const GameObject& card, Vec2 place, float size, bool face);
void ClearAnimObject(GameObject& layer);
void MoveTo(Sequence& seq, GameObject& flying, Vec2 place, float at, float seconds, Ease x, Ease y);

// Into a hand: from beyond the screen's right edge, or out of a skill.
Sequence DealtCard(const Owner& fight, GameObject& layer, const GameObject& card, bool isCat);
Sequence DealtCard(const Owner& fight, GameObject& layer, const GameObject& card, bool isCat, Vec2 from);
// A card that leaves the enemy's hand for good.
Sequence ThrowOneCard(const Owner& fight, GameObject& layer, const GameObject& card);
void Puff(GameObject& layer, Vec2 place);

// The cards on the battlefield.
void BattleAnim(Sequence& seq, GameObject& WinCard, GameObject& LostCard);
void BattlePull(Sequence& seq, GameObject& Card1, GameObject& Card2);
}  // namespace CommonCardAnim
