/*
 * Turns a level's name from text into three numbers and back, and into the words that players
 * read; the constructor reads back what ToString writes.
 */
#include "game/collect/CollectGameLevel.h"

#include <array>
#include <vector>

#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"
#include "core/TextTools.h"

CollectGameLevel::CollectGameLevel(const std::string& text) {
    std::vector<std::string> parts = MyStringUtil::Split(text, '_');
    // Main is 1, so "3_7" becomes "1", "3", "7": page 3, level 7 of the main levels.
    if (parts.size() == 2) parts.insert(parts.begin(), std::to_string(static_cast<int>(CollectType::Main)));
    // Any other count of parts leaves the defaults, which operator bool reports as no level.
    if (parts.size() != 3) return;
    const std::array numbers{MyJsonUtils::ParseInt(parts[0]), MyJsonUtils::ParseInt(parts[1]), MyJsonUtils::ParseInt(parts[2])};
    *this = {static_cast<CollectType>(numbers[0]), numbers[1], numbers[2]};
}
// Looks at the form alone, so the short "3_7" is refused although the constructor takes it.
bool CollectGameLevel::TrySetCollectGame(const std::string& text) { return MyStringUtil::Split(text, '_').size() == 3; }

std::string CollectGameLevel::ToString() const {
    return std::to_string(static_cast<int>(collectType)) + "_" + std::to_string(collectPage) + "_" + std::to_string(collectLevel);
}

std::string CollectGameLevel::GetDescribe() const {
    const std::string number = std::to_string(collectPage) + "-" + std::to_string(collectLevel);
    switch (collectType) {
        case CollectType::Main: return "主线" + number;
        case CollectType::Challenge_Normal: return "精英" + number;
        case CollectType::Challenge_Hard: return "超人" + number;
        case CollectType::Activity: return "活动" + number;
    }
    return number;
}

std::string CollectGameLevel::GetHelpDescribe() const {
    if (!*this) return "";
    return collectType == CollectType::Activity && collectPage == 1 ? MyStringUtil::TurnIndexToNormal(collectLevel) + "挑战关卡" : GetDescribe();
}
