/*
 * Lists the dishes the player owns, ten to a page, and feeds the chosen one to the cat in
 * IndoorManager::CatToInviteOrFeed. ShowFoods builds OwnedFoodList, from which the pages read by
 * index. A tap goes to EatIt, which checks the cat and may ask first, then to Serve, which draws
 * the outcome, sends the use of the dish and opens the growing-up screen on success. CurFoodToFeed
 * is set before sending and cleared on failure.
 */
#include "game/hotel/menus/FeedMenu.h"

#include <algorithm>

#include "core/GameManager.h"
#include "core/SceneManager.h"
#include "core/TextTools.h"
#include "engine/Controls.h"
#include "game/building/IndoorManager.h"
#include "game/cats/CatsExcelLoader.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/cats/CommonCatLevelUpMenu.h"
#include "game/cats/PlayerCatsData.h"
#include "game/deeds/TaskManager.h"
#include "game/hotel/menus/GrowingUpMenu.h"
#include "game/items/AdvBonusLoader.h"
#include "game/items/ItemPictures.h"
#include "game/items/ItemPlayerData.h"
#include "net/GameKbeManager.h"
#include "ui/lists/SnapScroll.h"
#include "ui/menus/UIConstant.h"
#include "ui/popups/CommonMSGBox.h"
#include "ui/popups/UINewsBox.h"
#include "ui/widgets/UITools.h"

namespace {
constexpr std::size_t countPerPage = 10;
}  // namespace

void FeedMenu::DoOnEntering(const Args&) {
    // Without a cat that passes the check the eater is hidden, but the dishes can be looked
    // through; EatIt then refuses the tap.
    const CatInfo_BaseInfo* cat = Data<PlayerCatsData>().CheckCat(IndoorManager::CatToInviteOrFeed) ? Table<CatsInfoLoader>().GetBaseInfo(IndoorManager::CatToInviteOrFeed) : nullptr;
    GameObject& eater = Need("BG/Eater");
    eater.SetActive(cat != nullptr);
    if (cat) CommonUtils::SetSprite(eater.Need<Image>("Face"), ResType::Cat_Face, cat->resID);
    if (cat) eater.Need<Text>("Name").SetText(cat->name);
    auto& byFlavour = Need<Toggle>("BG/Tabs/ATK");
    // Set before the listener is attached, so that this reset doesn't build the list; the last
    // line does it once. Later, ATK going on sorts by flavour and going off brings back the plain
    // order.
    Need<Toggle>("BG/Tabs/All").Set(true);
    byFlavour.onChange.Add(Showing(), [this](bool on) { ShowFoods(on); });
    ShowFoods(false);
}
void FeedMenu::ShowFoods(bool byFlavour) {
    OwnedFoodList.clear();
    if (const auto* food = Data<ItemPlayerData>().GetItemDict(ItemType::FoodProduct))
        for (const auto& [itemID, count] : *food)
            if (count > 0 && Table<AdvBonusLoader>().Find(itemID)) OwnedFoodList.push_back(itemID);  // a later version's dish waits for it
    // Compares flavour first and ID second, which gives dishes of one flavour a fixed order. An
    // item of another class sorts as type A.
    const auto flavour = [](const std::string& itemID) {
        const auto* food = Table<AdvBonusLoader>().GetItem<FoodProductItem>(itemID);
        return std::pair(food ? food->fpType : FPType::A, itemID);
    };
    if (byFlavour) std::sort(OwnedFoodList.begin(), OwnedFoodList.end(), [&](const auto& a, const auto& b) { return flavour(a) < flavour(b); });
    const bool any = !OwnedFoodList.empty();
    for (const char* part : {"BG/ItemList", "BG/Prev", "BG/Next", "BG/PageTips"}) Need(part).SetActive(any);
    Need("Text").SetActive(!any);
    if (!any) return;
    // One row of dishes makes a low board.
    constexpr float high = 470, low = 300, listPlace = -4;
    // Up to five dishes the board shrinks by 170 to 300, and the list moves by half of that, from
    // -4 to -89. From six on both keep their full measure.
    const float saved = OwnedFoodList.size() * 2 <= countPerPage ? high - low : 0;
    Need("BG").SetSize({Need("BG").Size().x, high - saved});
    Need("BG/ItemList").SetAnchoredPosition({0, listPlace - saved / 2});
    auto& pages = Need<ScrollPagesUtil>("BG/ItemList");
    // Rounds up: 10 dishes give one page, 11 give two. The unsigned subtraction would wrap on an
    // empty list, which the return above rules out.
    const auto count = static_cast<int>((OwnedFoodList.size() - 1) / countPerPage) + 1;
    pages.Show(count, Showing(), [this](GameObject& page, int index) { LoadFoodItem(page, static_cast<std::size_t>(index)); }, &Need<Text>("BG/PageTips"));
    pages.InitSwitchPageButton(false, Need<Button>("BG/Prev"), Need<Button>("BG/Next"));
}

