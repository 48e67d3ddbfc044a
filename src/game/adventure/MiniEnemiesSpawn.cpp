/*
 * Sends small animals and road stuff in from the right, one at a time, and calls hurt when one
 * harms the cats. ActiveSpawn and ActiveRoadObsSpawn only queue a series; Go, called each frame,
 * releases what is due, runs the gophers' shared countdown, moves everything and drops what is
 * gone. Click is the player's answer, found by key.
 */
#include "game/adventure/MiniEnemiesSpawn.h"

#include <algorithm>
#include <cmath>

#include "engine/Random.h"
#include "game/adventure/AdvLoaders.h"

using State = MiniEnemy::State;
using Kind = MiniEnemy::Kind;

namespace {
Kind KindOf(int id) { return id >= LevelSetting::FirstGopher ? Kind::Gopher : Kind::Mouse; }
float SpeedOf(int mouse) {
    constexpr float fast = 350, equiped = 100, weaving = 220, ordinary = 300;
    return mouse == 2 ? fast : mouse == MiniEnemy::EquipedMouse ? equiped : mouse == MiniEnemy::SinMouse ? weaving : ordinary;
}
void Turn(MiniEnemy& enemy, State state) {
    enemy.state = state;
    // Throwing, leaving and the weaving of mice are all timed from the start of a state.
    enemy.seconds = 0;
}
}  // namespace

void MiniEnemiesSpawn::Reset() {
    // lastKey runs on, so a click meant for an old animal can't hit a new one.
    all.clear();
    animals = stuff = {};
    gopherTimer = 0;
}

void MiniEnemiesSpawn::ActiveSpawn(const std::vector<int>& round) {
    if (round.empty()) return;
    constexpr float mice = 0.5f, gophers = 1.1f;
    // The first animal sets the pace for the whole round. The last lane is carried over, so a new
    // round does not start in it.
    animals = {round, 0, KindOf(round.front()) == Kind::Mouse ? mice : gophers, 0, animals.lane};
}
void MiniEnemiesSpawn::ActiveRoadObsSpawn(const std::vector<int>& round) {
    if (round.empty() || KindOf(round.front()) != Kind::Mouse) return;
    constexpr float span = 1.5f;
    // Parentheses make this a list of that many zeros; only its length matters, since Go passes
    // the kind itself.
    stuff = {std::vector<int>(round.size() + static_cast<std::size_t>(Random::Range(0, 4))), 0, span, 0, stuff.lane};
}

bool MiniEnemiesSpawn::Series::Pass(float seconds) {
    if (next >= ids.size()) return false;
    timer += seconds;
    if (timer < span) return false;
    // Keeps the remainder, so uneven frames don't slow the series: with a span of 0.5, a timer at
    // 0.6 goes on from 0.1.
    timer -= span;
    return true;
}
void MiniEnemiesSpawn::Spawn(Series& series, Kind kind) {
    const int lane = Random::Range(0, Lanes);
    // A repeated lane moves on to the next one, so two in a row never share a lane.
    series.lane = lane == series.lane ? (lane + 1) % Lanes : lane;
    MiniEnemy& enemy = all.emplace_back();
    enemy.key = ++lastKey;
    enemy.id = series.ids[series.next++];
    enemy.lane = series.lane;
    enemy.kind = kind;
    enemy.life = enemy.id == MiniEnemy::EquipedMouse ? 2 : 1;
    enemy.x = width / 2 + 50;
}

void MiniEnemiesSpawn::Go(float seconds, float groundSpeed) {
    if (stuff.Pass(seconds)) Spawn(stuff, Kind::Stuff);
    if (animals.Pass(seconds)) Spawn(animals, KindOf(animals.ids[animals.next]));
    const auto waiting = std::ranges::count(all, State::Waiting, &MiniEnemy::state);
    // Every waiting gopher speeds up the countdown: with three it runs three times as fast. Each
    // arrival sets it back to GopherSeconds.
    if (waiting > 0 && (gopherTimer -= seconds * static_cast<float>(waiting)) <= 0) Attack();
    for (MiniEnemy& enemy : all) Move(enemy, seconds, groundSpeed);
    std::erase_if(all, [this](const MiniEnemy& enemy) { return IsGone(enemy); });
}

void MiniEnemiesSpawn::Move(MiniEnemy& enemy, float seconds, float groundSpeed) {
    enemy.seconds += seconds;
    if (enemy.kind == Kind::Mouse) MoveMouse(enemy, seconds);
    else if (enemy.kind == Kind::Gopher) MoveGopher(enemy, seconds, groundSpeed);
    else enemy.x -= groundSpeed * seconds;
}
void MiniEnemiesSpawn::MoveMouse(MiniEnemy& enemy, float seconds) {
    const float speed = SpeedOf(enemy.id);
    enemy.x += seconds * (enemy.state == State::Fled ? speed * 2 : enemy.state == State::Dashing ? -speed * 4 : -speed);
    if (enemy.id == MiniEnemy::SinMouse && enemy.state == State::Coming) enemy.y = enemy.lane == 1 ? 40 * std::sin(10 * enemy.seconds) : 24 * std::sin(5 * enemy.seconds);
    if (enemy.state != State::Coming || enemy.x > HitX) return;
    // Leaving Coming first makes the hit count once. hurt runs inside Go's loop over `all`, so it
    // must not add to or clear that list.
    Turn(enemy, State::Dashing);
    if (hurt) hurt();
}
void MiniEnemiesSpawn::MoveGopher(MiniEnemy& enemy, float seconds, float groundSpeed) {
    constexpr float digging = 300;
    // While the ground stands, gophers stay where they are, even those still digging their way in.
    if (groundSpeed > 0) enemy.x -= seconds * (enemy.state == State::Coming ? digging : groundSpeed);
    if (enemy.state == State::Coming && enemy.x <= GopherX) {
        Turn(enemy, State::Waiting);
        gopherTimer = GopherSeconds;
    } else if (enemy.state == State::Throwing && enemy.seconds >= ThrowSeconds) {
        Turn(enemy, State::Leaving);
        if (hurt) hurt();
    }
}
void MiniEnemiesSpawn::Attack() {
    // Only a StoneGopher strikes when time runs out; the others leave without harm.
    for (MiniEnemy& enemy : all)
        if (enemy.state == State::Waiting) Turn(enemy, enemy.id == MiniEnemy::StoneGopher ? State::Throwing : State::Leaving);
}

void MiniEnemiesSpawn::Click(int key) {
    const auto enemy = std::ranges::find(all, key, &MiniEnemy::key);
    if (enemy == all.end() || enemy->IsInvalid()) return;
    // An EquipedMouse has two lives and so needs two clicks.
    if (enemy->kind == Kind::Mouse && --enemy->life < 1) Turn(*enemy, State::Fled);
    if (enemy->kind != Kind::Gopher || enemy->state != State::Waiting) return;
    Turn(*enemy, State::Leaving);
    // This one hurts only when it is clicked; left alone, it goes away harmlessly.
    if (enemy->id == MiniEnemy::BoomerGopher && hurt) hurt();
}

bool MiniEnemiesSpawn::IsGone(const MiniEnemy& enemy) const {
    const bool hasLeft = enemy.kind == Kind::Gopher && enemy.state == State::Leaving && enemy.seconds > LeaveSeconds;
    // Animals start 50 beyond the right edge, so the limit of 90 spares newcomers and still
    // catches mice that fled.
    return hasLeft || enemy.x < -width * 0.6f || enemy.x > width / 2 + 90;
}
