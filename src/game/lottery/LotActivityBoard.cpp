/*
 * Fills the page of one cat theme and starts its draws. InitData stores the theme and its kind, on
 * which the setters then rely: the kind decides which parts, tickets, prices and clocks are seen.
 * A draw runs from AskDraw through the confirm menu and, if need be, a change of crystals, to the
 * ReqLottery of the menu above; the board itself sends nothing.
 */
#include "game/lottery/LotActivityBoard.h"

#include <algorithm>

#include "core/Const.h"
#include "core/DateUtils.h"
#include "core/GameManager.h"
#include "core/MyStringUtil.h"
#include "core/SceneManager.h"
#include "data/ResManager.h"
#include "engine/Controls.h"
#include "game/cats/PlayerCatsData.h"
#include "game/items/Crystal2SnapperManager.h"
#include "game/items/ItemPictures.h"
#include "game/items/menus/ItemAmountUpdater.h"
#include "game/lottery/CatCoinUIUpdateUtil.h"
#include "game/lottery/CatsLotteryLoader.h"
#include "game/lottery/CatsLotteryMenu.h"
#include "game/lottery/CatsLotteryPlayerData.h"
#include "game/lottery/CatsLotteryStage.h"
#include "sdk/StatisticsHelper.h"
#include "ui/widgets/TimeRemain.h"
#include "ui/widgets/UITools.h"

namespace {

void ShowPrice(const GameObject& bar, const RewardItem& price) {
    bar.Need<Image>("Icon").SetSprite(ItemPictures::GetAdvBonusSpriteById(price.rewardItemID));
    bar.Need<Text>("Amount").SetText(MyStringUtil::MoneyToText(price.rewardItemNum));
}
}  // namespace

// The result is used without a test, so a board must always stand somewhere below a
// CatsLotteryMenu.
CatsLotteryMenu& LotActivityBoard::Menu() const { return *Object().GetInParents<CatsLotteryMenu>(); }
CatsLotteryStage& LotActivityBoard::Stage() const { return Need<CatsLotteryStage>("Page/Stage"); }

void LotActivityBoard::InitData(const std::string& activity) {
    activityId = activity;
    // Comes before the setters, since SetKind, SetPrices and SetTimeRemain all read it.
    actKind = Table<CatsLotteryLoader>().GetActivityKind(activityId);
    Need<Button>("Page/one").OnClick(this, [this] { AskDraw(1); });
    Need<Button>("Page/Ten").OnClick(this, [this] { AskDraw(10); });
    Need<Button>("History").OnClick(this, [this] { SceneManager::GetInstance().PushUIPanel("Lottery/CatsLotteryHistoryMenu", {actKind}); });
    Need<Button>("Detail").interactable = Table<CatsLotteryLoader>().IsHasRule(activityId);
    Need<Button>("Detail").OnClick(this, [this] { Menu().OnClickTipBtn(activityId); });
    const CatsLotActivity* theme = Table<CatsLotteryLoader>().GetCatsLotActivity(activityId);
    Need<Text>("Name/Text").SetText(theme ? theme->_name : "");
    SetKind();
    SetLotCount();
    SetPrices();
    SetCollected();
    SetTimeRemain();
    Need<CatCoinUIUpdateUtil>("Page/CurrencyBar/CatCoin").InitData();
    Stage().LoadCatsPool(activityId);
}

void LotActivityBoard::SetKind() const {
    const bool isCollectors = actKind == CatsLotteryLoader::collectorsKind;
    // Each part is set either way, on or off, so a board that showed another kind before is put
    // right too.
    for (const char* part : {"CollectionTopic", "Page/one/Offer", "Page/Ten/Offer", "Page/Bar_1", "Page/CheckCollect/S"}) Need(part).SetActive(isCollectors);
    for (const char* part : {"Page/Bar", "Page/CheckCollect/Star"}) Need(part).SetActive(!isCollectors);
    Need<ItemAmountUpdater>("Page/CurrencyBar/Ticket").ChangeItemId(isCollectors ? Const::CatCollectinLotTicketId : Const::CatLotTicketId);
}

void LotActivityBoard::SetLotCount() const {
    // What is shown is the number still to go: with a limit of 80 and 30 draws counted in this
    // theme it says 50.
    Need<Text>("Page/LotCount").SetText(std::to_string(Table<CatsLotteryLoader>().GetLotCount(CatsLotteryLoader::SureS) - Data<CatsLotteryPlayerData>().GetLotCount(activityId, CatsLotteryLoader::SureS)));
}

void LotActivityBoard::SetPrices() const {
    ShowPrice(Need("Page/one"), Table<CatsLotteryLoader>().GetAimLotPrice(CatsLotteryLoader::priceRow, actKind));
    const std::vector<RewardItem> ten = Table<CatsLotteryLoader>().GetAimLotPrice_Ten_Real(CatsLotteryLoader::priceRow, actKind);
    // Ten draws may be paid partly in tickets and partly in snapper, so both bars can be seen at
    // once, and a part of 0 hides its bar. The list must have at least three entries: tickets are
    // taken from place 2, snapper from place 1.
    for (const auto& [bar, price] : {std::pair("Page/Ten/Bars/Bar_Ticket", ten[2]), std::pair("Page/Ten/Bars/Bar", ten[1])}) {
        Need(bar).SetActive(price.rewardItemNum > 0);
        ShowPrice(Need(bar), price);
    }
}

