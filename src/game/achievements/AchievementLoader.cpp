/*
 * Reads the four sheets of stages into a map by kind, line and stage number, and finds a stage
 * again from a name such as "11_2". The other lookups build on GetAchievementData and take its
 * null to mean that there is no such stage.
 */
#include "game/achievements/AchievementLoader.h"

#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"

using MyJsonUtils::readInt;
using MyJsonUtils::readString;

void AchievementLoader::LoadGameObjectData(const Json& data) {
    const std::pair<AchievementType, const char*> sheets[] = {
        {AchievementType::All, "all"}, {AchievementType::Level, "level"}, {AchievementType::Collect, "collect"}, {AchievementType::Develop, "develop"}};
    for (const auto& [type, sheet] : sheets) {
        auto& lines = baseAchievementItemDic[type];
        for (const auto& [key, row] : Rows(data, sheet).members()) {
            const std::vector<int> refId = MyStringUtil::SplitString2Int(readString(row, "refId"), '_');
            lines[refId.at(0)][refId.at(1)] = {readString(row, "describe"), refId.at(1), readInt(row, "processNum")};
        }
    }
}

const AchievementData* AchievementLoader::GetAchievementData(AchievementType type, const std::string& refID) const {
    const std::vector<int> id = MyStringUtil::SplitString2Int(refID, '_');
    // A name that isn't made of two numbers finds nothing, and id[1] is read only once the line is
    // found.
    const AchievementItem* line = id.size() == 2 ? Lines(type).Find(id[0]) : nullptr;
    const auto stage = line ? line->find(id[1]) : AchievementItem::const_iterator();
    return line && stage != line->end() ? &stage->second : nullptr;
}
std::string AchievementLoader::GetAchievementDataDescribe(AchievementType type, const std::string& refID) const {
    const AchievementData* stage = GetAchievementData(type, refID);
    // "11_4" without words of its own borrows those of "11_1"; if that stage is missing too, the
    // text is empty.
    if (!stage || stage->describe.empty()) stage = GetAchievementData(type, refID.substr(0, refID.find('_')) + "_1");
    return stage ? stage->describe : "";
}
bool AchievementLoader::CheckAchievementComplete(AchievementType type, const std::string& refID, int progress) const {
    const AchievementData* stage = GetAchievementData(type, refID);
    return stage && progress >= stage->processNum;
}
