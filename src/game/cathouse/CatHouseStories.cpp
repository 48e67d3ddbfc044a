// What follows from the answer that the player gives in a story: the cat's mood, a gift, and the story that comes next.
#include <algorithm>

#include "core/Const.h"
#include "core/DateUtils.h"
#include "core/MyStringUtil.h"
#include "game/cathouse/CatHousePlayerData.h"

using enum CHstoryType;

namespace {
// The first number of an answer's choiceRwd picks one of these. With feeling, the second is added
// to the mood: "1_5" hands SetMood the old mood plus 5.
enum Effect { nothing = 0, feeling = 1, present = 2 };
constexpr struct Ending {
    CHstoryType kind, begun;                         // it ends what that one has begun
    int hours;                                       // until the next of these may begin
} endings[] = {{礼物后续, 礼物, 24}, {任务后续, 任务, 48}, {决定后续, 决定, 24}};
// Null for a kind that ends nothing; the callers take that as nothing to close.
const Ending* Find(CHstoryType kind) {
    const auto* found = std::ranges::find(endings, kind, &Ending::kind);
    return found == std::end(endings) ? nullptr : found;
}
}  // namespace

std::string StoryMarks::Key(CHstoryType begun, int house) {
    return std::string(Const::Player_Prefab_CathouseStoryMark) + "_" + std::to_string(house) + "_" + std::to_string(static_cast<int>(begun));
}
// Four fields with '#' between them: 1000, "12", "7" and false give "1000#12#7#0". Closed reads
// them back by position, so their order must stay.
std::string StoryMarks::Text(std::int64_t from, const std::string& story, const std::string& before, bool isDone) {
    return std::to_string(from) + "#" + story + "#" + before + (isDone ? "#1" : "#0");
}
CHstoryType StoryMarks::BegunBefore(CHstoryType ending) {
    const Ending* found = Find(ending);
    return found ? found->begun : 普通;
}
// Keeps the story and the one before it, and replaces the time and the last flag. For 任务后续 with
// since 5000, the new time is 5000 + 48 * DateUtils::Hour. Empty if the kind ends nothing or the
// mark has fewer than three fields.
std::string StoryMarks::Closed(const std::string& mark, CHstoryType ending, std::int64_t since, bool isDone) {
    const std::vector<std::string> fields = MyStringUtil::Split(mark, '#');
    const Ending* found = Find(ending);
    return found && fields.size() >= 3 ? Text(since + found->hours * DateUtils::Hour, fields[1], fields[2], isDone) : "";
}

void CatHousePlayerData::FinishStory(const CatHouseLoader::CatStoryInfo& story, const CatHouseLoader::CatStoryInfo::Choice& answer) {
    CatHouseData* house = NowCatHouseData();
    if (!house) return;
    // Needs at least one number, and a second after feeling, since at() throws beyond the end.
    const std::vector<int> effect = MyStringUtil::SplitString2Int(answer.choiceRwd, '_');
    house->RemoveStory(story.id);
    // A greeting uses up the same daily key as a story told on entering, so either one makes
    // WasToldToday true for this house.
    if (story.triggerType == CHstoryTriggerType::每次进入宿舍 || CatHouseDataConfig::IsGreeting(story.storyType)) SetDailyEventKey(CHstoryTriggerType::每次进入宿舍, house->index);
    if (effect.at(0) == feeling) {
        house->SetMood(house->mood + effect.at(1));
        MoodGained.Raise(effect.at(1), false);
    }
    if (story.storyType == 解锁喜欢的水 || story.storyType == 解锁喜欢的粮) LearnTaste(house->catId, story.storyType == 解锁喜欢的水);
    if (story.storyType == 礼物 || story.storyType == 任务 || story.storyType == 决定) {
        // A 任务 may be followed up from the start of the current day, the two others from the start
        // of the next. An answer that leads to no story stores an empty mark.
        const std::int64_t from = DateUtils::GetCurrDayStart() + (story.storyType == 任务 ? 0 : DateUtils::Day);
        SetStoryInfo(story.storyType, house->index, answer.warpStoryId ? StoryMarks::Text(from, std::to_string(answer.warpStoryId), std::to_string(story.id), false) : "");
    }
    // May run long after this method, once the server has replied. So it copies the kind and the
    // slot, and looks up the house and its mark anew.
    const auto close = [this, kind = story.storyType, index = house->index](bool isDone) {
        CatHouseData* home = House(index);
        const CHstoryType begun = StoryMarks::BegunBefore(kind);
        const std::string* mark = home ? home->StoryMark(begun) : nullptr;
        const std::string closed = mark ? StoryMarks::Closed(*mark, kind, isDone ? DateUtils::GetNowTimeUnix() : DateUtils::GetCurrDayStart(), isDone) : "";
        if (!closed.empty()) SetStoryInfo(begun, index, closed);
    };
    // A gift is paid by the server, so the mark is closed in the reply: as done and counted from
    // now on success, as not done and counted from the day's start on failure.
    if (effect.at(0) == present) {
        const auto thanks = [this, close](const Json& reply) {
            ShowRewards(reply, this, nullptr);
            close(true);
        };
        Req_FinishStory(story.id, this, thanks, [close](const Json&) { close(false); });
    } else if (!(story.storyType == 任务后续 && effect.at(0) == nothing)) {  // it is still being looked for
        close(true);
    }
    Req_UpdateCatHouseInfo();
}

void CatHousePlayerData::LearnTaste(int catId, bool isWater) {
    // A copy: the change counts only once Set has written it back, which must come before the
    // save.
    CatInfo known = id2CatInfo.At(catId);
    (isWater ? known.favorWater_unlock : known.favorFood_unlock) = true;
    id2CatInfo.Set(catId, known);
    Req_SaveFavourites(catId, this);
    SetFavorEventInfo(isWater ? CHactionType::水碗 : CHactionType::饭碗, catId, "2");
}
