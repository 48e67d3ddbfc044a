// What darkens the screen behind a pop-up. Only the front-most one is seen: those below it fade as it comes, and take touches all the same.
#pragma once
#include "engine/GameObject.h"

class Veil : public Component {
public:
    bool alone = false;                                  // the pop-ups below hide, too, until this one closes
    static constexpr float Dark = 0.72f;
    static void Find(GameObject& menu);                  // each plain picture in the veil's colour that a menu lays over the screen is one
    void Fields(FieldVisitor& field) override;
    void OnEnable() override;
    void OnDisable() override;
    float Faded(float above) const override;

private:
    friend class Veiled;
    float Strength() const;                              // as drawn, were it the only one
};

// What stands before a veil of its own: a pop-up, or a window within a page.
class Veiled : public Component {
public:
    float Faded(float above) const override;
};
