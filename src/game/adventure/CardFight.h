// The seam between the adventure run and the card battle. An enemy (EnemiesBehave) opens the fight and each of its rounds; the battle
// answers each opened round once. It knows nothing of life and energy, and the run nothing of cards.
#pragma once
#include <vector>

enum class AdvCardGameEnd { Fail = 0, Pull = 1, Win = 2, EndGameLost = 3, EndGameWin = 4 };  // of a round, as the cats see it

class CardFightHost {                                    // the enemy, as the battle sees it
public:
    virtual ~CardFightHost() = default;
    virtual int GetCurrentAI() const = 0;                // its strategy
    virtual int GetCardLimits() const = 0;               // cards in its hand
    virtual int GetCatCardLimits() const = 0;            // and in the cats'
    virtual std::vector<int> GetTeam() const { return {}; }  // the cats by seat; 0: an empty one
    virtual bool IsTutorial() const { return false; }    // everybody gets the same cards
    virtual void OnRoundResult(AdvCardGameEnd result) = 0;
    virtual void OnCatSkill(int) {}                      // a cat's card skill begins: the cat shows it
    virtual void OnSkillMiss(int) {}                     // the enemy has no such card
    virtual void OnSkillAttack(int value, int catId) = 0;  // a cat's card skill hits the enemy. ChooseAgain or SetCardGameEnd follows
};

// A fight lives from the enemy's arrival to its end, and its waits with it.
class CardFight {
public:
    virtual ~CardFight() = default;
    virtual void NewRound(int roundsLeft) = 0;           // the cats choose: OnRoundResult follows
    virtual void ChooseAgain() = 0;                      // the skill's attack is over and the enemy stands: the same round goes on
    virtual void SetCardGameEnd() = 0;                   // won or lost: hide what is shown. Nothing is called afterwards
};
