// The line at the hotel's door. How long it is, and how fast it moves, says how popular the hotel is.
//
// Places are nodes below "PosList": "0" is the door, "1" and up stand behind it, guests come out at "-1" and leave at "-2". They walk
// to the right.
#pragma once
#include <string>
#include <vector>

#include "engine/GameObject.h"

class CustomerQueueManager;
class SkeletonGraphic;

enum class State_StreetQueueCustomer { UnCreate, Create, Stand, Move, Enter, Indoor, Out, Rating, Leave };

class StreetQueueCustomer : public Component {
public:
    using State = State_StreetQueueCustomer;
    void InitData(CustomerQueueManager& queue, int place, int customType, float walkSpeed, int mood);
    void SetState(State next);
    void UpdateData(float seconds);
    void ForceMove(int place);             // now, whatever is there
    int CurrPosId() const { return currPosId; }
    bool InLine() const { return state != State::UnCreate && currPosId >= 0 && !isInside; }

private:
    bool TryMove();                        // to the place ahead, when that is free
    void DoMove(float seconds);
    void Arrive();
    void AfterStanding();
    void Scale(Vec2 from, Vec2 to, std::function<void()> then);
    std::string WalkAnimation() const;

    Ref<CustomerQueueManager> queue;
    Ref<SkeletonGraphic> figure;
    State state = State::UnCreate;
    Life step, size;                       // of the present state; while it grows or shrinks
    std::string IdleAnim;                  // this one's way to wait
    int currPosId = 0, nextPosId = 0, grade = 0;
    float speed = 0, startPosX = 0, indoorTime = 0;
    bool isCallOtherMove = false, isInside = false;
};

class CustomerQueueManager : public Component {
public:
    void Enabled();                        // the street is seen: a popular hotel has a line already
    void OnFixedStep() override;

    float GetPosX_Queue(int place) const;  // 0 where there is none
    int NextNumber() { return next_++; }   // of those who have come
    bool CheckPosEmpty(int place) const { return !At(place); }
    void OnCustomerMove(int place);        // somebody has gone half the way from there
    void OnCustomerEnter();
    void OnCustomerLeave(StreetQueueCustomer& guest);
    bool canEnter = true;                  // the door lets one in
    std::vector<Ref<StreetQueueCustomer>> customers;

private:
    StreetQueueCustomer* At(int place) const;
    StreetQueueCustomer* CreateCustomer(int place);
    void TryCreateCustomer();
    int GetCurrentQueueLenth() const;
    float timer_Create = 0, timer_Enter = 0;
    int next_ = 0;
};
