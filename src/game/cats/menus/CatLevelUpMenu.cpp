/*
 * Lets the player choose a gift for one cat and how many of it, shows what they would bring, and
 * gives them. The state is the chosen gift, useItemNum and growResult; ChangeCount alone sets the
 * last two and then redraws the buttons, the bar and the values. A new choice, a step, a held
 * button and a finished request all end up there. Giving goes through AskUseItem, which warns when
 * points would be lost, to ToUseItem, and after the reply RefreshGiftItem starts over with a count
 * of 1.
 */
#include "game/cats/menus/CatLevelUpMenu.h"

#include <algorithm>
#include <utility>

#include "core/GameManager.h"
#include "core/SceneManager.h"
#include "data/FMODSoundPlayer.h"
#include "data/FmodSoundPathConst.h"
#include "engine/Figure.h"
#include "engine/Time.h"
#include "game/building/IndoorManager.h"
#include "game/cats/CatCards.h"
#include "game/cats/CatClosenessManager.h"
#include "game/cats/CatSpine.h"
#include "game/cats/PlayerCatsData.h"
#include "game/items/AdvBonusLoader.h"
#include "game/items/ItemPictures.h"
#include "game/items/ItemPlayerData.h"
#include "ui/animation/CommonAnimation.h"
#include "ui/animation/SpineUtils.h"
#include "ui/lists/LoopScroll.h"
#include "ui/widgets/MyButton.h"
#include "ui/widgets/UITools.h"

namespace {
constexpr const char *steps = "Content/UseItem/", *warning = "TipView";

const ACatTempData& Record(int catId) { return Data<PlayerCatsData>().GetCatTempData(catId); }
int AmountOf(const std::string& itemId) { return Data<ItemPlayerData>().GetItemAmount(itemId); }
int TopLevel(int catId) { return Table<CatsExcelLoader>().GetCatMaxLevel(catId); }
}  // namespace

LoopScroll& CatLevelUpMenu::List() const { return Need<LoopScroll>("Content/LitemList"); }
int CatLevelUpMenu::Stock() const { return selectItem ? AmountOf(nowSelectItemId) : 0; }
// True only with a gift selected, because Stock is 0 without one. ChangeCount relies on this when
// it reads selectItem.
bool CatLevelUpMenu::CanGive() const { return Record(catID).closenessLv < TopLevel(catID) && Stock() > 0; }
// Reads growResult, so it speaks of the count that ChangeCount last worked out.
bool CatLevelUpMenu::ReachesTop() const { return growResult.lvTo >= TopLevel(catID); }

void CatLevelUpMenu::InitData() {
    BindStep("SubBtn", -1);
    BindStep("AddBtn", 1);
    OnTap("Content/DoneBtn", [this] { AskUseItem(); });
    OnTap("Content/CancleBtn", [this] { ChangeCount(1); });
    OnTap("TipView/Board/BtnDone", [this] {
        CommonAnimation::HidePanel(Need(warning), nullptr, "DoHideFade");
        ToUseItem();
    });
    OnTap("TipView/Board/BtnCancle", [this] { CommonAnimation::HidePanel(Need(warning), nullptr, "DoHideFade"); });
}

void CatLevelUpMenu::DoOnEntering(const Args&) {
    // Whoever opens this menu has to set CatToInviteOrFeed first; the arguments aren't read.
    catID = IndoorManager::CatToInviteOrFeed;
    if (!Data<PlayerCatsData>().CheckCat(catID)) {
        SceneManager::ShowCommonLineTip("还没有住进来呢~");
        return DoExit();
    }
    Need(warning).SetActive(false);
    Need<Text>("Content/Title/Text").SetText("送给" + CatCards::NameOf(catID));
    auto& cat = Need<SkeletonGraphic>("Content/Info/CatHead/Cat");
    CommonUtils::SetCatSpine(cat, catID, true);
    cat.Play(0, "Idle_1", true);
    // With no gift remembered, RefreshGiftItem selects the first one.
    nowSelectItemId.clear();
    RefreshGiftItem();
}

// --- the gifts: common ones first, those that have run out as well ---

