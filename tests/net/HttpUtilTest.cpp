/*
 * Runs HttpUtil and Web against a socket server in a thread of its own, which can also send what
 * no proper web server would. Serve starts the thread with the texts to answer, Ask sends the
 * request and pumps Web::Frame until a callback writes to `heard`, then joins the thread. Serve
 * must come before Ask, with one answer for each expected try. The last test starts no server and
 * leaves the port without anybody accepting.
 */
#include "net/HttpUtil.h"

#include <gtest/gtest.h>

#include <thread>

#include "lib/Log.h"
#include "support/OpenPort.h"

// A web server of a few lines: answers each connection with the next text, then ends.
class HttpUtilTest : public testing::Test {
protected:
    Living owner;
    std::string asked, heard;
    OpenPort port;
    std::thread server;

    void Serve(std::vector<std::string> answers) {
        Log::SetQuiet(true);
        // The answers are captured by copy, because the thread goes on after Serve has returned
        // and its parameter is gone.
        server = std::thread([this, answers] {
            for (const std::string& answer : answers) {
                const int client = port.Accept();
                char buffer[4096];
                const ssize_t got = recv(client, buffer, sizeof buffer, 0);
                // recv gives -1 on failure, which must not be turned into a huge length; nothing
                // is appended then.
                asked.append(buffer, got > 0 ? static_cast<std::size_t>(got) : 0);
                // Without MSG_NOSIGNAL, writing to a client that has already hung up would raise
                // SIGPIPE and end the whole test program.
                send(client, answer.data(), answer.size(), MSG_NOSIGNAL);
                close(client);
            }
        });
    }
    void Ask(int tries) {
        Web::Request request;
        request.url = "http://127.0.0.1:" + std::to_string(port.number) + "/x";
        request.form = {{"a b", "1&2"}};
        // The sign tells which callback ran, and appending would show it if both had.
        HttpUtil::StartHttpReq(&owner, request, [this](const std::string& text) { heard += "+" + text; }, [this](const std::string& error) { heard += "-" + error; }, tries);
        for (int i = 0; i < 4000 && heard.empty(); ++i) {
            Web::Frame();
            std::this_thread::sleep_for(std::chrono::milliseconds(5));
        }
        // The thread ends after its last answer, so fewer tries than answers would leave this
        // waiting for good. After the join `asked` can be read without a race.
        server.join();
    }
    // The length is counted in bytes, as HTTP wants it: "猫" is one character but 3 bytes in UTF-8.
    static std::string Reply(const char* status, const std::string& body) {
        return std::string("HTTP/1.1 ") + status + "\r\nContent-Length: " + std::to_string(body.size()) + "\r\nConnection: close\r\n\r\n" + body;
    }
};

TEST_F(HttpUtilTest, AFailedTryIsRepeatedAndTheFormIsEncoded) {
    // Two different failures come first, an error status and a text that isn't HTTP. Both must use
    // up a try, so the third and last one brings the good answer.
    Serve({Reply("500 No", "oops"), "rubbish", Reply("200 OK", "猫")});
    Ask(3);
    EXPECT_EQ(heard, "+猫");
    EXPECT_NE(asked.find("a%20b=1%262"), std::string::npos);
}

TEST_F(HttpUtilTest, TheLastErrorIsTold) {
    Serve({Reply("404 No", "gone"), Reply("404 No", "gone")});
    Ask(2);
    EXPECT_EQ(heard, "-HTTP 404");
}

TEST_F(HttpUtilTest, ANetworkThatSwallowsEverythingIsGivenUp) {
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    address.sin_port = htons(static_cast<std::uint16_t>(port.number));
    std::vector<int> waiting;                      // nobody lets them in: who comes next hears nothing
    // These connections fill the queue of the listening socket, where nobody accepts them. They
    // are non-blocking, as connect would otherwise stop the test once the queue is full.
    for (int i = 0; i < 10; ++i) connect(waiting.emplace_back(socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK, 0)), reinterpret_cast<sockaddr*>(&address), sizeof address);
    Web::Request request;
    request.url = "http://127.0.0.1:" + std::to_string(port.number) + "/x";
    request.timeout = 0;
    // Shortened just while the request is sent, then set back to 1 because it is shared with the
    // other tests.
    Web::patience = 0.01;
    Web::Send(&owner, request, [this](const Web::Answer& answer) { heard = answer.error; });
    Web::patience = 1;
    for (int i = 0; i < 400 && heard.empty(); ++i) {
        Web::Frame();
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
    }
    EXPECT_NE(heard, "");
    // They stay open until the wait is over; closing them earlier could make room for the request
    // in the queue.
    for (const int one : waiting) close(one);
}
