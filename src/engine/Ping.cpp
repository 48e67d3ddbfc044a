/*
 * Times a TCP connection without blocking: the constructor begins it, and Done, asked again and
 * again, notes the time once it is made or refused. If it can't begin or fails otherwise, the
 * socket is closed and Done stays false.
 */
#include "engine/Ping.h"

#include <SDL.h>
#include <netdb.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <cerrno>
#include <utility>

namespace {
double Now() { return static_cast<double>(SDL_GetPerformanceCounter()) / static_cast<double>(SDL_GetPerformanceFrequency()); }
}  // namespace

Ping::Ping(const std::string& address, int port) : sent_(Now()) {
    addrinfo hints{}, *found = nullptr;
    hints.ai_flags = AI_NUMERICHOST;  // a name would have to be looked up first, and the frame would wait for it
    hints.ai_socktype = SOCK_STREAM;
    if (getaddrinfo(address.c_str(), std::to_string(port).c_str(), &hints, &found) || !found) return;
    socket_ = socket(found->ai_family, SOCK_STREAM | SOCK_CLOEXEC | SOCK_NONBLOCK, 0);
    const bool begun = socket_ >= 0 && (connect(socket_, found->ai_addr, found->ai_addrlen) == 0 || errno == EINPROGRESS || errno == ECONNREFUSED);
    // An address that can't be parsed has returned above with the same result: no socket.
    if (!begun) Drop();
    freeaddrinfo(found);
}
void Ping::Drop() {
    if (socket_ >= 0) close(std::exchange(socket_, -1));
}

bool Ping::Done() {
    if (milliseconds_ >= 0) return true;
    pollfd asked{socket_, POLLOUT, 0};
    if (socket_ < 0 || poll(&asked, 1, 0) <= 0) return false;
    int error = 0;
    socklen_t size = sizeof error;
    getsockopt(socket_, SOL_SOCKET, SO_ERROR, &error, &size);
    if (error != 0 && error != ECONNREFUSED) {  // nobody will answer
        Drop();
        return false;
    }
    // Counted up to this call and not to the answer itself, so rare calls to Done give larger
    // numbers.
    milliseconds_ = static_cast<int>((Now() - sent_) * 1000);
    return true;
}
