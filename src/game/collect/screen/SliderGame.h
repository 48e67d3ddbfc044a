// After a won level: a marker sweeps along a bar, and a tap stops it. Within the zone the cat comes closer, or the chest's lock gives way;
// in the middle of it, or twice, the player has won what the level promised.
#pragma once
#include "engine/GameObject.h"
#include "engine/Routine.h"

class NewUICollectGrid;
struct ChestEventData;

// The bar, from 0 to 100.
struct SliderZones {
    int SuccessRange = 0, SSuccessRange = 0, SuccessMinValue = 0, SSuccessMinValue = 0;
    int sCheckRange = 0, ssCheckRange = 0;        // so close counts, too
    static SliderZones Draw(int level, int extraLevel);  // 1 to 7
    int Help(int value) const;                    // where a near miss is pulled to
    int Judge(int value) const;                   // -1, 1, or 3 for the middle
};

// How near the prize is. Two hits, or one in the middle; a miss after a hit takes it back, once.
struct CatchProgress {
    int CurrentStatus = 0, backToOriginCount = 2;
    void Add(int result);
    bool IsCaught() const { return CurrentStatus >= 2; }
    bool IsLost() const { return CurrentStatus < 0; }
};

class SliderGame : public Component {
public:
    void InitData(NewUICollectGrid& grid);
    Routine Play(bool isGuided = false);          // guided: the story explains it, and the first throw hits

private:
    Task<int> Stop(const SliderZones& zones, bool isGuided);  // where the player stops the marker
    Routine Throw(bool isHit, bool isCaught);
    Routine Win();
    void Describe(const std::string& text);
    const ChestEventData* story_ = nullptr;               // of this chest; null: it has none
    Ref<NewUICollectGrid> grid_;
    bool isTapped_ = false;
};
