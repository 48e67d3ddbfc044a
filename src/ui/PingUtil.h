// Shows on its label how many milliseconds the game server takes to answer.
#pragma once
#include <functional>
#include <optional>

#include "engine/GameObject.h"
#include "engine/Ping.h"

class PingUtil : public Component {
public:
    void OnEnable() override { SendPing(); }
    void OnDisable() override { ping.reset(); }
    void OnFrame() override;
    // Asks once: the milliseconds, or -1 when there is no network or no answer in that time.
    static void CreatePing(const std::string& ip, const Owner& owner, std::function<void(int)> callback, float timeout = 2);

private:
    void SendPing();
    void Show(int milliseconds);
    std::optional<Ping> ping;         // on its way
    float sendTime = 0, deltaTime = 0;  // seconds since it was sent, and since the last look at it
};
