/*
 * Runs the main menu of the cat lottery: one page and one tab for each theme on show, the draws
 * with their whole chain of animations and popups, and the exchange of cat coins for a cat. The
 * steps of a draw are handed on as callbacks, each starting the next, until DoAfterLottery
 * refreshes the pages. onShowingResultAnim is set for that whole time; it blocks further draws and
 * exchanges and holds back refreshes, so a chain has to reach the step that clears it.
 * LotteryConfirmMenu, at the end, shows what a draw will cost and passes the consent on.
 */
#include "game/lottery/CatsLotteryMenu.h"

#include <algorithm>

#include "core/ClientMessageConst.h"
#include "core/Const.h"
#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "core/QEventSystem.h"
#include "core/SceneManager.h"
#include "core/TimeUtils.h"
#include "data/FmodSoundManager.h"
#include "data/FmodSoundPathConst.h"
#include "data/ResManager.h"
#include "engine/Controls.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/cats/CommonWelcomeCat.h"
#include "game/cats/PlayerCatsData.h"
#include "game/items/CommonShowRewardMenu.h"
#include "game/items/RewardItem.h"
#include "game/lottery/CatCoinUIUpdateUtil.h"
#include "game/lottery/CatsLotteryLoader.h"
#include "game/lottery/CatsLotteryPlayerData.h"
#include "game/lottery/CatsLotteryResult.h"
#include "game/lottery/CatsLotteryStage.h"
#include "game/lottery/LotActivityBoard.h"
#include "game/services/OthersPlayerData.h"
#include "game/store/StorePlayerData.h"
#include "game/tables/NewCommonLoader.h"
#include "ui/animation/CommonAnimation.h"
#include "ui/lists/SnapScroll.h"
#include "ui/menus/StoryHooks.h"
#include "ui/menus/UIConstant.h"
#include "ui/popups/CommonMSGBox.h"
#include "ui/widgets/GOExtentionUtil.h"
#include "ui/widgets/UITools.h"

namespace {
using namespace FmodSoundPathConst;
constexpr int afterLottery = 2;                    // where the offer of the monthly card comes from
constexpr const char *pages = "Pages", *notice = "CollectedInformPanel";

int CoinsIn(const Json& rewards) {
    int coins = 0;
    // Coins are added up over all rewards of a draw; other items and cat pieces don't count.
    for (const RewardItem& reward : MyJsonUtils::ReadRewardItemList(rewards))
        if (reward.rewardType == RewardType::Item && reward.rewardItemID == Const::CatCoin) coins += reward.rewardItemNum;
    return coins;
}
bool IsNew(const Json& rewards) { return std::ranges::any_of(MyJsonUtils::ReadRewardItemList(rewards), &RewardItem::IsWholeCat); }  // a double comes in pieces
}  // namespace

void CatsLotteryMenu::InitData() {
    Need<CatsLotteryResult>("Result").Init();
    GOExtentionUtil::AddMusicOnGO(Object(), {fmodEvent_inviteCatSelected, fmodEvent_inviteCatWaiting});
    Need<ScrollPagesUtil>(pages).OnPageChanged.Add(this, [this](int page) { SetShowTag(page); });
    const auto close = [this] {
        Need(notice).SetActive(false);
        // The next step is taken out before it runs, so a second tap on a closing notice finds
        // nothing to run, and the step is free to store a new one.
        if (const Next next = std::exchange(afterNotice_, nullptr)) next();
    };
    Need<Button>(std::string(notice) + "/Content/Ok").OnClick(this, close);
    Need<Button>(std::string(notice) + "/Content/NoMore").OnClick(this, [close] {
        Data<CatsLotteryPlayerData>().SetShowCatCollectedInfoNoMore();
        close();
    });
}

