// Remembers how an object and all below it stood, and puts a used instance back.
#pragma once
#include <vector>

#include "engine/GameObject.h"

class OfflineData : public Component {
public:
    void OnCreate() override { BindData(); }  // as its template has it
    void BindData();
    void ResetProp();   // what was added since is destroyed, unless the object manager made it

private:
    struct Point {
        Ref<GameObject> node;
        int childCount;
        bool active;
        Vec2 anchorMin, anchorMax, pivot, position, sizeDelta, scale;
        float rotation;
    };
    std::vector<Point> m_AllPoint;
};
