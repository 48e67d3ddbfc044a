// Things for things: how often the player has taken each offer, asked for a shop at a time, and the exchanges themselves.
//
//     data.GetBarterHis("5", "2", Showing(), [this](int taken) { … });
//     data.ReqBarter("5", "2", times, Showing(), [this](const Json&) { Refresh(); });
//
// What was received is shown, and a refusal is explained, before the caller hears of it.
#pragma once
#include <map>
#include <string>
#include <vector>

#include "core/Const.h"
#include "game/store/barter/BarterLoader.h"
#include "lib/OwnedCall.h"
#include "net/PlayerDataManager.h"
#include "net/ReplyCall.h"

struct BarterReqConfig {
    std::string storeKey, barterKey;
    int barterTimes = 1;
    Json ToJson() const;
    std::string ToString() const;                        // {5-2-1}
};

class BarterPlayerData : public PlayerData {
public:
    static constexpr PlayerDataKind kind = PlayerDataKind::Barter;
    static constexpr const char *SysShopKey = "1", *BindTelBarterKey = "1";     // the reward for binding a phone
    std::string GetPlayerDataKey() const override { return Const::Player_Prefs_Key_Barter; }
    void InitData() override {}
    void InitOver() override;                                // who binds a phone gets something: a red dot says so
    void ReconnectionRead(const Json&) override;             // a shop may have begun anew: all that are known are asked for again

    void GetBarterHis(const std::string& shop, const std::string& barter, const Owner& owner, std::function<void(int)> onResult);  // 0 when nobody answers
    int GetBarterHisValue(const std::string& shop, const std::string& barter) const;
    bool IsShopHisRequied(const std::string& shop) const { return dic_barterHistory.contains(shop); }
    void ReqBarterHis(const std::vector<std::string>& shops, const Owner& owner, ReplyCall success = nullptr, ReplyCall fail = nullptr);
    void ReqBarter(const std::string& shop, const std::string& barter, int times, const Owner& owner, ReplyCall success = nullptr, ReplyCall fail = nullptr);
    void ReqMultipleBarter(const std::vector<BarterReqConfig>& barters, const Owner& owner, ReplyCall success = nullptr, ReplyCall fail = nullptr);  // all or none

    void GetBarterHis_BindTel(const Owner& owner, std::function<void(int)> onResult) { GetBarterHis(SysShopKey, BindTelBarterKey, owner, std::move(onResult)); }
    void ReqBarter_BindTel(const Owner& owner, ReplyCall success = nullptr, ReplyCall fail = nullptr) { ReqBarter(SysShopKey, BindTelBarterKey, 1, owner, std::move(success), std::move(fail)); }

    // The shop that takes what a card or the season brings; null when none is open.
    static const BarterShopRef* GetCurrSubscribeShop();

private:
    void AddBarterHis(const std::string& shop, const std::string& barter, int times);
    void ReadHistory(const std::vector<std::string>& shops, const Json& reply);
    std::map<std::string, std::map<std::string, int>> dic_barterHistory;
};
