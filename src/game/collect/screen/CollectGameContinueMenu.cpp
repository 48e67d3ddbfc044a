/*
 * Offers to continue a lost board and passes the choice to one of two callbacks received on
 * entering. DoOnEntering sets the price first, because the crystal display and Pay both depend on
 * it. Paying, going on for free and a watched advert lead to done_, while the cancel button and
 * DoExit lead to cancle_. Each goes through Answer, which closes the menu along with the call.
 */
#include "game/collect/screen/CollectGameContinueMenu.h"

#include "core/GameManager.h"
#include "core/SceneManager.h"
#include "engine/Controls.h"
#include "game/collect/CollectGamePlayerData.h"
#include "game/items/CurrencyPlayerData.h"
#include "game/story/NewStoryLoader.h"
#include "net/GameKbeManager.h"
#include "sdk/GameSDKManager.h"
#include "sdk/StatisticsHelper.h"
#include "ui/menus/UIConstant.h"

namespace {
constexpr int needCrystalNums[] = {60, 40, 20};       // by the revives that are left
constexpr int crystalGift = 1;
}  // namespace

void CollectGameContinueMenu::InitData() {
    OnTap("Content/BtnDone", [this] { Pay(); });
    OnTap("Content/BtnAds", [this] { WatchAdvert(); });
    OnTap("Content/BtnCancle", [this] { Answer(cancle_); });
}

void CollectGameContinueMenu::DoOnEntering(const Args& args) {
    // The clamp keeps left - 1 inside the price table. A missing argument counts as 3 and costs
    // 20; with 1 left the price is 60.
    const int left = std::clamp(Arg<int>(args, 0).value_or(3), 1, 3);
    const bool isHpmode = Arg<bool>(args, 1).value_or(false);
    done_ = Arg<OwnedCall<>>(args, 2).value_or(nullptr);
    cancle_ = Arg<OwnedCall<>>(args, 3).value_or(nullptr);
    // Who doesn't know the store yet goes on for free.
    const auto* store = Table<NewStoryLoader>().GetUnlockFuncData(NewStoryLoader::GetFuncIDWithKey(UIConstant::UI_Menu_TimeGiftStoreMenu));
    // Without a store entry in the table the revive is paid; only an entry that exists and is
    // inactive makes it free.
    const bool isPaid = !store || store->isActiveBtn();
    price_ = isPaid ? needCrystalNums[left - 1] : 0;
    Need<Text>("Content/Tip_1").SetText(isHpmode ? "再给一颗心，就能接着找！" : "再走两步，也许就找到了！");
    Need<Image>("Content/Icon").SetSprite(Pictures::Find(isHpmode ? "ui/heart" : "Collect/step"));
    Need<Text>("Content/Tip_2").SetText("本关卡内，剩余可复活次数  " + std::to_string(left) + " 次 ");
    Need<Text>("Content/BtnDone/Num").SetText(isPaid ? std::to_string(price_) : "免费");
    Need("Content/Crystal").SetActive(isPaid);
    ShowCrystals();
    Data<CurrencyPlayerData>().ModifySuccess.Add(Showing(), [this] { ShowCrystals(); });  // bought from here
    Need("Content/BtnAds").SetActive(isPaid);
    StatisticsHelper::SendAdsShow(AdsEnterKind::CollectGame);
}

void CollectGameContinueMenu::ShowCrystals() {
    const int crystals = Data<CurrencyPlayerData>().GetCurrency(CurrencyKind::Crystal);
    Need<Text>("Content/Crystal/Text").SetText(std::to_string(crystals));
    // A free revive has price 0, so the warning stays hidden even with no crystals.
    Need("Content/CantTip").SetActive(crystals < price_);
}

void CollectGameContinueMenu::Pay() {
    if (price_ == 0) return Answer(done_);
    if (!Data<CurrencyPlayerData>().IsEnoughCurrency(CurrencyKind::Crystal, price_)) {
        // This menu stays open beneath the store, and the player has to press the button again
        // after buying.
        SceneManager::GetInstance().PushUIPanel(UIConstant::UI_Menu_TimeGiftStoreMenu, {crystalGift, price_});
        return;
    }
    // A game that ends before the next step gives the price back. Kept, it is paid by then in any case.
    const Lock::Hold kept = GameKbeManager::GetInstance().Keep();
    // Recorded before the crystals are requested, so no moment exists in which they are spent
    // without a record. A refusal sets it back to 0, since otherwise a price never paid could be
    // given back.
    CollectGamePlayerData::SaveContinuePrice(price_);
    Data<CurrencyPlayerData>().ReduceCurrency(CurrencyKind::Crystal, price_, Showing(), [this, work = Work()](const Json&) { Answer(done_); },
                           [work = Work()](const Json&) {
                               CollectGamePlayerData::SaveContinuePrice(0);
                               SceneManager::ShowCommonLineTip("没有付成，请再试一次");
                           });
}
void CollectGameContinueMenu::WatchAdvert() {
    GameSDKManager::GetInstance().ReqPlayADS(AdsEnterKind::CollectGame, Showing(), [this, work = Work()](const Json& answer) {
        // Any result but 0 leaves the menu open, with every choice still available.
        if (answer["result"].i32() != 0) Answer(done_);
    }, true);
}
void CollectGameContinueMenu::Answer(const OwnedCall<>& call) {
    // The callback is captured by copy because `call` refers to a member of this menu, which may
    // not outlast its own exit.
    DoExit_WithAction([call] { call(); });
}
