/*
 * Reads the event's tables and answers what a task wants, how it is worded, how far a report
 * brings it and what is paid for it. Nearly all of this hangs on num, which is cut at '#' into
 * Target() and Amount() and means something else for each task type. LoadGameObjectData fills the
 * containers and sorts the tasks, and the lookups hand out pointers and references into them, so
 * they must stay unchanged afterwards. Check walks through the result and logs entries that lead
 * nowhere.
 */
#include "game/newguide/NewGuideLoader.h"

#include <algorithm>
#include <tuple>

#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"
#include "game/building/DecoSuitLoader.h"
#include "game/cats/CatsExcelLoader.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/collect/CollectGameLevel.h"
#include "game/collect/CollectGameLoader.h"
#include "game/farm/FarmLoader.h"
#include "game/items/AdvBonusLoader.h"
#include "game/items/Item.h"
#include "game/items/RewardItem.h"
#include "game/tables/ContentCheck.h"
#include "lib/Log.h"

namespace {
using enum NewGuideTaskType;
using MyJsonUtils::ParseInt;
using MyJsonUtils::readInt;
using MyJsonUtils::readString;

const Item* ItemOf(const std::string& id) { return Table<AdvBonusLoader>().GetItem(id); }
// An item the tables don't know is shown by its id.
std::string NameOf(const std::string& item) { return ItemOf(item) ? ItemOf(item)->name : item; }
std::string CatName(int cat) { return Table<CatsInfoLoader>().CheckCatBaseInfo(cat) ? Table<CatsInfoLoader>().GetBaseInfo(cat)->name : ""; }

// "A、B和C"
std::string Together(const std::vector<RewardItem>& rewards) {
    std::string text;
    // The last of several is joined by "和", so two give "A和B" and one stands alone.
    for (std::size_t i = 0; i < rewards.size(); ++i) text += (i == 0 ? "" : i + 1 < rewards.size() ? "、" : "和") + rewards[i].GetRwdItemName();
    return text;
}
}  // namespace

// --- a task ---

int NewGuideTask::Amount() const { return num.find('#') == std::string::npos ? 0 : ParseInt(num.substr(num.find('#') + 1)); }
// Rests on the numbers of the enum: below 51 is 0, from 51 to 100 is 1, from 101 on is 2. A new
// type must get a number in the right range.
int NewGuideTask::GetTaskType() const { return taskType >= Gift ? 2 : taskType >= Collect ? 1 : 0; }

int NewGuideTask::GetMaxProcess() const {
    // "12#5" needs five steps. At least one is asked for, since a task that needs none would be
    // finished from the start.
    if (taskType == FeedCat || taskType == Closeness) return std::max(1, Amount());
    if (taskType != MeetCat) return 1;
    // A cat is met by collecting its pieces, so the goal is the number that is exchanged for one,
    // which depends on whether the cat is SR.
    const auto* pieces = Table<CatsExcelLoader>().allPieceRef.Find(Table<CatsInfoLoader>().IsCatSR(Amount()));
    return pieces ? pieces->exchangeCatCost : 1;
}

std::string NewGuideTask::GetDesc() const {
    std::string text = Table<NewGuideLoader>().GetLanguage(taskType);
    // Letters in the sentence stand for values and are replaced one after the other in the whole
    // text. A value put in early is searched for the later letters too, so the order of the calls
    // counts.
    const auto put = [&text](const char* letter, const std::string& value) { MyStringUtil::ReplaceAll(text, letter, value); };
    const std::string amount = std::to_string(Amount());
    switch (taskType) {
        case PassLevel:
        case MeetCat: {
            // "1_3#12" gives "1-3" for X and the name of cat 12 for C.
            std::string level = Target();
            MyStringUtil::ReplaceAll(level, "_", "-");
            put("X", level);
            put("C", CatName(Amount()));
            break;
        }
        case FeedCat:
        case Closeness:
            // Here the cat stands before the '#' and the number after it, the other way round from
            // MeetCat.
            put("X", amount);
            put("C", CatName(ParseInt(Target())));
            break;
        case Suit: {
            // The whole of num is the suit's id, and it is shown itself if there is no such suit.
            const DecoSuit* suit = Table<DecoSuitLoader>().GetRecommendedSuit(ParseInt(num));
            put("D", suit ? suit->suitName : num);
            break;
        }
        case Collect:
        case Cook:
            put("X", amount);
            // Only a collected item gets its level in front, and only if the tables know it; a
            // dish goes by its name alone.
            put("I", (taskType == Collect && ItemOf(Target()) ? ItemOf(Target())->GetLevelString() + "级" : "") + NameOf(Target()));
            break;
        case FarmArea: put("A", FarmRefUtils::GetName(static_cast<FarmAreaType>(ParseInt(num)))); break;
        case Gift:
            put("P", std::to_string(currNum));
            put("C", NameOf(currType));
            put("G", Together(taskRwd));
            break;
        default: put("X", num);
    }
    return text;
}
std::string NewGuideTask::GetTip() const { return Table<NewGuideLoader>().GetTip(taskType); }

