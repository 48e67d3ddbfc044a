/*
 * Turns uniform random numbers into the draws that the game needs: chances, a changed index,
 * shares by weight, a bell curve and distinct indices. The functions work from their arguments and
 * keep no state here between calls.
 */
#include "core/RandomDraws.h"

#include <stdexcept>

bool CommonUtils::IsSuccessWithPercent(float percent) { return Random::Range(0.0f, 1.0f) < std::clamp(percent, 0.0f, 1.0f); }
// The draw is one of 0 to 99, so 30 succeeds on 0 to 29.
bool CommonUtils::IsSuccessWithPercent(int percent) { return percent >= 100 || (percent >= 1 && Random::Range(0, 100) < percent); }

int CommonUtils::GetRandomIndex(int count, int oldSelectIndex) {
    if (count <= 1) return count - 1;
    if (count == 2) return oldSelectIndex == 0 ? 1 : 0;
    const bool known = oldSelectIndex >= 0 && oldSelectIndex < count;
    // Draws from one index fewer and then steps over the old one: with a count of 5 and an old
    // index of 2, the draws 0, 1, 2, 3 become 0, 1, 3, 4.
    const int drawn = Random::Range(0, known ? count - 1 : count);
    return known && drawn >= oldSelectIndex ? drawn + 1 : drawn;
}

OrderedMap<int, int> CommonUtils::GetHitTimesFromWeightList(const OrderedMap<int, float>& weights, int total) {
    OrderedMap<int, int> hits;
    float sum = 0;
    int last = 0;
    for (const auto& [key, weight] : weights) {
        hits[key] = 0;
        if (weight <= 0) continue;
        sum += weight;
        last = key;
    }
    if (sum <= 0) {
        Log::Warning("传入的数组无效!");
        return hits;
    }
    // Each share is taken from what is left of total and sum, and the last positive weight gets
    // the remainder, so the hits add up to total. Weights 1, 1, 2 and a total of 5 give 1, 1, 3.
    for (const auto& [key, weight] : weights) {
        if (weight <= 0) continue;
        hits[key] = key == last ? total : static_cast<int>(weight / sum * static_cast<float>(total));
        total -= hits[key];
        sum -= weight;
    }
    return hits;
}

std::vector<std::string> DoRandomUtils::ChooseItemsRandomly(const OrderedMap<std::string, int>& weights, int totalAmount) {
    return DrawIds(weights, std::max(1, Random::Range(totalAmount - 1, totalAmount + 1)));
}
int DoRandomUtils::ChooseAnOldCustomCat(const std::vector<int>& customers) {
    if (customers.empty()) throw std::runtime_error("there is no customer to choose");
    return Random::Any(customers);
}

float DoRandomUtils::DoNormalDistributionRandom(float mu, float sigma, int times) {
    if (sigma <= 0) {
        Log::Warning("Sigma<=0.0 in DoNormalDistributionRandom!");
        return 0;
    }
    float sum = 0;
    for (int i = 0; i < times; ++i) sum += static_cast<float>(Random::Range(0, 32767)) / 32767;
    // Twelve uniform draws have a mean of 6 and a variance of about 1, so with times at 12 the
    // result centres on mu with a deviation of sigma.
    return (sum - 6) * sigma + mu;
}

std::vector<int> DoRandomUtils::GetRandomIdxList(int srcCount, int resultCount) {
    std::vector<int> all;
    for (int i = 0; i < srcCount; ++i) all.push_back(i);
    // When all are wanted they come back in ascending order, not shuffled.
    if (resultCount >= srcCount) return all;
    CommonUtils::MyShuffleList(all);
    all.resize(static_cast<std::size_t>(std::max(0, resultCount)));
    return all;
}
