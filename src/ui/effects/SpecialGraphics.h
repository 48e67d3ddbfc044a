// Graphics that differ from the usual ones in one thing.
#pragma once
#include <vector>

#include "engine/Renderer.h"
#include "engine/Text.h"

// A label whose lines stand as columns, read downwards and from right to left.
class VerticalText : public Text {
public:
    bool IsVirtical = true;
    void Fields(FieldVisitor& field) override;
    void OnCreate() override;
    bool Spills() const override;

private:
    Vec2 Place(int index) const;          // the middle of that character
};

// A picture in a card: its corners are round.
class RoundImage : public Image {
public:
    float round = 14;
    void Fields(FieldVisitor& field) override;
    void Draw(Painter& painter) override;
};

// An image that is touched within its outline only.
class CustomButtonAreaMashedImage : public Image {
public:
    std::vector<Vec2> _polygon;           // in the node's space; a template gives "x y, x y, …"
    void Fields(FieldVisitor& field) override;
    bool Hit(Vec2 point) const override;
};

// An image that is touched where it can be seen.
class AlphaButtonClikeMash : public Image {
public:
    bool Hit(Vec2 point) const override;

private:
    mutable SpritePtr read;               // whose pixels these are
    mutable Bitmap pixels;
};

// Takes touches, and can't be seen.
class NonDrawGraphic : public Graphic {};

// On a node that is lifted out of its place: the clip above it counts there too.
class ClipProxy : public Component {
public:
    void Draw(Painter& painter) override;
    void DrawAfter(Painter& painter) override;

private:
    bool clips_ = false;
};
