#include "local/WebServer.h"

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
        for (int i = 0; i < 200 && heard.status == 0 && heard.error.empty(); ++i) Advance(0.02);
        return heard;
    }
};

TEST_F(WebServerTest, TheNearestServiceAnswersAndOthersAreNotFound) {
    WebServer::On("/echo/", [](const WebServer::Request& request) { return WebServer::Reply{200, request.method + request.fields.at("a b"), ""}; });
    WebServer::On("/echo/broken", [](const WebServer::Request&) -> WebServer::Reply { throw std::runtime_error("broken service"); });
    ExpectError("broken service");
    EXPECT_EQ(Ask("/echo/x?a%20b=1%262").body, "GET1&2");
    EXPECT_EQ(Ask("/echo/x", {{"a b", std::string(200'000, 'x')}}).body, "POST" + std::string(200'000, 'x'));
    EXPECT_EQ(Ask("/echo/broken").status, 500);
    EXPECT_EQ(Ask("/other").status, 404);
    world->web.down = true;
    EXPECT_FALSE(Ask("/echo/x").Good());
}
