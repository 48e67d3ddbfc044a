// What the player's finger means in the hall: a tap on a cat, and another, and another; or a toy or a brush that follows it.
#pragma once
#include <optional>
#include <set>

#include "engine/GameObject.h"

class IndoorSpawn;
class UIIndoor;

class IndoorTouchManager : public Component {
public:
    enum class Play { None = 0, Toy = 1, Brush = 2 };

    void InitData(UIIndoor& view);
    void OnFrame() override;
    void ClickOnCat(IndoorSpawn& seat);            // a patient one becomes annoyed, then angry, then runs
    static void ClickOnGuest(int customType);
    void DoRefreshData() { keepClickData.reset(); }

    bool IsInteractMode() const { return playMode != Play::None; }
    Play playMode = Play::None;
    void startInteract(Play mode);                 // None: what still earns something, else the last one
    void stopInteract();
    void UpdateInteractUIInfo();                   // how many cats may still be played with today

private:
    struct KeepClick {
        double lastClickTime = 0;
        int lastClickCat = 0, clickCount = 0;
    };
    bool Continues(int catId);                     // this tap belongs to the series
    void SetInteractButtonTo(Play mode);
    void MoveToy();
    void Reach(IndoorSpawn* seat);                 // the toy gets to it, and leaves the one before
    IndoorSpawn* SeatUnderFinger() const;
    int Left(Play mode) const;

    Ref<UIIndoor> uiIndoor;
    Ref<GameObject> toy_;
    Ref<IndoorSpawn> reached_;
    Play lastMode = Play::Toy;
    static inline std::set<Play> explained_;       // since the game began: levels are played in between
    std::optional<KeepClick> keepClickData;
};
