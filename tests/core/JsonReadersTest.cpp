/*
 * Checks how the JSON readers turn the fields of a parsed row into numbers, texts, lists, prices,
 * dates and rewards. Readers such as readInt and readPrice give a default for an absent field and
 * convert one that fits, even from another JSON type, while a present value that does not fit
 * throws. The helpers for server lists are more lenient: they pass over damaged entries, and
 * unreadable text becomes a null Json.
 */
#include "core/JsonReaders.h"

#include <gtest/gtest.h>

#include "core/CurrencyUnit.h"
#include "core/DateUtils.h"
#include "core/ItemType.h"
#include "game/items/RewardItem.h"
#include "lib/Log.h"

using namespace MyJsonUtils;

TEST(JsonReaders, AbsentFieldsGiveDefaultsAndFittingOnesTheirValue) {
    const Json row = Json::parse(R"({"text":"12","whole":3.0,"half":3.5,"yes":true,"nothing":null,"list":"1,2,3","hole":"1,,2","empty":"",
        "array":[1,"2"],"object":{},"big":9007199254740993,"id":"gift_3-x-y","one":1,"two":2})");
    EXPECT_EQ(readInt(Json(), "a", 7), 7);
    EXPECT_EQ(readInt(row, "text"), 12);
    EXPECT_EQ(readInt(row, "whole"), 3);
    // This is 2^53 + 1, which a double cannot hold, so the test fails if the value passes through
    // floating point on its way.
    EXPECT_EQ(readLong(row, "big"), 9007199254740993);
    EXPECT_EQ(readString(row, "one"), "1");
    EXPECT_EQ(readString(row, "yes"), "True");
    EXPECT_EQ(readString(row, "absent"), "");
    EXPECT_EQ(readFloat(row, "half"), 3.5f);
    EXPECT_EQ(readNumberList(row, "list"), (std::vector{1, 2, 3}));
    EXPECT_TRUE(readNumberList(row, "empty").empty());
    EXPECT_EQ(ReadIntList(row, "array"), (std::vector{1, 2}));
    EXPECT_TRUE(readJsonArray(row, "absent").isArray());
    // An absent field gives an empty array but a field of another type gives null, so a caller can
    // tell the two apart.
    EXPECT_TRUE(readJsonArray(row, "object").isNull());
    EXPECT_TRUE(readBool(row, "one"));
    // The id ends at the first hyphen: "gift_3-x-y" gives "gift_3".
    EXPECT_EQ(CommonUtils::ReadProductId(row, "id"), "gift_3");
    EXPECT_EQ(CommonUtils::readStringFormatInt(row, "empty"), 0);
}

TEST(JsonReaders, AMalformedPresentValueThrows) {
    const Json row = Json::parse(R"({"half":3.5,"yes":true,"nothing":null,"object":{},"word":"a","hole":"1,,2","large":4294967296,"mixed":[1]})");
    // A null that is present counts as malformed, not as absent. 3.5 would lose its fraction, and
    // 4294967296 is 2^32, too large for a 32-bit int.
    for (const char* key : {"half", "yes", "nothing", "object", "word", "large"}) EXPECT_THROW(readInt(row, key), std::runtime_error) << key;
    EXPECT_THROW(readNumberList(row, "hole"), std::runtime_error);
    EXPECT_THROW(ReadStringList(row, "mixed"), std::runtime_error);
}

TEST(JsonReaders, PricesDatesAndRewards) {
    const Json row = Json::parse(R"({"price":{"priceType":2,"num":"30"},"date":"2021,5,1,8,30,0","short":"2021,5,1",
        "rewards":["1#2_1#5@0.5","4#205","4#205#3","5#7#9","6#12"],"broken":["1#2_1"]})");
    EXPECT_EQ(readPrice(row, "price"), (CurrencyUnit{CurrencyKind::Crystal, 30}));
    EXPECT_EQ(readPrice(row, "absent"), CurrencyUnit());
    EXPECT_EQ(DateUtils::getFormatTime(readDateTime(row, "date")), "2021-05-01 08:30:00");
    EXPECT_ANY_THROW(readDateTime(row, "short"));
    const std::vector<RewardItem> rewards = ReadRewardItemList(row, "rewards");
    EXPECT_EQ(RewardItemListToJsonArray(rewards).dump(), R"(["1#2_1#5","4#205","4#205#3","",""])");
    EXPECT_EQ(rewards[0].rewardItemWeight, 0.5f);
    // The 9 of "5#7#9" is not taken as a count; this type stays at 1.
    EXPECT_EQ(rewards[3].rewardItemNum, 1);
    EXPECT_EQ(rewards[4].rewardItemID, "12");
    EXPECT_THROW(ReadRewardItemList(row, "broken"), std::runtime_error);
    EXPECT_THROW(ReadRewardItem(row, "absent"), std::runtime_error);
}

TEST(JsonReaders, ListsOfTheServer) {
    auto items = GetItemFromServerItemData(Json::parse(R"(["2_1#5","7_10#3","2_2#0"])"));
    EXPECT_EQ(items[ItemType::Material]["7_10"], 3);
    EXPECT_EQ(GetServerJsonArrayFromItem(items[ItemType::Money]).dump(), R"(["2_1#5"])");
    // The entry without a count and the null are passed over, and the later of the two 2_1 entries
    // wins.
    const auto damaged = GetItemFromServerItemData(Json::parse(R"(["2_1#5","7_10","2_1#6",null,"3_1#2"])"));
    EXPECT_EQ(damaged.At(ItemType::Money).At("2_1"), 6);
    EXPECT_EQ(damaged.At(ItemType::Collection).At("3_1"), 2);
    // Here the first entry of a repeated key wins, the opposite of the item list above.
    EXPECT_EQ(GetDictFromServerJsonArray(Json::parse(R"(["1_5","1_6"])")).At(1), 5);
    // "3_5" is the range 3, 4, 5. The single 4 is already in it and is not repeated, and the
    // backward range "8_7" adds nothing.
    EXPECT_EQ(SpecialLoadCatsPool(Json::parse(R"(["3_5","4","9","8_7"])")), (std::vector{3, 4, 5, 9}));
    // Valid JSON that is not an object is turned away just like text that is cut off.
    EXPECT_TRUE(stringToJson("[1]").isNull());
    EXPECT_TRUE(stringToJson("{\"a\":").isNull());
    EXPECT_EQ(JsonTree(R"({"a":1,"b":{"c":2}})"), "{\n\t\"a\":1,\n\t\"b\":{\n\t\t\"c\":2\n\t}\n}");
}
