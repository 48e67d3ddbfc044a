// How far the player has come in the tutorial, as the server knows it.
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "net/PlayerDataManager.h"

class PlayerTempData final : public PlayerData {
public:
    std::string StoryPeriod = "1_1";                                                       // the act due next
    std::shared_ptr<std::vector<std::string>> DoneStoryPeriod = std::make_shared<std::vector<std::string>>();  // shared with the tutorial

    std::string GetPlayerDataKey() const override;
    void InitData() override {}
    void ToRead(const Json& snapshot) override;
    void ReconnectionRead(const Json&) override {}  // this device knows better how far the player is
    void InitOver() override;
    void ToWrite() override;
};
