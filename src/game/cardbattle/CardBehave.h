// A card of fate: it unfolds, then floats, and only then can it be chosen.
#pragma once
#include "engine/GameObject.h"

class CardBehave : public Component {
public:
    float magnitude = 1, freq = 1;                       // how far it floats, and how fast
    void Fields(FieldVisitor& field) override;
    void OnEnable() override;
    void OnDisable() override;
    void OnFrame() override;

private:
    static constexpr float scaleSpeed = 0.2f;
    float originY = 0, step = 0;
    bool StartWave = false;
};
