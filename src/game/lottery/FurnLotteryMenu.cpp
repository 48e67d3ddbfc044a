/*
 * Runs the furniture machine's screen and the box that shows what came out. A tap goes through
 * ReqLottery to the player data; the reply's pieces wait for the machine's jump, are scattered
 * over ten places and are passed as arguments to LotteryResultBox, which shows one large card or a
 * board of cards to turn. Pieces from the suit offer take the same way. Refresh brings the whole
 * screen up to date and must settle currentPanel before PlacePages puts the two boards where it
 * says.
 */
#include "game/lottery/FurnLotteryMenu.h"

#include <algorithm>

#include "core/Const.h"
#include "core/GameManager.h"
#include "core/MyStringUtil.h"
#include "core/RandomDraws.h"
#include "core/SceneManager.h"
#include "core/TimeUtils.h"
#include "data/ResManager.h"
#include "engine/Controls.h"
#include "engine/Figure.h"
#include "engine/Random.h"
#include "engine/Tween.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/items/AdvBonusLoader.h"
#include "game/items/CurrencyPlayerData.h"
#include "game/items/ItemPictures.h"
#include "game/items/ItemPlayerData.h"
#include "game/lottery/FurnLotteryLoader.h"
#include "game/lottery/FurnLotteryPlayerData.h"
#include "game/store/FurnSuitOffer.h"
#include "ui/animation/CommonAnimation.h"
#include "ui/animation/CommonAwdAnim.h"
#include "ui/menus/UIConstant.h"
#include "ui/popups/CommonTipMenu.h"
#include "ui/widgets/UITools.h"

namespace {
constexpr const char* page = "Board/Normal/Page";
// Both the most pieces that one box can show and the number of places they are scattered over.
constexpr std::size_t places = 10;
}  // namespace

void FurnLotteryMenu::InitData() {
    OnTap(std::string(page) + "/one", [this] { ReqLottery(1); });
    OnTap(std::string(page) + "/ten", [this] { ReqLottery(10); });
    for (const char* button : {"Board/Normal/Button", "Board/Store/Button"}) Need<Button>(button).OnClick(this, [this] { SwitchPanel(); });
    // The offer reports its pieces through this callback, so they appear in the same box as drawn
    // ones.
    Need<FurnSuitOffer>("Board/Store/Page").InitData([this](const std::vector<std::string>& pieces) { ShowReceivedFurnPanel(pieces); });
    OnTap("Board/Normal/Detail", [] { SceneManager::GetInstance().PushUIPanel("Activity/CommonTipMenu", {CommonTip("家具扭蛋", {Table<FurnLotteryLoader>().RulesIntroduce})}); });
}

