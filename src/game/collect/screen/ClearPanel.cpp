/*
 * Closes a board. When a won board has another after it, one routine shows the finds and the
 * progress bar, then hands over to the next board. Otherwise a second routine submits the level's
 * result, waits for the answer, deals the reward cards and then plays what a win brings, or offers
 * tickets back after a loss. Both run on the grid's own object and wait on the same tap flag,
 * which is cleared before a wait that needs a fresh tap. The row lock keeps payments and adverts
 * from starting while the result is still being shown. InitData has to run first, because it sets
 * the grid that the rest reads.
 */
#include "game/collect/screen/ClearPanel.h"

#include <algorithm>

#include "core/GameManager.h"
#include "core/MyStringUtil.h"
#include "core/SceneManager.h"
#include "core/TextTools.h"
#include "data/FMODSoundPlayer.h"
#include "data/FmodSoundManager.h"
#include "engine/Controls.h"
#include "engine/Figure.h"
#include "engine/Template.h"
#include "engine/Tween.h"
#include "game/building/HotelLevelLoader.h"
#include "game/building/HotelLevelPlayerData.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/cats/PlayerCatsData.h"
#include "game/collect/LevelTickets.h"
#include "game/collect/board/ProblemReport.h"
#include "game/collect/chest/CommonOpenChest.h"
#include "game/collect/screen/NewUICollectGrid.h"
#include "game/guests/CustomerOrderDataRef.h"
#include "game/guests/GuestManager.h"
#include "game/items/AdvBonusLoader.h"
#include "game/items/CommonShowRewardMenu.h"
#include "game/items/ItemPictures.h"
#include "game/items/ItemPlayerData.h"
#include "game/items/RewardItem.h"
#include "game/services/OthersPlayerData.h"
#include "game/story/NewStoryManager.h"
#include "game/tables/CommonDataLoader.h"
#include "sdk/GameSDKManager.h"
#include "ui/animation/CommonAnimation.h"
#include "ui/animation/CommonAwdAnim.h"
#include "ui/widgets/UITools.h"

namespace {
constexpr const char* sounds = "event:/CollectGame/ClearPanel/";
// Picked by the number of boards won so far; from the third board on the last one stays.
const char* captions[] = {"休息休息…向终点前进吧！", "（惊！）我闻到了宝物的味道！", "口也？！找到所有的宝物啦！"};
// A reference to the shared choice, not a copy: whatever is chosen at the moment of the call is
// what the panel reads.
CollectGameLevel& Chosen() { return CollectGamePlayerData::chooseCollectGameLevel; }
// Besides "1_3" these are the ids "5_4" to "5_15". An id with another prefix gets number 0, which
// lies below the range, so "6_7" is not taken for "5_7".
bool IsStoryItem(const std::string& itemID) {           // somebody has lost it, and there is something to tell about it
    constexpr int first = 4, last = 15;
    const int number = itemID.starts_with("5_") ? std::atoi(itemID.c_str() + 2) : 0;
    return itemID == "1_3" || (number >= first && number <= last);
}
std::string Of(int number, int goal) { return std::to_string(number) + "/" + std::to_string(goal); }
}  // namespace

// Call once before ClearMenuOpen. Only a pointer to the grid is kept, so the grid has to live as
// long as the panel is used.
void ClearPanel::InitData(NewUICollectGrid& grid) {
    grid_ = &grid;
    Need<Button>("CloseTouch").OnClick(this, [this] { isTapped_ = true; });
    // Buttons wired through this helper rest while row_ is held, so the routine that shows the
    // result and a running payment block them alike. CloseTouch stays outside it, since its tap
    // has to get through during those waits.
    const auto on = [this](const char* button, std::function<void()> act) {
        auto& control = Need<Button>(button);
        control.RestWhile(row_, this);
        control.OnClick(this, std::move(act));
    };
    on("Buttons/Return", [this] { grid_->StillQuit(); });
    on("Buttons/RePlay", [this] {
        // ShowResult hides the button for a level that is over, but the panel may stay open past
        // that moment, so it is asked again at the tap.
        if (Table<CollectGameLoader>().IsOver(Chosen())) return SceneManager::ShowCommonLineTip("这一关是昨天的，今天有新的挑战");
        Pay(grid_->Level(), "Buttons/RePlay");
    });
    on("Buttons/Next", [this] {
        // The pointer is dereferenced unchecked. That holds because SetGoNextLevelBtn shows this
        // button only after finding the data, and ShowResult hides it before that.
        Pay(*nextCollectLevelData, "Buttons/Next");
    });
    on("Advert", [this] { WatchAdvert(); });
    on("ResultMenu/ReportBtn", [] { PopUp<CommonSelectReportMenu>().DoShow(); });
    Need<CommonOpenChest>("CommonOpenChest").InitData();
    // Tickets can change while the panel is open, by an advert for instance. The count is redrawn
    // only while the result menu is visible.
    Data<ItemPlayerData>().ModifySuccess.Add(this, [this] {
        if (Need("ResultMenu").ActiveInHierarchy()) ShowTickets();
    });
}

