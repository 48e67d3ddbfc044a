/*
 * Runs a ping label against a test server and then against an address that gives no answer.
 */
#include "ui/widgets/PingUtil.h"

#include "engine/Text.h"
#include "support/ServerGame.h"

class PingUtilTest : public ServerGame {};

TEST_F(PingUtilTest, TheLabelFollowsTheServerAndSays460WithoutOne) {
    Text& label = GameObject::Create("Ping", &Need("TopCanvas")).Add<Text>();
    label.Object().Add<PingUtil>();
    Advance(0.6);
    ASSERT_FALSE(label.GetText().empty());
    EXPECT_LT(std::stoi(label.GetText()), 460);
    // Neither a time nor the failure answer -1 can be mistaken for -2, which means that the
    // callback has not run yet.
    int once = -2, never = -2;
    PingUtil::CreatePing("127.0.0.1", server->Port(), &listener, [&](int milliseconds) { once = milliseconds; });
    Advance(1);
    PingUtil::CreatePing("255.255.255.255", 1, &listener, [&](int milliseconds) { never = milliseconds; });
    KbeConfigConst::Server_Current.Server_IP = "255.255.255.255";
    Advance(6);
    EXPECT_GE(once, 0);
    EXPECT_EQ(never, -1);
    EXPECT_EQ(label.GetText(), "460");
}
