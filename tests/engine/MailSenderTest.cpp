#include "engine/MailSender.h"

#include <gtest/gtest.h>
#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <thread>

#include "lib/Base64.h"

// A mail server of a few lines: takes what comes from everyone but "nobody@x".
TEST(MailSender, HandsTheMailToItsServerOrSaysWhyNot) {
    const int listener = socket(AF_INET, SOCK_STREAM, 0);
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof address;
    bind(listener, reinterpret_cast<sockaddr*>(&address), size);
    listen(listener, 4);
    getsockname(listener, reinterpret_cast<sockaddr*>(&address), &size);
    std::string heard;
    std::thread server([&] {
        for (int mail = 0; mail < 2; ++mail) {
            const int client = accept(listener, nullptr, nullptr);
            const auto say = [client](const std::string& line) { send(client, (line + "\r\n").data(), line.size() + 2, MSG_NOSIGNAL); };
            say("220 here");
            std::string line;
            bool isBody = false;
            for (char letter; recv(client, &letter, 1, 0) == 1;) {
                line += letter;
                if (!line.ends_with("\r\n")) continue;
                heard += line;
                if (isBody) {
                    if (line == ".\r\n") say("250 taken"), isBody = false;
                } else if (line.starts_with("DATA")) {
                    say("354 go on"), isBody = true;
                } else {
                    say(line.starts_with("MAIL FROM:<nobody") ? "550 who?" : line.starts_with("QUIT") ? "221 bye" : "250 good");
                }
                line.clear();
            }
            close(client);
        }
    });
    MailSender::Mail mail{"tester@x", "", "developer@x", "日志", "看这个", {{"log.txt", "lines"}}};
    MailSender::Send(mail, "127.0.0.1", ntohs(address.sin_port));
    mail.from = "nobody@x";
    EXPECT_THROW(MailSender::Send(mail, "127.0.0.1", ntohs(address.sin_port)), std::runtime_error);
    server.join();
    close(listener);
    for (const std::string& part : {std::string("RCPT TO:<developer@x>"), "=?utf-8?B?" + Base64::Encode("日志") + "?=", Base64::Encode("看这个"), std::string("log.txt"), Base64::Encode("lines")})
        EXPECT_NE(heard.find(part), std::string::npos) << part << "\n" << heard;
}
