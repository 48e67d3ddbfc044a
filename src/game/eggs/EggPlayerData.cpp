/*
 * Mirrors the server's view of the nest and of the stroked eggs in the bag, and keeps the red dot
 * in step with it. Snapshots and successful replies both go through SetNest, and Changed is raised
 * only after the nest and the list are up to date, so listeners can read them at once. Fresh eggs
 * are not in the list: they exist only as counts in the item data, and AllInBag works them out.
 * Refused requests change nothing here and only show a tip.
 */
#include "game/eggs/EggPlayerData.h"

#include <algorithm>

#include "core/DateUtils.h"
#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"
#include "core/SceneManager.h"
#include "game/items/AdvBonusLoader.h"
#include "game/items/ItemPlayerData.h"
#include "game/messages/MessageManager.h"
#include "lib/Log.h"
#include "net/ModuleRequest.h"

namespace {
// Null for an unknown id as well as for an item that is no egg.
const EggItem* Kind(const std::string& eggId) { return dynamic_cast<const EggItem*>(Table<AdvBonusLoader>().Find(eggId)); }

std::optional<ModifiedEgg> ReadStroked(const std::string& record) {  // "9_1#2"; nothing for a fresh one
    const std::vector<std::string> fields = MyStringUtil::Split(record, '#');
    // Zero strokes count as fresh, since AllInBag would otherwise have to tell such records from
    // the eggs it adds itself.
    if (fields.size() < 2 || !Kind(fields[0]) || MyJsonUtils::ParseInt(fields[1]) == 0) return std::nullopt;
    return ModifiedEgg{fields[0], MyJsonUtils::ParseInt(fields[1])};
}

std::string WhyNotInNest(int state) {
    switch (state) {
        case -13: return "已经加速过了！";
        case -12: return "想要加速的蛋蛋和孵化中的蛋蛋似乎对不上？";
        case -11: return "金枪鱼（或道具）不够啦！";
        case -4: return "抚摸的蛋蛋和孵化中的蛋蛋似乎对不上？";
        case -3: return "时间还没到哦！蛋蛋还没做好准备呢~";
        case -2: return "目标蛋不存在！";
        default: return "操作失败！state: " + std::to_string(state);
    }
}
// The two requests number their refusals differently: -4 means too early here, but a wrong egg in
// WhyNotInNest. The lists can't be merged.
std::string WhyNotStroked(int state) {
    switch (state) {
        case -4: return "时间还没到哦！蛋蛋还没做好准备呢~";
        case -3: return "正在孵化中的蛋蛋不存在？";
        case -2: return "想要抚摸的蛋蛋和孵化中的蛋蛋似乎对不上？";
        default: return "操作失败！state: " + std::to_string(state);
    }
}
}  // namespace

int Egg::GetNeedTouchCountLeft() const { return eggInfo->needTouch - touchCount; }
std::int64_t Egg::GetNextTouchTime() const { return roundStartTime + eggInfo->intervalTime; }
// The due second itself still counts as waiting: a round from 1000 with an interval of 600 wants a
// stroke from 1601 on.
bool Egg::WantsTouch() const { return DateUtils::GetNowTimeUnix() > GetNextTouchTime(); }
int ModifiedEgg::GetNeedTouchTimes() const {
    const EggItem* egg = Kind(eggId);
    return (egg ? egg->needTouch : 0) - touchCount;
}

void EggPlayerData::InitData() {
    // The bag may get its first egg while the nest is empty, so each change of items asks for the
    // dot again.
    Data<ItemPlayerData>().ModifySuccess.Add(this, [this] { CheckRD_NestEmpty(); });
}

void EggPlayerData::ToRead(const Json& snapshot) {
    const Json& mine = snapshot["eggPlayerData"];
    // Emptied first, because a snapshot without an egg in the nest never reaches SetNest.
    nest_.reset();
    _modifiedEggs.clear();
    for (const Json& egg : mine["onSpawnEggs"]) SetNest(egg);
    for (const Json& record : mine["ModifiedEgg"])
        if (const auto egg = ReadStroked(record.str())) _modifiedEggs.push_back(*egg);
    Changed.Raise();
}

// The dot comes back when the next stroke is due.
void EggPlayerData::SetNest(const Json& egg) {
    const EggItem* info = Kind(egg["eggId"].str());
    // An unknown kind leaves nest and dot as they were. This keeps eggInfo non-null whenever nest_
    // has a value, and the code that reads it relies on that.
    if (!info) return Log::Warning("EggPlayerData: there is no egg " + egg["eggId"].str());
    nest_ = Egg{info, MyJsonUtils::readLong(egg, "roundStartTime"), MyJsonUtils::readInt(egg, "touchCount")};
    // The old entry carries the time of the previous round, so it goes before the new one is
    // added.
    MessageManager::GetInstance().RemoveRedDotMessageKey(RD_6());
    MessageManager::GetInstance().AddRedDotMessageKey(RD_6(), nest_->GetNextTouchTime());
}