void CatsLotteryMenu::DoOnEntering(const Args& args) {
    // A draw cut off when the menu was left would otherwise still count as running, and ReqLottery
    // would refuse every new one.
    onShowingResultAnim = false;
    Need("Result").SetActive(false);
    Need(notice).SetActive(false);
    FmodSoundManager::GetInstance().ChangeBgmEvent(fmodEvent_inviteCatBGM);
    Data<CatsLotteryPlayerData>().OnActivityRefresh.Add(Showing(), [this] {
        // A refresh during a draw would rebuild the pages under the animation. It is passed over
        // here, since DoAfterLottery compares the themes again at the end. Without themes there is
        // no open board to ask for its id.
        if (!onShowingResultAnim) LoadAll(actList.empty() ? "" : OpenBoard().activityId);
    });
    LoadAll(args.empty() ? "" : Arg<std::string>(args, 0).value_or(""));
    // The offer is only lined up here and opens after the player leaves the lottery. It needs all
    // three: the store wants to show it, the story has unlocked the store, and the panel exists.
    if (Data<StorePlayerData>().NeedPopSubcribe() && !storyHooks.isLocked("NewStoreMenu") && SceneManager::HasMenu(UIConstant::UI_Menu_QuickSubscribeStore))
        AddEvent_AfterExit(this, [] { SceneManager::GetInstance().PushUIPanel(UIConstant::UI_Menu_QuickSubscribeStore, {afterLottery}); });
}
void CatsLotteryMenu::DoEnteringAnimation(std::function<void()> onComplete) { CommonAnimation::DoShowFade(Object(), {Showing(), std::move(onComplete)}); }

// Tickets may have been bought meanwhile.
void CatsLotteryMenu::DoOnResuming() {
    UIBase::DoOnResuming();
    // While a draw runs, coming back from one of its popups must not refresh the pages; the end of
    // the draw does that.
    if (!onShowingResultAnim && !actList.empty()) RefreshAllInfo();
}

// --- pages and their tabs ---

void CatsLotteryMenu::LoadAll(const std::string& activityId) {
    // Pages, tabs and taps all use the index into this list, so it is replaced before any of them
    // is built. An empty id, or a theme no longer on show, leads to the first page.
    actList = Data<CatsLotteryPlayerData>().GetOnShownCatsLotActivities();
    const auto aim = std::find(actList.begin(), actList.end(), activityId);
    const int count = static_cast<int>(actList.size()), first = aim == actList.end() ? 0 : static_cast<int>(aim - actList.begin());
    if (count == 0) SceneManager::ShowCommonLineTip("当前无进行中活动！");
    FitPages();
    auto& scroll = Need<ScrollPagesUtil>(pages);
    scroll.Show(count, Showing(), [this](GameObject& page, int i) { page.Need<LotActivityBoard>().InitData(actList.at(i)); });
    // Does nothing as long as there are themes; with none, the page objects would still show what
    // they were last filled with.
    for (int object = 0; object < ScrollPagesUtil::PagePrefCount && count == 0; ++object) CommonUtils::SetCanvasShow(scroll.PageObject(object), false);

    GameObject& tags = Need("tagButtonGroup");
    while (tags.ChildCount() < count) GameObject::Clone(tags.Child(0), &tags);
    // Tabs are cloned when there are too few but not destroyed when there are too many. Going from
    // 5 themes to 3 hides the last two, which are used again later.
    for (int i = 0; i < tags.ChildCount(); ++i) {
        GameObject& tag = tags.Child(i);
        tag.SetActive(i < count);
        if (i >= count) continue;
        const std::string& id = actList[i];
        tag.Need<Button>().OnClick(this, [this, i] { OnClickTagBtn(i); });
        tag.Need("Lock").SetActive(!Data<CatsLotteryPlayerData>().IsActivityUnlock(id));
        CommonUtils::SetSprite(tag.Need<Image>(), ResType::CatLotteryTag, Table<CatsLotteryLoader>().GetTagID(id));
    }
    // Without themes there is no page to go to, but the tabs are still set, with 0 as the chosen
    // one.
    if (count > 0) scroll.GoAim(first);
    SetShowTag(first);
}