void FurnLotteryMenu::DoOnEntering(const Args& args) {
    // No argument, or one that is no number, means the machine. The number must be 0 or 1: with
    // any other, PlacePages would put both boards aside. Refresh may still turn Store back to
    // Lottery.
    currentPanel = args.empty() ? PanelMode::Lottery : static_cast<PanelMode>(Arg<int>(args, 0).value_or(0));
    Data<ItemPlayerData>().ModifySuccess.Add(Showing(), [this] { SetCurrencyOrPriceInfo(); });
    Data<CurrencyPlayerData>().ModifySuccess.Add(Showing(), [this] { SetCurrencyOrPriceInfo(); });
    Refresh();
}
void FurnLotteryMenu::DoOnResuming() {
    UIBase::DoOnResuming();
    // A draw renews only the prices and the guarantees; the machine gives way to "Empty" here,
    // after the result box.
    Refresh();
}
void FurnLotteryMenu::Refresh() {
    const bool isEmpty = FurnLotteryPlayerData::PiecesLeft() == 0;  // once its last pieces have been seen
    for (const char* part : {"one", "ten", "Bar", "Show", "Machine"}) Need(page).Need(part).SetActive(!isEmpty);
    Need(page).Need("Empty").SetActive(isEmpty);
    SetCurrencyOrPriceInfo();
    RefreshInsure();
    const bool isOnOffer = Need<FurnSuitOffer>("Board/Store/Page").Refresh();
    Need("Board/Normal/Button").SetActive(isOnOffer);
    // Without a suit on offer its board has nothing to show and the button to it is hidden, so the
    // machine must be in view.
    if (!isOnOffer) currentPanel = PanelMode::Lottery;
    PlacePages();
}
void FurnLotteryMenu::PlacePages() {
    // A slide still running would go on moving the boards after they have been placed.
    switching_.Kill(true);
    // Read anew each time, since a resize changes it. At a width of 1080 the machine's board lies
    // at 0 and the store at 1080, or at -1080 and 0.
    const float aside = Need("Board").Size().x;
    Need("Board/Normal").SetAnchoredPosition({currentPanel == PanelMode::Lottery ? 0 : -aside, 0});
    Need("Board/Store").SetAnchoredPosition({currentPanel == PanelMode::Store ? 0 : aside, 0});
}
void FurnLotteryMenu::SwitchPanel() {
    // A second tap during the slide would start another one from halfway.
    if (switching_.Active()) return;
    const bool toStore = currentPanel == PanelMode::Lottery;
    // Changed before anything moves, so a Refresh during the slide places the boards at its end
    // and not at its start.
    currentPanel = toStore ? PanelMode::Store : PanelMode::Lottery;
    GameObject& button = Need(toStore ? "Board/Normal/Button" : "Board/Store/Button");
    const float aside = Need("Board").Size().x;
    switching_ = Sequence(this);
    // The tapped button is squeezed and springs back in 0.3 seconds; only then do both boards
    // slide, side by side, for 0.2 more.
    switching_.Append(Tween::Scale(button, {1.4f, 0.8f}, 0.15f)).Append(Tween::Scale(button, {0.9f, 1.1f}, 0.1f)).Append(Tween::Scale(button, 1, 0.05f));
    switching_.Append(Tween::MoveX(Need("Board/Normal"), toStore ? -aside : 0, 0.2f)).Join(Tween::MoveX(Need("Board/Store"), toStore ? 0 : aside, 0.2f));
}

void FurnLotteryMenu::SetCurrencyOrPriceInfo() const {
    const GameObject& board = Need(page);
    board.Need<Text>("TicketBar/ticket/Text").SetText("持有数 " + std::to_string(Data<ItemPlayerData>().GetItemAmount(Const::FurnLotTicketId)));
    board.Need<Text>("CurrencyBar/money/Text").SetText(MyStringUtil::MoneyToText(Data<ItemPlayerData>().GetItemAmount(Const::GoldId)));
    Need<Text>("Board/Store/FishBar/Text").SetText(MyStringUtil::MoneyToText(Data<ItemPlayerData>().GetItemAmount(Const::CrystalId)));
    for (const auto& [button, draws] : {std::pair("one", 1), std::pair("ten", 10)}) {
        // The price is for each draw and the button shows the sum for as many draws as can be
        // made: at 80 each with three pieces left, "ten" shows 240.
        const LotteryPrice price = Data<FurnLotteryPlayerData>().PriceOf(draws);
        CommonUtils::SetSprite(board.Need(button).Need<Image>("Icon"), ResType::LotteryPack, price.type == Const::FurnLotTicketId ? "TipIcon" : "ButtonIcon_1");
        board.Need(button).Need<Text>("Amount").SetText(MyStringUtil::MoneyToText(price.count * Data<FurnLotteryPlayerData>().DrawsOf(draws)));
        const bool isCheaper = draws > 1 ? Data<FurnLotteryPlayerData>().isTenDiscount() : Data<FurnLotteryPlayerData>().IsOneDiscount();
        // Tickets cost the same on a cheaper draw, so the mark is shown only when the discounted
        // price is the one to be paid.
        board.Need(button).Need("Sale").SetActive(isCheaper && price.type != Const::FurnLotTicketId);
    }
}
void FurnLotteryMenu::RefreshInsure() const {
    const auto show = [this](const char* label, FurnLevel level, int draws) {
        // A guarantee means something only while an unowned piece of that level is in the pool;
        // otherwise the label says that all are collected.
        const bool canCome = std::ranges::any_of(FurnLotteryLoader::GetPool(), [level](const std::string& piece) { return Table<FurnLotteryLoader>().LevelOf(piece) == level && !Data<ItemPlayerData>().IsHaveItem(piece); });
        Need<Text>(label).SetText(canCome ? std::to_string(draws) + "次必出" : "已集齐");
    };
    show("Board/Normal/Page/Bar/SR/Text", FurnLevel::SR, Data<FurnLotteryPlayerData>().GetSRInsure());
    show("Board/Normal/Page/Bar/SSR/Text", FurnLevel::SSR, Data<FurnLotteryPlayerData>().GetSSRInsure());
}