void EggPlayerData::CheckRD_NestEmpty() const {
    MessageManager& messages = MessageManager::GetInstance();
    // Runs on each change of the bag, so it first looks whether the dot is already there. Time 0
    // means there is nothing to wait for.
    if (!nest_ && Data<ItemPlayerData>().GetItemAmount_Type(ItemType::Egg) > 0 && !messages.CheckRedDotMessageKey(RD_6())) messages.AddRedDotMessageKey(RD_6(), 0);
}

std::vector<ModifiedEgg> EggPlayerData::GetSortedModifiedEggs() const {
    std::vector<ModifiedEgg> eggs = _modifiedEggs;
    std::sort(eggs.begin(), eggs.end(), [](const ModifiedEgg& a, const ModifiedEgg& b) { return a.GetNeedTouchTimes() < b.GetNeedTouchTimes(); });
    return eggs;
}
std::vector<ModifiedEgg> EggPlayerData::AllInBag() const {
    std::vector<ModifiedEgg> eggs = _modifiedEggs;
    if (const auto* counts = Data<ItemPlayerData>().GetItemDict(ItemType::Egg))
        for (const auto& [id, count] : *counts) {
            // The bag's count includes the stroked eggs: with 5 of a kind and 2 of them stroked, 3
            // fresh ones are added. The floor of 0 matters when the two lists disagree, as a
            // negative number would turn into a huge size.
            const auto stroked = std::count_if(_modifiedEggs.begin(), _modifiedEggs.end(), [&id = id](const ModifiedEgg& egg) { return egg.eggId == id; });
            if (Kind(id)) eggs.insert(eggs.end(), static_cast<std::size_t>(std::max<std::ptrdiff_t>(0, count - stroked)), ModifiedEgg{id, 0});
        }
    std::sort(eggs.begin(), eggs.end(), [](const ModifiedEgg& a, const ModifiedEgg& b) { return a.GetNeedTouchTimes() < b.GetNeedTouchTimes(); });
    return eggs;
}

void EggPlayerData::ReqSpawnAnEgg(const ModifiedEgg& egg, OwnedCall<const Json&> success, OwnedCall<const Json&> fail) {
    // The egg is captured as a copy, because the caller's may be gone when the reply comes.
    const auto change = [this, egg](const Json& reply, int state) {
        if (state != 1) return SceneManager::ShowCommonLineTip(WhyNotInNest(state));
        // Takes out a single record even if several are equal. A fresh egg has no record, so
        // nothing is erased for it.
        if (const auto chosen = std::find(_modifiedEggs.begin(), _modifiedEggs.end(), egg); chosen != _modifiedEggs.end()) _modifiedEggs.erase(chosen);
        // The egg that had to leave the nest comes back as a record only if it was stroked; a
        // fresh one shows up through the bag's count.
        if (const auto replaced = ReadStroked(reply["replacedEgg"].str())) _modifiedEggs.push_back(*replaced);
        SetNest(reply["aimEgg"]);
        Changed.Raise();
    };
    ReqForModule(this, Json::object({{"type", 2701}, {"eggId", egg.eggId}, {"touchCount", egg.touchCount}}), change, std::move(success), std::move(fail));
}

void EggPlayerData::Req_TouchEgg(OwnedCall<const Json&> success, OwnedCall<const Json&> fail) {
    // With an empty nest nothing is sent and neither callback is called.
    if (!nest_) return;
    const auto change = [this](const Json& reply, int state) {
        if (state != 1) return SceneManager::ShowCommonLineTip(WhyNotStroked(state));
        if (reply["isFinish"].i32() == 1) {
            // The order counts: CheckRD_NestEmpty adds a dot only when the nest is empty and no
            // dot is set, so both the egg and its old entry must be gone before.
            nest_.reset();
            MessageManager::GetInstance().RemoveRedDotMessageKey(RD_6());
            CheckRD_NestEmpty();
        } else {
            SetNest(reply["aimEgg"]);
        }
        Changed.Raise();
    };
    ReqForModule(this, Json::object({{"type", 2702}, {"eggId", nest_->eggInfo->itemID}}), change, std::move(success), std::move(fail));
}
