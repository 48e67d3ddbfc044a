// What members do: they offer things, buy in the guild's shop, and talk.
#include <algorithm>

#include "core/ClientMessageConst.h"
#include "core/DateUtils.h"
#include "core/GameManager.h"
#include "core/GamePlayerData.h"
#include "core/JsonReaders.h"
#include "core/QEventSystem.h"
#include "core/SceneManager.h"
#include "game/deeds/TaskManager.h"
#include "game/guild/GuildPlayerData.h"
#include "game/items/CommonShowRewardMenu.h"
#include "game/items/RewardItem.h"
#include "game/messages/MessageManager.h"
#include "net/GameKbeManager.h"
#include "net/PlayerPrefabsUtil.h"

namespace {
constexpr const char *contributionDay = "RD_Contribution", *newestHeard = "GuildLastMessageTime";
// Text that holds no number counts as 0. That is never today, and older than any real message, so
// a fresh player gets the reminder and the first message is kept as newest.
std::int64_t Kept(const char* key) { return std::atoll(PlayerPrefabsUtil::GetPlayerData(key).c_str()); }
}  // namespace

// --- offerings ---

void GuildPlayerData::Req_Contribution(const std::string& itemId, Heard success, Heard fail) {
    Ask(Json::object({{"type", 5323}, {"itemId", itemId}}), {{-4, "今日奉纳分数已满"}, {-3, "道具不足"}, {-2, "未加入公会"}, {0, "奉纳失败"}}, [this](const Json& reply) {
        // The points must be taken before the old total is overwritten. If the player had 100 and
        // the reply says 130, 30 points were earned; today's sum and the guild's exp grow by these
        // 30, while the two totals are taken from the reply as they are.
        const int total = reply["userContribution"].i32(), points = total - guildState.userContribution;
        guildState.userContribution = total;
        guildState.weekContribution = reply["guildContribution"].i32();
        guildState.todayContribution += points;
        guildState.exp += points;
        // The member list holds its own copy of the player's week, so it is raised too, if the
        // player's row is loaded. The event goes out after all of this, so that screens read the
        // new numbers.
        if (const auto me = _spm_GridleMember.GetData_ById(Data<GamePlayerData>().GetPlayerID_Int())) me->weekContribution += points;
        QEventSystem::GetInstance().Send(ClientMessageConst::OnGuildContribution);
        PopUp<CommonShowRewardMenu>().DoShowAni(MyJsonUtils::ReadRewardItemList(reply, "rewardList"));
    }, success, fail);
}

// Once a day, until the player has looked.
void GuildPlayerData::CheckRD_Contribution() const {
    if (!DateUtils::IsToday(Kept(contributionDay))) MessageManager::GetInstance().AddRedDotMessageKey(RD_28("1"), 0);
}
// Stores the start of the current day, which keeps CheckRD_Contribution quiet until the day
// changes, and takes away a dot already shown.
void GuildPlayerData::CheckRemoveRD_Contribution() {
    PlayerPrefabsUtil::SavePlayerData(contributionDay, std::to_string(DateUtils::GetCurrDayStart()));
    MessageManager::GetInstance().RemoveRedDotMessageKey(RD_28("1"));
}

// --- the shop ---

void GuildPlayerData::Req_Exchange_Shop(const std::string& refId, int count, Bought success, Heard fail) {
    // A count below 1 is never sent. The caller's fail still runs, with an empty reply, so it must
    // not count on a state in it.
    if (count < 1) {
        SceneManager::ShowCommonMSGBox("操作异常", "尝试兑换" + std::to_string(count) + "份商品出错。兑换数量不正确！");
        return fail(Json());
    }
    const Heard refused(this, [fail](const Json& reply) {
        SceneManager::ShowCommonLineTip("兑换商品发生错误：" + std::to_string(reply["state"].i32()));
        fail(reply);
    });
    // No reasons are given, because refused shows the state's number itself before it passes the
    // reply on. The caller's success takes rewards rather than JSON, so it is called from here and
    // Ask gets none.
    Ask(Json::object({{"type", 5324}, {"refId", refId}, {"count", count}}), {}, [this, refId, success](const Json& reply) {
        // The reply carries the new total, so it replaces the old count instead of adding to it.
        // It is stored before success runs, so that cards redrawn there already show it.
        _shopItemBuyCount[refId] = reply["buyCount"].i32();
        success(MyJsonUtils::ReadRewardItemList(reply, "rewardList"));
    }, nullptr, refused);
}
int GuildPlayerData::GetShopItemBuyCount(const std::string& refId) const {
    const auto bought = _shopItemBuyCount.find(refId);
    return bought == _shopItemBuyCount.end() ? 0 : bought->second;
}

