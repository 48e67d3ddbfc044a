/*
 * Turns the parsed JSON of the residents' table into the maps and lists of CatHouseResidents.
 * LoadKizunaInfo empties that part of the loader, then runs one reader for each group of sections.
 * Free functions build the more involved records from a row, and the methods file them by id and
 * put the ids into lists by cat, place or type. An exception from a malformed row is not caught
 * here, so it ends the load with the maps partly filled.
 */
#include "game/cathouse/CatHouseResidents.h"

#include <algorithm>

#include "core/DateUtils.h"
#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"
#include "game/cathouse/CatHouseLoader.h"
#include "game/items/Item.h"
#include "game/items/RewardItem.h"

using MyJsonUtils::ParseInt;
using MyJsonUtils::ReadEnum;
using MyJsonUtils::readInt;
using MyJsonUtils::ReadIntList;
using MyJsonUtils::readString;
using MyJsonUtils::ReadStringList;
using MyStringUtil::Split;

namespace {
// "我喜欢<s>小鱼干#12</s>": the line shows what is marked underlined, and leads to secret 12.
int TakeSecret(std::string& line) {
    // The example becomes "我喜欢<u>小鱼干</u>" and 12 is returned. A line without a complete pair of
    // tags stays as it is and gives 0; without an opening tag the second search starts at npos and
    // finds nothing either.
    const std::size_t from = line.find("<s>"), to = line.find("</s>", from);
    if (from == std::string::npos || to == std::string::npos) return 0;
    // The 3 is the length of "<s>", so only the text between the tags is split. at(1) throws if
    // that has no second part.
    const std::string id = Split(line.substr(from + 3, to - from - 3), '#').at(1);
    MyStringUtil::ReplaceAll(line, "#" + id, "");
    MyStringUtil::ReplaceAll(line, "<s>", "<u>");
    MyStringUtil::ReplaceAll(line, "</s>", "</u>");
    return ParseInt(id);
}
// Keeps one entry per line, 0 included, so that secrets[i] belongs to lines[i]. The lines are
// rewritten on the way.
std::vector<int> TakeSecrets(std::vector<std::string>& lines) {
    std::vector<int> secrets;
    for (std::string& line : lines) secrets.push_back(TakeSecret(line));
    return secrets;
}
// The column names are parameters because diary notes and invite notes keep the same three texts
// under different names. Comments are not searched for secrets, so a tag in them stays as written.
CatHouseLoader::ThinkInfo ReadThink(const Json& row, int id, const char* say, const char* answer, const char* comment) {
    CatHouseLoader::ThinkInfo think;
    think.id = id;
    think.say_1 = ReadStringList(row, say);
    think.answer_1 = ReadStringList(row, answer);
    think.comment = ReadStringList(row, comment);
    think.secretSay = TakeSecrets(think.say_1);
    think.secretAns = TakeSecrets(think.answer_1);
    think.photoBg = readString(row, "photoBg");
    think.photoDeco = readString(row, "photoDeco");
    return think;
}

CatHouseLoader::DailyInfo ReadDaily(const Json& row) {
    CatHouseLoader::DailyInfo daily;
    daily.id = readInt(row, "id");
    daily.actTime = DayTimeConfig::GetTimeSpan(readString(row, "actTime"));
    daily.costTime = DayTimeConfig::GetTimeSpan(readString(row, "costTime"));
    daily.catId = readInt(row, "catId");
    daily.eventId = readInt(row, "eventId");
    daily.filterEvent = ReadIntList(row, "filter");
    daily.lvReq = readInt(row, "lv");
    const int loop = readInt(row, "loop");           // 1 to 7 from Monday, 0: every day
    // Puts Sunday at 0, as RightDay compares it: 3 stays 3, 7 becomes 0. A loop of 0 is split off
    // first, or "every day" would turn into Sunday.
    daily.actTime_Day = loop == 0 ? -1 : loop % 7;
    return daily;
}

CatHouseLoader::CatInfo ReadCat(const Json& row) {
    CatHouseLoader::CatInfo cat;
    cat.catId = readInt(row, "id");
    const std::vector<int> birthday = MyStringUtil::SplitString2Int(readString(row, "birthday"), '/');
    cat.birthDay_month = birthday.at(0);
    cat.birthDay_day = birthday.at(1);
    cat.like_water = ReadEnum<CHtaste>(row, "water");
    cat.like_food = ReadEnum<CHtaste>(row, "food");
    cat.houseImg = readString(row, "houseImg");
    cat.wantDressSet = ReadIntList(row, "wantDress");
    // Clothing and secret come as a pair; a list with fewer than two numbers leaves both at 0.
    if (const std::vector<int> likes = ReadIntList(row, "likeCloth"); likes.size() > 1) {
        cat.like_cloth = likes[0];
        cat.like_cloth_sId = likes[1];
    }
    for (const std::string& habit : ReadStringList(row, "voice")) cat.voice.emplace_back(Split(habit, '#').at(0), Split(habit, '#').at(1));
    const std::string until = readString(row, "tryTime");
    if (!until.empty()) cat.tryPlayTime = DateUtils::GetTimeStampFromString(until);
    return cat;
}

CatHouseLoader::CatStoryInfo ReadStory(const Json& row) {
    CatHouseLoader::CatStoryInfo story;
    story.id = readInt(row, "id");
    story.triggerType = ReadEnum<CHstoryTriggerType>(row, "mode");
    story.storyType = ReadEnum<CHstoryType>(row, "type");
    story.catId = readInt(row, "catId");
    story.rank = readInt(row, "rank");
    story.lvReq = readInt(row, "lvLimit");
    story.say = Split(readString(row, "say"), '#');
    // These two types carry the gift id as the last part of their text: "a#b#7" gives the lines a
    // and b and storyGiftId 7. It is removed so that it does not count as a line.
    if (story.storyType == CHstoryType::任务 || story.storyType == CHstoryType::任务后续) {
        story.storyGiftId = ParseInt(story.say.back());
        story.say.pop_back();
    }
    for (const std::string& choice : ReadStringList(row, "choice")) story.choices.emplace_back(choice);
    return story;
}

CatHouseLoader::CatTripAction ReadTripAction(const Json& row) {
    CatHouseLoader::CatTripAction action{readInt(row, "id"), readInt(row, "catId"), readInt(row, "spot"), ReadEnum<TripPlace>(row, "place"), 0, {}};
    const std::string steps = readString(row, "ani");
    // An action with catId 0 belongs to the place itself, and its "ani" is a lone photo id instead
    // of a list of steps.
    if (action.catId == 0) action.constPhotoId = ParseInt(steps);
    else
        for (const std::string& step : Split(steps, '#')) {  // "Idle_1$2$31$1"
            // The example gives the animation Idle_1, 2 times, photo 31, facing right. Any fourth
            // field other than "1" leaves faceRight false.
            const std::vector<std::string> fields = Split(step, '$');
            action.steps.push_back({fields.at(0), ParseInt(fields.at(1)), ParseInt(fields.at(2)), fields.at(3) == "1"});
        }
    return action;
}

CatHouseLoader::TripItem ReadTripItem(const Json& row) {
    CatHouseLoader::TripItem item{readInt(row, "id"), readInt(row, "rank"), readString(row, "name"), readString(row, "desc"), {}, {}, 0};
    item.equipType = ReadEnum<TripEquipType>(row, "type");
    // Only the first entry of the cost counts; with none the price stays 0.
    if (const auto cost = MyJsonUtils::ReadRewardItemList(row, "cost"); !cost.empty()) {
        item.costType = CatDecoItem::GetCurrencyType(cost[0].rewardItemID);
        item.cost = cost[0].rewardItemNum;
    }
    return item;
}
}  // namespace

