/*
 * Keeps the player's gold, snapper and crystal and the two ticket values, first read from a
 * snapshot and then changed by replies. Requests leave the purse as it is: the answer comes as an
 * event to ReceveMsg(), which overwrites the stored totals and, for money, announces them through
 * OnModifySuccess(). InitData() has to register those events first. The time of the last ticket
 * refill differs, as ReqUpdateTicketTime() moves it before the reply.
 */
#include "game/items/CurrencyPlayerData.h"

#include <algorithm>

#include "core/ClientMessageConst.h"
#include "core/GameManager.h"
#include "core/GameTimeManager.h"
#include "core/JsonReaders.h"
#include "core/QEventSystem.h"
#include "game/items/AutoRestoreManager.h"
#include "lib/Log.h"
#include "net/GameKbeManager.h"

namespace {
constexpr int CurrencyModify = 2001, Key_CurrencyExchange = 2002, TicketUpdateTime = 3001, TicketMaxLvUp = 3002;
}

void CurrencyPlayerData::InitData() {
    // One handler takes all four and tells them apart by the key, so a new reply event needs a
    // place in this list and a case in ReceveMsg().
    for (const int event : {CurrencyModify, Key_CurrencyExchange, TicketUpdateTime, TicketMaxLvUp})
        QEventSystem::GetInstance().Register(event, this, [this](int key, const Json& reply) { ReceveMsg(key, reply); });
}

void CurrencyPlayerData::ToRead(const Json& snapshot) {
    const Json& purse = snapshot["currencyPlayerData"];
    // Zeroes come first, so that a read that throws leaves its kind and those after it at 0, not
    // at amounts from an earlier snapshot: if snapper fails, gold is new, snapper and crystal are
    // 0.
    allCurrencyDict = {{CurrencyKind::Gold, 0}, {CurrencyKind::Snapper, 0}, {CurrencyKind::Crystal, 0}};
    try {
        SetupCurrency(CurrencyKind::Gold, MyJsonUtils::readInt(purse, "gold"));
        SetupCurrency(CurrencyKind::Snapper, MyJsonUtils::readInt(purse, "snapper"));
        SetupCurrency(CurrencyKind::Crystal, MyJsonUtils::readInt(purse, "crystal"));
    } catch (const std::exception&) {
        Log::Warning("CurrencyPlayerData::ToRead====NO money DATA!!!");
    }
    // Without ticketData both ticket values stay as they were, at the start 50 and 0.
    if (const Json* tickets = snapshot["restorePlayerData"].find("ticketData")) {
        ticketMaxCount = MyJsonUtils::readInt(*tickets, "maxTicket");
        ticketLastDealTime = std::min(MyJsonUtils::readLong(*tickets, "lastUpdateTime"), GameTimeManager::Now());  // the clock may have been set back
    }
}

void CurrencyPlayerData::InitOver() {
    if (auto* refill = FindManager<AutoRestoreManager>()) refill->InitData();
}

int CurrencyPlayerData::GetCurrency(CurrencyKind kind) const {
    const auto found = allCurrencyDict.find(kind);
    return found == allCurrencyDict.end() ? 0 : found->second;
}
// Counted in 64 bits: with 320 in the purse, a cost of 500 lacks 180 and a cost of 300 lacks 0.
std::int64_t CurrencyPlayerData::GetLackCurrency(CurrencyKind kind, std::int64_t cost) const { return std::max<std::int64_t>(0, cost - GetCurrency(kind)); }

