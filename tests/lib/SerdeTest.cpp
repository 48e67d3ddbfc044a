// Records as bytes: their form is what others read, and whoever reads a damaged one is told.
#include "lib/PackedValues.h"

#include <gtest/gtest.h>

#include "lib/serde/SerdeText.h"

namespace {
struct FrameStatus {
    double dt = 0;
    int fps = 0;
    double timestamp = 0;
    static constexpr auto serde = SerdeFields("FrameStatus", SerdeField("dt", &FrameStatus::dt), SerdeField("fps", &FrameStatus::fps),
                                              SerdeField("timestamp", &FrameStatus::timestamp));
    bool operator==(const FrameStatus&) const = default;
};
// FrameStatus as a program with other fields would declare it: dt and fps are gone, added is new,
// and timestamp stands elsewhere in the list. Only matching by field, not by position, can read
// it.
struct NewerStatus {
    double timestamp = 0;
    int added = 5;
    static constexpr auto serde = SerdeFields("NewerStatus", SerdeField("added", &NewerStatus::added), SerdeField("timestamp", &NewerStatus::timestamp));
};
// The fields go by the numbers 9 and 4, which cost one byte each where a named field's key costs
// eight. The bytes carry these numbers, so changing one cuts off the records already written.
struct Numbered {
    int a = 1, b = 2;
    static constexpr auto serde = SerdeFields<SerdeForm::Ids>("Numbered", SerdeField("a", &Numbered::a, 9), SerdeField("b", &Numbered::b, 4));
};
// Blue is 7 and not 1, so that writing the position in place of the value would show.
enum class Colour { Red, Blue = 7 };
// Has a member for each kind of value under test. The members again and same repeat name and list
// to make the writer refer back, while none and nothing stay empty.
struct Everything {
    bool yes = false;
    std::int8_t small = 0;
    std::uint64_t large = 0;
    float half = 0;
    Colour colour{};
    std::string name, again;
    std::vector<Rgba5551> pixels;
    Numbered numbered;
    std::unordered_map<int, std::string> names;
    RingBuffer<FrameStatus> frames;
    std::shared_ptr<std::list<int>> list, same, none;
    SerdeObject object, nothing;
    // A new member has to be listed here as well, or the round trip doesn't carry it.
    static constexpr auto serde = SerdeFields(
        "Everything", SerdeField("yes", &Everything::yes), SerdeField("small", &Everything::small), SerdeField("large", &Everything::large),
        SerdeField("half", &Everything::half), SerdeField("colour", &Everything::colour), SerdeField("name", &Everything::name),
        SerdeField("again", &Everything::again), SerdeField("pixels", &Everything::pixels), SerdeField("numbered", &Everything::numbered),
        SerdeField("names", &Everything::names),
        SerdeField("frames", &Everything::frames), SerdeField("list", &Everything::list), SerdeField("same", &Everything::same),
        SerdeField("none", &Everything::none), SerdeField("object", &Everything::object), SerdeField("nothing", &Everything::nothing));
};
// The braces fill the members in the order Everything declares them, so a member moved or put in
// between shifts all that follow.
Everything Full() {
    Everything full{true, -3, ~0ull, 0.5f, Colour::Blue, "鱼饼干 🐟", "鱼饼干 🐟", {{1}, {65535}}, {3, 4}, {{4, "four"}, {5, ""}}, RingBuffer<FrameStatus>(3), {}, {}, {}, {}, {}};
    // Three places take five records, so those with fps 2, 3 and 4 remain and frames[0] is the one
    // with 2.
    for (int i = 0; i < 5; ++i) full.frames.PushBack({0.1, i, 2});
    full.list = full.same = std::make_shared<std::list<int>>(std::list{1, 2, 3});
    full.object = SerdeObject(std::make_shared<std::vector<FrameStatus>>(2, FrameStatus{1, 2, 3}));
    return full;
}

// Writes the value into a new buffer and spells out its bytes, high half first. It stops at
// offset, because the buffer may have grown larger than what was written.
template <class T>
std::string Hex(const T& value) {
    SerdeBuffer buffer;
    BinarySerdeSupport().Ser(value, buffer);
    std::string hex;
    for (const std::uint8_t byte : buffer.At(0, buffer.offset)) hex += "0123456789abcdef"[byte >> 4], hex += "0123456789abcdef"[byte & 15];
    return hex;
}
}  // namespace

