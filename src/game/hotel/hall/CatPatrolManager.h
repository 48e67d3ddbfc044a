// Where the hall's cats walk to, and the points of paths that are laid out in its template.
#pragma once
#include <cstdint>
#include <vector>

#include "engine/GameObject.h"

class UIIndoor;

class CatPatrolManager : public Component {
public:
    void InitData(UIIndoor& view) { uIIndoor = &view; }
    Vec2 GetPatrolPos(int spawnId) const;         // somewhere near the cat of that seat, on the free floor

private:
    bool IsFree(int spawnId, Vec2 place) const;
    Ref<UIIndoor> uIIndoor;
};

// A point of the guests' way through the hall.
struct PatrolDots {
    std::uint8_t dotId = 0, layer = 0, type = 0;
    std::vector<std::uint8_t> connectedDots;
};

// The same as a node of a template.
class PartrolDot : public Component {
public:
    int layer = 0;
    std::vector<Ref<PartrolDot>> nextDots;
    void Fields(FieldVisitor& field) override;
    PartrolDot* GetNextDot() const;               // one of them; null at the end of the way
    Vec2 GetPos() const { return Object().LocalPosition(); }
};
