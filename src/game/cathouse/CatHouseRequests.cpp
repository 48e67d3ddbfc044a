/*
 * Sends the server what happens in the houses and applies its replies: reading, building, moving
 * in and out, bonds, saving and the passing of time. Tick ties these together: it lets a house
 * catch up, saves its diary, checks whether the cat stays, and only then signals and saves. Needs
 * and feelings travel in separate requests, and savedFeelings remembers which feelings the server
 * last confirmed. Replies can arrive after a house object was replaced, so callbacks that change a
 * house hold a Ref and test it, or look the slot up again.
 */
#include <algorithm>
#include <cstdio>

#include "core/DateUtils.h"
#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "core/SceneManager.h"
#include "engine/Preferences.h"
#include "game/cathouse/CatHousePlayerData.h"
#include "game/cats/PlayerCatsData.h"
#include "game/items/CurrencyPlayerData.h"
#include "game/items/Purchase.h"
#include "lib/Log.h"
#include "net/GameKbeManager.h"
#include "net/PlayerPrefabsUtil.h"

using MyJsonUtils::readLong;

namespace {
std::string CatText(const CatHouseData& house) { return std::to_string(house.catId); }
Json ListOf(const std::vector<std::string>& records) {
    Json list = Json::array();
    for (const std::string& record : records) list.push(record);
    return list;
}
// The mood kept here may leave the range, and StaysAfterNeglect depends on seeing it below zero;
// the server gets 0 for -2 and 100 for 103.5.
double SavedMood(const CatHouseData& house) { return std::clamp(house.mood, 0.0, 100.0); }
// The records are passed in rather than taken from the house, so that Req_BuyFood can send a state
// the house has not reached yet.
Json StateRequest(const CatHouseData& house, const std::vector<std::string>& records) {
    return Json::object({{"type", 5105}, {"catHouseId", std::to_string(house.index)}, {"stateDatas", ListOf(records)}});
}
// A text to compare by, made of the same values that Req_SaveBuffInfo sends. As the mood is
// clamped, a change from 101 to 103 doesn't count as one.
std::string FeelingsOf(const CatHouseData& house) { return std::to_string(SavedMood(house)) + ListOf(house.GetBuffRecords()).dump(); }
}  // namespace

// --- reading ---

void CatHousePlayerData::Req_ReadHouseData(int cathouseId) {
    const auto read = [this, cathouseId](const Json& reply) { ReadHouse(cathouseId, reply); };
    const Json request = Json::object({{"type", 5101}, {"catHouseId", std::to_string(cathouseId)}});
    GameKbeManager::GetInstance().ReqMergetMessage(request, this, read, nullptr, false);
}
void CatHousePlayerData::ReadHouse(int cathouseId, const Json& reply) {
    const std::int64_t now = DateUtils::GetNowTimeUnix(), leftToBuild = readLong(reply, "lastBuildTime");
    auto& slot = catHouses.at(cathouseId);
    // Destroys the object that was in the slot, so plain pointers to it must not be kept across a
    // reading.
    slot = std::make_unique<CatHouseData>(*this, cathouseId);
    CatHouseData& house = *slot;
    house.catId = std::atoi(reply["catId"].str().c_str());
    house.isTryPlay = reply["isTryPlay"].i32() == 1;
    // The reply gives the seconds left, not a point in time: 600 becomes now + 600. For a finished
    // house the time is put an hour back, which makes it clearly past.
    house.enterableTime = leftToBuild > 0 ? now + leftToBuild : now - DateUtils::Hour;
    house.startBuildTime = readLong(reply, "startBuildTime");
    house.startLiveTime = readLong(reply, "startLiveTime");
    house.serverBuildList = ServerPlaceData::ReadList(reply["placeDatas"]);
    house.serverConstBuildList = ServerPlaceData::ReadList(reply["constDatas"]);
    // Both numbers must be readable, otherwise wall and floor keep their defaults. "3#5" gives
    // wall 39 and ground 58.
    if (int wall = 0, ground = 0; std::sscanf(reply["wallGround"].str().c_str(), "%d#%d", &wall, &ground) == 2) {
        house.wallId = wall * 10 + 9;
        house.groundId = ground * 10 + 8;
    }
    if (house.catId <= 0) return;
    // One sign is enough: MoveIn saves the needs first and raises the bond afterwards, so a break
    // between the two leaves records but no bond.
    if (reply["stateDatas"].empty() || reply["kizunaLv"].i32() < CatHouseData::KizunaLvBase) return MoveIn(house, house.catId, reply, house.isTryPlay);  // the game ended meanwhile
    house.ReadStateRecords(reply["stateDatas"]);
    house.kizunaLv = reply["kizunaLv"].i32();
    house.mood = reply["mood"].f64();
    house.ReadBuffRecords(reply["buffDatas"]);
    // Taken after mood and buffs were read and before time passes, so it matches what the server
    // holds and the first tick sends feelings only if they changed.
    house.savedFeelings = FeelingsOf(house);
    // The assignment inside the condition is intended; zero means no trip. The time up to the last
    // trip counts as dealt with, and max keeps the clock from going back.
    if ((house.lastTripTime = readLong(reply, "lastTripTime"))) house.lastValueUpdateTime = std::max(house.lastValueUpdateTime, house.lastTripTime);
    house.myNickName = PlayerPrefabsUtil::GetPlayerData(GetLocalNickNameKey(cathouseId));
    house.firstEnter |= AwaitsFirstVisit(cathouseId);
    ReadStoryMarks(house);
    LetTimePass(house);
    // Comes after LetTimePass, so the diary is completed from a house that has caught up. The days
    // returned are sent to the server.
    for (const int day : house.CopyAndFillDiary(reply["diary"])) Req_SaveDiary(day, house);
}