TEST(Serde, EveryTypeComesBack) {
    SerdeBuffer buffer;
    BinarySerdeSupport().Ser(Full(), buffer);
    const std::int32_t end = buffer.offset;
    buffer.offset = 0;
    Everything read;
    // Filled beforehand, so that a null in the bytes has to replace it and can't pass by merely
    // being skipped.
    read.none = std::make_shared<std::list<int>>();
    BinarySerdeSupport().De(read, buffer);
    const Everything full = Full();
    EXPECT_EQ(buffer.offset, end);
    EXPECT_EQ(std::tie(read.yes, read.small, read.large, read.half, read.colour, read.name, read.again, read.numbered.b, read.names),
              std::tie(full.yes, full.small, full.large, full.half, full.colour, full.name, full.again, full.numbered.b, full.names));
    ASSERT_EQ(read.pixels.size(), 2u);
    EXPECT_EQ(read.pixels[1].data, 65535);
    ASSERT_EQ(read.frames.Count(), 3);
    EXPECT_EQ(read.frames[0], (FrameStatus{0.1, 2, 2}));
    EXPECT_EQ(*read.list, *full.list);
    EXPECT_EQ(read.list, read.same) << "it was one list";
    EXPECT_EQ(read.none, nullptr);
    ASSERT_TRUE(read.object.As<std::vector<FrameStatus>>());
    EXPECT_EQ(read.object.As<std::vector<FrameStatus>>()->at(1), (FrameStatus{1, 2, 3}));
    // The object carries its type along with its content, so asking for another element type gives
    // null.
    EXPECT_FALSE(read.object.As<std::vector<int>>());
}

TEST(Serde, HasTheFormThatReportsAreReadIn) {
    // The record starts with its whole length, 0x40 or 64, and its count of 3 fields. Each field
    // then has an eight byte key and its offset from the start: 8 + 3 * 12 = 44 is 0x2c for dt,
    // then 52 for fps and 56 for timestamp, whose 8 bytes end at 64.
    EXPECT_EQ(Hex(FrameStatus{0.5, 60, 2}), "4000000003000000" "10320000000000002c000000" "695219000000000034000000" "fc2b4d2f8797240038000000"
                                            "000000000000e03f" "3c000000" "0000000000000040");
    // A marker of 1, the length in characters, then two bytes for each character, low byte first.
    EXPECT_EQ(Hex(std::string("ab")), "01000000" "02000000" "61006200");
    // The first string takes 4 + 4 + 2 = 10 bytes. The second is the same, so in place of a marker
    // it has -10, the way back from there to the first one's start.
    EXPECT_EQ(Hex(std::make_pair(std::string("a"), std::string("a"))), "01000000" "01000000" "6100" "f6ffffff") << "the second leads back";
    EXPECT_EQ(Hex(std::shared_ptr<std::string>()), "00000000");
    EXPECT_EQ(Hex(std::unordered_map<int, int>{{1, 2}}), "01000000" "01000000" "01000000" "02000000");
    EXPECT_EQ(Hex(SerdeObject()), "0c000000" "0000000000000000");
    // With numbers for names an entry takes 1 + 4 bytes, so the values begin at 8 + 2 * 5 = 18,
    // which is 0x12, and the record ends at 26, which is 0x1a.
    EXPECT_EQ(Hex(Numbered{3, 4}), "1a000000" "02000000" "0912000000" "0416000000" "03000000" "04000000");
    EXPECT_EQ(Hex(V2Byte{{1}, {255}}), "01ff");
    EXPECT_EQ(Hex(Colour::Blue), "0700000000000000");
    EXPECT_EQ(Hex(SerdeObject(std::make_shared<std::list<int>>())).size() / 2, 4u + 41 + 8) << "a definition and its argument";
}

TEST(Serde, OlderAndNewerProgramsUnderstandEachOther) {
    SerdeBuffer buffer;
    // The 77 behind the record is found only if the reader goes on from the record's end, past the
    // fields it doesn't know. The member added isn't in the bytes and keeps its 5.
    BinarySerdeSupport().Ser(std::make_pair(FrameStatus{0.5, 60, 2}, 77), buffer);
    buffer.offset = 0;
    std::pair<NewerStatus, int> read;
    BinarySerdeSupport().De(read, buffer);
    EXPECT_EQ(std::tie(read.first.added, read.first.timestamp, read.second), std::make_tuple(5, 2.0, 77));
}

TEST(Serde, DamagedBytesAreRefusedOrReadButNeverTrusted) {
    SerdeBuffer whole;
    BinarySerdeSupport().Ser(Full(), whole);
    int refused = 0;
    // Reads into a target that already holds something. A refusal must leave that target as it was
    // and put the buffer back to where reading began, so De can't fill the target bit by bit.
    const auto read = [&](std::vector<std::uint8_t> bytes) {
        SerdeBuffer buffer{std::make_shared<std::vector<std::uint8_t>>(std::move(bytes))};
        Everything target;
        target.name = "before";
        try {
            BinarySerdeSupport().De(target, buffer);
        } catch (const std::exception&) {
            ++refused;
            EXPECT_EQ(target.name, "before");
            EXPECT_EQ(buffer.offset, 0);
        }
    };
    const std::vector<std::uint8_t> bytes(whole.bytes->begin(), whole.bytes->begin() + whole.offset);
    for (std::size_t i = 0; i < bytes.size(); ++i) {
        read({bytes.begin(), bytes.begin() + static_cast<std::ptrdiff_t>(i)});
        // The masks turn the lowest bit, all but the highest, the highest alone, and all eight.
        for (const int damage : {1, 0x7F, 0x80, 0xFF}) {
            auto damaged = bytes;
            damaged[i] ^= static_cast<std::uint8_t>(damage);
            read(std::move(damaged));
        }
    }
    // A changed byte may still make a readable record, such as another number, so only the
    // shortened copies are sure to be refused: one for each length from 0 to size - 1.
    EXPECT_GE(refused, static_cast<int>(bytes.size())) << "each that was cut short";
}

