/*
 * Lets the player look through the warehouse and move part of it to the bag or sell it. Refresh
 * copies the goods into stock, and chosen runs beside it, index by index, with the amount picked
 * of each entry. The mode decides what the cells show and how a pick is checked, and changing it
 * clears the picks. The buttons of a cell and SelectAll write into chosen; Selected turns it into
 * a list, which WhyNot checks before ReqDealInv sends it. After a successful reply the picked
 * cells are animated first and the panel is refreshed last, because Refresh wipes chosen.
 */
#include "game/farm/FarmCampPanel.h"

#include <algorithm>

#include "core/GameManager.h"
#include "core/SceneManager.h"
#include "engine/Controls.h"
#include "engine/Figure.h"
#include "engine/Time.h"
#include "game/farm/FarmLvUpPanel.h"
#include "game/items/CommonShowRewardMenu.h"
#include "game/items/Item.h"
#include "game/items/ItemPlayerData.h"
#include "game/items/RewardItem.h"
#include "ui/lists/LoopScroll.h"
#include "ui/popups/CommonMSGBox.h"
#include "ui/widgets/MyButton.h"
#include "ui/widgets/ObjectPool.h"
#include "ui/widgets/UITools.h"

namespace {
constexpr const char *list = "Content/Inventory", *hint = "Content/campResHint";

// How many more of these goods the bag can take: with a maxCount of 99 and 90 held, 9. It never
// goes below zero, even if the bag holds more than the maximum, and goods without an item record
// count as having no room.
int RoomInBag(const RewardItem& goods) {
    const Item* item = goods.GetRwdItem();
    return item ? std::max(0, item->maxCount - Data<ItemPlayerData>().GetItemAmount(goods.rewardItemID)) : 0;
}
}  // namespace

void FarmCampPanel::Fields(FieldVisitor& field) {
    field("campHintTime", campHintTime);
    field("holdLimit", holdLimit);
}

// The mask closes the panel just as Close does. Cancel goes through SetInvDealMode, so it drops
// the picks as well.
void FarmCampPanel::Init() {
    Need<Button>("Mask").OnClick(this, [this] { Close(); });
    OnTap("Content/Close", [this] { Close(); });
    OnTap("Content/Buttons/TakeItems", [this] { SetInvDealMode(ItemDealMode::Take); });
    OnTap("Content/Buttons/SellItems", [this] { SetInvDealMode(ItemDealMode::Sell); });
    OnTap("Content/Buttons/LvUp", [this] { Menu().Get<FarmLvUpPanel>().Show(); });
    OnTap("Content/DealButtons/Confirm", [this] { Confirm(); });
    OnTap("Content/DealButtons/Cancel", [this] { SetInvDealMode(ItemDealMode::None); });
    OnTap("Content/DealButtons/SelectAll", [this] { SelectAll(); });
}

void FarmCampPanel::Show() {
    Open();
    Refresh();
}

// The order matters here: stock is replaced, chosen is sized to match it, and only then is the
// list shown, because its cells read both by the same index.
void FarmCampPanel::Refresh() {
    for (const FarmAreaType area : farmAreas) {
        if (area == FarmAreaType::Camp) continue;
        // The camp has no counter of its own, so the counters start with the first area: area 1 is
        // child 0. The counter of an area at level 0 is hidden.
        GameObject& total = Need("Content/Resource").Child(static_cast<int>(area) - 1);
        total.SetActive(Data<FarmPlayerData>().GetLevel(area) > 0);
        total.Need<Text>("Text").SetText(std::to_string(Data<FarmPlayerData>().GetInvCountOfArea(area)) + "/" + std::to_string(Data<FarmPlayerData>().GetAreaMatMax(area)));
    }
    const int level = Data<FarmPlayerData>().GetLevel(FarmAreaType::Camp);
    Need<Text>("Content/Level").SetText("等级" + std::to_string(level));
    stock = Data<FarmPlayerData>().InventoryList();
    Need("Content/EmptyHint").SetActive(stock.empty());
    for (const char* button : {"TakeItems", "SellItems"}) Need("Content/Buttons").Need(button).SetActive(!stock.empty());
    Need("Content/Buttons/LvUp").SetActive(level < Table<FarmLoader>().CampMaxLv());
    chosen.assign(stock.size(), 0);
    // The index is the place in stock, not the place of the cell on the screen.
    Need<LoopScroll>(list).Show(static_cast<int>(stock.size()), this, [this](GameObject& cell, int i) { RefreshInvItem(cell, static_cast<std::size_t>(i)); });
    // Comes last: it also redraws the cells, hides the hint and brings back the plain buttons.
    SetInvDealMode(ItemDealMode::None);
}

