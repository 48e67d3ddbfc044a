/*
 * Stages the garden and makes up the question about it. Build() seats the cats through Deal(),
 * starts the slide anew and has Ask() word a random kind; both read the same lists, whose first
 * entry is the true answer, so picture and question agree. OnFrame() then moves the scene by three
 * clocks: bgTime for the slide, countingFly for the cloud and countingShock for the cats at the
 * egg. Pan() goes first, as it sets off the cloud's flight.
 */
#include "game/activity/quiz/GardenQuizStage.h"

#include <algorithm>
#include <cmath>

#include "core/GameManager.h"
#include "core/RandomDraws.h"
#include "engine/Figure.h"
#include "engine/Random.h"
#include "engine/Time.h"
#include "game/activity/ActivityTypeData.h"
#include "game/cats/CatSpine.h"
#include "game/cats/CatsInfoLoader.h"
#include "ui/animation/SpineUtils.h"

namespace {
struct Kind {
    const char *text, *spot, *animation;
    bool counts;                                 // how many there are, else who it is
};
constexpr Kind kinds[] = {
    {"哪只猫咪在河边钓鱼？", "cat_fish", "Stand", false},
    {"是谁躲在树丛后面偷看钓鱼的猫咪？", "cat_lookFish", "Spy", false},
    {"有几只猫咪在冰淇淋车那里排队？", "catList_icecream", "Idle_1", true},
    {"谁乘着云偷偷从大家头顶飞过去了？", "cat_fly", "Fly", false},
    {"谁在玩秋千？", "cat_swing", "Happy", false},
    {"有几只猫正在偷看“喵语天书”？", "catList_book", "Spy", true},
    {"有几只猫被树丛中巨大的喵神蛋吓了一大跳？", "catList_egg", "Shock", true},
    {"谁超级喜欢玫瑰花，正在一个人偷偷欣赏？", "cat_flower", "Contact_1", false},
    {"谁居然在庄严的神庙门口睡觉？", "cat_sleep", "Rest_1", false},
};
// The place in the table is the kind's number less firstKind: 7 is the fishing cat, 9 the ice
// cream queue, 15 the sleeper. Reordering the rows would pair questions with the wrong lists in
// catList.
const Kind& KindOf(int number) { return kinds[number - GardenQuizStage::firstKind]; }

void Seat(GameObject& place, int cat, const char* animation) {
    auto& view = place.Need<SkeletonGraphic>();
    CommonUtils::SetCatSpine(view, cat, true);
    if (CatsInfoLoader::IsRedBean(cat)) {        // another face to the left
        SpineUtils::SetInitialSkinNameByScale(view, cat);
        view.Rebuild();
    }
    view.Play(0, animation, true);
}
}  // namespace

void GardenQuizStage::OnCreate() {
    // home is read once and kept, so that the random runs start from it and don't add up.
    for (GameObject* cat : Spot("catList_egg").Children()) runners_.push_back({cat->Get<SkeletonGraphic>(), cat->LocalPosition(), cat->LocalPosition()});
}

// --- the question ---

GardenQuizStage::Question GardenQuizStage::Build(const ActivityType_30& pools, std::size_t choices) {
    Deal(pools);
    bgTime = 0;
    forward_ = true;
    return Ask(pools, Random::Range(firstKind, lastKind + 1), choices);
}

GardenQuizStage::Question GardenQuizStage::Ask(const ActivityType_30& pools, int kind, std::size_t choices) {
    std::vector<int> pool = pools.catList.at(kind);
    const int answer = pool.front();
    Question question;
    question.text = KindOf(kind).text;
    if (KindOf(kind).counts) {                   // numbers in a row, none below nothing
        // The true number lands at a random place, but no further along than its own value. With
        // answer 2 and 4 choices the place is 0 to 2; at place 1 the row reads 1, 2, 3, 4. An
        // answer of 0 comes first.
        question.right = static_cast<std::size_t>(Random::Range(0, std::min(answer + 1, static_cast<int>(choices))));
        for (std::size_t i = 0; i < choices; ++i) question.choices.push_back(std::to_string(answer - static_cast<int>(question.right) + static_cast<int>(i)) + "只");
        return question;
    }
    // The answer leaves the pool before wrong names are drawn, and each drawn cat leaves it too,
    // so that the names on offer are different cats.
    std::erase(pool, answer);
    question.right = static_cast<std::size_t>(Random::Range(0, static_cast<int>(choices)));
    for (std::size_t i = 0; i < choices; ++i) {
        const int cat = i == question.right ? answer : CommonUtils::GetRandomOf(pool, 0);
        std::erase(pool, cat);
        const auto* info = Table<CatsInfoLoader>().GetBaseInfo(cat);
        question.choices.push_back(info ? info->name : "？");
    }
    return question;
}

