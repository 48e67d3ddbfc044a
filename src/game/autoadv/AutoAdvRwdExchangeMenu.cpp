/*
 * Fills the general exchange menu with the offers of the activity named in the player's data, and
 * sends a purchase once the buying popup reports it. Without a running activity the list is empty
 * and the time line says so.
 */
#include "game/autoadv/AutoAdvRwdExchangeMenu.h"

#include "core/DateUtils.h"
#include "core/GameManager.h"
#include "core/TextTools.h"
#include "engine/Text.h"
#include "game/autoadv/AutoAdvPlayerData.h"
#include "game/items/CommonBuyItem.h"

namespace {
const AutoAdvExchangeActivityRef* Running() { return Table<AutoAdvLoader>().GetExchange(Data<AutoAdvPlayerData>().exchangeActivityId); }
}  // namespace

void AutoAdvRwdExchangeMenu::DoOnEntering(const Args& args) {
    ShowTime();
    ExchangeMenu::DoOnEntering(args);
}
void AutoAdvRwdExchangeMenu::DoOnNewData() {
    ShowTime();
    ExchangeMenu::DoOnNewData();
}
void AutoAdvRwdExchangeMenu::ShowTime() const {
    const AutoAdvExchangeActivityRef* running = Running();
    // The stored end is the last second that still counts, so end + 1 is shown: an end at 23:59:59
    // reads as hour 0 of the next day.
    Need<Text>("Content/Time").SetText(running ? "以下奖励内容将在 " + MyStringUtil::TurnTimeToDay(running->end + 1) + std::to_string(DateUtils::UnixToDataTime(running->end + 1).hour) + "时" + " 刷新，剩余" + std::to_string(DateUtils::GetDay_NowToDateTime(running->end + 1)) + "天"
                                               : "兑换处正在盘点，过几天再来吧");
}

std::vector<ExchangeMenu::Offer> AutoAdvRwdExchangeMenu::Offers() const {
    std::vector<Offer> offers;
    // Only the first reward and the first cost are offered, so both lists need at least one entry.
    if (const AutoAdvExchangeActivityRef* running = Running())
        for (const auto& [id, offer] : running->xRwdData)
            offers.push_back({id, offer.rewardList.front(), offer.cost.front(), offer.maxBuyNum, Data<AutoAdvPlayerData>().GetExchangeTimes(id), offer.showIndex});
    return offers;
}

void AutoAdvRwdExchangeMenu::Buy(const Offer& offer) {
    // The activity's id is taken when the popup opens, so the request names the activity the offer
    // came from even if new data arrives meanwhile.
    const auto bought = [this, season = Data<AutoAdvPlayerData>().exchangeActivityId, id = offer.id](int) {
        Data<AutoAdvPlayerData>().Req_ExchangeGift(season, id, Showing(), [this, work = Work()](const Json&) { UpdateConvertMenu(); });
    };
    PopUp<CommonBuyItem>().ShowView({offer.reward, offer.cost}, Showing(), {.onBuySuccess = bought});
}
