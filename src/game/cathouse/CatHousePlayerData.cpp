/*
 * Fills the cat houses after login from texts stored by key and from one server reply per slot,
 * and writes those texts back when something in them changes. Each kind of text is parsed and
 * composed by hand, so the reader and the writer of a kind must keep to the same separators. The
 * remaining methods find a house by slot, step to the next one with a resident, and settle which
 * name the cats use for the player. A slot of catHouses may hold null, which means not built or
 * not yet read.
 */
#include "game/cathouse/CatHousePlayerData.h"

#include <algorithm>
#include <cmath>

#include "core/DateUtils.h"
#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"
#include "core/SceneManager.h"
#include "engine/Text.h"
#include "game/items/CommonShowRewardMenu.h"
#include "game/items/RewardItem.h"
#include "game/store/StorePlayerData.h"
#include "net/GameKbeManager.h"
#include "net/KeyValuePlayerData.h"
#include "net/PlayerPrefabsUtil.h"
#include "ui/popups/UINewsBox.h"

using MyStringUtil::Split;
using MyStringUtil::SplitString2Int;

namespace {
// Goes into the stored keys through AnswerBlock: with another size, answers saved earlier would
// lie under keys that are no longer asked for.
constexpr int thinksABlock = 40;                     // of answers, in one text
// LoadTexts asks for the marks of these types and ReadStoryMarks hands them to the houses. MoveIn
// in CatHouseRequests.cpp empties them from a list of its own, so a new type has to be added there
// too.
constexpr CHstoryType markedStories[] = {CHstoryType::礼物, CHstoryType::任务, CHstoryType::决定};

bool HasCard() { return Data<StorePlayerData>().GetLeftSubscribeTime() > 0; }

// Note 57 gives first = 40 and so the block "40-80"; the upper bound is exclusive, as note 80
// belongs to "80-120". The sign is tested separately because -1 / 40 is 0 and would land in the
// first block.
std::string AnswerBlock(int thinkId) {               // invitations have a text of their own
    const int first = thinkId / thinksABlock * thinksABlock;
    const std::string block = thinkId < 0 ? "invite" : std::to_string(first) + "-" + std::to_string(first + thinksABlock);
    return std::string(Const::Player_Prefab_CathouseNoteAnswer) + "_" + block;
}
// Rounds down, not towards zero, so that negative notes keep their answers: key -9998 is answer 2
// of note -1, while an integer division would give note 0.
int ThinkOf(int answerKey) { return static_cast<int>(std::floor(answerKey / 10000.0)); }
// Empty pieces are dropped, so an empty text or a trailing "#" yields no record.
Json Records(const std::string& text) {               // what stands between "#"
    Json records = Json::array();
    for (const std::string& record : Split(text, '#'))
        if (!record.empty()) records.push(record);
    return records;
}
}  // namespace

// A listed state appears as a short line, any other in a box where "{0}" becomes its number. Since
// state 1 returns silently, callers may pass each reply through here before they test it.
void CatHousePlayerData::Explain(const Json& reply, Reasons reasons, const char* otherwise) {
    const int state = reply["state"].i32();
    if (state == 1) return;
    for (const auto& [known, text] : reasons)
        if (known == state) return SceneManager::ShowCommonLineTip(text);
    std::string text = otherwise;
    MyStringUtil::ReplaceAll(text, "{0}", std::to_string(state));
    PopUp<UINewsBox>().DoShowNews(text);
}
void CatHousePlayerData::ShowRewards(const Json& reply, const Owner& owner, std::function<void()> onEnd) {
    const std::vector<RewardItem> rewards = MyJsonUtils::ReadRewardItemList(reply["rwd"]);
    // The menu takes over onEnd when there is something to show. Without rewards it is called at
    // once, provided the owner still exists, so callers can rely on it to continue.
    if (!rewards.empty()) PopUp<CommonShowRewardMenu>().DoShowAni(rewards, owner, std::move(onEnd));
    else if (onEnd && owner.Alive()) onEnd();
}

// --- login. The texts are asked for first, so their answer is there when the houses come ---

void CatHousePlayerData::InitOver() {
    catHouses.clear();
    // Sized before any request goes out, because ReadHouse writes through at() and would throw on
    // a missing slot.
    catHouses.resize(static_cast<std::size_t>(Table<CatHouseLoader>().buildMax));
    id2CatInfo.Clear();
    for (const auto& [id, cat] : Table<CatHouseLoader>().id2CatDic) id2CatInfo.Set(id, {id});
    LoadTexts();
    for (int slot = 0; slot < Table<CatHouseLoader>().buildMax; ++slot) Req_ReadHouseData(slot);
    Req_ReadNormalInfo();
    if (const auto& achievements = Table<CatHouseLoader>().spEventRwdList; !achievements.empty()) Req_ReadEventAchieve(achievements.front().catId);
}
void CatHousePlayerData::ResetDayilyData() {
    // Before InitOver there are no slots, and a change of day asks for nothing.
    if (!catHouses.empty()) Req_ReadNormalInfo();    // there is litter again
}

