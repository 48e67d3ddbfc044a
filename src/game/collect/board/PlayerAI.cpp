/*
 * Picks the tile a player would tap next and can play a whole board that way. Choose tries its
 * rules from the surest to the weakest: each one makes a list of tiles, Pick draws one of them,
 * and an empty list falls through to the next rule. The last resort is a draw among all the tiles
 * that can be tapped. Play repeats Choose and the tap until the board says the game is over.
 */
#include "game/collect/board/PlayerAI.h"

#include <algorithm>

#include "core/RandomDraws.h"
#include "engine/Random.h"
#include "lib/Log.h"

using TileList = BaseCollectPlayManager::TileList;

namespace {
// Keeps the closed tiles that are neither guarded nor under water. With a `ghostLevel` of 1 or
// more the ghost tiles are left out too, unless nothing else remains, so shunning them never
// empties the list.
TileList Usable(const BaseCollectPlayManager& board, const TileList& from, int ghostLevel = 0) {
    TileList list, plain;
    for (BaseNewTile* tile : from) {
        if (tile->isOpen || tile->IsGuarded() || board.CheckTileInWater(*tile)) continue;
        list.push_back(tile);
        if (!tile->isGhostTile) plain.push_back(tile);
    }
    return ghostLevel >= 1 && !plain.empty() ? plain : list;
}
const TileList& Lines(const BaseNewTile* hint) { return hint->resultData->hint.dirTileList; }
TileList Feet(const TileList& lines) {
    TileList feet;
    std::ranges::copy_if(lines, std::back_inserter(feet), [](const BaseNewTile* tile) { return tile->Hides(TileResultEnum::CatFoot); });
    return feet;
}

TileList Certain(const TileList& hints) {             // an arrow points at it
    TileList sure;
    for (const BaseNewTile* hint : hints)
        if (BaseNewTile* tile = hint->resultData->hint.specialTile; tile && tile->Hides(TileResultEnum::CatFoot)) sure.push_back(tile);
    return sure;
}
TileList Full(const TileList& hints) {                // as many feet on its lines as closed tiles
    std::size_t closed = 0;                           // of all hints so far
    for (const BaseNewTile* hint : hints) {
        closed += static_cast<std::size_t>(std::ranges::count_if(Lines(hint), [](const BaseNewTile* tile) { return !tile->isOpen; }));
        if (const TileList feet = Feet(Lines(hint)); feet.size() == closed) return feet;
    }
    return {};
}
// Counts for each tile how many of the hints' lines it lies on. A plain tile starts at 1, a ghost
// tile at 1 - ghostLevel: with level 1, two hints give it 0 + 1 = 1, and it takes a third to reach
// 2.
TileList MostPointedAt(const BaseCollectPlayManager& board, const TileList& hints, int ghostLevel) {
    std::vector<std::pair<BaseNewTile*, int>> counts;
    for (const BaseNewTile* hint : hints)
        for (BaseNewTile* tile : Usable(board, Lines(hint))) {
            const auto known = std::ranges::find(counts, tile, &std::pair<BaseNewTile*, int>::first);
            if (known == counts.end()) counts.emplace_back(tile, 1 - (tile->isGhostTile ? ghostLevel : 0));
            else ++known->second;
        }
    // Starting at 2 means that a tile with a count of 1 never gets into the result. If no tile has
    // 2 or more, the list stays empty and Choose goes on to its next rule.
    int best = 2;
    for (const auto& [tile, count] : counts) best = std::max(best, count);
    TileList most;
    for (const auto& [tile, count] : counts)
        if (count == best) most.push_back(tile);
    return most;
}
}  // namespace

BaseNewTile* PlayerAI::Pick(const TileList& list) {
    return list.empty() ? nullptr : Random::Any(list);
}

BaseNewTile* PlayerAI::Choose(const BaseCollectPlayManager& board, int level, int ghostLevel) {
    if (level < 1) return nullptr;
    const TileList hints = board.OpenHints();
    if (level >= 2 && !hints.empty()) {
        if (BaseNewTile* tile = Pick(Usable(board, Certain(hints)))) return tile;
        if (BaseNewTile* tile = Pick(Usable(board, Full(hints)))) return tile;
        // Level 3 passes 50 and level 4 passes 100.
        if (level >= 3 && level <= 5 && CommonUtils::IsSuccessWithPercent(level * 50 - 100))
            if (BaseNewTile* tile = Pick(MostPointedAt(board, hints, ghostLevel))) return tile;
        // Searched from the back, so the hint that stands last in OpenHints and still has a foot
        // on its lines decides.
        const auto last = std::find_if(hints.rbegin(), hints.rend(), [](const BaseNewTile* hint) { return !Feet(Lines(hint)).empty(); });
        if (last != hints.rend())
            if (BaseNewTile* tile = Pick(Usable(board, Lines(*last), ghostLevel))) return tile;
    }
    return Pick(Usable(board, board.Tiles(), ghostLevel));
}

// False means a lost game or a board on which no tap was possible; only the log tells the two
// apart.
bool PlayerAI::Play(BaseCollectPlayManager& board, int level, int ghostLevel) {
    while (!board.CheckGameOver()) {
        BaseNewTile* tile = Choose(board, level, ghostLevel);
        if (!tile || !board.OnClickTile(*tile)) {
            Log::Error("EDITOR 该关卡有问题！AI没有找到可以点开的格子！");
            return false;
        }
        // Nobody shows the events here, so they are taken off the board after each tap and
        // dropped.
        board.TakeEvents();
    }
    return board.EndState() == CollectGameEndStateEnum::Win;
}
