/*
 * Turns a payment total into the steps that the menu plays: prizes reached earlier but not taken,
 * those this purchase reaches, then the first still out of reach. Prizes already taken are passed
 * over, so the list is empty once all are taken.
 */
#include "game/store/AccruingProcess.h"

#include <cstdlib>

#include "game/store/StoreLoader.h"

using Step = AccruingProcessShowConfig;

// atoi stops at the '#': "120#1" gives 120 and 1, and "120" alone leaves the index at 0.
AccruingAmountsData::AccruingAmountsData(const std::string& record) : accruing(std::atoi(record.c_str())) {
    if (const std::size_t cut = record.find('#'); cut != std::string::npos) currentIndex = std::atoi(record.c_str() + cut + 1);
}

std::vector<Step> AccruingSteps(const std::vector<RewardTier>& tiers, const AccruingAmountsData& data, int paid) {
    std::vector<Step> steps;
    int cards = 0;
    const auto add = [&](Step::ShowType type, std::size_t tier, int now, int before) {
        const int start = tier == 0 ? 0 : tiers[tier - 1].need;
        const std::vector<RewardItem>& rewards = tiers[tier].rewardList;
        // Progress counts from the prize before. With needs 30 and 100, and a total going from 20
        // to 120, the bars run 20 to 30 of 30, then 0 to 70 of 70.
        Step& step = steps.emplace_back(Step{type, tiers[tier].need - start, now - start, before - start, rewards, type == Step::Running ? std::vector<RewardItem>() : rewards, cards, 0});
        cards += static_cast<int>(step.awd.size());
        // A Running step opens nothing, so its end lies one below its start and loops over it do
        // nothing.
        step.rwdEnd = cards - 1;
    };
    int before = data.accruing - paid;
    auto next = static_cast<std::size_t>(data.currentIndex);
    for (; next < tiers.size() && before >= tiers[next].need; ++next) add(Step::Waiting, next, tiers[next].need, 0);
    for (; next < tiers.size(); ++next) {
        if (data.accruing < tiers[next].need) {
            add(Step::Running, next, data.accruing, before);
            break;
        }
        add(Step::Reached, next, tiers[next].need, before);
        before = tiers[next].need;
        if (next + 1 == tiers.size()) steps.emplace_back().showType = Step::End;
    }
    return steps;
}
