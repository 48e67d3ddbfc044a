/*
 * Picks what happens in a cat house: which story opens, which diary event or trip encounter comes
 * up, what a resident says and how far an achievement has got. Most pickers first gather the table
 * rows that suit the cat and then let GetRandomOf draw one. The loader's tables are only read, but
 * choosing a story on entry also changes the house, as it records the visit and uses up the first
 * one. Where the player's CatHouses data doesn't exist yet, progress counts as nothing reached.
 */
#include <algorithm>

#include "core/DateUtils.h"
#include "core/GameManager.h"
#include "core/MyStringUtil.h"
#include "core/RandomDraws.h"
#include "game/cathouse/CatHouses.h"
#include "game/cats/CatDressLoader.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/cats/PlayerCatsData.h"
#include "game/items/ItemPlayerData.h"

using CommonUtils::GetRandomOf;

namespace {
template <class Key>
const std::vector<int>& List(const std::map<Key, std::vector<int>>& lists, Key key) {
    // Static, because a reference to it is returned. A missing key thus reads as an empty list,
    // and callers can loop without asking.
    static const std::vector<int> none;
    const auto found = lists.find(key);
    return found == lists.end() ? none : found->second;
}
}  // namespace

// --- stories ---

std::vector<int> CatHouseLoader::Greetings(std::int64_t lastVisit) const {
    const std::int64_t now = DateUtils::GetNowTimeUnix(), away = now - lastVisit;
    const int hour = DateUtils::UnixToDataTime(now).hour;
    // The longest absence is tested first, and absence goes before the hour. After 30 hours it is
    // the greeting for more than 24; after exactly 24 hours the hour decides, so 6 o'clock gives
    // 早上 and 18 o'clock 晚上.
    const CHstoryType greeting = away > 48 * DateUtils::Hour   ? CHstoryType::打招呼超48小时
                                 : away > 24 * DateUtils::Hour ? CHstoryType::打招呼超24小时
                                 : hour < 6                    ? CHstoryType::打招呼凌晨
                                 : hour < 11                   ? CHstoryType::打招呼早上
                                 : hour < 14                   ? CHstoryType::打招呼中午
                                 : hour < 18                   ? CHstoryType::打招呼下午
                                                               : CHstoryType::打招呼晚上;
    return List(storyType2StoryList, greeting);
}

const CatHouseLoader::CatStoryInfo* CatHouseLoader::GetCatStoryWithAutoTrigger(CatHouseData& house, CHstoryTriggerType trigger, bool force) const {
    if (trigger != CHstoryTriggerType::每次进入宿舍) return nullptr;
    // The old visit time is read and replaced by the present in one step. This happens even if no
    // story is told below. The earlier of the two times counts as the last visit.
    const std::int64_t lastVisit = std::min(house.lastValueUpdateTime, std::exchange(house.lastVisitTime, DateUtils::GetNowTimeUnix()));
    std::vector<const CatStoryInfo*> stories;
    const auto add = [&](const std::vector<int>& ids) {
        for (const int id : ids) stories.push_back(GetStory(id));
    };
    // The flag is cleared as it is read, so the stories of a first visit have one chance only.
    if (std::exchange(house.firstEnter, false)) {
        CatHouses::SetAwaitsFirstVisit(house.index, false);
        add(List(storyType2StoryList, CHstoryType::首次进入猫宿舍));
        const auto own = [&](const CatStoryInfo* story) { return story->catId == house.catId; };
        // If at least one first story is written for this very cat, the general ones are dropped.
        if (std::any_of(stories.begin(), stories.end(), own)) std::erase_if(stories, std::not_fn(own));
    } else {
        // With force set, a story can come although one was already told today.
        if (!force && CatHouses::WasToldToday(trigger, house.index)) return nullptr;
        add(List(triggerType2StoryList, trigger));
        add(Greetings(lastVisit));
    }
    // Also protects the next line, which dereferences the smallest element.
    if (stories.empty()) return nullptr;
    // The lowest rank goes first: of ranks 2, 1 and 1, the two with 1 stay. The number is copied
    // out because erase_if moves the elements.
    const int first = (*std::min_element(stories.begin(), stories.end(), [](auto* a, auto* b) { return a->rank < b->rank; }))->rank;
    std::erase_if(stories, [&](const CatStoryInfo* story) {
        const bool fits = IsFor(story->catId, house.catId);
        // Gifts, quests and decisions must also be allowed by the house at the moment; other types
        // need only rank and cat.
        const bool isSpecial = story->storyType == CHstoryType::礼物 || story->storyType == CHstoryType::任务 || story->storyType == CHstoryType::决定;
        return story->rank > first || !fits || (isSpecial && !house.CanGetSpEvent(story->storyType));
    });
    return GetRandomOf(stories);
}

