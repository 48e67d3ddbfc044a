// One of the hall's seats, and the life of the cat that has it: it sits, plays, wanders about, and sleeps when it is late.
//
// `stay_` is a cat's time on the seat, `act_` what it does just now: whatever waits for the end of an act is dropped when another begins.
#pragma once
#include <functional>
#include <string>

#include "engine/Tween.h"

class SkeletonGraphic;
class UIIndoor;

class IndoorSpawn : public Component {
public:
    enum class CatState { Normal = 0, Walk, Swear, Angry, Run, PullUp, PullDown, Interacting, Aning };

    void Init(UIIndoor& view, int seatId);
    void OnFrame() override;

    int SpawnId = 0;
    int CurrentCatId = 0;                          // 0: the seat is empty
    bool isSleep = false;
    CatState curCatState = CatState::Normal, lastCatState = CatState::Normal;
    Vec2 _MyPosition() const { return Object().WorldPosition(); }

    void WelcomeNewCat();                          // whoever has the seat now
    void LoadFatCat();                             // it has grown, and shows it
    void ResetAnim();                              // the cat is free to do what it likes
    void WakeUP();
    // Plays it `loopCount` times more than once, and then goes for a walk; -1: until something else happens.
    void InsertAnim(const std::string& animation, int loopCount);

private:
    void LoadCat();
    void SetCatAnimation();
    bool CheckSleep();
    void ReadyForPatrol(bool run);
    void Face(bool left);
    void Enter(CatState state);
    void Walk();
    SkeletonGraphic& Cat() const;

    Ref<UIIndoor> view_;
    Ref<GameObject> catSpine_;
    float spineBaseScale = 1;
    int spineState = 1;                            // -1: looks to the left
    bool onceSleep = false;                        // has had its chance to fall asleep
    Vec2 aimPos;
    float speed = 0, walked_ = 0;                  // how fast the pace grows; seconds on the way
    Life stay_, act_;
};
