// A port of this machine, at which the services beside the game are reached.
#pragma once

class Listener {
public:
    Listener();
    ~Listener();
    Listener(const Listener&) = delete;
    int Port() const { return port_; }
    int Accept() const;   // the next caller's socket, which does not block; -1: nobody waits

private:
    int handle_ = -1, port_ = 0;
};
