/*
 * Checks that parsing and dumping give back the same text, whole numbers beyond a double's 53 bits
 * included, and that damaged text is refused.
 */
#include "lib/Json.h"

#include <gtest/gtest.h>

TEST(Json, KeepsNumbersOrderAndText) {
    const std::string text = R"({"z":-9007199254740993,"a":18446744073709551615,"list":[1,2.5,null,true],"名":"猫\n\"咪\""})";
    Json value = Json::parse(text);
    EXPECT_EQ(value.dump(), text);
    EXPECT_TRUE(value.erase("a"));
    value.set("later", 1);
    EXPECT_EQ(value.members().back().key, "later");
    EXPECT_TRUE(value["absent"]["deeper"].isNull());
}

TEST(Json, RefusesDamage) {
    for (const char* text : {"", "{", "[1,]", "{\"a\" 1}", "01", "1 2", "\"\\ud800\"", "nul", "\"a"}) EXPECT_THROW(Json::parse(text), Json::ParseError) << text;
    // So many open brackets must end in an error, not in an exhausted stack.
    EXPECT_THROW(Json::parse(std::string(100000, '[')), Json::ParseError);
}
