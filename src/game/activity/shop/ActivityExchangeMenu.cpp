/*
 * Builds the offers of activity shops and runs the shop that is opened from an activity's row.
 * Ordinary rewards keep the limit and count they come with, while cat pieces take both from the
 * player's cats, so pieces gained elsewhere count too. DoOnEntering stores the shop's id, and
 * Offers and Buy then work from it.
 */
#include "game/activity/shop/ActivityExchangeMenu.h"

#include <cstdlib>

#include "core/DateUtils.h"
#include "core/GameManager.h"
#include "core/TextTools.h"
#include "engine/Text.h"
#include "game/activity/ActivityLoader.h"
#include "game/activity/ActivityPlayerData.h"
#include "game/activity/extend/ScoreLineList.h"
#include "game/cats/PlayerCatsData.h"
#include "game/items/ItemPictures.h"
#include "ui/widgets/UITools.h"

ExchangeMenu::Offer ActivityExchangeMenu::OfferOf(const std::string& id, const RewardItem& reward, const RewardItem& cost, int limit, int taken, int showIndex) {
    if (reward.rewardType != RewardType::CatPiece) return {id, reward, cost, limit, taken, showIndex};
    const auto& cats = Data<PlayerCatsData>();
    const int cat = reward.GetCatId(), pieces = cats.GetPiecesCount(cat), need = cats.GetNeedPiecesCount(cat);
    // Without the cat, the offer runs up to the pieces needed to get it: 12 pieces with a need of
    // 10 show as 10 of 10, so the count stays within the limit.
    if (!cats.CheckCat(cat)) return {id, reward, cost, need, std::min(pieces, need), showIndex};
    // With the cat, stars are counted instead of pieces. The integer division drops pieces that
    // don't fill a star: catStar 2 and pieces for two and a half stars give 4, capped at MaxStar.
    const int stars = cats.GetCatTempData(cat).catStar + pieces / PlayerCatsData::Pieces_StarUpReq;
    return {id, reward, cost, PlayerCatsData::MaxStar, std::min(stars, PlayerCatsData::MaxStar), showIndex};
}
void ActivityExchangeMenu::ShowPurse(const std::string& item) const {
    GameObject& purse = Need("Content/Purse").Child(0);
    purse.name = item;
    CommonUtils::SetItemSprite(purse.Need<Image>("Icon"), RewardItem(RewardType::Item, item, 1));
}
void ActivityExchangeMenu::ShowReward(const RewardItem& reward) const { ShowWhatItIs(reward); }

void ActivityConvertMenu::DoOnEntering(const Args& args) {
    // A missing argument becomes an empty id or group 0. A failed lookup leaves shop null, and the
    // menu exits before the id or the purse is touched.
    const ActivityData* row = Table<ActivityLoader>().GetActivityData(Arg<std::string>(args, 0).value_or(""), static_cast<ActivityGroupTypeEnum>(Arg<int>(args, 1).value_or(0)));
    const auto* content = row ? row->Content<ActivityType_5>() : nullptr;
    const auto* shop = content ? Table<ActivityLoader>().GetConvertActivityData(content->activityID) : nullptr;
    if (!shop) return DoExit();
    shop_ = shop->activityID;
    ShowPurse(shop->GetActivityConvertItemID());
    // An end time of 0 stands for no countdown: left is then negative, but the text stays empty.
    const std::int64_t left = row->activityEndTime - DateUtils::GetNowTimeUnix();
    Need<Text>("Content/Time").SetText(row->activityEndTime ? MyStringUtil::TimeSpanToString(left, "本期活动商店开放剩余", "，请及时兑换") : "");
    ExchangeMenu::DoOnEntering(args);
}
std::vector<ExchangeMenu::Offer> ActivityConvertMenu::Offers() const {
    std::vector<Offer> offers;
    const auto* state = Data<ActivityPlayerData>().GetActivityServerData(shop_);
    for (const BaseActivityProcessData& row : Table<ActivityLoader>().GetConvertActivityData(shop_)->activityProcessDataList) offers.push_back(OfferOf(row, state ? state->GetActivityBuyNum(row.index) : 0));
    return offers;
}
void ActivityConvertMenu::Buy(const Offer& offer) {
    Data<ActivityPlayerData>().ReqGetActivityReward(shop_, std::atoi(offer.id.c_str()), {Showing(), [this, work = Work()](const Json&) { UpdateConvertMenu(); }});
}
