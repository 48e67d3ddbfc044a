/*
 * Holds what the server says about the player's lottery and sends the draws, exchanges and history
 * requests. A snapshot fills the open themes and the guarantee counts, an event replaces the
 * themes later, and each draw reply is merged into the counts. Counts from before the draw are
 * kept beside the current ones, because the choice of a cat to disguise has to know which place
 * was guaranteed. History is a separate list that grows page by page, in order, and is emptied
 * when it is opened anew.
 */
#include "game/lottery/CatsLotteryPlayerData.h"

#include <algorithm>
#include <tuple>

#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"
#include "core/QEventSystem.h"
#include "core/SceneManager.h"
#include "engine/Random.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/lottery/CatsLotteryLoader.h"
#include "lib/Log.h"
#include "net/ModuleRequest.h"
#include "net/PlayerPrefabsUtil.h"

namespace {
// The key inside the saved JSON. Reading and writing share it, so renaming it makes players see
// the explanation again.
constexpr const char* noMore = "ShowCatCollectedInfoNoMore";
constexpr int activitiesChanged = 4503;

// States without a text of their own fall to the general one. A draw refused before it is sent
// also reports -3, but has its own tip.
const char* WhyNoCat(int state) {
    switch (state) {
        case -3: return "非活动期间无法抽奖呢~谢谢参与！";
        case -2: return "没有足够的抽奖券或金枪鱼!";
        default: return "抽奖失败！";
    }
}
const char* WhyNoExchange(int state) {
    switch (state) {
        case -6: return "配置出现错误";
        case -5: return "活动未开放";
        case -4: return "猫咪已经拥有";
        case -3: return "目标猫咪不存在！";
        case -2: return "没有足够的猫爪币哦!";
        default: return "兑换失败！";
    }
}
}  // namespace

// Fields count from 0, so "0#12#0#1700000000" gives cat 12 and time 1700000000. Too few fields or
// an unreadable time throw and end in the catch; the cat is read first, so "0#12" still yields cat
// 12 with the default time.
CatLotteryHistoryNodeRef::CatLotteryHistoryNodeRef(const std::string& text) {
    try {
        const std::vector<std::string> fields = MyStringUtil::Split(text, '#');
        _catId = MyJsonUtils::ParseInt(fields.at(1));
        _dtLot = std::stoll(fields.at(3));
    } catch (const std::exception& error) {
        Log::Warning("CatLotteryHistoryNodeRef::_etor::" + text + ": " + error.what());
    }
}

void CatsLotteryPlayerData::InitData() {
    // The message carries its themes under the same "activityId" list as the snapshot, so both go
    // through one setter. Listeners are told after the lists are sorted.
    QEventSystem::GetInstance().Register(activitiesChanged, this, [this](int, const Json& message) {
        SetOnShownCatsLotActivities(message);
        OnActivityRefresh.Raise();
    });
}

// Counts are emptied before the snapshot is read, because the setters below overwrite the entries
// they are told of and would leave old ones standing.
void CatsLotteryPlayerData::ToRead(const Json& snapshot) {
    const std::string saved = PlayerPrefabsUtil::GetPlayerData(GetPlayerDataKey());
    ShowCatCollectedInfoNoMore = !saved.empty() && MyJsonUtils::NumberOr(MyJsonUtils::stringToJson(saved), noMore) == 1;
    dic_LotCount = {{0, {}}, {1, {}}};
    dic_UnRepeatGuaranteedData.clear();
    const Json& mine = snapshot["catLotteryPlayerData"];
    SetLotCount(mine);
    SetUnRepeatGuaranteedData(mine);
    SetOnShownCatsLotActivities(mine);
    OnActivityRefresh.Raise();
}

// Saves at once. The text written holds this one key, so whatever else was stored under the player
// data key is replaced.
void CatsLotteryPlayerData::SetShowCatCollectedInfoNoMore() {
    ShowCatCollectedInfoNoMore = true;
    PlayerPrefabsUtil::SavePlayerData(GetPlayerDataKey(), Json::object({{noMore, 1}}).dump());
}

// --- what the server tells ---

