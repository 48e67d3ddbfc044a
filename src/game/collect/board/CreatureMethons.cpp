// Balloons, monsters and mummies.
#include <algorithm>

#include "engine/Random.h"
#include "game/collect/board/PlayMethons.h"

using enum TileResultEnum;

namespace {
bool IsOnlyTrain(const BaseNewTile* tile) { return tile->tileTypeList.size() == 1 && tile->Type(TileTypeEnum::Train); }

// The tiles without anything on them: each takes one.
BaseCollectPlayManager::TileList Free(const BaseCollectPlayManager& board) {
    return board.Tiles([](const BaseNewTile& tile) { return tile.IsBare(); });
}
void Put(BaseCollectPlayManager& board, BaseCollectPlayManager::TileList& free, BaseNewTile* tile, TileTypeData type) {
    if (!tile) return;                                 // the board is full
    type.id = board.NewCreature();
    board.TryAddTileType(*tile, std::make_unique<TileTypeData>(type));
    // The list was gathered once by the caller, so a tile that is taken has to leave it here, or
    // the next draw could put a second creature on it.
    std::erase(free, tile);
}

// Whether its move is due. The clock is only there for those that don't move each turn.
bool Tick(TileTypeData& type) {
    // With updateStep 3 the calls give false, false, true and then begin anew; with 1 or less each
    // call is due.
    const bool isDue = ++type.nowStep >= type.updateStep;
    if (isDue) type.nowStep = 0;
    return isDue;
}
void ShowClock(BaseCollectPlayManager& board, const TileTypeData& type) {
    board.Show({.kind = BoardEventKind::Clock, .id = type.id, .number = type.updateStep - type.nowStep, .cell = type.moveDirection});
}

// The tile must carry one of this kind. The object changes hands and is not copied, so a reference
// that the caller holds, as in DoMove, stays valid afterwards.
void Carry(BaseCollectPlayManager& board, BaseNewTile& from, BaseNewTile& to, TileTypeEnum kind, bool isCrash = false) {
    const auto found = std::ranges::find(from.tileTypeList, kind, [](const auto& type) { return type->kind; });
    std::unique_ptr<TileTypeData> type = std::move(*found);
    from.tileTypeList.erase(found);
    board.Show({.kind = BoardEventKind::CreatureMove, .tile = from.id, .to = to.id, .id = type->id, .flag = isCrash});
    to.tileTypeList.push_back(std::move(type));
}

// Each of them acts on the board as the ones before left it, and only once.
template <class Act>
void EachCreature(const BaseCollectPlayManager& board, TileTypeEnum kind, Act act) {
    // The ids are gathered before anyone acts: walking over the tiles directly would meet a
    // creature twice if it jumped from the third tile to the seventh. An id that is no longer
    // found on a closed tile is passed over.
    std::vector<int> ids;
    for (const BaseNewTile* tile : board.Closed())
        if (const TileTypeData* type = tile->Type(kind)) ids.push_back(type->id);
    for (const int id : ids)
        for (BaseNewTile* tile : board.Closed())
            if (TileTypeData* type = tile->Type(kind); type && type->id == id) {
                act(*tile, *type);
                break;
            }
}
}  // namespace

void BallMethon::CreatePre() {
    auto free = Free(board);
    for (int i = 0; i < map.ball->ballCount; ++i) Put(board, free, board.DrawTile(free, "创建气球格子"), {.kind = TileTypeEnum::Ball, .layer = map.ball->layer});
}