void LotActivityBoard::SetCollected() const {
    const std::vector<int> cats = Table<CatsLotteryLoader>().GetCatsPoolTop5Ids(activityId);
    // A cat counts as collected when the player has it or has enough pieces for it, so three such
    // cats among five show "3/5".
    const auto here = std::count_if(cats.begin(), cats.end(), [](int cat) { return Data<PlayerCatsData>().CheckCat(cat) || Data<PlayerCatsData>().IsCatPiecesEnough(cat); });
    Need<Text>("Page/CheckCollect/progress").SetText(std::to_string(here) + "/" + std::to_string(cats.size()));
    Need("Page/CheckCollect/Star/On").SetActive(here == static_cast<std::ptrdiff_t>(cats.size()));
    const std::string title = Table<CatsLotteryLoader>().GetTitle(activityId);
    Need("Page/Title").SetActive(!title.empty());
    // Without a title there is no item to look up for the picture or the tap.
    if (title.empty()) return;
    Need<Image>("Page/Title/Icon").SetSprite(ItemPictures::GetAdvBonusSpriteById(title));
    Need<Button>("Page/Title").OnClick(this, [title] { RewardItem(RewardType::Item, title, 1).OnClick(); });
}

// A theme that stays for ever has no clock.
void LotActivityBoard::SetTimeRemain() const {
    // At most one clock is seen: the time left while the theme is open and has an end, or the time
    // until it opens. Collectors' themes show neither.
    const bool isOpen = Data<CatsLotteryPlayerData>().IsActivityUnlock(activityId), counts = actKind != CatsLotteryLoader::collectorsKind;
    const std::string end = Table<CatsLotteryLoader>().GetEndTime(activityId);
    Need("TimeRemain").SetActive(counts && isOpen && !end.empty());
    Need("UnlockTimeRemain").SetActive(counts && !isOpen);
    // An empty end can't be turned into a time; the clock it would set is hidden by then.
    if (!end.empty()) Need<TimeRemain>("TimeRemain").SetRemain(DateUtils::GetTimeStampFromString(end), "本主题剩余时间 ");
    Need<TimeRemain>("UnlockTimeRemain").SetRemain(Table<CatsLotteryLoader>().GetLotteryActivityStartTime(activityId), "距离主题开放剩余 ");
}

// --- a draw: asked, perhaps with crystals changed for what is missing, then requested ---

void LotActivityBoard::AskDraw(int times) {
    // Asked at the tap, as the theme may have opened since the board was filled. A closed one only
    // names its opening, with the hour padded by hand: 8 becomes "08".
    if (!Data<CatsLotteryPlayerData>().IsActivityUnlock(activityId)) {
        const GameDate opens = DateUtils::UnixToDataTime(Table<CatsLotteryLoader>().GetLotteryActivityStartTime(activityId));
        return SceneManager::ShowCommonLineTip("卡池将在" + std::to_string(opens.month) + "月" + std::to_string(opens.day) + "日" + (opens.hour < 10 ? "0" : "") + std::to_string(opens.hour) +
                                               (times == 1 ? "时" : "点") + "开放，请耐心等待哦~");
    }
    // One draw has a single price and ten have a list; wrapping the single one lets the search
    // below and the confirm menu treat both alike.
    const std::vector<RewardItem> price =
        times == 1 ? std::vector{Table<CatsLotteryLoader>().GetAimLotPrice(CatsLotteryLoader::priceRow, actKind)} : Table<CatsLotteryLoader>().GetAimLotPrice_Ten_Real(CatsLotteryLoader::priceRow, actKind);
    // Found by its id because its place differs between the two lists. A price without snapper
    // gives 0, so nothing of it is asked for below.
    const auto paid = std::find_if(price.begin(), price.end(), [](const RewardItem& part) { return part.rewardItemID == Const::SnapperId; });
    const int snapper = paid == price.end() ? 0 : paid->rewardItemNum;
    SceneManager::GetInstance().PushUIPanel("Lottery/LotteryConfirmMenu", {price, OwnedCall<>(this, [this, times, snapper, theme = activityId] {  // at midnight the page may turn to another
        // Copied into the callback below, together with the theme and the number of draws, because
        // it may run long after this function has returned.
        const auto request = [this, times, theme] { Menu().ReqLottery(theme, times); };
        // There are two ways on: the plain request, or the one that first reports the changed
        // amount to the statistics and then makes the same request.
        Crystal2SnapperManager::CheckUseSnapper(snapper, this, request, [request, times, theme](int changed) {
            StatisticsHelper::Crystal2SnapperOnLottery(theme, times, changed);
            request();
        });
    })});
}
