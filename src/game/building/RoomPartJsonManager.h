// Where the parts of a furnished room are drawn: a layout for each suit, read when it is first asked for.
#pragma once
#include <map>
#include <optional>

#include "core/BaseManager.h"
#include "core/PhotoShopJson.h"

class RoomPartJsonManager final : public BaseManager {
public:
    static constexpr BaseManagerKind kind = BaseManagerKind::RoomPart;
    void InitData() override {}
    static std::string GetJsonFileName(int suitId) { return "room_" + std::to_string(suitId); }
    const PhotoShopJsonModel* GetRectData(int suitId);  // null: that suit has none

private:
    std::map<int, std::optional<PhotoShopJsonModel>> dic_RectData;
};