// --- building ---

void CatHousePlayerData::Req_AddCatHouse(int cathouseId, const Owner& owner, ReplyCall success, ReplyCall fail) {
    const auto apply = [this, cathouseId](const Json& reply, int state) {
        Explain(reply, {{-4, "超过最大数量限制！"}, {-3, "该宿舍已建好！"}, {-2, "建造所需材料不足！"}});
        if (state != 1) return;
        // The house is made only after consent, so a refusal leaves the slot null.
        auto house = std::make_unique<CatHouseData>(*this, cathouseId);
        house->enterableTime = DateUtils::GetNowTimeUnix() + readLong(reply, "lastBuildTime");
        house->startBuildTime = readLong(reply, "startBuildTime");
        catHouses.at(cathouseId) = std::move(house);
    };
    ReqForModule(this, Json::object({{"type", 5102}, {"catHouseId", std::to_string(cathouseId)}}), apply, owner, std::move(success), std::move(fail));
}
void CatHousePlayerData::Req_CatHouseBuildAcc(int cathouseId, const Owner& owner, ReplyCall success, ReplyCall fail) {
    const auto apply = [this, cathouseId](const Json& reply, int state) {
        Explain(reply, {{-3, "加速所需材料不足！"}, {-2, "该宿舍未建好！"}}, "发生未知错误，建造加速失败！");
        // The same mark for a finished building that ReadHouse sets, so the house can be entered
        // without being read again.
        if (CatHouseData* house = House(cathouseId); house && state == 1) house->enterableTime = DateUtils::GetNowTimeUnix() - DateUtils::Hour;
    };
    ReqForModule(this, Json::object({{"type", 5107}, {"catHouseId", std::to_string(cathouseId)}}), apply, owner, std::move(success), std::move(fail));
}

// --- residents ---

