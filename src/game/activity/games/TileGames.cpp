/*
 * Runs boards of tiles that are opened for an item, one at a time. The base makes the cards, pays
 * for a tile and shows what it has brought; the two games draw their own boards and play their own
 * openings. A tap starts Run, which holds the lock while Open waits for Pay, then for the
 * animation and the reward popup, and redraws the board after letting the lock go. Pay leaves the
 * reply's rewards in paid_, which Open reads once Pay has returned true. For the cards, a redraw
 * also starts the stories of whole groups.
 */
#include "game/activity/games/TileGames.h"

#include <cstdlib>
#include <memory>

#include "core/DateUtils.h"
#include "core/GameManager.h"
#include "core/MyStringUtil.h"
#include "core/SceneManager.h"
#include "core/TimeUtils.h"
#include "data/ResManager.h"
#include "engine/Controls.h"
#include "engine/Tween.h"
#include "game/activity/ActivityPlayerData.h"
#include "game/activity/centre/ActivityMenu.h"
#include "game/cathouse/screen/CatHouseMenu.h"
#include "game/cats/CatDressLoader.h"
#include "game/cats/CatSpine.h"
#include "game/cats/PlayerCatsData.h"
#include "game/items/AdvBonusLoader.h"
#include "game/items/CommonBuyItem.h"
#include "game/items/CommonShowRewardMenu.h"
#include "game/items/ItemPictures.h"
#include "game/items/ItemPlayerData.h"
#include "game/items/Purchase.h"
#include "game/story/NewStoryManager.h"
#include "net/PlayerPrefabsUtil.h"
#include "ui/animation/CommonAnimation.h"
#include "ui/animation/SpineUtils.h"
#include "ui/menus/UIConstant.h"
#include "ui/popups/CommonMSGBox.h"
#include "ui/widgets/UITools.h"

// --- what they share ---

const BaseMiniGameActivityData& ActivityTileGame::Game() const { return Table<ActivityLoader>().allActivityMiniGameDic.at(GameID()); }
bool ActivityTileGame::IsOpen(int tile) const { return Data<ActivityPlayerData>().activityMiniGameData.CheckOpenTileData(GameID(), tile); }

void ActivityTileGame::_InitData() {
    for (const auto& [index, tile] : Game().allTileDataDic) {
        GameObject& card = GameObject::Clone(Need("giftItemObj"), &Need("GiftNode/GiftList"));
        // Card finds a tile by this name, so it has to carry the tile's own index.
        card.name = "Gift_" + std::to_string(index);
        card.SetActive(true);
        card.Need<Button>().OnClick(this, [this, index = index] {
            if (!IsBusy()) Routines::Start(Host().Showing(), Run(index));
        });
    }
    Need("GiftNode/BailSpine").SetActive(false);
    const RewardItem item(RewardType::Item, Game().GetCostItemID(), 1);
    CommonUtils::SetItemSprite(Need<Image>("Tip/Image"), item);
    Need<Button>("Tip").OnClick(this, [item] { item.OnClick(); });
}
void ActivityTileGame::_UpdateText() { Need<Text>("Tip/Num").SetText(std::to_string(Data<ItemPlayerData>().GetItemAmount(Game().GetCostItemID()))); }

Routine ActivityTileGame::Run(int tile) {
    {
        // The inner block ends both holds before UpdateInfo: the games' _UpdateInfo returns at
        // once while busy, so under the lock the board would stay as it was. A refused tile comes
        // this way, too.
        const Lock::Hold busy = busy_.Take(), work = Host().Menu().Work();
        co_await Open(tile);
    }
    UpdateInfo();
}
Task<bool> ActivityTileGame::Pay(int tile, bool onlyClosed) {
    const ActivityMiniGameTileData& data = *Game().allTileDataDic.Find(tile);
    if (Data<ItemPlayerData>().GetItemAmount(data.costItemID) < data.costItemNum) {
        SceneManager::ShowCommonLineTip("道具数量不足");
        co_return false;
    }
    // Both handlers set isAnswered_ and so end the wait below; only the good reply sets isOpened_,
    // which becomes the result. Without the reset, the answer for the last tile would end the wait
    // at once.
    isAnswered_ = isOpened_ = false;
    const Life& showing = Host().Showing();
    Data<ActivityPlayerData>().ReqConsumeItemOpenTile(GameID(), tile, {showing, [this](const Json& reply) {
        paid_ = RewardItemConfig::GetRwdList(reply["rwdList"]);
        isAnswered_ = isOpened_ = true;
    }}, {showing, [this](const Json&) { isAnswered_ = true; }}, onlyClosed);
    co_await Until([this] { return isAnswered_; });
    co_return isOpened_;
}
Routine ActivityTileGame::Reward(std::vector<RewardItem> rewards) const {
    if (rewards.empty()) co_return;
    // Shared between the popup's callback and the wait below, so the flag lives until both have
    // let it go.
    const auto isClosed = std::make_shared<bool>(false);
    PopUp<CommonShowRewardMenu>().DoShowAni(rewards, Host().Showing(), [isClosed] { *isClosed = true; });
    co_await Until([isClosed] { return *isClosed; });
}
// A paw on the card.
void ActivityTileGame::Point(const GameObject& card, const char* animation) const {
    auto& paw = Need<SkeletonGraphic>("GiftNode/BailSpine");
    paw.SetActive(true);
    paw.Object().SetWorldPosition(card.WorldPosition());
    paw.Play(0, animation, false);
    TimeUtils::GetInstance().AddOnceInterval(Host().Showing(), [&paw] { paw.SetActive(false); }, paw.Length(animation));
}

