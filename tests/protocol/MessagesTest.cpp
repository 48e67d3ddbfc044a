/*
 * Pins down how messages travel: JSON is turned into protobuf bytes by the message's name or
 * number, a blob puts the number in front, and a batch strings several numbered entries together.
 * Encoding is strict about unknown fields and wrong types, while decoding fills in the fields that
 * are absent. Damage has to end in an exception, an empty result or a skipped entry, depending on
 * the level at which it is met.
 */
#include <gtest/gtest.h>

#include <random>

#include "lib/Log.h"
#include "net/MyProtoBufDataUtils.h"
#include "protocol/Messages.h"

using namespace std::string_literals;
using namespace MyProtoBufDataUtils;

namespace {
std::string Int(std::int32_t n) { return {reinterpret_cast<const char*>(&n), sizeof n}; }
// One entry of a batch: number, length, bytes. The length lets a reader step over an entry that it
// can't decode.
std::string Entry(int number, const std::string& bytes) { return Int(number) + Int(static_cast<int>(bytes.size())) + bytes; }
const std::string kLinks = "ProtoBufData.CommonMessagePreData";
}  // namespace

TEST(Messages, WritesTheBytesThatTheServerReads) {
    // 2602 is 20 * 128 + 42, so it is written as AA, which is 42 with the continuation bit, and
    // 14, which is 20. A -1 takes ten bytes because it is extended to 64 bits. Zeros and empty
    // lists are left out. The literals are split before the a, which would otherwise be read as
    // part of the hex escape.
    const struct {
        std::string name, json, bytes;
    } cases[] = {
        {Messages::NameOf(26020), R"({"type":2602,"key":7,"id":"a"})",
         "\x08\xAA\x14\x10\x07\x1A\x01"
         "a"},
        {Messages::NameOf(26020), R"({"id":"a","key":"7","type":2602.0})",
         "\x08\xAA\x14\x10\x07\x1A\x01"
         "a"},
        {Messages::NameOf(26020), R"({"type":-1,"key":0})", "\x08\xFF\xFF\xFF\xFF\xFF\xFF\xFF\xFF\xFF\x01"},
        {Messages::NameOf(10000000), R"({"resendMsgList":[]})", ""},
        {kLinks, R"({"successMessageList":[3,300],"finishMessageList":[1]})", "\x0A\x03\x03\xAC\x02\x1A\x01\x01"},
    };
    for (const auto& c : cases) EXPECT_EQ(Messages::Instance().Encode(c.name, Json::parse(c.json)), c.bytes) << c.json;
}

TEST(Messages, ShowsEveryFieldToTheGame) {
    // Encodes and decodes again, so the checks see what a message looks like after the journey.
    const auto there = [](int number, const char* json) {
        return Messages::Instance().Decode(number, Messages::Instance().Encode(number, Json::parse(json)));
    };
    EXPECT_EQ(there(26031, "{}").dump(), R"({"type":0,"key":0,"state":0,"dataList":[]})");
    // 64-bit numbers come back as text: this one is -(2^53 + 1), which a double cannot hold.
    EXPECT_EQ(there(28011, R"({"idList":[5,"-9007199254740993"]})")["idList"].dump(), R"(["5","-9007199254740993"])");
    EXPECT_EQ(there(51011, R"({"mood":0.1})")["mood"].dump(), "0.1");
    EXPECT_EQ(there(56011, R"({"barterHis":{"b":"1","a":""}})")["barterHis"].dump(), R"({"b":"1","a":""})");
    // Both spellings of the field are accepted, and reading yields only the one without the
    // underscore.
    for (const char* page :
         {R"({"data":{"hotelEventPD":{"poolCount_Day":["x"]}}})", R"({"data":{"hotelEventPD":{"poolCountDay":["x"]}}})"})
        EXPECT_EQ(there(10000004, page)["data"]["hotelEventPD"]["poolCountDay"].dump(), R"(["x"])");
}

TEST(Messages, RefusesWhatDoesNotFit) {
    // In turn: an unknown field, letters for a number, a fraction, 2^31, which is one too many for
    // 32 bits, a boolean, a number for a text, and a list in place of the object.
    for (const char* json : {R"({"typo":1})", R"({"type":"x"})", R"({"type":1.5})", R"({"type":2147483648})", R"({"type":true})",
                             R"({"id":5})", "[]"})
        EXPECT_THROW(Messages::Instance().Encode(26020, Json::parse(json)), std::runtime_error) << json;
    EXPECT_THROW(Messages::Instance().Encode(5050, Json::object()), std::runtime_error);
    // A tag without its value, a text of five bytes with only one there, a wire type that isn't
    // supported, and a number that never ends.
    for (const std::string& bytes : {"\x08"s,
                                     "\x1A\x05"
                                     "a"s,
                                     "\x0B"s, std::string(11, '\xFF')})
        EXPECT_THROW(Messages::Instance().Decode(26020, bytes), std::runtime_error);
}

