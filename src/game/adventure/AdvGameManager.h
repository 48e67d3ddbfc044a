// An adventure run from the cats' walk-in to its result. The road is measured in units of a second. Each costs energy; every 12 units
// something stands in the way, and before it comes what is small and fast. The run is won past the last obstacle, and lost without energy.
//
// It moves in short steps however long a frame was, and not at all while anybody holds a pause.
#pragma once
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/GameObject.h"
#include "game/adventure/AdvManager.h"
#include "game/adventure/AdvView.h"
#include "game/adventure/AnimalFriends.h"
#include "game/adventure/CardFight.h"
#include "game/adventure/MiniEnemiesSpawn.h"
#include "game/adventure/ObsBehave.h"
#include "lib/Lock.h"

class AdvGameManager : public Component {
public:
    enum class GameFlow { Intro = 0, Walking = 1, Battle = 2, AdventureEnd = 3 };
    static constexpr int UnitsPerObstacle = 12, BagSize = 10, TrapPercent = 5, TiredPercent = 25;
    static constexpr float IntroSeconds = 2, WarningSeconds = 2, GroundSpeed = 80, WinSpeed = 240;

    ~AdvGameManager() override;
    void Prepare(const AdvManager& data);
    void SetView(AdvView* view);                                   // null: nobody looks any more
    void OnFrame() override;
    void Go(float seconds);
    void FastThrough(int obstacle);                                // the first is 1; past the last one: to the end

    const AdvManager& Adv() const { return *advManager; }
    GameFlow GetGameFlow() const { return _mGameFlow; }
    bool IsOver() const { return _mGameFlow == GameFlow::AdventureEnd; }
    bool IsGameWin() const { return isWin; }
    bool IsTired() const { return !IsOver() && curEnergy < TotalEnergy * TiredPercent / 100; }
    float IntroLeft() const { return introLeft; }
    ObsBehave* GetCurrentObsBehave() const { return currentObs.get(); }
    int CurObs() const { return curObs; }                          // the next one, or the one that is met now
    int ObsTotalAmount() const { return Adv().Setting().TotalRound; }
    int AdvOperateUnit() const { return UnitsPerObstacle * ObsTotalAmount(); }
    int CurUnit() const { return curUnit; }
    float Progress() const;                                        // of the road, from 0 to 1
    float ShownGroundSpeed() const;                                // 0 while the road stands

    Lock::Hold Pause() { return pause.Take(); }                    // it goes on when the last hold is gone
    bool IsPause() const { return pause.Busy() || warningLeft > 0; }

    int CurEnergy() const { return curEnergy; }
    int TotalEnergy = 0;                                           // grows with what is earned above it
    void CatsGetHurt(int damage);
    void CatsEarnEnergy(int value);

    // --- for the obstacles ---
    AdvView& View() const { return *view; }
    void PauseAllBG(bool isPause) { isBGPause = isPause; }         // the road stands; small animals may run on
    bool IsBGPause() const { return isBGPause; }
    void BattleEnd(bool win);
    void Boom(const std::vector<std::string>& itemIds);
    std::vector<std::string> GetEnemyRewards(bool boss) const;
    std::function<CardFight&(CardFightHost&)> openFight;           // by the card battle; without it chance decides each round

    // --- touches ---
    std::vector<std::string> ClickScenery(int poolId);             // what falls down
    bool ClickTrap();                                              // false: a cat has smelled it
    bool PickUp(const std::string& itemId);                        // false: the bag is full

    MiniEnemiesSpawn& Animals() { return animals; }
    AnimalFriends& Friends() { return friends; }

    // --- what was found. It is shown, and stays on the road: cats carry home nothing but memories ---
    struct BagBox {
        std::string id;
        int count = 0;
    };
    const std::vector<BagBox>& Bag() const { return bag; }
    const OrderedMap<std::string, int>& BagItemTotalAmount() const { return found; }
    const std::vector<std::string>& BagRecipe() const { return recipes; }  // new ones
    bool HasRecipe(const std::string& recipe) const;               // found just now, or known to the kitchen
    int MoneyCount = 0, GoldCount = 0;

private:
    void Step(float seconds);
    void PassUnit();
    void MeetObs();
    void SwitchGameFlow();
    bool CheckGameOver();
    void CreateObs();
    void FillTinyEnemies();
    RoundEnemyRef RoundAt(int obstacle) const;

    static AdvView& Nobody();
    AdvView* view = &Nobody();
    const AdvManager* advManager = nullptr;
    GameFlow _mGameFlow = GameFlow::AdventureEnd;
    Lock pause;
    bool isWin = false, isBGPause = true;
    float introLeft = 0, warningLeft = 0, GameSec = 0;
    int curUnit = 0, curObs = 0, curEnergy = 0, walkCost = 0, skillOnTrap = 0, TwoItemSpawnCount = 0, ThreeItemSpawnCount = 0;
    std::unique_ptr<ObsBehave> currentObs, goneObs;                // one that ends itself is kept until the next step
    std::vector<std::vector<int>> waves;                           // of small animals
    std::unique_ptr<CardFight> chance;
    MiniEnemiesSpawn animals;
    AnimalFriends friends;
    std::vector<BagBox> bag;
    OrderedMap<std::string, int> found;
    std::vector<std::string> recipes;
};
