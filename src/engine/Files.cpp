/*
 * Finds, reads and replaces files on the disk and in the game's package. Shipped content goes
 * through SDL, as a phone's package has no paths for the other calls; the player's files go
 * through POSIX calls, whose errno tells a missing file from an unreadable one. Write and
 * WritePrivate share Replace, which on a full disk empties the folder of drawn pictures and tries
 * again. Keep, ReadKept and Trim form a cache ordered by the time of last use. The folder and the
 * callbacks are process-wide state, to be set before the calls that use them.
 */
#include "engine/Files.h"

#include <SDL.h>
#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <cstdlib>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <map>
#include <memory>
#include <sstream>

#include "lib/Log.h"
#include "lib/Setting.h"

namespace {
std::string persistent;
std::function<std::optional<std::string>(const std::string&)> patched;
// Called by Replace after a successful rename; what Keep stores is not reported.
std::function<void()> written;

std::function<bool()> askAgain;

// The first of these folders that exists wins, and the choice is made once: a setting changed
// after the first call has no effect. The result ends in a slash, so names are simply appended.
const std::string& Content() {
    static const std::string folder = [] {
        const std::unique_ptr<char, decltype(&SDL_free)> program(SDL_GetBasePath(), SDL_free);
        for (const std::string& given : {Setting("CATHOTEL_CONTENT"), (program ? program.get() : "") + std::string("content"), std::string(SOURCE_DIR "/content")})
            if (std::filesystem::exists(given)) return given + "/";
        return std::string("content/");  // within a phone's package
    }();
    return folder;
}

// Readers see the old file or the new one, since the bytes go to a neighbour in the same folder,
// which is then renamed over the path. With `again` false a full disk is no longer answered by
// trimming, so the recursion ends after one more try.
bool Replace(const std::string& path, std::string_view bytes, mode_t mode, bool again = true) {
    std::error_code ignored;
    std::filesystem::create_directories(std::filesystem::path(path).parent_path(), ignored);
    const std::string temporary = path + ".new";
    unlink(temporary.c_str());  // one left by a crash would keep its own mode
    const int file = open(temporary.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, mode);
    bool whole = file >= 0;
    for (std::size_t done = 0; whole && done < bytes.size();) {
        // write may take fewer bytes than offered, so the loop goes on from `done`. Empty input
        // skips it and leaves an empty file.
        const ssize_t count = write(file, bytes.data() + done, bytes.size() - done);
        whole = count > 0;
        done += whole ? static_cast<std::size_t>(count) : 0;
    }
    // The bytes must be on the disk before the rename; otherwise a power cut could leave the new
    // name with nothing behind it.
    whole = whole && fsync(file) == 0;
    // close stands first in the condition, so that the descriptor is given back after a failed
    // write too.
    if (file >= 0) whole = close(file) == 0 && whole;
    whole = whole && std::rename(temporary.c_str(), path.c_str()) == 0;
    if (!whole) {
        // Looked at before unlink, which may set errno anew.
        const bool isFull = errno == ENOSPC || errno == EDQUOT;
        unlink(temporary.c_str());
        if (isFull && again) {  // pictures can be drawn anew
            Files::Trim(Files::Drawn(), 0);
            return Replace(path, bytes, mode, false);
        }
        Log::Warning("Files: can't write " + path);
    } else if (written) {
        written();
    }
    return whole;
}
}  // namespace

