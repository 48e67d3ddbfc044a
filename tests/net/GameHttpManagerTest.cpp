/*
 * Feeds GameHttpManager with prepared replies and checks which ServerState it makes of them and
 * whether the current server changes. Answer sets the reply, Ask starts the request and advances
 * the game until a state arrives. A second test skips the network and gives HTTPInfo::Read
 * thousands of random texts, to see that it either reads or refuses them.
 */
#include "net/GameHttpManager.h"

#include <optional>

#include "engine/Random.h"
#include "support/ServerGame.h"

class GameHttpManagerTest : public ServerGame {
protected:
    // Attempts are counted from 0, and -1 means that none has been reported yet.
    int lastAttempt = -1;

    void Answer(int status, const std::string& body) {
        WebServer::On("/game/reqServer/", [=](const WebServer::Request&) { return WebServer::Reply{status, body}; });
    }
    // The result stays empty if no state arrives within 600 steps, and an empty optional equals no
    // state, so a missing callback fails the comparison.
    std::optional<ServerState> Ask() {
        std::optional<ServerState> state;
        GameHttpManager::GetInstance().StartHttpReq("2.8.7", 201, ClientRegion::Mainland, &listener, [&](ServerState answer) { state = answer; },
                                                    [this](float, int attempt) { lastAttempt = attempt; });
        for (int i = 0; i < 600 && !state; ++i) Advance(0.05);
        return state;
    }
};

TEST_F(GameHttpManagerTest, OnlyAnAnswerThatNamesAServerLeadsOn) {
    const std::string server = R"("serverName":"正式服-9","serverURL":"10.0.0.9","port":"30099")";
    const struct {
        int status;
        std::string body;
        // The 500 row carries a reply that names a server properly, so it is the status alone that
        // makes it Unknown. The row with port 99999 has an address, but the port lies above 65535,
        // the highest there is.
        ServerState state;
    } cases[] = {
        {200, "{}", ServerState::Unknown},
        {200, "[1]", ServerState::Unknown},
        {200, R"({"serverURL":null,"port":1})", ServerState::Unknown},
        {200, "{\"serverURL\":", ServerState::Unknown},
        {200, R"({"serverURL":"10.0.0.9","port":99999})", ServerState::Unknown},
        {500, "{" + server + "}", ServerState::Unknown},
        {200, "{" + server + ",\"isForceUpdate\":2,\"board\":\"x\"}", ServerState::NeedsUpdate},
        {200, R"({"board":"closed","endTime":5,"nowTime":9})", ServerState::Closed},
        {200, "{" + server + ",\"isForceUpdate\":3}", ServerState::Open},
    };
    const std::string before = KbeConfigConst::Server_Current.Server_IP;
    for (const auto& [status, body, state] : cases) {
        Answer(status, body);
        EXPECT_EQ(Ask(), state) << body;
        EXPECT_EQ(KbeConfigConst::Server_Current.Server_IP, state == ServerState::Open ? "10.0.0.9" : before) << body;
        // A failing status is tried again: attempts 0 to 4 make five.
        if (status == 500) EXPECT_EQ(lastAttempt, 4) << "it was asked for five times";
    }
}

// Random values under the keys that are read: said or taken, and never a crash.
TEST_F(GameHttpManagerTest, StrangeAnswersDoNoHarm) {
    const char* keys[] = {"serverName", "serverURL", "port", "isForceUpdate", "board", "endTime", "nowTime", "hotURL", "hotURLbak", "isTestAccount", "clientVersion", "channel"};
    const auto value = [] {
        switch (Random::Range(0, 8)) {
            case 0: return Json();
            case 1: return Json(Random::Range(-5, 5));
            // Far beyond the range of an integer, as is the text of twenty digits below, which
            // doesn't fit into 64 bits either.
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
        // Some replies are cut at a random place, possibly down to nothing, so that broken JSON is
        // tried as well as strange values.
        if (Random::Range(0, 4) == 0) text.resize(static_cast<std::size_t>(Random::Range(0, static_cast<int>(text.size()))));
        (HTTPInfo::Read(text) ? read : refused)++;
    }
    // Both outcomes must really occur. A reader that refused everything, or accepted everything,
    // would otherwise pass without having been tested.
    EXPECT_GT(read, 10);
    EXPECT_GT(refused, 100);
}