// A page is as large as the screen.
void CatsLotteryMenu::FitPages() const {
    const ScrollView& view = Need<ScrollView>(pages);
    const Vec2 size = view.viewport->Size();
    for (GameObject* page : view.content->Children()) page->SetSize(size);
    // The content holds all page objects side by side: were there three, in a view 1000 wide, it
    // would be 3000 wide.
    view.content->SetSize({size.x * ScrollPagesUtil::PagePrefCount, size.y});
}
void CatsLotteryMenu::OnResize() {
    if (actList.empty()) return;
    FitPages();
    // New sizes shift the content under the view; 0.5 puts its middle back into sight.
    Need<ScrollView>(pages).SetProgress(0.5f);
}

void CatsLotteryMenu::OnClickTagBtn(int page) const { Need<ScrollPagesUtil>(pages).GoPage(page); }
void CatsLotteryMenu::SetShowTag(int page) const {
    const GameObject& tags = Need("tagButtonGroup");
    for (int i = 0; i < tags.ChildCount(); ++i) tags.Child(i).Need("mask").SetActive(i != page);
}
// The open page is object 1, whatever its number among the themes; don't use the theme's index
// here.
LotActivityBoard& CatsLotteryMenu::OpenBoard() const { return Need<ScrollPagesUtil>(pages).PageObject(1).Need<LotActivityBoard>(); }

void CatsLotteryMenu::RefreshAllInfo() {
    auto& scroll = Need<ScrollPagesUtil>(pages);
    // The same themes in the same order: going to the current page again is enough. If the list
    // has changed, everything is built anew, and the open theme stays open if it is still there.
    if (actList == Data<CatsLotteryPlayerData>().GetOnShownCatsLotActivities()) scroll.GoAim(scroll.GetCurrentPage());
    else LoadAll(OpenBoard().activityId);
}

void CatsLotteryMenu::OnClickTipBtn(const std::string& activityId) const {
    if (const auto rules = Table<CatsLotteryLoader>().GetRulesDescription(activityId)) SceneManager::GetInstance().PushUIPanel("Activity/CommonTipMenu", {*rules});
}

// --- a draw ---

void CatsLotteryMenu::ReqLottery(const std::string& activityId, int times) {
    // Sets the flag and reads its old value in one step, so a second tap sends no second request.
    // A failed request goes through DoAfterLottery as well, because that is where the flag is
    // cleared.
    if (std::exchange(onShowingResultAnim, true)) return;
    Data<CatsLotteryPlayerData>().ReqCatLottery(activityId, times, {Showing(), [this, activityId, work = Work()](const Json& reply) { ShowDraw(activityId, reply); }},
                         {Showing(), [this, work = Work()](const Json& reply) { DoAfterLottery(reply, 0); }});
}

void CatsLotteryMenu::ShowDraw(const std::string& activityId, const Json& reply) {
    std::vector<int> cats;
    std::vector<bool> areNew;
    int coins = 0;
    // cats and areNew are filled side by side, so an index means the same draw in both; the coins
    // are one sum for all draws.
    for (const Json& one : reply["result"]) {
        cats.push_back(MyJsonUtils::ParseInt(one["catID"].str()));
        areNew.push_back(IsNew(one["rewards"]));
        coins += CoinsIn(one["rewards"]);
    }
    // reply is copied into the callback, which may run long after this method has returned.
    const Next end = [this, reply, coins] { DoAfterLottery(reply, coins); };
    if (cats.empty()) return end();
    if (cats.size() == 1) return RollToCat(cats.front(), areNew.front(), coins, end);
    // Several cats skip the stage and the single greeting. After the result come the coins, then
    // the daily drop, then the common end; a single draw has no DropOut.
    Need<CatsLotteryResult>("Result").DoShow(cats, areNew, Data<CatsLotteryPlayerData>().DemoteLotResult(activityId, cats), {Showing(), [this, coins, end] {
        TryShowCatCoinPanel(coins, [this, end] { DropOut(end); });
    }});
}

