/*
 * Checks that preferences survive saving and reloading, and that neither a damaged file nor a
 * failed write destroys what was there. Reload makes each test read from disk instead of from
 * memory.
 */
#include "engine/Preferences.h"

#include <sys/stat.h>

#include <filesystem>

#include "engine/Files.h"
#include "support/TestGame.h"

using PreferencesTest = TestGame;

namespace {
std::string Path() { return Files::Persistent() + "preferences.json"; }
}  // namespace

TEST_F(PreferencesTest, ValuesOutliveTheRunInAPrivateFile) {
    const std::string odd = "猫\n\"\\\x01 \xff";  // not all that servers send is clean text
    // A leftover temporary file must not stand in the way of the next save.
    Files::Write(Path() + ".new", "left by a crash");
    Preferences::SetText("name", odd);
    Preferences::SetInt("lowest", INT32_MIN);
    Preferences::SetInt("gone", 1);
    Preferences::Delete("gone");
    Preferences::Save();
    Preferences::Reload();
    EXPECT_EQ(Preferences::GetText("name"), odd);
    EXPECT_EQ(Preferences::GetInt("lowest"), INT32_MIN);
    EXPECT_FALSE(Preferences::Has("gone"));
    EXPECT_EQ(Preferences::GetInt("name", 7), 7);  // of the other kind
    struct stat info {};
    ASSERT_EQ(stat(Path().c_str(), &info), 0);
    // Only the nine permission bits are compared: the owner may read and write, others nothing.
    EXPECT_EQ(info.st_mode & 0777, 0600u);
}

TEST_F(PreferencesTest, ADamagedFileIsKeptAsideAndTheGameStartsAsNew) {
    // One text is cut short, one is valid JSON but no object, one is empty.
    for (const char* damaged : {"{\"a\": 1", "[1]", ""}) {
        ExpectError("is damaged");
        ASSERT_TRUE(Files::Write(Path(), damaged));
        Preferences::Reload();
        EXPECT_FALSE(Preferences::Has("a"));
        EXPECT_EQ(Files::Read(Path() + ".damaged"), damaged);
    }
    // The last copy set aside is a plain file, and a folder can't be renamed over one.
    Files::Delete(Path() + ".damaged");
    // Makes a folder of the preferences path, which exists but can't be read as a file.
    Files::Write(Path() + "/unreadable", "old");  // the next write would replace it
    Preferences::Reload();
    EXPECT_EQ(Files::Read(Path() + ".damaged/unreadable"), "old");
}

TEST_F(PreferencesTest, AFailedWriteLeavesTheOldFile) {
    const std::string folder = Files::Persistent() + "taken";
    ASSERT_TRUE(Files::Write(folder + "/file", "old"));
    EXPECT_FALSE(Files::Write(folder, "new"));
    EXPECT_EQ(Files::Read(folder + "/file"), "old");
    // The write fails because a folder with content holds the name, and its temporary file must be
    // gone as well.
    EXPECT_FALSE(Files::Exists(folder + ".new"));
}
