// How long the way to the game server and back takes. On a text it keeps showing that, in milliseconds.
#pragma once
#include <functional>
#include <optional>
#include <string>

#include "engine/GameObject.h"
#include "net/KbeLink.h"

class PingUtil : public Component {
public:
    static inline float Timeout = 2;                 // seconds, for the one below
    // Once: the time, or -1 when no answer came. Only one at a time; another is ignored meanwhile.
    static void CreatePing(const std::string& ip, int port, const Owner& owner, std::function<void(int)> callback);

    void OnEnable() override { SendPing(); }
    void OnFrame() override;
    void OnDisable() override { ping.reset(); }
    void SendPing();

private:
    void Show(int milliseconds);
    std::optional<KbeConnection> ping;
    float sendTime = 0;                              // seconds since the last one left
};
