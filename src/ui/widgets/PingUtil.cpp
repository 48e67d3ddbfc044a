/*
 * Measures the round trip in two separate ways, both by asking a connection for its answer frame
 * after frame. CreatePing runs one Probe as a routine and reports through a callback, while the
 * component sends again and again and writes to its own text.
 */
#include "ui/widgets/PingUtil.h"

#include "engine/Device.h"
#include "engine/Routine.h"
#include "engine/Text.h"
#include "engine/Time.h"
#include "net/KbeConfigConst.h"

namespace {
constexpr float every = 1, patience = 4;
constexpr int lost = 460;                            // what stands there without a measurement

// Takes its arguments by value, since the routine lives on after the caller's strings are gone.
Routine Probe(std::string ip, int port, std::function<void(int)> callback) {
    KbeConnection connection = KbeConnection::Connect(ip, port);
    std::optional<int> answer;
    for (float left = PingUtil::Timeout; !answer && left > 0 && Device::Reaches(ip); left -= Time::UnscaledDelta()) {
        co_await NextFrame();
        answer = connection.RoundTrip();
    }
    callback(answer.value_or(-1));
}
}  // namespace

void PingUtil::CreatePing(const std::string& ip, int port, const Owner& owner, std::function<void(int)> callback) {
    static Routines::Id running = 0;
    if (callback && !ip.empty() && !Routines::Running(running)) running = Routines::Start(owner, Probe(ip, port, std::move(callback)));
}

void PingUtil::SendPing() {
    sendTime = 0;
    ping = KbeConnection::Connect(KbeConfigConst::Server_Current.Server_IP, KbeConfigConst::Server_Current.Server_Port);
}
void PingUtil::Show(int milliseconds) { Need<Text>("").SetText(std::to_string(milliseconds)); }

void PingUtil::OnFrame() {
    sendTime += Time::UnscaledDelta();
    if (ping) {
        if (const auto answer = ping->RoundTrip()) {
            Show(*answer);
            ping.reset();
        }
    }
    if (!Device::Reaches(KbeConfigConst::Server_Current.Server_IP) || (ping && sendTime > patience)) Show(lost);
    // Counted from the sending, not from the answer: after an answer at 0.3 seconds the next
    // leaves past 1, after one at 1.5 at once. Without an answer it leaves past 4.
    if (sendTime > (ping ? patience : every)) SendPing();
}
