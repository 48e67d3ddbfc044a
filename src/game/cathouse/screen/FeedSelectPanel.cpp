/*
 * Lays out the foods for one bowl of the house on show and carries a choice through to that bowl.
 * Open settles the bowl, tells what is left in it and builds a cell per food, whose button hands
 * the food to Choose. From there a free food goes straight in and the menu closes, while a priced
 * one must pass the checks for room and money and then a purchase dialog. bowl_ links the two
 * steps.
 */
#include "game/cathouse/screen/FeedSelectPanel.h"

#include "core/SceneManager.h"
#include "data/FMODSoundPlayer.h"
#include "data/ResManager.h"
#include "engine/Controls.h"
#include "engine/Template.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/items/CommonBuyItem.h"
#include "game/items/CurrencyPlayerData.h"
#include "game/items/ItemPictures.h"

void FeedSelectPanel::Open(const Args& args) {
    bowl_ = Arg<CHactionType>(args, 1).value_or(static_cast<CHactionType>(Arg<int>(args, 1).value_or(1)));
    const CatHouseData* house = Houses().NowCatHouseData();
    // Choose counts on a house: without one no cell is built, so no button leads there.
    if (!house) return;
    const bool isFood = bowl_ == CHactionType::饭碗, isCat = CatsInfoLoader::IsCat(house->catId);
    const std::string word = isFood ? (isCat ? "猫粮" : "食物") : isCat ? "饮品" : "饮料";
    if (!isCat) FMODSoundPlayer::JustPlayOneShot("event:/DorAderorozo/RedBean/sfx_bean_voice_equip_1");
    const auto& stock = house->GetStateValue(bowl_);
    Need<Text>("Title").SetText("请选择要添加的" + word);
    Need<Text>("FeedText").SetText("<color=#c25a3f>" + word + "剩余 " + std::to_string(stock.value_Inv) + " / " + std::to_string(stock.Value_invMax()) + " 份</color> 换成别的" + word + "时，将倒掉剩余的" + word + "哦");
    // People have lists of their own, but only the list differs: stock, feeding and buying go on
    // using bowl_.
    const CHactionType list = isCat ? bowl_ : isFood ? CHactionType::饭碗_人形 : CHactionType::水碗_人形;
    GameObject& content = *Need<ScrollView>("FeedContent").content;
    for (const CatHouseLoader::FoodInfo* food : Table<CatHouseLoader>().GetFeedList(list)) {
        GameObject& cell = *Templates::Instantiate("CatHouse/Food", &content);
        cell.Need<Image>("img").SetSprite(ResManager::GetSprite(ResType::CatHouseFood, food->resId));
        cell.Need<Text>("amount").SetText(std::to_string(food->amountAdd) + "份");
        cell.Need<Text>("name").SetText(food->name);
        cell.Need<Text>("info").SetText(food->desc);
        cell.Need("Hint").SetActive(food->moodFeed > 0);
        cell.Need<Text>("Cost").SetText(food->cost > 0 ? std::to_string(food->cost) : "免费");
        cell.Need("Icon").SetActive(food->cost > 0);
        // With the icon hidden, a free food's label moves to x 0 and keeps its height.
        if (food->cost <= 0) cell.Need("Cost").SetAnchoredPosition({0, cell.Need("Cost").AnchoredPosition().y});
        else cell.Need<Image>("Icon").SetSprite(ItemPictures::GetAdvBonusSpriteById(CurrencyKindConfig::GetItemId(food->costType)));
        cell.Need<Button>().OnClick(this, [this, food] { Choose(*food); });
    }
}

void FeedSelectPanel::Choose(const CatHouseLoader::FoodInfo& food) {
    if (food.cost < 1) {
        Houses().Interact_FeedCat(bowl_, true, food.foodId);
        return Menu().Close();
    }
    const CatHouseData::StateValue& stock = Houses().NowCatHouseData()->GetStateValue(bowl_);
    // Only more of the same food can overflow: with 8 of 10 left, a pack of 3 is refused and one
    // of 2 fits. Another food skips this test, as the text above warns that the rest is poured
    // out.
    if (stock.foodId == food.foodId && stock.value_Inv + food.amountAdd > stock.Value_invMax()) return SceneManager::ShowCommonLineTip("碗里已经装满" + food.name + "啦，等吃掉一些再添吧~");
    if (!Data<CurrencyPlayerData>().IsEnoughCurrency(food.costType, food.cost)) return SceneManager::ShowCommonLineTip("货币不足喵");
    BuyItemOffer offer;
    offer.itemImg = ResManager::GetSprite(ResType::CatHouseFood, food.resId);
    offer.itemName = food.name;
    offer.itemDesc = food.desc;
    offer.itemNum = food.amountAdd;
    offer.moneyId = CurrencyKindConfig::GetItemId(food.costType);
    offer.needNum = food.cost;
    // The food is held by reference, so the loader's row has to outlive the dialog.
    const auto buy = [this, &food](int) { Houses().Req_BuyFood(bowl_, food, Menu().Showing(), [this, work = Menu().Work()] { Menu().Close(); }); };
    PopUp<CommonBuyItem>().ShowView(offer, Menu().Showing(), {.onBuySuccess = buy});
}
