/*
 * Loads the achievement sheets into lines of stages, one dictionary entry for each type, and
 * answers questions about a stage named by a refID. The name is cut up anew at each call: Line
 * finds the line, StageOf reads the stage, and GetAchievementData joins the two for most other
 * lookups. Nothing changes after loading, and Check then walks the same data and logs what doesn't
 * fit.
 */
#include "game/deeds/AchievementLoader.h"

#include <cstdlib>

#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"
#include "game/tables/ContentCheck.h"
#include "lib/Log.h"

using MyJsonUtils::readInt;
using MyJsonUtils::readString;

namespace {
constexpr std::pair<AchievementType, const char*> sheets[] = {
    {AchievementType::All, "all"}, {AchievementType::Level, "level"}, {AchievementType::Collect, "collect"}, {AchievementType::Develop, "develop"}};
// For "11_2" the underscore is at 2, so reading starts at 3 and gives 2. Without an underscore
// npos + 1 wraps to 0 and the whole text is read: "11" gives 11.
int StageOf(const std::string& refID) { return std::atoi(refID.c_str() + std::min(refID.size(), refID.find('_') + 1)); }
}  // namespace

void AchievementLoader::LoadGameObjectData(const Json& data) {
    for (const auto& [type, sheet] : sheets) {
        // Makes the entry even for a sheet without rows; Lines would throw for a type that has
        // none.
        auto& lines = baseAchievementItemDic[type];
        for (const auto& [key, row] : Rows(data, sheet).members()) {
            const std::vector<int> refId = MyStringUtil::SplitString2Int(readString(row, "refId"), '_');
            const std::vector<std::string> reward = MyStringUtil::Split(readString(row, "rwd"), '#');
            lines[refId.at(0)][refId.at(1)] = {readString(row, "describe"), refId.at(1), readInt(row, "processNum"), reward.at(0), MyJsonUtils::ParseInt(reward.at(1)),
                                               readString(row, "measureWord")};
        }
    }
    // In this sheet refId is the plain number of the type, without line or stage.
    for (const auto& [key, row] : Rows(data, "name").members())
        titles_.push_back({static_cast<AchievementType>(std::atoi(readString(row, "refId").c_str())), readInt(row, "process"), readString(row, "name")});
}

const AchievementItem* AchievementLoader::Line(AchievementType type, const std::string& refID) const { return Lines(type).Find(std::atoi(refID.c_str())); }
const AchievementData* AchievementLoader::GetAchievementData(AchievementType type, const std::string& refID) const {
    const AchievementItem* line = Line(type, refID);
    // The default iterator only fills the place of a missing line; the return tests the line first
    // and never compares it.
    const auto stage = line ? line->find(StageOf(refID)) : AchievementItem::const_iterator();
    return line && stage != line->end() ? &stage->second : nullptr;
}
bool AchievementLoader::IsMaxLevel(AchievementType type, const std::string& refID) const {
    const AchievementItem* line = Line(type, refID);
    // With three stages "11_4" is beyond the end and "11_3" is not. This holds only while stages
    // are numbered from 1 without gaps, which Check looks at.
    return line && StageOf(refID) > static_cast<int>(line->size());
}
int AchievementLoader::GetNeedProcess(AchievementType type, const std::string& refID) const {
    if (const AchievementData* stage = GetAchievementData(type, refID)) return stage->processNum;
    const AchievementItem* line = Line(type, refID);
    // The map is sorted by stage number, so its last entry is the highest stage.
    return line && !line->empty() ? line->rbegin()->second.processNum : 0;
}
std::string AchievementLoader::WordOf(AchievementType type, const std::string& refID, std::string AchievementData::*word) const {
    const AchievementData* stage = GetAchievementData(type, refID);
    // "11_3" falls back on "11_1", both when the stage doesn't exist and when its own text is
    // empty.
    if (!stage || (stage->*word).empty()) stage = GetAchievementData(type, refID.substr(0, refID.find('_')) + "_1");
    return stage ? stage->*word : "";
}
std::string AchievementLoader::GetAchievementDataDescribe(AchievementType type, const std::string& refID) const { return WordOf(type, refID, &AchievementData::describe); }
std::string AchievementLoader::GetAchievementDataMeasureWord(AchievementType type, const std::string& refID) const { return WordOf(type, refID, &AchievementData::measureWord); }
bool AchievementLoader::CheckAchievementComplete(AchievementType type, const std::string& refID, int progress) const {
    const AchievementData* stage = GetAchievementData(type, refID);
    return stage && progress >= stage->processNum;
}
int AchievementLoader::GetAchievementLength(AchievementType type) const {
    std::size_t stages = 0;
    for (const auto& [index, line] : Lines(type)) stages += line.size();
    return static_cast<int>(stages);
}

// The highest one that is reached; the later of two equals.
std::string AchievementLoader::GetName(AchievementType type, int percent) const {
    const Title* best = nullptr;
    for (const Title& title : titles_)
        if (title.type == type && title.percent <= percent && (!best || title.percent >= best->percent)) best = &title;
    return best ? best->name : "";
}

void AchievementLoader::Check(const ContentCheck& check) const {
    for (const AchievementType type : achievementTypes) {
        if (GetName(type, 0).empty()) Log::Error("Achievement: beginners of a kind have no title");
        for (const auto& [index, line] : Lines(type)) {
            const std::string where = "Achievement, " + std::to_string(static_cast<int>(type)) + "#" + std::to_string(index);
            if (GetAchievementDataDescribe(type, std::to_string(index) + "_1").empty()) Log::Error(where + ": nobody says what it counts");
            int before = 0, number = 0;
            for (const auto& [stage, data] : line) {
                // Numbers must run 1, 2, 3 and the counts must rise from above 0: needs of 5, 10,
                // 10 log stage 3. After a gap the later stages are logged too.
                if (stage != ++number || data.processNum <= before) Log::Error(where + ": stage " + std::to_string(stage) + " isn't the next one");
                before = data.processNum;
                check.Reward(where, data.Reward());
            }
        }
    }
}