void CatsLotteryPlayerData::SetLotCount(const Json& message) {
    MyJsonUtils::EachRecord(message["guaranteedData"], [this](const Json& record) {
        // Three numbers are kind, guarantee and count; two leave out the kind, which is then 1. So
        // "5#3" sets [1][5] to 3 and "0#5#3" sets [0][5] to 3. Records of another length are
        // passed over.
        const std::vector<int> fields = MyStringUtil::SplitString2Int(record.str(), '#');
        if (fields.size() == 2) dic_LotCount[1][fields[0]] = fields[1];
        if (fields.size() == 3) dic_LotCount[fields[0]][fields[1]] = fields[2];
    });
}
void CatsLotteryPlayerData::SetUnRepeatGuaranteedData(const Json& message) {
    MyJsonUtils::EachRecord(message["unRepeatGuaranteedData"], [this](const Json& record) {
        // "12#4" means theme 12 stands at 4. Here the key is the theme itself, not its kind.
        const std::vector<int> fields = MyStringUtil::SplitString2Int(record.str(), '#');
        if (fields.size() == 2) dic_UnRepeatGuaranteedData[fields[0]] = fields[1];
    });
}

void CatsLotteryPlayerData::SetOnShownCatsLotActivities(const Json& message) {
    // The open themes must be set first: the erase below asks IsActivityUnlock, which searches
    // this list. What remains in the other list is announced but not open.
    OnShownCatsLotActivities = MyJsonUtils::ReadStringList(message, "activityId");
    OnShownLockedCatsLotActivities = Table<CatsLotteryLoader>().GetAllUnLockActivity();
    std::erase_if(OnShownLockedCatsLotActivities, [this](const std::string& id) { return IsActivityUnlock(id); });
    const auto byPage = [](const std::string& a, const std::string& b, bool byStart) {
        // The show index is negated so that a higher one comes first: 5 becomes -5 and precedes
        // -3. Ties go to the earlier start, for announced themes, and then to the smaller id,
        // compared as a number so that "9" precedes "10".
        const auto place = [byStart](const std::string& id) { return std::tuple(-Table<CatsLotteryLoader>().GetShowIndex(id), byStart ? Table<CatsLotteryLoader>().GetLotteryActivityStartTime(id) : 0, std::atoi(id.c_str())); };
        return place(a) < place(b);
    };
    std::sort(OnShownCatsLotActivities.begin(), OnShownCatsLotActivities.end(), [&](const auto& a, const auto& b) { return byPage(a, b, false); });
    std::sort(OnShownLockedCatsLotActivities.begin(), OnShownLockedCatsLotActivities.end(), [&](const auto& a, const auto& b) { return byPage(a, b, true); });
}

std::vector<std::string> CatsLotteryPlayerData::GetOnShownCatsLotActivities() const {
    std::vector<std::string> all = OnShownCatsLotActivities;
    all.insert(all.end(), OnShownLockedCatsLotActivities.begin(), OnShownLockedCatsLotActivities.end());
    return all;
}
bool CatsLotteryPlayerData::IsActivityUnlock(const std::string& activityId) const {
    return std::find(OnShownCatsLotActivities.begin(), OnShownCatsLotActivities.end(), activityId) != OnShownCatsLotActivities.end();
}
// Looks up by the kind of theme, so themes of one kind share their counts. A kind or guarantee not
// yet reported counts as 0.
int CatsLotteryPlayerData::CountOf(const Counts& counts, const std::string& activityId, int pityKey) const {
    const auto ofKind = counts.find(Table<CatsLotteryLoader>().GetActivityKind(activityId));
    if (ofKind == counts.end()) return 0;
    const auto count = ofKind->second.find(pityKey);
    return count == ofKind->second.end() ? 0 : count->second;
}
int CatsLotteryPlayerData::GetUnRepeatGuaranteedDataCount(const std::string& activityId) const {
    const auto found = dic_UnRepeatGuaranteedData.find(std::atoi(activityId.c_str()));
    return found == dic_UnRepeatGuaranteedData.end() ? 0 : found->second;
}

// --- draws ---

void CatsLotteryPlayerData::ReqCatLottery(const std::string& activityId, int times, Heard success, Heard fail) {
    // A theme that is not open is refused without asking the server. The caller still gets a reply
    // with a state, so its failure path needs no special case.
    if (!IsActivityUnlock(activityId)) {
        SceneManager::ShowCommonLineTip("进行中的活动不包含此活动！");
        return fail(Json::object({{"state", -3}}));
    }
    const auto change = [this](const Json& reply, int state) {
        if (state != 1) SceneManager::ShowCommonLineTip(WhyNoCat(state));
        // The copy has to come before the merge. If a count was 7 and the reply sets it to 0,
        // GetLotCount_PreLot still answers 7, which DemoteLotResult needs.
        dic_LotCount_PreLot = dic_LotCount;
        SetLotCount(reply);
        SetUnRepeatGuaranteedData(reply);
    };
    ReqForModule(this, Json::object({{"type", 2501}, {"activityId", activityId}, {"times", times}}), change, std::move(success), std::move(fail));
}
void CatsLotteryPlayerData::ReqCatExchange(const std::string& activityId, int catId, Heard success, Heard fail) {
    // Touches no state here beyond showing the tip; what the exchange brought is left to the
    // callers' `success`.
    const auto change = [](const Json&, int state) {
        if (state != 1) SceneManager::ShowCommonLineTip(WhyNoExchange(state));
    };
    ReqForModule(this, Json::object({{"type", 2502}, {"activityId", activityId}, {"catId", std::to_string(catId)}}), change, std::move(success), std::move(fail));
}

