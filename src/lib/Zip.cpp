/*
 * Reads and makes zip files in memory through libzip. Open turns a source into an archive or
 * throws, and settles who frees the source. A Zip reads from bytes that it keeps itself, while
 * Pack lets libzip write into a buffer and copies that out once the archive is closed.
 */
#include "lib/Zip.h"

#include <zip.h>

#include <stdexcept>

namespace {
constexpr zip_uint64_t largestEntry = 256 << 20;  // a small file can unpack to any size

void Close(zip_t* zip) { zip_discard(zip); }

std::unique_ptr<zip_t, void (*)(zip_t*)> Open(zip_source_t* source, int flags) {
    zip_error_t error;
    zip_error_init(&error);
    zip_t* opened = source ? zip_open_from_source(source, flags, &error) : nullptr;
    // Copied first, as zip_error_fini frees what the text may lie in.
    const std::string reason = zip_error_strerror(&error);
    zip_error_fini(&error);
    if (!opened) {
        // An opened archive takes the source over; after a failure it is still ours.
        if (source) zip_source_free(source);
        throw std::runtime_error("no zip file: " + reason);
    }
    return {opened, Close};
}
}  // namespace

// The source only points into bytes_, so bytes_ is declared before zip_: it is there first and
// goes last.
Zip::Zip(std::string bytes)
    : bytes_(std::move(bytes)), zip_(Open(zip_source_buffer_create(bytes_.data(), bytes_.size(), 0, nullptr), ZIP_RDONLY | ZIP_CHECKCONS)) {}

std::vector<std::string> Zip::Names() const {
    std::vector<std::string> names;
    for (zip_int64_t i = 0; i < zip_get_num_entries(zip_.get(), 0); ++i) names.emplace_back(zip_get_name(zip_.get(), static_cast<zip_uint64_t>(i), 0));
    return names;
}

std::optional<std::string> Zip::Read(const std::string& name) const {
    zip_stat_t about;
    if (zip_stat(zip_.get(), name.c_str(), 0, &about) != 0 || !(about.valid & ZIP_STAT_SIZE) || about.size > largestEntry) return std::nullopt;
    const std::unique_ptr<zip_file_t, int (*)(zip_file_t*)> file(zip_fopen(zip_.get(), name.c_str(), 0), zip_fclose);
    if (!file) return std::nullopt;
    std::string content(about.size, '\0');
    zip_uint64_t done = 0;
    // One read may give less than asked for. An empty entry skips the loop and comes back as an
    // empty string, not as nothing.
    while (done < about.size) {
        const zip_int64_t got = zip_fread(file.get(), content.data() + done, about.size - done);
        if (got <= 0) return std::nullopt;
        done += static_cast<zip_uint64_t>(got);
    }
    char beyond;  // only reading on to the end compares the checksum
    return zip_fread(file.get(), &beyond, 1) == 0 ? std::optional(std::move(content)) : std::nullopt;
}

std::string Zip::Pack(const std::map<std::string, std::string>& files) {
    zip_source_t* target = zip_source_buffer_create(nullptr, 0, 0, nullptr);
    auto zip = Open(target, ZIP_CREATE | ZIP_TRUNCATE);
    // zip_close gives up the archive's hold on the source; this second one keeps the buffer until
    // it is read.
    zip_source_keep(target);  // it holds the result
    const std::unique_ptr<zip_source_t, void (*)(zip_source_t*)> result(target, zip_source_free);
    for (const auto& [name, content] : files) {
        // Contents are not copied here: they are read in zip_close, so `files` must last until
        // then.
        zip_source_t* source = zip_source_buffer(zip.get(), content.data(), content.size(), 0);
        const zip_int64_t place = zip_file_add(zip.get(), name.c_str(), source, ZIP_FL_ENC_UTF_8);
        if (place < 0) {
            zip_source_free(source);
            throw std::runtime_error("can't pack " + name);
        }
        zip_file_set_mtime(zip.get(), static_cast<zip_uint64_t>(place), 315532800, 0);  // the same files give the same bytes
    }
    if (zip_close(zip.get()) != 0) throw std::runtime_error(std::string("can't pack: ") + zip_strerror(zip.get()));
    // A successful zip_close has freed the archive, and Close must not discard it again.
    static_cast<void>(zip.release());
    zip_source_open(target);
    zip_source_seek(target, 0, SEEK_END);
    std::string bytes(static_cast<std::size_t>(zip_source_tell(target)), '\0');
    zip_source_seek(target, 0, SEEK_SET);
    zip_source_read(target, bytes.data(), bytes.size());
    zip_source_close(target);
    return bytes;
}
