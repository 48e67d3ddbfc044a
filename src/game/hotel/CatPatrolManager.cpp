/*
 * Picks random places for cats to wander to around their seat, and random successors along linked
 * dots.
 */
#include "game/hotel/CatPatrolManager.h"

#include <cmath>
#include <numbers>

#include "engine/Random.h"
#include "game/hotel/UIIndoor.h"

Vec2 CatPatrolManager::GetPatrolPos(int spawnId) const {
    constexpr float nearest = 10, farthest = 250, turn = 2 * std::numbers::pi_v<float>;
    constexpr int tries = 3000;
    const Vec2 here = uIIndoor->Seat(spawnId).Object().LocalPosition();
    for (int i = 0; i < tries; ++i) {
        const float way = Random::Range(nearest, farthest);
        const Vec2 place = here + Vec2{way * std::sin(Random::Range(0.0f, turn)), way * std::cos(Random::Range(0.0f, turn))};
        // The first place the hall accepts wins; after 3000 misses the cat goes to the middle of
        // the floor.
        if (uIIndoor->CheckPosInSafeArea(place)) return place;
    }
    return UIIndoor::middleOfFloor;
}

void PartrolDot::Fields(FieldVisitor& field) {
    field("layer", layer);
    field("nextDots", nextDots);
}
PartrolDot* PartrolDot::GetNextDot() const {
    // The upper bound is exclusive. A dot without successors gives null, so callers must check.
    return nextDots.empty() ? nullptr : nextDots[static_cast<std::size_t>(Random::Range(0, static_cast<int>(nextDots.size())))].Get();
}
