/*
 * Checks the conversions between table codes, enum values and display texts, and the wording of
 * dates and remaining times. Lists of pairs hold a result beside its expected text, so a new case
 * is one more pair.
 */
#include "core/TextTools.h"

#include <gtest/gtest.h>

#include "core/DateUtils.h"

using namespace MyStringUtil;

TEST(TextTools, CodesOfTables) {
    for (const char* level : {"D", "C", "B", "A", "R", "S", "SS", "UR"}) EXPECT_EQ(GetStringByCommonLevel(GetCommonLevelByString(level)), level);
    EXPECT_EQ(GetCommonLevelByString("SS"), CommonLevel::SS);
    // Unknown codes do not throw but fall back to a fixed value, D for a level and ENG for an
    // attack plan.
    EXPECT_EQ(GetCommonLevelByString("?"), CommonLevel::D);
    EXPECT_EQ(GetFPTypeByString("C"), FPType::C);
    EXPECT_EQ(GetAttackPlanByString("?"), AttackPlanType::ENG);
    EXPECT_EQ(GetRwdItemType("skill"), CatInfo_RwdItemType::Skill);
    // Indexes of days run from 1 to 7, with 7 as Sunday; 0 and 8 give an empty text. The plan ENG
    // is written as "A", so plans do not all come back under their own name.
    const std::pair<std::string, std::string> texts[] = {
        {AEValIdx2TypeStr(GetAEValueIdx("B")), "B"}, {AEValIdx2TypeStr(GetAEValueIdx("E")), "E"}, {AEValIdx2TypeStr(-1), "E"},
        {EmoToCN("Shock"), "震惊"}, {EmoToCN("Idle"), "正常"},
        {TurnIndexToNormal(7), "周日"}, {TurnIndexToNormal(0), ""}, {TurnIndexToLevel(1), "周一关卡"}, {TurnIndexToLevelTip(8), ""},
        {GetStringByFPType(GetFPTypeByString("C")), "C"}, {GetStringByAttackPlanType(AttackPlanType::ENG), "A"}, {GetStringByAttackPlanType(AttackPlanType::D), "D"},
        {GetAtkNameByAtkIndex(4), "体力"}, {GetAtkNameByAtkIndex(5), "--"}, {FPType2Name("B"), "敏捷"}, {FPType2Name("?"), "灵力"},
        {FPVal2String("ENG", 0), "1"}, {FPVal2String("A", 8), "20"}, {FPVal2String("C", 9), "400"}, {FPVal2String("D", 16), "5000"},
        {GetStringByType(ItemType::Material), "3"}, {GetStringByType(ItemType::Furniture), "1"},
        {GetCardColorName("5_2"), "Back_Red"}, {GetCardColorName("2_1"), "Back_Brown"}};
    for (const auto& [text, expected] : texts) EXPECT_EQ(text, expected);
    // Without the part after the underscore there is no colour to look up.
    EXPECT_ANY_THROW(GetCardColorName("5"));
}

TEST(TextTools, DatesAndTimeLeft) {
    const std::int64_t now = DateUtils::GetNowTimeUnix();
    // A span shows at most two units: 86700 seconds are 1 day and 5 minutes, with the zero hours
    // left out. GetLeftTimeByHour takes a start and a length, so a start 100 seconds ago with
    // length 100 has nothing left. The spare 60 seconds in the next case keep a tick of the clock
    // from changing the hour.
    const std::pair<std::string, std::string> texts[] = {
        {TimeSpanToString(86400 + 300, "还有", "！"), "还有1天5分！"}, {TimeSpanToString(30), "30秒"}, {TimeSpanToString(2 * 3600 + 59), "2小时"}, {TimeSpanToString(86400), "1天0秒"},
        {GetLeftTimeByHour(now - 100, 100), ""}, {GetLeftTimeByHour(now, 86400 + 3600 + 60), "1天1小时"}, {GetLeftTimeByHour(now, 600), "0小时"},
        {TurnTimeToDay(DateUtils::DateTimeToUnix({2024, 3, 5})), "2024年3月5日"}};
    for (const auto& [text, expected] : texts) EXPECT_EQ(text, expected);
    // Hours may exceed 24: 25 * 3600 + 30 * 60 + 1 = 91801.
    EXPECT_EQ(DayTimeConfig::GetTimeSpan("25:30:01"), 91801);
    for (const char* text : {"", "1:30", "a:b:c"}) EXPECT_ANY_THROW(DayTimeConfig::GetTimeSpan(text)) << text;
}
