// A cat in the hot spring: it rests a while, walks to another place, and rests again. The water hides its paws.
#pragma once
#include "engine/GameObject.h"

class BathMenu;
class SkeletonGraphic;

class BathCat : public Component {
public:
    void InitData(BathMenu& menu, GameObject& water);
    void ResetCat(int cat);                       // that one comes into the water
    void OnFrame() override;
    Vec2 GetPlace() const;                        // where it stands, or will stand

private:
    enum class State { Enter, Idle, Walk };
    void DoEnterAni();
    void DoIdleAni();
    void DoWalkAni();
    SkeletonGraphic& Cat() const;

    BathMenu* bathMenu = nullptr;                 // its own screen
    float baseCatScale = 1;
    int catID = 0;
    State state = State::Enter;
    Vec2 startPos, endPos;                        // of the walk
    float passed = 0, length = 0;                 // seconds, of what it does now
};