// Of the value passed in, only whether it equals FAIL matters here. A loss goes straight to the
// result even if more boards would follow.
void ClearPanel::ClearMenuOpen(int aimChaLv) {
    const bool isWin = aimChaLv != FAIL;
    FMODSoundPlayer::JustPlayOneShot(std::string(sounds) + (isWin ? "levelWin" : "levelFail"));
    Object().SetActive(true);
    CommonAnimation::DoShowFade(Object());
    Routines::Start(grid_->Showing(), isWin && grid_->CheckNextLevel() ? ShowProgress() : ShowResult(isWin));
}

// --- between two boards ---

Routine ClearPanel::ShowProgress() {
    // Held in the routine's frame, so the highlight mode lasts through the waits and ends when the
    // routine does.
    const Lock::Hold highlight = FmodSoundManager::GetInstance().IntoHighlightMode();
    Need("NormalMenu").SetActive(true);
    for (const char* later : {"ResultMenu", "Buttons", "Advert", "TicketBack", "SectionClearMenu"}) Need(later).SetActive(false);
    // The board just finished counts as won, hence the 1 added to its index. On the first of 3
    // boards won is 1, and the whole-number division below gives 33%.
    const int boards = static_cast<int>(grid_->Map().mapDataList.size()), won = grid_->CurLevelIndex() + 1;
    Need<Text>("NormalMenu/Word").SetText(captions[std::min(won - 1, 2)]);
    Need<Text>("NormalMenu/Percent").SetText("本关卡已探索 " + std::to_string(won * 100 / boards) + "%");
    GameObject &bar = Need("NormalMenu/Progress"), &cat = bar.Need("Cat");
    const float width = bar.Size().x;
    auto& fill = bar.Need<Image>("Fill");
    // Dots mark the borders between boards, so n boards need n - 1 of them. With 3 boards, dots 1
    // and 2 stand at one and two thirds of the bar and dot 3 is hidden.
    for (int dot = 1; dot <= 3; ++dot) {
        GameObject& mark = bar.Need("Dot_" + std::to_string(dot));
        mark.SetActive(dot < boards);
        mark.SetAnchoredPosition({width * static_cast<float>(dot) / static_cast<float>(boards), 0});
    }
    // The bar starts where the board before left it: the second win of 3 runs from 1/3 to 2/3.
    const float from = static_cast<float>(won - 1) / static_cast<float>(boards), to = static_cast<float>(won) / static_cast<float>(boards);
    // Cleared before the cards are dealt, so a tap during the dealing still counts and ends the
    // walk as soon as the last card is out.
    isTapped_ = false;
    Sequence walk(this);
    walk.Append(Tween::Value(this, from, to, 1, [&fill, &cat, width](float part) {
        fill.fillAmount = part;
        cat.SetAnchoredPosition({width * part, 10});
    }));
    GameObject& list = Need("NormalMenu/Rewards");
    AddCards(list);
    co_await DealCards(list);
    co_await Until([&] { return isTapped_ || !walk.Active(); });  // the first tap ends the walk, the next one goes on
    // After an early tap this puts the bar and the cat at their end position; a walk that is
    // already over has nothing left to do.
    walk.Complete();
    // Without this the tap that ended the walk would also skip the wait below, and the panel would
    // close at once.
    isTapped_ = false;
    co_await Until([&] { return isTapped_; });
    Object().SetActive(false);
    grid_->GoNextLevel();
}

// --- the end of the level ---