void CatsLotteryMenu::RollToCat(int catId, bool isNew, int coins, Next next) {
    GOExtentionUtil::PlayOneShotOnGameObject(Object(), fmodEvent_inviteCatWaiting);
    OpenBoard().Stage().RollToCat(catId, {Showing(), [this, catId, isNew, coins, next, work = Work()](bool inBox) {
        // Runs once the greeting and the coins are done. The box is closed only if the stage
        // reported that the cat came in one, and the tutorial is told before the chain goes on.
        ShowResultPanel(catId, isNew, coins, [this, inBox, next] {
            QEventSystem::GetInstance().Send(ClientMessageConst::GoNextTutorial);
            if (inBox) OpenBoard().Stage().DoBoxEndAnim();
            next();
        });
    }});
}

void CatsLotteryMenu::ShowResultPanel(int catId, bool isNew, int coins, Next next) {
    GOExtentionUtil::PlayOneShotOnGameObject(Object(), fmodEvent_inviteCatSelected);
    PopUp<CommonWelcomeCat>().DoLotteryWelcom(catId, isNew, Showing(), [this, coins, next, work = Work()] {
        TryShowCatCoinPanel(coins, next);
    });
}

// What a double has become, explained until the player has had enough of it.
void CatsLotteryMenu::TryShowCatCoinPanel(int coins, Next next) {
    constexpr float breath = 0.2f;
    // No coins means there was no double to explain, and the chain goes on at once.
    if (coins == 0) return next();
    if (Data<CatsLotteryPlayerData>().ShowCatCollectedInfoNoMore) return ShowCatCoinPanel(next);
    TimeUtils::GetInstance().AddOnceInterval(Showing(), [this, next, work = Work()] {
        // The step is stored before the notice appears, because the buttons of the notice are what
        // runs it. There is room for one step only, so two notices can't wait at the same time.
        afterNotice_ = [this, next] { ShowCatCoinPanel(next); };
        Need(notice).SetActive(true);
        CommonAnimation::DoShowEx(Need(std::string(notice) + "/Content"));
    }, breath);
}
void CatsLotteryMenu::ShowCatCoinPanel(Next next) {
    OpenBoard().Need<CatCoinUIUpdateUtil>("Page/CurrencyBar/CatCoin").TryCatCoinDeltaAnim({Showing(), [next, work = Work()] { next(); }});
}

void CatsLotteryMenu::DropOut(Next next) {
    // Each way out calls next: no drop on offer, rewards shown, or request failed. Missing one
    // would leave the draw without an end and the menu blocked.
    if (!Table<NewCommonLoader>().CheckIsDropOutItem("4_1")) return next();
    Data<OthersPlayerData>().ReqGetDailyDropOut("4", 1, Showing(), [this, next, work = Work()](const Json& reply) {
        PopUp<CommonShowRewardMenu>().DoShowAni(MyJsonUtils::ReadRewardItemList(reply["rewardList"]), Showing(), [next, work] { next(); });
    }, [next, work = Work()](const Json&) { next(); });
}

void CatsLotteryMenu::DoAfterLottery(const Json& reply, int coins) {
    std::vector<RewardItem> extra = MyJsonUtils::ReadRewardItemList(reply["extralRwd"]);
    // Coins from doubles join the extra rewards in one popup: 20 coins and no extras still give a
    // popup with one entry.
    if (coins > 0) extra.emplace_back(RewardType::Item, Const::CatCoin, coins);
    ShowExtra(extra, [this] {
        // The pages are refreshed while the flag is still set, so a refresh signalled meanwhile is
        // passed over and doesn't load everything a second time.
        RefreshAllInfo();
        onShowingResultAnim = false;
    });
}
// A cat among it is greeted first.
void CatsLotteryMenu::ShowExtra(const std::vector<RewardItem>& extra, Next next) {
    if (extra.empty()) return next();
    // Kept as a step of its own because it runs either at once or after the greeting. The popup
    // lists all rewards, including the cat just greeted.
    const Next show = [this, extra, next] { PopUp<CommonShowRewardMenu>().DoShowAni(extra, Showing(), [next, work = Work()] { next(); }); };
    // Only the first cat is greeted. It counts as new if it comes whole and as a double if it
    // comes in pieces.
    const auto cat = std::find_if(extra.begin(), extra.end(), [](const RewardItem& reward) { return reward.rewardType == RewardType::CatPiece; });
    if (cat == extra.end()) return show();
    PopUp<CommonWelcomeCat>().DoLotteryWelcom(cat->GetCatId(), cat->IsWholeCat(), Showing(), [show, work = Work()] { show(); });
}

