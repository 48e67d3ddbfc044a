/*
 * Finds the next place for a cat by drawing points around it until one lies on the free floor, and
 * picks the next dot of a laid out path at random.
 */
#include "game/hotel/hall/CatPatrolManager.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/Random.h"
#include "game/hotel/UIIndoor.h"

// Cats keep a little distance, where there is room.
bool CatPatrolManager::IsFree(int spawnId, Vec2 place) const {
    constexpr float distance = 110;
    // Empty seats don't count, nor does the cat's own, which would otherwise rule out every place
    // within 110 of where it stands.
    return std::none_of(uIIndoor->indoorSpawnDic.begin(), uIIndoor->indoorSpawnDic.end(), [&](const auto& seat) {
        return seat->CurrentCatId && seat->SpawnId != spawnId && (seat->Object().LocalPosition() - place).Length() < distance;
    });
}

Vec2 CatPatrolManager::GetPatrolPos(int spawnId) const {
    constexpr float nearest = 10, farthest = 250, turn = 2 * std::numbers::pi_v<float>;
    constexpr int tries = 3000;
    const Vec2 here = uIIndoor->Seat(spawnId).Object().LocalPosition();
    for (int i = 0; i < tries; ++i) {
        const float way = Random::Range(nearest, farthest);
        const Vec2 place = here + Vec2{way * std::sin(Random::Range(0.0f, turn)), way * std::cos(Random::Range(0.0f, turn))};
        // Tries 0 to 1500 also demand distance from the other cats. From 1501 on the floor alone
        // decides, so a crowded room still yields a place.
        if (uIIndoor->CheckPosInSafeArea(place) && (i > tries / 2 || IsFree(spawnId, place))) return place;
    }
    return UIIndoor::middleOfFloor;
}

void PartrolDot::Fields(FieldVisitor& field) {
    field("layer", layer);
    field("nextDots", nextDots);
}
PartrolDot* PartrolDot::GetNextDot() const {
    return nextDots.empty() ? nullptr : Random::Any(nextDots).Get();
}
