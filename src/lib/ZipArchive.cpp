/*
 * Writes, reads and changes zip files whose entries lie back to back from the first byte, followed
 * by their directory and a comment. PutFile appends an entry and returns what PutDirectory needs
 * to list it. Reading begins with FindEnd: Read then walks the entries from the front, while
 * Names, LoadFile and UpdateFile go by the directory. Both ways end in ReadFile where contents are
 * wanted, which checks an entry before unpacking it into a buffer that the caller provides.
 */
#include "lib/ZipArchive.h"

#include <zlib.h>

#include <cstdio>
#include <memory>
#include <stdexcept>

#include "lib/Bytes.h"
#include "lib/Crc32.h"

namespace {
// FindEnd looks for the last of these as the text PK\5\6, so numbers have to lie in the archive
// with their lowest byte first.
constexpr std::uint32_t localFile = 0x04034B50, centralFile = 0x02014B50, endOfDirectory = 0x06054B50;
constexpr std::uint16_t version = 20, deflated = 8;
// The end record without its comment: 4 + 4 + 2 + 2 + 4 + 4 + 2 = 22 bytes, as PutDirectory writes
// them.
constexpr std::size_t endSize = 22, largestShrink = 1040;  // no deflated byte becomes more than this

// The signature's 4 bytes and the 26 that Header::Write puts behind it.
constexpr std::size_t localSize = 30;                   // of a header, without the name

struct Header {                                         // what both of an entry's headers say
    std::uint16_t method = 0;
    std::uint32_t crc32 = 0, compressedSize = 0, size = 0, offset = 0;
    // The caller puts the signature before this and the name after it. The offset isn't written
    // here, as only the directory has it; PutDirectory adds it.
    void Write(ByteWriter& to, const std::string& name) const {
        to.Number(version).Number(std::uint16_t{0}).Number(method).Number(std::uint32_t{0}).Number(crc32).Number(compressedSize).Number(size)
            .Number(static_cast<std::uint16_t>(name.size())).Number(std::uint16_t{0});
    }
};

struct Entry {
    std::string name;
    Header header;
    // Where the next entry begins, which holds only because there are no extra fields. At offset
    // 0, a name of 5 bytes and 10 packed bytes end at 0 + 30 + 5 + 10 = 45.
    std::size_t End() const { return header.offset + localSize + name.size() + header.compressedSize; }
};

// Only a view: the bytes must outlive it.
std::string_view TextOf(std::span<const std::uint8_t> bytes) { return {reinterpret_cast<const char*>(bytes.data()), bytes.size()}; }

// A stream without the header and trailer that zlib puts around it.
std::string Deflate(std::string_view content) {
    z_stream stream{};
    if (deflateInit2(&stream, 6, Z_DEFLATED, -MAX_WBITS, 8, Z_DEFAULT_STRATEGY) != Z_OK) throw std::runtime_error("deflate doesn't begin");
    // Frees zlib's state on each way out, the throwing ones, too.
    const std::unique_ptr<z_stream, decltype(&deflateEnd)> end(&stream, deflateEnd);
    // deflateBound gives room for the worst case, so one call with Z_FINISH can do it all; the
    // rest is cut off afterwards.
    std::string packed(deflateBound(&stream, content.size()), '\0');
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(content.data()));
    stream.avail_in = static_cast<uInt>(content.size());
    stream.next_out = reinterpret_cast<Bytef*>(packed.data());
    stream.avail_out = static_cast<uInt>(packed.size());
    if (deflate(&stream, Z_FINISH) != Z_STREAM_END) throw std::runtime_error("deflate doesn't end");
    packed.resize(stream.total_out);
    return packed;
}
// Fills `content`, whose size the entry's header has given. What inflate returns isn't looked at:
// the count of bytes shows whether the data was enough, and ReadFile compares the checksum
// afterwards.
void Inflate(std::string_view packed, std::span<std::uint8_t> content) {
    z_stream stream{};
    if (inflateInit2(&stream, -MAX_WBITS) != Z_OK) throw std::runtime_error("inflate doesn't begin");
    const std::unique_ptr<z_stream, decltype(&inflateEnd)> end(&stream, inflateEnd);
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(packed.data()));
    stream.avail_in = static_cast<uInt>(packed.size());
    stream.next_out = content.data();
    stream.avail_out = static_cast<uInt>(content.size());
    inflate(&stream, Z_FINISH);
    if (stream.total_out != content.size()) throw std::runtime_error("Local file corruption: the data ends too early");
}

