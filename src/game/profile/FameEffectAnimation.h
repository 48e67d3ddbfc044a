// The great moment of a new level of fame: the sky opens, a cat bounces, stars fly, the rewards wobble.
#pragma once
#include <string>
#include <vector>

#include "engine/Tween.h"
#include "game/items/RewardItem.h"

class FameEffectAnimation : public Component {
public:
    float commonSpeed = 0.4f;                            // seconds; every time below is a multiple
    float pixelPerUnit = 100;                            // of the number's hops
    void Fields(FieldVisitor& field) override;
    void OnCreate() override;
    void Init(int lv, const std::vector<RewardItem>& rewards);
    void Close();                                        // nothing happens when it isn't shown

private:
    struct Step {
        Vec2 size;
        float beats;
    };
    Sequence Play(const char* part, float start, const std::vector<Step>& steps);
    Sequence Wobble(const char* part, float start);
    void ShowLevel(int lv);
    void ShowRewards(const std::vector<RewardItem>& rewards);
    void FlyStar(const char* star, float peak, float rest, Vec2 firstWay, Vec2 secondWay, float firstTurn, float secondTurn, float leaves);
    void Start();
    void ShareInfoBtn() const;
    Life show_;                                          // all that moves belongs to it
    std::string bgm_;                                    // what was playing before
};

// Shows the hotel's level, and leads to the hub.
class ShowFameComponent : public Component {
public:
    void OnCreate() override;

private:
    void RefreshData() const;
};
