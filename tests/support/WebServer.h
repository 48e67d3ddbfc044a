// A web server of a few lines: answers each connection with the next text, then ends.
#pragma once
#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <cstdlib>
#include <string>
#include <thread>
#include <vector>

// Serve opens the port and starts one thread that takes the connections in turn, one for each
// answer. Url is of use only after Serve, which learns the port. Join returns once every answer
// has been fetched, so a test must make as many connections as it gave answers.
class WebServer {
public:
    std::string asked;                            // all requests, whole; to be read after Join
    // A std::thread destroyed while joinable ends the program, and this one still writes to
    // `asked`.
    ~WebServer() { Join(); }

    void Serve(std::vector<std::string> answers) {
        const int listener = socket(AF_INET, SOCK_STREAM, 0);
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        socklen_t size = sizeof address;
        bind(listener, reinterpret_cast<sockaddr*>(&address), size);
        // Listens before the thread exists, so a client can connect as soon as Serve returns.
        listen(listener, 4);
        // The port was left at 0, so the system picked a free one; this asks which.
        getsockname(listener, reinterpret_cast<sockaddr*>(&address), &size);
        port_ = ntohs(address.sin_port);
        thread_ = std::thread([this, listener, answers = std::move(answers)] {
            for (const std::string& answer : answers) {
                const int client = accept(listener, nullptr, nullptr);
                asked += Read(client);
                // With MSG_NOSIGNAL a client that has already left gives an error instead of a
                // SIGPIPE that would end the tests.
                send(client, answer.data(), answer.size(), MSG_NOSIGNAL);
                close(client);
            }
            close(listener);
        });
    }
    std::string Url() const { return "http://127.0.0.1:" + std::to_string(port_) + "/x"; }
    void Join() {
        if (thread_.joinable()) thread_.join();
    }
    static std::string Reply(const char* status, const std::string& body) {
        return std::string("HTTP/1.1 ") + status + "\r\nContent-Length: " + std::to_string(body.size()) + "\r\nConnection: close\r\n\r\n" + body;
    }

private:
    static std::string Read(int client) {
        std::string request;
        for (std::size_t whole = 1; request.size() < whole;) {
            char buffer[4096];
            const ssize_t got = recv(client, buffer, sizeof buffer, 0);
            if (got <= 0) break;
            request.append(buffer, static_cast<std::size_t>(got));
            const std::size_t head = request.find("\r\n\r\n"), length = request.find("Content-Length: ");
            // Until the blank line has come, one byte more than received is wanted, so the loop
            // reads on. Then the size is known: a head that ends at 80 with "Content-Length: 12"
            // makes 80 + 4 + 12 = 96. Without that header the body counts as 0; the 16 skips the
            // header's name.
            whole = head == std::string::npos ? request.size() + 1 : head + 4 + (length < head ? std::strtoul(&request[length + 16], nullptr, 10) : 0);
        }
        return request;
    }
    int port_ = 0;
    std::thread thread_;
};
