// One of the hall's seats, and the life of the cat that has it: it sits, plays, wanders about, and sleeps when it is late. What the
// player does to it stands in IndoorSpawnTouch.cpp: it can be tapped, carried about, stroked and brushed.
//
// `stay_` is a cat's time on the seat, `act_` what it does just now: whatever waits for the end of an act is dropped when another begins.
#pragma once
#include <functional>
#include <string>

#include "engine/Pointer.h"
#include "engine/Tween.h"
#include "lib/OwnedCall.h"

class SkeletonGraphic;
enum class CatWordTriggerType;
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
    void BeHeard() const;                          // while it sleeps or runs: the hall is back
    void StandStill(bool still);                   // it stays where it is, and can be touched
    // Plays it `loopCount` times more than once, and then goes for a walk; -1: until something else happens.
    void InsertAnim(const std::string& animation, int loopCount);


    // --- touched ---
    void OnPointerDown(const PointerEvent& event) override;
    void OnPointerUp(const PointerEvent& event) override;
    void OnPointerExit(const PointerEvent&) override { StopHold(); }
    void OnPointerClick(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void NormalClick();
    void EnterSwear();
    void EnterAngry();
    void EnterRun(bool doJumpAni);
    void OnStartInteracting();                     // the toy or the brush has reached it
    void OnEndInteracting();
    void DoLoveAni(int loveNum, OwnedCall<> done = nullptr);  // hearts, and how much closer it is now

private:
    enum class Love { None, Filling, Full };
    void LoadCat();
    void SetCatAnimation();
    bool CheckSleep();
    void ReadyForPatrol(bool run);
    void Face(bool left);
    void Enter(CatState state);
    void Walk();
    SkeletonGraphic& Cat() const;

    void DoDuangAni(std::function<void()> done);   // a squash and a hop
    void SetCatAniAndSpeak(const std::string& animation, float seconds, const std::string& text);
    void Speak(CatWordTriggerType type, float seconds);
    void Run(float seconds, std::function<void()> done);
    void HearRunning(bool runs);
    void TapRunning();
    void Hold();                                   // the finger rests on it
    void StopHold();
    void EnterPullUp();
    void EndPullUp();
    void Land();                                   // what it makes of having been carried
    void FillLove();
    void AskForLove();

    Ref<UIIndoor> view_;
    Ref<GameObject> catSpine_;
    float spineBaseScale = 1;
    int spineState = 1;                            // -1: looks to the left
    bool onceSleep = false;                        // has had its chance to fall asleep
    Vec2 aimPos;
    float speed = 0, walked_ = 0;                  // how fast the pace grows; seconds on the way
    bool runs_ = false;                            // and is heard
    bool closeState = false;                       // it can't be touched: it runs
    bool duanging = false;
    bool isStill_ = false;
    double pointDownTime = 0, clickCooling = 0;    // real time; until when a running cat can't be hit again
    Vec2 lastPos;                                  // of the press
    bool onceCheck = false, holding_ = false;      // the press may still become a stroke; or the cat's flight
    float held_ = 0;                               // seconds
    Love isadding = Love::None;
    float loveSliderNum = 0;                       // seconds
    int oldMode = 0;                               // toy or brush filled that much
    Life stay_, act_, mood_;                       // mood_: how long it is angry, or runs
};

namespace IndoorManager {
void ShowFatCat(int catId);                        // it has grown, wherever it sits
}  // namespace IndoorManager
