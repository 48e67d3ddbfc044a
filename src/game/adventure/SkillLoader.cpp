#include "game/adventure/SkillLoader.h"

#include <algorithm>
#include <set>

#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "game/tables/ContentCheck.h"
#include "lib/Log.h"

using namespace MyJsonUtils;

// --- what a card skill is fed ---

namespace {
class ConsumeCardActiveInstance final : public SkillActiveInstance {  // each of its cards once, in any order
public:
    using SkillActiveInstance::SkillActiveInstance;
    bool IsCardValidForSkill(const std::string& card) const override { return FirstMatch(card) != nullptr; }
    SkillActiveInstanceState RefreshRequirement(const std::string& card) override {
        const std::string* match = FirstMatch(card);
        if (!match) return SkillActiveInstanceState::NotValidCard;
        DoneCards.push_back(*match);
        if (DoneCards.size() < _SkillActiveRef.req.size()) return SkillActiveInstanceState::NotReadyForSkill;
        DoneCards.clear();
        return SkillActiveInstanceState::DoSkill;
    }
    std::vector<std::string> GetProgress() const override { return DoneCards; }
    void ResetNewRoundProgress() override { DoneCards.clear(); }

private:
    const std::string* FirstMatch(const std::string& card) const {  // among those that are still missing
        std::vector<std::string> done = DoneCards;
        for (const std::string& requirement : _SkillActiveRef.req) {
            if (const auto met = std::ranges::find(done, requirement); met != done.end()) done.erase(met);
            else if (CheckCardValid(requirement, card)) return &requirement;
        }
        return nullptr;
    }
    std::vector<std::string> DoneCards;
};

class CumulateCardActiveInstance final : public SkillActiveInstance {  // so many of one kind
public:
    using SkillActiveInstance::SkillActiveInstance;
    bool IsCardValidForSkill(const std::string& card) const override { return !_SkillActiveRef.req.empty() && CheckCardValid(_SkillActiveRef.req.front(), card); }
    SkillActiveInstanceState RefreshRequirement(const std::string& card) override {
        if (!IsCardValidForSkill(card)) return SkillActiveInstanceState::NotValidCard;
        if (++progress < _SkillActiveRef.count) return SkillActiveInstanceState::NotReadyForSkill;
        progress = 0;
        return SkillActiveInstanceState::DoSkill;
    }
    std::vector<std::string> GetProgress() const override { return {std::to_string(_SkillActiveRef.count - progress)}; }
    void ResetNewRoundProgress() override { progress = 0; }

private:
    int progress = 0;
};
}  // namespace

std::unique_ptr<SkillActiveInstance> SkillActiveInstance::Create(const SkillActiveRef& ref) {
    if (ref.type == CardSkillActiveType::ConsumeCard) return std::make_unique<ConsumeCardActiveInstance>(ref);
    if (ref.type == CardSkillActiveType::CumulateCard) return std::make_unique<CumulateCardActiveInstance>(ref);
    return nullptr;
}
bool SkillActiveInstance::CheckCardValid(std::string_view requirement, std::string_view card) {
    const auto fits = [](std::string_view wanted, std::string_view given) { return wanted == "0" || wanted == given; };
    const auto middle = requirement.find('_'), between = card.find('_');
    return fits(requirement.substr(0, middle), card.substr(0, between)) && fits(requirement.substr(middle + 1), card.substr(between + 1));
}

// --- the tables ---

void SkillDescribeLoader::LoadGameObjectData(const Json& data) {
    describes.Clear();
    for (const auto& [id, row] : data.members()) describes.Set(readInt(row, "refId"), {readString(row, "uselessDetail"), readString(row, "describe")});
}
const ASkillDescribe* SkillDescribeLoader::GetSkillDescribeData(int id) const {
    const auto* found = describes.Find(id);
    if (!found) Log::Warning("技能描述 refId = " + std::to_string(id) + ",不存在");
    return found;
}

namespace {
SkillBase ReadSkill(const Json& row) {
    SkillBase skill;
    skill._SkillBaseID = readInt(row, "refId");
    skill._SkillResID = readInt(row, "resId");
    skill._FurtherSkillDataID = readInt(row, "further");
    skill._SkillType = ReadEnum<SkillType>(row, "type");
    skill._SkillLimit = static_cast<SkillLimit>(readInt(row, "limit", static_cast<int>(SkillLimit::OnlyAdventure)));
    skill._SkillActiveType = ReadEnum<SkillActiveType>(row, "activeType");
    skill._SkillName = readString(row, "name");
    skill.ActiveVal = ReadIntList(row, "activeVal");
    for (const Json& number : row["num"].items()) skill.Num.push_back(static_cast<float>(number.f64()));
    if (const auto* describes = FindTable<SkillDescribeLoader>())
        if (const ASkillDescribe* words = describes->GetSkillDescribeData(skill._SkillBaseID)) {
            skill._UselessDetail = words->uselessDetail;
            skill._Describe = words->describe;
        }
    return skill;
}
SkillActiveRef ReadRequirement(const Json& row) {
    const int type = readInt(row, "type");
    const bool isKnown = type >= static_cast<int>(CardSkillActiveType::CumulateCard) && type <= static_cast<int>(CardSkillActiveType::GiveCardToEnemy);
    SkillActiveRef ref{isKnown ? static_cast<CardSkillActiveType>(type) : CardSkillActiveType::ConsumeCard, {}, readInt(row, "count")};
    if (ref.type == CardSkillActiveType::CumulateCard) ref.req = {readString(row, "req")};
    else ref.req = ReadStringList(row, "req");
    return ref;
}
SkillPerformRef ReadEffect(const Json& row) {
    const int type = readInt(row, "type");
    const bool isKnown = type >= static_cast<int>(CardSkillPerformType::EnemyLoseCard) && type <= static_cast<int>(CardSkillPerformType::ClearBothCard);
    return {isKnown ? static_cast<CardSkillPerformType>(type) : CardSkillPerformType::GetCard, ReadStringList(row, "req"), readBool(row, "onlyCat"),
            static_cast<int>(readFloat(row, type == static_cast<int>(CardSkillPerformType::AddMoreCard) ? "count" : "value"))};
}
}  // namespace

