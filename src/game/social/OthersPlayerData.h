// The player's small counts of the day. So far: the special drops, of which nobody has had any yet.
#pragma once
#include <map>
#include <string>

#include "net/PlayerDataManager.h"

class OthersPlayerData : public PlayerData {
public:
    void InitData() override {}
    int GetDropOutItemCount(const std::string& refID) const {
        const auto found = dailyDropOutItemDataDic.find(refID);
        return found == dailyDropOutItemDataDic.end() ? 0 : found->second;
    }
    std::map<std::string, int> dailyDropOutItemDataDic;
};
