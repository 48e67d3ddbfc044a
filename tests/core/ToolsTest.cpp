/*
 * Tests the small shared helpers: easing and curves, colours, weighted random draws, ordered
 * collections and text formatting. The helpers are called directly, without a running game, and
 * many checks are tables of input and expected result. The random tests fix the seed first, so
 * that a failure can be repeated.
 */
#include <gtest/gtest.h>

#include <map>

#include "core/CMapList.h"
#include "core/DictionaryHelper.h"
#include "core/MyMath.h"
#include "core/MyStringUtil.h"
#include "core/RandomDraws.h"
#include "engine/Random.h"
#include "game/items/RewardItem.h"
#include "lib/Log.h"

using namespace CommonUtils;

TEST(MyMath, EveryEaseRunsFromNothingToAll) {
    // Goes through the ease types by number, so a new type beyond 10 is not covered until this
    // bound is raised.
    for (int type = 0; type <= 10; ++type)
        for (const EaseMode mode : {EaseMode::EaseIn, EaseMode::EaseOut, EaseMode::EaseInOut}) {
            const auto at = [&](float x) { return MyMath::GetEasingTime(static_cast<EaseType>(type), mode, x); };
            // Inputs outside 0 to 1 are held at the ends, and the two sides of the middle must
            // meet, since an in-out curve changes its formula there.
            EXPECT_NEAR(at(-1), 0, 0.002) << type;
            EXPECT_NEAR(at(2), 1, 0.002) << type;
            EXPECT_NEAR(at(0.4999f), at(0.5001f), 0.02) << type;
        }
    // 0.5 lies in the second arc of the usual bounce curve: 7.5625 * (0.5 - 1.5 / 2.75)^2 + 0.75 =
    // 0.765625.
    EXPECT_NEAR(MyMath::GetEasingTime(EaseType::Bounce, EaseMode::EaseOut, 0.5f), 0.765625, 0.0001);
}

TEST(MyMath, PathsAndShapes) {
    // Point 3 of 4 lies at 3/4 of the line, not at its end: the step is 1/4, not 1/3.
    EXPECT_EQ(MyMath::GetBezierPoints(4, {{0, 0}, {4, 0}})[3], (Vec2{3, 0}));
    EXPECT_EQ(MyMath::Bezier(0.5f, {{0, 0}, {5, 10}, {10, 0}}), (Vec2{5, 5}));
    // Halfway between the points is (5, 0); at 45 degrees the sideways shift equals the half
    // distance, hence 5 down.
    const Vec2 bow = MyMath::GetControlPosition({10, 0}, {0, 0}, 45, 0.5f);
    EXPECT_NEAR(bow.x, 5, 0.001);
    EXPECT_NEAR(bow.y, -5, 0.001);
    // Two equal points have no direction to bend from, so the point itself is returned.
    EXPECT_EQ(MyMath::GetControlPosition({3, 4}, {3, 4}, 45, 0.5f), (Vec2{3, 4}));
    const std::vector<Vec2> square{{0, 0}, {1, 0}, {1, 1}, {0, 1}};
    // A point on the left edge counts as inside and one on the right edge as outside.
    EXPECT_TRUE(IsPointInPolygon({0, 0.5f}, square));
    EXPECT_FALSE(IsPointInPolygon({1, 0.5f}, square));
    // Halves are rounded away from zero, so -2.5 becomes -3, not -2.
    EXPECT_EQ(ChinaRound(-2.5, 0), -3);
}

TEST(MyMath, ColoursAsTextAndHue) {
    EXPECT_EQ(Color2Hex({1, 0, 0, 1}, true), "FF0000FF");
    EXPECT_EQ(HexRGB2Color("f00", 0.5f), (Color{1, 0, 0, 0.5f}));
    // Unreadable text gives fully transparent black and does not throw.
    EXPECT_EQ(HexRGBA2Color("no colour"), (Color{0, 0, 0, 0}));
    // Black and white are in the list because they have no hue or saturation, which makes them the
    // edge cases of the way to HSV and back.
    for (const char* hex : {"3366CC", "FF8800", "000000", "FFFFFF", "CC3399"}) {
        float h = 0, s = 0, v = 0;
        Color2HSV(HexRGB2Color(hex, 1), h, s, v);
        EXPECT_EQ(Color2Hex(HSV2Color(h, s, v), false), hex);
    }
}