// Whatever was chosen counts no more.
void FarmCampPanel::SetInvDealMode(ItemDealMode mode) {
    // Set before the cells are redrawn below, since RefreshInvItem and ShowAmount read the mode.
    nowInvDealMode = mode;
    // With no time left OnFrame won't play the hiding animation on a hint that is already gone.
    hintLeft = 0;
    Need(hint).SetActive(false);
    GameObject &plain = Need("Content/Buttons"), &deal = Need("Content/DealButtons");
    plain.SetActive(mode == ItemDealMode::None);
    deal.SetActive(mode != ItemDealMode::None);
    CommonAnimation::DoShowAni(mode == ItemDealMode::None ? plain : deal);
    // Without a deal the texts fall to those of taking, which nobody sees because the deal buttons
    // are hidden then.
    const bool sells = mode == ItemDealMode::Sell;
    deal.Need<Text>("ModeTitle").SetText(sells ? "要卖掉哪些？" : "要带走哪些？");
    deal.Need<Text>("Confirm/Text").SetText(sells ? "卖掉" : "放进背包");
    ShowSelectAllBtn(true);
    std::fill(chosen.begin(), chosen.end(), 0);
    Need<LoopScroll>(list).RefreshCells();
}

// --- a cell ---

void FarmCampPanel::RefreshInvItem(GameObject& cell, std::size_t i) {
    const RewardItem& goods = stock.at(i);
    const bool deals = nowInvDealMode != ItemDealMode::None;
    // CelebrateDeal hides cells and turns on their stars, so scale and stars are put back here
    // before the cell shows goods again.
    cell.name = "goods_" + goods.rewardItemID;
    cell.SetLocalScale(1);
    cell.Need("StarEff").SetActive(false);
    cell.Need<Image>("icon").SetSprite(goods.GetRwdItemSprite());
    if (const Item* item = goods.GetRwdItem()) CommonUtils::SetSprite(cell.Need<Image>("Level"), ResType::Level_Left, static_cast<int>(item->level));
    cell.Need<Text>("NameText").SetText(goods.GetRwdItemName());
    for (const char* part : {"SelectMarkBg", "Button_add", "Button_minus"}) cell.Need(part).SetActive(deals);
    ShowAmount(cell, i);
    // The mark switches between all and nothing: with 3 of 20 picked a tap gives 20, the next one
    // 0. The handler keeps i, so it has to be bound again whenever the cell gets another entry.
    cell.Need<Button>("SelectMarkBg").OnClick(UseOf(cell), [this, &cell, i, all = goods.rewardItemNum] { Choose(cell, i, chosen[i] == all ? 0 : all); });
    BindStep(cell, i, "Button_add", 1);
    BindStep(cell, i, "Button_minus", -1);
}
void FarmCampPanel::ShowAmount(GameObject& cell, std::size_t i) const {
    const int all = stock[i].rewardItemNum, now = chosen[i];
    // Outside a deal only the stock stands there, as in "20"; in a deal the pick comes first, as
    // in "3/20".
    cell.Need<Text>("AmountText").SetText((nowInvDealMode == ItemDealMode::None ? "" : std::to_string(now) + "/") + std::to_string(all));
    cell.Need("SelectMark").SetActive(now > 0);
    // A full pick shows the mark solid, a partial one shows it faint. The two buttons fade at
    // their limits but still answer; the step then changes nothing.
    cell.Need<Image>("SelectMark").SetAlpha(now == all ? 1 : 0.55f);
    cell.Need<Image>("Button_add").SetAlpha(now < all ? 1 : 0.4f);
    cell.Need<Image>("Button_minus").SetAlpha(now > 0 ? 1 : 0.4f);
}
void FarmCampPanel::BindStep(GameObject& cell, std::size_t i, const char* path, int direction) {
    auto& button = cell.Need<HoldableButton>(path);
    // One step of plus or minus. Once the button has been held for holdLimit seconds a step counts
    // 100, and Choose cuts it to what there is: from 180 of 250 it lands on 250.
    const auto step = [this, &cell, &button, i, direction] {
        const int before = chosen[i];
        Choose(cell, i, before + direction * (held >= holdLimit ? 100 : 1));
        // An unchanged amount means that the end is reached, so the repeating stops.
        if (chosen[i] == before) button.Stop();
    };
    button.onHoldStart.Set(UseOf(cell), [this, step] {
        // OnFrame adds up held only while holding is set. It is zeroed before the first step,
        // which therefore counts 1 however long the last hold was.
        holding = true;
        held = 0;
        step();
    });
    button.onHoldFreq.Set(UseOf(cell), step);
    button.onHoldStop.Set(UseOf(cell), [this] { holding = false; });
}

