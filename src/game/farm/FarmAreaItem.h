// One of the five places on the farm's screen: its scene, which grows with its level, its cats, and what it wants to tell.
//
// A piece of the scene says in its tag when it stands there: "2" from level 2 on, "1_2" only on the levels 1 and 2; "0" while the area is locked.
#pragma once
#include <vector>

#include "engine/GameObject.h"
#include "game/farm/FarmLoader.h"

class FarmMenuVer2;
class SkeletonGraphic;

class FarmAreaItem : public Component {
public:
    FarmAreaType area{};
    float routeTime = 4;                          // seconds from one point of the route to the next
    void Fields(FieldVisitor& field) override;
    void OnFrame() override;

    void Init(FarmMenuVer2& menu);
    void Refresh();
    int ShownLevel() const { return nowLv; }
    void SetShade(Color shade) const;             // over all that stands and walks there
    void DoLvUpAnim();                            // the newest pieces pop up in smoke

private:
    enum class AreaState { None, NoCat, LvUp, Full, Finished };
    AreaState StateNow() const;
    std::vector<GameObject*> Pieces() const;      // that stand there now
    void SetLvScene();
    void ShowCats();
    void ShowCampCats();
    void RestartRoute();
    void NextSegment();
    void NextCat();
    SkeletonGraphic& Cat() const;

    int nowLv = -1;
    std::vector<int> workingCatList;              // they take turns
    bool resting = false;                         // its orders are done, a cat waits at the end of the route
    std::size_t workingCatIndex = 0;
    int nowRouteIndex = 0;
    bool isforward = true;
    float nowCountingTime = 0, segmentTime = 1;
};
