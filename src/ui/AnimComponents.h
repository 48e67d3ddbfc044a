// Small animations that templates attach to elements.
#pragma once
#include "engine/Graphic.h"
#include "engine/Tween.h"

// Slides a panel between its shown and its hidden place on one axis.
class DoShowHideAnimUtil : public Component {
public:
    bool IsHorizontal = true;
    float HideAnchorPos = 0, ShowAnchorPos = 0;
    float AnimSpeed = 2;                     // a slide lasts 0.2 s times this
    void Fields(FieldVisitor& field) override;
    void QuickHideOrShow(bool isShow);
    void DOUIShowOrHide(bool isShow);        // one that still runs jumps to its end first

private:
    Vec2 Place(bool isShow) const;
    Sequence Seq;
};

// Plays a row of pictures on its image.
class DoSerieAnim : public Component {
public:
    enum class AnimType { Yoyo = 0, Restart = 1, OneTime = 2 };
    AnimType MyAnimType = AnimType::Restart;
    std::vector<SpritePtr> anim;
    float speed = 1;                         // pictures a second
    bool PauseAnim = false;
    void Fields(FieldVisitor& field) override;
    void OnFrame() override;
    void StartOneTime();
    void ResetOneTime();                     // its first picture, at rest

private:
    void Show(int index);
    float curNum = 0;
};

class LightAnim : public Component {         // glows
public:
    void OnEnable() override;
    void OnDisable() override { sequence.Kill(true); }

private:
    Sequence sequence;
};

class IconRotate : public Component {        // spins
public:
    float rotSpeed = 1;                      // degrees a frame of 60 a second
    void Fields(FieldVisitor& field) override { field("rotSpeed", rotSpeed); }
    void OnFrame() override;
};

class SimpleMovementUtil : public Component {  // goes from one place to another, again and again
public:
    Vec2 StartAnchorPos, EndAnchorPos;
    float duration = 1;
    void Fields(FieldVisitor& field) override;
    void OnStart() override;
};