// --- monsters: they jump to a free tile beside them ---
void MonsterMethon::CreatePre() {
    auto free = Free(board);
    for (const BaseMonsterTypeData& data : map.monsters)
        for (int i = 0; i < data.monsterNum; ++i)
            Put(board, free, board.DrawTile(free, "创建怪物格子"), {.kind = TileTypeEnum::Monster, .pattern = data.type, .updateStep = data.moveUpdateStep});
}
void MonsterMethon::EnterMethon(BaseNewTile*) {
    // The clock starts again even when a due monster finds no tile, so it then waits a full
    // updateStep. One that has moved is not checked for removal in that turn.
    EachCreature(board, TileTypeEnum::Monster, [&](BaseNewTile& tile, TileTypeData& type) {
        const bool moves = Tick(type);
        ShowClock(board, type);
        BaseNewTile* target = moves ? board.DrawTile(GetNoneTileList(tile), "怪物移动") : nullptr;
        if (target) Carry(board, tile, *target, TileTypeEnum::Monster);
        else CheckAutoKill(tile);
    });
}
std::vector<BaseNewTile*> MonsterMethon::GetNoneTileList(const BaseNewTile& tile) const {
    // The number also serves as a Shape below, so both enums must agree on 1 to 5. Random reaches
    // over the whole board but takes bare tiles alone; the other patterns may step onto a train
    // tile too.
    const auto pattern = static_cast<MonsterTypeEnum>(tile.Type(TileTypeEnum::Monster)->pattern);
    if (pattern == MonsterTypeEnum::Random) return board.Tiles([](const BaseNewTile& other) { return !other.isOpen && other.IsBare(); });
    auto around = board.Neighbours(tile, static_cast<Shape>(pattern));
    std::erase_if(around, [](const BaseNewTile* other) { return other->isOpen || !(other->IsBare() || IsOnlyTrain(other)); });
    return around;
}
void MonsterMethon::CheckAutoKill(BaseNewTile& tile) {
    // Nowhere to go on the board as it is now: it is removed if it sits on a foot, and stays
    // otherwise.
    if (GetNoneTileList(tile).empty()) {
        if (tile.Hides(CatFoot)) board.Kill(tile);
        return;
    }
    // With 3 hidden feet, all guarded, and 3 steps left, each step has to win a foot and none can
    // be spent on waiting, so this monster frees its foot. With 4 steps left it stays.
    const auto feet = board.Hidden(CatFoot);
    const bool isAllGuarded = std::ranges::all_of(feet, [](const BaseNewTile* foot) { return foot->IsGuarded(); });
    if (tile.Hides(CatFoot) && isAllGuarded && static_cast<int>(feet.size()) == board.leftStep) board.Kill(tile);
}

// --- mummies: they walk on, and cover what they walk over ---
void MummyMethon::CreatePre() {
    auto free = Free(board);
    for (const BaseMummyTypeData& data : map.mummies)
        for (int i = 0; i < data.mummyNum; ++i) {
            const auto pattern = static_cast<MummyTypeEnum>(data.type);
            BaseNewTile* tile = DrawPlace(free, pattern);
            Put(board, free, tile, {.kind = TileTypeEnum::Mummy, .pattern = data.type, .updateStep = data.moveUpdateStep, .moveStep = data.moveNum, .moveDirection = DrawDirection(pattern)});
        }
}
// No two of a kind on the same line, as long as there is another place.
BaseNewTile* MummyMethon::DrawPlace(std::vector<BaseNewTile*>& free, MummyTypeEnum pattern) const {
    auto apart = free;
    for (const BaseNewTile* other : board.Tiles([=](const BaseNewTile& tile) { return tile.Type(TileTypeEnum::Mummy) && tile.Type(TileTypeEnum::Mummy)->pattern == static_cast<int>(pattern); }))
        std::erase_if(apart, [=](const BaseNewTile* tile) {
            // Slant compares one diagonal: row 1, column 2 and row 2, column 3 differ by 1 in
            // both, so they share a line. The two Around patterns match none of these tests and
            // may lie anywhere.
            return (pattern == MummyTypeEnum::LeftAndRight && tile->row == other->row) || (pattern == MummyTypeEnum::UpAndDown && tile->col == other->col) ||
                   (pattern == MummyTypeEnum::Slant && tile->row - other->row == tile->col - other->col);
        });
    return board.DrawTile(apart.empty() ? free : apart, "创建木乃伊格子");
}
Cell MummyMethon::DrawDirection(MummyTypeEnum pattern) const {
    std::vector<Cell> ways;
    for (const Cell way : wayStep) {
        const bool fits = pattern == MummyTypeEnum::LeftAndRight ? way.y == 0 : pattern == MummyTypeEnum::UpAndDown ? way.x == 0 : pattern != MummyTypeEnum::Slant || (way.x && way.y);
        if (fits) ways.push_back(way);
    }
    const Cell way = Random::Any(ways);
    const auto kept = board.Draws().Keep(CGRecodingTypeEnum::MonsterMoveDirection, {static_cast<float>(way.x), static_cast<float>(way.y)}, "木乃伊移动方向1");
    return {static_cast<int>(kept[0]), static_cast<int>(kept[1])};
}
Cell MummyMethon::Bounce(const BaseNewTile& tile, MummyTypeEnum pattern, Cell direction) const {
    // Relies on the order of the enum: the three patterns before Around just turn back, {1, 0}
    // becoming {-1, 0}.
    if (pattern < MummyTypeEnum::Around) return Cell{0, 0} - direction;
    std::vector<Cell> ways;
    for (const Cell way : wayStep)
        if (way != direction && board.GetTile(tile.At() + way)) ways.push_back(way);
    if (ways.empty()) return direction;
    const Cell way = Random::Any(ways);
    const auto kept = board.Draws().Keep(CGRecodingTypeEnum::MonsterMoveDirection, {static_cast<float>(way.x), static_cast<float>(way.y)}, "木乃伊移动方式2");
    return {static_cast<int>(kept[0]), static_cast<int>(kept[1])};
}