TEST(RandomDraws, FollowTheirWeights) {
    Log::SetQuiet(true);
    Random::Seed(3);
    OrderedMap<int, float> weights;
    for (const auto& [key, weight] : {std::pair{1, 0.0f}, {2, 3.0f}, {3, -1.0f}, {4, 1.0f}}) weights[key] = weight;
    std::map<int, int> drawn;
    for (int i = 0; i < 4000; ++i) ++drawn[*GetRandomDataFromWeightList(weights)];
    // Zero and negative weights are not drawn, which leaves keys 2 and 4 with 3 and 1. Key 2 thus
    // gets 3/4 of 4000 draws, about 3000.
    EXPECT_EQ(drawn.size(), 2u);
    EXPECT_NEAR(drawn[2], 3000, 150);
    OrderedMap<int, float> none;
    none[1] = 0;
    // With no positive weight there is nothing to choose, and the result is empty, so callers must
    // check it before use.
    EXPECT_FALSE(GetRandomDataFromWeightList(none));

    // Hits are shared out by weight and have to add up to the total: 10 over three equal weights
    // is 3, 3 and the remaining 4. A negative weight counts as 0, and if no weight is positive no
    // hits are given out.
    const struct {
        std::vector<float> weights;
        int total;
        std::vector<int> hits;
    } cases[] = {{{1, 1, 1}, 10, {3, 3, 4}}, {{5, 0, 0}, 7, {7, 0, 0}}, {{0, 0}, 5, {0, 0}}, {{-1, 2}, 3, {0, 3}}};
    for (const auto& one : cases) {
        OrderedMap<int, float> list;
        for (std::size_t i = 0; i < one.weights.size(); ++i) list[static_cast<int>(i)] = one.weights[i];
        std::vector<int> hits;
        for (const auto& [key, count] : GetHitTimesFromWeightList(list, one.total)) hits.push_back(count);
        EXPECT_EQ(hits, one.hits);
    }
    for (int old = 0; old < 3; ++old)
        for (int i = 0; i < 50; ++i) EXPECT_NE(GetRandomIndex(3, old), old);
    // With a single entry the old index has to be repeated, and with none the result is -1, which
    // must not be used as an index.
    EXPECT_EQ(GetRandomIndex(1, 0), 0);
    EXPECT_EQ(GetRandomIndex(0, 0), -1);
}

TEST(RandomDraws, RewardsByTheirIds) {
    Random::Seed(5);
    const std::vector<RewardItem> pool{RewardItem("1#2_1#1@2"), RewardItem("1#2_1#1@3"), RewardItem("1#2_2#1@0")};
    EXPECT_EQ(DoRandomUtils::ChooseItemsRandomly(pool, 3), (std::vector<std::string>(3, "2_1")));
    // An empty pool still gives as many strings as were asked for, all of them empty.
    EXPECT_EQ(DoRandomUtils::ChooseItemsRandomly(std::vector<RewardItem>(), 2), (std::vector<std::string>(2)));
    const auto all = DoRandomUtils::ChooseAimTypeItem(pool, 5);
    // Both 2_1 entries are counted under one id. 2_2 cannot be drawn with its weight of 0 but
    // still has an entry, hence the size of 2.
    EXPECT_EQ(all.At("2_1"), 5);
    EXPECT_EQ(all.Size(), 2u);
    OrderedMap<std::string, int> weights;
    weights["2_1"] = 1;
    for (int i = 0; i < 20; ++i) EXPECT_EQ(DoRandomUtils::ChooseItemsRandomly(weights, 1).size(), 1u);
}

TEST(Collections, ASortedDictionaryEnumeratesInItsNewOrder) {
    OrderedMap<int, int> map;
    for (const int key : {5, 1, 3}) map[key] = key * 10;
    MySortDic(map, [](const auto& a, const auto& b) { return a.first < b.first; });
    std::vector<int> keys;
    for (const auto& [key, value] : map) keys.push_back(key);
    EXPECT_EQ(keys, (std::vector{1, 3, 5}));
    // Sorting changes the order of enumeration, and lookup by key must still find the right value
    // afterwards.
    EXPECT_EQ(map.At(5), 50);
    EXPECT_EQ(GetSum_DicV(map), 90);
    OrderedMap<int, int> other;
    other[1] = 7;
    other[2] = 8;
    DictionaryHelper::Merge(map, other);
    // Merge keeps values that exist: key 1 stays 10 and does not become 7, key 2 is added with 8,
    // and the absent 99 reads as 0, together 18.
    EXPECT_EQ(DictionaryHelper::ReadInt(map, 1) + DictionaryHelper::ReadInt(map, 2) + DictionaryHelper::ReadInt(map, 99), 18);
}

TEST(Collections, AMapListKnowsTheLeastRecentElement) {
    CMapList<std::string> list;
    // Pop on an empty list does nothing, and Back then gives null, so it must be checked before it
    // is dereferenced.
    list.Pop();
    EXPECT_EQ(list.Back(), nullptr);
    for (const char* text : {"a", "b", "c"}) list.InsertToHead(text);
    EXPECT_TRUE(list.Reflesh("a"));
    // Inserting an element that is already there moves it to the head and makes no second copy: a,
    // c, b becomes c, a, b.
    list.InsertToHead("c");
    EXPECT_EQ((std::vector<std::string>(list.begin(), list.end())), (std::vector<std::string>{"c", "a", "b"}));
    // The argument refers to the text inside the very element that is removed, so Remove must not
    // read it after letting the element go.
    list.Remove(*list.Back());
    EXPECT_FALSE(list.Find("b"));
    list.InsertToHead("d");  // in the node that b has left
    EXPECT_EQ(*list.Back(), "a");
    list.Clear();
    EXPECT_EQ(list.Size(), 0);
    EXPECT_FALSE(list.Reflesh("a"));
}

