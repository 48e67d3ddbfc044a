#include "net/GameHttpManager.h"

#include <chrono>

#include "engine/App.h"
#include "engine/Random.h"
#include "engine/Text.h"
#include "game/start/UIStart.h"
#include "support/ServerGame.h"

class GameHttpManagerTest : public ServerGame {
protected:
    int accepted = 0, lastAttempt = -1;

    void Answer(int status, const std::string& body) {
        WebServer::On("/game/reqServer/", [=](const WebServer::Request&) { return WebServer::Reply{status, body}; });
    }
    void Ask() {
        GameHttpManager::GetInstance().StartHttpReq("2.8.7", 201, ClientRegion::Mainland, &listener, [this] { ++accepted; },
                                                    [this](float, int attempt) { lastAttempt = attempt; });
    }
    // What the player sees in the end; "" when the start goes on.
    std::string Outcome() {
        const int before = accepted;
        for (const auto start = std::chrono::steady_clock::now(); std::chrono::steady_clock::now() - start < std::chrono::seconds(15);) {
            App::Frame(0.05);
            if (accepted > before) return "";
            if (Shown("CommonErrorMenu")) return Need("CommonErrorMenu/Content/Title").Get<Text>()->GetText();
            if (Shown("OfflineAnnouncementMenu")) return "closed";
        }
        return "nothing";
    }
    std::string OutcomeOf(int status, const std::string& body) {
        Answer(status, body);
        Ask();
        const std::string outcome = Outcome();
        Relaunch();
        return outcome;
    }
};

TEST_F(GameHttpManagerTest, OnlyAnAnswerThatNamesAServerLeadsOn) {
    const std::string error = "哎呀，出错啦~", update = "有新版本推出咯~", server = R"("serverName":"正式服-9","serverURL":"10.0.0.9","port":"30099")";
    const struct {
        int status;
        std::string body, outcome;
    } cases[] = {
        {200, "{" + server + ",\"isForceUpdate\":3}", ""},
        {200, "{" + server + ",\"isForceUpdate\":2,\"board\":\"x\"}", update},
        {200, R"({"board":"closed","endTime":5,"nowTime":9})", "closed"},
        {200, "{}", error},
        {200, "[1]", error},
        {200, R"({"serverURL":null,"port":1})", error},
        {200, "{\"serverURL\":", error},
        {200, R"({"serverURL":"10.0.0.9","port":99999})", error},
        {500, "{" + server + "}", error},
    };
    for (const auto& [status, body, outcome] : cases) {
        const KbeServerConfig before = KbeConfigConst::Server_Current;
        EXPECT_EQ(OutcomeOf(status, body), outcome) << body;
        EXPECT_EQ(KbeConfigConst::Server_Current.Server_IP, outcome.empty() ? "10.0.0.9" : before.Server_IP) << body;
    }
    EXPECT_EQ(lastAttempt, 4) << "the last one was asked for five times";
}

TEST_F(GameHttpManagerTest, WithoutAnAnswerThePlayerMayTryAgain) {
    world->web.down = true;
    Ask();
    EXPECT_EQ(Outcome(), "哎呀，出错啦~");
    EXPECT_EQ(KbeConfigConst::Server_Current.Server_Port, server->Port());
    world->web.down = false;
    Advance(1);
    Tap("CommonErrorMenu/Content/BtnList/Btn_1");
    for (int i = 0; i < 300 && !accepted; ++i) App::Frame(0.05);
    EXPECT_EQ(accepted, 1);
}

// Random values under the keys that are read: said or taken, and never a crash.
TEST_F(GameHttpManagerTest, StrangeAnswersDoNoHarm) {
    const char* keys[] = {"serverName", "serverURL", "port", "isForceUpdate", "board", "endTime", "nowTime", "hotURL", "hotURLbak", "isTestAccount", "clientVersion", "channel"};
    const auto value = [] {
        switch (Random::Range(0, 8)) {
            case 0: return Json();
            case 1: return Json(Random::Range(-5, 5));
            case 2: return Json(1e300);
            case 3: return Json("99999999999999999999");
            case 4: return Json("<b>\xE7\x8C\xAB#%{0}");
            case 5: return Json::array({1, Json::object()});
            case 6: return Json::object({{"a", 1}});
            default: return Json(true);
        }
    };
    int read = 0, refused = 0;
    for (int round = 0; round < 20000; ++round) {
        Json reply = Json::object();
        for (const char* key : keys)
            if (Random::Range(0, 3)) reply.set(key, value());
        std::string text = reply.dump();
        if (Random::Range(0, 4) == 0) text.resize(static_cast<std::size_t>(Random::Range(0, static_cast<int>(text.size()))));
        (HTTPInfo::Read(text) ? read : refused)++;
    }
    EXPECT_GT(read, 10);
    EXPECT_GT(refused, 100);
}