MergetMessageData* CurrencyPlayerData::ModifyCurrency(CurrencyKind kind, int num, const Owner& owner, ReplyCall success, ReplyCall fail, bool isMergetMessage,
                                                      bool isShowUpMenu) {
    return GameKbeManager::GetInstance().ReqMsg(Json::object({{"type", 1}, {"currencyType", static_cast<int>(kind)}, {"number", num}}), isMergetMessage, owner,
                                                std::move(success), std::move(fail), isShowUpMenu);
}
MergetMessageData* CurrencyPlayerData::AddCurrency(CurrencyKind kind, int num, const Owner& owner, ReplyCall success, ReplyCall fail, bool isMergetMessage,
                                                   bool isShowUpMenu) {
    // For 0 the result is null and neither callback runs, so a caller can't wait for an answer.
    return num ? ModifyCurrency(kind, num, owner, std::move(success), std::move(fail), isMergetMessage, isShowUpMenu) : nullptr;
}
MergetMessageData* CurrencyPlayerData::ReduceCurrency(CurrencyKind kind, int num, const Owner& owner, ReplyCall success, ReplyCall fail, bool isMergetMessage,
                                                      bool isShowUpMenu) {
    // The cost is passed as a positive number and its sign is turned here: 30 goes out as -30.
    return num ? ModifyCurrency(kind, -num, owner, std::move(success), std::move(fail), isMergetMessage, isShowUpMenu) : nullptr;
}
void CurrencyPlayerData::ReqCurrencyExchange(int num, const Owner& owner, ReplyCall success, ReplyCall fail) {
    GameKbeManager::GetInstance().ReqCommonMsgWithKey(Json::object({{"type", 2}, {"number", num}}), owner, std::move(success), std::move(fail));
}

MergetMessageData* CurrencyPlayerData::ReqUpdateTicketTime(std::int64_t newTime, const Owner& owner, ReplyCall success, ReplyCall fail, bool isMergetMessage) {
    // The time may only move forward: with 1000 stored, 900 is refused through fail, while 1000
    // and 1100 go out. -1 skips the check and sends the stored value.
    if (newTime != -1 && newTime < ticketLastDealTime) {
        Log::Warning("新的车票自动恢复时间小于当前值!");
        if (fail) fail(Json::object());
        return nullptr;
    }
    if (newTime != -1) ticketLastDealTime = newTime;  // before the reply: the next refill counts from here
    return GameKbeManager::GetInstance().ReqMsg(Json::object({{"type", 1001}, {"lastUpdateTime", ticketLastDealTime}}), isMergetMessage, owner, std::move(success),
                                                std::move(fail), false);
}
void CurrencyPlayerData::ReqModifyTicketMaxCount(int modifyNum, const Owner& owner, ReplyCall success, ReplyCall fail) {
    GameKbeManager::GetInstance().ReqCommonMsgWithKey(Json::object({{"type", 1002}, {"number", modifyNum}}), owner, std::move(success), std::move(fail));
}

void CurrencyPlayerData::OnCurrencyModify_Client(const Json& reply) { ReceveMsg(CurrencyModify, reply); }

void CurrencyPlayerData::ReceveMsg(int event, const Json& reply) {
    // Any state but 1 leaves totals and ticket values untouched and announces nothing.
    if (const int state = reply["state"].i32(); state != 1) return Log::Warning("CurrencyPlayerData::ReceiveMsg , state = " + std::to_string(state) + ", fail!");
    switch (event) {
        case CurrencyModify:
            // The number in the reply is the new total, not the change that ModifyCurrency() sent,
            // so it replaces the stored amount.
            SetupCurrency(MyJsonUtils::ReadEnum<CurrencyKind>(reply, "currencyType"), MyJsonUtils::readInt(reply, "number"));
            return OnModifySuccess();
        case Key_CurrencyExchange:
            // Both totals are set before the one announcement, so that its listeners find them in
            // step.
            SetupCurrency(CurrencyKind::Crystal, MyJsonUtils::readInt(reply, "crystal"));
            SetupCurrency(CurrencyKind::Snapper, MyJsonUtils::readInt(reply, "snapper"));
            return OnModifySuccess();
        case TicketUpdateTime: ticketLastDealTime = MyJsonUtils::readLong(reply, "lastUpdateTime"); return;
        case TicketMaxLvUp: ticketMaxCount = MyJsonUtils::readInt(reply, "maxTicket"); return;
    }
}

void CurrencyPlayerData::OnModifySuccess() {
    QEventSystem::GetInstance().Send(ClientMessageConst::currencyModifySuccess);
    ModifySuccess.Raise();
    QEventSystem::GetInstance().Send(ClientMessageConst::RefreshCurrencyUI);
}
