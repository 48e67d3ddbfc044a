// How the pages of the collection book move: things slide or pop in one after another, and swing a little too far first.
#pragma once
#include "engine/Tween.h"

namespace BookMotion {
// All times in seconds. The object comes from that far away to where it stands now; the place it rests at is the template's.
void SlideIn(Sequence& sequence, GameObject& object, Vec2 away, float start, float seconds, float over = 0.08f);  // so much of the way too far
void PopIn(Sequence& sequence, GameObject& object, float start, float frame);   // in breadth: a card
void Unfold(Sequence& sequence, GameObject& panel, float start, float frame, float swing = 0.1f);   // in height: a page
}  // namespace BookMotion