// --- the doll cards ---

namespace {
constexpr const char* seenKey = "SaveLocalMiniGameStoryKey_";
// Asking leaves the mark, so the caller has to put this test last, after everything that may still
// say no.
bool SeeOnce(const std::string& what) {          // true: for the first time
    if (PlayerPrefabsUtil::HasPlayerDataKey(seenKey + what)) return false;
    PlayerPrefabsUtil::SavePlayerData(seenKey + what, "1");
    return true;
}
}  // namespace

void ActivityMiniGameType_2::_InitData() {
    ActivityTileGame::_InitData();
    for (int group = 1; group <= groups; ++group) {
        const GameObject& bar = Need("Story/StoryProgress_" + std::to_string(group));
        bar.Need<Button>("UnlockBtn").OnClick(this, [this, group] { PlayStory(group); });
        bar.Need<Button>("GiftBtn").OnClick(this, [this, group] {
            if (const auto* data = Game().allGroupDataDic.Find(group)) PopUp<CommonShowRewardMenu>().DoShowAni(data->rewardList, {.titleIndex = 2, .showLightSpine = false});
        });
    }
    Need<Button>("Tip/AddBtn").OnClick(this, [this] { Convert(); });
}
std::string ActivityMiniGameType_2::ItemName() const { return Table<AdvBonusLoader>().GetAdvBItemName(Game().GetCostItemID()); }

void ActivityMiniGameType_2::_DoInitInfo() {
    const ActivityData& row = Host().GetActivityData();
    const GameDate from = DateUtils::UnixToDataTime(row.activityStartTime), to = DateUtils::UnixToDataTime(row.activityEndTime);
    GameObject& dates = Need("Word/Tip_2");
    dates.SetActive(row.activityStartTime != 0 && row.activityEndTime != 0);
    const auto day = [](const GameDate& date) { return std::to_string(date.month) + "月" + std::to_string(date.day) + "日"; };
    dates.Need<Text>().SetText(day(from) + "-" + day(to));
    ShowFigures();
}
// Three cats in clothes that the board is about.
void ActivityMiniGameType_2::ShowFigures() const {
    // A list of set ids with commas, one for each figure in turn. With two known ids, the first
    // two figures wear those sets and the third is hidden. With an empty list, all three are shown
    // as cat 1, and a tap on them does nothing.
    const std::vector<std::string> sets = MyStringUtil::Split(Game().extraData, ',');
    for (std::size_t i = 0; i < figures; ++i) {
        auto& figure = Need<SkeletonGraphic>("CatSpine_" + std::to_string(i));
        const auto* set = i < sets.size() ? Table<CatDressLoader>().id2DecoSetDic.Find(std::atoi(sets[i].c_str())) : nullptr;
        figure.SetActive(set || Game().extraData.empty());
        CommonUtils::SetCatSpine(figure, set ? set->catId : 1, !set);
        if (set) Data<PlayerCatsData>().CatDress(figure, set->catId, set->decoId);
        figure.Play(0, "Idle_1", true);
        figure.Need<Button>("").OnClick(this, [cat = set ? set->catId : 0] {
            if (cat == 0) return;
            if (Data<PlayerCatsData>().IsCatHaveDeco(cat)) SceneManager::GetInstance().OpenAnew(UIConstant::UI_Menu_CatHouse, {CatHouseMenu::Panel::dressRoom, cat});
            else SceneManager::ShowCommonLineTip("当前猫咪还没有属于自己的衣服哦~");
        });
    }
}