// An empty string from the patch is still an answer; the shipped file is asked for just when there
// is no value at all.
std::optional<std::string> Files::ReadContent(const std::string& name) {
    auto bytes = patched ? patched(name) : std::nullopt;
    return bytes ? bytes : ReadShipped(name);
}
std::optional<std::string> Files::ReadShipped(const std::string& name) {
    const std::unique_ptr<SDL_RWops, decltype(&SDL_RWclose)> file(SDL_RWFromFile((Content() + name).c_str(), "rb"), SDL_RWclose);
    const Sint64 size = file ? SDL_RWsize(file.get()) : -1;
    // Covers a file that can't be opened as well as one whose size SDL doesn't know. A file of
    // size 0 passes and gives an empty string.
    if (size < 0) return std::nullopt;
    std::string bytes(static_cast<std::size_t>(size), '\0');
    if (SDL_RWread(file.get(), bytes.data(), 1, bytes.size()) != bytes.size()) return std::nullopt;
    return bytes;
}
// Names are given relative to `folder`: for "rooms" the index line "rooms/attic/a.txt" becomes
// "attic/a.txt". The slash in the compared prefix keeps out "rooms2/b.txt". From an index the
// names come in the order of its lines, with no sorting here.
std::vector<std::string> Files::ListContent(const std::string& folder) {
    std::vector<std::string> names;
    if (const auto index = ReadShipped("index.txt")) {  // a packed folder can't be listed
        std::istringstream lines(*index);
        for (std::string name; std::getline(lines, name);)
            if (name.starts_with(folder + "/")) names.push_back(name.substr(folder.size() + 1));
        return names;
    }
    const std::filesystem::path root = Content() + folder;
    std::error_code none;
    for (const auto& file : std::filesystem::recursive_directory_iterator(root, none))
        if (file.is_regular_file()) names.push_back(file.path().lexically_relative(root).generic_string());
    // A directory is walked in no particular order, so sorting makes the result the same on each
    // machine.
    std::sort(names.begin(), names.end());
    return names;
}
void Files::SetPatches(std::function<std::optional<std::string>(const std::string&)> patches) { patched = std::move(patches); }
// Asked of SDL once and then remembered, unless SetPersistent has named a folder before. Callers
// append names directly, so a folder given there must end in a slash.
std::string Files::Persistent() {
    if (persistent.empty()) {  // ~/.local/share/cathotel, or what a phone gives each game
        const std::unique_ptr<char, decltype(&SDL_free)> own(SDL_GetPrefPath("", "cathotel"), SDL_free);
        persistent = own ? own.get() : "./.local/share/cathotel/";
    }
    return persistent;
}
std::string Files::Drawn() {
    const bool phone = std::string_view(SDL_GetPlatform()) != "Linux";  // it has no place for all players
    return phone ? Persistent() + "pictures/" : Setting("XDG_CACHE_HOME", Setting("HOME", ".") + "/.cache") + "/cathotel/pictures/";
}
void Files::Keep(const std::string& path, std::string_view bytes) {
    constexpr std::uintmax_t spare = 64 << 20;  // the rest of a full disk is for the player's own files
    const std::filesystem::path folder = std::filesystem::path(path).parent_path();
    std::error_code ignored;
    std::filesystem::create_directories(folder, ignored);
    // If the free space can't be found out, `available` is the largest number there is, and the
    // file is tried anyway.
    if (std::filesystem::space(folder, ignored).available < spare) return;
    const std::string temporary = path + "." + std::to_string(getpid());  // several games may run at once
    // The stream is a temporary object: it is flushed and closed at the end of this statement,
    // before the rename.
    std::ofstream(temporary, std::ios::binary) << bytes;
    std::filesystem::rename(temporary, path, ignored);
}
std::optional<std::string> Files::ReadKept(const std::string& path) {
    auto bytes = Read(path);
    std::error_code ignored;
    // This new time is what puts the file among the latest when Trim sorts.
    if (bytes) std::filesystem::last_write_time(path, std::filesystem::file_time_type::clock::now(), ignored);
    return bytes;
}
// Goes from the latest file to the oldest and removes each one with which the sum passes the
// limit. Removed files stay in the sum: with a limit of 100 and sizes 60, 30, 20, 5 the sums are
// 60, 90, 110, 115, so the last two go. A limit of 0 removes every file that isn't empty and whose
// size can be read.
void Files::Trim(const std::string& folder, std::uintmax_t bytes) {
    std::multimap<std::filesystem::file_time_type, std::filesystem::path, std::greater<>> files;  // the latest first
    std::error_code ignored;  // another game may do the same
    for (const auto& file : std::filesystem::directory_iterator(folder, ignored)) files.emplace(file.last_write_time(ignored), file.path());
    std::uintmax_t taken = 0;
    for (const auto& [time, path] : files) {
        const std::uintmax_t size = std::filesystem::file_size(path, ignored);
        if (!ignored && (taken += size) > bytes) std::filesystem::remove(path, ignored);
    }
}
std::string Files::Cache() { return Persistent() + "cache/"; }
void Files::SetPersistent(std::string folder) { persistent = std::move(folder); }