// Plans the walk; the tiles and the mummy stay as they are until DoMove carries it out.
MummyMethon::Walk MummyMethon::GetMoveTileList(const BaseNewTile& tile) const {
    const TileTypeData& mummy = *tile.Type(TileTypeEnum::Mummy);
    const auto pattern = static_cast<MummyTypeEnum>(mummy.pattern);
    const auto next = [&](const BaseNewTile& from, Cell way) -> BaseNewTile* {  // null: something is in its way
        BaseNewTile* found = board.GetTile(from.At() + way);
        return found && found != &tile && !found->IsGuarded() && !found->Type(TileTypeEnum::Ball) ? found : nullptr;
    };
    Walk walk{{}, mummy.moveDirection, false};
    const BaseNewTile* at = &tile;
    bool hasTurned = false;
    // Counts the tiles in the path, not the steps: with moveStep 2 and an opened foot right ahead,
    // the mummy passes over it and ends on the third tile. It goes on after one turn at most, so
    // the loop comes to an end.
    while (static_cast<int>(walk.path.size()) < mummy.moveStep) {
        BaseNewTile* step = next(*at, walk.direction);
        if (!step) {
            walk.direction = Bounce(*at, pattern, walk.direction);
            if (walk.path.empty() && !hasTurned) {             // it stood at the wall: the other way, then
                hasTurned = true;
                // It may have stepped over opened tiles before the wall, so the second try begins
                // at its own tile again.
                at = &tile;
                continue;
            }
            // Blocked on the way: with moveStep 2 and one tile before the wall, the path holds
            // that tile and the direction is already turned for the next move.
            walk.isCrash = true;
            break;
        }
        at = step;
        const TileResultEnum found = step->Result();
        if (!step->isOpen || !(found == CatFoot || found == Chest || found == Ghost)) walk.path.push_back(step);  // those it steps over
    }
    // All steps are done, but the tile after them is blocked: it turns now rather than at the
    // start of its next move.
    if (!walk.isCrash && !next(*at, walk.direction)) walk.direction = Bounce(*at, pattern, walk.direction);
    return walk;
}

void MummyMethon::EnterMethon(BaseNewTile*) {
    EachCreature(board, TileTypeEnum::Mummy, [&](BaseNewTile& tile, TileTypeData& type) {
        const bool moves = Tick(type);
        if (moves) DoMove(tile);
        else CheckAutoKill(tile, false);
    });
}
void MummyMethon::DoMove(BaseNewTile& tile) {
    const Walk walk = GetMoveTileList(tile);
    TileTypeData& type = *tile.Type(TileTypeEnum::Mummy);
    if (walk.path.empty()) return CheckAutoKill(tile, true);
    type.moveDirection = type.pattern == static_cast<int>(MummyTypeEnum::AroundRandom) ? DrawDirection(MummyTypeEnum::AroundRandom) : walk.direction;
    // Opened tiles are covered before the mummy arrives. EachCreature looks at closed tiles, so on
    // an opened one it would not be found next turn.
    for (BaseNewTile* passed : walk.path)
        if (passed->isOpen) board.FilpTile(*passed);
    Carry(board, tile, *walk.path.back(), TileTypeEnum::Mummy, walk.isCrash);
    ShowClock(board, type);
}
// Where it found no tile to stand on, it would guard its foot for ever.
void MummyMethon::CheckAutoKill(BaseNewTile& tile, bool isStuck) {
    ShowClock(board, *tile.Type(TileTypeEnum::Mummy));
    // Two cases: it could not move and sits on a foot, or no closed tile is left unguarded, and
    // then it goes whether or not it has a foot.
    if ((isStuck && tile.Hides(CatFoot)) || std::ranges::all_of(board.Closed(), &BaseNewTile::IsGuarded)) board.Kill(tile);
}
