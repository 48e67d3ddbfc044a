/*
 * Shows the suit that belongs to the current store activity and sells the pieces the player lacks.
 * Refresh and DoBuy each look up the offer and the missing pieces anew, so neither relies on what
 * the other saw. The number missing decides the price, the wording and whether the button is there
 * at all. After any answer the board is drawn again.
 */
#include "game/store/FurnSuitOffer.h"

#include <algorithm>

#include "core/DateUtils.h"
#include "core/GameManager.h"
#include "core/SceneManager.h"
#include "engine/Controls.h"
#include "game/building/DecoSuitLoader.h"
#include "game/items/AdvBonusLoader.h"
#include "game/items/CurrencyPlayerData.h"
#include "game/items/ItemPictures.h"
#include "game/items/ItemPlayerData.h"
#include "game/store/StorePlayerData.h"
#include "ui/menus/UIConstant.h"
#include "ui/popups/UINewsBox.h"

namespace {
std::vector<std::string> MissingOf(const FurnStoreGood& offer) {
    std::vector<std::string> pieces = ItemPlayerData::GetDecoSuit(offer.suitId);
    std::erase_if(pieces, [](const std::string& piece) { return Data<ItemPlayerData>().IsHaveItem(piece); });
    return pieces;
}
}  // namespace

void FurnSuitOffer::InitData(std::function<void(const std::vector<std::string>&)> bought) {
    bought_ = std::move(bought);
    Need<Button>("Buy").OnClick(this, [this] { DoBuy(); });
    // The button follows the same lock that DoBuy takes.
    Need<Button>("Buy").RestWhile(reqing_, this);
}

const FurnStoreGood* FurnSuitOffer::OnShowStoreActivity() const {
    const auto& offers = Table<StoreLoader>().GetFurnStoreList();
    // The activity's id is text while the table is keyed by number; text that is no number reads
    // as 0.
    const auto offer = offers.find(std::atoi(Data<StorePlayerData>().ActivityId.c_str()));
    return offer == offers.end() ? nullptr : &offer->second;
}

bool FurnSuitOffer::Refresh() {
    const FurnStoreGood* offer = OnShowStoreActivity();
    if (!offer) return false;
    const std::vector<std::string> pieces = ItemPlayerData::GetDecoSuit(offer->suitId), missing = MissingOf(*offer);
    const bool isWhole = missing.size() == pieces.size();
    const GameObject& board = Need("Pieces");
    for (int i = 0; i < board.ChildCount(); ++i) {
        GameObject& card = board.Child(i);
        // The board's cards set the count, not the suit: at() throws if the suit has fewer pieces
        // than there are cards, and pieces beyond the last card are not drawn.
        const std::string& piece = pieces.at(i);
        card.Need<Image>("Icon").SetSprite(ItemPictures::GetAdvBonusSpriteById(piece));
        card.Need<Text>("Name").SetText(Table<AdvBonusLoader>().GetAdvBItemName(piece));
        card.Need("Mark").SetActive(Data<ItemPlayerData>().IsHaveItem(piece));
        card.Need("Shadow").SetActive(false);
        card.Need<Button>().OnClick(this, [reward = RewardItem(RewardType::Item, piece, 1), &card] { SceneManager::GetInstance().PushUIPanel(UIConstant::UI_Box_ItemInfoMini, {reward, &card}); });
    }
    const auto& suits = Table<DecoSuitLoader>().GetActivityRecommended();
    const auto suit = std::ranges::find(suits, offer->suitId, &ActivitySuit::rID);
    Need<Text>("Name").SetText(suit == suits.end() ? "" : suit->suitName);
    const int days = offer->GetActivityLastDays();
    constexpr int aYear = 365;                     // who has longer than that needn't count
    // 400 days show nothing, 12 show 还卖 12 天, and 0 or less the last-day text.
    Need<Text>("Days").SetText(days > aYear ? "" : days > 0 ? "还卖 " + std::to_string(days) + " 天" : "今天最后一天");
    // With four of nine at home, missing is 5: the text says 还差 5 件, the button 补齐, and the price
    // is PriceOf(5). With none at home it is the whole suit.
    Need<Text>("Word").SetText(isWhole ? "不用转扭蛋，九件一次带回家" : missing.empty() ? "九件都在你家里啦" : "还差 " + std::to_string(missing.size()) + " 件，只算缺少的价钱");
    Need<Text>("Buy/Word").SetText(isWhole ? "整套" : "补齐");
    Need<Text>("Buy/Num").SetText(std::to_string(offer->PriceOf(missing.size())));
    Need("Buy").SetActive(!missing.empty());
    Need("Collected").SetActive(missing.empty());
    return true;
}

void FurnSuitOffer::DoBuy() {
    constexpr int allOwned = -3, tooPoor = -2;
    const FurnStoreGood* offer = OnShowStoreActivity();
    auto& news = PopUp<UINewsBox>();
    // Asked again at the tap, since the sale may have ended while the board was open.
    if (!offer || !offer->IsOpen(DateUtils::GetNowTimeUnix())) return news.DoShowNews("活动已经结束了噢！");
    // Taken before the purchase: afterwards the pieces count as owned, and bought_ would be told
    // an empty list.
    const std::vector<std::string> missing = MissingOf(*offer);
    if (!Data<CurrencyPlayerData>().IsEnoughCurrency(offer->price.type, offer->PriceOf(missing.size()))) return news.DoShowNews("没有足够的金枪鱼哟！快去挣钱吧～");
    // Both callbacks own the hold, so a second tap is dropped until the server has answered.
    const Lock::Hold hold = reqing_.TryTake();
    if (!hold) return;
    Data<StorePlayerData>().DoBuy(offer->refId, this, [this, hold, missing](const Json&) {
        Refresh();
        bought_(missing);
    }, [this, hold](const Json& reply) {
        const int state = reply["state"].i32();
        PopUp<UINewsBox>().DoShowNews(state == allOwned ? "此套家具的库存已经达到上限啦！感谢您的支持~" : state == tooPoor ? "没有足够的金枪鱼了哟！快去挣钱吧～" : "购买失败");
        Refresh();
    });
}