// Collects pairs of key and reader, then asks for all keys at once. The value at position i
// belongs to the pair at position i, so keys has to keep the order of texts.
void CatHousePlayerData::LoadTexts() {
    std::vector<std::pair<std::string, std::function<void(const std::string&)>>> texts;
    if (HasCard()) texts.emplace_back(Const::Kv_CatMgrData, [this](const std::string& text) { LoadCatMgr(text); });
    texts.emplace_back(Const::RD_CathousePhoto, [this](const std::string& text) {
        MyJsonUtils::EachRecord(Records(text), [this](const Json& photo) { photoRdList.insert(MyJsonUtils::ParseInt(photo.str())); });
    });
    // Runs through -1, 0, 40, 80 and so on: -1 stands for the invitations, and the jump to 0
    // instead of 39 keeps the later steps on the first note of a block.
    for (int think = -1; think <= Table<CatHouseLoader>().thinkIdMax; think = think < 0 ? 0 : think + thinksABlock)
        texts.emplace_back(AnswerBlock(think), [this](const std::string& text) { LoadNoteAnswers(text); });
    for (const auto& [place, info] : Table<CatHouseLoader>().tripPlaceInfoDic)
        texts.emplace_back(TripKey(place), [this, place = place](const std::string& text) { LoadTripTimes(place, text); });
    for (int slot = 0; slot < Table<CatHouseLoader>().buildMax; ++slot)
        for (const CHstoryType type : markedStories) texts.emplace_back(StoryMarks::Key(type, slot), nullptr);  // the houses look them up
    std::vector<std::string> keys;
    for (const auto& [key, read] : texts) keys.push_back(key);
    // The readers are copied into the callback, since the local list is gone when the reply comes.
    // Empty values are skipped, which leaves the defaults for keys never written.
    Data<KeyValuePlayerData>().ReqGetValueList(keys, this, [texts](const std::vector<std::string>& values) {
        for (std::size_t i = 0; i < texts.size() && i < values.size(); ++i)
            if (texts[i].second && !values[i].empty())
                MyJsonUtils::EachRecord(Json::array({values[i]}), [&](const Json& text) { texts[i].second(text.str()); });
    });
}

// --- the manager cat: "0#12@0#9", food and water ---

void CatHousePlayerData::LoadCatMgr(const std::string& text) {
    // The example above reads as 12 portions of food 0 and 9 of water 0. at() throws when a part
    // is missing instead of reading past the end.
    const std::vector<std::string> parts = Split(text, '@');
    const std::vector<int> food = SplitString2Int(parts.at(0), '#'), water = SplitString2Int(parts.at(1), '#');
    catMgr_foodId = food.at(0);
    catMgr_foodInv = std::max(0, food.at(1));
    catMgr_waterId = water.at(0);
    catMgr_waterInv = std::max(0, water.at(1));
}
// Without the card nothing is written, so the text stored last stays as it was.
void CatHousePlayerData::SaveCatMgr() const {
    const auto stock = [](int id, int portions) { return std::to_string(id) + "#" + std::to_string(portions); };
    const std::string both = stock(catMgr_foodId, catMgr_foodInv) + "@" + stock(catMgr_waterId, catMgr_waterInv);
    if (HasCard()) Data<KeyValuePlayerData>().ReqSetValue(Const::Kv_CatMgrData, both, this, nullptr, nullptr, true);
}
void CatHousePlayerData::CatMgrSetFull() {
    // A passing stock, far larger than needed, so that Update can serve each house whatever the
    // real stock was. The true figure replaces it below, before anything is saved.
    catMgr_foodInv = catMgr_waterInv = 99999;
    for (const auto& house : catHouses)
        if (house && house->catId > 0) house->Update();
    // Fifteen portions for each resident: with three of them both stocks become 45.
    catMgr_foodInv = catMgr_waterInv = CatMgr_InvMax();
    SaveCatMgr();
    for (const auto& house : catHouses)
        if (house && house->catId > 0) SaveAll(*house);
}

// --- answers given in diaries: "3_1_2#17_1" are those to the notes 3 and 17 ---

