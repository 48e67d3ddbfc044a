// A fight with cards in which the cats do whatever comes to their minds, without a screen.
#pragma once
#include <deque>
#include <string>

#include "engine/Random.h"
#include "game/cardbattle/CardGameManager.h"

// Plays the host's part for the battle and keeps the score that the battle itself doesn't hold. A
// move goes into the battle, which calls back with the end of a round or an attack, and the
// callback decides whether to go on or end the fight. These callbacks can come while a move is
// still being made, so the counters may have changed when it returns.
class CardPlay : public CardFightHost {
public:
    CardGameManager battle;
    int strategy = 1, roundsLeft = 0, life = 0, energy = 0, rounds = 0;
    std::vector<AdvCardGameEnd> results;
    std::vector<int> attacks;                     // of skills

    explicit CardPlay(int strategy = 1) : strategy(strategy) {}
    int GetCurrentAI() const override { return strategy; }
    int GetCardLimits() const override { return enemyCards; }
    int GetCatCardLimits() const override { return catCards; }
    int enemyCards = 4, catCards = 5;

    // The counters are set before the battle starts, and the skills are added before the first
    // round is dealt. Lessons outlive a fight, so each start teaches them again.
    void Start(int fullLife = 100, int fullEnergy = 100) {
        life = fullLife;
        energy = fullEnergy;
        roundsLeft = 20;
        rounds = 0;
        results.clear();
        battle.SetCardGameStart(*this);
        for (const auto& skill : skills_) battle.Skills().Add(skill.seat, skill.seat, skill.own, skill.requirement, skill.effect);
        battle.NewRound(roundsLeft);
    }
    void Teach(int seat, int perRound, SkillActiveRef requirement, SkillPerformRef effect) {
        // The lesson is built in place and its limit is set through the reference, so the stored
        // one is changed and not a copy.
        Lesson& lesson = skills_.emplace_back(Lesson{seat, {}, std::move(requirement), std::move(effect)});
        lesson.own.MaxCallTimePerRound = perRound;
    }

    void TeachAll() {                             // each kind of skill
        Teach(1, 0, {CardSkillActiveType::ConsumeCard, {"1_0", "0_0"}}, {CardSkillPerformType::GetCard, {"0_2", "3_0"}, false});
        Teach(2, 2, {CardSkillActiveType::ConsumeCard, {"2_0"}}, {CardSkillPerformType::EnemyLoseCard, {"0_0"}});
        Teach(3, 1, {CardSkillActiveType::CumulateCard, {"0_0"}, 3}, {CardSkillPerformType::Attack, {}, false, 20});
        Teach(4, 1, {CardSkillActiveType::ConsumeCard, {"3_0"}}, {CardSkillPerformType::RobCard, {}});
        Teach(5, 1, {CardSkillActiveType::ConsumeCard, {"0_2"}}, {CardSkillPerformType::ClearBothCard, {}});
        Teach(6, 1, {CardSkillActiveType::ConsumeCard, {"1_1"}}, {CardSkillPerformType::EnemyRefreshCard, {}});
        Teach(7, 2, {CardSkillActiveType::ConsumeCard, {"0_1"}}, {CardSkillPerformType::AddMoreCard, {}, false, 2});
    }

    // What is wrong with it, or nothing.
    std::string PlayAtRandom() {
        Start();
        // Ends when the battle has no enemy left, which is how a finished fight shows. The limit
        // of 5000 moves catches one that never finishes.
        for (int moves = 0; battle.Enemy(); ++moves) {
            const int cards = static_cast<int>(battle.HandOf(CardPlayer::Cat).cards.size()), before = rounds;
            if (!battle.CanChoose() || cards == 0) return "nobody can choose";
            if (moves > 5000) return "no end";
            // The card may lie just outside the hand, such as -1, to try moves that must be
            // refused. UseCard() has to return true exactly when the index is within the hand as
            // it was before the move.
            const int card = Random::Range(-1, cards + 1), other = Random::Range(0, cards), what = Random::Range(0, 10);
            if (what < 3) battle.UseComboCard({card, other});
            else if (what < 7) battle.UseCardOnSkill(card, Random::Range(0, 9));
            else if (what < 8) battle.UseSkip();
            else if (battle.UseCard(card) != (card >= 0 && card < cards)) return "a card that isn't there was played, or one that is there wasn't";
            // The count from before the move is compared here, because a single move may finish
            // one round at most.
            if (rounds > before + 1) return "one move, two rounds";
        }
        return rounds > 20 ? "too many rounds" : "";
    }

    // A win takes 30 from the enemy's life and a loss 15 from the cats' energy, while any other
    // result only uses up a round. With 100 each, the fourth win (100 - 120 = -20) or the seventh
    // loss (100 - 105 = -5) ends the fight, and the twentieth round does so in any case.
    void OnRoundResult(AdvCardGameEnd result) override {
        ++rounds;
        --roundsLeft;
        results.push_back(result);
        if (result == AdvCardGameEnd::Win) life -= 30;
        if (result == AdvCardGameEnd::Fail) energy -= 15;
        if (life <= 0 || energy <= 0 || roundsLeft <= 0) battle.SetCardGameEnd();
        else battle.NewRound(roundsLeft);
    }
    // An attack is not a round: the counters of rounds stay and the cats choose again. With 100
    // life, five attacks of 20 end the fight without a single win.
    void OnSkillAttack(int value, int) override {
        attacks.push_back(value);
        life -= value;
        if (life <= 0) battle.SetCardGameEnd();
        else battle.ChooseAgain();
    }

private:
    struct Lesson {
        int seat;
        CardSkillBase own;
        SkillActiveRef requirement;
        SkillPerformRef effect;
    };
    // A deque, because adding to its end leaves references to the earlier lessons valid.
    std::deque<Lesson> skills_;
};
