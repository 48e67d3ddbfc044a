// How the screen plays its levels: what begins, what a tap leads to, and what the end brings. This one is the ordinary level; the others
// are the very first board, which is a lesson, and the run of an activity.
#pragma once
#include <memory>

#include "engine/Routine.h"

class NewUICollectGrid;
struct BaseNewTile;
struct CollectMapData;
struct LevelActivityData;

class LevelPlay {
public:
    explicit LevelPlay(NewUICollectGrid& grid) : grid(grid) {}
    virtual ~LevelPlay() = default;
    virtual std::shared_ptr<const CollectMapData> Map() const;  // of the chosen level
    virtual Routine Greet();                             // before the first turn on a board
    virtual Routine AfterTap(const BaseNewTile& tile);
    virtual Routine End(bool isWin);                     // of a board
    virtual Routine TakeWin();                           // what it brings, before anybody celebrates
    virtual bool CanPause() const { return true; }

protected:
    NewUICollectGrid& grid;
};

// Nine tiles, two feet, and a story that says what to do.
class FirstLesson final : public LevelPlay {
public:
    using LevelPlay::LevelPlay;
    std::shared_ptr<const CollectMapData> Map() const override;
    Routine Greet() override;
    Routine AfterTap(const BaseNewTile& tile) override;
    Routine TakeWin() override;
    bool CanPause() const override { return false; }

private:
    void Explain(const char* act) const;
};

// Level after level, until no step is left. It lies over the activity's page.
class ActivityRun final : public LevelPlay {
public:
    ActivityRun(NewUICollectGrid& grid, const LevelActivityData& data);
    void Start();
    Routine Greet() override;
    Routine End(bool isWin) override;
    bool CanPause() const override { return false; }

private:
    void NextLevel();
    const LevelActivityData& data_;
    int won_ = 0, step_, score_ = 0;
};
