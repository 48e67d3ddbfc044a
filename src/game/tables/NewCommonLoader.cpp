/*
 * Reads where coins come from and the rules of the drop event, and draws whether an action drops
 * something. An action such as "1_2" belongs to source "1": the source holds the daily limit, the
 * action its own chance. A draw passes the event's time, then the source, the action and today's
 * count, before chance decides. Where it succeeds, the request goes to the server under the
 * source's id.
 */
#include "game/tables/NewCommonLoader.h"

#include <stdexcept>

#include "core/DateUtils.h"
#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "core/RandomDraws.h"
#include "game/items/RewardItem.h"
#include "game/services/OthersPlayerData.h"
#include "game/tables/ContentCheck.h"
#include "lib/Log.h"

using namespace MyJsonUtils;

// "1_2#20" gives type "1_2", refID "1" and 20 percent. refID is cut from type, so type must stay
// declared before it. Without a "#" type is the whole text, which is how the missing chance is
// noticed.
DropOutItemTypeData::DropOutItemTypeData(const std::string& text) : type(text.substr(0, text.find('#'))), refID(type.substr(0, type.find('_'))) {
    if (type.size() == text.size()) throw std::runtime_error("a drop without a chance: " + text);
    basePercent = ParseFloat(text.substr(type.size() + 1));
}

DropOutItemData::DropOutItemData(const Json& row) : refID(readString(row, "refID")), limit(readInt(row, "limit")) {
    // Keyed by the full type. If a type stands twice in one row, emplace keeps the first.
    for (const std::string& text : ReadStringList(row, "typeData")) typeDataList.emplace(DropOutItemTypeData(text).type, text);
}

DropOutSettingData::DropOutSettingData(const Json& row) : dropOutItemDataList(ReadRewardItemList(row, "dropOutItemData")), overLimit(readFloat(row, "overLimit")) {
    // An empty time becomes 0. As a start that means open from the beginning; as an end it keeps
    // the event closed, since now is past it.
    const auto time = [&](const char* field) { return readString(row, field).empty() ? 0 : DateUtils::GetTimeStampFromString(readString(row, field)); };
    activityStartTime = time("activityStartTime");
    activityEndTime = time("activityEndTime");
}

void NewCommonLoader::LoadGameObjectData(const Json& data) {
    for (const auto& [key, row] : Rows(data, "CoinInfo").members()) dataDic[readString(row, "id")] = readString(row, "obtaining");
    for (const auto& [key, row] : Rows(data, "DropOutItemData").members())
        if (!allDropOutItemDataDic.emplace(readString(row, "refID"), DropOutItemData(row)).second) throw std::runtime_error("a source of drops stands twice");
    // The event's settings are taken from row "1" alone.
    dropOutSettingData = DropOutSettingData(Rows(data, "DropOutSettingData")["1"]);
}

bool NewCommonLoader::CheckIsDropOutItem(const std::string& type) const {
    const std::int64_t now = DateUtils::GetNowTimeUnix();
    if (now < dropOutSettingData.activityStartTime || now >= dropOutSettingData.activityEndTime) return false;
    const std::string refID = type.substr(0, type.find('_'));
    const auto source = allDropOutItemDataDic.find(refID);
    if (source == allDropOutItemDataDic.end()) return Log::Error("不存在的掉落渠道类型！ refID:" + refID), false;
    const auto action = source->second.typeDataList.find(type);
    if (action == source->second.typeDataList.end()) return Log::Error("不存在的掉落渠道类型！ type:" + type), false;
    float percent = action->second.basePercent;
    const auto* today = FindData<OthersPlayerData>();
    // Counts are kept by source, so its actions use up one limit together. With limit 3 the chance
    // falls once 3 drops are counted. Without OthersPlayerData the limit isn't applied.
    if (const int limit = source->second.limit; limit != -1 && today && today->GetDropOutItemCount(refID) >= limit) {
        // This action stops altogether at the limit, where others keep a part of their chance.
        if (type == "1_1") return false;
        // With a base of 20 and overLimit 50, 10 percent is left, which goes into the draw as 0.1.
        percent *= dropOutSettingData.overLimit / 100;
    }
    const bool rState = CommonUtils::IsSuccessWithPercent(percent / 100);
    Log::Info("判断是否触发特殊掉落 rState:" + std::string(rState ? "True" : "False") + " refID:" + refID);
    return rState;
}

void NewCommonLoader::CheckAndReqGetDropOutItem(const std::string& type, int count, const Owner& owner, ReplyCall success, ReplyCall fail) const {
    auto* services = FindData<OthersPlayerData>();
    // The services are tested first, so without them there is no draw. "1_2" is sent as "1".
    if (services && CheckIsDropOutItem(type)) services->ReqGetDailyDropOut(type.substr(0, type.find('_')), count, owner, std::move(success), std::move(fail));
}

void NewCommonLoader::Check(const ContentCheck& check) const {
    // Coins are items too, so their ids must be in the item table.
    for (const auto& [id, obtaining] : dataDic) check.Item("NewCommon, CoinInfo", id);
}
