// Things that have fallen onto the road: they hop down, drift by with the ground, and are picked up by a finger that passes over them, or by
// the cats when they come near. What the full bag can't take drifts on.
#pragma once
#include <string>
#include <vector>

#include "engine/GameObject.h"

class UIAdvanture;

class AdvDrops : public Component {
public:
    void InitData(UIAdvanture& newScreen) { screen = &newScreen; }
    void OnFrame() override;
    void Spawn(const std::vector<std::string>& itemIds, Vec2 worldPlace);
    void Go(float distance);                  // the road has passed so far

private:
    struct Drop {
        Ref<GameObject> node;
        std::string id;
        bool onStage = false;                 // it lies on the ground
    };
    void Swipe(Vec2 world);
    bool PickUp(Drop& drop);
    void FlyTo(GameObject& node, const char* target);
    std::vector<Drop> drops;
    UIAdvanture* screen = nullptr;            // this is a part of it
};
