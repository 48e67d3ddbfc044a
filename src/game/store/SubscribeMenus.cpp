/*
 * Shows a subscription card at its stages: the daily claim, the pop-up after a purchase, the
 * limited extra for players without running days, and two small buttons. The menus and the updater
 * read their state from StorePlayerData and the shop table when they refresh and keep no copy. A
 * claim runs from request to reward pop-up to exit, while the purchase pop-up hands control back
 * to the store data once it has closed.
 */
#include "game/store/SubscribeMenus.h"

#include "core/GameManager.h"
#include "core/SceneManager.h"
#include "data/FmodSoundPathConst.h"
#include "data/ResManager.h"
#include "engine/Controls.h"
#include "game/items/CommonShowRewardMenu.h"
#include "game/store/RewardCells.h"
#include "game/store/StoreLoader.h"
#include "game/store/StorePlayerData.h"
#include "ui/menus/UIConstant.h"
#include "ui/popups/CommonLineTip.h"
#include "ui/widgets/GOExtentionUtil.h"
#include "ui/widgets/UITools.h"

// --- each day ---

void SubscribeRwdMenu::InitData() {
    OnTap("Content/DoneBtn", [this] { Sign(); });
    GOExtentionUtil::AddMusicOnGO(Object(), {FmodSoundPathConst::fmodEvent_dailyRewardClaimed});
}
void SubscribeRwdMenu::DoOnEntering(const Args&) { RefreshRewardItem(); }
void SubscribeRwdMenu::RefreshRewardItem() {
    const StorePlayerData& store = Data<StorePlayerData>();
    const auto card = Table<StoreLoader>().GetShopItem<SubscribeShopItemDataRef>(store.GetRewardCard());
    const bool waits = store.CanGetTodayMonthRwd(SubscribeType::BaseMonth);
    // The claim button and the close button are opposites after a refresh, so one of the two is
    // there to use. Only a failed claim leaves both open.
    Need<Button>("Content/DoneBtn").interactable = waits;
    Need("Content/Close").SetActive(!waits);       // what waits is taken first
    Need<Text>("Content/Days").SetText("剩余 " + std::to_string(store.GetLeftSubscribeTime()) + "天");
    // The list is empty when the card isn't in the table or no days are left, so the row is
    // refreshed in either case.
    ShowRewards(Need("Content/Rewards"), card && store.GetLeftSubscribeTime() > 0 ? card->rewardList : std::vector<RewardItem>());
}
void SubscribeRwdMenu::Sign() {
    GOExtentionUtil::PlayOneShotOnGameObject(Object(), FmodSoundPathConst::fmodEvent_dailyRewardClaimed);
    // Both callbacks hold the value of Work(), and the successful one passes it on to the pop-up,
    // so it lives on until the menu is told to exit.
    Data<StorePlayerData>().ReqGetSubscribeRwdKey(SubscribeType::BaseMonth, Showing(), [this, work = Work()](const Json& reply) {
        PopUp<CommonShowRewardMenu>().DoShowAni(RewardItemConfig::GetRwdList(reply["rwdList"]), Showing(), [this, work] { DoExit(); });
    }, [this, work = Work()](const Json&) {
        SceneManager::ShowCommonLineTip("没有领到，请稍后再试");
        RefreshRewardItem();
        // This has to follow the refresh, which hides the close button as long as the reward still
        // waits. The other way round, a player whose claim keeps failing could not leave.
        Need("Content/Close").SetActive(true);
    });
}

// --- when it was bought ---