TEST(Messages, BlobsCarryTheNumber) {
    const IMessage request = StringToIMessageWithName(R"({"type":2602})", Messages::NameOf(26020));
    // 26020 is 0x65A4, written as four bytes with the lowest first.
    EXPECT_EQ(IMessageSerializeToSend(request), "\xA4\x65\0\0\x08\xAA\x14"s);
    EXPECT_EQ(IMessageSerializeToSend(std::nullopt), "");
    // The number alone makes no message; at least one byte has to follow it.
    EXPECT_FALSE(IMessageDeserializeFromSend(Int(26021)));
    const auto reply = IMessageDeserializeFromSend(Int(26021) + "\x10\x09");
    ASSERT_TRUE(reply);
    EXPECT_EQ(reply->className, "ProtoBufData.ProtocolType_26021");
    EXPECT_EQ(reply->json["key"].i32(), 9);
    // Base64 for the bytes 10 09, the same body as above but without the number, so the name has
    // to be given.
    EXPECT_EQ(IMessageDeserializeFromBase64("EAk=", reply->className).json, reply->json);
    EXPECT_EQ(ProtoBufDataManager::Instance().GetProtoBufClassID("ProtoBufData.ProtocolType_10000001"), 10000001);
    EXPECT_THROW(ProtoBufDataManager::Instance().GetProtoBufClassID(kLinks), std::runtime_error);
}

TEST(Messages, ABatchLosesOnlyWhatCannotBeRead) {
    const std::string first = Entry(26021, "\x10\x01"), last = Entry(26031, "\x10\x02");
    const auto keys = [](const std::string& blob) {
        const auto messages = IMessageListDeserializeFromSend(blob);
        std::string text = messages ? "" : "none";
        if (messages)
            for (const IMessage& m : *messages) text += m.json["key"].dump();
        return text;
    };
    // A batch starts with a 1 and the number of its entries. None at all is still a batch, unlike
    // a blob that ends before the count.
    EXPECT_EQ(keys(Int(1) + Int(0)), "");
    EXPECT_EQ(keys(Int(1) + Int(2) + first + last), "12");
    // An unknown number or a damaged body costs just that entry, since its length is intact. Where
    // the count or a length doesn't agree with the bytes, as in the last three checks, the whole
    // batch is refused.
    EXPECT_EQ(keys(Int(1) + Int(3) + first + Entry(99, "secret") + last), "12");
    EXPECT_EQ(keys(Int(1) + Int(3) + first + Entry(26021, "\x10") + last), "12");
    EXPECT_EQ(keys(Int(1)), "none");
    EXPECT_EQ(keys(Int(1) + Int(3) + first + last), "none");
    EXPECT_EQ(keys(Int(1) + Int(-1) + first), "none");
    EXPECT_EQ(keys(Int(1) + Int(1) + Int(26021) + Int(-8)), "none");
}

// Whatever arrives is read or refused, what was read can be written again, and the log tells nothing of it.
TEST(Messages, SurvivesDamage) {
    const auto encode = [](int number, const char* json) {
        return Entry(number, Messages::Instance().Encode(number, Json::parse(json)));
    };
    // The word secret stands in texts, lists and map keys, so that the search of the log at the
    // end covers each of them.
    const std::string batch = Int(1) + Int(4) + encode(28011, R"({"type":2801,"key":3,"idList":[1,2,-3]})") +
                              encode(10000004, R"({"msgPD":"secret","data":{"hotelEventPD":{"poolCountDay":["secret"]}}})") +
                              encode(56011, R"({"barterHis":{"secret":"secret"}})") + encode(51011, R"({"mood":0.5})");
    // The fixed seed repeats the same damage in each run, so a failure can be reproduced.
    std::mt19937 random(7);
    int read = 0;
    testing::internal::CaptureStderr();
    for (int round = 0; round < 20000; ++round) {
        // Three rounds in four keep the full length, the others are cut somewhere. Then up to
        // three bytes are overwritten.
        std::string blob = batch.substr(0, random() % 4 ? batch.size() : random() % batch.size());
        for (auto n = random() % 4; n-- && !blob.empty();) blob[random() % blob.size()] = static_cast<char>(random());
        const auto messages = IMessageListDeserializeFromSend(blob);
        if (!messages) continue;
        for (const IMessage& message : *messages) EXPECT_NO_THROW(IMessageSerialize(message));
        read += !messages->empty();
    }
    const std::string log = testing::internal::GetCapturedStderr();
    // Guards the test itself: if nearly every blob were refused, writing again would hardly be
    // tried.
    EXPECT_GT(read, 1000);
    EXPECT_NE(log.find("damaged bytes"), std::string::npos);
    EXPECT_EQ(log.find("secret"), std::string::npos);
}
