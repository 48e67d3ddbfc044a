#include "game/adventure/SkillManager.h"

#include <algorithm>

#include "core/GameManager.h"
#include "game/cats/PlayerCatsData.h"

namespace {
template <class T>
T AtLevel(const std::vector<T>& values, int level) {
    return values.empty() ? T() : values[std::min(values.size(), static_cast<std::size_t>(std::max(level, 1))) - 1];
}
}  // namespace

SkillManager& SkillManager::GetInstance() {
    static SkillManager manager;
    return manager;
}

const SkillBase* SkillManager::GetSkillBase(int id) { return FindTable<SkillLoader>() ? Table<SkillLoader>().GetSkillBase(id) : nullptr; }
float SkillManager::GetSkillNumber(const SkillInstance& skill) {
    const SkillBase* base = GetSkillBase(skill._SkillBaseId);
    return base ? AtLevel(base->Num, skill._Lv) : 0;
}
int SkillManager::GetSkillActiveVal(const SkillInstance& skill) {
    const SkillBase* base = GetSkillBase(skill._SkillBaseId);
    return base ? AtLevel(base->ActiveVal, skill._Lv) : 0;
}

std::vector<SkillInstance> SkillManager::LoadAdvSkillData(int requirement, int firstSkill, int catId) {
    std::vector<SkillInstance> chain;
    int left = requirement / 100 + 1;
    for (const SkillBase* skill = GetSkillBase(firstSkill); skill && left > 0; left -= MaxLevel) {
        chain.push_back({skill->_SkillBaseID, catId, std::min(left, MaxLevel)});
        skill = GetSkillBase(skill->_FurtherSkillDataID);
    }
    return chain;
}

std::vector<SkillInstance> SkillManager::GetCatSkills(int catId) {
    auto* cats = FindData<PlayerCatsData>();
    const CatSkillRow* row = FindTable<SkillLoader>() ? Table<SkillLoader>().GetCatSkills().Find(catId) : nullptr;
    if (!row || !cats || !cats->CheckCat(catId)) return {};
    auto skills = LoadAdvSkillData(cats->GetCatTempData(catId).closenessLv * 100, row->firstSkill, catId);
    if (row->cardSkill) skills.push_back({row->cardSkill, catId, 1});
    return skills;
}

void SkillManager::LoadAllValidSkillData(SkillLimit place, const std::vector<int>& team) {
    AllValidSkillData.clear();
    if (place == SkillLimit::Other || !FindTable<SkillLoader>()) return;
    std::vector<int> cats = team;
    if (place == SkillLimit::Indoor)
        for (const auto& [cat, row] : Table<SkillLoader>().GetCatSkills()) cats.push_back(cat);
    for (const int cat : cats)
        for (const SkillInstance& skill : GetCatSkills(cat)) {
            if (GetSkillBase(skill._SkillBaseId)->_SkillLimit != place) continue;
            const bool isThere = std::ranges::find(AllValidSkillData, skill._SkillBaseId, &SkillInstance::_SkillBaseId) != AllValidSkillData.end();
            if (place == SkillLimit::Indoor || !isThere) AllValidSkillData.push_back(skill);
        }
}

std::vector<SkillInstance> SkillManager::GetValidSkillDataWithSkillActiveType(SkillActiveType when) const {
    std::vector<SkillInstance> valid;
    std::ranges::copy_if(AllValidSkillData, std::back_inserter(valid), [when](const SkillInstance& skill) { return GetSkillBase(skill._SkillBaseId)->_SkillActiveType == when; });
    return valid;
}
float SkillManager::GetNumber(SkillActiveType when, SkillType kind) const {
    float highest = 0;
    for (const SkillInstance& skill : GetValidSkillDataWithSkillActiveType(when))
        if (GetSkillBase(skill._SkillBaseId)->_SkillType == kind) highest = std::max(highest, GetSkillNumber(skill));
    return highest;
}