// A win has been handed in when it was decided; a loss is now. All that is shown is what the server has given.
Routine ClearPanel::ShowResult(bool isWin) {
    // The row stays locked until the whole routine is over, story item, orders and chests
    // included. Otherwise a payment could start a new level while these still read the result of
    // the old one.
    const Lock::Hold busy = row_.Take(), highlight = FmodSoundManager::GetInstance().IntoHighlightMode();
    LevelResult& result = grid_->Result();
    const CollectLevelRun& run = grid_->Run();
    for (const char* later : {"NormalMenu", "ResultMenu", "Buttons", "TicketBack", "SectionClearMenu", "Advert"}) Need(later).SetActive(false);
    result.Submit(*grid_, isWin);                      // unless it has been
    // The cards, the ticket count and the chests below come from this result, so nothing of it is
    // shown before the answer.
    co_await Until([&result] { return result.IsAnswered(); });
    for (const char* now : {"ResultMenu", "Buttons"}) Need(now).SetActive(true);
    Need("Buttons/Next").SetActive(false);
    const bool isMain = Chosen().collectType == CollectType::Main, isDaily = Chosen().collectType == CollectType::Activity;
    const bool isFirstChapter = isMain && Chosen().collectPage == 1 && Chosen().collectLevel <= 12;
    const int plays = Data<CollectGamePlayerData>().leftActivityCount;
    // No replay after a win on levels 1 to 12 of the first chapter, in the tutorial, after a daily
    // win with no plays left, or once the level is over. A lost daily level keeps the button even
    // at 0 plays.
    Need("Buttons/RePlay").SetActive(!(isWin && isFirstChapter) && !run.isTutorial && !(isWin && isDaily && plays < 1) && !Table<CollectGameLoader>().IsOver(Chosen()));
    const std::string title = run.isTutorial ? "门口的草地" : isDaily ? Chosen().GetHelpDescribe() : Chosen().GetDescribe();
    Need<Text>("ResultMenu/Title/Text").SetText(title + (isWin ? " · 过关" : " · 再来一次吧"));
    Need<Text>("Buttons/RePlay/Cost").SetText("-" + std::to_string(grid_->Level().priceItemNum));
    Need<Image>("Buttons/RePlay/Icon").SetSprite(ItemPictures::GetAdvBonusSpriteById(grid_->Level().priceItemID));
    GameObject& list = Need("ResultMenu/Rewards");
    // AddCards clears the list itself, but it is not called after a loss, and the cards of an
    // earlier win would remain.
    for (GameObject* old : list.Children()) old->DestroyNow();
    if (isWin) AddCards(list);
    Need("ResultMenu/Nothing").SetActive(!isWin);
    SetTips(isWin);
    // Has to come after SetTips, which switches several of these on by its own rules.
    for (const char* tip : {"ResultMenu/Tickets", "ResultMenu/Material", "ResultMenu/Goal", "Advert"})
        if (run.isTutorial) Need(tip).SetActive(false);
    if (isWin && isDaily) SceneManager::ShowCommonLineTip("今日剩余 " + std::to_string(plays) + " 次");
    else if (isWin && !run.isTutorial) SetGoNextLevelBtn();
    co_await Seconds(0.5f);
    // After a loss the list is empty and this returns without a wait.
    co_await DealCards(list);
    if (isWin) {
        // Only the pass that completes the chapter is celebrated: a replay is no first pass, and a
        // first pass with gaps left in the chapter fails the page check.
        if (result.isFirstPass && isMain && Data<CollectGamePlayerData>().CheckPassPage(CollectType::Main, Chosen().collectPage)) co_await CelebrateChapter();
        // Cards carry their item id as name, which is how the story item is found among them. One
        // is shown at most; a second new one keeps its tag.
        for (const GameObject* card : list.Children())
            if (const std::string item = card->name; IsStoryItem(item) && Data<ItemPlayerData>().IsItemNewGet(item)) {
                // Cleared before the page opens, so the item is no longer new if the page is left
                // in the middle.
                Data<ItemPlayerData>().ClearNewTag(item);
                co_await ShowStoryItem(item);
                break;
            }
        co_await ShowOrders();
        co_await OpenSecrets();
    } else {
        co_await OfferTicketsBack();
    }
}

// Decides whether the next level can be entered from here, and keeps its data for the button's
// click. The button stays hidden if the story waits at home, if there is no next level, if it
// belongs to another chapter or if it is still locked.
void ClearPanel::SetGoNextLevelBtn() {
    const CollectGameLevel next = Table<CollectGameLoader>().GetNextLevel(Chosen());
    nextCollectLevelData = Table<CollectGameLoader>().GetCollectLevelData(next);
    const auto* stories = FindManager<NewStoryManager>();
    const bool isAwaited = !stories->CheckTrigger("5_" + Chosen().ToString(), "1").empty();  // the story goes on at home
    const bool isThere = !isAwaited && nextCollectLevelData && next.collectPage == Chosen().collectPage && Data<CollectGamePlayerData>().CheckLevelUnlock(next);
    Need("Buttons/Next").SetActive(isThere);
    if (!isThere) return;
    Need<Image>("Buttons/Next/Icon").SetSprite(ItemPictures::GetAdvBonusSpriteById(nextCollectLevelData->priceItemID));
    Need<Text>("Buttons/Next/Cost").SetText("-" + std::to_string(nextCollectLevelData->priceItemNum));
}

