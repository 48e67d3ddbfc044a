/*
 * Moves an icon along a curve set by three points, frame by frame, until its time is up. The
 * second InitAni picks a random time and bend and passes them to the first, which starts the
 * flight.
 */
#include "game/items/menus/IndoorFishObj.h"

#include "core/MyMath.h"
#include "engine/Random.h"
#include "engine/Time.h"

void IndoorFishObj::InitAni(float time, Vec2 from, Vec2 control, Vec2 to) {
    aniTime = time;
    nowTime = 0;
    p0 = from;
    p1 = control;
    p2 = to;
    active = true;
    Object().SetWorldPosition(p0);
    SetActive(true);
}

void IndoorFishObj::InitAni(const FlightRange& range, Vec2 from, Vec2 to) {
    const Vec2 way = to - from;
    const float length = way.Length(), bend = Random::Range(range.minfloat, range.minfloat + range.floatLength);
    // A quarter turn of the way, cut to length 1: (3, 4) gives (-0.8, 0.6). Without any distance
    // there is no direction, so up is taken.
    const Vec2 aside = (length > 0 ? Vec2{-way.y, way.x} * (1 / length) : Vec2{0, 1}) * (Random::Range(0.0f, 1.0f) > 0.5f ? bend : -bend);
    InitAni(Random::Range(range.AniTime, range.AniTime + range.timeLength), from, (from + to) * 0.5f + aside, to);
}

void IndoorFishObj::CloseAni() {
    active = false;
    SetActive(false);
}

void IndoorFishObj::OnFrame() {
    if (!active) return;
    nowTime += Time::Delta();
    const bool arrived = nowTime >= aniTime;
    // Held at 1 on arrival, so a long frame can't overshoot and a time of 0 is never divided by.
    Object().SetWorldPosition(MyMath::TwoBezier(arrived ? 1 : nowTime / aniTime, p0, p1, p2));
    if (!arrived) return;
    // Hidden first, so that OnFinish may start a new flight.
    CloseAni();
    OnFinish();
}
