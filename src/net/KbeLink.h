// The client's side of the entity protocol: one non-blocking socket, polled each frame, and the entity that the server has created
// on this client. Both ends use KbeConnection.
#pragma once
#include <array>
#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "lib/Bytes.h"
#include "lib/Life.h"
#include "lib/Signal.h"
#include "protocol/EntityDef.h"

struct ssl_st;

enum class KbeFrameKind : std::uint8_t {
    Login = 1,        // account, password, login data
    LoginFailed = 2,  // code (16 bits)
    Entity = 3,       // number of its type (16 bits), its id, then its properties
    Properties = 4,   // for each: alias (8 bits), value as a blob
    Call = 5,         // entity id, number of the method (16 bits), arguments
    Kick = 6,         // code (16 bits)
    Ask = 7,          // is anybody there? Either end answers by itself
    Here = 8,
};

// Under TLS, with a certificate for that very host, but for this machine's own world.
class KbeConnection {
public:
    struct Frame {
        KbeFrameKind kind;
        std::string payload;
    };
    KbeConnection() = default;
    explicit KbeConnection(int socket) { Adopt(socket); }
    KbeConnection(KbeConnection&& other) noexcept { *this = std::move(other); }
    KbeConnection& operator=(KbeConnection&& other) noexcept;
    ~KbeConnection() { Close(); }
    static KbeConnection Connect(const std::string& host, int port) { return Connect(host, port, !IsThisMachine(host)); }  // goes on in the background
    static KbeConnection Connect(const std::string& host, int port, bool secure);
    static bool IsThisMachine(const std::string& host);

    bool Open() const { return socket_ >= 0 || lookup_; }
    void Close();
    void Send(KbeFrameKind kind, std::string_view payload);
    std::optional<Frame> Receive();  // the next whole frame; nothing yet, or closed
    std::uint64_t Heard() const { return heard_; }  // bytes, so far
    std::optional<int> RoundTrip();  // to the other end and back, in milliseconds; nothing until it has answered

private:
    struct Lookup;                   // of the host's address
    void Adopt(int socket);
    void Secure();
    // As send and recv; -1 and EAGAIN while it has to wait.
    long Write(const char* bytes, std::size_t size);
    long Read(char* bytes, std::size_t size);
    void FinishLookup();
    void Flush();
    void Fill();
    std::optional<Frame> Next();
    int socket_ = -1;
    std::uint64_t heard_ = 0;
    std::shared_ptr<Lookup> lookup_;
    std::string host_;               // whom the certificate must name; empty: in the clear
    std::shared_ptr<ssl_st> tls_;
    std::string in_, out_;
    std::size_t taken_ = 0;          // of what has come in: dropped once a poll
};

class KbeLink;

// What the server creates on a client. The link fills its properties, starts it, and hands it the server's calls.
class Entity : public Living {
public:
    std::int32_t id = 0;
    const EntityModule* definition = nullptr;
    KbeLink* link = nullptr;
    bool inited = false, inWorld = false;
    std::array<float, 3> position{}, direction{};

    virtual void OnBasePart() {}                                             // the server has opened its base part to us
    virtual void OnPropertyUpdate(const EntityProperty&, ByteReader&) {}
    virtual void OnStart() {}                                                // once, with its first properties set
    virtual void CallPropertyChanges() {}                                    // right after that: every value is new
    virtual void OnRemoteCall(const EntityMethod&, ByteReader&) {}
    void End() { EndLife(); }                                                // its timers and listeners end with it
};

// A way to call the methods of an entity's part on the server.
class EntityCall {
public:
    explicit EntityCall(Entity& entity) : entity_(entity) {}

protected:
    void Call(std::string_view method, std::string_view argument) const;
    Entity& entity_;
};

class KbeLink : public Living {
public:
    Signal<int> onLoginFailed, onKicked;    // the server's code
    Signal<> onDisconnected;

    template <class T>
    void Register(const std::string& entityType) { classes_[entityType] = [] { return std::make_shared<T>(); }; }

    void Login(const std::string& host, int port, const std::string& account, const std::string& password, const std::string& data);
    void CallBase(const Entity& entity, std::string_view method, std::string_view argument);  // refused without a connection, or for an unknown method
    void Disconnect(bool tell);             // telling raises onDisconnected
    bool Connected() const { return connection_.Open() && !loggingIn_; }
    void Poll();
    void Handle(const KbeConnection::Frame& frame);

private:
    void Create(ByteReader& reader);
    static void Update(Entity& entity, ByteReader& reader);
    void EndEntity();
    bool Listen();                            // false: the other end has vanished without a word
    KbeConnection connection_;
    std::map<std::string, std::function<std::shared_ptr<Entity>()>> classes_;
    std::shared_ptr<Entity> entity_;
    std::vector<std::shared_ptr<Entity>> ended_;  // kept until the next frame: one may end itself in its own method
    bool active_ = false;                     // wanted: its end is news
    bool loggingIn_ = false;
    float silent_ = 0;                        // seconds since the other end was heard, or was called
    std::uint64_t heard_ = 0;
};
