// An icon on its way to where it is counted: along a curve, in game time. It hides itself when it arrives.
#pragma once
#include "engine/GameObject.h"

// How a swarm of icons flies: each takes its own time and its own curve. Seconds; canvas units to either side of the straight way.
struct FlightRange {
    float AniTime = 0, timeLength = 0;
    float minfloat = 0, floatLength = 0;
};

class IndoorFishObj : public Component {
public:
    void InitAni(float time, Vec2 p0, Vec2 p1, Vec2 p2);                  // in the world
    void InitAni(const FlightRange& range, Vec2 from, Vec2 to);           // by chance
    void CloseAni();                                                      // stops and hides, without arriving
    void OnFrame() override;

protected:
    virtual void OnFinish() {}

private:
    float aniTime = 0, nowTime = 0;
    Vec2 p0, p1, p2;
    bool active = false;
};
