// What this device notes of cats that have come as close as they can: how long they stay so.
#pragma once
#include <cstdint>
#include <map>

#include "core/Const.h"
#include "net/PlayerDataManager.h"

struct ClosenessNote {
    bool isFirstMax = false, beginDecrease = false;
    std::int64_t keepUntil = 0, oldTime = 0;     // Unix seconds
};

class InteractionCatsData : public PlayerData {
public:
    static constexpr PlayerDataKind kind = PlayerDataKind::Interaction;
    std::map<int, ClosenessNote> notes;          // by cat
    std::string GetPlayerDataKey() const override { return Const::Player_Prefs_Key_InteractionData; }
    void InitData() override {}
    void ToWrite() override;
    void read();
};