void FurnLotteryMenu::ReqLottery(int amount) {
    // Both callbacks hold a Work() they never read: it lives as long as they do, and on success it
    // is handed on until the jump has ended.
    Data<FurnLotteryPlayerData>().DoLottery(amount, {Showing(), [this, work = Work()](const Json& reply) {
        std::vector<std::string> pieces;
        for (const Json& record : reply["getFurn"]) {
            const LotteryPrice piece(record.str());
            // "6_12#3" becomes three entries, one for each card; a count of zero or less adds
            // none.
            pieces.insert(pieces.end(), static_cast<std::size_t>(std::max(0, piece.count)), piece.type);
        }
        // The listeners set on entering follow only items and currency, while the discounts and
        // guarantees have just changed in the lottery's own data.
        SetCurrencyOrPriceInfo();
        RefreshInsure();
        GameObject& machine = Need(std::string(page) + "/Machine");
        CommonAnimation::DoBigJumpAni(machine, {Showing(), [this, pieces, work] { ShowReceivedFurnPanel(pieces); }});
    }}, {Showing(), [work = Work()](const Json&) {}});
}

// Several lie anywhere among ten places.
void FurnLotteryMenu::ShowReceivedFurnPanel(const std::vector<std::string>& pieces) const {
    // Nothing to show, or more than the board can hold, opens no box.
    if (pieces.empty() || pieces.size() > places) return;
    std::vector<std::string> shown = pieces;
    if (pieces.size() > 1) {
        // Four pieces become four ids and six empty strings, which the shuffle spreads as gaps. A
        // single piece is not padded, because a list of one is what makes the box choose the large
        // card.
        shown.resize(places);
        CommonUtils::MyShuffleList(shown);
    }
    SceneManager::GetInstance().PushUIPanel(UIConstant::UI_Menu_LotteryResultBox, {shown});
}

// --- what has come ---

void LotteryResultBox::InitData() {
    Need<Button>("Skip").OnClick(this, [this] { Skip(); });
}

void LotteryResultBox::DoOnEntering(const Args& args) {
    // A missing or unreadable argument ends as an empty list, which closes the box at once.
    rewardList = args.empty() ? std::vector<std::string>() : Arg<std::vector<std::string>>(args, 0).value_or(std::vector<std::string>());
    if (rewardList.empty()) {
        Log::Warning("LotteryResultBox::未传递奖励！！");
        return DoExit();
    }
    const bool isOne = rewardList.size() == 1;
    // Skip must stay hidden for a single card: turned_ is filled only by ShowPageTen, and Skip()
    // reads it by place.
    for (const char* part : {"ten", "Skip"}) Need(part).SetActive(!isOne);
    Need("one").SetActive(isOne);
    GameObject& back = Need("Back");  // one card leaves it alone, in the middle
    // On the board it mirrors Skip on the other side of the middle.
    back.SetAnchoredPosition({isOne ? 0 : -Need("Skip").AnchoredPosition().x, back.AnchoredPosition().y});
    if (isOne) ShowPageOne(rewardList.front(), args.size() > 1 && Arg<bool>(args, 1).value_or(false));
    else ShowPageTen();
}

// It can be closed when it has been revealed.
void LotteryResultBox::ShowPageOne(const std::string& entry, bool IsCatPieces) {
    const LotteryPrice shown(entry);
    // An entry whose count is below one still shows as "*1".
    const int count = std::max(1, shown.count);
    const RewardItem reward = IsCatPieces ? RewardItem(RewardType::CatPiece, shown.type, count) : RewardItem(RewardType::Item, shown.type, count);
    const GameObject& card = Need("one/Content/Board");
    card.Need<Image>("Icon").SetSprite(reward.GetRwdItemSprite());
    card.Need("Piece").SetActive(IsCatPieces);
    card.Need<Text>("Name").SetText(reward.GetRwdItemName());
    card.Need<Text>("Describe").SetText(reward.GetRwdItemDesc());
    card.Need<Text>("Count").SetText("*" + std::to_string(count));
    Need<CommonAwdAnim>("one").ShowPage(Showing(), [work = Work()] {});
}