void CatHousePlayerData::Req_InviteCat(InviteMode mode, int cathouseId, int catId, const Owner& owner, ReplyCall success, ReplyCall fail) {
    const Ref<CatHouseData> house = House(cathouseId);
    const bool leaves = mode == InviteMode::getout;
    // Two cases end without a request: no house answers fail with -2, and a cat that has already
    // left answers success with 1, so asking twice does no harm.
    if (!house || (leaves && house->catId <= 0)) {   // gone already
        if (const ReplyCall& answer = house ? success : fail) answer(Json::object({{"state", house ? 1 : -2}}));
        return;
    }
    // Changed before the request is built, so that the server and the reply handler below both see
    // the trial.
    if (mode == InviteMode::invite && !Data<PlayerCatsData>().CheckCat(catId)) mode = InviteMode::tryPlay;
    const Json request = Json::object(
        {{"type", 5103}, {"mode", static_cast<int>(mode)}, {"catHouseId", std::to_string(cathouseId)}, {"catId", std::to_string(catId)}});
    if (leaves) house->catId = -1;                   // from now on no time passes for it
    const auto apply = [this, house, mode, catId, leaves](const Json& reply, int state) {
        if (state != 1) SceneManager::ShowCommonLineTip(leaves ? "还舍不得走，稍后再试吧！" : "邀请猫失败！");
        if (!house) return;
        // Takes back the early departure. The id comes from the argument, so getout has to be
        // called with the id of the present resident.
        if (leaves && state != 1) house->catId = catId;
        if (leaves && state == 1) SaveNickName(*house, "");
        // beFormal needs nothing here, as StaysAfterTrial has already cleared the flag.
        if (state == 1 && (mode == InviteMode::invite || mode == InviteMode::tryPlay)) MoveIn(*house, catId, reply, mode == InviteMode::tryPlay);
    };
    ReqForModule(this, request, apply, owner, std::move(success), std::move(fail));
}
// The first level of its bond is a greeting, and makes it a little happier.
void CatHousePlayerData::MoveIn(CatHouseData& house, int catId, const Json& reply, bool isTrial) {
    house.catId = catId;
    house.isTryPlay = isTrial;
    house.startLiveTime = readLong(reply, "startLiveTime");
    house.BuildAsNew();
    SetAwaitsFirstVisit(house.index, true);
    // An empty text never equals FeelingsOf, so the next tick that saves will send the feelings.
    house.savedFeelings.clear();
    SaveNickName(house, "");
    // The marks belong to the slot and would pass from the former resident to this one.
    // SetStoryInfo finds the house by index, so it must already stand in its slot.
    for (const CHstoryType type : {CHstoryType::礼物, CHstoryType::任务, CHstoryType::决定}) SetStoryInfo(type, house.index, "");
    Preferences::Save();                             // until it has been greeted, the next start lets it move in anew
    const auto greet = [this, home = Ref(&house)](const Json&) {
        if (home) RaiseBond(*home, this, nullptr, nullptr);
    };
    // The bond is raised only after the server has accepted the needs. A refusal leaves the cat
    // without a bond, and ReadHouse then starts the move again.
    Req_SaveCatInfo(house, greet, [](const Json& refusal) {
        Explain(refusal, {{-4, "宿舍还在建造中！"}, {-3, "猫猫未入住该宿舍！"}, {-2, "该宿舍未建好！"}});
    });
}

// --- bonds ---

void CatHousePlayerData::Req_KizunaLvUp(const Owner& owner, ReplyCall success, ReplyCall fail) {
    // Without a house on show neither callback is called.
    if (CatHouseData* house = NowCatHouseData()) RaiseBond(*house, owner, std::move(success), std::move(fail));
}
void CatHousePlayerData::RaiseBond(CatHouseData& house, const Owner& owner, ReplyCall success, ReplyCall fail) {
    const auto apply = [this, home = Ref(&house)](const Json& reply, int state) {
        Explain(reply, {{-4, "好感度等级不够！"}, {-3, "羁绊升级材料不足！"}, {-2, "这只猫没有宿舍！"}}, "发生未知错误，羁绊升级失败！");
        if (!home || state != 1) return;
        // The level comes from the reply rather than being counted up here, so it can't drift from
        // the server's.
        home->kizunaLv = reply["kizunaLv"].i32();
        home->SetMood(CatHouseData::MoodAfterLvUp);
        // Saves the new mood at once and, if this house is on show, signals the change.
        Tick(*home, false, false, false);
    };
    ReqForModule(this, Json::object({{"type", 5120}, {"catId", CatText(house)}}), apply, owner, std::move(success), std::move(fail));
}
// Unlike RaiseBond it leaves the mood alone, because StaysAfterNeglect has set it before asking.
void CatHousePlayerData::Req_KizunaSetLv(CatHouseData& house, int toLv) {
    const auto apply = [this, home = Ref(&house)](const Json& reply, int state) {
        Explain(reply, {}, "羁绊等级更新失败，错误码：{0}");
        if (!home || state != 1) return;
        home->kizunaLv = reply["kizunaLv"].i32();
        Tick(*home, false, false, false);
    };
    ReqForModule(this, Json::object({{"type", 5121}, {"catId", CatText(house)}, {"toLv", toLv}}), apply, this, nullptr, nullptr, false);
}

