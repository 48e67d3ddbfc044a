/*
 * Carries the session over one non-blocking socket, with TLS if asked for, and turns incoming
 * frames into events and calls on the one live entity. KbeConnection deals in bytes and frames,
 * KbeLink in login, entity and silence. Sent frames collect in out_ and leave as the socket takes
 * them. Poll drives the rest and has to be called again and again: it finishes the name lookup,
 * sends, reads, hands out whole frames and then checks whether the server has been quiet too long.
 * Only the name lookup uses another thread.
 */
#include "net/KbeLink.h"

#include <arpa/inet.h>
#include <fcntl.h>
#include <netdb.h>
#include <netinet/tcp.h>
#include <openssl/err.h>
#include <openssl/ssl.h>
#include <sys/socket.h>
#include <unistd.h>

#include <atomic>
#include <cerrno>
#include <thread>
#include <utility>

#include "engine/Time.h"
#include "lib/Log.h"
#include "net/SessionTimes.h"

namespace {
// 2 << 20 is 2097152 bytes, counted with the kind byte.
constexpr std::size_t largestFrame = 2 << 20;
constexpr int networkFailure = 40;  // the code for a network that can't be reached
}  // namespace

void KbeConnection::Adopt(int socket) {
    socket_ = socket;
    // Poll runs on the caller's thread, so no read or write may wait.
    fcntl(socket_, F_SETFL, fcntl(socket_, F_GETFL) | O_NONBLOCK);
    const int atOnce = 1;
    // Small frames leave at once instead of being held back to be joined with later ones.
    setsockopt(socket_, IPPROTO_TCP, TCP_NODELAY, &atOnce, sizeof atOnce);
}
KbeConnection& KbeConnection::operator=(KbeConnection&& other) noexcept {
    // Swapping hands the old socket to `other`, so no two objects own the same handle.
    std::swap(socket_, other.socket_);
    std::swap(lookup_, other.lookup_);
    std::swap(heard_, other.heard_);
    std::swap(host_, other.host_);
    std::swap(tls_, other.tls_);
    std::swap(taken_, other.taken_);
    std::swap(in_, other.in_);
    std::swap(out_, other.out_);
    return *this;
}

// Shared by the connection and the lookup thread. Whichever lets go last frees the addresses, so a
// connection may close while the thread is still asking.
struct KbeConnection::Lookup {
    addrinfo* found = nullptr;
    std::atomic<bool> done = false;
    ~Lookup() {
        if (found) freeaddrinfo(found);
    }
    void Ask(const std::string& host, const std::string& port, int flags) {
        addrinfo hints{};
        hints.ai_socktype = SOCK_STREAM;
        hints.ai_flags = flags;
        // `done` is set last, after `found` is written, because the other thread reads `found`
        // once it sees `done`. A failed try with flags leaves it false, so that the name is asked
        // for next; a failed try without flags ends the lookup with no address.
        done = getaddrinfo(host.c_str(), port.c_str(), &hints, &found) == 0 || flags == 0;
    }
};

// A name may take seconds when the network is bad, and the system has no way to ask for one without waiting.
KbeConnection KbeConnection::Connect(const std::string& host, int port, bool secure) {
    KbeConnection connection;
    if (secure) connection.host_ = host;
    connection.lookup_ = std::make_shared<Lookup>();
    const auto ask = [lookup = connection.lookup_, host, port = std::to_string(port)](int flags) { lookup->Ask(host, port, flags); };
    ask(AI_NUMERICHOST);
    if (!connection.lookup_->done) std::thread(ask, 0).detach();
    return connection;
}

void KbeConnection::FinishLookup() {
    if (!lookup_ || !lookup_->done) return;
    // Taking the lookup out makes the steps below run once, though each Receive calls this.
    const auto lookup = std::exchange(lookup_, nullptr);
    const addrinfo* found = lookup->found;
    const int handle = found ? socket(found->ai_family, SOCK_STREAM | SOCK_CLOEXEC, 0) : -1;
    if (handle < 0) return Close();
    Adopt(handle);
    // A non-blocking connect normally answers EINPROGRESS; whether it worked shows in later reads
    // and writes.
    if (connect(handle, found->ai_addr, found->ai_addrlen) && errno != EINPROGRESS) return Close();
    if (!host_.empty()) Secure();
}

