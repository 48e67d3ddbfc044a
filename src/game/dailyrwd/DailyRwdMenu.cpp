/*
 * Shows the sign-in days as cards and lets the player take today's reward. The cards are built
 * from the player's data on entering and again whenever that data reports a change; DoneDays and
 * IsTaken decide how they look. Sign sends the request, and on success ShowReward turns the card,
 * plays the coins or opens the pop-up, and closes the menu. The badge reads the same data on its
 * own.
 */
#include "game/dailyrwd/DailyRwdMenu.h"

#include "core/GameManager.h"
#include "core/MyStringUtil.h"
#include "engine/Controls.h"
#include "engine/Template.h"
#include "engine/Tween.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/items/CommonShowRewardMenu.h"
#include "game/items/Fitting.h"
#include "ui/widgets/GOExtentionUtil.h"
#include "ui/widgets/UITools.h"

namespace {
constexpr const char *claimed = "event:/Indoor/dailyRewardClaimed", *list = "Content/RewardItemView", *done = "Content/DoneBtn";
constexpr float turn = 0.3f, shown = 1.1f;
DailyRwdPlayerData& Days() { return Data<DailyRwdPlayerData>(); }
const char* TemplateOf(DailyRwdType type) { return type == DailyRwdType::Coin ? "DailyRwd/DailyItem_Coin" : type == DailyRwdType::Cat ? "DailyRwd/DailyItem_Cat" : "DailyRwd/DailyItem_Item"; }
}  // namespace

void BaseDailyReward::InitData(const DailyRwd& day) {
    day_ = day;
    // An open day is fitted to what the player has now, and ShowReward later shows this same
    // result. A taken day shows its plain reward, since fitting it again could count the reward
    // already received.
    coming = Days().IsTaken(day.day) ? day.Reward() : Fitting({day.Reward()}, Holder::Player()).front();
    Need<Image>("Item").SetSprite(coming.GetRwdItemSprite());
    Need<Text>("ItemNum").SetText("x" + MyStringUtil::MoneyToText(coming.rewardItemNum));
    // Looked up with Find, so a template may do without a rank.
    if (GameObject* rank = Find("Rank")) rank->SetActive(coming.rewardType == RewardType::CatPiece);
    if (Image* rank = Find<Image>("Rank/Level"))
        CommonUtils::SetSprite(*rank, ResType::PickCat_Level, static_cast<int>(Table<CatsInfoLoader>().IsCatSR(std::atoi(day.itemID.c_str()))));
    RefreshInfo();
}
void BaseDailyReward::RefreshInfo() {
    const bool isTaken = Days().IsTaken(day_.day);
    Need("Flag").SetActive(isTaken);
    Need("BlackImage").SetActive(isTaken);
    // DoneDays is the number of the current day even before its reward is taken; Sign looks up
    // today's entry by it too.
    Need("Today").SetActive(!isTaken && day_.day == Days().DoneDays);
    Need<Text>("Text").SetText("第" + std::to_string(day_.day) + "天 " + (isTaken ? "已领取" : coming.GetLook().name));
}
void BaseDailyReward::OnGetReward() {
    // The labels change while the card has no width, so the switch to the taken look is not seen.
    Sequence(this).Append(Tween::ScaleX(Object(), 0, turn)).AppendCall([this] { RefreshInfo(); }).Append(Tween::ScaleX(Object(), 1, turn));
}

void DailyRwdDot::OnFrame() {
    const auto* days = FindData<DailyRwdPlayerData>();
    // Without the player's data the badge stays hidden.
    CommonUtils::SetCanvasShow(Object(), days && days->CanGetToday());
}