TEST(MyStringUtil, AmountsAndDurations) {
    using namespace MyStringUtil;
    // Amounts are cut, not rounded: 999999 gives 999.99k, where rounding would give 1000.00k.
    // Durations move to the next unit only once it is exceeded, so 3600 seconds are still 60
    // minutes and 3601 are the first to show an hour. AutoWrap counts characters, not bytes, and
    // adds no break after a line that is exactly full.
    const std::pair<std::string, std::string> texts[] = {
        {MoneyToText(9999), "9999"}, {MoneyToText(10000), "10.00k"}, {MoneyToText(999999), "999.99k"}, {MoneyToText(1234567), "1.23m"},
        {MoneyToText(-20000), "-20000"}, {MoneyToText_Min(12345), "12.3k"}, {ShortenNumber(12345), "12k"}, {MoneyToText(10050), "10.05k"},
        {GetNumString(12349), "1.23k"}, {GetNumString(-5), "-5"}, {GetNumString(123456789), "1.23m"},
        {GetTimeStringBySec(60), "0分60秒"}, {GetTimeStringBySec(3600), "60分0秒"}, {GetTimeStringBySec(3661), "1时1分1秒"}, {GetTimeStringBySec(3661, true), "1时1分"},
        {GetTimeNumberBySec(59), "00:00:59"}, {GetTimeNumberBySec(3600), "00:60:00"}, {GetTimeNumberBySec(3601), "01:00:01"}, {GetTimeNumberBySec(3601, true), "01:00"},
        {GetShortenTimeBySec(7199), "1_H"}, {GetShortenTimeBySec(60), "60_S"}, {GetShortenTimeBySec(60, true), ""}, {GetShortenTimeBySec(0), "0_S"},
        {TurnNum(0), "零"}, {TurnNum(10), "十"}, {TurnNum(19), "十九"}, {TurnNum(25), "二十五"}, {TurnNum(101), "一百零一"}, {TurnNum(110), "一百一十"},
        {TurnNum(1001), "一千零一"}, {TurnNum(10010), "一万零一十"}, {TurnNum(10000), "一万"},
        {AutoWrap("一二三四五六", 5), "一二三四五\n六"}, {AutoWrap("一二三四五", 5), "一二三四五"}, {FilterEmoji("a猫🐱✂1"), "a猫1"},
        {MD5String("a"), "0cc175b9c0f1b6a831c399e269772661"}, {GetLastStringBySplit("a_b", '_'), "b"}};
    for (const auto& [text, expected] : texts) EXPECT_EQ(text, expected);
    EXPECT_EQ(TextToMoney("12.34k"), 12340);
    EXPECT_EQ(TextToMoney("x"), 0);
    EXPECT_TRUE(IsStrItemId("2_1"));
    // Exactly two parts are needed, and a second part of 0 is refused.
    for (const char* text : {"2_0", "2_1_3", "21", "", "_"}) EXPECT_FALSE(IsStrItemId(text)) << text;
    EXPECT_THROW(SplitString2Int("1,,2", ','), std::runtime_error);
}

TEST(MyStringUtil, PiecesOfATable) {
    using namespace MyStringUtil;
    // The second argument is a set of characters. The cut is made at whichever comes first in the
    // text, here the colon, and the rest stays whole.
    EXPECT_EQ(SplitByFirst("a:b#c", "#:"), (std::vector<std::string>{"a", "b#c"}));
    EXPECT_EQ(SplitByFirst("a", "#:"), (std::vector<std::string>{"a"}));
    // The empty piece between two separators counts as found. An index out of range gives false
    // and also overwrites the old text with an empty one.
    const struct {
        int index;
        bool found;
        std::string piece;
    } cases[] = {{0, true, "a"}, {1, true, ""}, {2, true, "c"}, {3, false, ""}, {-1, false, ""}};
    for (const auto& one : cases) {
        std::string piece = "old";
        EXPECT_EQ(TryGetSlipStrAt("a##c", one.index, piece, "#"), one.found) << one.index;
        EXPECT_EQ(piece, one.piece) << one.index;
    }
    // The third part is joined with # and the fourth is dropped; with fewer parts the call throws.
    EXPECT_EQ(LocalTaskIdFormatToServerFormat("1_22_3_4"), "1_22#3");
    EXPECT_ANY_THROW(LocalTaskIdFormatToServerFormat("1_22"));
    EXPECT_EQ(RewardList2StringList({RewardItem("1#2_1#5@2"), RewardItem("4#7")}), (std::vector<std::string>{"1#2_1#5", "4#7"}));
}