void LotteryResultBox::ShowPageTen() {
    // Every card starts face down, and the list must be as long as rewardList, since openCard and
    // Skip index it by place.
    turned_.assign(rewardList.size(), false);
    const GameObject& board = Need("ten/Board");
    for (int i = 0; i < board.ChildCount(); ++i) {
        const auto place = static_cast<std::size_t>(i);
        // The length is tested first, so a list shorter than the board just hides the places left
        // over.
        const bool isTaken = place < rewardList.size() && !rewardList[place].empty();
        board.Child(i).SetActive(isTaken);
        if (!isTaken) continue;
        LoadCard(board.Child(i), rewardList[place]);
        board.Child(i).Need<Button>("Back").OnClick(this, [this, place] { openCard(place); });
    }
}

void LotteryResultBox::LoadCard(GameObject& card, const std::string& itemId) {
    const FurnLevel level = Table<FurnLotteryLoader>().LevelOf(itemId);
    card.Need<Text>("Card/Text").SetText(Table<AdvBonusLoader>().GetAdvBItemName(itemId));
    card.Need<Image>("Card/Item").SetSprite(ItemPictures::GetAdvBonusSpriteById(itemId));
    CommonUtils::SetSprite(card.Need<Image>("Card"), ResType::LotteryPack, "Card_" + std::to_string(static_cast<int>(level)));
    card.Need("Card/Level").SetActive(level != FurnLevel::R);
    CommonUtils::SetSprite(card.Need<Image>("Card/Level/Image"), ResType::Lang_1, level == FurnLevel::SR ? "L_ItemTip_1" : "L_ItemTip_2");
    // The face is folded to no width, leaving only the back to be seen. Scales and button are all
    // set again, as an earlier turn may have left the card open.
    card.Need("Card").SetLocalScale({0, 1});
    card.Need("Back").SetLocalScale(1);
    card.Need<Button>("Back").interactable = true;
    auto& glow = card.Need<SkeletonGraphic>("BGSpine");
    glow.SetActive(false);
    // Ordinary pieces get no glow, so the glow of a card gives a rare one away before it is
    // turned.
    if (level == FurnLevel::R) return;
    glow.startSkin = level == FurnLevel::SR ? "2" : "1";
    glow.Rebuild();
    // A random delay of up to half a second keeps the glows from pulsing in step.
    TimeUtils::GetInstance().AddOnceInterval(Showing(), [&glow] {
        glow.SetActive(true);
        glow.Play(0, "Play", true);
    }, Random::Range(0.0f, 0.5f));
}

void LotteryResultBox::openCard(std::size_t place) {
    GameObject& card = Need("ten/Board").Child(static_cast<int>(place));
    if (turned_[place]) return;
    // Marked before the animation, so neither a second tap nor Skip can start the turn again.
    turned_[place] = true;
    card.Need<Button>("Back").interactable = false;
    // The back narrows to nothing before the face widens, which looks like one card turning.
    Sequence(this).Append(Tween::ScaleX(card.Need("Back"), 0, 0.15f)).Append(Tween::ScaleX(card.Need("Card"), 1, 0.2f));
}

// Turns the ordinary ones: who wants to miss the others? When all are seen it closes.
void LotteryResultBox::Skip() {
    bool allSeen = true;
    // Gaps count as seen. The test comes before any turning, so the press that turns the last
    // ordinary cards doesn't close the box; the next one does, once the rare ones have been opened
    // by hand.
    for (std::size_t i = 0; i < rewardList.size(); ++i) allSeen = allSeen && (turned_[i] || rewardList[i].empty());
    if (allSeen) return DoExit();
    for (std::size_t i = 0; i < rewardList.size(); ++i)
        if (!rewardList[i].empty() && Table<FurnLotteryLoader>().LevelOf(rewardList[i]) == FurnLevel::R) openCard(i);
}
