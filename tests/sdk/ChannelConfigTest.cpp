/*
 * Checks how the address of a web service is put together and how a server's description is read
 * from JSON. The address depends on shared state: the current channel, the current server, the
 * host variables of the environment and an override in serviceHost. The fixture therefore clears
 * the override before each test and puts the channel and the variables back afterwards.
 */
#include "sdk/ChannelConfig.h"

#include <gtest/gtest.h>

#include "data/HotFixConstant.h"
#include "net/HTTPInfo.h"
#include "sdk/GameSDKManager.h"
#include "sdk/ServiceHost.h"
#include "support/TestGame.h"

class ChannelConfigTest : public TestGame {
protected:
    void SetUp() override {
        TestGame::SetUp();
        serviceHost.clear();
    }
    void TearDown() override {
        GameSDKManager::curSDKChannel = StaticChannel::M_Channel;
        for (const char* name : {"CATHOTEL_HOST", "CATHOTEL_HOST_902", "CATHOTEL_HOST_412", "CATHOTEL_SERVER_BETA"}) unsetenv(name);
        TestGame::TearDown();
    }
};

TEST_F(ChannelConfigTest, EachServiceHasItsHostPortAndScheme) {
    setenv("CATHOTEL_HOST", "main", 1);
    setenv("CATHOTEL_HOST_412", "partner", 1);
    setenv("CATHOTEL_HOST_902", "test", 1);
    setenv("CATHOTEL_SERVER_BETA", "beta", 1);
    KbeConfigConst::Server_Current = {"正式服-1", "live", 1};
    // Sets the channel globally before asking, so the last one used stays in force for the direct
    // call to GetChannelConfig() further down.
    const auto url = [](SDKChannel channel, const char* path) {
        GameSDKManager::curSDKChannel = channel;
        return GameSDKConstant::GetChannelConfig().GetUrl(path);
    };
    EXPECT_EQ(url(SDKChannel::Android_Taptap, "game/sendsms/"), "https://main:31098/game/sendsms/");
    EXPECT_EQ(url(SDKChannel::Android_233, "pay/reqCreateOrder/"), "http://partner:31099/pay/reqCreateOrder/");
    EXPECT_EQ(url(SDKChannel::Android_HYKB, "game/reqServer/"), "http://test:31099/game/reqServer/");  // no accounts of its own
    // The server's address now equals CATHOTEL_SERVER_BETA, which sends the same channel to the
    // test host, with plain http and port 31099.
    KbeConfigConst::Server_Current = {"正式服-1", "beta", 1};
    EXPECT_EQ(url(SDKChannel::Android_Taptap, "game/reqServer/"), "http://test:31099/game/reqServer/");
    // The override replaces scheme, host and port together, and only the path is kept.
    serviceHost = "http://here:7";
    EXPECT_EQ(url(SDKChannel::Android_Taptap, "game/reqServer/"), "http://here:7/game/reqServer/");
    EXPECT_TRUE(GameSDKConstant::GetChannelConfig().GetAnnouncementURL().ends_with("?channel=201"));
    // Without its closing slash the path matches no service, so an error is logged and the address
    // is empty.
    ExpectError("Unknow Servicegame/sendsms");
    EXPECT_EQ(url(SDKChannel::Android_Taptap, "game/sendsms"), "");
}

TEST_F(ChannelConfigTest, AServersAnswerMayLackAnything) {
    const HTTPInfo full(Json::parse(R"({"serverName":"正式服-3","serverURL":"host","port":"30013","isTestAccount":1,"hotURL":"a","hotURLbak":"b"})"));
    EXPECT_EQ(full.GetConnectURL(), "ws://host:30013");
    EXPECT_TRUE(full.IsServerRelease());
    EXPECT_EQ(full.testAccountCode, 1);
    EXPECT_EQ(full.hotURLbak, "b");
    // An array has no named fields at all, yet it must give the same defaults as an empty object.
    for (const char* text : {"{}", "[]"}) {
        const HTTPInfo empty(Json::parse(text));
        EXPECT_EQ(empty.hotURLbak, HotFixConstant::Downloader_URL_badkup);
        EXPECT_EQ(empty.isForceUpdate, 0);
        EXPECT_FALSE(empty.IsServerRelease());
    }
}
