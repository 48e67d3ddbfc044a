// The texts that players see of amounts and durations, and the short codes of tables.
#pragma once
#include <cstdint>
#include <string>
#include <vector>

namespace MyStringUtil {
std::string MoneyToText(std::int64_t money);          // 12.34k, 1.23m: cut, not rounded; plain below 10,000
std::string MoneyToText_Min(std::int64_t money);      // 12.3k
std::string ShortenNumber(std::int64_t money);        // 12k
int TextToMoney(std::string text);
std::string GetTimeStringBySec(int sec, bool tillMin = false);     // 1时1分1秒
std::string GetTimeNumberBySec(int sec, bool tillMin = false);     // 01:01:01
std::string GetTimeMinNumberBySec(int sec, bool tillMin = false);  // 61:01
std::string GetShortenTimeBySec(int sec, bool tillMin = false);    // 1_H
std::vector<int> SplitString2Int(const std::string& text, char separator);
std::vector<std::string> Split(const std::string& text, char separator);
std::string GetLastStringBySplit(const std::string& text, char separator);
std::vector<std::string> SplitByFirst(const std::string& text, const std::string& separators);  // what stands before the first one, and the rest
bool TryGetSlipStrAt(const std::string& text, int index, std::string& result, const std::string& separators);  // false, and an empty text, past the ends
std::int64_t SplitString2DateTime(const std::string& text, char separator);  // year to second, as Unix seconds; throws
std::string LocalTaskIdFormatToServerFormat(const std::string& taskId);      // 1_2_3: 1_2#3; throws
bool IsStrItemId(const std::string& text);            // 2_1
bool IsStrPositiveInteger(const std::string& text);
void ReplaceAll(std::string& text, const std::string& mark, const std::string& by);
std::string AutoWrap(const std::string& text, int wrapInChar);
std::string FilterEmoji(const std::string& text);
}  // namespace MyStringUtil

namespace CommonUtils {
std::string GetNumString(int num);                    // 1.23k for 12,345: rounded
std::string TurnNum(int num);                         // 一万零一十; 0 to 99,999
std::string MD5String(const std::string& text);
void Copy(const std::string& text);                   // to the clipboard
}  // namespace CommonUtils
