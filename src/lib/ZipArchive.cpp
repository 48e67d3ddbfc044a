#include "lib/ZipArchive.h"

#include <zlib.h>

#include <cstdio>
#include <memory>
#include <stdexcept>

#include "lib/Bytes.h"
#include "lib/Crc32.h"

namespace {
constexpr std::uint32_t localFile = 0x04034B50, centralFile = 0x02014B50, endOfDirectory = 0x06054B50;
constexpr std::uint16_t version = 20, deflated = 8;
constexpr std::size_t endSize = 22, largestShrink = 1040;  // no deflated byte becomes more than this

struct Header {                                         // what both of an entry's headers say
    std::uint16_t method = 0;
    std::uint32_t crc32 = 0, compressedSize = 0, size = 0, offset = 0;
    void Write(ByteWriter& to, const std::string& name) const {
        to.Number(version).Number(std::uint16_t{0}).Number(method).Number(std::uint32_t{0}).Number(crc32).Number(compressedSize).Number(size)
            .Number(static_cast<std::uint16_t>(name.size())).Number(std::uint16_t{0});
    }
};

std::string_view TextOf(std::span<const std::uint8_t> bytes) { return {reinterpret_cast<const char*>(bytes.data()), bytes.size()}; }

// A stream without the header and trailer that zlib puts around it.
std::string Deflate(std::string_view content) {
    z_stream stream{};
    if (deflateInit2(&stream, 6, Z_DEFLATED, -MAX_WBITS, 8, Z_DEFAULT_STRATEGY) != Z_OK) throw std::runtime_error("deflate doesn't begin");
    const std::unique_ptr<z_stream, decltype(&deflateEnd)> end(&stream, deflateEnd);
    std::string packed(deflateBound(&stream, content.size()), '\0');
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(content.data()));
    stream.avail_in = static_cast<uInt>(content.size());
    stream.next_out = reinterpret_cast<Bytef*>(packed.data());
    stream.avail_out = static_cast<uInt>(packed.size());
    if (deflate(&stream, Z_FINISH) != Z_STREAM_END) throw std::runtime_error("deflate doesn't end");
    packed.resize(stream.total_out);
    return packed;
}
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

std::size_t CountOf(std::string_view archive) {         // of entries
    if (archive.size() <= endSize) return 0;
    const std::size_t end = archive.rfind(std::string_view("PK\5\6", 4), archive.size() - endSize);
    if (end == std::string_view::npos) throw std::runtime_error("Invalid ZipArchive: centralDirectory end header not found!");
    ByteReader reader(archive.substr(end + 4));
    if (reader.Number<std::uint32_t>() != 0) throw std::runtime_error("Multi-disk zip file reading not supported!");
    return reader.Number<std::uint16_t>();
}

ZipArchive::ZipFile ReadFile(ByteReader& reader, SerdeBuffer& buffer) {
    Header header;
    const auto signature = reader.Number<std::uint32_t>();
    reader.Number<std::uint16_t>();
    const auto flags = reader.Number<std::uint16_t>();
    header.method = reader.Number<std::uint16_t>();
    reader.Number<std::uint32_t>();
    for (std::uint32_t* field : {&header.crc32, &header.compressedSize, &header.size}) *field = reader.Number<std::uint32_t>();
    const auto nameSize = reader.Number<std::uint16_t>(), extraSize = reader.Number<std::uint16_t>();
    if (signature != localFile || header.size == 0) throw std::runtime_error("Invalid LocalFileHeader!");
    if (header.method != 0 && header.method != deflated) throw std::runtime_error("Compression method not supported");
    if (flags != 0 || extraSize != 0) throw std::runtime_error("Zip lhs not supported");
    ZipArchive::ZipFile file{std::string(reader.Take(nameSize)), SerdeBufferSlice(buffer), header.method == deflated};
    const std::string_view packed = reader.Take(header.compressedSize);
    if (header.size > packed.size() * (file.shouldCompress ? largestShrink : 1)) throw std::runtime_error("Local file corruption: it can't be so large");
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

std::optional<std::string> ZipArchive::Write(const std::vector<ZipFile>& files, std::string_view comment, const CancelToken& token, float from, float part) {
    if (files.empty()) throw std::logic_error("Zip Archive cannot be empty!");
    if (files.size() >= 0xFFFF) throw std::logic_error("File counts exceeds limits!");
    ByteWriter archive, directory;
    token.SetProgress(from);
    for (std::size_t i = 0; i < files.size(); ++i) {
        if (token.IsCancelRequested()) return std::nullopt;
        const ZipFile& file = files[i];
        const std::string_view content = TextOf(file.content.View());
        const std::string packed = file.shouldCompress ? Deflate(content) : std::string(content);
        const Header header{file.shouldCompress ? deflated : std::uint16_t{0}, Crc32::GetCrc32(content), static_cast<std::uint32_t>(packed.size()),
                            static_cast<std::uint32_t>(content.size()), static_cast<std::uint32_t>(archive.bytes.size())};
        header.Write(archive.Number(localFile), file.name);
        archive.bytes += file.name + packed;
        header.Write(directory.Number(centralFile).Number(std::uint16_t{0}), file.name);
        directory.Number(std::uint64_t{0}).Number(std::uint16_t{0}).Number(header.offset);  // no comment, first disk, no attributes
        directory.bytes += file.name;
        token.SetProgress(from + part * 0.9f * static_cast<float>(i) / static_cast<float>(files.size()));
    }
    if (token.IsCancelRequested()) return std::nullopt;
    token.SetProgress(from + part * 0.9f);
    const auto count = static_cast<std::uint16_t>(files.size());
    const auto start = static_cast<std::uint32_t>(archive.bytes.size());
    archive.bytes += directory.bytes;
    archive.Number(endOfDirectory).Number(std::uint32_t{0}).Number(count).Number(count).Number(static_cast<std::uint32_t>(directory.bytes.size())).Number(start)
        .Number(static_cast<std::uint16_t>(comment.size()));
    archive.bytes += comment;
    token.SetProgress(from + part);
    return std::move(archive.bytes);
}

std::vector<ZipArchive::ZipFile> ZipArchive::Read(std::string_view archive) {
    std::vector<ZipFile> files;
    ByteReader reader(archive);
    SerdeBuffer buffer;
    for (std::size_t left = CountOf(archive); left > 0; --left) files.push_back(ReadFile(reader, buffer));
    for (ZipFile& file : files) file.content.bytes = buffer.bytes;  // it has grown
    return files;
}
