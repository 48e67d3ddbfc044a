// The wheel: ten tiles under a pointer, and a cat that runs beside it. Where it stops is decided here; the server gives what lies there.
#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/Figure.h"
#include "engine/Routine.h"
#include "engine/Tween.h"
#include "game/activity/TurntableActivityData.h"
#include "lib/Signal.h"

class ActivityTurntableTable : public Component {
public:
    enum class TableType { normal = 0, special = 1 } tableType{};
    enum class TableStateEnum { Normal = 0, StartRoll = 1, Roll = 2, EndRoll = 3 };
    void Fields(FieldVisitor& field) override;
    void InitData(const TurntableActivityData& wheel, std::function<void()> onTile);
    void DoShow();                               // at rest, as at first
    void UpdateTiles(const ActivityTurntableServerData& state);
    void ChangeCat(int catID);
    void DoSpeak(std::string word = "");         // empty: what such a cat thinks of itself

    Signal<> onState;
    TableStateEnum State() const { return tableStateEnum; }
    Task<int> Turn();                            // until it rests: the place under the pointer
    void Stop() { isStopped_ = true; }           // the player has had enough; after a while it stops by itself
    static int GetIndex(float angle);

private:
    void SetState(TableStateEnum state);
    void Face(bool back);                        // the cat looks where the wheel goes, or back at it
    float Angle() const { return Need("Table").Rotation(); }
    SkeletonGraphic& Cat() const { return Need<SkeletonGraphic>("Cat"); }
    const TurntableActivityData* wheel_ = nullptr;
    TableStateEnum tableStateEnum{};
    int selectCatID = 0;
    float checkVal = 0;
    bool isStopped_ = false;
    Sequence speech_;
};
