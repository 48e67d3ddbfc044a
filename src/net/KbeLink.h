// The link to the game server: frames over one non-blocking socket, polled each frame. Both ends use KbeConnection.
#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "lib/Life.h"
#include "lib/Signal.h"

enum class KbeFrameKind : std::uint8_t {
    Login = 1,     // account, password, login data
    LoginDone = 2, // entity id, player id
    LoginFailed = 3,
    Call = 4,      // method, blob
    Kick = 5,
};

class KbeConnection {
public:
    struct Frame {
        KbeFrameKind kind;
        std::string payload;
    };
    KbeConnection() = default;
    explicit KbeConnection(int socket);
    KbeConnection(KbeConnection&& other) noexcept { *this = std::move(other); }
    KbeConnection& operator=(KbeConnection&& other) noexcept;
    ~KbeConnection() { Close(); }
    static KbeConnection Connect(const std::string& host, int port);  // goes on in the background

    bool Open() const { return socket_ >= 0; }
    void Close();
    void Send(KbeFrameKind kind, std::string_view payload);
    std::optional<Frame> Receive();  // the next whole frame; nothing yet, or closed

private:
    void Flush();
    void Fill();
    int socket_ = -1;
    std::string in_, out_;
};

class KbeLink : public Living {
public:
    Signal<int, int> onLoginDone;             // entity id, player id
    Signal<int> onLoginFailed, onKicked;      // the server's code
    Signal<const std::string&, const std::string&> onCalled;  // method, blob
    Signal<> onDisconnected;

    void Login(const std::string& host, int port, const std::string& account, const std::string& password, const std::string& data);
    void Call(const std::string& method, std::string_view blob);
    void Disconnect(bool tell);             // telling raises onDisconnected
    bool Connected() const { return connection_.Open(); }
    void Poll();

private:
    void Handle(const KbeConnection::Frame& frame);
    KbeConnection connection_;
    bool active_ = false;                     // wanted: its end is news
    bool loggingIn_ = false;
    double since_ = 0;                        // real time of the login call
};
