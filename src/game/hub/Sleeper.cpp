/*
 * Runs the sleeper as a small state machine on a countdown: sleeping, stirring, looking around,
 * then sleeping again or napping first. Step moves it on when left_ runs out, and Disturb cuts a
 * nap short. Enter sets each state together with its duration.
 */
#include "game/hub/Sleeper.h"

#include "core/RandomDraws.h"

using CatState = WoodenMenMiniGameCatState;

Sleeper::Sleeper(const NewMiniGameType_1& rules, float stirTime) : rules_(rules), stirTime_(stirTime) { Enter(CatState::Sleeping); }

bool Sleeper::Step(float seconds) {
    left_ -= seconds;
    if (left_ > 0) return false;
    // Drawn once when a sleep ends and used only after Facing. Disturb sets it to false, so a
    // disturbed napper naps again after looking around.
    if (state_ == CatState::Sleeping) isSleep_ = CommonUtils::IsSuccessWithPercent(rules_.sleepPercent);
    Enter(state_ == CatState::Sleeping ? CatState::Tiping : state_ == CatState::Tiping ? CatState::Facing : state_ == CatState::Facing && !isSleep_ ? CatState::Catnaping : CatState::Sleeping);
    return true;
}
bool Sleeper::Disturb() {
    if (state_ != CatState::Catnaping) return false;
    isSleep_ = false;
    Enter(CatState::Tiping);
    return true;
}

void Sleeper::Enter(CatState state) {
    state_ = state;
    left_ = state == CatState::Sleeping ? TryGetRandomSleepTime() : state == CatState::Tiping ? stirTime_ : state == CatState::Facing ? rules_.awakeTime : Random::Range(rules_.catnapMinTime, rules_.catnapMaxTime);
}
float Sleeper::TryGetRandomSleepTime() {
    OrderedMap<int, float> weights;
    for (int i = 0; i < static_cast<int>(rules_.allTypeData.size()); ++i)
        if (i != lastRandomIndex) weights[i] = rules_.allTypeData[i].weight;
    // With a single kind, the list is empty from the second draw on, and index 0 repeats it.
    lastRandomIndex = CommonUtils::GetRandomDataFromWeightList(weights).value_or(0);
    const WoodenManSleepTypeData& type = rules_.allTypeData.at(lastRandomIndex);
    return Random::Range(type.minTime, type.maxTime);
}