void CatLevelUpMenu::RefreshGiftItem() {
    gifts_ = Table<AdvBonusLoader>().GetAllGift();
    // Equal levels go by id, which makes the order the same each time.
    const auto place = [](const std::string& gift) { return std::pair(Table<AdvBonusLoader>().GetItem(gift)->level, gift); };
    std::sort(gifts_.begin(), gifts_.end(), [&](const auto& a, const auto& b) { return place(a) < place(b); });
    // After giving, the same gift stays selected, even if it has run out. Without any gifts,
    // selected is the end of the list and an empty id goes to ChangeSelectItem.
    auto selected = std::find(gifts_.begin(), gifts_.end(), nowSelectItemId);
    if (selected == gifts_.end()) selected = gifts_.begin();
    // Cells look their gift up in gifts_ by index, so the list has to be filled and sorted before
    // this.
    List().Show(static_cast<int>(gifts_.size()), Showing(), [this](GameObject& cell, int i) { ShowGift(cell, gifts_[i]); });
    List().RefillCells(static_cast<int>(selected - gifts_.begin()));
    ChangeSelectItem(selected == gifts_.end() ? "" : *selected);
}
void CatLevelUpMenu::ShowGift(GameObject& cell, const std::string& itemId) {
    const Item* gift = Table<AdvBonusLoader>().GetItem(itemId);
    const int amount = AmountOf(itemId);
    CommonUtils::SetCanvasFade(cell, amount > 0 ? 1 : 0.6f);
    CommonUtils::SetItemSprite(cell.Need<Image>("ItemIcon"), ResType::Item_AdvBonus, itemId);
    CommonUtils::SetSprite(cell.Need<Image>("ItemLevel"), ResType::Level_Right, static_cast<int>(gift->level));
    cell.Need<Text>("ItemNum").SetText(std::to_string(amount));
    cell.Need("Chosen").SetActive(itemId == nowSelectItemId);
    auto& button = cell.Need<MyButton>();
    const auto tell = [itemId, amount] { RewardItem(RewardType::Item, itemId, amount).OnClick(); };
    button.onLongClick.Set(Showing(), tell);
    // The first tap selects a gift, a second one on the same gift tells about it, as a long press
    // does at any time.
    button.OnClick(Showing(), [this, itemId, tell] {
        if (itemId == nowSelectItemId) tell();
        else ChangeSelectItem(itemId);
    });
}
void CatLevelUpMenu::ChangeSelectItem(const std::string& itemId) {
    // Both fields are set before RefreshCells: ShowGift compares with nowSelectItemId, and it
    // replaces the click handlers, one of which may own the text that itemId refers to.
    nowSelectItemId = itemId;
    selectItem = itemId.empty() ? nullptr : Table<AdvBonusLoader>().GetItem<GiftItem>(itemId);
    List().RefreshCells();
    ChangeCount(1);
}

// --- how many ---

void CatLevelUpMenu::BindStep(const std::string& button, int step) {
    // Down and Up are used in place of a tap, so that OnFrame can go on counting while the button
    // is held.
    GameObject& node = Need(steps + button);
    MyEventTrigger::AddTriggersListener(node, PointerEvent::Kind::Down, this, [this, &node, step](const PointerEvent&) { Hold(node, step); });
    MyEventTrigger::AddTriggersListener(node, PointerEvent::Kind::Up, this, [this](const PointerEvent&) { Release(); });
}
void CatLevelUpMenu::Hold(GameObject& button, int step) {
    // Ends a hold on the other button, so that only one step is ever active.
    Release();
    // The listener sits on the node, so the button's own state has to be asked for here.
    if (!button.Need<Button>().Usable()) return;
    held_ = &button;
    step_ = step;
    heldFor_ = waited_ = 0;
    FMODSoundPlayer::JustPlayOneShot(FmodSoundPathConst::fmodEvent_tapButton);
    Sequence(&button).Append(Tween::Scale(button, 1.2f, 0.2f));
    // Comes after step_ and held_ are set, so that ChangeCount can release the button at once if
    // this step reaches the limit.
    ChangeCount(useItemNum + step);
}
void CatLevelUpMenu::Release() {
    step_ = 0;
    if (!held_) return;
    Tweens::Kill(*held_);
    Sequence(held_.Get()).Append(Tween::Scale(*held_, 1, 0.2f));
    held_ = {};
}
void CatLevelUpMenu::OnFrame() {
    if (!step_) return;
    heldFor_ += Time::Delta();
    // Each that has been reached adds to the others.
    for (const auto& [after, interval] : {std::pair{2.0f, 0.01f}, {1.5f, 0.03f}, {1.0f, 0.05f}, {0.6f, 0.08f}}) {
        // After 0.7 seconds only the last row counts, after 1.2 seconds the last two, and from 2
        // seconds all four. Each row gives at most one step a frame, so the fastest is four a
        // frame.
        if (heldFor_ < after) continue;
        waited_ += Time::Delta();
        if (waited_ <= interval) continue;
        // The rest is carried over. With frames of 0.02 seconds and only the 0.08 row reached, a
        // step comes about every fourth frame.
        waited_ -= interval;
        ChangeCount(useItemNum + step_);
        // ChangeCount has released the button at the limit, so the remaining rows have nothing to
        // add.
        if (!step_) return;
    }
}

void CatLevelUpMenu::ChangeCount(int to) {
    const bool canGive = CanGive();
    // canGive means a stock of at least 1, which clamp needs for its bounds. With 5 in stock,
    // asking for 6 gives 5 and asking for 0 gives 1.
    useItemNum = canGive ? std::clamp(to, 1, Stock()) : 0;
    growResult = canGive ? CatClosenessManager::TryCatClosenessGrow(catID, selectItem->addNum * useItemNum) : GrowResult{};
    // ReachesTop uses the growResult of the line above, so the order matters. Once the count is
    // enough for the top level, more can't be added.
    const bool canAdd = canGive && useItemNum < Stock() && !ReachesTop(), canSub = useItemNum > 1;
    Need<Button>(std::string(steps) + "AddBtn").interactable = canAdd;
    Need<Button>(std::string(steps) + "SubBtn").interactable = canSub;
    // A held button that has just been disabled would otherwise stay enlarged and keep stepping.
    if ((step_ > 0 && !canAdd) || (step_ < 0 && !canSub)) Release();
    Need<Text>(std::string(steps) + "UseNum").SetText(std::to_string(useItemNum));
    Need("Content/DoneBtn").SetActive(canGive);
    Need("Content/CancleBtn").SetActive(useItemNum > 1);
    RefreshClonessInfo();
    RefreshCatInfo();
}

