// The clock of the hall's trade: guests have been counted up to here. The server keeps it, and so does this device, with the money.
#pragma once
#include <cstdint>

#include "core/Const.h"
#include "net/PlayerDataManager.h"
#include "net/ReplyCall.h"

class ShoppingPlayerData : public PlayerData {
public:
    static constexpr PlayerDataKind kind = PlayerDataKind::Shopping;
    std::string GetPlayerDataKey() const override { return Const::Player_Prefs_Key_Shopping; }
    void InitData() override { IsInit = false; }
    void ToRead(const Json& snapshot) override;
    void ReconnectionRead(const Json&) override {}  // guests came meanwhile as well
    void InitOver() override;                       // the trade begins
    void OnClear() override { IsInit = false; }

    std::int64_t lastCreateshoppingTime = 0;
    bool IsInit = false;
    void ReqSubmitShoppingData(const Owner& owner, ReplyCall success = nullptr, ReplyCall fail = nullptr);
    void SaveLastCreateShoppingTime() const;

private:
    int lastKey_ = 0;                               // of the requests that the server had carried out at the login
};