void FarmCampPanel::Choose(GameObject& cell, std::size_t i, int amount) {
    // Only the stock limits the amount here; the room in the bag is looked at later, in WhyNot.
    amount = std::clamp(amount, 0, stock[i].rewardItemNum);
    // The new amount is stored and the old one handed back, so a step that changes nothing ends
    // here without a new hint.
    if (std::exchange(chosen[i], amount) == amount) return;
    ShowAmount(cell, i);
    ShowHint(cell, i);
    ShowSelectAllBtn(true);
}
// The finger hides the count: it stands above, too.
void FarmCampPanel::ShowHint(GameObject& cell, std::size_t i) {
    constexpr float startSize = 50, sizePerNumber = 12;
    const std::string now = std::to_string(chosen[i]), all = std::to_string(stock[i].rewardItemNum);
    GameObject& bubble = Need(hint);
    bubble.SetActive(true);
    // It pops up only if it wasn't there; while it stands, a further step just gives it its full
    // time again.
    if (hintLeft <= 0) CommonAnimation::DoShowAni(bubble);
    hintLeft = campHintTime;
    const Vec2 place = cell.Need("icon").WorldPosition();
    bubble.SetWorldPosition({place.x, place.y + 48});
    bubble.Need<Text>("Text").SetText(now + "/" + all);
    // The width follows the digits, without the slash: "5/120" has four, so it is 50 + 4 * 12 =
    // 98.
    bubble.SetSize({startSize + sizePerNumber * static_cast<float>(now.size() + all.size()), bubble.Size().y});
}
void FarmCampPanel::OnFrame() {
    if (holding) held += Time::Delta();
    // Time is taken off only while some is left, so the hiding animation starts once, in the frame
    // where it runs out.
    if (hintLeft > 0 && (hintLeft -= Time::Delta()) <= 0) CommonAnimation::DoHideAni(Need(hint));
}

// --- the deal ---

void FarmCampPanel::ShowSelectAllBtn(bool active) { Need<Button>("Content/DealButtons/SelectAll").interactable = active; }
void FarmCampPanel::SelectAll() {
    bool some = false;
    for (std::size_t i = 0; i < stock.size(); ++i) {
        // A sale takes everything, the bag only what fits: of 30 in stock with room for 12, 12 are
        // picked.
        chosen[i] = nowInvDealMode == ItemDealMode::Sell ? stock[i].rewardItemNum : std::min(stock[i].rewardItemNum, RoomInBag(stock[i]));
        some |= chosen[i] > 0;
    }
    if (!some) SceneManager::ShowCommonLineTip("仓库里的所有道具在背包已满哦！");
    // Stays off until Choose changes a pick or the mode is set again.
    ShowSelectAllBtn(false);
    Need<LoopScroll>(list).RefreshCells();
}
std::vector<RewardItem> FarmCampPanel::Selected() const {
    std::vector<RewardItem> items;
    for (std::size_t i = 0; i < stock.size(); ++i)
        if (chosen[i] > 0) items.emplace_back(RewardType::Item, stock[i].rewardItemID, chosen[i]);
    return items;
}

