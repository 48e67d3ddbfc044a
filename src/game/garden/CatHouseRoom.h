// A cat's own house, which the garden's world shows in place of the garden: a room with three bowls, what the player has put there, and its
// resident. A component beside Garden.
//
// It shows what CatHouseData says, lets time pass there, and sends the cat to its bowls. The menu's bars over it hear of the rest here.
#pragma once
#include "engine/Routine.h"
#include "game/cathouse/CatHouseData.h"
#include "game/garden/Garden.h"
#include "game/garden/world/CathouseCat.h"
#include "lib/Signal.h"

class CatHouseRoom : public Component {
public:
    void Init();                                   // once
    void Enter();                                  // the house on show, anew
    void UpdateCatHouse();                         // each frame while the menu shows a house
    void ViewCatHouse(Garden::TouchType touch);    // each frame of the mode `catHouse`
    bool Initing() const { return isIniting_; }    // it is being furnished
    CathouseCat* CatHouseCat() const;              // null: nobody lives here
    GameObject& Bowl(CHactionType kind) const;

    void TakeGarbage(std::size_t index);           // of the world's `garbageList`
    void OpenBowl(GardenPlace place);              // tapped: what shall be in it?
    void CatGoPlaceCommand(GardenPlace place, bool force);  // the cat goes to that bowl, or says why not
    void TraceFavorVfx(bool on) const;             // it got what it likes best
    void SayBubble(const std::string& text, bool ignoreSleep) const;
    void SetShitVfx(bool on) const;

    void Greet();                                  // in a moment: with the story that waits, else once a day
    void ShowBars(float extraSeconds);             // over the room; they leave by themselves
    void KeepBars();                               // for as long again: they are in use
    Signal<CHactionType, float, float> BowlFills;  // its bar moves from one part to the other
    Signal<CHactionType, const CatHouseData::StateValue&> CatEats;  // what there was before

private:
    Garden& World() const { return Object().Need<Garden>(); }
    Routine Furnish();
    void PlaceBowls(const CatHouseData& house);
    void Tick();
    void Tapped();
    void FillBowl(CHactionType kind, float before);
    void ShowHouse();
    void RefreshBowls();
    void CountBars();
    bool CheckWalkedHome();
    void SayFarewell(const CatHouseData& house, bool isTrial);

    GardenGrid::Room room_;
    bool isIniting_ = false;
    float untilTick_ = 0, barsLeft_ = 0;
    std::string greeting_;                         // the timer
};