std::string Packed(const ZipArchive::ZipFile& file) { return file.shouldCompress ? Deflate(TextOf(file.content.View())) : std::string(TextOf(file.content.View())); }
// `packed` must be what Packed made of the same file: the checksum and the size are those of the
// content, the compressed size is that of `packed`.
Entry PutFile(ByteWriter& archive, const ZipArchive::ZipFile& file, std::string_view packed) {
    const std::string_view content = TextOf(file.content.View());
    // The offset is the archive's size before anything of this entry is appended, so the header
    // has to be made first.
    const Header header{file.shouldCompress ? deflated : std::uint16_t{0}, Crc32::GetCrc32(content), static_cast<std::uint32_t>(packed.size()), static_cast<std::uint32_t>(content.size()),
                        static_cast<std::uint32_t>(archive.bytes.size())};
    header.Write(archive.Number(localFile), file.name);
    archive.bytes.append(file.name).append(packed);
    return {file.name, header};
}
// The entries are listed in the order of the vector, which needn't be the order in which they lie
// in the archive: each has its own offset.
void PutDirectory(ByteWriter& archive, const std::vector<Entry>& entries, std::string_view comment) {
    const auto start = static_cast<std::uint32_t>(archive.bytes.size());
    for (const auto& [name, header] : entries) {
        header.Write(archive.Number(centralFile).Number(std::uint16_t{0}), name);
        archive.Number(std::uint64_t{0}).Number(std::uint16_t{0}).Number(header.offset);  // no comment, first disk, no attributes
        archive.bytes += name;
    }
    const auto count = static_cast<std::uint16_t>(entries.size());
    // Taken before the end record is begun, so it covers the listed entries alone.
    const auto size = static_cast<std::uint32_t>(archive.bytes.size()) - start;
    archive.Number(endOfDirectory).Number(std::uint32_t{0}).Number(count).Number(count).Number(size).Number(start).Number(static_cast<std::uint16_t>(comment.size()));
    archive.bytes += comment;
}

struct End {
    std::size_t count = 0, start = 0;                   // of entries; where their directory begins
    // Points into the archive that was searched, and is good only as long as that is unchanged.
    std::string_view comment;
};
End FindEnd(std::string_view archive) {
    // Too short to hold an entry, this counts as an archive without any: Read and Names then
    // return an empty list instead of throwing.
    if (archive.size() <= endSize) return {};
    // Searched from the back, as a comment of unknown length may follow. The search starts at the
    // last place where a whole record fits: in 100 bytes with a comment of 5 it starts at 78 and
    // finds the record at 73.
    const std::size_t end = archive.rfind(std::string_view("PK\5\6", 4), archive.size() - endSize);
    if (end == std::string_view::npos) throw std::runtime_error("Invalid ZipArchive: centralDirectory end header not found!");
    ByteReader reader(archive.substr(end + 4));
    if (reader.Number<std::uint32_t>() != 0) throw std::runtime_error("Multi-disk zip file reading not supported!");
    // The comment is all that follows the record; its stated length isn't read.
    End found{reader.Number<std::uint16_t>(), 0, archive.substr(end + endSize)};
    // The second count and the directory's size are passed over, to get to its start.
    reader.Number<std::uint16_t>();
    reader.Number<std::uint32_t>();
    found.start = reader.Number<std::uint32_t>();
    return found;
}
std::vector<Entry> ReadDirectory(std::string_view archive) {
    const End end = FindEnd(archive);
    std::vector<Entry> entries;
    // A start beyond the end gives an empty rest here; substr alone would throw an out_of_range.
    ByteReader reader(archive.substr(std::min(end.start, archive.size())));
    for (std::size_t left = end.count; left > 0; --left) {
        Entry entry;
        if (reader.Number<std::uint32_t>() != centralFile) throw std::runtime_error("Invalid ZipArchive: its directory is damaged");
        // Both versions and the flags. The 4 bytes after the method are time and date.
        reader.Take(6);
        entry.header.method = reader.Number<std::uint16_t>();
        reader.Number<std::uint32_t>();
        for (std::uint32_t* field : {&entry.header.crc32, &entry.header.compressedSize, &entry.header.size}) *field = reader.Number<std::uint32_t>();
        const auto nameSize = reader.Number<std::uint16_t>(), extraSize = reader.Number<std::uint16_t>(), commentSize = reader.Number<std::uint16_t>();
        // Disk and attributes, 2 + 2 + 4 bytes, which stand before the offset.
        reader.Number<std::uint64_t>();
        entry.header.offset = reader.Number<std::uint32_t>();
        entry.name = reader.Take(nameSize);
        // Extra fields and comments of other writers are stepped over here, though ReadFile
        // refuses an extra field in the entry's own header.
        reader.Take(std::size_t{extraSize} + commentSize);
        // Entries must end before the directory starts. UpdateFile copies ranges of the archive by
        // these numbers and relies on it.
        if (entry.End() > end.start) throw std::runtime_error("Invalid ZipArchive: its directory is damaged");
        entries.push_back(std::move(entry));
    }
    return entries;
}

