// The team's card skills in a fight: what each still wants to be fed, and how often it may act in this round.
#pragma once
#include <memory>
#include <vector>

#include "game/adventure/SkillLoader.h"
#include "game/cardbattle/Cards.h"

class CardSkillManager {
public:
    struct CatSkill {
        int cat = 0, seat = 0;                           // from 1
        const CardSkillBase* skill = nullptr;
        const SkillActiveRef* requirement = nullptr;
        const SkillPerformRef* effect = nullptr;
        std::unique_ptr<SkillActiveInstance> progress;
        int left = 0;                                    // of this round; above 100: without end
    };
    void LoadCurrentSkill(const std::vector<int>& team);  // by seat
    void Add(int cat, int seat, const CardSkillBase& skill, const SkillActiveRef& requirement, const SkillPerformRef& effect);
    void ResetLimits();                                  // a new round: what was fed is forgotten
    const std::vector<CatSkill>& GetSkillCats() const { return cats_; }
    const CatSkill* GetCatCardSkill(int cat) const;      // null: it has none

    bool CheckActiveReqValid(int cat, const ACard& card) const;
    SkillActiveInstanceState CheckActiveReqProgress(int cat, const ACard& card);  // it is fed

private:
    static constexpr int NOLIMITS = 1000;
    std::vector<CatSkill> cats_;
};
