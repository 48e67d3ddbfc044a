/*
 * Opens a TCP socket on the loopback address and hands out its callers one by one, without waiting
 * for them.
 */
#include "local/Listener.h"

#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

#include <stdexcept>

Listener::Listener() {
    handle_ = socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0);
    // The port stays zero, so the system picks a free one. getsockname then writes it into this
    // address.
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof address;
    auto* plain = reinterpret_cast<sockaddr*>(&address);
    if (bind(handle_, plain, size) || listen(handle_, 32) || getsockname(handle_, plain, &size)) throw std::runtime_error("no port for the services of this machine");
    port_ = ntohs(address.sin_port);
}
Listener::~Listener() { close(handle_); }

int Listener::Accept() const { return accept4(handle_, nullptr, nullptr, SOCK_CLOEXEC | SOCK_NONBLOCK); }
