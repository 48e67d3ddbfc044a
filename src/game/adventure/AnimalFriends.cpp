/*
 * Walks each animal through its states: it drops, runs along lane 0, steps down to its own lane if
 * that is another, and sits. Add claims the seat at once, while the animal is still falling, so
 * two can't head for the same one. Go moves them all each frame and removes only those without a
 * seat, so a taken seat stays taken until Reset.
 */
#include "game/adventure/AnimalFriends.h"

#include <algorithm>

#include "core/RandomDraws.h"

using State = AnimalFriend::State;

namespace {
struct Seat {
    int lane;
    float x;
};
constexpr std::array<Seat, AnimalFriends::MaxSeat> seats{{{0, -200}, {2, -470}, {0, -270}, {0, -405}, {1, -340}, {1, -405}, {1, -470}, {2, -270}, {2, -340}, {2, -405}}};
constexpr float dropSeconds = 0.5f, speed = 80, stepSpeed = 20, laneHeight = 40, away = 560;
void Turn(AnimalFriend& animal, State state) {
    animal.state = state;
    animal.seconds = 0;
}
}  // namespace

int AnimalFriends::FreeSeat() const {
    std::vector<int> free;
    for (int seat = 0; seat < MaxSeat; ++seat)
        if (std::ranges::find(all, seat, &AnimalFriend::seat) == all.end()) free.push_back(seat);
    return CommonUtils::GetRandomOf(free, -1);
}

void AnimalFriends::Add(float x, float height) {
    const int seat = FreeSeat();
    // Without a seat this is false, so the animal runs left and off the screen.
    const bool isRight = seat >= 0 && seats[seat].x > x;
    all.push_back({++lastKey, seat, 0, seat < 0 ? State::Running : State::Dropping, x, height, 0, height, isRight});
}

void AnimalFriends::Go(float seconds, bool isGroundPaused) {
    if (isGroundPaused) return;
    for (AnimalFriend& animal : all) Move(animal, seconds);
    std::erase_if(all, [](const AnimalFriend& animal) { return animal.seat < 0 && animal.x < -away; });
}

void AnimalFriends::Move(AnimalFriend& animal, float seconds) {
    animal.seconds += seconds;
    // The clamp only keeps the index valid for seat -1; such an animal returns below before the
    // seat is read.
    const Seat& seat = seats[std::max(animal.seat, 0)];
    if (animal.state == State::Dropping) {
        animal.height = animal.dropsFrom * std::max(0.0f, 1 - animal.seconds / dropSeconds);
        if (animal.seconds >= dropSeconds) Turn(animal, State::Running);
    } else if (animal.state == State::Running) {
        animal.x += (animal.isRight ? speed : -speed) * seconds;
        if (animal.seat < 0 || (animal.isRight ? animal.x < seat.x : animal.x > seat.x)) return;
        // A frame can carry it past its place, so it is put back exactly.
        animal.x = seat.x;
        animal.isRight = true;
        Turn(animal, seat.lane == 0 ? State::Seated : State::Stepping);
    } else if (animal.state == State::Stepping) {
        animal.height -= stepSpeed * seconds;
        if (animal.height > -laneHeight) return;
        // One lane down at height 0 stands for the same spot as -40 in the lane above. At 20 a
        // second each lane takes about two seconds.
        animal.height = 0;
        if (++animal.lane == seat.lane) Turn(animal, State::Seated);
    }
}