// The caller must pass only reports of the task's own type, as nothing here can tell them apart.
int NewGuideTask::ClentChekProcessAdd(const std::string& value) const {
    const std::vector<std::string> report = MyStringUtil::Split(value, '#');
    // "12#3" counts 3, and a report without '#' is the count itself.
    const int count = report.size() > 1 ? ParseInt(report[1]) : ParseInt(value);
    if (taskType == FeedCat) return report[0] == Target() ? count : 0;
    // One report must bring the whole amount: with "fish#10" a report of 9 adds nothing and one of
    // 10 adds a single step. Smaller reports don't add up.
    if (taskType == Collect || taskType == Cook) return report[0] == Target() && count >= Amount() ? 1 : 0;
    // Promotion likewise gives 1 once the gold reaches num and 0 below it; the remaining types add
    // the number as reported.
    return taskType == Promotion ? count >= ParseInt(num) : count;
}

// --- the tables ---

static NewGuideTask ReadTask(const Json& row, bool isGift, int day) {
    // Gifts keep their contents under another key than tasks do. The day comes from the outer row,
    // and the fields must stay in the order in which the struct declares them.
    return {.id = {isGift, day, readInt(row, "taskID")},
            .taskType = MyJsonUtils::ReadEnum<NewGuideTaskType>(row, "taskType"),
            .num = readString(row, "num"),
            .processPoint = readInt(row, "processPoint"),
            .taskRwd = MyJsonUtils::ReadRewardItemList(row, isGift ? "rwd" : "taskRwd"),
            .currType = readString(row, "currType"),
            .currNum = readInt(row, "currNum"),
            .originalNum = readInt(row, "originalNum")};
}

void NewGuideLoader::LoadGameObjectData(const Json& data) {
    for (const auto& [key, row] : Rows(data, "singInConfig").members()) signIns_[readInt(row, "dayID")] = MyJsonUtils::ReadRewardItemList(row, "singInRwd");
    for (const auto& [key, row] : Rows(data, "taskConfig").members())
        for (const bool isGift : {true, false})
            for (const auto& [number, task] : row[isGift ? "giftTask" : "normalTask"].members()) tasks_.push_back(ReadTask(task, isGift, readInt(row, "dayID")));
    // False sorts before true, so !isGift puts the gifts of a day ahead of its tasks.
    // GetAllNewGuidTaskId_Day relies on this order.
    std::ranges::sort(tasks_, {}, [](const NewGuideTask& task) { return std::tuple(task.id.day, !task.id.isGift, task.id.taskIdx); });
    // Rewards stay in the order of the table; Check takes the last for the dearest, so their
    // points should rise.
    for (const auto& [key, row] : Rows(data, "process").members())
        processes_.push_back({readString(row, "refId"), readInt(row, "process"), MyJsonUtils::ReadRewardItemList(row, "rewardList")});
    for (const auto& [key, row] : Rows(data, "language").members())
        languages_[MyJsonUtils::ReadEnum<NewGuideTaskType>(row, "taskID")] = {readString(row, "describe"), readString(row, "tip")};
    for (const auto& [key, row] : Rows(data, "guideConfig").members()) {
        GuidePageData& page = pages_[readInt(row, "refId")];
        page.name = readString(row, "name");
        for (const auto& [number, card] : row["guide"].members())
            page.dic_GuideCardData[readInt(card, "taskID")] = {readString(card, "title"), readString(card, "resId"), readString(card, "tip"),
                                                               MyStringUtil::Split(readString(card, "content"), '\n')};
    }
}

