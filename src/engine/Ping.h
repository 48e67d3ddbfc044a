// How long a server takes to answer. No privileges are needed: a refused connection is an answer too.
#pragma once
#include <string>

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
