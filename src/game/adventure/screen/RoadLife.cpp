/*
 * Keeps one figure on screen for each animal, thing and friend of the run. Show must come first,
 * as it sets the run and the lanes; after that Refresh goes through the run's lists. Get finds or
 * builds the figure for a key and marks it as seen, ShowEnemy and ShowFriend place and animate it,
 * and Forget removes those without the mark. Taps go the other way, back to the run by key.
 */
#include "game/adventure/screen/RoadLife.h"

#include <cmath>

#include "data/FMODSoundPlayer.h"
#include "engine/Controls.h"
#include "engine/Template.h"
#include "engine/Tween.h"
#include "game/adventure/AdvGameManager.h"

using State = MiniEnemy::State;
using Kind = MiniEnemy::Kind;

void RoadLife::Show(AdvGameManager& newRun) {
    run = &newRun;
    lanes.clear();
    for (const char* lane : {"Layer1", "Layer2", "Layer3"}) lanes.emplace_back(&Need(lane));
}

RoadLife::Shown& RoadLife::Get(Figures& all, int key, const std::string& body, int lane) {
    Shown& shown = all[key];
    if (!shown.figure) {
        GameObject& node = *Templates::Instantiate("Adventure/Small", &Lane(lane));
        shown.figure = &node.Need<SkeletonGraphic>("Figure");
        // The leading :: is needed: inside this class Figures is the map of shown figures.
        shown.figure->skeleton = ::Figures::Find("AdvSmall/" + body);
        shown.figure->Rebuild();
    }
    GameObject& node = *shown.figure->Object().Parent();
    if (shown.lane != lane) node.SetParent(&Lane(lane));
    shown.lane = lane;
    shown.isSeen = true;
    return shown;
}
void RoadLife::Play(Shown& shown, const std::string& animation, bool loop) {
    // Asked for every frame: without this a loop would start again each time and stay at its
    // beginning.
    if (shown.animation == animation) return;
    shown.animation = animation;
    shown.figure->Play(0, animation, loop);
    // The entry keeps "Up" as its animation while Idle runs, so the next frames do not play Up
    // again.
    if (animation == "Up") shown.figure->Queue(0, "Idle", true);
}
void RoadLife::Forget(Figures& all) {
    for (auto entry = all.begin(); entry != all.end();) {
        Shown& shown = entry->second;
        // Reads the mark and clears it for the next frame in one step.
        if (std::exchange(shown.isSeen, false)) {
            ++entry;
            continue;
        }
        if (shown.figure) shown.figure->Object().Parent()->Destroy();
        entry = all.erase(entry);
    }
}

void RoadLife::Refresh() {
    for (const MiniEnemy& enemy : run->Animals().All()) ShowEnemy(enemy);
    for (const AnimalFriend& animal : run->Friends().All()) ShowFriend(animal);
    // After both lists have been shown, or everything would lack the mark; before the time scale
    // is set, so that no removed figure is touched.
    Forget(enemies);
    Forget(friends);
    const bool stands = run->IsPause();
    for (const Figures* all : {&enemies, &friends})
        for (const auto& [key, shown] : *all) shown.figure->timeScale = stands ? 0 : 1;
}

void RoadLife::ShowEnemy(const MiniEnemy& enemy) {
    constexpr int kinds = 3;
    // The key picks the look, so it stays the same for one thing: 7 % 3 is 1, which gives stuff_2.
    Shown& shown = Get(enemies, enemy.key, enemy.kind == Kind::Stuff ? "stuff_" + std::to_string(1 + enemy.key % kinds) : std::to_string(enemy.id), enemy.lane);
    GameObject &figure = shown.figure->Object(), &node = *figure.Parent();
    if (shown.animation.empty()) {
        if (enemy.kind == Kind::Stuff) node.SetSize({76, 44});     // no more than is seen of it: a mouse may run behind
        // The key is captured and not the enemy: the reference is good for this call, and the tap
        // comes later.
        node.Need<Button>().OnClick(this, [this, key = enemy.key, lies = enemy.kind == Kind::Stuff, body = shown.figure] {
            if (run->IsPause() || (lies && run->IsBGPause())) return;
            // Goes past RoadLife::Play, so the entry still says "Still" and the next frame does
            // not cut the sound's movement short.
            if (lies && body) body->Play(0, "Duang", false);
            FMODSoundPlayer::JustPlayOneShot(lies ? "event:/Adventure/TapWood" : "event:/Adventure/TapAnimal");
            run->Animals().Click(key);
        });
    }
    node.SetAnchoredPosition({enemy.x, enemy.y});
    figure.SetLocalScale({enemy.state == State::Fled ? -1.0f : 1.0f, 1});
    if (enemy.kind == Kind::Stuff) {
        constexpr float faint = 0.4f;                              // nobody plays with it while the road stands
        shown.figure->SetAlpha(run->IsBGPause() ? faint : 1);
        return Play(shown, "Still", true);
    }
    if (enemy.kind == Kind::Mouse) {
        // A new entry has life 0, so its first frame sets the hat; the pan goes when life falls to
        // 1.
        if (enemy.id == MiniEnemy::EquipedMouse && shown.life != enemy.life) shown.figure->SetAttachment("hat", enemy.life > 1 ? "pan" : "");
        // Bounces only when life has dropped, as from 2 to 1. A new mouse does not, since it comes
        // up from 0.
        if (shown.life > enemy.life) Sequence(this).Append(Tween::Scale(node, 1.4f, 0.12f)).Append(Tween::Scale(node, 0.9f, 0.12f)).Append(Tween::Scale(node, 1, 0.1f));
        shown.life = enemy.life;
        return Play(shown, "Run", true);
    }
    node.SetActive(enemy.state != State::Coming);
    if (enemy.state == State::Coming) return;
    shown.figure->SetAttachment("hole", "hole");
    Play(shown, enemy.state == State::Waiting ? "Up" : enemy.state == State::Throwing ? "Throw" : "Leave", false);
    GameObject& stone = node.Need("Stone");                        // flies to the cats
    stone.SetActive(enemy.state == State::Throwing);
    const float part = enemy.seconds / MiniEnemiesSpawn::ThrowSeconds;
    constexpr float height = 170, hand = 30;
    // The stone hangs from the animal, so x runs from 0 to the distance to HitX. Its height is an
    // arc: 30 at part 0, 30 + 4 * 170 * 0.25 = 200 halfway, and 30 again at part 1.
    stone.SetAnchoredPosition({(MiniEnemiesSpawn::HitX - enemy.x) * part, hand + 4 * height * part * (1 - part)});
}

void RoadLife::ShowFriend(const AnimalFriend& animal) {
    constexpr int kinds = 5;
    Shown& shown = Get(friends, animal.key, "friend_" + std::to_string(1 + animal.key % kinds), animal.lane);
    GameObject& node = *shown.figure->Object().Parent();
    node.SetAnchoredPosition({animal.x, animal.height});
    shown.figure->Object().SetLocalScale({animal.isRight ? -1.0f : 1.0f, 1});
    const bool walks = animal.state != AnimalFriend::State::Dropping && !run->IsBGPause();
    Play(shown, walks ? "Run" : "Idle", true);
}
