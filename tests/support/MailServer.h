// A mail server of a few lines: takes what comes from everyone but "nobody@x", and ends after so many mails.
#pragma once
#include <string>
#include <thread>

#include "support/OpenPort.h"

class MailServer {
public:
    explicit MailServer(int mails) {
        thread_ = std::thread([this, mails] {
            for (int mail = 0; mail < mails; ++mail) Serve(port_.Accept());
        });
    }
    ~MailServer() {
        port_.Shut();
        if (thread_.joinable()) thread_.join();
    }
    int Port() const { return port_.number; }
    const std::string& Heard() {                          // all that was said, once the last mail has come
        if (thread_.joinable()) thread_.join();
        return heard_;
    }

private:
    void Serve(int client) {
        const auto say = [client](const std::string& line) { send(client, (line + "\r\n").data(), line.size() + 2, MSG_NOSIGNAL); };
        say("220 here");
        std::string line;
        bool isBody = false;
        for (char letter; recv(client, &letter, 1, 0) == 1;) {
            line += letter;
            if (!line.ends_with("\r\n")) continue;
            heard_ += line;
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
    const OpenPort port_;
    std::string heard_;
    std::thread thread_;
};
