/*
 * Keeps the server's state of the reward pools and sends the requests that change it. Replies go
 * through the OnReqType methods, which refuse a negative state with a tip and otherwise update
 * allServerDataDic. The full state has to arrive first, since it creates a pool's entry; later
 * replies for goods, cat or reward change an entry that exists. Changed is raised after the goods
 * are written, so listeners can read the new state through Find.
 */
#include "game/activity/shop/CommonRewardPoolPlayerData.h"

#include <cstdlib>

#include "core/GameManager.h"
#include "core/SceneManager.h"
#include "game/items/ItemPlayerData.h"
#include "game/items/Purchase.h"
#include "net/GameKbeManager.h"
#include "net/ModuleRequest.h"

namespace {
Json Request(int type, int pool) { return Json::object({{"type", type}, {"rewardPoolID", pool}}); }
void Refused(const char* what, int state) { SceneManager::ShowCommonLineTip(what + std::to_string(state)); }
}  // namespace

// For "2#3" atoi stops at the '#' and gives type 2, and the rest after it gives index 3. Without a
// '#', find returns npos, npos + 1 wraps to 0, and the same number is read for both.
CommonRewardPoolServerRwdData::CommonRewardPoolServerRwdData(const std::string& slot)
    : rwdType(static_cast<TurntableTileType>(std::atoi(slot.c_str()))), index(std::atoi(slot.substr(slot.find('#') + 1).c_str())) {}
// Writes the form the constructor reads. RewardPoolShop uses it as the key to match the reply's
// "getRwd", so both sides must keep the same format.
std::string CommonRewardPoolServerRwdData::GetDataStr() const { return std::to_string(static_cast<int>(rwdType)) + "#" + std::to_string(index); }

void CommonRewardPoolServerData::ResetReward(const Json& reply) {
    rwdList.clear();
    // A won tile comes as an empty string and stays in the list as an empty optional, so the
    // others keep their places: "1#4", "", "2#3" give three entries, and the last still belongs to
    // the third slot.
    for (const Json& slot : reply["rwdList"]) rwdList.push_back(slot.str().empty() ? std::nullopt : std::optional(CommonRewardPoolServerRwdData(slot.str())));
}

const CommonRewardPoolServerData* CommonRewardPoolPlayerData::Find(int pool) const {
    const auto found = allServerDataDic.find(pool);
    // The pointer leads into the map. Adding other pools leaves it valid; InitData, which clears
    // the map, doesn't.
    return found == allServerDataDic.end() ? nullptr : &found->second;
}
void CommonRewardPoolPlayerData::ReconnectionRead(const Json&) {
    for (const auto& [pool, state] : allServerDataDic) ReqForModule(this, Request(5901, pool), [this](const Json& reply, int) { OnReqType_1(reply); }, this, nullptr, nullptr, false);
}

void CommonRewardPoolPlayerData::GetRewardPoolServerData(int pool, const Answer& answer) {
    // The answer can run twice, first with the stored state and then with the server's, so it must
    // bear repeating. If the request fails, the second answer is null even though a state was
    // known.
    if (const auto* known = Find(pool)) answer(known);
    ReqType_1(pool, this, [this, pool, answer](const Json&) {
        if (!Find(pool)) SceneManager::ShowCommonLineTip("通用奖励池数据::服务器不存在对应的奖池数据 poolID:" + std::to_string(pool));
        answer(Find(pool));
    }, [answer](const Json&) { answer(nullptr); });
}

void CommonRewardPoolPlayerData::ReqType_1(int pool, const Owner& owner, ReplyCall success, ReplyCall fail) {
    ReqForModule(this, Request(5901, pool), [this](const Json& reply, int) { OnReqType_1(reply); }, owner, std::move(success), std::move(fail));
}
void CommonRewardPoolPlayerData::ReqType_2(int pool, const Owner& owner, ReplyCall success, ReplyCall fail) {
    ReqForModule(this, Request(5902, pool), [this](const Json& reply, int) { OnReqType_2(reply); }, owner, std::move(success), std::move(fail));
}
void CommonRewardPoolPlayerData::ReqType_3(int pool, int cat, const Owner& owner, ReplyCall success, ReplyCall fail) {
    ReqForModule(this, Request(5903, pool).set("catID", cat), [this](const Json& reply, int) { OnReqType_3(reply); }, owner, std::move(success), std::move(fail));
}
void CommonRewardPoolPlayerData::ReqType_4(int pool, const std::string& ticket, const Owner& owner, ReplyCall success, ReplyCall fail) {
    // Wraps a callback so that the reply is stored before the caller hears of it. Success and
    // failure both pass through OnReqType_4, which shows the tip for a negative state.
    const auto hear = [this](const OwnedCall<const Json&>& then) {
        return [this, then](const Json& reply) {
            OnReqType_4(reply);
            then(reply);
        };
    };
    Purchase(ticket, 1, ItemUsage::Adventure, this, [&] {
        return ItemPlayerData::Entries{GameKbeManager::GetInstance().ReqMergetMessage(Request(5904, pool), this, hear({owner, std::move(success)}), hear({owner, std::move(fail)}))};
    });
}

void CommonRewardPoolPlayerData::OnReqType_1(const Json& reply) {
    if (reply["state"].i32() < 0) return Refused("通用奖励池数据::请求获得一个奖励池数据数据失败 code:", reply["state"].i32());
    // The [] creates the entry on first contact. OnReqType_2 ignores pools it can't find, so this
    // must come before the call that fills in the rank and the goods.
    CommonRewardPoolServerData& state = allServerDataDic[reply["rewardPoolID"].i32()];
    state.rewardPoolID = reply["rewardPoolID"].i32();
    state.curCatID = reply["curCatID"].i32();
    OnReqType_2(reply);
}
void CommonRewardPoolPlayerData::OnReqType_2(const Json& reply) {
    if (reply["state"].i32() < 0) return Refused("通用奖励池数据::请求刷新失败 code:", reply["state"].i32());
    const auto state = allServerDataDic.find(reply["rewardPoolID"].i32());
    if (state == allServerDataDic.end()) return;
    state->second.refreshCount = reply["refreshCount"].i32();
    state->second.commonRewardPoolType = static_cast<CommonRewardPoolType>(reply["shopRank"].i32());
    state->second.ResetReward(reply);
    Changed.Raise();
}
void CommonRewardPoolPlayerData::OnReqType_3(const Json& reply) {
    if (reply["state"].i32() < 0) return Refused("通用奖励池数据::请求配置猫失败 code:", reply["state"].i32());
    // Changed isn't raised for a new cat; whoever sent the request learns of it through the
    // success callback.
    if (const auto state = allServerDataDic.find(reply["rewardPoolID"].i32()); state != allServerDataDic.end()) state->second.curCatID = reply["curCatID"].i32();
}
void CommonRewardPoolPlayerData::OnReqType_4(const Json& reply) {
    if (reply["state"].i32() < 0) return Refused("通用奖励池数据::请求领取奖励 code:", reply["state"].i32());
    if (const auto state = allServerDataDic.find(reply["rewardPoolID"].i32()); state != allServerDataDic.end()) state->second.ResetReward(reply);
    Changed.Raise();
}
