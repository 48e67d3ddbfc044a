/*
 * Ties the card skills of the team's cats to their seats and counts how far each is fed and how
 * often it may still act. LoadCurrentSkill fills the list, and ResetLimits must follow before a
 * skill accepts cards, because Add leaves no uses. CheckActiveReqValid only asks whether a card
 * would do; CheckActiveReqProgress feeds it and may spend a use.
 */
#include "game/cardbattle/CardSkillManager.h"

#include <algorithm>

#include "core/GameManager.h"
#include "game/adventure/SkillManager.h"

void CardSkillManager::LoadCurrentSkill(const std::vector<int>& team) {
    cats_.clear();
    if (team.empty()) return;
    for (const SkillInstance& instance : SkillManager::GetInstance().GetValidSkillDataWithSkillActiveType(SkillActiveType::CardSkill)) {
        const auto seat = std::ranges::find(team, instance._HostCatId);
        // Skips hosts outside the team; of several skills of one cat, the first that was added
        // stays.
        if (seat == team.end() || GetCatCardSkill(*seat)) continue;
        const auto& table = Table<SkillLoader>();
        if (const CardSkillBase* skill = table.GetCardSkill(instance._SkillBaseId))
            Add(*seat, static_cast<int>(seat - team.begin()) + 1, *skill, table.GetSkillActiveRef(skill->_SkillActiveReq), table.GetSkillPerformRef(skill->_SkillPerform));
    }
}

void CardSkillManager::Add(int cat, int seat, const CardSkillBase& skill, const SkillActiveRef& requirement, const SkillPerformRef& effect) {
    auto progress = SkillActiveInstance::Create(requirement);
    // A requirement for which no progress can be created leaves the cat without a skill.
    if (progress) cats_.push_back({cat, seat, &skill, &requirement, &effect, std::move(progress), 0});
}

void CardSkillManager::ResetLimits() {
    for (CatSkill& own : cats_) {
        // A table value of 0 means no limit and becomes 1000.
        own.left = own.skill->MaxCallTimePerRound ? own.skill->MaxCallTimePerRound : NOLIMITS;
        own.progress->ResetNewRoundProgress();
    }
}

const CardSkillManager::CatSkill* CardSkillManager::GetCatCardSkill(int cat) const {
    const auto found = std::ranges::find(cats_, cat, &CatSkill::cat);
    // Points into `cats_`, so it is good only until the list is loaded or added to again.
    return found == cats_.end() ? nullptr : &*found;
}

bool CardSkillManager::CheckActiveReqValid(int cat, const ACard& card) const {
    const CatSkill* own = GetCatCardSkill(cat);
    return own && own->left > 0 && own->progress->IsCardValidForSkill(card.Id());
}

SkillActiveInstanceState CardSkillManager::CheckActiveReqProgress(int cat, const ACard& card) {
    const auto own = std::ranges::find(cats_, cat, &CatSkill::cat);
    if (own == cats_.end() || own->left <= 0) return SkillActiveInstanceState::NotValidCard;
    const SkillActiveInstanceState answer = own->progress->RefreshRequirement(card.Id());
    // Only the card that sets the skill off costs a use; those before it are free.
    if (answer == SkillActiveInstanceState::DoSkill) --own->left;
    return answer;
}
