// What is small and crosses the road in three lanes: mice that run at the cats, gophers that look out of the ground, and harmless things
// that lie about. Places are units from the middle of the screen, to the right and up.
#pragma once
#include <functional>
#include <string>
#include <vector>

struct MiniEnemy {
    enum class Kind { Stuff, Mouse, Gopher };
    enum class State { Coming, Waiting, Throwing, Leaving, Fled, Dashing };
    static constexpr int EquipedMouse = 3, SinMouse = 4, BoomerGopher = 5, StoneGopher = 6;

    int key = 0, id = 0, lane = 0, life = 1;      // `key`: another for each that ever comes
    Kind kind = Kind::Stuff;
    State state = State::Coming;                  // a gopher that comes is still under the ground
    float x = 0, y = 0, seconds = 0;              // in this state
    bool IsInvalid() const { return state != State::Coming && state != State::Waiting; }  // it can do no more, nor be touched
};

class MiniEnemiesSpawn {
public:
    static constexpr int Lanes = 3;
    static constexpr float HitX = -154, GopherX = 300, ThrowSeconds = 0.8f, GopherSeconds = 3, LeaveSeconds = 0.7f;

    std::function<void()> hurt;                   // one has hit the cats
    float width = 1024;                           // of the screen

    void Reset();
    void ActiveSpawn(const std::vector<int>& round);         // a wave
    void ActiveRoadObsSpawn(const std::vector<int>& round);  // what lies before it
    void Go(float seconds, float groundSpeed);
    void Click(int key);
    const std::vector<MiniEnemy>& All() const { return all; }

private:
    // Comes one after the other, never twice in a row in the same lane.
    struct Series {
        std::vector<int> ids;
        std::size_t next = 0;
        float span = 0, timer = 0;
        int lane = -1;
        bool Pass(float seconds);                 // the next one is due
    };
    void Spawn(Series& series, MiniEnemy::Kind kind);
    void Move(MiniEnemy& enemy, float seconds, float groundSpeed);
    void MoveMouse(MiniEnemy& enemy, float seconds);
    void MoveGopher(MiniEnemy& enemy, float seconds, float groundSpeed);
    void Attack();                                // all gophers that wait
    bool IsGone(const MiniEnemy& enemy) const;
    std::vector<MiniEnemy> all;
    Series animals, stuff;
    int lastKey = 0;
    float gopherTimer = 0;                        // one for all of them: each that waits lets it run faster
};
