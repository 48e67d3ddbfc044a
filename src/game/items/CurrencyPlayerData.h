// The player's gold, crystal and snapper, and what the server keeps for the refill of tickets. The server owns the amounts: they
// change when its reply has come.
#pragma once
#include <cstdint>
#include <map>
#include <string>

#include "core/Const.h"
#include "lib/Signal.h"
#include "net/PlayerDataManager.h"
#include "net/ReplyCall.h"

namespace CurrencyKindConfig {
constexpr const char* GetItemId(CurrencyKind kind) { return kind == CurrencyKind::Gold ? Const::GoldId : kind == CurrencyKind::Crystal ? Const::CrystalId : Const::SnapperId; }
}

class CurrencyPlayerData : public PlayerData {
public:
    static constexpr PlayerDataKind kind = PlayerDataKind::Currency;
    std::string GetPlayerDataKey() const override { return Const::Player_Prefs_Key_Currency; }
    void InitData() override;
    void ToRead(const Json& snapshot) override;
    void InitOver() override;                          // the refill begins
    void ReconnectionRead(const Json& snapshot) override {
        ToRead(snapshot);
        OnModifySuccess();
    }

    int GetCurrency(CurrencyKind kind) const;
    bool IsEnoughCurrency(CurrencyKind kind, std::int64_t num) const { return GetCurrency(kind) >= num; }
    std::int64_t GetLackCurrency(CurrencyKind kind, std::int64_t cost) const;
    void SetupCurrency(CurrencyKind kind, int num) { allCurrencyDict[kind] = num; }

    // `num` is the change. Nothing is sent for a gain or a cost of 0. Each gives the entry of the batch when it went into one.
    MergetMessageData* ModifyCurrency(CurrencyKind kind, int num, const Owner& owner, ReplyCall success = nullptr, ReplyCall fail = nullptr, bool isMergetMessage = false,
                                      bool isShowUpMenu = true);
    MergetMessageData* AddCurrency(CurrencyKind kind, int num, const Owner& owner, ReplyCall success = nullptr, ReplyCall fail = nullptr, bool isMergetMessage = false,
                                   bool isShowUpMenu = true);
    MergetMessageData* ReduceCurrency(CurrencyKind kind, int num, const Owner& owner, ReplyCall success = nullptr, ReplyCall fail = nullptr, bool isMergetMessage = false,
                                      bool isShowUpMenu = true);
    void ReqCurrencyExchange(int num, const Owner& owner, ReplyCall success = nullptr, ReplyCall fail = nullptr);  // crystal into snapper
    MergetMessageData* ReqUpdateTicketTime(std::int64_t newTime, const Owner& owner, ReplyCall success = nullptr, ReplyCall fail = nullptr,
                                           bool isMergetMessage = false);  // -1: as it is
    void ReqModifyTicketMaxCount(int modifyNum, const Owner& owner, ReplyCall success = nullptr, ReplyCall fail = nullptr);

    void OnCurrencyModify_Client(const Json& reply);   // a total that another module's reply carried
    void DoAfterCurrencyModify() { OnModifySuccess(); }

    Signal<> ModifySuccess;                            // after each change of the totals
    int ticketMaxCount = 50;
    std::int64_t ticketLastDealTime = 0;               // tickets are refilled up to here, Unix seconds

private:
    void ReceveMsg(int event, const Json& reply);
    void OnModifySuccess();
    std::map<CurrencyKind, int> allCurrencyDict;
};
