#include "net/HttpUtil.h"

#include <gtest/gtest.h>

#include "lib/Log.h"
#include "support/WebServer.h"

class HttpUtilTest : public testing::Test {
protected:
    Living owner;
    std::string heard;
    WebServer server;

    void Ask(int tries) {
        Log::SetQuiet(true);
        Web::Request request;
        request.url = server.Url();
        request.form = {{"a b", "1&2"}};
        HttpUtil::StartHttpReq(&owner, request, [this](const std::string& text) { heard += "+" + text; }, [this](const std::string& error) { heard += "-" + error; }, tries);
        for (int i = 0; i < 4000 && heard.empty(); ++i) {
            Web::Frame();
            std::this_thread::sleep_for(std::chrono::milliseconds(5));
        }
        server.Join();
    }
};

TEST_F(HttpUtilTest, AFailedTryIsRepeatedAndTheFormIsEncoded) {
    server.Serve({WebServer::Reply("500 No", "oops"), "rubbish", WebServer::Reply("200 OK", "猫")});
    Ask(3);
    EXPECT_EQ(heard, "+猫");
    EXPECT_NE(server.asked.find("a%20b=1%262"), std::string::npos);
}

TEST_F(HttpUtilTest, TheLastErrorIsTold) {
    server.Serve({WebServer::Reply("404 No", "gone"), WebServer::Reply("404 No", "gone")});
    Ask(2);
    EXPECT_EQ(heard, "-HTTP 404");
}
