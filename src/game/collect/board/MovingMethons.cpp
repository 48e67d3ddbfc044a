// Weather, mice, swaps and the train.
#include <algorithm>

#include "game/collect/board/PlayMethons.h"

using enum TileResultEnum;

// --- weather ---
void FilpMethon::EnterMethon(BaseNewTile* opened) {
    // Recorded before the count can end the method, so that tiles from turns without wind are in
    // the list too.
    if (opened) endTurnTileList.push_back(opened);
    if (!CountTurn(filpStep, map.filp->updateStep, LevelRule::Wind)) return;
    const auto canGo = [](const BaseNewTile& tile) { return tile.isOpen && tile.Result() != CatFoot && tile.Result() != Chest; };
    if (!map.filp->openOneFilp) {
        for (BaseNewTile* tile : board.Tiles(canGo))
            if (tile != opened) board.FilpTile(*tile);
        return;
    }
    // Entries that can't be covered are passed over: with a foot, B and C in the list, B is
    // covered and the index becomes 2. The sum on the left matters, since size() - 1 would wrap
    // round for an empty list.
    for (std::size_t i = lastFilpIndex; i + 1 < endTurnTileList.size(); ++i) {  // the oldest one, never this turn's
        if (!canGo(*endTurnTileList[i]) || endTurnTileList[i]->Result() == Ghost) continue;
        lastFilpIndex = i + 1;
        return board.FilpTile(*endTurnTileList[i]);
    }
}

// --- mice: the feet run ---
void MouseMethon::EnterMethon(BaseNewTile*) {
    if (CountTurn(moveMouseNowStep, map.mouse->updateStep, LevelRule::Mouse)) {
        // Each foot runs once at most: the list is taken before the first one moves, and a tile
        // that still holds its foot is no target.
        for (BaseNewTile* mouse : board.Hidden(CatFoot)) DoMove(*mouse);  // each on the board as the ones before left it
        board.RefreshAllHint();
    }
    board.CheckMonsterKill();
}
void MouseMethon::DoMove(BaseNewTile& mouse) {
    constexpr int anywhere = 6;
    const int type = map.mouse->moveType;
    auto targets = type == anywhere ? board.Closed() : type >= 1 && type < anywhere ? board.Neighbours(mouse, static_cast<Shape>(type)) : BaseCollectPlayManager::TileList();
    std::erase_if(targets, [](const BaseNewTile* tile) { return tile->isOpen || tile->resultData; });
    // The target holds nothing, so the swap leaves the old tile empty; without a target the mouse
    // stays.
    if (BaseNewTile* target = board.DrawTile(targets, "老鼠移动")) std::swap(target->resultData, mouse.resultData);
}

// --- swaps ---
namespace {
void MoveTo(BaseCollectPlayManager& board, BaseNewTile& tile, Cell cell, int arc) {
    board.PlaceAt(tile, cell);
    board.Show({.kind = BoardEventKind::Move, .tile = tile.id, .number = arc, .cell = cell});
}
}  // namespace

void SwapMethon::EnterMethon(BaseNewTile*) {
    if (CountTurn(swapStep, map.swap->updateStep, LevelRule::Swap)) {
        constexpr int arc = 45;
        auto tiles = board.Closed();
        for (int pair = 0; pair < map.swap->swapCount && tiles.size() >= 2; ++pair) {
            BaseNewTile* left = board.DrawTile(tiles, "交换两个格子left");
            // Both tiles leave the list, so each is in one pair per turn at most: 5 closed tiles
            // allow 2 pairs even if swapCount is 3.
            std::erase(tiles, left);
            BaseNewTile* right = board.DrawTile(tiles, "交换两个格子right");
            std::erase(tiles, right);
            // Kept before the first move, since afterwards left->At() is the place of the right
            // tile.
            const Cell place = left->At();
            MoveTo(board, *left, right->At(), arc);
            MoveTo(board, *right, place, arc);
        }
        board.Arrange();
        board.RefreshAllHint();
    }
    board.CheckMonsterKill();
}

// --- the train: its tiles slide along the loop with all that is on them ---
void TrainMethon::CreatePre() {
    for (const Cell cell : map.train->trainPosList) {
        BaseNewTile* tile = board.GetTile(cell);
        if (!tile) continue;
        // Cells without a tile are skipped, so trainIndex has no gaps and matches the place in
        // trainTileList.
        board.TryAddTileType(*tile, std::make_unique<TileTypeData>(TileTypeData{.kind = TileTypeEnum::Train, .trainIndex = static_cast<int>(trainTileList.size())}));
        trainTileList.push_back(tile);
    }
}
void TrainMethon::EnterMethon(BaseNewTile*) {
    if (board.CheckGameOver() || !CountTurn(curStep, map.train->updateTrainStep, LevelRule::Train)) return;
    std::vector<Cell> places;
    // All places are noted before a tile moves. Of 4 tiles, tile 0 takes place 3 and tile 1 takes
    // place 0; adding the size first keeps the unsigned index from wrapping at 0. The list is not
    // turned, as the order along the loop stays the same.
    for (const BaseNewTile* tile : trainTileList) places.push_back(tile->At());
    for (std::size_t i = 0; i < places.size(); ++i) MoveTo(board, *trainTileList[i], places[(i + places.size() - 1) % places.size()], 0);
    board.Arrange();
    board.RefreshAllHint();
}
