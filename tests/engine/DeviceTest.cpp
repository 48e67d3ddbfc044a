#include "engine/Device.h"

#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

#include "engine/Ping.h"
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

TEST_F(DeviceTest, AServerAnswersAPingAlsoWhereNobodyListens) {
    sockaddr_in address{};
    address.sin_family = AF_INET;
    inet_pton(AF_INET, "127.0.0.1", &address.sin_addr);
    const int listener = socket(AF_INET, SOCK_STREAM, 0);
    socklen_t size = sizeof address;
    ASSERT_EQ(bind(listener, reinterpret_cast<sockaddr*>(&address), size), 0);
    getsockname(listener, reinterpret_cast<sockaddr*>(&address), &size);
    const auto answered = [](Ping& ping) {
        for (int i = 0; i < 50 && !ping.Done(); ++i) usleep(10'000);
        return ping.Milliseconds() >= 0;
    };
    Ping closed("127.0.0.1", ntohs(address.sin_port));
    EXPECT_TRUE(answered(closed));
    listen(listener, 1);
    Ping open("127.0.0.1", ntohs(address.sin_port));
    EXPECT_TRUE(answered(open));
    close(listener);
    Ping unreachable("255.255.255.255"), nonsense("no address");
    EXPECT_FALSE(answered(unreachable));
    EXPECT_FALSE(answered(nonsense));
}