void CatHousePlayerData::LoadNoteAnswers(const std::string& text) {
    MyJsonUtils::EachRecord(Records(text), [this](const Json& note) {
        // "3_1_2" splits into 3, 1 and 2 and adds the keys for (3, 1) and (3, 2). A record without
        // answers adds nothing.
        const std::vector<int> fields = SplitString2Int(note.str(), '_');
        for (std::size_t i = 1; i < fields.size(); ++i) catNoteAnsweredDic.insert(NoteAnswerKey(fields[0], fields[i]));
    });
}
// The reverse of LoadNoteAnswers for one block: keys 30001, 30002 and 170001 become "3_1_2#17_1".
// It needs the keys of one note to follow each other, as a note's number is written only when it
// changes.
std::string CatHousePlayerData::NoteAnswersText(const std::string& block) const {
    std::string text;
    int last = 0;
    for (const int key : catNoteAnsweredDic) {
        const int think = ThinkOf(key);
        if (AnswerBlock(think) != block) continue;
        // The test for an empty text matters for note 0: last starts at 0 too, and without the
        // test its number would be left out.
        if (text.empty() || think != last) text += (text.empty() ? "" : "#") + std::to_string(think);
        text += "_" + std::to_string(key - think * 10000);
        last = think;
    }
    return text;
}
void CatHousePlayerData::UnlockAnswer(int thinkId, int commentId, bool save) {
    // Only an answer that is new here causes a request. One added with save false is written along
    // with the next save of its block, which composes the whole block.
    if (catNoteAnsweredDic.insert(NoteAnswerKey(thinkId, commentId)).second && save) SaveNoteAnswers(AnswerBlock(thinkId));
}
// What another device has stored there stays.
void CatHousePlayerData::SaveNoteAnswers(const std::string& block) {
    Data<KeyValuePlayerData>().GetValue(block, this, [this, block](const std::string& stored) {
        // Merging comes before composing, so text is the union of both sides. If the stored text
        // already equals it, nothing is written.
        LoadNoteAnswers(stored);
        if (const std::string text = NoteAnswersText(block); text != stored) Data<KeyValuePlayerData>().ReqSetValue(block, text, this);
    });
}

// The number of the enumerator is part of the key, so renumbering TripPlace would detach the
// stored counts from their places.
std::string CatHousePlayerData::TripKey(TripPlace place) { return std::string(Const::Kv_TripTimes) + "_" + std::to_string(static_cast<int>(place)); }
void CatHousePlayerData::LoadTripTimes(TripPlace place, const std::string& text) {
    const std::vector<std::string> fields = Split(text, '#');
    // "4#1000" means four days with a trip there, the last one at time 1000.
    tripPlaceGoCountDic[place] = {MyJsonUtils::ParseInt(fields.at(0)), std::stoll(fields.at(1))};
}

// --- marks of stories ---

void CatHousePlayerData::ReadStoryMarks(CatHouseData& house) {
    // The callback holds the house by reference, so the house itself is passed as owner rather
    // than this module: ReadHouse can replace the object in a slot.
    for (const CHstoryType type : markedStories)
        Data<KeyValuePlayerData>().GetValue(StoryMarks::Key(type, house.index), &house, [&house, type](const std::string& mark) { *house.StoryMark(type) = mark; });
}
void CatHousePlayerData::SetStoryInfo(CHstoryType storyType, int index, const std::string& info) {
    // The mark changes only once the server has stored it; after a failure the old one stays. The
    // house is looked up again by its slot, since another object may stand there by then.
    const auto set = [this, storyType, index, info](const Json&) {
        CatHouseData* house = House(index);
        std::string* mark = house ? house->StoryMark(storyType) : nullptr;
        if (!mark) return;
        *mark = info;
        if (house == NowCatHouseData()) HouseChanged.Raise(*house, false);  // perhaps there is something to hand over
    };
    Data<KeyValuePlayerData>().ReqSetValue(StoryMarks::Key(storyType, index), info, this, set, [](const Json&) { Log::Warning("事件记录失败！"); });
}

// --- the houses ---

