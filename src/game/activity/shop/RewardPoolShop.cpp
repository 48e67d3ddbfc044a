/*
 * Shows a pool's goods, cat and ticket count on an activity page, and handles refreshing, changing
 * the cat and starting the game. The page calls InitData once to wire things up and Open with a
 * pool id; from then on the signal Changed of CommonRewardPoolPlayerData redraws the goods.
 * Starting just raises onStart, and the page runs the game between Hide and Show. The ticket is
 * spent in TakeReward, after a win, so a lost game costs none.
 */
#include "game/activity/shop/RewardPoolShop.h"

#include <algorithm>
#include <map>
#include <utility>

#include "core/GameManager.h"
#include "core/SceneManager.h"
#include "data/ResManager.h"
#include "engine/Controls.h"
#include "game/activity/centre/ActivityMenu.h"
#include "game/activity/centre/BaseActivityPageType.h"
#include "game/cats/CatSpine.h"
#include "game/cats/ChooseACatMenu.h"
#include "game/items/AdvBonusLoader.h"
#include "game/items/CommonShowRewardMenu.h"
#include "game/items/Fitting.h"
#include "game/items/ItemPictures.h"
#include "game/items/ItemPlayerData.h"
#include "ui/animation/CommonAnimation.h"
#include "ui/animation/SpineUtils.h"
#include "ui/menus/UIConstant.h"
#include "ui/popups/CommonMSGBox.h"
#include "ui/popups/CommonTipMenu.h"
#include "ui/widgets/UITools.h"

namespace {
void Ask(const std::string& text, const Owner& owner, std::function<void()> yes) {
    BaseCommonMSGType box(owner, std::move(yes));
    box.useCatHead = false;
    SceneManager::ShowCommonMSGBox("商店刷新", text, box);
}
}  // namespace

void RewardPoolShop::Fields(FieldVisitor& field) {
    field("startReqItem", startReqItem);
    field("changeCatTip", changeCatTip);
}

void RewardPoolShop::InitData(BaseActivityPageType& page) {
    page_ = &page;
    Need<Button>("store/btn_refresh").OnClick(this, [this] { OnClickRefresh(); });
    Need<Button>("store/btn_start").OnClick(this, [this] { OnClickStart(); });
    Need<Button>("chara/btn_change").OnClick(this, [this] { ChangeCat(); });
    Need<Button>("store/bg/Rank").OnClick(this, [this] { ShowRanks(); });
    Need<Button>("ticket").OnClick(this, [this] { RewardItem(RewardType::Item, startReqItem, 1).OnClick(); });
    // The icon needs startReqItem, so Fields must have filled it before InitData runs.
    CommonUtils::SetItemSprite(Need<Image>("ticket/Icon"), RewardItem(RewardType::Item, startReqItem, 1));
    // Store and cat stay out of sight until a state arrives: UpdateShopInfo shows the one, SetCat
    // the other.
    Need("store").SetActive(false);
    Need("chara/spine").SetActive(false);
    Data<CommonRewardPoolPlayerData>().Changed.Add(this, [this] { UpdateShopInfo(); });
}
void RewardPoolShop::Open(int pool) {
    // Set before the request, because a known state is answered at once and drawing it looks the
    // prizes up by this id.
    rewardPoolID = pool;
    UpdateText();
    Data<CommonRewardPoolPlayerData>().GetRewardPoolServerData(pool, {page_->Showing(), [this](const CommonRewardPoolServerData* state) {
        // Null comes when the server has no such pool or the request failed; what is on show then
        // stays as it is.
        if (!state) return;
        SetCat(state->curCatID);
        UpdateShopInfo();
    }});
}
void RewardPoolShop::UpdateText() const { Need<Text>("ticket/Num").SetText(std::to_string(Data<ItemPlayerData>().GetItemAmount(startReqItem))); }

// --- the goods ---

