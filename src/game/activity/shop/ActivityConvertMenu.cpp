/*
 * Turns an activity's row into an exchange shop: entering looks up the shop behind the row and
 * keeps its id, Offers lists that shop's rows with the player's bought counts, and Buy requests
 * one row by its index and then redraws. The id has to be stored before the base class goes on
 * entering, since Offers and Buy both look the shop up by it.
 */
#include "game/activity/shop/ActivityConvertMenu.h"

#include <cstdlib>

#include "core/DateUtils.h"
#include "core/GameManager.h"
#include "core/TextTools.h"
#include "engine/Text.h"
#include "game/activity/ActivityLoader.h"
#include "game/activity/ActivityPlayerData.h"

void ActivityConvertMenu::DoOnEntering(const Args& args) {
    const ActivityData* row = Table<ActivityLoader>().GetActivityData(Arg<std::string>(args, 0).value_or(""), static_cast<ActivityGroupTypeEnum>(Arg<int>(args, 1).value_or(0)));
    const auto* content = row ? row->Content<ActivityType_5>() : nullptr;
    const auto* shop = content ? Table<ActivityLoader>().GetConvertActivityData(content->activityID) : nullptr;
    if (!shop) return DoExit();
    shop_ = shop->activityID;
    ShowPurse(shop->GetActivityConvertItemID());
    const std::int64_t left = row->activityEndTime - DateUtils::GetNowTimeUnix();
    Need<Text>("Content/Time").SetText(row->activityEndTime ? MyStringUtil::TimeSpanToString(left, "本期活动商店开放剩余", "，请及时兑换") : "");
    ExchangeMenu::DoOnEntering(args);
}
std::vector<ExchangeMenu::Offer> ActivityConvertMenu::Offers() const {
    std::vector<Offer> offers;
    const auto* state = Data<ActivityPlayerData>().GetActivityServerData(shop_);
    // Without a server record for the shop the bought count is 0.
    for (const BaseActivityProcessData& row : Table<ActivityLoader>().GetConvertActivityData(shop_)->activityProcessDataList) offers.push_back(OfferOf(row, state ? state->GetActivityBuyNum(row.index) : 0));
    return offers;
}
void ActivityConvertMenu::Buy(const Offer& offer) {
    // The id is the row's index as OfferOf wrote it, "7" for 7, so atoi gives the number back.
    Data<ActivityPlayerData>().ReqGetActivityReward(shop_, std::atoi(offer.id.c_str()), {Showing(), [this, work = Work()](const Json&) { UpdateConvertMenu(); }});
}
