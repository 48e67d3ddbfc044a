// A fight to try things out with: an enemy that stands a few blows, and three cats.
#pragma once
#include "game/cardbattle/CardGameManager.h"
#include "ui/menus/UIBase.h"

class CardFightSample : public UIBase, public CardFightHost {
public:
    void InitData() override;
    void DoOnEntering(const Args& args) override;            // the enemy's strategy, its cards, the three cats, 1 for the tutorial
    void DoOnExiting() override { battle_.SetCardGameEnd(); }

    int GetCurrentAI() const override { return strategy_; }
    int GetCardLimits() const override { return enemyCards_; }
    int GetCatCardLimits() const override { return 5; }
    std::vector<int> GetTeam() const override { return team_; }
    bool IsTutorial() const override { return isTutorial_; }
    void OnRoundResult(AdvCardGameEnd result) override;
    void OnCatSkill(int catId) override;
    void OnSkillAttack(int value, int catId) override;

private:
    void Hit(int value, bool isSkill);
    CardGameManager battle_;
    std::vector<int> team_;
    bool isTutorial_ = false;
    int strategy_ = 1, enemyCards_ = 4, roundsLeft_ = 0, life_ = 0, energy_ = 0;
};
