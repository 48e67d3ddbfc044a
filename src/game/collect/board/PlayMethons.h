// The ways to play, in the order in which they take part in the board's turn.
#pragma once
#include "game/collect/board/BaseCollectPlayManager.h"

// --- what covers, runs and changes places ---
class FilpMethon : public BaseCollectPlayMethon {  // the weather
public:
    using BaseCollectPlayMethon::BaseCollectPlayMethon;
    void EnterMethon(BaseNewTile* opened) override;

private:
    int filpStep = 0;
    std::size_t lastFilpIndex = 0;
    std::vector<BaseNewTile*> endTurnTileList;     // all that ended a turn
};
class MouseMethon : public BaseCollectPlayMethon {
public:
    using BaseCollectPlayMethon::BaseCollectPlayMethon;
    void EnterMethon(BaseNewTile* opened) override;

private:
    void DoMove(BaseNewTile& mouse);
    int moveMouseNowStep = 0;
};
class SwapMethon : public BaseCollectPlayMethon {
public:
    using BaseCollectPlayMethon::BaseCollectPlayMethon;
    void EnterMethon(BaseNewTile* opened) override;

private:
    int swapStep = 0;
};

// --- what sits on tiles ---
class BallMethon : public BaseCollectPlayMethon {
public:
    using BaseCollectPlayMethon::BaseCollectPlayMethon;
    void CreatePre() override;
};
class MonsterMethon : public BaseCollectPlayMethon {
public:
    using BaseCollectPlayMethon::BaseCollectPlayMethon;
    void CreatePre() override;
    void EnterMethon(BaseNewTile* opened) override;
    void CheckAutoKill(BaseNewTile& tile);         // it goes when the player could not win past it

private:
    std::vector<BaseNewTile*> GetNoneTileList(const BaseNewTile& tile) const;  // where it can go
};
class MummyMethon : public BaseCollectPlayMethon {
public:
    using BaseCollectPlayMethon::BaseCollectPlayMethon;
    void CreatePre() override;
    void EnterMethon(BaseNewTile* opened) override;

private:
    struct Walk {
        std::vector<BaseNewTile*> path;
        Cell direction{};                          // afterwards
        bool isCrash = false;
    };
    BaseNewTile* DrawPlace(std::vector<BaseNewTile*>& free, MummyTypeEnum pattern) const;
    Cell DrawDirection(MummyTypeEnum pattern) const;
    Cell Bounce(const BaseNewTile& tile, MummyTypeEnum pattern, Cell direction) const;
    Walk GetMoveTileList(const BaseNewTile& tile) const;
    void CheckAutoKill(BaseNewTile& tile, bool isStuck);
    void DoMove(BaseNewTile& tile);
};
class TrainMethon : public BaseCollectPlayMethon {
public:
    using BaseCollectPlayMethon::BaseCollectPlayMethon;
    void CreatePre() override;
    void EnterMethon(BaseNewTile* opened) override;

private:
    int curStep = 0;
    std::vector<BaseNewTile*> trainTileList;       // in the order of the loop
};

// --- what lies below ---
class GroupMethon : public BaseCollectPlayMethon {
public:
    using BaseCollectPlayMethon::BaseCollectPlayMethon;
    void CreatePreGroup(int aims);                 // divides the board and hides the feet
    void UpdateGroup(BaseNewTile& opened, std::vector<BaseCollectPlayManager::Opening>& next);

private:
    std::vector<bool> won_;                        // each group once
};
class GhostMethon : public BaseCollectPlayMethon {
public:
    using BaseCollectPlayMethon::BaseCollectPlayMethon;
    void CreatePre() override;
};
class SeesawMethon : public BaseCollectPlayMethon {
public:
    using BaseCollectPlayMethon::BaseCollectPlayMethon;
    void CreatePre() override;                     // which half begins under water
    void EnterMethon(BaseNewTile* opened) override;
    bool IsInWater(const BaseNewTile& tile) const;
    static bool IsFirstHalf(const CollectMapOnceLevelData& map, const BaseNewTile& tile);  // the left or upper one
    void Tip(bool forGood);
    bool IsFrozen() const { return freeze; }
    int Half() const;                              // the one under water: 0 left, 1 right, 2 up, 3 down

private:
    void Tell() const;
    int Limit() const;                             // steps on the dry half until it tips
    bool isFirstUnder = false, freeze = false;     // the left or upper half
    int leftOrTopCurStep = 0, rightOrDownCurStep = 0;
};
