/*
 * Chooses what a cat plays on its own and when it is touched. A patrol draws one name from those
 * that the cat's closeness allows and plays it a number of times before completeCall; a touch
 * plays a short reaction and then returns to idling.
 */
#include "game/cats/AnimationController.h"

#include "core/GameManager.h"
#include "engine/Random.h"
#include "game/cats/PlayerCatsData.h"
#include "ui/animation/SpineUtils.h"

// Each name comes with the closeness from which it is shown. Level 0 gives five names, level 2
// adds Spy and Eat_1 and gives seven, and level 6 gives all nine. Below 0 the list would be empty,
// with nothing to draw from.
std::vector<std::string> AnimationController::PatrolDotAnims(int closeness) {
    static constexpr std::pair<int, const char*> known[] = {{0, "Bored"}, {0, "Idle_1"}, {0, "Idle_2"}, {0, "Shit_1"}, {0, "Shit_2"},
                                                            {1, "Spy"},   {2, "Eat_1"},  {4, "Idle_3"}, {6, "Dese"}};
    std::vector<std::string> names;
    for (const auto& [level, name] : known)
        if (level <= closeness) names.emplace_back(name);
    return names;
}

void AnimationController::SetIndoorPatrolCatAnim(SkeletonGraphic& cat, const Owner& owner, int catId, int loopTime, std::function<void()> completeCall) {
    const auto names = PatrolDotAnims(Data<PlayerCatsData>().GetCatTempData(catId).closenessLv);
    const auto draw = [&names] { return Random::Any(names); };
    std::string name = draw();
    // Drawn again only once, so it remains possible but rarer: at level 0, if each name is as
    // likely, 2 in 5 becomes 4 in 25.
    if (name.starts_with("Shit")) name = draw();  // or there would always be one on the litter tray
    // loopTime counts the repeats, so 0 plays the animation once and 2 plays it three times.
    SpineUtils::PlayAnimMulitTimeWithComplateCall(&cat, owner, 0, name, loopTime + 1, std::move(completeCall));
}

void AnimationController::SetInteractingAnim(Figure& cat) {
    if (cat.Plays("Success") || cat.Plays("Contact_1")) return;
    cat.Play(0, Random::Range(0, 2) ? "Success" : "Contact_1", false);
    // The reaction is played once, without a loop, so idling is queued behind it; otherwise the
    // cat would have nothing to go on with.
    cat.Queue(0, "Idle_1", true);
}
