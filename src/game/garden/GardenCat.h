// A cat that lives in the garden. It walks on as numbers where nobody sees it; only a cat in sight has an object.
#pragma once
#include <string>

#include "engine/Figure.h"
#include "game/garden/GardenKinds.h"

class Garden;

class GardenCat : public Living {
public:
    enum class State { idle = 0, walk, inviting, sleeping, goingPlay, jumpingPlay, playing };
    GardenCat(Garden& garden, int id, GardenCell cell);

    const int id;
    GardenCell point;                              // the cell it stands on
    Vec2 realPos;
    State state = State::idle;
    Ref<GameObject> transform;                     // null: out of sight

    Vec2 TransformPos() const { return transform ? transform->WorldPosition() : realPos; }
    virtual void Show(bool show);
    virtual void Update(float seconds);
    void PlayAniDependOnState();
    // Off to a decoration, to play there for so long.
    void CommandGoPlay(bool isTp, GardenCell toPos, bool faceToRight, int decoId, bool isJump, float playTime, const std::string& doAni);

protected:
    Garden& garden_;
};