// Gives a value for regular files alone, and just when as many bytes arrive as fstat announced.
// After a failed open, errno tells ReadOwn the reason.
std::optional<std::string> Files::Read(const std::string& path) {
    const int file = open(path.c_str(), O_RDONLY | O_CLOEXEC);
    struct stat about {};
    std::optional<std::string> bytes;
    if (file >= 0 && fstat(file, &about) == 0 && S_ISREG(about.st_mode)) {
        bytes.emplace(static_cast<std::size_t>(about.st_size), '\0');
        std::size_t done = 0;
        for (ssize_t count; done < bytes->size() && (count = read(file, bytes->data() + done, bytes->size() - done)) > 0;) done += static_cast<std::size_t>(count);
        if (done < bytes->size()) bytes.reset();
    }
    if (file >= 0) close(file);
    return bytes;
}
std::optional<std::string> Files::ReadOwn(const std::string& path) {
    for (;;) {
        errno = 0;                                    // stays so for a folder in its place: that is none that anybody could read later
        auto bytes = Read(path);
        const int why = errno;
        // These codes mean that there is no file, which is a normal answer for a first start.
        // Others, such as EACCES or EIO, leave open whether one is there.
        if (bytes || why == 0 || why == ENOENT || why == ENOTDIR) return bytes;
        Log::Warning("Files: can't read " + path + ": " + std::strerror(why));
        if (!askAgain || !askAgain()) std::_Exit(1);               // nothing is written any more
    }
}
void Files::OnUnreadable(std::function<bool()> ask) { askAgain = std::move(ask); }
bool Files::Write(const std::string& path, std::string_view bytes) { return Replace(path, bytes, 0644); }
// The descriptor is static and stays open, because closing it would give up the lock; the system
// does so when the process ends. Without a lock file that can be opened the answer is true. A
// later SetPersistent doesn't move a lock already opened.
bool Files::LockPersistent() {
    static int file = -1;
    if (file < 0) file = open((Persistent() + "lock").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
    return file < 0 || flock(file, LOCK_EX | LOCK_NB) == 0;
}
// The temporary file is created with this mode already, so the bytes don't stand open to others
// before the rename.
bool Files::WritePrivate(const std::string& path, std::string_view bytes) { return Replace(path, bytes, 0600); }
void Files::OnWritten(std::function<void()> told) { written = std::move(told); }
bool Files::Exists(const std::string& path) {
    std::error_code ignored;
    return std::filesystem::exists(path, ignored);
}
// False also when there was nothing to delete.
bool Files::Delete(const std::string& path) {
    std::error_code ignored;
    return std::filesystem::remove(path, ignored);
}
bool Files::PlainName(std::string_view name) {
    // The length 4 is given because the zero character among the four would otherwise end the
    // string.
    return !name.empty() && name != "." && name != ".." && name.find_first_of(std::string_view("/\\\0:", 4)) == std::string_view::npos;
}
// Cuts off one step at a time and checks each. "a/b" passes; "/a", "a/" and "a//b" fail on an
// empty step, "a/../b" on its second.
bool Files::PlainPath(std::string_view path) {
    for (std::size_t slash; (slash = path.find('/')) != std::string_view::npos; path.remove_prefix(slash + 1))
        if (!PlainName(path.substr(0, slash))) return false;
    return PlainName(path);
}
