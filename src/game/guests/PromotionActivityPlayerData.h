// How often the hall may still call for a rush today, and when.
#pragma once
#include <cstdint>
#include <functional>
#include <string>

#include "core/Const.h"
#include "lib/Lock.h"
#include "net/PlayerDataManager.h"
#include "net/ReplyCall.h"

class PromotionActivityPlayerData : public PlayerData {
public:
    static constexpr PlayerDataKind kind = PlayerDataKind::PromotionActivity;
    static constexpr std::int64_t ColdTime = 7200;   // seconds between two
    static constexpr int timesADay = 3;

    std::string GetPlayerDataKey() const override { return Const::Player_Prefs_Key_PromotionActivity; }
    void InitData() override {}
    void ToRead(const Json& snapshot) override;
    void ReconnectionRead(const Json&) override {}   // a use whose reply is still to come would count twice
    void OnClear() override { inPromotion.Renew(); }
    void ResetDayilyData() override { leftTimes = timesADay; }

    bool CanUse() const { return leftTimes >= 1 && GetLeftColdTime() == 0; }
    int GetLeftTimes() const { return leftTimes; }
    std::int64_t GetLeftColdTime() const;
    std::string GetLeftColdTimeStr() const;          // 1时30分
    // One at a time: whoever has the hold runs it.
    void ReqPromotion(const Owner& owner, std::function<void(Lock::Hold running)> begin, std::function<void()> refused = nullptr);

private:
    int leftTimes = 0;
    std::int64_t lastUseTime = 0;
    Lock inPromotion;
};
