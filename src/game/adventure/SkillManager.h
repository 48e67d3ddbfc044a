// Which skills the player's cats have, and which of them count where the player is now. It is arranged anew for each place: what cats
// have learned meanwhile counts, and another player's cats are forgotten.
#pragma once
#include <vector>

#include "game/adventure/SkillLoader.h"

struct SkillInstance {
    int _SkillBaseId = 0, _HostCatId = 0, _Lv = 0;                 // of 5 levels
};

class SkillManager {
public:
    static constexpr int MaxLevel = 5;
    static SkillManager& GetInstance();

    // `team`: for the adventure, by seat. Equal skills of several cats add up at home; on an adventure the first cat's counts.
    void LoadAllValidSkillData(SkillLimit place, const std::vector<int>& team = {});
    std::vector<SkillInstance> GetValidSkillDataWithSkillActiveType(SkillActiveType when) const;
    static const SkillBase* GetSkillBase(int id);                  // null when there is none
    static float GetSkillNumber(const SkillInstance& skill);
    static int GetSkillActiveVal(const SkillInstance& skill);
    // The highest number of the valid skills of that kind at that moment: a cat keeps the weaker ones. 0 without one.
    float GetNumber(SkillActiveType when, SkillType kind) const;

    // All that a cat has: a chain of skills, each begun when the one before it is complete, and a card skill.
    static std::vector<SkillInstance> GetCatSkills(int catId);
    static std::vector<SkillInstance> LoadAdvSkillData(int requirement, int firstSkill, int catId);  // a level for each hundred

private:
    std::vector<SkillInstance> AllValidSkillData;
};
