/*
 * Runs the page of a reward wheel, along with the menu of what it holds and the one that sells
 * tickets. A roll is one coroutine: Roll pays the ticket, lets the disc turn, and passes the tile
 * it stopped on to Take, which asks the server for the reward and has Show present it. Each of
 * these steps waits on the same reply_, so it must be set to Waiting before every request and only
 * one may be pending. While rolling_ is held, the page neither resets the disc nor lets the player
 * change the cat or the mode.
 */
#include "game/activity/extend/TurntablePages.h"

#include <algorithm>
#include <cmath>
#include <sstream>

#include "core/Const.h"
#include "core/GameManager.h"
#include "core/SceneManager.h"
#include "core/TextTools.h"
#include "engine/Canvas.h"
#include "engine/Template.h"
#include "game/activity/ActivityPlayerData.h"
#include "game/activity/centre/ActivityMenu.h"
#include "game/activity/extend/ScoreLineList.h"
#include "game/cathouse/screen/CatHouseMenu.h"
#include "game/cats/CatSpine.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/cats/ChooseACatMenu.h"
#include "game/cats/PlayerCatsData.h"
#include "game/items/CommonBuyItem.h"
#include "game/items/CommonShowRewardMenu.h"
#include "game/items/Fitting.h"
#include "game/items/Item.h"
#include "game/items/ItemPlayerData.h"
#include "game/items/menus/RewardItemGO.h"
#include "net/PlayerPrefabsUtil.h"
#include "sdk/StatisticsHelper.h"
#include "ui/animation/CommonAnimation.h"
#include "ui/animation/SpineUtils.h"
#include "ui/menus/UIConstant.h"
#include "ui/popups/CommonMSGBox.h"

using State = ActivityTurntableTable::TableStateEnum;

namespace {
// Changing this text loses the cat that players have saved: _InitData then finds no entry and
// stays with the default.
constexpr const char* SaveLocalLey = "ActivityTurntableType_1_SelectCatID";

// Only rewards of the Item type can be owned; for any other type this is false, so it never counts
// as collected.
bool IsOwned(const RewardItem& reward) { return reward.rewardType == RewardType::Item && Data<ItemPlayerData>().IsHaveItem(reward.rewardItemID); }
int Collected(const TurntableActivityData& wheel) {
    return static_cast<int>(std::ranges::count_if(wheel.Collectables(), [](const TurntableRwdData* reward) { return IsOwned(reward->rewardItems.front()); }));
}
// Gives null when the wheel is not in the table, and both menus then close themselves. A missing
// argument is looked up as 0.
const TurntableActivityData* Asked(const Args& args) {
    const auto& wheels = Table<ActivityLoader>().allTurntableActivityDataDic;
    const auto found = wheels.find(Arg<int>(args, 0).value_or(0));
    return found == wheels.end() ? nullptr : &found->second;
}
}  // namespace

// Throws if the activity names a wheel that the table lacks, so the callers need no check for
// null.
const TurntableActivityData& ActivityTurntableType_1::Wheel() const { return Table<ActivityLoader>().allTurntableActivityDataDic.at(Content<ActivityType_18>().turntableActivityID); }

void ActivityTurntableType_1::_InitData() {
    if (PlayerPrefabsUtil::HasPlayerDataKey(SaveLocalLey)) selectCatID = PlayerPrefabsUtil::GetPlayerDataInt(SaveLocalLey);
    Disc().InitData(Wheel(), [this] {
        if (!rolling_.Busy()) ShowDescribe();
    });
    // The disc reports each change of state here, so Turn can move through its phases without
    // knowing the buttons.
    Disc().onState.Add(this, [this] { UpdateButtons(); });
    OnTap("ConversionNode/AddBtn", [this] { SceneManager::GetInstance().PushUIPanel("Activity/ActivityTurntable/ActivityTurntableExchangeMenu", {Wheel().turntableActivityID}); });
    OnTap("Btn_2", [this] {
        isTestMode = !isTestMode;
        UpdateButtons();
    });
    OnTap("Btn_3", [this] { ChooseCat(); });
    OnTap("Btn_4", [this] { TryRoll(); });
    OnTap("Btn_7", [this] { ShowDescribe(); });
    // The stop button is left out of the list below, since it has to work just while rolling_ is
    // held.
    Need<Button>("Btn_5").OnClick(this, [this] {
        CommonAnimation::DoJumpAni(Need("Btn_5"));
        Disc().Stop();
    });
    // Roll reads isTestMode both before and after the turn. If Btn_2 worked in between, a free
    // turn could end as a paid one, or the other way round.
    for (const char* button : {"ConversionNode/AddBtn", "Btn_2", "Btn_3", "Btn_7"}) Need<Button>(button).RestWhile(rolling_, this);
    Need<Image>("ConversionNode/Icon").SetSprite(Wheel().costItem.GetRwdItemSprite());
    Need<Text>("Check/Word").SetText(MyStringUtil::GetAtkNameByAtkIndex(Wheel().CheckType));
}
void ActivityTurntableType_1::_UpdateText() { Need<Text>("ConversionNode/Num").SetText(std::to_string(Data<ItemPlayerData>().GetItemAmount(Wheel().costItem.rewardItemID))); }