// --- what they would bring ---

void CatLevelUpMenu::RefreshClonessInfo() {
    const ACatTempData& now = Record(catID);
    GameObject& tip = Need("Content/Info/LevelTip");
    // growResult says something only with a count above 0. Without one, the level and closeness
    // shown are the cat's present ones.
    const bool isTop = now.closenessLv >= TopLevel(catID), preview = useItemNum > 0, rises = preview && growResult.lvTo > now.closenessLv;
    const int level = preview ? growResult.lvTo : now.closenessLv;
    const float closeness = preview ? static_cast<float>(growResult.newCloseness) : now.closeness;
    tip.Need<Text>("NowLevel").SetText(std::to_string(now.closenessLv));
    tip.Need("AddLevel").SetActive(rises);
    // Written even when AddLevel is hidden; without a preview the number means nothing, and nobody
    // sees it.
    tip.Need<Text>("AddLevel/AddNum").SetText("+" + std::to_string(growResult.lvTo - now.closenessLv) + (rises && ReachesTop() ? " 满级" : ""));
    tip.Need("MaxLevelTipWord").SetActive(isTop);
    tip.Need("ClonessNum").SetActive(!isTop && !(preview && ReachesTop()));
    tip.Need<Text>("ClonessNum").SetText(std::to_string(static_cast<int>(closeness)) + "/" + std::to_string(CatClosenessManager::GetClosenessLvUpValue(level)));
    tip.Need<Text>("AddClonessNum").SetText(preview ? "+" + std::to_string(selectItem->addNum * useItemNum) : "");
    tip.Need<Image>("Bar/Add").fillAmount = !preview ? 0 : ReachesTop() ? 1 : CatClosenessManager::GetClosenessPart(closeness, level);
    // Two bars lie on one another: Add shows the state after giving, Now the present one. When the
    // level rises, Now is emptied, since its share belongs to the old level and can't be compared
    // with the new one.
    tip.Need<Image>("Bar/Now").fillAmount = isTop ? 1 : rises ? 0 : CatClosenessManager::GetClosenessPart(now.closeness, now.closenessLv);
}

void CatLevelUpMenu::RefreshCatInfo() {
    const int level = Record(catID).closenessLv;
    for (int i = 0; i < 4; ++i) {
        GameObject& info = Need("Content/Info/CatInfo/InfoType_" + std::to_string(i));
        const int now = CatClosenessManager::GetAtkVal(catID, i, level), then = useItemNum ? CatClosenessManager::GetAtkVal(catID, i, growResult.lvTo) : now;
        info.Need<Text>("NowNum").SetText(std::to_string(now));
        info.Need<Text>("LevelUp/Num").SetText(std::to_string(then));
        const float scale = then == now ? 0 : 1;
        GameObject& rise = info.Need("LevelUp");
        // While a button is held, this runs again before the 0.1 seconds are over, and an older
        // tween would pull towards another scale.
        Tweens::Kill(rise);
        Sequence(Showing()).Append(Tween::Scale(rise, scale, 0.1f));
    }
}

// --- giving ---

void CatLevelUpMenu::AskUseItem() {
    // At the top level newCloseness is what is left over and would be lost: 12 brings up the
    // warning, 0 doesn't. Below the top it is progress, so nothing counts as lost.
    const int lost = ReachesTop() ? growResult.newCloseness : 0;
    if (lost < 1) return ToUseItem();
    Need<Text>("TipView/Board/Content").SetText("本次提升好感度等级溢出 " + std::to_string(lost) +
                                               " 点（不返还），且角色\n到达等级上限后无法继续获得好感度，是否继续？");
    CommonAnimation::ShowPanel(Need(warning), nullptr, "DoShowFade");
}
void CatLevelUpMenu::ToUseItem() {
    // Sends the count that ChangeCount last set. Success and failure both end in RefreshGiftItem,
    // which reads the stock again and sets the count back to 1, or to 0 when nothing more can be
    // given.
    CatClosenessManager::ReqUseItemToAddCloness(catID, nowSelectItemId, useItemNum, Showing(), [this, work = Work()](const Json&) {
        auto& cat = Need<SkeletonGraphic>("Content/Info/CatHead/Cat");
        cat.Play(0, "Happy", false);
        cat.Queue(0, "Idle_1", true);
        RefreshGiftItem();
    }, [this, work = Work()](const Json&) {
        SceneManager::ShowCommonLineTip("礼物没有送出去，再试一次吧~");
        RefreshGiftItem();
    });
}