void ActivityMiniGameType_2::_UpdateInfo() {
    // After Pay the tile may already count as open, and a redraw now would show its face before
    // the card has turned. Run redraws once the lock is free.
    if (IsBusy()) return;                        // a card is being turned
    for (const auto& [index, tile] : Game().allTileDataDic) ShowCard(index);
    for (int group = 1; group <= groups; ++group) ShowGroup(group);
    Follow();
}
void ActivityMiniGameType_2::ShowCard(int tile) const {
    const GameObject& card = Card(tile);
    const std::vector<int> itsGroups = Game().GetTileGroupList(tile);
    const auto& rewards = Game().allTileDataDic.Find(tile)->rewardList;
    // A tile can belong to several groups; the first picks the picture, and a tile without one
    // gets card 1.
    CommonUtils::SetSprite(card.Need<Image>("GroupBG"), ResType::AActUI_2, "CC_Card_" + std::to_string(itsGroups.empty() ? 1 : itsGroups.front()));
    if (!rewards.empty()) {
        card.Need<Image>("ItemIcon").SetSprite(rewards.front().GetRwdItemSprite());
        card.Need<Text>("ItemNum").SetText("X " + std::to_string(rewards.front().GetRwdItemNum()));
    }
    card.Need("HideBG").SetActive(!IsOpen(tile));
    // An open card can't be tapped until the whole board is open; from then on it can be paid for
    // again.
    card.Need<Button>().interactable = !IsOpen(tile) || Game().CheckAllTileOpen();
}
void ActivityMiniGameType_2::ShowGroup(int group) const {
    const GameObject& bar = Need("Story/StoryProgress_" + std::to_string(group));
    const int open = Game().GetGroupOpenTileCount(group), all = static_cast<int>(Game().GetTileDataWithGroupID(group).size());
    bar.Need<Text>("Num").SetText(std::to_string(open) + "/" + std::to_string(all));
    bar.Need<Slider>("ProgressBar").SetSilently(all ? static_cast<float>(open) / static_cast<float>(all) : 0);
    bar.Need("GiftMask").SetActive(open == all);
    bar.Need("LockBtn").SetActive(open < all);
    bar.Need<Button>("UnlockBtn").interactable = open == all;
}

Routine ActivityMiniGameType_2::Open(int tile) {
    constexpr float turn = 0.4f;
    const bool isWhole = Game().CheckAllTileOpen();
    // On a whole board the tapped tile is open already, so the request must not insist on a closed
    // one.
    if (!co_await Pay(tile, !isWhole)) co_return;
    GameObject& card = Card(tile);
    Point(card, "Drag2");
    co_await Seconds(0.5f);
    // The card shrinks to no width, gets its new face while it can't be seen, and springs back.
    // The four steps of the spring take 0.17 + 0.17 + 0.12 + 0.12 = 0.58 seconds, just within the
    // wait of 0.6.
    Sequence(&card).Append(Tween::ScaleX(card, 0, turn));
    co_await Seconds(turn + 0.1f);
    ShowCard(tile);
    Sequence(&card).Append(Tween::ScaleX(card, 1.2f, 0.17f)).Append(Tween::ScaleX(card, 0.9f, 0.17f)).Append(Tween::ScaleX(card, 1.1f, 0.12f)).Append(Tween::ScaleX(card, 1, 0.12f));
    co_await Seconds(0.6f);
    // The tile's own rewards are taken from the front of the reply, the rest goes to the group. If
    // the tile lists 1 and the reply brings 3, the first popup shows 1 and the second 2. min keeps
    // the split inside a shorter reply.
    const std::size_t own = std::min(Game().allTileDataDic.Find(tile)->rewardList.size(), paid_.size());
    const auto split = paid_.begin() + static_cast<std::ptrdiff_t>(own);
    const std::vector<RewardItem> ofGroup(split, paid_.end());
    co_await Reward({paid_.begin(), split});
    if (!ofGroup.empty()) co_await Seconds(0.5f);
    co_await Reward(ofGroup);
}