// --- coins for a cat ---

void CatsLotteryMenu::ClickExchangCat(int catId, const std::string& activityId) {
    const auto* cat = Table<CatsInfoLoader>().GetBaseInfo(catId);
    if (onShowingResultAnim || !cat) return;
    const int price = Table<CatsLotteryLoader>().GetExchangePrice(activityId, catId, CatsLotteryLoader::priceRow).count;
    // Settled before the request is sent, as the exchange itself can change the answer.
    const bool isNew = !Data<PlayerCatsData>().CheckCat(catId);
    const std::string gain = !isNew ? "获得3个“" + cat->name + "”的碎片。\n" : "解锁“" + cat->name + "”。\n";
    BaseCommonMSGType question(Showing(), [this, catId, isNew, activityId] {
        // The flag is set on consent, not when the question opens, so a refusal leaves nothing to
        // undo. If the request fails, it is cleared directly, since there is nothing to show.
        onShowingResultAnim = true;
        Data<CatsLotteryPlayerData>().ReqCatExchange(activityId, catId, {Showing(), [this, isNew, work = Work()](const Json& reply) {
            const int came = std::atoi(reply["cat"].str().c_str());
            // Passing 0 coins skips the notice about doubles, which doesn't fit here: coins were
            // spent, not gained. The coin counter is brought up to date by the direct call
            // instead.
            ShowResultPanel(came, isNew, 0, [this, reply] { ShowCatCoinPanel([this, reply] { DoAfterLottery(reply, 0); }); });
        }}, {Showing(), [this, work = Work()](const Json&) { onShowingResultAnim = false; }});
    });
    question.useCatHead = false;
    SceneManager::ShowCommonMSGBox("使用猫币兑换", "兑换将消耗" + std::to_string(price) + "猫币\n" + gain + "是否确认兑换？", question);
}

// --- what a draw costs ---

void LotteryConfirmMenu::InitData() {
    // The call is copied at the moment of the tap, so the action on leaving doesn't depend on this
    // menu's field.
    OnTap("Content/DoneBtn", [this] { DoExit_WithAction([call = doneCall] { call(); }); });
}
void LotteryConfirmMenu::DoOnEntering(const Args& args) {
    const auto cost = Arg<std::vector<RewardItem>>(args, 0).value_or(std::vector<RewardItem>());
    // The number of parts decides the wording, not a number of draws: GetAimLotPrice gives one
    // part, GetAimLotPrice_Ten_Real three, even if two of them are 0. A missing cost therefore
    // reads as ten draws with no items.
    const bool isOne = cost.size() == 1;
    doneCall = Arg<OwnedCall<>>(args, 1).value_or(nullptr);
    Need<Text>("Content/Title/Text").SetText(isOne ? "邀请一次" : "十连邀请");
    Need<Text>("Content/Tip").SetText(isOne ? "确定使用以上道具邀请一次吗？" : "确定使用以上道具邀请十次吗？");
    const GameObject& list = Need("Content/ItemList");
    for (int i = 0; i < list.ChildCount(); ++i) {
        // Parts of 0 are hidden, so ten draws paid with ten tickets show the tickets alone. Rows
        // beyond the end of the cost are hidden too.
        const bool isPaid = i < static_cast<int>(cost.size()) && cost[i].rewardItemNum > 0;
        list.Child(i).SetActive(isPaid);
        if (!isPaid) continue;
        const RewardItem& part = cost[i];
        list.Child(i).Need<Image>("Icon").SetSprite(part.GetRwdItemSprite());
        list.Child(i).Need<Text>("Num").SetText("x" + std::to_string(part.rewardItemNum));
    }
}
