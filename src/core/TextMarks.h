// The small mark-up of table texts, turned into that of rich labels, and their placeholders.
#pragma once
#include <string>

namespace CommonUtils {
// "[n]" "[b]" "[i]" "[cr]" "[cb]" "[s1]" and their ends. Kind 1 has stronger colours; kind 3 does not indent new lines.
std::string TurnContent(std::string content, int typeIndex);
// "@" is the name (kept when there is none), "#" the number.
std::string GetTaskDescribe(std::string baseStr, int num, const std::string* name);
}  // namespace CommonUtils