void ClearPanel::SetTips(bool isWin) {
    Need<Image>("ResultMenu/Tickets/Icon").SetSprite(ItemPictures::GetAdvBonusSpriteById(grid_->Level().priceItemID));
    const int level = Data<HotelLevelPlayerData>().currentLevel;
    const auto& needs = Table<HotelLevelLoader>().GetRule(level).lvUpReq.material;
    Need("ResultMenu/Material").SetActive(!needs.empty());
    // Of the materials for the next hotel level only the first is shown. The amount owned is not
    // capped, so 7 of 5 needed reads "7/5".
    if (!needs.empty()) {
        const RewardItem& need = needs.front();
        const int have = Data<ItemPlayerData>().GetItemAmount(need.rewardItemID);
        Need<Image>("ResultMenu/Material/Icon").SetSprite(need.GetRwdItemSprite());
        Need<Text>("ResultMenu/Material/Num").SetText(Of(have, need.rewardItemNum));
    }
    SetGoal(isWin);
    SetAdvert();
}
void ClearPanel::ShowTickets() {
    // Returned tickets are in the player's amount already, but are held back from the display
    // until the offer is answered. With 12 owned and 3 returned it shows 9, and 12 once
    // OfferTicketsBack has set ticketsBack to 0.
    Need<Text>("ResultMenu/Tickets/Num").SetText(std::to_string(Data<ItemPlayerData>().GetItemAmount(grid_->Level().priceItemID) - grid_->Result().ticketsBack));
}
void ClearPanel::SetAdvert() {
    ShowTickets();
    const auto& others = Data<OthersPlayerData>();
    // Needs both the general switch and a view left for today.
    const bool hasAdvert = CommonDataLoader::CheckOpenMinesLevelADS() && others.leftWatchADSToGetTicketCount > 0;
    Need("Advert").SetActive(hasAdvert);
    Need<Text>("Advert/Text").SetText("今日剩余\n" + std::to_string(others.leftWatchADSToGetTicketCount) + "/" + std::to_string(OthersPlayerData::advertsADay) + " 次");
}

// What is worth going on for: the next new cat of the chapter, or a lunch box.
void ClearPanel::SetGoal(bool isWin) {
    GameObject& tip = Need("ResultMenu/Goal");
    const auto& tables = Table<CollectGameLoader>();
    const BaseCollectSetting& page = *tables.GetCollectSetting(Chosen());
    // The page is the last one if the tables hold no setting for the number after it.
    const bool isLastOfPage = Chosen().collectLevel == page.GetCollectLevelNum(), isLastPage = !tables.GetCollectSetting(Chosen().collectType, Chosen().collectPage + 1);
    // Only main levels have a goal, and winning the very last level leaves none. Losing that level
    // still shows the encouragement below.
    const bool hasGoal = Chosen().collectType == CollectType::Main && !(isWin && isLastOfPage && isLastPage);
    tip.SetActive(hasGoal);
    if (!hasGoal) return;
    const auto show = [&tip](const std::string& text, SpritePtr icon) {
        tip.Need<Text>("Text").SetText(text);
        tip.Need<Image>("Icon").SetSprite(std::move(icon));
    };
    if (isLastOfPage) return show(isWin ? "本章节已通关，快去解锁下一章节吧！" : "本章节的最后一关啦！ 加油！", Pictures::Find("MiniGameBasic/FinishEffect_Star"));
    // The first match in the table's order is taken. The number shown is the distance in levels:
    // from level 5, a cat on level 8 is 3 away.
    for (const auto& [number, level] : page.levelBaseDataDic) {
        if (number <= Chosen().collectLevel) continue;
        const std::string left = std::to_string(number - Chosen().collectLevel);
        // Asked before the check for passed levels, so a level passed without getting its cat can
        // still be the goal.
        if (level.GetDropCatID() > 0 && !Data<PlayerCatsData>().CheckCat(level.GetDropCatID()))
            return show("距离获得新猫角色 还有 " + left + " 关", RewardItem(RewardType::CatPiece, std::to_string(level.GetDropCatID()), 0).GetRwdItemSprite());
        // What follows are first-pass rewards, and a passed level has none left to give.
        if (Data<CollectGamePlayerData>().CheckPassLevel(level.collectGameLevel)) continue;
        for (const RewardItem& reward : level.firstPassReward)
            if (reward.rewardItemID == "17_2" || reward.rewardItemID == "17_3") return show("距离获得" + reward.GetRwdItemName() + " 还有 " + left + " 关", reward.GetRwdItemSprite());
    }
    // Nothing worth naming lies ahead, so the tip switched on above goes off again.
    tip.SetActive(false);
}

