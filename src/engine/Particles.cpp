/*
 * Sends out small pictures that move, turn and fade, and draws a ribbon behind a moving object.
 * OnFrame ages and moves what flies, drops what has lived long enough and then lets Emit add new
 * ones. Draw changes nothing in that list and works out size and colour from age alone. A trail
 * notes its object's world position in OnLateFrame, and its Draw joins those places into a mesh.
 */
#include "engine/Particles.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/Painter.h"
#include "engine/Random.h"
#include "engine/Time.h"

void Particles::Fields(FieldVisitor& field) {
    Graphic::Fields(field);
    field("sprite", sprite);
    field("playing", playing);
    field("looping", looping);
    field("duration", duration);
    field("rate", rate);
    field("burst", burst);
    field("life", life);
    field("area", area);
    field("direction", direction);
    field("spread", spread);
    field("speed", speed);
    field("gravity", gravity);
    field("spin", spin);
    field("startSize", startSize);
    field("endSize", endSize);
    field("endColor", endColor);
    field("colors", colors);
}

void Particles::Play() {
    for (Particles* one : Object().GetInChildren<Particles>()) {
        // One that still plays keeps its round; only a stopped one begins anew, with its burst.
        if (std::exchange(one->playing, true)) continue;
        one->time = one->owed = 0;
        one->started = false;
    }
}
void Particles::Stop() {
    for (Particles* one : Object().GetInChildren<Particles>()) one->playing = false;
}
void Particles::Clear() {
    for (Particles* one : Object().GetInChildren<Particles>()) one->flying.clear();
}

void Particles::Emit() {
    const float angle = (direction + Random::Range(-spread, spread)) * 3.14159265f / 180, fast = speed * Random::Range(0.5f, 1.0f);
    const auto chosen = static_cast<std::size_t>(Random::Range(0, static_cast<int>(colors.size())));
    flying.push_back({{Random::Range(-0.5f, 0.5f) * area.x, Random::Range(-0.5f, 0.5f) * area.y}, Vec2{std::cos(angle), std::sin(angle)} * fast,
                      spin == 0 ? 0 : Random::Range(0.0f, 360.0f), Random::Range(-spin, spin), 0, life * Random::Range(0.75f, 1.25f),
                      colors.empty() ? color : colors[chosen]});
}

void Particles::OnFrame() {
    const float step = Time::Delta();
    for (One& one : flying) {
        one.age += step;
        one.speed.y -= gravity * step;
        one.place += one.speed * step;
        one.angle += one.spin * step;
    }
    std::erase_if(flying, [](const One& one) { return one.age >= one.life; });
    // Stopping ends only the supply: what flies has already been moved above.
    if (!playing) return;
    if (!std::exchange(started, true))
        for (int i = 0; i < burst; ++i) Emit();
    // The fraction is carried over: a rate of 10 and a step of 0.25 owe 2.5, so two come now and
    // 0.5 waits for the next frame.
    for (owed += rate * step; owed >= 1; --owed) Emit();
    time += step;
    if (time < duration) return;
    time = 0;
    started = false;
    playing = looping;
}

void Particles::Draw(Painter& painter) {
    const Affine node = painter.transform;
    for (const One& one : flying) {
        const float part = one.age / one.life, size = startSize + (endSize - startSize) * part;
        // The end colour is a factor, not a target: with 0.5, half of the life gives 0.75 of the
        // beginning.
        const auto faded = [&](float begin, float end) { return begin * (1 + (end - 1) * part); };
        painter.transform = node * Affine::Placed(one.place, one.angle);
        painter.Quad({-size / 2, -size / 2, size, size}, sprite,
                     {faded(one.color.r, endColor.r), faded(one.color.g, endColor.g), faded(one.color.b, endColor.b), faded(one.color.a, endColor.a)},
                     material);
    }
}

void Trail::Fields(FieldVisitor& field) {
    Graphic::Fields(field);
    field("time", time);
    field("width", width);
}
void Trail::OnLateFrame() {
    // Ageing comes before adding, so the newest place has age 0 and the ribbon its full width at
    // the object.
    for (Place& place : places) place.age += Time::Delta();
    std::erase_if(places, [this](const Place& place) { return place.age >= time; });
    places.push_back({Object().WorldPosition(), 0});
}

void Trail::Draw(Painter& painter) {
    if (places.size() < 2) return;
    std::vector<Vertex> vertices;
    std::vector<std::uint16_t> triangles;
    for (std::size_t i = 0; i < places.size(); ++i) {
        const Vec2 way = places[std::min(i + 1, places.size() - 1)].world - places[i > 0 ? i - 1 : 0].world;
        // The lower bound avoids a division by zero where the object stood still.
        const float left = 1 - places[i].age / time, length = std::max(way.Length(), 0.001f);
        const Vec2 side = Vec2{-way.y, way.x} * (width / 2 * left / length);
        const auto first = static_cast<std::uint16_t>(vertices.size());
        for (const Vec2 place : {places[i].world + side, places[i].world - side})
            vertices.push_back({place, {left, 0.5f}, BytesOf(color.WithAlpha(color.a * left))});
        if (i + 1 < places.size())
            for (const int corner : {0, 1, 2, 1, 2, 3}) triangles.push_back(static_cast<std::uint16_t>(first + corner));
    }
    // The places are in world space already, so the object's own transform is taken out again.
    painter.transform = painter.transform * Object().ToWorld().Inverse();
    painter.Mesh(vertices, triangles, nullptr, material);
}
