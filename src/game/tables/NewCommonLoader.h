// How coins are earned, and the event in which ordinary actions drop something extra.
#pragma once
#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "data/GameDataManager.h"
#include "game/items/RewardItem.h"
#include "net/ReplyCall.h"

struct DropOutItemTypeData {          // "1_2#20": an action of source 1, with its chance in percent
    std::string type, refID;
    float basePercent = 0;
    explicit DropOutItemTypeData(const std::string& text);  // throws
};
struct DropOutItemData {              // one source
    std::string refID;
    int limit = -1;                   // a day; then the chance falls. -1: none
    std::map<std::string, DropOutItemTypeData> typeDataList;
    explicit DropOutItemData(const Json& row);
};
struct DropOutSettingData {
    std::int64_t activityStartTime = 0, activityEndTime = 0;  // Unix seconds; the end is no part of it
    std::vector<RewardItem> dropOutItemDataList;
    float overLimit = 0;              // percent of the chance that is left
    DropOutSettingData() = default;
    explicit DropOutSettingData(const Json& row);
};

class NewCommonLoader : public CommonLoader {
public:
    static constexpr LoaderType kind = LoaderType::NewCommon;
    std::map<std::string, std::string> dataDic;  // by coin: where it comes from
    std::map<std::string, DropOutItemData> allDropOutItemDataDic;
    DropOutSettingData dropOutSettingData;

    void LoadGameObjectData(const Json& data) override;
    void Check(const ContentCheck& check) const override;
    bool CheckIsDropOutItem(const std::string& type) const;  // draws
    // Draws, and asks the server for the drop where that succeeds; else nothing is called.
    void CheckAndReqGetDropOutItem(const std::string& type, int count, const Owner& owner, ReplyCall success = nullptr, ReplyCall fail = nullptr) const;
};
