/*
 * Writes archives in memory and reads them back with ZipArchive itself and with the separate Zip
 * reader, so that a mistake shared by writing and reading still shows. Damage is made by changing
 * single bytes at known places of a good archive.
 */
#include "lib/ZipArchive.h"

#include <gtest/gtest.h>

#include "lib/Zip.h"

namespace {
// Puts the text into a buffer of its own and takes the slice from its start to what was written.
ZipArchive::ZipFile File(const std::string& name, const std::string& content, bool compress) {
    SerdeBuffer buffer;
    SerdeBufferSlice slice;
    std::ranges::copy(content, buffer.Put(static_cast<std::int32_t>(content.size())).begin());
    slice.UpdateLen(buffer);
    return {name, slice, compress};
}
}  // namespace

TEST(ZipArchive, IsReadByOthersAndByItself) {
    const std::string small = *ZipArchive::Write({File("a.txt", "abc", false)}, "");
    // Local header 30 + 5 for the name, 3 of content, directory entry 46 + 5, end record 22:
    // together 111.
    EXPECT_EQ(small.size(), 111u);
    // The checksum of "abc", low byte first, at its place in the local header.
    EXPECT_EQ(small.substr(14, 4), "\xC2\x41\x24\x35");
    std::vector<float> progress;
    CancelTokenSource source;
    source.onProgressUpdate = [&](float part) { progress.push_back(part); };
    const std::string large(20000, 'x'), archive = *ZipArchive::Write({File("猫/1", large, true), File("b", "b", false), File("c", "c", true), File("d", "d", true)}, "a report", source);
    // Four entries share the first 0.9, so each adds 0.225, however large it is. The last tenth
    // comes with the end.
    EXPECT_EQ(progress, (std::vector<float>{0, 0, 0.225f, 0.45f, 0.9f * 0.75f, 0.9f, 1}));
    EXPECT_LT(archive.size(), 1000u);
    EXPECT_TRUE(archive.ends_with("a report"));
    EXPECT_EQ(Zip(archive).Read("猫/1"), large);
    const auto files = ZipArchive::Read(archive);
    ASSERT_EQ(files.size(), 4u);
    EXPECT_EQ(files[0].name, "猫/1");
    EXPECT_TRUE(std::ranges::equal(files[0].content.View(), large));
    EXPECT_EQ(files[3].content.View()[0], 'd');
    source.Cancel();
    EXPECT_FALSE(ZipArchive::Write({File("a", "a", true)}, "", source));
}

TEST(ZipArchive, SaysWhatIsWrong) {
    const std::string good = *ZipArchive::Write({File("a.txt", std::string(100, 'a'), true)}, "");
    // Gives a copy with one byte replaced, so the cases stay independent of each other.
    const auto changed = [&good](std::size_t place, char byte) {
        std::string bytes = good;
        bytes[place] = byte;
        return bytes;
    };
    // The places lie in the first local header: 0 signature, 6 flags, 8 method, 14 checksum, 24
    // the third byte of the unpacked size, where an 'x' claims more than seven million bytes for
    // 100.
    for (const auto& [bytes, message] : {std::pair{std::string(100, 'x'), "end header not found"}, {changed(0, 'x'), "Invalid LocalFileHeader!"}, {changed(8, 12), "Compression method not supported"},
                                         {changed(6, 8), "Zip lhs not supported"}, {changed(14, 'x'), "crc32 mismatch"}, {changed(24, 'x'), "can't be so large"}})
        try {
            ZipArchive::Read(bytes);
            ADD_FAILURE() << message;
        } catch (const std::runtime_error& error) {
            EXPECT_NE(std::string(error.what()).find(message), std::string::npos) << error.what();
        }
    // Shorter than the 22 bytes of an end record, it counts as an archive without entries, not as
    // an error.
    EXPECT_TRUE(ZipArchive::Read("too short").empty());
}

TEST(ZipArchive, GivesAnEntryAnotherContent) {
    const auto text = [](const ZipArchive::ZipFile& file) { return std::string(file.content.View().begin(), file.content.View().end()); };
    std::string archive = *ZipArchive::Write({File("A", "one", false), File("B", std::string(500, 'b'), true), File("C", "three", true)}, "a report");
    const std::string before = archive;
    ZipArchive::UpdateFile(archive, File("A", "one", false));
    EXPECT_EQ(archive, before);
    ZipArchive::UpdateFile(archive, File("A", "two", false));
    EXPECT_EQ(archive.size(), before.size());
    EXPECT_EQ(ZipArchive::Names(archive), (std::vector<std::string>{"A", "B", "C"}));
    // The new content doesn't fit the old place. In the directory the last entry, C, moves up to
    // where A was, and A is added at the end; LoadFile counts in that order, so 0 is now C.
    ZipArchive::UpdateFile(archive, File("A", "longer", false));
    EXPECT_EQ(ZipArchive::Names(archive), (std::vector<std::string>{"C", "B", "A"}));
    EXPECT_EQ(text(ZipArchive::LoadFile(archive, 0)), "three");
    ZipArchive::UpdateFile(archive, File("C", "3", true));
    ZipArchive::UpdateFile(archive, File("D", "new", true));
    EXPECT_TRUE(archive.ends_with("a report"));
    // The entries have moved by now, so another reader finds them only if each offset in the
    // directory was corrected.
    const Zip others(archive);
    for (const auto& [name, content] : {std::pair("A", std::string("longer")), {"B", std::string(500, 'b')}, {"C", "3"}, {"D", "new"}}) EXPECT_EQ(others.Read(name), content) << name;
    std::vector<std::string> order;
    // Read goes by place in the file, not by directory: A was put behind C, then C behind A, then
    // D.
    for (const auto& file : ZipArchive::Read(archive)) order.push_back(file.name);
    EXPECT_EQ(order, (std::vector<std::string>{"B", "A", "C", "D"})) << "as they lie";
    for (std::size_t i = 0; i < archive.size(); ++i) {  // whatever is damaged ends in an error, or is read all the same
        std::string damaged = archive;
        damaged[i] = static_cast<char>(~damaged[i]);
        try {
            ZipArchive::UpdateFile(damaged, File("B", "other", true));
        } catch (const std::exception&) {
        }
    }
}
