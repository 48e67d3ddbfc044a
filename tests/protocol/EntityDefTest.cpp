/*
 * Checks the layout of entity data byte by byte, in both directions. Each value is written,
 * compared, read back and then read once more with its last byte missing, which must throw. The
 * bytes are what the server exchanges, so a changed width or order breaks the conversation.
 */
#include "protocol/EntityDef.h"

#include <gtest/gtest.h>

using namespace std::string_literals;

TEST(EntityDef, RecordsLieInTheStreamWithoutGaps) {
    const EntityDef& definitions = EntityDef::Instance();
    const struct {
        const char *type, *value;
        // A std::string because the bytes contain zeros. Counts come first, in four bytes with the
        // lowest in front, and count bytes, not letters: é has 2. In Season_Data 258 takes two
        // bytes, 2 and 1, as 1 * 256 + 2.
        std::string bytes;
    } cases[] = {
        {"Dict_Data_Int", R"({"key":"ab","value":7})", "\2\0\0\0ab\7\0\0\0"s},
        {"Dict_Data", R"({"key":"é","value":""})", "\2\0\0\0\xC3\xA9\0\0\0\0"s},
        {"AnonymousArray_210", R"(["a"])", "\1\0\0\0\1\0\0\0a"s},
        {"Season_Data", R"({"refId":"","level":0,"score":0,"isPass":1,"buyTime":0,"lvUpBuyCount":258,"taskList":[{"kind":1,"dayCount":2,"weekCount":3}],"rewardDataList":[]})",
         "\0\0\0\0\0\0\0\0\0\0\0\0\1\0\0\0\0\2\1\1\0\0\0\1\0\2\0\0\0\3\0\0\0\0\0\0\0"s},
    };
    for (const auto& [type, value, bytes] : cases) {
        ByteWriter message;
        definitions.datatypes.find(type)->second->addToStreamEx(message, Json::parse(value));
        EXPECT_EQ(message.bytes, bytes) << type;
        ByteReader stream(bytes);
        EXPECT_EQ(definitions.datatypes.find(type)->second->createFromStreamEx(stream).dump(), value);
        EXPECT_TRUE(stream.Rest().empty());
        ByteReader cut(std::string_view(bytes).substr(0, bytes.size() - 1));
        EXPECT_THROW(definitions.datatypes.find(type)->second->createFromStreamEx(cut), std::runtime_error);
    }
    // A null value is written with each field at its default, so the size is that of the empty
    // record.
    for (const auto& [type, size] : {std::pair("Money_Player_Data", 12u), {"Rank_Data", 21u}, {"Farm_Player_Data", 36u}, {"Friend_Player_Data", 46u}}) {
        ByteWriter empty;
        definitions.datatypes.find(type)->second->addToStreamEx(empty, Json());
        EXPECT_EQ(empty.bytes.size(), size) << type;
    }
    EXPECT_EQ(definitions.datatype2id.size(), 128u);
    EXPECT_EQ(definitions.id2datatypes.size(), 125u);
    // This id is present without a type; at() returns null instead of throwing.
    EXPECT_EQ(definitions.id2datatypes.at(10), nullptr);
    EXPECT_EQ(definitions.id2datatypes.at(4), definitions.datatypes.at("UINT32"));
}
