#include <filesystem>

#include "core/Const.h"
#include "engine/Device.h"
#include "engine/Files.h"
#include "engine/Time.h"
#include "lib/Digest.h"
#include "support/SdkGame.h"

class ReminderTest : public SdkGame {
protected:
    std::string heard;
    void SetUp() override {
        SdkGame::SetUp();
        Login();
    }
    void TearDown() override {
        Device::browser = nullptr;
        SdkGame::TearDown();
    }
    static MobPushSDKManager& Reminders() { return Sdk().mobPushSDKManager; }
    void Create(MobPushEnum kind, std::int64_t delay) {
        Reminders().ReqCreatePost({kind, "猫", "回来吧", delay, true}, [this](const std::string&) { heard += "+"; }, [this](const std::string&) { heard += "-"; });
    }
};

TEST_F(ReminderTest, TwoAskedForBeforeTheDeviceIsRegisteredAreBothScheduledOnce) {
    Create(MobPushEnum::HourType_24, 86400);
    Create(MobPushEnum::HourType_24, 86400);      // the first is under way
    Create(MobPushEnum::HourType_48, 2 * 86400);
    Advance(0.5);
    EXPECT_EQ(heard, "++");
    Create(MobPushEnum::HourType_24, 86400);      // there is one
    Advance(0.5);
    EXPECT_EQ(heard, "++");
    RelaunchAtServer();
    Reminders().UpdatePrivacyPermissionStatus(true);
    Advance(0.5);
    EXPECT_TRUE(Reminders().CheckMobPushType(MobPushEnum::HourType_24));
    KbeConfigConst::playerID = "2";               // another player's are not this one's
    EXPECT_FALSE(Reminders().CheckMobPushType(MobPushEnum::HourType_24));
}

TEST_F(ReminderTest, OneIsForgottenOnlyWhenItIsGone) {
    WebServer::Reply reply;
    WebServer::On("/v3/push/getWorkStatus", [&reply](const WebServer::Request&) { return reply; });
    const struct {
        int status;
        const char* body;
        bool stays;
    } cases[] = {
        {500, R"({"error":"busy"})", true}, {200, R"({"res":"等待发送"})", true}, {404, R"({"error":"unknown"})", false}, {200, R"({"res":"发送完成"})", false}};
    for (const auto& one : cases) {
        Create(MobPushEnum::HourType_72, 7200);
        Advance(0.3);
        reply = {one.status, one.body};
        Reminders().ReqCheckPost(MobPushEnum::HourType_72);
        Advance(0.3);
        EXPECT_EQ(Reminders().CheckMobPushType(MobPushEnum::HourType_72), one.stays) << one.body;
    }
    Create(MobPushEnum::HourType_72, 7200);
    Advance(0.3);
    Reminders().ReqCanclePost(MobPushEnum::HourType_72);
    Advance(0.3);
    EXPECT_FALSE(Reminders().CheckMobPushType(MobPushEnum::HourType_72));
}

TEST_F(ReminderTest, TheServiceGetsASignedRequestWithItsTime) {
    WebServer::Request asked;
    WebServer::On("/v3/push/createPush", [&asked](const WebServer::Request& request) {
        asked = request;
        return WebServer::Reply{200, R"({"res":{"batchId":"1"}})"};
    });
    setenv("CATHOTEL_PUSH_APP_SECRET", "secret", 1);
    Create(MobPushEnum::HourType_24, 3601);
    Advance(0.3);
    unsetenv("CATHOTEL_PUSH_APP_SECRET");
    EXPECT_EQ(asked.headers["sign"], Digest::Md5(asked.body + "secret"));
    const Json notify = Json::parse(asked.body)["pushNotify"];
    EXPECT_NEAR(notify["taskTime"].f64(), static_cast<double>(Time::DeviceMilliseconds()) + 3601e3, 2000);
    EXPECT_EQ(notify["skipOnline"].i32(), 1);
}

TEST_F(ReminderTest, TheDesktopShowsIt) {
    const std::string folder = Files::Persistent() + "bin", said = folder + "/said", path = std::getenv("PATH");
    Files::Write(folder + "/systemd-run", "#!/bin/sh\necho \"$3 $5 $7 $8\" > " + said + "\n");
    std::filesystem::permissions(folder + "/systemd-run", std::filesystem::perms::owner_all);
    setenv("PATH", (folder + ":" + path).c_str(), 1);
    Device::browser = [](const std::string&) {};  // there is a desktop
    Create(MobPushEnum::HourType_24, 86400);
    Advance(0.3);
    setenv("PATH", path.c_str(), 1);
    const std::string words = Files::Read(said).value_or("");
    EXPECT_TRUE(words.starts_with("--on-active=863") && words.ends_with(" notify-send 猫 回来吧\n")) << words;
}
