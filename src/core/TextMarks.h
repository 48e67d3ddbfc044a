// The small mark-up of table texts, turned into that of rich labels, and their placeholders.
#pragma once
#include "game/guests/CustomLoader.h"
#include "game/story/StoryRole.h"
#include <string>

namespace CommonUtils {
// "[n]" "[b]" "[i]" "[cr]" "[cb]" "[s1]" and their ends. Kind 1 has stronger colours; kind 3 does not indent new lines.
std::string TurnContent(std::string content, int typeIndex);
// "$$$" is the name of that kind of customer, "&&&" the attribute (0 魅力, 1 力量, 2 敏捷, 3 智慧) and its value. Throws for an unknown kind.
std::string TurnCustomContent(std::string content, int subCustomer, int atkType, int atkVal);
// "@" is the hotel, "$" the player. Both names were written by a player: they can't bring mark-up along.
std::string TurnSayContent(std::string content);
// "@" is the name (kept when there is none), "#" the number.
std::string GetTaskDescribe(std::string baseStr, int num, const std::string* name);
}  // namespace CommonUtils