// Reads the entry at which the reader stands and leaves it right behind the packed data, where
// Read expects the next one. The sizes come from the entry's own header, not from the directory.
ZipArchive::ZipFile ReadFile(ByteReader& reader, SerdeBuffer& buffer) {
    Header header;
    const auto signature = reader.Number<std::uint32_t>();
    reader.Number<std::uint16_t>();
    const auto flags = reader.Number<std::uint16_t>();
    header.method = reader.Number<std::uint16_t>();
    reader.Number<std::uint32_t>();
    for (std::uint32_t* field : {&header.crc32, &header.compressedSize, &header.size}) *field = reader.Number<std::uint32_t>();
    const auto nameSize = reader.Number<std::uint16_t>(), extraSize = reader.Number<std::uint16_t>();
    // An empty file is refused as well.
    if (signature != localFile || header.size == 0) throw std::runtime_error("Invalid LocalFileHeader!");
    if (header.method != 0 && header.method != deflated) throw std::runtime_error("Compression method not supported");
    // With a flag set or an extra field, the data might not lie or look as the code below takes it
    // to.
    if (flags != 0 || extraSize != 0) throw std::runtime_error("Zip lhs not supported");
    ZipArchive::ZipFile file{std::string(reader.Take(nameSize)), SerdeBufferSlice(buffer), header.method == deflated};
    const std::string_view packed = reader.Take(header.compressedSize);
    // Checked before room is made for the content: 10 deflated bytes may claim at most 10400, and
    // 10 stored ones at most 10.
    if (header.size > packed.size() * (file.shouldCompress ? largestShrink : 1)) throw std::runtime_error("Local file corruption: it can't be so large");
    // Put comes between making the slice above and UpdateLen below; keep this order.
    const auto content = buffer.Put(static_cast<std::int32_t>(header.size));
    if (file.shouldCompress) Inflate(packed, content);
    else std::ranges::copy(packed.substr(0, content.size()), content.begin());
    if (const std::uint32_t found = Crc32::GetCrc32(TextOf(content)); file.shouldCompress && found != header.crc32) {
        char message[120];
        std::snprintf(message, sizeof message, "Local file corruption: crc32 mismatch, found %X expecting %X when decompressing ", found, header.crc32);
        throw std::runtime_error(message + file.name);
    }
    file.content.UpdateLen(buffer);
    return file;
}
}  // namespace

// Packing takes nine tenths of `part`, the directory the rest. With 4 files, from 0 to 1, it tells
// 0, 0.225, 0.45 and 0.675 after the files, then 0.9 and 1.
std::optional<std::string> ZipArchive::Write(const std::vector<ZipFile>& files, std::string_view comment, const CancelToken& token, float from, float part) {
    if (files.empty()) throw std::logic_error("Zip Archive cannot be empty!");
    // The end record counts entries in 16 bits.
    if (files.size() >= 0xFFFF) throw std::logic_error("File counts exceeds limits!");
    ByteWriter archive;
    std::vector<Entry> entries;
    token.SetProgress(from);
    for (std::size_t i = 0; i < files.size(); ++i) {
        // Asked between files only: one that is being packed is finished first.
        if (token.IsCancelRequested()) return std::nullopt;
        entries.push_back(PutFile(archive, files[i], Packed(files[i])));
        token.SetProgress(from + part * 0.9f * static_cast<float>(i) / static_cast<float>(files.size()));
    }
    if (token.IsCancelRequested()) return std::nullopt;
    token.SetProgress(from + part * 0.9f);
    PutDirectory(archive, entries, comment);
    token.SetProgress(from + part);
    // Moved explicitly, as a member of a local isn't moved by itself on return.
    return std::move(archive.bytes);
}