void SkillLoader::LoadGameObjectData(const Json& data) {
    AllSkillBaseConfigData.Clear();
    catSkills.Clear();
    for (const auto& [id, row] : Rows(data, "advSkill").members()) AllSkillBaseConfigData.Set(readInt(row, "refId"), std::make_shared<SkillBase>(ReadSkill(row)));
    ReadCardSkills(data);
    for (const auto& [cat, row] : Rows(data, "catSkill").members()) catSkills.Set(readInt(row, "refId"), {readInt(row, "skill"), readInt(row, "cardSkill")});
}

void SkillLoader::ReadCardSkills(const Json& data) {
    requirements.Clear();
    effects.Clear();
    OrderedMap<int, std::string> wanted, done;                 // in words
    for (const auto& [key, row] : Rows(data, "cardActiveReq").members()) {
        requirements.Set(readInt(row, "refId"), ReadRequirement(row["requirement"]));
        wanted.Set(readInt(row, "refId"), readString(row, "Remark"));
    }
    for (const auto& [key, row] : Rows(data, "cardType").members()) {
        effects.Set(readInt(row, "refId"), ReadEffect(row["skillPerform"]));
        done.Set(readInt(row, "refId"), readString(row, "Remark"));
    }
    for (const auto& [key, row] : Rows(data, "cardSkill").members()) {
        const std::string id = readString(row, "refId");
        auto skill = std::make_shared<CardSkillBase>();
        skill->_SkillBaseID = CardSkillStart + ParseInt(id.substr(id.find('_') + 1));
        skill->_SkillResID = readInt(row, "resId");
        skill->_SkillType = SkillType::Card;
        skill->_SkillActiveType = SkillActiveType::CardSkill;
        skill->_SkillName = readString(row, "name");
        skill->MaxCallTimePerRound = readInt(row, "perRound");
        skill->_SkillActiveReq = readInt(row, "skillActiveId");
        skill->_SkillPerform = readInt(row, "skillTypeId");
        skill->_UselessDetail = wanted.At(skill->_SkillActiveReq);
        skill->_Describe = done.At(skill->_SkillPerform);
        AllSkillBaseConfigData.Set(skill->_SkillBaseID, std::move(skill));
    }
}

const SkillBase* SkillLoader::GetSkillBase(int id) const {
    const auto* skill = AllSkillBaseConfigData.Find(id);
    return skill ? skill->get() : nullptr;
}

// A battle knows cards that are fed or counted.
void SkillLoader::Check(const ContentCheck& check) const {
    for (const auto& [id, requirement] : requirements)
        if (!SkillActiveInstance::Create(requirement) || requirement.req.empty()) Log::Error("Skill, cardActiveReq " + std::to_string(id) + ": no battle can ask for that");
    for (const auto& [id, effect] : effects) {
        const bool namesCards = effect.type == CardSkillPerformType::GetCard || effect.type == CardSkillPerformType::EnemyLoseCard;
        const bool counts = effect.type == CardSkillPerformType::Attack || effect.type == CardSkillPerformType::AddMoreCard;
        if ((namesCards && effect.req.empty()) || (counts && effect.value < 1)) Log::Error("Skill, cardType " + std::to_string(id) + ": it does nothing");
    }
    std::set<int> known;
    for (const auto& [cat, skills] : catSkills) known.insert({skills.firstSkill, skills.cardSkill});
    for (const auto& [id, skill] : AllSkillBaseConfigData) known.insert(skill->_FurtherSkillDataID);
    for (const auto& [id, skill] : AllSkillBaseConfigData)
        if (!known.contains(id)) Log::Error("Skill " + std::to_string(id) + ": no cat can do it");
    for (const auto& [cat, skills] : catSkills) {
        const std::string where = "Skill, catSkill " + std::to_string(cat);
        check.Cat(where, cat);
        for (const int id : {skills.firstSkill, skills.cardSkill})
            if (id && !GetSkillBase(id)) Log::Error(where + ": there is no skill " + std::to_string(id));
    }
}
