/*
 * Checks which links are handed to the browser callback, and that an id is the same twice running
 * even when its folder can't be written.
 */
#include "engine/Device.h"

#include "engine/Files.h"
#include "support/TestGame.h"

class DeviceTest : public TestGame {};

TEST_F(DeviceTest, LinksAreOpenedAndFilesAreNot) {
    std::string opened;
    Device::browser = [&](const std::string& url) { opened = url; };
    for (const char* link : {"file:///etc/passwd", "FILE://x", "/etc/passwd", "--help", "", "://x", "a b://c"}) EXPECT_FALSE(Device::OpenUrl(link)) << link;
    EXPECT_EQ(opened, "");
    EXPECT_TRUE(Device::OpenUrl("https://example.org/?a=1"));
    EXPECT_EQ(opened, "https://example.org/?a=1");
    Device::browser = nullptr;
}

// What is enciphered with it must be readable on the same day.
TEST_F(DeviceTest, IsTheSameOneAlsoWhereNothingCanBeKept) {
    const std::string folder = Files::Persistent();
    Files::SetPersistent("/dev/null/");
    // Nothing can be stored beneath /dev/null, so the second call can't find a file left by the
    // first and must still agree.
    EXPECT_EQ(Device::Id(), Device::Id());
    Files::SetPersistent(folder);
}
