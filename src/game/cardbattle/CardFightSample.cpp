/*
 * Hosts one card battle as a screen: entering reads the line-up from the arguments, sets the
 * counters and starts battle_, which calls back with round results and skill effects. Those
 * callbacks change life, energy and rounds, then ask battle_ to go on or leave the screen. The
 * battle reads strategy, card limits and team through this object, so they must be set before it
 * starts.
 */
#include "game/cardbattle/CardFightSample.h"

#include <algorithm>

#include "engine/Figure.h"
#include "engine/Text.h"
#include "game/adventure/SkillManager.h"
#include "game/cardbattle/CardGamePanel.h"
#include "ui/animation/CommonAnimation.h"

namespace {
constexpr int rounds = 20, life = 100, energy = 200;
}

void CardFightSample::InitData() { Need<CardGamePanel>("CardPanel").InitPanel(battle_); }

void CardFightSample::DoOnEntering(const Args& args) {
    strategy_ = Arg<int>(args, 0).value_or(2);
    enemyCards_ = Arg<int>(args, 1).value_or(4);
    team_ = Arg<std::vector<int>>(args, 2).value_or(std::vector{1, 2, 3});
    isTutorial_ = Arg<int>(args, 3).value_or(0) == 1;
    for (int seat = 1; seat <= 3; ++seat) {
        auto& cat = Need<SkeletonGraphic>("Cat" + std::to_string(seat));
        cat.skeleton = Figures::Find("CatSpine/" + std::to_string(team_.at(seat - 1)));
        cat.Rebuild();
        cat.Play(0, "Idle_1", true);
    }
    roundsLeft_ = rounds;
    life_ = life;
    energy_ = energy;
    SkillManager::GetInstance().LoadAllValidSkillData(SkillLimit::OnlyAdventure, GetTeam());
    Need<Text>("Enemy/Life").SetText(std::to_string(life_));
    Need<CardGamePanel>("CardPanel").RefreshEnergy(energy_, energy);
    battle_.SetCardGameStart(*this);
    battle_.NewRound(roundsLeft_);
}

void CardFightSample::OnRoundResult(AdvCardGameEnd result) {
    --roundsLeft_;
    // Four wins alone end the fight: 100, 75, 50, 25, 0. Hit starts the next round itself once its
    // animation is over.
    if (result == AdvCardGameEnd::Win) return Hit(25, false);
    if (result == AdvCardGameEnd::Fail) {
        energy_ = std::max(0, energy_ - 15);
        Need<CardGamePanel>("CardPanel").RefreshEnergy(energy_, energy);
        for (const char* cat : {"Cat1", "Cat2", "Cat3"}) CommonAnimation::DoJumpAni(Need(cat));
    }
    if (roundsLeft_ > 0 && energy_ > 0) battle_.NewRound(roundsLeft_);
    else DoExit();
}

void CardFightSample::OnCatSkill(int catId) {
    // The seat is the id's index in team_ plus one: in {4, 7, 9}, id 7 has index 1 and plays Cat2.
    CommonAnimation::DoSpineDuang(Need("Cat" + std::to_string(std::ranges::find(team_, catId) - team_.begin() + 1)), 20);
}
void CardFightSample::OnSkillAttack(int value, int) { Hit(value, true); }

void CardFightSample::Hit(int value, bool isSkill) {
    life_ = std::max(0, life_ - value);
    Need<Text>("Enemy/Life").SetText(std::to_string(life_));
    CommonAnimation::DoJumpAni(Need("Enemy"), {Showing(), [this, isSkill] {
        if (life_ <= 0 || roundsLeft_ <= 0) return DoExit();
        // A skill's blow uses up no round, so the cats choose again in the same one.
        if (isSkill) battle_.ChooseAgain();
        else battle_.NewRound(roundsLeft_);
    }});
}