// --- talk ---

void GuildPlayerData::LoadTalk(const Owner& owner, std::function<void()> ready) {
    _spm_GuildMsg.LoadFirstPage(owner, [this, ready = std::move(ready)] {
        KeepNewest();
        ready();
    });
}
// The kept time only moves forward: with 1000 kept, a message from 990 changes nothing. An empty
// talk leaves it alone.
void GuildPlayerData::KeepNewest() const {
    const GuildMsgRef* newest = _spm_GuildMsg.Newest();
    if (newest && newest->msgTime > Kept(newestHeard)) PlayerPrefabsUtil::SavePlayerData(newestHeard, std::to_string(newest->msgTime));
}

// Counts remembered sends less than ten seconds from now, in either direction, since now and the
// reply's times may come from clocks that differ a little. After sends at 100, 103 and 108, a
// fourth is refused at 109 and allowed at 110, when the first is exactly ten seconds away.
bool GuildPlayerData::CanSendMsg_Time(std::int64_t now) const {
    constexpr std::int64_t SendTimeChecker_Space = 10, SendTimeChecker_Count = 3;
    return std::count_if(_ls_SendMsgTime.begin(), _ls_SendMsgTime.end(), [now](std::int64_t sent) { return std::abs(now - sent) < SendTimeChecker_Space; }) < SendTimeChecker_Count;
}

void GuildPlayerData::Req_SendMsg(const std::string& text, Heard success, Heard fail) {
    constexpr std::size_t remembered = 3;
    if (!CanSendMsg_Time(DateUtils::GetNowTimeUnix())) return SceneManager::ShowCommonLineTip("发送频率过快请稍后重试");
    const std::string me = GetMyInfo();
    // The caller hears of the success first, then the event tells the other listeners.
    const Heard sent(this, [success](const Json& reply) {
        success(reply);
        QEventSystem::GetInstance().Send(ClientMessageConst::Key_5395_On_AddGuildMsg, reply);
    });
    Ask(Json::object({{"type", 5331}, {"myInfo", me}, {"msg", text}}), {{-3, "发送内容为空"}, {-2, "未加入公会"}, {0, "发送消息失败"}}, [this, text, me](const Json& reply) {
        const int id = Data<GamePlayerData>().GetPlayerID_Int();
        // The message is put together here from the text and sender that were sent, with the id
        // and time from the reply, so it takes the same constructor as messages from others.
        _spm_GuildMsg.Add(GuildMsgRef(Json::object({{"msgId", reply["msgId"]}, {"msgUser", id}, {"userInfo", me}, {"msg", text}, {"msgTime", reply["msgTime"]}})));
        KeepNewest();
        // The oldest goes first. As many times must be remembered as CanSendMsg_Time allows sends,
        // or its limit could never be reached. A refused message never gets here and so doesn't
        // count.
        if (_ls_SendMsgTime.size() >= remembered) _ls_SendMsgTime.erase(_ls_SendMsgTime.begin());
        _ls_SendMsgTime.push_back(reply["msgTime"].i64());
    }, sent, fail);
}

void GuildPlayerData::On_ReciveGuildMsg(const Json& message) {
    _spm_GuildMsg.Add(GuildMsgRef(message));
    KeepNewest();
    // The key holds the message's id, so different ids get their own dots; ClearUnReadMsgCount
    // removes the whole type at once.
    MessageManager::GetInstance().AddRedDotMessageKey(RD_30(std::to_string(message["msgId"].i32())), 0);
    QEventSystem::GetInstance().Send(ClientMessageConst::Key_5396_On_AddGuildMsg, message);
}
void GuildPlayerData::ClearUnReadMsgCount() {
    if (MessageManager::GetInstance().CheckRedDotMessageType("RD_30")) MessageManager::GetInstance().RemoveRedDot_MessageType("RD_30");
}
