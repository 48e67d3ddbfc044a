/*
 * Turns the short codes of tables into enum values, numbers and Chinese texts and back, and
 * formats dates and spans of time. The lookups rest on two templates: IndexOf gives a code's place
 * in a constant array, At gives the text at a place. Both take a fallback, so an unknown code or
 * number still gives a result. That place is the value of the enum, less one where the enum starts
 * at 1, so the arrays must keep the order of the enums.
 */
#include "core/TextTools.h"

#include <algorithm>
#include <iterator>

#include "core/DateUtils.h"
#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"
#include "lib/Log.h"

namespace {
constexpr std::string_view levels[] = {"D", "C", "B", "A", "R", "S", "SS", "UR"};
constexpr std::string_view letters[] = {"A", "B", "C", "D"};
constexpr std::string_view attributes[] = {"魅力", "力量", "敏捷", "智力", "体力"};
// Read side by side with strengthNames, which has one entry more: "ENG" is 体力, "C" is 好奇, and
// place 4, 灵力, is for codes not found here.
constexpr std::string_view strengths[] = {"ENG", "A", "B", "C"};
constexpr std::string_view strengthNames[] = {"体力", "软萌", "敏捷", "好奇", "灵力"};
constexpr std::string_view rewards[] = {"ani", "des", "item", "fame", "skill", "language"};
constexpr std::string_view weekdays[] = {"周一", "周二", "周三", "周四", "周五", "周六", "周日"};
constexpr std::string_view emotions[][2] = {{"Fun", "快乐"},      {"Sad", "难过"},   {"Happy", "开心"}, {"Exciting", "兴奋"},
                                            {"Awkward", "尴尬"}, {"Angry", "生气"}, {"Shock", "震惊"}};

template <std::size_t N>
int IndexOf(const std::string_view (&codes)[N], std::string_view code, int otherwise) {
    // The match is exact, so "a" is not "A" and takes the fallback.
    const auto* found = std::find(std::begin(codes), std::end(codes), code);
    return found == std::end(codes) ? otherwise : static_cast<int>(found - codes);
}
template <std::size_t N>
std::string At(const std::string_view (&codes)[N], int index, std::string_view otherwise) {
    // Both ends need the check: callers pass a weekday or an enum value less one, which can be -1.
    return std::string(index >= 0 && index < static_cast<int>(N) ? codes[index] : otherwise);
}
}  // namespace

// "A" stands at place 3 and so becomes level 4; an unknown code takes place 0 and becomes D.
CommonLevel MyStringUtil::GetCommonLevelByString(std::string_view code) { return static_cast<CommonLevel>(IndexOf(levels, code, 0) + 1); }
std::string MyStringUtil::GetStringByCommonLevel(CommonLevel level) { return At(levels, static_cast<int>(level) - 1, "D"); }
FPType MyStringUtil::GetFPTypeByString(std::string_view code) { return static_cast<FPType>(IndexOf(letters, code, 0) + 1); }
std::string MyStringUtil::GetStringByFPType(FPType type) { return At(letters, static_cast<int>(type) - 1, "A"); }
std::string MyStringUtil::FPType2Name(std::string_view code) { return std::string(strengthNames[IndexOf(strengths, code, 4)]); }
// "B" with 9 gives "300": place 2 plus 1, then two zeros for 9 to 15. At 0 or below the digit
// stands alone, and an unknown code starts with 5.
std::string MyStringUtil::FPVal2String(std::string_view code, int val) {
    return std::to_string(IndexOf(strengths, code, 4) + 1) + (val > 15 ? "000" : val > 8 ? "00" : val > 0 ? "0" : "");
}
// "ENG" is not among the letters, so it gets its value 4 through the fallback, as an unknown code
// does.
AttackPlanType MyStringUtil::GetAttackPlanByString(std::string_view code) { return static_cast<AttackPlanType>(IndexOf(letters, code, 4)); }
int MyStringUtil::AtkValStr2Idx(std::string_view code) { return IndexOf(letters, code, 4); }
std::string MyStringUtil::AEValIdx2TypeStr(int index) { return At(letters, index, "E"); }
std::string MyStringUtil::GetStringByAttackPlanType(AttackPlanType type) { return At(letters, static_cast<int>(type), "A"); }
std::string MyStringUtil::GetAtkNameByAtkIndex(int index) { return At(attributes, index, "--"); }
std::string MyStringUtil::GetStringByType(ItemType type) {
    const bool third = type == ItemType::Tickets || type == ItemType::Money || type == ItemType::Collection || type == ItemType::Material;
    return third ? "3" : "1";
}
CatInfo_RwdItemType MyStringUtil::GetRwdItemType(std::string_view code) { return static_cast<CatInfo_RwdItemType>(IndexOf(rewards, code, 0)); }

std::string MyStringUtil::EmoToCN(std::string_view emotion) {
    for (const auto& [code, name] : emotions)
        if (code == emotion) return std::string(name);
    return "正常";
}
// Weekday 0 becomes place -1 and 8 becomes place 7, both outside, so the text is empty. The next
// two functions test for that, lest they return their ending without a day.
std::string MyStringUtil::TurnIndexToNormal(int weekday) { return At(weekdays, weekday - 1, ""); }
std::string MyStringUtil::TurnIndexToLevel(int weekday) {
    const std::string day = TurnIndexToNormal(weekday);
    return day.empty() ? "" : day + "关卡";
}
std::string MyStringUtil::TurnIndexToLevelTip(int weekday) {
    const std::string day = TurnIndexToNormal(weekday);
    return day.empty() ? "" : day + "挑战奖励";
}
// The second part of the name decides: "x_2" gives Back_Red. Without a second part, at(1) throws.
std::string MyStringUtil::GetCardColorName(const std::string& face) {
    return MyJsonUtils::ParseInt(Split(face, '_').at(1)) == 2 ? "Back_Red" : "Back_Brown";
}
// Only the three unfinished states are listed, so an unknown or empty status counts as complete.
bool MyStringUtil::CheckPushComplete(std::string_view status) {
    Log::Info("CheckPushComplete res:" + std::string(status));
    return status != "创建中" && status != "等待发送" && status != "发送中";
}

// The days, and the largest unit of the rest.
std::string MyStringUtil::TimeSpanToString(std::int64_t seconds, const std::string& preStr, const std::string& endStr) {
    const std::int64_t days = seconds / DateUtils::Day, hours = seconds / DateUtils::Hour % 24, minutes = seconds / DateUtils::Minute % 60;
    const std::string rest = hours > 0     ? std::to_string(hours) + "小时"
                             : minutes > 0 ? std::to_string(minutes) + "分"
                                           : std::to_string(seconds % 60) + "秒";
    return preStr + (days > 0 ? std::to_string(days) + "天" : "") + rest + endStr;
}
// The hours are named even when they are 0: half an hour before the end the text is 0小时, which
// keeps it apart from the empty text of something that is over.
std::string MyStringUtil::GetLeftTimeByHour(std::int64_t start, std::int64_t validity) {
    const std::int64_t left = start + validity - DateUtils::GetNowTimeUnix();
    if (left <= 0) return "";
    const std::int64_t days = left / DateUtils::Day;
    return (days > 0 ? std::to_string(days) + "天" : "") + std::to_string(left / DateUtils::Hour % 24) + "小时";
}
std::string MyStringUtil::TurnTimeToDay(std::int64_t unix) {
    const GameDate date = DateUtils::UnixToDataTime(unix);
    return std::to_string(date.year) + "年" + std::to_string(date.month) + "月" + std::to_string(date.day) + "日";
}
