/*
 * Keeps the table of tutorial acts beside what happens in them, and answers which acts belong to a
 * level or close a chapter. LoadGameObjectData fills both; the queries see only what it has
 * stored.
 */
#include "game/tutorial/StoryLoader.h"

#include <algorithm>

#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"
#include "lib/Log.h"

namespace {
StoryBeginMark GetStoryBeginMark(int code) {
    const auto mark = static_cast<StoryBeginMark>(code);
    // A code outside 1 to 5 falls back to BackToLivingRoom, and so does 0: None never comes out of
    // the table.
    return mark >= StoryBeginMark::BeforeAdv && mark <= StoryBeginMark::Special ? mark : StoryBeginMark::BackToLivingRoom;
}
}  // namespace

void StoryLoader::LoadGameObjectData(const Json& data) {
    for (const auto& [key, row] : data.members())
        Guard("table StorySetting, row " + key, [&, &row = row] {
            const std::string id = MyJsonUtils::readString(row, "refId");
            const std::vector<int> numbers = MyStringUtil::SplitString2Int(id, '_');
            // "2_7" splits into 2 and 7. An id of one or three numbers throws, as does a repeated
            // one, before Set could replace the earlier row.
            if (numbers.size() != 2 || allCatsStory.Contains(id)) throw std::runtime_error("no act can be called \"" + id + "\"");
            allCatsStory.Set(id, {id, numbers[0], numbers[1], MyJsonUtils::readString(row, "BeginLP"), GetStoryBeginMark(MyJsonUtils::readInt(row, "BeginMark"))});
        });
    contents_ = ReadStories("tutorials");
}

void StoryLoader::Check(const ContentCheck& check) const {
    CheckStories(check, "tutorials", contents_);
    for (const auto& [id, act] : allCatsStory)
        if (!contents_.Contains(id)) Log::Error("tutorials: nothing happens in act " + id);
}

std::vector<Story> StoryLoader::GetCurrentLevelStoryInfo(const std::string& levelPart) const {
    std::vector<Story> acts;
    for (const auto& [id, act] : allCatsStory)
        if (act.Levelpart == levelPart) acts.push_back(act);
    return acts;
}

Story StoryLoader::getLastStory(int chapter) const {
    Story last;
    // With 2_3 and 2_7 in the table, chapter 2 gives 2_7. The comparison starts from 0, so an act
    // numbered 0 is not chosen.
    for (const auto& [id, act] : allCatsStory)
        if (act.firtLevel == chapter && act.secondLevel > last.secondLevel) last = act;
    return last;
}
std::vector<std::string> StoryLoader::getAllLastStoryRefId() const {
    int chapters = 0;
    for (const auto& [id, act] : allCatsStory) chapters = std::max(chapters, act.firtLevel);
    std::vector<std::string> last;
    // A chapter missing between two others still gets an entry, without an id, so that the index
    // stays the chapter minus 1.
    for (int chapter = 1; chapter <= chapters; ++chapter) last.push_back(getLastStory(chapter).StoryId);
    return last;
}
