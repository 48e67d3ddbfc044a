// Animals that hid on the road and come along: each drops down, runs to a free place beside the cats and walks with them. Where all ten
// are taken, it runs on and is gone.
#pragma once
#include <array>
#include <vector>

struct AnimalFriend {
    enum class State { Dropping, Running, Stepping, Seated };
    int key = 0, seat = -1, lane = 0;              // no seat: -1
    State state = State::Dropping;
    float x = 0, height = 0, seconds = 0;          // above its lane; in this state
    float dropsFrom = 0;
    bool isRight = false;                          // it looks that way
};

class AnimalFriends {
public:
    static constexpr int MaxSeat = 10;
    void Reset() { all.clear(); }
    void Add(float x, float height);
    void Go(float seconds, bool isGroundPaused);   // while the road stands, they wait
    const std::vector<AnimalFriend>& All() const { return all; }

private:
    int FreeSeat() const;                          // any of them; -1: none
    static void Move(AnimalFriend& animal, float seconds);
    std::vector<AnimalFriend> all;
    int lastKey = 0;
};
