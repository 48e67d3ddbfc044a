/*
 * Fills an exchange menu with the offers of the mini games, passes a purchase on as a request and
 * shows how long it is until the offers change.
 */
#include "game/hub/NewMiniGameConversionMenu.h"

#include "core/DateUtils.h"
#include "core/TextTools.h"
#include "core/TimeUtils.h"
#include "engine/Text.h"
#include "game/hub/NewMiniGamePlayerData.h"

void NewMiniGameConversionMenu::DoOnEntering(const Args& args) {
    ExchangeMenu::DoOnEntering(args);
    UpdateConvertMenuInfo();
    TimeUtils::GetInstance().AddInterval(Showing(), [this](int) { UpdateConvertMenuInfo(); }, {.time = 1});
}
void NewMiniGameConversionMenu::UpdateConvertMenuInfo() {
    const auto& offers = NewMiniGameLoader::Get().offers;
    // The refresh time of the first offer stands for the whole menu. Without offers, or with a
    // time of 0, the line stays empty.
    const std::int64_t now = DateUtils::GetNowTimeUnix(), end = offers.empty() ? 0 : offers.front().NextRefresh(now);
    Need<Text>("Content/Time").SetText(end ? MyStringUtil::TimeSpanToString(end - now, "以下的奖励内容将在", "后刷新哦~") : "");
}

std::vector<ExchangeMenu::Offer> NewMiniGameConversionMenu::Offers() const {
    std::vector<Offer> offers;
    // Each rewardList needs at least one entry, as its first one becomes the goods of the offer.
    for (const NewMiniGameRewardData& offer : NewMiniGameLoader::Get().offers)
        offers.push_back({offer.index, offer.rewardList.front(), offer.cost, offer.limit, NewMiniGamePlayerData::Get().GetConverBuyCount(offer.index), offer.showIndex});
    return offers;
}
void NewMiniGameConversionMenu::Buy(const Offer& offer) {
    NewMiniGamePlayerData::Get().ReqConversionNewMiniGame(offer.id, Showing(), [this, work = Work()](const Json&) { UpdateConvertMenu(); });
}
