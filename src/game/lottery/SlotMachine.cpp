/*
 * Runs a light over the blocks of rewardList and stops it on one fixed beforehand. StartSlotGame
 * has Steps work out the whole way into m_pieceList; OnFrame then walks it with m_playIdx, telling
 * the block it leaves and the one it reaches, while Select moves the mark. When the way is used
 * up, Stop lets the last block celebrate and passes on the caller's gameEnd. The steps hold plain
 * indices, so rewardList must keep its order and size until then.
 */
#include "game/lottery/SlotMachine.h"

#include "core/TimeUtils.h"
#include "engine/Figure.h"
#include "engine/Random.h"
#include "engine/Time.h"
#include "engine/Tween.h"
#include "game/cats/CatSpine.h"
#include "game/lottery/CatsLotteryStage.h"
#include "lib/Log.h"
#include "ui/animation/SpineUtils.h"

// --- the places ---

SkeletonGraphic& CatSlotBlock::Cat() const { return Need<SkeletonGraphic>("Cat"); }
SkeletonGraphic& CatSlotBlock::Box() const { return Need<SkeletonGraphic>("Box"); }

void CatSlotBlock::Light(bool on, float seconds) {
    const Color aim = on ? Color() : CatsLotteryStage::DarkColor;
    // Cat and box both take the colour, so it fits whichever of them is shown.
    for (SkeletonGraphic* figure : {&Cat(), &Box()})
        if (seconds > 0) Sequence(this).Append(Tween::Colour(*figure, aim, seconds));
        else figure->color = aim;
}
void CatSlotBlock::Celebrate() {
    constexpr int times = 3;
    Cat().Play(0, "Success", false);
    for (int i = 1; i < times; ++i) Cat().Queue(0, "Success", false);
    Cat().Queue(0, "Rest_1", true);
}
void CatSlotBlock::OnBlockFinalChoosen() {
    Light(true);
    Celebrate();
}
void CatSlotBlock::OnBoxFinalChoosen(int aimCatId) {
    Light(true);
    Box().Play(0, "Open", false);
    CommonUtils::SetCatSpine(Cat(), aimCatId, false);
    Cat().SetActive(true);
    Celebrate();
}

// --- the light ---

void SlotMachine::Fields(FieldVisitor& field) {
    field("startLoopTime", startLoopTime);
    field("loopTimes", loopTimes);
    field("startDur", startDur);
    field("durationVal", durationVal);
    field("AlignSignPosX", AlignSignPosX);
    field("AlignSignPosY", AlignSignPosY);
    field("Sign", Sign);
}

std::vector<SlotMachine::StepData> SlotMachine::Steps(int start, int aim) const {
    const int blocks = static_cast<int>(rewardList.size());
    std::vector<StepData> steps;
    if (aim < 0 || aim >= blocks) {
        Log::Warning("SlotMachine: there is no block " + std::to_string(aim));
        return steps;
    }
    int visits = 0, laps = 0;
    float wait = 0;
    // slow still belongs to the step before when block 0 is reached, so the arrival that ends the
    // fast rounds doesn't count as a slow lap. With 4 blocks, start 2, aim 1 and the default
    // settings, 14 fast steps come first, then 14 slow ones: three rounds, block 0 and block 1,
    // which waits 14 * 0.005 = 0.07 s.
    for (int at = start, slow = 0;; at = (at + 1) % blocks) {
        if (at == 0) {
            laps += slow;
            ++visits;
        }
        slow = visits >= startLoopTime;
        if (slow) wait += durationVal;
        steps.push_back({at, slow ? wait : startDur});
        if (slow && at == aim && laps == loopTimes) return steps;
    }
}

// With an empty row or an aim outside it nothing starts, and gameEnd isn't called.
void SlotMachine::StartSlotGame(int aimIdx, int cat, float delay, bool inBox, OwnedCall<> gameEnd) {
    if (rewardList.empty()) return Log::Warning("抽奖池为空或尚未初始化！！！");
    const int start = Random::Range(0, static_cast<int>(rewardList.size()));
    m_pieceList = Steps(start, aimIdx);
    if (m_pieceList.empty()) return;
    aimCatId = cat;
    isCatInBox = inBox;
    gameEnd_ = std::move(gameEnd);
    delayTime = delay;
    m_time = 0;
    m_playIdx = 0;
    Select(start);
    m_isStart = true;
}

void SlotMachine::Select(int block) {
    if (!Sign) return;
    const Vec2 there = rewardList[block]->Object().WorldPosition(), here = Sign->WorldPosition();
    Sign->SetWorldPosition({AlignSignPosX ? there.x : here.x, AlignSignPosY ? there.y : here.y});
}

// A step a frame at most.
void SlotMachine::OnFrame() {
    if (!m_isStart) return;
    if (delayTime > 0) {
        delayTime -= Time::Delta();
        return;
    }
    if (m_playIdx == m_pieceList.size()) return Stop();
    m_time += Time::Delta();
    if (m_time < m_pieceList[m_playIdx].waitTime) return;
    // Time beyond the wait is dropped, so at 60 frames a second a step of 0.01 s still takes a
    // whole frame.
    m_time = 0;
    rewardList[m_pieceList[m_playIdx].index]->OnBlockUnselected();
    // The last block has just been told that the light left; Stop lights it again on the next
    // frame.
    if (++m_playIdx == m_pieceList.size()) return;
    rewardList[m_pieceList[m_playIdx].index]->OnBlockSelected();
    Select(m_pieceList[m_playIdx].index);
}
void SlotMachine::Stop() {
    constexpr float joy = 1.3f;                    // what follows waits so long
    m_isStart = false;
    SlotBlock& last = *rewardList[m_pieceList.back().index];
    if (isCatInBox) last.OnBoxFinalChoosen(aimCatId);
    else last.OnBlockFinalChoosen();
    // The call moves into the timer, which leaves gameEnd_ free for another game during the wait.
    TimeUtils::GetInstance().AddOnceInterval(this, [end = std::move(gameEnd_)] { end(); }, joy);
}
