// What happens on a board, for whoever shows it. The rules run at once and leave a list; the screen then plays it, beat by beat: what
// belongs to one beat happens together, the next one waits until it is over. An event tells all that is to be seen, since by the time it
// is shown the board has gone on.
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "game/collect/board/BaseNewTile.h"

enum class BoardEventKind {
    // --- tiles; `tile` is its id ---
    Open,        // cause, result (itemID: what it gives; for a hint: number, axis, way and `to`, the tile at which its arrow points)
    Cover,       // again
    Move,        // to `cell`; number: 45 flies in an arc, 0 slides
    HintCount,   // as Open
    HintEmpty,   // it has done its work
    HintGone,
    // --- balloons and creatures; `id` is the creature's ---
    BallHit,     // number: layers left
    Poke,        // tapped by the player: it only twitches
    Clock,       // number: turns to its next move; of a mummy also `cell`, the way it looks
    CreatureMove,  // from `tile` to `to`; flag: it ran against something
    CreatureDie,
    Bomb,        // of the player, on `tile`
    XRay,        // of what lies under `tile`
    // --- the board ---
    Beat,        // `rule` counts down to `number`; flag: it acts now
    Water,       // number: the half under water, 0 left, 1 right, 2 up, 3 down; flag: for good
    Group,       // won: id; cause: by whom
    Ghosts,      // number: still hidden
    // --- the players ---
    Info,        // number: steps left
    Combo,
    PlayerHp, BossHp,
    BossTurn,    // it thinks; number: what it says of its choice
    BossPaw,     // on `tile`
    BossSteps,
    Counts,      // counts: what both sides have by now
    End          // number: CollectGameEndStateEnum
};

// What is counted beside a board.
struct BoardCounts {
    int mine = 0, boss = 0;              // feet found; on a board of groups, tiles won
    struct Group {
        int hidden = 0, mine = 0, boss = 0;  // feet, tiles
        bool operator==(const Group&) const = default;
    };
    std::vector<Group> groups;
    int firstHalf = 0, secondHalf = 0;   // of a seesaw: feet that are still hidden there
    bool operator==(const BoardCounts&) const = default;
};

struct BoardEvent {
    BoardEventKind kind{};
    int beat = 0;
    int tile = -1, to = -1, id = 0, number = 0;
    bool flag = false;
    OpenTileEnum cause{};
    TileResultEnum result{};
    LevelRule rule{};
    Cell cell{};
    int axis = 0, way = -1;  // way: -1, a hint that counts
    std::string itemID{};
    std::shared_ptr<const BoardCounts> counts{};
};
