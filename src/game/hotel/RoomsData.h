// The hotel's buildings and rooms.
#pragma once
#include <string>

#include "net/PlayerDataManager.h"

class RoomsData final : public PlayerData {
public:
    std::string HotelName = "澜岫";            // shown with 旅馆 behind it
    void InitData() override {}
    void ToRead(const Json& snapshot) override;
    int GetMaxRentTime() const;                  // seconds until no more rent gathers
};