// A wheel that turns goes on, whatever has come and gone above it.
void ActivityTurntableType_1::_UpdateInfo() {
    UpdateDailyRwd();
    // DoShow sets the disc back to an angle of 0 and to its Normal state, which would break into a
    // turn that is under way.
    if (rolling_.Busy()) return;
    Disc().DoShow();
    if (const auto* state = Data<ActivityPlayerData>().GetTurntableServerData(Wheel().turntableActivityID)) Disc().UpdateTiles(*state);
    ChangeSelectCat();
}

// Brings the disc and the page in line with selectCatID. The disc works out the cat's value for
// itself, and this value is for the number and the stars.
void ActivityTurntableType_1::ChangeSelectCat() {
    constexpr int present = -1;
    const float value = Table<CatsInfoLoader>().GetAtkVal(selectCatID, Wheel().CheckType, present);
    Disc().ChangeCat(selectCatID);
    Disc().DoSpeak();
    std::ostringstream number;
    // Rounds to one decimal: 523.46 becomes 5234.6, then 5235, then 523.5. A whole number is
    // printed without a decimal point.
    number << std::round(value * 10) / 10;  // 600, or 523.5
    Need<Text>("Check/Num").SetText(number.str());
    const auto stars = Need("Check/StarList").Children();
    for (std::size_t i = 0; i < stars.size(); ++i) stars[i]->Need("On").SetActive(static_cast<int>(i) < Wheel().Stars(value));
}
void ActivityTurntableType_1::ChooseCat() {
    const OwnedCall<std::vector<int>> chosen(Host().Showing(), [this](const std::vector<int>& cats) {
        // An empty choice keeps the cat that was there.
        if (cats.empty()) return;
        selectCatID = cats.front();
        PlayerPrefabsUtil::SavePlayerDataInt(SaveLocalLey, selectCatID);
        ChangeSelectCat();
    });
    SceneManager::GetInstance().PushUIPanel(UIConstant::UI_Menu_ChooseACat,
                                            {PickCatSrcType::MenuType_ChoosACat, 0, 1, 1, std::vector<int>{selectCatID}, MyStringUtil::AEValIdx2TypeStr(Wheel().CheckType), chosen});
}
void ActivityTurntableType_1::ShowDescribe() const { SceneManager::GetInstance().PushUIPanel("Activity/ActivityTurntable/ActivityTurntableDescribeMenu", {Wheel().turntableActivityID}); }

void ActivityTurntableType_1::UpdateButtons() {
    // Each button belongs to one state, so just one of the four shows: Btn_4 starts the wheel and
    // Btn_5 stops it. Btn_6 and Btn_8 stand in during the phases when neither is possible, and
    // have no tap of their own.
    for (const auto& [button, state] : {std::pair("Btn_4", State::Normal), {"Btn_5", State::Roll}, {"Btn_6", State::StartRoll}, {"Btn_8", State::EndRoll}})
        Need(button).SetActive(Disc().State() == state);
    Need<Text>("Btn_2/Text").SetText(isTestMode ? "结束试玩" : "免费试玩");
    Need("TestBar").SetActive(isTestMode);
    const auto* state = Data<ActivityPlayerData>().GetTurntableServerData(Wheel().turntableActivityID);
    // The tip goes once everything is collected, and stays hidden while there is no server data to
    // count from.
    Need("RewardCountTip").SetActive(state && Collected(Wheel()) < static_cast<int>(Wheel().Collectables().size()));
    if (state) Need<Text>("RewardCountTip/Word").SetText("还差" + std::to_string(state->rewardTip) + "次必然出现未收集的奖励");
}

// --- a roll ---

