/*
 * Builds the offers of activity shops and fills their purse and reward display. For cats the limit
 * and the amount taken come from the player's own progress, not from the arguments.
 */
#include "game/items/menus/ActivityExchangeMenu.h"

#include <algorithm>

#include "core/GameManager.h"
#include "engine/Text.h"
#include "game/cats/PlayerCatsData.h"
#include "game/items/ItemPictures.h"
#include "game/items/menus/RewardItemGO.h"
#include "ui/widgets/UITools.h"

ExchangeMenu::Offer ActivityExchangeMenu::OfferOf(const std::string& id, const RewardItem& reward, const RewardItem& cost, int limit, int taken, int showIndex) {
    if (reward.rewardType != RewardType::CatPiece) return {id, reward, cost, limit, taken, showIndex};
    const auto& cats = Data<PlayerCatsData>();
    const int cat = reward.GetCatId(), pieces = cats.GetPiecesCount(cat), need = cats.GetNeedPiecesCount(cat);
    // Without the cat, the goal is the pieces that bring it: 4 pieces of 10 needed give 4 taken of
    // 10.
    if (!cats.CheckCat(cat)) return {id, reward, cost, need, std::min(pieces, need), showIndex};
    // Spare pieces count as stars already: 2 stars and pieces for one more give 3 taken of
    // MaxStar. The cap keeps a surplus from exceeding the limit.
    const int stars = cats.GetCatTempData(cat).catStar + pieces / PlayerCatsData::Pieces_StarUpReq;
    return {id, reward, cost, PlayerCatsData::MaxStar, std::min(stars, PlayerCatsData::MaxStar), showIndex};
}
void ActivityExchangeMenu::ShowPurse(const std::string& item) const {
    GameObject& purse = Need("Content/Purse").Child(0);
    purse.name = item;
    CommonUtils::SetItemSprite(purse.Need<Image>("Icon"), RewardItem(RewardType::Item, item, 1));
}
void ActivityExchangeMenu::ShowReward(const RewardItem& reward) const { ShowWhatItIs(reward); }