// --- saving: nobody waits for it. All of a frame arrives at once, so that no meal is taken from a stock and not given ---

void CatHousePlayerData::Req_SaveCatInfo(CatHouseData& houseData, ReplyCall successCall, ReplyCall failCall) {
    const Json request = StateRequest(houseData, houseData.GetStateRecords());
    GameKbeManager::GetInstance().ReqMergetMessage(request, this, std::move(successCall), std::move(failCall), false);
}
// The money, the full bowl and what counts it arrive together, or nothing does.
void CatHousePlayerData::Req_BuyFood(CHactionType bowl, const CatHouseLoader::FoodInfo& food, const Owner& owner, std::function<void()> filled) {
    CatHouseData* house = NowCatHouseData();
    if (!house) return;
    // Describes the bowl as it will be when full, while the house itself stays unchanged. Only the
    // reply fills it, so a refused purchase leaves nothing to undo.
    const Json request = StateRequest(*house, house->RecordsWhenFilled(bowl, food.foodId));
    const auto fill = [this, bowl, id = food.foodId, owner, filled = std::move(filled)](const Json&) {
        Interact_FeedCat(bowl, true, id, true);
        // The bowl is filled even if the owner has gone; only the callback depends on it. It is
        // called without a test for null, so one must be given.
        if (owner.Alive()) filled();
    };
    // The lambda borrows request and fill by reference, so it has to run before this method
    // returns.
    Purchase(CurrencyKindConfig::GetItemId(food.costType), food.cost, ItemUsage::CatHouseFeed, this, [&] {
        MergetMessageData* full = GameKbeManager::GetInstance().ReqMergetMessage(request, this, fill);
        // Attaches the counting to the message of the full bowl instead of sending it on its own.
        GameKbeManager::GetInstance().With(full, [bowl] { CountFilled(bowl); });
        return ItemPlayerData::Entries{full};
    });
}
MergetMessageData* CatHousePlayerData::Req_SaveBuffInfo(CatHouseData& houseData) {
    const Json records = ListOf(houseData.GetBuffRecords());
    const Json request = Json::object({{"type", 5106}, {"catId", CatText(houseData)}, {"mood", SavedMood(houseData)}, {"buffDatas", records}});
    // Remembers the feelings as they were when sent, and stores them only on success. If they
    // change meanwhile or the request fails, the comparison in Tick still finds a difference and
    // sends them again.
    const auto saved = [house = Ref(&houseData), feelings = FeelingsOf(houseData)](const Json&) {
        if (house) house->savedFeelings = feelings;
    };
    return GameKbeManager::GetInstance().ReqMergetMessage(request, this, saved, nullptr, false);
}
void CatHousePlayerData::SaveAll(CatHouseData& house) {
    Req_SaveCatInfo(house, nullptr, nullptr);
    Req_SaveBuffInfo(house);
}
void CatHousePlayerData::Req_SaveDiary(int day, const CatHouseData& house) {
    // The diary is filed under the cat's id, so a house whose cat has left, or is leaving with
    // catId -1, has nothing to save.
    if (house.catId < 1) return;
    const auto refused = [](const Json& reply) { Log::Warning("保存手账本失败！ " + std::to_string(reply["state"].i32())); };
    const Json request = Json::object({{"type", 5108}, {"catId", CatText(house)}, {"day", day}, {"diary", house.GetDiaryRecord(day)}});
    GameKbeManager::GetInstance().ReqMergetMessage(request, this, nullptr, refused, false);
}

// --- time passes ---

