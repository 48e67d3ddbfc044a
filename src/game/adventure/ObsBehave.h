// What stands in the cats' way: one at a time, from its arrival until it reports its end to the run.
#pragma once
#include <array>
#include <functional>
#include <string>
#include <vector>

#include "game/adventure/AdvLoaders.h"
#include "game/adventure/CardFight.h"
#include "lib/Lock.h"

class AdvGameManager;

class ObsBehave {
public:
    static constexpr float StartX = 460;                           // from the place where an enemy stops, to the right
    explicit ObsBehave(AdvGameManager& run) : run(run) {}
    virtual ~ObsBehave() = default;
    virtual int Type() const = 0;                                  // an enemy, RoundEnemyRef::Event or Treasure
    virtual void InitArrivingObs() = 0;                            // once, when the run knows it
    virtual void Move(float) {}
    virtual void OnClick(int) {}                                   // so much damage

    void Go(float seconds);
    float ObsNow() const { return obsNow; }
    int Health() const { return health; }
    int TotalHealth() const { return totalHealth; }
    bool IsDead() const { return health < 1; }
    bool CanBeClick() const { return canBeClick; }

protected:
    void After(float seconds, std::function<void()> action);       // of the run's time: it waits in a pause
    void End(bool win);
    AdvGameManager& run;
    float obsNow = StartX;
    int health = 1, totalHealth = 1;
    bool canBeClick = false;

private:
    struct Waiting {
        float left;
        std::function<void()> action;
    };
    std::vector<Waiting> waiting;
    bool isOver = false;
};

// Fought with cards, for 20 rounds at most. A won round lets all cats strike, a lost one the enemy.
class EnemiesBehave final : public ObsBehave, public CardFightHost {
public:
    static constexpr int MaxRound = 20;
    EnemiesBehave(AdvGameManager& run, const RoundEnemyRef& enemy, bool isBoss);
    int Type() const override { return CurrentEnemyInfo.EId; }
    void InitArrivingObs() override;
    void Move(float seconds) override;

    int GetCurrentAI() const override { return CurrentEnemyInfo.AI; }
    int GetCardLimits() const override { return CurrentEnemyInfo.CardLimits; }
    int GetCatCardLimits() const override;
    void OnRoundResult(AdvCardGameEnd result) override;
    void OnSkillAttack(int value, int catId) override;
    std::vector<int> GetTeam() const override;
    bool IsTutorial() const override;                              // until the story has explained the cards
    void OnCatSkill(int catId) override;
    void OnSkillMiss(int catId) override;

private:
    void NextRound();
    void CatsAttack();
    void AfterAttackValEffect(int hurtVal, int seat);              // -1: the whole team
    void EnemyAttacks();
    void Leave(bool win);
    const RoundEnemyRef CurrentEnemyInfo;
    const bool isBoss;
    CardFight* fight = nullptr;
    int currentRound = MaxRound;
    bool isApproaching = true, isEscaping = false;
};

// A fate card. The player turns it, and chance decides how the story ends.
class EventBehave final : public ObsBehave {
public:
    enum class Ending { Bad = 0, Normal = 1, Happy = 2 };
    EventBehave(AdvGameManager& run, const AdvEventData& event) : ObsBehave(run), event(event) {}
    int Type() const override { return RoundEnemyRef::Event; }
    void InitArrivingObs() override;
    void OnClick(int damage) override;

    const AdvEventData& Event() const { return event; }
    Ending ChooseCard();                                           // decided once, whoever asks how often
    int EnergyChange() const;                                      // what it has cost or given
    const std::vector<AdvEventAward>& Awards() const { return awards; }  // those that the cats didn't have yet
    void BattleEnd();

private:
    void Start();
    const AdvEventData& event;
    Lock::Hold page;                                               // the run waits
    std::optional<Ending> ending;
    std::vector<AdvEventAward> awards;
};

// A chest on its way past the cats. Taps break it; then for two seconds more taps let gold fly.
class TreasureBehave final : public ObsBehave {
public:
    static constexpr float StopX = -200, BonusSeconds = 2;
    static constexpr int BonusTaps = 7;
    TreasureBehave(AdvGameManager& run, int difficulty);
    int Type() const override { return RoundEnemyRef::Treasure; }
    void InitArrivingObs() override;
    void Move(float seconds) override;
    void OnClick(int damage) override;
    int Difficulty() const { return difficulty; }

private:
    void Open();
    const int difficulty;
    const AdvPool drops;                                           // all of it
    enum class State { Approaching, Bonus, Escaping } state = State::Approaching;
    float bonusLeft = BonusSeconds;
    int counter = 0;
};
