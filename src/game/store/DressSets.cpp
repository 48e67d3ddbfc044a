/*
 * Sells a set of clothes in one of two ways. A set with a storeId goes through the real-money
 * pop-up; any other gets an offer in the game's currency, and once that is confirmed the server is
 * asked for the set and the rewards are shown. In both, bought runs only after success.
 */
#include "game/store/DressSets.h"

#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "core/SceneManager.h"
#include "data/ResManager.h"
#include "game/cats/PlayerCatsData.h"
#include "game/items/AdvBonusLoader.h"
#include "game/items/CurrencyPlayerData.h"
#include "game/store/CommonSelectPayTypeMenu.h"
#include "game/items/CommonBuyItem.h"
#include "game/items/CommonShowRewardMenu.h"

namespace {
std::string Describe(const CatDressLoader::CatDecoSetInfo& set) {
    if (!set.buyHint.empty()) return set.buyHint;
    std::string text;
    // The first piece brings the opening words, later ones a separator: pieces 7 and 9 are looked
    // up as 25_7 and 25_9 and read 套装共包含A、B。
    for (const int piece : set.decoId) text += (text.empty() ? "套装共包含" : "、") + Table<AdvBonusLoader>().GetAdvBItemName("25_" + std::to_string(piece));
    return text + "。";
}
}  // namespace

void BuyDressSet(const CatDressLoader::CatDecoSetInfo& set, const std::string& source, const Owner& owner, std::function<void()> bought) {
    if (!set.storeId.empty()) {
        if (const ShopItemPtr gift = Table<StoreLoader>().FindShopItem(set.storeId)) PopUp<CommonSelectPayTypeMenu>().DoShow(source, gift, {owner, [bought = std::move(bought)](const Json&) { bought(); }});
        else SceneManager::ShowCommonLineTip("该装扮目前暂时不出售喵");
        return;
    }
    BuyItemOffer offer;
    offer.itemImg = ResManager::GetSprite(ResType::CatDecoSet, set.bgId);
    offer.itemName = set.name;
    offer.itemDesc = Describe(set);
    offer.moneyId = CurrencyKindConfig::GetItemId(set.GetCurrencyKind());
    offer.needNum = set.Price();
    // Owner and id are copied, as set is only a reference and the answer comes later.
    PopUp<CommonBuyItem>().ShowView(offer, owner, {.onBuySuccess = [owner, id = set.id, bought = std::move(bought)](int) {
        Data<PlayerCatsData>().Req_BuyCatSkinSet(id, owner, [bought](const Json& reply) {
            PopUp<CommonShowRewardMenu>().DoShowAni(RewardItemConfig::GetRwdList(reply["rwd"]));
            bought();
        });
    }});
}