// --- cards ---

void ClearPanel::AddCards(GameObject& list) {
    // Destroyed at once and not later, because the layout at the end goes by the number of
    // children.
    for (GameObject* old : list.Children()) old->DestroyNow();
    const CollectLevelRun& run = grid_->Run();
    // A copy, because gold and snappers are added to it for display and the run's own counts must
    // stay as they are. Added with +=, they join an entry of the same id instead of making a
    // second card.
    CollectLevelRun::Counts finds = run.CumulateCollectMaterial;
    if (run.GetGoldRwdAmount() > 0) finds[Const::GoldId] += run.GetGoldRwdAmount();
    if (const int snappers = run.CumulateCollectMoney.GetAmountOfType(CurrencyKind::Snapper)) finds[Const::SnapperId] += snappers;
    for (const auto& [itemID, count] : finds) AddCard(list, {RewardType::Item, itemID, count}, "");
    if (grid_->CatchAimCat) AddCard(list, {RewardType::CatPiece, grid_->chestReward.aimId, 0}, "");
    for (const auto& [cat, count] : grid_->CollectedCatPieces) AddCard(list, {RewardType::CatPiece, std::to_string(cat), count}, "");
    if (run.FoundSecretInMap > 0) {                    // still to be opened
        GameObject& chest = AddCard(list, "chest", {Pictures::Find("MiniGameBasic/icon_1"), "", std::to_string(run.FoundSecretInMap)}, CommonLevel{}, "");
        // This card stands for unopened chests and has no reward behind it to show, so a tap does
        // nothing.
        chest.Need<Button>().onClick.Clear();
    }
    const LevelResult& result = grid_->Result();       // empty between two boards
    for (const RewardItem& reward : result.forFirstPass) AddCard(list, reward, "首次");
    for (const RewardItem& reward : result.broughtAlong) AddCard(list, reward, "猫咪");
    // A few of them are laid out larger, and many in the rows in which they are still largest.
    constexpr float room = 580, card = 106, cardHeight = 128, gap = 8;
    // A row is at least 6 cards wide, and up to 3 rows are tried.
    constexpr int usual = 6, most = 3;
    const int count = std::max(1, list.ChildCount());
    int inRow = usual;
    float size = 0;
    // Each number of rows gives a scale, limited by width and by height, and the largest wins.
    // With 14 cards in a list 248 high, 1 row gives 6/14 = 0.43, 2 rows of 7 give 6/7 = 0.86, and
    // 3 rows are held to 256/384 = 0.67 by the height, so it becomes 2 rows of 7.
    for (int rows = 1; rows <= most; ++rows) {
        const int each = std::max(usual, (count + rows - 1) / rows);
        const float fitting = std::min(static_cast<float>(usual) / static_cast<float>(each), (list.Size().y + gap) / (cardHeight * static_cast<float>(rows)));
        // On a tie the fewer rows stay, so up to 6 cards remain in one row.
        if (fitting <= size) continue;
        size = fitting;
        inRow = each;
    }
    // The width is what makes the row break after inRow cards: 7 of them need 742.
    list.SetSize({card * static_cast<float>(inRow), list.Size().y});
    // Few cards are enlarged: 2 would allow 580/212 = 2.7 and are capped at 1.4, 5 get 1.09, and
    // from 6 on the factor is 1.
    list.SetLocalScale(std::clamp(room / (card * static_cast<float>(count)), 1.0f, 1.4f) * size);
}
namespace {
// An empty grade means that no badge is shown. Money and ids missing from the tables get it.
CommonLevel GradeOf(const RewardItem& reward) {
    if (reward.rewardType == RewardType::CatPiece) {
        const auto* cat = Table<CatsInfoLoader>().GetGetBaseInfoDic().Find(std::atoi(reward.rewardItemID.c_str()));
        return cat ? cat->level : CommonLevel{};
    }
    const Item* item = Table<AdvBonusLoader>().Find(reward.rewardItemID);
    return item && item->itemType != ItemType::Money ? item->level : CommonLevel{};
}
}  // namespace
void ClearPanel::AddCard(GameObject& list, const RewardItem& reward, const std::string& mark) {
    // The click keeps its own copy of the reward, as the one passed in may be a temporary that is
    // gone long before the tap.
    AddCard(list, reward.rewardItemID, reward.GetLook(), GradeOf(reward), mark).Need<Button>().OnClick(this, [reward] { reward.OnClick(); });
}
GameObject& ClearPanel::AddCard(GameObject& list, const std::string& name, const RewardLook& look, CommonLevel grade, const std::string& mark) {
    GameObject& card = *Templates::Instantiate("Collect/ResultReward", &list);
    // The name is more than a label: FlyToOrder finds the card by it, and ShowResult reads the
    // item id from it.
    card.name = name;
    card.Need("Card/Lv").SetActive(grade != CommonLevel{});
    if (grade != CommonLevel{}) CommonUtils::SetSprite(card.Need<Image>("Card/Lv"), ResType::Level_Right, static_cast<int>(grade));
    card.Need<Image>("Card/Image").SetSprite(look.icon);
    card.Need<Text>("Card/Num").SetText(look.count);
    card.Need("Card/First").SetActive(!mark.empty());
    card.Need<Text>("Card/First/Text").SetText(mark);
    // The face starts with no width, and DealCards turns it open. A card that is never dealt stays
    // closed.
    card.Need("Card").SetLocalScale({0, 1});
    return card;
}
// Each card closes its back in 0.08 s and opens its face in 0.15 s, while the next starts after
// 0.1 s, so the turns overlap. The list must not be refilled during this, since the loop walks its
// cards across the waits.
Routine ClearPanel::DealCards(GameObject& list) {
    for (GameObject* card : list.Children()) {
        GameObject &back = card->Need("Back"), &face = card->Need("Card");
        Sequence(card).Append(Tween::ScaleX(back, 0, 0.08f)).Append(Tween::ScaleX(face, 1, 0.15f));
        FMODSoundPlayer::JustPlayOneShot("event:/CollectGame/SweepGame/fishAppear");
        co_await Seconds(0.1f);
    }
}