void GardenQuizStage::Deal(const ActivityType_30& pools) const {
    std::vector<int> free = Table<CatsInfoLoader>().GetAllCatList();
    for (int kind = firstKind; kind <= lastKind; ++kind) {
        const int answer = pools.catList.at(kind).front();
        // For these kinds the first entry is a number of cats, not a cat, so it mustn't be struck
        // from free.
        if (KindOf(kind).counts) continue;
        std::erase(free, answer);
        GameObject& spot = Spot(KindOf(kind).spot);
        Seat(spot.Find("Cat") ? spot.Need("Cat") : spot, answer, KindOf(kind).animation);
    }
    // Shows the first count places and hides the rest. By now the single answers are struck from
    // free, so none of them is drawn into a crowd, and a drawn cat leaves free as well. When free
    // runs dry a place stays visible as it was, which keeps the number right.
    const auto crowd = [&](const char* spot, const char* animation, int count) {
        const std::vector<GameObject*> places = Spot(spot).Children();
        for (int i = 0; i < static_cast<int>(places.size()); ++i) {
            places[i]->SetActive(i < count);
            if (i >= count || free.empty()) continue;
            const int cat = CommonUtils::GetRandomOf(free, 0);
            std::erase(free, cat);
            Seat(*places[i], cat, animation);
        }
    };
    constexpr int all = 99;
    crowd("catList_idle", "Idle_1", all);
    for (GameObject* cat : Spot("catList_idle").Children()) cat->SetLocalPosition({cat->LocalPosition().x, static_cast<float>(Random::Range(-30, 30))});
    crowd("catList_swing", "Idle_1", all);
    for (int kind = firstKind; kind <= lastKind; ++kind)
        if (KindOf(kind).counts) crowd(KindOf(kind).spot, KindOf(kind).animation, pools.catList.at(kind).front());
}

// --- it lives ---

void GardenQuizStage::OnFrame() {
    const float passed = Time::Delta();
    Pan(passed);
    Fly(passed);
    Startle(passed);
}

void GardenQuizStage::Pan(float passed) {
    constexpr float flyStartTime = 2;
    const float before = bgTime;
    bgTime += forward_ ? passed : -passed;
    if (bgTime >= showTime) forward_ = false;
    if (bgTime <= 0) forward_ = true;
    // Holds only when the slide crosses the 2 second mark going forward, so the cloud doesn't set
    // out on the way back.
    if (before <= flyStartTime && flyStartTime < bgTime) countingFly = 0;
    GameObject& garden = Garden();
    const float scale = Object().Size().y / garden.Size().y;  // as high as the stage
    garden.SetLocalScale(scale);
    // How far the garden may slide left, zero or less. One 2400 wide after scaling, on a stage of
    // 1000, gives -1400 and stands at -700 halfway through showTime. A narrower one doesn't move.
    const float room = std::min(0.0f, Object().Size().x - garden.Size().x * scale);
    garden.SetAnchoredPosition({room * std::clamp(bgTime / showTime, 0.0f, 1.0f), garden.AnchoredPosition().y});
}
// On its cloud, over everybody's head.
void GardenQuizStage::Fly(float passed) {
    constexpr float from = 300, to = 1600, time = 5;
    GameObject& cloud = Spot("cat_fly");
    cloud.SetActive(countingFly >= 0);
    if (countingFly < 0) return;
    countingFly += passed;
    cloud.SetLocalPosition({from + (to - from) * countingFly / time, cloud.LocalPosition().y});
    if (countingFly >= time) countingFly = -1;
}
// Two seconds of fright, one of running away, one of coming back.
void GardenQuizStage::Startle(float passed) {
    constexpr float shockTime = 2, half = 1;
    const float before = countingShock;
    countingShock += passed;
    const auto play = [this](const char* animation, float side) {
        for (Runner& runner : runners_) {
            runner.cat->Play(0, animation, true);
            const Vec2 scale = runner.cat->Object().LocalScale();
            runner.cat->Object().SetLocalScale({std::abs(scale.x) * side, scale.y});
        }
    };
    // Comparing the clock before and after the step makes this true in just the frame that passes
    // the mark, so the run starts once per round, with new targets.
    if (before <= shockTime && countingShock > shockTime) {
        for (Runner& runner : runners_) runner.away = runner.home + Vec2{Random::Range(-200.0f, -100.0f), Random::Range(-25.0f, 25.0f)};
        play("Run3", -1);
    }
    if (before <= shockTime + half && countingShock > shockTime + half) play("Run3", 1);
    if (countingShock >= shockTime + 2 * half) {
        countingShock = 0;
        play("Shock", 1);
    }
    // At 2 seconds this is 0, at 2.5 a half, at 3 it's 1 and at 4 it's 0 again. The same share
    // fades the cats, so they are invisible at the turning point.
    const float away = std::max(0.0f, 1 - std::abs(countingShock - shockTime - half) / half);  // 1: as far as they go
    for (const Runner& runner : runners_) {
        runner.cat->Object().SetLocalPosition(runner.home + (runner.away - runner.home) * away);
        runner.cat->SetAlpha(1 - away);
    }
}
