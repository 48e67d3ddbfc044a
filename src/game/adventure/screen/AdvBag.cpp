/*
 * Fills the bag's panel and the item board that lies over the screen, reading from the current
 * run. Opening the bag takes one hold on the run and the item board takes another, so closing the
 * board over an open bag doesn't set the run going. Each hold is released from the callback given
 * to HidePanel. InitData has to come first: it sets the screen through which the other methods
 * reach the run.
 */
#include "game/adventure/screen/AdvBag.h"

#include <algorithm>

#include "core/GameManager.h"
#include "data/FMODSoundPlayer.h"
#include "data/ResManager.h"
#include "engine/Controls.h"
#include "game/adventure/screen/UIAdvanture.h"
#include "game/items/AdvBonusLoader.h"
#include "game/items/ItemPictures.h"
#include "game/items/ItemPlayerData.h"
#include "ui/animation/CommonAnimation.h"

namespace {
// ShowPage steps through the entries by this number but fills as many boxes as the list has; an
// eighth box would show the first entry of the next page already on this one.
constexpr int onPage = 7;
// An id with an underscore, such as one that begins with "2_", is not taken for a recipe.
bool IsRecipe(const std::string& id) { return id.find('_') == std::string::npos; }
}  // namespace

void AdvBag::InitData(UIAdvanture& newScreen) {
    screen = &newScreen;
    screen->Need<Button>("BagBut").OnClick(this, [this] { Open(); });
    Need<Button>("Board/Close").OnClick(this, [this] { Close(); });
    Need<Button>("Shade").OnClick(this, [this] { Close(); });
    Need<Button>("Board/Special/Left").OnClick(this, [this] { ShowPage(page - 1); });
    Need<Button>("Board/Special/Right").OnClick(this, [this] { ShowPage(page + 1); });
    screen->Need<Button>("ItemInfo/Shade").OnClick(this, [this] { CommonAnimation::HidePanel(screen->Need("ItemInfo"), {this, [this] { board.reset(); }}, "DoHideFade"); });
    Object().SetActive(false);
    screen->Need("ItemInfo").SetActive(false);
}

void AdvBag::Open() {
    // The hold lasts until the fade begun by Close calls back, so a tap on the button before that
    // is ignored as well.
    if (screen->Run().IsOver() || open) return;
    open = screen->Run().Pause();
    ShowBoxes();
    ShowPage(0);
    CommonAnimation::ShowPanel(Object(), nullptr, "DoShowFade");
}
void AdvBag::Close() {
    CommonAnimation::HidePanel(Object(), {screen, [this] { open.reset(); }}, "DoHideFade");
}

void AdvBag::FillIcon(GameObject& cell, const std::string& id) { cell.Need<Image>("Item").SetSprite(ItemPictures::GetAdvBonusSpriteById(AdvPoolItem::Find(id).GetShownId())); }

void AdvBag::ShowBoxes() {
    const auto& bag = screen->Run().Bag();
    const auto boxes = Need("Board/Frame").Children();
    for (std::size_t i = 0; i < boxes.size(); ++i) {
        GameObject& box = *boxes[i];
        const bool isFull = i < bag.size();
        box.Need("Item").SetActive(isFull);
        box.Need("Text").SetActive(isFull);
        box.Need<Button>().interactable = isFull;
        if (!isFull) continue;
        FillIcon(box, bag[i].id);
        box.Need<Text>("Text").SetText(std::to_string(bag[i].count));
        // The entry is copied into the handler, which therefore doesn't depend on the bag's list
        // staying as it is now.
        box.Need<Button>().OnClick(this, [this, held = bag[i]] { ShowItemInfo(held.id, false, held.count); });
    }
}

// An item counts as found if the player's data knows it or this run has had it in the bag; a
// recipe is judged by the run alone. Order is otherwise kept: with A found, B missing and C found
// the result is A, C, B.
std::vector<AdvBag::Entry> AdvBag::Collection() const {
    const AdvGameManager& run = screen->Run();
    const auto& mine = Data<ItemPlayerData>();
    std::vector<Entry> entries, missing;
    const auto add = [&](const std::string& id, bool isFound) { (isFound ? entries : missing).push_back({id, isFound}); };
    for (const std::string& id : run.Adv().CollectItems()) add(id, mine.IsFindItem(id) || run.BagItemTotalAmount().Contains(id));
    for (const auto type : {AdvManager::PoolType::NormalRecipe, AdvManager::PoolType::SpecialRecipe})
        for (const auto& [id, weight] : run.Adv().GetPool(type)) add(id, run.HasRecipe(id));
    entries.insert(entries.end(), missing.begin(), missing.end());
    return entries;
}
void AdvBag::ShowPage(int newPage) {
    const std::vector<Entry> entries = Collection();
    // Rounds up: 15 entries give (15 + 6) / 7 = 3 pages. An empty collection still has one page,
    // because clamp needs an upper bound that isn't below 0.
    const int pages = std::max(1, (static_cast<int>(entries.size()) + onPage - 1) / onPage);
    page = std::clamp(newPage, 0, pages - 1);
    Need<Button>("Board/Special/Left").interactable = page > 0;
    Need<Button>("Board/Special/Right").interactable = page + 1 < pages;
    const auto boxes = Need("Board/Special/List").Children();
    for (std::size_t i = 0; i < boxes.size(); ++i) {
        // The third page has number 2 and starts at 14, so of 15 entries it fills one box and
        // hides the others.
        const std::size_t at = static_cast<std::size_t>(page * onPage) + i;
        GameObject& box = *boxes[i];
        box.SetActive(at < entries.size());
        if (at >= entries.size()) continue;
        const Entry& entry = entries[at];
        FillIcon(box, entry.id);
        box.Need<Image>("Item").color = entry.isFound ? Color() : Color::Hex(0x7d5a42);  // a shape in the dark
        box.Need("Recipe").SetActive(IsRecipe(entry.id));
        box.Need<Button>().interactable = entry.isFound;
        box.Need<Button>().OnClick(this, [this, id = entry.id] { ShowItemInfo(id, false, 1); });
    }
    Need<Text>("Board/P/Text").SetText(std::to_string(std::ranges::count_if(entries, &Entry::isFound)) + "/" + std::to_string(entries.size()));
}

void AdvBag::ShowItemInfo(const std::string& itemId, bool isNew, int count) {
    const Item* item = Table<AdvBonusLoader>().GetItem(AdvPoolItem::Find(itemId).GetShownId());
    // Leaves before the run is paused: a hold taken without a board on show would have no tap to
    // release it.
    if (!item) return;
    board = screen->Run().Pause();
    GameObject& info = screen->Need("ItemInfo");
    info.Need<Text>("Board/Name").SetText(item->name + (IsRecipe(itemId) ? "菜谱" : ""));
    info.Need<Text>("Board/Describe").SetText(item->detail);
    info.Need<Text>("Board/Count").SetText("*" + std::to_string(count));
    info.Need<Image>("Board/Level").SetSprite(ResManager::GetSprite(ResType::Adv_ItemInfo, item->GetLevelString()));
    info.Need<Image>("Board/Type").SetSprite(ResManager::GetSprite(ResType::Adv_ItemInfo, IsRecipe(itemId) ? "Recipe" : MyStringUtil::GetStringByType(item->itemType)));
    FillIcon(info.Need("Board/Icon"), itemId);
    info.Need("Board/New").SetActive(isNew);
    CommonAnimation::ShowPanel(info, nullptr, "DoShowFade");
    CommonAnimation::DoShowEx(info.Need("Board"));
    if (isNew) CommonAnimation::DoJumpAni(info.Need("Board/New"));
}