// --- what else a win brings ---

// The chests from the way, one after the other.
Routine ClearPanel::OpenSecrets() {
    for (const RewardItem& found : grid_->Result().secrets) {
        const bool isCat = found.rewardType == RewardType::CatPiece;
        const std::string id = found.rewardItemID;
        // Shared with the callback, so the flag outlives whichever of the two ends first.
        const auto seen = std::make_shared<bool>(false);
        // A cat counts as a surprise if no piece of it was collected on the boards. Those are kept
        // by number, hence the conversion of the id.
        const bool isSurprise = isCat && !grid_->CollectedCatPieces.Contains(std::atoi(id.c_str()));
        const std::string words = isSurprise ? "不好！是心动的感觉！" : MapAimAward{found.rewardType, id}.Words();
        Need<CommonOpenChest>("CommonOpenChest").DoSuccessEffect(id, !isCat, words, nullptr, this, nullptr, [seen] { *seen = true; });
        co_await Until([seen] { return *seen; });
    }
}

Routine ClearPanel::CelebrateChapter() {
    GameObject& pin = Need("SectionClearMenu");
    pin.Need<Text>("PinIcon/Txt").SetText("第" + CommonUtils::TurnNum(Chosen().collectPage) + "章");
    GameObject &icon = pin.Need("PinIcon"), &word = pin.Need("Word");
    auto& burst = pin.Need<SkeletonGraphic>("Burst");
    pin.SetActive(true);
    CommonAnimation::DoShowFade(pin);
    FMODSoundPlayer::JustPlayOneShot(std::string(sounds) + "passLevel");
    // Remembered before the icon is lifted by 420, so that it falls back to exactly this place and
    // the next celebration starts from the same one.
    const Vec2 place = icon.AnchoredPosition();
    word.SetLocalScale(0);
    burst.SetActive(false);
    icon.SetLocalScale(1.6f);
    icon.SetAnchoredPosition(place + Vec2{0, 420});
    Sequence(&icon).Append(Tween::Move(icon, place, 0.45f).With(Ease::InQuad)).Join(Tween::Scale(icon, 1, 0.45f).With(Ease::InQuad)).AppendCall([&burst] {
        burst.SetActive(true);
        burst.Play(0, "Play", false);
    }).Append(Tween::Scale(icon, {1.12f, 0.88f}, 0.08f)).Append(Tween::Scale(icon, 1, 0.14f)).Append(Tween::Scale(word, 1.15f, 0.15f)).Append(Tween::Scale(word, 1, 0.1f));
    // The steps above add up to 0.92 s. Taps are listened for only after that, so an impatient one
    // does not cut the fall short.
    co_await Seconds(1.1f);
    isTapped_ = false;
    pin.Need<Button>().OnClick(this, [this] { isTapped_ = true; });
    co_await Until([this] { return isTapped_; });
    Sequence(&icon).Append(Tween::Scale(icon, 0, 0.25f).With(Ease::InQuad)).Join(Tween::Scale(word, 0, 0.2f));
    // Shorter than the icon's 0.25 s, so the panel begins to fade while the icon is still
    // shrinking.
    co_await Seconds(0.2f);
    CommonAnimation::HidePanel(pin, nullptr, "DoHideFade");
}

