// A tune to repeat: the cat plays it on five keys, each turn a longer one. With every turn that is won more cats come onto the stage.
#pragma once
#include <vector>

#include "game/garden/panels/GardenGamePanel.h"
#include "game/minigame/TuneBoard.h"
#include "lib/Lock.h"

class SkeletonRenderer;

// A dark garden, and a light on the cat that plays. It stands in the world.
class GardenStage : public Component {
public:
    void Build(GardenCat& star);                   // nobody but that cat yet
    void Fade(bool in);
    void ShowLook(int turn);
    void ShowFailed();
    void InviteStaff();                            // one more walks in
    void SetStaffAni(const char* animation) const;
    void OnDestroy() override;

private:
    void ShowAll(float rate);
    Ref<GardenCat> star_;
    std::vector<Ref<GameObject>> staff_;           // those who have come
};

class GardenMiniGameMusic : public GardenMiniGame {
public:
    static constexpr int memoryCountList[] = {3, 4, 5, 6, 7};
    Routine Play() override;
    void Exit() override;
    const std::vector<int>& Tune() const { return memoryList; }

private:
    Routine WaitForStart();
    Routine ShowResult();
    void Bind();
    void AllPlay(const char* animation) const;
    TuneBoard& Board() const { return Need<TuneBoard>(""); }
    std::vector<int> memoryList;
    int nowTurn = 0, nowHealth = TuneBoard::hearts;
    bool started_ = false, failToStart = false;
    Ref<GardenStage> stage_;
    Lock::Hold quiet_;                             // the music, below the tune
};
