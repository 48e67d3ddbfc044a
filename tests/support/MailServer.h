// A mail server of a few lines: takes what comes from everyone but "nobody@x", and ends after so many mails.
#pragma once
#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <string>
#include <thread>

class MailServer {
public:
    explicit MailServer(int mails) {
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        socklen_t size = sizeof address;
        bind(listener_, reinterpret_cast<sockaddr*>(&address), size);
        listen(listener_, 4);
        getsockname(listener_, reinterpret_cast<sockaddr*>(&address), &size);
        port_ = ntohs(address.sin_port);
        thread_ = std::thread([this, mails] {
            for (int mail = 0; mail < mails; ++mail) Serve(accept(listener_, nullptr, nullptr));
        });
    }
    ~MailServer() {
        shutdown(listener_, SHUT_RDWR);
        if (thread_.joinable()) thread_.join();
        close(listener_);
    }
    int Port() const { return port_; }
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
    const int listener_ = socket(AF_INET, SOCK_STREAM, 0);
    int port_ = 0;
    std::string heard_;
    std::thread thread_;
};
