/*
 * Runs the item bar of a board: shows what is owned, remembers which item waits for a tile, and
 * spends it. The step item goes from SelectItem through a confirmation straight to Use, while the
 * other two wait in _onChoosingItem until ChooseATile supplies a tile. Use takes the turn, asks
 * for the item to be spent, and touches the board only once that succeeded. RefreshData has to run
 * for each new board, as the use counts last for one board.
 */
#include "game/collect/screen/CollectGameItemManager.h"

#include <algorithm>

#include "core/GameManager.h"
#include "core/SceneManager.h"
#include "engine/Controls.h"
#include "game/collect/screen/NewUICollectGrid.h"
#include "game/items/AdvBonusLoader.h"
#include "game/items/ItemPictures.h"
#include "game/items/ItemPlayerData.h"
#include "ui/animation/CommonAnimation.h"

namespace {
constexpr const char* all[] = {BaseCollectPlayManager::StepItem, BaseCollectPlayManager::XRayItem, BaseCollectPlayManager::BoomItem};
// The result is dereferenced unchecked, so the id must be in the table. That is why ChooseItem
// returns on "" before it gets here.
const CGameItem& Of(const std::string& itemID) { return *Table<AdvBonusLoader>().GetItem<CGameItem>(itemID); }
}  // namespace

void CollectGameItemManager::InitData(NewUICollectGrid& grid) {
    grid_ = &grid;
    for (const char* item : all) Need<Button>(item).OnClick(this, [this, id = std::string(item)] { SelectItem(id); });
    Need<Button>("Choosing/CancleBtn").OnClick(this, [this] { ChooseItem(""); });
}
void CollectGameItemManager::RefreshData() {
    nowUseCount.Clear();
    ChooseItem("");
}
void CollectGameItemManager::RefreshINFO() {
    for (const char* item : all) {
        const int owned = Data<ItemPlayerData>().GetItemAmount(item);
        Need<Text>(std::string(item) + "/Num").SetText(std::to_string(owned));
        Need<Button>(item).interactable = owned > 0;
    }
}
int CollectGameItemManager::Left(const std::string& itemID) const {
    const int* used = nowUseCount.Find(itemID);
    // An item not used yet has no entry and counts as 0. With a limit of 3 and one use, 2 are
    // left.
    return std::max(0, Of(itemID).useCountPerRound - (used ? *used : 0));
}

void CollectGameItemManager::SelectItem(const std::string& itemID) {
    if (!grid_->IsPlayersTurn()) return;
    CommonAnimation::DoJumpAni(Need(itemID));
    // Tapping the item that is already waiting puts it away; tapping the other one switches to it.
    if (itemID != BaseCollectPlayManager::StepItem) return ChooseItem(_onChoosingItem == itemID ? "" : itemID);
    if (Left(itemID) < 1) return SceneManager::ShowCommonLineTip("这一局的" + Of(itemID).name + "已经用完啦，下一局再用吧~");  // only the boots have a limit
    SceneManager::ShowCommonWarningTip(Of(itemID).name, Of(itemID).detail + "\n（本局游戏剩余可使用次数：" + std::to_string(Left(itemID)) + "次）", this, [this, itemID] { Use(itemID, -1); });
}
// Both choosing and cancelling pass through here, so the panel and the owned amounts stay in step
// with _onChoosingItem.
void CollectGameItemManager::ChooseItem(const std::string& itemID) {
    _onChoosingItem = itemID;
    Need("Choosing").SetActive(!itemID.empty());
    RefreshINFO();
    if (itemID.empty()) return;
    Need<Text>("Choosing/Tip").SetText(Of(itemID).name + "：选一块格子");
    Need<Text>("Choosing/Detail").SetText(Of(itemID).detail);
    Need<Image>("Choosing/Icon").SetSprite(ItemPictures::GetAdvBonusSpriteById(itemID));
    Need<Text>("Choosing/Icon/Num").SetText(std::to_string(Data<ItemPlayerData>().GetItemAmount(itemID)));
    Need("Choosing/Pattern").SetActive(itemID == BaseCollectPlayManager::BoomItem);
}
// Only one that could be tapped, too. A guard there just twitches, and the item goes on waiting.
bool CollectGameItemManager::ChooseATile(BaseNewTile& tile) {
    // From here on the tap belongs to the item. The result is true even if the tile is refused, so
    // that the caller doesn't also take it for an ordinary tap.
    if (_onChoosingItem.empty()) return false;
    if (grid_->Board().CanTap(tile)) {
        Use(_onChoosingItem, tile.id);
    } else {
        grid_->Board().Poke(tile);
        grid_->AfterMove();
    }
    return true;
}

// The item is spent first; then it works. Until then it is nobody's turn.
void CollectGameItemManager::Use(std::string itemID, int tile) {
    // Checked again because the confirmation may have been open for a while since SelectItem
    // looked.
    if (!grid_->IsPlayersTurn()) return;
    // Both callbacks below copy the hold, so the turn stays taken after this method returns, until
    // the answer has been dealt with.
    const Lock::Hold hold = grid_->TakeTurn();
    // This empties _onChoosingItem, which ChooseATile passed in. itemID is taken by value so that
    // it survives.
    ChooseItem("");
    const auto works = [this, hold, itemID, tile](const Json&) {
        // The board may have ended while the answer was on its way; then neither the count nor the
        // board changes.
        if (grid_->Board().CheckGameOver()) return;
        // Counted only after success, so a failed attempt doesn't use up one of the round's uses.
        ++nowUseCount[itemID];
        RefreshINFO();
        // The tile travels as an id and is looked up now, so no pointer has to stay valid during
        // the wait; -1 becomes null.
        grid_->Board().UseItem(itemID, tile < 0 ? nullptr : grid_->Board().GetTileById(tile));
        grid_->AfterMove();
    };
    Data<ItemPlayerData>().UseItem(itemID, 1, ItemUsage::CollectGameUseItem, grid_->Showing(), works,
                     [hold](const Json&) { SceneManager::ShowCommonLineTip("道具没有用出去，请再试一次"); });
}
