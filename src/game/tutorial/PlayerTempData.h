// How far the player has come in the tutorial, as the server knows it; and a few small records for whoever wants them.
#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "net/PlayerDataManager.h"

class PlayerTempData final : public PlayerData {
public:
    static constexpr PlayerDataKind kind = PlayerDataKind::Temp;
    std::string StoryPeriod = "1_1";                                                       // the act due next
    std::shared_ptr<std::vector<std::string>> DoneStoryPeriod = std::make_shared<std::vector<std::string>>();  // shared with the tutorial

    std::string GetPlayerDataKey() const override;
    void InitData() override;
    void ToRead(const Json& snapshot) override;
    void ReconnectionRead(const Json&) override {}  // this device knows better how far the player is
    void InitOver() override { InitTempPara(); }
    void ToWrite() override;

    // This progress, into the tutorial and back.
    void InitTempPara() const;
    void SaveTempPara();

    // The reward that waits for the player: asked for, and taken.
    std::int64_t LastCollectTime = 0;
    int RewardAmount = 0;
    void ReqLoadPlacedRwd() { Ask(1102); }
    void CollectPlacedRwd() { Ask(1101); }

    // What lies in the food bowl, kept on this device.
    struct Food {
        int FoodId = 0;
        bool isBowlEmpty = true;
        std::int64_t FoodEmptyTime = 0;
    };
    static void WriteFoodData(const Food& food);
    static Food ReadFoodData();

private:
    void Ask(int type);
};