void ActivityTurntableType_1::TryRoll() {
    const RewardItem& cost = Wheel().costItem;
    // Only checks that the player can pay; the ticket itself is spent in Roll. A trial needs none.
    if (!isTestMode && Data<ItemPlayerData>().GetItemAmount(cost.rewardItemID) < cost.rewardItemNum) return SceneManager::ShowCommonLineTip("转盘次数不足！");
    Routines::Start(this, Roll());
}
Routine ActivityTurntableType_1::Roll() {
    // Both holds are locals of the coroutine, so they last through every wait and are let go at
    // whichever co_return ends the roll.
    const Lock::Hold playing = Host().Menu().Play(), rolling = rolling_.Take();
    if (!isTestMode) {
        const RewardItem& cost = Wheel().costItem;
        // Set before the request goes out: if the answer came at once, setting it afterwards would
        // wipe it out and the wait would never end.
        reply_ = Reply::Waiting;
        Data<ItemPlayerData>().UseItem(cost.rewardItemID, cost.rewardItemNum, ItemUsage::Turntable, this, [this](const Json&) { reply_ = Reply::Done; }, [this](const Json&) { reply_ = Reply::Refused; });
        co_await Until([this] { return reply_ != Reply::Waiting; });
        // Without payment the disc never starts to move.
        if (reply_ == Reply::Refused) co_return;
    }
    const int place = co_await Disc().Turn();
    if (!isTestMode) {
        co_await Take(place);
    } else {
        // Leaves the tile of a trial in view for a second before the disc goes back to its start.
        co_await Seconds(1);
        Disc().DoShow();
    }
}
Routine ActivityTurntableType_1::Take(int place) {
    const int id = Wheel().turntableActivityID;
    auto& player = Data<ActivityPlayerData>();
    const auto at = static_cast<std::size_t>(place);
    // What the tile promised is read before the request, while the data still describes the wheel
    // the player saw. It is null if there is no data or the place lies past the list, and then no
    // replacement is reported.
    const auto* state = player.GetTurntableServerData(id);
    const TurntableRwdData* expected = state && at < state->normalTableList.size() ? Wheel().Reward(Wheel().tableTypeList.at(at), state->normalTableList[at].index) : nullptr;
    reply_ = Reply::Waiting;
    player.ReqGetTurntableRwd(id, place, {this, [this](const Json& reply) {
        reply_ = Reply::Done;
        // Kept in a member, because the coroutine reads it only after the callback has returned.
        rewards_ = reply["rwdList"];
    }}, {this, [this](const Json&) { reply_ = Reply::Refused; }});
    co_await Until([this] { return reply_ != Reply::Waiting; });
    if (reply_ == Reply::Refused) co_return;
    const std::vector<RewardItem> rewards = RewardItemConfig::GetRwdList(rewards_);
    // True when the server gave snappers for a tile that held something else. A tile that held
    // snappers from the start does not count, so no message appears for it.
    const bool isReplaced = expected && !rewards.empty() && rewards.front().rewardItemID == Const::SnapperId && expected->rewardItems.front().rewardItemID != Const::SnapperId;
    // The tiles are redrawn only after the player has closed the reward, so the wheel does not
    // change behind it.
    co_await Show(rewards, isReplaced);
    if (const auto* now = player.GetTurntableServerData(id)) Disc().UpdateTiles(*now);
    UpdateButtons();
    UpdateDailyRwd();
}
// Shows up to two windows, one after the other, and ends when the player has closed the last.
Routine ActivityTurntableType_1::Show(std::vector<RewardItem> rewards, bool isReplaced) {
    reply_ = Reply::Waiting;
    const auto seen = [this] { reply_ = Reply::Done; };
    if (isReplaced) {
        BaseCommonMSGType box(this);
        // A tap on the background counts as well; otherwise closing the box that way would leave
        // the coroutine waiting.
        box.successCall = box.bgCall = seen;
        SceneManager::ShowCommonMSGBox("奖品达到持有上限啦！~", "奖品已达到上限，只能为您替换成对应数量的红鲷鱼啦~", box);
        co_await Until([this] { return reply_ != Reply::Waiting; });
        // Without this the wait below would be over at once, with the Done of the first box.
        reply_ = Reply::Waiting;
    }
    PopUp<CommonShowRewardMenu>().DoShowAni(rewards, this, seen);
    co_await Until([this] { return reply_ != Reply::Waiting; });
}

// --- gifts of the day, for so many collected rewards ---

