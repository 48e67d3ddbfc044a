// Tickets come back by themselves: some for each interval that passes while the player has fewer than their maximum, also for the time away.
#pragma once
#include <cstdint>
#include <string>

#include "core/BaseManager.h"
#include "lib/Lock.h"

enum class TicketAutoRestoreEnum { None = 0, Normal = 1, Stop = 3 };  // not yet known; on their way; as many as there may be

class AutoRestoreManager : public BaseManager {
public:
    static constexpr BaseManagerKind kind = BaseManagerKind::AutoRestore;
    void InitData() override { isInit = true; }   // when the player's data are there
    void OnClear() override { isInit = false; }
    void _UpdateData() override;
    bool IsInit() const { return isInit; }
    TicketAutoRestoreEnum GetTicketStateEnum() const { return ticketStateEnum; }

    // What bars and level screens show.
    int GetTicketItemNowNum() const;
    int GetTicketItemMaxNum() const;
    std::string GetTicketItemNumStr() const;      // 12/50
    float GetTicketItemNumPercent() const;        // 0 to 1, like the next
    float GetTicketItemTimePercent() const;
    float GetTicketLeftTime() const;              // seconds until the next ticket; 0: none is on its way
    std::string GetTicketLeftTimeDescribe() const;  // 2分5秒
    std::string GetTicketRestoreMin() const;      // 02
    std::string GetTicketRestoreSec() const;      // 05

private:
    void SetTicketStateEnum();
    void Refill();
    int SecondsLeft() const { return static_cast<int>(GetTicketLeftTime()); }
    TicketAutoRestoreEnum ticketStateEnum = TicketAutoRestoreEnum::None;
    bool isInit = false;
    Lock asking;                                  // tickets are on their way from the server
};
