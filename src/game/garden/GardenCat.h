// A cat that lives in the garden: it idles, walks, and plays with decorations. It walks on as numbers where nobody sees it; only a cat in
// sight has an object.
#pragma once
#include <string>
#include <vector>

#include "engine/Figure.h"
#include "game/items/GardenKinds.h"

class Garden;

class GardenCat : public Living {
public:
    enum class State { idle = 0, walk, inviting, sleeping, goingPlay, jumpingPlay, playing };
    enum class AniType { idle = 0, walk, invite };
    GardenCat(Garden& garden, int id, GardenCell cell);

    const int id;
    GardenCell point;                              // the cell it stands on, was last on, or goes to for playing
    Vec2 realPos;
    float posOffsetY = 0;                          // within its cell
    State state = State::idle;
    bool showing = false;
    Ref<GameObject> transform;                     // null: out of sight

    Vec2 TransformPos() const { return transform ? transform->WorldPosition() : realPos; }
    SkeletonRenderer* Ani() const;                 // null: out of sight
    void Redress();                                // it has other clothes on
    void SetFaceRight(bool right);
    bool IsFaceRight() const;
    void SetScale(float scale);
    float Scale() const { return scale_; }

    virtual void Show(bool show);
    virtual void Update(float seconds);
    virtual void PlayAni(AniType kind);
    virtual bool IsBusy() const { return false; }  // it goes on, also while the player looks at it
    void PlayAniDependOnState();                   // walking or idle
    void ForceIdleState(float offsetY, bool setObjPos, bool withAni);
    void ForceIdleState() { ForceIdleState(posOffsetY, false, true); }
    virtual void Sleep();
    void Stand() { Loop("Idle_1"); }               // and looks at the player
    void SetAimTime(float seconds) { countingTime = aimTime = seconds; }  // until it does something else

    // --- in the player's hand ---
    bool CanBeHeld() const { return state != State::goingPlay && state != State::jumpingPlay && state != State::playing; }
    void Hang() { Loop("Walk_Stand2"); }
    void CarryTo(Vec2 place);
    virtual void LetGo(bool wasCarried);           // it has its own life again

    // Off to a decoration, to play there for so long; `isTp`: it was put there.
    void CommandGoPlay(bool isTp, GardenCell toPos, bool faceToRight, int decoId, bool isJump, float playTime, const std::string& doAni);

protected:
    void InitSkin();
    virtual void Loop(const std::string& animation);  // what it does until something else is said
    void MoveTo(Vec2 place);
    float Passed() const { return aimTime > 0 ? (aimTime - countingTime) / aimTime : 1; }

    Garden& garden_;
    float countingTime = 0, aimTime = 0;           // seconds left, of so many
    Vec2 routeFromPos, routeToPos;
    std::string looped_;

private:
    void Appear();
    void RefreshAniAndFacing();
    bool IsInSight(Vec2 place) const;
    bool CreateWalkRoute();
    std::vector<GardenCell> RandomRoute(bool& toRight) const;
    void StartSegment();
    void Rest(float seconds);
    void Walk(float seconds);
    void GoPlay(float seconds);
    void ArriveAtPlay();
    void EndPlay();
    void SayOfDeco() const;

    float scale_ = 1;
    std::vector<GardenCell> walkRoute;
    std::size_t nowRouteIndex = 0;                 // where the present part of it began
    bool isCrossMove = false;
    struct Play {
        int deco = 0;
        float time = 0;
        std::string ani;
        bool jumpsInto = false, faceToRight = false;
    } play_;
};
