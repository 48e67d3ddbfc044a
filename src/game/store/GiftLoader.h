// Codes that players redeem, and when.
#pragma once
#include <map>
#include <string>
#include <vector>

#include "core/DateUtils.h"
#include "data/GameDataManager.h"
#include "game/items/RewardItem.h"

class GiftLoader : public CommonLoader {
public:
    static constexpr LoaderType kind = LoaderType::Gift;
    struct RedeemInfo : BaseTimeChecker {
        std::string redeemCode;
        std::vector<RewardItem> rwd;
        explicit RedeemInfo(const Json& row);
    };
    void LoadGameObjectData(const Json& data) override;
    const RedeemInfo* Find(const std::string& code) const;  // also one whose time is over, or to come

private:
    std::map<int, RedeemInfo> data_;                         // by refId; of two rows with one code the later holds
};
