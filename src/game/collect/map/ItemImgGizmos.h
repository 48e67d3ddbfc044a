// A cell of the map editor: its number on the train's track.
#pragma once
#include "engine/Text.h"

class ItemImgGizmos : public Component {
public:
    int trainIndex = -1;                                 // -1: it lies on none
    void InitData() {
        trainIndex = -1;
        DrawCount(-1);
    }
    void DrawCount(int count) {
        if (count != -1) trainIndex = count;
        Need<Text>("Count").SetText(count == -1 ? "" : std::to_string(count));
    }
};
