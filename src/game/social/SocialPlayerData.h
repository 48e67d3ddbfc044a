// What other players see of this one.
#pragma once
#include <string>

#include "core/Const.h"
#include "net/PlayerDataManager.h"

class SocialPlayerData final : public PlayerData {
public:
    static constexpr PlayerDataKind kind = PlayerDataKind::Social;
    std::string nickName, avatarIndex, frameIndex, titleIndex;
    std::string GetPlayerDataKey() const override { return Const::Player_Prefs_Key_Social; }
    void InitData() override {}
};