std::vector<ZipArchive::ZipFile> ZipArchive::Read(std::string_view archive) {
    std::vector<ZipFile> files;
    ByteReader reader(archive);
    SerdeBuffer buffer;
    // Only the count is taken from the end record. The entries are found by reading on from the
    // first byte, so the files come in the order in which they lie.
    for (std::size_t left = FindEnd(archive).count; left > 0; --left) files.push_back(ReadFile(reader, buffer));
    for (ZipFile& file : files) file.content.bytes = buffer.bytes;  // it has grown
    return files;
}

std::vector<std::string> ZipArchive::Names(std::string_view archive) {
    std::vector<std::string> names;
    // In the directory's order, so a place in this list is the index that LoadFile takes.
    for (const Entry& entry : ReadDirectory(archive)) names.push_back(entry.name);
    return names;
}
ZipArchive::ZipFile ZipArchive::LoadFile(std::string_view archive, std::size_t index) {
    // An index past the last entry throws, from at().
    ByteReader reader(archive.substr(ReadDirectory(archive).at(index).header.offset));
    SerdeBuffer buffer;
    return ReadFile(reader, buffer);
}

// Builds the new archive beside the old one. The directory may be in another order afterwards, so
// indexes from Names have to be asked for anew.
void ZipArchive::UpdateFile(std::string& archive, const ZipFile& file) {
    std::vector<Entry> entries = ReadDirectory(archive);
    const End end = FindEnd(archive);
    const std::string packed = Packed(file);
    const auto known = std::ranges::find(entries, file.name, &Entry::name);
    const bool isNew = known == entries.end();
    // The same checksum counts as the same content, and the archive stays as it is.
    if (!isNew && known->header.crc32 == Crc32::GetCrc32(TextOf(file.content.View()))) return;
    // What lies before this place is kept as it is. A new entry begins where the old directory
    // did.
    const std::size_t place = isNew ? end.start : known->header.offset;
    ByteWriter changed{archive.substr(0, place)};
    // The name is the same, so equal packed sizes mean equal room: nothing behind moves, and the
    // other offsets stay right.
    if (!isNew && known->header.compressedSize == packed.size()) {
        const std::size_t behind = known->End();
        *known = PutFile(changed, file, packed);
        changed.bytes.append(archive, behind, end.start - behind);
    } else {
        std::vector<Entry*> later;                      // they move up. An earlier change may have left the directory in another order
        // For a new entry this finds none, as all others lie before the directory.
        for (Entry& entry : entries)
            if (entry.header.offset > place) later.push_back(&entry);
        // Copied in the order in which they lie, so that they keep it.
        std::ranges::sort(later, {}, [](const Entry* entry) { return entry->header.offset; });
        for (Entry* entry : later) {
            // The old offset says where to copy from, the new one is where the copy will begin.
            // With A at 0, B at 40, C at 90 and the directory at 150, a B that grows from 50 to 70
            // bytes puts C at 40, B at 100 and the directory at 170.
            const std::size_t from = std::exchange(entry->header.offset, static_cast<std::uint32_t>(changed.bytes.size()));
            changed.bytes.append(archive, from, localSize + entry->name.size() + entry->header.compressedSize);
        }
        // Appended last, and listed last, too: a changed entry swaps its place in the directory
        // with the last one.
        Entry fresh = PutFile(changed, file, packed);
        if (isNew) entries.push_back(std::move(fresh));
        else std::swap(*known = std::move(fresh), entries.back());
    }
    PutDirectory(changed, entries, end.comment);
    // Only now, since end.comment points into the old archive until the directory is written. If
    // something throws before, the caller's archive is unchanged.
    archive = std::move(changed.bytes);
}