CatHouseResidents::CatStoryInfo::Choice::Choice(const std::string& text) {
    // "3@好呀#谢谢#1_5#0" gives icon 3, the text 好呀, the answer 谢谢, the reward 1_5 and no following
    // story. Reward and story are counted from the end, so the number of answers between is free.
    const std::vector<std::string> parts = Split(text, '#');
    // Text, reward and next story are the least. With exactly three parts the range of answers
    // below is empty; with fewer its end would lie before its start.
    if (parts.size() < 3) throw std::runtime_error("\"" + text + "\" is no choice");
    choiceText = parts.front();
    if (const std::size_t at = choiceText.find('@'); at != std::string::npos) {
        // The icon has to be read before the erase, which cuts away the number and the '@'.
        // Without an '@' iconId stays 1.
        iconId = ParseInt(choiceText.substr(0, at));
        choiceText.erase(0, at + 1);
    }
    choiceAnswer.assign(parts.begin() + 1, parts.end() - 2);
    choiceRwd = parts[parts.size() - 2];
    warpStoryId = ParseInt(parts.back());
}

void CatHouseLoader::LoadKizunaInfo(const Json& data) {
    // Resets only the residents' part of the loader. The lists below grow by push_back and
    // thinkIdMax only rises, so a second load without this would repeat ids and could keep an old
    // maximum.
    static_cast<CatHouseResidents&>(*this) = {};     // a damaged download may have left something
    ReadBubbles(data);
    ReadDiary(data);
    ReadCats(data);
    ReadStories(data);
    ReadTrips(data);
    const Json& config = Rows(data, "Config");
    DressEventRate_emptyCloth = readInt(config["dressEvent"]["config"], "rate_emptyCloth");
    DressEventRate_lessCloth = readInt(config["dressEvent"]["config"], "rate_lessCloth");
    GraduateLv = readInt(config["kizunaConfig"]["config"], "graduateLv");
}

