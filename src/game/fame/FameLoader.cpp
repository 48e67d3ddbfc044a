/*
 * Loads the fame levels and the amounts that add to fame from five sheets, and hands out pointers
 * to levels by number. Loading starts from a blank loader and throws on an empty sheet, a repeated
 * level or a missing end of the range. Check walks the same range and logs what loading lets
 * through. The pointers are good until the next load replaces the maps.
 */
#include "game/fame/FameLoader.h"

#include <algorithm>
#include <stdexcept>

#include "core/JsonReaders.h"
#include "game/tables/ContentCheck.h"
#include "lib/Log.h"

using MyJsonUtils::readInt;

const TaskFameRef* FameRef::GetTaskFameRef(TaskFameType type) const {
    const auto found = allFameTaskRefDict.find(type);
    return found == allFameTaskRefDict.end() ? nullptr : &found->second;
}

void FameLoader::LoadGameObjectData(const Json& data) {
    *this = FameLoader();
    // The maps stay empty then: GetMaximumLevel gives -1 and getFameRef gives null for whatever
    // level is asked.
    if (data.size() == 0) return;                  // there is no table
    for (const char* sheet : {"mainFame", "addFame_Cat", "addFame_Level", "addFame_Task", "addFame_Place"})
        if (Rows(data, sheet).size() == 0) throw std::runtime_error(std::string("no ") + sheet);
    for (const auto& [key, row] : Rows(data, "mainFame").members()) {
        const int refId = readInt(row, "refId");
        // A second row would add its rewards to those of the first.
        if (allFameRefDict.contains(refId)) throw std::runtime_error("level " + std::to_string(refId) + " comes twice");
        FameRef& level = allFameRefDict[refId];
        level.refId = refId;
        for (const Json& task : row["fameTaskData"]) {
            const auto type = MyJsonUtils::ReadEnum<TaskFameType>(task, "type");
            level.allFameTaskRefDict[type] = {type, readInt(task, "count"), readInt(task, "level")};
        }
        for (const Json& award : row["awdData"])
            if (award.isObject()) level.rewardItemList.emplace_back(RewardType::Item, MyJsonUtils::readString(award, "itemId"), readInt(award, "count"));
    }
    // The highest level is taken from the number of rows, so levels have to run from 0 without
    // gaps. Levels 0, 1, 3 give a maximum of 2 and fail here; 0, 2, 5 pass, and Check reports
    // level 1.
    if (!getFameRef(0) || !getFameRef(GetMaximumLevel())) throw std::runtime_error("a level is missing");
    for (const auto& [key, row] : Rows(data, "addFame_Cat").members()) addFameOfCat[MyJsonUtils::ReadEnum<CommonLevel>(row, "refId")] = readInt(row, "addFame");
    for (const auto& [key, row] : Rows(data, "addFame_Level").members()) addFameOfLevel[readInt(row, "refId")] = readInt(row, "addFame");
    for (const auto& [key, row] : Rows(data, "addFame_Task").members()) addFameOfTask = readInt(row, "addFame");
    for (const auto& [key, row] : Rows(data, "addFame_Place").members()) {
        // The sheet counts in hours: 8 becomes 28800 seconds.
        maxPlaceTime = readInt(row, "maxTime") * 3600;
        addFameOfPlace = readInt(row, "addFame");
    }
}

const FameRef* FameLoader::getFameRef(int level) const {
    const auto found = allFameRefDict.find(level);
    return found == allFameRefDict.end() ? nullptr : &found->second;
}
std::array<const FameRef*, 5> FameLoader::getNearbyFameRef(int level) const {
    // Places beyond either end are null, as the first two are at level 0.
    return {getFameRef(level - 2), getFameRef(level - 1), getFameRef(level), getFameRef(level + 1), getFameRef(level + 2)};
}

void FameLoader::Check(const ContentCheck& check) const {
    for (int level = 0; level <= GetMaximumLevel(); ++level) {
        const FameRef* row = getFameRef(level);
        if (!row) {
            Log::Error("Fame: no level " + std::to_string(level));
            continue;
        }
        const auto& tasks = row->allFameTaskRefDict;
        // A target below 1 can't be reached, because isFinish wants one above 0, and without tasks
        // isFinishAllTask stays false. The last level leads nowhere and may have none.
        if (!isLastLevel(level) && (tasks.empty() || std::any_of(tasks.begin(), tasks.end(), [](const auto& task) { return task.second.count < 1; })))
            Log::Error("Fame: nobody can leave level " + std::to_string(level));
        for (const RewardItem& reward : row->rewardItemList) check.Reward("Fame, " + std::to_string(level), reward);
    }
}