bool KbeConnection::IsThisMachine(const std::string& host) {
    in_addr address{};                                   // 127.x.x.x; a name may begin so, too
    return host == "localhost" || host == "::1" || (inet_pton(AF_INET, host.c_str(), &address) == 1 && ntohl(address.s_addr) >> 24 == 127);
}

// The handshake goes on with the first bytes that are sent or asked for.
void KbeConnection::Secure() {
    // Made once and shared by all connections. SSL_VERIFY_PEER makes the handshake fail when the
    // certificate doesn't lead to one of the system's authorities.
    static const std::shared_ptr<SSL_CTX> context = [] {
        std::shared_ptr<SSL_CTX> made(SSL_CTX_new(TLS_client_method()), SSL_CTX_free);
        SSL_CTX_set_min_proto_version(made.get(), TLS1_2_VERSION);
        SSL_CTX_set_default_verify_paths(made.get());
        SSL_CTX_set_verify(made.get(), SSL_VERIFY_PEER, nullptr);
        return made;
    }();
    tls_.reset(SSL_new(context.get()), SSL_free);
    // out_ may move in memory between two tries of the same write, which OpenSSL refuses by
    // default. Partial writes let Flush drop what has left already.
    SSL_set_mode(tls_.get(), SSL_MODE_ENABLE_PARTIAL_WRITE | SSL_MODE_ACCEPT_MOVING_WRITE_BUFFER);
    // Tells the server which name is wanted, so that it can pick the matching certificate.
    SSL_set_tlsext_host_name(tls_.get(), host_.c_str());
    if (!X509_VERIFY_PARAM_set1_ip_asc(SSL_get0_param(tls_.get()), host_.c_str())) SSL_set1_host(tls_.get(), host_.c_str());  // an address is no name
    SSL_set_fd(tls_.get(), socket_);
    SSL_set_connect_state(tls_.get());
}

namespace {
// Translates a TLS result into the convention of send and recv, -1 with errno, so that Flush and
// Fill need no case for TLS.
long Result(const SSL* tls, int done) {
    if (done > 0) return done;
    const int error = SSL_get_error(tls, done);
    const bool waits = error == SSL_ERROR_WANT_READ || error == SSL_ERROR_WANT_WRITE;
    if (!waits && SSL_get_verify_result(tls) != X509_V_OK) Log::Warning("KbeConnection: " + std::string(X509_verify_cert_error_string(SSL_get_verify_result(tls))));
    // ENOTCONN counts as waiting, as the connect may still be under way. Everything else, also an
    // orderly end by the server, becomes ECONNRESET.
    errno = waits || errno == ENOTCONN ? EAGAIN : ECONNRESET;
    return -1;
}
}  // namespace
long KbeConnection::Write(const char* bytes, std::size_t size) {
    // Without MSG_NOSIGNAL, writing to a connection that the other side has closed would raise
    // SIGPIPE, which ends the process by default.
    if (!tls_) return send(socket_, bytes, size, MSG_NOSIGNAL);
    // SSL_get_error also looks at the thread's error queue, so an old entry would be blamed on
    // this call. errno is reset for the same reason: Result reads it.
    ERR_clear_error();
    errno = 0;
    return Result(tls_.get(), SSL_write(tls_.get(), bytes, static_cast<int>(size)));
}
long KbeConnection::Read(char* bytes, std::size_t size) {
    if (!tls_) return recv(socket_, bytes, size, 0);
    ERR_clear_error();
    errno = 0;
    return Result(tls_.get(), SSL_read(tls_.get(), bytes, static_cast<int>(size)));
}

// Drops unread frames as well. It may be called repeatedly, and during a lookup it gives up only
// this side's share.
void KbeConnection::Close() {
    if (socket_ >= 0) close(socket_);
    socket_ = -1;
    lookup_ = nullptr;
    tls_ = nullptr;
    in_.clear();
    taken_ = 0;
    out_.clear();
}

void KbeConnection::Send(KbeFrameKind kind, std::string_view payload) {
    if (!Open()) return;
    // The length counts the kind byte but not itself: a payload of 10 bytes is announced as 11 and
    // takes 15 on the wire.
    out_ += ByteWriter().Int(static_cast<std::int32_t>(payload.size() + 1)).bytes;
    out_ += static_cast<char>(kind);
    out_ += payload;
    Flush();
}

