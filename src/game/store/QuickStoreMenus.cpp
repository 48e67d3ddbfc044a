/*
 * Runs the small offers outside the full store: the card, any other recommended gift, and the two
 * ways round adverts. The first two ask StorePlayerData for the gift on entering, leave at once if
 * there is none that fits, and buy through DoBuyRecommendGift. They pass no success call, but
 * close when the event DoStoreShowRwdSuccess arrives. The advert menu looks up fixed products and
 * goes straight to the payment pop-up.
 */
#include "game/store/QuickStoreMenus.h"

#include <utility>

#include "core/ClientMessageConst.h"
#include "core/Const.h"
#include "core/GameManager.h"
#include "core/QEventSystem.h"
#include "core/SceneManager.h"
#include "data/FmodSoundManager.h"
#include "data/FmodSoundPathConst.h"
#include "engine/Controls.h"
#include "engine/Tween.h"
#include "game/store/CommonSelectPayTypeMenu.h"
#include "game/store/RewardCells.h"
#include "game/store/StorePlayerData.h"
#include "net/PlayerPrefabsUtil.h"
#include "sdk/StatisticsHelper.h"
#include "ui/menus/UIConstant.h"
#include "ui/widgets/TimeRemain.h"
#include "ui/widgets/UITools.h"

namespace {
constexpr const char* monthCard = "3";
constexpr int cards = 1;                               // a tab of the store
void GoCards() { SceneManager::GetInstance().OpenAnew(UIConstant::UI_Menu_NewStore, {cards}); }
}  // namespace

void OfferMenu::GrowOutOf(const char* hotelButton) {
    const UIBase* hotel = SceneManager::GetInstance().GetUIBaseWithoutCreate(UIConstant::UI_Menu_Hotel);
    // The hotel is only looked for, never created for this. Without it or its button, Content
    // keeps the pivot it has.
    if (const GameObject* button = hotel ? hotel->Find(hotelButton) : nullptr) CommonUtils::SetPivotUnMove(button->WorldPosition(), Need("Content"));
}

void OfferMenu::PlayMusic(const std::string& event) {
    // Must be read before the change, or the former music is lost. A second call before the exit
    // would remember the offer's own music instead.
    formerMusic_ = FmodSoundManager::GetInstance().PlayingBgm();
    FmodSoundManager::GetInstance().ChangeBgmEvent(event);
}
void OfferMenu::DoOnExiting() {
    // The exchange empties the field, so the music is put back once at most; a menu that never
    // called PlayMusic changes nothing here. A class that overrides this must still call it.
    if (const std::string former = std::exchange(formerMusic_, ""); !former.empty()) FmodSoundManager::GetInstance().ChangeBgmEvent(former);
}

// --- the card ---

bool OpenQuickSubscribe(int mode) {
    // True only if the panel really opened.
    if (Data<StorePlayerData>().NeedShowQuickSubcribe()) return SceneManager::GetInstance().PushUIPanel(UIConstant::UI_Menu_QuickSubscribeStore, {mode}) != nullptr;
    SceneManager::ShowCommonLineTip("当前已无推荐的特惠礼包");
    return false;
}

void QuickSubscribeStoreMenu::InitData() {
    GrowOutOf("BtnList/RightBar/GoQuickStore");
    OnTap("Content/Board_1/GoBuy", [this] { DoExit_WithAction(GoCards); });
    OnTap("Content/Board_2/Buy", [this] { OnClickBuyBtn(); });
}
void QuickSubscribeStoreMenu::DoOnEntering(const Args& args) {
    const StorePlayerData& store = Data<StorePlayerData>();
    // The recommended gift may be of another kind or missing; the cast gives null for both, and
    // the menu leaves.
    const auto card = std::dynamic_pointer_cast<const SubscribeShopItemDataRef>(store.GetCurrRecommendGiftData());
    if (!card) return DoExit();
    const bool isExtra = store.IsSbuscribeLimitRwdEnable();
    Need("Content/Board_1").SetActive(!isExtra);
    Need("Content/Board_2").SetActive(isExtra);
    // -1 stands for the board without the limited extra. With the extra it is the caller's number,
    // or 1 if none came: opened with 2, it stays 2 and the greeting for new managers is shown.
    mode = isExtra ? Arg<int>(args, 0).value_or(1) : -1;
    if (isExtra) {
        auto& remain = Need<TimeRemain>("Content/Board_2/Remain");
        // An end of 0 means that there is nothing to count down to.
        remain.SetActive(store.GetSbuscribeLimitEnd() > 0);
        if (store.GetSbuscribeLimitEnd() > 0) remain.SetRemain(store.GetSbuscribeLimitEnd(), "@后 福利结束");
        Need<Text>("Content/Board_2/Word").SetText(mode == 1 ? "有了它，车票恢复得更快" : "送给新店长的一份小心意");
        Need<Text>("Content/Board_2/Buy/Price").SetText("￥ " + std::to_string(card->GetYuan()));
        // A copy, since the limited rewards are appended and the table's own list must stay as it
        // is.
        std::vector<RewardItem> rewards = card->firstRwdList;
        rewards.insert(rewards.end(), card->tmLmtRwdList.begin(), card->tmLmtRwdList.end());
        ShowOffer(Need("Content/Board_2/Rewards"), rewards);
        // Needed on this board alone: the other one has no purchase, only the way to the store.
        QEventSystem::GetInstance().Register(ClientMessageConst::DoStoreShowRwdSuccess, Showing(), [this](int, const Json&) { DoExit(); });
    }
    StatisticsHelper::SendQuickGiftPop(mode);
    PlayMusic(FmodSoundPathConst::fmodEvent_bgm_QuickSubscribeMenu);
}
void QuickSubscribeStoreMenu::DoOnExiting() {
    OfferMenu::DoOnExiting();
    // Written at every exit, bought or not, and from the table's recommendation rather than from
    // the card shown.
    PlayerPrefabsUtil::SavePlayerDataInt(Const::Player_Prefab_CurrRecommendShopItem, Table<StoreLoader>().GetRecommendGift().refId);
}

