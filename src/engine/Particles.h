// Many small pictures that fly off, turn and fade: confetti, sparks, a glow. The template says how. And what moves may draw a trail.
#pragma once
#include <vector>

#include "engine/Graphic.h"

class Particles : public Graphic {
public:
    SpritePtr sprite;
    bool playing = true;             // from the first frame on
    bool looping = true;
    float duration = 1;              // seconds of each round
    float rate = 10;                 // new ones a second
    int burst = 0;                   // at once, at the beginning of each round
    float life = 1;                  // seconds, each up to a quarter more or less
    Vec2 area;                       // where they begin, around the middle
    float direction = 90, spread = 30;  // degrees: 90 is up
    float speed = 100;               // units a second, each down to a half less
    float gravity = 0;               // units a second, a second; downwards
    float spin = 0;                  // degrees a second, either way
    float startSize = 20, endSize = 20;
    Color endColor{1, 1, 1, 0};      // what the colour has been multiplied with at the end
    std::vector<Color> colors;       // each takes one of them; none: the graphic's colour
    void Fields(FieldVisitor& field) override;
    void OnFrame() override;
    void Draw(Painter& painter) override;

    // Each with all particles below it.
    void Play();                     // anew when it has ended
    void Stop();                     // what flies goes on to its end
    void Clear();
    bool Playing() const { return playing || !flying.empty(); }

private:
    struct One {
        Vec2 place, speed;
        float angle, spin, age, life;
        Color color;
    };
    void Emit();
    float time = 0, owed = 0;
    bool started = false;            // the burst of this round has come
    std::vector<One> flying;
};

// A ribbon behind an object that moves: as wide as said at the object, nothing at its end.
class Trail : public Graphic {
public:
    float time = 0.3f;               // seconds until it has followed
    float width = 30;
    void Fields(FieldVisitor& field) override;
    void OnEnable() override { Clear(); }
    void OnLateFrame() override;
    void Draw(Painter& painter) override;
    void Clear() { places.clear(); }

private:
    struct Place {
        Vec2 world;
        float age;
    };
    std::vector<Place> places;       // the oldest first
};