const CatHouseLoader::CatStoryInfo* CatHouseLoader::GetCatFavorStory(int catId, CHactionType type) const {
    if (!CatHouseDataConfig::HasFoodType(type)) return nullptr;
    const bool isWater = type == CHactionType::水碗;
    // The cat's own story wins, and the first one found is taken. Without one it gets the story
    // shared by all residents.
    for (const int id : List(storyType2StoryList, isWater ? CHstoryType::解锁喜欢的水 : CHstoryType::解锁喜欢的粮))
        if (GetStory(id)->catId == catId) return GetStory(id);
    return GetStory(isWater ? DefaultFavor_WaterStory : DefaultFavor_FoodStory);
}

const CatHouseLoader::TripEvent* CatHouseLoader::GetRandomTripEvent(int catId, TripPlace place) const {
    std::vector<const TripEvent*> events;
    // Events listed under 0 are open to any cat and are drawn together with the cat's own.
    for (const int cat : {0, catId})
        for (const int id : List(catId2tripEventDic, cat))
            if (const TripEvent& event = id2tripEventDic.at(id); event.tripPlace == place && event.npcId != catId) events.push_back(&event);
    return GetRandomOf(events);
}

// --- the diary ---

bool CatHouseResidents::IsFor(int wanted, int catId) { return wanted == 0 || wanted == catId || (wanted == -1 && CatsInfoLoader::IsCat(catId)); }
int CatHouseLoader::GetRandomEventId(int catId, const std::vector<int>& excluded) const {
    std::vector<int> events;
    // The caller's excluded ids are skipped, so an event it has already used isn't drawn again.
    for (const auto& [id, event] : id2EventDic)
        if (event.Suits(catId) && std::find(excluded.begin(), excluded.end(), id) == excluded.end()) events.push_back(id);
    return GetRandomOf(events);
}
bool CatHouseResidents::EventInfo::Suits(int catId) const { return catReq.empty() || std::find(catReq.begin(), catReq.end(), catId) != catReq.end(); }
int CatHouseResidents::EventInfo::RandomPlace() const { return GetRandomOf(places); }
int CatHouseResidents::EventInfo::RandomThink() const { return GetRandomOf(thinkId); }

bool CatHouseResidents::ThinkInfo::AllAnswered() const {
    const CatHouses* player = FindData<CatHouses>();
    for (int i = 0; i < static_cast<int>(comment.size()); ++i)
        if (!player || !player->CheckUnlockedAnswer(id, i)) return false;
    return true;
}
bool CatHouseResidents::ThinkInfo::AllSecretUnlocked() const {
    const CatHouses* player = FindData<CatHouses>();
    // Zero and negative numbers stand for no secret and count as known, so a note without secrets
    // is complete.
    const auto known = [player](int secret) { return secret <= 0 || (player && player->IsUnlockedSecret(secret)); };
    return std::ranges::all_of(secretSay, known) && std::ranges::all_of(secretAns, known);
}
const std::string& CatHouseResidents::ThinkInfo::GetSay(int& secretId) const {
    // The secret goes out through the parameter, 0 if there is none.
    secretId = secretSay.empty() ? 0 : secretSay.front();
    return say_1.front();
}
const std::string& CatHouseResidents::ThinkInfo::GetAnswer(int index, int& secretId) const {
    const auto at = static_cast<std::size_t>(index);
    // The secrets may be fewer than the answers: with one secret and three answers, index 2 yields
    // 0. An index beyond the answers themselves throws at the at() below.
    secretId = at < secretAns.size() ? secretAns[at] : 0;
    return answer_1.at(at);
}

// --- what a resident says and wants ---