void ActivityTurntableType_1::UpdateDailyRwd() {
    const auto* state = Data<ActivityPlayerData>().GetTurntableServerData(Wheel().turntableActivityID);
    const int collected = Collected(Wheel());
    const auto rows = Need("DailyRwd").Children();
    for (std::size_t i = 0; i < rows.size(); ++i) {
        GameObject& row = *rows[i];
        row.SetActive(state && i < Wheel().allDailyRwdDic.size());
        // Beyond hiding the row, this guards the lines below, which use state and the gift without
        // a check.
        if (!row.ActiveSelf()) continue;
        const TurntableDailyRwd& gift = Wheel().allDailyRwdDic[i];
        // A gift that needs 0 is reached from the start, and is labelled as the daily one.
        const bool isTaken = state->CheckGetDailyRwd(gift.index), isReached = collected >= gift.needNum;
        // A gift not yet taken is shown as it would come to this player now; a taken one as the
        // table lists it.
        const RewardItem reward = isTaken ? gift.rwds.front() : Fitting(gift.rwds, Holder::Player()).front();
        const RewardLook look = reward.GetLook();
        row.Need<Image>("Icon").SetSprite(look.icon);
        row.Need<Text>("Num").SetText(look.count);
        row.Need<Text>("Need").SetText(gift.needNum == 0 ? "每日" : "收集" + std::to_string(gift.needNum));
        row.Need("Mark").SetActive(isTaken);
        row.Need("Light").SetActive(!isTaken && isReached);
        row.Need<Button>().interactable = !isTaken;
        row.Need<Button>().OnClick(this, [this, &gift, reward, isReached] {
            // A gift out of reach only tells about itself. isReached is fixed when the row is
            // drawn, so the rows must be redrawn after the collection grows, as Take does.
            if (!isReached) return ShowWhatItIs(reward);
            Data<ActivityPlayerData>().ReqGetTurntableDailyRwd(Wheel().turntableActivityID, gift.index, {Host().Showing(), [this, work = Host().Menu().Work()](const Json&) { UpdateDailyRwd(); }});
        });
        row.Need<Button>().RestWhile(rolling_, this);
    }
}

// --- what there is to collect ---

void ActivityTurntableDescribeMenu::InitData() {
    Need<ScrollView>("Content/RwdItemsView").onScroll.Add(this, [this](Vec2 position) {
        // Measured from the last position that counted, so slow scrolling adds up: from 0, the
        // positions 0.02 and 0.04 are ignored, and 0.06 closes the bubble.
        if (std::abs(position.y - oldScrollY) <= 0.05f) return;
        oldScrollY = position.y;
        DoCloseDesContent();
    });
    OnTap("Content/DesContent/SwitchBtn", [this] { SceneManager::GetInstance().OpenAnew("CatHouse/CatHouseMenu", {CatHouseMenu::Panel::dressRoom, nowselectCatID}); });
}
void ActivityTurntableDescribeMenu::DoOnEntering(const Args& args) {
    const TurntableActivityData* wheel = Asked(args);
    if (!wheel) return DoExit();
    GameObject& list = *Need<ScrollView>("Content/RwdItemsView").content;
    // Destroyed at once, because RefreshInfo counts the children at the end of this same call.
    for (GameObject* old : list.Children()) old->DestroyNow();
    for (const TurntableRwdData* collectable : wheel->Collectables()) {
        const RewardItem& reward = collectable->rewardItems.front();
        GameObject& row = *Templates::Instantiate("Activity/ActivityTurntable/Collectable", &list);
        // The name carries the item's ID; RefreshInfo reads it back to tell whether the item is
        // owned.
        row.name = reward.rewardItemID;
        row.Need<Image>("ItemIcon").SetSprite(reward.GetRwdItemSprite());
        row.Need<Button>().OnClick(this, [this, reward, &row] { DoShowDesContent(reward, row); });
    }
    Need("Content/DesContent").SetActive(false);
    curShowItem.clear();
    RefreshInfo();
}
void ActivityTurntableDescribeMenu::DoOnResuming() {
    UIBase::DoOnResuming();
    // The player may have gained items while another menu lay on top.
    RefreshInfo();
}
void ActivityTurntableDescribeMenu::RefreshInfo() const {
    int owned = 0;
    const auto rows = Need<ScrollView>("Content/RwdItemsView").content->Children();
    for (GameObject* row : rows) {
        const bool isOwned = Data<ItemPlayerData>().IsHaveItem(row->name);
        row->Need("BG_1").SetActive(isOwned);
        row->Need("BG_2").SetActive(!isOwned);
        owned += isOwned;
    }
    Need<Text>("Content/Count").SetText("已收集 " + std::to_string(owned) + "/" + std::to_string(rows.size()));
}
void ActivityTurntableDescribeMenu::DoShowDesContent(const RewardItem& reward, const GameObject& row) {
    // A second tap on the same row closes its bubble.
    if (curShowItem == reward.rewardItemID) return DoCloseDesContent();
    curShowItem = reward.rewardItemID;
    GameObject& bubble = Need("Content/DesContent");
    // Null for anything that is not clothing. Then the icon is shown in place of the cat, and the
    // button to the dressing room is hidden.
    const auto* dress = dynamic_cast<const CatDecoItem*>(reward.GetRwdItem());
    nowselectCatID = dress ? dress->catId : 0;
    bubble.Need("ItemIcon").SetActive(!dress);
    bubble.Need("CatSpine").SetActive(dress != nullptr);
    bubble.Need("SwitchBtn").SetActive(dress != nullptr);
    bubble.Need<Text>("Name").SetText(reward.GetRwdItemName());
    bubble.Need<Image>("ItemIcon").SetSprite(reward.GetRwdItemSprite());
    if (dress) {
        auto& figure = bubble.Need<SkeletonGraphic>("CatSpine");
        CommonUtils::SetCatSpine(figure, dress->catId, false);
        figure.Play(0, "Idle_1", true);
        // The cat wears just this piece. Its figure has to be set up first, as the clothes are put
        // on that figure.
        Data<PlayerCatsData>().CatDress(figure, dress->catId, {dress->id});
    }
    bubble.SetActive(true);
    const Vec2 place = row.WorldPosition() + Vec2{0, 30};
    // With a canvas 1920 high and a bubble of 300, the limit is 960 - 300 - 16 = 644, so a bubble
    // meant for 700 is lowered to 644.
    const float highest = Screen::CanvasSize().y / 2 - bubble.Size().y - 16;  // its button stands out at the top
    bubble.SetWorldPosition({place.x, std::min(place.y, highest)});
    CommonAnimation::DoShowAni(bubble, nullptr, 0.3f);
}
void ActivityTurntableDescribeMenu::DoCloseDesContent() {
    // Scrolling calls this again and again; without the check the hiding animation would run with
    // no bubble open.
    if (curShowItem.empty()) return;
    curShowItem.clear();
    CommonAnimation::DoHideAni(Need("Content/DesContent"), nullptr, 0.3f);
}

