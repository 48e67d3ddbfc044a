// Whoever shows a run. What stands or moves it reads from the run in each frame; here it is told what happens at one moment. Nobody has
// to look: then a run goes on by itself.
#pragma once
#include <array>
#include <string>
#include <vector>

class EventBehave;
enum class AttackPlanType;

class AdvView {
public:
    virtual ~AdvView() = default;
    virtual void Hurt(const std::string&) {}                       // "- 3": over the cats
    virtual void CatsGetHurtReact() {}
    virtual void CatsStartle() {}                                  // once, then they go on
    virtual void ShowBossWarning() {}
    virtual void GameOver(bool) {}                                 // won
    virtual bool Boom(const std::vector<std::string>&) { return false; }  // the obstacle lets these fall. False: they are in the bag at once

    virtual void ObsArrives() {}                                   // AdvGameManager::GetCurrentObsBehave
    virtual void SetObsAnim(const std::string&, bool) {}           // looped
    virtual void ObsLeaves(int, bool) {}                           // which one; the cats have won
    virtual void ObsHurt(int) {}
    virtual void CatsPlay(const std::string&) {}                   // until they do something else
    virtual bool ShowEventPage(EventBehave&) { return false; }     // it calls BattleEnd when the player has seen it. False: nobody looks

    virtual void AttackEffect(AttackPlanType, const std::array<int, 3>&) {}  // what each cat will strike with
    virtual void CatAttack(int) {}                                 // a seat, -1: all jump at the enemy and come back
    virtual void EnmAttackEffect() {}
    virtual void ShowFight(bool) {}                                // it begins, or ends
    virtual void CatDoSkill(int) {}                                // whoever sits there
    virtual void OnSkillFail(int) {}
};