const NewGuideTask* NewGuideLoader::GetNewGuideTaskCfg(const NewGuideTaskId& id) const {
    // Compares isGift as well, because a gift and a task of one day may share a number.
    const auto found = std::ranges::find(tasks_, id, &NewGuideTask::id);
    return found == tasks_.end() ? nullptr : &*found;
}
std::vector<NewGuideTaskId> NewGuideLoader::GetAllNewGuidTaskId_Day(int day) const {
    std::vector<NewGuideTaskId> ids;
    for (const NewGuideTask& task : tasks_)
        if (task.id.day == day) ids.push_back(task.id);
    return ids;
}
const std::vector<RewardItem>& NewGuideLoader::GetSignRwd_Day(int day) const {
    // Gives the returned reference something lasting to point to when the day is unknown.
    static const std::vector<RewardItem> none;
    const auto found = signIns_.find(day);
    return found == signIns_.end() ? none : found->second;
}
const NewGuideProcess* NewGuideLoader::GetProcessCfg(const std::string& refId) const {
    const auto found = std::ranges::find(processes_, refId, &NewGuideProcess::refId);
    return found == processes_.end() ? nullptr : &*found;
}
const GuidePageData* NewGuideLoader::GetGuidePage(int page) const {
    const auto found = pages_.find(page);
    return found == pages_.end() ? nullptr : &found->second;
}
const GuideCardData* NewGuideLoader::GetCardData(int onShowPage, int cardId) const {
    const GuidePageData* page = GetGuidePage(onShowPage);
    // Without a page this iterator is only a filler; the next line tests the page first and never
    // compares it.
    const auto card = page ? page->dic_GuideCardData.find(cardId) : std::map<int, GuideCardData>::const_iterator();
    return !page || card == page->dic_GuideCardData.end() ? nullptr : &card->second;
}
// The description comes first and the tip second; both are empty for a type without a row.
std::pair<std::string, std::string> NewGuideLoader::Said(NewGuideTaskType type) const {
    const auto found = languages_.find(type);
    return found == languages_.end() ? std::pair<std::string, std::string>() : found->second;
}

void NewGuideLoader::Check(const ContentCheck& check) const {
    constexpr int days = 14, taskDays = 7;
    // Logs and goes on, so one run brings up all the bad entries.
    const auto need = [](bool is, const std::string& where, const std::string& what) {
        if (!is) Log::Error("NewGuide, " + where + ": " + what);
    };
    const auto& levels = Table<CollectGameLoader>();
    const auto* suits = FindTable<DecoSuitLoader>();
    int points = 0;
    // All fourteen days need a sign-in reward, but only the first seven need tasks too.
    for (int day = 1; day <= days; ++day)
        need(!GetSignRwd_Day(day).empty() && (day > taskDays || !GetAllNewGuidTaskId_Day(day).empty()), "day " + std::to_string(day), "nothing happens");
    for (const NewGuideTask& task : tasks_) {
        const std::string where = task.id.ToString();
        const NewGuideTaskType type = task.taskType;
        // Points of gifts are added in as well.
        points += task.processPoint;
        need(!GetLanguage(type).empty(), where, "nobody says what to do");
        // Both types name a level before the '#'; the cat of MeetCat stands after it and is
        // checked on its own.
        if (type == PassLevel || type == MeetCat) need(levels.GetCollectLevelData(CollectGameLevel(task.Target())), where, "there is no level " + task.num);
        if (type == MeetCat) check.Cat(where, task.Amount());
        if (type == FeedCat || type == Closeness) check.Cat(where, ParseInt(task.Target()));
        if (type == Collect || type == Cook) check.Item(where, task.Target());
        if (type == Suit) need(suits->GetRecommendedSuit(ParseInt(task.num)), where, "there is no suit " + task.num);
        if (task.id.isGift) check.Item(where, task.currType);
    }
    // If the last reward costs 100 and all tasks together bring 90, nobody could ever reach it.
    // The test for an empty list must come first, since back() needs an entry.
    need(!processes_.empty() && processes_.back().process <= points, "process", "the tasks don't bring enough points for the last reward");
    for (const auto& [page, data] : pages_)
        for (const auto& [number, card] : data.dic_GuideCardData) check.Picture("NewGuide, page " + std::to_string(page), card.resId);
}