// Held up to the light, until the player taps.
Routine ClearPanel::ShowStoryItem(std::string itemID) {
    // The id is taken by value because the routine goes on after waits, when a reference to the
    // caller's string might no longer hold.
    GameObject &page = Need("NewStory_Awd"), &card = page.Need("Award/Content");
    const RewardItem item(RewardType::Item, itemID, 1);
    item.SetRwdItemSprite(card.Need<Image>("Icon"), false);
    card.Need<Text>("Name").SetText(item.GetRwdItemName());
    card.Need<Text>("Describe").SetText(item.GetRwdItemDesc());
    page.SetActive(true);
    const auto shown = std::make_shared<bool>(false);
    auto& award = page.Need<CommonAwdAnim>("Award");
    award.ShowPage(this, [shown] { *shown = true; });
    co_await Until([shown] { return *shown; });
    // Cleared once the award has appeared, so a tap made during its entrance does not close the
    // page.
    isTapped_ = false;
    page.Need<Button>().OnClick(this, [this] { isTapped_ = true; });
    co_await Until([this] { return isTapped_; });
    award.ResetAllAnimOrSound();
    page.SetActive(false);
}

// The guests' orders for which the level has brought something: how far they have come.
Routine ClearPanel::ShowOrders() {
    auto* guests = FindManager<GuestManager>();
    const auto orders = guests->OnCollectGameEnd();
    GameObject& menu = Need("ResultMenu/OrderChangeMenu");
    menu.SetActive(!orders.empty());
    if (orders.empty()) co_return;
    const auto rows = menu.Need("Content").Children();
    constexpr float title = 42, row = 36;
    // Grows with the orders: 3 of them make 42 + 3 × 36 = 150.
    menu.SetSize({menu.Size().x, title + row * static_cast<float>(orders.size())});
    for (std::size_t i = 0; i < rows.size(); ++i) {
        rows[i]->SetActive(i < orders.size());
        if (i >= orders.size()) continue;
        for (std::size_t item = 0; item < 2; ++item) {
            GameObject& cell = rows[i]->Need("Item_" + std::to_string(item + 1));
            cell.SetActive(item < orders[i]->targetItems.size());
            if (!cell.ActiveSelf()) continue;
            const RewardItem& target = orders[i]->targetItems[item];
            // Both ends are capped at what the order needs: with 5 needed, 3 at the start and 8
            // now, it counts from 3 to 5.
            const int need = target.rewardItemNum, from = std::min(orders[i]->ItemAtStart(item), need), to = std::min(Data<ItemPlayerData>().GetItemAmount(target.rewardItemID), need);
            cell.Need<Image>("Icon").SetSprite(target.GetRwdItemSprite());
            Text& number = cell.Need<Text>("Num");
            number.SetText(Of(from, need));
            // The level has brought nothing visible for this item, so the number stands still and
            // no icon flies.
            if (from == to) continue;
            // Starts after 0.6 s, together with the icon from FlyToOrder. The cast cuts off the
            // fraction, so a number appears only when it is fully reached.
            Sequence(&cell).Wait(0.6f).Append(Tween::Value(&cell, static_cast<float>(from), static_cast<float>(to), 1, [&number, need](float now) { number.SetText(Of(static_cast<int>(now), need)); }));
            FlyToOrder(target.rewardItemID, cell);
        }
        GameObject& seal = rows[i]->Need("Done");
        seal.SetActive(orders[i]->CanSubmit());
        seal.SetLocalScale(0);
        // Waits 1.6 s, the 0.6 s pause and 1 s of counting above, so the seal lands when the
        // numbers are complete.
        Sequence(&seal).Wait(1.6f).Append(Tween::Scale(seal, 1.5f, 0.15f)).Append(Tween::Scale(seal, 1, 0.1f));
    }
    // Tilted only after the rows are filled, because FlyToOrder reads the cells' places during
    // that and should get them at rest. The swing takes three times 0.2 s, which is the wait
    // below.
    menu.SetRotation(-55);
    Sequence(&menu).Append(Tween::Rotate(menu, 30, 0.2f)).Append(Tween::Rotate(menu, -15, 0.2f)).Append(Tween::Rotate(menu, 0, 0.2f));
    co_await Seconds(0.6f);
}

