/*
 * Reads the book's table into sections and their parts, and tells how far the player has come in
 * it. LoadGameObjectData appends to sections_, which the percentage and Check then walk. Nothing
 * about progress is kept here: IsOpen and the percentage ask PlayerStoryData anew on each call.
 * Check compares the book with the table of acts in both directions and logs what doesn't match.
 */
#include "game/story/StoryLinesLoader.h"

#include <set>

#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"
#include "game/story/NewStoryLoader.h"
#include "game/story/PlayerStoryData.h"
#include "game/tables/ContentCheck.h"
#include "lib/Log.h"

using MyJsonUtils::readString;

namespace {
std::string Or(const std::string& title, const std::string& otherwise) { return title.empty() ? otherwise : title; }
}  // namespace

void StoryLinesLoader::LoadGameObjectData(const Json& data) {
    for (const auto& [key, row] : Rows(data, "section").members()) {
        SectionRef_StoryLines& section = sections_.emplace_back();
        section.refId = readString(row, "refId");
        // "1_2" becomes {1, 2} and so 第一章第二篇. A refId that yields fewer than two numbers makes
        // at() throw.
        const std::vector<int> place = MyStringUtil::SplitString2Int(section.refId, '_');
        const std::string numbered = "第" + CommonUtils::TurnNum(place.at(0)) + "章第" + CommonUtils::TurnNum(place.at(1)) + "篇";
        section.title = Or(readString(row, "title"), numbered);
        section.resId = readString(row, "resId");
        for (const Json& part : row["part"]) {
            // The size is taken before the part is added, hence the + 1: the first part is 第一节.
            // Parts with a title of their own count, too.
            const std::string title = numbered + "第" + CommonUtils::TurnNum(static_cast<int>(section.part.size()) + 1) + "节";
            section.part.push_back({Or(readString(part, "title"), title), readString(part, "storyId"), readString(part, "oldStoryId")});
        }
    }
}

// Either id opens the part, whereas the percentage counts storyId alone. Without player data
// nothing is open.
bool StoryLinesLoader::IsOpen(const PartRef_StoryLines& part) { return FindData<PlayerStoryData>() && (Data<PlayerStoryData>().CheckStoryRefId(part.storyId) || Data<PlayerStoryData>().CheckStoryRefId(part.oldStoryId)); }

float StoryLinesLoader::GetStoryCollectPercent() const {
    int all = 0, done = 0;
    for (const SectionRef_StoryLines& section : sections_)
        for (const PartRef_StoryLines& part : section.part) {
            ++all;
            // The bool adds 0 or 1: with 3 of 4 acts done the result is 75.
            done += FindData<PlayerStoryData>() && Data<PlayerStoryData>().CheckStoryRefId(part.storyId);
        }
    // An empty book gives 0 instead of a division by zero.
    return all == 0 ? 0 : static_cast<float>(done) * 100 / static_cast<float>(all);
}

// All acts that begin by themselves stand in it.
void StoryLinesLoader::Check(const ContentCheck& check) const {
    const auto& acts = Table<NewStoryLoader>().GetAllStory();
    std::set<std::string> told;
    for (const SectionRef_StoryLines& section : sections_) {
        check.Picture("StoryLines, " + section.refId, "Story/Story_" + section.resId);
        for (const PartRef_StoryLines& part : section.part) {
            if (!acts.Contains(part.storyId)) Log::Error("StoryLines, " + section.refId + ": there is no act " + part.storyId);
            told.insert(part.storyId);
        }
    }
    // The other direction: an act with a trigger must be told somewhere, while one without may be
    // absent from the book.
    for (const auto& [id, act] : acts)
        if (!act.trigger.empty() && !told.contains(id)) Log::Error("StoryLines: the book lacks act " + id);
}
