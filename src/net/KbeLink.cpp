#include "net/KbeLink.h"

#include <arpa/inet.h>
#include <fcntl.h>
#include <netdb.h>
#include <netinet/tcp.h>
#include <sys/socket.h>
#include <unistd.h>

#include <cerrno>
#include <utility>

#include "engine/Time.h"
#include "lib/Bytes.h"
#include "lib/Log.h"

namespace {
constexpr std::size_t largestFrame = 16 << 20;
constexpr double loginTimeout = 10;
constexpr int networkFailure = 40;  // the code for a network that can't be reached
}  // namespace

KbeConnection::KbeConnection(int socket) : socket_(socket) {
    fcntl(socket_, F_SETFL, fcntl(socket_, F_GETFL) | O_NONBLOCK);
    const int on = 1;
    setsockopt(socket_, IPPROTO_TCP, TCP_NODELAY, &on, sizeof on);
}
KbeConnection& KbeConnection::operator=(KbeConnection&& other) noexcept {
    std::swap(socket_, other.socket_);
    std::swap(in_, other.in_);
    std::swap(out_, other.out_);
    return *this;
}

KbeConnection KbeConnection::Connect(const std::string& host, int port) {
    addrinfo hints{}, *found = nullptr;
    hints.ai_socktype = SOCK_STREAM;
    if (getaddrinfo(host.c_str(), std::to_string(port).c_str(), &hints, &found) || !found) return {};
    const int handle = socket(found->ai_family, SOCK_STREAM | SOCK_CLOEXEC, 0);
    KbeConnection connection;
    if (handle >= 0) {
        connection = KbeConnection(handle);
        if (connect(handle, found->ai_addr, found->ai_addrlen) && errno != EINPROGRESS) connection.Close();
    }
    freeaddrinfo(found);
    return connection;
}

void KbeConnection::Close() {
    if (socket_ >= 0) close(socket_);
    socket_ = -1;
    in_.clear();
    out_.clear();
}

void KbeConnection::Send(KbeFrameKind kind, std::string_view payload) {
    if (!Open()) return;
    out_ += ByteWriter().Int(static_cast<std::int32_t>(payload.size() + 1)).bytes;
    out_ += static_cast<char>(kind);
    out_ += payload;
    Flush();
}

void KbeConnection::Flush() {
    while (Open() && !out_.empty()) {
        const ssize_t sent = send(socket_, out_.data(), out_.size(), MSG_NOSIGNAL);
        if (sent > 0) out_.erase(0, static_cast<std::size_t>(sent));
        else if (errno == EAGAIN || errno == ENOTCONN) return;
        else return Close();
    }
}

void KbeConnection::Fill() {
    char buffer[65536];
    while (Open()) {
        const ssize_t received = recv(socket_, buffer, sizeof buffer, 0);
        if (received > 0) in_.append(buffer, static_cast<std::size_t>(received));
        else if (received < 0 && (errno == EAGAIN || errno == ENOTCONN)) return;
        else {  // what has arrived whole is still handed out
            close(std::exchange(socket_, -1));
            out_.clear();
        }
    }
}

std::optional<KbeConnection::Frame> KbeConnection::Receive() {
    Flush();
    Fill();
    if (in_.size() < 5) return std::nullopt;
    const auto size = static_cast<std::size_t>(static_cast<std::uint32_t>(ByteReader(in_).Int()));
    if (size == 0 || size > largestFrame) {
        Log::Warning("KbeConnection: a frame of " + std::to_string(size) + " bytes, closing");
        Close();
        return std::nullopt;
    }
    if (in_.size() < 4 + size) return std::nullopt;
    Frame frame{static_cast<KbeFrameKind>(in_[4]), in_.substr(5, size - 1)};
    in_.erase(0, 4 + size);
    return frame;
}

void KbeLink::Login(const std::string& host, int port, const std::string& account, const std::string& password, const std::string& data) {
    Disconnect(false);
    connection_ = KbeConnection::Connect(host, port);
    active_ = loggingIn_ = true;
    since_ = Time::SinceStart();
    connection_.Send(KbeFrameKind::Login, ByteWriter().Text(account).Text(password).Text(data).bytes);
}

void KbeLink::Call(const std::string& method, std::string_view blob) { connection_.Send(KbeFrameKind::Call, ByteWriter().Text(method).Text(blob).bytes); }

void KbeLink::Disconnect(bool tell) {
    connection_.Close();
    loggingIn_ = false;
    if (std::exchange(active_, false) && tell) onDisconnected.Raise();
}

void KbeLink::Poll() {
    while (const auto frame = connection_.Receive()) Guard("KbeLink", [&] { Handle(*frame); });
    if (!active_) return;
    const bool late = loggingIn_ && Time::SinceStart() - since_ > loginTimeout;
    if (connection_.Open() && !late) return;
    connection_.Close();
    active_ = false;
    if (std::exchange(loggingIn_, false)) onLoginFailed.Raise(networkFailure);
    else onDisconnected.Raise();
}

void KbeLink::Handle(const KbeConnection::Frame& frame) {
    ByteReader reader(frame.payload);
    switch (frame.kind) {
        case KbeFrameKind::LoginDone: {
            const int entity = reader.Int(), player = reader.Int();
            loggingIn_ = false;
            return onLoginDone.Raise(entity, player);
        }
        case KbeFrameKind::LoginFailed: {
            const int code = reader.Int();
            Disconnect(false);
            return onLoginFailed.Raise(code);
        }
        case KbeFrameKind::Call: {
            const std::string method(reader.Text()), blob(reader.Text());
            return onCalled.Raise(method, blob);
        }
        case KbeFrameKind::Kick: return onKicked.Raise(reader.Int());
        default: throw std::runtime_error("a frame of unknown kind " + std::to_string(static_cast<int>(frame.kind)));
    }
}