const RewardItem* RewardPoolShop::Prize(const CommonRewardPoolServerRwdData& slot) const {
    // A slot holds just size and index; the table row turns them into an item. An unknown pool, an
    // unknown tile or a tile without items gives null, and of several items the first one counts.
    const auto* pool = Table<CommonRewardPoolLoader>().GetCommonRewardPoolRef(rewardPoolID);
    const auto* tile = pool ? pool->Tile(slot.rwdType, slot.index) : nullptr;
    return tile && !tile->rewardItems.empty() ? &tile->rewardItems.front() : nullptr;
}
void RewardPoolShop::UpdateShopInfo() {
    const auto* state = State();
    if (!state) return;
    // Goods can change while the game hides the store, for instance when a win is paid. The slots
    // are still filled below, but the store stays hidden until Show.
    if (!page_->Menu().IsPlaying()) Need("store").SetActive(true);  // else the game's end shows it
    CommonUtils::SetSprite(Need<Image>("store/bg/Rank"), ResType::ActivityPack, "Rank_" + std::to_string(static_cast<int>(state->commonRewardPoolType)));
    const std::vector<GameObject*> slots = Need("store/ItemRoot").Children();
    for (std::size_t i = 0; i < slots.size(); ++i) {
        // There is a prize if the list reaches this slot, the tile hasn't been won and the table
        // knows it. Otherwise the slot shows as finished and can't be tapped, so with 8 slots and
        // 6 tiles the last two look finished.
        const RewardItem* prize = i < state->rwdList.size() && state->rwdList[i] ? Prize(*state->rwdList[i]) : nullptr;
        for (const char* part : {"rank", "icon", "numText"}) slots[i]->Need(part).SetActive(prize);
        slots[i]->Need("finishIcon").SetActive(!prize);
        slots[i]->Need<Button>().interactable = prize;
        if (!prize) continue;
        const Item* item = prize->GetRwdItem();
        CommonUtils::SetSprite(slots[i]->Need<Image>("rank"), ResType::Level_Left, item ? static_cast<int>(item->level) : 1);
        slots[i]->Need<Image>("icon").SetSprite(prize->GetRwdItemSprite());
        slots[i]->Need<Text>("numText").SetText(std::to_string(prize->GetRwdItemNum()));
        // The item is captured by value, so the tap doesn't depend on the pointer into the table.
        slots[i]->Need<Button>().OnClick(this, [prize = *prize] { prize.OnClick(); });
    }
}

void RewardPoolShop::ShowRanks() const {
    // Indexed by the value of CommonRewardPoolType, so the order must follow the enum: 0 is D, 6
    // is SR.
    constexpr const char* names[] = {"D", "C", "B", "A", "R", "S", "SR"};
    const auto* pool = Table<CommonRewardPoolLoader>().GetCommonRewardPoolRef(rewardPoolID);
    const auto* state = State();
    if (!pool || !state) return;
    std::vector<std::string> lines{"现在是 " + std::string(names[static_cast<int>(state->commonRewardPoolType)]) + " 级商店。等级越高，好东西越多："};
    // The map is ordered by the enum, so the lines run from the lowest rank to the highest. A size
    // without a share is left out of its line.
    for (const auto& [rank, shop] : pool->allShopDataDic) {
        std::string line = std::string(names[static_cast<int>(rank)]) + " 级";
        for (const auto& [size, name] : {std::pair(TurntableTileType::Small, "小奖"), {TurntableTileType::Mid, "中奖"}, {TurntableTileType::Big, "大奖"}})
            if (const auto share = shop.shares.find(size); share != shop.shares.end()) line += "　" + std::string(name) + " " + std::to_string(share->second.num);
        lines.push_back(line);
    }
    SceneManager::GetInstance().PushUIPanel(UIConstant::UI_Menu_CommonTip, {CommonTip("商店等级", lines)});
}

// Some are free each day, then each has its price, and perhaps there is a last one.
void RewardPoolShop::OnClickRefresh() {
    CommonAnimation::DoJumpAni(Need("store/btn_refresh"));
    const auto* pool = Table<CommonRewardPoolLoader>().GetCommonRewardPoolRef(rewardPoolID);
    const auto* state = State();
    if (!pool || !state) return;
    // Above 0 these are the free refreshes left; otherwise the negated value counts the paid ones
    // used. With 2 free and 5 done it is -3: three were paid, so an exRefreshCount of 3 is used
    // up, one of 5 allows more, and one below 0 sets no limit.
    const int free = pool->freeRefreshCount - state->refreshCount;
    const std::string cost = RewardItemConfig::GetString(pool->refreshCost);
    if (free > 0) Ask("今天还能免费刷新 " + std::to_string(free) + " 次，确定要刷新商店吗？", this, [this] { Refresh(); });
    else if (pool->exRefreshCount >= 0 && -free >= pool->exRefreshCount) SceneManager::ShowCommonLineTip("当前刷新次数已用完，第二天将重置刷新次数喵。");
    else if (Data<ItemPlayerData>().IsHaveItem(pool->refreshCost)) Ask("确定使用 " + cost + " 刷新商店吗？", this, [this] { Refresh(); });
    else Ask("刷新商店需要 " + cost + " ，当前道具不足，需要前往购买页面吗？", this, [] { SceneManager::GetInstance().PushUIPanel("NewStoreMenu", {2}); });
}
void RewardPoolShop::Refresh() {
    // The new goods come in through Changed; the reply just drops the tip, since the shop has now
    // been refreshed with the present cat.
    Data<CommonRewardPoolPlayerData>().ReqType_2(rewardPoolID, this, [this](const Json&) { needChangeCatTip = false; });
}