// From its card.
void ClearPanel::FlyToOrder(const std::string& itemID, GameObject& order) {
    // An order may have changed through an item without a card here; then only its number counts
    // up.
    const GameObject* card = Find("ResultMenu/Rewards/" + itemID);
    if (!card) return;
    GameObject& icon = *Templates::Instantiate("Collect/Find", &Need("ResultMenu"));
    icon.Need<Image>().SetSprite(ItemPictures::GetAdvBonusSpriteById(itemID));
    icon.SetWorldPosition(card->WorldPosition());
    // The target is read now, not when the flight begins. The icon belongs to no list and removes
    // itself at the end.
    Sequence(&icon).Wait(0.6f).Append(Tween::WorldMove(icon, order.WorldPosition(), 0.6f).With(Ease::OutQuad)).Append(Tween::Scale(icon, 0, 0.2f)).OnComplete([&icon] { icon.Destroy(); });
}

// They are the player's already; the answer is only a matter of manners.
Routine ClearPanel::OfferTicketsBack() {
    LevelResult& result = grid_->Result();
    if (result.ticketsBack < 1) co_return;
    GameObject& menu = Need("TicketBack");
    menu.Need<Image>("Board/Icon").SetSprite(ItemPictures::GetAdvBonusSpriteById(grid_->Level().priceItemID));
    menu.Need<Text>("Board/Num").SetText("×" + std::to_string(result.ticketsBack));
    CommonAnimation::ShowPanel(menu, nullptr, "DoShowFade");
    isTapped_ = false;
    // Either answer just closes the offer; neither changes what the player owns.
    for (const char* answer : {"Board/Btn_1", "Board/Btn_2"}) menu.Need<Button>(answer).OnClick(this, [this] { isTapped_ = true; });
    co_await Until([this] { return isTapped_; });
    for (const char* answer : {"Board/Btn_1", "Board/Btn_2"}) menu.Need<Button>(answer).onClick.Clear();
    // Before SetAdvert, which redraws the ticket count and now shows the full amount.
    result.ticketsBack = 0;
    SetAdvert();
    CommonAnimation::HidePanel(menu, nullptr, "DoHideFade");
}

// --- the way on ---

void ClearPanel::Pay(const BaseCollectLevelData& level, const char* button) {
    const Lock::Hold hold = row_.TryTake();           // one payment, however often it is tapped
    if (!hold) return;
    // The lock is handed on with the payment; kept only in this function it would be released on
    // return, while the payment may still be running. On success the panel hides before the grid
    // is entered.
    LevelTickets::Pay(level, grid_->Showing(), hold, {Need("ResultMenu/Tickets/Icon"), Need(button), nullptr, [this] {
        Object().SetActive(false);
        grid_->Enter();
    }});
}

void ClearPanel::WatchAdvert() {
    const Lock::Hold hold = row_.TryTake();
    if (!hold) return;
    // Both callbacks hold a copy of the lock, so the row rests through the advert and the request
    // for its ticket, and is free again when the last copy is gone.
    GameSDKManager::GetInstance().ReqPlayADS(AdsEnterKind::CollectGameTicket, grid_->Showing(), [this, hold](const Json& answer) {
        // A result of 0 ends it here: no ticket is requested.
        if (answer["result"].i32() == 0) return;
        Data<OthersPlayerData>().ReqWatchADSToGetTicket(grid_->Showing(), [this, hold](const Json& reply) {
            // Redraws the views left and the tickets before the reward menu opens over them.
            SetAdvert();
            PopUp<CommonShowRewardMenu>().DoShowAni(MyJsonUtils::ReadRewardItemList(reply["rewardList"]));
        });
    }, true);
}
