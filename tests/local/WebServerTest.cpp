/*
 * Sends real requests to the web server of the test world and looks at what comes back. A test
 * registers services under paths with WebServer::On, then calls Ask or Web::Send and advances the
 * game until the answer's callback has run. Covered are the progress of an upload, the choice
 * between services, a service that throws, and a server that is down.
 */
#include "local/WebServer.h"

#include <algorithm>

#include "engine/Files.h"
#include "engine/Web.h"
#include "support/ServerGame.h"

class WebServerTest : public ServerGame {
protected:
    Web::Answer Ask(const std::string& path, std::vector<std::pair<std::string, std::string>> form = {}) {
        Web::Answer heard;
        Web::Request request;
        request.url = world->web.Address() + path;
        request.form = std::move(form);
        Web::Send(&listener, request, [&heard](const Web::Answer& answer) { heard = answer; });
        // An answer has either a status or an error, so both must still be empty for the wait to
        // go on. After 200 steps it gives up and returns the empty answer, which fails the checks
        // on it.
        for (int i = 0; i < 200 && heard.status == 0 && heard.error.empty(); ++i) Advance(0.02);
        return heard;
    }
};

TEST_F(WebServerTest, AnUploadTellsHowFarItIs) {
    WebServer::On("/keep/", [](const WebServer::Request&) { return WebServer::Reply{200, "kept"}; });
    Web::Request request;
    request.url = world->web.Address() + "/keep/";
    request.file = Files::Persistent() + "long.log";
    // 4 << 20 is 4 MiB, large enough that progress is expected to be told more than once on the
    // way.
    Files::Write(request.file, std::string(4 << 20, 'x'));
    std::vector<float> parts;
    std::string heard;
    request.progress = [&](float part) { parts.push_back(part); };
    // Body and error are joined so that a failed upload also ends the wait and shows its reason in
    // the comparison.
    Web::Send(&listener, request, [&](const Web::Answer& answer) { heard = answer.body + answer.error; });
    for (int i = 0; i < 500 && heard.empty(); ++i) Advance(0.02);
    EXPECT_EQ(heard, "kept");
    ASSERT_GT(parts.size(), 1u);
    EXPECT_TRUE(std::is_sorted(parts.begin(), parts.end()));
    EXPECT_EQ(parts.back(), 1);
}

TEST_F(WebServerTest, TheNearestServiceAnswersAndOthersAreNotFound) {
    WebServer::On("/echo/", [](const WebServer::Request& request) { return WebServer::Reply{200, request.method + request.fields.at("a b"), ""}; });
    // This path also lies under "/echo/". The longer one must win, or the request would be echoed
    // instead of ending in status 500.
    WebServer::On("/echo/broken", [](const WebServer::Request&) -> WebServer::Reply { throw std::runtime_error("broken service"); });
    ExpectError("broken service");
    // The name and value are decoded once: "a%20b" becomes "a b" and "1%262" becomes "1&2".
    // Decoding before the split at '&' would cut the value short.
    EXPECT_EQ(Ask("/echo/x?a%20b=1%262").body, "GET1&2");
    // Giving a form makes it a POST, and 200,000 characters check that a long body arrives whole.
    EXPECT_EQ(Ask("/echo/x", {{"a b", std::string(200'000, 'x')}}).body, "POST" + std::string(200'000, 'x'));
    EXPECT_EQ(Ask("/echo/broken").status, 500);
    EXPECT_EQ(Ask("/other").status, 404);
    world->web.down = true;
    EXPECT_FALSE(Ask("/echo/x").Good());
}
