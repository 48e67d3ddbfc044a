/*
 * Runs one bathing cat as a small state machine. ResetCat puts it at a free place and lets it grow
 * to full size; from then on OnFrame counts passed up to length and switches between a random rest
 * and a walk. Each Do method sets the state together with its length and passed, and BathMenu
 * supplies the places. InitData has to come before ResetCat.
 */
#include "game/cats/menus/BathCat.h"

#include <algorithm>
#include <iterator>

#include "core/RandomDraws.h"
#include "engine/Figure.h"
#include "engine/Time.h"
#include "engine/Tween.h"
#include "game/cats/CatSpine.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/cats/menus/BathMenu.h"
#include "ui/animation/SpineUtils.h"
#include "ui/fitting/SizeFollowers.h"

namespace {
struct Rest {
    const char* animation;
    int weight = 10, least = 2, most = 4;         // times in a row
};
// The weights add up to 370, so Lie and Rest_2 come up 100 times in 370 each and any other 10
// times.
constexpr Rest rests[] = {{"Lie", 100, 15, 29}, {"Rest_2", 100, 4, 6}, {"Dese", 10, 10, 14}, {"Attack"}, {"Bored"}, {"Contact_1"}, {"Contact_2"}, {"Jump_Up"},
                          {"Jump_down"}, {"Play_2"}, {"Spy"}, {"Success"}, {"emo_happy"}, {"emo_nervous"}, {"emo_sad"}, {"emo_shock"}, {"emo_star"},
                          {"emo_confident"}, {"emo_angry"}};
const Rest& AnyRest() {
    OrderedMap<std::size_t, int> weights;
    for (std::size_t i = 0; i < std::size(rests); ++i) weights.Set(i, rests[i].weight);
    return rests[*CommonUtils::GetRandomDataFromWeightList(weights)];
}
}  // namespace

SkeletonGraphic& BathCat::Cat() const { return Need<SkeletonGraphic>("CatSpine"); }
// A walking cat answers with its goal, so that others don't choose the place it is heading for.
Vec2 BathCat::GetPlace() const { return state == State::Walk ? endPos : Object().LocalPosition(); }

void BathCat::InitData(BathMenu& menu, GameObject& water) {
    bathMenu = &menu;
    // Read once, before DoEnterAni sets the scale to 0 and walks turn its sign.
    baseCatScale = Cat().Object().LocalScale().x;
    Need<Image>("Mask/Image").SetSprite(water.Need<Image>().sprite);
    Need<AutoSetMaskImg>("Mask/Image").sourceNode = &water;
}
void BathCat::ResetCat(int cat) {
    if (catID != cat) CommonUtils::SetCatSpine(Cat(), cat, true);
    catID = cat;
    // The place is chosen while the cat is still inactive, so its old place doesn't count as
    // taken.
    Object().SetLocalPosition(bathMenu->TryGetRandomPos());
    SetActive(true);
    DoEnterAni();
}

void BathCat::DoEnterAni() {
    state = State::Enter;
    GameObject& figure = Cat().Object();
    Tweens::Kill(figure);
    figure.SetLocalScale(0);
    Sequence(this).Append(Tween::Scale(figure, baseCatScale, 0.3f)).OnComplete([this] { DoIdleAni(); });
}
void BathCat::DoIdleAni() {
    const Rest& rest = AnyRest();
    CommonUtils::DoClearSpineAniState(Cat(), catID);
    Cat().Play(0, rest.animation, true);
    // The upper end of the range is left out, hence the + 1: Lie runs 15 to 29 times, and at 2
    // seconds a turn would last 30 to 58 seconds.
    length = Cat().Length(rest.animation) * static_cast<float>(Random::Range(rest.least, rest.most + 1));
    passed = 0;
    state = State::Idle;
}
void BathCat::DoWalkAni() {
    constexpr float walkMinTime = 1, walkMaxTime = 2.5f;
    startPos = Object().LocalPosition();
    endPos = bathMenu->TryGetRandomPos();
    // Half of the menu's distance takes 1 + 1.5 * 0.5 = 1.75 seconds; the full distance or more
    // takes 2.5.
    length = walkMinTime + (walkMaxTime - walkMinTime) * std::min((endPos - startPos).Length() / bathMenu->distance, 1.0f);
    passed = 0;
    state = State::Walk;
    Cat().Object().SetLocalScale({endPos.x < startPos.x ? -baseCatScale : baseCatScale, baseCatScale});
    // The skin goes by the scale, so this has to follow the line that turns the cat.
    if (CatsInfoLoader::IsRedBean(catID)) {       // its other face
        SpineUtils::SetInitialSkinNameByScale(Cat(), catID);
        Cat().Rebuild();
        CommonUtils::DoClearSpineAniState(Cat(), catID);
    }
    Cat().Play(0, "Walk", true);
}

void BathCat::OnFrame() {
    if (state == State::Enter) return;
    passed += Time::Delta();
    if (state == State::Walk) Object().SetLocalPosition(startPos + (endPos - startPos) * std::min(passed / length, 1.0f));
    if (passed < length) return;
    if (state == State::Idle) DoWalkAni();
    else DoIdleAni();
}
