// Draws by percentage and by weight, and small tools for lists.
#pragma once
#include <algorithm>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "engine/Random.h"
#include "lib/Log.h"
#include "lib/OrderedMap.h"

namespace CommonUtils {
bool IsSuccessWithPercent(float percent);  // 0 to 1
bool IsSuccessWithPercent(int percent);    // 0 to 100
int GetRandomIndex(int count, int oldSelectIndex);  // another one than before, where there is one; -1 of nothing
// How often each weight is hit of `total` times: rounded down, the last one takes the rest.
OrderedMap<int, int> GetHitTimesFromWeightList(const OrderedMap<int, float>& weights, int total);

// A key by its weight; nothing when no weight is above 0.
template <class Key, class Weight>
std::optional<Key> GetRandomDataFromWeightList(const OrderedMap<Key, Weight>& weights) {
    float sum = 0;
    for (const auto& [key, weight] : weights) sum += std::max(0.0f, static_cast<float>(weight));
    if (sum <= 0) {
        Log::Info("传入的数组无效!");
        return std::nullopt;
    }
    const float drawn = Random::Range(0.0f, sum);
    float reached = 0;
    std::optional<Key> last;
    for (const auto& [key, weight] : weights) {
        if (static_cast<float>(weight) <= 0) continue;
        reached += static_cast<float>(weight);
        last = key;
        if (reached >= drawn) return key;
    }
    return last;  // rounding left the end a hair short
}

template <class T>
T GetRandomOf(const std::vector<T>& list, T otherwise = {}) {  // each as likely as the others
    return list.empty() ? otherwise : list[Random::Range(0, static_cast<int>(list.size()))];
}
template <class T, class Before>
void MySortList(std::vector<T>& list, Before before) { std::sort(list.begin(), list.end(), before); }
template <class Key, class Value, class Before>
void MySortDic(OrderedMap<Key, Value>& map, Before before) {  // enumerates in that order from now on
    std::vector<std::pair<Key, Value>> entries(map.begin(), map.end());
    MySortList(entries, before);
    map.Clear();
    for (auto& [key, value] : entries) map.Set(key, std::move(value));
}
template <class T>
void MyShuffleList(std::vector<T>& list) {
    for (int i = static_cast<int>(list.size()) - 1; i > 0; --i) std::swap(list[i], list[Random::Range(0, i + 1)]);
}
template <class T>
void TryAddListItem(std::vector<T>& list, const T& item) {
    if (std::find(list.begin(), list.end(), item) == list.end()) list.push_back(item);
}
template <class T>
void TryRemoveListItem(std::vector<T>& list, const T& item) {
    if (const auto found = std::find(list.begin(), list.end(), item); found != list.end()) list.erase(found);
}
template <class Key>
int GetSum_DicV(const OrderedMap<Key, int>& source) {
    int sum = 0;
    for (const auto& [key, value] : source) sum += value;
    return sum;
}
}  // namespace CommonUtils

namespace DoRandomUtils {
template <class Weight>
std::vector<std::string> DrawIds(const OrderedMap<std::string, Weight>& weights, int count) {  // empty texts when there is nothing to draw
    std::vector<std::string> drawn(static_cast<std::size_t>(std::max(0, count)));
    if (!weights.Empty())
        for (std::string& id : drawn) id = CommonUtils::GetRandomDataFromWeightList(weights).value_or("");
    return drawn;
}
std::vector<std::string> ChooseItemsRandomly(const OrderedMap<std::string, int>& weights, int totalAmount);  // totalAmount or one less, at least one
int ChooseAnOldCustomCat(const std::vector<int>& customers);  // throws when there is none
inline float GetARandomStayPeriodM(float min, float max) { return Random::Range(min, max); }
inline float GetARandomWaitPeriodM(float TimeSpan) { return Random::Range(TimeSpan - 3, TimeSpan + 3); }
inline float GerARandomAventruePeriod(float TimeSpan) { return TimeSpan; }
float DoNormalDistributionRandom(float mu, float sigma, int times);
std::vector<int> GetRandomIdxList(int srcCount, int resultCount);  // distinct ones below srcCount
}  // namespace DoRandomUtils