// Starts at most one story for each redraw. When it ends, PlayStory's completeCall redraws the
// board and comes back here for the next group, so the word about the whole board waits until no
// group is left unseen. For game 7 the marks end in "7_2" for group 2 and in "7" for the board.
void ActivityMiniGameType_2::Follow() {
    const std::string game = std::to_string(GameID());
    for (int group = 1; group <= groups; ++group)
        if (Game().CheckGroupAllTileOpen(group) && SeeOnce(game + "_" + std::to_string(group))) return PlayStory(group);
    if (!Game().CheckAllTileOpen() || !SeeOnce(game)) return;
    BaseCommonMSGType box(this);
    box.useCatHead = false;
    SceneManager::ShowCommonMSGBox("提示", "您已经解锁了全部奖励，如果您还有多余的" + ItemName() + "道具，点击想要的奖励，可以直接消耗1个" + ItemName() + "道具重复换取奖励哦~", box);
}
void ActivityMiniGameType_2::PlayStory(int group) {
    const auto* data = Game().allGroupDataDic.Find(group);
    auto& stories = Manager<NewStoryManager>();
    if (!data || data->triggerStory.empty() || stories.IsPlayingStory() || !stories.InitStory(data->triggerStory, NewStoryManager::Kind::Main, true)) return;
    stories.completeCall = [game = Ref<ActivityMiniGameType_2>(this)] {
        if (game && game->Host().IsShown()) game->_UpdateInfo();
    };
    SceneManager::GetInstance().GetCurrentSceneManager()->PauseByTutorial();
}

// --- more of the items ---

void ActivityMiniGameType_2::Convert() {
    // On a whole board more items only buy repeats, so the player is asked first; otherwise it
    // goes straight to the amount.
    if (!Game().CheckAllTileOpen()) return AskHowMany();
    BaseCommonMSGType box(Host().Showing(), [this] { AskHowMany(); });
    box.useCatHead = false;
    SceneManager::ShowCommonMSGBox("警告", "您已经解锁了全部奖励，确定继续购买更多的" + ItemName() + "道具吗？", box);
}
void ActivityMiniGameType_2::AskHowMany() {
    constexpr int atOnce = 10;
    if (Game().conversionReward.empty() || Game().conversionCost.empty()) return;
    const RewardItem goods = Game().conversionReward.front(), price = Game().conversionCost.front();
    // goods and price are copied, since the popup calls back after this method has ended. Both
    // amounts grow with count: at 20 for 1, a count of 3 takes 60 and adds 3.
    PopUp<CommonBuyItem>().ShowMultiBuy(BuyItemOffer(goods, price), atOnce, Host().Showing(), {[goods, price](int count) {
        auto& bag = Data<ItemPlayerData>();
        Purchase(price.rewardItemID, price.rewardItemNum * count, ItemUsage::activity16, &bag, [&] {
            return bag.AddItem(goods.rewardItemID, goods.rewardItemNum * count, ItemUsage::activity16, &bag, nullptr, nullptr, true);
        });
    }});
}

// --- the fields to scratch ---

void ActivityMiniGameType_3::_UpdateInfo() {
    if (IsBusy()) return;
    for (const auto& [index, tile] : Game().allTileDataDic) {
        const GameObject& card = Card(index);
        const bool isPrize = !tile.rewardList.empty();
        card.Need("Item").SetActive(isPrize);
        card.Need("NoneTip").SetActive(!isPrize);
        CommonUtils::SetSprite(card.Need<Image>("BG"), ResType::AActUI_2, isPrize ? "LD_Area_2" : "LD_Area_3");
        // What lies there is drawn under the cover too, so opening a field only has to take Close
        // away.
        card.Need("Close").SetActive(!IsOpen(index));
        card.Need<Button>().interactable = !IsOpen(index);
        if (!isPrize) continue;
        const RewardItem& prize = tile.rewardList.front();
        card.Need<Image>("Item/Icon").SetSprite(prize.GetRwdItemSprite());
        card.Need<Text>("Item/Num").SetText(std::to_string(prize.GetRwdItemNum()));
        card.Need<Text>("Item/Name").SetText(prize.GetRwdItemName());
    }
}
Routine ActivityMiniGameType_3::Open(int tile) {
    constexpr float scratch = 0.3f, jump = 0.4f;
    // onlyClosed is always true here: unlike the cards, a field isn't offered a second time.
    if (!co_await Pay(tile, true)) co_return;
    GameObject& cover = Card(tile).Need("Close");
    Point(Card(tile), "Tap");
    Sequence(&cover).Append(Tween::ScaleX(cover, 0, scratch));
    co_await Seconds(scratch);
    CommonAnimation::DoJumpAni(Card(tile));
    co_await Seconds(jump);
    // The cover has shrunk to no width; it gets its size back before it is hidden, so that it is
    // whole if it is shown again.
    cover.SetLocalScale(1);
    cover.SetActive(false);
    co_await Reward(paid_);
}
