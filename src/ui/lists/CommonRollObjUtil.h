// An endless band of copies of its first child, moving across its rectangle: scenery behind a screen.
#pragma once
#include "engine/GameObject.h"

class CommonRollObjUtil : public Component {
public:
    bool isPlay = true;
    void Fields(FieldVisitor& field) override;
    void OnStart() override;
    void OnFrame() override;

private:
    void Supply(bool upright);
    void Retire(GameObject& item) const;
    GameObject& FreeItem();
    Vec2 speed;                                   // units a second: right, up
    Vec2 spacing;                                 // added to the place of the next item
    Vec2 preCheck;                                // moves the edge at which a gap counts
    std::vector<Ref<GameObject>> allRollObjList;  // those switched off are free
};