// Picks among the S cats, or among the R cats if no S is left, after taking out the guaranteed
// place. The index returned is a place in catIds, not a cat id. Without a candidate, or without a
// low cat for the theme, the result stays at -1 and 0.
CatsLotteryPlayerData::Demoted CatsLotteryPlayerData::DemoteLotResult(const std::string& activityId, const std::vector<int>& catIds) const {
    // The place in this draw, from 0, at which the guarantee falls due. With a guarantee at 10 and
    // 7 draws counted before, 10 - 7 - 1 = 2, the third cat. An overdue one is held at 0.
    const auto sure = [&](CatsLotteryLoader::PityKey key) { return std::max(0, Table<CatsLotteryLoader>().GetLotCount(key) - GetLotCount_PreLot(activityId, key) - 1); };
    const auto ofLevel = [&](CommonLevel level) {
        std::vector<int> places;
        for (std::size_t i = 0; i < catIds.size(); ++i)
            if (Table<CatsInfoLoader>().IsCatSR(catIds[i]) == level) places.push_back(static_cast<int>(i));
        return places;
    };
    std::vector<int> s = ofLevel(CommonLevel::S), r = ofLevel(CommonLevel::R);
    // At most one place is taken out: if an S stood at its guaranteed place, the R guarantee is
    // not looked at.
    if (std::erase(s, sure(CatsLotteryLoader::SureS)) == 0) std::erase(r, sure(CatsLotteryLoader::SureR));
    const std::vector<int>& candidates = s.empty() ? r : s;
    const int lowCat = candidates.empty() ? 0 : Table<CatsLotteryLoader>().GetDemoteCatId(activityId);
    if (lowCat == 0) return {};
    return {Random::Any(candidates), lowCat};
}

// --- history ---

void CatsLotteryPlayerData::LoadFirstPage_History(int historyType, OwnedCall<bool> loaded) {
    // With the list empty, page 1 starts exactly at its end, which is what LoadPage_History
    // demands before it asks.
    ls_LotHistoryData.clear();
    _historyTotalCount = 0;
    LoadPage_History(historyType, 1, std::move(loaded));
}
void CatsLotteryPlayerData::LoadPage_History(int historyType, int page, OwnedCall<bool> loaded) {
    // Pages have to come in order, as records are appended without a place of their own. Page 3
    // starts at 20 and is requested when exactly 20 records are known.
    const int start = (page - 1) * pageSize_LotHistory, known = static_cast<int>(ls_LotHistoryData.size());
    if (known != start) return loaded(known < start);
    // The start is remembered from the time of asking. If page 1 was asked for twice, the second
    // reply finds the list no longer empty and adds nothing twice.
    const auto change = [this, start](const Json& reply, int state) {
        if (state != 1) return Log::Warning("On_LotHistory::fail:" + std::to_string(state));
        if (static_cast<int>(ls_LotHistoryData.size()) != start) return;  // the list was opened anew meanwhile
        _historyTotalCount = reply["totalCount"].i32();
        for (const Json& record : reply["result"]) ls_LotHistoryData.emplace_back(record.str());
    };
    ReqForModule(this, Json::object({{"type", 2504}, {"hisType", historyType}, {"page", page}, {"pageSize", pageSize_LotHistory}}), change, this,
                 [loaded](const Json&) { loaded(true); }, [loaded](const Json&) { loaded(false); });
}
std::vector<CatLotteryHistoryNodeRef> CatsLotteryPlayerData::GetLotHistory_Page(int page) const {
    // Page 0 or less is held at start 0 before the cast to an unsigned number, then refused below.
    // With 23 records page 3 returns the last 3 and page 4 is empty.
    const std::size_t all = ls_LotHistoryData.size(), start = static_cast<std::size_t>(std::max(0, page - 1) * pageSize_LotHistory);
    if (page < 1 || start >= all) return {};
    return {ls_LotHistoryData.begin() + static_cast<std::ptrdiff_t>(start), ls_LotHistoryData.begin() + static_cast<std::ptrdiff_t>(std::min(all, start + pageSize_LotHistory))};
}
