// A port of this machine on which a test listens, until the port ends.
#pragma once
#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <stdexcept>

class OpenPort {
public:
    OpenPort() {
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        socklen_t size = sizeof address;
        auto* plain = reinterpret_cast<sockaddr*>(&address);
        if (bind(socket_, plain, size) || listen(socket_, 4) || getsockname(socket_, plain, &size)) throw std::runtime_error("no port");
        number = ntohs(address.sin_port);
    }
    ~OpenPort() { close(socket_); }
    OpenPort(const OpenPort&) = delete;
    OpenPort& operator=(const OpenPort&) = delete;
    int Accept() const { return accept(socket_, nullptr, nullptr); }  // waits for a caller; below 0 once it is shut
    void Shut() const { shutdown(socket_, SHUT_RDWR); }
    int number = 0;

private:
    const int socket_ = socket(AF_INET, SOCK_STREAM, 0);
};