void DailyRwdMenu::InitData() {
    Need<CommonMoneyAnitip>("MoneyAniPage").InitData();
    GOExtentionUtil::AddMusicOnGO(Object(), {claimed});
    OnTap(done + std::string("/BG"), [this] { Sign(); });
}
void DailyRwdMenu::DoOnEntering(const Args&) {
    const auto build = [this] {
        LoadRewardItem();
        RefreshRewardItem();
    };
    build();
    // A change builds all cards anew, so no reference to a card should be kept beyond it.
    Days().onChange.Add(Showing(), build);
}
void DailyRwdMenu::DoOnResuming() {
    UIBase::DoOnResuming();
    RefreshRewardItem();
}

void DailyRwdMenu::LoadRewardItem() {
    GameObject& content = Need(list + std::string("/Viewport/Content"));
    for (GameObject* old : content.Children()) old->DestroyNow();
    // The map still refers to the cards just destroyed.
    cards_.clear();
    for (const auto& [number, day] : Days().rwdsItems) {
        auto& card = Templates::Instantiate(TemplateOf(day.type), &content)->Need<BaseDailyReward>();
        card.InitData(day);
        cards_[number] = &card;
    }
}
void DailyRwdMenu::RefreshRewardItem() {
    for (const auto& [number, card] : cards_) card->RefreshInfo();
    JumpToLatest();
    Need(done + std::string("/BlackBG")).SetActive(!Days().CanGetToday());
    Need<Button>("CloseBtn").interactable = !Days().CanGetToday();  // first the reward; a tap beside leaves it for later
}
void DailyRwdMenu::JumpToLatest() {
    const int today = Days().DoneDays, all = static_cast<int>(cards_.size());
    // With 30 cards, day 10 scrolls to 9/30, or 0.3. From day 27 on, 27 + 3 is no longer below 30
    // and the list goes to its end. An empty list is answered first, which avoids dividing by 0.
    Need<ScrollView>(list).SetProgress(all == 0 ? 0 : today + 3 < all ? static_cast<float>(today - 1) / static_cast<float>(all) : 1);
}
void DailyRwdMenu::OnFrame() {
    const float place = Need<ScrollView>(list).Progress();
    // The margin of 0.01 at either end hides a mark although the list has not come to rest exactly
    // at 0 or 1.
    Need(list + std::string("/LeftMark")).SetActive(place > 0.01f);
    Need(list + std::string("/RightMark")).SetActive(place < 0.99f);
}

void DailyRwdMenu::Sign() {
    const auto work = Work();
    const auto today = Days().rwdsItems.find(Days().DoneDays);
    // A day without an entry sends nothing.
    if (today == Days().rwdsItems.end()) return;
    // The day is copied into the callback, as the iterator might not outlive a change of the list
    // before the reply.
    Days().ReqSignToday({Showing(), [this, work, day = today->second] { ShowReward(day); }}, {Showing(), [work] {}});
}
void DailyRwdMenu::ShowReward(const DailyRwd& day) {
    GOExtentionUtil::PlayOneShotOnGameObject(Object(), claimed);
    Need(done + std::string("/BlackBG")).SetActive(true);
    BaseDailyReward& card = *cards_.at(day.day);
    card.OnGetReward();
    if (day.type == DailyRwdType::Coin) {
        auto& coins = Need<CommonMoneyAnitip>("MoneyAniPage");
        // Drops the first two characters of the id and appends the amount, so "1_3" with 50 gives
        // "3_50". The id must have at least two characters.
        coins.SetRewardInfo(day.itemID.substr(2) + "_" + std::to_string(day.Reward().rewardItemNum), card.Object().WorldPosition(), true);
        coins.DoAni(Showing(), nullptr);
    }
    // The reward is copied, because the card may be rebuilt during the wait. Coins have had their
    // own animation and cat pieces get no pop-up, so both close the menu here; other rewards close
    // it after theirs.
    Sequence(Showing()).Wait(shown).AppendCall([this, day, coming = card.coming, work = Work()] {
        if (day.type == DailyRwdType::Coin || coming.rewardType == RewardType::CatPiece) return DoExit();
        PopUp<CommonShowRewardMenu>().DoShowAni({coming}, Showing(), [this] { DoExit(); });
    });
}
