// Elements that take their size or place from another one.
#pragma once
#include "engine/Controls.h"
#include "engine/Layout.h"

// Covers its parent, or the whole screen, in its own proportions; what is listed keeps its place on it.
class FitSizeBg : public Component {
public:
    void Fields(FieldVisitor& field) override;
    void OnStart() override { Refresh(); }
    void Refresh();

private:
    bool fitParent = false;
    Vec2 imageSize{1024, 1024};
    std::vector<Ref<GameObject>> posFitGroup, scaleFitGroup;
    std::vector<Vec2> places;                     // of the first, at scale 1
};

// Hands its own size on.
class FitSizeWithObj : public Component {
public:
    void Fields(FieldVisitor& field) override { field("fitObj", fitObj); }
    void OnEnable() override { OnResize(); }
    void OnResize() override;

private:
    std::vector<Ref<GameObject>> fitObj;
};

// Keeps its element exactly over another one, which lives elsewhere in the tree.
class AutoSetMaskImg : public Component {
public:
    Ref<GameObject> sourceNode;
    void Fields(FieldVisitor& field) override { field("sourceNode", sourceNode); }
    void OnLateFrame() override { OnPoiChange(); }
    void OnPoiChange();                           // at once
};

// Keeps a copy of another element under itself, exactly over it.
class AuthSetObjSizeWithCloneObj : public Component {
public:
    Ref<GameObject> sourceNode;                   // none: no copy
    void Fields(FieldVisitor& field) override { field("sourceNode", sourceNode); }
    void OnLateFrame() override { cloneNode(); }
    GameObject* cloneNode();

private:
    Ref<GameObject> _cloneNode, copied;
};

// As wide as its row once that holds more than a few; else of a fixed width.
class AutoSetContentSizeFitter : public ContentFit {
public:
    float baseWidth = 423.85f;
    int openFitterChildrenCount = 4;
    void Fields(FieldVisitor& field) override;
    void Arrange() override;
};

// A text box that keeps its height until its text needs more.
class AutoSetContentSize : public ContentFit {
public:
    void OnCreate() override;
    void Arrange() override;

private:
    float maxHeight = 0;                          // of the design
};

// A board no higher than what its lists hold, and never lower than `least`. While it is open it only grows, unless the phone is
// folded: a filter moves nothing from under the finger.
class BoardAsHighAsLists : public Component {
public:
    void Fields(FieldVisitor& field) override;
    void OnEnable() override;
    void OnLateFrame() override;

private:
    std::vector<Ref<ScrollView>> lists;           // those on show count
    float least = 320;
    float saved_ = 0;                             // lower than the template says
    Vec2 screen_;
    bool isNew_ = true;
};
