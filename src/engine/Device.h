// What the game asks of the device itself.
#pragma once
#include <string>

enum class NetworkKind { None, Carrier, Local };

namespace Device {
void SetClipboard(const std::string& text);
std::string Clipboard();
bool OpenLink(const std::string& link);  // in the browser, or the program that handles it; never a file of the device
NetworkKind Network();
}  // namespace Device

// How long a server takes to answer. No privileges are needed: a refused connection is an answer too.
class Ping {
public:
    explicit Ping(const std::string& address, int port = 80);  // an IP address
    Ping(const Ping&) = delete;
    Ping& operator=(const Ping&) = delete;
    ~Ping() { Drop(); }
    bool Done();
    int Milliseconds() const { return milliseconds_; }         // -1 until it is done

private:
    void Drop();
    int socket_ = -1, milliseconds_ = -1;
    double sent_ = 0;
};