void CatHousePlayerData::LetTimePass() {
    for (const auto& house : catHouses)
        if (house && house->catId > 0) LetTimePass(*house);
}
void CatHousePlayerData::LetTimePass(CatHouseData& house) {
    // Update tells whether the manager cat helped. If not, no stock was touched and nothing needs
    // saving: the same time can be worked out again from the stored state.
    if (!house.Update()) return;
    SaveCatMgr();                                    // what it took must not be taken again at the next login
    SaveAll(house);
}
void CatHousePlayerData::Req_UpdateCatHouseInfo(bool isdebug, bool isOnEnter, bool forceSaveBuff) {
    // During a trip the tick moves the trip on instead of the house; a debug call still reaches
    // the house.
    if (OnTrip() && !isdebug) return Req_UpdateTrip();
    if (CatHouseData* house = NowCatHouseData()) Tick(*house, isdebug, isOnEnter, forceSaveBuff);
}
void CatHousePlayerData::Tick(CatHouseData& house, bool isdebug, bool isOnEnter, bool forceSaveBuff) {
    if (house.catId <= 0) return;
    // Comes first, because the diary, both checks and the saves below work on the state after the
    // elapsed time.
    const bool isHelped = house.Update();
    if (isHelped) SaveCatMgr();
    if (!isdebug)
        for (const int day : house.UpdateDiary()) Req_SaveDiary(day, house);
    // When the cat goes, the tick ends here: no change is signalled and its needs and feelings are
    // not saved. The trial is checked first, so a cat whose trial is over doesn't lose trust as
    // well.
    if (!StaysAfterTrial(house) || !StaysAfterNeglect(house)) return;
    // Replies about bonds also tick houses that aren't on show; those are saved but not signalled.
    if (&house == NowCatHouseData()) HouseChanged.Raise(house, isOnEnter && !isdebug);
    if (isdebug) return;
    Req_SaveCatInfo(house, nullptr, [](const Json& reply) { Log::Warning("更新宿舍失败！ " + std::to_string(reply["state"].i32())); });
    // Needs go out with each regular tick, feelings only when they differ from the confirmed ones
    // or the caller insists.
    if (forceSaveBuff || house.savedFeelings != FeelingsOf(house)) Req_SaveBuffInfo(house);
}
void CatHousePlayerData::CountLove(int catId, bool brush, int times) {
    CatHouseData* house = GetHouseDataByCatId(catId);
    if (!house) return;
    (brush ? house->brushAmount : house->playAmount) += times;
    // Each time is worth one point: brushing three times adds 3 to brushAmount and 3 to the mood.
    // Nothing is sent here; SaveLove does that.
    house->SetMood(house->mood + static_cast<float>(times));
}
std::vector<MergetMessageData*> CatHousePlayerData::SaveLove(int catId) {
    CatHouseData* house = GetHouseDataByCatId(catId);
    if (!house) return {};
    const Json needs = StateRequest(*house, house->GetStateRecords());
    // Both messages are handed back, needs first, so the caller can tie its own to them.
    return {GameKbeManager::GetInstance().ReqMergetMessage(needs, this, nullptr, nullptr, false), Req_SaveBuffInfo(*house)};
}

// An unhappy cat loses trust, and in the end it goes.
bool CatHousePlayerData::StaysAfterNeglect(CatHouseData& house) {
    if (house.mood >= 0 && house.CuledMood() >= 0) return true;
    // At the base level there is no trust left to lose. The signal announces the departure with
    // false, where the end of a trial passes true; catId isn't changed here.
    if (house.kizunaLv <= CatHouseData::KizunaLvBase) {
        CatLeaves.Raise(house, false);
        return false;
    }
    // It is content again by the save in which it loses trust: still hungry, it would lose more at the next start.
    house.ClearAllDebuff();
    // Must be set before the request, since its reply ticks the house again: with the mood still
    // below zero, that tick would take a second level.
    house.SetMood(CatHouseData::MoodAfterLvDown);
    const Lock::Hold together = GameKbeManager::GetInstance().Together();
    // A cat at level 4 asks for 3. The level here changes only with the reply.
    Req_KizunaSetLv(house, house.kizunaLv - 1);
    return true;
}
bool CatHousePlayerData::StaysAfterTrial(CatHouseData& house) {
    if (!house.isTryPlay) return true;
    const auto* cat = Table<CatHouseLoader>().id2CatDic.Find(house.catId);
    // The player has come to own the cat during the trial, so it stays for good. The flag is
    // cleared before the request, which keeps the following ticks from asking again.
    if (Data<PlayerCatsData>().CheckCat(house.catId)) {
        house.isTryPlay = false;
        Req_InviteCat(InviteMode::beFormal, house.index, house.catId, this);
    } else if (!cat || !cat->TryPlayble()) {
        // A cat that is missing from the table is treated like one whose trial is over.
        CatLeaves.Raise(house, true);
        return false;
    }
    return true;
}