void CatHouseLoader::ReadBubbles(const Json& data) {
    // The order must match the enums Resident and Mood, as both indexes go straight into
    // BubbleInfo.say: names[1][2], "happy_rb", fills say[RedBean][Happy].
    constexpr const char* names[3][3] = {{"bad", "normal", "happy"}, {"bad_rb", "normal_rb", "happy_rb"}, {"bad_jx", "normal_jx", "happy_jx"}};
    for (const auto& [key, row] : Rows(data, "DefaultCat").members()) {
        if (key == "id") continue;
        const auto type = static_cast<CHbubbleType>(ParseInt(key));
        for (int resident = 0; resident < 3; ++resident)
            for (int mood = 0; mood < 3; ++mood)
                if (const char* name = names[resident][mood]; row.has(name)) BubbleInfo.say[resident][mood][type] = ReadStringList(row, name);
    }
}

void CatHouseLoader::ReadDiary(const Json& data) {
    for (const auto& [key, row] : Rows(data, "Place").members()) id2PlaceDic[ParseInt(key)] = readString(row, "place");
    for (const auto& [key, row] : Rows(data, "Think").members()) {
        const int id = readInt(row, "id");
        id2ThinkDic[id] = ReadThink(row, id, "say_1", "answer_1", "answer");
        thinkIdMax = std::max(thinkIdMax, id);
    }
    for (const auto& [key, row] : Rows(data, "Event").members()) {
        const EventInfo event{readInt(row, "id"), ReadIntList(row, "placeId"), ReadIntList(row, "thinkId"), ReadIntList(row, "catReq"),
                              readString(row, "action")};
        id2EventDic.Set(event.id, event);
    }
    for (const auto& [key, row] : Rows(data, "CatDaily").members()) {
        const DailyInfo daily = ReadDaily(row);
        id2DailyDic.Set(daily.id, daily);
    }
}

void CatHouseLoader::ReadCats(const Json& data) {
    for (const auto& [key, row] : Rows(data, "CatInfo").members()) {
        CatInfo cat = ReadCat(row);
        const ThinkInfo invite = ReadThink(row, CatInviteNoteId(cat.catId), "inviteNote", "inviteAnswer", "inviteComment");
        cat.inviteThinkId = invite.id;
        // Takes the secret of the first answer alone. at(0) throws for a cat whose "inviteAnswer"
        // has no line.
        cat.inviteSecretId = invite.secretAns.at(0);
        id2ThinkDic[invite.id] = invite;
        if (cat.TryPlayble()) tryPlayCatList.push_back(cat.catId);
        id2CatDic.Set(cat.catId, cat);
    }
    for (const auto& [key, row] : Rows(data, "CatSerect").members()) {
        const CatSecretInfo secret{readInt(row, "id"), readString(row, "title"), readString(row, "titleAni"), readString(row, "titleImg"),
                                   readInt(row, "titleBg"), readString(row, "rwdImg"), readString(row, "desc"), readString(row, "desc_hide"),
                                   readInt(row, "hide") == 1, readInt(row, "catId"), readInt(row, "lvHint")};
        // Needs the cats to be filed already. Find points to the stored record, so the push_back
        // below reaches the cat in the dictionary.
        CatInfo* cat = id2CatDic.Find(secret.catId);
        if (!cat) throw std::runtime_error("secret " + std::to_string(secret.id) + " is of no cat");
        cat->secrets.push_back(secret.id);
        id2SecretDic[secret.id] = secret;
    }
    for (const auto& [key, row] : Rows(data, "CatPhoto").members()) {
        const CatPhoto photo{readInt(row, "id"), readInt(row, "catId"), readInt(row, "rank"), readString(row, "title"), readString(row, "bgResId"),
                             readString(row, "photoResId"), readInt(row, "repeat") == 1};
        id2catPhotoDic[photo.id] = photo;
    }
    // Waiting for the finished map also means that a photo whose id occurs in several rows is
    // listed once.
    for (const auto& [id, photo] : id2catPhotoDic) catId2photoList[photo.catId].push_back(id);  // so they ascend
}

