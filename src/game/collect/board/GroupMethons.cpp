// Groups of tiles to be won, and ghosts among them.
#include <algorithm>

#include "game/collect/board/PlayMethons.h"

using enum TileResultEnum;

namespace {
// A negative group means the whole board, with the tiles that belong to no group.
BaseCollectPlayManager::TileList Of(const BaseCollectPlayManager& board, int group, bool isEmpty) {
    return board.Tiles([=](const BaseNewTile& tile) { return (group < 0 || tile.groupID == group) && !(isEmpty && tile.resultData); });
}
}  // namespace

// Divides first and hides afterwards, since hide draws within a group. It needs at least one
// group, because the leftover tiles are dealt out modulo their number.
void GroupMethon::CreatePreGroup(int aims) {
    const std::vector<GroupSettingData>& groups = map.groupList;
    won_.assign(groups.size(), false);
    auto pool = board.Tiles();
    const auto join = [&](std::size_t group) {
        BaseNewTile* tile = board.DrawTile(pool, "GetARandomTileWithList");
        if (!tile) return;
        tile->groupID = static_cast<int>(group);
        std::erase(pool, tile);
    };
    // Those with a size of their own first; the others share what is left.
    std::vector<std::size_t> sharing;
    for (std::size_t group = 0; group < groups.size(); ++group) {
        for (int i = 0; i < groups[group].groupTileSetting; ++i) join(group);
        if (groups[group].groupTileSetting < 1) sharing.push_back(group);
    }
    // Worked out before the pool shrinks: 11 tiles for 3 groups give 3 each, and of the 2 left
    // over one more is dealt out below.
    const std::size_t each = sharing.empty() ? 0 : pool.size() / sharing.size();
    for (const std::size_t group : sharing)
        for (std::size_t i = 0; i < each; ++i) join(group);
    for (std::size_t i = 0; i < pool.size(); ++i)  // half of the rest, since the pool shrinks: the others belong to nobody
        join(sharing.empty() ? i % groups.size() : sharing[i % sharing.size()]);

    const auto hide = [&](int group, int feet, bool isEmpty = true) {
        for (int i = 0; i < feet; ++i)
            if (BaseNewTile* tile = board.DrawTile(Of(board, group, isEmpty), "GetARandomTileWithList")) board.SetResult(*tile, {CatFoot});
    };
    for (std::size_t group = 0; group < groups.size(); ++group) hide(static_cast<int>(group), 1);
    // One foot is there already, hence the minus 1; a setting of 0 gives -1, and hide does
    // nothing.
    for (std::size_t group = 0; group < groups.size(); ++group) hide(static_cast<int>(group), groups[group].groupResultCountSetting - 1);
    // With aims 6 and three groups without settings, 3 feet lie there by now, left is 3, each
    // group gets 1 more, and the last call has none to hide.
    const int left = aims - static_cast<int>(board.Hidden(CatFoot).size());
    const auto counted = std::ranges::count_if(groups, [](const GroupSettingData& group) { return group.groupTileSetting < 1 && group.groupResultCountSetting < 1; });
    if (counted)
        for (const std::size_t group : sharing) hide(static_cast<int>(group), left / static_cast<int>(counted));
    // Counted anew, since the division rounds down and a full group takes fewer than asked; the
    // rest goes to empty tiles anywhere.
    hide(-1, aims - static_cast<int>(board.Hidden(CatFoot).size()));
}

void GroupMethon::UpdateGroup(BaseNewTile& opened, std::vector<BaseCollectPlayManager::Opening>& next) {
    const OpenTileEnum cause = opened.openTileEnum;
    if (cause == OpenTileEnum::Win || cause == OpenTileEnum::FailOpen || opened.groupID < 0) return;
    const OccupationType owner = IsBossOpen(cause) ? OccupationType::BOSS : OccupationType::Player;
    const int group = opened.groupID;
    const auto tiles = Of(board, group, false);
    // A hint wins nothing, but for a group that it has opened to the end: a mouse has taken the foot away, and no move is left to win it.
    if (cause == OpenTileEnum::Hint && std::ranges::any_of(tiles, [](const BaseNewTile* tile) { return !tile->isOpen; })) return;
    if (cause != OpenTileEnum::Hint && opened.occupationTypeEnum == OccupationType::None) opened.occupationTypeEnum = owner;
    // A group is won once none of its tiles hides a foot. won_ is set before the other tiles are
    // queued, so their openings don't win it again.
    if (won_[group] || std::ranges::any_of(tiles, [](const BaseNewTile* tile) { return tile->Hides(CatFoot); })) return;
    won_[group] = true;
    board.Show({.kind = BoardEventKind::Group, .tile = opened.id, .id = group, .cause = cause});
    for (BaseNewTile* tile : tiles) {
        if (!tile->isOpen && !tile->isGhostTile) next.push_back({tile, BaseCollectPlayManager::anyPower, OpenTileEnum::Hint});
        if (tile->occupationTypeEnum == OccupationType::None) tile->occupationTypeEnum = owner;
    }
}

void GhostMethon::CreatePre() {
    auto pool = board.Tiles();
    const auto mark = [&](BaseNewTile* tile) {
        if (!tile) return;
        // Reads groupID, so the groups must have been divided before. A ghost can lie on a group's
        // tile, but that tile is not marked.
        tile->isGhostTile = tile->groupID < 0;
        std::erase(pool, tile);
    };
    for (int i = 0; i < map.ghost->ghostNum; ++i) {
        BaseNewTile* tile = board.DrawTile(Of(board, -1, true), "生成鬼");
        if (tile) board.SetResult(*tile, {Ghost});
        mark(tile);
    }
    // Counts on from ghostNum: 5 ghosts and ghostTileNum 10 give 5 more draws. The ghosts' own
    // tiles have left the pool, but a foot may lie under those drawn here.
    for (int i = map.ghost->ghostNum; i < map.ghost->ghostTileNum; ++i) mark(board.DrawTile(pool, "创建幽灵格子"));
}