void FarmCampPanel::Confirm() {
    // Only a sale with something in it asks first. An empty pick goes straight on, and the check
    // in ReqDealInv shows the tip.
    if (nowInvDealMode != ItemDealMode::Sell || Selected().empty()) return ReqDealInv();
    BaseCommonMSGType options(Menu().Showing(), [this] { ReqDealInv(); });
    options.useCatHead = false;
    SceneManager::ShowCommonMSGBox("出售确认", "营地仓库内所选择的材料将会被出售，确定要出售吗？", options);
}
std::string FarmCampPanel::WhyNot() const {
    const std::vector<RewardItem> items = Selected();
    if (items.empty()) return "没有选择道具哦！";
    for (const RewardItem& item : items) {
        const int room = RoomInBag(item);
        // Room counts only when goods are taken to the bag. The first entry that doesn't fit
        // decides the tip: either the bag is full or it names the largest amount possible.
        if (nowInvDealMode == ItemDealMode::Sell || item.rewardItemNum <= room) continue;
        return room == 0 ? "背包道具 " + item.GetRwdItemName() + " 已满无法领取哦！" : item.GetRwdItemName() + "最多只能领取" + std::to_string(room) + "个哦！";
    }
    return "";
}
void FarmCampPanel::ReqDealInv() {
    if (const std::string why = WhyNot(); !why.empty()) return SceneManager::ShowCommonLineTip(why);
    // The captured work is never read; it is held for as long as the callback lives.
    const auto refused = [work = Menu().Work()](const Json& reply) {
        const int state = reply["state"].i32();
        SceneManager::ShowCommonLineTip(state == -5   ? "仓库道具库存数量没有那么多！"
                                        : state == -4 ? "未知的处理方式！"
                                        : state == -3 ? "背包道具已满无法领取！"
                                        : state == -2 ? "仓库没有对应道具！"
                                                      : "请求失败！");
    };
    // What is celebrated comes from the reply, not from the picks, so a sale can show what it
    // earned.
    Data<FarmPlayerData>().ReqDealInv(nowInvDealMode, Selected(), Menu().Showing(),
                      [this, work = Menu().Work()](const Json& reply) { CelebrateDeal(MyJsonUtils::ReadRewardItemList(reply["rwd"])); }, refused);
}
// What was chosen leaves its cell among stars; then the player sees what it brought.
void FarmCampPanel::CelebrateDeal(const std::vector<RewardItem>& rewards) {
    // Held back until a cell has played its animation, because Refresh replaces the stock and
    // chosen that the loop below still reads.
    CommonAnimation::Done done(Menu().Showing(), [this, rewards, work = Menu().Work()] {
        Refresh();
        Menu().RefreshFarmArea();                 // with it in the bag an area may be ready to grow
        PopUp<CommonShowRewardMenu>().DoShowAni(rewards);
    });
    for (std::size_t i = 0; i < stock.size(); ++i) {
        GameObject* cell = chosen[i] > 0 ? Need<LoopScroll>(list).CellAt(static_cast<int>(i)) : nullptr;
        if (!cell) continue;
        cell->Need("StarEff").SetActive(true);
        cell->Need<SkeletonGraphic>("StarEff").Play(0, "Play", false);
        // The first cell in view takes done and later ones get an empty one, so the refresh and
        // the reward menu come once however many cells play. If no cell took it, it is called
        // directly after the loop.
        const auto leave = [cell, done = std::exchange(done, nullptr)] { CommonAnimation::DoHideAni(*cell, done); };
        CommonAnimation::DoJumpAni(cell->Need("icon"), {Menu().Showing(), leave});
    }
    done();                                       // nothing of it was in view
}
