// A light that runs along a row of blocks: some fast rounds, then slower and slower ones, until it stops where it was meant to.
#pragma once
#include <functional>
#include <vector>

#include "engine/GameObject.h"
#include "lib/OwnedCall.h"

class SkeletonGraphic;

class SlotBlock : public Component {
public:
    virtual void OnBlockSelected() {}              // the light comes
    virtual void OnBlockUnselected() {}            // and goes on
    virtual void OnBlockFinalChoosen() {}          // and stays
    virtual void OnBoxFinalChoosen(int aimCatId) {(void)aimCatId;}  // and stays; the cat comes out of it
};

// One of the stage's places: a cat, or the box for all others.
class CatSlotBlock : public SlotBlock {
public:
    void OnBlockSelected() override { Light(true); }
    void OnBlockUnselected() override { Light(false); }
    void OnBlockFinalChoosen() override;
    void OnBoxFinalChoosen(int aimCatId) override;
    void Light(bool on, float seconds = 0);
    SkeletonGraphic& Cat() const;
    SkeletonGraphic& Box() const;

private:
    void Celebrate();
};

class SlotMachine : public Component {
public:
    struct StepData {
        int index = 0;                             // of the block
        float waitTime = 0;                        // seconds that the light stays there
    };
    int startLoopTime = 4;                         // visits of the first block that end the fast rounds
    int loopTimes = 3;                             // slow rounds
    float startDur = 0.01f, durationVal = 0.005f;  // a fast step; how much each slow one takes longer
    bool AlignSignPosX = true, AlignSignPosY = true;  // what the mark follows
    std::vector<Ref<SlotBlock>> rewardList;

    void Fields(FieldVisitor& field) override;
    void OnFrame() override;
    void StartSlotGame(int aimIdx, int aimCatId, float delay, bool isCatInBox, OwnedCall<> gameEnd);
    bool IsStartSlotGame() const { return m_isStart; }
    std::vector<StepData> Steps(int start, int aim) const;  // the whole way

private:
    void Select(int block);
    void Stop();
    Ref<GameObject> Sign;                          // the mark, optional
    std::vector<StepData> m_pieceList;
    std::size_t m_playIdx = 0;
    float delayTime = 0, m_time = 0;
    int aimCatId = 0;
    bool m_isStart = false, isCatInBox = false;
    OwnedCall<> gameEnd_;
};
