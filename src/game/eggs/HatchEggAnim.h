// An egg hatches: smoke, the egg trembles and cracks, and a cat stands in the light. A tap closes it.
#pragma once
#include <string>
#include <vector>

#include "engine/Tween.h"
#include "game/items/RewardItem.h"
#include "lib/Lock.h"

class HatchEggAnim : public Component {
public:
    void InitAnim();
    void StartAnim(const std::string& eggId, int catId, const RewardItem& coming);  // one that still plays gives way
    void OnDisable() override { ResetAllAnimOrSound(); }

private:
    void ShowEgg(const std::string& eggId);
    void ShowCat(int catId, const RewardItem& coming);  // the cat itself, or what comes in its place
    void ResetAllAnimOrSound();
    Sequence& Started(Sequence sequence) { return AllSeq.emplace_back(std::move(sequence)); }
    std::vector<Sequence> AllSeq;
    Lock::Hold highlight_;
};