std::string CatHouseResidents::CatKizunaBubbleInfo::GetRandomSay(int catId, double mood, CHbubbleType type) const {
    const Resident resident = catId == CatsInfoLoader::RedBean ? RedBean : catId == CatsInfoLoader::BlackBean ? BlackBean : Cat;
    // The limits belong to the middle: 80 and 20 are still Normal, 81 is Happy and 19 is Bad.
    const auto& lines = say[resident][mood > 80 ? Happy : mood < 20 ? Bad : Normal];
    const auto found = lines.find(type);
    // No line for this bubble in the present mood gives an empty text.
    return found == lines.end() ? "" : GetRandomOf(found->second);
}
std::string CatHouseResidents::CatInfo::InItsVoice(std::string line) const {
    for (const auto& [common, own] : voice)
        if (common.empty()) line.insert(0, own);
        else MyStringUtil::ReplaceAll(line, common, own);
    return line;
}
std::string CatHouseLoader::MoodInfo::RandomIdleAni() const { return GetRandomOf(ani_idle); }
// The -1 is the result when the cat wishes for no set.
int CatHouseResidents::CatInfo::RandomWantDressSet() const { return GetRandomOf(wantDressSet, -1); }
bool CatHouseResidents::CatInfo::TryPlayble() const { return DateUtils::GetNowTimeUnix() < tryPlayTime; }
int CatHouseLoader::FoodInfo::MoodFeed() const {
    // The rate works as a percentage: with 30, about 30 feedings in 100 add moodFeedEx_mood. At 0
    // nothing is drawn.
    return moodFeed + (moodFeedEx_rate > 0 && Random::Range(0, 100) < moodFeedEx_rate ? moodFeedEx_mood : 0);
}

// --- achievements ---

int CatHouseLoader::SpEventRwd::NowValue() const {
    // Closeness and clothes come from other player data, so these two count even when the cat has
    // no house. The rest is read from its house, and is 0 without one.
    if (reqType == ReqType::好感度) return Data<PlayerCatsData>().GetCatTempData(catId).closenessLv;
    if (reqType == ReqType::收集装扮) {
        const auto* clothes = Table<CatDressLoader>().catId2DecoItemDic.Find(catId);
        const auto& bag = Data<ItemPlayerData>();
        const auto isOwned = [&](const auto* item) { return bag.IsHaveItem(item->itemID); };
        return clothes ? static_cast<int>(std::count_if(clothes->begin(), clothes->end(), isOwned)) : 0;
    }
    const CatHouses* player = FindData<CatHouses>();
    const CatHouseData* house = player ? player->GetHouseDataByCatId(catId) : nullptr;
    return house ? ValueIn(*house, reqType) : 0;
}
int CatHouseLoader::SpEventRwd::ValueIn(const CatHouseData& house, ReqType type) {
    switch (type) {
        case ReqType::吃饭: return house.eatAmount;
        case ReqType::喝水: return house.drinkAmount;
        case ReqType::铲屎: return house.shitAmount;
        case ReqType::日记本: return house.ansAmount;
        case ReqType::陪伴散心: return house.tripUpdateAmount;
        case ReqType::逗猫棒: return house.playAmount;
        case ReqType::梳毛: return house.brushAmount;
        case ReqType::解锁秘密: return house.SecretsFound();
        case ReqType::羁绊等级: return house.kizunaLv;
        // The types that NowValue answers before it looks for a house end up here, as do unknown
        // ones.
        default: return 0;
    }
}
bool CatHouseLoader::SpEventRwd::CanGetRwd() const {
    const CatHouses* player = FindData<CatHouses>();
    // The goal must be reached and not yet covered by the finished value. For a goal of 10,
    // finished 5 and now 12 give true; once 10 is finished it is false.
    return player && player->FinishedVal(reqType) < reqValue && NowValue() >= reqValue;
}
std::string CatHouseLoader::SpEventRwd::GetInfoStr(int now) const {
    std::string text = infoStr;
    // With 3 reached of 10, each @ becomes 3/10 with a space on both sides.
    MyStringUtil::ReplaceAll(text, "@", " " + std::to_string(now) + "/" + std::to_string(reqValue) + " ");
    return text;
}
std::string CatHouseLoader::SpEventRwd::GetFinishStr() const {
    std::string text = infoStr;
    // Once finished, only the goal is shown, without the progress.
    MyStringUtil::ReplaceAll(text, "@", " " + std::to_string(reqValue) + " ");
    return text;
}