void KbeConnection::Flush() {
    // While the lookup runs there is no socket, so the bytes stay in out_ until a later Receive.
    while (socket_ >= 0 && !out_.empty()) {
        const long sent = Write(out_.data(), out_.size());
        if (sent > 0) out_.erase(0, static_cast<std::size_t>(sent));
        else if (errno == EAGAIN || errno == ENOTCONN) return;
        else return Close();
    }
}

void KbeConnection::Fill() {
    char buffer[65536];
    while (socket_ >= 0) {
        const long received = Read(buffer, sizeof buffer);
        if (received > 0) {
            // Counts raw bytes, not frames, so a long frame that arrives slowly still shows that
            // the server is alive.
            heard_ += static_cast<std::uint64_t>(received);
            in_.append(buffer, static_cast<std::size_t>(received));
        } else if (received < 0 && (errno == EAGAIN || errno == ENOTCONN)) return;
        else {  // what has arrived whole is still handed out
            // Unlike Close, this keeps in_, so that a kick sent just before the end is still read.
            close(std::exchange(socket_, -1));
            out_.clear();
        }
    }
}

// The system has measured it while it connected.
std::optional<int> KbeConnection::RoundTrip() {
    FinishLookup();
    tcp_info info{};
    socklen_t size = sizeof info;
    if (socket_ < 0 || getsockopt(socket_, IPPROTO_TCP, TCP_INFO, &info, &size) || info.tcpi_state != TCP_ESTABLISHED) return std::nullopt;
    // The system gives microseconds; adding 500 rounds to the nearest millisecond: 41600 becomes
    // 42.
    return static_cast<int>((info.tcpi_rtt + 500) / 1000);
}

std::optional<KbeConnection::Frame> KbeConnection::Receive() {
    FinishLookup();
    Flush();
    Fill();
    auto frame = Next();
    // Ask and Here only prove that the other side is alive. They are dealt with here and never
    // reach the caller.
    for (; frame && (frame->kind == KbeFrameKind::Ask || frame->kind == KbeFrameKind::Here); frame = Next())
        if (frame->kind == KbeFrameKind::Ask) Send(KbeFrameKind::Here, "");
    return frame;
}

std::optional<KbeConnection::Frame> KbeConnection::Next() {
    // taken_ marks what has been handed out. Those bytes are erased only when no whole frame is
    // left, so a buffer full of frames is moved once and not for each.
    const std::string_view rest = std::string_view(in_).substr(taken_);
    const auto size = rest.size() < 5 ? 0 : static_cast<std::size_t>(static_cast<std::uint32_t>(ByteReader(rest).Int()));
    // Fewer than 5 bytes can't hold the length and the kind. A length out of range must not wait
    // for more bytes: it goes on to the closing below.
    if (rest.size() < 5 || (size > 0 && size <= largestFrame && rest.size() < 4 + size)) {
        in_.erase(0, std::exchange(taken_, 0));
        return std::nullopt;
    }
    // After a wrong length nobody can tell where the next frame begins, so the connection can't go
    // on.
    if (size == 0 || size > largestFrame) {
        Log::Warning("KbeConnection: a frame of " + std::to_string(size) + " bytes, closing");
        Close();
        return std::nullopt;
    }
    taken_ += 4 + size;
    return Frame{static_cast<KbeFrameKind>(rest[4]), std::string(rest.substr(5, size - 1))};
}

void EntityCall::Call(std::string_view method, std::string_view argument) const { entity_.link->CallBase(entity_, method, argument); }

void KbeLink::Login(const std::string& host, int port, const std::string& account, const std::string& password, const std::string& data) {
    // Ends the old session without onDisconnected, as the caller is replacing it on purpose.
    Disconnect(false);
    connection_ = KbeConnection::Connect(host, port);
    active_ = loggingIn_ = true;
    silent_ = 0;
    connection_.Send(KbeFrameKind::Login, ByteWriter().Text(account).Text(password).Text(data).bytes);
}

void KbeLink::CallBase(const Entity& entity, std::string_view method, std::string_view argument) {
    const EntityMethod* known = entity.definition->BaseMethod(method);
    if (!known || !Connected()) return Log::Warning("KbeLink: no call of " + std::string(method));
    // Only the first unanswered call restarts the clock; if each did, steady calling would hide a
    // dead server. The restart also lets Listen pass the `ask` mark from below.
    if (!std::exchange(waits_, true)) silent_ = 0;
    connection_.Send(KbeFrameKind::Call, ByteWriter().Int(entity.id).Number(known->id).Text(argument).bytes);
}

