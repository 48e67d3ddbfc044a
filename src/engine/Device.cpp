#include "engine/Device.h"

#include <SDL.h>
#include <ifaddrs.h>
#include <net/if.h>
#include <netdb.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>
#include <cctype>
#include <cerrno>
#include <memory>
#include <utility>

#include "lib/Log.h"

void Device::SetClipboard(const std::string& text) { SDL_SetClipboardText(text.c_str()); }
std::string Device::Clipboard() {
    const std::unique_ptr<char, decltype(&SDL_free)> text(SDL_GetClipboardText(), SDL_free);
    return text ? text.get() : "";
}

// Links come from servers and tables.
bool Device::OpenLink(const std::string& link) {
    std::string scheme = link.substr(0, std::min(link.find("://"), link.size()));
    std::transform(scheme.begin(), scheme.end(), scheme.begin(), [](unsigned char letter) { return static_cast<char>(std::tolower(letter)); });
    const bool plain = std::all_of(scheme.begin(), scheme.end(), [](unsigned char letter) { return std::isalnum(letter) || letter == '-' || letter == '.'; });
    if (scheme.size() == link.size() || scheme.empty() || !std::isalpha(static_cast<unsigned char>(scheme[0])) || !plain || scheme == "file") {
        Log::Warning("this is no link to open: " + link);
        return false;
    }
    return SDL_OpenURL(link.c_str()) == 0;
}

NetworkKind Device::Network() {
    ifaddrs* first = nullptr;
    if (getifaddrs(&first)) return NetworkKind::None;
    const std::unique_ptr<ifaddrs, decltype(&freeifaddrs)> all(first, freeifaddrs);
    NetworkKind kind = NetworkKind::None;
    for (const ifaddrs* one = first; one; one = one->ifa_next) {
        const bool usable = one->ifa_addr && (one->ifa_addr->sa_family == AF_INET || one->ifa_addr->sa_family == AF_INET6) &&
                            (one->ifa_flags & IFF_RUNNING) && !(one->ifa_flags & IFF_LOOPBACK);
        if (!usable) continue;
        const std::string name = one->ifa_name;
        const bool carrier = name.starts_with("rmnet") || name.starts_with("ccmni") || name.starts_with("pdp_ip") || name.starts_with("wwan");
        if (!carrier) return NetworkKind::Local;
        kind = NetworkKind::Carrier;
    }
    return kind;
}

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
    milliseconds_ = static_cast<int>((Now() - sent_) * 1000);
    return true;
}