// --- the cat ---

void RewardPoolShop::SetCat(int cat) {
    nowCatId = cat;
    auto& view = Need<SkeletonGraphic>("chara/spine");
    // Cat 0 means none is chosen: the figure is hidden and no spine is loaded.
    view.SetActive(cat != 0);
    if (cat == 0) return;
    CommonUtils::SetCatSpine(view, cat, true);
    view.Play(0, "Idle_1", true);
}
void RewardPoolShop::ChangeCat() {
    const OwnedCall<std::vector<int>> chosen{this, [this](const std::vector<int>& cats) {
        // An empty choice or cat 0 sends no request and leaves the present cat.
        if (cats.empty() || cats.front() == 0) return;
        Data<CommonRewardPoolPlayerData>().ReqType_3(rewardPoolID, cats.front(), this, [this, cat = cats.front()](const Json&) {
            // Compared before SetCat overwrites nowCatId, else the two would be equal every time.
            // The tip is thus due when another cat was taken, not when the same one was picked
            // again.
            needChangeCatTip = cat != nowCatId;
            SetCat(cat);
        });
    }};
    SceneManager::GetInstance().PushUIPanel(UIConstant::UI_Menu_ChooseACat, {PickCatSrcType::MenuType_PlayerDetailCats, 0, 1, 1, std::vector<int>(), "", chosen});
}

// --- the game ---

void RewardPoolShop::OnClickStart() {
    const auto* state = State();
    if (!state) return;
    CommonAnimation::DoJumpAni(Need("store/btn_start"));
    // The ticket is looked for here but not taken, so nobody plays for a prize they couldn't pay
    // for.
    if (!Data<ItemPlayerData>().IsHaveItem(startReqItem)) return SceneManager::ShowCommonLineTip("需要 1x" + Table<AdvBonusLoader>().GetAdvBItemName(startReqItem) + " 哦~");
    // With no tile left a win could bring nothing, so the game doesn't start until the shop is
    // refreshed.
    if (std::ranges::none_of(state->rwdList, [](const auto& slot) { return slot.has_value(); })) return SceneManager::ShowCommonLineTip("奖励都被赢走啦，先刷新一下商店吧~");
    // exchange clears the flag as it reads it, so the tip comes once per change of cat. Saying no
    // to it also uses it up, and the next tap starts directly.
    if (std::exchange(needChangeCatTip, false)) return Ask(changeCatTip, this, [this] { onStart.Raise(); });
    onStart.Raise();
}
void RewardPoolShop::Hide(const OwnedCall<>& done) const {
    // Show turns the same parts on again, so a part added to one list belongs in the other too.
    for (const char* part : {"ticket", "chara/btn_change"}) Need(part).SetActive(false);
    CommonAnimation::HidePanel(Need("store"), done);
}
void RewardPoolShop::Show() const {
    for (const char* part : {"ticket", "chara/btn_change"}) Need(part).SetActive(true);
    CommonAnimation::ShowPanel(Need("store"));
}
void RewardPoolShop::TakeReward(const OwnedCall<>& done) {
    std::map<std::string, std::vector<RewardItem>> coming;  // with the reply the prize is in the bag, and looks as if it had always been there
    // This needs a state for the pool, which OnClickStart checks before it raises onStart. The
    // prizes are worked out before the request and kept by tile key, because the reply also
    // empties the won slot.
    for (const auto& slot : State()->rwdList)
        if (const RewardItem* prize = slot ? Prize(*slot) : nullptr) coming[slot->GetDataStr()] = Fitting({*prize}, Holder::Player());
    Data<CommonRewardPoolPlayerData>().ReqType_4(rewardPoolID, startReqItem, this, [coming, done](const Json& reply) {
        // A key that isn't among the prizes brings no popup, but done runs all the same, since
        // Play waits for it before it shows the shop again.
        if (const auto won = coming.find(reply["getRwd"].str()); won != coming.end()) PopUp<CommonShowRewardMenu>().DoShowAni(won->second);
        done();
    }, [done](const Json&) { done(); });
}