CatHouseData* CatHousePlayerData::House(int cathouseId) const {
    // A negative index turns into a huge unsigned one, so the single comparison covers both ends
    // and House(-1) is null.
    const auto slot = static_cast<std::size_t>(cathouseId);
    return slot < catHouses.size() ? catHouses[slot].get() : nullptr;
}
int CatHousePlayerData::LivingNum() const {
    // Cats on trial count as residents too.
    return static_cast<int>(std::count_if(catHouses.begin(), catHouses.end(), [](const auto& house) { return house && house->catId > 0; }));
}
bool CatHousePlayerData::HasEmergencyCatHouse() const {
    return std::any_of(catHouses.begin(), catHouses.end(), [](const auto& house) { return house && house->IsEmergency(); });
}
int CatHousePlayerData::SetNextCathouseData(bool next) {
    const int count = static_cast<int>(catHouses.size());
    for (int step = 1; step < count; ++step) {
        // With five slots and slot 3 on show, next tries 4, 0, 1, 2 and previous tries 2, 1, 0, 4.
        // Adding count - step avoids a negative remainder. The current slot is never tried, and
        // stays if no other has a resident.
        const int slot = (nowCatHouseIndex + (next ? step : count - step)) % count;
        if (const CatHouseData* house = House(slot); house && house->catId > 0) return nowCatHouseIndex = slot;
    }
    return nowCatHouseIndex;
}

// --- names ---

void CatHousePlayerData::Req_SaveDefaultNickName(const std::string& nickname, const Owner& owner, ReplyCall success, ReplyCall fail) {
    const auto apply = [this, nickname](const Json& reply, int state) {
        if (state == 1) defaultNickName = nickname;
        Explain(reply, {});
    };
    ReqForModule(this, Json::object({{"type", 5131}, {"defaultNickName", nickname}}), apply, owner, std::move(success), std::move(fail));
}
std::string CatHousePlayerData::GetLocalNickNameKey(int cathouseIndex) {
    // The key names the slot, not the cat, so the name must be emptied when the resident changes;
    // Req_InviteCat and MoveIn do that.
    return std::string(Const::Player_Prefab_CathouseNickName) + "_" + std::to_string(cathouseIndex);
}
void CatHousePlayerData::SaveNickName(CatHouseData& house, const std::string& nickname) {
    house.myNickName = nickname;
    PlayerPrefabsUtil::SavePlayerData(GetLocalNickNameKey(house.index), nickname);
}
void CatHousePlayerData::ReqLocal_SaveSpNickName(const std::string& nickname) {
    if (CatHouseData* house = NowCatHouseData()) SaveNickName(*house, nickname);
    // CanSetSpecialNickNameEvent reads this time to allow one such event a day.
    PlayerPrefabsUtil::SavePlayerData(Const::Player_Prefab_CathouseNickNameEvent, std::to_string(DateUtils::GetNowTimeUnix()));
}
// One in three residents has a name of its own for the player, and one a day comes up with it.
bool CatHousePlayerData::CanSetSpecialNickNameEvent() const {
    const CatHouseData* now = NowCatHouseData();
    const std::string last = PlayerPrefabsUtil::GetPlayerData(Const::Player_Prefab_CathouseNickNameEvent);
    const auto hasOne = [](const auto& house) { return house && !house->myNickName.empty(); };
    // Adding 2 before dividing rounds up: three residents allow one name, four allow two. An empty
    // last means that no name was ever given, so the day isn't checked.
    return !defaultNickName.empty() && now && now->kizunaLv >= CatHouseLoader::SetSpecialNameLv &&
           LivingNum() >= CatHouseLoader::SetNickNameHouseNumReq && (last.empty() || !DateUtils::IsToday(std::strtoll(last.c_str(), nullptr, 10))) &&
           std::count_if(catHouses.begin(), catHouses.end(), hasOne) < (LivingNum() + 2) / 3;
}
std::string CatHousePlayerData::SayWithNickName(std::string line) const {
    const CatHouseData* house = NowCatHouseData();
    const std::string& name = house && !house->myNickName.empty() ? house->myNickName : defaultNickName;
    if (name.empty()) MyStringUtil::ReplaceAll(line, "，@name", "");  // nobody is called by no name
    // The voice is applied while "@name" is still a placeholder, so it never gets the player's
    // name or the colour tag to work on.
    if (const auto* cat = house ? Table<CatHouseLoader>().id2CatDic.Find(house->catId) : nullptr) line = cat->InItsVoice(line);
    // Escaped because the line is rich text, where a "<" typed in the name could pass for a tag.
    MyStringUtil::ReplaceAll(line, "@name", "<color=#e94078>" + Text::Escape(name) + "</color>");
    return line;
}
std::string CatHousePlayerData::GetSayText(CHbubbleType sayType) const {
    const CatHouseData* house = NowCatHouseData();
    const std::string line = house ? Table<CatHouseLoader>().BubbleInfo.GetRandomSay(house->catId, house->CuledMood(), sayType) : "";
    // No house on show and no fitting line both end in this fixed text.
    return line.empty() ? "【对白数据缺失】" : SayWithNickName(line);
}
