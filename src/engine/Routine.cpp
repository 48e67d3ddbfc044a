/*
 * Keeps the list of started routines and steps them. Start puts a routine in the list and runs it
 * to its first wait; Run then resumes those whose phase has come. Stopping only marks an entry,
 * and Sweep takes out the marked ones and those whose owner is gone.
 */
#include "engine/Routine.h"

#include <algorithm>
#include <vector>

#include "engine/Time.h"
#include "lib/Log.h"

namespace {
struct Started {
    Routines::Id id;
    Owner owner;
    Routine routine;
    bool stepping = false, stopped = false;
};
std::vector<std::shared_ptr<Started>> all;
Routines::Id lastId = 0;

// A routine may stop itself: it is destroyed only after its step.
void Step(Started& one) {
    bool goesOn = false;
    one.stepping = true;
    // If the step throws, `goesOn` stays false and the routine counts as stopped.
    Guard("Routine", [&] { goesOn = one.routine.Step(); });
    one.stepping = false;
    if (!goesOn) one.stopped = true;
}
void Sweep() {
    std::vector<std::shared_ptr<Started>> ended;  // destroyed outside the list: their locals may start or stop others
    std::erase_if(all, [&](const auto& one) {
        if (one->stepping || (!one->stopped && one->owner.Alive())) return false;
        ended.push_back(one);
        return true;
    });
}
template <class Match>
void StopWhere(Match match) {
    for (const auto& one : all)
        if (match(*one)) one->stopped = true;
    Sweep();
}
}  // namespace

Until Seconds(float scaledSeconds) {
    return Until([passed = 0.0f, scaledSeconds, first = true]() mutable {
        // The first question comes from await_ready, before any frame has passed, so it adds no
        // time: Seconds(0) goes on without a wait.
        if (!std::exchange(first, false)) passed += Time::Delta();
        return passed >= scaledSeconds;
    });
}

Routines::Id Routines::Start(const Owner& owner, Routine routine) {
    const auto one = std::make_shared<Started>(Started{++lastId, owner, std::move(routine)});
    all.push_back(one);
    Step(*one);
    // 0 for a routine that ended in its first step, as there is nothing left to stop.
    return one->stopped ? 0 : one->id;
}
void Routines::Stop(Id id) {
    StopWhere([&](const Started& one) { return one.id == id; });
}
void Routines::StopAll(const Owner& owner) {
    StopWhere([&](const Started& one) { return one.owner.Identity() == owner.Identity(); });
}
bool Routines::Running(Id id) {
    return std::any_of(all.begin(), all.end(), [&](const auto& one) { return one->id == id && !one->stopped && one->owner.Alive(); });
}
void Routines::Run(RoutineDetail::Phase phase) {
    Sweep();
    // A copy, since a step may start routines and so grow `all` during the loop.
    const auto current = all;
    for (const auto& one : current)
        if (!one->stopped && one->owner.Alive() && one->routine.WaitsFor() == phase) Step(*one);
    Sweep();
}
