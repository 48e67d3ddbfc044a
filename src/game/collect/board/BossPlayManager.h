// Boards on which a cat plays against the player: in turns, each with steps and hit points of its own. Who finds more feet, or on a board
// of groups has won more of it, wins.
#pragma once
#include "game/collect/board/BaseCollectPlayManager.h"

class BossPlayManager : public BaseCollectPlayManager {
public:
    BossPlayManager(const CollectMapOnceLevelData& map, CollectLevelRun& run);
    void Begin(bool isBossFirst) override;
    bool CanBossPlay() const { return bossLeftStep >= 1 && bossHp > 0; }
    int bossLeftStep = 0, bossHp = 0, bossMaxHp = 0;

protected:
    CollectGameEndStateEnum Judge() override;
    void EndTilesTurn() override;
    void OnGhost(const BaseNewTile& tile, OpenTileEnum cause) override;

private:
    void TakeTurn();
    BaseNewTile* FindTile(int& words) const;           // null: it passes
    BaseNewTile* FindByHints(int& words, bool& isSure) const;
    const BossCollectData& bossCollectData;
};