void KbeLink::Disconnect(bool tell) {
    connection_.Close();
    loggingIn_ = false;
    EndEntity();
    // active_ falls before the signal and the signal comes last, so a loss is told once and a
    // listener may log in again at once.
    if (std::exchange(active_, false) && tell) onDisconnected.Raise();
}

void KbeLink::EndEntity() {
    if (!entity_) return;
    entity_->End();
    // This can run inside one of the entity's own methods, so the object is parked and not
    // destroyed; the next Poll lets it go.
    ended_.push_back(std::exchange(entity_, nullptr));
}

void KbeLink::Poll() {
    ended_.clear();
    while (const auto frame = connection_.Receive()) Guard("KbeLink", [&] { Handle(*frame); });
    if (!active_ || (connection_.Open() && Listen())) return;
    // Read before Disconnect clears it. A connection lost during login is reported as a failed
    // login with code 40, not as a disconnect.
    const bool refused = loggingIn_;
    Disconnect(!refused);
    if (refused) onLoginFailed.Raise(networkFailure);
}

bool KbeLink::Listen() {
    const float before = silent_;
    silent_ += Time::UnscaledDelta();
    // Compares the old count with the new one while storing the new one: any new byte ends the
    // silence and the wait.
    if (std::exchange(heard_, connection_.Heard()) != connection_.Heard()) {
        silent_ = 0;
        waits_ = false;
    }
    if (loggingIn_) return silent_ < SessionTimes::login;
    const float ask = waits_ ? SessionTimes::ask : SessionTimes::rest;
    // True only in the frame that passes the mark. If `ask` were 5, going from 4.98 to 5.01 sends
    // one Ask, and the next frame, starting at 5.01, sends none.
    if (before < ask && silent_ >= ask) connection_.Send(KbeFrameKind::Ask, "");
    return silent_ < ask + SessionTimes::silence;
}

void KbeLink::Handle(const KbeConnection::Frame& frame) {
    ByteReader reader(frame.payload);
    switch (frame.kind) {
        case KbeFrameKind::LoginFailed: {
            const int code = reader.Number<std::uint16_t>();
            // Clears active_, so that Poll doesn't report the same failure a second time.
            Disconnect(false);
            return onLoginFailed.Raise(code);
        }
        case KbeFrameKind::Kick: return onKicked.Raise(reader.Number<std::uint16_t>());
        case KbeFrameKind::Entity: return Create(reader);
        case KbeFrameKind::Properties:
            if (entity_) Update(*entity_, reader);
            return;
        case KbeFrameKind::Call: {
            // The fields are read in the order they were written: entity id, method id, then the
            // arguments, which stay in the reader for OnRemoteCall.
            if (!entity_ || entity_->id != reader.Int()) return;  // of one that is gone
            const EntityMethod* method = entity_->definition->ClientMethod(reader.Number<std::uint16_t>());
            if (method) entity_->OnRemoteCall(*method, reader);
            return;
        }
        default: throw std::runtime_error("a frame of unknown kind " + std::to_string(static_cast<int>(frame.kind)));
    }
}

void KbeLink::Create(ByteReader& reader) {
    // The type is checked before the old entity ends, so an unknown one leaves the current entity
    // in place.
    const auto definition = EntityDef::Instance().idmoduledefs.find(reader.Number<std::uint16_t>());
    if (definition == EntityDef::Instance().idmoduledefs.end()) throw std::runtime_error("an entity of unknown type");
    EndEntity();
    // The local pointer keeps the entity alive to the end of this method, even if one of its own
    // calls below disconnects.
    const std::shared_ptr<Entity> entity = entity_ = classes_.at(definition->second->name)();
    entity->definition = definition->second;
    entity->link = this;
    entity->id = reader.Int();
    entity->OnBasePart();
    // The first values are set before OnStart, so it can use them; CallPropertyChanges follows
    // once the entity is started and `inited`.
    Update(*entity, reader);
    loggingIn_ = false;
    entity->OnStart();
    entity->inited = true;
    entity->CallPropertyChanges();
}

void KbeLink::Update(Entity& entity, ByteReader& reader) {
    while (!reader.Rest().empty()) {
        // Each value carries its own length and is read even when its number is unknown, so the
        // properties after it still line up.
        const EntityProperty* property = entity.definition->Property(reader.Number<std::uint8_t>());
        ByteReader value(reader.Text());
        if (property) entity.OnPropertyUpdate(*property, value);
    }
}