void CatHouseLoader::ReadStories(const Json& data) {
    for (const auto& [key, row] : Rows(data, "CatStory").members()) {
        const CatStoryInfo story = ReadStory(row);
        // The lists and the dictionary go by the key of the row, not by story.id, which comes from
        // the "id" column.
        const int id = ParseInt(key);
        storyType2StoryList[story.storyType].push_back(id);
        if (!CatHouseDataConfig::IsGreeting(story.storyType)) triggerType2StoryList[story.triggerType].push_back(id);
        // Remembers single stories by their type. For water, food and clothes only a story with
        // catId 0 becomes the default; one for a certain cat is merely listed. If several qualify,
        // the last one read stays.
        switch (story.storyType) {
            case CHstoryType::设置默认昵称: SetDefaultNickNameStory = id; break;
            case CHstoryType::设置特殊昵称: SetSpecialNickNameStory = id; break;
            case CHstoryType::解锁喜欢的水: if (story.catId == 0) DefaultFavor_WaterStory = id; break;
            case CHstoryType::解锁喜欢的粮: if (story.catId == 0) DefaultFavor_FoodStory = id; break;
            case CHstoryType::穿衣: if (story.catId == 0) DefaultDressStory = id; break;
            default: break;
        }
        id2StoryDic.Set(id, story);
    }
}

void CatHouseLoader::ReadTrips(const Json& data) {
    for (const auto& [key, row] : Rows(data, "CatTripAni").members()) {
        const CatTripAction action = ReadTripAction(row);
        if (action.catId == 0) tripPlace2tripAniList[action.place].push_back(action.id);
        else catId2tripAniList[action.catId].push_back(action.id);
        id2tripActionDic[action.id] = action;
    }
    for (const auto& [key, row] : Rows(data, "TripItem").members()) {
        const TripItem item = ReadTripItem(row);
        id2tripItemDic[item.id] = item;
    }
    // Runs after the loop so that the ids ascend within each type and a repeated id is listed
    // once.
    for (const auto& [id, item] : id2tripItemDic) type2tripItemDic[item.equipType].push_back(id);
    for (const auto& [key, row] : Rows(data, "TripEvent").members()) {
        const TripEvent event{readInt(row, "id"), readInt(row, "catId"), ReadEnum<TripPlace>(row, "place"), readInt(row, "npcId"),
                              readInt(row, "npcSpot"), readString(row, "npcAni"), DayTimeConfig::GetTimeSpan(readString(row, "npcTime")),
                              readString(row, "storyId"), ReadIntList(row, "reqEvent"), ReadIntList(row, "reqItems"), ReadStringList(row, "reqCatDress"),
                              readInt(row, "reqTripTimes"), readInt(row, "reqLv")};
        catId2tripEventDic[event.catId].push_back(event.id);
        id2tripEventDic[event.id] = event;
    }
    // The places are fixed here, not read from the data, so a new TripPlace needs its own entry.
    // The last number is reqLv: 摩卡咖啡馆 asks for 4.
    tripPlaceInfoDic = {{TripPlace::beach, {TripPlace::beach, "恰恰沙滩", 2}},
                        {TripPlace::forest, {TripPlace::forest, "星空营地", 3}},
                        {TripPlace::coffee, {TripPlace::coffee, "摩卡咖啡馆", 4}}};
}
