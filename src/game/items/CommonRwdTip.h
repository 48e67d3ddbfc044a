// The rewards of a great moment, on a board: a row of cards that pop in one after the other. A larger animation carries it.
#pragma once
#include <functional>
#include <vector>

#include "engine/Tween.h"
#include "ui/animation/ShowAnswers.h"

struct HotelLvUpFuncUnlock;
struct RewardItem;

class CommonRwdTip : public Component {
public:
    void InitData();
    void ReSetContent(const std::vector<RewardItem>& items, const std::vector<HotelLvUpFuncUnlock>& funcs);
    void PlayInAnime();
    // For this showing: what follows the tap, and what follows when the tip is gone.
    void AddListenerAfterTap(const Owner& owner, std::function<void()> action) { Action_AfterTap.Add(owner, std::move(action)); }
    void AddListenerAfterBackAnime(const Owner& owner, std::function<void()> action) { Action_AfterBackAnim.Add(owner, std::move(action)); }
    void DoAfterTap();
    void OnDisable() override;

private:
    GameObject& AddCard(const char* name);
    void DoRwdTipIdle();
    void Stop();
    ShowAnswers Action_AfterTap, Action_AfterBackAnim;
    std::vector<Ref<GameObject>> rwdCards;
    Sequence seqIn, seqIdle, backSeq;
};
