// A button that hides a set of elements and shows them again. Meanwhile it can't be seen itself, but still be pressed.
#pragma once
#include <vector>

#include "engine/GameObject.h"

class Button;

class UIHider : public Component {
public:
    void Fields(FieldVisitor& field) override;
    void OnCreate() override;

private:
    void OnHideUI();
    std::vector<Ref<GameObject>> UIList;
    Ref<Button> button;  // else the element's own
    bool hide = false;
};
