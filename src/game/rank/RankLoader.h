// The rankings: what places and turnovers earn at the end of a month, and the rules that players read.
#pragma once
#include <optional>
#include <string>
#include <vector>

#include "data/GameDataManager.h"
#include "game/items/RewardItem.h"
#include "game/rank/RankType.h"
#include "lib/OrderedMap.h"
#include "ui/popups/CommonTipMenu.h"

struct RankSegmentData {
    int segId = 0, min = 0, max = 0;              // places, both included
    std::string refId;
    std::vector<RewardItem> reward;
};
struct RankGuaranteeData {
    int segId = 0, grade = 0;                     // for whoever reaches it, whatever the place
    std::string refId;
    std::vector<RewardItem> reward;
};
struct RankData {
    std::string name, refId;
    RankType rankType;
    std::vector<RankSegmentData> segment;
    std::vector<RankGuaranteeData> guarantee;
    std::optional<CommonTip> rules;
};

class RankLoader : public CommonLoader {
public:
    static constexpr LoaderType kind = LoaderType::Rank;
    void LoadGameObjectData(const Json& data) override;
    const RankData* Find(const RankType& type) const { return confgData.Find(type.ToString()); }
    const CommonTip* GetRulesDescription(const RankType& type) const;  // null: there are none
    static std::vector<RankType> GetAllRanType() { return {RankType(1, 1, 1)}; }

private:
    OrderedMap<std::string, RankData> confgData;
};