TEST(Serde, BuffersGrowAndKeepWhatLiesInThem) {
    // An empty buffer gets just what is asked, a growing one at least 4096 or twice the need: 5000
    // makes 10000. Twice 1200000000 would pass the range of int32, so the largest size is taken
    // instead, and a need beyond even that throws.
    for (const auto& [size, len, grown] : {std::tuple{0, 4, 4}, {4, 12, 4096}, {4096, 5000, 10000}, {10000, 5000, 10000}, {4096, 1'200'000'000, 0x7FFFFFC7}})
        EXPECT_EQ(SerdeBuffer::Grown(size, len), grown) << len;
    EXPECT_THROW(SerdeBuffer::Grown(0x7FFFFFC7, 0x7FFFFFFF), std::length_error);
    SerdeBuffer buffer;
    BinarySerdeSupport().Ser(1, buffer);
    SerdeBufferSlice slice(buffer);
    BinarySerdeSupport().Ser(std::string("in between"), buffer);
    slice.UpdateLen(buffer);
    // These 20000 bytes make the buffer grow after the slice was closed, and the slice must still
    // find its text.
    BinarySerdeSupport().Ser(std::vector<int>(5000), buffer);
    std::string read;
    SerdeBuffer from = slice.ToBuffer();
    BinarySerdeSupport().De(read, from);
    EXPECT_EQ(read, "in between");
}

TEST(SerdeBufferStream, IsAFileInMemory) {
    SerdeBufferStream stream;
    const std::vector<std::uint8_t> ten{0, 1, 2, 3, 4, 5, 6, 7, 8, 9};
    std::vector<std::uint8_t> read(100);
    stream.Write(ten);
    EXPECT_EQ(stream.Read(read), 0);
    // After the write the position is at the end, where there is nothing to read, yet seeking
    // there is refused. Seeking -7 from a length of 10 gives 3.
    EXPECT_THROW(stream.Seek(0, SerdeBufferStream::Origin::End), std::out_of_range);
    EXPECT_EQ(stream.Seek(-7, SerdeBufferStream::Origin::End), 3);
    // Overwrites the byte at 3, so the length stays 10 and the six bytes from 4 to 9 are left to
    // read.
    stream.Write(std::vector<std::uint8_t>{33});
    EXPECT_EQ(stream.Length(), 10);
    EXPECT_EQ(stream.Read(read), 6);
    EXPECT_EQ(read[0], 4);
    // Shortening doesn't move the position, which now lies beyond the end, and reading there gives
    // nothing.
    stream.SetLength(3);
    EXPECT_EQ(stream.pos, 10);
    EXPECT_EQ(stream.Read(read), 0);
}

TEST(HexText, KnowsWhatIsNone) {
    SerdeBuffer buffer;
    HexText::WriteNumberAsHexSeq(255, buffer, 4);
    // The fifth digit has no partner and is dropped, so this adds two bytes to the four characters
    // "00ff". The text therefore starts at offset 6.
    HexText::DecodeAsHexSeq("0aFf1", buffer);
    // Read back as 7f, fffffffe, true and 7g: 127, -2, true, and a digit that is none.
    HexText::WriteStringAsUtf8("7ffffffffetrue7g", buffer);
    SerdeBufferSlice all;
    all.UpdateLen(buffer);
    EXPECT_EQ(HexText::EncodeAsHexSeq(all).substr(0, 12), "303066660aff");
    buffer.offset = 6;
    Utf8SerdeSupport text;
    EXPECT_EQ(text.ReadByte(buffer), 127);
    EXPECT_EQ(text.ReadI32(buffer), -2);
    EXPECT_TRUE(text.ReadBool(buffer));
    EXPECT_THROW(text.ReadByte(buffer), std::invalid_argument);
}

TEST(PackedValues, RoundAsTheyAreKept) {
    // Values are held within -1 and 1, scaled by 127 and rounded down: 63.5 becomes 63, and -63.5
    // becomes -64, kept as 256 - 64 = 192.
    for (const auto& [value, stored] : {std::pair{-2.0f, 129}, {-0.5f, 192}, {0.5f, 63}, {2.0f, 127}}) {
        NormByte byte;
        byte.SetSigned(value);
        EXPECT_EQ(byte.Value, stored);
    }
    Rgba5551 colour{1};
    // Five bits hold 128 * 31 / 255 as 15, which comes back as 123. The last bit was set before
    // and stays, though the fourth byte given is 0.
    colour.SetC32({128, 255, 0, 0});
    EXPECT_EQ(colour.c32(), (std::array<std::uint8_t, 4>{123, 255, 0, 255}));
    // Only the low five bits of 40 fit, which leaves 8, and the neighbouring bits must not change.
    colour.SetBits(Rgba5551::R, 40);
    EXPECT_EQ(colour.data, 8 << 11 | 31 << 6 | 1);
}
