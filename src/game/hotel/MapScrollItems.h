// Decorations that ride on a scrolling map. What leaves it at one end comes back at the other, so that the map seems endless.
#pragma once
#include "engine/GameObject.h"
#include "engine/Sprite.h"

class ScrollView;

class MapScrollItems : public Component {
public:
    void Fields(FieldVisitor& field) override;
    void OnFrame() override;
    virtual void InitData();                           // the first call counts
    virtual void RefreshResource(bool /*goRight*/) {}  // it has come back, at the right end when true
    void RefreshKeepDistance();                        // its screen has moved it

private:
    void CalculateTransformPos();
    void Wrap();
    Ref<ScrollView> ScrollPad;
    bool isHorizontalMove = true;
    float LeftSelfSizeTransform = 0, RightSelfSizeTransform = 0;  // the ends, in its own sizes from the centre; 0: the two below
    float LeftTransformPos = 0, RightTransformPos = 0;            // the ends, in its parent
    Vec2 CenterPos;
    Vec2 keepDistance;                                 // from the map's content. A screen that opens is flat in the world
    bool IsInit = false;
};

class CommonScrollItem : public MapScrollItems {
public:
    enum class CommonScrollItemType { Static = 0, Random = 1 };
    void Fields(FieldVisitor& field) override;
    void InitData() override;
    void RefreshResource(bool goRight) override;       // another of its pictures

private:
    CommonScrollItemType ScrollItemType = CommonScrollItemType::Static;
    std::vector<SpritePtr> rescoures;
};