void SubscribeUnlockMenu::DoOnEntering(const Args& args) {
    constexpr const char* monthCard = "3";
    const auto product = Arg<std::string>(args, 0);
    const auto rewards = Arg<std::vector<RewardItem>>(args, 1);
    // Both arguments are required. Without either, the menu leaves before it fills in anything.
    if (!product || !rewards) return DoExit();
    const auto card = Table<StoreLoader>().GetShopItem<SubscribeShopItemDataRef>(*product);
    Need<Text>("Content/Day").SetText(card ? std::to_string(card->addDay) + " 天" : "");
    ShowRewards(Need("Content/Rewards/Viewport/Content"), *rewards);
    CommonUtils::SetScrollRow(Need<ScrollView>("Content/Rewards"));
    auto& figure = Need<SkeletonGraphic>("Content/Card");
    figure.startSkin = *product == monthCard ? "Card_1" : "Card_2";
    // The skin is a start value and so is set before the rebuild, with the animations after it.
    // Start and Rotate run once each, then Idle loops.
    figure.Rebuild();
    figure.Play(0, "Start", false);
    figure.Queue(0, "Rotate", false);
    figure.Queue(0, "Idle", true);
    // The card turns in the middle, then makes room for what it is good for.
    constexpr float frame = 0.05f;
    const Vec2 middle{0, 20}, aside{-240, 20};
    figure.Object().SetAnchoredPosition(middle);
    Sequence show(Showing());
    // The card stays in the middle for 13 * 0.05 = 0.65 s and moves aside in 0.6 s, so the first
    // tip begins to grow after 1.25 s. The tips follow one another, 0.2 s each.
    show.Wait(13 * frame).Append(Tween::Move(figure.Object(), aside, 12 * frame).With(Ease::OutCubic));
    for (GameObject* tip : Need("Content/Tips").Children()) {
        // Shrunk at once, though its tween comes later; otherwise the tips would stand there in
        // full size while the card turns.
        tip->SetLocalScale(0);
        show.Append(Tween::Scale(*tip, 1, 4 * frame).With(Ease::OutBack));
    }
}
// The callback belongs to GameManager and captures nothing of the menu, because it runs when the
// menu has already left.
void SubscribeUnlockMenu::DoOnExiting() { AddEvent_AfterExit(&GameManager::GetInstance(), [] { Data<StorePlayerData>().DoAfterShowRwd(); }); }

// --- what is on top for new players ---

void SubscribeRewardUpdater::Refresh() {
    const StorePlayerData& store = Data<StorePlayerData>();
    const std::int64_t end = store.GetSbuscribeLimitEnd();
    const bool isOpen = store.GetLeftSubscribeTime() < 1 && store.IsSbuscribeLimitRwdEnable();
    SetView(!isOpen);
    for (const char* card : {"M", "Y"}) {
        auto& remain = Need<TimeRemain>(std::string(card) + "/Limit/Remain");
        remain.SetActive(isOpen && end > 0);
        // Cleared before the early `continue`, so that a handler from an earlier refresh can't
        // fire for an extra that has closed. An extra that is open without an end time is shown,
        // but gets no countdown.
        remain.OnTimeOver = nullptr;
        if (!isOpen || end <= 0) continue;
        remain.SetRemain(end, "@后结束");
        remain.OnTimeOver = [this] { SetView(true); };
    }
}
// Both cards change together: the extra's node is hidden or shown, and each cat gets the skeleton
// for that state. The skeleton must be in place before the rebuild.
void SubscribeRewardUpdater::SetView(bool isTimeOver) {
    const auto wear = [this](const char* card, int cat) {
        auto& figure = Need<SkeletonGraphic>(std::string(card) + "/Cat");
        figure.skeleton = ResManager::GetSpines(SpineResType::CatSpine, cat);
        figure.Rebuild();
        figure.Play(0, "emo_happy", true);
    };
    for (const char* card : {"M", "Y"}) Need(std::string(card) + "/Limit").SetActive(!isTimeOver);
    wear("M", isTimeOver ? 16 : 205);
    wear("Y", isTimeOver ? 260 : 205);
}

// --- small ones ---

void SubscribeRedeemShopJumper::OnCreate() {
    static constexpr int cardShop = 2;
    Object().Need<Button>().OnClick(this, [] { SceneManager::GetInstance().PushUIPanel(UIConstant::UI_Menu_BattlePassRedeem, {cardShop}); });
}
void FunctionItemGO::OnCreate() {
    Object().Need<Button>().OnClick(this, [this] { OnClick(); });
}
void FunctionItemGO::OnClick() const {
    // The prefix is cut off, so "Item_1_7" opens the item "1_7". Any other text that isn't empty
    // gets one of two fixed lines, so a further function needs a case of its own.
    if (FuncId.starts_with("Item_")) RewardItem(RewardType::Item, FuncId.substr(5), 1).OnClick();
    else if (!FuncId.empty()) PopUp<CommonLineTip>().DoShow(FuncId == "Func_2" ? "在玩家不在时,猫管家会帮助玩家自动喂食、喂水、铲猫砂" : "车票恢复时间缩短30%", false, false);
}
