#include "core/JsonReaders.h"

#include <gtest/gtest.h>

#include "lib/Log.h"

using namespace MyJsonUtils;

TEST(JsonReaders, AbsentFieldsGiveDefaultsAndFittingOnesTheirValue) {
    const Json row = Json::parse(R"({"text":"12","whole":3.0,"half":3.5,"yes":true,"nothing":null,"list":"1,2,3","hole":"1,,2","empty":"",
        "array":[1,"2"],"object":{},"big":9007199254740993,"id":"gift_3-x-y","one":1,"two":2})");
    EXPECT_EQ(readInt(Json(), "a", 7), 7);
    EXPECT_EQ(readInt(row, "text"), 12);
    EXPECT_EQ(readInt(row, "whole"), 3);
    EXPECT_EQ(readLong(row, "big"), 9007199254740993);
    EXPECT_EQ(readString(row, "one"), "1");
    EXPECT_EQ(readString(row, "yes"), "True");
    EXPECT_EQ(readString(row, "absent"), "");
    EXPECT_EQ(readFloat(row, "half"), 3.5f);
    EXPECT_EQ(readNumberList(row, "list"), (std::vector{1, 2, 3}));
    EXPECT_TRUE(readNumberList(row, "empty").empty());
    EXPECT_EQ(ReadIntList(row, "array"), (std::vector{1, 2}));
    EXPECT_TRUE(readJsonArray(row, "absent").isArray());
    EXPECT_TRUE(readJsonArray(row, "object").isNull());
    EXPECT_TRUE(readBool(row, "one"));
    EXPECT_EQ(CommonUtils::ReadProductId(row, "id"), "gift_3");
    EXPECT_EQ(CommonUtils::readStringFormatInt(row, "empty"), 0);
}

TEST(JsonReaders, AMalformedPresentValueThrows) {
    const Json row = Json::parse(R"({"half":3.5,"yes":true,"nothing":null,"object":{},"word":"a","hole":"1,,2","large":4294967296,"mixed":[1]})");
    for (const char* key : {"half", "yes", "nothing", "object", "word", "large"}) EXPECT_THROW(readInt(row, key), std::runtime_error) << key;
    EXPECT_THROW(readNumberList(row, "hole"), std::runtime_error);
    EXPECT_THROW(ReadStringList(row, "mixed"), std::runtime_error);
}
