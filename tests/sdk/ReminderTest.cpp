/*
 * Schedules reminders through the push service and checks when they are created, kept, forgotten
 * and shown. A request first needs the device to be registered, then goes to the web service, and
 * its outcome is added to a text as a plus or a minus. The manager remembers the kinds it has
 * scheduled for each player, which is how it avoids duplicates. One test replaces the system's
 * programs with small scripts to see what the desktop would show.
 */
#include <chrono>
#include <filesystem>
#include <thread>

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
        // A test may have put its own function here, and the next one must start without it.
        Device::browser = nullptr;
        SdkGame::TearDown();
    }
    static MobPushSDKManager& Reminders() { return Sdk().mobPushSDKManager; }
    // The delay is in seconds. A request that is ignored as a duplicate calls neither function, so
    // it leaves no mark in the text.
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
    // The handler refers to the variable, so each later change to it changes what the service says
    // next.
    WebServer::On("/v3/push/getWorkStatus", [&reply](const WebServer::Request&) { return reply; });
    const struct {
        int status;
        const char* body;
        bool stays;
    } cases[] = {
        {500, R"({"error":"busy"})", true}, {200, R"({"res":"等待发送"})", true}, {404, R"({"error":"unknown"})", false}, {200, R"({"res":"发送完成"})", false}};
    // A busy service or a reminder still waiting proves nothing, so the entry stays. An unknown or
    // a sent one is dropped, and the Create() of the next round makes a new one.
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
    // The signature covers the exact text of the body followed by the secret, so the body must not
    // be written anew after signing.
    EXPECT_EQ(asked.headers["sign"], Digest::Md5(asked.body + "secret"));
    const Json notify = Json::parse(asked.body)["pushNotify"];
    // The time is absolute and in milliseconds: 3601 seconds are 3601000 after now, give or take
    // two seconds for the run itself.
    EXPECT_NEAR(notify["taskTime"].f64(), static_cast<double>(Time::DeviceMilliseconds()) + 3601e3, 2000);
    EXPECT_EQ(notify["skipOnline"].i32(), 1);
}

TEST_F(ReminderTest, TheDesktopShowsItToWhoeverIsNotPlaying) {
    const std::string folder = Files::Persistent() + "bin/", said = folder + "said", path = std::getenv("PATH");
    const auto program = [&](const std::string& name, const std::string& text) {
        Files::Write(folder + name, "#!/bin/sh\n" + text);
        std::filesystem::permissions(folder + name, std::filesystem::perms::owner_all);
    };
    // Takes the time from the third argument, drops four and runs the rest at once instead of a
    // day later. The time is written last, so once it can be read the command has finished.
    program("systemd-run", "time=$3; shift 4; \"$@\"; echo \"$time\" >> " + said);
    program("notify-send", "echo \"$2 $3\" >> " + said);
    // The folder comes first in the path, so the scripts are found before the real programs.
    setenv("PATH", (folder + ":" + path).c_str(), 1);
    Device::browser = [](const std::string&) {};  // there is a desktop
    const auto words = [&](MobPushEnum kind) {
        Files::Delete(said);
        Create(kind, 86400);
        std::string text;
        // The scripts run as processes of their own, so real time has to pass too: at most 500
        // waits of 5 milliseconds. The text looked for fits 86300 to 86399, because a little of
        // the 86400 seconds is gone by then.
        for (int i = 0; i < 500 && text.find("--on-active=863") == std::string::npos; ++i) {
            Advance(0.02);
            std::this_thread::sleep_for(std::chrono::milliseconds(5));
            text = Files::Read(said).value_or("");
        }
        // What stands before the time is what was shown, and it is empty if nothing was.
        return text.substr(0, text.find("--"));
    };
    EXPECT_EQ(words(MobPushEnum::HourType_24), "");
    // The command looks at this file when it runs. With this content it no longer takes the player
    // to be playing, and the reminder appears.
    Files::Write(Files::Persistent() + "playing", "999999999");
    EXPECT_EQ(words(MobPushEnum::HourType_48), "猫 回来吧\n");
    setenv("PATH", path.c_str(), 1);
}

TEST_F(ReminderTest, ARegistrationThatFailedIsAskedForAgain) {
    BeSilent();
    Create(MobPushEnum::HourType_24, 86400);
    Say(R"({"type":61,"result":0})");
    EXPECT_EQ(heard, "-");
    Create(MobPushEnum::HourType_24, 86400);
    // An answer with an id and no result counts as registered. The failure before it must not have
    // left the registration marked as under way.
    Say(R"({"type":61,"RegId":"me"})");
    Advance(0.3);
    EXPECT_EQ(heard, "-+");
}