void FeedMenu::LoadFoodItem(const GameObject& page, std::size_t pageIdx) {
    // A page needs at least ten children. On page 1, cell 3 shows dish 13, both counted from 0;
    // cells past the last dish are switched off.
    for (std::size_t i = 0; i < countPerPage; ++i) {
        GameObject& cell = page.Child(static_cast<int>(i));
        const std::size_t food = pageIdx * countPerPage + i;
        cell.SetActive(food < OwnedFoodList.size());
        if (food < OwnedFoodList.size()) ShowFood(cell, OwnedFoodList[food]);
    }
}
void FeedMenu::ShowFood(GameObject& cell, const std::string& itemID) {
    const auto* food = dynamic_cast<const FoodProductItem*>(Table<AdvBonusLoader>().Find(itemID));
    if (!food) return cell.SetActive(false);
    cell.Need<Image>("Item").SetSprite(ItemPictures::GetAdvBonusSpriteById(itemID));
    CommonUtils::SetSprite(cell.Need<Image>("Level"), ResType::Level_Left, static_cast<int>(food->level));
    cell.Need<Text>("Type").SetText(MyStringUtil::FPType2Name(MyStringUtil::GetStringByFPType(food->fpType)));
    cell.Need<Text>("Name").SetText(food->name);
    cell.Need<Text>("Amount").SetText("x" + std::to_string(Data<ItemPlayerData>().GetItemAmount(itemID)));
    cell.Need<Button>().OnClick(Showing(), [this, itemID] { EatIt(itemID); });
}

void FeedMenu::EatIt(const std::string& itemID) {
    const int cat = IndoorManager::CatToInviteOrFeed;
    // Serve relies on this check, as it uses the cat's base info without testing the pointer.
    if (!Data<PlayerCatsData>().CheckCat(cat)) return SceneManager::ShowCommonLineTip("先去大厅摸摸想喂的猫咪吧~");
    if (!Data<PlayerCatsData>().IsClosest(cat)) return Serve(itemID);
    SceneManager::ShowCommonMSGBox("提示", CatsInfoLoader::ToldOf(cat, "它已经是最亲密的朋友啦，还要喂吗？"), {Showing(), [this, itemID] { Serve(itemID); }});
}
void FeedMenu::Serve(const std::string& itemID) {
    auto& cats = Data<PlayerCatsData>();
    const int cat = IndoorManager::CatToInviteOrFeed;
    // Drawn before the request goes out, so that the updates and the growing-up screen work from
    // one and the same outcome.
    auto meal = MealOutcome::Draw(*Table<AdvBonusLoader>().GetItem<FoodProductItem>(itemID), *Table<CatsInfoLoader>().GetBaseInfo(cat));
    // Must come before the lambda below, which copies the meal; otherwise the growing-up screen
    // would get the love that was drawn.
    if (Data<PlayerCatsData>().IsClosest(cat)) meal.addLoveNum = meal.superAddLoveNum = 0;
    IndoorManager::CurFoodToFeed = itemID;
    // Wait() is called while the lambda is being built, thus before the closeness update below;
    // its result goes on to the growing-up screen with the meal.
    const auto serve = [meal, levels = PopUp<CommonCatLevelUpMenu>().Wait(), hold = Work()](const Json&) {
        SceneManager::GetInstance().PopUIAndOpen(UIConstant::UI_Menu_Feed, UIConstant::UI_Menu_GrowingUp, {meal, levels});
    };
    const auto dish = Data<ItemPlayerData>().UseItem(itemID, 1, ItemUsage::Feed, Showing(), serve, [this](const Json& reply) { OnFeedFail(reply["state"].i32()); }, true);
    GameKbeManager::GetInstance().With(dish.front(), [&] {
        // A meal without gain skips the closeness update, so the weekly task is advanced directly.
        if (meal.Gain()) cats.CatClosenessUpdate(cat, meal.Gain(), CatClosenessSrc::Feed, &cats);
        else TaskManager::UpdateWeekTaskProcess(WeekTaskType::Fed);  // it ate all the same
        // The flavour is unlocked when the meal succeeded and was the favourite; the secret is
        // updated whatever the outcome.
        if (meal.isSuccess && meal.isfavoriteFlavorType) cats.ReqUnLockCatFP(cat, &cats);
        cats.ReqUpdateCatSecret(cat, CatInfo_SecretDataType::Interact);
    });
}
void FeedMenu::OnFeedFail(int state) {
    // Takes back the dish that Serve noted before sending. The state then picks the message: -3
    // for the level's feeding limit, -2 for too little stock, and the plain one for the rest.
    IndoorManager::CurFoodToFeed.clear();
    IndoorManager::GiftMaxIncrease = 0;
    PopUp<UINewsBox>().DoShowNews(state == -3   ? "喂食失败啦！猫咪该等级的喂食次数已经达到上限~请努力提升好感度哦~"
                                  : state == -2 ? "喂食失败啦！食物库存不足哦~"
                                                : "喂食失败啦！");
}
