/*
 * Adds an opponent to the rules of a board: after the player's tap it picks a tile, opens it and
 * lets the board take its turn. The choice comes from the player's AI if the level sets one, else
 * from open hints, and at last from the closed tiles. What is seen goes into the event list, a
 * beat between the boss thinking and its paw.
 */
#include "game/collect/board/BossPlayManager.h"

#include <algorithm>

#include "core/RandomDraws.h"
#include "game/collect/board/PlayerAI.h"

using enum BoardEventKind;

namespace {
enum Words { AnyTile = 0, ByHints = 1, Sure = 2 };     // what the boss says of its choice
}

BossPlayManager::BossPlayManager(const CollectMapOnceLevelData& map, CollectLevelRun& run) : BaseCollectPlayManager(map, run), bossCollectData(*map.boss) {
    // A bossStep of -1 gives the boss as many steps as the player. The map must have boss data, as
    // it is dereferenced here.
    bossLeftStep = bossCollectData.bossStep == -1 ? map.maxStep : bossCollectData.bossStep;
    bossHp = bossMaxHp = bossCollectData.bossHpNum;
}

void BossPlayManager::Begin(bool isBossFirst) {
    if (isBossFirst) TakeTurn();
}

// The boss moves once if the player can still act; otherwise it goes on until the game is over or
// it can't play.
void BossPlayManager::EndTilesTurn() {
    while (!CheckGameOver() && CanBossPlay()) {
        TakeTurn();
        if (CheckStep()) return;                       // else it plays on alone
    }
    CheckGameState();
}

void BossPlayManager::TakeTurn() {
    LogTurn("EnterBossTurn");
    int words = AnyTile;
    BaseNewTile* tile = FindTile(words);
    Show({.kind = BossTurn, .tile = tile ? tile->id : -1, .number = words});
    NextBeat();
    // The step is spent even if no tile was found.
    Show({.kind = BossSteps, .number = --bossLeftStep});
    if (tile) {
        // The cell that Keep returns decides, so a replayed game opens the recorded tile; the
        // boss's own choice stands only if GetTile finds none there.
        const auto then = Draws().Keep(CGRecodingTypeEnum::BOSS, {static_cast<float>(tile->col), static_cast<float>(tile->row)}, "BOSS点击格子");
        if (BaseNewTile* known = GetTile({static_cast<int>(then[0]), static_cast<int>(then[1])})) tile = known;
        Show({.kind = BossPaw, .tile = tile->id});
        NextBeat();
        Open({{tile, 1, OpenTileEnum::Boss}});
    }
    LogTurn("EndBossTurn");
    EnterTilesTurn(tile);
    CheckGameState();
}

void BossPlayManager::OnGhost(const BaseNewTile& tile, OpenTileEnum cause) {
    // Ghosts that its hints open (Boss_Hint) cost it nothing.
    if (cause == OpenTileEnum::Boss) Show({.kind = BossHp, .number = --bossHp});
    BaseCollectPlayManager::OnGhost(tile, cause);
}

// A tie such as 3 to 3 is a win on a board of groups, but a loss where feet are counted.
CollectGameEndStateEnum BossPlayManager::Judge() {
    using enum CollectGameEndStateEnum;
    const bool isStuck = !CheckStep() && !CanBossPlay();
    if (Map().IsGroupLevel()) {
        if (!isStuck && !Closed().empty()) return Normal;
        const BoardCounts counts = Count();
        return counts.mine >= counts.boss ? Win : Lose;
    }
    if (leftCatFoot >= 1 && !isStuck) return Normal;
    return FoundFeet(false) > FoundFeet(true) ? Win : Lose;
}

BaseNewTile* BossPlayManager::FindTile(int& words) const {
    if (bossCollectData.usePlayerAI) return PlayerAI::Choose(*this, bossCollectData.usePlayerAI->aiLevel, bossCollectData.usePlayerAI->ghostAILevel);
    const int level = bossCollectData.bossAI;
    const auto isUsable = [this](const BaseNewTile* tile) { return !tile->isOpen && !tile->IsGuarded() && !CheckTileInWater(*tile); };
    const auto letsGo = [this](const BaseNewTile* tile) {  // so that the player has a chance
        return tile && tile->Hides(TileResultEnum::CatFoot) && CommonUtils::IsSuccessWithPercent(bossCollectData.skipTargetPercent);
    };
    if (level < 0) return nullptr;
    BaseNewTile* found = nullptr;
    // Level 2 tries this in 20% of turns, level 3 in 40%, level 6 and above in all.
    if (level >= 2 && CommonUtils::IsSuccessWithPercent(std::clamp(level, 2, 6) * 20 - 20))
        for (BaseNewTile* foot : Hidden(TileResultEnum::CatFoot)) {
            const auto pointing = std::ranges::count_if(OpenHints(), [&](const BaseNewTile* hint) {
                return std::ranges::find(hint->resultData->hint.dirTileList, foot) != hint->resultData->hint.dirTileList.end();
            });
            // A foot counts as crossed when two open hints have it on their lines; the search ends
            // at the first, usable or not.
            if (pointing < 2) continue;
            if (isUsable(foot)) found = foot;
            break;
        }
    words = ByHints;
    if (letsGo(found)) found = nullptr;
    if (!found && level >= 1) {
        bool isSure = false;
        found = FindByHints(words, isSure);
        // A sure foot is never let go.
        if (!isSure && letsGo(found)) found = nullptr;
    }
    if (found) return found;
    words = AnyTile;
    TileList pool = Closed();
    std::erase_if(pool, [&](const BaseNewTile* tile) { return !isUsable(tile); });
    while (!pool.empty()) {
        found = PlayerAI::Pick(pool);
        std::erase(pool, found);
        // The last tile left is taken even if it would be let go, so null means that nothing was
        // usable.
        if (pool.empty() || !letsGo(found)) break;
    }
    return found;
}

BaseNewTile* BossPlayManager::FindByHints(int& words, bool& isSure) const {
    TileList hints = OpenHints();
    CommonUtils::MyShuffleList(hints);
    BaseNewTile* found = nullptr;
    // A sure arrow ends the search at once; otherwise a later hint with usable tiles replaces the
    // earlier pick, and the shuffle keeps that from favouring board order.
    for (const BaseNewTile* hint : hints) {
        BaseNewTile* sure = hint->resultData->hint.specialTile;
        if (sure && sure->Hides(TileResultEnum::CatFoot) && !sure->IsGuarded() && !CheckTileInWater(*sure)) {
            words = Sure;
            isSure = true;
            return sure;
        }
        TileList lines = hint->resultData->hint.dirTileList;
        std::erase_if(lines, [this](const BaseNewTile* tile) { return tile->isOpen || tile->IsGuarded() || CheckTileInWater(*tile); });
        if (!lines.empty()) found = PlayerAI::Pick(lines);
    }
    return found;
}
