/*
 * Turns the lottery's JSON tables into prices, levels and activities, and answers questions about
 * them. PriceOf and LevelOf only read what LoadGameObjectData has filled in, and what the player
 * owns comes in through a callback, so no player state is kept here. The pool itself is taken from
 * DecoSuitLoader.
 */
#include "game/lottery/FurnLotteryLoader.h"

#include <algorithm>

#include "core/DateUtils.h"
#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"
#include "core/TextMarks.h"
#include "game/building/DecoSuitLoader.h"
#include "game/items/AdvBonusLoader.h"
#include "game/tables/ContentCheck.h"
#include "lib/Log.h"

using MyJsonUtils::readInt;
using MyJsonUtils::readString;

LotteryActivityPeriod::LotteryActivityPeriod(const Json& row) {
    const int type = readInt(row, "type");
    // A type outside 1 to 3 leaves kind at None and both times empty; GetRestTime then gives 0.
    if (type < 1 || type > 3) return;
    kind = static_cast<Kind>(type);
    startTime = readString(row, kind == Kind::Weekday ? "week_startTime" : "date_startTime");
    endTime = readString(row, kind == Kind::Weekday ? "week_endTime" : "date_endTime");
}
int LotteryActivityPeriod::GetRestTime() const {
    switch (kind) {
        // atoi stops at the underscore, so "5_0" counts as weekday 5.
        case Kind::Weekday: return DateUtils::GetActivityLastDay_WeekDayFormat(std::atoi(startTime.c_str()), std::atoi(endTime.c_str()));
        case Kind::Date: return DateUtils::GetActivityLastDay_DateFormat(startTime, endTime);
        case Kind::DateRecycle: return DateUtils::GetActivityLastDay_RecycleDateFormat(startTime, endTime);
        default: return 0;
    }
}

FurnLotteryActivity::FurnLotteryActivity(const Json& row)
    : _refId(readString(row, "refId")), _name(readString(row, "name")), _resId(readString(row, "resId")), _furnLotteryActivityPeriod(row["period"]) {
    constexpr int byLevel = 1, byItem = 2;
    const int type = readInt(row["setting"], "type");
    for (const std::string& record : MyJsonUtils::ReadStringList(row["setting"], "rarity")) {
        // Shares are written like prices, so the same parser serves: "3#5" by level gives SSR a
        // share of 5, "6_12#3" by item gives that piece 3.
        const LotteryPrice share(record);
        if (type == byLevel) levelRarity[static_cast<FurnLevel>(std::atoi(share.type.c_str()))] = share.count;
        if (type == byItem) itemRarity[share.type] = share.count;
    }
}

void FurnLotteryLoader::LoadGameObjectData(const Json& data) {
    for (const auto& [key, row] : Rows(data, "priceRule").members()) {
        TicketPrice = LotteryPrice(readString(row, "ticket"));
        NormalPrice = LotteryPrice(readString(row, "price"));
        // Needs both prices above. The discount is in tenths: one ticket a draw, a price of 100
        // and a discount of 8 make 1 * 8 * 100 / 10 = 80. The division drops any remainder.
        DiscountPrice = {NormalPrice.type, TicketPrice.count * readInt(row, "discount") * NormalPrice.count / 10};
    }
    for (const auto& [key, row] : Rows(data, "commonSetting").members()) {
        FurnLevelCommonSetting& level = FurnLevelInfo[static_cast<FurnLevel>(MyJsonUtils::ParseInt(std::string(key)))];
        level.rarity = readInt(row, "rarity");
        for (const int part : MyStringUtil::SplitString2Int(readString(row, "part"), '#')) level.furnPart.push_back(static_cast<DecoratePart>(part));
    }
    for (const auto& [key, row] : Rows(data, "activityConfig").members()) FurnLotActivityData.Set(std::string(key), FurnLotteryActivity(row));
    RulesIntroduce = CommonUtils::TurnContent(readString(Rows(data, "rulesIntroduce"), "rules"), 0);
}
void FurnLotteryLoader::Check(const ContentCheck& check) const {
    check.Item("FurnLottery, ticket", TicketPrice.type);
    for (const auto& [id, activity] : FurnLotActivityData)
        for (const auto& [item, share] : activity.itemRarity) check.Item("FurnLottery, activity " + id, item);
    if (GetPool().empty()) Log::Error("FurnLottery: there is nothing to draw");
}

const LotteryPrice& FurnLotteryLoader::PriceOf(int draws, bool isCheaper, const std::function<std::int64_t(const std::string&)>& owned) const {
    const auto pays = [&](const LotteryPrice& price) { return owned(price.type) >= price.count * draws; };
    // If neither the cheaper price nor tickets can be paid, the answer is still the cheaper price.
    // With 500 in hand and ten draws at 80, ten tickets are used; with only nine, it stays at 80.
    if (isCheaper && (pays(DiscountPrice) || !pays(TicketPrice))) return DiscountPrice;
    return pays(TicketPrice) ? TicketPrice : NormalPrice;
}

FurnLevel FurnLotteryLoader::LevelOf(const std::string& itemId) const {
    const auto* piece = dynamic_cast<const FurnitureItem*>(Table<AdvBonusLoader>().Find(itemId));
    // What isn't furniture, or belongs to a part that no level lists, ends as R. A part listed
    // twice gets the lower level, as the map runs upwards from R.
    if (piece)
        for (const auto& [level, setting] : FurnLevelInfo)
            if (std::find(setting.furnPart.begin(), setting.furnPart.end(), piece->decoPartId) != setting.furnPart.end()) return level;
    return FurnLevel::R;
}

std::vector<std::string> FurnLotteryLoader::GetPool() { return Table<DecoSuitLoader>().GetDrawn(); }