void QuickSubscribeStoreMenu::OnClickBuyBtn() {
    // The extra may run out while the menu is open, so it is checked again at the tap; the player
    // is then led to the card tab instead.
    if (!Data<StorePlayerData>().IsSbuscribeLimitRwdEnable()) return SceneManager::ShowCommonLineTip("限时福利已结束", Showing(), [this] { DoExit_WithAction(GoCards); });
    Data<StorePlayerData>().DoBuyRecommendGift(Name_UI, Showing(), nullptr, [](int) {}, mode);
}

// --- any other ---

void QuickStoreMenu::InitData() {
    GrowOutOf("BtnList/RightBar/GoQuickStore");
    OnTap("Content/Board/Buy", [this] { Data<StorePlayerData>().DoBuyRecommendGift(Name_UI, Showing(), nullptr, [](int) {}, 0); });
    GameObject& button = Need("Content/Board/Buy");
    // Squashed to 0.89 by 1.13 and back to 1, a quarter of a second each. Ending at 1 lets the
    // endless loop begin again without a jump.
    Sequence(&button).Append(Tween::Scale(button, {0.89f, 1.13f}, 0.25f).With(Ease::OutCubic)).Append(Tween::Scale(button, 1, 0.25f).With(Ease::InCubic)).Loops(-1);
}
void QuickStoreMenu::DoOnEntering(const Args&) {
    const ShopItemPtr gift = Data<StorePlayerData>().GetCurrRecommendGiftData();
    if (!gift) return DoExit();
    const auto card = std::dynamic_pointer_cast<const SubscribeShopItemDataRef>(gift);
    Need<Text>("Content/Board/Name").SetText(gift->GetDescribe());
    Need<Text>("Content/Board/Buy/Price").SetText("￥ " + std::to_string(gift->GetYuan()));
    // A card shows its first-purchase rewards; other gifts show their usual list.
    ShowOffer(Need("Content/Board/Rewards"), card ? card->firstRwdList : gift->GetRwdList());
    QEventSystem::GetInstance().Register(ClientMessageConst::DoStoreShowRwdSuccess, Showing(), [this](int, const Json&) { DoExit(); });
}

// --- adverts ---

void GetAdTicketMenu::InitData() {
    OnTap("Content/Buy1", [this] { Buy(Const::ID_StoreItem_AdSkip, 0); });
    OnTap("Content/Buy30", [this] { Buy(monthCard, 30); });
}
void GetAdTicketMenu::DoOnEntering(const Args&) {
    for (const auto& [button, product] : {std::pair{"Content/Buy1", Const::ID_StoreItem_AdSkip}, {"Content/Buy30", monthCard}}) {
        const ShopItemPtr item = Table<StoreLoader>().FindShopItem(product);
        // A product that the table lacks hides its button, so no price is read from null.
        Need(button).SetActive(item != nullptr);
        if (item) Need<Text>(button + std::string("/Price")).SetText("￥ " + std::to_string(item->GetYuan()));
    }
}
void GetAdTicketMenu::Buy(const char* product, int mostDays) {
    const ShopItemPtr item = Table<StoreLoader>().FindShopItem(product);
    // 0 as mostDays switches the limit off, as for the single skip. The card passes 30: with 30
    // left it can still be bought, with 31 it is refused.
    if (mostDays && Data<StorePlayerData>().GetLeftSubscribeTime() > mostDays) return SceneManager::ShowCommonMSGBox("无法继续购买", "暂时无法购买星愿年卡，累计星愿卡时长不能超过15个月哦");
    if (item) PopUp<CommonSelectPayTypeMenu>().DoShow(Name_UI, item, nullptr);
}
