// Files and where they live. Names from outside are checked with PlainName before they become part of a path.
#pragma once
#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace Files {
// What ships with the game: the folder `content`, which a phone keeps packed, so that none of its files has a path.
std::optional<std::string> ReadContent(const std::string& name);  // what a patch has brought counts first
std::optional<std::string> ReadShipped(const std::string& name);  // whatever patches say
std::vector<std::string> ListContent(const std::string& folder);  // every file in it and below, from there on, in order
void SetPatches(std::function<std::optional<std::string>(const std::string& name)> patches);
std::string Persistent();   // the player's own files
std::string Drawn();                         // pictures that this machine has drawn, for every player; may be emptied at any time
void Keep(const std::string& path, std::string_view bytes);  // for what can be made anew: not forced to the disk, and a failure is no error
std::optional<std::string> ReadKept(const std::string& path);           // and it counts as used
void Trim(const std::string& folder, std::uintmax_t bytes);             // those that were not used for the longest time go, until the rest takes no more
std::string Cache();
void SetPersistent(std::string folder);
std::optional<std::string> Read(const std::string& path);
// What is written again later: without a file nothing. One that can't be read just now keeps the player waiting, or the game ends: as if it were
// missing, all that it holds would be lost with the next write.
std::optional<std::string> ReadOwn(const std::string& path);
void OnUnreadable(std::function<bool()> askAgain);                  // whether to try once more: false, or nobody to ask, ends the game
bool Write(const std::string& path, std::string_view bytes);        // whole or not at all: a temporary file is renamed; makes folders
bool LockPersistent();                                                   // the player's files are this process' own until it ends; false: another game has them
bool WritePrivate(const std::string& path, std::string_view bytes); // the same, readable by its owner only
void OnWritten(std::function<void()> told);                         // tests: after each of these writes
bool Exists(const std::string& path);
bool Delete(const std::string& path);
bool PlainName(std::string_view name);                              // no folder, no "..", not empty
bool PlainPath(std::string_view path);                              // plain names with "/" between them: stays inside its folder
}  // namespace Files
