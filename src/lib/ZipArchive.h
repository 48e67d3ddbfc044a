// Zip files whose entries keep their order, and which have a comment: reports are packed so. Entries lie one behind the other, without
// dates or extra fields; only such files are read back.
#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "lib/Locks.h"
#include "lib/serde/SerdeBuffer.h"

namespace ZipArchive {
struct ZipFile {
    std::string name;
    SerdeBufferSlice content;
    bool shouldCompress = true;
};
// Nothing when it was cancelled. Tells how far it is, from `from` to `from + part`. Throws when there is nothing to pack.
std::optional<std::string> Write(const std::vector<ZipFile>& files, std::string_view comment, const CancelToken& token = {}, float from = 0, float part = 1);
std::vector<ZipFile> Read(std::string_view archive);  // throws what is wrong with it

// Entries one by one, by the directory at the archive's end.
std::vector<std::string> Names(std::string_view archive);
ZipFile LoadFile(std::string_view archive, std::size_t index);
// In place of the entry of that name, or as a new one. One that takes another room moves behind all others.
void UpdateFile(std::string& archive, const ZipFile& file);
}  // namespace ZipArchive
