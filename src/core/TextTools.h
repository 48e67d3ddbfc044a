// The short codes of tables and replies, their names for players, and texts of dates and of time left.
#pragma once
#include <cstdint>
#include <string>
#include <string_view>

#include "core/ItemType.h"

enum class CommonLevel { D = 1, C = 2, B = 3, A = 4, R = 5, S = 6, SS = 7, UR = 8 };
enum class FPType { A = 1, B = 2, C = 3, D = 4 };
enum class AttackPlanType { A = 0, B = 1, C = 2, D = 3, ENG = 4 };
enum class CatInfo_RwdItemType { Ani = 0, Des = 1, Item = 2, Fame = 3, Skill = 4, Language = 5 };

// An unknown code reads as the first of its kind; an unknown plan or attribute as the last.
namespace MyStringUtil {
CommonLevel GetCommonLevelByString(std::string_view code);
std::string GetStringByCommonLevel(CommonLevel level);
FPType GetFPTypeByString(std::string_view code);
std::string GetStringByFPType(FPType type);
std::string FPType2Name(std::string_view code);       // 软萌; 灵力 for any other
std::string FPVal2String(std::string_view code, int val);  // a digit for the kind, and a "0" for each step of strength
AttackPlanType GetAttackPlanByString(std::string_view code);
std::string GetStringByAttackPlanType(AttackPlanType type);
int AtkValStr2Idx(std::string_view code);             // "A" to "D": 0 to 3, else 4
inline int GetAEValueIdx(std::string_view code) { return AtkValStr2Idx(code); }
std::string AEValIdx2TypeStr(int index);              // and back; "E" for any other
std::string GetAtkNameByAtkIndex(int index);          // 魅力; -- for any other
std::string GetStringByType(ItemType type);           // the picture of that kind
CatInfo_RwdItemType GetRwdItemType(std::string_view code);
std::string EmoToCN(std::string_view emotion);        // 快乐; 正常 for any other
std::string TurnIndexToNormal(int weekday);           // 周一 for 1 to 周日 for 7, else nothing
std::string TurnIndexToLevel(int weekday);            // 周一关卡
std::string TurnIndexToLevelTip(int weekday);         // 周一挑战奖励
std::string GetCardColorName(const std::string& face);  // the picture of the card's back
bool CheckPushComplete(std::string_view status);
inline bool intstr2bool(std::string_view text) { return text == "1"; }

std::string TimeSpanToString(std::int64_t seconds, const std::string& preStr = "", const std::string& endStr = "");  // 1天5分
std::string GetLeftTimeByHour(std::int64_t start, std::int64_t validity);  // 2天3小时; nothing once it is over
std::string TurnTimeToDay(std::int64_t unix);         // 2024年3月5日
}  // namespace MyStringUtil