// --- tickets ---

void ActivityTurntableExchangeMenu::InitData() {
    OnTap("Content/Btn_0", [this] { Buy(1); });  // the second offer stands on top
    OnTap("Content/Btn_1", [this] { Buy(0); });
}
void ActivityTurntableExchangeMenu::DoOnEntering(const Args& args) {
    wheel_ = Asked(args);
    if (!wheel_) return DoExit();
    // These pairs must match those in InitData, or a button would show one offer and buy the
    // other. The wheel needs at least two offers.
    for (const auto& [button, offer] : {std::pair("Content/Btn_0", 1), {"Content/Btn_1", 0}}) {
        const TurntableExchangeData& exchange = wheel_->allTurntableExchangeDataList.at(offer);
        const RewardLook reward = exchange.exchangeRwd.front().GetLook(), cost = exchange.exchangeCostItem.GetLook();
        GameObject& node = Need(button);
        node.Need<Image>("ItemIcon").SetSprite(reward.icon);
        node.Need<Text>("Name").SetText(reward.name + " x" + reward.count);
        node.Need<Image>("Cost/Icon").SetSprite(cost.icon);
        node.Need<Text>("Cost/Num").SetText(cost.count);
    }
}
void ActivityTurntableExchangeMenu::Buy(int offer) {
    constexpr int most = 99;
    const TurntableExchangeData& exchange = wheel_->allTurntableExchangeDataList.at(offer);
    // Handed over as onBuySuccess, yet this is what sends the request, with the count the player
    // settled on. The menu closes only when the reply arrives.
    const auto buy = [this, offer, cost = exchange.exchangeCostItem](int count) {
        Data<ActivityPlayerData>().ReqGetTurntableConverRwd(wheel_->turntableActivityID, offer, count, {Showing(), [this, cost, count, work = Work()](const Json&) {
            // Only tickets paid for in crystals are reported, with the full price: 5 at 30 each
            // are sent as 150.
            if (cost.rewardItemID == Const::CrystalId) StatisticsHelper::SendExchangeTurnTableTicket(wheel_->turntableActivityID, count, cost.GetRwdItemNum() * count);
            DoExit();
        }});
    };
    PopUp<CommonBuyItem>().ShowMultiBuy({exchange.exchangeRwd.front(), exchange.exchangeCostItem}, most, Showing(), {.onBuySuccess = buy});
}
