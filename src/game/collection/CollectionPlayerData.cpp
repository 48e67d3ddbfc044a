/*
 * Works out how complete each suit of cats is, keeps a record of the mission chests already
 * received, and claims chests from the server. ReqAllRoomList replaces the record as a whole and
 * ReceiveAwd marks a single chest in it; after either succeeds, CheckRD brings the red dots in
 * line. StateOf joins two sources: progress, counted afresh from the player's cats, and the
 * received marks in the record. The chapter percentages are computed on demand and not stored.
 */
#include "game/collection/CollectionPlayerData.h"

#include <algorithm>

#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"
#include "core/SceneManager.h"
#include "game/cats/PlayerCatsData.h"
#include "game/collect/chest/ChestEventData.h"
#include "game/collection/CollectionLoader.h"
#include "game/guests/CustomLoader.h"
#include "game/guests/GuestPlayerData.h"
#include "game/messages/MessageManager.h"
#include "game/story/StoryLinesLoader.h"
#include "net/ModuleRequest.h"

namespace {
const char* WhyNot(int state) {
    switch (state) {
        case -2: return "这个目标还没有完成哦~";
        case -3: return "这个宝箱已经领过啦~";
        default: return "领取失败，请稍后再试~";
    }
}
// Integer division rounds down, so 2 of 3 gives 66 and 100 is not reached before part equals all.
// A total of zero gives 0 instead of a division by zero.
int Percent(int part, int all) { return all > 0 ? part * 100 / all : 0; }
}  // namespace

SuitProgress::SuitProgress(const std::vector<int>& cats) {
    const PlayerCatsData& mine = Data<PlayerCatsData>();
    // Cats beyond the fifth are ignored. A suit with fewer than five cannot bring a count to five,
    // so IsDone stays false for it.
    for (std::size_t i = 0; i < std::min(size, cats.size()); ++i) {
        owned.push_back(mine.CheckCat(cats[i]));
        const ACatTempData& cat = mine.GetCatTempData(cats[i]);
        counts[0] += owned.back();
        // A bool adds 0 or 1, and both further counts demand ownership, so neither can exceed
        // counts[0].
        counts[1] += owned.back() && cat.closenessLv >= closeness;
        counts[2] += owned.back() && cat.catStar >= PlayerCatsData::MaxStar;
    }
}
// Five cats owned, two of them close and none with full stars make 7 of 15, which is 46.
int SuitProgress::GetPercent() const { return Percent(counts[0] + counts[1] + counts[2], missions * static_cast<int>(size)); }

void CollectionPlayerData::ReqAllRoomList() {
    const auto change = [this](const Json& reply, int state) {
        // After a failed reply the previous record stays as it was.
        if (state != 1) return;
        _SuitChestDic.clear();
        MyJsonUtils::EachRecord(reply["suitsState"], [this](const Json& record) {  // "12#1_0_0"
            const std::vector<std::string> fields = MyStringUtil::Split(record.str(), '#');
            _SuitChestDic[MyJsonUtils::ParseInt(fields.at(0))] = MyStringUtil::SplitString2Int(fields.at(1), '_');
        });
        CheckRD();
    };
    ReqForModule(this, Json::object({{"type", 3301}}), change, this, nullptr, nullptr, false);
}

void CollectionPlayerData::ReqAssignRoomList(const std::vector<int>& suitIds, OwnedCall<const Json&> answered) const {
    ReqForModule(this, Json::object({{"type", 3302}, {"SuitId", MyJsonUtils::GetServerJsonArrayFromList(suitIds)}}), nullptr, answered, answered);
}

CollectionPlayerData::ChestState CollectionPlayerData::StateOf(int suitId, int mission) const {
    const SuitConfig* suit = Table<CollectionLoader>().GetHotelPageInfo(suitId);
    // Progress is asked first: an unknown suit or an unfinished mission is Closed whatever the
    // record says.
    if (!suit || !SuitProgress(suit->catsData).IsDone(mission)) return ChestState::Closed;
    const auto chests = _SuitChestDic.find(suitId);
    const auto place = static_cast<std::size_t>(mission);
    // A suit without a record, or with one too short for this mission, counts as not yet received.
    return chests != _SuitChestDic.end() && place < chests->second.size() && chests->second[place] != 0 ? ChestState::Received : ChestState::Ready;
}

void CollectionPlayerData::ReceiveAwd(int suitId, int mission, OwnedCall<> received, OwnedCall<> fail) {
    const auto change = [this, suitId, mission](const Json&, int state) {
        if (state != 1) return SceneManager::ShowCommonLineTip(WhyNot(state));
        std::vector<int>& chests = _SuitChestDic[suitId];
        // A suit without a record gets an empty list from the line above; resizing fills it with
        // zeros, so the index below is valid.
        chests.resize(SuitProgress::missions);
        chests[mission] = 1;
        CheckRD();
    };
    // Missions count from 0 here but from 1 in the request: mission 0 of suit 12 is sent as
    // "12#1_1".
    ReqForModule(this, Json::object({{"type", 3303}, {"rwdId", std::to_string(suitId) + "#1_" + std::to_string(mission + 1)}}), change, this,
                 [received](const Json&) { received(); }, [fail](const Json&) { fail(); });
}

void CollectionPlayerData::CheckRD() const {
    MessageManager& messages = MessageManager::GetInstance();
    for (const auto& [id, suit] : Table<CollectionLoader>().GetSuitData())
        for (int mission = 0; mission < SuitProgress::missions; ++mission) {
            const RD_33 dot(id, mission);
            const bool isReady = StateOf(id, mission) == ChestState::Ready;
            if (isReady == messages.CheckRedDotMessageKey(dot)) continue;
            messages.Set(dot, isReady);
        }
}

int CollectionPlayerData::GetCollectionProcess_Hotel() {
    const auto& suits = Table<CollectionLoader>().GetSuitData();
    int sum = 0;
    for (const auto& [id, suit] : suits) sum += SuitProgress(suit.catsData).GetPercent();
    // The mean is taken over percentages already rounded down, and is rounded down again: suits at
    // 46 and 33 give 39.
    return suits.Empty() ? 0 : sum / static_cast<int>(suits.Size());
}
int CollectionPlayerData::GetCollectionProcess_Guest() { return Percent(Data<GuestPlayerData>().GetUnlockCount(), Table<CustomLoader>().GetCustomCount()); }
int CollectionPlayerData::GetCollectionProcess_Event() { return Percent(Data<ChestEventPlayerData>().GetEventId(), Table<ChestEventLoader>().GetCount()); }
int CollectionPlayerData::GetCollectionProcess_Story() { return static_cast<int>(Table<StoryLinesLoader>().GetStoryCollectPercent()); }
